/*
 * Keeps a tuft of grass whose kind is IDNumber and whose Frame is not a picture but how far it has
 * burnt: 0 is unlit, 1 just lit, 55 burnt down. Burn() lights it, Update() carries the fire on
 * through smoulder(), and at 40 spread() lights what stands near. Stroke and fire both end in
 * die(), which counts the tuft, and both leave a stump.
 */
#include <algorithm>

#include "core/effects/Foliage.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/things/Drops.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Achievements.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace {

// A tuft that sways, rustles, is cut in one stroke, and burns from one to the next.
class TallGrass final : public LevelObject {
 public:
  explicit TallGrass(Vector3 at) : LevelObject("TallGrass", at) {
    Size = {10, 16, 7};
    Breakable = Collidable = true;
    Center = {12, 12};
    // Each scale gets its own random goal and length, so width and height need not move in step.
    sways(ScaleX);
    sways(ScaleY);
  }

  void Init() override {
    if (IDNumber != Straw) return;
    Size = {10, 16, 6};
    Center = {12, 13};
  }

  // She wades through it.
  void onCollision(Axis, Player& player) override {
    if (player.DragonheartTimer > 0) Burn();
    player.InGrassRow = IDNumber;
    player.tempSlow = true;
    if (player.InGrass < 1.1f) player.InGrass += 0.1f;
  }

  void WeaponCollision(int, WeaponTypes) override {
    if (!Alive) return;
    die();
    Game1::playSoundCue("grassCut");
    tweener.finish();
    throwClippings(Position, look().colour, look().clippings);
    throwLeaves(Position, look().plant, 5);
    leavesStump();
    dropSomething();
  }

  ShotHit hitBy(Projectile& shot) override {
    // Shots that fly over small things pass, though a burning one lights the tuft on its way. The
    // rest are left to LevelObject.
    if (!shot.fliesOverSmallThings()) return LevelObject::hitBy(shot);
    if (shot.OnFire) Burn();
    return ShotHit::Passes;
  }

  void Burn() override {
    // A tuft that burns already is left alone. Neighbours light each other in spread(), and
    // setting Frame back to 1 would start the fire over.
    if (burnt() == 0) Frame = 1;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (burnt() > 0) smoulder(time.ms);
  }

  void Draw(SpriteBatch& batch) override {
    // The plain scale is 1 because stretch already carries the size, which starts at 4 each way.
    DrawCall tuft{.at = standing(Position),
                  .cell = {0, 24 * IDNumber, 24, 24},
                  .colour = Color::White * Alpha,
                  .origin = Center,
                  .scale = 1,
                  .depth = Zdepth + Position.Z - 12,
                  .stretch = {ScaleX, ScaleY}};
    batch.Draw(Sprite, tuft);
    if (burnt() == 0) return;
    // The same picture again in black, a little higher in depth, darkens the tuft as it burns: at
    // 40 the black has 0.4 of the tuft's Alpha.
    tuft.colour = Color::Black * (float(burnt()) / 100 * Alpha);
    tuft.depth += 0.1f;
    batch.Draw(Sprite, tuft);
  }

 private:
  enum { Straw = 4 };
  static constexpr int SpreadsAt = 40, BurntDown = 55;

  struct Look {
    Color colour;
    int clippings;
    IngredientList fruit;
    Plant plant;
  };
  const Look& look() const {
    static constexpr Look Looks[] = {{{90, 205, 81}, 50, IngredientList::Apple, Plant::MeadowGrass},
                                     {{75, 160, 138}, 50, IngredientList::Orange, Plant::JungleGrass},
                                     {{98, 79, 120}, 50, IngredientList::Melon, Plant::WoodsGrass},
                                     {{200, 152, 32}, 40, IngredientList::Jojoba, Plant::CanyonGrass},
                                     {{189, 172, 107}, 40, IngredientList::Carambola, Plant::Straw}};
    // An IDNumber outside the table gets the look of the first kind.
    return Looks[IDNumber < 0 || IDNumber > Straw ? 0 : IDNumber];
  }

  int burnt() const { return Frame; }

  void sways(float& scale) {
    const float to = Game1::RandomFloat(40, 44, 10);
    const float seconds = Game1::RandomFloat(10, 25, 10);
    tweener.tween(this, seconds).to(scale, to).forever().reflect();
  }

  void smoulder(int ms) {
    if (burnt() > SpreadsAt) Alpha -= 0.05f;
    // The fire takes one step when at least 13 ms have gathered, and what is over is dropped. With
    // updates of 16 ms each one is a step, so from 1 the fire spreads after 39 of them, about 0.6
    // s, and the tuft is gone after 54.
    Timer += ms;
    if (Timer < 13) return;
    Timer = 0;
    // Tested before Frame goes up, so the light and the sound come once per fire.
    if (burnt() == 1) {
      Game1::makeLightOrb(Position + Vector3{0, 0, 20}, 4, 2, 0, 0);
      Game1::playSoundCue(cue::FireCatches, Position);
    }
    blaze(Position + Vector3{-28, 0, -24}, Position + Vector3{28, 0, 24});
    ++Frame;
    // Frame rises by one at a time and meets this number once, so a tuft passes its fire on a
    // single time.
    if (burnt() == SpreadsAt) spread();
    if (burnt() < BurntDown) return;
    leavesStump(true);
    die();
  }

  void leavesStump(bool isCharred = false) const {
    leaveStump(Position + Vector3{0, 0, 28}, look().plant, isCharred);
  }

  void spread() {
    // Tufts stand a tile apart.
    constexpr int ToGrass = 64, ToPot = 40;
    for (LevelObject* near : Game1::CurrentLevel->LevelObjects) {
      const bool isGrass = near->is("TallGrass");
      if (near == this || (!isGrass && !near->is("FirePot"))) continue;
      const int reach = isGrass ? ToGrass : ToPot;
      // A square of twice the reach around the tuft: 128 wide for grass, 80 for a pot. The other's
      // rectangle need not lie inside it, an overlap is enough.
      const Rectangle around{toInt(Position.X) - reach, toInt(Position.Z) - reach, 2 * reach, 2 * reach};
      if (near->GetRectangle().Intersects(around)) near->Burn();
    }
    // Burning grass drops its things here, before it has burnt down, but not in levels with "cave"
    // in their name.
    if (Game1::CurrentLevel->Name.find("cave") == std::string::npos) dropSomething();
  }

  void die() {
    // Keeps one tuft from counting twice, as when it is cut while it burns. The total stops at
    // 1000.
    if (!Alive) return;
    Alive = false;
    int& cut = Game1::Globals->achieve_totalGrassCut;
    cut = std::min(cut + 1, 1000);
    Game1::Achievementer->AchieveStat("STAT_GRASS_CUT", cut);
  }

  void dropSomething() {
    // Both are drawn each time, and the fruit wins if both succeed. A tuft in Row 5 can still give
    // these two, but not the common drop at the end.
    const bool fruit = Game1::Next(100) < 5;
    const bool herb = Game1::Next(100) < 5;
    const Vector3 at{Position.X, 16, Position.Z};
    if (fruit) {
      constexpr int Heart = 0;
      popUp(
          dropPickUp(at, IDNumber > Straw ? Heart : int(look().fruit), Game1::GetRandomVelocity(2, 5, 2, 3)));
    } else if (herb) {
      popUp(dropPickUp(at, Game1::CurrentLevel->randomIngredient(), Game1::GetRandomVelocity(2, 5, 2, 3)));
    } else if (Row != 5) {
      const Player& player = *Game1::player;
      // With a MaxHealth of 10 she counts as hurt at 6, but not at 8.
      const bool hurt = float(player.Health) < 0.7f * float(player.MaxHealth);
      Game1::dropItem({Position.X, 0, Position.Z}, 1, hurt ? 25 : 10, hurt ? "heart" : "either");
    }
  }

  float ScaleX = 4, ScaleY = 4;
};

OBJECT_KIND(TallGrass);

}  // namespace
