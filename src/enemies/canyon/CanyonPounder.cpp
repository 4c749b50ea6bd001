/*
 * Runs an enemy that walks about, stops near the player and strikes the ground, which sends a row
 * of pillars from him towards her. act plays the blow frame by frame, and pound() hands the row to
 * a tweener of its own, so it can go on after he has gone back to rest. AttackTimer keeps the
 * blows apart.
 */
#include "core/effects/GroundMarks.h"
#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "enemies/canyon/Roamer.h"
#include "state/Motion.h"

namespace {

// It pounds the ground, and pillars of sand rise in a row towards the place where she stood.
class CanyonPounder final : public CanyonRoamer {
 public:
  explicit CanyonPounder(Vector3 at) : CanyonRoamer("CanyonPounder", at) {
    Health = 5;
    Size = {16, 16, 8};
    FrameSize = {32, 40};
    Center = {16, 29};
    DamageOffset = 80;
    puffOffset = 8;
    walksOn = 800;
    AttackTimer = Game1::Next(1200, 1800);
    hidesHer = false;  // only his mallet is tall, and that must be seen
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    pillars.Update(time.seconds);
    const int ms = slowed(time);
    if (AttackTimer > 0) AttackTimer -= ms;
    act(ms);
    if (animation != Animations::Walk) VelocityToZero(0.4f);
    endUpdate(time);
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {160, 0}, Center, 6);
  }

 private:
  static constexpr int Pillars = 4;

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        if (frameIsOver(ms, 250) && ++SecondTimer > 2) walk(1);
        return;
      case Animations::Walk:
        SecondTimer -= ms;
        if (frameIsOver(ms, 80)) step();
        // step() may just have put him to rest. That does no harm, as attack() sets state, row,
        // frame and speed anew.
        if (AttackTimer < 1 && GetDistanceToPlayer() < 260) attack();
        return;
      case Animations::Attack:
        if (!frameIsOver(ms, 80)) return;
        // Tested before the frame moves on, so the blow falls after five frames, at 400 ms. The
        // attack ends at 640 ms.
        if (Frame == 4) pound();
        if (++Frame <= 7) return;
        rest();
        AttackTimer = 2000;
        return;
    }
  }

  void step() {
    if (Frame == 2) makeWalkDust();
    if (++Frame > 4) Frame = 1;
    if (SecondTimer < 0)
      rest();
    else if (standsStill() && DamageTimer < 10)
      Velocity = GetNewVelocity(2);
  }
  void attack() {
    animation = Animations::Attack;
    Row = 1;
    Frame = Timer = 0;
    Velocity = {};
    facePlayer();
    Game1::playSoundCue("hop_10", Position);
  }

  void pound() {
    shake(8, 0.95f);
    // Her direction is fixed here, and the row does not bend after her. With a step of 55 the
    // pillars stand 55, 110, 165 and 220 away, about as far as the 260 at which he attacks.
    pillarStep = GetVelocityToPlayer(55);
    pillar = 0;
    // The first call and three repeats make the four pillars.
    pillars.after(0.15f).repeat(Pillars - 1).begins(this, &CanyonPounder::raisePillar);
  }
  void raisePillar() { raiseSandPillar(Position + pillarStep * float(++pillar)); }

  Tweener pillars;     // neither a bump nor slow motion holds them up
  Vector3 pillarStep;  // from one to the next
  int pillar = 0;
};

ENEMY_KIND(CanyonPounder);

}  // namespace
