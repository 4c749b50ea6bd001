/*
 * While forceIdle is set, Update goes no further than wait. Otherwise act runs the state, and then
 * AttackTimer, the pause between attacks, counts down or lets it crouch. Walk serves for roaming,
 * charging and pouncing, which are told apart by frameTime. A touch or a blow sends it to rest
 * unless it is biting, and a bite ends in a rest by itself.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "state/Motion.h"

namespace {

// Roams, and runs at whoever comes near. Every few seconds it crouches for half a second and pounces; close
// enough it bites.
class Wolf final : public Enemy {
 public:
  explicit Wolf(Vector3 at) : Enemy("Wolf", at) {
    Health = 5;
    Size = {16, 16, 8};
    FrameSize = {32, 23};
    Center = {16, 16};
    DamageOffset = 69;
    ViewOffset = 160;
    puffOffset = 16;
    walksOn = 500;
    Row = Stands;
    SecondTimer = Game1::Next(1500);
    AttackTimer = Game1::Next(1000, 2000);
    // Each wolf gets its own pace, so a waiting pack does not move in step.
    heldFrameTime = Game1::Next(500, 700);
    forceIdle = Game1::LevelName == "overworld-22x18-cave.tmx";
    if (!forceIdle) facePlayer();
  }

  // Scenes hold a pack back: it only stands there, and nothing can kill it.
  void Hold() override { forceIdle = true; }
  void release(int delayMs) override {
    forceIdle = false;
    Timer = delayMs;
  }

  void Update(GameTime time) override {
    const int ms = slowed(time);
    // Returning here skips act and endUpdate, so wait has to do its own braking, gravity and
    // picture changes.
    if (forceIdle) return wait(ms);
    tweener.Update(time.seconds);
    act(ms);
    // This comes after act and asks for no particular state, so a crouch can break into a rest, a
    // walk or a bite.
    if (AttackTimer > 0)
      AttackTimer -= ms;
    else if (GetDistanceToPlayer() < 300)
      crouch();
    endUpdate(time);
  }

  void CollisionPlayer() override {
    Velocity = {};
    // A bite plays to its end; rest would cut it off at the first touch.
    if (animation != Animations::Bite) rest(1000, 1500);
    // A touch can lengthen the pause between attacks but not shorten it.
    AttackTimer = std::max(AttackTimer, 1000);
    Enemy::CollisionPlayer();
  }
  void DamageMe(Vector3 from, int damage, float force) override {
    if (animation != Animations::Bite) rest(1000, 1500);
    Enemy::DamageMe(from, damage, force);
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {128 + TextureOffset.X, 0}, Center, Position.Z - 2);
  }

 private:
  enum class Animations { Idle, Walk, Bite };
  enum { Runs, Stands, Bites };                                      // the rows of its sheet
  static constexpr int Walking = 100, Charging = 70, Pouncing = 60;  // ms a frame
  static constexpr int BiteReach = 99;

  void wait(int ms) {
    Row = Stands;
    if (frameIsOver(ms, heldFrameTime)) Frame = (Frame + 1) % 4;
    VelocityToZero(0.2f);
    const bool onTheRight = Position.X > float(Game1::CurrentLevel->Width * 32);
    Se = onTheRight ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    // A blow makes it hop.
    if (Velocity.Y > -8) Velocity.Y -= 0.3f * Game1::TimeDelta;
    Position.Y = MathHelper::Clamp(Position.Y + Velocity.Y * Game1::TimeDelta, 0, 16);
    // Otherwise falling speed would remain on the ground and weaken the next hop.
    if (Position.Y == 0) Velocity.Y = 0;
  }

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        VelocityToZero(0.2f);
        if (frameIsOver(ms, 100)) Frame = (Frame + 1) % 4;
        SecondTimer -= ms;
        if (SecondTimer < 0) run();
        return;
      case Animations::Walk:
        if (pauseTimer > 0) {
          pauseTimer -= ms;
          // The aim is taken when the crouch ends, not when it begins, and then stays fixed for
          // the pounce.
          if (pauseTimer < 1) Velocity = GetVelocityToPlayer(5);
        } else {
          SecondTimer -= ms;
          // Below 100 means a charge or a pounce, so a roaming wolf does not bite. Returning
          // leaves the fresh bite picture untouched.
          if (frameTime < Walking && GetDistanceToPlayer() <= BiteReach) return bite();
        }
        if (frameIsOver(ms, frameTime) && ++Frame > 3) {
          Frame = 0;
          // Checked at the end of a cycle only, so it finishes its stride before it rests.
          if (SecondTimer < 1) rest(1000, 2500);
        }
        if (frameTime < Walking) makeRunDust(2, true);
        return;
      case Animations::Bite:
        VelocityToZero(0.05f);
        // Five pictures of 70 ms, 350 ms in all.
        if (frameIsOver(ms, 70) && ++Frame > 4) rest(1000, 2500);
        return;
    }
  }

  void start(Animations what, int row) {
    animation = what;
    Row = row;
    Frame = Timer = 0;
  }
  void rest(int least, int below) {
    start(Animations::Idle, Stands);
    SecondTimer = Game1::Next(least, below);
  }
  void run() {
    start(Animations::Walk, Runs);
    pauseTimer = 0;
    if (GetDistanceToPlayer() < 300 && AttackTimer < 1) {
      // Refilled at once, or the check in Update would turn this charge into a crouch within the
      // same tick.
      AttackTimer = 3000;
      SecondTimer = Game1::Next(1000, 2000);
      frameTime = Charging;
      Velocity = GetVelocityToPlayer(4);
    } else {
      SecondTimer = Game1::Next(1500, 2500);
      frameTime = Walking;
      Velocity = GetNewVelocity(2);
    }
  }
  void crouch() {
    start(Animations::Walk, Runs);
    pauseTimer = 500;
    // The crouch uses 500 of this, which leaves 3000 after it, as much as a charge gets.
    AttackTimer = 3500;
    // This does not run down during the crouch, so the pounce gets its full time.
    SecondTimer = Game1::Next(1000, 1500);
    frameTime = Pouncing;
    Velocity = {};
    facePlayer();
  }
  void bite() { start(Animations::Bite, Bites); }

  Animations animation = Animations::Idle;
  bool forceIdle;
  // frameTime is both the pace of the legs and the mark of an attack; a new gait of 100 or more
  // would neither bite nor raise dust.
  int frameTime = Walking, heldFrameTime;
  int pauseTimer = 0;  // ms of crouching left
};

ENEMY_KIND(Wolf);

}  // namespace
