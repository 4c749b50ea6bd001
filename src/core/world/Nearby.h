#pragma once

#include <algorithm>
#include <vector>

#include "framework/List.h"
#include "framework/Values.h"

// Finds the things around a place without asking all of a level. It knows where they stood when they were
// sorted; since then each may have gone as far as an update takes it.
template <class Thing>
class Nearby {
 public:
  void sort(const List<Thing*>& all, int levelWidth, int levelHeight) {
    columns = levelWidth / Cell + 1;
    rows = levelHeight / Cell + 1;
    things.clear();
    first.assign(size_t(rows) * columns + 1, None);
    // From the last to the first, so that those of a cell are met in the order of their list.
    for (int i = all.size() - 1; i >= 0; --i) {
      Rectangle box = all[i]->GetRectangle();
      bool isLarge = box.Width > Cell || box.Height > Cell;
      int& latest = isLarge ? first.back() : first[cellAt(row(box.Y), column(box.X))];
      things.push_back(
          {{box.X - Moved, box.Y - Moved, box.Width + 2 * Moved, box.Height + 2 * Moved}, all[i], latest});
      latest = int(things.size()) - 1;
    }
  }

  // Calls meet(thing) for all that may touch the box.
  template <class Meet>
  void visit(Rectangle box, Meet meet) const {
    auto meetAll = [&](int number) {
      for (; number != None; number = things[number].next)
        if (things[number].reach.Intersects(box)) meet(*things[number].thing);
    };
    meetAll(first.back());
    for (int r = row(box.Y - Cell - Moved); r <= row(box.Bottom() + Moved); ++r)
      for (int c = column(box.X - Cell - Moved); c <= column(box.Right() + Moved); ++c)
        meetAll(first[cellAt(r, c)]);
  }

 private:
  static constexpr int Cell = 128, Moved = 32, None = -1;

  struct Entry {
    Rectangle reach;
    Thing* thing;
    int next;  // in the same cell
  };
  // What lies outside counts to the cells at the edge.
  int row(int y) const { return std::clamp(y / Cell, 0, rows - 1); }
  int column(int x) const { return std::clamp(x / Cell, 0, columns - 1); }
  size_t cellAt(int row, int column) const { return size_t(row) * columns + column; }

  int rows = 0, columns = 0;
  std::vector<Entry> things;
  std::vector<int> first;  // of each cell; at the end, of the things larger than a cell
};
