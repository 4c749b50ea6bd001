#pragma once

#include "core/things/Enemy.h"

// The guards of the labyrinth stand for a while, march for three seconds, and attack whoever comes near.
class LabGuard : public Enemy {
 protected:
  enum class Animations { Idle, Walk, Attack };
  static constexpr int Walks = 0;  // the row of their sheets

  LabGuard(std::string name, Vector3 at, int stands, int attacks)
      : Enemy(std::move(name), at), stands(stands), attacks(attacks) {}

  virtual void attack() = 0;  // one frame of it
  virtual bool isHisTurn() const { return true; }
  virtual bool hasMarched() const { return SecondTimer > 3000; }

  void act(int ms) {
    if (animation != Animations::Walk) VelocityToZero(0.2f);
    switch (animation) {
      case Animations::Idle:
        if (frameIsOver(ms, 2000)) walk();
        return;
      case Animations::Walk:
        SecondTimer += ms;
        if (frameIsOver(ms, 80)) step();
        return;
      case Animations::Attack:
        if (frameIsOver(ms, 80)) attack();
        return;
    }
  }
  void rest() { start(Animations::Idle, stands); }
  // Once a second, in this and the next column of the sheet.
  void breathe(int column) {
    const int breath[] = {0, column, column + 1, column};
    Frame = breath[Timer / 250 % 4];
  }

  Animations animation = Animations::Idle;

 private:
  void start(Animations what, int row) {
    animation = what;
    Row = row;
    Frame = Timer = SecondTimer = 0;
  }
  void walk() {
    start(Animations::Walk, Walks);
    Velocity = GetNewVelocity(1.5f);
    faceVelocity();
  }
  void step() {
    Frame = (Frame + 1) % 8;
    if (hasMarched()) return rest();
    if (standsStill()) Velocity = GetNewVelocity(1.5f);
    if (GetDistanceToPlayer() >= AttackRadius.X || AttackTimer > 0 || !isHisTurn()) return;
    start(Animations::Attack, attacks);
    facePlayer();
  }

  const int stands, attacks;  // rows
};
