#pragma once

#include "core/things/Enemy.h"
#include "core/world/Level.h"

// What keeps to the water: the shore stops it, also when a blow drives it there. Where the water has left it,
// it moves about on the ground.
class Swimmer : public Enemy {
 public:
  void PositionPlusVelocities(float brake) override {
    const Vector3 from = Position;
    const int wasDry = cornersOn(isDry);
    Enemy::PositionPlusVelocities(brake);
    if (cornersOn(isDry) <= wasDry) return;
    Position = from;
    Velocity = DamageVelocity = {};
    HitSomething();
  }

 protected:
  using Enemy::Enemy;

  static bool isDry(int code) { return !ground::isWater(code); }

  // How many corners of its box lie on such ground.
  template <class Test>
  int cornersOn(Test isSuch) const {
    const Level& level = *Game1::CurrentLevel;
    const Rectangle box = GetRectangle();
    int count = 0;
    for (int x : {box.Left(), box.Right()})
      for (int z : {box.Top(), box.Bottom()})
        if (level.Grid_Collision.has(z / 64, x / 64))
          count += isSuch(level.Grid_Collision.at(z / 64, x / 64));
    return count;
  }
};
