#pragma once

#include <vector>

#include "mapper/masks/Masks.h"
#include "mapper/text/LevelText.h"

// The cells between the walls right before a door. The wall goes on above them and has an arch there.
struct Doorway {
  Side side = North;  // of the room
  int column = 0, row = 0, columns = 1, rows = 1;
  bool endsWay = false;  // that leads up to it between walls

  bool holds(int x, int y) const { return x >= column && x < column + columns && y >= row && y < row + rows; }
};

std::vector<Doorway> findDoorways(const LevelText& text, const Mask& walls);
