#pragma once

#include <random>
#include <string_view>

#include "art/Art.h"
#include "mapper/masks/Plane.h"

constexpr int CellSize = 16;  // pixels

enum Side { North, East, South, West };
constexpr std::pair<int, int> Steps[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};  // by side

// The mask pushed right and down. What comes in is as the border was.
Mask moved(const Mask& mask, int right, int down);
Mask repeated(const Mask& one, int width, int height);
// A little smaller all round: then a border and its lines stay inside the cells that were drawn, and the
// neighbours need no tiles of their own.
Mask inner(const Mask& mask, int by = 2);
// The same with square corners.
Mask boxed(const Mask& mask, int by);
// The line that runs round the mask, outside it.
inline Mask outline(const Mask& mask) { return ~inner(~mask, 1) & ~mask; }
// Where a mask ends: the side that looks up or left; down or right if `deep` is less than 0.
inline Mask upperEdge(const Mask& mask, int deep = 1) { return mask & ~moved(mask, 0, deep); }
inline Mask leftEdge(const Mask& mask, int deep = 1) { return mask & ~moved(mask, deep, 0); }
// 1 at the border, then further in up to `most` + 1; 0 outside.
Plane<std::uint8_t> distance(const Mask& mask, int most);
// Teeth along the upper (or lower) side: the digits say how far each column of a cell is bitten off.
Mask bitten(const Mask& mask, std::string_view digits, bool above);
// Rows above the lower edge of the mask: 0 up to `most` - 1; `most` further up and outside.
Plane<std::uint8_t> heightAbove(const Mask& mask, int most);
// The part of the mask that this place belongs to, if any, is taken out of it.
std::vector<int> takePart(Mask& mask, int place);
// Cells made into squares of pixels, and the cells in which any pixel is set.
Mask enlarged(const Mask& cells);
Mask cellsWith(const Mask& pixels);
// Cells all of whose eight neighbours are set, too.
Mask surrounded(const Mask& cells);
// Cells that are set or have a neighbour that is.
inline Mask around(const Mask& cells) { return ~surrounded(~cells); }

enum class Corners { Wobbly, Calm, Soft, Square, Cut };

// How drawn borders run between cells. A shape lies on the corner of four cells, so 16 cases do, and stairs
// in the drawing become clean slopes. Calm is wobbly with fewer variants, soft has straight sides,
// and cut has straight slopes, too.
class Shapes {
 public:
  explicit Shapes(const Art& art);
  Mask smooth(const Mask& cells, Corners corners = Corners::Wobbly) const;

 private:
  Mask shapes[4][16][2];
};

// The same choice for the same place in every build.
int pick(int x, int y, int count, int salt = 0);

// Chance that falls the same way on every machine; the standard distributions differ between libraries.
class Dice {
 public:
  explicit Dice(unsigned seed) : next(seed) {}
  double fraction();
  int below(int count);

 private:
  std::mt19937 next;
};

// Soft hills between corners so far apart, and the same with corners that chance puts between 0 and 1.
Plane<double> hills(const Plane<double>& corners, int width, int height, int size);
Plane<double> hills(int width, int height, unsigned seed, int size);
