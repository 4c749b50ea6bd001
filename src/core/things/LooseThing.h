#pragma once

#include "core/things/LevelObject.h"

// What lies about and can be had for the taking: it flies out of something, bounces, and is lost in water and
// pits.
class LooseThing : public LevelObject {
 public:
  // A weapon that comes back to her sweeps over it. The boomerang brings her everything, the others only what
  // she can use at once.
  virtual void sweptUp(WeaponTypes) = 0;

  void CollisionX() override { leaveWalls(); }
  void CollisionZ() override { leaveWalls(); }

  bool Stopped = false;   // it has come to rest
  Vector2 grappleOffset;  // from the hook that has caught it

 protected:
  LooseThing(std::string name, Vector3 at, bool hasSheet);

  bool isSinking();  // true: there is nothing else to do in this update
  bool sinkIfOverPit(bool ripples);
  void flyOverGround(float friction, bool meetsWalls);
  void leaveWalls();  // by the nearest edge: it may have been in them before it flew
  bool isHooked() const { return grappleOffset != Vector2{}; }
  // True while the hook brings it. Once that is home, it lies at her feet.
  bool followHook();

 private:
  bool fallinginpit = false;
};
