/*
 * Two enemy shots that fall in an arc and ask the level what they have landed on. The flame burns
 * on the ground and hops at her again, while the plant's glob bursts once and fades as a puddle.
 * Both note a pit in a flag that hands later updates to fallInPit(), and a slab over the pit saves
 * them from it.
 */
#include "core/effects/Smoke.h"
#include "core/effects/Water.h"
#include "core/projectiles/EnemyShot.h"
#include "core/projectiles/Shots.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A djinn's. It burns for a moment where it lands, hops at her and goes out at its fourth landing. Water puts
// it out at once.
class B_DjinnFlame final : public EnemyShot {
 public:
  B_DjinnFlame(Vector3 at, Vector3 velocity, float hand) : EnemyShot(at, velocity, 6, 5) {
    Rotation = 0;
    aside = {hand, -32};
    settling = 2;
  }

  void Update(GameTime time) override {
    if (frameIsOver(time, 80)) Frame = (Frame + 1) % 4;
    if (Stopped) return Die();
    if (falls) return fallInPit();
    // While it burns on a slab it is set back to its place there, so it travels along.
    if (slab) Position = slab->Position + onSlab;
    fly();
    if (Velocity.Y > -6) Velocity.Y -= 0.4f * Game1::TimeDelta;
    Position.Y += Velocity.Y * Game1::TimeDelta;
    if (Position.Y < 0) land();
    VelocityToZero(0.05f);
    // The timer runs only after a landing. When it is used up the flame hops, and the slab must be
    // let go, or the line above would pin the flame to it.
    if (landTimer > 0 && (landTimer -= slowed(time)) < 1) {
      Velocity = GetVelocityToPlayer(5);
      Velocity.Y = 8;
      slab = nullptr;
    }
    if (Alive && meetsPlayer(HitsRolling)) hitPlayer(beside());
  }
  void Stop() override { Stopped = true; }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    spawn<SmokePuffSmall>(Position);
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Game1::masterTileset, picture({657 + 6 * Frame, 273, 6, 10}, {3, 7}));
    drawGlow(batch, lying(Position) + aside, 0.3f, 3, Zdepth + 4);
  }
  void Draw_Lights(SpriteBatch& batch) override { drawGlow(batch, standing(Position) + aside, 0.5f, 4, 0); }

 private:
  // Gravity pushes the flame below the ground again during the burning, so this is called
  // repeatedly. The test of landTimer lets only the first call count as a landing.
  void land() {
    Position.Y = 0;
    Velocity = {};
    if (landTimer > 0) return;
    const Level& level = *Game1::CurrentLevel;
    slab = level.slabAt(Position);
    if (slab) onSlab = Position - slab->Position;
    falls = !slab && ground::isPit(level.codeAt(Position));
    landTimer = 1000;
    // The count is raised first, so the fourth landing makes 4 > 3 and puts it out.
    if (++landCounter > 3 || level.isWet(Position)) Die();
  }
  void drawGlow(SpriteBatch& batch, Vector2 at, float strength, float scale, float depth) const {
    batch.Draw(Game1::masterTileset, {.at = at,
                                      .cell = {683, 273, 32, 30},
                                      .colour = Color::White * strength,
                                      .origin = {16, 15},
                                      .scale = scale * Scale / 4,
                                      .depth = depth});
  }

  bool falls = false;
  // Not owned, and null in the air after a hop.
  const LevelObject* slab = nullptr;  // that carries it
  Vector3 onSlab;
  int landCounter = 0;
  int landTimer = 0;  // ms of burning on the ground
};

// A glob that a plant spits in a high arc. It bursts where it lands.
class PlantSpit final : public EnemyShot {
 public:
  // It starts at a height of 50, whatever height the caller gives.
  PlantSpit(Vector3 at, Vector3 velocity) : EnemyShot({at.X, 50, at.Z}, velocity, 6) {
    Rotation = 0;
    Scale = 2;
  }

  void Update(GameTime time) override {
    // Stopped also marks the puddle that burst() leaves, so this must come before any movement.
    if (Stopped) return fade();
    if (falls) return fallInPit();
    if (frameIsOver(time, 80)) Frame = (Frame + 1) % 6;
    VelocityToZero(0.1f);
    if (Velocity.Y > -8) Velocity.Y -= 0.35f * Game1::TimeDelta;
    Position += Velocity * Game1::TimeDelta;
    // Landing returns before the test for her, so a glob that reaches the ground no longer hurts.
    if (Position.Y < 0) return burst();
    if (meetsPlayer(HitsRolling)) hitPlayer(behind(), 1, 3);
  }
  void Die() override { Alive = false; }
  void Draw(SpriteBatch& batch) override {
    DrawCall glob = picture({320 + 29 * Frame, 534, 29, 29}, {15, 15});
    glob.depth = Position.Z + 5.62f;
    if (Stopped) {
      // The puddle spreads as it fades: 1.4 wide at Alpha 1, 1.7 at 0.5. Its fixed depth keeps it
      // flat on the ground.
      glob.stretch = {2 - 0.6f * Alpha, 0.5f};
      glob.depth = 6.62f;
    }
    batch.Draw(Game1::masterTileset, glob);
    if (!Stopped && !falls) drawShadow(batch, shadowOf(glob, 0.3f * Alpha, 6.62f));
  }

 private:
  // Water comes first, then a pit, and both return before the sparks. A wall gets sparks but no
  // puddle.
  void burst() {
    Position.Y = 0;
    const Level& level = *Game1::CurrentLevel;
    if (level.isWet(Position)) {
      smallSplash(Position);
      return Die();
    }
    const int code = level.codeAt(Position);
    falls = ground::isPit(code) && !level.slabAt(Position);
    if (falls) return;
    Game1::makeParticleExplosion(Position, {170, 24, 52}, 8, 6, 0.3f);
    if (code == ground::Wall) return Die();  // no puddle stays up there
    Stopped = true;
  }
  // From Alpha 1 the puddle lasts about 18 updates at TimeDelta 1.
  void fade() {
    Alpha -= 0.05f * Game1::TimeDelta;
    if (Alpha < 0.1f) Die();
  }

  bool falls = false;
};

}  // namespace

// The hand is passed on as the sideways shift of the glow.
Projectile& shots::B_DjinnFlame(Vector3 at, Vector3 velocity, float hand) {
  return shoot<::B_DjinnFlame>(at, velocity, hand);
}
Projectile& shots::PlantSpit(Vector3 at, Vector3 velocity) { return shoot<::PlantSpit>(at, velocity); }
