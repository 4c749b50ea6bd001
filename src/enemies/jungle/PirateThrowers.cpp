/*
 * Steps two ranged attacks frame by frame: the shot leaves on fixed frames, aimed at where she is
 * at that moment, and endAttack() closes the sequence. Both kinds share one walk cycle and leave
 * the change between walking, resting and attacking to the base class.
 */
#include "core/projectiles/Shots.h"
#include "core/things/LevelObject.h"
#include "enemies/jungle/Pirate.h"
#include "framework/CueNames.h"
#include "state/Motion.h"

namespace {

// Two who keep their distance.
class PirateThrower : public Pirate {
 protected:
  PirateThrower(std::string name, Vector3 at) : Pirate(std::move(name), at, {350, 100, 80}) {}
  // Runs from 1 to 8 and back to 1, so frame 0 is left out once he is walking.
  void stepWalk() override { Frame = Frame < 8 ? Frame + 1 : 1; }
};

// Throws two knives, and takes his time over each.
class PirateKnives final : public PirateThrower {
 public:
  explicit PirateKnives(Vector3 at) : PirateThrower("PirateKnives", at) {
    Health = 5;
    FrameSize = {28, 24};
    Center = {14, 19};
    DamageOffset = 48;
  }

 private:
  void stepAttack() override {
    if (Frame == 1 || Frame == 5) {
      Game1::playSoundCue(cue::WoodGives);
      shots::ThrowingKnife(Position, GetVelocityToPlayer(8));
    }
    ++Frame;
    // Two frames after each throw the clock starts below zero, so this frame lasts a second longer
    // than the others.
    if (Frame == 3 || Frame == 7) Timer = -1000;
    if (Frame > 10) endAttack();
  }
};

class PirateBombs final : public PirateThrower {
 public:
  explicit PirateBombs(Vector3 at) : PirateThrower("PirateBombs", at) {
    Health = 4;
    FrameSize = {36, 24};
    Center = {18, 19};
    DamageOffset = 48;
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    // Even a blow of 0 damage sends him to rest, and with AttackTimer cleared no earlier wait is
    // left over.
    rest(200, 600);
    AttackTimer = 0;
    Enemy::DamageMe(from, damage, force);
  }

 private:
  void attack() override {
    Pirate::attack();
    Game1::playSoundCue(cue::FlintlockCocked, Position);
  }
  void stepAttack() override {
    // He follows her up to the throw on frame 6, then keeps that side through the follow-through.
    if (Frame <= 6) facePlayer();
    if (Frame == 6) {
      Game1::playSoundCue(cue::SwitchSparks, Position);
      LevelObject& bomb = throwBomb(GetVelocityToPlayer(7) + Vector3{0, 6, 0});
      bomb.Scale = 2.6f;  // as it is in the barrel
      bomb.tweener.tween(&bomb, 0.15f).to(bomb.Scale, 4);
    }
    if (++Frame > 9) endAttack(1000, 2000);
  }
};

ENEMY_KIND(PirateKnives);
ENEMY_KIND(PirateBombs);

}  // namespace
