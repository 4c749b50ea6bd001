#pragma once

#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "art/Slips.h"

using Properties = std::vector<std::pair<std::string, std::string>>;
// Gives a property a value; a new one comes last.
void set(Properties& properties, const std::string& key, const std::string& value);
const std::string* find(const Properties& properties, const std::string& key);

// What a name in the list of things stands for.
struct Kind {
  std::string group;                             // scenery, light, object or enemy
  std::vector<std::string> names;                // a sheet or a class; of several, the place chooses
  std::vector<std::string> words;                // the properties that values without a key give, in order
  std::map<std::string, std::string> shortKeys;  // "to" for "nextLevelName"
  Properties fixed;
  int jitter = 0;  // how far a plant may stand off the middle of its cell, in pixels
  int hang = -1;   // of things for the wall: how far above the floor they end, in pixels
};

// One piece of a building, placed from the middle of its threshold.
struct BuildingPart {
  enum { Sheet, Solid, Free, Object } what = Sheet;
  std::string name;  // of the sheet, or the kind of the object
  int x = 0, y = 0, right = 0, bottom = 0;
  Properties properties;
};

// What a sheet of scenery does in the world.
struct Preset {
  bool told = false;  // in presets.txt
  bool solid = false;
  int boxX = 0, boxY = 0, boxWidth = 0, boxHeight = 0;
  int pivotX = 0, pivotY = 0;
  double depth = 0;
  int shadow = 0;      // the width of the shadow to lay under it
  bool paved = false;  // nobody digs through it
  bool airy = false;   // she walks behind it, however wide it is
};

// Width, height and number of frames, told by the end of a sheet's name: "Overworld/flag-14x7x4".
struct SheetSize {
  int width = 0, height = 0, frames = 0;
};
bool readSheetSize(const std::string& sheet, SheetSize& size);

// What all levels share: the texts beside them.
struct Tables {
  Tables(const std::string& folder, Slips& slips);

  // The region's own kind of that name, or the general one; also any name that the game itself knows.
  const Kind* kind(const std::string& name, const std::string& region) const;
  Preset preset(const std::string& sheet) const;
  bool allowed(const Kind& kind, const std::string& name, const std::string& key) const;

  std::map<char, std::vector<std::string>> legend;
  std::map<std::string, std::vector<BuildingPart>> buildings;

 private:
  void readKinds(const std::string& path, Slips& slips);
  bool readPart(std::vector<std::string> words, BuildingPart& part);
  void readPresets(const std::string& path, Slips& slips);

  std::map<std::pair<std::string, std::string>, Kind> kinds;  // by name and region
  std::map<std::string, Preset> presets;
  std::map<std::string, std::set<std::string>> keys;  // by group or class; a digit is written as #
};
