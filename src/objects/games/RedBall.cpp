/*
 * Moves a thrown ball until she can take it up: it slows along the ground, is pushed out of walls
 * and hops on the floor, keeping 0.8 of its speed at each bounce. Once it is near her and low
 * enough, the object ends and the ball goes into her hands.
 */
#include "core/player/Player.h"
#include "core/things/PickUpableGeneric.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// The ball that she has thrown: it bounces off walls, and she takes it up again by walking onto it.
class RedBall final : public LevelObject {
 public:
  explicit RedBall(Vector3 at) : LevelObject("RedBall", at, false) {
    Sprite = Game1::content->Load<Texture>("Sprites/LevelObjects/PickUpableGeneric");
    Size = {12, 0, 12};
    Collidable = true;
  }

  void onCollision(Axis, Player&) override {}
  void onCollision(Axis, Enemy&) override {}
  void CollisionX() override { bounceOff(Axis::X); }
  void CollisionZ() override { bounceOff(Axis::Z); }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    damp(Velocity.X, 0.1f * Game1::TimeDelta, 0.2f);
    damp(Velocity.Z, 0.1f * Game1::TimeDelta, 0.2f);
    // One axis is moved and freed from walls before the other, so a wall met on X turns the speed
    // on X alone and the ball still glides along it.
    Position.X += Velocity.X;
    CollisionX();
    Position.Z += Velocity.Z;
    CollisionZ();
    if (Velocity.Y > -5) Velocity.Y -= 0.4f;
    Position.Y += Velocity.Y;
    if (Position.Y < 0) {
      Position.Y = 0;
      Velocity.Y *= -0.8f;
    }
    // A ball that flies over her at a height of 4 or more is not caught.
    if (GetDistanceToPlayer() >= 32 || Position.Y >= 4) return;
    Alive = false;
    putInHerHands(Ball);
    Game1::player->Velocity = {};
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall ball{.at = standing(Position),
                  .cell = {0, 32 * Ball, 32, 32},
                  .origin = {16, 22},
                  .depth = Zdepth + Position.Z};
    batch.Draw(Sprite, ball);
    ball.at = lying(Position);
    ball.colour = Color::Black * 0.3f;
    ball.depth = Zdepth + 7;
    batch.Draw(Sprite, ball);
  }

 private:
  static constexpr int Ball = 50;  // the row of things in her hands

  void bounceOff(Axis axis) {
    bool bounces = false;
    Game1::CurrentLevel->walls(Position, 1, GetRectangle(), CollisionInts, [&](Rectangle wall) {
      along(Position, axis) = pushedOut(along(Position, axis), along(Size, axis), wall, axis);
      bounces = true;
    });
    // Turned once, after all walls are done. Turned for each of two walls, a speed of 5 would
    // become -4 and then 3.2, and the ball would press on into them.
    if (bounces) along(Velocity, axis) *= -0.8f;
  }
};

OBJECT_KIND(RedBall);

}  // namespace
