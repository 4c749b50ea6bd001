#pragma once

#include <string>
#include <vector>

#include "framework/Values.h"

class SpriteBatch;

// A room of a dungeon on that dungeon's picture.
struct MapSection {
  std::string Name;
  Point Start, Size;
};

// The picture of the land or of a dungeon that the pause screen shows.
class Map {
 public:
  Map() { AssignMap(0); }
  void AssignMap(int number);
  void Draw(SpriteBatch&);
  Vector2 whereSheIs() const;  // on the picture of the land

  int Map_CurrentNum = 0;  // 0 the land, 1 revaze, 2 temple, 3 mansion, 4 castle
  int OW_StartX = 15, OW_StartY = 16, OW_Width = 11, OW_Height = 7;
  Point Map_DrawCenter{290, 460}, Map_Size{582, 920};
  float Map_Scale = 3;
  std::vector<MapSection> Map_Sections;

 private:
  void drawLand(SpriteBatch&) const;
  void drawDungeon(SpriteBatch&) const;
  Point cornerOf(int column, int row) const;  // of a screen of the land
};
