#include "mapper/painting/Linings.h"

namespace {

// How far through a strip of that depth the pixels lie that are so many steps inside; 1 and more is behind
// it.
float share(int steps, int depth) { return (float(steps) - .5f) / float(depth); }

// The same for the strip on the north or south side, for every pixel.
Plane<float> shares(const Mask& area, Side side, int depth) {
  Plane<float> result(area.width, area.height);
  std::vector<int> steps(size_t(area.width), depth + 1);  // beyond the map the area goes on
  for (int i = 0; i < area.height; i++) {
    int y = side == North ? i : area.height - 1 - i;
    for (int x = 0; x < area.width; x++) {
      int& inside = steps[size_t(x)];
      inside = area.at(x, y) ? inside + 1 : 0;
      result.at(x, y) = share(inside, depth);
    }
  }
  return result;
}

}  // namespace

void Brush::lay(int x, int y, Ink ink) const {
  if (ink == Empty || !into.holds(x, y)) return;
  Ink& below = into.at(x, y);
  if (materialOf(ink) != relief || below == Empty)
    below = ink;
  else
    below = inkOf(materialOf(below), std::clamp(shadeOf(below) + shadeOf(ink) - 3, 0, 5));
}

void Brush::draw(const Picture& picture, int x, int y) const {
  for (int row = 0; row < picture.height; row++)
    for (int column = 0; column < picture.width; column++) lay(x + column, y + row, picture.ink(column, row));
}

Mask Brush::line(const Mask& area, const Lining& lining) const {
  const Plane<float> north = shares(area, North, lining[North].height),
                     south = shares(area, South, lining[South].height);
  Mask rest = area;
  for (int y = 0; y < area.height; y++) {
    for (int x = 0; x < area.width; x++) {
      if (!area.at(x, y)) continue;
      // The edge that the pixel is least far behind, looking to both sides for corners.
      float least = 1;
      Side nearest = North;
      float onSlope = 0;
      for (Side side : {West, East}) {
        for (int steps = 0; steps <= lining[side].height; steps++) {
          const int column = x + steps * Steps[side].first;
          const float up = north.near(column, y), down = south.near(column, y), upright = std::min(up, down);
          if (upright >= least) continue;
          const float across = share(steps, lining[side].height);
          if (across >= least) break;
          least = std::max(across, upright);
          // On a slope both are as near, but for rounding: there the upper or lower strip runs on.
          // But a thin one would spread, so there the side's does.
          const int before = column - Steps[side].first, depth = lining[up < down ? North : South].height;
          const bool slopes =
              steps > 0 && upright > 0 && depth >= lining[side].height &&
              std::abs((up < down ? north : south).near(before, y) - upright) < 1.5f / float(depth);
          onSlope = slopes ? upright : 0;
          nearest = across > upright && !slopes ? side : up < down ? North : South;
        }
      }
      if (least >= 1) continue;
      if (onSlope > 0) least = onSlope;
      const Picture& strip = lining[nearest];
      const int along = nearest == North || nearest == South ? x : y;
      lay(x, y, strip.ink(along % strip.width, int(least * float(strip.height))));
      rest.at(x, y) = 0;
    }
  }
  return rest;
}

Picture upsideDown(const Picture& picture) { return picture.turned().turned().mirrored(); }

Picture squeezed(const Picture& picture, int height) {
  Picture result(picture.width, height);
  for (int y = 0; y < height; y++)
    result.draw(picture.part(0, (2 * y + 1) * picture.height / (2 * height), picture.width, 1), 0, y);
  return result;
}
