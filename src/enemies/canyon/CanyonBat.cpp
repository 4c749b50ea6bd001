/*
 * Moves a flying enemy along straight courses and picks a new one when its wing frames start over.
 * Touching the player stops it, and SecondTimer then blocks new courses for 800 ms, though the
 * wings keep beating.
 */
#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "state/Motion.h"

namespace {

// Flutters over walls and water, and takes a new course with each beat of its wings.
class CanyonBat final : public Enemy {
 public:
  explicit CanyonBat(Vector3 at) : Enemy("CanyonBat", {at.X, 0, at.Z}) {
    StartPosition = at;
    Health = 3;
    Size = {12, 16, 8};
    FrameSize = {25, 25};
    Center = {12, 22};
    DamageOffset = 25;
    puffOffset = 48;
    CollisionInts.clear();
    stopsAtScenery = false;
    drops = None;
    frameTime = Game1::Next(120, 160);
    Frame = Game1::Next(2);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    const int ms = slowed(time);
    if (SecondTimer > 0) SecondTimer -= ms;
    // The order matters: while it is hurt, the frame clock is not run at all. Three frames of 120
    // to 160 ms make a beat of about 360 to 480 ms.
    if (DamageTimer < 1 && frameIsOver(ms, frameTime) && ++Frame > 2) {
      Frame = 0;
      Game1::playSoundCue(cue::AirRush, Position);
      if (SecondTimer < 1) Velocity = GetNewVelocity(Game1::RandomFloat(20, 30, 10));
    }
    PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
  }

  void LevelObjectColl(Axis) override {}
  void CollisionPlayer() override {
    SecondTimer = 800;
    Velocity = {};
    Enemy::CollisionPlayer();
  }

  void Draw(SpriteBatch& batch) override { drawBody(batch, Position.Z); }

 private:
  int frameTime;
};

ENEMY_KIND(CanyonBat);

}  // namespace
