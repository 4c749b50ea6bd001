#include "mapper/masks/Masks.h"

#include <bit>
#include <cmath>
#include <cstring>
#include <numeric>

Mask moved(const Mask& mask, int right, int down) {
  Mask result(mask.width, mask.height);
  int shift = std::clamp(right, -mask.width, mask.width), length = mask.width - std::abs(shift);
  for (int y = 0; y < mask.height; y++) {
    const std::uint8_t* from = mask.row(std::clamp(y - down, 0, mask.height - 1));
    std::uint8_t* to = result.row(y);
    std::memcpy(to + std::max(0, shift), from + std::max(0, -shift), size_t(length));
    if (shift > 0)
      std::memset(to, from[0], size_t(shift));
    else
      std::memset(to + length, from[mask.width - 1], size_t(-shift));
  }
  return result;
}

Mask repeated(const Mask& one, int width, int height) {
  Mask result(width, height);
  for (int y = 0; y < height; y++) {
    if (y >= one.height)
      std::copy_n(result.row(y - one.height), width, result.row(y));
    else
      for (int x = 0; x < width; x++) result.at(x, y) = one.at(x % one.width, y);
  }
  return result;
}

Mask inner(const Mask& mask, int by) {
  return mask & moved(mask, 0, by) & moved(mask, 0, -by) & moved(mask, by, 0) & moved(mask, -by, 0);
}

Mask boxed(const Mask& mask, int by) {
  Mask narrow = mask & moved(mask, by, 0) & moved(mask, -by, 0);
  return narrow & moved(narrow, 0, by) & moved(narrow, 0, -by);
}

Plane<std::uint8_t> distance(const Mask& mask, int most) {
  Plane<std::uint8_t> result(mask.width, mask.height);
  Mask core = mask;
  for (int step = 1; step <= most && any(core); step++) {
    result = joined(std::move(result), core, std::plus<>());
    Mask next = inner(core, 1);
    // Slanting every other step makes the rings round enough.
    if (step % 2 == 0)
      next = next & moved(core, 1, 1) & moved(core, -1, -1) & moved(core, 1, -1) & moved(core, -1, 1);
    core = std::move(next);
  }
  return joined(std::move(result), core, std::plus<>());
}

Mask bitten(const Mask& mask, std::string_view digits, bool above) {
  Mask result = mask;
  for (int step = 1; step <= 9; step++) {
    if (digits.find_first_of(std::string_view("123456789").substr(size_t(step) - 1)) == digits.npos) break;
    Mask spared(int(digits.size()), 1);
    for (int x = 0; x < spared.width; x++) spared.at(x, 0) = digits[size_t(x)] - '0' < step;
    result &= moved(mask, 0, above ? step : -step) | repeated(spared, mask.width, mask.height);
  }
  return result;
}

Plane<std::uint8_t> heightAbove(const Mask& mask, int most) {
  Plane<std::uint8_t> result(mask.width, mask.height, std::uint8_t(most));
  for (int x = 0; x < mask.width; x++) {
    // Below the map everything goes on as it ended.
    int height = mask.at(x, mask.height - 1) ? most : 0;
    for (int y = mask.height - 1; y >= 0; y--) {
      if (!mask.at(x, y)) {
        height = 0;
        continue;
      }
      result.at(x, y) = std::uint8_t(height);
      height = std::min(height + 1, most);
    }
  }
  return result;
}

std::vector<int> takePart(Mask& mask, int place) {
  if (!mask.values[size_t(place)]) return {};
  std::vector<int> part{place};
  mask.values[size_t(place)] = 0;
  for (size_t i = 0; i < part.size(); i++) {
    for (auto [right, down] : Steps) {
      const int x = part[i] % mask.width + right, y = part[i] / mask.width + down;
      if (!mask.holds(x, y) || !mask.at(x, y)) continue;
      mask.at(x, y) = 0;
      part.push_back(y * mask.width + x);
    }
  }
  return part;
}

Mask enlarged(const Mask& cells) {
  Mask result(cells.width * CellSize, cells.height * CellSize);
  for (int y = 0; y < result.height; y++)
    for (int x = 0; x < cells.width; x++)
      std::memset(result.row(y) + x * CellSize, cells.at(x, y / CellSize), CellSize);
  return result;
}

Mask cellsWith(const Mask& pixels) {
  Mask result(pixels.width / CellSize, pixels.height / CellSize);
  for (int y = 0; y < pixels.height; y++)
    for (int x = 0; x < result.width; x++) {
      const std::uint8_t* first = pixels.row(y) + x * CellSize;
      result.at(x, y / CellSize) |= std::reduce(first, first + CellSize, std::uint8_t(), std::bit_or<>());
    }
  return result;
}

Mask surrounded(const Mask& cells) {
  Mask result = cells;
  for (int y = 0; y < cells.height; y++)
    for (int x = 0; x < cells.width; x++)
      for (int side = 0; side < 9; side++)
        if (cells.holds(x + side % 3 - 1, y + side / 3 - 1))
          result.at(x, y) &= cells.at(x + side % 3 - 1, y + side / 3 - 1);
  return result;
}

namespace {

Mask turned(const Mask& mask, int quarters) {
  Mask result = mask;
  for (; quarters > 0; quarters--) {
    Mask before = result;
    for (int y = 0; y < CellSize; y++)
      for (int x = 0; x < CellSize; x++) result.at(x, y) = before.at(y, CellSize - 1 - x);
  }
  return result;
}

Mask drawn(const Art& art, const std::string& name) {
  Mask mask(CellSize, CellSize);
  const Piece* piece = art.piece(name);
  if (!piece) return mask;
  Picture picture = art.picture(*piece);
  for (int y = 0; y < CellSize; y++)
    for (int x = 0; x < CellSize; x++) mask.at(x, y) = picture.ink(x, y) != Empty;
  return mask;
}

// What of the square on a corner belongs to the cells around it: 1 top left, 2 top right, 4 bottom right, 8
// bottom left.
Mask shapeOf(int cells, const Mask& corner, const Mask& side) {
  auto has = [&](int which) { return cells >> which % 4 & 1; };
  int count = has(0) + has(1) + has(2) + has(3);
  Mask shape(CellSize, CellSize, count == 4);
  for (int which = 0; which < 4; which++) {
    if (count == 1 && has(which)) return turned(corner, which);
    if (count == 3 && !has(which)) return ~turned(corner, which);
    if (count == 2 && has(which) && has(which + 1)) return turned(side, which);
    if (count == 2 && has(which) && has(which + 2)) shape |= turned(corner, which);
  }
  return shape;
}

}  // namespace

Shapes::Shapes(const Art& art) {
  Mask corner = drawn(art, "mask.corner"), square(CellSize, CellSize), straight(CellSize, CellSize);
  // Where a slope goes from a corner to a hollow, only a smaller hollow keeps it straight.
  Mask cut(CellSize, CellSize), hollow(CellSize, CellSize);
  for (int y = 0; y < CellSize / 2; y++) {
    for (int x = 0; x < CellSize; x++) {
      straight.at(x, y) = 1, square.at(x, y) = x < CellSize / 2;
      cut.at(x, y) = x + y < CellSize / 2, hollow.at(x, y) = x + y < CellSize / 2 - 1;
    }
  }
  for (int cells = 0; cells < 16; cells++) {
    for (int variant = 0; variant < 2; variant++) {
      Mask side = drawn(art, "mask.edge." + std::to_string(variant + 1));
      shapes[0][cells][variant] = shapeOf(cells, corner, side);
      shapes[1][cells][variant] = shapeOf(cells, corner, straight);
      shapes[2][cells][variant] = shapeOf(cells, square, straight);
      shapes[3][cells][variant] =
          shapeOf(cells, std::popcount(unsigned(cells)) == 3 ? hollow : cut, straight);
    }
  }
}

Mask Shapes::smooth(const Mask& cells, Corners corners) const {
  const auto& set = shapes[std::max(int(corners) - 1, 0)];  // wobbly and calm share the first
  constexpr int half = CellSize / 2;
  Mask result(cells.width * CellSize, cells.height * CellSize);
  for (int y = 0; y <= cells.height; y++) {
    for (int x = 0; x <= cells.width; x++) {
      int around = cells.near(x - 1, y - 1) + 2 * cells.near(x, y - 1) + 4 * cells.near(x, y) +
                   8 * cells.near(x - 1, y);
      const Mask& shape = set[around][corners == Corners::Calm ? 0 : x % 2];
      int left = x == 0 ? half : 0, width = x == 0 || x == cells.width ? half : CellSize;
      for (int row = 0; row < CellSize; row++) {
        int to = y * CellSize - half + row;
        if (to >= 0 && to < result.height)
          std::memcpy(result.row(to) + x * CellSize - half + left, shape.row(row) + left, size_t(width));
      }
    }
  }
  return result;
}

int pick(int x, int y, int count, int salt) {
  unsigned value = unsigned(x) * 374761393u + unsigned(y) * 668265263u + unsigned(salt) * 2246822519u;
  value = (value ^ value >> 13) * 1274126177u;
  return int((value ^ value >> 16) % unsigned(count));
}

double Dice::fraction() {
  auto high = next() >> 5, low = next() >> 6;  // 53 bits in all
  return (double(high) * 67108864.0 + double(low)) / 9007199254740992.0;
}

int Dice::below(int count) {
  unsigned most = unsigned(count) - 1, bits = 0, value = 0;
  while (bits < most) bits = bits << 1 | 1;
  if (most > 0) do {
      value = unsigned(next()) & bits;
    } while (value > most);
  return int(value);
}

Plane<double> hills(const Plane<double>& corners, int width, int height, int size) {
  Plane<double> result(width, height);
  auto eased = [](double part) { return part * part * (3 - 2 * part); };
  for (int y = 0; y < height; y++) {
    for (int x = 0; x < width; x++) {
      int column = x / size, row = y / size;
      double right = eased(double(x) / size - column), down = eased(double(y) / size - row);
      result.at(x, y) =
          (corners.at(column, row) * (1 - down) + corners.at(column, row + 1) * down) * (1 - right) +
          (corners.at(column + 1, row) * (1 - down) + corners.at(column + 1, row + 1) * down) * right;
    }
  }
  return result;
}

Plane<double> hills(int width, int height, unsigned seed, int size) {
  Dice dice(seed);
  Plane<double> corners(width / size + 3, height / size + 3);
  for (double& value : corners.values) value = dice.fraction();
  return hills(corners, width, height, size);
}
