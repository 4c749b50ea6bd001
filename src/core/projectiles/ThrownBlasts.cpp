/*
 * Runs two shots that are tossed low: one hops, comes to rest and turns into a thing of the level
 * when it is stopped, the other blows up as soon as it lands or is stopped. Both take their step
 * through toss(), which answers whether they landed and leaves the consequence to Update(). Stop()
 * merely sets a flag, and the next Update() acts on it.
 */
#include "core/effects/Explosions.h"
#include "core/effects/Smoke.h"
#include "core/projectiles/EnemyShot.h"
#include "core/projectiles/Shots.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Thrown low, and dangerous where it lands. Nobody throws any yet.
class ThrownBlast : public EnemyShot {
 protected:
  ThrownBlast(Vector3 at, Vector3 velocity) : EnemyShot(at, velocity, 6, 5) { Rotation = 0; }

  // True as it lands.
  bool toss(float gravity) {
    fly();
    endAtLevelsEdge();
    // This pull counts per update and is not scaled by TimeDelta, unlike that of ThrownThing.
    if (Velocity.Y > -6) Velocity.Y -= gravity;
    Position.Y += Velocity.Y;
    if (Position.Y >= 0) return false;
    Position.Y = 0;
    // Velocity.Y keeps the speed of the impact, because B_Bomb reads it to decide on a hop.
    return true;
  }
  void Stop() override { Stopped = true; }
};

// Hops a little and lies in wait. At a wall its fuse is lit.
class B_Bomb final : public ThrownBlast {
 public:
  B_Bomb(Vector3 at, Vector3 velocity) : ThrownBlast(at, velocity) { Frame = Game1::Next(2); }

  void Update(GameTime time) override {
    if (Stopped) {
      // Alive is cleared without Die(), so that no smoke appears where the placed bomb takes over.
      Alive = false;
      Game1::CurrentLevel->place("Bomb", Position);
      return;
    }
    if (frameIsOver(time, 80)) Frame = (Frame + 1) % 4;
    if (toss(0.3f)) {
      // Landing at -5 sends it up at 2.5. By gravity alone it comes back at -2.3, which is not
      // below -3, so it rests. From then on it sinks by 0.3 and lands anew in each update.
      if (Velocity.Y < -3)
        Velocity.Y *= -0.5f;
      else
        Velocity = {};
    }
    VelocityToZero(0.04f);
    if (meetsPlayer(HitsRolling)) hitPlayer(beside());
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    spawn<SmokePuffSmall>(Position);
  }
  void Draw(SpriteBatch& batch) override {
    batch.Draw(Game1::masterTileset, picture({624 + 13 * Frame, 256, 13, 15}, {7, 11}));
    drawShadow(batch, shadowOf(picture({624, 256, 13, 15}, {7, 9}), 0.3f, Position.Z - 8.37f));
  }
};

class B_ExplodingBarrel final : public ThrownBlast {
 public:
  B_ExplodingBarrel(Vector3 at, Vector3 velocity) : ThrownBlast(at, velocity) {}

  void Update(GameTime time) override {
    if (frameIsOver(time, 80)) Frame = !Frame;
    // Stopped is asked first, so a barrel that met something blows up where it is, without another
    // step.
    if (Stopped || toss(0.25f)) return Die();
    Velocity.X *= 0.99f;
    Velocity.Z *= 0.99f;
  }
  void Die() override {
    // Keeps a second call from adding another blast.
    if (!Alive) return;
    Alive = false;
    Game1::playSoundCue(cue::BombBlast);
    spawn<BombExplode>(Position, true);
  }
  void Draw(SpriteBatch& batch) override {
    batch.Draw(Game1::masterTileset, picture({657 + 11 * Frame, 285, 11, 15}, {5, 11}));
    drawShadow(batch, shadowOf(picture({641, 289, 11, 7}, {5, 3}), 0.3f, Zdepth + 4));
  }
  void Draw_Lights(SpriteBatch& batch) override {
    batch.Draw(Game1::masterTileset, {.at = standing(Position) - Vector2{0, 24},
                                      .cell = {683, 273, 32, 30},
                                      .colour = Color::White * 0.5f,
                                      .origin = {16, 16}});
  }
};

}  // namespace

Projectile& shots::B_Bomb(Vector3 at, Vector3 velocity) { return shoot<::B_Bomb>(at, velocity); }
Projectile& shots::B_ExplodingBarrel(Vector3 at, Vector3 velocity) {
  return shoot<::B_ExplodingBarrel>(at, velocity);
}
