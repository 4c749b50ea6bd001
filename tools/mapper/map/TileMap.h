#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "mapper/masks/Plane.h"
#include "mapper/text/Tables.h"

// A thing as the game reads it, in pixels.
struct Placed {
  std::string name;
  double x = 0, y = 0;
  Properties properties;
  Place place{};       // the line that put it there
  bool meant = false;  // that line knows that it stands oddly
  bool grows = false;  // a plant or a stone, at home in a wood
};

// A finished level.
struct TileMap {
  std::string name;
  Plane<std::uint32_t> layers[5];  // the lowest first; a tile's number and how it is turned
  Plane<int> codes;                // what the ground does
  std::vector<Placed> scenery, lights, objects, enemies;

  std::string xml() const;
};
