#include "mapper/map/Placer.h"

#include <cmath>

#include "mapper/masks/Masks.h"

namespace {

// Kinds that only say what the ground does.
constexpr std::pair<std::string_view, int> CodeKinds[] = {
    {"floor", 0}, {"wall", 1}, {"barrier", 17}, {"rim", 19},   {"start", 20}, {"water", 21},
    {"pit", 27},  {"ice", 29}, {"shallow", 30}, {"enemy", 32}, {"pickup", 33}};

// Things that the game places by their upper left corner.
const std::set<std::string_view> FlatKinds{"BarrierBridge",
                                           "BombableWall",
                                           "CameraOverrider",
                                           "CantLeaveBox",
                                           "CollisionRect",
                                           "Door",
                                           "DoorGate",
                                           "Emitor",
                                           "Emitor_FakeSnow",
                                           "EnemySpawner",
                                           "FlipRect",
                                           "FloorFireJet",
                                           "FloorSpikes",
                                           "FortyFiveDegree",
                                           "FourWayLaser",
                                           "HealthRegenBox",
                                           "MovingPlatform",
                                           "PitDieRegenSpot",
                                           "PushBlock",
                                           "PuzzlePlatform",
                                           "ShopItem",
                                           "Sign",
                                           "SingingStoneController",
                                           "SongDoor",
                                           "SpawnDialogRect",
                                           "SpawnRectangle",
                                           "SpikeLog",
                                           "SwitchFoot",
                                           "SwitchPressure",
                                           "WishingWell"};

// "12,7>18,7:2>18,9": the cells that somebody walks to and fro between, and what is done there (2: look
// right).
bool readRoute(const std::string& route, Properties& into) {
  int count = 0;
  for (const std::string& stop : split(route, '>')) {
    int column = 0, row = 0, action = 0;
    std::string spot = stop.substr(0, stop.find(':'));
    if (spot.size() < stop.size() && !number(std::string_view(stop).substr(spot.size() + 1), action))
      return false;
    if (++count > 8 || !numbers(spot, ",", {&column, &row})) return false;
    std::string key = "NPC2wayPointPos" + std::to_string(count);
    set(into, key + "X", std::to_string(column * 64 + 32));
    set(into, key + "Y", std::to_string(row * 64 + 32));
    set(into, "NPC2wayPointAction" + std::to_string(count), std::to_string(action));
  }
  set(into, "NPC2totalWayPoints", std::to_string(count));
  return true;
}

int rounded(double value) { return int(std::nearbyint(value)); }

// Too slight for the ground, which is solid by quarters of cells: it gets a box of its own.
bool isPost(const BuildingPart& part) {
  return part.what == BuildingPart::Solid && part.right - part.x <= CellSize &&
         part.bottom - part.y <= CellSize;
}

}  // namespace

bool isFlat(const std::string& name) { return FlatKinds.contains(name); }

Placed solidBox(int left, int top, int right, int bottom) {
  return {"CollisionRect",
          double(left),
          double(top),
          {{"SizeX", std::to_string(right - left)}, {"SizeZ", std::to_string(bottom - top)}}};
}

Placer::Placer(const LevelText& text, const Art& art, const Tables& tables, Slips& slips, TileMap& into)
    : text(text), art(art), tables(tables), slips(slips), map(into) {}

void Placer::placeAll() {
  for (const Thing& thing : text.things) {
    place(thing);
    sign(thing);
  }
  drawRails();
  if (text.dark) {
    std::string level = shortNumber(*text.dark);
    map.lights.insert(map.lights.begin(),
                      {"DarkLevelController", 0, 0, {{"Dark_Level", "1"}, {"Darkness_Level", level}}});
    // The colour of the region's shade.
    if (tables.kind("dusk", std::string(text.region->name)))
      place({"dusk", text.width() / 2., text.height() / 2., false, {}, text.rowPlace(0)});
  }
  Properties properties = text.show;
  set(properties, "ZONE", std::to_string(text.region->zone));
  map.objects.insert(map.objects.begin(), {"LevelProperties", 0, 0, properties});
}

// What has just been placed remembers its line, for the checks.
void Placer::sign(const Thing& thing) {
  const Kind* kind = tables.kind(thing.kind, std::string(text.regionAt(thing.column(), thing.row()).name));
  for (std::vector<Placed>* group : {&map.scenery, &map.objects, &map.enemies}) {
    for (auto placed = group->rbegin(); placed != group->rend() && placed->place.line == 0; ++placed) {
      placed->place = thing.place;
      placed->meant = thing.meant;
      placed->grows = kind && kind->jitter > 0;
    }
  }
}

void Placer::place(const Thing& thing) {
  if (thing.kind == "apart") return;  // only for the checks
  if (thing.kind == "fence" || thing.kind == "hedge" || thing.kind == "tide" || thing.kind == "riverbed")
    return;  // painted into the ground
  for (auto [kind, code] : CodeKinds) {
    if (thing.kind != kind) continue;
    if (!text.cells.holds(thing.column(), thing.row()))
      return slips.add(thing.place, "this lies outside the map");
    marks.push_back({thing.column(), thing.row(), code});
    return;
  }
  if (thing.kind == "gutter") return void(gutters.emplace_back(thing.column(), thing.row()));
  if (thing.kind == "canal") return void(canals.emplace_back(thing.column(), thing.row()));
  if (thing.kind == "rails") return void(rails.emplace(std::pair(thing.column(), thing.row()), thing.place));
  if (auto building = tables.buildings.find(thing.kind); building != tables.buildings.end())
    return placeBuilding(thing, building->second);
  // Where lands meet, each has its own trees and rocks.
  std::string region(text.regionAt(thing.column(), thing.row()).name);
  if (const Kind* kind = tables.kind(thing.kind, region)) return add(thing, *kind);
  if (thing.kind.find('/') == std::string::npos)
    return slips.add(thing.place, "there is no kind " + thing.kind);
  add(thing, {"scenery", {thing.kind}, {}, {}, {}, 0});
}

// Each piece leads to its neighbours, and to the junctions, which cover the cells around them, too.
void Placer::drawRails() {
  std::set<std::pair<int, int>> ends;
  for (const auto& [cell, place] : rails) ends.insert(cell);
  for (const Placed& thing : map.objects) {
    if (thing.name != "TrackJunction") continue;
    int column = int(thing.x) / CellSize, row = int(thing.y) / CellSize;
    for (auto [right, down] : Steps) ends.emplace(column + right, row + down);
  }
  for (const auto& [cell, place] : rails) {
    const auto [column, row] = cell;
    std::string ways;
    for (int i = 0; i < 4; i++)
      if (ends.contains({column + Steps[i].first, row + Steps[i].second})) ways += "URDL"[i];
    // A gate looks along its track, and shows no rails of its own.
    if (Placed* gate = gateAt(column, row)) {
      if (ways.size() != 1)
        slips.add(place, "rails must lead up to this gate from one side");
      else
        set(gate->properties, "VelocityY", std::to_string(std::string_view("DLUR").find(ways[0])));
      continue;
    }
    if (ways.size() == 1) {
      endTrack(column, row, ways[0]);
      ways = ways == "U" || ways == "D" ? "UD" : "RL";
    }
    if (ways.size() != 2) {
      slips.add(place, "the rails at " + std::to_string(column) + "," + std::to_string(row) +
                           " must lead to one or two others");
      continue;
    }
    // They lie on the floor, below whatever hangs over them from further north.
    addScenery("temple/rails" + ways + "-16x16x1", column * CellSize, row * CellSize,
               {{"addzdepth", std::to_string(15 - 4 * row * CellSize)}});
  }
}

// A buffer lies across the end of the last rails. Its sheet covers the next cell, and laps over their edge.
void Placer::endTrack(int column, int row, char from) {
  const int side = int(std::string_view("DLUR").find(from));
  const Kind* buffer = tables.kind(std::string("buffer") + "URDL"[side], std::string(text.region->name));
  if (!buffer) return;
  const auto [right, down] = Steps[side];
  addScenery(buffer->names[0], (column + right) * CellSize - 4, (row + down) * CellSize - 4, {});
}

// What is written behind a building's name is meant for its object: a door, a sign.
void Placer::placeBuilding(const Thing& thing, const std::vector<BuildingPart>& parts) {
  int middle = rounded(thing.pixelX()), foot = thing.exact ? int(thing.y / 4) : int(thing.y * 16) + 16;
  const bool staysShut = thing.words.empty();  // she stops at the sill
  for (const BuildingPart& part : parts) {
    int x = middle + part.x, y = foot + part.y;
    if (part.what == BuildingPart::Sheet) {
      map.scenery.push_back({part.name, double(x), double(y), part.properties});
    } else if (part.what == BuildingPart::Object) {
      if (part.name == "door" && staysShut) continue;
      const Kind* kind = tables.kind(part.name, "");
      if (!kind) return slips.add(thing.place, "a part of it is called " + part.name + ", which is no kind");
      Thing object{part.name, x * 4., y * 4., true, thing.words, thing.place};
      if (kind->group == "light") object.words.clear();  // they are meant for the door beside it
      add(object, *kind, part.properties);
    } else if (isPost(part)) {
      map.objects.push_back(solidBox(x, y, middle + part.right, foot + part.bottom));
    } else if (const bool solid = part.what == BuildingPart::Solid; solid || !staysShut) {
      areas.push_back({x, y, middle + part.right, foot + part.bottom, solid});
      if (solid) closeBehind(part, parts, middle, foot);
    }
  }
}

bool Placer::readProperties(const Thing& thing, const Kind& kind, const std::string& name, Properties& into) {
  size_t next = 0;
  for (const std::string& word : thing.words) {
    size_t sign = word.find('=');
    if (sign == std::string::npos) {
      if (next == kind.words.size()) {
        slips.add(thing.place, thing.kind + " does not know what to do with " + word);
        return false;
      }
      set(into, kind.words[next++], word);
      continue;
    }
    std::string key = word.substr(0, sign);
    if (key == "route" && name == "NPC_2") {
      if (readRoute(word.substr(sign + 1), into)) continue;
      slips.add(thing.place, "a route is up to eight cells, like 12,7>18,7");
      return false;
    }
    if (auto known = kind.shortKeys.find(key); known != kind.shortKeys.end()) key = known->second;
    set(into, key, word.substr(sign + 1));
  }
  for (const auto& [key, value] : into) {
    if (key == "jitter" || tables.allowed(kind, name, key)) continue;
    slips.add(thing.place, thing.kind + " has no property " + key);
    return false;
  }
  return true;
}

void Placer::add(const Thing& thing, const Kind& kind, Properties fixed) {
  double x = thing.pixelX(), y = thing.pixelY();
  const auto& names = kind.names;
  std::string name = names.size() == 1
                         ? names[0]
                         : names[size_t(pick(int(thing.x * 16), int(thing.y * 16), int(names.size()), 9))];
  Properties properties = kind.fixed;
  for (const auto& [key, value] : fixed) set(properties, key, value);
  if (!readProperties(thing, kind, name, properties)) return;
  int jitter = kind.jitter;
  if (const std::string* own = find(properties, "jitter")) {
    if (!number(*own, jitter)) slips.add(thing.place, "jitter is a number of pixels");
    std::erase_if(properties, [](auto& each) { return each.first == "jitter"; });
  }
  // Nature stands in no grid.
  if (jitter && !thing.exact && thing.x == std::floor(thing.x)) {
    x += pick(int(thing.x), int(thing.y), 2 * jitter + 1, 1) - jitter;
    y += pick(int(thing.x), int(thing.y), 2 * jitter + 1, 2) - jitter;
  }
  SheetSize size;
  if ((kind.group == "scenery" || kind.group == "light") && !readSheetSize(name, size))
    return slips.add(thing.place, name + " does not end with its size, like -48x32x1");
  if (kind.group == "scenery") {
    int left = thing.exact ? int(x) : rounded(x) - size.width / 2;
    int top = thing.exact ? int(y) : rounded(y) + 6 - size.height;
    if (thing.exact && (left != x || top != y))
      return slips.add(thing.place, "scenery stands on whole pixels: multiples of 4 in the world");
    if (kind.hang >= 0 && !thing.exact) {
      std::optional<int> foot = footOfWall(thing.column(), thing.row());
      if (!foot) return slips.add(thing.place, thing.kind + " hangs on a wall, and none shows its face here");
      top = *foot * CellSize - kind.hang - size.height;
    }
    return addScenery(name, left, top, properties);
  }
  if (name == "Door") addDoor(thing, properties);
  if (thing.kind == "minegate") addGate(thing, properties);
  if (kind.group == "light") {
    if (!thing.exact) x -= size.width / 2., y -= size.height / 2.;
    map.lights.push_back({name, double(rounded(x)), double(rounded(y)), properties});
  } else if (kind.group == "enemy") {
    map.enemies.push_back({name, double(rounded(x)), double(rounded(y)), properties});
  } else {
    if (!thing.exact && isFlat(name)) x -= 8, y -= 8;
    // What changes is remembered by its exact place, which keeps whole numbers only.
    if (!thing.exact) x = rounded(x), y = rounded(y);
    map.objects.push_back({name, x, y, properties});
  }
}

// The first row before the face of a wall, seen from a cell of that face or the one before it.
std::optional<int> Placer::footOfWall(int column, int row) const {
  for (int foot = row; foot <= row + 2; foot++)
    if (text.cells.near(column, foot - 1) == '#' && text.cells.near(column, foot) != '#') return foot;
  return {};
}

// Whoever walks behind something wide must not be lost from sight: the ground there is closed wherever what
// stands before her would hide so much of her. The outermost cells belong to the neighbour, too, and stay as
// they are.
void Placer::closeBehind(const Picture& drawn, int x, int y, Area behind) {
  constexpr int Height = 24;  // hers, in pixels
  const bool built = text.region->built;
  const int covered = built ? 10 : 12;  // furniture is no foliage, and nobody stands in its gaps
  for (int column = behind.left; column < behind.right; column++) {
    const auto hides = [&](int row) { return row >= 0 && (built || drawn.ink(column, row) != Empty); };
    int hidden = 0;
    for (int row = 0; row < behind.bottom; row++) {
      hidden += hides(row) - hides(row - Height);
      const int left = x + column, top = y + row;
      if (hidden > covered && top >= CellSize) areas.push_back({left, top, left + 1, top + 1, true});
    }
  }
}

void Placer::closeBehind(const std::string& sheet, const Preset& preset, int x, int y) {
  const int wide = text.region->built ? 12 : 25;  // enough to hide her
  if (sheet == "Overworld/bigTree-75x90x1")       // the game splits it in two; this is its trunk
    areas.push_back({x + 14, std::max(y + 14, CellSize), x + 62, y + 44, true});
  if (preset.solid && preset.boxWidth >= wide && !preset.airy)
    closeBehind(art.drawing(sheet).picture, x, y,
                {preset.boxX, 0, preset.boxX + preset.boxWidth, preset.boxY, true});
}

// The same for a building, unless a way leads through it.
void Placer::closeBehind(const BuildingPart& walls, const std::vector<BuildingPart>& parts, int middle,
                         int foot) {
  if (walls.right - walls.x < 25 || walls.x > 0 || walls.right < 0) return;
  for (const BuildingPart& part : parts) {
    SheetSize size;
    if (part.what != BuildingPart::Sheet || !readSheetSize(part.name, size)) continue;
    const bool standsThere =
        part.x <= walls.x && part.x + size.width >= walls.right && part.y + size.height >= walls.bottom - 4;
    if (standsThere)
      closeBehind(art.drawing(part.name).picture, middle + part.x, foot + part.y,
                  {walls.x - part.x, 0, walls.right - part.x, walls.y - part.y, true});
  }
}

void Placer::addScenery(const std::string& sheet, int x, int y, Properties properties) {
  Preset preset = tables.preset(sheet);
  closeBehind(sheet, preset, x, y);
  if (preset.shadow) {
    int width = preset.shadow, height = std::max(4, width / 4);
    double middle = preset.solid ? x + preset.boxX + preset.boxWidth / 2. : x + preset.pivotX;
    map.scenery.push_back({"effects/shadow-" + std::to_string(width) + "x" + std::to_string(height) + "x1",
                           double(int(middle - width / 2 + 1)),
                           double(y + preset.pivotY - height / 2 - 1),
                           {}});
  }
  map.scenery.push_back({sheet, double(x), double(y), std::move(properties)});
}

void Placer::addDoor(const Thing& thing, Properties& properties) {
  const std::string *to = find(properties, "nextLevelName"), *number = find(properties, "IDNumber");
  if (!to || !number) return slips.add(thing.place, "a door needs its number and to=LEVEL");
  doorCells.emplace_back(thing.column(), thing.row());
  set(properties, "nextLevelName", *to + ".tmx");
}

void Placer::addGate(const Thing& thing, Properties& properties) {
  const std::string *to = find(properties, "GATEnextLevelName"), *number = find(properties, "IDNumber");
  if (!to || !number) return slips.add(thing.place, "a mine gate needs its number and to=LEVEL");
  if (!to->starts_with("temple-")) return slips.add(thing.place, "only the temple's rooms keep a cart");
  rails.emplace(std::pair(thing.column(), thing.row()), thing.place);
  set(properties, "GATEnextLevelName", *to + ".tmx");
}

Placed* Placer::gateAt(int column, int row) {
  for (Placed& thing : map.objects)
    if (thing.name == "MineGate" && int(thing.x) / CellSize == column && int(thing.y) / CellSize == row)
      return &thing;
  return nullptr;
}

void Placer::changeSolid(Mask& pixels) const {
  for (const Area& area : areas)
    for (int y = std::max(0, area.top); y < std::min(pixels.height, area.bottom); y++)
      for (int x = std::max(0, area.left); x < std::min(pixels.width, area.right); x++)
        pixels.at(x, y) = area.solid;
}

void Placer::writeCodes(Plane<int>& codes) const {
  constexpr int Pit = 27, Track = 51, TrackOverPit = 52;
  for (const Code& mark : marks) codes.at(mark.column, mark.row) = mark.code;
  for (const auto& [cell, place] : rails) {
    int& code = codes.at(cell.first, cell.second);
    code = code == Pit ? TrackOverPit : Track;
  }
}

void Placer::turnDoors(const Plane<int>& codes) {
  size_t next = 0;
  for (Placed& door : map.objects) {
    if (door.name != "Door") continue;
    const auto [column, row] = doorCells[next++];
    if (find(door.properties, "VelocityX")) continue;
    std::vector<int> sides;
    int side = 0;
    for (auto [right, down] : Steps) {
      side++;
      int x = column + right, y = row + down;
      if (codes.holds(x, y) && codes.at(x, y) != 1) sides.push_back(side);
    }
    if (sides.size() != 1)
      slips.add(door.place, "which way does this door face? Floor lies on " + std::to_string(sides.size()) +
                                " sides: write faces=1 up, 2 right, 3 down, 4 left");
    else
      set(door.properties, "VelocityX", std::to_string(sides[0]));
  }
}
