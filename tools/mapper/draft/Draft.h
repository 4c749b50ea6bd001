#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "mapper/map/Footing.h"
#include "mapper/map/Placer.h"
#include "mapper/map/Sheets.h"
#include "mapper/painting/Painter.h"

// Where a level lies in the world: overworld-20x19 has its neighbours at 19x19, 21x19 and so on.
struct WorldPlace {
  int column = 0, row = 0;
  bool outside = false;
};
WorldPlace worldPlace(const std::string& name);

// All levels there are, for those who look beyond their border.
struct World {
  std::set<std::string> names;
  std::set<std::pair<int, int>> places;  // of the outdoor screens
  explicit World(const std::vector<std::string>& names);
  bool goesOn(const WorldPlace& from, Side side) const;
};

// A level on its way from the text to the map.
class Draft {
 public:
  Draft(const std::string& path, const Tables& tables) : text(path, tables, slips) {}

  // Everything but the tiles' places in the sheets. Each draft has a thread of its own.
  void make(const Art& art, const Shapes& shapes, const Tables& tables, const World& world);
  void takePlaces(Sheets& sheets);

  // A slip about where a thing stands, unless its line says `meant`. When all checks are done, the lines that
  // say so for nothing are slips, too.
  void objectTo(const Placed& thing, const std::string& reason);
  void tellStaleMarks();

  Slips slips;
  LevelText text;
  TileMap map;
  std::optional<Footing> footing;
  Mask solid;    // pixels that the ground itself closes
  Mask steep;    // those of the faces of cliffs
  Mask scenery;  // those that the level's own things cover
  std::vector<std::pair<int, int>> canals, gutters, paving, jetties;
  Plane<std::uint32_t> tide;  // the tiles of its cells

 private:
  void findScenery(const Art& art);
  void closeEdges(const World& world);
  void writeCodes(const Mask& solid, const Placer& placer, const Mask& rocks);
  void closeWaters(const Plane<int>& quarters, const Mask& rocks);
  void layKerbs(const Mask& kerb);
  void standPosts(const Painting& painting, const Tables& tables);
  bool isFlooded(int column, int row) const;
  Mask rocksInWater(const Art& art, const Tables& tables) const;
  void cut(const Art& art, const Painting& painting);
  void cutTide(const Art& art, const Painting& painting);
  void cutFoam(const Art& art, const Painting& painting);
  Image coloured(const Art& art, const Painting& painting, const Picture& picture,
                 const Mask& shade = {}) const;
  Mask cellsUnder(std::string_view kind) const;
  void findPaving(const Art& art, const Tables& tables, const Mask& water);

  TileSet tiles;
  std::set<int> excused;  // lines
};
