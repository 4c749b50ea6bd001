/*
 * Tests whether the heroine can get about in a set of levels, and writes what is wrong into their
 * drafts. The parts of each level's footing are numbered in one shared Routes and linked by steps,
 * jumps, doors and screen edges, each link with the means it takes. From those routes comes each
 * level's set of meant parts, by which doors, edges and things are then mainly judged. All links
 * must be laid before the first question, as a way may lead through other levels.
 */
#include "mapper/checks/Ways.h"

#include <map>

#include "core/world/Ground.h"
#include "mapper/checks/Checks.h"
#include "mapper/checks/Reach.h"
#include "mapper/checks/Routes.h"
#include "mapper/checks/Sight.h"

namespace {

constexpr int None = Footing::None;
constexpr int MostHidden = 50;  // percent of somebody or something small, behind what stands before it
constexpr int LiesFlat = 1;     // a row below all that stands

// The order counts: advice offers the first name that helps, so around, which is tried with all
// means, comes last.
constexpr std::pair<std::string_view, Means> MeansNames[] = {
    {"hook", Hook}, {"swim", Swim}, {"bombs", Bombs}, {"story", Story}, {"around", Around}};

int takenBy(Footing::Ground ground) {
  return ground == Footing::Water ? Swim : ground == Footing::Rocks ? Bombs : OnFoot;
}

// Sides count clockwise from 0, so the one across is two on: West, 3, gives 5 % 4 = 1, East.
Side opposite(Side side) { return Side((side + 2) % 4); }

// A level among the routes of the world.
struct Level {
  // A part's number among the routes is first plus its number in the footing: with first 12, part
  // 3 is 15. The draft must have its footing already, as the optional is read unasked.
  Level(Draft& draft, Routes& routes)
      : draft(draft), footing(*draft.footing), first(routes.add(footing.parts.size())) {}

  int lengthOf(Side edge) const { return edge == North || edge == South ? footing.width : footing.height; }

  // An apart that readMarks took: thing points into the draft's text, whose list must not grow
  // meanwhile, and part is never None.
  struct Mark {
    const Thing* thing;
    int part, means;
  };

  Draft& draft;
  const Footing& footing;
  const int first;  // the number that its first part has there
  int main = None;  // the part that the others are apart from
  std::vector<Mark> marks;
  std::vector<int> bases;  // the main part, and those that she comes to from other levels or by the story
  std::set<int> meant;     // the parts that she walks between, and those with a mark
  Level* beside[4] = {};
};

class Walk {
 public:
  Walk(const std::vector<std::unique_ptr<Draft>>& drafts, const Art& art, const Tables& tables)
      : drafts(drafts), art(art), tables(tables) {
    std::map<std::pair<int, int>, Level*> screens;
    for (const auto& draft : drafts) {
      // A map's nodes stay where they are, so the pointers in screens and beside hold while more
      // levels are added.
      Level& level = levels.try_emplace(draft->text.name, *draft, routes).first->second;
      if (WorldPlace place = worldPlace(draft->text.name); place.outside)
        screens[{place.column, place.row}] = &level;
    }
    for (auto [place, level] : screens)
      for (Side side : {North, East, South, West})
        if (auto next = screens.find({place.first + Steps[side].first, place.second + Steps[side].second});
            next != screens.end())
          level->beside[side] = next->second;
  }

  void check() {
    for (auto& [name, level] : levels) {
      // readMarks needs the main part, and linkWithin the marks, as those with story add links.
      level.main = mainPartOf(level);
      readMarks(level);
      linkWithin(level);
      linkOnward(level);
    }
    // A loop of its own before the rest, as checkEdge reads what is meant in the neighbouring
    // level too.
    for (auto& [name, level] : levels) checkMarks(level);
    for (auto& [name, level] : levels) {
      checkDoors(level);
      for (Side side : {North, East, South, West}) checkEdge(level, side);
      checkThings(level);
      checkPickUps(level);
      checkJumps(level);
      checkChests(level);
    }
  }

 private:
  // The part with the most low ground; indoors, of those that have a door or a start.
  static int mainPartOf(const Level& level) {
    const Draft& draft = level.draft;
    std::set<int> entered;
    if (!worldPlace(draft.text.name).outside) entered = partsEntered(draft, level.footing);
    std::map<int, int> cells;
    for (int row = 0; row < draft.text.height(); row++) {
      for (int column = 0; column < draft.text.width(); column++) {
        const int x = column * CellSize + CellSize / 2, y = row * CellSize + CellSize / 2;
        const char sign = draft.text.cells.at(column, row);
        // High ground adds 0 but still makes an entry, so a part with nothing else can be chosen
        // when no better one is there.
        if (level.footing.groundAt(x, y) == Footing::Dry)
          cells[level.footing.partAt(x, y)] += sign != '#' && sign != '%';
      }
    }
    // Being entered counts before size: indoors, 3 cells behind a door beat 40 without one.
    // Outside, entered is empty and only size counts.
    auto rank = [&](int part) { return std::pair(entered.contains(part), cells.at(part)); };
    int best = None;
    for (auto [part, count] : cells)
      if (best == None || rank(part) > rank(best)) best = part;
    return best;
  }

  static int partOf(const Footing& footing, const Thing& thing) {
    return footing.partAt(int(thing.pixelX()), int(thing.pixelY()));
  }

  // The parts that she comes to by the doors and at the starts.
  static std::set<int> partsEntered(const Draft& draft, const Footing& footing) {
    std::set<int> entered;
    for (const Placed& thing : draft.map.objects)
      if (leadsOn(thing)) entered.insert(doorstepOf(thing, footing).part);
    for (const Thing& thing : draft.text.things)
      if (thing.kind == "start") entered.insert(partOf(footing, thing));
    return entered;
  }

  static void readMarks(Level& level) {
    for (const Thing& thing : level.draft.text.things) {
      if (thing.kind != "apart") continue;
      int means = OnFoot;
      size_t known = 0;
      for (auto [name, bit] : MeansNames)
        if (std::find(thing.words.begin(), thing.words.end(), name) != thing.words.end())
          means |= bit, known++;
      // Every word must be a name, and none may come twice: hook hook finds one name for two words
      // and is refused.
      if (known == 0 || known != thing.words.size())
        level.draft.slips.add(thing.place,
                              "apart says how she gets here: hook, swim, bombs, story or around");
      else if (const int part = partOf(level.footing, thing); part == None || level.main == None)
        level.draft.slips.add(thing.place, "this mark lies where she can't stand");
      else
        level.marks.push_back({&thing, part, means});
    }
  }

  // One way only, and None is dropped here so that callers needn't ask. The ground of the part
  // entered adds its own means: a step from floor into water takes Swim, the step back out only
  // what takes says.
  void link(const Level& from, int part, const Level& to, int other, int takes) {
    if (part == None || other == None) return;
    routes.link(from.first + part, to.first + other, takes | takenBy(to.footing.parts[size_t(other)]));
  }

  void linkWithin(const Level& level) {
    for (auto [from, to] : level.footing.neighbours) link(level, from, level, to, OnFoot);
    for (const Placed& thing : level.draft.map.objects)
      for (const Jump& jump : jumpsAt(thing, level.footing))
        link(level, jump.from, level, jump.to, jump.byHook ? Hook : OnFoot);
    // What a scene does to the ground has to be taken on trust.
    for (const Level::Mark& mark : level.marks) {
      if (!(mark.means & Story)) continue;
      // Both ways, as joined asks for the way back as well.
      link(level, level.main, level, mark.part, Story);
      link(level, mark.part, level, level.main, Story);
    }
  }

  // Links between levels take Around, so a question asked without it, such as joined on foot,
  // stays within the level.
  void linkOnward(const Level& level) {
    for (const Placed& door : level.draft.map.objects) {
      if (!leadsOn(door)) continue;
      for (auto [draft, back] : partnersOf(level.draft, door, drafts)) {
        const Level& next = levels.at(draft->text.name);
        link(level, doorstepOf(door, level.footing).part, next, doorstepOf(*back, next.footing).part, Around);
      }
    }
    for (Side side : {North, East, South, West}) {
      const Level* next = level.beside[side];
      std::set<std::pair<int, int>> crossings;
      for (int along = 0; next && along < level.lengthOf(side); along += Footing::Grain)
        crossings.emplace(partAtEdge(level.footing, side, along),
                          partInside(next->footing, opposite(side), along));
      for (auto [from, to] : crossings) link(level, from, *next, to, Around);
    }
  }

  // The parts that she gets to from one of the level's bases, and back from.
  std::set<int> joined(const Level& level, int means) const {
    // There and back must hold for the same base; going out from one and home to another doesn't
    // count. Without bases, as in a level that has no main part, the result is empty.
    std::set<int> parts;
    for (int base : level.bases) {
      const auto there = routes.from(level.first + base, means), back = routes.to(level.first + base, means);
      for (int part = 0; part < int(level.footing.parts.size()); part++)
        if (there[size_t(level.first + part)] && back[size_t(level.first + part)]) parts.insert(part);
    }
    return parts;
  }

  void checkMarks(Level& level) const {
    if (level.main == None) return;
    level.bases = {level.main};
    level.meant = joined(level, OnFoot);
    // Ground that she comes to from elsewhere first, as the other means may start from there.
    std::stable_partition(level.marks.begin(), level.marks.end(),
                          [](const Level::Mark& mark) { return mark.means & (Around | Story); });
    // A mark with around is tried with all means, since the way through other levels may take any
    // of them; the others only with the means they name.
    for (auto [thing, part, means] : level.marks) {
      auto slip = [&](const std::string& reason) { level.draft.slips.add(thing->place, reason); };
      // The part is put in even if the mark then fails, so what lies there isn't objected to a
      // second time.
      if (!level.meant.insert(part).second) {
        slip("this mark is not needed: she walks here from the level's largest part, or from another mark");
      } else if (!joined(level, means & Around ? AllMeans : means).contains(part)) {
        slip("that does not get her here and back");
      } else if (means & (Around | Story)) {
        // Only these become bases. Ground got to by hook, swim or bombs is meant itself, but no
        // later mark starts from it.
        level.bases.push_back(part);
        level.meant.merge(joined(level, OnFoot));
      } else {
        // Each means is left out in turn: for hook swim, swim alone is tried and then hook alone,
        // and a word that can be spared is objected to.
        for (auto [name, bit] : MeansNames)
          if (means & bit && joined(level, means & ~bit).contains(part))
            slip("she gets here and back without " + std::string(name));
      }
    }
  }

  // What to do about parts that are neither joined to the rest nor marked: the first of these means that
  // helps.
  std::string advice(const Level& level, const std::set<int>& parts, int means = AllMeans) const {
    // Each means is tried alone, save around, which is tried with all; so a part that needs two
    // together can only get the advice to write around.
    for (auto [name, bit] : MeansNames)
      for (int part : means& bit ? joined(level, bit == Around ? AllMeans : bit) : std::set<int>())
        if (parts.contains(part))
          return "; if that is meant, write: " + cellIn(level, part) + " apart " + std::string(name);
    return "";
  }

  // A place well inside the part, the middle of a cell if there is one.
  static std::string cellIn(const Level& level, int part) {
    // The first pass tries the middles of cells, and each further one halves the step. With cells
    // of 16 pixels that is 8, 24, 40, then 0, 8, 16. Only a find ends this, so the part must be
    // one that the scan can meet.
    std::vector<std::pair<int, int>> places;
    for (int step = CellSize; places.empty(); step /= 2)
      for (int y = CellSize / 2 % step; y <= level.footing.height; y += step)
        for (int x = CellSize / 2 % step; x <= level.footing.width; x += step)
          if (level.footing.partAt(x, y) == part) places.emplace_back(x, y);
    return cellOf(places[places.size() / 2].first, places[places.size() / 2].second);
  }

  void checkDoors(const Level& level) const {
    constexpr int ForSwimmers = 8;
    for (const Placed& door : level.draft.map.objects) {
      if (door.name != "Door") continue;
      const auto [part, leadsOut, letsHerPast] = doorstepOf(door, level.footing);
      const bool swims = numberOf(door, "VelocityY") == ForSwimmers;
      auto slip = [&](const std::string& reason) {
        // Each door needs an IDNumber, as what find gives is read unasked.
        level.draft.slips.add(door.place, "door " + *find(door.properties, "IDNumber") + ": " + reason);
      };
      // Only the first reason that fits is told. A part of water will do if the door is for
      // swimmers; rocks never do.
      if (part == None || takenBy(level.footing.parts[size_t(part)]) & ~(swims ? Swim : OnFoot))
        slip("she arrives where there is no free floor");
      else if (!leadsOut)
        slip("she can't walk back into it");
      else if (!level.meant.contains(part) && !(swims && joined(level, Swim).contains(part)))
        slip("she can't walk from it to the rest of the level and back" + advice(level, {part}));
      if (letsHerPast) level.draft.objectTo(door, "lets her past on one side");
    }
    for (const Thing& thing : level.draft.text.things)
      if (thing.kind == "start" && !level.meant.contains(partOf(level.footing, thing)))
        level.draft.slips.add(thing.place,
                              "she can't walk from this start to the rest of the level and back" +
                                  advice(level, {partOf(level.footing, thing)}));
  }

  // As she comes in over it.
  void checkEdge(const Level& level, Side edge) const {
    const Level* before = level.beside[edge];
    std::set<int> told;
    for (int along = 0; before && along < level.lengthOf(edge); along += Footing::Grain) {
      // Only stretches of the edge that she can get to on the other side matter.
      if (!before->meant.contains(partAtEdge(before->footing, opposite(edge), along))) continue;
      const int part = partInside(level.footing, edge, along), cell = along / CellSize;
      // Told once for each part, at the first place where she would come into it, however wide the
      // opening.
      if (level.meant.contains(part) || !told.insert(part).second) continue;
      const std::string coming = edgeName(edge, cell) + ": coming from " + before->draft.text.name;
      level.draft.slips.add(level.draft.text.edgePlace(edge, cell),
                            part == None || level.footing.parts[size_t(part)] != Footing::Dry
                                ? coming + " she arrives where there is no free floor"
                                : coming + " she can't walk on to the rest of the level and back" +
                                      advice(level, {part}, Around));
    }
  }

  void checkThings(const Level& level) const {
    for (const Placed& thing : level.draft.map.objects) {
      if (thing.name == "FishingSpot") checkBanks(level, thing);
      if (thing.name == "NPC_2") checkRoute(level, thing);
      checkThing(level, thing);
      if (const auto chest = buriedChest(thing)) checkThing(level, *chest);
    }
  }

  void checkSight(const Level& level, const Placed& thing) const {
    const int x = int(thing.x), y = int(thing.y);
    const bool isMark = thing.name == "BuriedTreasure";
    const bool isSmall =
        thing.name == "PickUpItem" || thing.name == "PickUp_Random" || thing.name == "PickUpableGeneric";
    if (!isMark && !isSmall && !isChest(thing)) return;
    // The boxes end at the thing's foot, y: 10 by 10 pixels for what is small, 16 by 14 for a
    // chest.
    const Box body = isMark    ? boxOf(thing)
                     : isSmall ? Box{x - 5, y - 10, x + 5, y}
                               : Box{x - 8, y - 14, x + 8, y};
    // A mark in the ground is compared as if it stood in row 1, so that all that stands over it
    // counts. Exactly half hidden still passes. If enough of a small thing is seen, the strip of 6
    // by 9 pixels below its foot is tried as well.
    if (hiddenIn(body, isMark ? LiesFlat : y, level.draft.map, art, tables) > MostHidden)
      level.draft.objectTo(thing, "is hidden by scenery");
    else if (isSmall && hiddenIn({x - 3, y, x + 3, y + 9}, y, level.draft.map, art, tables) > MostHidden)
      level.draft.objectTo(thing, "seems to grow out of what stands before it");
  }

  void checkThing(const Level& level, const Placed& thing) const {
    checkSight(level, thing);
    const std::optional<Use> use = useOf(thing, level.footing);
    // One part in reach is enough. With no parts at all there is nowhere to use it from, and then
    // useOf has its own words for why.
    if (!use || std::any_of(use->parts.begin(), use->parts.end(),
                            [&](int part) { return level.meant.contains(part); }))
      return;
    level.draft.objectTo(
        thing, use->parts.empty() ? use->otherwise : "is out of her reach" + advice(level, use->parts));
  }

  // What may lie about here can be seen and taken.
  void checkPickUps(const Level& level) const {
    const Plane<int>& codes = level.draft.map.codes;
    for (int row = 0; row < codes.height; row++) {
      for (int column = 0; column < codes.width; column++) {
        if (codes.at(column, row) != ground::PickUpSpot) continue;
        const double x = column * CellSize + CellSize / 2, y = row * CellSize + CellSize / 2;
        // The spot is tried as if a PickUpItem lay in the middle of its cell, so it gets the tests
        // of small things.
        checkThing(level, {"PickUpItem", x, y, {}, level.draft.text.rowPlace(row)});
      }
    }
  }

  // People walk straight from stop to stop, through whatever is there.
  static void checkRoute(const Level& level, const Placed& walker) {
    constexpr int Units = 4;  // a pixel
    const auto stop = [&](int number, const char* axis) {
      return numberOf(walker, "NPC2wayPointPos" + std::to_string(number) + axis) / Units;
    };
    // Stops count from 1, so the first leg runs from 1 to 2. The way from the last back to the
    // first isn't tried.
    for (int next = 2; next <= numberOf(walker, "NPC2totalWayPoints"); next++) {
      const int fromX = stop(next - 1, "X"), fromY = stop(next - 1, "Y");
      const int right = stop(next, "X") - fromX, down = stop(next, "Y") - fromY;
      // The longer side gives the number of steps, so no pixel along it is skipped: 30 across and
      // 10 down make 30 steps. The 1 keeps two stops in one place from dividing by zero.
      const int far = std::max({std::abs(right), std::abs(down), 1});
      for (int gone = 0; gone <= far; gone++) {
        const int x = fromX + right * gone / far, y = fromY + down * gone / far;
        if (level.footing.groundAt(x, y) == Footing::Dry) continue;
        return level.draft.objectTo(walker,
                                    "can't walk this route: something is in the way at " + cellOf(x, y));
      }
    }
  }

  // On each side, the bank nearest to the fish is where a player goes first.
  void checkBanks(const Level& level, const Placed& spot) const {
    constexpr int MostCovered = 5;  // percent
    if (hiddenIn(boxOf(spot), LiesFlat, level.draft.map, art, tables) > MostCovered)
      level.draft.objectTo(spot, "lies under scenery");
    for (Box bank : banksOf(spot)) {
      std::optional<std::pair<int, int>> nearest;
      int least = level.footing.width + level.footing.height;
      for (int y = bank.top; y < bank.bottom; y += Footing::Grain) {
        for (int x = bank.left; x < bank.right; x += Footing::Grain) {
          const int far = std::abs(x - int(spot.x)) + std::abs(y - int(spot.y));
          if (far >= least || level.footing.groundAt(x, y) != Footing::Dry ||
              !level.meant.contains(level.footing.partAt(x, y)))
            continue;
          least = far;
          nearest = {x, y};
        }
      }
      if (nearest && hiddenAt(nearest->first, nearest->second, level.draft.map, art, tables) > MostHidden)
        level.draft.objectTo(
            spot, "is fished from " + cellOf(nearest->first, nearest->second) + ", where scenery hides her");
    }
  }

  void checkJumps(const Level& level) const {
    if (level.main == None) return;
    // From the main part alone, but with all means and so through other levels too: she is
    // stranded only if no way at all leads home.
    const auto there = routes.from(level.first + level.main, AllMeans),
               back = routes.to(level.first + level.main, AllMeans);
    for (const Placed& thing : level.draft.map.objects) {
      for (const Jump& jump : jumpsAt(thing, level.footing)) {
        if (!there[size_t(level.first + jump.from)]) continue;
        const std::string going = pulls(jump.towards);
        if (jump.to == None)
          level.draft.objectTo(thing, going + ", in a pit: it needs a cell of floor on that side");
        else if (!back[size_t(level.first + jump.to)])
          level.draft.objectTo(thing, going + ", where no way leads back");
      }
    }
  }

  // Whom a gate, a gap or a ride keeps from a chest gets there by that, not by her hook alone.
  void checkChests(const Level& level) const {
    const std::vector<Placed>& objects = level.draft.map.objects;
    if (std::none_of(objects.begin(), objects.end(), isChest)) return;
    // This second footing has part numbers of its own, which fit neither routes nor level.footing;
    // so entered is built from it alone, and jumps are matched by their side.
    const Footing unsolved(level.draft.map, tables, Footing::Unsolved);
    std::set<int> entered = partsEntered(level.draft, unsolved);
    for (Side side : {North, East, South, West})
      for (int along = 0; along < level.lengthOf(side); along += Footing::Grain)
        entered.insert(partInside(unsolved, side, along));
    for (const Placed& thing : objects) {
      if (!isChest(thing)) continue;
      std::set<Side> known;  // to ground that only the hook leads to
      for (const Jump& jump : jumpsAt(thing, level.footing)) known.insert(jump.towards);
      // She must start in a part with an entrance and land in one without. A side that
      // level.footing has a jump to as well is passed over.
      for (const Jump& jump : jumpsAt(thing, unsolved))
        if (entered.contains(jump.from) && jump.to != None && !entered.contains(jump.to) &&
            !known.contains(jump.towards))
          level.draft.objectTo(thing, pulls(jump.towards) + ", past what bars the way");
    }
  }

  static std::string pulls(Side towards) {
    constexpr const char* ways[] = {"up", "right", "down", "left"};
    return std::string("sets her down, going ") + ways[towards];
  }

  const std::vector<std::unique_ptr<Draft>>& drafts;
  const Art& art;
  const Tables& tables;
  Routes routes;
  std::map<std::string, Level> levels;
};

}  // namespace

// The vector is const but its drafts are not: the checks write their findings into them.
void checkWays(const std::vector<std::unique_ptr<Draft>>& drafts, const Art& art, const Tables& tables) {
  Walk(drafts, art, tables).check();
}
