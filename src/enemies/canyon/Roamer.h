#pragma once

#include "core/things/Enemy.h"
#include "state/Game1.h"

// Most who live in the canyon: they rest, walk about, and attack whoever comes near.
class CanyonRoamer : public Enemy {
 protected:
  using Enemy::Enemy;

  enum class Animations { Idle, Walk, Attack };

  void rest() {
    animation = Animations::Idle;
    Row = Frame = Timer = SecondTimer = 0;
  }
  void walk(int firstFrame, float speed = 2, int below = 3000) {
    animation = Animations::Walk;
    Row = 0;
    Frame = firstFrame;
    Velocity = GetNewVelocity(speed);
    SecondTimer = Game1::Next(1500, below);
  }

  Animations animation = Animations::Idle;
};
