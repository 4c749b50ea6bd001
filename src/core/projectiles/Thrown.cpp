/*
 * Moves two kinds of thrown shot through an arc, draws both with a shadow, and ends them where
 * they come down. They share fall(), which holds gravity, drag and landing, while each Update()
 * moves X and Z itself before calling it. The functions in shots at the end create them through
 * shoot().
 */
#include <cmath>

#include "core/effects/Smoke.h"
#include "core/effects/Water.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// What is thrown in an arc and hurts nobody in the air.
class ThrownThing : public Projectile {
 protected:
  ThrownThing(Vector3 at, Vector3 velocity) {
    Size = {6, 6};
    Position = at;
    Velocity = velocity;
  }

  // True once it has come down.
  bool fall(float gravity, float fastest) {
    // The limit is tested before the pull is added, so the fall can pass fastest by up to one step
    // of gravity.
    if (Velocity.Y > -fastest) Velocity.Y -= gravity * Game1::TimeDelta;
    Position.Y += Velocity.Y * Game1::TimeDelta;
    // A power, so that drag over time does not depend on the step: a TimeDelta of 1 keeps 0.99 of
    // the speed, and two of 0.5 keep about 0.995 each, which is 0.99 again.
    const float slower = std::pow(0.99f, Game1::TimeDelta);
    Velocity.X *= slower;
    Velocity.Z *= slower;
    if (Position.Y >= 0) return false;
    Position.Y = 0;
    // Set here and not through Die(), so a peel that lands leaves no smoke.
    Alive = false;
    return true;
  }
  void draw(SpriteBatch& batch, Rectangle cell, Vector2 origin, Rectangle shadow, Color shade) const {
    DrawCall thing{
        .at = standing(Position) + aside, .cell = cell, .origin = origin, .depth = Zdepth + Position.Z};
    batch.Draw(Game1::masterTileset, thing);
    // The shadow follows the sideways offset alone; the other part looks like height and must not
    // shift it on the ground.
    thing.at = lying(Position) + Vector2{aside.X, 0};
    thing.cell = shadow;
    thing.colour = shade * 0.3f;
    thing.depth = Zdepth + 4;
    batch.Draw(Game1::masterTileset, thing);
  }

  Vector2 aside;  // how far off its way it is seen, as it leaves a paw
};

// The first mate's. Where it lands it lies in wait.
class B_BananaPeel final : public ThrownThing {
 public:
  B_BananaPeel(Vector3 at, Vector3 velocity, Vector2 paw) : ThrownThing(at, velocity) {
    aside = paw;
    Frame = Game1::Next(2);
    // Counted down before it is tested: four updates ignore walls, and the fifth, at 0, is the
    // first to look for them.
    IgnoreCollision = 5;
  }

  void Update(GameTime) override {
    if (Stopped) return Die();
    if (IgnoreCollision > 0) --IgnoreCollision;
    damp(aside.X, 1.2f, 1.2f);
    damp(aside.Y, 1.2f, 1.2f);
    Position.X += Velocity.X * Game1::TimeDelta;
    if (IgnoreCollision < 1) CollisionX();
    if (!Stopped) Position.Z += Velocity.Z * Game1::TimeDelta;
    if (!Stopped && IgnoreCollision < 1) CollisionZ();
    if (fall(0.25f, 6)) Game1::CurrentLevel->place("LO_BananaPeel", Position).Frame = Frame;
  }
  void Stop() override { Stopped = true; }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    // aside.Y grows down the screen and height grows upwards, hence the minus.
    spawn<SmokePuffSmall>(Position + Vector3{aside.X, -aside.Y, 0});
  }
  void Draw(SpriteBatch& batch) override {
    draw(batch, {605 + 11 * Frame, 289, 11, 11}, {5, 8}, {627, 289, 11, 11}, Color::White);
  }
};

// Raze's, into a pool that looks quite empty.
class B_OctoRock final : public ThrownThing {
 public:
  B_OctoRock(Vector3 at, Vector3 velocity) : ThrownThing(at, velocity) { aside.Y = -32; }

  void Update(GameTime) override {
    // Whoever holds the rock releases it by setting Velocity; until then neither gravity nor
    // damping touches it.
    if (Velocity == Vector3{}) return;  // still in her hands
    damp(aside.Y, 1.2f, 1.2f);
    Position.X += Velocity.X * Game1::TimeDelta;
    Position.Z += Velocity.Z * Game1::TimeDelta;
    if (!fall(0.3f, 7)) return;
    Game1::playSoundCue(cue::MagicSplash);
    spawn<WaterRipple>(Position, 0, 4.f);
  }
  void Draw(SpriteBatch& batch) override {
    constexpr Rectangle Rock{176, 208, 16, 16};
    draw(batch, Rock, {8, 8}, Rock, Color::Black);
  }
};

}  // namespace

Projectile& shots::B_BananaPeel(Vector3 at, Vector3 velocity, Vector2 paw) {
  return shoot<::B_BananaPeel>(at, velocity, paw);
}
Projectile& shots::B_OctoRock(Vector3 at, Vector3 velocity) { return shoot<::B_OctoRock>(at, velocity); }
