/*
 * Frame is the whole state of the fire: 0 is unburnt, Burn sets it to 1, and Update counts it up
 * until the barrier is gone. On the way Update calls Burn on near barriers, so a row of them
 * catches one after another. Draw turns the same count into the height of the fire's edge, while
 * Alpha fades the charred part and dims the light.
 */
#include <algorithm>

#include "core/effects/Dust.h"
#include "core/effects/Smoke.h"
#include "core/projectiles/Projectile.h"
#include "core/things/Drops.h"
#include "core/things/LevelObject.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// A barrier that only fire removes. It burns for a second, and sets alight what stands beside it.
class BurnableGeneric final : public LevelObject {
 public:
  explicit BurnableGeneric(Vector3 at) : LevelObject("BurnableGeneric", at) {
    Size = {16, 16, 16};
    Center = {24, 24};
    Collidable = Enemy_Collidable = Breakable = true;
    PlayerSlideOff = false;
    // Update takes 0.02 off while it burns, so about 25 updates pass before this falls below 1.
    Alpha = 1.5f;
  }

  void Burn() override {
    // The spreading fire reaches this barrier too, since it is in the list and overlaps its own
    // surroundings. Without this check Frame would drop from 3 to 1 each time and it would never
    // burn down.
    if (burnt() > 0) return;
    Frame = 1;
    Game1::playSoundCue(cue::FireCatches);
    Game1::fadeController->flashScreen_Lights(Color::Red, {}, 0, 0.5f, 0.1f, true, 1);
    Game1::makeLightOrb(Position, 6, 0.4f, 0, 4);
    // Recorded when it catches, not when it has burnt down.
    remember(*this);
  }

  ShotHit hitBy(Projectile& shot) override {
    if (shot.OnFire) Burn();
    return ShotHit::Passes;
  }

  void Update(GameTime time) override {
    if (burnt() == 0) return;
    // At 60 updates a second three of them make 50 ms, the first sum above 40. Twenty such steps
    // take Frame from 1 to 21, which is about a second.
    Timer += time.ms;
    if (Timer > 40) {
      Timer = 0;
      ++Frame;
      // Inside the timed step, so it happens once, on reaching 3, and not on each update while
      // Frame stays there.
      if (burnt() == SpreadsAt) spread();
      if (burnt() > BurntDown) Alive = false;
    }
    if (Alpha > 0) Alpha -= 0.02f;
    smoke();
  }

  // The fire eats its way up: what is below it is charred, and fades.
  void Draw(SpriteBatch& batch) override {
    constexpr Color Glowing{255, 150, 60}, Charred{70, 45, 60};
    constexpr int Foot = 40, Edge = 3;
    // Unburnt, the first strip takes all 48 rows and the other two are empty. At Frame 10 the edge
    // is 40 - 400 / 21 = 21: rows 0 to 20 are whole, 21 to 23 glow and the rest is charred. At 20
    // it is down to 2.
    const int fire = burnt() == 0 ? Cell : Foot - Foot * burnt() / (BurntDown + 1);
    draw(batch, 0, fire, Color::White);
    draw(batch, fire, std::min(fire + Edge, Cell), Glowing);
    draw(batch, fire + Edge, Cell, Charred * Alpha);
  }

  void Draw_Lights(SpriteBatch& batch) override {
    if (burnt() == 0) return;
    const float flicker = Timer > 20 ? 0.35f : 0.3f;
    batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                      .cell = {498, 498, 44, 44},
                                      .colour = Color::White * std::min(flicker, Alpha),
                                      .origin = {22, 22},
                                      .scale = 5});
  }

 private:
  static constexpr int SpreadsAt = 3, BurntDown = 20, Cell = 48;
  int burnt() const { return Frame; }

  // Of its picture, the rows from one to before another.
  void draw(SpriteBatch& batch, int from, int to, Color colour) const {
    // Strips that start at or past their end are normal here, as with the two lower ones before it
    // burns.
    if (from >= to) return;
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {0, Cell * IDNumber + from, Cell, to - from},
                        .colour = colour,
                        .rotation = float(toInt(Velocity.X)) * MathHelper::PiOver2,
                        .origin = Center - Vector2{0, from},
                        .depth = Position.Z + 0.102f});
  }

  // The box grows by 32 on every side. Barriers that already burn ignore the call.
  void spread() {
    const Rectangle box = GetRectangle();
    const Rectangle around{box.X - 32, box.Y - 32, box.Width + 64, box.Height + 64};
    for (LevelObject* near : Game1::CurrentLevel->LevelObjects)
      if (near->is("BurnableGeneric") && near->GetRectangle().Intersects(around)) near->Burn();
  }

  Vector3 somewhere(int low, int high) const {
    const int across = 2 * toInt(Size.X), deep = 2 * toInt(Size.Z);
    return Position + Vector3{Game1::Next(-across, across), Game1::Next(low, high), Game1::Next(-deep, deep)};
  }

  // Called on every update while it burns, not on every step of Frame, so the amount of smoke
  // follows the update rate.
  void smoke() {
    for (int i = 0; i < 2; ++i) {
      const int grey = Game1::Next(100), size = Game1::Next(1, 3);
      const Vector3 at = somewhere(-2, 0);
      const Vector3 speed{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(0, 600, 100),
                          Game1::RandomFloat(-100, 100, 100)};
      spawn<P_Dust>(at, speed, Vector3{size, 0, size}, Color{grey, grey, grey}, P_Dust::Square);
    }
    for (int i = 0; i < 3; ++i) {
      const Vector3 at = somewhere(0, 16);
      const Vector3 speed = flameSpeed();
      spawn<P_Fire>(at, speed).glows = false;
    }
  }
};

OBJECT_KIND(BurnableGeneric);

}  // namespace
