/*
 * Alternates between two states, told apart by Row: shuffling about, and spitting. Each has its
 * own clock over slowed time, and both use SecondTimer as a counter, so it is cleared at each
 * change of state. Movement and the base update run after either one.
 */
#include "core/projectiles/Shots.h"
#include "core/things/Enemy.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Shuffles about on its roots. Near her it shakes, and spits five globs all around.
class SpitPlant final : public Enemy {
 public:
  explicit SpitPlant(Vector3 at) : Enemy("SpitPlant", at) {
    Health = 4;
    Size = {14, 16, 8};
    FrameSize = {32, 32};
    Center = {16, 24};
    DamageOffset = 64;
    AttackRadius.X = 80;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    wade(true);
    if (Row == Shuffles)
      shuffle(slowed(time));
    else
      spit(slowed(time));
    PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
  }

  // Touching it does nothing to her; the globs are its weapon.
  void CollisionPlayer() override {}
  void HitSomething() override {}
  void Draw(SpriteBatch& batch) override { drawBody(batch, Position.Z - Zdepth); }

 private:
  enum { Shuffles, Spits };  // the rows of its sheet

  void shuffle(int ms) {
    if (frameIsOver(ms, 120)) Frame = (Frame + 1) % 6;
    if ((AttackTimer += ms) <= 1500) return;
    AttackTimer = 0;
    ++SecondTimer;
    // Counts spells of about 1.5 seconds, so at least two pass between attacks, or about three
    // seconds.
    if (SecondTimer > 1 && GetDistanceToPlayer() < 300) {
      Row = Spits;
      Frame = Timer = SecondTimer = 0;
      Velocity = {};
    } else {
      // The fourth spell is a pause; from the fifth on it moves again until she comes within 300.
      Velocity = SecondTimer == 4 ? Vector3{} : anyWay(1);
    }
  }

  void spit(int ms) {
    if (!frameIsOver(ms, 100)) return;
    // Frames 0 and 1 alternate as the shaking. Three returns to 0 take six ticks, so the globs fly
    // on the ninth, after about 0.9 seconds.
    if (Frame == 1 && SecondTimer < 3) {
      ++SecondTimer;
      Frame = 0;
      return;
    }
    if (Frame == 2) throwGlobs();
    if (++Frame <= 7) return;
    Row = Shuffles;
    Frame = AttackTimer = SecondTimer = 0;
    Velocity = anyWay(1);
  }
  // The first one flies straight at her.
  void throwGlobs() {
    const float towardsHer = GetRotationToPlayer();
    for (int i = 0; i < 5; ++i) {
      // Each glob multiplies its own random step by i, so the scatter is nil for the first and
      // greatest for the last.
      const float angle = towardsHer + float(i) * Game1::RandomFloat(130, 135, 100);
      const Vector2 way = Game1::AngleToVector(angle) * Game1::RandomFloat(300, 700, 100);
      const float up = Game1::RandomFloat(400, 800, 100);
      shots::PlantSpit(Position, {way.X, up, way.Y});
    }
  }
};

ENEMY_KIND(SpitPlant);

}  // namespace
