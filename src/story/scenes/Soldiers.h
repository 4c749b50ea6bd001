#pragma once

#include "framework/Values.h"

// The minotaurs' soldiers in a scene. They go on moving while somebody speaks, and hop when they are bored.
class Soldiers {
 public:
  void fidget(GameTime);

 private:
  int hopTimer = 0;  // ms to the next hop
};
