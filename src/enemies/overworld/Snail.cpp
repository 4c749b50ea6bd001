/*
 * The snail alternates between resting and crawling until AttackTimer has run out and the player
 * is within 200. Then hide takes over from either state, Hide shuts the shell and counts the
 * shots, and Unhide opens it and returns to Idle. SecondTimer counts something different in each
 * state: rests, steps, or turns of spitting.
 */
#include <algorithm>

#include "core/effects/Smoke.h"
#include "core/things/Enemy.h"
#include "state/Motion.h"

namespace {

// Crawls about. When somebody comes near it shuts its shell, spits three bubbles and looks out again.
class Snail final : public Enemy {
 public:
  explicit Snail(Vector3 at) : Enemy("Snail", at) {
    Health = 5;
    Size = {14, 14, 6};
    FrameSize = {28, 24};
    Center = {14, 16};
    DamageOffset = 24;
    GrappleOutcome = 0;
    facePlayer();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    const int ms = slowed(time);
    act(ms);
    // The calm period is refilled while it hides, so its 2000 ms begin only when the shell is open
    // again. Otherwise it could hide again at once.
    if (animation == Animations::Hide || animation == Animations::Unhide)
      AttackTimer = CalmDown;
    else if (AttackTimer >= 0)
      AttackTimer -= ms;
    else if (GetDistanceToPlayer() < 200)
      hide();
    VelocityToZero(0.05f);
    endUpdate(time);
    if (DamageHeight > 0) SecondTimer = 0;
  }

  void WeaponCollision(Vector3 from, int damage, float force) override {
    // From picture 4 on the shell is shut and the blow is dropped entirely. While closing,
    // pictures 2 and 3 can still be hit.
    if (Frame < 4) Enemy::WeaponCollision(from, damage, force);
  }
  void Die() override {
    if (!Alive) return;
    // Cleared here so that the guard above lets just one puff through.
    Alive = false;
    spawn<SmokePuff>(Position, 4.f, 4.f, true);
  }

  void Draw(SpriteBatch& batch) override { drawBody(batch, Position.Z); }

 private:
  enum class Animations { Idle, Walk, Hide, Unhide };
  static constexpr int Shut = 5, CalmDown = 2000;

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        if (!frameIsOver(ms, 500)) return;
        Frame = 0;
        // Three rests of 500 ms. crawl does not reset the count, so walking goes on from 3.
        if (++SecondTimer == 3) crawl();
        return;
      case Animations::Walk:
        if (frameIsOver(ms, 250)) {
          Frame = !Frame;
          // Two pictures make a step of 500 ms. Counting from 3 to 9 takes six steps, about 3
          // seconds, unless a blow resets the count.
          if (Frame == 0 && ++SecondTimer > 8) stop();
        }
        // From 0 it takes 20 ticks to reach full speed.
        speed = std::min(1.f, speed + 0.05f);
        head(rotation, speed);
        return;
      case Animations::Hide:
        if (Frame < Shut) {
          if (!frameIsOver(ms, 80)) return;
          ++Frame;
          SecondTimer = 0;
        } else if (frameIsOver(ms, 500)) {
          // The first turn waits 500 ms, later ones 300. This has to precede spit, which sets
          // Timer to 0 on its last turn.
          Timer = 200;
          spit(++SecondTimer);
        }
        return;
      case Animations::Unhide:
        // From picture 5 it takes four steps to get below 2, about 320 ms.
        if (frameIsOver(ms, 80) && --Frame < 2) stop();
        return;
    }
  }

  void head(float angle, float force) {
    const Vector2 way = Game1::AngleToVector(angle) * force;
    Velocity.X = way.X;
    Velocity.Z = way.Y;
  }

  void crawl() {
    animation = Animations::Walk;
    speed = 0;
    const Vector3 home = StartPosition - Position;
    const bool isFar = Vector2{home.X, home.Z}.Length() > float(AttackRadius.X);
    // Beyond AttackRadius.X it heads straight home; nearer, any direction will do.
    rotation = isFar ? Game1::VectorToAngle({home.X, home.Z}) : Game1::RandomFloat(-314, 314, 100);
  }
  void stop() {
    animation = Animations::Idle;
    Frame = SecondTimer = 0;
  }
  void hide() {
    Velocity = {};
    facePlayer();
    animation = Animations::Hide;
    Frame = 2;
    SecondTimer = Timer = 0;
  }

  // A fan of three, then it waits a little and opens again.
  void spit(int turn) {
    // The aim is taken once, so all three bubbles share one rotation and differ only by their
    // index 0 to 2. Turns 4 and 5 are the pause, and 6 opens the shell.
    if (turn == 1) {
      facePlayer();
      rotation = GetRotationToPlayer();
    }
    if (turn > 5) {
      animation = Animations::Unhide;
      Timer = 0;
      return;
    }
    if (turn > 3) return;
    bounce(5, 0.12f, 1);
    spitBubble(rotation, turn - 1, {36, -30, 0});
  }

  Animations animation = Animations::Idle;
  float speed = 0, rotation = 0;
};

ENEMY_KIND(Snail);

}  // namespace
