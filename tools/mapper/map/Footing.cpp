#include "mapper/map/Footing.h"

#include "art/Text.h"
#include "core/world/Ground.h"

namespace {

// The sizes of the objects that the checks ask about, as their kinds in the game have them.
const struct Outline {
  std::string_view name;
  int width, depth;
  bool byCorner = false, fixture = false;  // a fixture stands in her way for good
} outlines[] = {{"AlchemyPot", 36, 32},
                {"Brazier", 24, 16, false, true},
                {"BuriedTreasure", 16, 16, true},
                {"Chest", 22, 12, false, true},
                {"Chest_Small", 16, 8, false, true},
                {"CollisionRect", 16, 16, true, true},
                {"Door", 16, 16, true},
                {"DoorGate", 16, 16, true},
                {"FirePot", 16, 10, false, true},
                {"FishingSpot", 14, 14},
                {"FlipRect", 4, 4, true},
                {"FrogStatue", 16, 8, false, true},
                {"GrappleAnchor", 10, 8, false, true},
                {"MovingPlatform", 32, 32, true},
                {"NPC", 12, 6},
                {"NPC_2", 12, 6},
                {"ShopItem", 14, 12, true},
                {"Sign", 8, 6, true},
                {"SingingStone", 16, 16, false, true},
                {"WishingWell", 64, 56, true}};

Outline outlineOf(const Placed& object) {
  for (const Outline& outline : outlines)
    if (outline.name == object.name) return outline;
  return {object.name, 16, 16};
}

// The game puts a rock that bombs break in their place.
const std::set<std::string_view> Brittle{
    "Overworld/rock-32x37x1", "Overworld/rock-16x16x1", "Overworld/rock-16x15x1", "Overworld/rock-32x28x1",
    "Overworld/rock-22x18x1", "jungles/rock-32x28x1",   "jungles/rock-21x21x1"};

// The quarters of a cell that a code blocks: 1 top left, 2 top right, 4 bottom right, 8 bottom left.
int quartersOf(int code) {
  constexpr int Quarters[] = {0, 15, 3, 6, 12, 9, 1, 2, 4, 8, 0, 11, 7, 14, 13};
  constexpr int Rim = 19;
  if (code == Rim || code == ground::OpenAir) return 15;
  return code < int(std::size(Quarters)) ? Quarters[code] : 0;
}

Box cellBox(int column, int row) {
  return {column * CellSize, row * CellSize, (column + 1) * CellSize, (row + 1) * CellSize};
}

}  // namespace

int numberOf(const Placed& thing, const std::string& key, int otherwise) {
  double value = otherwise;
  if (const std::string* text = find(thing.properties, key)) number(*text, value);
  return int(value);
}

Box boxOf(const Placed& object) {
  const Outline outline = outlineOf(object);
  const int width = numberOf(object, "SizeX", outline.width),
            depth = numberOf(object, "SizeZ", outline.depth);
  const int left = int(object.x) - (outline.byCorner ? 0 : width / 2);
  const int top = int(object.y) - (outline.byCorner ? 0 : depth / 2);
  return {left, top, left + width, top + depth};
}

Box boxOf(const Placed& scenery, const Tables& tables) {
  const bool tree = scenery.name == "Overworld/bigTree-75x90x1";  // the game splits it in two
  const Preset preset = tables.preset(tree ? "Overworld/bigTreeBase-56x22x1" : scenery.name);
  const std::string* own = find(scenery.properties, "collidable");
  if (own ? *own != "true" : !preset.solid) return {};
  const int left = int(scenery.x) + numberOf(scenery, "offsetX", preset.boxX) + (tree ? 9 : 0);
  const int top = int(scenery.y) + numberOf(scenery, "offsetY", preset.boxY) + (tree ? 68 : 0);
  return {left, top, left + numberOf(scenery, "collWidth", preset.boxWidth),
          top + numberOf(scenery, "collHeight", preset.boxHeight)};
}

std::optional<Placed> buriedChest(const Placed& object) {
  constexpr int Sleeper = 2, Ghost = 3, Coins = 5, Lighthouse = 6;
  constexpr int Aside = 10, Below = 12;  // pixels
  const int kind = numberOf(object, "IDNumber");
  if (object.name != "BuriedTreasure" ||
      (kind != Sleeper && kind != Ghost && kind != Coins && kind != Lighthouse))
    return {};
  Placed chest = object;
  chest.name = "Chest_Small";
  chest.x += kind == Sleeper ? 0 : Aside;
  chest.y += Below;
  return chest;
}

bool isWall(const Plane<int>& codes, int x, int y) {
  if (x < 0 || y < 0 || !codes.holds(x / CellSize, y / CellSize)) return false;
  const bool right = x % CellSize >= CellSize / 2, lower = y % CellSize >= CellSize / 2;
  return quartersOf(codes.at(x / CellSize, y / CellSize)) & (lower ? (right ? 4 : 8) : (right ? 2 : 1));
}

Footing::Footing(const TileMap& map, const Tables& tables, Puzzles puzzles)
    : width(map.codes.width * CellSize),
      height(map.codes.height * CellSize),
      codes(map.codes),
      ground(width / Grain + 1, height / Grain + 1, Dry) {
  if (puzzles == Solved) layCrossings(map);
  // She swims only with both feet in deep water.
  auto isDeep = [&](int x, int y) { return codes.near(x / CellSize, y / CellSize) == ground::DeepWater; };
  for (int y = 0; y <= height; y += Grain)
    for (int x = 0; x <= width; x += Grain)
      if (isDeep(x - 3, y - 2) && isDeep(x + 3, y - 2) && isDeep(x - 3, y + 1) && isDeep(x + 3, y + 1))
        ground.at(x / Grain, y / Grain) = Water;
  for (int y = 0; y < height; y += CellSize / 2) {
    for (int x = 0; x < width; x += CellSize / 2) {
      if (isWall(codes, x, y)) cover({x, y, x + CellSize / 2, y + CellSize / 2}, Blocked);
      // The middle of a pit swallows her.
      if (codes.at(x / CellSize, y / CellSize) == ground::Pit)
        cover(cellBox(x / CellSize, y / CellSize).grown(-5, -3), Pit);
    }
  }
  for (const Placed& thing : map.scenery)
    cover(boxOf(thing, tables), Brittle.contains(thing.name) ? Rocks : Blocked);
  // A box with a second number stops only some, or slows her.
  const auto stops = [&](const Placed& thing) {
    if (thing.name == "DoorGate") return puzzles == Unsolved && numberOf(thing, "VelocityY") != 0;
    return outlineOf(thing).fixture && !(thing.name == "CollisionRect" && numberOf(thing, "SecondID"));
  };
  for (const Placed& thing : map.objects)
    if (stops(thing)) cover(fixtures.emplace_back(boxOf(thing)), Blocked);
  for (const Placed& thing : map.objects)
    if (const auto chest = buriedChest(thing)) cover(fixtures.emplace_back(boxOf(*chest)), Blocked);
  findParts();
}

void Footing::layCrossings(const TileMap& map) {
  for (const Placed& thing : map.objects) {
    const Box cell = cellBox(int(thing.x) / CellSize, int(thing.y) / CellSize);
    if (thing.name == "BreakAwayPlatform" || thing.name == "FloorTilePuzzle") {
      lay(cell);
    } else if (thing.name == "TrackJunction") {
      lay(cell.grown(CellSize, CellSize));
    } else if (thing.name == "RopeLadder") {
      lay({cell.left, cell.top, cell.right, cell.bottom + CellSize});
    } else if (thing.name == "SpinBridge") {
      const int arm = (numberOf(thing, "VelocityX") ? 3 : 2) * CellSize;
      lay(cell.grown(arm, 0));
      lay(cell.grown(0, arm));
    } else if (thing.name == "ExtendABridge") {
      const auto [right, down] = Steps[(numberOf(thing, "VelocityX", 2) + 3) & 3];
      for (int i = 0; 2 * i < numberOf(thing, "VelocityY", 4); i++)
        lay(cellBox(cell.left / CellSize + i * right, cell.top / CellSize + i * down));
    } else if (thing.name == "BarrierBridge") {
      const int before = 2 * CellSize, after = (numberOf(thing, "SizeY", 2) + 1) * CellSize;
      lay(numberOf(thing, "VelocityZ") ? Box{cell.left - before, cell.top, cell.right + after, cell.bottom}
                                       : Box{cell.left, cell.top - before, cell.right, cell.bottom + after});
    } else if (thing.name == "MovingPlatform") {
      Box swept = boxOf(thing);
      constexpr int Across = 0, Along = 1;
      const int way = numberOf(thing, "IDNumber");
      if (way != Along) swept.right += numberOf(thing, "MP_travelDistanceX", 128) / 4;
      if (way != Across) swept.bottom += numberOf(thing, "MP_travelDistanceY", 128) / 4;
      lay(swept);
    }
  }
}

// Makes floor of the cells whose middles lie in the box.
void Footing::lay(Box box) {
  for (int row = 0; row < codes.height; row++)
    for (int column = 0; column < codes.width; column++)
      if (const Box cell = cellBox(column, row); box.holds(cell.middleX(), cell.middleY()))
        codes.at(column, row) = ground::Floor;
}

// All places at which her box would overlap this one. The worse ground holds.
void Footing::cover(Box box, Ground with) {
  if (box.right <= box.left) return;
  box = box.grown(HalfWidth, HalfDepth);
  for (int y = box.top < 0 ? 0 : box.top / Grain + 1; y < ground.height && y * Grain < box.bottom; y++)
    for (int x = box.left < 0 ? 0 : box.left / Grain + 1; x < ground.width && x * Grain < box.right; x++)
      ground.at(x, y) = std::max(ground.at(x, y), with);
}

void Footing::findParts() {
  labels = Plane<int>(ground.width, ground.height, None);
  std::vector<std::pair<int, int>> open;
  for (int top = 0; top < ground.height; top++) {
    for (int left = 0; left < ground.width; left++) {
      if (ground.at(left, top) >= Pit || labels.at(left, top) != None) continue;
      const int part = labels.at(left, top) = int(parts.size());
      parts.push_back(ground.at(left, top));
      for (open = {{left, top}}; !open.empty();) {
        const auto [fromX, fromY] = open.back();
        open.pop_back();
        for (auto [right, down] : Steps) {
          const int x = fromX + right, y = fromY + down;
          if (!ground.holds(x, y)) continue;
          int& other = labels.at(x, y);
          if (other == None && ground.at(x, y) == parts.back()) {
            other = part;
            open.emplace_back(x, y);
          } else if (other != None && other != part) {
            neighbours.insert({{part, other}, {other, part}});
          }
        }
      }
    }
  }
}

Footing::Ground Footing::groundAt(int x, int y) const {
  return x < 0 || y < 0 || x > width || y > height ? Blocked : ground.at(x / Grain, y / Grain);
}

int Footing::partAt(int x, int y) const {
  return groundAt(x, y) >= Pit ? None : labels.at(x / Grain, y / Grain);
}

bool Footing::isTrestle(int x, int y) const {
  return codes.near(x / CellSize, y / CellSize) == ground::TrackOverPit;
}

std::set<int> Footing::partsIn(Box places) const {
  std::set<int> found;
  for (int y = places.top; y < places.bottom; y++)
    for (int x = places.left; x < places.right; x++)
      if (x % Grain == 0 && y % Grain == 0) found.insert(partAt(x, y));
  found.erase(None);
  return found;
}

bool Footing::stopsHook(int x, int y) const {
  return codes.near(x / CellSize, y / CellSize) == ground::Wall ||
         std::any_of(fixtures.begin(), fixtures.end(), [&](const Box& box) { return box.holds(x, y); });
}
