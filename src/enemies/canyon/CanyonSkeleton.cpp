/*
 * Runs a walking enemy that collapses when struck and builds itself up again. Blows do not touch
 * Health; they lead from Idle or Walk through Break, Broken and Make back to Idle. Its real end
 * comes through Die(), called from outside, by LoseBones() or by Update once Health is gone. It
 * keeps its own set of states, since it needs more than idling, walking and attacking.
 */
#include "core/effects/Gibs.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/Steps.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Any blow makes it fall apart, and three seconds later it stands there again. Only blasts, the hook and the
// falcon put an end to it.
class CanyonSkeleton final : public Enemy {
 public:
  explicit CanyonSkeleton(Vector3 at) : Enemy("CanyonSkeleton", at) {
    Health = 4;
    Size = {12, 16, 8};
    FrameSize = {32, 30};
    Center = {16, 22};
    DamageOffset = 60;
    puffOffset = 16;
    walksOn = 800;
    Row = 1;
    SecondTimer = Game1::Next(4);
  }

  void LoseBones() { Die(); }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    act(slowed(time));
    if (animation != Animations::Walk) VelocityToZero(0.15f);
    // It is drawn looking left.
    if (Velocity.X != 0) Se = Velocity.X > 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
    if (Health < 1) Die();
  }

  void WeaponCollision(Vector3, int, float) override { fallApart(); }
  void DamageMe(Vector3, int, float) override { fallApart(); }
  void CollisionPlayer() override {
    // Health is emptied here and Update calls Die() at its end, so the skeleton is not removed in
    // the middle of the collision.
    if (Game1::player->InMineCart)
      Health = 0;
    else if (animation != Animations::Broken)
      Enemy::CollisionPlayer();
  }
  void PlayerCollision(Axis axis, int damage) override {
    if (Game1::player->InMineCart) return fallApart();
    // The heap is solid but harmless: she is pushed out of it and not hurt. While it falls or
    // rises, it still hurts.
    if (animation == Animations::Broken)
      pushPlayerOut(axis);
    else
      Enemy::PlayerCollision(axis, damage);
  }
  void Die() override {
    // Several causes can meet in one update. The guard keeps smoke and bones from coming twice.
    if (!Alive) return;
    endInSmoke("poof", puffScale);
    for (int i = 0; i < 6; ++i) {
      const Vector3 from{Position.X, Game1::Next(32), Position.Z};
      const Vector3 speed = DamageVelocity * 0.7f + Game1::GetRandomVelocity(2, 5, 2, 6);
      spawn<Giblet>(from, speed, 140 + Game1::Next(6));
    }
  }

  void Draw(SpriteBatch& batch) override { drawBody(batch, Position.Z); }

 private:
  enum class Animations { Idle, Walk, Break, Broken, Make };
  static constexpr int Heap = 6;  // the frame of the bones on the ground

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        if (frameIsOver(ms, 250) && ++SecondTimer >= 5) walk();
        return;
      case Animations::Walk:
        SecondTimer -= ms;
        if (frameIsOver(ms, 80)) step();
        return;
      case Animations::Break:
        // Frames 0 to 6 take 560 ms. The count ends at 7 and is set back to Heap, from where Make
        // plays the same row backwards. With the 3000 ms between, it stands again after about 4.1
        // seconds.
        if (!frameIsOver(ms, 80) || ++Frame <= Heap) return;
        animation = Animations::Broken;
        Frame = Heap;
        return;
      case Animations::Broken:
        if (!frameIsOver(ms, 3000)) return;
        animation = Animations::Make;
        Game1::playSoundCue(cue::BonesRattle);
        return;
      case Animations::Make:
        if (frameIsOver(ms, 80) && --Frame < 0) rest();
        return;
    }
  }

  void rest() {
    animation = Animations::Idle;
    Row = 1;
    Frame = Timer = SecondTimer = 0;
  }
  void walk() {
    animation = Animations::Walk;
    Row = Frame = 0;
    Velocity = GetNewVelocity(2);
    SecondTimer = Game1::Next(1500, 2500);
  }
  void step() {
    if (Frame == 1) makeWalkDust();
    // A walker that has come to a halt gets a new course, or it would tread on the spot until its
    // time is up.
    if (standsStill()) Velocity = GetNewVelocity(2);
    if (++Frame > 7) {
      Frame = 0;
      if (GetDistanceToPlayer() < 200) Velocity = GetNewVelocity(2);
    }
    if (SecondTimer < 0) rest();
  }
  void fallApart() {
    // Blows on a skeleton already in pieces are ignored, so hitting the heap does not put off its
    // return.
    if (animation != Animations::Idle && animation != Animations::Walk) return;
    animation = Animations::Break;
    Row = 1;
    Frame = Timer = SecondTimer = 0;
    Game1::playSoundCue(cue::BonesRattle);
  }

  Animations animation = Animations::Idle;
};

ENEMY_KIND(CanyonSkeleton);

}  // namespace

ENEMY_STEP(CanyonSkeleton, LoseBones);
