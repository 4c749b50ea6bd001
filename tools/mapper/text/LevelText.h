#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "art/Slips.h"
#include "art/Text.h"
#include "mapper/masks/Masks.h"
#include "mapper/text/Region.h"
#include "mapper/text/Tables.h"

// Something that stands in a level.
struct Thing {
  std::string kind;
  double x = 0, y = 0;
  bool exact = false;  // x and y are a point of the world, not a cell
  std::vector<std::string> words;
  Place place;
  bool meant = false;  // it may stand in a wall, or out of reach

  // The middle of its cell, or the exact point, in pixels.
  double pixelX() const { return exact ? x / 4 : x * 16 + 8; }
  double pixelY() const { return exact ? y / 4 : y * 16 + 8; }
  int column() const { return int(exact ? x / 64 : x); }
  int row() const { return int(exact ? y / 64 : y); }
};

// A point in pixels as a level's text would name it: "12,7.5".
inline std::string cellOf(double x, double y) {
  return shortNumber(x / CellSize - 0.5) + "," + shortNumber(y / CellSize - 0.5);
}

// Columns whose rooms look like those of another region.
struct Wing {
  const Region* region = nullptr;
  double first = 0, last = 0;
};

constexpr std::string_view SideNames[] = {"north", "east", "south", "west"};

// A level as its author wrote it. content/levels/README.md tells how.
class LevelText {
 public:
  LevelText(const std::string& path, const Tables& tables, Slips& slips);

  const Region& regionAt(int column, int row) const {
    for (const Wing& wing : wings)
      if (column >= wing.first && column <= wing.last) return *wing.region;
    return lands.values.empty() ? *region : regions()[lands.near(column / 2, row / 2)];
  }
  int width() const { return cells.width; }
  int height() const { return cells.height; }
  // Where in the text a row of the map is drawn.
  Place rowPlace(int row) const { return {file, rowLines.empty() ? 1 : rowLines[size_t(row)]}; }
  // The cell so far along an edge, and where it is drawn.
  std::pair<int, int> edgeCell(Side edge, int along) const {
    if (edge == North || edge == South) return {along, edge == North ? 0 : height() - 1};
    return {edge == West ? 0 : width() - 1, along};
  }
  Place edgePlace(Side edge, int along) const { return rowPlace(edgeCell(edge, along).second); }

  std::string file, name;
  std::map<Side, Place> ends;  // edges at which the world ends
  const Region* region = nullptr;
  Properties show;
  std::optional<double> dark;
  Plane<char> cells;  // the ground alone, as its signs
  Mask over;          // rock above the player; no size if there is none
  std::vector<Wing> wings;
  Plane<std::uint8_t> lands;  // where several regions meet: that of 2 x 2 cells, by its place in regions()
  std::vector<Thing> things;

 private:
  using Rows = std::vector<std::string>;
  void readHead(const Line& line, const Tables& tables, Slips& slips);
  void beginLike(const std::string& other, const Line& line, const Tables& tables, Slips& slips);
  void readRow(const Line& line, const std::string& part, Rows& rows, Slips& slips);
  void readThing(const Line& line, std::vector<Thing>& list, Slips& slips);
  void placeLetters(const Tables& tables, Slips& slips);
  void fillHoles(std::vector<std::pair<int, int>> holes);
  void checkDepths(Slips& slips) const;
  void checkCliffs(Slips& slips) const;

  std::map<std::string, Rows> drawings;  // map, over and lands
  std::vector<int> rowLines;
  std::map<char, std::vector<Thing>> letters;   // what the letters of this map mean, for it alone
  std::map<char, std::vector<Thing>> borrowed;  // the same of the level whose map it has
  std::vector<Thing> lasting;                   // what stands here at all times
};
