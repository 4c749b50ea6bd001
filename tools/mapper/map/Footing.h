#pragma once

#include <optional>
#include <set>
#include <vector>

#include "mapper/map/TileMap.h"
#include "mapper/masks/Masks.h"

// In pixels; right and bottom lie outside.
struct Box {
  int left = 0, top = 0, right = 0, bottom = 0;

  Box grown(int across, int down) const { return {left - across, top - down, right + across, bottom + down}; }
  bool holds(int x, int y) const { return x >= left && x < right && y >= top && y < bottom; }
  int middleX() const { return (left + right) / 2; }
  int middleY() const { return (top + bottom) / 2; }
};

// The box that the game gives an object.
Box boxOf(const Placed& object);
// What stops her of a piece of scenery; empty if nothing does.
Box boxOf(const Placed& scenery, const Tables& tables);
// The chest that some treasures are, where it stands once she has dug it up.
std::optional<Placed> buriedChest(const Placed& object);
// A property that is a number.
int numberOf(const Placed& thing, const std::string& key, int otherwise = 0);
// Whether the ground stops her at this pixel.
bool isWall(const Plane<int>& codes, int x, int y);

// Where the middle of the heroine's feet can be in a level, cut into parts that she can't walk between. Once
// its puzzles are solved, gates are open, and what it has of bridges, platforms and rails is ground.
class Footing {
 public:
  enum Puzzles : bool { Unsolved, Solved };
  enum Ground : std::uint8_t { Dry, Water, Rocks, Pit, Blocked };  // Rocks: until a bomb clears them
  static constexpr int Grain = 2;                     // pixels from one place that is looked at to the next
  static constexpr int HalfWidth = 6, HalfDepth = 4;  // of her box
  static constexpr int None = -1;

  Footing(const TileMap& map, const Tables& tables, Puzzles puzzles = Solved);

  Ground groundAt(int x, int y) const;
  int partAt(int x, int y) const;  // None in walls, over pits and outside
  std::set<int> partsIn(Box places) const;
  bool isTrestle(int x, int y) const;  // rails over a pit: they bear her in a cart alone
  bool stopsHook(int x, int y) const;

  const int width, height;
  std::vector<Ground> parts;                 // what each is made of
  std::set<std::pair<int, int>> neighbours;  // parts that touch, both ways round

 private:
  void layCrossings(const TileMap& map);
  void lay(Box box);
  void cover(Box box, Ground with);
  void findParts();

  Plane<int> codes;
  std::vector<Box> fixtures;
  Plane<Ground> ground;
  Plane<int> labels;
};
