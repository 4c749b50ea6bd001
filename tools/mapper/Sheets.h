#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "art/Art.h"
#include "mapper/Masks.h"

using Tile = std::array<Colour, CellSize * CellSize>;

// Rows of the tile sheets that belong together; the second sheet's begin with 60.
struct Block {
  int first = 0, behind = 0;
  bool operator==(const Block&) const = default;
};
constexpr int SheetRows = 60, TilesInRow = 60;
// In the fourth layer the last rows of each sheet stand upright and sort with the player.
constexpr bool isUpright(Block block) { return block.first % SheetRows >= 52; }
// In the fourth layer: water that rises and falls over the ground below it, and its upper shore.
constexpr int TideTile = 194, TideShoreTile = 199;
// In the second: what a canal carries, clean as the tide or full of slime.
constexpr int SlimeTile = 160;
constexpr Block MovingBlock{40, 52}, FeetBlock{58, 59}, AboveFeetBlock{57, 58};

// The different tiles of one level, numbered as they come. It is filled while other levels fill theirs.
class TileSet {
 public:
  struct Entry {
    Block block;
    std::uint64_t hash = 0;
    std::vector<Tile> pictures;  // four of them play in turn
  };
  // The number of the tile, from 1 on.
  std::uint32_t add(Block block, std::vector<Tile> pictures);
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
  // "overworld 540 of 1320, ..."
  std::string use() const;

 private:
  int freePlace(Block block);
  std::uint32_t placeStill(const TileSet::Entry& entry);
  std::uint32_t placeMoving(const TileSet::Entry& entry);
  void draw(const Tile& tile, int id);
  void drawMarkers(const Art& art);
  void drawForTheGame(const Art& art);

  Image images[2];
  std::unordered_map<std::uint64_t, std::uint32_t> known;
  std::map<int, int> next;  // by the first row of a block: the place to look at next
  std::map<int, int> used;
  std::set<int> taken;
  int spare = 2 * SheetRows * TilesInRow;  // where a full block looks next
  std::vector<std::pair<std::vector<Tile>, std::uint32_t>> moving;
};
