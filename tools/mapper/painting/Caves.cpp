#include "mapper/painting/Painter.h"

void Painter::paintCave() {
  bool sandy = !region.floor.empty();
  if (sandy) {
    fill(out.ground, Mask(width, height, 1), std::string(region.floor));
    Mask second = enlarged(cells(","));
    fill(out.ground, second, std::string(region.second));
    paint(out.ground, upperEdge(second) | leftEdge(second), ink("floor:1"));
  } else {
    paint(out.ground, Mask(width, height, 1), ink("floor:3"));
    Mask light = surrounded(where(heights, [](int storey) { return storey == 0; }));
    Plane<double> soft = hills(text.width(), text.height(), seed, 4);
    for (size_t i = 0; i < light.values.size(); i++) light.values[i] &= soft.values[i] > .55;
    paint(out.ground, bitten(shapes.smooth(light, Corners::Calm), "0102010010010200", true), ink("floor:4"));
  }
  Mask water = shapes.smooth(cells("~-"));
  if (any(water)) paintWater(water);

  Picture wall = piece(std::string(region.face));
  Mask rock = shapes.smooth(where(heights, [](int storey) { return storey > 0; }),
                            region.square ? Corners::Square : Corners::Wobbly);
  Plane<std::uint8_t> above = heightAbove(rock, wall.height);
  face = where(above, [&](int each) { return each < wall.height; }) & rock;
  top = rock & ~face;
  paint(out.rock, top, ink(region.top));
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++)
      if (face.at(x, y)) out.rock.at(x, y) = wall.at(x % wall.width, wall.height - 1 - above.at(x, y));
  out.rockShade |= ~rock & (moved(face, 0, 1) | moved(face, 0, 2) | moved(face, 0, 3) | moved(face, 0, 4) |
                            moved(rock, 1, 0) | moved(rock, 2, 0) | moved(rock, 3, 0));
  // The wall's upper edge runs round the room.
  Plane<std::uint8_t> deep = distance(top, 6);
  std::string lip = sandy ? "wood:" : "rock:", shades = sandy ? "13420" : "1342";
  for (size_t ring = 1; ring <= shades.size(); ring++)
    paint(out.rock, where(deep, [&](int each) { return each == int(ring); }), ink(lip + shades[ring - 1]));

  paintPits();
  if (!sandy) {
    Mask bare = surrounded(cells(".") & where(heights, [](int storey) { return storey == 0; }));
    for (int y = 0; y < text.height(); y++)
      for (int x = 0; x < text.width(); x++)
        if (bare.at(x, y) && pick(x, y, 4, int(seed)) == 0)
          stamp(out.marks, {"s.pebble", "s.crack", "s.ripple.1", "s.ripple.2"}, x, y,
                pick(x, y, 6, int(seed) + 2));
  }
  out.solid |= rock;
}
