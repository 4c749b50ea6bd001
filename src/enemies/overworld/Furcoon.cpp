/*
 * Has a furcoon stand and walk by turns, and breaks into either with a tail swipe when she is
 * within 128 and AttackTimer has run out. act works through the current animation first and then
 * checks for a swipe. While it is held, freshly hurt or dazed, act is skipped, so all its timers
 * stand still and it only slows down.
 */
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "state/Motion.h"

namespace {

// Walks about in short stretches. Whoever comes near it lunges at with a swipe of its tail.
class Furcoon final : public Enemy {
 public:
  explicit Furcoon(Vector3 at) : Enemy("Furcoon", at) {
    Health = 5;
    Size = {14, 16, 8};
    FrameSize = {32, 32};
    Center = {16, 21};
    DamageOffset = 64;
    ViewOffset = 320;
    puffOffset = 16;
    walksOn = 800;
    Row = Stands;
    SecondTimer = Game1::Next(1500);
    facePlayer();
  }

  // Scenes hold it back.
  void Hold() override {
    forceIdle = true;
    TextureOffset = {};
  }
  void release(int delayMs) override {
    forceIdle = false;
    // This is the time left of whatever it was doing when held, be it standing or walking.
    SecondTimer = delayMs;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (forceIdle) {
      // Hold leaves the animation as it was, so the standing picture has to be forced anew on each
      // update.
      Row = Stands;
      Frame = 0;
      Se = Position.X > 960 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    }
    if (forceIdle || DamageTimer > 99 || DazedTimer > 0)
      VelocityToZero(0.2f);
    else
      act(slowed(time));
    endUpdate(time);
  }

  void CollisionPlayer() override {
    animation = Animations::Idle;
    Row = Stands;
    Frame = 0;
    Enemy::CollisionPlayer();
  }

  void Draw(SpriteBatch& batch) override { drawBody(batch, Position.Z); }

 private:
  enum class Animations { Idle, Walk, TailSwipe };
  enum { Moves, Stands };  // the rows of its sheet

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        VelocityToZero(0.2f);
        SecondTimer -= ms;
        if (SecondTimer < 0) walk();
        break;
      case Animations::Walk:
        SecondTimer -= ms;
        if (!frameIsOver(ms, 100)) break;
        if (Velocity.X == 0 && Velocity.Y == 0) Velocity = GetNewVelocity(2);
        if (++Frame <= 3) break;
        Frame = 0;
        if (SecondTimer < 1) rest();
        break;
      case Animations::TailSwipe:
        VelocityToZero(0.25f);
        if (frameIsOver(ms, 80)) {
          // Frame 6 ends 240 ms after the swipe began at 4. Only now does it take aim, so she can
          // still move during the windup.
          if (Frame == 6) Velocity = GetVelocityToPlayer(7);
          if (++Frame > 9) rest();
        }
        if ((Frame == 7 || Frame == 8) && GetDistanceToPlayer() < 70)
          Game1::player->DamageMe(Position, 1, 8, false);
        break;
    }
    // Counts down in every animation. The 3000 ms far outlast the six frames of a swipe, so one
    // can't restart itself.
    if (AttackTimer > 0) {
      AttackTimer -= ms;
    } else if (GetDistanceToPlayer() < 128) {
      swipe();
    }
  }

  void walk() {
    animation = Animations::Walk;
    Row = Moves;
    Frame = Timer = 0;
    Velocity = GetNewVelocity(2);
    SecondTimer = Game1::Next(1000, 2000);
  }
  void swipe() {
    animation = Animations::TailSwipe;
    Row = Moves;
    // The walk uses frames 0 to 3 of this row, and the swipe 4 to 9.
    Frame = 4;
    Timer = 0;
    AttackTimer = 3000;
    Velocity = {};
    facePlayer();
  }
  void rest() {
    animation = Animations::Idle;
    Row = Stands;
    Frame = 0;
    SecondTimer = Game1::Next(1500, 2500);
  }

  Animations animation = Animations::Idle;
  bool forceIdle = false;
};

ENEMY_KIND(Furcoon);

}  // namespace
