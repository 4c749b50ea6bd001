#include "mapper/draft/Draft.h"

#include <cstdio>
#include <exception>
#include <map>
#include <utility>

#include "core/world/Ground.h"
#include "mapper/painting/Linings.h"
#include "mapper/painting/Woods.h"

namespace {

constexpr Colour Shadow{22, 30, 70, 84};

// What each quarter of a cell being solid means for the ground: 1 top left, 2 top right, 4 bottom right, 8
// bottom left. Two opposite quarters are a wall.
constexpr int QuarterCodes[] = {0, 6, 7, 2, 8, 1, 3, 12, 9, 5, 1, 11, 4, 14, 13, 1};

Tile tileAt(const Image& image, int column, int row) {
  Tile tile;
  for (int y = 0; y < CellSize; y++)
    std::copy_n(&image.pixels[size_t(row * CellSize + y) * size_t(image.width) + size_t(column * CellSize)],
                CellSize, &tile[size_t(y * CellSize)]);
  return tile;
}

bool visible(const Tile& tile) {
  return std::any_of(tile.begin(), tile.end(), [](Colour pixel) { return pixel.a != 0; });
}

// Boxes that cover the cells of so many pixels, each as large as can be.
std::vector<Placed> boxesOver(Mask cells, int grain) {
  std::vector<Placed> boxes;
  for (int top = 0; top < cells.height; top++) {
    for (int left = 0; left < cells.width; left++) {
      int right = left, bottom = top;
      while (right < cells.width && cells.at(right, top)) right++;
      if (right == left) continue;
      const auto isCovered = [&](const std::uint8_t* row) {
        return std::find(row + left, row + right, 0) == row + right;
      };
      for (; bottom < cells.height && isCovered(cells.row(bottom)); bottom++)
        std::fill(cells.row(bottom) + left, cells.row(bottom) + right, 0);
      boxes.push_back(solidBox(left * grain, top * grain, right * grain, bottom * grain));
    }
  }
  return boxes;
}

// Walls are as solid in any style, so only the looks change.
void repaint(Painting& painting, const Painting& other, const Wing& wing) {
  for (auto layer : {&Painting::ground, &Painting::trim, &Painting::rock, &Painting::over})
    for (int y = 0; y < painting.ground.height; y++)
      for (int x = int(wing.first) * CellSize;
           x < std::min(int(wing.last + 1) * CellSize, painting.ground.width); x++)
        (painting.*layer).at(x, y) = (other.*layer).ink(x, y);
}

// Trim has a layer of its own, but foam needs that, and carpets lie below it: there it joins the ground.
void sinkTrim(const Art& art, Painting& painting, const Mask& cells) {
  const Mask pixels = enlarged(cells);
  Picture sunk = painting.trim;
  paint(sunk, ~pixels, Empty);
  paint(painting.trim, pixels, Empty);
  Brush(art, painting.ground).draw(sunk, 0, 0);
}

}  // namespace

WorldPlace worldPlace(const std::string& name) {
  WorldPlace place;
  size_t dash = name.find('-');
  std::string land = name.substr(0, dash);
  if (dash == name.npos || (land != "overworld" && land != "jungles")) return place;
  int read = 0;
  place.outside = std::sscanf(name.c_str() + dash + 1, "%2dx%2d%n", &place.column, &place.row, &read) == 2 &&
                  size_t(read) == name.size() - dash - 1;
  return place;
}

World::World(const std::vector<std::string>& all) : names(all.begin(), all.end()) {
  for (const std::string& name : all)
    if (WorldPlace place = worldPlace(name); place.outside) places.emplace(place.column, place.row);
}

bool World::goesOn(const WorldPlace& from, Side side) const {
  return places.contains({from.column + Steps[side].first, from.row + Steps[side].second});
}

void Draft::make(const Art& art, const Shapes& shapes, const Tables& tables, const World& world) {
  if (slips.any()) return;
  map.name = text.name;
  closeEdges(world);
  Placer placer(text, art, tables, slips, map);
  placer.placeAll();
  if (slips.any()) return;
  findScenery(art);
  try {
    Painting painting = Painter(art, shapes, text, *text.region, scenery, slips).draw();
    for (const Wing& wing : text.wings)
      repaint(painting, Painter(art, shapes, text, *wing.region, scenery, slips).draw(), wing);
    solid = painting.solid;
    Mask closed = solid;
    placer.changeSolid(closed);
    writeCodes(closed, placer, rocksInWater(art, tables));
    layKerbs(painting.kerb);
    placer.turnDoors(map.codes);
    footing.emplace(map, tables);
    if (text.region->built) sinkTrim(art, painting, cellsWith(painting.water) | cellsUnder("arpet"));
    cut(art, painting);
    plantWoods(painting, scenery, text, tables, map);
    standPosts(painting, tables);
    steep = std::move(painting.steep);
    findPaving(art, tables, painting.water);
  } catch (const std::exception& error) {
    slips.add({text.file, 1}, error.what());
  }
  gutters = placer.gutters;
  canals = placer.canals;
}

// Shadows and beams of light cover nothing.
void Draft::findScenery(const Art& art) {
  constexpr int Thin = 80;  // the alpha of such light
  scenery = Mask(text.width() * CellSize, text.height() * CellSize);
  std::map<std::string, Image> pictures;
  for (const Placed& thing : map.scenery) {
    if (!art.has(thing.name) || thing.name.find("hadow") != thing.name.npos) continue;
    const auto [known, isNew] = pictures.try_emplace(thing.name);
    Image& picture = known->second;
    if (isNew) picture = art.palette.colour(art.drawing(thing.name).picture);
    const int left = int(thing.x), top = int(thing.y);
    for (int y = 0; y < picture.height; y++)
      for (int x = 0; x < picture.width; x++)
        if (picture.colour(x, y).a > Thin && scenery.holds(left + x, top + y))
          scenery.at(left + x, top + y) = 1;
  }
}

// Where the world ends, a fence keeps the player here.
void Draft::closeEdges(const World& world) {
  const WorldPlace place = worldPlace(text.name);
  for (Side side : {North, East, South, West}) {
    const bool isLast = place.outside && !world.goesOn(place, side);
    std::optional<Place> open;
    for (int i = 0; isLast && i < (side == East || side == West ? text.height() : text.width()); i++) {
      const auto [x, y] = text.edgeCell(side, i);
      const char sign = text.cells.at(x, y);
      if (std::string_view("#%^+").find(sign) != std::string_view::npos) continue;
      open = open.value_or(text.rowPlace(y));
      text.things.push_back(
          {sign == '~' ? "rim" : "fence", double(x), double(y), false, {}, text.rowPlace(y)});
    }
    const std::string name(SideNames[side]);
    if (open && !text.ends.contains(side))
      slips.add(*open, "this is open to the " + name +
                           ", where no screen lies; if that is meant, write: ends " + name);
    if (!open && text.ends.contains(side))
      slips.add(text.ends.at(side),
                "ends " + name + " is not needed: that edge is closed, or a screen lies there");
  }
}

void Draft::objectTo(const Placed& thing, const std::string& reason) {
  const double half = isFlat(thing.name) ? CellSize / 2 : 0;
  const bool isSheet = thing.name.find('/') != thing.name.npos;
  if (thing.meant)
    excused.insert(thing.place.line);
  else
    slips.add(thing.place,
              thing.name + (isSheet ? "" : " at " + cellOf(thing.x + half, thing.y + half)) + " " + reason);
}

void Draft::tellStaleMarks() {
  for (const Thing& thing : text.things)
    if (thing.meant && thing.place.file == text.file && !excused.contains(thing.place.line))
      slips.add(thing.place, "meant is not needed: nothing is wrong with where this stands");
}

// A quarter of a cell is solid if more than half of it is, so what looks free is free. Where a cliff bends
// round it a fifth is enough, or she would stand on the face.
void Draft::writeCodes(const Mask& solid, const Placer& placer, const Mask& rocks) {
  map.codes = Plane<int>(text.width(), text.height());
  Plane<int> closed = map.codes;
  constexpr int half = CellSize / 2;
  Plane<int> filled(2 * text.width(), 2 * text.height());
  for (int y = 0; y < solid.height; y++)
    for (int x = 0; x < solid.width; x++) filled.at(x / half, y / half) += solid.at(x, y);
  const auto isSolid = [&](int x, int y) { return filled.at(x, y) * 2 > half * half; };
  const auto isHigh = [&](int x, int y) {
    const char sign = text.cells.near(x / 2, y / 2);
    return !text.region->built && (sign == '#' || sign == '%');
  };
  const auto isInBend = [&](int x, int y) {
    return filled.at(x, y) * 5 > half * half && !isHigh(x, y) && (isHigh(x, y - 1) || isHigh(x, y + 1)) &&
           (isHigh(x - 1, y) || isHigh(x + 1, y));
  };
  for (int y = 0; y < text.height(); y++) {
    for (int x = 0; x < text.width(); x++) {
      int quarters = 0, bit = 1;
      for (auto [right, down] : {std::pair(0, 0), {1, 0}, {1, 1}, {0, 1}}) {
        if (isSolid(2 * x + right, 2 * y + down) || isInBend(2 * x + right, 2 * y + down)) quarters |= bit;
        bit *= 2;
      }
      closed.at(x, y) = quarters;
      int& code = map.codes.at(x, y);
      code = QuarterCodes[quarters];
      char sign = text.cells.at(x, y);
      if ((sign == '~' || sign == '-') && code != ground::Wall) code = 0;
      if (sign == '+') code = 22;
      if (code == 0) code = sign == '~' ? 21 : sign == '-' ? 30 : sign == '_' ? 27 : sign == '`' ? 26 : 0;
    }
  }
  placer.writeCodes(map.codes);
  closeWaters(closed, rocks);
}

// A swimmer would stand up in a cell that is closed in part. So water stays whole, and boxes stand in it.
void Draft::closeWaters(const Plane<int>& quarters, const Mask& rocks) {
  constexpr int Grain = 4, InCell = CellSize / Grain;
  Mask closed(InCell * text.width(), InCell * text.height());
  for (int y = 0; y < closed.height; y++) {
    for (int x = 0; x < closed.width; x++) {
      constexpr int bits[2][2] = {{1, 2}, {8, 4}};
      const int column = x / InCell, row = y / InCell;
      const bool isWater = ground::isWater(map.codes.at(column, row));
      if (isWater && quarters.at(column, row) & bits[y % InCell * 2 / InCell][x % InCell * 2 / InCell])
        closed.at(x, y) = 1;
      // The tide would carry her over a wall that the level has written.
      const bool isWritten = map.codes.at(column, row) == ground::Wall && quarters.at(column, row) != 15;
      if (isWritten && isFlooded(column, row)) closed.at(x, y) = 1;
      if (isWater || isFlooded(column, row))
        closed.at(x, y) |= rocks.at(x * Grain + Grain / 2, y * Grain + Grain / 2);
    }
  }
  std::ranges::move(boxesOver(std::move(closed), Grain), std::back_inserter(map.objects));
}

// She can stand on the stone round a basin, though its cells are water. Its boxes are narrower, as hers is
// wider than her feet.
void Draft::layKerbs(const Mask& kerb) {
  constexpr int Overhang = 2;
  for (Placed& stone : boxesOver(inner(kerb, Overhang), 1)) {
    set(stone.properties, "SecondID", "5");
    map.objects.push_back(std::move(stone));
  }
}

// They stand at the very edge of a jetty, between two rows. So they are scenery, which sorts by its foot.
void Draft::standPosts(const Painting& painting, const Tables& tables) {
  for (const auto& [x, foot] : painting.posts) {
    const Region& land = text.regionAt(x / CellSize, foot / CellSize);
    const Kind* post = tables.kind("jettypost", std::string(land.name));
    SheetSize size;
    if (!post || !readSheetSize(post->names[0], size)) continue;
    map.scenery.push_back({post->names[0], double(x - size.width / 2), double(foot + 2 - size.height), {}});
  }
}

// Whether the tide comes in here.
bool Draft::isFlooded(int column, int row) const {
  const char sign = text.cells.near(column, row);
  return text.region->tidal && (sign == ';' || sign == '~');
}

// What stands in deep water, as wide as it is painted where it comes out: a swimmer is wider than her box,
// and would vanish behind its edges.
Mask Draft::rocksInWater(const Art& art, const Tables& tables) const {
  constexpr int Aside = 4, Hidden = 8;  // what a swimmer needs beside a rock; how much of her it may cover
  Mask rocks(text.width() * CellSize, text.height() * CellSize);
  for (const Placed& thing : map.scenery) {
    const Preset preset = tables.preset(thing.name);
    const int left = int(thing.x), top = int(thing.y), foot = top + preset.pivotY;
    const int column = (left + preset.pivotX) / CellSize, row = (foot - 1) / CellSize;
    if (!preset.solid || !art.has(thing.name) ||
        (text.cells.near(column, row) != '~' && !isFlooded(column, row)))
      continue;
    const Picture picture = art.drawing(thing.name).picture;
    for (int x = 0; x < picture.width; x++) {
      int highest = 0, lowest = picture.height - 1;
      while (highest < picture.height && picture.ink(x, highest) == Empty) highest++;
      while (lowest > highest && picture.ink(x, lowest) == Empty) lowest--;
      const bool overBox = x >= preset.boxX && x < preset.boxX + preset.boxWidth;
      if (lowest < preset.boxY && !overBox) continue;  // it hangs over the water
      for (int y = top + highest + Hidden; y < foot; y++)
        for (int beside = left + x - Aside; beside <= left + x + Aside; beside++)
          if (rocks.holds(beside, y)) rocks.at(beside, y) = 1;
    }
  }
  return rocks;
}

Image Draft::coloured(const Art& art, const Painting& painting, const Picture& picture,
                      const Mask& shade) const {
  Image image = art.palette.colour(picture, std::string(text.region->palette));
  if (!painting.lands.values.empty()) {
    for (size_t land = 0; land < 5; land++) {
      if (regions()[land].palette == text.region->palette || !std::ranges::count(painting.lands.values, land))
        continue;
      Image its = art.palette.colour(picture, std::string(regions()[land].palette));
      for (size_t i = 0; i < image.pixels.size(); i++)
        if (painting.lands.values[i] == land) image.pixels[i] = its.pixels[i];
    }
  }
  for (size_t i = 0; i < shade.values.size(); i++)
    if (shade.values[i] && picture.pixels[i] == Empty) image.pixels[i] = Shadow;
  return image;
}

// Cells that a carpet lies on, or another such `kind` of thing.
Mask Draft::cellsUnder(std::string_view kind) const {
  Mask covered(text.width(), text.height());
  for (const Placed& thing : map.scenery) {
    SheetSize size;
    if (thing.name.find(kind) == thing.name.npos || !readSheetSize(thing.name, size)) continue;
    for (int y = int(thing.y); y < int(thing.y) + size.height; y++)
      for (int x = int(thing.x); x < int(thing.x) + size.width; x++)
        if (covered.holds(x / CellSize, y / CellSize)) covered.at(x / CellSize, y / CellSize) = 1;
  }
  return covered;
}

// Planks and stones, drawn as ground or lying on half of a cell or more.
void Draft::findPaving(const Art& art, const Tables& tables, const Mask& water) {
  const bool hasPlanks = text.region->rough || text.region->tidal;
  if (text.region->built && !hasPlanks) return;  // nobody digs there at all
  const std::string_view signs = hasPlanks ? "<=," : "<=";
  Plane<int> covered(text.width(), text.height());
  for (const Placed& thing : map.scenery) {
    if (!tables.preset(thing.name).paved || !art.has(thing.name)) continue;
    const Picture picture = art.drawing(thing.name).picture;
    for (int y = 0; y < picture.height; y++)
      for (int x = 0; x < picture.width; x++) {
        const int column = (int(thing.x) + x) / CellSize, row = (int(thing.y) + y) / CellSize;
        if (picture.ink(x, y) != Empty && covered.holds(column, row)) covered.at(column, row)++;
      }
  }
  for (int y = 0; y < text.height(); y++)
    for (int x = 0; x < text.width(); x++)
      if (map.codes.at(x, y) == ground::Floor &&
          (signs.find(text.cells.at(x, y)) != signs.npos || covered.at(x, y) >= CellSize * CellSize / 2))
        paving.emplace_back(x, y);
  for (const auto& [x, y] : paving)
    if (text.cells.at(x, y) == '<' && water.at(x * CellSize + CellSize / 2, y * CellSize + CellSize / 2))
      jetties.emplace_back(x, y);
}

void Draft::cut(const Art& art, const Painting& painting) {
  for (auto& layer : map.layers) layer = Plane<std::uint32_t>(text.width(), text.height());
  auto each = [&](auto what) {
    for (int y = 0; y < text.height(); y++)
      for (int x = 0; x < text.width(); x++) what(x, y);
  };
  Image ground = coloured(art, painting, painting.ground);
  Image rock = coloured(art, painting, painting.rock, painting.rockShade);
  // The ground in the rock takes shadows, too. Carpets and what things throw lie on the lowest ground, also
  // up there. Marks of the ground would show through a carpet.
  const Mask covered = cellsUnder("arpet"), carpeted = enlarged(covered | cellsUnder("hadow"));
  for (size_t i = 0; i < painting.highland.values.size(); i++) {
    if (!painting.highland.values[i]) continue;
    const bool isDark = painting.rockShade.values[i];
    if (carpeted.values[i])
      ground.pixels[i] = std::exchange(rock.pixels[i], isDark ? Shadow : Colour{});
    else if (isDark)
      rock.pixels[i] = laid(Shadow, rock.pixels[i]);
  }
  each([&](int x, int y) { map.layers[0].at(x, y) = tiles.add(Role::Still, {tileAt(ground, x, y)}); });
  if (text.region->built) {
    Image trim = coloured(art, painting, painting.trim);
    each([&](int x, int y) {
      if (Tile tile = tileAt(trim, x, y); visible(tile))
        map.layers[1].at(x, y) = tiles.add(Role::Still, {tile});
    });
  }
  if (text.region->tidal)
    cutTide(art, painting);
  else if (any(painting.water))
    cutFoam(art, painting);

  Image wood = coloured(art, painting, painting.wood, painting.woodShade);
  Image marks = coloured(art, painting, painting.marks),
        standing = coloured(art, painting, painting.standing);
  Image over = coloured(art, painting, painting.over);
  each([&](int x, int y) {
    Tile high = tileAt(rock, x, y), leaves = tileAt(wood, x, y), small = tileAt(marks, x, y);
    if (visible(leaves)) {
      if (visible(tileAt(standing, x, y))) {
        // A fence stands here and takes the layer above.
        for (size_t i = 0; i < leaves.size(); i++)
          if (leaves[i].a) high[i] = leaves[i];
      } else {
        map.layers[3].at(x, y) = tiles.add(Role::Lying, {leaves});
      }
    }
    if (visible(high))
      map.layers[2].at(x, y) = tiles.add(Role::Still, {high});
    else if (visible(small) && !map.layers[3].at(x, y) && !covered.at(x, y))
      map.layers[2].at(x, y) = tiles.add(Role::Still, {small});
  });
  each([&](int x, int y) {
    Tile tile = tileAt(standing, x, y);
    if (!visible(tile)) return;
    // What rises from the cell below sorts with its foot.
    bool above = !painting.feet.at(x, y) && y + 1 < text.height() && painting.feet.at(x, y + 1);
    map.layers[3].at(x, y) = tiles.add(above ? Role::AboveFoot : Role::Foot, {tile});
  });
  each([&](int x, int y) {
    if (Tile tile = tileAt(over, x, y); visible(tile))
      map.layers[4].at(x, y) = tiles.add(Role::Still, {tile});
  });
}

void Draft::cutTide(const Art& art, const Painting& painting) {
  const Image shore = coloured(art, painting, painting.tide);
  tide = Plane<std::uint32_t>(text.width(), text.height());
  // Turned this way and that, the one tile makes a net of light that never repeats.
  const auto water = [&](int x, int y) {
    constexpr int last = CellSize - 1;
    for (std::uint32_t corner : {0u, Across, Down, Across | Down})
      if (painting.masonry.at(x * CellSize + (corner & Across ? last : 0),
                              y * CellSize + (corner & Down ? last : 0)))
        return SlopedTideTile | corner;
    return TideTile | Turns[pick(x, y, int(std::size(Turns)))];
  };
  for (int y = 0; y < text.height(); y++) {
    for (int x = 0; x < text.width(); x++) {
      if (painting.flooded.at(x, y))
        tide.at(x, y) = water(x, y);
      else if (Tile tile = tileAt(shore, x, y); visible(tile))
        map.layers[3].at(x, y) = tiles.add(Role::Lying, {tile});
    }
  }
}

// White along the shore, only by its distance: so it fits every water, and its tiles may be turned.
void Draft::cutFoam(const Art& art, const Painting& painting) {
  constexpr int Rings[4][6] = {{0, 0, 120, 50}, {0, 0, 70, 105, 40}, {0, 0, 0, 50, 90, 35}, {0, 0, 50, 40}};
  Plane<std::uint8_t> deep = distance(painting.water, 5);
  Mask open = surrounded(where(text.cells, [](char sign) { return sign == '~'; }));
  int salt = 0;
  for (char letter : text.name) salt += static_cast<unsigned char>(letter);
  std::vector<Image> pictures;
  for (const auto& rings : Rings) {
    Image& picture = pictures.emplace_back(painting.ground.width, painting.ground.height);
    for (size_t i = 0; i < picture.pixels.size(); i++)
      if (int alpha = deep.values[i] < 6 && !painting.deck.values[i] ? rings[deep.values[i]] : 0)
        picture.pixels[i] = {255, 255, 255, std::uint8_t(alpha)};
  }
  for (int y = 0; y < text.height(); y++) {
    for (int x = 0; x < text.width(); x++) {
      std::vector<Tile> frames;
      for (const Image& picture : pictures) frames.push_back(tileAt(picture, x, y));
      if (open.at(x, y) && pick(x, y, 4, salt) == 0) {  // a glint now and then
        std::string name = pick(x, y, 2, salt + 1) ? "glint.b." : "glint.a.";
        int top = 3 + 7 * pick(x, y, 2, salt + 2);
        for (size_t i = 0; i < frames.size(); i++) addGlint(frames[i], art, name + std::to_string(i), top);
      }
      if (std::any_of(frames.begin(), frames.end(), visible))
        map.layers[1].at(x, y) = tiles.add(Role::Moving, frames);
    }
  }
}

void Draft::takePlaces(Sheets& sheets) {
  std::vector<std::uint32_t> places = sheets.place(tiles);
  for (auto& layer : map.layers)
    for (std::uint32_t& tile : layer.values) tile = places[tile];
  for (auto [column, row] : paving) map.codes.at(column, row) = ground::Paving;
  for (auto [column, row] : jetties) map.codes.at(column, row) = ground::Jetty;
  for (auto [column, row] : canals) {
    const int look = pick(column, row, 2 * int(std::size(CanalTiles)));
    map.layers[1].at(column, row) = std::uint32_t(CanalTiles[look / 2].clean) | Turns[look % 2];
  }
  for (auto [column, row] : gutters) map.layers[2].at(column, row) = GutterTile;
  for (size_t i = 0; i < tide.values.size(); i++)
    if (tide.values[i]) map.layers[3].values[i] = tide.values[i];
}
