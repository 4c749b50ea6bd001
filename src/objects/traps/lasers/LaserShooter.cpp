/*
 * Runs a turret whose Frame is both its picture and its state: asleep, alert, opening, firing.
 * turn moves it on and, through open, starts the beam by setting its age to 1. From then on Update
 * ages the beam, shine steers it or draws it in, and rest makes the turret alert again once
 * nothing is left.
 */
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/CameraController.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/lasers/FollowingBeam.h"
#include "state/Motion.h"
#include "state/SoundControl.h"

namespace {

// A turret that wakes when she comes near from below, and follows her with its beam. A mirror shield throws
// that back.
class LaserShooter final : public LevelObject {
 public:
  explicit LaserShooter(Vector3 at) : LevelObject("LaserShooter", at) {
    Size = {16, 0, 16};
    Timer = Game1::Next(4000, 6000);  // it looks round at once
  }

  // A switch that it has charged is on.
  void endBeam() { beam.endSoon(); }

  void Update(GameTime time) override {
    beam.pulse(time.seconds * Game1::TimeDelta);
    const int ms = slowed(time);
    turn(ms);
    if (beam.age < 1) return;
    // The beam grows no older while the camera runs, so its time is not used up meanwhile.
    if (!Game1::CamController->Running) beam.age += ms;
    shine(ms);
    // This comes after shine, so that the hit is judged where the beam lies now.
    beam.harm(Position, 1);
  }

  void Draw(SpriteBatch& batch) override {
    const float depth = Zdepth + Velocity.Z + Position.Z + 16;
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {32 * Frame, 0, 32, 20},
                        .origin = {16, 10},
                        .scale = Scale,
                        .effects = Se,
                        .depth = depth});
    beam.Draw(batch, depth + 1);
  }
  void Draw_Lights(SpriteBatch& batch) override { beam.Draw_Lights(batch); }

 private:
  enum { LastAsleep = 3, Alert = 4, Opening = 5, Charging = 6, Charged = 8, Firing = 13, End = 17 };

  void turn(int ms) {
    if (!frameIsOver(ms, Frame <= LastAsleep ? 500 : 80)) return;
    if (Frame <= LastAsleep) {
      Frame = sees(350) ? Alert : (Frame + 1) % Alert;
    } else if (Frame == Alert) {
      // It wakes at 350 but gives up only at 400, so that she cannot make it flicker by standing
      // on the border.
      if (!sees(400)) {
        Frame = LastAsleep;
        return;
      }
      Frame = Opening;
      hasCharged = false;
      Game1::SControl->playSounds({cue::EyelidBlinks, cue::EyelidBlinks}, {400, 400}, false);
    } else {
      open();
    }
  }

  bool sees(float reach) const {
    return GetDistanceToPlayer() < reach && Game1::player->Position.Z > Position.Z;
  }

  // It opens in two goes, and the last pictures repeat as long as the beam lasts.
  void open() {
    ++Frame;
    // The pictures run 5, 6, 7, then 6, 7, 8 and on to 16, and from there back to 13. hasCharged
    // lets the first try at 8 go back just once, and that is when the beam starts.
    if (Frame == Charged && !hasCharged) {
      Frame = Charging;
      hasCharged = true;
      beam.age = 1;
    } else if (Frame == End && beam.age > 0) {
      Frame = Firing;
    } else if (Frame == End) {
      rest();
    }
  }

  void rest() {
    Frame = Alert;
    // Counting from below zero puts off its next look by two seconds.
    Timer = -2000;
  }

  void shine(int ms) {
    // Past its time the beam no longer follows or hurts; it shrinks a little in each update.
    if (beam.age > FollowingBeam::Over) {
      if (beam.drawIn()) rest();
    } else if (beam.follow(PositionV2(), Game1::player->PositionV2(), ms)) {
      Game1::makeParticleExplosion_PerfectCircle(Position + Vector3{4, 0, 0}, Color::PaleVioletRed, 10, 4, 1,
                                                 1);
      Game1::makeLightOrb(Position - Vector3{0, 24, 0}, 4, 0.5f, 0, 1);
    }
  }

  FollowingBeam beam{2.5f};
  bool hasCharged = false;
};

OBJECT_KIND(LaserShooter);

}  // namespace

OBJECT_STEP(LaserShooter, endBeam);
