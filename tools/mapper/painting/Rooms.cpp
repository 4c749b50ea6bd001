// Built rooms. content/sprites/rooms/rooms.art has the drawings that all styles share, and tells what each is
// for.

#include <utility>

#include "mapper/painting/Linings.h"
#include "mapper/painting/Painter.h"

namespace {

constexpr int SideFace = 6, BasinFace = 5;  // pixels that show of them
constexpr int Lintel = 7;

// The walls that are joined to the edge of the map; the others stand free.
Mask outerWalls(const Mask& walls) {
  Mask outer(walls.width, walls.height);
  std::vector<std::pair<int, int>> open;
  for (int x = 0; x < walls.width; x++) open.insert(open.end(), {{x, 0}, {x, walls.height - 1}});
  for (int y = 0; y < walls.height; y++) open.insert(open.end(), {{0, y}, {walls.width - 1, y}});
  while (!open.empty()) {
    auto [x, y] = open.back();
    open.pop_back();
    if (!walls.holds(x, y) || !walls.at(x, y) || outer.at(x, y)) continue;
    outer.at(x, y) = 1;
    for (auto [right, down] : Steps) open.emplace_back(x + right, y + down);
  }
  return outer;
}

// An arch for a wider opening: its jambs move apart, and its keystone stays in the middle.
Picture widened(const Picture& arch, int by) {
  const int left = arch.width / 2 - CellSize / 2 + 2, right = arch.width - 1 - left;
  Picture result(arch.width + by, arch.height);
  for (int x = 0, to = 0; x < arch.width; x++)
    for (int i = 0; i <= (x == left || x == right ? by / 2 : 0); i++)
      result.draw(arch.part(x, 0, 1, arch.height), to++, 0);
  return result;
}

}  // namespace

// Whose drawing it is: a style's own, or for "cavewall.red" also that of "cavewall".
std::string Painter::ownerOf(std::string_view whole, const std::string& name) const {
  for (std::string style(whole);; style.resize(style.rfind('.'))) {
    if (art.piece(style + "." + name)) return style;
    if (style.rfind('.') == style.npos) return "room";
  }
}

// The shared drawings are of rock, and take the material that the style's own wall or floor begins with.
Picture Painter::part(std::string_view whole, const std::string& name) const {
  if (const std::string owner = ownerOf(whole, name); owner != "room") return piece(owner + "." + name);
  const Piece* shared = art.piece("room." + name);
  if (!shared) return {};
  return art.picture(*shared, {{art.palette.find("rock"), art.piece(std::string(whole))->groups[0]}});
}

// A style's own family replaces all of the shared one.
std::vector<Picture> Painter::variants(std::string_view whole, const std::string& name) const {
  const std::string owner = ownerOf(whole, name + ".1") + ".";
  std::vector<Picture> found;
  for (int number = 1; art.piece(owner + name + "." + std::to_string(number)); number++)
    found.push_back(part(whole, name + "." + std::to_string(number)));
  return found;
}

void Painter::paintRoom() {
  const Mask walls = where(heights, [](int storey) { return storey > 0; }), outer = outerWalls(walls);
  const std::vector<Doorway> doorways = findDoorways(text, walls);
  Mask doors(walls.width, walls.height), ends = doors;
  for (const Doorway& doorway : doorways) {
    for (int y = 0; y < doors.height; y++) {
      for (int x = 0; x < doors.width; x++) {
        if (!doorway.holds(x, y)) continue;
        doors.at(x, y) = 1;
        ends.at(x, y) = doorway.endsWay;
      }
    }
  }
  // Walls go on above doors, but don't close round the end of a way that leads up to one.
  const Mask before = enlarged(around(doors) & ~outer & ~doors),
             built = masonry(outer | doors) & (masonry(outer) | ~before);

  paintFloor(outer | doors, built & ~enlarged(ends));
  if (region.tidal) paintFlats();
  paintBasins(walls);
  if (region.tidal) paintJetties(outer | doors);
  paintChasms();
  paintRoofEdge();
  paintWalls(built);
  adornWalls(outer, doors);
  paintBlocks(walls & ~outer);
  for (const Doorway& doorway : doorways) paintDoorway(doorway);

  const Mask rock = (built & ~enlarged(doors)) | masonry(walls & ~outer);
  out.solid |= enlarged(walls);
  if (region.tidal) paintTide(rock, enlarged(doors));
  // The light comes from the upper left. The wall goes on above its doors, and no light falls into niches.
  const Mask niches = moved(walls, 0, 1) & moved(walls, 1, 0) & moved(walls, -1, 0) & ~walls;
  const Mask closed = rock | enlarged((doors & ~ends) | niches);
  Mask shadow(width, height);
  for (int step = 1; step <= 7; step++) shadow |= moved(closed, step * 5 / 7, step);
  shadow &= ~rock & ~enlarged(doors | cells("_`")) & ~drawnOn(out.rock);
  paint(out.rock, shadow, ink("relief:1"));
  // In a deeper shade sand would have the colour of the floor beside it.
  paint(out.rock, shadow & enlarged(cells(":")), ink("relief:2"));
  // Hidden ground would only cost tiles.
  const Mask hidden = enlarged(~cellsWith(~rock));
  paint(out.ground, hidden, ink(region.top));
  paint(out.trim, hidden, Empty);
}

// Walls that have grown have no corners: steps in their drawing become slopes.
Mask Painter::masonry(const Mask& walls) const {
  return region.square ? enlarged(walls)
                       : shapes.smooth(walls, region.rough ? Corners::Wobbly : Corners::Cut);
}

void Painter::paintFloor(const Mask& walls, const Mask& built) {
  fill(out.ground, Mask(width, height, 1), std::string(region.floor));
  wearFloor(walls);
  Brush(art, out.trim).line(~built, allRound(part(region.floor, "border")));
  const std::string floor(region.floor);
  const bool paved = art.piece(floor + ".paving");
  // It goes on below paving, and has no hem there.
  if (!region.tidal) layFloor(cells(paved ? ",=" : ","), std::string(region.second), walls);
  if (art.piece(floor + ".planks")) layFloor(cells("<"), floor + ".planks", walls);
  if (paved) layFloor(cells("="), floor + ".paving", walls);
  paintDrifts();
}

// Pits and floors on the floor. Nobody has cut those of a cave.
Mask Painter::ground(const Mask& drawn) const {
  return region.rough ? inner(shapes.smooth(drawn, Corners::Soft)) : enlarged(drawn);
}

// Another floor on top of the first. It leads on through the doors, without a hem across it.
void Painter::layFloor(const Mask& ways, const std::string& name, const Mask& walls) {
  const Mask thresholds = walls & ~cells("#%") & ~surrounded(~ways),
             laid = ground(ways) | enlarged(thresholds);
  fill(out.ground, laid, name);
  Brush(art, out.ground).line(laid, allRound(part(name, "hem")));
  paint(out.trim, laid, Empty);
}

// Wear comes in patches, and keeps away from all edges, where it would multiply the tiles.
void Painter::wearFloor(const Mask& walls) {
  const std::vector<Picture> worn = variants(region.floor, "worn");
  const Mask bare = cells(".") & surrounded(cells(".,") & ~walls);
  const Plane<double> age = hills(text.width(), text.height(), seed, 4);
  for (int y = 0; y < text.height(); y++)
    for (int x = 0; x < text.width(); x++)
      if (bare.at(x, y) && pick(x, y, age.at(x, y) > .6 ? 2 : 9, int(seed)) == 0)
        Brush(art, out.ground)
            .draw(worn[size_t(pick(x, y, int(worn.size()), int(seed) + 1))], x * CellSize, y * CellSize);
}

// Sand or dust that has blown in. It lies against the walls, so they count as a part of it.
void Painter::paintDrifts() {
  const Mask drawn = cells(":");
  if (!any(drawn)) return;
  Mask sand = shapes.smooth(drawn | (cells("#") & ~surrounded(~drawn)));
  if (region.rough) sand = frayed(sand, patterned("tufts"), 0);  // moss, in caves
  // It runs on in the joints.
  const Mask near = ~inner(~sand, 6) & enlarged(cellsWith(sand) & cells(".:"));
  for (size_t i = 0; i < near.values.size(); i++)
    if (near.values[i] && shadeOf(out.ground.pixels[i]) <= 2) out.ground.pixels[i] = ink("dirt:2");
  fill(out.ground, sand, part(region.floor, "drift"));
  paint(out.trim, sand, Empty);
  paint(out.ground, upperEdge(sand) | leftEdge(sand), ink("dirt:4"));
  paint(out.ground, upperEdge(sand, -2), ink("dirt:2"));
  paint(out.ground, moved(sand, 0, 1) & ~sand, ink("dirt:1"));
}

void Painter::paintBasins(const Mask& walls) {
  const Mask wet = cells("~-");
  if (!any(wet)) return;
  Mask water = shapes.smooth(wet | (walls & ~surrounded(~wet)), Corners::Soft);
  // No sand shows between the piles of a jetty.
  if (region.tidal) water = wavy(water, 2) | (water & ~boxed(~enlarged(cells(",")), 5));
  water &= ~masonry(walls);
  const Picture dry = out.ground;
  paintWater(water);
  for (size_t i = 0; i < dry.pixels.size(); i++)
    if (!water.values[i]) out.ground.pixels[i] = dry.pixels[i];
  paint(out.trim, water, Empty);
  Brush(art, out.trim).line(~water, allRound(part(region.face, "rim")));
  const Picture bank = part(region.face, "pit").part(0, 0, CellSize, BasinFace), edge = squeezed(bank, 1);
  Brush(art, out.ground).line(water, {bank, edge, edge, edge});
  out.water = water;
}

// Walls go on downwards, and far below there is something to be seen.
void Painter::paintChasms() {
  const Mask holes = cells("_");
  if (!any(holes)) return;
  const Brush brush(art, out.ground);
  const Mask pit = ground(holes);
  paint(out.trim, pit, Empty);
  Brush(art, out.trim).line(~pit, allRound(part(region.face, "kerb")));
  fill(out.ground, pit, part(region.face, "depth"));
  const std::vector<Picture> things = variants(region.face, "below");
  const Mask deep = surrounded(holes) & moved(holes, 0, 2);
  for (int y = 0; y < text.height(); y++)
    for (int x = 0; x < text.width(); x++)
      if (deep.at(x, y) && pick(x, y, 4, int(seed)) == 0)
        brush.draw(things[size_t(pick(x, y, int(things.size()), int(seed) + 1))], x * CellSize, y * CellSize);
  const Picture far = part(region.face, "pit"), side = part(region.face, "brink");
  brush.line(pit, {far, side, side.part(0, 0, side.width, 1), side});
}

// Where a roof ends there is only blue, in which clouds can move.
void Painter::paintRoofEdge() {
  Mask sky = enlarged(cells("`"));
  if (!any(sky)) return;
  paint(out.trim, sky, Empty);
  Brush(art, out.trim).line(~sky, allRound(part(region.face, "kerb")));
  paint(out.ground, sky, region.airy ? Empty : ink("blue:4"));
  const Picture block = part(region.face, "block"), edge = block.part(0, block.height - 1, block.width, 1);
  const Picture outside = part(region.face, "outside");
  const Mask battlements = paintBattlements();
  Brush(art, out.ground).line(sky & ~battlements, {outside.width ? outside : block, edge, edge, edge});
  // What a battlement hides doesn't come out below it, on the face of the wall.
  const Mask edges = cellsWith(battlements) & moved(~cells("`#"), 0, 1);
  const Mask below = enlarged(edges | (moved(edges, 0, 1) & cells("`")));
  for (size_t i = 0; i < below.values.size(); i++)
    if (below.values[i] && out.over.pixels[i] == Empty)
      out.over.pixels[i] = out.trim.pixels[i] != Empty ? out.trim.pixels[i] : out.ground.pixels[i];
  if (region.airy) return;
  // The roof joins its kerb in the second layer, so that clouds pass between it and the blue.
  Picture roof = out.ground;
  paint(roof, sky, Empty);
  Brush(art, roof).draw(out.trim, 0, 0);
  out.trim = roof;
}

// A wall stands wherever the open air is no pit, so that a bare edge always means a fall. It is piled up
// layer by layer; the gaps of its drawing are gaps in both directions. Returns the ground that it stands on.
Mask Painter::paintBattlements() {
  constexpr int Thickness = 5;
  const Picture layers = upsideDown(part(region.face, "battlement"));
  if (!layers.width) return Mask(width, height);
  Mask closed = cells("`");
  for (const Thing& thing : text.things)
    if (thing.kind == "pit" && closed.holds(thing.column(), thing.row()))
      closed.at(thing.column(), thing.row()) = 0;
  const Mask foot = enlarged(closed) & ~boxed(enlarged(cells("`#")), Thickness);

  Picture wall(width, height);
  for (int up = 0; up < layers.height; up++) {
    for (int y = up; y < height; y++) {
      const bool inGap = layers.ink(y % CellSize, layers.height - 1) == Empty;
      for (int x = 0; x < width; x++)
        if (const Ink ink = layers.ink((inGap ? y : x) % CellSize, up); foot.at(x, y) && ink != Empty)
          wall.at(x, y - up) = ink;
    }
  }
  const Picture rimmed = wall.outlined();
  out.trim.draw(rimmed, 0, 0);
  // What stands before the floor hides her feet, down to its own.
  const Mask floor = enlarged(~cells("`#"));
  Mask before = drawnOn(wall) & (floor | moved(floor, 0, layers.height));
  before |= drawnOn(rimmed) & (moved(before, 0, -1) | moved(before, 1, 0) | moved(before, -1, 0));
  for (size_t i = 0; i < wall.pixels.size(); i++)
    if (before.values[i]) out.over.pixels[i] = rimmed.pixels[i];
  return foot;
}

void Painter::paintWalls(const Mask& built) {
  const Brush brush(art, out.rock);
  const Picture front = upsideDown(piece(std::string(region.face))), drawn = part(region.face, "side");
  const Picture side = drawn.width ? upsideDown(drawn) : squeezed(front, SideFace);
  Mask upper = brush.line(built, {part(region.face, "back"), side.shaded(-1), front, side});
  if (const Picture ledge = part(region.face, "ledge"); ledge.width) {
    const Mask thin = upper & boxed(~boxed(upper, 2), 2);
    brush.line(thin, allRound(ledge));
    upper &= ~thin;
  }
  paint(out.rock, brush.line(upper, allRound(part(region.face, "top"))), ink(region.top));
}

// Whether scenery would cut off more than a fifth of it. What ends just above a thing looks cut off, too.
bool Painter::isHidden(const Picture& ornament, int left, int top) const {
  constexpr int Air = 4;
  int drawn = 0, hidden = 0;
  for (int y = 0; y < ornament.height; y++) {
    for (int x = 0; x < ornament.width; x++) {
      if (ornament.ink(x, y) == Empty) continue;
      drawn++;
      hidden += scenery.near(left + x, top + y) || scenery.near(left + x, top + y + Air);
    }
  }
  return hidden * 5 > drawn;
}

// Along every stretch of wall: pilasters at even steps from its middle, and panels between them.
void Painter::adornWalls(const Mask& walls, const Mask& doors) {
  const std::vector<Picture> pilasters = variants(region.face, "pilaster"),
                             panels = variants(region.face, "panel");
  const Mask free = upperEdge(walls, -1) & ~moved(doors, 1, 0) & ~moved(doors, -1, 0);
  Mask taken(walls.width, walls.height);  // by what hangs or stands there
  for (const Thing& thing : text.things)
    for (int x : {int(thing.pixelX() - 12) / CellSize, thing.column(), int(thing.pixelX() + 12) / CellSize})
      for (int y = thing.row() - (region.furnished ? 0 : 1); y <= thing.row() + 1; y++)
        if (taken.holds(x, y)) taken.at(x, y) = 1;
  for (int y = 0; y < walls.height; y++) {
    for (int first = 0, end; first < walls.width; first = end + 1) {
      for (end = first; end < walls.width && free.at(end, y);) end++;
      for (int x = first + 1; x < end - 1; x++) {
        const int fromMiddle = std::abs(2 * x - (first + end - 1)) / 2;
        const Picture* chosen = nullptr;
        if (fromMiddle % 4 == 2)
          chosen = &pilasters[size_t(x / 4 + int(seed % 4)) % pilasters.size()];
        else if (fromMiddle % 4 == 0)
          chosen = &panels[size_t(pick(x, y, int(panels.size()), int(seed)))];
        if (!chosen || taken.at(x, y)) continue;
        if (const int top = (y + 1) * CellSize - chosen->height; !isHidden(*chosen, x * CellSize, top))
          Brush(art, out.rock).draw(*chosen, x * CellSize, top);
      }
    }
  }
}

// Lower than the walls, and light on top.
void Painter::paintBlocks(const Mask& blocks) {
  if (!any(blocks)) return;
  const Brush brush(art, out.rock);
  const Picture drawn = part(region.face, "block"), slab = part(region.face, "slab");
  const Picture front = upsideDown(drawn), edge = drawn.part(0, drawn.height - 1, drawn.width, 1);
  const Mask upper = brush.line(masonry(blocks), {edge, edge, front, edge});
  paint(out.rock, upper, slab.ink(0, slab.height - 1));
  brush.line(upper, allRound(slab));
}

// The arch is drawn for the north, the west and the south. What it has in the opening hangs above the player,
// but for the dark, and for what a lintel in the north wears on its front.
void Painter::paintDoorway(const Doorway& doorway) {
  const bool sideways = doorway.side == East || doorway.side == West;
  Picture arch = part(region.face, sideways ? "arch.west" : doorway.side == North ? "arch" : "arch.south");
  if (sideways)
    arch = widened(arch.turned(), (doorway.rows - 1) * CellSize).turned().turned().turned();
  else
    arch = widened(arch, (doorway.columns - 1) * CellSize);
  if (doorway.side == East) arch = arch.mirrored();

  const int left = doorway.column * CellSize, upper = doorway.row * CellSize;
  const int spareX = doorway.columns * CellSize - arch.width, spareY = doorway.rows * CellSize - arch.height;
  out.rock.draw(arch, left + spareX / 2, upper + spareY / 2);
  const int dark = art.palette.find("murk");
  const int lower = doorway.side == North ? upper + Lintel : upper + doorway.rows * CellSize;
  for (int y = upper; y < lower; y++)
    for (int x = left; x < left + doorway.columns * CellSize; x++)
      if (materialOf(out.rock.at(x, y)) != dark) out.over.at(x, y) = std::exchange(out.rock.at(x, y), Empty);
}
