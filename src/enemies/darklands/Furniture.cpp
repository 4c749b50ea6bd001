/*
 * Two pieces of furniture sleep in frame 0 until they notice her or are hit, and then come after
 * her in leaps that the base class aims. The clock goes by Row and Frame: it wakes, then pauses,
 * and decide chooses between its beam, a series of hops and sleep. The couch has a single row of
 * frames and repeats the last part of it. In both, act runs only while DamageTimer is below 1,
 * whereas falling and moving go on.
 */
#include <algorithm>
#include <cmath>

#include "core/effects/Dust.h"
#include "core/things/Enemy.h"
#include "enemies/EyeBeam.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// What stands about in a haunted house and hops after whoever comes near.
class Furniture : public Enemy {
 protected:
  Furniture(const char* name, Vector3 at) : Enemy(name, at) {
    Health = 6;
    drops = CoinsOnly;
  }

  // Aimed at where she is at this moment. The height is set afterwards because it replaces the Y
  // of the aimed velocity.
  void leap(float speed, float height, int dustAside) {
    Velocity = GetVelocityToPlayer(speed);
    Velocity.Y = height;
    kickUpDust(Position, Velocity, dustAside);
  }
};

// Hops in rows, and between two of them lets a beam out of its mouth.
class DarkClock final : public Furniture {
 public:
  explicit DarkClock(Vector3 at) : Furniture("DarkClock", at) {
    Size = {14, 20, 16};
    FrameSize = {32, 37};
    Center = {16, 27};
    DamageOffset = 74;
    puffOffset = 32;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    beam.pulse(time.seconds * Game1::TimeDelta);
    // Hurt, it does not act, but a blow in its sleep starts the waking. The rest of that follows
    // in wake once DamageTimer has run out.
    if (DamageTimer < 1)
      act(slowed(time));
    else if (isAsleep())
      stir();
    if (fall(0.3f, 8)) Game1::playSoundCue(cue::HeavySettles);
    Position.Y = std::min(Position.Y, 32.f);
    VelocityToZero(0.2f);
    // Has to come before PositionPlusVelocities, or the push of a blow would still move it while
    // the beam is out.
    if (beam.isLongerThan(1)) DamageVelocity = {};  // it stands firm
    PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
  }
  void DamageMe(Vector3 from, int damage, float force) override {
    Enemy::DamageMe(from, damage, force);
    Velocity.Y *= 0.7f;
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {288, 37}, Center, 4);
    if (beam.age > 500)
      batch.Draw(Sprite, {.at = mouth() - Vector2{0, Position.Y},
                          .cell = {288, DamageHeight, 7, 7},
                          .origin = {4, 3},
                          .scale = Scale + 1.2f + 0.2f * std::sin(float(beam.age)),
                          .depth = Zdepth + Position.Z + 5});
    beam.Draw(batch, Zdepth + Position.Z + 1);
  }
  void Draw_Lights(SpriteBatch& batch) override {
    beam.Draw_Lights(batch);
    if (beam.age > 500)
      batch.Draw(Game1::masterTileset, {.at = mouth() - Vector2{0, Position.Y},
                                        .cell = {864, 160, 32, 29},
                                        .colour = Color::White * 0.5f,
                                        .origin = {16, 15},
                                        .scale = 4});
  }

 private:
  enum { Wakes, Hops };  // the rows of its sheet
  static constexpr int FirstHop = 3;

  Vector2 mouth() const { return PositionV2() - Vector2{0, 48}; }

  void act(int ms) {
    // The beam goes before everything else, so the clock neither hops nor decides until burn
    // returns true.
    if (beam.isBurning()) {
      if (beam.burn(mouth(), Position, ms)) pause();
    } else if (Row == Wakes) {
      wake(ms);
    } else if (Frame == 0) {
      Timer += ms;
      if (Timer > 0) decide();
    } else if (frameIsOver(ms, 80)) {
      hop();
    }
  }

  bool isAsleep() const { return Row == Wakes && Frame == 0; }
  void stir() {
    Frame = 1;
    Game1::playSoundCue(cue::Tick);
  }
  void wake(int ms) {
    if (isAsleep()) {
      if (!noticesPlayer()) return;
      stir();
    }
    if (!frameIsOver(ms, 80)) return;
    if (Frame == 3 || Frame == 5) Game1::playSoundCue(cue::Tick);
    if (++Frame < 9) return;
    Row = Hops;
    Frame = Timer = 0;
  }
  // In frame 0 of the hopping row act adds to Timer until it is above 0, so -500 means half a
  // second before decide is called.
  void pause() {
    Frame = hops = 0;
    Timer = -500;
  }
  // It looks and hops by turns, and falls asleep when she is far away.
  void decide() {
    const int distance = GetDistanceToPlayer();
    if (distance > 400) {
      // Wakes is 0, so this is the sleeping state that isAsleep tests for.
      Row = Frame = 0;
      hasLooked = false;
    } else if (distance == 400 || hasLooked) {
      hasLooked = false;
      hops = 0;
      Frame = FirstHop;
    } else {
      hasLooked = true;
      beam.age = 250;
      tweener.after(0.25f).then(this, [] { Game1::playSoundCue(cue::LightGathers); });
      tweener.after(0.75f).then(this, [] { Game1::playSoundCue(cue::ThinRay); });
    }
  }
  // One hop is frames 3 to 8, 6 * 80 = 480 ms, and it takes off 160 ms in. It goes back to
  // FirstHop and not to 0, since frame 0 would lead to decide.
  void hop() {
    ++Frame;
    if (Frame == 5) leap(6, 3, 28);
    if (Frame < 9) return;
    Frame = FirstHop;
    ++hops;
    // A series has four hops, as it pauses when the count reaches 4. If she is closer than 100
    // after the first, the count jumps from 1 to 3, the next hop makes it 4, and there are only
    // two.
    if (GetDistanceToPlayer() < 100 && hops < 3)
      hops = 3;  // one more
    else if (hops > 3)
      pause();
  }

  EyeBeam beam;
  int hops = 0;
  bool hasLooked = false;  // last time
};

// Leaps at her four times in a row, without end.
class DarkCouch final : public Furniture {
 public:
  explicit DarkCouch(Vector3 at) : Furniture("DarkCouch", at) {
    Size = {16, 16, 12};
    FrameSize = {32, 32};
    Center = {16, 24};
    DamageOffset = 32;
    puffOffset = 36;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (DamageTimer < 1) act(slowed(time));
    if (fall(0.4f, 8)) Game1::playSoundCue(cue::HeavySettles, Position);
    VelocityToZero(0.2f);
    PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
  }
  void DamageMe(Vector3 from, int damage, float force) override {
    startAnew();
    Enemy::DamageMe(from, damage, force);
  }
  void CollisionPlayer() override {
    startAnew();
    Enemy::CollisionPlayer();
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {384, 0}, Center, 5);
  }

 private:
  // Frames up to 7 wake it, 8 is the crouch before a leap, and 9 to 11 are the leap. Afterwards it
  // returns to Crouches, not to 0, and so does not fall asleep again.
  static constexpr int Awake = 6, Crouches = 8, Leaps = 9, End = 12;

  // Runs before the base handlers, so that speed which they give is not wiped out. It wakes a
  // sleeping couch as well, because frame 8 lies behind the waking frames. The count of leaps goes
  // on.
  void startAnew() {
    Frame = Crouches;
    Timer = -500;
    Velocity = {};
  }
  void act(int ms) {
    if (Frame == 0) {
      if (noticesPlayer()) Frame = 1;
      return;
    }
    if (!frameIsOver(ms, 80)) return;
    if (Frame == 3) Game1::playSoundCue(cue::Tick, Position);
    ++Frame;
    // Shows frames 4 and 5 a second time, once at most, since the flag is cleared.
    if (Frame == Awake && shuddersAgain) {
      shuddersAgain = false;
      Frame = 4;
    } else if (Frame == Leaps) {
      leap(6, 4, 20);
      Game1::playSoundCue(cue::BladeJars, Position);
    } else if (Frame == End) {
      Frame = Crouches;
      leaps = (leaps + 1) % 4;
      // After every fourth leap it crouches for 1000 ms longer, after the others for up to 200.
      Timer = leaps == 0 ? -1000 : Game1::Next(-200, 0);
    }
  }

  int leaps = 0;
  // Settled when the couch is made: one in a thousand has it.
  bool shuddersAgain = Game1::Next(1000) == 0;
};

ENEMY_KIND(DarkClock);
ENEMY_KIND(DarkCouch);

}  // namespace
