/*
 * Moves a ball by a fixed velocity, turns it through eight frames, hurts the player on contact and
 * ends it at the first wall.
 */
#include "core/player/Player.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Game1.h"

namespace {

// A ball in one of two sizes that rolls on until it meets a wall.
class RollingBall2 final : public LevelObject {
 public:
  enum Sizes { Small, Big };

  RollingBall2(Vector3 at, Vector3 velocity, int size) : LevelObject("RollingBall2", at) {
    Name = "RollingBall";  // with a sheet of its own
    Velocity = velocity;
    Collidable = true;
    CollisionInts = {ground::Wall, ground::Stairs, ground::SideStairs};
    // A size other than Small or Big gets an empty box and centre; isBig, which only asks whether
    // the width is 14, then has it drawn from the big row.
    Size = size == Big ? Vector3{30, 32, 16} : size == Small ? Vector3{14, 16, 8} : Vector3{};
    Center = size == Big ? Vector2{16, 24} : size == Small ? Vector2{8, 12} : Vector2{};
  }

  void Die() { Alive = false; }
  void onCollision(Axis, Player& raze) override { raze.DamageMe({Position.X, 0, Position.Z}, 1, 3); }

  void Update(GameTime time) override {
    if (sheIsBusy()) return;
    // Velocity is in units per update here, without TimeDelta, and the wall test below already
    // uses the new place.
    Position += Velocity;
    if (frameIsOver(time.ms, 70)) Frame = (Frame + 1) % 8;
    Game1::CurrentLevel->walls(Position, 2, GetRectangle(), CollisionInts, [this](Rectangle) { Die(); });
  }

  void Draw(SpriteBatch& batch) override {
    const int size = isBig() ? 32 : 16, top = isBig() ? 0 : 32;
    DrawCall ball{.at = lying(Position),
                  .cell = {size * Frame, top, size, size},
                  .origin = Center,
                  .scale = 1,
                  .effects = Se,
                  .depth = Position.Z + Zdepth};
    batch.Draw(Sprite, ball);
    ball.at.Y += 3;
    // The shadow lies in the column after the eight frames, at x 256 for the big ball and 128 for
    // the small one.
    ball.cell.X = 8 * size;
    ball.colour = Color::White * 0.3f;
    ball.depth = Zdepth + 6.676f;
    batch.Draw(Sprite, ball);
  }

 private:
  bool isBig() const { return Size.X != 14; }
};

KIND(LevelObject, RollingBall2, Vector3, Vector3, int);

}  // namespace
