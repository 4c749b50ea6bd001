/*
 * Two kinds of scenery that go for good when a blast reaches them. Blowup starts burst only while
 * the thing is Alive, and burst clears Alive before anything else, so sound, debris and loot come
 * once however often it is hit. The shared helpers in bombables make the smoke and draw random
 * speeds for the pieces. What is thrown, and which picture is shown, follows from IDNumber.
 */
#include "core/effects/Bursts.h"
#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/things/Drops.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/Cover.h"
#include "core/world/Level.h"
#include "core/world/Light.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace bombables {

// A puff that grows as it thins out.
void cloud(Vector3 at) {
  const float size = Game1::RandomFloat(4000, 6000, 1000);
  spawn<SmokePuff>(at).scaleThis(size, Game1::RandomFloat(800, 1000, 1000), true, 0, 0);
}

// Aside and along Z the range is even about zero, but upwards it runs from least to highest, so
// pieces with positive bounds start by rising. speed(14, 7, 12, 7) asks for -1400 to 1400, 700 to
// 1200 and -700 to 700, each with 100 as the third argument.
Vector3 speed(int aside, int least, int highest, int on) {
  return {Game1::RandomFloat(-100 * aside, 100 * aside, 100),
          Game1::RandomFloat(100 * least, 100 * highest, 100), Game1::RandomFloat(-100 * on, 100 * on, 100)};
}

}  // namespace bombables

namespace {

// A rock that only a blast removes.
class BombableGeneric final : public LevelObject {
 public:
  explicit BombableGeneric(Vector3 at) : LevelObject("BombableGeneric", at) {
    Size = {16, 16, 10};
    Center = {16, 39};
    Collidable = Enemy_Collidable = Breakable = true;
  }

  // The answer is true even for a rock that is already gone; only the burst is held back.
  bool Blowup() override {
    if (Alive) burst();
    return true;
  }

  void Draw(SpriteBatch& batch) override { batch.Draw(Sprite, body()); }
  std::vector<Cover> covers() const override { return {Cover::of(Sprite, body())}; }

 private:
  enum { SmallRock = 4, FlatRock = 9, CoinRock = 10, SlimyRock = 15, LargeSlimyRock = 17 };

  // Draw and covers both take this, so the cover has the same cell and depth as the picture.
  // IDNumber picks a strip 48 high: 4 starts at row 192. A FlatRock lies 60 deeper than the
  // others, behind what stands at its place.
  DrawCall body() const {
    return {.at = lying(Position),
            .cell = {0, 48 * IDNumber, 32, 48},
            .origin = Center,
            .depth = Position.Z + (IDNumber == FlatRock ? -59.898f : 0.102f)};
  }

  // A rock that has grown from the scenery is there again when she returns.
  bool isRemembered() const { return Size.Y == 16; }

  void burst() {
    Alive = false;
    if (hidesSomething()) Game1::playSoundCue(cue::SecretFound);
    const Vector3 middle{Position.X, 0, Position.Z - 32};
    bombables::cloud(middle);
    spawn<Shockwave>(middle, 0.f, 12, 0);
    shake(18, 0.95f);
    if (IDNumber == SlimyRock || IDNumber == LargeSlimyRock) freeOzzling();
    throwDebris();
    if (IDNumber == CoinRock && Game1::Next(10) < 2) throwCoins();
    if (isRemembered()) remember(*this);
  }

  // Only decides whether the secret's sound is played; the door or chest itself is left as it is.
  bool hidesSomething() const {
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if ((thing->is("Door") || thing->is("Chest")) && thing->GetRectangle().Intersects(GetRectangle()))
        return true;
    return false;
  }

  void throwDebris() {
    struct Debris {
      int count, first, last;  // pieces of the shared sheet
    };
    // Indexed by IDNumber, so the order of the entries matters. An empty entry has count 0 and
    // throws nothing, as at 5 and at FlatRock.
    static constexpr Debris Pieces[] = {{12, 244, 252}, {12, 244, 252},
                                        {3, 244, 252},  {3, 244, 252},
                                        {5, 260, 268},  {},
                                        {10, 260, 268}, {8, 345, 348},
                                        {4, 411, 415},  {},
                                        {5, 565, 569},  {12, 385, 390},
                                        {3, 665, 673},  {3, 665, 673},
                                        {3, 665, 673},  {12, 349, 358},
                                        {12, 370, 377}, {12, 349, 358},
                                        {5, 260, 268}};
    if (IDNumber < 0 || IDNumber >= int(std::size(Pieces))) return;
    const Debris& debris = Pieces[IDNumber];
    for (int i = 0; i < debris.count; ++i) {
      // last is itself a piece of the range, hence the + 1 on the upper bound.
      const int number = Game1::Next(debris.first, debris.last + 1);
      Giblet& piece = spawn<Giblet>(Position, bombables::speed(14, 7, 12, 7), number);
      piece.Alpha = 2.5f;
      piece.scaleThis(IDNumber == SmallRock ? 4 : float(Game1::Next(4, 7)), 0.3f, false, 1, 0);
    }
  }

  void throwCoins() {
    // The number is drawn once, before the first pass, and then counted down; drawn in the
    // condition it would change with every coin.
    for (int count = Game1::Next(3, 30); count > 0; --count)
      dropCoin(Position, bombables::speed(10, 5, 9, 8));
  }

  void freeOzzling() {
    Enemy& ozzling = Game1::CurrentLevel->placeEnemy("TerraOzzling", Position);
    // Set after placeEnemy has returned, so these replace whatever placing gave it.
    ozzling.Size.Y = 0;
    ozzling.Row = 0;
    Game1::makeParticleExplosion(Position, {0, 106, 174}, 30, 10, 0.5f);
  }
};

OBJECT_KIND(BombableGeneric);

// A cracked piece of wall. Behind it is a way.
class BombableWall final : public LevelObject {
 public:
  explicit BombableWall(Vector3 at) : LevelObject("BombableWall", at, false) {
    Size = {32, 0, 32};
    TwoDimentional = Collidable = Enemy_Collidable = Breakable = true;
    PlayerSlideOff = false;
  }

  bool Blowup() override {
    if (Alive) burst();
    return true;
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Game1::tileset2, {.at = lying(Position) + Vector2{64, 64},
                                 .cell = {928, 352 + 32 * IDNumber, 32, 32},
                                 .rotation = float(quarterTurns()) * MathHelper::PiOver2,
                                 .origin = {16, 16},
                                 .depth = Zdepth + 4.111f});
  }

 private:
  // Velocity.X is no speed here but a number of quarter turns, used for both the picture and the
  // light.
  int quarterTurns() const { return toInt(Velocity.X); }
  bool letsLightIn() const { return Row != 0; }

  void burst() {
    Alive = false;
    Game1::playSoundCue(cue::SecretFound);
    const Point corner = Level::cellOf(Position);
    // Size 32 by 32 gives 2 columns and 2 rows, so crumble runs four times at points 64 apart, the
    // first at X = 32 + 64 * corner.X and Z = 96 + 64 * corner.Y.
    const int columns = toInt(Size.X) / 16, rows = toInt(Size.Z) / 16;
    for (int row = corner.Y; row < corner.Y + rows; ++row)
      for (int column = corner.X; column < corner.X + columns; ++column)
        crumble({2 * Size.X - 32 + 64 * float(column), 0, 2 * Size.Z + 32 + 64 * float(row)});
    shake(40, 0.958f);
    // Stands before the early return, so a wall that lets no light in is remembered too.
    remember(*this);
    if (!letsLightIn()) return;
    Light& light =
        Game1::CurrentLevel->placeLight("light-entrance-55x42", lying(Position) + Vector2{-48, 32});
    // The light is turned in degrees while Draw turns in radians: two quarter turns are 180 here
    // and pi there.
    light.rotation = 90 * float(quarterTurns());
  }

  void crumble(Vector3 at) {
    bombables::cloud(at);
    for (int i = 0; i < 3; ++i) {
      // Each IDNumber has its own block of pieces, 20 apart: 1 gives numbers from 380 on.
      const int piece = 360 + 20 * IDNumber + Game1::Next(5);
      spawn<Giblet>(at, bombables::speed(7, 5, 9, 7), piece);
    }
  }
};

OBJECT_KIND(BombableWall);

}  // namespace
