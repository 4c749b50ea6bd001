#include <cmath>

#include "core/effects/Dust.h"
#include "core/effects/Gibs.h"
#include "core/projectiles/EnemyShot.h"
#include "core/projectiles/Shots.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Flies in an arc, and stays where it has hit the ground or a wall. Over a pit it falls on.
class PigsSpear final : public EnemyShot {
 public:
  PigsSpear(Vector3 at, Vector3 velocity)
      : EnemyShot(at, velocity, 6), shadowRot(Rotation), tip(velocity.X < 0 ? -1.f : 1.f) {
    settling = 4;
    if (velocity.Z != 0) aside.Y = std::copysign(64.f, velocity.Z);
    Game1::playSoundCue("bow_shoot");
  }

  void Update(GameTime) override {
    if (Stopped) {
      Alpha -= 0.02f;
      if (Alpha < 0) Alive = false;
      return;
    }
    if (falls) return fallInPit();
    if (Velocity.Y > -6) Velocity.Y -= 0.15f;
    Position.Y += Velocity.Y * Game1::TimeDelta;
    const bool sideways = Velocity.Z == 0;
    if (Velocity.Y < 0 && sideways) Rotation += 0.015f * tip * Game1::TimeDelta;
    if (Position.Y < 8) {
      Position.Y = 8;
      falls = ground::isPit(Game1::CurrentLevel->codeAt(Position));
      if (falls) return;
      if (sideways) Rotation = tip * 3 * MathHelper::PiOver4;
      stick();
    }
    VelocityToZero(0.02f);
    fly();
    endAtLevelsEdge();
    if (!meetsPlayer(MissesRolling)) return;
    kickUpDust(Position, Velocity, 28);
    hitPlayer(behind(), 4);
    for (int piece : {12, 13, 14, 13})  // its head, and its shaft
      spawn<Giblet>(Vector3{Position.X, Position.Y / 2, Position.Z}, GetRandomVelocity(2, 5, 2, 6), piece);
  }
  // Its head goes into the wall.
  void Stop() override {
    Position += Velocity * 2;
    stick();
  }
  void Die() override { Alive = false; }

  // It is seen half as high as it flies, or it would hit her from above her head, and cross her where it
  // misses.
  void Draw(SpriteBatch& batch) override {
    DrawCall spear = picture({608 + 8 * Stopped, 240, 8, 32}, {4, 8});
    spear.at = standing({Position.X, Position.Y / 2, Position.Z}) + aside;
    batch.Draw(Game1::masterTileset, spear);
    spear.rotation = shadowRot;
    drawShadow(batch, shadowOf(spear, 0.3f * Alpha, Zdepth + 6));
  }

 private:
  void stick() {
    kickUpDust(Position, Velocity, 28);
    Stopped = true;
    Velocity = {};
  }

  bool falls = false;
  float shadowRot;  // it does not dip
  float tip;        // which way it does
};

}  // namespace

Projectile& shots::PigsSpear(Vector3 at, Vector3 velocity) { return shoot<::PigsSpear>(at, velocity); }
