/*
 * Orbs that hunt the player, and one ball of fire that flies straight. The base of the hunters
 * turns a heading, moves along it and writes each position into a ring, from which the following
 * balls are drawn and may shed their flames. Its two kinds add what they shed and how they end.
 * Fire_Orb shares none of this and leaves its movement to fly().
 */
#include <array>
#include <cmath>

#include "effects/Bursts.h"
#include "effects/Fires.h"
#include "effects/Smoke.h"
#include "framework/SpriteBatch.h"
#include "projectiles/Orb.h"
#include "world/Camera.h"

namespace {

// Fly straight for half a second, and then turn towards her, ever more slowly. Nobody throws any yet.
class SteeringOrb : public EnemyShot {
 public:
  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    ++age;
    // With 120 for steers it turns in updates 30 to 149 and then keeps its last heading.
    if (age >= Straight && age < Straight + steers) steer();
    const Vector2 way = Game1::AngleToVector(heading) * speed;
    Position += Vector3{way.X, 0, way.Y};
    if (Position.Y > 24) Position.Y -= 2;
    // Written before shed(), which may ask for past(0).
    trail[age % trail.size()] = Position;
    shed();
    if (meetsPlayer(HitsRolling)) hitPlayer(behind());
  }

  void Draw(SpriteBatch& batch) override {
    // The followers appear at ages 12 and 23. Until then their places in the ring have not been
    // written.
    for (int i = 0; i < 3 && age > Behind * i; ++i) drawBall(batch, i, standing(past(Behind * i)), Alpha);
  }
  void Draw_Lights(SpriteBatch& batch) override {
    for (int i = 0; i < 3 && age > Behind * i; ++i) drawBall(batch, i, lying(past(Behind * i)), 0.3f);
  }

 protected:
  static constexpr int Behind = 11;  // updates between the ball and what follows it

  // All angles in degrees.
  SteeringOrb(Vector3 at, float heading, float speed, float turn, int steers, Point cell)
      : EnemyShot(at, {}, 8),
        heading(MathHelper::ToRadians(heading)),
        speed(speed),
        turn(turn),
        steers(steers),
        cell(cell) {
    tweener.tween(this, 0.1f).to(Scale, 5).reflect().forever();
  }

  virtual void shed() = 0;
  // Good for ages past `updates`, and for less than 25 updates back. At age 30, past(22) reads
  // slot 8, written at age 8.
  Vector3 past(int updates) const { return trail[(age - updates) % trail.size()]; }
  int age = 0;  // updates

 private:
  static constexpr int Straight = 30;

  void steer() {
    // The remainder gives the shorter way round: from 170 to -170 degrees the plain difference is
    // -340, but this gives 20.
    const float left = std::remainder(GetRotationToPlayer() - heading, 2 * MathHelper::Pi);
    const float most = MathHelper::ToRadians(turn);
    heading += MathHelper::Clamp(left, -most, most);
    // The limit shrinks with each update of steering. From 2 degrees it is down to about 1.4 after
    // 120 updates; from 1.3 it needs about 240 to reach 0.1, where it stays.
    if (turn > 0.1f) turn -= 0.005f;
  }
  void drawBall(SpriteBatch& batch, int place, Vector2 at, float strength) const {
    batch.Draw(Game1::masterTileset, {.at = at,
                                      .cell = {cell.X + 48 * place, cell.Y, 48, 48},
                                      .colour = Color::White * strength,
                                      .origin = {24, 24},
                                      .scale = Scale,
                                      .depth = Position.Z + 1 - float(place)});
  }

  // The heading is held in radians, but turn stays in degrees per update until steer() converts
  // it. Speed is in units per update.
  float heading, speed, turn;
  int steers;  // updates
  Point cell;
  // Must hold more than 2 * Behind = 22 places, or the last follower would read positions already
  // written over.
  std::array<Vector3, 25> trail;
};

// Explodes into fires on the ground.
class Cactus_Orb final : public SteeringOrb {
 public:
  Cactus_Orb(Vector3 at, float heading, float speed)
      : SteeringOrb({at.X, 88, at.Z}, heading, speed, 2, 120, {496, 544}) {}

  void Die() override {
    if (!Alive) return;
    Alive = false;
    Game1::playSoundCue("blank057");
    // Two lights, the second a quarter of a second after the first.
    for (float delay : {0.f, 0.25f}) Game1::makeLightOrb(Position, 15, 0.5f, delay, 4);
    Game1::Camera->Shake(12, 0.98f);
    for (int i = 0; i < 3; ++i) {
      const Vector3 offset{Game1::Next(-32, 32), Game1::Next(-32, 32), Game1::Next(-32, 32)};
      spawn<GroundFire>(Position + offset).explosionSpeed = Game1::RandomFloat(2, 70, 1000);
    }
  }

 private:
  void shed() override {
    if (age % 3 == 0) blaze(Position + Vector3{-28, 16, -2}, Position + Vector3{28, 48, 4});
  }
};

// Never gives up.
class Crocus_HomingOrb final : public SteeringOrb {
 public:
  // 1 << 20 updates are nearly five hours at sixty a second, so in practice the steering does not
  // end.
  Crocus_HomingOrb(Vector3 at, float heading, float speed)
      : SteeringOrb(at, heading, speed, 1.3f, 1 << 20, {1024, 496}) {}

  void Die() override {
    if (!Alive) return;
    Alive = false;
    burstBigOrb(Position, Orb::Glow[Orb::Magenta]);
  }

 private:
  void shed() override {
    for (int updates : {0, Behind, 2 * Behind}) {
      // The list grows, so if the orb is too young for one place it is too young for those after
      // it.
      if (age <= updates) return;
      const Vector3 drift{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(10, 200, 100),
                          Game1::RandomFloat(-200, 200, 100)};
      spawn<P_FirePurple>(past(updates), drift);
    }
  }
};

// A large ball of fire that bursts at the first wall.
class Fire_Orb final : public EnemyShot {
 public:
  // Update leaves the tweener alone and nothing here makes it pulse, so it keeps this size.
  Fire_Orb(Vector3 at, Vector3 velocity) : EnemyShot(at, velocity, 8) { Scale = 8; }

  void Update(GameTime) override {
    // Tested before fly(), so the update that stops it can still hit her.
    if (Stopped) return Die();
    fly();
    if (meetsPlayer(HitsRolling)) hitPlayer(behind());
  }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    spawn<WeirdFireExplosion_S>(Position, 4.f);
  }
  void Draw(SpriteBatch& batch) override { drawAt(batch, standing(Position), Alpha); }
  void Draw_Lights(SpriteBatch& batch) override { drawAt(batch, lying(Position), 0.3f); }

 private:
  void drawAt(SpriteBatch& batch, Vector2 at, float strength) const {
    batch.Draw(Game1::masterTileset, {.at = at,
                                      .cell = {496, 544, 48, 48},
                                      .colour = Color::White * strength,
                                      .origin = {24, 24},
                                      .scale = Scale,
                                      .depth = Position.Z + 1});
  }
};

KIND(Projectile, Cactus_Orb, Vector3, float, float);
KIND(Projectile, Crocus_HomingOrb, Vector3, float, float);
KIND(Projectile, Fire_Orb, Vector3, Vector3);

}  // namespace
