#include "mapper/painting/Woods.h"

#include "mapper/map/Footing.h"
#include "mapper/masks/Masks.h"

namespace {

// The room that a plant wants, in pixels.
struct Growth {
  const char* kind;
  int reach, tall;   // of wood to each side and above its foot
  int apart, below;  // from the next one
};
constexpr Growth Tree{"wood", 16, 40, 27, 32}, Brush{"brush", 8, 13, 17, 14};
constexpr int Grain = 2, Margin = 40;  // places are looked at this far apart, and so far beyond the map

struct Spot {
  int x, y;
};

class Forester {
 public:
  Forester(const Painting& painting, const Mask& scenery, const LevelText& text, const Tables& tables,
           TileMap& map)
      : wood(painting.forest), steep(painting.steep), scenery(scenery), text(text), tables(tables), map(map) {
    constexpr int Apart = 12;  // along wide feet
    for (const Placed& thing : map.scenery) {
      Box foot = boxOf(thing, tables);
      // A flower stops nobody, but has a stem.
      const bool isFlat = thing.name.find("arpet") != thing.name.npos;
      if (SheetSize size;
          foot.right == foot.left && thing.grows && !isFlat && readSheetSize(thing.name, size)) {
        const int middle = int(thing.x) + size.width / 2, bottom = int(thing.y) + size.height - 2;
        foot = {middle, bottom, middle + 1, bottom};
      }
      for (int x = foot.left + (foot.right - foot.left - 1) % Apart / 2; x < foot.right; x += Apart)
        feet.push_back({x, foot.bottom});
    }
  }

  // The lower edge comes first, as its trunks are seen, which stand in no line; then the other edges, then
  // what is left.
  void plantTrees() {
    std::vector<Spot> planted;
    sow(Tree, planted, [&](int x, int y) {
      const int back = pick((x + Margin) / 28, y / 80, 3, 9) * 5;
      return fits(Tree, x, y + back) && !fits(Tree, x, y + back + 4);
    });
    sow(Tree, planted, [&](int x, int y) { return atEdge(Tree, x, y); });
    sow(Tree, planted, [](int, int) { return true; });
    // Behind hedges all is in the shade, so that they stand out.
    for (Spot& spot : planted)
      if (add(Tree, spot, gloom(spot.x, spot.y - Tree.tall / 2) + text.region->hedged))
        trunks.push_back(spot);
  }

  // Bushes close the gaps, but leave the trunks in sight, and hide behind no crown.
  void plantBrush() {
    std::vector<Spot> planted;
    auto offTrunks = [&](int x, int y) {
      return std::ranges::none_of(trunks, [&](Spot trunk) { return within(trunk, x, y, 12, 14); });
    };
    auto isWater = [&](int x, int y) {
      return wood.holds(x, y) && text.cells.at(x / CellSize, y / CellSize) == '~';
    };
    auto offShore = [&](int x, int y) { return !isWater(x - 14, y) && !isWater(x + 14, y); };
    sow(Brush, planted, [&](int x, int y) { return offTrunks(x, y) && offShore(x, y); });
    for (Spot& spot : planted)
      add(Brush, spot, atEdge(Brush, spot.x, spot.y) ? 0 : 1 + gloom(spot.x, spot.y));
  }

 private:
  bool fits(const Growth& growth, int x, int y) const {
    const int middle = y - growth.tall / 2;
    // Some stand back a little, or a straight edge would look clipped; a single row has no room for it.
    // Behind a hedge they lean over it instead.
    const bool alone = !wood.near(x - growth.reach - 4, middle) && !wood.near(x + growth.reach + 4, middle);
    const int back =
        alone ? -1 : pick((x + Margin) / 24, y / 24, 3, 2) * growth.tall / (text.region->hedged ? -5 : 8);
    const int reach = growth.reach + back;
    return bearsFoot(x, y) && wood.near(x, y - growth.tall - back) && wood.near(x - reach, middle) &&
           wood.near(x + reach, middle);
  }
  bool bearsFoot(int x, int y) const { return wood.near(x - 4, y) && wood.near(x + 4, y); }
  bool atEdge(const Growth& growth, int x, int y) const {
    return !fits(growth, x - 4, y) || !fits(growth, x + 4, y) || !fits(growth, x, y - 4) ||
           !fits(growth, x, y + 4);
  }
  // What the level has placed would seem to grow out of a tree's crown there. A bush would hide behind one,
  // or sit on its tip.
  bool clashes(const Growth& growth, int x, int y) const {
    if (&growth == &Brush)
      return std::ranges::any_of(trunks, [&](Spot trunk) {
        return within({trunk.x, trunk.y - 32}, x, y - 8, 21, 21) ||
               within({trunk.x, trunk.y - 54}, x, y, 12, 12);
      });
    return std::ranges::any_of(feet, [&](Spot foot) { return within(foot, x, y - 36, 24, 24); });
  }
  static bool within(Spot spot, int x, int y, int across, int down) {
    double right = double(spot.x - x) / across, below = double(spot.y - y) / down;
    return right * right + below * below < 1;
  }

  // Tries the wanted places in an order that looks like chance.
  template <class Wanted>
  void sow(const Growth& growth, std::vector<Spot>& planted, Wanted wanted) const {
    std::vector<std::pair<int, Spot>> places;
    for (int y = 0; y < wood.height + Margin; y += Grain)
      for (int x = -Grain * 4; x <= wood.width + Grain * 4; x += Grain)
        if (fits(growth, x, y) && wanted(x, y) && !clashes(growth, x, y))
          places.push_back({pick(x, y, 1 << 20), {x, y}});
    std::stable_sort(places.begin(), places.end(), [](auto& a, auto& b) { return a.first < b.first; });
    Mask taken(wood.width + 2 * Margin, wood.height + 2 * Margin);
    // Every fourth at the edge leaves a gap beside it.
    auto take = [&](Spot spot) {
      const bool gap = atEdge(growth, spot.x, spot.y) && pick(spot.x, spot.y, 4, 11) == 0;
      const int apart = growth.apart * (gap ? 3 : 2) / 2;
      for (int y = spot.y - growth.below; y <= spot.y + growth.below; y++)
        for (int x = spot.x - apart; x <= spot.x + apart; x++)
          if (taken.holds(x + Margin, y) && within(spot, x, y, apart, growth.below))
            taken.at(x + Margin, y) = 1;
    };
    for (Spot spot : planted) take(spot);
    for (auto [order, spot] : places)
      if (!taken.at(spot.x + Margin, spot.y)) take(planted.emplace_back(spot));
  }

  // 0 where the sun gets in from the side, up to 3 far from any clearing: the picture of a tree's sheet.
  int gloom(int x, int y) const {
    int steps = 0;
    for (int far : {30, 48, 70}) {
      far += pick(x, y, 13, 3) - 6;
      for (int side = 0; side < 9; side++) {
        int right = side % 3 - 1, down = side / 3 - 1, step = right && down ? far * 7 / 10 : far;
        if (!wood.near(x + right * step, y + down * step)) return steps;
      }
      steps++;
    }
    // Far inside, the sun falls through the leaves here and there.
    if (pick(x / 56, y / 56, 9, 10) == 0) return 1;
    return steps - (pick(x, y, 5, 4) == 0);
  }

  // What stands close by already is seldom taken again, nor what has its shape and therefore its size.
  const std::string& choose(const Kind& kind, Spot spot) {
    auto shape = [](const std::string& sheet) { return std::string_view(sheet).substr(sheet.rfind('-')); };
    const std::string* best = nullptr;
    int least = 0, salt = 0;
    for (const std::string& sheet : kind.names) {
      int cost = pick(spot.x, spot.y, 6, salt++);
      for (auto [other, its] : grown)
        if (within(other, spot.x, spot.y, 64, 50))
          cost += (*its == sheet) * 4 + (shape(*its) == shape(sheet)) * 2;
      if (best && cost >= least) continue;
      best = &sheet;
      least = cost;
    }
    grown.emplace_back(spot, best);
    return *best;
  }

  // A tree's trunk is narrow, but a bush would grow over the edge of a cliff.
  bool hangs(const Growth& growth, Spot spot, int width) const {
    return &growth == &Brush &&
           (steep.near(spot.x - width / 4, spot.y) || steep.near(spot.x + width / 4, spot.y));
  }
  // What the level has placed would stand on its trunk.
  bool isFooted(const Growth& growth, Spot spot) const {
    return &growth == &Tree &&
           std::ranges::any_of(feet, [&](Spot foot) { return within(foot, spot.x, spot.y - 7, 9, 9); });
  }
  // What the level has placed would wear its tip like a hat.
  bool peepsOut(int x, int top) const {
    constexpr int Tip = 20, Aside = 8;
    const int y = top + Tip;
    return !scenery.near(x, top + 3) && scenery.near(x - Aside, y) && scenery.near(x, y) &&
           scenery.near(x + Aside, y);
  }

  // Between the wood that is green by day and the one where it is always night, unless a river parts them.
  bool liesInDusk(int column, int row) const {
    constexpr int Far = 3, Hidden = 3;  // cells; so much of a wood is behind the crowns below it
    const auto isNight = [&](int x, int y) { return text.regionAt(x, y).name == "darklands"; };
    const auto isOther = [&](int right, int down) {
      return text.cells.near(column + right, row + down) != '~' &&
             isNight(column + right, row + down) != isNight(column, row);
    };
    return isOther(-Far, 0) || isOther(Far, 0) || isOther(0, -Far) || isOther(0, Far + Hidden);
  }

  // Whether it was worth planting.
  bool add(const Growth& growth, Spot& spot, int picture) {
    // Lands mix where they meet.
    const int column = (spot.x + pick(spot.x, spot.y, 65, 5) - 32) / CellSize;
    const int row = (spot.y + pick(spot.x, spot.y, 65, 6) - 48) / CellSize;
    const Kind* kind = tables.kind((liesInDusk(column, row) ? "dusk" : "") + std::string(growth.kind),
                                   std::string(text.regionAt(column, row).name));
    if (!kind) return false;
    const std::string& sheet = choose(*kind, spot);
    SheetSize size;
    readSheetSize(sheet, size);
    // Where its crown hangs over open ground it steps back, or she would walk on it, but never with its foot
    // out of the wood. Nobody walks on hedges.
    const int wide = size.width, tall = size.height;
    const auto open = [&](int x, int y) { return !wood.near(spot.x + x, spot.y + 2 - tall + y); };
    for (int steps = text.region->hedged ? 0 : 6; steps > 0; steps--) {
      const bool left = open(-wide / 4, tall / 7) || open(-wide / 3, tall / 3);
      const bool right = open(wide / 4, tall / 7) || open(wide / 3, tall / 3);
      const int x = spot.x + 2 * (left - right);
      if ((!left && !right && !open(0, 4)) || !bearsFoot(x, spot.y)) break;
      spot.x = x;
      if (bearsFoot(x, spot.y + 2)) spot.y += 2;
    }
    const int top = spot.y + 2 - tall;
    if (hangs(growth, spot, wide) || peepsOut(spot.x, top) || isFooted(growth, spot) ||
        clashes(growth, spot.x, spot.y))
      return false;
    map.scenery.push_back({sheet,
                           double(spot.x - wide / 2),
                           double(top),
                           {{"startFrame", std::to_string(std::min(picture, size.frames - 1))},
                            {"centerY", std::to_string(-top)},  // so that its row adds nothing to its depth
                            {"addzdepth", std::to_string(3.2 + spot.y / 4000. + spot.x % 16 / 100000.)}}});
    return true;
  }

  const Mask &wood, &steep, &scenery;
  const LevelText& text;
  const Tables& tables;
  TileMap& map;
  std::vector<Spot> feet, trunks;  // of what stands there already, and of the trees
  std::vector<std::pair<Spot, const std::string*>> grown;
};

}  // namespace

void plantWoods(const Painting& painting, const Mask& scenery, const LevelText& text, const Tables& tables,
                TileMap& map) {
  if (!any(painting.forest)) return;
  Forester forester(painting, scenery, text, tables, map);
  forester.plantTrees();
  forester.plantBrush();
}
