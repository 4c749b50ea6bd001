#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

// What enemies leave on the ground.

namespace {

// She slips on it, and slides on past it.
class LO_BananaPeel final : public LevelObject {
 public:
  explicit LO_BananaPeel(Vector3 at) : LevelObject("LO_BananaPeel", at, false) {
    Size = {12, 0, 6};
    Collidable = Breakable = true;
  }

  void onCollision(Axis axis, Player& player) override {
    if (axis != Axis::Z || !Alive) return;
    vanish();
    player.DamageMe(Position, 1, 8);
    player.ButtFallTimer = 1000;
    player.DamageVelocity = player.DamageVelocity * -1;
  }

  void WeaponCollision(int, WeaponTypes) override {
    if (Alive) vanish();
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall peel{.at = standing(Position),
                  .cell = {605 + 11 * Frame, 289, 11, 11},
                  .colour = Color::White * Alpha,
                  .origin = {5, 8},
                  .effects = Se,
                  .depth = Zdepth + Position.Z};
    batch.Draw(Game1::masterTileset, peel);
    peel.at = lying(Position);
    peel.cell.X = 627;
    peel.colour = Color::White * 0.3f;
    peel.depth = Zdepth + 4;
    batch.Draw(Game1::masterTileset, peel);
  }

 private:
  void vanish() {
    Alive = false;
    spawn<SmokePuffSmall>(Position);
  }
};

OBJECT_KIND(LO_BananaPeel);

// A hole that something heavy has left. It closes after ten seconds. Whoever makes it opens the ground.
class TempPit final : public LevelObject {
 public:
  explicit TempPit(Vector3 at) : LevelObject("TempPit", at, false) {
    Size = {16, 0, 16};
    Enemy_Collidable = true;
  }

  void Update(GameTime time) override {
    Timer += slowed(time);
    if (Timer <= 10000) return;
    Alpha -= 0.05f;
    if (Alpha >= 0.1f) return;
    Alive = false;
    Game1::CurrentLevel->setCodeAt(Position, ground::Floor);
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                      .cell = {832, 272 + 16 * Row, 16, 16},
                                      .colour = Color::White * Alpha,
                                      .origin = {8, 8},
                                      .scale = Scale,
                                      .depth = Zdepth + 3.1f});
  }
};

OBJECT_KIND(TempPit);

}  // namespace
