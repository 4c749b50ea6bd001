/*
 * Flies a beam straight ahead until it meets a wall, an enemy or an object. The first update also
 * strikes enemies standing too close for the beam to reach, since it begins some way in front of
 * her. After that each update moves one axis at a time, with stopAtWalls behind both collision
 * overrides, and then tests enemies before objects. A wall only sets Stopped; the next update
 * turns that into Die, with its light and sparks.
 */
#include "core/effects/Lights.h"
#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"

namespace {

// The bolt of light that a swing throws while she is in full health. Slow motion doesn't slow it.
class SwordBeam final : public Projectile {
 public:
  SwordBeam(Vector3 at, Vector3 velocity) {
    Size = {6, 6};
    Position = {at.X, 24, at.Z};
    Velocity = velocity;
    Game1::playSoundCue(cue::BeamLeavesBlade);
    spawn<LightOrb>(at - Vector3{0, 0, 28}).scaleThis(float(Game1::Next(6, 10)), 0.2f, true, 0, 0);
    Rotation = quarterTurnTo(velocity);
    bounce(6, 0.05f, 20);
    // The tweener calls back into this object again and again, until Die cancels it.
    tweener.after(0.02f).forever().then(this, &SwordBeam::leaveLight);
  }

  bool fliesDuringTalk() const override { return true; }
  void CollisionX() override { stopAtWalls(Axis::X); }
  void CollisionZ() override { stopAtWalls(Axis::Z); }

  void Update(GameTime time) override {
    // Done before the first move, as the box behind is reckoned from the starting place.
    if (isNew) hitWhoeverStandsClose();
    if (Stopped) {
      Die();
    } else {
      tweener.Update(time.seconds);
      // No TimeDelta here, which is why slow motion leaves its speed alone.
      Position.X += Velocity.X;
      CollisionX();
      if (!Stopped) {
        Position.Z += Velocity.Z;
        CollisionZ();
      }
      EnemyCollision(seen());
      // A beam that ended on an enemy must not strike an object as well.
      if (Alive) LevelObjectCollision(GetRectangle());
    }
    endAtLevelsEdge();
  }

  // It bursts on each whom it hits.
  void Die() override {
    Alive = false;
    tweener.cancel();
    Game1::playSoundCue(cue::BeamShatters);
    Game1::makeParticleExplosion(Position, Color::White, 10, 10, 0.2f);
    spawn<LightOrb>(Position).scaleThis(float(Game1::Next(10, 15)), 0.5f, true, 0, 0);
    for (int i = 0; i < 50; ++i) throwSpark();
    spawn<P_LightParticle>(Position, Vector3(float(Game1::Next(4, 6))), Color::White);
  }

  void Draw(SpriteBatch& batch) override { draw(batch, Color::White * Alpha, Scale, Position.Z + 1.675f); }
  void Draw_Lights(SpriteBatch& batch) override { draw(batch, Color::White * 0.5f, Scale + 1, 0); }

 private:
  void leaveLight() {
    LightOrb& orb = spawn<LightOrb>(Position);
    orb.Alpha = 0.6f;
    orb.scaleThis(float(Game1::Next(6, 10)), 0.2f, true, 0, 0);
  }

  void throwSpark() {
    const float scale = Game1::RandomFloat(40, 60, 10);
    auto& spark = spawn<P_VekParticle>(Position, Vector3::One, Color::White, scale, 8.f, 1.f);
    spark.glow = true;
    spark.speck = Particle::Speck::Spark;
    spark.Velocity = {Game1::RandomFloat(-30, 30, 10), Game1::RandomFloat(10, 30, 10),
                      Game1::RandomFloat(-30, 30, 10)};
    const float life = Game1::RandomFloat(0, 1000, 1000);
    spark.expandOut(life, Game1::RandomFloat(40, 100, 10));
  }

  // Between her and the place where the beam begins.
  void hitWhoeverStandsClose() {
    isNew = false;
    const Rectangle box = seen();
    // The same box, two steps back: a velocity of {16, 0, 0} shifts it 32 to the left.
    const Rectangle behind{box.X - 2 * toInt(Velocity.X), box.Y - 2 * toInt(Velocity.Z), box.Width,
                           box.Height};
    for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
      const int across = toInt(enemy->Size.X), deep = toInt(enemy->Size.Z);
      // Reaches further up than down, to cover the body above its feet. An enemy of size 10 by 10
      // at (100, 200) gets X from 80 to 120 and Y from 140 to 220.
      const Rectangle body{toInt(enemy->Position.X) - 2 * across, toInt(enemy->Position.Z) - 6 * deep,
                           4 * across, 8 * deep};
      if (!enemy->isHit(body, behind)) continue;
      // The blow comes from one step behind the beam, not from its centre.
      enemy->DamageMe(Position - Velocity, 3, 8);
      Die();
    }
  }

  // It passes the open half of a half wall.
  void stopAtWalls(Axis axis) {
    const Rectangle tip{toInt(Position.X) - 4, toInt(Position.Z) - 4, 8, 8};
    constexpr int full[] = {ground::Wall};
    // Only full walls are named here, and the callback runs for each wall that the tip touches.
    Game1::CurrentLevel->walls(Position, 1, tip, full, [&](Rectangle wall) {
      Stopped = true;
      const int start = axis == Axis::X ? wall.X : wall.Y, size = axis == Axis::X ? wall.Width : wall.Height;
      float& at = along(Position, axis);
      // Puts the beam on the nearer edge, so that it bursts at the wall's face. For a wall from
      // 128 to 192, a beam at 130 goes back to 128, and one at 185 goes to 192.
      at = float(at > float(start + size / 2) ? start + size : start);
    });
  }

  void draw(SpriteBatch& batch, Color colour, float scale, float depth) {
    // The origin lies near the upper end of the 12 by 20 cell, so Position marks the tip and the
    // rest trails behind it at any rotation.
    batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                      .cell = {833, 80, 12, 20},
                                      .colour = colour,
                                      .rotation = Rotation,
                                      .origin = {6, 6},
                                      .scale = scale,
                                      .effects = Se,
                                      .depth = depth});
  }

  bool isNew = true;
};

}  // namespace

Projectile& shots::SwordBeam(Vector3 at, Vector3 velocity) { return shoot<::SwordBeam>(at, velocity); }
