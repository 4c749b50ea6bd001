#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "art/Picture.h"
#include "art/Png.h"
#include "art/Slips.h"

// The materials: ramps of six colours, which a region may replace.
class Palette {
 public:
  // The number of a material, which may get its colours later; where it was first named is kept for that.
  int material(const std::string& name, const Place& place);
  // -1 if nobody named it.
  int find(std::string_view name) const;
  bool coloured(int material) const { return material < int(standard.size()) && standard[material].set; }
  // "rrggbb" or "rrggbbaa", from the outline to the highlight. An empty region holds everywhere.
  void colours(const std::string& region, const std::string& name, const std::vector<std::string>& six,
               const Place& place, Slips& slips);
  // Complains about materials that never got colours.
  void check(Slips& slips) const;

  bool hasRegion(const std::string& region) const { return regions.contains(region); }
  // "grass:3"; Empty if there is no such material or shade.
  Ink ink(std::string_view text) const;
  Image colour(const Picture& picture, const std::string& region = "") const;

 private:
  struct Ramp {
    bool set = false;
    std::array<Colour, 6> shades;
  };
  std::map<std::string, int, std::less<>> numbers;
  std::vector<Place> places;
  std::vector<std::string> names;
  std::vector<Ramp> standard;
  std::map<std::string, std::map<int, Ramp>> regions;
};
