#include "mapper/painting/Doorways.h"

#include <optional>

namespace {

constexpr int Widest = 3;  // cells; what is wider is a hall that goes on

std::optional<Doorway> doorwayAt(const Mask& walls, int column, int row, Side side) {
  const auto [outX, outY] = Steps[side];
  const bool sideways = outX != 0;
  // So many cells along the wall, and so many into the room.
  auto cell = [&](int along, int in) {
    return std::pair(column + (sideways ? -outX * in : along), row + (sideways ? along : -outY * in));
  };
  auto isWall = [&](int along, int in) {
    auto [x, y] = cell(along, in);
    return !walls.holds(x, y) || walls.at(x, y);
  };
  if (isWall(0, 0) || !isWall(0, -1) || isWall(0, 1)) return {};
  int first = 0, last = 0, length = 0;
  while (!isWall(first - 1, 0)) first--;
  while (!isWall(last + 1, 0)) last++;
  while (!isWall(0, length) && isWall(first - 1, length) && isWall(last + 1, length)) length++;
  const int arch = side == North ? 2 : 1;
  if (last - first >= Widest || length < arch) return {};
  auto [x1, y1] = cell(first, 0);
  auto [x2, y2] = cell(last, arch - 1);
  return Doorway{
      side, std::min(x1, x2), std::min(y1, y2), std::abs(x2 - x1) + 1, std::abs(y2 - y1) + 1, length > arch};
}

}  // namespace

std::vector<Doorway> findDoorways(const LevelText& text, const Mask& walls) {
  std::vector<Doorway> found;
  for (const Thing& thing : text.things) {
    if (thing.kind != "door") continue;
    for (Side side : {North, East, South, West})
      if (auto doorway = doorwayAt(walls, thing.column(), thing.row(), side)) found.push_back(*doorway);
  }
  return found;
}
