/*
 * Finds what she could do next from the places she can reach, and deals the blows this needs. The
 * Finder goes through the living things of the level and makes moves of them, each with a deed,
 * the state of the level supposed after it and the spot where she then stands. Searching touches
 * nothing in the level: the deeds act later, and hold values and pointers to things but not the
 * Finder. Strokes are the common ground, listed by strokesAt and carried out by deal, also for
 * strike and strikeBoth, which survey afresh and act at once.
 */
#include "tale/Moves.h"

#include "core/things/Steps.h"
#include "tale/Deeds.h"
#include "tale/Puzzles.h"
#include "tale/Rails.h"

namespace tale {

namespace moves {

enum class Weapon { Sword, Bow, Boomerang, Pot };
// The place is kept beside its spot, so that a stroke can be dealt when the survey it came from is
// gone.
struct Stroke {
  Weapon weapon;
  int spot;
  Vector2 from;
};

// Every blow goes straight along one axis, so the target may lie no more than aside off it. What
// counts is the gap to its near edge: a target 64 high whose middle is 100 above her leaves 68,
// too far for the sword's 52 but within a pot's 220.
bool reaches(const Ways& ways, Weapon weapon, Vector2 from, const Thing& target, float aside = 12) {
  const Vector2 way = middle(&target) - from;
  // Odd facings are up and down.
  const bool isUpright = facingOf(way) % 2;
  if (std::abs(isUpright ? way.X : way.Y) > aside) return false;
  const Rectangle box = target.GetRectangle();
  const float gap = isUpright ? std::abs(way.Y) - box.Height / 2 : std::abs(way.X) - box.Width / 2;
  if (weapon == Weapon::Boomerang) return gap < 300;  // over walls, too
  // A lever of the rails only moves while it is seen.
  const float inView = (isUpright ? 280.f : 520.f) + (target.Name == "TrackSwitch" ? 0 : 100);
  const float most = weapon == Weapon::Sword ? 52 : weapon == Weapon::Pot ? 220 : inView;
  // The wall is looked for up to the edge and no further, or a target that is itself solid would
  // block its own blow. A gap of zero or less means that she would stand in it.
  return gap > 0 && gap <= most && !ways.survey.isWalled(from, from + ahead(facingOf(way)) * gap);
}

// The order of the tests counts: the special targets come before the general rule, by which the
// sword does for everything else and the boomerang for nothing but a rope ladder.
bool isFor(const Ways& ways, Weapon weapon, const Thing& target) {
  if (target.Name == "SwitchArrow") return weapon == Weapon::Bow && owns(ItemList::Bow);
  if (weapon == Weapon::Sword) return true;
  if (target.Name == "SwitchPipe") return false;
  if (target.Name == "RopeLadder") return weapon == Weapon::Boomerang && owns(ItemList::Boomerang);
  return weapon == Weapon::Bow ? owns(ItemList::Bow) : weapon == Weapon::Pot && potWithin(ways);
}

// From everywhere, the plainest first.
std::vector<Stroke> strokesAt(const Ways& ways, const Thing& target) {
  // Sorted by weapon first and then by the order of the spots. Callers take the first as the best,
  // so this order decides what she does.
  std::vector<Stroke> found;
  if (target.Name == "SwitchBasic" && ways.survey.groundAt(cellOf(&target)) == ground::DeepWater)
    return found;
  for (const Weapon weapon : {Weapon::Sword, Weapon::Bow, Weapon::Boomerang, Weapon::Pot}) {
    if (!isFor(ways, weapon, target)) continue;
    for (const int spot : ways.spots) {
      const Vector2 from = ways.survey.placeOf(spot);
      if (reaches(ways, weapon, from, target) && !ways.survey.isWet(spot))
        found.push_back({weapon, spot, from});
    }
  }
  // Beside the pin of a bridge stands a lever that she strikes aslant, to turn with it.
  if (thing("SpinBridge", target.IDNumber))
    for (const int spot : ways.spots)
      if (const Vector2 from = ways.survey.placeOf(spot); reaches(ways, Weapon::Sword, from, target, 52))
        found.push_back({Weapon::Sword, spot, from});
  return found;
}

// True means that the blow was dealt, not that it hit. False means that she got no pot or not to
// the place.
bool deal(const Stroke& stroke, const Thing* target, Pace pace = Pace::Wary) {
  // The pot comes first, since fetching it leads her away from the place.
  if (stroke.weapon == Weapon::Pot && !liftPot()) return false;
  if (stroke.weapon == Weapon::Bow) equip(ItemList::Bow);
  if (!walk(near(stroke.from, 1), pace)) return false;
  if (stroke.weapon == Weapon::Boomerang) equip(ItemList::Boomerang);
  const int way = facingOf(middle(target) - stroke.from);
  if (stroke.weapon == Weapon::Bow) {
    shoot(stroke.from, way, 0);
    // A target shows by its row that it was hit; if it doesn't, she goes on after 50 updates.
    waitUntil([=, row = target->Row] { return target->Row != row; }, 50);
    return true;
  }
  if (!stepTo(stroke.from)) return false;
  turn(way);
  if (stroke.weapon == Weapon::Pot)
    toss(way);
  else
    press(stroke.weapon == Weapon::Sword ? A : B);
  // A throw needs time to fly, a sword is done sooner.
  tick(stroke.weapon == Weapon::Sword ? 14 : 70);
  return true;
}

// Lays the beacon, deals the blow elsewhere and jumps back. B does both, laying while the state is
// 0 and jumping while it is 1, so an old beacon has to be gone before she begins.
bool dealAndJump(const Stroke& stroke, const Thing* target, Vector2 beacon) {
  const auto isGone = [] { return raze().RexTeleport_State == 0; };
  waitUntil(isGone, 400);
  if (!walk(near(beacon, 1))) return false;
  equip(ItemList::RexTeleporter);
  if (!stepTo(beacon)) return false;
  press(B);
  // If the beacon has gone out in the meantime there is nothing to jump to.
  if (!deal(stroke, target, Pace::Hasty) || raze().RexTeleport_State != 1) return false;
  press(B);
  waitUntil(isGone, 100);
  return true;
}

// A log rolls over her beacon, and she jumps behind it.
void jumpPast(const Thing* log, Vector2 here, Vector2 there) {
  // The beacon lies in the log's own way, a little nearer to her side than to the other.
  const Vector2 way = there - here, beacon = here + way * 0.45f;
  // How far the log is past the beacon, seen from her side; below zero it is on her side. From 0
  // to 400 the beacon is at 180, so a log at 260 gives 80 and one at 116 gives -64.
  const auto beyond = [=] { return (middle(log) - beacon).Dot(way) / way.Length(); };
  const auto isGone = [] { return raze().RexTeleport_State == 0; };
  waitUntil(isGone, 400);
  equip(ItemList::RexTeleporter);
  if (!walk(near(here))) return;
  // The log must be past the beacon and still rolling away, to leave her time to lay it and step
  // back. The way runs along one axis, so the sum of its parts gives its sign.
  const auto leaves = [&] { return beyond() > 80 && log->Velocity.X * (way.X + way.Y) > 0; };
  if (!waitUntil(leaves, 900) || !stepTo(beacon)) return;
  press(B);
  waitUntil(isFree, 60);
  // Now the log comes back over the beacon to her side, and the jump puts her behind it.
  if (!stepTo(here) || !waitUntil([&] { return beyond() < -64; }, 300)) return;
  press(B);
  waitUntil([&] { return isGone() && isFree(); }, 100);
  stepTo(there);
}

// Serves for one search. Each kind of device has its own test, and a move is added when she can
// reach what it needs.
class Finder {
 public:
  explicit Finder(const Ways& ways) : ways(ways), survey(ways.survey) {}

  std::vector<Move> all() {
    for (Thing* each : level().LevelObjects)
      if (each->Alive) consider(each);
    // The list is moved out, so a second call would not give the earlier moves again.
    return std::move(found);
  }

 private:
  void consider(Thing* device) {
    const std::string& kind = device->Name;
    const int group = device->IDNumber;
    if (const std::optional<Supposed> then = struck(*device)) considerStroke(device, *then);
    if (kind == "MineCart") considerCart(device);
    if (kind == "ExtendABridge" && device->Size.Y == 0) considerBridge(*device);
    if (kind == "SwitchPressure") considerCall(device);
    // What stands above can be used again and again or changes more than itself. What follows is
    // an obstacle that is gone once it is overcome.
    if (survey.supposed.overcome.contains(kind)) return;
    if (kind == "BombableGeneric") considerKeg(device);
    if (kind == "SpikeLog" && owns(ItemList::RexTeleporter)) considerLog(device);
    if (kind == "RopeLadder" && device->Frame == 0) addStrokes(device, without(kind));
    if (kind == "KeyDoor" && raze().Keys_Gold > 0) addAt(device, without(kind), [=] { unlock(device); });
    if (kind == "CemeteryGate" && device->Collidable)
      addAt(device, without(kind), [=] { use(device, facing::Up); });
    if (kind == "SongDoor") considerSong(*device);
    if (kind == "SpawnRectangle" && device->Timer > 0) add("fights", winAmbush, without(kind), ways.spots[0]);
    // A floor has many such tiles, and the set sees to it that the question is asked once.
    if (kind == "FloorTilePuzzle" && raze().FloorTilePuzzle[0] >= 0 && tried.insert({kind, 0}).second)
      if (canCrossSigns(ways)) add("crosses the signs", crossSigns, without(kind), ways.spots[0]);
    considerPuzzle(device);
  }

  void considerPuzzle(Thing* device) {
    const int group = device->IDNumber;
    const Puzzle* puzzle = puzzleOf(*device);
    // The pair is entered before anyone asks whether the puzzle can begin, so the other devices of
    // its group don't ask again.
    if (!puzzle || survey.supposed.solved.contains(group) || !tried.insert({device->Name, group}).second)
      return;
    if (!puzzle->canBegin(ways, group)) return;
    add(
        "solves the puzzle of " + device->Name, [=] { puzzle->solve(group); },
        supposing([=](Supposed& then) { then.solved.insert(group); }), ways.spots[0]);
  }

  // What comes of a stroke at a device that does something by itself.
  std::optional<Supposed> struck(Thing& device) const {
    // Gives nothing for what has no effect when struck, and else the state of the level after one
    // blow.
    const std::string& kind = device.Name;
    const int group = device.IDNumber;
    if (kind == "SwitchPipe" && !foe("BossOctopus"))
      return supposing([](Supposed& then) { then.highWater = !then.highWater; });
    const Thing* junction = kind == "TrackSwitch" ? thing("TrackJunction", group) : nullptr;
    if (junction)
      return supposing([=](Supposed& then) {
        // Counts the blows since now. A junction of 2 shapes stands at 1 after the first; the
        // second brings it to 2, and the entry is erased, so a full round leaves the same state as
        // no blow.
        if (++then.switched[group] == shapesOf(junction)) then.switched.erase(group);
      });
    if (kind != "SwitchBasic" && kind != "SwitchHit" && kind != "SwitchArrow") return {};
    const bool isOrnament = kind == "SwitchHit" && device.Velocity.Y == 4;
    // A puzzle's devices belong to its solver, and locked ones and ornaments do nothing.
    if (puzzleOf(device) || steps::SwitchHit::isLocked(device) || isOrnament) return {};
    return supposing([=](Supposed& then) {
      // A second blow undoes the first, so the group is taken out again if it is in.
      if (!then.thrown.erase(group)) then.thrown.insert(group);
    });
  }

  static bool isTimed(const Thing* device) {
    return written(device, "SH_hasTimer") || written(device, "SA_hasTimer");
  }
  static float timeOf(const Thing* device) {
    return written(device, "SH_waitTime", written(device, "SA_waitTime", 5000));
  }

  void considerStroke(Thing* device, const Supposed& then) {
    // What a timed one does passes away, so it can't be supposed to last; races and second strokes
    // make use of it instead.
    if (!isTimed(device)) addStrokes(device, then);
    // The lasting effect of pipes and track switches is covered by the plain strokes.
    const bool opensWays = device->Name != "SwitchPipe" && device->Name != "TrackSwitch";
    const std::vector<Stroke> strokes = opensWays ? strokesAt(ways, *device) : std::vector<Stroke>{};
    if (strokes.empty()) return;
    const Survey after(then);
    if (isTimed(device)) {
      addRace(device, strokes[0], after);
      addSecondStrokes(device, strokes[0], after);
    }
    if (owns(ItemList::RexTeleporter)) addJump(device, strokes[0], after);
  }

  // Some can only be struck while a timed one holds down the walls before them. She strikes both from where
  // the way between is short.
  void addSecondStrokes(Thing* timed, const Stroke& nearest, const Survey& after) {
    // Walks are measured in the level as it is while the time runs, from the given spot.
    const auto closestTo = [&](int spot, const std::vector<Stroke>& strokes) {
      const Ways round(after, spot);
      return std::ranges::min(strokes, {}, [&](const Stroke& stroke) { return round.costs[stroke.spot]; });
    };
    // Everything she gets to while the walls are down, starting from the first stroke.
    const Ways meanwhile(after, nearest.spot);
    for (Thing* other : level().LevelObjects) {
      const std::optional<Supposed> then = other->Alive && other != timed ? struck(*other) : std::nullopt;
      // If it can be struck without the timed one, it has its own move already.
      if (!then || isTimed(other) || !strokesAt(ways, *other).empty()) continue;
      std::vector<Stroke> strokes = strokesAt(meanwhile, *other);
      // She must also be able to stand there as things are now, since the walls come back.
      std::erase_if(strokes, [&](const Stroke& stroke) { return !ways.reaches(stroke.spot); });
      if (strokes.empty()) continue;
      const Stroke second = closestTo(nearest.spot, strokes);
      // The first stroke is chosen once more, now as the one nearest to the second, which may be
      // on another side of the timed device than the one she began with.
      const Stroke first = closestTo(second.spot, strokesAt(ways, *timed));
      const auto make = [=] {
        if (deal(first, timed) && deal(second, other, Pace::Hasty)) tick(30);
      };
      // Just the second blow is supposed to last.
      add("strikes a " + timed->Name + " and then a " + other->Name, make, *then, second.spot);
    }
  }

  // The gates fall back, so she has to be behind them by then.
  void addRace(Thing* crystal, const Stroke& stroke, const Survey& after) {
    // Where she could run from the stroke if the gates stayed open.
    const Ways race(after, stroke.spot);
    std::vector<int> behind;
    // Reached by the race but not now, and no place where the gate itself comes back.
    for (const int spot : race.spots)
      if (!ways.reaches(spot) && survey.prices[spot] != Survey::Barred) behind.push_back(spot);
    if (behind.empty()) return;
    // The fifth of them, or the last if there are fewer: of 3 the third, of 20 the fifth.
    const int safe = behind[std::min<size_t>(behind.size() - 1, 4)];
    std::optional<Vector2> beacon;  // before the gate, if that is too far to run
    // An update takes about 17 milliseconds and the limit is in milliseconds. With 5000, a run of
    // 320 updates makes 5440 and is too long, one of 290 makes 4930 and will do.
    if (race.updatesTo(safe) * 17 > timeOf(crystal)) {
      if (!owns(ItemList::RexTeleporter)) return;
      // Goes on to the end of the path, so what remains is the last place before the gate.
      for (const int spot : race.pathTo(safe))
        if (ways.reaches(spot)) beacon = survey.placeOf(spot);
    }
    const auto run = [=, to = survey.placeOf(safe)] {
      if (!(beacon ? dealAndJump(stroke, crystal, *beacon) : deal(stroke, crystal))) return;
      // The gate may need a moment to open before there is a way.
      waitUntil([&] { return isFree() && canWalk(near(to, 1)); }, 20);
      if (!walk(near(to, 1), Pace::Hasty)) waitUntil([=] { return crystal->Row == 3; }, 400);
    };
    // The gates are shut again afterwards, so the state stays as it was and she alone has changed
    // places.
    add("runs against a " + crystal->Name, run, survey.supposed, safe);
  }

  // She leaves the beacon where the stroke will shut her out.
  void addJump(Thing* device, const Stroke& stroke, const Survey& after) {
    // Where she could still go after the blow if she didn't jump.
    const Ways stays(after, stroke.spot);
    std::vector<int> shutOut;
    // These places she has now and would lose. Wet ones are no good, for she has to stand there to
    // lay the beacon.
    for (const int spot : ways.spots)
      if (!stays.reaches(spot) && after.prices[spot] != Survey::Barred && !survey.isWet(spot))
        shutOut.push_back(spot);
    if (shutOut.empty()) return;
    // The second of them if there is one, else the first.
    const int beacon = shutOut[std::min<size_t>(shutOut.size() - 1, 1)];
    const auto jump = [=, at = survey.placeOf(beacon)] { dealAndJump(stroke, device, at); };
    add("strikes a " + device->Name + " and jumps to the beacon", jump, after.supposed, beacon);
  }

  void considerLog(Thing* log) {
    if (!survey.fillsItsWay(*log)) return;
    // The log's direction is written as 1 to 4, in this order.
    const int way =
        std::array{facing::Right, facing::Left, facing::Down, facing::Up}[toInt(log->Velocity.Z) - 1];
    const Rectangle box = log->GetRectangle();
    // Counted from where the log was put in the level, as it is rolling now.
    const Vector2 start = writtenPlace(log) + Vector2{box.Width / 2.f, box.Height / 2.f};
    // Each place is 72 beyond an end of the log's way. If it rolls 256 to the right from 100, they
    // are 28 and 428.
    Vector2 here = start - ahead(way) * 72, there = start + ahead(way) * (log->Velocity.Y + 72);
    // She may be at either end, and then the sides change names.
    if (!ways.reaches(survey.spotAt(here))) std::swap(here, there);
    const int spot = survey.spotAt(there);
    // It is worth a move only if she has the one side and not the other.
    if (!ways.reaches(survey.spotAt(here)) || ways.reaches(spot)) return;
    add(
        "jumps past a SpikeLog", [=] { jumpPast(log, here, there); }, without(log->Name), spot);
  }

  // One move for each part of the level in which a stroke can leave her.
  void addStrokes(Thing* device, const Supposed& then) {
    const std::vector<Stroke> strokes = strokesAt(ways, *device);
    if (strokes.empty()) return;
    const Survey after(then);
    // If a blow shuts a gate between two rooms from which she can deal it, each room is a part and
    // gets its own move; another stroke within a known part adds nothing.
    std::vector<Ways> parts;
    for (const Stroke& stroke : strokes) {
      const auto holdsIt = [&](const Ways& part) { return part.reaches(stroke.spot); };
      // Where a wall would rise under her she must not stand.
      if (after.prices[stroke.spot] == Survey::Barred || std::ranges::any_of(parts, holdsIt)) continue;
      parts.emplace_back(after, stroke.spot);
      const auto make = [=] {
        if (deal(stroke, device)) tick(device->Name == "SwitchPipe" ? 70 : 30);
      };
      add("strikes a " + device->Name + " " + std::to_string(device->IDNumber), make, then, stroke.spot);
    }
  }

  // Powder flies where she can lay no bomb.
  void considerKeg(Thing* rock) {
    constexpr int Keg = 5;
    // She can get up to this rock herself, so it needs no keg.
    if (ways.first(before(rock->GetRectangle())) >= 0) return;
    for (Thing* keg : things("PickUpableGeneric")) {
      // The keg has to be within reach as well, not just the place to throw from.
      if (keg->Row != Keg || ways.first(before(keg->GetRectangle())) < 0) continue;
      for (const int spot : ways.spots) {
        const Stroke stroke{Weapon::Pot, spot, survey.placeOf(spot)};
        if (!reaches(ways, stroke.weapon, stroke.from, *rock)) continue;
        const auto make = [=] {
          if (use(keg) && deal(stroke, rock)) tick(50);
        };
        // One keg and one place are enough, so the search ends with the first that fit.
        return add("throws a keg", make, without(rock->Name), spot);
      }
    }
  }

  // Some carts hide until she stands on a plate.
  static bool isHidden(const Thing* cart) { return cart->Frame == 2; }
  void considerCall(Thing* plate) {
    // Of use just while a cart is hidden and hasn't been supposed called yet.
    if (survey.supposed.overcome.contains("MineCart") || std::ranges::none_of(things("MineCart"), isHidden))
      return;
    const Goal onIt = near(middle(plate), 12);
    const int spot = ways.first(onIt);
    // That carts count as overcome is what lets considerCart take the hidden ones.
    if (spot >= 0)
      add(
          "calls the cart", [=] { walk(onIt), tick(10); }, without("MineCart"), spot);
  }

  void considerCart(Thing* cart) {
    if (isHidden(cart) && !survey.supposed.overcome.contains("MineCart")) return;
    // A cart that was ridden in the supposed state waits where that ride ended, not where it
    // stands now.
    const auto moved = survey.supposed.carts.find(cart->IDNumber);
    const Point cell = moved == survey.supposed.carts.end()
                           ? cellOf(cart)
                           : Point{moved->second.first, moved->second.second};
    const int spot = ways.first(before({cell.X * 64, cell.Y * 64, 64, 64}));
    if (spot < 0) return;
    // She gets in from where she can stand, so that side decides which way the cart sets off, and
    // without a ride that way there is no move.
    const int way = facingOf(middle(cell) - survey.placeOf(spot));
    const std::optional<Ride> ride = rideFrom(cell, way, survey);
    if (!ride) return;
    const Supposed then = supposing([&](Supposed& then) {
      then.carts[cart->IDNumber] = {ride->end.X, ride->end.Y};
    });
    // She gets out one cell beyond the end of the ride, in the direction it was going.
    add(
        "rides the cart", [=] { use(cart, way); }, then,
        survey.spotAt(middle(beside(ride->end, ride->facing))));
  }

  // It grows for whoever stands behind its root.
  void considerBridge(const Thing& bridge) {
    const Vector2 root = bridge.PositionV2(), way = ahead(toInt(bridge.Velocity.X));
    const Point cell = cellOf(root);
    // A grown bridge is remembered by the cell of its root.
    if (survey.supposed.grown.contains({cell.X, cell.Y})) return;
    // More than 8 behind the root, against the way it grows, and less than 72 from it. For one
    // that grows to the right from 320, a place at 280 on the same height lies 40 behind and will
    // do.
    const Goal behind{[=](Vector2 at) {
      const Vector2 out = at - root;
      return out.X * way.X + out.Y * way.Y < -8 && out.Length() < 72;
    }};
    const int spot = ways.first(behind);
    if (spot < 0) return;
    const Supposed then = supposing([=](Supposed& then) { then.grown.insert({cell.X, cell.Y}); });
    add(
        "lets a bridge grow", [=] { walk(behind), tick(10); }, then, spot);
  }

  // It has to be in view.
  void considerSong(const Thing& door) {
    if (!std::ranges::count(story().Learned_Songs, Globaler::OpenSesame)) return;
    // The middle of the door is copied, so the goal doesn't hold on to the door.
    const Goal audible{[=, at = middle(&door)](Vector2 from) {
      return std::abs(at.X - from.X) < 520 && std::abs(at.Y - from.Y) < 260;
    }};
    const int spot = ways.first(audible);
    if (spot < 0) return;
    const auto sing = [=] {
      if (walk(audible)) play(Globaler::OpenSesame), tick(200);
    };
    add("sings to a door", sing, without(door.Name), spot);
  }

  void addAt(Thing* device, const Supposed& then, std::function<void()> make) {
    // The nearest side from which she can use it is left to the ways; if there is none, no move is
    // added.
    const int spot = ways.first(before(device->GetRectangle()));
    if (spot >= 0) add("opens a " + device->Name, std::move(make), then, spot);
  }
  void add(std::string what, std::function<void()> make, const Supposed& then, int spot) {
    found.push_back({std::move(what), std::move(make), then, spot});
  }

  // Changes a copy, so that each move starts from the state that was surveyed and none sees the
  // change of another.
  Supposed supposing(const std::function<void(Supposed&)>& change) const {
    Supposed then = survey.supposed;
    change(then);
    return then;
  }
  Supposed without(const std::string& kind) const {
    return supposing([&](Supposed& then) { then.overcome.insert(kind); });
  }

  // Both are references, the survey being the one inside the ways, so they have to outlive the
  // Finder.
  const Ways& ways;
  const Survey& survey;
  std::vector<Move> found;
  std::set<std::pair<std::string, int>> tried;  // puzzles, by kind and group
};

}  // namespace moves

std::vector<Move> movesFrom(const Ways& ways) {
  // The Finder reads the first spot for moves that leave her where she is, so there has to be one.
  return ways.spots.empty() ? std::vector<Move>{} : moves::Finder(ways).all();
}

bool canStrike(const Ways& ways, const Thing& target) { return !moves::strokesAt(ways, target).empty(); }

// True means that the blow was dealt. A caller that needs more has to look at the target.
bool strike(Thing* target) {
  if (!target) return false;
  // She must be free before the survey, or it would be made from a place where she doesn't stay.
  watch();
  const Survey survey;
  const auto strokes = moves::strokesAt(Ways(survey, survey.standingAt(feet())), *target);
  // Time passes even so, and a caller that tries again may find things changed.
  if (strokes.empty()) note("has nothing that gets to the " + target->Name), tick(100);
  return !strokes.empty() && moves::deal(strokes[0], target);
}

// The beacon lies by the one from which the way to the other is shorter.
void strikeBoth(Thing* one, Thing* other) {
  // For two that have to be struck shortly after each other: she lays the beacon by one, strikes
  // the other, jumps back and strikes the first at once.
  watch();
  const Survey survey;
  const Ways ways(survey, survey.standingAt(feet()));
  auto here = moves::strokesAt(ways, *one), there = moves::strokesAt(ways, *other);
  if (here.empty() || there.empty()) return tick(100);
  const auto takes = [&](int from, int to) { return Ways(survey, from).updatesTo(to); };
  // If it takes 200 updates from one to the other and 120 back, the two change places, and she
  // walks the 120 after laying the beacon.
  if (takes(there[0].spot, here[0].spot) < takes(here[0].spot, there[0].spot))
    std::swap(one, other), std::swap(here, there);
  // Listed again as seen from the beacon, for the stroke chosen from where she stands now may lie
  // on the far side.
  there = moves::strokesAt(Ways(survey, here[0].spot), *other);
  if (!there.empty() && moves::dealAndJump(there[0], other, here[0].from)) moves::deal(here[0], one);
}

}  // namespace tale
