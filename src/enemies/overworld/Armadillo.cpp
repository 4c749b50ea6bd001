/*
 * Lets an armadillo idle and walk by turns until a blow makes it curl up, whereupon it dies as an
 * enemy and leaves a level object in its place. act moves the animation on by frames, and
 * SecondTimer holds the time left of an idle spell or a walk. The way back is startRolledUp, which
 * begins curled and unrolls into rest.
 */
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "state/Motion.h"

namespace {

// Wanders about. A blow only rolls it up: then it is a ball to carry and throw, until it has been left alone
// for a while.
class Armadillo final : public Enemy {
 public:
  explicit Armadillo(Vector3 at) : Enemy("Armadillo", at) {
    Health = 5;
    Size = {14, 16, 8};
    FrameSize = {32, 22};
    Center = {16, 15};
    DamageOffset = 22;
    puffOffset = 8;
    walksOn = 800;
    GrappleOutcome = 3;
    SecondTimer = Game1::Next(1500);
  }

  // Enters at frame 11, and act counts down from there: seven steps of 80 ms bring it to frame 4,
  // where it rests.
  void startRolledUp() {
    animation = Animations::DeRoll;
    Frame = 11;
    Timer = 0;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    act(slowed(time));
    endUpdate(time);
  }

  void DamageMe(Vector3, int damage, float) override {
    // While it rolls up or unrolls, further blows are ignored, so the roll can't start over.
    if (damage < 1 || (animation != Animations::Idle && animation != Animations::Walk)) return;
    animation = Animations::RollUp;
    Frame = FirstCurled;
    SecondTimer = Timer = 0;
    DamageTimer = 101;
    // The negative speed drives it away from her.
    DamageVelocity = GetVelocityToPlayer(-6);
  }
  // A blast reaches it through its shell, and it stops short.
  void UnavoidableDamage(Vector3 from, int damage, float force) override {
    if (animation == Animations::Walk) rest();
    Enemy::UnavoidableDamage(from, damage, force);
  }
  void CollisionPlayer() override {
    animation = Animations::Idle;
    Frame = 0;
    Enemy::CollisionPlayer();
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {384, Frame < LastCurled ? 0 : FrameSize.Y}, Center, 5);
  }

 private:
  enum class Animations { Idle, Walk, RollUp, DeRoll };
  static constexpr int FirstCurled = 6, LastCurled = 9;

  void act(int ms) {
    if (animation != Animations::Walk) VelocityToZero(0.2f);
    switch (animation) {
      case Animations::Idle:
        SecondTimer -= ms;
        if (SecondTimer < 0) walk();
        return;
      case Animations::Walk:
        SecondTimer -= ms;
        // A walk can end only when its four frames have run through, so it may outlast SecondTimer
        // a little.
        if (!frameIsOver(ms, 100) || ++Frame <= 3) return;
        Frame = 0;
        if (SecondTimer < 1) rest();
        return;
      case Animations::RollUp:
        if (frameIsOver(ms, 80) && ++Frame > LastCurled) becomeBall();
        return;
      case Animations::DeRoll:
        if (frameIsOver(ms, 80) && --Frame <= 4) rest();
        return;
    }
  }

  void walk() {
    animation = Animations::Walk;
    Frame = Timer = 0;
    Velocity = GetNewVelocity(2);
    SecondTimer = Game1::Next(1500, 2500);
  }
  void rest() {
    animation = Animations::Idle;
    Frame = 0;
    SecondTimer = Game1::Next(1500, 2500);
  }
  void becomeBall() {
    // Four curled frames have passed by now. The ball takes over the facing, or the picture would
    // flip at the change.
    Alive = false;
    LevelObject& ball = Game1::CurrentLevel->place("PickUpableGeneric", Position + Vector3{0, 0, -4});
    ball.Row = 25;
    ball.Size.Z -= 2;
    ball.Se = Se;
  }

  Animations animation = Animations::Idle;
};

ENEMY_KIND(Armadillo);

}  // namespace

ENEMY_STEP(Armadillo, startRolledUp);
