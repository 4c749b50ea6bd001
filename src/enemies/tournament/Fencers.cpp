/*
 * Two sword fighters share one loop: idle, walk up to the player, swing. Opponent::Update calls
 * fight, which runs act unless a recent hit holds it up, and then moves him by the velocity that
 * act has set. The phases share Frame, Timer and SecondTimer, and SecondTimer changes its meaning:
 * it counts idle cycles at rest but milliseconds on the walk. So whoever changes the phase must
 * also set these counters. The derived classes decide what a swing does and how a hit is answered.
 */
#include <algorithm>

#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/scenes/Steps.h"
#include "enemies/tournament/Opponent.h"
#include "framework/CueNames.h"
#include "state/Game1.h"

namespace {

// Two who fight with the sword: they rest, come close, and swing.
class Fencer : public Opponent {
 protected:
  enum class Animations { Idle, Walk, Swing };

  Fencer(std::string name, Vector3 at, int firstStep) : Opponent(std::move(name), at), firstStep(firstStep) {
    SecondTimer = 1;
  }

  // Goes round eight frames, firstStep to firstStep + 7. A Frame outside them starts the cycle
  // over. With firstStep 2 these are 2 to 9, and the feet are heard at 2 and 6.
  void walk(int ms) override {
    if (!frameIsOver(ms, 100)) return;
    if (Frame == firstStep || Frame == firstStep + 4) Game1::playSoundCue("footstep_2");
    Frame = Frame < firstStep || Frame >= firstStep + 7 ? firstStep : Frame + 1;
  }

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        if (!frameIsOver(ms, 220)) return;
        // A cycle is counted when Frame returns to 0. After rest(0) he idles for seven frames of
        // 220 ms, which is three cycles and one frame more; after rest(2) for three frames.
        if (Frame != 0) {
          Frame = 0;
          ++SecondTimer;
        } else if (SecondTimer > 2) {
          // From here on it counts milliseconds, so the idle cycles must be cleared first.
          SecondTimer = 0;
          animation = Animations::Walk;
          Frame = firstStep;
        } else {
          Frame = 1;
        }
        return;
      case Animations::Walk:
        if (GetDistanceToPlayer() <= 80) return windUp();
        Velocity = GetVelocityToPlayer(2.5f);
        walk(ms);
        if ((SecondTimer += ms) > 2500) rest(0);
        return;
      case Animations::Swing:
        if (!frameIsOver(ms, 100)) return;
        // The frame that has just ended is passed on, 0 to 3, while Frame already holds the next
        // one.
        swing(Frame++);
        if (Frame > 3) rest(0);
        return;
    }
  }

  void rest(int idleCycles) {
    animation = Animations::Idle;
    Frame = Timer = 0;
    SecondTimer = idleCycles;
  }
  virtual void windUp() {
    animation = Animations::Swing;
    Game1::playSoundCue(cue::Pop);
    Frame = 0;
    Timer = -300;  // the blade is up before it comes down
  }
  virtual void swing(int frame) = 0;  // what happens as this frame ends

  Animations animation = Animations::Idle;
  const int firstStep;  // of the frames in which he walks
};

// Lunges and hops back. Whoever hits him twice in a row is hit back at once.
class Tourn_SwordGuy final : public Fencer {
 public:
  explicit Tourn_SwordGuy(Vector3 at) : Fencer("Tourn_SwordGuy", at, 2) {
    Health = 5;
    Size = {12, WalksOut, 8};
    puffOffset = 32;
    DamageOffset = 96;
    ViewOffset = 352;
  }

  void Update(GameTime time) override {
    timeSinceDamage += toInt(Game1::TimeDelta * float(time.ms));
    Opponent::Update(time);
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    // Once frame 0 has ended, blows do nothing until the swing is over. During the wind-up he can
    // still be interrupted.
    if (animation == Animations::Swing && Frame > 0) return;
    Velocity = {};
    rest(2);
    Enemy::DamageMe(from, std::min(damage, 2), force);
    // A counter-swing skips windUp: rest has just put Frame and Timer at 0, so without the 300 ms
    // of delay the blade comes down after one frame of 100 ms.
    if (timeSinceDamage < 2000 && Health > 0) {
      animation = Animations::Swing;
      hopBack(6);
    }
    // Cleared last, because the test above needs the time since the previous hit.
    timeSinceDamage = 0;
  }

  void PlayerCollision(Axis, int) override { strike(8); }

  void Draw(SpriteBatch& batch) override {
    const bool swings = animation == Animations::Swing;
    const Look shadow{{320, 0}, {32, 32}, {16, 25}};
    if (swings)
      draw(batch, {{TextureOffset.X + 80 * Frame, 32}, {80, 64}, {40, 36}}, shadow, 8.1f, true);
    else
      draw(batch, {{TextureOffset.X + 32 * Frame, DamageHeight}, {32, 32}, {16, 25}}, shadow, 8.1f, true);
  }

 private:
  void fight(int ms) override {
    // After a hit he does not act until DamageTimer is down to 9, yet he goes on falling and
    // sliding.
    if (DamageTimer <= 9) act(ms);
    if (animation != Animations::Swing) faceVelocity();  // else he hops back before he lunges
    fall(0.3f, 8);
    VelocityToZero(0.2f);
    PositionPlusVelocities(0.4f);
  }

  void windUp() override {
    Fencer::windUp();
    hopBack(6);
  }

  void swing(int frame) override {
    if (frame == 0) {
      tweener.after(0.05f).repeat(10).begins(this, &Tourn_SwordGuy::raiseDust);
      lunge(9);
    }
    // The lunge has turned him towards her at frame 0, and fight does not turn him during a swing.
    // So at frame 1 she is spared if she has slipped past him.
    if (frame == 0 || frame == 1) {
      const float aside = Game1::player->Position.X - Position.X;
      const bool faced = Se == SpriteEffects::None ? aside > 0 : aside < 0;
      if (faced && GetDistanceToPlayer() <= 127) strike(10);
    }
    if (frame == 2) lunge(6);
  }

  void lunge(float speed) {
    Game1::playSoundCue(cue::HeavyCut);
    facePlayer();
    Velocity = GetVelocityToPlayer(speed);
  }

  void raiseDust() {
    const Vector3 drift{Game1::RandomFloat(-100, 100, 100), 0, Game1::RandomFloat(0, 100, 100)};
    spawn<P_Dust>(Position + Vector3{0, 0, 15}, drift, Vector3{1, 0, 1}, Color::White, P_Dust::Square);
  }

  int timeSinceDamage = 0;
};

ENEMY_KIND(Tourn_SwordGuy);

// Her brother. The first hit ends the fight, as he has other plans.
class Tourn_Zavud final : public Fencer {
 public:
  explicit Tourn_Zavud(Vector3 at) : Fencer("Tourn_Zavud", at, 1) {
    Health = 200;
    Size = {12, WalksOut, 6};
    puffOffset = -8;
    ViewOffset = 288;
  }

  // The blow is not passed on to Enemy, so it takes nothing from Health.
  void DamageMe(Vector3, int, float) override {
    if (Alive) steps::CS_Tournament::ReplaceWithPuppets();
  }

  void PlayerCollision(Axis, int) override { strike(8); }

  void Draw(SpriteBatch& batch) override {
    const Look shadow{{256, 32}, {32, 32}, {16, 25}};
    if (animation == Animations::Swing)
      draw(batch, {{TextureOffset.X + 64 * Frame, 32}, {64, 64}, {32, 36}}, shadow, 8, true);
    else
      draw(batch, {{TextureOffset.X + 32 * Frame, DamageHeight}, {32, 32}, {16, 25}}, shadow, 8, true);
  }

 private:
  void fight(int ms) override {
    if (DamageTimer < 10) act(ms);
    faceVelocity();
    VelocityToZero(0.4f);
    PositionPlusVelocities(0.4f);
  }

  void swing(int frame) override {
    if (frame != 0) return;
    Game1::playSoundCue(cue::HeavyCut);
    // The blade reaches 90 to the side he faces, and from 64 behind him in depth to 66 before him.
    // At X 700, looking left, that covers 610 to 700.
    const int x = toInt(Position.X), left = Se == SpriteEffects::None ? x : x - 90;
    if (Rectangle{left, toInt(Position.Z) - 64, 90, 130}.Intersects(Game1::player->GetRectangle())) strike(8);
  }
};

ENEMY_KIND(Tourn_Zavud);

}  // namespace
