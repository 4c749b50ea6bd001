/*
 * Flies one shot that is drawn as four orbs on turning arms, and splits it into four Orbs when it
 * ends. Walls and the player are tested against the core at Position alone; the arms exist only in
 * Draw. The value of grown lengthens the arms and enlarges the orbs together, while armRotation
 * turns them a little with each update.
 */
#include "core/projectiles/Orb.h"
#include "core/projectiles/Shots.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"

namespace {

// Four small orbs that circle an unseen core. It bursts into four larger ones that fly up the screen.
class OctopusOrb final : public EnemyShot {
 public:
  OctopusOrb(Vector3 at, Vector3 velocity, int row, bool playSound) : EnemyShot(at, velocity, 6) {
    Row = row;
    Rotation = 0;
    tweener.tween(this, 0.1f).to(Scale, 5).reflect().forever();
    tweener.tween(this, 0.25f).to(grown, 1);
    flashIn(at, wildGlow(Row), playSound);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (Stopped) return Die();
    if (frameIsOver(time, 80)) Frame = (Frame + 1) % 6;
    fly();
    // Tested after the move, so that it bursts at the place it has just reached.
    if (isAtGate()) return Die();
    if (meetsPlayer(HitsRolling)) hitPlayer(behind());
    armRotation += 0.06f;
  }

  void Die() override {
    if (!Alive) return;
    Alive = false;
    burstBigOrb(Position, wildGlow(Row));
    // A fan about straight up, which is 0 degrees: 40 degrees lie between neighbours, also from
    // 340 to 20.
    for (float degrees : {300.f, 340.f, 20.f, 60.f}) {
      const Vector2 way = Game1::AngleToVector(MathHelper::ToRadians(degrees)) * 8;
      shoot<Orb>(Position, Vector3{way.X, 0, way.Y}, int(Orb::Orange), true);
    }
  }

  void Draw(SpriteBatch& batch) override {
    constexpr float Arm = 40, Radius = 60;
    for (int i = 0; i < 4; ++i) {
      const Vector2 arm = Game1::AngleToVector(armRotation + float(i) * MathHelper::PiOver2) * Arm;
      // A new shot has its orbs 40 * 0.3 = 12 from the core, a grown one 40.
      const Vector2 at = lying(Position) + arm * grown;
      batch.Draw(Game1::masterTileset, {.at = at,
                                        .cell = orbCell(Frame, Row),
                                        .origin = {15, 15},
                                        .scale = Scale * grown,
                                        .depth = at.Y + Radius + 1.62f});
    }
  }

 private:
  // The walls beside it tell, for a gate stops no shot.
  bool isAtGate() const {
    // Looks two cells of 64 to each side, slightly below the core. Both have to be wall.
    const auto isWall = [&](float x) {
      return ground::isWall(Game1::CurrentLevel->codeAt(Position + Vector3{x, 0, 12}));
    };
    return isWall(-128) && isWall(128);
  }

  float armRotation = 0, grown = OrbSpark;
};

}  // namespace

Projectile& shots::OctopusOrb(Vector3 at, Vector3 velocity, int row, bool playSound) {
  return shoot<::OctopusOrb>(at, velocity, row, playSound);
}
