#include "mapper/painting/Painter.h"

// Fences and hedges are drawn as letters and join by themselves.
void Painter::paintStanding() {
  if (!any(fences) && !any(hedges) && posts.empty()) return;
  out.standing = Picture(width + CellSize, height + CellSize);
  for (int y = 0; y < text.height(); y++) {
    for (int x = 0; x < text.width(); x++)
      if (fences.at(x, y)) paintFence(x, y);
    for (int x = 0; x < text.width(); x++)
      if (hedges.at(x, y)) paintHedge(x, y);
  }
  for (auto [x, y] : posts) {
    put(out.standing, "b.post", x, y);
    if (out.feet.holds(x / CellSize, y / CellSize)) out.feet.at(x / CellSize, y / CellSize) = 1;
  }
  out.feet |= fences | hedges;
  out.standing = out.standing.outlined().part(0, 0, width, height);
}

void Painter::paintFence(int column, int row) {
  // One that runs into the level's border goes on there, so that nobody slips round its end.
  auto has = [&](int x, int y) {
    return fences.holds(x, y) ? fences.at(x, y) : fences.near(2 * column - x, 2 * row - y);
  };
  bool left = has(column - 1, row), right = has(column + 1, row), above = has(column, row - 1),
       below = has(column, row + 1);
  int x = column * CellSize, y = row * CellSize;
  Picture rail = piece("f.rail"), side = piece("f.side");
  auto repeat = [&](const Picture& picture, int fromX, int fromY, int right, int down) {
    for (int i = 0; i < 8; i++) out.standing.draw(picture, fromX + i * right, fromY + i * down);
  };
  if (above) repeat(side, x + 7, y, 0, 1);
  if (left) repeat(rail, x, y + 4, 1, 0);
  if (right) repeat(rail, x + 8, y + 4, 1, 0);
  if (below) repeat(side, x + 7, y + 8, 0, 1);
  if (!left || !right || above || below || column % 2 == 0) put(out.standing, "f.post", x + 8, y + 14);

  auto block = [&](int fromX, int fromY, int toX, int toY) {
    for (int b = y + fromY; b < y + toY; b++)
      for (int a = x + fromX; a < x + toX; a++) out.solid.at(a, b) = 1;
  };
  block(left ? 0 : 4, 6, right ? 16 : 12, 14);
  if (above) block(3, 0, 13, 8);
  if (below) block(3, 8, 13, 16);
}

void Painter::paintHedge(int column, int row) {
  auto has = [&](int x) { return hedges.holds(x, row) && hedges.at(x, row); };
  int x = column * CellSize, y = row * CellSize;
  int left = has(column - 1) ? 0 : 2, right = has(column + 1) ? 16 : 14;
  Ink core = ink("green:1");
  for (int b = 0; b < CellSize; b++) {
    for (int a = 0; a < CellSize; a++) {
      out.solid.at(x + a, y + b) = 1;
      if (b < 14 && a >= left && a < right) out.standing.at(x + a, y + b) = core;
    }
  }
  int leaf = 0;
  for (auto [a, b] : {std::pair(4, 9), {12, 10}, {8, 5}, {left ? 4 : 1, left ? 3 : 4}, {12, 1}, {5, -1}}) {
    put(out.standing, leaf % 2 ? "h.leaf.2" : "h.leaf.1", x + a, y + b, leaf < 2);
    leaf++;
  }
}
