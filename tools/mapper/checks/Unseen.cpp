/*
 * Reports places that stop the heroine though nothing shows why. It gathers what a player can see
 * into one mask, then steps over the footing for blocked points beside dry ones with an empty
 * stretch of that mask round them. The draft's footing must be made before, and findings go to its
 * slips.
 */
#include "mapper/checks/Unseen.h"

#include <algorithm>

namespace {

void mark(Mask& seen, Box box) {
  for (int y = std::max(0, box.top); y < std::min(seen.height, box.bottom); y++)
    for (int x = std::max(0, box.left); x < std::min(seen.width, box.right); x++) seen.at(x, y) = 1;
}

// Walls, water, all that is drawn, and what only a scene shows.
Mask hintsIn(const Draft& draft) {
  Mask seen = draft.solid | draft.scenery;
  for (int row = 0; row < draft.text.height(); row++)
    for (int column = 0; column < draft.text.width(); column++)
      if (std::string_view("~-_`").find(draft.text.cells.at(column, row)) != std::string_view::npos)
        mark(seen, {column * CellSize, row * CellSize, (column + 1) * CellSize, (row + 1) * CellSize});
  for (const Placed& thing : draft.map.objects) mark(seen, boxOf(thing));
  return seen;
}

}  // namespace

void checkUnseen(Draft& draft) {
  constexpr int Height = 24, Air = 6;  // hers, and what may lie between her and a thing, in pixels
  const Footing& footing = *draft.footing;
  const Mask seen = hintsIn(draft);
  const auto isBare = [&](int middle, int foot) {
    for (int y = foot - Height; y < foot + Footing::HalfDepth + Air; y++)
      for (int x = middle - Footing::HalfWidth - Air; x < middle + Footing::HalfWidth + Air; x++)
        if (seen.near(x, y)) return false;
    return true;
  };
  std::set<std::pair<int, int>> told;  // cells
  for (int y = 0; y < footing.height; y += Footing::Grain) {
    for (int x = 0; x < footing.width; x += Footing::Grain) {
      const auto isFree = [&](auto step) {
        return footing.groundAt(x + step.first * Footing::Grain, y + step.second * Footing::Grain) ==
               Footing::Dry;
      };
      // Only the rim of blocked ground counts, where a dry point lies one Grain away; the costly
      // search of the mask comes last.
      if (footing.groundAt(x, y) != Footing::Blocked || !std::ranges::any_of(Steps, isFree) || !isBare(x, y))
        continue;
      const int column = x / CellSize, row = y / CellSize;
      const auto isBeside = [&](auto cell) {
        return std::abs(cell.first - column) <= 1 && std::abs(cell.second - row) <= 1;
      };
      if (std::ranges::none_of(told, isBeside))
        draft.slips.add(draft.text.rowPlace(row), "nothing is seen of what stops her at " + cellOf(x, y));
      // Cells are remembered even when nothing was said, so a whole row is told once: after column
      // 3, 4 is silent but noted, and so 5 is silent too.
      told.emplace(column, row);
    }
  }
}
