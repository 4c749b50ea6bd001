#pragma once

#include <string>

#include "framework/Values.h"

// A lasting change of something placed in a level: a chest stays open, a boss stays beaten.
struct PermaListItem {
  std::string LevelName;  // the level's file
  std::string Name;       // what it is, or the number of a mine cart
  Vector3 Position;
  int State = 0;
};
