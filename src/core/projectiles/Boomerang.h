#pragma once

#include "core/projectiles/Projectile.h"

class Enemy;
enum class WeaponTypes;

// The heroine's weapons that come back to her hand. They fly over walls, and bring what lies about.
class ReturningWeapon : public Projectile {
 public:
  bool fliesDuringTalk() const override { return true; }

 protected:
  ReturningWeapon(Vector3 at);

  void spin(GameTime, int frameTime);
  bool isBack() const;  // in her reach
  void beCaught();
  void sweep(WeaponTypes);
  void draw(SpriteBatch&, Rectangle cell, Vector2 origin, float rotation, float shadowDepth);

 private:
  Tweener whoosh;
  bool inHand = true;  // seen there until her arm swings forward
};

// Thrown straight ahead, it slows down and turns back.
class Boomerang final : public ReturningWeapon {
 public:
  Boomerang(Vector3 at, Vector3 velocity, int direction);

  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  bool diesOutside(bool) const override { return false; }

 private:
  void flyOut();
  void flyBack();
  void hitEnemies();

  int canGrab = 20;  // updates until she can catch it
  bool turned = false;
};

// It flies at one enemy, then at the next, and home.
class Tomahawk final : public ReturningWeapon {
 public:
  Tomahawk(Vector3 at, Enemy& target);

  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  bool diesOutside(bool duringTalk) const override { return !duringTalk; }

 private:
  enum class Stages { First, Seeks, Next, Home };

  void steer();
  void hitEnemies();

  Stages stage = Stages::First;
  int lifeLoop = 0;  // hits so far
  Enemy* target;
};
