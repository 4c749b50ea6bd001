#include "mapper/painting/Painter.h"

#include <array>
#include <stdexcept>

#include "mapper/painting/Linings.h"

namespace {

// How far a border sways in each row of a cell.
constexpr int Sway[CellSize] = {0, 1, 1, 2, 3, 3, 2, 0, -1, -1, 0, 2, 2, 1, -1, -1};

// No slivers, which look like cracks, and no patches that a single tree would not fill.
Mask withoutPatches(const Mask& gaps) {
  const auto core = [](const Mask& mask) {
    constexpr int Deep = 10;
    return where(distance(mask, Deep), [](int deep) { return deep > Deep; });
  };
  return gaps & ~core(~core(gaps));
}

// Its edge sways the same way in every cell, for there is no room for more tiles.
Mask swaying(const Mask& mask) {
  const Plane<std::uint8_t> deep = distance(mask, 5);
  Mask result(mask.width, mask.height);
  for (int y = 0; y < mask.height; y++)
    for (int x = 0; x < mask.width; x++) result.at(x, y) = deep.at(x, y) > 1 + Sway[(x + 2 * y) % CellSize];
  return result;
}

// Its rows are pushed to and fro, or its sides would be straight. No further cell is touched: it would need
// a tile.
Mask meandering(const Mask& mask) {
  constexpr int Aside[CellSize] = {0, 1, 1, 2, 1, 1, 0, 0, 0, 0, -1, -1, -2, -1, -1, 0};
  Mask result = enlarged(cellsWith(mask));
  for (int y = 0; y < mask.height; y++)
    for (int x = 0; x < mask.width; x++) {
      // A corner keeps its slope, or the way would end in a straight cut.
      const int from = x + Aside[y % CellSize];
      const bool corner = mask.near(from, y - 4) != mask.near(from, y + 4);
      result.at(x, y) &= mask.near(corner ? x : from, y);
    }
  return result;
}

// Steps of a single cell in a cliff's side, with the cells around their slope. A face would stick out there
// like a knob.
Mask smallSteps(const Mask& high) {
  Mask result(high.width, high.height);
  for (int y = 0; y < high.height; y++) {
    for (int x = 0; x < high.width; x++) {
      if (!high.at(x, y) || high.near(x, y + 1)) continue;
      for (int out : {-1, 1}) {
        const bool open = !high.near(x + out, y) && !high.near(x + out, y - 1);
        if (!open || !high.near(x - out, y + 1) || !high.near(x - out, y + 2)) continue;
        for (int row = std::max(0, y - 3); row < std::min(y + 2, high.height); row++) result.at(x, row) = 1;
      }
    }
  }
  return result;
}

}  // namespace

Painter::Painter(const Art& art, const Shapes& shapes, const LevelText& text, const Region& region,
                 const Mask& scenery, Slips& slips)
    : art(art),
      shapes(shapes),
      text(text),
      scenery(scenery),
      slips(slips),
      region(region),
      width(text.width() * CellSize),
      height(text.height() * CellSize),
      heights(text.width(), text.height()),
      fences(text.width(), text.height()),
      hedges(text.width(), text.height()),
      face(width, height),
      top(width, height),
      rails(width, height) {
  for (char letter : text.name) seed += static_cast<unsigned char>(letter);
  for (const Thing& thing : text.things) {
    if (thing.kind != "fence" && thing.kind != "hedge") continue;
    Mask& drawn = thing.kind == "fence" ? fences : hedges;
    if (drawn.holds(thing.column(), thing.row())) drawn.at(thing.column(), thing.row()) = 1;
  }
  for (Picture* picture :
       {&out.ground, &out.trim, &out.rock, &out.wood, &out.marks, &out.standing, &out.over})
    *picture = Picture(width, height);
  for (Mask* mask : {&out.rockShade, &out.woodShade, &out.steep, &out.highland, &out.forest, &out.solid,
                     &out.water, &out.deck})
    *mask = Mask(width, height);
  // Every fifth corner is alike, across and down: that takes few tiles, and nobody sees it come again.
  constexpr double depths[] = {0, .9, .35, 1, .15};
  Plane<double> corners(text.width() + 1, text.height() + 1);
  for (int y = 0; y < corners.height; y++)
    for (int x = 0; x < corners.width; x++) corners.at(x, y) = depths[(x + 2 * y) % 5];
  bays = hills(corners, width, height, CellSize);
  out.feet = Mask(text.width(), text.height());
}

Painting Painter::draw() {
  measureHeights();
  if (!text.lands.values.empty()) divideLands();
  if (region.built)
    paintRoom();
  else if (region.hedged)
    paintGarden();
  else
    paintOutdoors();
  paintStanding();
  if (!text.over.values.empty()) paintOver();
  if (!text.lands.values.empty()) giveWatersToLands();
  return std::move(out);
}

// Lands reach into each other with tongues and tufts, which never come again in the same way.
void Painter::divideLands() {
  const Plane<double> tongues = hills(width, height, seed, 22), waves = hills(width, height, seed + 1, 7);
  const Mask tufts = patterned("tufts");
  out.lands = Plane<std::uint8_t>(width, height);
  for (std::uint8_t land = 1; land < 5; land++) {
    Mask its = shapes.smooth(where(text.lands, [&](auto each) { return each == land; }), Corners::Soft);
    for (int y = 0; y < height; y++) {
      for (int x = 0; x < width; x++) {
        const int off = int(tongues.at(x, y) * 24 + waves.at(x, y) * 10) - 17 + tufts.at(x, y) * 3;
        if (its.near((x + off) / 2, (y + off) / 2)) out.lands.at(x, y) = land;
      }
    }
  }
}

// A river between two lands has the colour of the one that most of it lies in.
void Painter::giveWatersToLands() {
  int water = materialOf(ink("water")), deep = materialOf(ink("deep"));
  Mask left(width, height);
  for (size_t i = 0; i < left.values.size(); i++) {
    int material = materialOf(out.ground.pixels[i]);
    left.values[i] = out.deck.values[i] || material == water || material == deep;
  }
  for (int start = 0; start < width * height; start++) {
    const std::vector<int> river = takePart(left, start);
    if (river.empty()) continue;
    std::array<int, 5> share{};
    for (int pixel : river) share[out.lands.values[size_t(pixel)]]++;
    auto land = std::uint8_t(std::max_element(share.begin(), share.end()) - share.begin());
    for (int pixel : river) out.lands.values[size_t(pixel)] = land;
  }
}

Ink Painter::ink(std::string_view name) const {
  Ink found = art.palette.ink(name);
  if (found == Empty) throw std::runtime_error("there is no colour " + std::string(name));
  return found;
}

Picture Painter::piece(const std::string& name) const {
  const Piece* found = art.piece(name);
  if (!found) throw std::runtime_error("there is no piece " + name);
  return art.picture(*found);
}

void Painter::put(Picture& into, const std::string& name, int x, int y, bool dark) const {
  Picture picture = piece(name);
  const Piece* anchor = art.piece(name);
  into.draw(dark ? picture.shaded(-1) : picture, x - anchor->x, y - anchor->y);
}

Mask Painter::cells(std::string_view signs) const {
  return where(text.cells, [&](char sign) { return signs.find(sign) != signs.npos; });
}

void Painter::fill(Picture& into, const Mask& mask, const std::string& pattern, bool turned) const {
  fill(into, mask, piece(pattern), turned);
}

void Painter::fill(Picture& into, const Mask& mask, const Picture& one, bool turned) const {
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++)
      if (mask.at(x, y))
        into.at(x, y) =
            turned ? one.ink(y % one.width, x % one.height) : one.ink(x % one.width, y % one.height);
}

// Has bays on every side, so that nobody sees the cells in which a patch was drawn, and specks along its
// edge.
Mask Painter::frayed(const Mask& patch, const Mask& specks, int deepest) const {
  const Plane<std::uint8_t> deep = distance(patch, 15);
  // Where a bay closes as fast as the patch gets deeper, its side would be straight: so its rows sway.
  Mask result(width, height);
  for (int y = 0; y < height; y++) {
    for (int x = 0; x < width; x++) {
      const int aside = x + Sway[y % CellSize];
      const int bay = int(bays.near(aside, y) * deepest);
      result.at(x, y) = deep.near(aside, y) > bay + (specks.at(x, y) ? 1 : 4);
    }
  }
  return result;
}

// Where such a pattern has any pixel.
Mask Painter::patterned(const std::string& pattern) const {
  return repeated(drawnOn(piece(pattern)), width, height);
}

// # is one storey up, % two. What lies closed in behind the upper end of stairs is as high as they lead.
void Painter::measureHeights() {
  const Plane<char>& cells = text.cells;
  Plane<int> parts(cells.width, cells.height);  // 0 is wall, the open areas are numbered
  auto walled = [&](int x, int y) {
    return std::string_view("#%+^").find(cells.at(x, y)) != std::string_view::npos;
  };
  int count = 0;
  for (int y = 0; y < cells.height; y++) {
    for (int x = 0; x < cells.width; x++) {
      heights.at(x, y) = cells.at(x, y) == '%' ? 2 : cells.at(x, y) == '#';
      if (walled(x, y) || parts.at(x, y)) continue;
      parts.at(x, y) = ++count;
      std::vector<std::pair<int, int>> open{{x, y}};
      while (!open.empty()) {
        auto [column, row] = open.back();
        open.pop_back();
        for (auto [right, down] : {std::pair(-1, 0), {1, 0}, {0, -1}, {0, 1}}) {
          int nextX = column + right, nextY = row + down;
          if (!cells.holds(nextX, nextY) || walled(nextX, nextY) || parts.at(nextX, nextY)) continue;
          parts.at(nextX, nextY) = count;
          open.emplace_back(nextX, nextY);
        }
      }
    }
  }
  std::vector<int> storeys(size_t(count) + 1);
  for (int pass = 0; pass < 2; pass++) {  // twice, for stairs that begin where others end
    for (int y = 0; y < cells.height; y++) {
      for (int x = 0; x < cells.width; x++) {
        if (cells.at(x, y) != '+' || (y > 0 && cells.at(x, y - 1) == '+')) continue;
        int end = y;
        while (end < cells.height && cells.at(x, end) == '+') end++;
        int above = y > 0 ? parts.at(x, y - 1) : 0, below = end < cells.height ? parts.at(x, end) : 0;
        if (above && above == below)
          slips.add(text.rowPlace(y), "the stairs in column " + std::to_string(x) +
                                          " lead to ground that is not closed in by #");
        int storey = storeys[size_t(below)] + 1;
        if (above) storeys[size_t(above)] = storey;
        for (int row = y; row < end; row++) heights.at(x, row) = storey;
      }
    }
  }
  for (size_t i = 0; i < parts.values.size(); i++)
    if (storeys[size_t(parts.values[i])]) heights.values[i] = storeys[size_t(parts.values[i])];
}

void Painter::paintOutdoors() {
  paint(out.ground, Mask(width, height, 1), ink("grass:3"));
  Plane<double> large = hills(text.width(), text.height(), seed, 6),
                small = hills(text.width(), text.height(), seed + 1, 3);
  Mask low = where(heights, [](int storey) { return storey == 0; });
  // The grass is darker beside a wood, and lighter here and there in the open.
  Mask shady = region.planted ? around(cells("^")) & low : Mask(text.width(), text.height());
  Mask light = surrounded(cells(".") & low & ~shady);
  for (size_t i = 0; i < light.values.size(); i++)
    light.values[i] &= large.values[i] * .75 + small.values[i] * .25 > .56;
  // Half of the cells along the edges are left out, or their long straight sides would show through any
  // fringe.
  Mask notched(text.width(), text.height());
  for (int y = 0; y < text.height(); y++)
    for (int x = 0; x < text.width(); x++) notched.at(x, y) = pick(x, y, 2, int(seed));
  light &= surrounded(light) | notched;
  shady &= cells("^") | notched;
  const Mask tufts = patterned("tufts");
  paint(out.ground, frayed(shapes.smooth(light | cells(","), Corners::Soft), tufts), ink("grass:4"));
  paint(out.ground, frayed(shapes.smooth(shady, Corners::Soft), tufts), ink("grass:2"));
  paintSand(light);
  paintRiverbed();

  Mask water = inner(shapes.smooth(waters()));
  Mask paving = inner(shapes.smooth(cells("="), Corners::Soft), 3);
  // A path that touches water is a beach: it goes on below. So it does at a cliff, along whose foot a thin
  // line of grass would run.
  const Mask foot = cells("#%") & ~inner(~(cells(":") & low), 1);
  const Mask ways = cells(region.arid ? ":+" : ":=+") | foot | (around(cells(":")) & cells("~-<="));
  Mask sand = meandering(inner(shapes.smooth(ways)));
  sand = bitten(bitten(sand, "0100201002100100", true), "0100102001001020", false);
  const Mask path = sand & ~water & ~enlarged(foot);
  for (int storey = 1; storey <= 2; storey++) paintCliff(storey, path);
  out.rock.draw(rails, 0, 0);
  paintPath(sand, ~(sand | paving | water));
  paintBareRock(path);
  paintSoil();
  // The sand of a path lies over the outer stones of a square.
  const Mask swept = frayed(~shapes.smooth(cells(":"), Corners::Soft), tufts);
  if (any(paving)) region.arid ? paintSlabs() : paintPaving(paving & swept);
  if (any(water)) paintWater(water, sand);
  // A cliff's shadow would make the surf at its foot look like dirt.
  out.rockShade &= inner(~water, 6);
  if (any(cells("^"))) paintWood();
  paintPits();
  paintSky();
  scatterMarks();
}

void Painter::paintPath(const Mask& path, const Mask& free) {
  paint(out.ground, path, ink("dirt:3"));
  Mask trodden = where(distance(path, 9), [](int deep) { return deep > 7; });
  paint(out.ground, bitten(trodden, "0102010001020100", true), ink("dirt:4"));
  paint(out.ground, leftEdge(path), ink("dirt:2"));
  paint(out.ground, upperEdge(path, 2), ink("dirt:2"));
  paint(out.ground, upperEdge(path), ink("dirt:1"));
  paint(out.ground, free & moved(path, 0, 1), ink("grass:2"));
  paint(out.ground, free & moved(path, 0, -1), ink("grass:5"));
}

void Painter::paintSoil() {
  const Mask soil = ~inner(~enlarged(cells(";")), 3);
  if (any(soil)) fill(out.ground, frayed(soil, patterned("tufts"), 3), "soil");
}

// Bands that grow lighter towards the horizon, and stars.
void Painter::paintSky() {
  const Plane<char>& signs = text.cells;
  Mask sky = cells("`");
  int first = -1, last = 0;
  for (int y = 0; y < text.height(); y++) {
    for (int x = 0; x < text.width(); x++) {
      if (signs.at(x, y) == '`') last = y + 1, first = first < 0 ? y : first;
      if (signs.at(x, y) == '^' && y > 0 && signs.at(x, y - 1) == '`') sky.at(x, y) = 1;  // behind the crowns
    }
  }
  if (first < 0) return;
  Ink inks[12];  // two ramps, the steps of one between those of the other
  for (int i = 0; i < 12; i++) inks[i] = ink((i % 2 ? "dusk:" : "sky:") + std::to_string(i / 2));
  for (int y = 0; y < height; y++) {
    int shade = (y - first * CellSize) * 12 / ((last - first) * CellSize);
    for (int x = 0; x < width; x++)
      if (sky.at(x / CellSize, y / CellSize)) out.ground.at(x, y) = inks[std::clamp(shade, 0, 11)];
  }
  // Stars are part of the sky, so that clouds can pass before them.
  Picture marks = std::exchange(out.marks, Picture(width, height));
  for (int y = first; y < last; y++)  // fewer towards the horizon
    for (int x = 0; x < text.width(); x++)
      if (signs.at(x, y) == '`' && pick(x, y, 3 + 6 * (y - first) / (last - first), int(seed)) == 0)
        stamp(out.marks, {"star.s", "star.s", "star.m", "star.s"}, x, y, pick(x, y, 5, int(seed) + 1));
  out.ground.draw(out.marks, 0, 0);
  out.marks = std::move(marks);
}

// The cliffs go on downwards, into the dark.
void Painter::paintPits() {
  Mask pits = cells("_");
  if (!any(pits)) return;
  if (region.palette == "night") {  // nothing at all: the picture ends there
    Mask end = enlarged(pits);
    for (auto [near, shade] : {std::pair(11, "grass:1"), {5, "grass:0"}, {2, "sky:0"}})
      paint(out.ground, bitten(moved(end, 0, -near), "0213102010320101", true) & ~moved(end, 0, near),
            ink(shade));
    paint(out.ground, end, ink("black:0"));
    return;
  }
  const Mask pit = inner(shapes.smooth(pits));
  paint(out.ground, pit, ink("dark:0"));
  paint(out.ground, outline(pit), ink("upland:5"));
  const Picture far = piece("dry.chasm"), side = piece("dry.brink");
  Brush(art, out.ground).line(pit, {far, side, side.part(0, 0, side.width, 2), side});
  paint(out.ground, pit & ~inner(pit, 1), ink("rock:0"));
}

// Whole stones from one fixed block of them; a stone is laid where its middle lies on the paving. The rows
// bend a little, and each third one has higher stones: no joint runs straight on.
void Painter::paintPaving(const Mask& paving) {
  constexpr int block = 32, rows[] = {0, 5, 10, 16, 21, 26};
  struct Stone {
    int x, y;
    Picture picture;
  };
  std::vector<Picture> pictures;
  for (const char* name : {"cob.1", "cob.1", "cob.2", "cob.3", "cob.3", "cob.4", "cob.5", "cob.6"})
    pictures.push_back(piece(name));
  std::vector<Stone> stones;
  Dice dice(4);
  for (int row : rows) {
    int x = dice.below(6);
    for (int left = block; left >= 4;) {
      std::vector<const Picture*> fitting;
      for (const Picture& picture : pictures)
        if (picture.width <= left) fitting.push_back(&picture);
      if (fitting.empty()) break;
      Picture stone = *fitting[size_t(dice.below(int(fitting.size())))];
      int wide = stone.width;
      if (left - wide < 4 && left > wide)
        wide = left;
      else if (dice.fraction() < .35 && left - wide > 5)
        wide++;
      if (row % 16 == 10) {
        Picture higher(stone.width, stone.height + 1);
        higher.draw(stone, 0, 1);
        higher.draw(stone.part(0, 0, stone.width, 3), 0, 0);
        stone = higher;
      }
      const int bend = (x + stone.width / 2) % block / 8 % 2;
      stones.push_back({x % block, row + bend, stone});
      x += wide;
      left -= wide;
    }
  }

  Mask inside = where(distance(paving, 3), [](int deep) { return deep > 2; });
  paint(out.ground, inside, ink("cobble:1"));
  for (int down = -block; down <= height; down += block) {
    for (int right = -block; right <= width; right += block) {
      for (const Stone& stone : stones) {
        int x = right + stone.x, y = down + stone.y;
        int middleX = x + stone.picture.width / 2, middleY = y + stone.picture.height / 2;
        if (paving.holds(middleX, middleY) && paving.at(middleX, middleY))
          out.ground.draw(stone.picture, x, y);
      }
    }
  }
  int cobble = materialOf(ink("cobble:0"));
  Mask laid(width, height);
  for (size_t i = 0; i < laid.values.size(); i++) {
    Ink each = out.ground.pixels[i];
    laid.values[i] = materialOf(each) == cobble && shadeOf(each) >= 2;
  }
  shade(out.ground, moved(laid, 0, 1) & ~laid & ~inside, -2);
}

void Painter::paintCliff(int storey, const Mask& path) {
  Mask high = where(heights, [&](int each) { return each >= storey; });
  if (!any(high)) return;
  Picture wall = piece(std::string(region.face));
  Mask rock = inner(shapes.smooth(high) | enlarged(cells("+") & high), 1);
  Plane<std::uint8_t> above = heightAbove(rock, wall.height);
  Mask hanging = where(above, [&](int each) { return each < wall.height; }) & rock;
  const Mask slopes = enlarged(smallSteps(high));  // they sway a little into the cells beside them
  hanging &= ~(moved(slopes, 4, 0) | moved(slopes, -4, 0));
  for (int step = 1; step < 8; step++) {  // towards them the face gets lower
    const Mask tall = where(above, [&](int each) { return each >= 3 * step; });
    hanging &= ~(tall & (moved(slopes, 4 + step, 0) | moved(slopes, -4 - step, 0)));
  }
  const Mask flat = rock & ~hanging;

  paint(out.rock, rock, Empty);
  out.rockShade &= ~rock;
  const Mask arid = aridGround();
  const Picture strata = piece("strata");
  for (int y = 0; y < height; y++) {
    for (int x = 0; x < width; x++) {
      const Picture& its = arid.at(x, y) ? strata : wall;
      if (hanging.at(x, y)) out.rock.at(x, y) = its.ink(x % its.width, its.height - 1 - above.at(x, y));
    }
  }
  top = (top & ~rock) | flat;

  // Seen from above the sides and the back are narrow faces, and the turf hangs over all of them.
  Mask steps = enlarged(cells("+"));
  Mask turf = flat & moved(rock, 6, 0) & moved(rock, -6, 0) & moved(rock, 0, 4);
  Mask edges = enlarged(cellsWith(rock & ~inner(turf, 2)));
  Ink tone = Ink(ink(region.top) + storey - 1);  // the higher, the lighter
  paint(out.ground, enlarged(high) & ~edges, tone);
  paint(out.rock, turf & edges & ~path, tone);
  fill(out.rock, flat & ~turf, "cliffside");
  fill(out.rock, flat & ~turf & arid, "strata.side");
  shade(out.rock, flat & ~turf & moved(turf, 6, 0) & ~moved(rock, -6, 0), -1);
  shade(out.rock, leftEdge(hanging & rock, -3) & leftEdge(rock, -3), -1);
  std::string topMaterial(region.top.substr(0, region.top.find(':')));
  Mask lip = turf | (bitten(moved(turf, 0, 3), "0123210123320012", false) & hanging & ~steps);
  paint(out.rock, rock & ~lip & (moved(lip, 0, 1) | moved(lip, 1, 0)), ink("rock:1"));
  paint(out.rock, lip & ~inner(turf, 2) & ~path, ink(topMaterial + ":5"));
  paint(out.rock, upperEdge(lip, -1) | leftEdge(lip, -1), ink(topMaterial + ":2"));
  paint(out.rock, outline(rock), ink("rock:0"));

  // Stones lie at the foot of straight faces.
  Mask foot = moved(high, 0, 1) & ~high & cells(".#");
  foot &= moved(foot, 1, 0) & moved(foot, -1, 0);
  for (int y = 0; y < text.height(); y++)
    for (int x = 0; x < text.width(); x += 2)
      if (foot.at(x, y) && pick(x, y, 2, int(seed))) put(out.rock, "scree", x * CellSize, y * CellSize + 1);

  Mask stairs = steps & rock;
  if (any(stairs)) paintStairs(stairs);
  hanging &= ~stairs;
  out.rockShade |= (moved(hanging, 0, 4) | moved(rock & ~stairs, 6, 4)) & ~rock & ~moved(stairs, 0, 4);
  out.rockShade |= moved(stairs, 0, 2) & ~rock;
  face = (face & ~rock) | hanging;
  out.steep = (out.steep & ~rock) | hanging | (flat & ~turf & ~stairs);
  out.highland = (out.highland & ~rock) | (inner(turf, 2) & edges & ~path);
  Mask rim = where(distance(rock, 8), [](int deep) { return deep > 0 && deep <= 8; });
  out.solid = (out.solid & ~rock) | ((hanging | rim) & ~stairs);
}

// The dark between the trunks, and the shadow of the crowns.
void Painter::paintWood() {
  Mask wood = shapes.smooth(cells("^"), Corners::Soft);
  out.solid |= wood;
  if (!region.planted) return paintLeaves(wood);
  out.forest = wood;
  const Mask tufts = patterned("tufts");
  // A narrow wood has no inside.
  const Mask thick = shapes.smooth(surrounded(cells("^")), Corners::Wobbly);
  const Mask gaps = inner(thick, 7) & moved(thick, 0, 12);
  const Mask dark = swaying(withoutPatches(gaps));
  paint(out.wood, dark, ink("thicket:2"));
  paint(out.wood, dark & moved(thick, 0, -11), ink("thicket:1"));
  const Mask crowns = moved(wood, 0, 18) | (moved(wood, 0, 11) & tufts);
  // Only on grass does it fray: elsewhere its tongues would look like dirt.
  const Mask bare = enlarged(where(heights, [](int storey) { return storey > 0; }) | cells("~-:="));
  out.woodShade |=
      crowns & ((frayed(wood | moved(wood, 0, CellSize), tufts) & ~bare) | (moved(wood, 0, 3) & bare));
  // Light that falls between it and a cliff's shadow would look like a smear.
  out.woodShade |= moved(out.rockShade, 6, 0) & moved(out.woodShade, -6, 0) & ~out.rockShade;
}

// A wood far away: a sea of leaves over a dark undergrowth with trunks.
void Painter::paintLeaves(const Mask& wood) {
  Mask crowns = wood & moved(wood, 0, -11) & moved(wood, 0, 5) & moved(wood, 4, 0) & moved(wood, -4, 0);
  Mask core = wood & moved(wood, 7, 0) & moved(wood, -7, 0) & moved(wood, 0, 9);
  paint(out.wood, core, ink("green:1"));
  paint(out.wood, core & ~moved(wood, 0, -13), ink("green:0"));
  paint(out.wood, core & ~moved(wood, 0, -3), ink("green:1"));
  Mask lowerEdge = wood & ~moved(wood, 0, -1);
  for (int i = 0; i * 8 + 3 < width; i++) {
    if (i % 4 == 3) continue;
    for (int y = 0; y < height; y++)
      if (lowerEdge.at(i * 8 + 3, y))
        put(out.wood, i % 2 ? "woodtrunk.2" : "woodtrunk.1", i * 8 + 3, y - i % 4);
  }
  constexpr const char* clumps[] = {"clump.d", "clump.a", "clump.d", "clump.b"};
  constexpr int lower[] = {0, 1, 2, 1};
  for (int row = 1; (row - 1) * 8 <= height; row++) {
    int y = (row - 1) * 8;
    for (int column = 0, x = row % 2 * 8 - 8; x <= width; column++, x += 16) {
      if (x < 0 || !crowns.near(x, y)) continue;
      int which = row % 4 * 3 + column % 2;
      put(out.wood, clumps[which % 4], x, y + lower[which % 4], which % 3 == 1);
    }
  }
  out.wood = out.wood.outlined();
  const Mask leaves = drawnOn(out.wood);
  out.woodShade |= moved(leaves, 1, 3) & ~leaves & ~moved(leaves, 0, -6);
}

// Rock that spans the way.
void Painter::paintOver() {
  Picture wall = piece(std::string(region.face));
  constexpr int hangs = 15, headroom = 7;
  Mask span = shapes.smooth(text.over);
  span &= moved(span, 0, -headroom);
  Plane<std::uint8_t> above = heightAbove(span, hangs);
  Mask hanging = where(above, [](int each) { return each < hangs; }) & span & ~top, flat = span & ~hanging;
  paint(out.over, flat, ink(region.top));
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++)
      if (hanging.at(x, y)) out.over.at(x, y) = wall.at(x % wall.width, hangs - 1 - above.at(x, y));
  paint(out.over, flat & moved(hanging, 0, -1), ink("rock:5"));
  paint(out.over, hanging & ~moved(span, 0, -1), ink("rock:0"));
  fill(out.over, upperEdge(span, 5) & ~top, "cliffside");
  paint(out.over, upperEdge(span) & ~top, ink("rock:0"));
  out.rockShade |= (span | moved(span, 4, 12)) & ~face & ~top;
}

void Painter::scatterMarks() {
  // Cells that are all of one material.
  auto only = [&](const char* name) {
    int material = materialOf(ink(name));
    Mask other(width, height);
    for (size_t i = 0; i < other.values.size(); i++)
      other.values[i] = materialOf(out.ground.pixels[i]) != material;
    return ~cellsWith(other | out.solid);
  };
  Mask bare = only("grass") | only("upland"), way = only("dirt") & cells(":");
  Mask open = (only("deep") | only("water")) & surrounded(cells("~"));
  Mask beach = around(around(cells("~")));
  int salt = int(seed);
  for (int y = 0; y < text.height(); y++) {
    for (int x = 0; x < text.width(); x++) {
      const auto& marks = text.regionAt(x, y).marks;
      std::vector<std::string> common = marks[0];
      common.insert(common.end(), marks[1].begin(), marks[1].end());
      if (bare.at(x, y) && pick(x, y, 4, salt) == 0)
        stamp(out.marks, pick(x, y, 5, salt + 1) == 0 ? marks[2] : common, x, y, pick(x, y, 6, salt + 2));
      else if (open.at(x, y) && pick(x, y, 3, salt + 3) == 0)  // below whatever swims there
        stamp(out.ground, {"wave.1", "wave.2", "wave.3"}, x, y, pick(x, y, 4, salt + 2));
      else if (way.at(x, y) && beach.at(x, y) && pick(x, y, 4, salt + 3) == 0)
        stamp(out.marks, {"b.shell", "b.weed", "d.stone.1", "b.shell", "b.star", "d.stone.2"}, x, y,
              pick(x, y, 5, salt + 2));
      else if (way.at(x, y) && pick(x, y, 3, salt) == 0)
        stamp(out.marks, {"d.stone.1", "d.stone.2", "d.mark.1", "d.mark.2"}, x, y,
              6 + pick(x, y, 4, salt + 2));
    }
  }
}

// A small family inside one cell, in one of a few fixed patterns.
void Painter::stamp(Picture& into, const std::vector<std::string>& family, int column, int row, int variant) {
  if (family.empty()) return;
  Dice dice(unsigned(variant * 7 + int(family.size()) * 31 + int(family[0].size())));
  std::vector<std::pair<int, int>> members;
  for (int tries = 0; tries < 8 && members.size() < 3; tries++) {
    Picture picture = piece(family[size_t(dice.below(int(family.size())))]);
    if (picture.width > 15) continue;
    int x = dice.below(CellSize - picture.width + 1), y = dice.below(CellSize - picture.height + 1);
    bool crowded = std::any_of(members.begin(), members.end(), [&](auto other) {
      const int aside = std::abs(x - other.first);
      return aside < 3 || (aside < 7 && std::abs(y - other.second) < 5);  // nor below each other
    });
    if (crowded) continue;
    into.draw(picture, column * CellSize + x, row * CellSize + y);
    members.emplace_back(x, y);
  }
}
