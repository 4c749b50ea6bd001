/*
 * Looks through drafts for what would seem wrong in the game and notes each finding with its
 * place, without changing the level itself. checkSheets and checkPlaces need one draft, but
 * checkJoins needs them all at once, since doors and edges are compared in pairs. checkPlaces
 * tests enemies and objects at a single point and hands scenery to checkScenery, which treats
 * plants, things in built regions and things outdoors by different rules. The text's signs tell
 * apart what the map's codes call merely a wall.
 */
#include "mapper/checks/Checks.h"

#include <map>

#include "core/world/Ground.h"
#include "mapper/checks/Sight.h"

namespace {

// Objects that belong in a wall, lie over whatever is there, or are not seen.
const std::set<std::string_view> Unbound{"AlchemyPot",
                                         "ArrowTrap",
                                         "BombableWall",
                                         "BookCaseThrower",
                                         "Butterfly",
                                         "CameraOverrideObject",
                                         "CameraOverrider",
                                         "CantLeaveBox",
                                         "CemeteryGate",
                                         "CollisionRect",
                                         "Door",
                                         "DoorGate",
                                         "Emitor",
                                         "Emitor_FakeSnow",
                                         "Firefly",
                                         "FlipRect",
                                         "FruitOverlay",
                                         "KeyDoor",
                                         "LaserShooter",
                                         "LevelProperties",
                                         "MineGate",
                                         "RollingBallGenerator",
                                         "RopeLadder",
                                         "ShopItem",
                                         "Sign",
                                         "SingingStoneController",
                                         "SittingBird",
                                         "SongDoor",
                                         "SpawnDialogRect",
                                         "SpawnRectangle",
                                         "SwitchArrow",
                                         "TempleFireVent",
                                         "WallCannon",
                                         "WallZombie",
                                         "WaterPipe",
                                         "WishingWell"};

// What stops her must stand on the floor with its whole width. Anything else may also hang on a wall.
void checkFurniture(Draft& draft, const Placed& thing, Box foot, bool solid) {
  constexpr int Leeway = 3;  // pixels
  auto isRoomWall = [&](int x) {
    return draft.text.cells.near(x / CellSize, (foot.bottom - 1) / CellSize) == '#';
  };
  // Counts how many ends of the foot are in a wall, each measured 3 pixels inwards. A foot from 30
  // to 62 is tested at 33 and 58, because its right side is exclusive.
  const int ends = isRoomWall(foot.left + Leeway) + isRoomWall(foot.right - 1 - Leeway);
  // One end in the wall is wrong for everything. Both ends in it mean that the thing hangs there,
  // which only a solid one may not.
  if (ends == 1 || (ends == 2 && solid)) draft.objectTo(thing, "stands over a wall");
}

// What grows over the edge of a cliff by less than a tenth of its foot still looks rooted.
void checkRoots(Draft& draft, const Placed& plant, const Art& art, const Tables& tables) {
  if (draft.text.region->built || !art.has(plant.name)) return;
  constexpr int Depth = 3;  // pixels of its foot
  const Picture picture = art.drawing(plant.name).picture;
  // The pivot marks where the plant meets the ground, but it may lie below the picture, so the
  // rows read are kept inside it.
  const int foot = std::min(tables.preset(plant.name).pivotY, picture.height);
  int drawn = 0, hanging = 0;
  for (int y = std::max(0, foot - Depth); y < foot; y++) {
    for (int x = 0; x < picture.width; x++) {
      // Empty pixels don't count, so a thin stem is judged by its own few pixels and not by the
      // width of its sheet.
      if (picture.ink(x, y) == Empty) continue;
      drawn++;
      hanging += draft.steep.near(int(plant.x) + x, int(plant.y) + y);
    }
  }
  // With 40 pixels drawn, 4 over the cliff pass and 5 do not. A foot with nothing drawn passes
  // too, as 0 is not more than 0.
  if (hanging * 10 > drawn) draft.objectTo(plant, "grows on the face of a cliff");
}

void checkScenery(Draft& draft, const Placed& thing, const Art& art, const Tables& tables) {
  // Woods plant themselves, and shadows fall where they will.
  if (!thing.place.line || thing.name.find("hadow") != thing.name.npos) return;
  // Plants are done after these two checks: the rules on walls and presets below are for other
  // things.
  if (thing.grows) {
    checkRoots(draft, thing, art, tables);
    if (const Placed* seat = seatOf(thing, draft.map, art, tables))
      draft.objectTo(thing, "seems to grow out of " + seat->name);
    return;
  }
  SheetSize size;
  readSheetSize(thing.name, size);
  const Box box = boxOf(thing, tables);
  // A box without width stops nobody. Then the sheet's lower edge serves as the foot, otherwise
  // that of the box.
  const bool solid = box.right > box.left;
  const Box foot{int(thing.x), int(thing.y), int(thing.x) + size.width,
                 solid ? box.bottom : int(thing.y) + size.height};
  constexpr int Tall = 24;  // pixels
  // This only adds a slip and goes on, so the same thing can also be reported for where it stands.
  if (size.height >= Tall && !tables.preset(thing.name).told &&
      !isWall(draft.map.codes, foot.middleX(), foot.bottom - 1))
    draft.slips.add(thing.place, "presets.txt has to say whether " + thing.name + " stops anybody");
  if (draft.text.region->built) return checkFurniture(draft, thing, foot, solid);
  const int x = solid ? box.middleX() : foot.middleX(), y = foot.bottom - 1;
  // Outdoors one point decides, in the lowest row of the foot. A solid cell is reported only if it
  // is a wood or a hedge; scenery on other walls is let through.
  if (!isWall(draft.map.codes, x, y)) return;
  const char sign = draft.text.cells.near(x / CellSize, y / CellSize);
  if (sign == '^') draft.objectTo(thing, "stands on the crowns of the wood");
  if (sign == '#' && draft.text.regionAt(x / CellSize, y / CellSize).hedged)
    draft.objectTo(thing, "stands on a hedge");
}

// What lies at an edge of a screen, as far as its neighbour must have the same.
std::string_view seamAt(const Draft& draft, Side edge, int cell) {
  // The order of the tests matters: water is named by its sign whatever its code, and a road sign
  // on a wall or open air still counts as no way.
  const auto [column, row] = draft.text.edgeCell(edge, cell);
  const char sign = draft.text.cells.near(column, row);
  if (sign == '~' || sign == '-') return sign == '~' ? "deep water" : "shallow water";
  const int code = draft.map.codes.near(column, row);
  if (code == ground::Wall || code == ground::OpenAir) return "no way";
  return sign == ':' || sign == '=' || sign == '<' ? "a road" : "open ground";
}

void checkSeam(Draft& draft, Side edge, const Draft& next) {
  // Sides are numbered clockwise from the upper edge, so two steps on is the opposite one: East,
  // 1, faces West, 3.
  const Side facing = Side((edge + 2) % 4);
  // Good for East and South only, the two sides that checkJoins asks for.
  const int length = edge == South ? draft.text.width() : draft.text.height();
  auto seam = [&](int cell) { return std::pair(seamAt(draft, edge, cell), seamAt(next, facing, cell)); };
  // Neighbouring cells with the same pair of answers make one run, so a mismatch over rows 4 to 6
  // gives one slip, "4..6", and not three.
  for (int first = 0, last; first < length; first = last + 1) {
    for (last = first; last + 1 < length && seam(last + 1) == seam(first);) last++;
    if (const auto [here, there] = seam(first); here != there)
      draft.slips.add(draft.text.edgePlace(edge, first),
                      edgeName(edge, first) + (last > first ? ".." + std::to_string(last) : "") + ": " +
                          std::string(here) + " here, but " + std::string(there) + " in " + next.text.name);
  }
}

std::string targetOf(const Placed& door) {
  // The door must have this property. Everything from the last dot on is cut off; a name without a
  // dot stays whole, since rfind then gives npos.
  const std::string& file =
      *find(door.properties, door.name == "Door" ? "nextLevelName" : "GATEnextLevelName");
  return file.substr(0, file.rfind('.'));
}

}  // namespace

std::string edgeName(Side edge, int cell) {
  constexpr const char* names[] = {"upper edge, column ", "right edge, row ", "lower edge, column ",
                                   "left edge, row "};
  return names[edge] + std::to_string(cell);
}

void checkSheets(Draft& draft, const std::vector<std::string>& sheets) {
  for (const Placed& thing : draft.map.scenery)
    if (!std::binary_search(sheets.begin(), sheets.end(), "Animations/" + thing.name))
      draft.slips.add(thing.place.line ? thing.place : Place{draft.text.file, 1},
                      "nobody has drawn " + thing.name);
}

void checkPlaces(Draft& draft, const Art& art, const Tables& tables) {
  const TileMap& map = draft.map;
  auto checkFloor = [&](const Placed& thing, int x, int y) {
    // Negative pixels are caught before the division, which rounds towards zero: -5 would
    // otherwise pass as cell 0.
    if (x < 0 || y < 0 || !map.codes.holds(x / CellSize, y / CellSize))
      draft.objectTo(thing, "lies outside the map");
    else if (isWall(map.codes, x, y))
      draft.objectTo(thing, "stands in a solid cell");
  };
  for (const Placed& enemy : map.enemies) checkFloor(enemy, int(enemy.x), int(enemy.y));
  for (const Placed& thing : map.objects) {
    // These are placed by their upper left corner, so the test moves half a cell inwards to reach
    // the middle of their cell.
    const int corner = isFlat(thing.name) || thing.name == "BuriedTreasure" ? CellSize / 2 : 0;
    const int x = int(thing.x) + corner, y = int(thing.y) + corner;
    if (!Unbound.contains(thing.name)) checkFloor(thing, x, y);
    // The chest that a buried treasure brings has a place of its own and must be on free floor as
    // well.
    if (const auto chest = buriedChest(thing)) checkFloor(*chest, int(chest->x), int(chest->y));
    if (thing.name == "BuriedTreasure" &&
        std::ranges::count(draft.paving, std::pair(x / CellSize, y / CellSize)))
      draft.objectTo(thing, "lies under planks or paving");
  }
  for (const Placed& thing : map.scenery) checkScenery(draft, thing, art, tables);
  for (const Thing& thing : draft.text.things)
    if (thing.kind == "pickup" && draft.text.cells.near(thing.column(), thing.row()) == '^')
      draft.slips.add(thing.place, "the pickup at " + cellOf(thing.pixelX(), thing.pixelY()) +
                                       " lies on the crowns of the wood");
}

bool leadsOn(const Placed& thing) {
  return thing.name == "Door" || find(thing.properties, "GATEnextLevelName");
}

std::vector<std::pair<const Draft*, const Placed*>> partnersOf(
    const Draft& draft, const Placed& door, const std::vector<std::unique_ptr<Draft>>& drafts) {
  // The same place at another time is asked for by its usual name.
  auto isOf = [](const Draft& level, const std::string& asked) {
    // The hyphen keeps longer names out: "mill-old" answers to "mill", but "millpond" does not.
    return level.text.name == asked || level.text.name.starts_with(asked + "-");
  };
  std::vector<std::pair<const Draft*, const Placed*>> partners;
  const std::string target = targetOf(door);
  for (const auto& other : drafts) {
    if (!isOf(*other, target)) continue;
    // A partner must be of the same kind, bear the same number and lead back here. The pointers
    // returned go into drafts and last only as long as its levels and their objects stay put.
    for (const Placed& back : other->map.objects)
      if (back.name == door.name && leadsOn(back) &&
          numberOf(back, "IDNumber") == numberOf(door, "IDNumber") && isOf(draft, targetOf(back)))
        partners.emplace_back(other.get(), &back);
  }
  return partners;
}

void checkJoins(const std::vector<std::unique_ptr<Draft>>& drafts) {
  // Filled completely before any seam is checked, because a neighbour may come later in drafts. If
  // two drafts have the same place, the later one is kept.
  std::map<std::pair<int, int>, Draft*> screens;
  for (const auto& draft : drafts) {
    if (WorldPlace place = worldPlace(draft->text.name); place.outside)
      screens[{place.column, place.row}] = draft.get();
    for (const Placed& door : draft->map.objects)
      if (leadsOn(door) && partnersOf(*draft, door, drafts).empty())
        draft->slips.add(door.place, targetOf(door) +
                                         (door.name == "Door" ? " has no door " : " has no mine gate ") +
                                         *find(door.properties, "IDNumber") + " back to " + draft->text.name);
  }
  for (auto [place, draft] : screens)
    for (Side side : {East, South})
      if (auto next = screens.find({place.first + Steps[side].first, place.second + Steps[side].second});
          next != screens.end())
        checkSeam(*draft, side, *next->second);
}
