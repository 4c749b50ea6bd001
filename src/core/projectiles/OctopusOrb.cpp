#include "core/projectiles/Orb.h"
#include "core/projectiles/Shots.h"
#include "framework/SpriteBatch.h"

namespace {

// Four small orbs that circle an unseen core. It bursts into four larger ones that fly up the screen.
class OctopusOrb final : public EnemyShot {
 public:
  OctopusOrb(Vector3 at, Vector3 velocity, int row, bool playSound) : EnemyShot(at, velocity, 6) {
    Row = row;
    Rotation = 0;
    tweener.tween(this, 0.1f).to(Scale, 5).reflect().forever();
    flashIn(at, wildGlow(Row), playSound);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (Stopped) return Die();
    if (frameIsOver(time, 80)) Frame = (Frame + 1) % 6;
    fly();
    if (meetsPlayer(HitsRolling)) hitPlayer(behind());
    armRotation += 0.06f;
  }

  void Die() override {
    if (!Alive) return;
    Alive = false;
    burstBigOrb(Position, wildGlow(Row));
    for (float degrees : {300.f, 340.f, 20.f, 60.f}) {
      const Vector2 way = Game1::AngleToVector(MathHelper::ToRadians(degrees)) * 8;
      shoot<Orb>(Position, Vector3{way.X, 0, way.Y}, int(Orb::Orange), true);
    }
  }

  void Draw(SpriteBatch& batch) override {
    for (int i = 0; i < 4; ++i)
      batch.Draw(
          Game1::masterTileset,
          {.at = lying(Position) + Game1::AngleToVector(armRotation + float(i) * MathHelper::PiOver2) * 40,
           .cell = orbCell(Frame, Row),
           .origin = {15, 15},
           .scale = Scale,
           .depth = Position.Z + 1.62f});
  }

 private:
  float armRotation = 0;
};

}  // namespace

Projectile& shots::OctopusOrb(Vector3 at, Vector3 velocity, int row, bool playSound) {
  return shoot<::OctopusOrb>(at, velocity, row, playSound);
}
