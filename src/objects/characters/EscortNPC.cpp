/*
 * Walks after the player, stops at walls and is knocked about by enemies until his health is gone.
 * Update lets him step in follow, applies the push in fallBack and only then looks for touching
 * enemies, so a fresh hit starts to move him on the next update. DamageTimer ties these together:
 * it blocks further hits, halts his walk, times the flashing and delays his end.
 */
#include <algorithm>
#include <cmath>

#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Somebody whom she leads through danger. Left too far behind, he waits for good.
class EscortNPC final : public LevelObject {
 public:
  explicit EscortNPC(Vector3 at) : LevelObject("EscortNPC", at) {
    Size = {12, 16, 8};
    Collidable = true;
    Health = 10;
    CollisionInts = {1, 17, 19, 21, 27, 31, 37, 40};
  }

  void CollisionX() override { stopAtWalls(Axis::X); }
  void CollisionZ() override { stopAtWalls(Axis::Z); }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    follow(time.ms);
    fallBack();
    DamageTimer = std::max(0, DamageTimer - time.ms);
    const Rectangle box = GetRectangle();
    for (const Enemy* enemy : Game1::CurrentLevel->Enemies)
      if (enemy->GetRectangle().Intersects(box)) DamageMe(enemy->Position);
    // After the last hit he still falls and flashes while the timer runs from 1000 to below 440, a
    // little over 560 ms, before he is removed.
    if (Health > 0 || DamageTimer >= 440) return;
    Alive = false;
    spawn<SmokePuff>(Position);
  }

  void Draw(SpriteBatch& batch) override {
    // The sheet repeats its rows 192 lower for the hurt look, the shadow's included.
    const int hurt = flashes() ? 192 : 0;
    DrawCall person{.at = standing(Position),
                    .cell = {32 * Frame, hurt + 32 * Row, 32, 32},
                    .colour = Color::White * Alpha,
                    .origin = {16, 26},
                    .scale = Scale,
                    .effects = Se,
                    .depth = Zdepth + Position.Z};
    batch.Draw(Sprite, person);
    person.at = lying(Position);
    person.cell = {0, hurt + 160, 32, 32};
    person.colour = Color::White * 0.3f;
    person.depth = Zdepth + 6;
    batch.Draw(Sprite, person);
  }

 private:
  enum Rows { Idle, WalkDown, WalkAside, WalkUp };

  void follow(int ms) {
    const float distance = GetDistanceToPlayer();
    if (distance > 450) ToldToStop = true;
    if (ToldToStop) {
      walking = false;
      Row = Idle;
    } else if (distance < 100 || distance > 128) {
      // Between 100 and 128 the earlier choice stands, so he does not stutter at a single edge: he
      // sets off beyond 128 and halts below 100.
      walking = distance > 128;
    }
    if (!walking) Frame = 0;
    // While DamageTimer runs he takes no steps of his own; only the push moves him.
    if (!walking || DamageTimer > 0) return;
    if (frameIsOver(ms, 100)) Frame = !Frame;
    const Vector2 way = (Game1::player->PositionV2() - PositionV2()).Normalized() * 2.5f;
    Velocity = {way.X, 0, way.Y};
    move(Velocity);
    Row = std::abs(way.X) > std::abs(way.Y) ? WalkAside : way.Y < 0 ? WalkUp : WalkDown;
    Se = Row == WalkAside && way.X < 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
  }

  // One axis at a time, each checked against walls before the next, so a wall that blocks one
  // still lets him slide along the other.
  void move(Vector3 way) {
    Position.X += way.X;
    CollisionX();
    Position.Z += way.Z;
    CollisionZ();
  }

  // However many enemies touch him, one hit counts per second, so losing all 10 health takes at
  // least nine seconds.
  void DamageMe(Vector3 from) {
    if (DamageTimer > 0) return;
    DamageTimer = 1000;
    --Health;
    const Vector2 away = (lying(Position) - lying(from)).Normalized() * 7;
    DamageVelocity = {away.X, 3, away.Y};
  }

  void fallBack() {
    damp(DamageVelocity.X, 0.2f * Game1::TimeDelta, 0.2f);
    damp(DamageVelocity.Z, 0.2f * Game1::TimeDelta, 0.2f);
    move(DamageVelocity);
    // A hit on the ground lifts him by 3, 2.6, 2.2 and so on, 12.8 in all, which stays under the
    // limit of 16.
    Position.Y = std::min(Position.Y + DamageVelocity.Y, 16.f);
    if (DamageVelocity.Y > -6) DamageVelocity.Y -= 0.4f;
    if (Position.Y < 0) Position.Y = DamageVelocity.Y = 0;
  }

  void stopAtWalls(Axis axis) {
    Game1::CurrentLevel->walls(Position, 1, GetRectangle(), CollisionInts, [&](Rectangle wall) {
      along(Position, axis) = pushedOut(along(Position, axis), along(Size, axis), wall, axis);
      // Both speeds end on this axis, or what is left of the push would drive him into the wall
      // again on the next update.
      along(Velocity, axis) = along(DamageVelocity, axis) = 0;
    });
  }

  // 80 ms on, 80 off, measured from 440: at 990 the remainder is 70 and he looks hurt, at 900 it
  // is 140 and he does not.
  bool flashes() const { return DamageTimer > 440 && (DamageTimer - 440) % 160 < 80; }

  Vector3 DamageVelocity;
  int DamageTimer = 0;  // ms in which nothing more can hurt him
  bool walking = false, ToldToStop = false;
};

OBJECT_KIND(EscortNPC);

}  // namespace
