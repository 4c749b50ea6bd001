/*
 * Takes a slab through a cycle that a step of the player sets off: shaking, breaking, falling,
 * away, returning and ready again. enter changes the state and clears the clock and the blinks,
 * and Update moves on when the clock has passed the state's time. Whether the slab bears anybody
 * is written into the level's ground code, which changes apart from the picture: it is taken away
 * as the fall begins and given back during the blinking.
 */
#include <algorithm>

#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Motion.h"

namespace {

// A slab over a pit, or planks on deep water. It trembles under her feet, falls, and comes back a little
// later.
class BreakAwayPlatform final : public LevelObject {
 public:
  explicit BreakAwayPlatform(Vector3 at) : LevelObject("BreakAwayPlatform", at) {
    Size = {16, 0, 16};
    Collidable = Enemy_Collidable = true;
  }

  bool isPassedOver() const override { return true; }
  // She has stepped on it.
  void onCollision(Axis, Player&) override {
    // Later touches must not count, or standing on it would start the shaking over and over.
    if (state != States::Ready) return;
    Game1::playSoundCue("pressurePlate");
    // Shaking and breaking take a little over 600 ms each, so this sounds at about the time it
    // falls.
    tweener.after(1.25f).then(this, [] { Game1::playSoundCue(cue::StoneBreaksOff); });
    enter(States::Shaking);
    tremble();
  }
  // Nobody on foot follows her.
  void onCollision(Axis axis, Enemy& enemy) override {
    if (enemy.isStoppedBy(floats() ? ground::DeepWater : ground::Pit)) LevelObject::onCollision(axis, enemy);
  }

  void Update(GameTime time) override {
    if (trapsRest()) return;
    tweener.Update(time.seconds * Game1::TimeDelta);
    const int ms = slowed(time);
    // This stands before the test for Ready, so that a shift still running is put back in any
    // state.
    if (offsetTimer > 0 && (offsetTimer -= ms) <= 0) offset = {};
    if (state == States::Ready) return;
    Timer += ms;
    switch (state) {
      case States::Ready:
        return;
      case States::Shaking:
        if (Timer <= 600) return;
        enter(States::Breaking);
        tremble();
        for (int round = 0; round < 4; ++round) crumble();
        return;
      case States::Breaking:
        if (Timer <= 600) return;
        enter(States::Falling);
        Frame = 1;
        // From here on the place is a hole again, though the pictures of the fall are still to
        // come.
        return Game1::CurrentLevel->setCodeAt(Position, floats() ? ground::DeepWater : ground::Pit);
      case States::Falling:
        if (Timer <= 80) return;
        Timer = 0;
        // Pictures 1 to 4 are shown for a little over 80 ms each; reaching 5 ends the fall.
        if (++Frame == Gone) enter(States::Away);
        return;
      case States::Away:
        if (Timer <= 2000 || isOverSwimmer()) return;
        enter(States::Returning);
        Frame = Whole;
        return;
      case States::Returning:
        // She may swim under it after the blinking has begun. Then it hides and waits its two
        // seconds anew.
        if (isOverSwimmer()) {
          Frame = Gone;
          return enter(States::Away);
        }
        if (Timer > 200) blink();
    }
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position) + offset,
                        .cell = {16 * Frame, 16 * IDNumber, 16, 16},
                        .colour = Color::White * visible(),
                        .origin = {8, 8},
                        .depth = Zdepth / 3 + (floats() ? 5.f : 2.f)});
  }

 private:
  enum class States { Ready, Shaking, Breaking, Falling, Away, Returning };
  enum { Whole = 0, Gone = 5 };
  enum { PitStone = 4, Planks = 5 };  // its sheet's rows

  bool floats() const { return IDNumber == Planks; }

  // It does not come up under her.
  bool isOverSwimmer() const {
    // Only planks wait for her; for the stones over a pit this is false.
    return floats() && Game1::player->InWater && Game1::player->GetRectangle().Intersects(GetRectangle());
  }

  // The pit's own stone only shows by the light of a fire, and under her feet.
  float visible() const {
    // In any other state it is fully visible, which is how her step reveals it.
    if (IDNumber != PitStone || state != States::Ready) return 1;
    float light = 0;
    const auto shine = [&](Vector3 fire, float reach) {
      const float away = Vector2::Distance({fire.X, fire.Z}, PositionV2());
      // Full light reaches half way and then fades evenly: a fire with a reach of 448 gives 1 at
      // 224, 0.5 at 336 and nothing from 448 on. The strongest light counts, not the sum.
      light = std::max(light, 2 * (1 - away / reach));
    };
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->is("FirePot") && thing->Frame > 0) shine(thing->Position, 448);
    for (const auto& shot : Game1::Projectiles)
      if (shot->OnFire) shine(shot->Position, 256);
    if (Game1::player->TorchLightAlpha > 0.5f) shine(Game1::player->Position, 160);
    return std::min(light, 1.f);
  }

  void enter(States next) {
    state = next;
    Timer = blinks = 0;
  }

  // Half way through it bears her again.
  void blink() {
    Timer = 0;
    Frame = Frame == Whole ? Gone : Whole;
    ++blinks;
    // An even number of blinks leaves it whole, so it is visible when it starts to bear her at the
    // fourth, and also when it becomes ready at the sixth.
    if (blinks == 4) Game1::CurrentLevel->setCodeAt(Position, ground::Platform);
    if (blinks == 6) enter(States::Ready);
  }

  // Never twice the same way.
  void tremble() {
    constexpr Vector2 Ways[] = {{0, -4}, {4, 0}, {0, 4}, {-4, 0}};
    // A step of 1, 2 or 3 round a ring of four cannot end where it began: from 2 it leads to 3, 0
    // or 1. This needs Next to leave out its upper bound.
    lastoffset = (lastoffset + Game1::Next(1, 4)) % 4;
    offset = Ways[lastoffset];
    offsetTimer = 140;
  }

  // Dust from all four edges.
  void crumble() {
    struct Range {
      int from, to;
    };
    static constexpr struct {
      Range x, z, driftX, driftZ;
    } Edges[] = {{{-30, 30}, {28, 32}, {-100, 100}, {0, 100}},
                 {{30, 31}, {-32, -28}, {50, 100}, {-100, 0}},
                 {{-32, -28}, {-30, 30}, {-100, -50}, {-100, 0}},
                 {{28, 32}, {-30, 30}, {-100, -50}, {-100, 0}}};
    for (const auto& edge : Edges) {
      const Vector3 at{Position.X + Game1::Next(edge.x.from, edge.x.to), 0,
                       Position.Z + Game1::Next(edge.z.from, edge.z.to)};
      const Vector3 drift{Game1::RandomFloat(edge.driftX.from, edge.driftX.to, 100), 0,
                          Game1::RandomFloat(edge.driftZ.from, edge.driftZ.to, 100)};
      const int size = Game1::Next(1, 3);
      spawn<P_Dust>(at, drift, Vector3{size, 0, size}, Color::White, P_Dust::Square);
    }
  }

  States state = States::Ready;
  int blinks = 0;
  Vector2 offset;
  int offsetTimer = 0, lastoffset = 0;
};

OBJECT_KIND(BreakAwayPlatform);

}  // namespace
