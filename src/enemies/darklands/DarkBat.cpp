/*
 * Keeps sleep and flight in Frame alone: 2 is asleep, 0 and 1 are the wing beats, and nothing here
 * puts an awake bat back to 2. Once awake, act lets it sink and picks a new random velocity on
 * every other full beat, provided SecondTimer has run out. Its collision overrides look at enemies
 * and not at walls.
 */
#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Hangs asleep until somebody comes near, then flutters about over everything, a little lower all the time.
class DarkBat final : public Enemy {
 public:
  explicit DarkBat(Vector3 at) : Enemy("DarkBat", {at.X, 64, at.Z}) {
    StartPosition = at;
    Health = 4;
    Size = {12, 16, 8};
    FrameSize = {15, 12};
    Center = {7, 6};
    DamageOffset = 12;
    puffOffset = 4;
    Frame = Asleep;
    // Runs down only while it is awake, so it delays the first dart. The random frameTime keeps
    // several bats from beating in step.
    SecondTimer = Game1::Next(1000);
    frameTime = Game1::Next(90, 130);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (DamageTimer < 1) act(slowed(time));
    PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
  }

  // Only its like are in its way.
  void CollisionX() override { avoidOthers(Axis::X); }
  void CollisionZ() override { avoidOthers(Axis::Z); }
  void CollisionPlayer() override {
    SecondTimer = 800;
    Velocity = {};
    Enemy::CollisionPlayer();
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    if (Frame == Asleep) Frame = 0;  // whoever struck it from afar
    Enemy::DamageMe(from, damage, force);
  }

  void Draw(SpriteBatch& batch) override {
    drawBody(batch, Position.Y + Position.Z);
    if (Frame != Asleep) drawShadow(batch, {45, 0}, Center, 5);
  }

 private:
  static constexpr int Asleep = 2;

  void act(int ms) {
    if (Frame == Asleep) {
      if (GetDistanceToPlayer() < 330) Frame = 0;
      return;
    }
    if (SecondTimer > 0) SecondTimer -= ms;
    // From 64 down to 32 takes about 320 updates.
    if (Position.Y > 32) Position.Y -= 0.1f;
    if (!frameIsOver(ms, frameTime)) return;
    Frame = !Frame;
    if (Frame == 1) return;
    // A beat ends as Frame returns to 0, and every second one counts: at 100 ms a frame there is a
    // dart every 400 ms at the most.
    isSecondBeat = !isSecondBeat;
    if (isSecondBeat) return;
    Game1::playSoundCue(cue::AirRush, Position);
    if (SecondTimer < 1) Velocity = GetNewVelocity(Game1::RandomFloat(20, 30, 10));
  }

  void avoidOthers(Axis axis) {
    const Rectangle box = GetRectangle();
    Game1::CurrentLevel->enemiesNear(box, [&](Enemy& other) {
      const bool inTheWay = other.CollWithEnemies && other.GrapplePause != 2;
      if (&other == this || !inTheWay || !other.GetRectangle().Intersects(box)) return;
      other.EnemyCollision(axis, *this);
      HitSomething();
    });
  }

  int frameTime;
  bool isSecondBeat = false;
};

ENEMY_KIND(DarkBat);

}  // namespace
