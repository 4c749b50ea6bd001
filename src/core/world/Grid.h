#pragma once

#include <vector>

// A cell for every tile of a level. Beyond its edges lies the same everywhere, and nothing can be written
// there.
template <class Cell>
class Grid {
 public:
  Grid() = default;
  Grid(int rows, int columns, Cell beyond = {})
      : rowCount(rows), columnCount(columns), beyond(beyond), cells(size_t(rows) * columns) {}

  int rows() const { return rowCount; }
  int columns() const { return columnCount; }
  bool has(int row, int column) const {
    return row >= 0 && column >= 0 && row < rowCount && column < columnCount;
  }

  Cell at(int row, int column) const { return has(row, column) ? cells[index(row, column)] : beyond; }
  void set(int row, int column, Cell cell) {
    if (has(row, column)) cells[index(row, column)] = cell;
  }

 private:
  size_t index(int row, int column) const { return size_t(row) * columnCount + column; }

  int rowCount = 0, columnCount = 0;
  Cell beyond{};
  std::vector<Cell> cells;
};

// One picture of the ground. Ids above 3600 lie on the second sheet; 0 is none.
struct Tile {
  int id = 0;
  bool flipHorizontally = false, flipVertically = false, flipDiagonally = false;
};
