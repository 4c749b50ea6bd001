#include "mapper/Checks.h"

#include <map>

namespace {

// The part of a cell that stops the player, in pixels; three-quarter walls are two of them.
struct Wall {
  int left, top, right, bottom;
};
std::vector<Wall> wallsOf(int code) {
  switch (code) {
    case 1:
    case 19:
    case 21:
    case 26:
    case 27:
    case 35:
    case 36:
    case 37:
    case 40:
      return {{0, 0, 16, 16}};
    case 2:
      return {{0, 0, 16, 8}};
    case 3:
      return {{8, 0, 16, 16}};
    case 4:
      return {{0, 8, 16, 16}};
    case 5:
      return {{0, 0, 8, 16}};
    case 6:
      return {{0, 0, 8, 8}};
    case 7:
      return {{8, 0, 16, 8}};
    case 8:
      return {{8, 8, 16, 16}};
    case 9:
      return {{0, 8, 8, 16}};
    case 11:
      return {{0, 0, 16, 8}, {0, 8, 8, 16}};
    case 12:
      return {{0, 0, 16, 8}, {8, 8, 16, 16}};
    case 13:
      return {{0, 8, 16, 16}, {8, 0, 16, 8}};
    case 14:
      return {{0, 8, 16, 16}, {0, 0, 8, 8}};
    default:
      return {};
  }
}

constexpr std::string_view Wanted[] = {
    "NPC_2",      "Chest",          "Chest_Small",       "Sign", "PickUpItem", "WishingWell", "ShopItem",
    "FrogStatue", "BuriedTreasure", "PickUpableGeneric", "Door"};

constexpr int Grain = 4;  // pixels from one place that is looked at to the next

}  // namespace

void checkSheets(Draft& draft, const std::vector<std::string>& sheets) {
  std::set<std::string> missing;
  for (const Placed& thing : draft.map.scenery)
    if (!std::binary_search(sheets.begin(), sheets.end(), "Animations/" + thing.name))
      missing.insert(thing.name);
  for (const std::string& name : missing) draft.slips.add({draft.text.file, 1}, "nobody has drawn " + name);
}

void checkReach(Draft& draft, const Tables& tables) {
  const Plane<int>& codes = draft.map.codes;
  int width = codes.width * CellSize, height = codes.height * CellSize;
  // Sums of all solid pixels above and to the left tell at once whether a box is free.
  Plane<int> sums(width + 1, height + 1);
  auto block = [&](int left, int top, int right, int bottom) {
    for (int y = std::max(0, top); y < std::min(height, bottom); y++)
      for (int x = std::max(0, left); x < std::min(width, right); x++) sums.at(x + 1, y + 1) = 1;
  };
  for (int y = 0; y < codes.height; y++)
    for (int x = 0; x < codes.width; x++)
      for (auto [left, top, right, bottom] : wallsOf(codes.at(x, y)))
        block(x * CellSize + left, y * CellSize + top, x * CellSize + right, y * CellSize + bottom);
  for (const Placed& thing : draft.map.scenery) {
    bool tree = thing.name == "Overworld/bigTree-75x90x1";  // the game splits it in two
    Preset preset = tables.preset(tree ? "Overworld/bigTreeBase-56x22x1" : thing.name);
    if (const std::string* own = find(thing.properties, "collidable")) preset.solid = *own == "true";
    if (!preset.solid) continue;
    int x = int(thing.x) + preset.boxX + (tree ? 9 : 0), y = int(thing.y) + preset.boxY + (tree ? 68 : 0);
    block(x, y, x + preset.boxWidth, y + preset.boxHeight);
  }
  for (int y = 1; y <= height; y++)
    for (int x = 1; x <= width; x++)
      sums.at(x, y) += sums.at(x - 1, y) + sums.at(x, y - 1) - sums.at(x - 1, y - 1);

  Mask reached(width / Grain, height / Grain);
  std::vector<std::pair<int, int>> open;
  auto visit = [&](int x, int y) {
    if (!reached.holds(x, y) || reached.at(x, y)) return;
    int middleX = x * Grain + 2, middleY = y * Grain + 2;
    int left = std::max(0, middleX - 6), right = std::min(width, middleX + 6);
    int top = std::max(0, middleY - 4), bottom = std::min(height, middleY + 4);
    if (sums.at(right, bottom) - sums.at(left, bottom) - sums.at(right, top) + sums.at(left, top) > 0) return;
    reached.at(x, y) = 1;
    open.emplace_back(x, y);
  };
  auto enter = [&](int column, int row) {
    for (int i = 0; i < 9; i++)
      visit(column * CellSize / Grain + 1 + i % 3, row * CellSize / Grain + 1 + i / 3);
  };
  for (const Entrance& entrance : draft.entrances) enter(entrance.column, entrance.row);
  for (auto [column, row] : draft.starts) enter(column, row);
  if (worldPlace(draft.text.name).outside) {
    // The outermost two cells: a fence may stand in the last one.
    for (int y = 0; y < reached.height; y++)
      for (int x = 0; x < reached.width; x++)
        if (std::min({x, y, reached.width - 1 - x, reached.height - 1 - y}) < 2 * CellSize / Grain)
          visit(x, y);
  }
  for (size_t i = 0; i < open.size(); i++) {
    auto [x, y] = open[i];
    for (auto [right, down] : Steps) visit(x + right, y + down);
  }

  for (const Placed& thing : draft.map.objects) {
    if (std::find(std::begin(Wanted), std::end(Wanted), thing.name) == std::end(Wanted)) continue;
    int x = int(thing.x) + (isFlat(thing.name) ? 8 : 0), y = int(thing.y) + (isFlat(thing.name) ? 8 : 0);
    bool near = false;
    for (int row = -7; row <= 7; row++)
      for (int column = -7; column <= 7; column++)
        near |= reached.holds(x / Grain + column, y / Grain + row) &&
                reached.at(x / Grain + column, y / Grain + row);
    if (!near)
      draft.notes.push_back(draft.text.name + ": nobody can get to the " + thing.name + " at cell " +
                            shortNumber(thing.x / CellSize) + "," + shortNumber(thing.y / CellSize));
  }
}

void checkJoins(const std::vector<std::unique_ptr<Draft>>& drafts) {
  std::map<std::pair<int, int>, Draft*> byPlace;
  for (const auto& draft : drafts) {
    if (WorldPlace place = worldPlace(draft->text.name); place.outside)
      byPlace[{place.column, place.row}] = draft.get();
  }
  for (const auto& draft : drafts) {
    for (const Entrance& door : draft->entrances) {
      if (door.shut) continue;
      // The same place at another time is asked for by its usual name.
      auto isOf = [](const std::string& name, const std::string& asked) {
        return name == asked || name.starts_with(asked + "-");
      };
      bool partner = std::any_of(drafts.begin(), drafts.end(), [&](const auto& other) {
        return isOf(other->text.name, door.to) &&
               std::any_of(other->entrances.begin(), other->entrances.end(), [&](const Entrance& back) {
                 return back.number == door.number && isOf(draft->text.name, back.to);
               });
      });
      if (!partner)
        draft->slips.add(door.place,
                         door.to + " has no door " + door.number + " back to " + draft->text.name);
    }
  }
  auto free = [](int code) {
    return code != 1 && code != 19 && code != 21 && code != 26 && code != 37 && code != 40;
  };
  for (auto& [place, draft] : byPlace) {
    for (Side side : {East, South}) {
      auto found = byPlace.find({place.first + Steps[side].first, place.second + Steps[side].second});
      if (found == byPlace.end()) continue;
      const Plane<int>&mine = draft->map.codes, &its = found->second->map.codes;
      std::string wrong;
      for (int i = 0; i < (side == East ? mine.height : mine.width); i++) {
        bool here = free(side == East ? mine.at(mine.width - 1, i) : mine.at(i, mine.height - 1));
        bool there = free(side == East ? its.near(0, i) : its.near(i, 0));
        if (here != there) wrong += " " + std::to_string(i);
      }
      if (!wrong.empty())
        draft->slips.add({draft->text.file, 1},
                         std::string(side == East ? "right" : "lower") + " edge, cells" + wrong +
                             ": open on one side, closed in " + found->second->text.name);
    }
  }
}
