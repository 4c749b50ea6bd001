#pragma once

#include <algorithm>
#include <array>
#include <functional>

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
  virtual Rectangle span() const { return GetRectangle(); }  // with its arms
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
  // How much of itself and of its span lies ashore, and whether it is at a raft.
  std::array<int, 3> trespasses() const {
    return {cornersOn(isDry), Game1::CurrentLevel->cornersOn(span(), isDry), isAtRaft()};
  }
  // Takes a step back that has led ashore or to a raft.
  template <class Step>
  void keepToWater(Step step) {
    const Vector3 from = Position;
    const auto before = trespasses();
    step();
    if (std::ranges::equal(trespasses(), before, std::less_equal())) return;
    Position = from;
    Velocity = DamageVelocity = {};
    HitSomething();
  }
  // Over whatever lies between.
  void fleeTo(Vector2 refuge, float speed) {
    const Vector2 way = lying(Position).DirectionTo(refuge) * speed * Game1::TimeDelta;
    Position += Vector3{way.X, 0, way.Y};
  }
};
