#pragma once

#include <map>
#include <optional>
#include <set>
#include <vector>

#include "art/Art.h"
#include "mapper/map/TileMap.h"
#include "mapper/text/LevelText.h"

bool isFlat(const std::string& name);  // placed by its upper left corner, not its middle
Placed solidBox(int left, int top, int right, int bottom);

// Turns the things of a level's text into what the game makes of them.
class Placer {
 public:
  Placer(const LevelText& text, const Art& art, const Tables& tables, Slips& slips, TileMap& into);
  void placeAll();
  // Buildings have walls of their own, and thresholds that stay free.
  void changeSolid(Mask& pixels) const;
  void writeCodes(Plane<int>& codes) const;
  // Doors look towards the free floor; to be called when all codes are written.
  void turnDoors(const Plane<int>& codes);
  std::vector<std::pair<int, int>> gutters;  // cells that the game drains
  std::vector<std::pair<int, int>> canals;   // cells whose water it can foul

 private:
  struct Area {
    int left, top, right, bottom;
    bool solid;
  };
  struct Code {
    int column, row, code;
  };
  void place(const Thing& thing);
  void sign(const Thing& thing);
  void drawRails();
  void endTrack(int column, int row, char from);
  void placeBuilding(const Thing& thing, const std::vector<BuildingPart>& parts);
  void add(const Thing& thing, const Kind& kind, Properties fixed = {});
  bool readProperties(const Thing& thing, const Kind& kind, const std::string& name, Properties& into);
  std::optional<int> footOfWall(int column, int row) const;
  void closeBehind(const Picture& drawn, int x, int y, Area behind);
  void closeBehind(const std::string& sheet, const Preset& preset, int x, int y);
  void closeBehind(const BuildingPart& walls, const std::vector<BuildingPart>& parts, int middle, int foot);
  void addScenery(const std::string& sheet, int x, int y, Properties properties);
  void addDoor(const Thing& thing, Properties& properties);
  void addGate(const Thing& thing, Properties& properties);
  Placed* gateAt(int column, int row);

  const LevelText& text;
  const Art& art;
  const Tables& tables;
  Slips& slips;
  TileMap& map;
  std::vector<Area> areas;
  std::vector<Code> marks;
  std::vector<std::pair<int, int>> doorCells;  // in the order of the doors
  std::map<std::pair<int, int>, Place> rails;  // by column and row
};
