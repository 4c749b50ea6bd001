/*
 * Solves the puzzles laid out on a level's floor. Where the order of steps matters, a solver reads
 * the tiles or blocks, works out the whole way in advance by a search, and only then moves: she
 * comes to the first tile from firm ground and steps from cell to cell. A step that fails ends the
 * try, and the next call reads the floor again as it then is. Where the layout admits no solution,
 * some solvers throw Stuck and others just let time pass.
 */
#include <deque>

#include "tale/Deeds.h"
#include "tale/Puzzles.h"

namespace tale {

namespace floors {

using Cells = std::vector<Point>;

bool holds(const Cells& cells, Point cell) { return std::ranges::count(cells, cell) > 0; }

// Stops at the first step that fails, for a later one would start from the wrong cell.
bool tread(const Cells& cells) {
  return std::ranges::all_of(cells, [](Point cell) { return stepTo(middle(cell)); });
}

// Beside a tile, on ground that belongs to no puzzle.
std::optional<Point> bankOf(const Ways& ways, Point tile) {
  for (const int way : Facings) {
    const int spot = ways.survey.spotAt(middle(beside(tile, way)));
    if (ways.reaches(spot) && ways.survey.prices[spot] < Survey::Shunned) return beside(tile, way);
  }
  return {};
}

bool comeTo(Point tile) {
  fightNear(400);
  const Survey survey;
  const std::optional<Point> bank = bankOf(Ways(survey, survey.standingAt(feet())), tile);
  return bank && walk(near(middle(*bank), 1)) && tread({*bank, tile});
}

// Skulls that could spit her off the floor get their own orbs back first.
void burstSkulls(Vector2 from) {
  const auto nearest = [=]() -> const Thing* {
    for (const Thing* skull : things("WasteSkull"))
      if (Vector2::Distance(middle(skull), from) < 300) return skull;
    return nullptr;
  };
  if (!nearest()) return;
  equip(ItemList::MirrorShield);
  // While the shield is up she just holds it. When it drops, B is let go, she returns to her place
  // and turns to the skull, and only then is B pressed again.
  for (const long end = now() + 1500; now() < end && nearest() && isFree(); tick()) {
    if (isShield(raze().CurrentAnimation)) continue;
    lean(B, false);
    stepTo(from);
    if (const Thing* skull = nearest()) face(middle(skull));
    lean(B, true);
    tick();
  }
  lean(B, false);
  tick(20);
}

// The shortest way over these tiles from beside them, without the cell where she stands.
Cells wayOver(Cells tiles, Point from, Point to) {
  // A tile is struck from the list when first reached, which keeps the search from going round and
  // makes the first hit a shortest way. The result is empty if there is none.
  for (std::deque<Cells> next{{from}}; !next.empty(); next.pop_front()) {
    for (const int way : Facings) {
      Cells longer = next[0];
      longer.push_back(beside(longer.back(), way));
      if (longer.back() == to) return {longer.begin() + 1, longer.end()};
      if (std::erase(tiles, longer.back()) > 0) next.push_back(longer);
    }
  }
  return {};
}

// --- Signs in order

class Signs {
 public:
  struct Step {
    Point cell;
    int hook;  // the way she throws it to get there; 0: she walks
  };

  // The shortest way that passes every dark pot.
  explicit Signs(const Ways& ways) : survey(ways.survey) {
    for (const Thing* tile : things("FloorTilePuzzle")) tiles[{cellOf(tile).X, cellOf(tile).Y}] = tile;
    for (Thing* pot : things("FirePot"))
      if (pot->Frame == 0 && thingAt("FloorTilePuzzle", beside(cellOf(pot), facing::Down)))
        pots.push_back(pot);
    for (const auto& [at, tile] : tiles)
      if (bankOf(ways, cellOf(tile))) tryStep({cellOf(tile), 0});
  }

  static bool isBeside(const Thing* pot, const Step& step) {
    // Up to 64 takes in the four neighbouring cells but not the diagonal ones, which are about 90
    // away.
    return Vector2::Distance(middle(cellOf(pot)), middle(step.cell)) <= 64;
  }

  std::vector<Step> best;
  Things pots;

 private:
  void tryStep(Step step) {
    const auto tile = tiles.find({step.cell.X, step.cell.Y});
    if (tile == tiles.end() || std::ranges::count(way, step.cell, &Step::cell)) return;
    const Thing& sign = *tile->second;
    constexpr int Hole = 5;
    // Velocity.X names the sign on show, except that 5 leaves it to Frame.
    const int shows = toInt(sign.Velocity.X) == Hole ? sign.Frame : toInt(sign.Velocity.X);
    // The order repeats after four steps and counts signs from 1: the fifth step, with four in the
    // way, needs FloorTilePuzzle[0], and a tile that shows 2 fits an entry of 3.
    if (shows + 1 != raze().FloorTilePuzzle[way.size() % 4]) return;
    // With a best way of 6 steps and 5 taken, a sixth could only equal it, so the branch is cut.
    if (!best.empty() && way.size() + 1 >= best.size()) return;
    way.push_back(step);
    // Such a tile ends the way. Here it is kept or dropped, and not walked on from.
    if (sign.Size.Y > 0)
      keepIfWhole();
    else
      goOn(step.cell);
    way.pop_back();
  }

  void goOn(Point from) {
    for (const int to : Facings) {
      tryStep({beside(from, to), 0});
      if (!owns(ItemList::GrappleHook)) continue;
      if (const auto landing = survey.hookLanding(middle(from), to)) tryStep({cellOf(*landing), to});
    }
  }

  void keepIfWhole() {
    const auto isPassed = [&](const Thing* pot) {
      return std::ranges::any_of(way, [&](const Step& step) { return isBeside(pot, step); });
    };
    if (std::ranges::all_of(pots, isPassed)) best = way;
  }

  const Survey& survey;
  std::map<std::pair<int, int>, const Thing*> tiles;
  std::vector<Step> way;
};

// --- Blocks

struct Push {
  Point block;
  int facing;
};

// A few pushes that bring a block onto each plate.
std::optional<std::vector<Push>> pushesFor(int group, Point her) {
  using Blocks = std::set<std::pair<int, int>>;
  const auto key = [](Point cell) { return std::pair(cell.X, cell.Y); };
  const auto cellsOf = [&](std::string_view kind) {
    Blocks cells;
    for (const Thing* each : things(kind, group)) cells.insert(key(cellOf(each)));
    return cells;
  };
  const Blocks plates = cellsOf("SwitchPressure"), start = cellsOf("PuzzlePlatform");
  const auto codeAt = [](Point cell) { return level().Grid_Collision.at(cell.Y, cell.X); };
  const auto bearsBlock = [&](Point cell) { return codeAt(cell) == ground::Floor; };
  const auto bearsHer = [&](Point cell) { return bearsBlock(cell) || codeAt(cell) == ground::EnemyBarrier; };
  struct State {
    Blocks blocks;
    Point her;
    std::vector<Push> pushes;
  };
  // Those come first whose blocks lie near the plates.
  const auto promise = [&](const State& state) {
    int left = 0;
    for (const auto& plate : plates) {
      int least = 99;
      for (const auto& block : state.blocks)
        least = std::min(least, std::abs(block.first - plate.first) + std::abs(block.second - plate.second));
      left += least;
    }
    // One plate still 2 cells from a block after 4 pushes gives 3 * 2 + 4 = 10, and lower goes
    // first. The weight on distance favours getting near the plates, so the answer need not be the
    // one with the fewest pushes.
    return 3 * left + int(state.pushes.size());
  };
  std::set<std::pair<Blocks, std::pair<int, int>>> seen;
  std::multimap<int, State> next{{0, {cellsOf("PushBlock"), her, {}}}};
  // The limit gives up on layouts with too many positions; the result is then empty, as when no
  // pushes work.
  while (!next.empty() && seen.size() < 20000) {
    const State state = std::move(next.extract(next.begin()).mapped());
    // Spare blocks may lie anywhere, since the plates need only be among the cells that hold one.
    if (std::ranges::includes(state.blocks, plates)) return state.pushes;
    // room grows while the loop goes through it, hence the index.
    Cells room{state.her};
    Blocks walked{key(state.her)};
    for (size_t i = 0; i < room.size(); ++i)
      for (const int way : Facings)
        if (const Point to = beside(room[i], way); bearsHer(to) && !state.blocks.contains(key(to)))
          if (walked.insert(key(to)).second) room.push_back(to);
    // Where exactly she stands makes no difference as long as she can walk to the same cells, so
    // the smallest cell of her area stands for them all.
    if (!seen.insert({state.blocks, *walked.begin()}).second) continue;
    for (const auto& [column, row] : state.blocks) {
      for (const int way : Facings) {
        const Point block{column, row}, to = beside(block, way);
        if (!walked.contains(key(beside(block, opposite(way)))) || !bearsBlock(to) ||
            state.blocks.contains(key(to)) || start.contains(key(to)))
          continue;
        // She ends up where the block was, as she follows it.
        State pushed{state.blocks, block, state.pushes};
        pushed.blocks.erase(key(block));
        pushed.blocks.insert(key(to));
        pushed.pushes.push_back({block, way});
        const int rank = promise(pushed);
        next.emplace(rank, std::move(pushed));
      }
    }
  }
  return {};
}

}  // namespace floors

bool canCrossSigns(const Ways& ways) { return !floors::Signs(ways).best.empty(); }

void crossSigns() {
  using floors::Signs;
  fightNear(400);
  const Survey survey;
  const Signs signs(Ways(survey, survey.standingAt(feet())));
  // Nothing is thrown here: time passes and the caller may try again.
  if (signs.best.empty()) return tick(10);
  if (!floors::comeTo(signs.best[0].cell)) return;
  for (const Signs::Step& step : signs.best) {
    if (step.hook) equip(ItemList::GrappleHook), throwHook(step.hook);
    if (!stepTo(middle(step.cell))) return;
    // The last pot waits until she is across: it ends the puzzle.
    for (Thing* pot : signs.pots)
      if (pot->Frame == 0 && Signs::isBeside(pot, step) &&
          std::ranges::count(signs.pots, 0, &Thing::Frame) > 1)
        holdTorchTo(middle(pot), [=] { return pot->Frame != 0; }), stepTo(middle(step.cell));
  }
}

void treadEachOnce(int group) {
  using namespace floors;
  constexpr int Safe = 2;
  Cells plain, way;
  for (const Thing* tile : things("PuzzlePlatform", group))
    (tile->Frame == Safe ? way : plain).push_back(cellOf(tile));
  if (way.empty()) throw Stuck{"the floor has no start"};
  way.resize(1);
  const Survey survey;
  // A tile counts once she has left it, so the last one needs firm ground beside it.
  const std::function<bool()> goOn = [&] {
    for (const int to : Facings) {
      const Point cell = beside(way.back(), to);
      // With 8 plain tiles, 9 cells in the way are the start and all 8, so the tenth is the exit
      // onto firm ground.
      const bool isLast = way.size() > plain.size();
      if (isLast ? holds(plain, cell) || !survey.prices[survey.spotAt(middle(cell))]
                 : !holds(plain, cell) || holds(way, cell))
        continue;
      way.push_back(cell);
      if (isLast || goOn()) return true;
      way.pop_back();
    }
    return false;
  };
  if (!goOn()) throw Stuck{"no way leads over every tile once"};
  fightNear(400);
  // A blow may have thrown her off on the far side, where only the tiles lead back.
  if (!canWalk(near(middle(way[0]), 1))) tread(wayOver(plain, cellOf(feet()), way[0]));
  if (!walk(near(middle(way[0]), 1))) return;
  burstSkulls(middle(way[0]));
  tick(dice(90));  // or a ball that swings as long as her tries take hits her each time
  if (tread(way)) waitUntil([=] { return !isShut(group); }, 90);
}

void drawRing(int group) {
  using namespace floors;
  enum { Free, Turn, Straight, Start = 20 };
  Cells way, marked;
  for (const Thing* tile : things("StraightOrTurn"))
    if (tile->Frame != Free) (tile->Frame == Start ? way : marked).push_back(cellOf(tile));
  if (way.empty()) throw Stuck{"the line has no start"};
  const std::function<bool(int)> goOn = [&](int came) {
    const int kind = thingAt("StraightOrTurn", way.back())->Frame;
    for (const int to : Facings) {
      const Point cell = beside(way.back(), to);
      // Entered facing right, a Turn tile must be left up or down and a Straight one to the right.
      if ((kind == Turn && to == came) || (kind == Straight && to != came)) continue;
      // The ring closes only on the start, with at least three cells and with all marked tiles in
      // it. The start is then in the way twice, so tread walks back onto it.
      const bool closes = cell == way[0] && way.size() > 2 &&
                          std::ranges::all_of(marked, [&](Point mark) { return holds(way, mark); });
      if (!closes && (holds(way, cell) || !thingAt("StraightOrTurn", cell))) continue;
      way.push_back(cell);
      if (closes || goOn(to)) return true;
      way.pop_back();
    }
    return false;
  };
  if (!goOn(0)) throw Stuck{"no ring fits the tiles"};
  if (comeTo(way[0]) && tread(way)) waitUntil([=] { return !isShut(group); }, 90);
}

void leadDouble(int) {
  using namespace floors;
  enum { Start, Target, Pressed, End };
  constexpr int Rim = 19;
  const Things tiles = things("MirrorPuzzleTile");
  const auto indexOf = [&](Point cell) {
    const auto found = std::ranges::find(tiles, cell, [](const Thing* tile) { return cellOf(tile); });
    return found == tiles.end() ? -1 : int(found - tiles.begin());
  };
  Cells starts;
  // One bit per tile, by its index in tiles, so there can be at most 64.
  std::uint64_t targets = 0, ends = 0;
  for (size_t i = 0; i < tiles.size(); ++i) {
    if (tiles[i]->Frame == Start) starts.push_back(cellOf(tiles[i]));
    if (tiles[i]->Frame != Start) (tiles[i]->Frame == End ? ends : targets) |= std::uint64_t(1) << i;
  }
  if (starts.size() != 2) throw Stuck{"she and her double need a start each"};
  struct State {
    Cells hers;
    Point other;
    std::uint64_t trodden;
  };
  std::set<std::tuple<int, int, std::uint64_t>> seen;
  const Survey survey;
  const Ways ways(survey, survey.standingAt(feet()));
  std::deque<State> next;
  for (const int i : {0, 1})
    if (bankOf(ways, starts[i])) next.push_back({{starts[i]}, starts[1 - i], 0});
  // Ways are taken up in order of length, so the first that has trodden everything is a shortest
  // one.
  for (; !next.empty() && next[0].trodden != (targets | ends); next.pop_front()) {
    for (const int way : Facings) {
      State state = next[0];
      const auto isRim = [](Point cell) { return level().Grid_Collision.at(cell.Y, cell.X) == Rim; };
      state.hers.push_back(beside(state.hers.back(), way));
      // The double copies her step but stays put when a rim bars it. She may not walk into one
      // herself, so this is how the distance between them changes.
      if (!isRim(beside(state.other, way))) state.other = beside(state.other, way);
      const int her = indexOf(state.hers.back()), other = indexOf(state.other);
      if (her < 0 || other < 0 || isRim(state.hers.back())) continue;
      const std::uint64_t both = std::uint64_t(1) << her | std::uint64_t(1) << other;
      // The targets must all have been trodden before this step, so the last of them and an end
      // can't fall into one.
      if ((both & ends) && (state.trodden & targets) != targets) continue;
      state.trodden |= both & (targets | ends);
      // The same places with the same tiles trodden lead nowhere new.
      if (seen.insert({her, other, state.trodden}).second) next.push_back(state);
    }
  }
  if (next.empty()) throw Stuck{"no way suits both her and her double"};
  if (comeTo(next[0].hers[0]) && tread(next[0].hers)) tick(30);
}

// She peeks under the tiles. One turns when she leaves it.
void turnPairs(int) {
  fightNear(400);
  std::map<int, Things> bySymbol;
  const Things tiles = things("FlipPuzzle");
  for (Thing* tile : tiles) bySymbol[toInt(tile->Velocity.X)].push_back(tile);
  const auto isUp = [](const Thing* tile) { return tile->Velocity.Y != 0; };
  // Symbols with a tile already face up come first, so that an open set is finished before another
  // is begun. Finished ones are left out.
  std::vector<Things> sets;
  for (const auto& [symbol, same] : bySymbol)
    if (!std::ranges::all_of(same, isUp))
      sets.insert(std::ranges::any_of(same, isUp) ? sets.begin() : sets.end(), same);
  for (const Things& same : sets) {
    for (const Thing* tile : same) {
      if (isUp(tile)) continue;
      // A spot 24 clear of every tile, so that she has really left this one and stands on no
      // other.
      const Goal isOff{[&](Vector2 at) {
        return std::ranges::none_of(
            tiles, [=](Thing* each) { return covers(grown(each->GetRectangle(), 24, 24), at); });
      }};
      if (!walk(near(middle(tile), 24)) || !walk(isOff) || !isUp(tile)) return;
    }
    tick(45);
  }
}

bool canPushBlocks(const Ways& ways, int group) {
  const Thing* block = thing("PushBlock", group);
  // pushesFor needs a cell to start from: the first spot beside the block that she can get to.
  const int spot = block ? ways.first(before(block->GetRectangle())) : -1;
  return spot >= 0 && floors::pushesFor(group, cellOf(ways.survey.placeOf(spot)));
}

void pushBlocks(int group) {
  fightNear(400);
  const auto pushes = floors::pushesFor(group, cellOf(feet()));
  for (const auto& [block, way] : pushes.value_or(std::vector<floors::Push>{})) {
    const Vector2 behind = middle(beside(block, opposite(way)));
    if (!walk(near(behind, 1)) || !stepTo(behind)) return;
    // She leans only until the block begins to slide and then lets go, so that one push is one
    // cell, as the plan counts.
    lean(buttonFor(way), true);
    const bool slides = waitUntil([] { return raze().PushingBlock; }, 60);
    stop();
    if (!slides) return;
    waitUntil([] { return !raze().PushingBlock; }, 60);
  }
  tick(30);
}

}  // namespace tale
