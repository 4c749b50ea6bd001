/*
 * A bubble that swells up, drifts diagonally between walls and bursts when touched, struck, shot
 * or older than ten seconds. Frame holds its state: it moves and harms while Whole, and from
 * Bursting on it merely plays its last pictures. The hits just set Frame through burst(); Update
 * then leaves the rest to pop(), which ends the bubble.
 */
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Drifts from wall to wall until something sharp, or somebody's face, bursts it.
class SlimeBubble final : public LevelObject {
 public:
  explicit SlimeBubble(Vector3 at) : LevelObject("SlimeBubble", at) {
    Size = Vector3(16);
    Collidable = Breakable = true;
    Frame = Whole;
    SaveToMap = false;
    Scale = 1;
    // It grows from 1 to 4 in half a second. The pulse to 4.25 and back is started afterwards, so
    // that two tweens don't pull at Scale together.
    tweener.tween(this, 0.5f).to(Scale, 4).then(this, &SlimeBubble::pulse);
    constexpr Vector3 Ways[] = {{1, 0, 1}, {-1, 0, 1}, {1, 0, -1}, {-1, 0, -1}};
    Velocity = Ways[Game1::Next(4)];
  }

  void onCollision(Axis, Player& player) override {
    // A bubble that is bursting no longer hurts, so one bubble costs her health once.
    if (Frame > Whole) return;
    player.DamageMe(Position, 1, 2, true);
    burst();
  }
  void WeaponCollision(int, WeaponTypes) override { burst(); }
  ShotHit hitBy(Projectile&) override {
    burst();
    return ShotHit::Passes;
  }

  void Update(GameTime time) override {
    if (Frame > Whole) return pop(slowed(time));
    tweener.Update(time.seconds);
    damp(Position.Y, Game1::TimeDelta, 1);  // a mouth may be lower than where it floats
    const Vector3 before = Velocity;
    Position.X += Velocity.X * Game1::TimeDelta;
    CollisionX();
    Position.Z += Velocity.Z * Game1::TimeDelta;
    CollisionZ();
    // A wall stops it, and it goes back the other way. One that is born in a wall is none.
    const bool turned = Velocity != before;
    // Each axis turns by itself: {1, 0, 1} against a wall on the right goes on as {-1, 0, 1}, and
    // in a corner both turn. The old value is needed because the collision has already changed the
    // new one.
    if (Velocity.X != before.X) Velocity.X = -before.X;
    if (Velocity.Z != before.Z) Velocity.Z = -before.Z;
    // Must come before time is added, as a lifeTimer of 0 marks the first update. Such a bubble
    // goes without splash or sound.
    if (turned && lifeTimer == 0) Alive = false;
    lifeTimer += slowed(time);
    if (lifeTimer > 10000) burst();
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall bubble{.at = standing(Position) - Vector2{0, 20},
                    .cell = {32 * Frame, 0, 32, 30},
                    .origin = {16, 15},
                    .scale = Scale,
                    .depth = Zdepth + Position.Z + 16};
    batch.Draw(Sprite, bubble);
    if (Frame > Whole) return;
    bubble.at = lying(Position);
    bubble.colour = Color::Black * 0.2f;
    bubble.scale = 0.875f * Scale;
    bubble.depth = Zdepth + 5;
    batch.Draw(Sprite, bubble);
  }

 private:
  enum { Whole = 1, Bursting = 2, Gone = 5 };

  void pulse() { tweener.tween(this, 0.4f).to(Scale, 4.25f).forever().reflect(); }
  void burst() {
    // Further hits while it bursts don't start the pictures over.
    if (Frame == Whole) Frame = Bursting;
  }
  void pop(int ms) {
    Timer += ms;
    // Each picture lasts at least 61 ms. The splash comes with the step from 2 to 3, once, and the
    // step to 5 removes the bubble.
    if (Timer < 61) return;
    Timer = 0;
    if (++Frame == Gone) Alive = false;
    if (Frame != Bursting + 1) return;
    Game1::playSoundCue(cue::BigSplash, Position);
    Game1::makeParticleExplosion(Position, {1, 165, 0}, 10, 10, 0.25f);
    Game1::makeParticleExplosion_Circle(Position, {1, 165, 0}, 7, 10, 0.25f);
  }

  int lifeTimer = 0;
};

OBJECT_KIND(SlimeBubble);

}  // namespace
