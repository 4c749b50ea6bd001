#pragma once

#include "core/things/Enemy.h"
#include "state/Motion.h"

// The plainer sort, of which no level has any yet. Slow motion does not hold them back, they are never dazed,
// and they die as soon as their health is gone.
class SimpleEnemy : public Enemy {
 protected:
  using Enemy::Enemy;

  static void brake(Vector3& speed, float by) {
    damp(speed.X, by, 0.5f);
    damp(speed.Z, by, 0.5f);
  }

  // A step, and what is left of a blow.
  void move(Vector3 step, float pace = 1) {
    brake(DamageVelocity, 0.25f * pace);
    Position.X += (step.X + DamageVelocity.X) * pace;
    CollisionX();
    Position.Z += (step.Z + DamageVelocity.Z) * pace;
    CollisionZ();
  }

  // True on the ground.
  bool sink(float fastest, float pace = 1) {
    if (Velocity.Y > -fastest) Velocity.Y -= 0.5f * pace;
    Position.Y += Velocity.Y * pace;
    if (Position.Y >= 0) return false;
    Position.Y = Velocity.Y = 0;
    return true;
  }

  void blinkOrDie(GameTime time) {
    blink(time.ms);
    if (Health < 1) Die();
  }
};
