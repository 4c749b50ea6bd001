/*
 * Runs a pirate through a cycle of Wait, ComeUp and Idle. comeUp() brings him up a little way from
 * StartPosition, the idle frames contain the throw, and dive() takes him home and starts the wait.
 * CanAttack() is false only in Wait, and with it drawing and contact are off. If the deep water at
 * his home is gone, act() leaves the cycle and hurries him down through duck().
 */
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "enemies/jungle/Swimmer.h"
#include "framework/CueNames.h"
#include "state/Motion.h"

namespace {

// Lurks under water in his barrel. He comes up here and there, throws a knife and dives again.
class BarrelPirate final : public Swimmer {
 public:
  explicit BarrelPirate(Vector3 at) : Swimmer("BarrelPirate", at) {
    Health = 4;
    Size = {16, 17, 8};
    FrameSize = {23, 29};
    Center = {12, 20};
    DamageOffset = 29;
    puffOffset = 16;
    CollisionInts.clear();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (DamageTimer < 150) act(slowed(time));
    // He changes place only by drag() and by the jump home in dive(), so a blow must not leave him
    // any speed.
    Velocity = DamageVelocity = {};
    BaseUpdate(time.ms, -1);
  }

  bool CanAttack() override { return animation != Animations::Wait; }
  void PlayerCollision(Axis axis, int damage) override {
    if (CanAttack()) Enemy::PlayerCollision(axis, damage);
  }
  void CollisionPlayer() override {
    if (CanAttack()) Enemy::CollisionPlayer();
  }

  void Draw(SpriteBatch& batch) override {
    if (CanAttack()) drawBody(batch, Position.Z);
  }

 private:
  enum class Animations { Idle, ComeUp, Wait };
  static constexpr int UnderWater = 17, AtTheTop = 5;  // the frames of his way up

  // A bridge may have turned over his place, or the tide may have left it.
  bool isShut() const { return Game1::CurrentLevel->codeAt(StartPosition) != ground::DeepWater; }

  void act(int ms) {
    if (isShut()) {
      // Called in every update without waiting for a frame. From frame 5 it goes 7, 9 and so on to
      // 19, so he is gone after seven updates; the splash comes once, as Frame is 5 only at the
      // first.
      if (CanAttack()) duck();
      return;
    }
    switch (animation) {
      case Animations::Wait:
        if (AttackTimer > 0) AttackTimer -= ms;
        // The timer also runs down while she is far off, so he may rise as soon as she comes
        // within 400.
        if (AttackTimer < 1 && GetDistanceToPlayer() < 400) comeUp();
        return;
      case Animations::ComeUp:
        // The frames run backwards here, from 17 to below 5: 13 steps of 80, a little over a
        // second.
        if (!frameIsOver(ms, 80) || --Frame >= AtTheTop) return;
        animation = Animations::Idle;
        Frame = 0;
        Timer = -500;
        facePlayer();
        // Frames 0 to 4 take about 580 + 3 * 80 + 1080 = 1900, so the splash falls near the moment
        // he begins to sink.
        lasting.after(2).then(this, [this] { Game1::playSoundCue(cue::BigSplash, Position); });
        return;
      case Animations::Idle:
        if (!frameIsOver(ms, 80)) return;
        if (Frame == 1) throwKnife();
        // Frame goes up right after this, so the extra second is spent on frame 4.
        if (Frame == 3) Timer = -1000;
        if (++Frame > UnderWater) dive();
        return;
    }
  }

  void comeUp() {
    animation = Animations::ComeUp;
    Frame = UnderWater;
    Timer = 0;
    const Vector3 offset{Game1::Next(-64, 64), 0, Game1::Next(-64, 64)};
    drag(offset);
    facePlayer();
    Game1::playSoundCue(cue::HugeThingRises, Position);
  }
  void throwKnife() {
    Game1::playSoundCue(cue::WoodGives, Position);
    shots::ThrowingKnife(Position, GetVelocityToPlayer(8));
  }
  // His lid slams while the planks are still on their way.
  void duck() {
    if (Frame < AtTheTop) Frame = AtTheTop;
    if (Frame == AtTheTop) bigSplash(Position, {40, 8});
    Frame += 2;
    if (Frame > UnderWater) dive();
  }
  void dive() {
    Game1::playSoundCue(cue::MagicSplash, Position);
    if (!isShut()) spawn<WaterRipple>(Position, 2, 4.f);
    // The next comeUp() adds its offset to this place; without the return he would wander off bit
    // by bit.
    Position = StartPosition;
    animation = Animations::Wait;
    AttackTimer = 4000;
  }

  Animations animation = Animations::Wait;
};

ENEMY_KIND(BarrelPirate);

}  // namespace
