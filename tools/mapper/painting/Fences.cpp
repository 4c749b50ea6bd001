#include <algorithm>
#include <array>
#include <utility>

#include "mapper/painting/Painter.h"

// Fences and hedges are drawn as letters and join by themselves.
void Painter::paintStanding() {
  if (!any(fences) && !any(hedges)) return;
  out.standing = Picture(width + CellSize, height + CellSize);
  Picture steepRails(out.standing.width, out.standing.height), tufts = steepRails;
  paintFences(steepRails, tufts);
  for (int y = 0; y < text.height(); y++) {
    for (int x = 0; x < text.width(); x++)
      if (hedges.at(x, y)) paintHedge(x, y);
  }
  out.feet = fences | hedges;
  steepRails.draw(out.standing.outlined(), 0, 0);
  steepRails.draw(tufts, 0, 0);
  out.standing = steepRails.part(0, 0, width, height);
}

// A fence has posts where it ends, forks or turns, and between those about every second cell, evenly. Where
// it steps aside the rails cut across, so that a fence along a winding bank winds with it. Rails that run up
// the screen are boards seen from above, thin and without an outline, and their shadow shows how high they
// hang: as thick as the others they would look like a pipe. They lie behind all else, and before it the grass
// at the feet of the posts.
void Painter::paintFences(Picture& steepRails, Picture& tufts) {
  using Cell = std::pair<int, int>;
  // One that runs into the level's border goes on there, so that nobody slips round its end.
  auto mirrored = [](int i, int size) { return i < 0 ? -i : i < size ? i : 2 * size - 2 - i; };
  auto joined = [&](Cell cell) {
    std::vector<Cell> found;
    for (auto [x, y] : {std::pair(-1, 0), {1, 0}, {0, -1}, {0, 1}}) {
      x += cell.first, y += cell.second;
      if (fences.at(mirrored(x, fences.width), mirrored(y, fences.height))) found.emplace_back(x, y);
    }
    return found;
  };
  auto turns = [&](Cell cell) {
    const auto ends = joined(cell);
    return ends.size() == 2 && ends[0].first != ends[1].first && ends[0].second != ends[1].second;
  };
  auto steps = [&](Cell cell) { return turns(cell) && std::ranges::any_of(joined(cell), turns); };
  auto breaks = [&](Cell cell) {
    return !fences.holds(cell.first, cell.second) || joined(cell).size() != 2 ||
           (turns(cell) && !steps(cell));
  };
  auto foot = [&](Cell cell) {
    int x = cell.first * CellSize + 8, y = cell.second * CellSize + 14;
    if (steps(cell))
      for (auto [toX, toY] : joined(cell)) x += (toX - cell.first) * 4, y += (toY - cell.second) * 4;
    return std::pair(x, y);
  };
  const Picture across = piece("f.rail"), upper = piece("f.side.upper"), lower = piece("f.side.lower");
  auto shade = [&](int x, int y) {
    if (out.woodShade.holds(x, y)) out.woodShade.at(x, y) = 1;
  };
  auto layRails = [&](std::pair<int, int> from, std::pair<int, int> to) {
    const int wide = to.first - from.first, high = to.second - from.second;
    const int length = std::max(std::abs(wide), std::abs(high));
    const bool steep = std::abs(wide) < std::abs(high);
    auto lay = [&](Picture& into, const Picture& rail, int above, std::initializer_list<int> shadow) {
      for (int i = 0; i <= length; i++) {
        const int x = from.first + wide * i / length, y = from.second + high * i / length;
        into.draw(rail, x - rail.width / 2, y - above);
        for (int right : shadow) shade(x + right, y + 1);
      }
    };
    if (!steep) return lay(out.standing, across, 10, {3, 4});
    lay(steepRails, lower, 5, {4, 5});
    lay(steepRails, upper, 10, {8, 9});
    for (auto [x, y] : {from, to})
      for (int right = 3; right < 10; right++) shade(x + right, y), shade(x + right, y + 1);
  };

  std::vector<std::pair<int, int>> feet;
  Mask laid(fences.width, fences.height);
  auto layRun = [&](Cell first, Cell second) {
    std::vector<Cell> run = {first, second};
    while (run.back() != first && !breaks(run.back())) {
      if (std::exchange(laid.at(run.back().first, run.back().second), 1)) return;
      const auto ends = joined(run.back());
      run.push_back(ends[ends[0] == run[run.size() - 2]]);
    }
    const int length = run.size() - 1, gaps = (length + 1) / 2;
    auto last = foot(first);
    for (int i = 1; i <= gaps; i++) {
      const int cell = i * length / gaps, part = i * length % gaps;
      const auto from = foot(run[cell]), to = foot(run[std::min(cell + 1, length)]);
      std::pair post(from.first + (to.first - from.first) * part / gaps,
                     from.second + (to.second - from.second) * part / gaps);
      // In a straight column they would look like the joints of a pole.
      if (i < gaps && from.first == to.first) post.first += std::array{2, -2, 1, -1}[i % 4];
      layRails(std::min(last, post), std::max(last, post));
      feet.push_back(last = post);
    }
  };

  for (int y = 0; y < fences.height; y++) {
    for (int x = 0; x < fences.width; x++) {
      if (!fences.at(x, y)) continue;
      const Cell here(x, y);
      const auto ends = joined(here);
      auto has = [&](int right, int down) { return std::ranges::count(ends, Cell(x + right, y + down)) > 0; };
      auto block = [&](int left, int top, int right, int bottom) {
        for (int b = top; b < bottom; b++)
          for (int a = left; a < right; a++) out.solid.at(x * CellSize + a, y * CellSize + b) = 1;
      };
      block(has(-1, 0) ? 0 : 4, 6, has(1, 0) ? 16 : 12, 14);
      if (has(0, -1)) block(3, 0, 13, 8);
      if (has(0, 1)) block(3, 8, 13, 16);

      if (breaks(here)) feet.push_back(foot(here));
      for (Cell next : ends) {
        if (breaks(here))
          layRun(here, next);
        else if (!fences.holds(next.first, next.second))
          layRun(next, here);
      }
    }
  }
  // What is left are rings without a corner.
  for (int y = 0; y < fences.height; y++) {
    for (int x = 0; x < fences.width; x++)
      if (fences.at(x, y) && !breaks({x, y}) && !laid.at(x, y)) layRun({x, y}, joined({x, y})[0]);
  }
  for (auto [x, y] : feet) put(out.standing, "f.post", x, y), put(tufts, "f.tuft", x, y);
}

void Painter::paintHedge(int column, int row) {
  auto has = [&](int x, int y) { return hedges.holds(x, y) && hedges.at(x, y); };
  int x = column * CellSize, y = row * CellSize;
  int left = has(column - 1, row) ? 0 : 2, right = has(column + 1, row) ? 16 : 14;
  const bool stands = !has(column, row + 1);
  Ink core = ink("green:1");
  for (int b = 0; b < CellSize; b++) {
    for (int a = 0; a < CellSize; a++) {
      out.solid.at(x + a, y + b) = 1;
      if (b < (stands ? 12 : 14) && a >= left && a < right) out.standing.at(x + a, y + b) = core;
    }
  }
  if (stands) put(out.standing, column % 2 ? "h.foot.1" : "h.foot.2", x + 8, y + 10);
  // No leaf gets into the cell in an inner corner: it is drawn with the row below, over whoever stands there.
  const auto isCorner = [&](int side) { return !has(column + side, row) && has(column + side, row + 1); };
  int leaf = 0;
  for (auto [a, b] : {std::pair(4, 9), {12, 10}, {8, 5}, {left ? 4 : 1, left ? 3 : 4}, {12, 1}, {5, -1}}) {
    if (a > 8 && isCorner(1)) a -= 3;
    if (a < 8 && isCorner(-1)) a += 3;
    put(out.standing, leaf % 2 ? "h.leaf.2" : "h.leaf.1", x + a, y + b, leaf < 2);
    leaf++;
  }
}
