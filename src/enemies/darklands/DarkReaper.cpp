/*
 * Animates two layers: the cloak, which cycles through Frame in every state, and the arm, which
 * goes by swordFrame and Row. Idle and Walk keep the arm in step with the cloak, while Attack lets
 * it count for itself, first through the row of the swings and then through that of the recovery.
 * All of this stands still while DamageTimer runs, and a finished attack is followed by a pause of
 * 2000 ms before the next.
 */
#include "core/effects/GroundMarks.h"
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "core/things/Drops.h"
#include "core/things/Enemy.h"
#include "core/world/Ground.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Floats over pits, swings its scythe twice and sends a bolt of fire. A blow only makes it hurry.
class DarkReaper final : public Enemy {
 public:
  explicit DarkReaper(Vector3 at) : Enemy("DarkReaper", at) {
    Health = 9;
    Size = {16, 16, 10};
    FrameSize = {52, 44};
    Center = {26, 30};
    DamageOffset = 176;
    puffOffset = 24;
    walksOn = 800;
    Row = Carries;
    AttackTimer = Game1::Next(1200, 1800);
    // Taking these out of the list is what lets it float over them.
    for (int passable : {ground::Pit, ground::TrackOverPit, ground::Ladder, ground::LadderTop})
      std::erase(CollisionInts, passable);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (DamageTimer < 1) act(slowed(time));
    if (animation != Animations::Walk) VelocityToZero(0.4f);
    endUpdate(time);
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    AttackTimer = 0;
    // This is past the count of 2 that ends Idle and only 10 ms for Walk, so either is soon over.
    // With AttackTimer at 0, a walk within 400 of her turns straight into an attack.
    SecondTimer = 10;
    Enemy::DamageMe(from, damage, force);
  }
  void Die() override {
    if (!endInDarkness()) return;
    spawn<SpinParticleControl>(Position, 0.f, 0.3f, 2.f, 10.f, 100, 50);
    if (!perhapsDropGem(Position)) Game1::dropItem(Position, 1, 25, "none");
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall layer{.at = standing(Position),
                   .cell = {52 * Frame, DamageHeight, 52, 44},
                   .origin = Center,
                   .scale = Scale,
                   .effects = Se,
                   .depth = Zdepth + Position.Z};
    batch.Draw(Sprite, layer);
    layer.cell = {52 * swordFrame, 44 * Row + DamageHeight, 52, 44};
    layer.depth += 1;
    batch.Draw(Sprite, layer);
    drawShadow(batch, {364, 0}, Center, 5);
  }

 private:
  enum class Animations { Idle, Walk, Attack };
  enum { Carries = 1, Casts, Recovers };  // the rows of its arm; the cloak's is the first

  void act(int ms) {
    if (AttackTimer > 0) AttackTimer -= ms;
    // Asked once and shared, as cloak and arm step on the same 80 ms.
    const bool isOver = frameIsOver(ms, 80);
    if (isOver) Frame = (Frame + 1) % 7;
    switch (animation) {
      case Animations::Idle:
        if (!isOver) return;
        swordFrame = Frame;
        if (++SecondTimer >= 2) walk();
        return;
      case Animations::Walk:
        SecondTimer -= ms;
        if (isOver) {
          swordFrame = Frame;
          if (SecondTimer < 0) rest();
        }
        if (GetDistanceToPlayer() < 400 && AttackTimer < 1) attack();
        return;
      case Animations::Attack:
        if (isOver) swing();
        return;
    }
  }

  void rest() {
    animation = Animations::Idle;
    Row = Carries;
    Timer = SecondTimer = 0;
  }
  void walk() {
    animation = Animations::Walk;
    Velocity = GetNewVelocity(2);
    SecondTimer = Game1::Next(1500, 3000);
  }
  void attack() {
    animation = Animations::Attack;
    Row = Casts;
    Frame = swordFrame = Timer = 0;
    Velocity = {};
    facePlayer();
  }
  void swing() {
    if (Row == Casts && (swordFrame == 0 || swordFrame == 4)) Game1::playSoundCue(cue::HeavyCut);
    ++swordFrame;
    if (Row == Casts && swordFrame == 4) facePlayer();
    // Two frames of each swing can hit, 2 and 3, then 6 and 7, with a turn towards her at 4 in
    // between.
    const bool sweeps = swordFrame == 2 || swordFrame == 3 || swordFrame == 6 || swordFrame == 7;
    if (Row == Casts && sweeps && reaches({0, -40, 100, 64})) Game1::player->DamageMe(Position, 1, 8, false);
    // Eight frames of 80 ms lead to the bolt, about 640 ms in, and seven more to the rest.
    if (Row == Casts && swordFrame == 8) {
      Row = Recovers;
      swordFrame = 0;
      const Vector3 way = GetVelocityToPlayer(8);
      const Vector2 blade{Se == SpriteEffects::None ? 88.f : -88.f, 16};
      // The start lies six steps of 8 ahead, 48 units, and the offset takes them off again: to the
      // right along X it is 88 - 48 = 40, which adds up to the blade's 88.
      shots::B_ReaperBolt(Position + way * 6, way, blade - lying(way * 6));
    } else if (Row == Recovers && swordFrame == 7) {
      rest();
      Frame = swordFrame = 0;
      AttackTimer = 2000;
    }
  }

  Animations animation = Animations::Idle;
  int swordFrame = 0;  // of its arm with the scythe
};

ENEMY_KIND(DarkReaper);

}  // namespace
