/*
 * Two clocks drive the rat: frameIsOver paces the pictures, and timeIsUp ends a rest or a run. A
 * rest leads to a run or to standing up, and forceRun sees to it that the rest after standing up
 * ends in a run. Touching the player sends it back to rest from any state, while a bump merely
 * cuts short the time left.
 */
#include <algorithm>

#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "state/Motion.h"

namespace {

// Sits, stands up to sniff, and scurries off. It hops at whoever comes too near.
class Rat final : public Enemy {
 public:
  explicit Rat(Vector3 at) : Enemy("Rat", at) {
    Health = 1;
    Size = {12, 8, 6};
    FrameSize = {28, 18};
    Center = {14, 14};
    DamageOffset = 36;
    puffScale = 3;
    SecondTimer = Game1::Next(500, 2000);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    // Above 99 the state and its clocks stand still and act does not brake the push from a blow.
    // Falling goes on regardless.
    if (DamageTimer <= 99) act(slowed(time));
    fall(0.5f, 8);
    endUpdate(time);
  }

  void CollisionPlayer() override {
    rest();
    Enemy::CollisionPlayer();
  }
  // A run with 2500 ms left ends after 800, but a rest with 300 ms left is not made longer.
  void HitSomething() override { SecondTimer = std::min(SecondTimer, 800); }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {112, 18}, {14, 8}, 5);
  }

 private:
  enum class Animations { Idle, IdleStandUp, Run };

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        VelocityToZero(0.4f);
        if (!timeIsUp(ms)) return;
        if (forceRun || Game1::Next(10) < 5)
          run();
        else
          standUp();
        return;
      case Animations::IdleStandUp:
        VelocityToZero(0.4f);
        if (!frameIsOver(ms, 80)) return;
        if (Frame == 1) {
          // A negative start stretches one picture: from -500 it takes 580 ms to reach the limit
          // of 80. Frame is raised below, so picture 2 is the one held.
          Timer = Game1::Next(-1000, -500);  // it holds its nose into the wind
          Game1::playSoundCue(cue::RatSqueaks, Position);
        }
        if (++Frame > 5) rest();
        return;
      case Animations::Run:
        if (frameIsOver(ms, 80)) {
          if (Frame == 1) scurry();
          Frame = (Frame + 1) % 4;
        }
        if (timeIsUp(ms)) rest();
        return;
    }
  }

  void scurry() {
    Game1::playSoundCue(cue::SoftHop, Position);
    // It must be on the ground, or it could jump again in mid-air. fall in Update brings it down.
    if (Position.Y == 0 && Game1::Next(10) > 3 && GetDistanceToPlayer() < 120) Velocity.Y = 5;
  }
  // forceRun is left as it is: a rat disturbed while standing up still runs after this rest.
  void rest() {
    animation = Animations::Idle;
    Row = Frame = Timer = 0;
    SecondTimer = Game1::Next(500, 1000);
  }
  void standUp() {
    animation = Animations::IdleStandUp;
    Row = Frame = Timer = 0;
    forceRun = true;  // it has seen enough
  }
  void run() {
    animation = Animations::Run;
    Row = 1;
    Frame = Timer = 0;
    forceRun = false;
    Velocity = GetNewVelocity(float(Game1::Next(1, 4)));
    SecondTimer = Game1::Next(2000, 3000);
  }

  Animations animation = Animations::Idle;
  bool forceRun = false;
};

ENEMY_KIND(Rat);

}  // namespace
