#pragma once

#include "core/things/Enemy.h"
#include "core/world/Level.h"

// What keeps to the water: the shore stops it, also when a blow or the hook drives it there. Where the water
// has left it, it moves about on the ground.
class Swimmer : public Enemy {
 public:
  void PositionPlusVelocities(float brake) override {
    keepToWater([&] { Enemy::PositionPlusVelocities(brake); });
  }
  void drag(Vector3 step) override {
    keepToWater([&] { Enemy::drag(step); });
  }

 protected:
  using Enemy::Enemy;

  static bool isDry(int code) { return !ground::isWater(code); }

  template <class Test>
  int cornersOn(Test isSuch) const {
    return Game1::CurrentLevel->cornersOn(GetRectangle(), isSuch);
  }
  // Its arms reach further than its box, and would lie on the planks.
  bool isAtRaft() const {
    constexpr int Arms = 36;
    Rectangle reach = GetRectangle();
    reach = {reach.X - Arms, reach.Y - Arms, reach.Width + 2 * Arms, reach.Height + 2 * Arms};
    bool meets = false;
    Game1::CurrentLevel->objectsNear(reach, [&](const LevelObject& thing) {
      meets |= thing.is("BarrierBridge") && thing.GetRectangle().Intersects(reach);
    });
    return meets;
  }
  // Takes a step back that has led ashore or to a raft.
  template <class Step>
  void keepToWater(Step step) {
    const Vector3 from = Position;
    const int wasDry = cornersOn(isDry);
    const bool wasAtRaft = isAtRaft();
    step();
    if (cornersOn(isDry) <= wasDry && (wasAtRaft || !isAtRaft())) return;
    Position = from;
    Velocity = DamageVelocity = {};
    HitSomething();
  }
};
