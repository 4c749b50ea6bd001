#pragma once

#include "projectiles/Projectile.h"

class Enemy;

// The heroine's arrow. It sticks in walls and enemies, quivers and fades, and catches fire at torches.
class Arrow final : public Projectile {
 public:
  Arrow(Vector3 at, Vector3 velocity);

  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void CollisionX() override { stick(Axis::X); }
  void CollisionZ() override { stick(Axis::Z); }
  void EnemyCollision(Rectangle box) override;
  void Die() override;
  bool fliesDuringTalk() const override { return true; }
  bool fliesOverSmallThings() const override { return true; }

 private:
  void fly(GameTime);
  void quiver(GameTime);
  void burn();
  void catchFire(Rectangle box);
  void stick(Axis);
  void stickIn(Enemy&);

  bool hasLeftBow = false;  // in its first update it meets no walls
  Enemy* enemyParent = nullptr;
  Vector2 enemyOffset;
};
