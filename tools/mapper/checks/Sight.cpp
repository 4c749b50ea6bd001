#include "mapper/checks/Sight.h"

#include <algorithm>

int hiddenAt(int x, int y, const TileMap& map, const Art& art, const Tables& tables) {
  return hiddenIn({x - 5, y - 18, x + 5, y - 2}, y, map, art, tables);
}

int hiddenIn(Box body, int y, const TileMap& map, const Art& art, const Tables& tables) {
  constexpr int Opaque = 200, Units = 4;  // a pixel
  Mask hidden(body.right - body.left, body.bottom - body.top);
  for (const Placed& thing : map.scenery) {
    SheetSize size;
    readSheetSize(thing.name, size);
    const int left = int(thing.x), top = int(thing.y);
    const int foot = top + tables.preset(thing.name).pivotY + numberOf(thing, "addzdepth") / Units;
    if (foot <= y || left >= body.right || top >= body.bottom || left + size.width <= body.left ||
        top + size.height <= body.top)
      continue;
    const Image first = art.palette.colour(art.drawing(thing.name).picture);
    for (int row = 0; row < hidden.height; row++)
      for (int column = 0; column < hidden.width; column++)
        hidden.at(column, row) |= first.colour(body.left + column - left, body.top + row - top).a > Opaque;
  }
  return int(100 * std::ranges::count(hidden.values, true) / std::ssize(hidden.values));
}
