/*
 * It waits in Idle, then either walks or paws and runs, and returns to Idle. Row decides whether
 * it can be hurt: DamageMe passes a blow on in the Dazed row and just rings otherwise. The moving
 * states keep their direction in course and copy it into Velocity on every tick. SecondTimer
 * counts beats or picture cycles in most states, but milliseconds while it is dazed.
 */
#include <algorithm>

#include "core/effects/Bursts.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "state/Motion.h"

namespace {

// Paws the ground and charges. Nothing hurts it but its own weight: whoever takes the charge on the shield
// leaves it sitting there, and can strike.
class Troll final : public Enemy {
 public:
  explicit Troll(Vector3 at) : Enemy("Troll", at) {
    Health = 5;
    Size = {14, 16, 6};
    FrameSize = {32, 32};
    Center = {16, 22};
    DamageOffset = 64;
    ViewOffset = 160;
    puffOffset = 16;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    act(slowed(time));
    faceVelocity();
    // The brake works on every tick. go restores Velocity from course beforehand, so walking and
    // charging keep their speed while other states glide to a halt.
    VelocityToZero(0.2f);
    PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    Row == Dazed ? Enemy::DamageMe(from, damage, force) : ring(damage);
  }
  void CollisionPlayer() override {
    if (Row == Dazed) return;
    Player& player = *Game1::player;
    // This must be read before rest sets SecondTimer to 0. It is true once a beat has been
    // counted, in Idle too.
    const bool wasMoving = SecondTimer > 0;
    rest();
    Velocity = {};
    facePlayer();
    player.DamageMe(Position, 1, 8, false);
    clash(player.Position);
    // The player's DamageTimer is looked at after the blow: still below 1, the blow did not get
    // through.
    if (player.DamageTimer < 1 && wasMoving)
      sitDown();
    else
      DamageVelocity = GetVelocityToPlayer(-12);  // to paw anew
  }
  void HitSomething() override {
    // From 3, a walk or charge has at most two cycles left before go ends it.
    SecondTimer = std::max(SecondTimer, 3);
    Enemy::HitSomething();
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {128, 0}, {16, 16}, 5);
  }

 private:
  enum class Animations { Idle, PreRun, Run, Walk, Dazed };
  // Both enums have a Dazed. The plain name is this row; the state has to be written
  // Animations::Dazed.
  enum { Stands, Dazed };  // the rows of its sheet

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        if (!frameIsOver(ms, 200) || ++SecondTimer < 6) return;
        start(playerInRadius() ? Animations::PreRun : Animations::Walk);
        Frame = 1;
        if (animation == Animations::PreRun) turnTo(Game1::player->Position - Position);
        course = GetNewVelocity(2);
        return;
      case Animations::PreRun:
        makeRunDust(3);
        // Picture 1 comes first, so the three cycles are 3, 4 and 4 pictures, or 660 ms of pawing.
        if (!cycleIsOver(ms, 60) || SecondTimer <= 2) return;
        start(Animations::Run);
        course = GetNewVelocity(5);
        return;
      case Animations::Run:
        makeRunDust(3);
        // During the first cycle, 320 ms, it still follows the player. After that the course is
        // fixed and can be dodged.
        if (SecondTimer < 1) course = GetVelocityToPlayer(5);
        go(ms, 80);
        return;
      case Animations::Walk:
        go(ms, 100);
        return;
      case Animations::Dazed:
        if (frameIsOver(ms, 160)) Frame = (Frame + 1) % 4;
        if ((SecondTimer += ms) <= 3000) return;
        rest();
        jump(16, 0.2f);
        return;
    }
  }

  void start(Animations what) {
    animation = what;
    Frame = Timer = SecondTimer = 0;
  }
  void rest() {
    start(Animations::Idle);
    Row = Stands;
  }
  void sitDown() {
    start(Animations::Dazed);
    Row = Dazed;
    DazedTimer = 3000;
    spawn<Shockwave>(Position, 0.f, 6, 0);
    for (const char* cue : {cue::HelmetRings, cue::TimeSlows}) Game1::playSoundCue(cue);
    // No damage, just the push. Row must already be Dazed, or DamageMe would ring instead.
    DamageMe(Game1::player->Position, 0, 4);
  }

  // All four pictures; SecondTimer counts.
  bool cycleIsOver(int ms, int limit) {
    if (!frameIsOver(ms, limit) || ++Frame <= 3) return false;
    Frame = 0;
    ++SecondTimer;
    return true;
  }
  void go(int ms, int limit) {
    Velocity = course;
    // The fifth full cycle ends it: 20 pictures at 80 ms make a charge of 1.6 seconds.
    if (cycleIsOver(ms, limit) && SecondTimer > 4) rest();
  }

  Animations animation = Animations::Idle;
  Vector3 course;
};

ENEMY_KIND(Troll);

}  // namespace
