/*
 * A frog with three states: Idle croaks until its wait is over, Burping spits bubbles and Jumping
 * leaps, and both of these go back to Idle by way of rest. Update runs act unless the frog has
 * just been hurt, then lets it fall. SecondTimer has two meanings: in Idle it is the wait, in
 * Burping the number of bubbles already spat.
 */
#include <algorithm>

#include "core/things/Enemy.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Croaks and leaps about. Near her it belches three slime bubbles before each leap.
class FrogBurp final : public Enemy {
 public:
  explicit FrogBurp(Vector3 at) : Enemy("FrogBurp", at) {
    Health = 5;
    Size = {18, 17, 8};
    FrameSize = {32, 26};
    Center = {16, 21};
    DamageOffset = 78;
    puffOffset = 16;
    Row = Croaks;
    SecondTimer = Game1::Next(500, 1800);
    facePlayer();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (DamageTimer < 100) act(slowed(time));
    fall(0.3f, 12);
    endUpdate(time);
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    if (damage > 0) {
      AttackTimer = 0;
      // hasBurped is left as it is, so a frog that is hit while burping leaps next instead of
      // starting the burp again.
      rest(200, 500);
    }
    Enemy::DamageMe(from, damage, force);
    // Follows the base call, so that any upward speed given there is damped too.
    Velocity.Y *= 0.7f;
  }
  void CollisionPlayer() override {
    rest(1000, 1500);
    Timer = 0;
    Enemy::CollisionPlayer();
  }
  // The hook pulls it through everything.
  void HitSomething() override { SecondTimer = std::min(SecondTimer, 2000); }
  void Die() override {
    if (endInDarkness()) Game1::dropItem(Position, 1, 25, "none");
  }

  void Draw(SpriteBatch& batch) override {
    // Stopped in the air, it comes down as it leapt.
    const bool lands = animation == Animations::Idle && Position.Y > 0;
    const Point picture = lands ? Point{3, Leaps} : Point{Frame, Row};
    drawCell(batch, {32 * picture.X, 26 * picture.Y + DamageHeight, 32, 26}, Center, Position.Z);
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {128, 52, 32, 26},
                        .colour = Color::Black * 0.3f,
                        .origin = {16, 20},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + 6});
  }

 private:
  enum class Animations { Idle, Burping, Jumping };
  enum { Leaps, Burps, Croaks };  // the rows of its sheet

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        VelocityToZero(0.3f);
        croak(ms);
        return;
      case Animations::Burping:
        if (frameIsOver(ms, 80)) burp();
        return;
      case Animations::Jumping:
        VelocityToZero(0.15f);
        if (frameIsOver(ms, 80)) leap();
        return;
    }
  }

  void start(Animations what, int row) {
    animation = what;
    Row = row;
    Frame = Timer = 0;
  }
  void rest(int least, int below) {
    animation = Animations::Idle;
    Row = Croaks;
    Frame = 0;
    SecondTimer = Game1::Next(least, below);
  }

  void croak(int ms) {
    // After the four frames a negative Timer keeps the first one longer: with -500 it stays for
    // 500 ms more than the usual 80.
    if (frameIsOver(ms, 80) && ++Frame > 3) {
      Frame = 0;
      Timer = Game1::Next(-2000, -500);
    }
    if (Frame == 2) Game1::playSoundCue("hop_7", Position);
    if (!timeIsUp(ms)) return;
    // Near her this flips each time, so burps and leaps take turns. At 300 or more it comes out
    // false, and the frog only leaps.
    hasBurped = !hasBurped && GetDistanceToPlayer() < 300;
    if (!hasBurped) return start(Animations::Jumping, Leaps);
    start(Animations::Burping, Burps);
    SecondTimer = 0;
    facePlayer();
  }
  // Frame 1 takes off. As long as it is higher than 2, frame 4 falls back to 3, and Timer at 20
  // makes the next look come 20 ms sooner. Near the ground the frames run on to 6, which ends the
  // leap.
  void leap() {
    if (++Frame == 1) {
      Velocity = GetNewVelocity(9);
      Velocity.Y = 6;
      Game1::playSoundCue("hop_6", Position);
    } else if (Frame >= 4 && Position.Y > 2) {
      Frame = 3;
      Timer = 20;
    } else if (Frame == 6) {
      rest(2000, 3000);
      Position.Y = 0;
      Game1::playSoundCue("land", Position);
    }
  }
  void burp() {
    ++Frame;
    if (Frame == 4) {
      // Aimed once, before the first bubble; the other two use the same angle even if she has
      // moved.
      if (SecondTimer == 0) aim = GetRotationToPlayer();
      spitBubble(aim, SecondTimer, {16, 0, -4});
      const float side = Se == SpriteEffects::None ? 16 : -16;
      Game1::makeParticleExplosion(Position + Vector3{side, 20, -4}, {1, 165, 0}, 10, 5, 0.25f);
    }
    if (Frame < 6) return;
    Frame = 0;
    // Six frames of 80 ms make one bubble. After the third, rest turns SecondTimer into a wait
    // again.
    if (++SecondTimer < 3) return;
    rest(2000, 3000);
    Timer = Game1::Next(-1000, -500);
  }

  Animations animation = Animations::Idle;
  float aim = 0;
  bool hasBurped = false;  // the last time
};

ENEMY_KIND(FrogBurp);

}  // namespace
