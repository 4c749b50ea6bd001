#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <set>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "art/Art.h"
#include "mapper/masks/Masks.h"

using Tile = std::array<Colour, CellSize * CellSize>;

// Rows are counted through both sheets. The first has 60; the second grows beyond that as it is filled.
constexpr int SheetRows = 60, TilesInRow = 60;
// In the fourth layer rows 52 to 59 of each sheet stand upright and sort with the player.
constexpr bool isUpright(int row) { return row < 2 * SheetRows && row % SheetRows >= 52; }
// In the fourth layer: water that rises and falls over the ground below it.
constexpr int TideTile = 199;
// The same where a wall slopes through the upper left corner.
constexpr int SlopedTideTile = 200;
// In the third: a gutter, and what the game makes of it when the pipes of its room are set right.
constexpr int GutterTile = 230, DryGutterTile = GutterTile - 7;
// In the second: what a canal carries, clean water or slime. The game swaps them.
constexpr int CanalTile = 194, SlimeTile = 160;
constexpr struct {
  int clean, slime;  // the first of five places that count as slime
} CanalTiles[] = {{CanalTile, SlimeTile}, {2785, 2741}, {2845, 2801}, {2905, 2861}};

// Lays one picture of a glint over water, if there is anything to see of it.
void addGlint(std::span<Colour> cell, const Art& art, const std::string& name, int top);

// Marks of a tile's number in a map.
constexpr std::uint32_t Across = 1u << 31, Down = 1u << 30, Diagonal = 1u << 29;
constexpr std::uint32_t Turns[] = {0, Across, Down, Across | Down, Across | Diagonal, Down | Diagonal};

// What a tile is for decides in which rows it may lie. The last three are those of the fourth layer.
enum class Role { Still, Moving, Lying, Foot, AboveFoot };

// The different tiles of one level, numbered as they come. It is filled while other levels fill theirs.
class TileSet {
 public:
  struct Entry {
    Role role;
    std::uint64_t hash = 0;
    std::vector<Tile> pictures;  // four of them play in turn
  };
  // The number of the tile, from 1 on.
  std::uint32_t add(Role role, std::vector<Tile> pictures);
  std::vector<Entry> entries;

 private:
  std::unordered_map<std::uint64_t, std::uint32_t> known;
};

// The two sheets that all levels share. An equal square is the same tile, even mirrored or turned.
class Sheets {
 public:
  explicit Sheets(const Art& art);
  // What stands in a map for each of the level's tiles: its place in the sheets and how it is turned. Throws
  // if the sheets are full.
  std::vector<std::uint32_t> place(const TileSet& tiles);
  const Image& sheet(int which) const { return images[which]; }
  // One tile as a map names it.
  Image tile(std::uint32_t place) const;
  // A dot for each tile of both sheets, in the colour of most of it; none if that is see-through.
  Image colours() const;
  // "still 6043 of 17824, ..."
  std::string use() const;

 private:
  int freePlace(Role role);
  std::uint32_t placeStill(const TileSet::Entry& entry);
  std::uint32_t placeMoving(const TileSet::Entry& entry);
  void draw(const Tile& tile, int id);
  void drawMarkers(const Art& art);
  void drawForTheGame(const Art& art);

  Image images[2];
  std::unordered_map<std::uint64_t, std::uint32_t> known;
  std::map<Role, int> latest;  // the place that was given away last
  std::set<int> taken;
  std::vector<std::pair<std::vector<Tile>, std::uint32_t>> moving;
  int strips = 0;  // of the moving rows: taken, or passed over
};
