/*
 * Solves the puzzles of a level by playing them. What is wanted is read from the things
 * themselves, and the two harder ones, pipes and pillars, are first settled in plain maps by
 * search with backtracking, so that nothing is struck until an answer is known. Walking, turning
 * and pressing then carry the answer out, and the things' own frames and numbers tell whether a
 * step has worked. The deeds for arrows and fire share the survey that takes timed walls as
 * lowered, once to foretell and once to act.
 */
#include "tale/Deeds.h"
#include "tale/Puzzles.h"

namespace tale {

namespace machines {

// --- Pipes

struct Flow {
  // Water leaves this cell towards the facing; a flow stands for one open end that is still to be
  // followed.
  Point from;
  int facing;
};

// Finds for each piece on the water's way how it has to lie, so that every glass fills.
bool layPipes(std::vector<Flow> flows, size_t full, std::map<Thing*, int>& turns) {
  // Every open end has been followed. The glasses of the whole level are counted here, whatever
  // their group.
  if (flows.empty()) return full == things("WaterSwitch").size();
  const Flow flow = flows.back();
  flows.pop_back();
  // Neighbouring pieces lie three cells apart from middle to middle.
  const Point cell = beside(beside(beside(flow.from, flow.facing), flow.facing), flow.facing);
  Thing* piece = thingAt("WaterRotator", cell);
  // No piece here, so this flow ends. It adds one if it ends in a glass and nothing otherwise;
  // water that runs out elsewhere is not refused at once, but may leave the count short at the
  // end.
  if (!piece) return layPipes(flows, full + (thingAt("WaterSwitch", cell) != nullptr), turns);
  // The water has come back to a piece that is already laid. Refusing it keeps out rings, and so
  // the search comes to an end.
  if (turns.contains(piece)) return false;
  // One bit for each open side, for a piece that lies at turn 0. A turn of 1 moves every opening
  // one side on: the bent piece 0011 is open at sides 1 and 2, and at turn 1 at sides 2 and 3,
  // since (2 + 3 - 1) % 4 = 0 and (3 + 3 - 1) % 4 = 1 are its set bits.
  const int sides = std::array{0b0101, 0b0011, 0b0111}[piece->Frame];  // straight, bent, forked
  for (int strokes = 0; strokes < 4; ++strokes) {
    // The way it lies now is tried first, so a piece that already fits is left alone if the rest
    // can be solved with it.
    const int turn = turns[piece] = (piece->Row + strokes) % 4;
    const auto isOpen = [&](int side) { return sides >> (side + 3 - turn) % 4 & 1; };
    // The water has to get in: coming from the left, it needs an opening on the left.
    if (!isOpen(opposite(flow.facing))) continue;
    // Each trial gets its own copy, for the branches added by one turn must not be left over for
    // the next.
    std::vector<Flow> next = flows;
    for (const int side : Facings)
      if (isOpen(side) && side != opposite(flow.facing)) next.push_back({cell, side});
    if (layPipes(next, full, turns)) return true;
  }
  // Forget the piece before going back, or another branch would take it for one already laid.
  turns.erase(piece);
  return false;
}

// --- Pillars

struct Path {
  // Two pillars that face each other in a row or column, and the beams chosen between them: 0, 1
  // or 2.
  Thing *from, *to;
  int facing, beams;

  // The strip that the beams fill, cut short at both ends so that paths which meet at a pillar
  // don't count as crossing. For pillars 192 apart it runs from 56 to 160, measured from the
  // middle of the first.
  Rectangle box() const {
    return between(middle(beside(cellOf(from), facing)) - ahead(facing) * 8,
                   middle(cellOf(to)) - ahead(facing) * 32, 4);
  }
};

// Settles the paths in order; those before next are decided. The map holds how many beams each
// pillar still lacks, and is as it was again when this returns false. On success the answer stays
// in the paths.
bool layBeams(std::vector<Path>& paths, size_t next, std::map<Thing*, int>& wanted) {
  if (next == paths.size()) return std::ranges::all_of(wanted, [](auto each) { return each.second == 0; });
  Path& path = paths[next];
  const bool isCrossed = std::any_of(paths.begin(), paths.begin() + long(next), [&](const Path& other) {
    return other.beams > 0 && other.box().Intersects(path.box());
  });
  // As many as both ends still lack, at most two, and none across a path that already has beams.
  // Pillars lacking 3 and 1 get 1 tried, then 0. After a failure the count is left at -1, which
  // does no harm: only earlier paths are looked at, and the next trial sets it anew.
  for (path.beams = std::min({isCrossed ? 0 : 2, wanted[path.from], wanted[path.to]}); path.beams >= 0;
       --path.beams) {
    for (Thing* end : {path.from, path.to}) wanted[end] -= path.beams;
    if (layBeams(paths, next + 1, wanted)) return true;
    for (Thing* end : {path.from, path.to}) wanted[end] += path.beams;
  }
  return false;
}

// One more beam that way; after two there are none again.
void sendBeam(const Path& path) {
  // The far pillar's number of beams shows whether the blow has told. This name hides the
  // function, hence the tale:: below.
  const float before = path.to->Velocity.Y;
  for (int tries = 0; tries < 5 && path.to->Velocity.Y == before; ++tries) {
    if (!walk(tale::before(path.from->GetRectangle(), path.facing), Pace::Hasty)) return;
    turn(path.facing);
    press(A);
    tick(30);
  }
}

// --- Fire

Things burningPots() {
  Things pots = things("FirePot");
  std::erase_if(pots, [](const Thing* pot) { return pot->Frame == 0; });
  return pots;
}

// Where an arrow flies through a burning pot and on through this one.
Goal fireLineTo(const Thing* dark, const Things& burning, const Survey& survey) {
  // The goal copies the list of pots but refers to the survey, so the survey has to outlive it.
  // The dark pot may be 8 off the straight line, a burning one 20, and the burning one must lie
  // nearer in the same direction. With the dark pot 300 to the right, one at 120 to the right and
  // 18 off will do.
  return {[=, &survey](Vector2 at) {
    const Vector2 way = middle(dark) - at;
    if (std::min(std::abs(way.X), std::abs(way.Y)) > 8 || survey.isWalled(at, middle(dark))) return false;
    return std::ranges::any_of(burning, [&](const Thing* pot) {
      const Vector2 first = middle(pot) - at;
      return facingOf(first) == facingOf(way) && first.Length() < way.Length() &&
             std::min(std::abs(first.X), std::abs(first.Y)) <= 20;
    });
  }};
}

bool isTimed(const Thing* target) { return written(target, "SA_hasTimer") != 0; }

// What a timed target lowers is no wall for the next arrow.
Survey pastTimedWalls(const Survey& survey) {
  // A copy, so that the survey she walks by keeps those walls and just the arrow's flight is
  // judged without them.
  Supposed then = survey.supposed;
  for (const Thing* target : things("SwitchArrow"))
    if (isTimed(target)) then.thrown.insert(target->IDNumber);
  return Survey(std::move(then));
}

}  // namespace machines

// Strikes one piece at most and returns, so it has to be called again until all lie right. Each
// call searches afresh from how the pieces lie by then.
void turnPipes(int group) {
  std::map<Thing*, int> turns;
  std::vector<machines::Flow> flows;
  for (const Thing* spout : things("WaterGenerator"))
    flows.push_back({cellOf(spout->PositionV2()), spout->Frame + 1});
  if (!machines::layPipes(flows, 0, turns)) throw Stuck{"no way of the pipes fills every glass"};
  // Pieces off the water's way are not in the map and may lie as they like.
  for (Thing* piece : things("WaterRotator"))
    if (turns.contains(piece) && turns[piece] != piece->Row) return strike(piece), tick(20);
  // All lie right, and the water needs its time. A tick is spent here when there was nothing to
  // fend off.
  for (int updates = 0; updates < 300 && isShut(group); ++updates)
    if (!defend()) tick();
}

void joinPillars(int group) {
  using machines::Path;
  fightNear(2000);
  Things pillars = things("ConduitNode");
  std::vector<Path> paths;
  std::map<Thing*, int> wanted;
  for (Thing* pillar : pillars) {
    // This number is how many beams the pillar wants; Velocity.Y is how many it has.
    wanted[pillar] = toInt(pillar->Velocity.X);
    // Looking right and down is enough, or each pair would be found from both ends.
    for (const int way : {facing::Right, facing::Down}) {
      // The distance to the neighbour in cells of 64; at 0 the lookup would find the pillar
      // itself.
      const float cells = written(pillar, "CN_laser" + std::to_string(way));
      if (Thing* other = thingAt("ConduitNode", cellOf(middle(pillar) + ahead(way) * 64 * cells));
          other && cells > 0)
        paths.push_back({pillar, other, way, 0});
    }
  }
  if (!machines::layBeams(paths, 0, wanted)) throw Stuck{"no beams suit all pillars"};
  // Nothing tells which beams stand, but a path that is struck three times shows it.
  const auto hasBeams = [](const Thing* pillar) { return pillar->Velocity.Y > 0; };
  for (const Path& path : paths) {
    // Clears the path. Each blow adds a beam until the third takes both away, so the far pillar's
    // number falls just when the path is empty: from none it goes up, up, down by two; from one it
    // goes up, then down. If either end has no beam, none can stand between them.
    for (int strokes = 0; strokes < 3 && hasBeams(path.from) && hasBeams(path.to); ++strokes) {
      const float before = path.to->Velocity.Y;
      machines::sendBeam(path);
      if (path.to->Velocity.Y < before) break;
    }
  }
  // Now that every path is empty, one blow makes one beam.
  for (const Path& path : paths)
    for (int beams = 0; beams < path.beams; ++beams) machines::sendBeam(path);
  waitUntil([=] { return !isShut(group); }, 90);
}

// Measured from the middle of the slab's whole sweep and not from where it is now, so the answer
// doesn't change as it moves.
const Thing* ferryPast(const Thing* turret) {
  for (const Thing* slab : things("MovingPlatform"))
    if (Vector2::Distance(middle(sweepOf(slab)), middle(turret)) < 340) return slab;
  return nullptr;
}

// Finds where a mirror facing that way throws a beam from one point to the other. Both ends are
// measured back from the mirror's line, and the spot along it divides the gap in the ratio of
// these depths, which makes both angles equal. From (0, 0) to (200, 0), facing up at 130: the aim
// is (200, 24), the depths are 130 and 106, and she stands at 200 * 130 / 236, about 110 along.
Vector2 mirrorPlace(Vector2 from, Vector2 to, int way, float away) {
  const bool isAside = way == facing::Left || way == facing::Right;
  const Vector2 back = ahead(way) * -1.f, along = isAside ? Vector2{0, 1} : Vector2{1, 0};
  const auto share = [](Vector2 of, Vector2 axis) { return of.X * axis.X + of.Y * axis.Y; };
  // She holds the mirror before her and above her feet.
  const Vector2 aim = to + (isAside ? back * 28 + Vector2{0, 16} : Vector2{0, 24});
  const float depth = std::max(share(from, back), share(to, back)) + away;
  // The aim is shifted by 28 at most and she stands at least 130 away, so both depths are above
  // zero and the division holds.
  const float in = depth - share(from, back), out = depth - share(aim, back);
  return back * depth + along * (share(aim * in + from * out, along) / (in + out));
}

// She stands below turret and receiver if they stand in a row, beside them if in a column. In the middle of a
// slab she is carried there.
void throwBeams(int group) {
  for (const Thing* receiver : things("SwitchLaser", group)) {
    const Things turrets = things("LaserShooter", group);
    if (receiver->Frame != 0 || turrets.empty()) continue;
    const auto away = [=](const Thing* turret) {
      return Vector2::Distance(middle(turret), middle(receiver));
    };
    // Of several turrets the nearest to the receiver serves.
    const Thing* turret = std::ranges::min(turrets, {}, away);
    const Vector2 from = middle(turret), to = middle(receiver);
    const bool isAside = std::abs(to.Y - from.Y) > std::abs(to.X - from.X);
    const int way = isAside ? (dice(2) ? facing::Left : facing::Right) : facing::Up;
    // The distance is drawn anew each time, from 130 in steps of 16, so that another call tries
    // another place if this one was bad.
    const Vector2 firm = mirrorPlace(from, to, way, 130 + 16 * float(dice(5)));
    const Thing* ferry = ferryPast(turret);
    // Asked again at each step, because a slab moves on while she stands there.
    const auto place = [&] { return ferry ? middle(ferry) : firm; };
    if (!walk(ferry ? near(middle(sweepOf(ferry)), 100) : near(firm, 16))) continue;
    equip(ItemList::MirrorShield);
    // A slab may first have to come round, so it gets three times as long.
    const long end = now() + (ferry ? 1500 : 500);
    for (; now() < end && receiver->Frame == 0 && isFree(); tick()) {
      // While the shield is up she holds still. When it has dropped, B is let go, she goes back to
      // her place and faces the right way before she raises it again.
      if (isShield(raze().CurrentAnimation)) continue;
      lean(B, false);
      stepTo(place());
      turn(way);
      lean(B, true);
      tick();
    }
    // B is still held when the loop ends, however it ends.
    lean(B, false);
    tick(20);
  }
  tick(40);
}

void weighPlate(int group) {
  if (!raze().PickedUpObject) fightNear(600);
  for (const Thing* plate : things("SwitchPressure", group)) {
    // A plate that is down already needs no pot.
    if (plate->Frame != 0 || !liftPot()) continue;
    for (const int way : {facing::Down, facing::Up, facing::Left, facing::Right}) {
      // She sets the pot down before her, so she stands 56 short of the middle, and comes from 16
      // further back to step up straight. For a plate at (320, 320) and facing right that is (264,
      // 320), from about (248, 320).
      const Vector2 place = middle(plate) - ahead(way) * 56;
      if (!walk(near(place - ahead(way) * 16, 12)) || !stepTo(place)) continue;
      turn(way);
      tick(10);
      press(A);
      tick(40);
      // One pot for each plate; the other sides are for when she can't get to this one.
      break;
    }
  }
  putDown();  // something has to be moved first, and perhaps she swims there
}

// She hears each tune to its end, and strikes its stones. If they go on waiting, one blow has missed: any
// wrong note makes them begin anew.
void repeatTunes(int) {
  constexpr int APause = 80, ANote = 30, ALongWait = 400;
  // From below, or she would hit two at a time.
  const auto play = [](const Thing* stone) {
    if (!walk(before(stone->GetRectangle(), facing::Up))) return;
    // A stone that still sounds is left to finish before she strikes it.
    waitUntil([=] { return stone->Frame == 0; }, 60);
    swing(middle(stone));
  };
  Things tune;
  // Quiet counts the updates since the last note was heard, and the loop ends when the controller
  // is gone.
  for (int quiet = 0, updates = 0; updates < 6000 && thing("SingingStoneController"); ++updates, tick()) {
    const bool isOver = ++quiet > APause && isFree();
    // Two notes or fewer are no tune and are dropped unplayed, such as the sound of her own stray
    // blow.
    if (isOver && tune.size() > 2) std::ranges::for_each(tune, play);
    if (isOver) tune.clear();
    if (isOver && quiet > ALongWait) play(things("SingingStone")[dice(4)]), quiet = 0;
    for (Thing* stone : things("SingingStone")) {
      // A stone shows frame 1 for many updates, so within 30 of the last note it is taken for the
      // same one. The first note of a tune is taken at once.
      if (stone->Frame != 1 || (quiet < ANote && !tune.empty())) continue;
      tune.push_back(stone);
      quiet = 0;
    }
  }
}

// Each that she lights may pass its fire on to the next.
bool canLightPots(const Ways& ways, int group) {
  if (!owns(ItemList::Torch)) return false;
  const Survey open = machines::pastTimedWalls(ways.survey);
  // Moves pots from dark to burning for as long as one can be lit, so the order in which they are
  // listed doesn't matter: if B can only be reached by an arrow through A, A is moved first and B
  // in the next round.
  Things burning = machines::burningPots(), dark = things("FirePot", group);
  const auto catchesFire = [&](const Thing* pot) {
    if (pot->Frame != 0) return true;
    if (ways.survey.groundAt(cellOf(pot)) == ground::DeepWater) return false;
    return ways.first(before(pot->GetRectangle())) >= 0 ||
           (owns(ItemList::Bow) && ways.first(machines::fireLineTo(pot, burning, open)) >= 0);
  };
  while (!dark.empty()) {
    const auto next = std::ranges::find_if(dark, catchesFire);
    if (next == dark.end()) return false;
    burning.push_back(*next);
    dark.erase(next);
  }
  return true;
}

void lightPots(int group) {
  for (Thing* pot : things("FirePot", group)) {
    if (pot->Frame != 0) continue;
    // Surveyed anew for each pot, as the ones before may have changed the ways.
    const Survey survey, open = machines::pastTimedWalls(survey);
    const Ways ways(survey, survey.standingAt(feet()));
    if (ways.first(before(pot->GetRectangle())) >= 0) {
      light(pot);
    } else if (const int spot = ways.first(machines::fireLineTo(pot, machines::burningPots(), open));
               spot >= 0) {
      const Vector2 from = survey.placeOf(spot);
      // Timed walls are struck down just where one really stands in the line of this shot.
      for (Thing* target : things("SwitchArrow"))
        if (machines::isTimed(target) && survey.isWalled(from, middle(pot))) strike(target);
      // After the strokes, for they may have put something else on B.
      equip(ItemList::Bow);
      // She has to stand on the very spot, as the line was judged from there.
      if (walk(near(from, 1))) shoot(from, facingOf(middle(pot) - from));
    }
  }
  tick(20);
}

}  // namespace tale
