#pragma once

#include "core/projectiles/Projectile.h"
#include "framework/SpriteBatch.h"

// What enemies and traps shoot at the heroine. It flies straight on until it meets a wall, a raised pillar or
// her.
class EnemyShot : public Projectile {
 public:
  // It points the way it flies. As it may start inside a wall, or touch one beside it, it stops in the first
  // updates only where its middle gets into one.
  EnemyShot(Vector3 at, Vector3 velocity, int size, int ignoredWalls = 0);

 protected:
  enum Rolling { HitsRolling, MissesRolling };

  void fly(int passed = 1);  // one step on the ground; so much of IgnoreCollision is used up
  void fallInPit();          // a little further
  bool meetsPlayer(Rolling) const;
  bool meetsPillar() const;  // one that has risen
  void hitPlayer(Vector3 from, int damage = 1, float force = 8);
  // Where a hit comes from: some steps back on its way, or right beside her, so that she is pushed straight
  // along the axis of the shot.
  Vector3 behind(float steps = 1) const { return Position - Velocity * steps; }
  Vector3 beside() const;
  bool frameIsOver(GameTime, int limit);  // slow motion slows it
  bool frameIsOver(int ms, int limit);
  void draw(SpriteBatch&, Rectangle cell, Vector2 origin);  // with its shadow
  // The two halves of that, for those that differ.
  DrawCall picture(Rectangle cell, Vector2 origin) const;
  DrawCall shadowOf(DrawCall picture, float shade, float depth) const;

  Vector2 aside;       // how far off its line it is seen, as it leaves an outstretched arm
  float settling = 3;  // by so much it comes back to that in an update

 private:
  bool isInWall() const;  // its middle
};
