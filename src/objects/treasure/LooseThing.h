#pragma once

#include "objects/LevelObject.h"

// What lies about and can be had for the taking: it flies out of something, bounces, and is lost in water and
// pits.
class LooseThing : public LevelObject {
 protected:
  LooseThing(std::string name, Vector3 at, bool hasSheet);

  bool isSinking();  // true: there is nothing else to do in this update
  bool sinkIfOverPit();
  void flyOverGround(float friction, float still);

  bool Stopped = false;  // it has come to rest

 private:
  bool fallinginpit = false;
};
