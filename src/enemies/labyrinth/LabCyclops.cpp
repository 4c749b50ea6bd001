/*
 * Adds a burning look to the guard's cycle of standing, marching and attacking. The attack lights
 * the beam in the staring row, then loops in the burning row until the beam is old enough or out.
 * The beam is updated apart from act(), so it goes on while a blow holds him up.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "enemies/EyeBeam.h"
#include "enemies/labyrinth/LabGuard.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Stops when she comes near, and looks at her. That burns.
class LabCyclops final : public LabGuard {
 public:
  explicit LabCyclops(Vector3 at) : LabGuard("LabCyclops", at, Stares, Stares) {
    Health = 12;
    Size = {14, 20, 8};
    FrameSize = {24, 27};
    Center = {12, 21};
    DamageOffset = 81;
    puffOffset = 16;
    Row = Stares;
    AttackTimer = Game1::Next(2000, 3000);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    beam.pulse(time.seconds * Game1::TimeDelta);
    const int ms = slowed(time);
    if (AttackTimer > 0) AttackTimer -= ms;
    if (DamageTimer < 1) act(ms);
    if (animation == Animations::Idle) breathe(8);
    if (beam.isBurning()) {
      // His death pushes the beam on to its end; max keeps one that is already older from being
      // set back.
      if (Health < -1) beam.age = std::max(beam.age, int(FollowingBeam::Over));
      beam.burn(eye(), Position, ms);
    }
    PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    drawShadow(batch, {168, 27}, Center, 4);
    beam.Draw(batch, Zdepth + Position.Z + 1);
  }
  void Draw_Lights(SpriteBatch& batch) override { beam.Draw_Lights(batch); }

 private:
  enum { Stares = Walks + 1, Burns };  // the further rows of its sheet

  Vector2 eye() const { return PositionV2() + Vector2{Se == SpriteEffects::None ? 6 : -6, -34}; }

  // Lets him finish his stride: eight frames of 80 ms make 640 ms, so he halts at about 3200 ms
  // rather than just past 3000.
  bool hasMarched() const override { return Frame == 0 && LabGuard::hasMarched(); }
  void attack() override {
    ++Frame;
    if (Row == Stares && Frame == 3) beam.age = 500;
    // Going back from 3 to 0 repeats the first frames while the beam burns; afterwards the row
    // runs on to its end.
    if (Row == Burns && Frame == 3 && beam.isBurning() && beam.age < 3400) Frame = 0;
    if (Frame <= 6) return;
    if (Row == Stares) {
      Row = Burns;
      Frame = 0;
      return;
    }
    rest();
    AttackTimer = 2500;
    // Must follow rest(), which clears Timer. Of the 2000 ms of standing, 500 are left.
    Timer = 1500;
  }

  EyeBeam beam;
};

ENEMY_KIND(LabCyclops);

}  // namespace
