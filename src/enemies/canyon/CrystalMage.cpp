/*
 * Runs an enemy that alternates between walking and casting, with Row serving as both picture row
 * and state. walk() counts AttackTimer up until the cast begins; cast() then leads the beam
 * through its phases by laserTimer and returns to walking when the beam has shrunk to nothing.
 * laserEnd is the spot aimed at, laserLength how far the light has come, and Draw shows what those
 * two say.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "core/projectiles/Beam.h"
#include "core/things/Enemy.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Stops now and then, and lets a beam of light follow her. It dazzles, but harms nobody.
class CrystalMage final : public Enemy {
 public:
  explicit CrystalMage(Vector3 at) : Enemy("CrystalMage", at) {
    Health = 6;
    Size = {12, 18, 10};
    FrameSize = {32, 32};
    Center = {16, 21};
    DamageOffset = 64;
    // The first cast comes after about one second, the later ones after two.
    AttackTimer = 1000;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    const int ms = slowed(time);
    if (Row == Walks)
      walk(ms);
    else
      cast(ms);
    BaseUpdate(time.ms, -1);
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    // While it casts, damage that comes this way is ignored.
    if (Row == Walks) Enemy::DamageMe(from, damage, force);
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    if (Row == Walks || laserTimer <= Shines) return;
    const Beam beam{.from = crystal(),
                    .rotation = Game1::VectorToAngle(laserEnd - crystal()),
                    .length = float(laserLength),
                    .width = 2,
                    .hasArrived = laserLength >= fullLength(),
                    .colour = Beam::Blue};
    beam.draw(batch, Zdepth + Position.Z + 1);
  }

 private:
  enum { Walks, Casts };                                                         // the rows of its sheet
  static constexpr int Stands = 1500, Begins = 2000;                             // of AttackTimer
  static constexpr int Aims = 749, Shines = 1000, Follows = 1500, Fades = 5000;  // of laserTimer

  Vector2 crystal() const { return lying(Position) - Vector2{0, 32}; }
  int fullLength() const { return toInt(Vector2::Distance(crystal(), laserEnd)); }

  void walk(int ms) {
    if (frameIsOver(ms, 100)) Frame = (Frame + 1) % 4;
    if (standsStill()) Frame = 0;
    AttackTimer += ms;
    // It stands for the last 500 ms before the cast, which gives her a warning.
    if (AttackTimer > Stands) Velocity = {};
    if (AttackTimer > Begins) {
      Row = Casts;
      Frame = Timer = laserTimer = laserLength = 0;
    }
    PositionPlusVelocities(0.4f);
  }

  void cast(int ms) {
    // Plays up to frame 5 once, then swaps between 4 and 5 while the beam lasts.
    if (frameIsOver(ms, 80)) Frame = Frame < 5 ? Frame + 1 : 4;
    laserTimer += ms;
    const int growth = toInt(32 * Game1::TimeDelta);
    if (laserTimer <= Fades) {
      const Vector2 her = lying(Game1::player->Position);
      // The aim sticks to her for 749 ms and then stays put. The beam starts after 1000 ms at the
      // place where she was, and creeps after her from 1500 ms on.
      if (laserTimer <= Aims) laserEnd = her;
      if (laserTimer > Follows && Vector2::Distance(laserEnd, her) > 16)
        laserEnd += laserEnd.DirectionTo(her) * (3 * Game1::TimeDelta);
      // The limit is taken anew each time, so the beam also gets shorter when its end comes
      // nearer. With a growth of 32, a distance of 320 takes ten updates.
      if (laserTimer > Shines) laserLength = std::min(laserLength + growth, fullLength());
    } else if ((laserLength -= growth) < 1) {
      Row = Walks;
      Frame = Timer = AttackTimer = 0;
      Velocity = GetNewVelocity(2);
    }
  }

  int laserTimer = 0, laserLength = 0;
  Vector2 laserEnd;
};

ENEMY_KIND(CrystalMage);

}  // namespace
