#pragma once

#include <optional>

#include "core/world/Level.h"
#include "state/Game1.h"

// The middle of one of these cells by chance, if it fits. None where hardly any does.
template <class Fits>
std::optional<Vector3> anyCell(Rectangle cells, Fits fits) {
  for (int tries = 0; tries < 200; ++tries) {
    const int column = Game1::Next(cells.X, cells.X + cells.Width);
    const int row = Game1::Next(cells.Y, cells.Y + cells.Height);
    if (fits(Point{column, row})) return Level::middleOf(row, column);
  }
  return {};
}
