/*
 * Measures how far scenery covers what stands behind it, by comparing feet and then counting
 * opaque pixels. hiddenAt and hiddenIn give a percentage for a body, and seatOf looks for a thing
 * that hides a small plant's foot but not the plant. isBefore comes first in both, to spare
 * drawing pictures that can't matter.
 */
#include "mapper/checks/Sight.h"

#include <algorithm>

namespace {

constexpr int Opaque = 200;

// The row in which a piece of scenery stands.
int footOf(const Placed& thing, const Tables& tables) {
  constexpr int Units = 4;  // a pixel
  // The object's own centerY goes before the preset's pivot. At y 40 with pivot 30 and addzdepth 8
  // the foot is at 72.
  return int(thing.y) + numberOf(thing, "centerY", tables.preset(thing.name).pivotY) +
         numberOf(thing, "addzdepth") / Units;
}

// Whether it reaches into this box, and stands before this row.
bool isBefore(Box body, int y, const Placed& thing, const Tables& tables) {
  SheetSize size;
  readSheetSize(thing.name, size);
  const int left = int(thing.x), top = int(thing.y);
  return left < body.right && top < body.bottom && left + size.width > body.left &&
         top + size.height > body.top && footOf(thing, tables) > y;
}

bool hasTrunk(const Placed& tree, const Tables& tables) {
  SheetSize size;
  readSheetSize(tree.name, size);
  const Preset preset = tables.preset(tree.name);
  // The box may take up a third of the sheet at most: 16 of 48 pixels is a trunk, 17 is not.
  return preset.solid && preset.boxWidth * 3 <= size.width;
}

}  // namespace

int hiddenAt(int x, int y, const TileMap& map, const Art& art, const Tables& tables) {
  return hiddenIn({x - 5, y - 18, x + 5, y - 2}, y, map, art, tables);
}

int hiddenIn(Box body, int y, const TileMap& map, const Art& art, const Tables& tables) {
  // One mask for all scenery, so a pixel covered twice counts once. The body must not be empty, as
  // its size divides the result.
  Mask hidden(body.right - body.left, body.bottom - body.top);
  for (const Placed& thing : map.scenery) {
    if (!isBefore(body, y, thing, tables)) continue;
    const int left = int(thing.x), top = int(thing.y);
    const Image first = art.palette.colour(art.drawing(thing.name).picture);
    for (int row = 0; row < hidden.height; row++)
      for (int column = 0; column < hidden.width; column++)
        hidden.at(column, row) |= first.colour(body.left + column - left, body.top + row - top).a > Opaque;
  }
  return int(100 * std::ranges::count(hidden.values, true) / std::ssize(hidden.values));
}

const Placed* seatOf(const Placed& plant, const TileMap& map, const Art& art, const Tables& tables) {
  constexpr int Small = 36, Depth = 5;  // pixels: of a plant, and of its foot
  SheetSize size;
  readSheetSize(plant.name, size);
  if (size.height > Small || tables.preset(plant.name).pivotY <= 0) return nullptr;  // or it lies flat
  const int left = int(plant.x), top = int(plant.y);
  const Box body{left, top, left + size.width, top + size.height};
  for (const Placed& thing : map.scenery) {
    // A plant never finds itself here, since its foot is not lower than its own.
    if (!isBefore(body, footOf(plant, tables), thing, tables) || (thing.grows && !hasTrunk(thing, tables)))
      continue;
    const Picture picture = art.drawing(plant.name).picture;
    const Image first = art.palette.colour(art.drawing(thing.name).picture);
    // In percent, from this row of the plant on.
    auto hides = [&](int from) {
      int drawn = 0, hidden = 0;
      for (int y = from; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++) {
          if (picture.ink(x, y) == Empty) continue;
          drawn++;
          hidden += first.colour(left + x - int(thing.x), top + y - int(thing.y)).a > Opaque;
        }
      }
      return 100 * hidden / std::max(1, drawn);
    };
    // The last five rows must be mostly covered while over half of the whole plant shows.
    if (hides(picture.height - Depth) > 60 && hides(0) < 50) return &thing;
  }
  return nullptr;
}
