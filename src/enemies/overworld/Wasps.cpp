/*
 * The shared base sets up a body that starts 48 above the ground, and supplies drawing and
 * movement. Neither wasp brakes its Velocity, so a course set once holds until it is replaced or
 * cleared. Wasp picks a new one after a cycle of four pictures; Wasp2 switches between fly and
 * dart through isDarting, with AttackTimer timing both and SecondTimer counting the flights or
 * darts.
 */
#include "core/things/Enemy.h"
#include "state/Motion.h"

namespace {

// They fly over walls and water.
class AnyWasp : public Enemy {
 public:
  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {80, 0}, Center, 6);
  }

 protected:
  AnyWasp(std::string name, Vector3 at) : Enemy(std::move(name), {at.X, 48, at.Z}) {
    // The base was given the raised position, so the starting point is set to the one on the
    // ground.
    StartPosition = at;
    Size = {12, 16, 10};
    FrameSize = {20, 20};
    Center = {10, 8};
    DamageOffset = 20;
    CollisionInts.clear();
  }
  void move(GameTime time) {
    PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
  }
};

// Takes a new course with every few beats of its wings.
class Wasp final : public AnyWasp {
 public:
  explicit Wasp(Vector3 at) : AnyWasp("Wasp", at) { Health = 3; }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    const int ms = slowed(time);
    if (SecondTimer > 0) SecondTimer -= ms;
    // While it is hurt the wings stand still and no new course is taken. Otherwise a cycle is 4
    // pictures of 70 ms, 280 ms in all.
    if (DamageTimer < 1 && frameIsOver(ms, 70) && ++Frame > 3) {
      Frame = 0;
      if (SecondTimer < 1) Velocity = GetNewVelocity(Game1::RandomFloat(20, 30, 10));
    }
    move(time);
  }

  void CollisionPlayer() override {
    // For 800 ms no new course is taken, so it hangs back after a sting instead of flying in
    // again.
    SecondTimer = 800;
    Velocity = {};
    Enemy::CollisionPlayer();
  }
};

// That of the labyrinth flies straight on, stops, and after some times darts to and fro.
class Wasp2 final : public AnyWasp {
 public:
  explicit Wasp2(Vector3 at) : AnyWasp("Wasp2", at) {
    Health = 5;
    // A random start keeps several of them out of step.
    AttackTimer = Game1::Next(800);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    const int ms = slowed(time);
    if (frameIsOver(ms, 100)) Frame = (Frame + 1) % 4;
    AttackTimer += ms;
    if (isDarting)
      dart();
    else
      fly();
    move(time);
  }

  void PlayerCollision(Axis axis, int damage) override {
    if (Position.Y >= 2) return;
    AttackTimer = 1200;
    Enemy::PlayerCollision(axis, damage);
  }

 private:
  void fly() {
    // It flies for 800 ms and hovers for 200 before the next course.
    if (AttackTimer > 800) Velocity = {};
    if (AttackTimer <= 1000) return;
    AttackTimer = 0;
    // From 0 it makes three flights; the fourth time round it starts to dart.
    if (SecondTimer >= 3) {
      SecondTimer = 0;
      isDarting = true;
    } else {
      ++SecondTimer;
      Velocity = GetNewVelocity(Game1::RandomFloat(250, 350, 100));
    }
  }
  void dart() {
    if (AttackTimer <= 400) return;
    AttackTimer = 0;
    // Adding 1 to 3 never gives the same diagonal twice running: 2 and 3 make 5, which wraps to 1.
    diagonal = (diagonal + Game1::Next(1, 4)) % 4;
    // The half turns the quarters into diagonals: 45, 135, 225 and 315 degrees.
    const Vector2 way = Game1::AngleToVector((float(diagonal) + 0.5f) * MathHelper::PiOver2) * 4;
    Velocity = {way.X, 0, way.Y};
    // Four darts of 400 ms are flown. The fifth time the course just chosen is cleared again
    // below.
    if (++SecondTimer <= 4) return;
    // Starting at 0 or 1 gives three or two flights before the next darting.
    SecondTimer = Game1::Next(2);
    isDarting = false;
    Velocity = {};
  }

  bool isDarting = false;
  int diagonal = 0;
};

ENEMY_KIND(Wasp);
ENEMY_KIND(Wasp2);

}  // namespace
