/*
 * Two lobbed shots, a spit of slime and a snowball, on a common base. The base's Update slows
 * them, lets them fall and decides when they come down, on the ground or on her. It then calls the
 * virtual Die(), where each kind scatters its own splash through the shared helper.
 */
#include "core/effects/Dust.h"
#include "core/effects/Puddles.h"
#include "core/player/Player.h"
#include "core/projectiles/EnemyShot.h"
#include "core/projectiles/Shots.h"
#include "framework/SpriteBatch.h"

namespace {

// Lobbed over her head, unless she stands where it comes down. Nobody throws any yet.
class Glob : public EnemyShot {
 public:
  // Each update takes 1% off the sideways speed and 0.2 off the rise until that nears -10, so the
  // arc grows steeper towards its end.
  void Update(GameTime time) override {
    if (Stopped) return Die();
    if (frameIsOver(time.ms, 80)) Frame = (Frame + 1) % frames;
    Velocity.X *= 0.99f;
    Velocity.Z *= 0.99f;
    fly();
    if (Velocity.Y > -10) Velocity.Y -= 0.2f;
    Position.Y += Velocity.Y * Game1::TimeDelta;
    // She is looked for only below a height of 32, so a glob that is still high passes over her.
    const bool meetsHer = Position.Y < 32 && meetsPlayer(HitsRolling);
    if (Position.Y < 0 || meetsHer) Die();
    if (meetsHer) Game1::player->DamageMe(behind(), 1, 8, false);
  }

 protected:
  // The base takes a single number for the size, so the true width and depth are set afterwards:
  // the snowball is 12 by 8.
  Glob(Vector3 at, Vector3 velocity, Point size, int ignoredWalls, int frames)
      : EnemyShot(at, velocity, size.X, ignoredWalls), frames(frames) {
    Size = size;
    Rotation = 0;
  }

  // The bits start near the ground beneath the glob, whatever its height. With downwards at 0 none
  // starts with a downward speed; with 600 they go both ways alike.
  void splash(Color colour, float divisor, int downwards) const {
    for (int i = 0; i < 20; ++i) {
      const Vector3 offset{Game1::Next(-20, 20), Game1::Next(20), Game1::Next(-8, 8)};
      const Vector3 speed{Game1::RandomFloat(-600, 600, divisor),
                          Game1::RandomFloat(-downwards, 600, divisor),
                          Game1::RandomFloat(-600, 600, divisor)};
      const int size = Game1::Next(1, 3);
      spawn<P_Dust>(Vector3{Position.X, 0, Position.Z} + offset, speed, Vector3{size, 0, size}, colour,
                    P_Dust::Square);
    }
  }

 private:
  int frames;
};

// Slime that leaves a small puddle where it ends. The check of Alive in Die() keeps it from
// spilling twice.
class SlimeSpit final : public Glob {
 public:
  SlimeSpit(Vector3 at, Vector3 velocity) : Glob(at, velocity, {8, 8}, 20, 6) {}

  void Die() override {
    if (!Alive) return;
    Alive = false;
    splash({144, 238, 144}, 200, 0);
    spillSlime(Position, 4, TerraOzzPuddle::Small);
  }
  // The smaller drops follow.
  void Draw(SpriteBatch& batch) override {
    // Each drop has its own row of pictures, 7 apart: 444, 451 and 458. The followers lie one step
    // deeper, so the first covers them.
    for (int drop = 0; drop < 3; ++drop) {
      constexpr float Behind[] = {0, 4, 7};
      batch.Draw(Game1::masterTileset, {.at = standing(behind(Behind[drop])),
                                        .cell = {1092 + 7 * Frame, 444 + 7 * drop, 7, 7},
                                        .colour = Color::White * Alpha,
                                        .origin = {4, 4},
                                        .scale = Scale + 2,
                                        .depth = Zdepth + Position.Z - float(drop > 0)});
    }
    // The shadow is the first drop's picture in faint black, laid on the ground a little larger.
    batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                      .cell = {1092 + 7 * Frame, 444, 7, 7},
                                      .colour = Color::Black * 0.3f,
                                      .origin = {4, 4},
                                      .scale = Scale + 3,
                                      .depth = Zdepth + 5});
  }
};

// A snowball of eight pictures that bursts into white bits and leaves nothing on the ground.
class Yeti_SnowBall final : public Glob {
 public:
  Yeti_SnowBall(Vector3 at, Vector3 velocity) : Glob(at, velocity, {12, 8}, 30, 8) {}

  void Die() override {
    if (!Alive) return;
    Alive = false;
    splash(Color::White, 100, 600);
  }
  void Draw(SpriteBatch& batch) override { draw(batch, {1140 + 16 * Frame, 444, 16, 16}, {8, 12}); }
};

}  // namespace

Projectile& shots::SlimeSpit(Vector3 at, Vector3 velocity) { return shoot<::SlimeSpit>(at, velocity); }
Projectile& shots::Yeti_SnowBall(Vector3 at, Vector3 velocity) {
  return shoot<::Yeti_SnowBall>(at, velocity);
}
