/*
 * Idle and Run take turns, and SecondTimer limits both. While it runs, it reconsiders its course
 * once per picture: stuck, on a detour, chasing, or losing interest. A touch or a blow puts it to
 * rest at once, for different lengths of time.
 */
#include <algorithm>

#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "state/Motion.h"

namespace {

// Rests, then slithers for a long time, turning towards a near player all the while.
class Snake final : public Enemy {
 public:
  explicit Snake(Vector3 at) : Enemy("Snake", at) {
    Health = 3;
    Size = {16, 8, 6};
    FrameSize = {34, 16};
    Center = {17, 10};
    DamageOffset = 16;
    drops = None;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    // After a blow the rest set by DamageMe does not start to count until DamageTimer is down to
    // 99.
    if (DamageTimer <= 99) act(slowed(time));
    endUpdate(time);
  }

  void CollisionPlayer() override {
    rest(1000, 1500);
    Enemy::CollisionPlayer();
  }
  void DamageMe(Vector3 from, int damage, float force) override {
    rest(500, 1000);
    Enemy::DamageMe(from, damage, force);
  }
  // The smaller value is kept, so a bump can shorten a long chase but cannot lengthen a rest.
  void HitSomething() override { SecondTimer = std::min(SecondTimer, 4000); }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {204, 0}, Center, Position.Z - 2);
  }

 private:
  enum class Animations { Idle, Run };

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        VelocityToZero(0.4f);
        if (timeIsUp(ms)) slither();
        return;
      case Animations::Run:
        // The draw gives 1 to 99, so a near snake hisses on about one tick in 99.
        if (GetDistanceToPlayer() < 200 && Game1::Next(1, 100) > 98) Game1::playSoundCue(cue::SnakeHiss);
        if (frameIsOver(ms, 100)) {
          Frame = (Frame + 1) % 5;
          if (getsNowhere()) {
            // Stuck a second time while still on the detour, it gives up and rests. Returning here
            // keeps the new rest from being counted down below.
            if (detour > 0) return rest(1000, 2500);
            setOutAside();
          } else if (detour > 0) {
            // Until the detour is used up it does not steer for the player, or it would turn
            // straight back into the obstacle.
            --detour;
          } else if (playerInRadius())
            Velocity = GetNewVelocity(2);
          else
            SecondTimer = std::min(SecondTimer, 1000);
        }
        if (timeIsUp(ms)) rest(500, 1000);
        return;
    }
  }

  void rest(int least, int below) {
    animation = Animations::Idle;
    SecondTimer = Game1::Next(least, below);
  }
  void slither() {
    animation = Animations::Run;
    // A detour that was broken off must not carry over into the next run. turn is kept, so the
    // sides still alternate.
    Timer = detour = 0;
    Velocity = GetNewVelocity(2);
    SecondTimer = playerInRadius() ? Game1::Next(7000, 11000) : Game1::Next(2000, 3000);
  }

  // Round whatever it hangs on, for a second; the next time on the other side.
  void setOutAside() {
    turn = -turn;
    // The angle is in radians: 2 is about 115 degrees, well off the direct way.
    const Vector2 way = Game1::AngleToVector(GetNewRotation() + turn) * 2;
    Velocity = {way.X, 0, way.Y};
    // One is used up per picture of 100 ms, which makes the second.
    detour = 10;
  }

  Animations animation = Animations::Idle;
  int detour = 0;  // pictures until it looks for her again
  float turn = 2;
};

ENEMY_KIND(Snake);

}  // namespace
