#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Game1.h"
#include "state/Motion.h"

// What haunts the dark lands.

namespace haunts {

void shineOnGhosts(const LevelObject& light) {
  for (Enemy* enemy : Game1::CurrentLevel->Enemies)
    if (enemy->is("Ghost") && Vector2::Distance(light.PositionV2(), enemy->PositionV2()) < 80)
      steps::Ghost::Illuminate(*enemy);
}

}  // namespace haunts

namespace {

// An unseen light in which ghosts dissolve.
class GhostKiller final : public LevelObject {
 public:
  explicit GhostKiller(Vector3 at) : LevelObject("GhostKiller", at, false) { Size = {14, 0, 10}; }

  void Update(GameTime) override { haunts::shineOnGhosts(*this); }
};

OBJECT_KIND(GhostKiller);

// The moon behind a rose window. Its light wanders to and fro over the floor, and ghosts dissolve in it, too.
class Moonbeam final : public Shuttle {
 public:
  explicit Moonbeam(Vector3 at) : Shuttle("Moonbeam", at, 2) { Size = {14, 0, 10}; }

  void Update(GameTime) override {
    if (trapsRest()) return;
    run(Game1::TimeDelta);
    haunts::shineOnGhosts(*this);
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {0, 0, 56, 40},
                        .colour = Color::White * 0.8f,
                        .origin = {28, 20},
                        .depth = 3.05f});
  }
  void Draw_Lights(SpriteBatch& batch) override {
    batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                      .cell = {928, 656, 80, 80},
                                      .colour = Color{110, 160, 255} * 0.6f,
                                      .origin = {40, 40},
                                      .scale = 5});
  }
};

OBJECT_KIND(Moonbeam);

// Somebody who is stuck in the wall and struggles when a scene stirs him.
class WallZombie final : public LevelObject {
 public:
  explicit WallZombie(Vector3 at) : LevelObject("WallZombie", at) {
    Size = {14, 0, 10};
    if (Game1::Next(10) > 4) Se = SpriteEffects::FlipHorizontally;
  }

  void Update(GameTime time) override {
    if (Frame > 0 && frameIsOver(time.ms, 80)) Frame = (Frame + 1) % 13;
  }

  // In the walls at the sides he is seen from the side, and leans into the room.
  void Draw(SpriteBatch& batch) override {
    const bool atRight = Position.X > float(Game1::CurrentLevel->Width * 64 - 192);
    const bool atSide = atRight || Position.X < 256;
    const SpriteEffects intoRoom = atRight ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {20 * Frame, atSide ? 32 : 0, 20, 32},
                        .origin = {10, 16},
                        .scale = Scale,
                        .effects = atSide ? intoRoom : Se,
                        .depth = Position.Z + Zdepth});
  }
};

OBJECT_KIND(WallZombie);

// Where enemies were to come from; none ever do.
class EnemySpawner final : public LevelObject {
 public:
  explicit EnemySpawner(Vector3 at) : LevelObject("EnemySpawner", at, false) {
    Size = {16, 0, 16};
    TwoDimentional = true;
  }
};

OBJECT_KIND(EnemySpawner);

}  // namespace
