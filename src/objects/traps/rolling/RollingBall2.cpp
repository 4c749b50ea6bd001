#include "framework/SpriteBatch.h"
#include "game/Game1.h"
#include "objects/traps/traps.h"
#include "player/Player.h"
#include "world/Level.h"

namespace {

// A ball in one of two sizes that rolls on until it meets a wall.
class RollingBall2 final : public LevelObject {
 public:
  explicit RollingBall2(Vector3 at) : LevelObject("RollingBall2", at) {
    Collidable = true;
    CollisionInts = {ground::Wall, ground::Stairs, ground::SideStairs};
    Size = {14, 16, 8};
  }

  void Init() override {
    if (isBig()) Size = {30, 32, 16};
  }
  void onCollision(Axis, Player& raze) override { raze.DamageMe({Position.X, 0, Position.Z}, 1, 3); }

  void Update(GameTime time) override {
    if (sheIsBusy()) return;
    Position += Velocity;
    if (frameIsOver(time.ms, 70)) Frame = (Frame + 1) % 8;
    Game1::CurrentLevel->walls(Position, 2, GetRectangle(), CollisionInts,
                               [this](Rectangle) { Alive = false; });
  }

  void Draw(SpriteBatch& batch) override {
    const int size = isBig() ? 32 : 16, top = isBig() ? 0 : 32;
    DrawCall ball{.at = lying(Position),
                  .cell = {size * Frame, top, size, size},
                  .origin = isBig() ? Vector2{16, 24} : Vector2{8, 12},
                  .effects = Se,
                  .depth = Position.Z + Zdepth};
    batch.Draw(Sprite, ball);
    ball.at.Y += 3;
    ball.cell.X = 8 * size;
    ball.colour = Color::White * 0.3f;
    ball.depth = Zdepth + 6.676f;
    batch.Draw(Sprite, ball);
  }

 private:
  bool isBig() const { return IDNumber == 1; }
};

OBJECT_KIND(RollingBall2);

}  // namespace
