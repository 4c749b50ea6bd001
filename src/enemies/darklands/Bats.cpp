/*
 * Moves bats one axis at a time, so that a collision is settled on the axis that caused it, with a
 * step mixed from random drift, the last dive and the push of a blow. The shared base keeps the
 * timers and the wing beat and calls a virtual dive on every second wing frame. Bat adds a sound
 * to that, its own way of meeting the player and objects, and a shadow; FireBat adds flames and
 * light and replaces the way it dies.
 */
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "enemies/SimpleEnemy.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Drifts about, and dives at her with every second beat of its wings.
class AnyBat : public SimpleEnemy {
 public:
  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (--driftTimer < 1) {
      drift = {Game1::RandomFloat(-40, 40, 10), 0, Game1::RandomFloat(-40, 40, 10)};
      driftTimer = Game1::Next(60, 90);
    }
    if (frameIsOver(time.ms, 100)) {
      Frame = !Frame;
      // Frames last 100 ms and alternate, so a dive comes about every 200 ms.
      if (Frame == 1) dive();
    }
    damp(Velocity.X, 0.01f, 0);
    brake(DamageVelocity, 0.25f);
    flutter(Axis::Z);
    CollisionZ();
    flutter(Axis::X);
    CollisionX();
    blinkOrDie(time);
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    bounce(5, 0.12f, 1);
    Enemy::DamageMe(from, damage, 3 * force);
  }

 protected:
  AnyBat(const char* name, Vector3 at) : SimpleEnemy(name, {at.X, 32, at.Z}) {
    StartPosition = at;
    Size = {14, 16, 6};
    CollisionInts = {1, 19, 21, 22, 25, 31, 37};
  }

  // Takes only the signs from where she is; the two speeds are drawn apart, so it makes for her
  // quarter and not straight at her.
  virtual void dive() {
    const Vector3 her = Game1::player->Position;
    const float down = Game1::RandomFloat(15, 35, 10), across = Game1::RandomFloat(15, 35, 10);
    Velocity = {her.X > Position.X ? across : -across, 0, her.Z > Position.Z ? down : -down};
  }

 private:
  // It only drifts in the first half, and not even a blow makes it fast.
  void flutter(Axis axis) {
    // With a timer drawn as 80, the first 50 updates take the drift and half the dive, and the
    // last 30 the dive alone. The limit below is for one axis, so a slanting step may still be
    // longer than 4.
    const Vector3 step = (driftTimer > 30 ? drift + Velocity * 0.5f : Velocity) + DamageVelocity;
    along(Position, axis) += MathHelper::Clamp(along(step, axis), -4, 4);
  }

  Vector3 drift;
  int driftTimer = 60;  // updates
};

class Bat final : public AnyBat {
 public:
  explicit Bat(Vector3 at) : AnyBat("Bat", at) {
    FrameSize = {28, 13};
    Center = {14, 12};
    DamageOffset = 13;
    passesHooked = false;
  }

  void LevelObjectColl(Axis axis) override {
    // Taken once, so an onCollision that shifts the bat does not change which other objects it
    // meets in this pass.
    const Rectangle box = GetRectangle();
    Game1::CurrentLevel->objectsNear(box, [&](LevelObject& thing) {
      if (!thing.Enemy_Collidable || thing.is("BreakAwayPlatform") || !thing.GetRectangle().Intersects(box))
        return;
      thing.onCollision(axis, *this);
      HitSomething();
    });
  }
  void PlayerCollisionX() override { bite(Axis::X); }
  void PlayerCollisionZ() override { bite(Axis::Z); }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Z);
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {Frame * 28, DamageHeight, 28, 13},
                        .colour = Color::Black * 0.4f,
                        .origin = {14, 5},
                        .scale = Scale,
                        .depth = Zdepth + 5});
  }

 private:
  // Also in a mine cart; but she can roll below it.
  void bite(Axis axis) {
    Player& raze = *Game1::player;
    // The flip is asked about first, so while she rolls stopAtPlayer is not even called.
    if (isFlip(raze.CurrentAnimation) || !stopAtPlayer()) return;
    raze.DamageMe(Position, 1, 8, false);
    if (axis == Axis::Z) bounce(4.6f, 0.1f, 1);
    CollisionPlayer();
  }

  void dive() override {
    Game1::playSoundCue(cue::SmallWingBeat, Position);
    AnyBat::dive();
  }
};

// The same in flames, which it goes up in.
class FireBat final : public AnyBat {
 public:
  explicit FireBat(Vector3 at) : AnyBat("FireBat", at) {
    FrameSize = {32, 18};
    Center = {16, 12};
    DamageOffset = 18;
  }

  void Update(GameTime time) override {
    shedFlames(Position, 1, 40, 32);
    AnyBat::Update(time);
  }
  void Die() override {
    // Keeps a second call from starting another burst, since the base's Die is not called here.
    if (!Alive) return;
    Alive = false;
    burstIntoFlames(Position, 60);
  }

  void Draw(SpriteBatch& batch) override { drawBody(batch, Position.Z); }
  void Draw_Lights(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {Frame * 32, 18, 32, 18},
                        .colour = Color::White * 0.3f,
                        .origin = {16, 5},
                        .scale = Scale - 0.5f});
  }
};

ENEMY_KIND(Bat);
ENEMY_KIND(FireBat);

}  // namespace
