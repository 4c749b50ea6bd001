#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/world/Grid.h"

// A thing as a level's file places it.
struct Placement {
  struct Property {
    std::string_view key, value;
  };
  std::string_view name;
  float x, z;  // in the world
  std::vector<Property> properties;
};

// What the file of a level says. All of it is checked before anything is made of it: the constructor throws a
// std::runtime_error with the reason if a part is missing or any value is not of the form its key asks for.
struct LevelFile {
  explicit LevelFile(std::string bytes);
  LevelFile(const LevelFile&) = delete;

  Grid<Tile> layers[5];
  Grid<int> collision;
  std::vector<Placement> scenery, lights, objects, enemies;

 private:
  std::string text;  // the names and values lie in it
};

// The size of a frame and how many there are, from a sheet's name: "Overworld/flag-14x7x4". False if it tells
// none.
bool readSheetName(std::string_view name, int& width, int& height, int& frames);
