#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

// What haunts the dark lands.

namespace {

// An unseen light in which ghosts dissolve.
class GhostKiller final : public LevelObject {
 public:
  explicit GhostKiller(Vector3 at) : LevelObject("GhostKiller", at, false) { Size = {14, 0, 10}; }

  void Update(GameTime) override {
    for (Enemy* enemy : Game1::CurrentLevel->Enemies)
      if (enemy->is("Ghost") && Vector2::Distance(PositionV2(), enemy->PositionV2()) < 80)
        steps::Ghost::Illuminate(*enemy);
  }
};

OBJECT_KIND(GhostKiller);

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

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {20 * Frame, 0, 20, 32},
                        .rotation = float(quarterTurns()) * MathHelper::PiOver2,
                        .origin = {10, 16},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Position.Z + Zdepth});
  }

 private:
  // Out of the walls at the sides he leans into the room.
  int quarterTurns() const {
    if (Position.X > float(Game1::CurrentLevel->Width * 64 - 192)) return 1;
    return Position.X < 256 ? 3 : 0;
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
