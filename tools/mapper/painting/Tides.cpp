// The tide in Revaze: flats that fall dry, and the water that covers them.

#include "mapper/painting/Linings.h"
#include "mapper/painting/Painter.h"

namespace {

// The game floods whole cells. To hide their corners the water laps so many pixels further.
constexpr int Lapping = 4;
constexpr int KerbOfPit = 4;
constexpr std::string_view Waves = "22333444443332211100000011122222";  // 2 is no more and no less

}  // namespace

Mask Painter::floodedCells() const {
  Mask flooded = cells(";~");
  for (const Thing& thing : text.things)
    if (thing.kind == "tide" && flooded.holds(thing.column(), thing.row()))
      flooded.at(thing.column(), thing.row()) = 1;
  return flooded;
}

// The same with a shore that sways: at 1 by two pixels, at 2 by four.
Mask Painter::wavy(const Mask& even, int strength) const {
  const auto wave = [&](int along) { return strength * (Waves[size_t(along) % Waves.size()] - '2'); };
  Mask result(width, height);
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++) result.at(x, y) = even.near(x + wave(y), y + wave(x));
  return result;
}

// It goes on under the walls, so that it has no shore there.
Mask Painter::reachOfTide(const Mask& flooded) const {
  const Mask shape = shapes.smooth(flooded | (cells("#") & ~inner(~flooded, 1)));
  return (wavy(~boxed(~shape, Lapping), 1) & enlarged(around(flooded))) | enlarged(flooded);
}

// A rim of dry sand, and rippled sand.
void Painter::paintFlats() {
  const Mask low = floodedCells() & ~cells("_"), wet = reachOfTide(low), sand = ~inner(~wet, 2);
  paint(out.trim, sand, Empty);
  paint(out.ground, outline(sand), ink("floor:1"));
  paint(out.ground, moved(sand, 0, 2) & ~moved(sand, 0, 1) & ~sand, ink("floor:5"));
  paint(out.ground, sand, ink("dirt:4"));
  fill(out.ground, wet, part(region.floor, "flat"));
  paint(out.ground, upperEdge(sand, 3), ink("dirt:1"));
  paint(out.ground, upperEdge(sand), ink("floor:0"));
}

// Planks stand on piles above the surf. On dry ground they lie, and she steps up on them.
void Painter::paintJetties(const Mask& walls) {
  const std::string name(region.second);
  const Mask planks = cells(","), deck = enlarged(planks);
  const Picture none(1, 1), hem = part(name, "hem");
  const Picture dry = out.ground;
  Brush(art, out.ground).line(~deck, {part(name, "piles"), none, none, part(name, "shade")});
  const Mask wet = enlarged(floodedCells() | cells("_"));
  for (size_t i = 0; i < wet.values.size(); i++)
    if (!wet.values[i]) out.ground.pixels[i] = dry.pixels[i];
  paint(out.rock, ~wet & upperEdge(~deck, 3), ink("relief:1"));
  const Mask boards = deck | enlarged(walls & ~cells("#%") & around(planks));  // on into the doorways
  fill(out.ground, boards, name);
  Brush(art, out.ground).line(boards, {hem, hem, upsideDown(part(name, "beam")), hem});
  paint(out.trim, boards, Empty);
}

// Surf, and the shallows behind it. Water that fills a pit laps over its kerb, also beside a jetty.
void Painter::paintTide(const Mask& rock, const Mask& doors) {
  out.flooded = floodedCells();
  const Mask water = reachOfTide(out.flooded), kerb = ~inner(~enlarged(cells("_")), KerbOfPit);
  const Plane<std::uint8_t> deep = distance(water, 4);
  const Ink rings[] = {Empty, ink("tide:5"), ink("tide:4"), ink("tide:1"), ink("tide:3"), ink("tide:2")};
  shade(out.ground, inner(out.water, 7) & patterned("shell.swell"), 1);  // on the pools that stay
  out.tide = Picture(width, height);
  const Mask above = rock | doors | (enlarged(cells(",")) & ~kerb);
  for (size_t i = 0; i < deep.values.size(); i++)
    if (!above.values[i]) out.tide.pixels[i] = rings[deep.values[i]];
  out.masonry = rock;
}
