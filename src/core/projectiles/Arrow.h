#pragma once

#include "core/projectiles/Projectile.h"

class Enemy;

// What the heroine shoots straight ahead: it stops in walls and in whom it hits.
class StraightShot : public Projectile {
 public:
  void CollisionX() override { stick(Axis::X); }
  void CollisionZ() override { stick(Axis::Z); }
  void EnemyCollision(Rectangle box) override;
  bool fliesOverSmallThings() const override { return true; }

 protected:
  void fly();  // a step
  void burn(int around) const;
  virtual void stickIn(Enemy&);

 private:
  void stick(Axis);

  bool hasLeft = false;  // in its first update it meets no walls
};

// The heroine's arrow. It quivers and fades where it sticks, and catches fire at torches.
class Arrow final : public StraightShot {
 public:
  Arrow(Vector3 at, Vector3 velocity);

  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void Die() override;
  bool fliesDuringTalk() const override { return true; }

 private:
  void stickIn(Enemy&) override;
  void quiver(GameTime);
  void shakeTargets();
  void meetPracticeTargets();
  void stickIn(Rectangle target, float front, float rings);
  void catchFire(Rectangle box);

  Enemy* enemyParent = nullptr;
  Vector2 enemyOffset;
};
