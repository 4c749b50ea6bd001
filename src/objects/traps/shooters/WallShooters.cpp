#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/things/LevelObject.h"
#include "framework/CueNames.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// What shoots out of a wall. Its velocity tells where to: 0 up, 1 right, 2 down, 3 left.
class WallShooter : public LevelObject {
 protected:
  enum { Up, Right, Down, Left };
  using LevelObject::LevelObject;

  bool aimsAt(int way) const { return Velocity.X == float(way); }
  Vector3 aim() const {
    static constexpr Vector3 Ways[] = {{0, 0, -1}, {1, 0, 0}, {0, 0, 1}, {-1, 0, 0}};
    for (int way = Up; way <= Left; ++way)
      if (aimsAt(way)) return Ways[way];
    return {};
  }
  float rotation() const { return Velocity.X * MathHelper::PiOver2 - MathHelper::Pi; }

  // It appears so many steps out of the wall, a little lower when it flies to a side.
  void shootOut(shots::Straight& shot, int steps, float lower, int ignoredWalls) const {
    const Vector3 velocity = aim() * 8;
    const Vector3 muzzle{Position.X, 24, Position.Z + (velocity.X != 0 ? lower : 0)};
    shot(muzzle + velocity * float(steps), velocity).IgnoreCollision = ignoredWalls;
  }
};

// A slit that sends out one arrow whenever somebody steps on a plate with its number.
class ArrowTrap final : public WallShooter {
 public:
  explicit ArrowTrap(Vector3 at) : WallShooter("ArrowTrap", at) { Size = {14, 0, 14}; }

  void Update(GameTime time) override {
    if (Frame == Idle || !frameIsOver(slowed(time), 80)) return;
    if (++Frame > Last) Frame = Idle;
    if (Frame != Shoots) return;
    Game1::playSoundCue("bow_shoot");
    shootOut(shots::B_Arrow, 5, 20, 10);
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {16 * Frame, 0, 16, 42},
                        .rotation = rotation(),
                        .origin = {8, 8},
                        .depth = 3.313f});
  }

 private:
  enum { Idle = 0, Shoots = 4, Last = 6 };
};

OBJECT_KIND(ArrowTrap);

// It runs out and fires when she crosses the strip before it. The pirates' captain commands those on his
// ship.
class WallCannon final : public WallShooter {
 public:
  explicit WallCannon(Vector3 at) : WallShooter("WallCannon", at) {
    Size = {6, 6, 6};
    Velocity.X = Down;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    return key == "bossRoom" && parse(value, bossRoom);
  }
  // The second kind of those that aim to a side stands on the floor, and nobody walks through it.
  void Init() override {
    if (Row == 0 || aim().X == 0) return;
    Size = {24, 16, 10};
    Collidable = Enemy_Collidable = true;
  }

  void Update(GameTime time) override {
    const int ms = slowed(time);
    if (Frame > 0)
      fire(ms);
    else if (!bossRoom && !Game1::player->InWater)
      watch(ms);
    if (explosionFrame == NoFlash || (explosionTimer += ms) <= 80) return;
    explosionTimer = 0;
    if (++explosionFrame > 4) explosionFrame = NoFlash;
  }

  void Draw(SpriteBatch& batch) override {
    const bool sideways = aim().X != 0;  // in a wall that is seen edge-on
    DrawCall part{.at = standing(Position),
                  .cell = {22 * Frame, 36 * (sideways ? Row + 2 : Row), 22, 36},
                  .rotation = rotation(),
                  .origin = {11, 17},
                  .scale = Scale,
                  .effects = aimsAt(Right) ? SpriteEffects::FlipHorizontally : Se,
                  .depth = Zdepth / 3 + 3.3f};
    batch.Draw(Sprite, part);
    if (explosionFrame == NoFlash) return;
    part.at = part.at + lying(aim()) * 48;
    part.cell = {224 + 32 * explosionFrame, 0, 32, 36};
    part.rotation = 0;
    part.origin = {16, 18};
    part.depth = Position.Z + Zdepth + 1;
    batch.Draw(Sprite, part);
  }

 private:
  static constexpr int NoFlash = -1;

  // Out to the last picture, and back by way of the sixth.
  void fire(int ms) {
    if (!frameIsOver(ms, 80)) return;
    if (reversing) {
      if (--Frame > 0) return;
      Game1::playSoundCue(cue::CannonHatch);
      reversing = false;
      shootWait = 2000;
      return;
    }
    ++Frame;
    if (Frame == 2) Game1::playSoundCue(cue::CannonHatch);
    if (Frame == 7) {
      explosionFrame = 0;
      Game1::playSoundCue(cue::CannonShot);
      shootOut(shots::B_CannonBall, 4, 24, 100);  // milliseconds
    }
    if (Frame < 10) return;
    Frame = 6;
    reversing = true;
  }

  void watch(int ms) {
    if (shootWait > 0)
      shootWait -= ms;
    else if (!IsOnScreen())
      shootWait = 500;
    else if (strip().Contains(toInt(Game1::player->Position.X), toInt(Game1::player->Position.Z)))
      Frame = 1;
  }

  Rectangle strip() const {
    const int x = toInt(Position.X), z = toInt(Position.Z);
    if (aimsAt(Right)) return {x, z - 30, 700, 90};
    if (aimsAt(Down)) return {x - 50, z, 100, 600};
    if (aimsAt(Left)) return {x - 700, z - 30, 700, 90};
    return {x - 50, z - 600, 100, 600};
  }

  int explosionFrame = NoFlash, explosionTimer = 0;  // of the muzzle's flash
  bool reversing = false;
  int shootWait = 0;
  bool bossRoom = false;
};

OBJECT_KIND(WallCannon);

}  // namespace
