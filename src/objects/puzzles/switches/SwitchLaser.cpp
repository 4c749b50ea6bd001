#include "core/effects/Smoke.h"
#include "core/things/Drops.h"
#include "core/things/Steps.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"

namespace {

// It drinks the light that her mirror throws back. Once all of a group are full, the turrets that feed them
// burst.
class SwitchLaser final : public LevelObject {
 public:
  explicit SwitchLaser(Vector3 at) : LevelObject("SwitchLaser", at) {
    Size = {10, 0, 8};
    Collidable = true;
  }

  void ChargeMe() { chargingCounter += 2; }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (chargingCounter > 0 && chargingCounter-- > Full && !isOn()) turnOn();
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {16 * Frame, 0, 16, 20},
                        .rotation = Velocity.X * MathHelper::PiOver2,
                        .origin = {8, 14},
                        .scale = Scale,
                        .depth = Zdepth + Velocity.Z + Position.Z + 16});
  }

 private:
  static constexpr int Full = 31;
  bool isOn() const { return Frame == 1; }

  void turnOn() {
    Frame = 1;
    Game1::makeLightOrb(Position, 12, 0.5f, 0, 4);
    tweener.tween(this, 0.2f).to(Scale, 5).repeat(1).reflect();
    Game1::playSoundCue(cue::SwitchSparks);
    Game1::makeParticleExplosion_PerfectCircle(Position, Color::White, 20, 4, 0.4f, 1);
    if (stopsTurrets()) tweener.after(0.5f).then(this, &SwitchLaser::complete);
  }

  // Their beams go out, up to the first receiver that still needs one. False if there is one.
  bool stopsTurrets() const {
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (thing->IDNumber != IDNumber) continue;
      if (thing->Name == Name && thing->Frame == 0) return false;
      steps::LaserShooter::endBeam(*thing);
    }
    return true;
  }

  void complete() {
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (thing->IDNumber != IDNumber) continue;
      if (thing->is("LaserShooter")) burst(*thing);
      if (thing->Name == Name) remember(*thing);
    }
    if (!dropRewardChest()) driveGroup(*this, {.opensGates = true});
  }

  static void burst(LevelObject& turret) {
    Game1::playSoundCue(cue::OrbPops);
    turret.Alive = false;
    remember(turret);
    spawn<SmokePuff>(turret.Position);
    Game1::makeRadialLight(turret.Position, Color::White, 10, 1, 0, 0.1f);
    Game1::makeParticleExplosion(turret.Position, Color::White, 10, 8, 0.5f);
  }

  int chargingCounter = 0;  // it drains while no beam reaches it
};

OBJECT_KIND(SwitchLaser);

}  // namespace

OBJECT_STEP(SwitchLaser, ChargeMe);
