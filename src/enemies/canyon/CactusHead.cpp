/*
 * Runs through bobbing, hopping, landing and attacking, with act() moving from one to the next.
 * settle() decides after each landing: attack if she is near, hop on at once, or rest after the
 * third hop in a row. SecondTimer counts bobs while idle and shakes while attacking, so rest()
 * clears it between the two; a blow or a touch changes both it and jumpCount, and with them the
 * pace.
 */
#include "core/projectiles/Shots.h"
#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "state/Motion.h"

namespace {

// Hops about, and shoots spikes to four sides where it lands near her: straight and aslant by turns.
class CactusHead final : public Enemy {
 public:
  explicit CactusHead(Vector3 at) : Enemy("CactusHead", at) {
    Health = 5;
    Size = {14, 16, 8};
    FrameSize = {31, 32};
    Center = {16, 26};
    DamageOffset = 64;
    puffOffset = 16;
    SecondTimer = Game1::Next(4);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    act(slowed(time));
    VelocityToZero(0.1f);
    endUpdate(time);
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    // Two bobs count as done, so an idle head hops sooner, and one that is attacking skips the
    // shakes it has left.
    jumpCount = 1;
    SecondTimer = 2;
    Enemy::DamageMe(from, damage, force);
  }
  void CollisionPlayer() override {
    // More than 2, so unless she is near at the next landing, it takes a full rest.
    jumpCount = 5;
    SecondTimer = 0;
    Enemy::CollisionPlayer();
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    if (animation != Animations::Attack) drawShadow(batch, {155, 0}, Center, 5);
  }

 private:
  enum class Animations { Idle, Jump, Land, Attack };
  static constexpr int Ready = 4;  // bobs before a hop

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        if (!frameIsOver(ms, 200) || ++Frame < 2) return;
        if (SecondTimer >= Ready) return hop();
        ++SecondTimer;
        Frame = 0;
        return;
      case Animations::Jump:
        if (frameIsOver(ms, 100) && Frame < 3) ++Frame;
        fall(0.4f, 11);
        if (Position.Y == 0) land();
        return;
      case Animations::Land:
        if (frameIsOver(ms, 60)) settle();
        return;
      case Animations::Attack:
        if (!frameIsOver(ms, 100)) return;
        // Pictures 1 and 2 come three times as a warning. The spikes leave at the seventh change
        // of picture, about 0.7 seconds after the attack began.
        if (Frame == 2 && SecondTimer < 2) {
          ++SecondTimer;
          Frame = 1;
          return;
        }
        if (Frame == 2) shoot();
        if (++Frame == 6) rest();
        return;
    }
  }

  void rest() {
    animation = Animations::Idle;
    Row = Frame = SecondTimer = 0;
  }
  void hop() {
    animation = Animations::Jump;
    Row = 0;
    const float speed = Game1::RandomFloat(55, 65, 10);
    Velocity = getsNowhere() ? anyWay(speed) : GetNewVelocity(speed);
    Velocity.Y = Game1::RandomFloat(65, 75, 15);
    Game1::playSoundCue("hop", Position);
  }
  void land() {
    animation = Animations::Land;
    Velocity = {};
    Frame = 4;
    // Gives the landing picture its full 60 ms, whatever was left over from the jump.
    Timer = 0;
    Game1::playSoundCue(cue::HeavySettles, Position);
  }
  void settle() {
    rest();
    ++jumpCount;
    if (GetDistanceToPlayer() < 250) {
      animation = Animations::Attack;
      Row = 1;
      jumpCount = 0;
      Game1::playSoundCue(cue::SmallWhoosh, Position);
    } else if (jumpCount > 2) {
      jumpCount = 0;
    } else {
      // Counts the bobs as done and starts at the last picture, so the next hop comes after 200 ms
      // instead of five bobs of 400.
      SecondTimer = Ready;
      Frame = 1;
    }
  }

  void shoot() {
    Game1::playSoundCue(cue::BigWhoosh, Position);
    constexpr Vector3 straight[] = {{0, 0, -6}, {0, 0, 6}, {6, 0, 0}, {-6, 0, 0}};
    constexpr Vector3 across[] = {{5, 0, -5}, {-5, 0, -5}, {5, 0, 5}, {-5, 0, 5}};
    for (Vector3 way : shootsStraight ? straight : across)
      shots::B_CactusSpike({Position.X, 24, Position.Z + 8}, way);
    shootsStraight = !shootsStraight;
  }

  Animations animation = Animations::Idle;
  int jumpCount = 0;
  bool shootsStraight = true;
};

ENEMY_KIND(CactusHead);

}  // namespace
