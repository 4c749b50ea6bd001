// The ground of the canyons: pale sand where she walks, red rock above it.
#include "mapper/painting/Painter.h"

// A desert may share a screen with other lands.
Mask Painter::aridGround() const {
  Mask arid(text.width(), text.height());
  for (int y = 0; y < text.height(); y++)
    for (int x = 0; x < text.width(); x++) arid.at(x, y) = text.regionAt(x, y).arid;
  return enlarged(arid);
}

// The wind has rippled the drifts, gravel lies round the cliffs, and the second ground is mud that has
// cracked.
void Painter::paintSand(const Mask& drifts) {
  const Mask arid = aridGround();
  if (!any(arid)) return;
  const Mask high = where(heights, [](int storey) { return storey > 0; }), specks = patterned("dry.specks");
  auto frayed = [&](const Mask& patch) {
    const Mask smooth = shapes.smooth(patch, Corners::Calm);
    return arid & (inner(smooth, 5) | (inner(smooth, 1) & specks));
  };
  fill(out.ground, frayed(drifts), "dry.dunes");
  fill(out.ground, frayed(around(high)), "dry.gravel");
  fill(out.ground, frayed(cells(",")), "dry.mud");
}

// Sand has blown over the edges of a square.
void Painter::paintSlabs(const Mask& paving) {
  fill(out.ground, inner(paving, 3) | (paving & patterned("dry.specks")), "dry.slabs");
}

// High ground is worn into shallow steps.
void Painter::paintBareRock(const Mask& path) {
  const Mask arid = aridGround();
  if (!any(arid)) return;
  const Mask bare = arid & inner(top, 7) & ~path;
  const Mask steps = bare & patterned("dry.steps"), lit = bare & patterned("dry.lips");
  const int upland = materialOf(ink("upland"));
  for (Picture* picture : {&out.ground, &out.rock}) {
    Mask its(width, height);
    for (size_t i = 0; i < its.values.size(); i++) its.values[i] = materialOf(picture->pixels[i]) == upland;
    shade(*picture, its & steps, -1);
    shade(*picture, its & lit, 1);
  }
}
