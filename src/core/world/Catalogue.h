#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

// What there is to furnish a level with. The game makes things by name and never looks here.
struct Catalogue {
  static const std::array<std::string_view, 59> objecttypes;  // of enemies
  static const std::array<std::string_view, 24> lighttypes;
  static const std::array<std::string_view, 15> groupnames;  // of scenery
  static std::vector<std::string> animatedtiles(int group);
};
