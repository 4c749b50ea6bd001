#pragma once

#include "core/projectiles/Projectile.h"
#include "framework/Action.h"

// Unseen. Armed for a moment, it pushes her away, or tells its maker that she has held her shield against it.
// Nobody makes one yet.
class BlankBox final : public Projectile {
 public:
  BlankBox(Vector3 at, int size, Action blocked);

  void turnOn();
  void Update(GameTime) override;

 private:
  void turnOff() { damageOn = false; }

  Action onComplete;
  bool damageOn = false, wasHit = false;
};
