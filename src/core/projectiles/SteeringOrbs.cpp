/*
 * Flies large balls of fire, some of which steer towards the heroine. SteeringOrb keeps a heading
 * in degrees, turns it a little on each update and records every position in a ring, from which
 * the two smaller followers and the sparks take their places. Its subclasses choose how long and
 * how sharply it turns, what it sheds and how it bursts. Fire_Orb shares only the drawing: it
 * flies straight and is the one here that tests for walls.
 */
#include <array>
#include <cmath>

#include "core/effects/Bursts.h"
#include "core/effects/Fires.h"
#include "core/effects/Smoke.h"
#include "core/projectiles/Orb.h"
#include "core/projectiles/Shots.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"

namespace steering {

// The origin is the middle of the 48 by 48 cell, so the ball grows evenly round its place.
void drawBall(SpriteBatch& batch, Vector2 at, Point cell, float strength, float scale, float depth) {
  batch.Draw(Game1::masterTileset, {.at = at,
                                    .cell = {cell.X, cell.Y, 48, 48},
                                    .colour = Color::White * strength,
                                    .origin = {24, 24},
                                    .scale = scale,
                                    .depth = depth});
}

// Round the ball and on the ground below it.
void drawGlow(SpriteBatch& batch, Vector3 at, Point cell, float scale) {
  for (Vector2 place : {standing(at), lying(at)}) drawBall(batch, place, cell, 0.3f, scale, 0);
}

}  // namespace steering

namespace {

// Fly straight for half a second, and then turn towards her, ever more slowly. Nobody throws any yet.
class SteeringOrb : public EnemyShot {
 public:
  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    // Counted before anything else, so the first update has age 1 and fills trail[1].
    ++age;
    // For 120 updates of steering this means the ages 30 to 149.
    if (age >= Straight && age < Straight + steers) steer();
    // Shrinks from the first update on, even while it still flies straight. A turn of 2 is down to
    // about 1.86 when steering begins and 1.26 at its end.
    if (turn > 0.1f) turn -= 0.005f;
    const Vector2 way = Game1::AngleToVector(MathHelper::ToRadians(heading)) * speed;
    Position += Vector3{way.X, 0, way.Y};
    if (Position.Y > 24) Position.Y -= 2;
    // Must come before shed, which may ask for past(0) and expects the present place.
    trail[age % trail.size()] = Position;
    shed();
    if (meetsPlayer(HitsRolling)) hitPlayer(behind());
    endAtLevelsEdge();
  }

  void Draw(SpriteBatch& batch) override {
    // Strictly greater, because slot 0 isn't filled until age 25. At age 12 the first follower
    // would read that empty slot; at 13 it reads trail[1].
    for (int i = 0; i < 3 && age > Behind[i]; ++i) {
      const Vector3 at = past(Behind[i]);
      steering::drawBall(batch, standing(at), {cell.X + 48 * i, cell.Y}, Alpha, Scale, at.Z + 1);
    }
  }
  void Draw_Lights(SpriteBatch& batch) override {
    for (int i = 0; i < 3 && age > Behind[i]; ++i)
      steering::drawGlow(batch, past(Behind[i]), {cell.X + 48 * i, glowTop}, Scale + 2);
    steering::drawBall(batch, lying(Position), {cell.X, glowTop}, 0.3f, Scale + 2,
                       0);  // brighter below the first
  }

 protected:
  // All angles in degrees.
  SteeringOrb(Vector3 at, float heading, float speed, float turn, int steers, Point cell, int glowTop)
      : EnemyShot(at, {}, 8),
        heading(heading),
        speed(speed),
        turn(turn),
        steers(steers),
        cell(cell),
        glowTop(glowTop) {
    tweener.tween(this, 0.1f).to(Scale, 5).reflect().forever();
  }

  virtual void shed() = 0;
  // Valid only for updates below both age and 25, the size of the ring; older places have been
  // overwritten.
  Vector3 past(int updates) const { return trail[(age - updates) % trail.size()]; }
  int age = 0;  // updates

 private:
  static constexpr int Straight = 30;
  static constexpr int Behind[] = {0, 12, 23};  // updates: the ball, and what follows it

  // With her straight behind it, it can't decide which way round.
  void steer() {
    // The remainder gives the shorter way round, from -180 to 180: with her at 10 and a heading of
    // 350, the difference of -340 becomes 20.
    const float left = std::remainder(MathHelper::ToDegrees(GetRotationToPlayer()) - heading, 360.f);
    // Within 3 degrees it snaps onto her. The turn must stay below 3, or the branch after this
    // could swing past her.
    if (std::abs(left) < 3)
      heading += left;
    else if (std::abs(left) < 178)
      heading += std::copysign(turn, left);
  }

  float heading, speed, turn;
  int steers;  // updates
  Point cell;
  int glowTop;  // of the row with its lights
  std::array<Vector3, 25> trail;
};

// Explodes into fires on the ground.
class Cactus_Orb final : public SteeringOrb {
 public:
  Cactus_Orb(Vector3 at, float heading, float speed)
      : SteeringOrb({at.X, 88, at.Z}, heading, speed, 2, 120, {496, 544}, 496) {}

  void Die() override {
    if (!Alive) return;
    Alive = false;
    Game1::playSoundCue(cue::HugeThingRises);
    for (float delay : {0.f, 0.25f}) Game1::makeLightOrb(Position, 15, 0.5f, delay, 4);
    Game1::Camera->Shake(12, 0.98f);
    for (int i = 0; i < 3; ++i) {
      const Vector3 offset{Game1::Next(-32, 32), Game1::Next(-32, 32), Game1::Next(-32, 32)};
      spawn<GroundFire>(Position + offset).explosionSpeed = Game1::RandomFloat(2, 70, 1000);
    }
  }

 private:
  void shed() override {
    if (age % 3 == 0) shedFlames(Position, 1);
  }
};

// Never gives up.
class Crocus_HomingOrb final : public SteeringOrb {
 public:
  Crocus_HomingOrb(Vector3 at, float heading, float speed)
      : SteeringOrb(at, heading, speed, 1.3f, 1 << 20, {1024, 496}, 864) {}

  void Die() override {
    if (!Alive) return;
    Alive = false;
    burstBigOrb(Position, Orb::Glow[Orb::Magenta]);
  }

 private:
  void shed() override {
    // past(22) needs an age of at least 23.
    if (age <= 22) return;
    for (int updates : {0, 11, 22}) {
      const Vector3 drift{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(10, 200, 100),
                          Game1::RandomFloat(-200, 200, 100)};
      spawn<P_FirePurple>(past(updates), drift);
    }
  }
};

// A large ball of fire that bursts at the first wall.
class Fire_Orb final : public EnemyShot {
 public:
  Fire_Orb(Vector3 at, Vector3 velocity) : EnemyShot(at, velocity, 8) { Scale = 8; }

  void Update(GameTime) override {
    // The wall was met during the update before; bursting comes first, so that it doesn't move on.
    if (Stopped) return Die();
    // One axis at a time, so that each wall test knows which way the ball came.
    Position.X += Velocity.X;
    CollisionX();
    Position.Z += Velocity.Z;
    if (!Stopped) CollisionZ();
    if (meetsPlayer(HitsRolling)) hitPlayer(behind());
    endAtLevelsEdge();
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    spawn<WeirdFireExplosion_S>(Position, 4.f);
  }
  void Draw(SpriteBatch& batch) override {
    steering::drawBall(batch, standing(Position), {496, 544}, Alpha, Scale, Position.Z + 1);
  }
  void Draw_Lights(SpriteBatch& batch) override { steering::drawGlow(batch, Position, {496, 496}, Scale); }
};

}  // namespace

Projectile& shots::Cactus_Orb(Vector3 at, float heading, float speed) {
  return shoot<::Cactus_Orb>(at, heading, speed);
}

Projectile& shots::Crocus_HomingOrb(Vector3 at, float heading, float speed) {
  return shoot<::Crocus_HomingOrb>(at, heading, speed);
}

Projectile& shots::Fire_Orb(Vector3 at, Vector3 velocity) { return shoot<::Fire_Orb>(at, velocity); }
