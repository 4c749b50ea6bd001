/*
 * Three things that come down from a great height, each with its own way of falling and ending.
 * The great sword is harmless in the air and hurts while it stands in the ground, the feather
 * hurts near the floor and fades there, and the last sword only fades. In all three, Position.Y
 * tells the stages apart, and it is held at exactly 0 on the ground.
 */
#include <algorithm>

#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/projectiles/Orb.h"
#include "core/projectiles/Shots.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// What falls from the sky. Nothing lets any of it fall yet.

// A great sword of magic, which stays in the ground for five seconds.
class B_MKSwordFall final : public EnemyShot {
 public:
  explicit B_MKSwordFall(Vector3 at) : EnemyShot({at.X, 800, at.Z}, {}, 14) {
    Size.Y = 10;
    Rotation = MathHelper::Pi;
    tweener.tween(this, 0.1f).to(Scale, 5).reflect().forever();
    Game1::playSoundCue(cue::BoltStrikes);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    // As this returns, neither the five seconds nor the hit test begins before the sword has
    // landed.
    if (Position.Y > 0) return drop();
    if (frameIsOver(time, 5000)) return Die();
    if (meetsPlayer(HitsRolling)) hitPlayer(behind());
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    flashOut(Position);
    orbSparks(Position, Violet, 8);
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall sword = picture({Position.Y > 0 ? 826 : 670, 822, 26, 54}, {13, 27});
    // Brings it in front of what stands up to 300 further down the room.
    sword.depth += 300;
    batch.Draw(Game1::masterTileset, sword);
  }
  void Draw_Lights(SpriteBatch& batch) override { drawBoltLight(batch, *this); }

 private:
  static constexpr Color Violet{176, 72, 199};

  void drop() {
    for (int i = 0; i < 2; ++i) {
      const Vector3 offset{Game1::Next(-28, 28), 0, Game1::Next(-28, 28)};
      const Vector3 drift{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(20, 200, 100),
                          Game1::RandomFloat(-100, 100, 100)};
      spawn<P_Dust>(Position + offset, drift, Vector3{2, 0, 2}, Violet, P_Dust::Square);
    }
    Position.Y -= 12;
    // From 800 in steps of 12, it is at 8 after 66 updates and would be at -4 after the next. It
    // is set to exactly 0, as Update and Draw both take anything above 0 for falling.
    if (Position.Y >= 1) return;
    Position.Y = 0;
    tweener.finish();
  }
};

class Feather final : public EnemyShot {
 public:
  explicit Feather(Vector3 at) : EnemyShot({at.X, 700, at.Z}, {}, 8) { Rotation = -MathHelper::PiOver2; }

  void Update(GameTime) override {
    // The fall speeds up by 0.1 an update. From 700 it lands in about 118 updates, just before it
    // would reach the limit of 12.
    if (Velocity.Y > -12) Velocity.Y -= 0.1f;
    Position.Y = std::max(0.f, Position.Y + Velocity.Y);
    // Calls DamageMe() itself, because hitPlayer() would end the feather by Die(). So it falls on
    // and fades after a touch.
    if (Position.Y < 32 && meetsPlayer(HitsRolling)) Game1::player->DamageMe(behind(), 1, 8, false);
    if (Position.Y < 2) Alpha -= 0.05f;
    if (Alpha < 0.1f) Alive = false;
    shadowAlpha = std::min(0.4f, shadowAlpha + 0.02f);
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall feather{.at = standing(Position),
                     .cell = {592, 304, 32, 16},
                     .colour = Color::White * Alpha,
                     .rotation = Rotation,
                     .origin = {16, 8},
                     .depth = Zdepth + Position.Z};
    batch.Draw(Game1::masterTileset, feather);
    // The shadow shrinks as the feather comes down, from a scale of about 8.7 at 700 to 4 on the
    // floor.
    batch.Draw(Game1::square, {.at = lying(Position),
                               .colour = Color::Black * (shadowAlpha * Alpha),
                               .origin = {2, 2},
                               .scale = Position.Y / 150 + 4,
                               .depth = Zdepth + 5,
                               .size = {4, 4}});
  }

 private:
  float shadowAlpha = 0;
};

// Hurts nobody.
class FallingSword final : public Projectile {
 public:
  // The random height spreads the landings: 800 takes 32 updates at 25 each, 900 takes 36.
  explicit FallingSword(Vector3 at) { Position = {at.X, float(Game1::Next(800, 900)), at.Z}; }

  void Update(GameTime time) override {
    if (Position.Y > 0) {
      Position.Y = std::max(0.f, Position.Y - 25);
      return;
    }
    Alpha -= 0.01f;
    if (Alpha < 0.1f) Alive = false;
    Timer += float(time.ms);
    // Timer runs only on the ground, so the four pictures play once after landing. The last is
    // reached at 102 ms and then held while the sword fades.
    Frame = std::min(3, toInt(Timer) / 34);
  }
  void Draw(SpriteBatch& batch) override {
    batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                      .cell = {936 + 4 * Frame, 152, 4, 12},
                                      .colour = Color::White * Alpha,
                                      .origin = {2, 12},
                                      .depth = Position.Z + 1});
  }
};

}  // namespace

Projectile& shots::B_MKSwordFall(Vector3 at) { return shoot<::B_MKSwordFall>(at); }
Projectile& shots::Feather(Vector3 at) { return shoot<::Feather>(at); }
Projectile& shots::FallingSword(Vector3 at) { return shoot<::FallingSword>(at); }
