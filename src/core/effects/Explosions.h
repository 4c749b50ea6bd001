#pragma once

#include "core/effects/Particle.h"

class LevelObject;

// The blast of something that explodes: light, sparks and fires at once, harm with its second picture.
class Blast : public Particle {
 public:
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 protected:
  struct Force {
    Point area;  // in which it harms
    int wave;    // how far it spreads over the ground
    int fires, spread;
    float shake, decay, flash;
  };
  Blast(Vector3 at, const Force&);

  virtual void harm(Rectangle area) = 0;
  void harmEnemies(Rectangle area, int damage);
  void harmPlayer(int damage);

 private:
  void smoke() const;

  Point area;
};

// A bomb. The heroine's upgrade makes it larger; one that an enemy has thrown spares enemies.
class BombExplode final : public Blast {
 public:
  BombExplode(Vector3 at, bool enemyBomb);
  bool livesOffScreen() const override { return true; }

 private:
  void harm(Rectangle area) override;
  void strike(LevelObject&);

  bool enemyBomb;
  bool hitStone = false;  // a singing stone has sounded
};

// A barrel that has been broken.
class BombExplode_Double final : public Blast {
 public:
  explicit BombExplode_Double(Vector3 at);

 private:
  void harm(Rectangle area) override;
};
