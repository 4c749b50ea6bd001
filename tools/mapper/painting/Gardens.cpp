#include "mapper/painting/Painter.h"

// A land that gardeners keep: mown lawn, gravel and flagstones between clipped hedges, water in basins.
void Painter::paintGarden() {
  fill(out.ground, Mask(width, height, 1), "lawn");
  Mask flags = inner(enlarged(cells("=")), 1);
  // Gravel runs straight on under the flagstones.
  Mask ways = cells(",:");
  Mask gravel = inner(shapes.smooth(ways | (outline(ways) & cells("=")), Corners::Soft));
  fill(out.ground, gravel, "gravel");
  paint(out.ground, upperEdge(gravel, 2) | leftEdge(gravel), ink("dirt:2"));
  paint(out.ground, upperEdge(gravel), ink("dirt:1"));
  paint(out.ground, moved(gravel, 0, 1) & ~gravel, ink("grass:5"));
  paint(out.ground, moved(gravel, 0, -1) & ~gravel, ink("grass:1"));

  paint(out.ground, enlarged(cells("=")), ink("cobble:1"));
  fill(out.ground, flags, "flagstones");
  paint(out.ground, upperEdge(flags) | leftEdge(flags), ink("cobble:5"));
  paintSoil();
  paintBasins();
  if (any(cells("<"))) paintDecks(out.water);
  paintHedges();
  paintPits();
  scatterMarks();
}

void Painter::paintBasins() {
  Mask basin = enlarged(cells("~-"));
  if (!any(basin)) return;
  Mask water = out.water = boxed(basin, 5) & moved(basin, 0, -8);
  fill(out.ground, basin, "pond");
  // The stone lies a layer higher, above whatever the story lets flow here.
  out.kerb = basin & ~water;
  fill(out.rock, out.kerb, "kerb");
  paint(out.rock, upperEdge(basin, -4), ink("cobble:2"));
  paint(out.rock, upperEdge(basin, -2), ink("cobble:1"));
  paint(out.rock, basin & ~boxed(basin, 1), ink("cobble:0"));
  paint(out.rock, upperEdge(water, 4), ink("cobble:1"));
  paint(out.rock, upperEdge(water, 2), ink("cobble:2"));
  paint(out.rock, leftEdge(water) | leftEdge(water, -1) | upperEdge(water, -1), ink("water:0"));
  out.rockShade |= upperEdge(water, 8) | leftEdge(water, 3);
  out.water &= moved(water, 0, 2);
}

// A thick hedge is hollow: a wood has grown inside it, unless that would be a single tuft.
void Painter::paintHedges() {
  const Mask drawn = cells("#%"), deep = surrounded(surrounded(surrounded(drawn)));
  const Mask squares = deep & moved(deep, 1, 0) & moved(deep, 0, 1) & moved(deep, 1, 1);
  Mask wild = around(squares | moved(squares, -1, 0) | moved(squares, 0, -1) | moved(squares, -1, -1));
  wild &= moved(wild, 0, -1);  // the face needs a cell more
  out.solid |= inner(shapes.smooth(drawn, Corners::Square), 1);
  const Mask solid = inner(shapes.smooth(drawn & ~wild, Corners::Square), 1);
  fill(out.ground, enlarged(around(wild)), "hedgewood");
  // The hedge in front of the trees leaves their feet in sight.
  out.forest = enlarged(wild) & moved(enlarged(wild), 0, -6);
  // Leaves stand out of its sides.
  Mask hedge = bitten(bitten(solid, "1001210010012100", true), "0110001001100210", false);
  hedge &= moved(hedge, 1, 0) | patterned("hedgeleaves");
  hedge &= moved(hedge, -1, 0) | ~patterned("hedgeleaves");
  hedge &= ~(leftEdge(solid, 2) & upperEdge(solid, 2)) & ~(leftEdge(solid, -2) & upperEdge(solid, 2));

  Picture wall = piece(std::string(region.face));
  Plane<std::uint8_t> above = heightAbove(solid, wall.height);
  face = where(above, [&](int each) { return each < wall.height; }) & hedge;
  top = bitten(hedge & ~face, "0012100120001210", false);
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++)
      if (hedge.at(x, y))
        out.rock.at(x, y) = wall.at(x % wall.width, std::max(0, wall.height - 1 - above.at(x, y)));
  fill(out.rock, top, "hedgetop");
  // The sun stands upper left. The flanks fall away, so the lit rim lies a little inside.
  Mask crest = top & moved(hedge, 3, 0) & moved(hedge, -6, 0) & moved(hedge, 0, 3);
  shade(out.rock, upperEdge(crest, -3) | upperEdge(crest, 2) | leftEdge(crest, 3), 1);
  shade(out.rock, upperEdge(crest) | leftEdge(crest), 1);
  shade(out.rock, top & ~crest, -1);
  shade(out.rock, leftEdge(hedge, -5), -1);
  // Bindweed flowers here and there.
  for (int y = 0; y < height; y += CellSize)
    for (int x = 0; x < width; x += CellSize)
      if (top.at(x + 2, y + 2) && top.at(x + 13, y + 13) && x % 32 == y % 32 && pick(x, y, 4, int(seed)) == 0)
        put(out.rock, "bindweed", x, y + 2);
  paint(out.rock, outline(hedge), ink("green:0"));
  out.rockShade |= moved(hedge, -2, 1) | moved(hedge, 4, 3) | moved(hedge, 8, 6);
}
