#include "mapper/painting/Painter.h"

void Painter::paintWater(const Mask& water, const Mask& sand) {
  Plane<std::uint8_t> deep = distance(water, 9);
  const Mask low = shallows(), ripples = patterned("ripples");
  const Mask shallow = frayed(low, ripples), wading = frayed(low, ripples, 7);
  Ink inks[] = {Empty,          ink("water:5"), ink("water:4"), ink("water:4"),
                ink("water:3"), ink("water:3"), ink("water:3"), ink("water:3"),
                ink("water:3"), ink("water:2"), ink("water:2")};
  for (int y = 0; y < height; y++) {
    for (int x = 0; x < width; x++) {
      int ring = deep.at(x, y);
      if (ring == 0) continue;
      Ink& each = out.ground.at(x, y);
      each = ring == 6 && (x + y) % 16 < 9 ? inks[2] : inks[ring];
      if (ring > 3 && wading.at(x, y)) each = inks[shallow.at(x, y) ? 2 : 4];
    }
  }
  const Mask calm = inner(shallow & water, 5), crests = patterned("wavelets");
  paint(out.ground, calm & crests, ink("water:5"));
  paint(out.ground, calm & moved(crests, 0, 1), ink("water:3"));
  Picture unbanked = out.ground;
  // The bank above the water.
  const char* face[] = {"dirt:2", "dirt:1", "dirt:0", "water:1", "water:2", "water:2"};
  for (int down = 6; down > 0; down--) {
    Mask row = water & ~moved(water, 0, down);
    if (!sand.values.empty()) row = row & inner(~sand, 4 + down);  // it runs out towards a beach
    paint(out.ground, row, ink(face[down - 1]));
  }
  Mask above = moved(water, 0, -1), beside = moved(water, 1, 0) | moved(water, -1, 0);
  paint(out.ground, ~water & above, ink("grass:5"));
  paint(out.ground, ~water & moved(water, 0, 1), ink("grass:1"));
  paint(out.ground, ~water & beside & ~above, ink("grass:1"));
  if (!sand.values.empty()) {
    for (size_t i = 0; i < sand.values.size(); i++)
      if (sand.values[i]) out.ground.pixels[i] = unbanked.pixels[i];
    paintDepths();
    paintBeach(water, sand, shallow);
  }
  out.water = shapes.smooth(waters(), Corners::Soft);
  if (any(cells("<"))) paintDecks(water);
}

// Below planks, too. Those with none beside them lie on the bank, or far inside a wide deck.
Mask Painter::waters() const {
  const Mask open = cells("~-");
  const Mask beside = moved(open, 1, 0) | moved(open, -1, 0) | moved(open, 0, 1) | moved(open, 0, -1);
  return open | (cells("<") & beside);
}

// The ground on which she wades, and a little more. Light water lies against it and frays towards the deep.
Mask Painter::shallows() const {
  constexpr int Further = 10;
  const Mask bank = shapes.smooth(cells("-") | ~waters(), Corners::Soft);
  const auto grown = [](const Mask& mask) { return ~inner(~mask, Further); };
  return bank | (grown(bank) & grown(enlarged(cells("-"))));
}

// Two darker tones, one and three cells from the shore.
void Painter::paintDepths() {
  Mask open = surrounded(cells("~<")) & surrounded(surrounded(~cells(":"))), ripples = patterned("ripples");
  for (const char* tone : {"deep:3", "deep:2"}) {
    paint(out.ground, frayed(shapes.smooth(open, Corners::Soft), ripples), ink(tone));
    open = surrounded(surrounded(open));
  }
}

// Wet sand, a line of surf, and water that the sand shines through.
void Painter::paintBeach(const Mask& water, const Mask& sand, const Mask& shallow) {
  Plane<std::uint8_t> dry = distance(~water, 8), wet = distance(water, 9);
  Mask ripples = patterned("ripples");
  auto band = [&](const Plane<std::uint8_t>& far, int most) {
    return sand & where(far, [&](int each) { return each > 0 && each <= most; });
  };
  paint(out.ground, band(dry, 5) | (band(dry, 8) & ripples), ink("dirt:2"));
  paint(out.ground, band(dry, 1), ink("dirt:1"));
  paint(out.ground, sand & water & ~frayed(water, ripples) & ~shallow, ink("water:3"));
  paint(out.ground, band(wet, 5) | (band(wet, 9) & ripples), ink("water:4"));
  paint(out.ground, band(wet, 2), ink("water:5"));
}

// Planks lie across the way: a deck runs east and west where it is longer than deep.
Mask Painter::decksAcross() const {
  Mask planks = cells("<"), across = planks;
  auto run = [&](int x, int y, int right, int down) {
    int length = 0;
    for (; planks.holds(x, y) && planks.at(x, y); x += right, y += down) length++;
    return length;
  };
  for (int y = 0; y < planks.height; y++)
    for (int x = 0; x < planks.width; x++)
      across.at(x, y) = run(x, y, 1, 0) + run(x, y, -1, 0) > run(x, y, 0, 1) + run(x, y, 0, -1);
  return across;
}

void Painter::paintDecks(const Mask& water) {
  Mask planks = cells("<"), across = decksAcross();
  Mask deck = out.deck = enlarged(planks), sideways = enlarged(across);
  fill(out.ground, deck & sideways, "boards", true);
  fill(out.ground, deck & ~sideways, "boards");
  paint(out.ground, upperEdge(deck, 3) | leftEdge(deck, 3) | leftEdge(deck, -3), ink("wood:2"));
  paint(out.ground, ~boxed(deck, 2) & deck, ink("wood:4"));
  // Below its front edge are a beam, the stilts and their shadow.
  Mask front = upperEdge(deck, -1) & moved(water, 0, -3);
  const Mask shadow = frayed(moved(deck, 6, 6) | moved(deck, 6, 10), patterned("ripples"), 3);
  paint(out.ground, shadow & water & ~deck, ink("deep:1"));
  Picture stilts = piece("stilts");
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++)
      if (front.at(x, y)) out.ground.draw(stilts.part(x % stilts.width, 0, 1, stilts.height), x, y);
  paint(out.ground, deck & ~boxed(deck, 1), ink("wood:1"));

  auto wet = [&](int x, int y) {
    return text.cells.holds(x, y) && (text.cells.at(x, y) == '~' || text.cells.at(x, y) == '-');
  };
  for (int y = 0; y < text.height(); y++) {
    for (int x = 0; x < text.width(); x++) {
      if (!planks.at(x, y)) continue;
      int left = x * CellSize, above = y * CellSize;
      if (!across.at(x, y) && y % 2 == 0) {
        if (wet(x - 1, y)) out.posts.emplace_back(left + 2, above + 10);
        if (wet(x + 1, y)) out.posts.emplace_back(left + 14, above + 10);
      }
    }
    // Along the way they stand at both ends of each side, and evenly between, as far as there is water.
    for (auto [side, foot] : {std::pair(-1, 3), {1, 15}}) {
      const auto open = [&](int x) { return across.at(x, y) && !planks.near(x, y + side); };
      for (int first = 0, end; first < text.width(); first = end + 1) {
        for (end = first; end < text.width() && open(end);) end++;
        const int gaps = (end - first + 1) / 3, inset = gaps ? 4 : CellSize / 2;
        const int length = (end - first) * CellSize - 2 * inset;
        for (int i = 0; end > first && i <= gaps; i++) {
          const int at = first * CellSize + inset + length * i / std::max(gaps, 1), x = at / CellSize;
          if (wet(x - 1, y + side) || wet(x, y + side) || wet(x + 1, y + side))
            out.posts.emplace_back(at, y * CellSize + foot);
        }
      }
    }
  }
}
