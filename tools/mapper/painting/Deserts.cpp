// The ground of the canyons: pale sand where she walks, red rock above it.
#include "mapper/painting/Linings.h"
#include "mapper/painting/Painter.h"

// A desert may share a screen with other lands.
Mask Painter::aridGround() const {
  if (out.lands.values.empty()) return Mask(width, height, region.arid);
  return where(out.lands, [](int land) { return regions()[size_t(land)].arid; });
}

// The wind has rippled the drifts, gravel lies round the cliffs, and the second ground is mud that has
// cracked.
void Painter::paintSand(const Mask& drifts) {
  const Mask arid = aridGround();
  if (!any(arid)) return;
  const Mask high = where(heights, [](int storey) { return storey > 0; }), specks = patterned("dry.specks");
  auto lay = [&](const Mask& patch, const char* pattern) {
    fill(out.ground, arid & frayed(shapes.smooth(patch, Corners::Soft), specks), pattern);
  };
  lay(drifts, "dry.dunes");
  lay(around(high | cells("_")), "dry.gravel");
  lay(cells(","), "dry.mud");
}

// A river has left cracked mud between low banks. They go on under water and bridges.
void Painter::paintRiverbed() {
  Mask bed(text.width(), text.height());
  for (const Thing& thing : text.things)
    if (thing.kind == "riverbed" && bed.holds(thing.column(), thing.row()))
      bed.at(thing.column(), thing.row()) = 1;
  bed &= cells(",=~");
  if (!any(bed)) return;
  const Mask low = inner(shapes.smooth(bed));
  fill(out.ground, low, "dry.mud");
  paint(out.ground, outline(low), ink("grass:5"));
  const Picture sunny = piece("dry.banksun");
  Brush(art, out.ground).line(low, {piece("dry.bank"), sunny, sunny, piece("dry.bankside")});
}

// Each slab is laid or gone as a whole, so a square has a broken edge, and a path ends below it.
void Painter::paintSlabs() {
  Picture floor(width, height);
  fill(floor, Mask(width, height, 1), "dry.slabs");
  const Ink joint = ink("cobble:2");
  Mask slabs(width, height), laid(width, height);
  for (size_t i = 0; i < slabs.values.size(); i++) slabs.values[i] = floor.pixels[i] != joint;
  const Mask square = inner(enlarged(cells("=")), 1);
  for (int start = 0; start < width * height; start++) {
    const std::vector<int> slab = takePart(slabs, start);
    const auto held = std::ranges::count_if(slab, [&](int pixel) { return square.values[size_t(pixel)]; });
    if (size_t(held) * 2 > slab.size())
      for (int pixel : slab) laid.values[size_t(pixel)] = 1;
  }
  laid &= square;
  // Where three joints meet, they are two pixels wide.
  paint(out.ground, inner(~inner(~laid, 2), 1), joint);
  fill(out.ground, laid, floor);
}

// Marks that each fill a cell, thrown about and mirrored by chance, so that no grid shows. Cells at a border
// stay bare: they would all need tiles of their own.
Mask Painter::strewn(const std::string& marks, const Mask& ground) const {
  const Mask its = drawnOn(piece(marks)), border = cellsWith(~ground);
  const int across = its.width / CellSize, count = across * its.height / CellSize;
  Mask result(width, height);
  for (int row = 0; row < border.height; row++) {
    for (int column = 0; column < border.width; column++) {
      const int mark = pick(column, row, count + 1, int(seed)), turned = pick(column, row, 2, int(seed) + 1);
      if (mark == count || border.at(column, row)) continue;
      for (int y = 0; y < CellSize; y++)
        for (int x = 0; x < CellSize; x++)
          result.at(column * CellSize + x, row * CellSize + y) = its.at(
              mark % across * CellSize + (turned ? CellSize - 1 - x : x), mark / across * CellSize + y);
    }
  }
  return result;
}

// High ground is worn into shallow steps.
void Painter::paintBareRock(const Mask& path) {
  const Mask arid = aridGround();
  if (!any(arid)) return;
  const Mask bare = arid & inner(top, 7) & ~path;
  const Mask steps = strewn("dry.steps", bare), lit = strewn("dry.lips", bare);
  const int upland = materialOf(ink("upland"));
  for (Picture* picture : {&out.ground, &out.rock}) {
    Mask its(width, height);
    for (size_t i = 0; i < its.values.size(); i++) its.values[i] = materialOf(picture->pixels[i]) == upland;
    shade(*picture, its & steps, -1);
    shade(*picture, its & lit, 1);
  }
}
