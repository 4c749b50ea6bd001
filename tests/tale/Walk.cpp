#include "tale/Walk.h"

#include <cmath>

#include "tale/Deeds.h"

namespace tale {

namespace walking {

void clearAway(Thing* obstacle) {
  constexpr int Web = 10;
  stop();
  if (obstacle->Name.starts_with("Bombable"))
    bomb(middle(obstacle));
  else if (obstacle->Name == "BurnableGeneric" ||
           (obstacle->Name == "CuttableGeneric" && obstacle->Row == Web))
    holdTorchTo(middle(obstacle), [=] { return !isThere(obstacle); });
  else
    swing(middle(obstacle));
}

// A skeleton that she knocks down again and again never leaves the spot where she has to stand. A pot in her
// way can be thrown out of it.
void makeRoom(Vector2 snag) {
  face(snag);
  if (raze().ShowPickUpButton && liftPot()) return toss(raze().Direction);
  const Enemy* nearest = foe("");
  if (!nearest || Vector2::Distance(nearest->PositionV2(), snag) > 64) return;
  note("makes room for a " + nearest->Name);
  walk({[=](Vector2 at) { return Vector2::Distance(at, snag) > 160; }}, Pace::Hasty, 80);
  waitUntil([=] { return !nearest->Alive || Vector2::Distance(nearest->PositionV2(), snag) > 64; }, 400);
}

Thing* slabAt(Vector2 place, int margin) {
  for (Thing* slab : things("MovingPlatform"))
    if (covers(grown(slab->GetRectangle(), -margin, -margin), place)) return slab;
  return nullptr;
}

// Where her feet must not be after so many updates.
Rectangle dangerOf(const Thing* ball, float updates) {
  enum { Right = 1, Left, Down, Up };
  const int way = toInt(ball->Velocity.Z);
  const Vector2 axis = ahead(way < Down ? facing::Right : facing::Down);
  const Vector2 moved = ball->PositionV2() - writtenPlace(ball);
  const float length = ball->Velocity.Y, from = moved.X + moved.Y + (way == Left || way == Up ? length : 0);
  const Vector2 shift =
      axis * (std::abs(std::remainder(from + ball->Velocity.X * updates, 2 * length)) - from);
  const Rectangle box = grown(ball->GetRectangle(), 36, 28);
  return {box.X + toInt(shift.X), box.Y + toInt(shift.Y), box.Width, box.Height};
}

// Whoever stands there is fired at.
Rectangle laneOf(const Thing* cannon) {
  const int way = toInt(cannon->Velocity.X) + 1;
  return between(cannon->PositionV2(), cannon->PositionV2() + ahead(way) * 700, 45);
}

// One way through the level, spot by spot.
class Follower {
 public:
  Follower(const Survey& survey, std::vector<int> path, Pace pace, long end)
      : survey(survey), path(std::move(path)), pace(pace), end(end) {}

  enum Ends { Arrived, HeldUp, Astray };
  Ends follow() {
    for (int idle = 0; now() < end; tick()) {
      const size_t before = next;
      while (!isStop(next) && isPassed(next)) ++next;
      if (!isFree() || distanceTo(place(next)) > 72) return Astray;
      if (Thing* obstacle = obstacleAhead()) return clearAway(obstacle), Astray;
      if (price(next) == Survey::OnSlab) return ride();
      awaitSlabs();
      if (raze().PickedUpObject && !letBallsPass()) return Astray;
      if (raze().PickedUpObject) drawShots();
      if (isStop(next) && distanceTo(place(next)) < 8) return leap();
      const bool isRisky = price(next) >= Survey::Brink || price(next + 2) >= Survey::Brink;
      // What she shuns may be an enemy.
      const bool mayFall = isRisky && price(next) != Survey::Shunned;
      if (pace == Pace::Wary && !mayFall && defend()) idle = 0;
      idle = next == before ? idle + 1 : 0;
      if (idle > 40) return HeldUp;
      const size_t corner = endOfStraight();
      if (isRisky || isStop(corner))
        steerToRest(place(corner));
      else
        steer(place(corner));
    }
    return Astray;
  }

  Vector2 place(size_t step) const { return survey.placeOf(path[std::min(step, path.size() - 1)]); }
  size_t next = 0;

 private:
  int price(size_t step) const { return survey.prices[path[std::min(step, path.size() - 1)]]; }
  // The way ends there, or goes on by a leap.
  bool isStop(size_t step) const {
    return step + 1 == path.size() || Vector2::Distance(place(step), place(step + 1)) > 2 * Survey::Step;
  }

  bool isPassed(size_t step) const {
    return distanceTo(place(step)) < 18 || distanceTo(place(step + 1)) < distanceTo(place(step));
  }

  size_t endOfStraight() const {
    size_t step = next;
    while (step > 0 && step < next + 2 && !isStop(step) &&
           path[step + 1] - path[step] == path[step] - path[step - 1])
      ++step;
    return step;
  }

  Thing* obstacleAhead() const {
    return price(next) >= Survey::Overgrown ? survey.obstacleAt(place(next)) : nullptr;
  }

  // Some slabs fall after her, and come back. She waits where she doesn't touch the first of them yet, or it
  // would only fall again.
  void awaitSlabs() const {
    const auto isTouched = [](const Thing* slab, Vector2 at) {
      return covers(grown(slab->GetRectangle(), 28, 20), at);
    };
    Things slabs = things("BreakAwayPlatform");
    const auto areTouchedAt = [&](Vector2 at) {
      return std::ranges::any_of(slabs, [&](const Thing* slab) { return isTouched(slab, at); });
    };
    if (areTouchedAt(feet()) || !areTouchedAt(place(next + 1))) return;
    std::erase_if(slabs, [&](const Thing* slab) {
      return std::ranges::none_of(path, [&](int spot) { return isTouched(slab, survey.placeOf(spot)); });
    });
    const auto areBack = [&] {
      return std::ranges::none_of(
          slabs, [](const Thing* slab) { return level().codeAt(slab->Position) != ground::Platform; });
    };
    if (areBack()) return;
    stop();
    waitUntil(areBack, 400);
  }

  // A hit would cost her what she carries, so she waits at the edge of a spiked ball's lane for her moment.
  // False if none comes on this way.
  bool letBallsPass() const {
    for (const Thing* ball : things("SpikeBall")) {
      const auto isHit = [&](Vector2 at, float updates) { return covers(dangerOf(ball, updates), at); };
      const auto isInLane = [&](Vector2 at) {
        for (float updates = 0; updates < 400; updates += 8)
          if (isHit(at, updates)) return true;
        return false;
      };
      const auto isClear = [&] {
        float updates = 0;
        for (size_t step = next; step < path.size() && updates < 200; ++step) {
          updates += Vector2::Distance(step == next ? feet() : place(step - 1), place(step)) / 3.7f;
          if (isHit(place(step), updates * 0.85f) || isHit(place(step), updates * 1.15f)) return false;
        }
        return true;
      };
      if (isInLane(feet()) || !isInLane(place(next + 1)) || isClear()) continue;
      stop();
      if (!waitUntil(isClear, 300)) return false;
    }
    return true;
  }

  // She shows herself to a cannon and steps back, and crosses while it loads.
  void drawShots() {
    for (Thing* cannon : things("WallCannon")) {
      const Rectangle lane = laneOf(cannon);
      const Vector2 edge = feet();
      if (covers(lane, edge) || !covers(lane, place(next + 1)) || !drawn.insert(cannon).second) continue;
      for (int i = 0; i < 40 && cannon->Frame == 0; ++i) steer(place(next + 2)), tick();
      stepTo(edge);
      waitUntil([=] { return cannon->Frame == 0; }, 200);
    }
  }

  Ends leap() {
    stop();
    if (next + 1 == path.size()) return Arrived;
    for (auto [each, last] = survey.leaps.equal_range(path[next]); each != last; ++each) {
      const Survey::Leap& leap = each->second;
      if (leap.to != path[next + 1]) continue;
      if (leap.kind == Survey::Hook) {
        hook(leap.facing);
      } else {
        lean(buttonFor(leap.facing), true);
        waitUntil([] { return !isFree(); }, 60);
      }
      break;
    }
    return Astray;
  }

  // Whoever stands in the line would catch the hook. But the post may hide him from her arrows.
  void hook(int facing) const {
    const Rectangle line = between(place(next), place(next + 1) + ahead(facing) * 64, 28);
    for (Enemy* each : level().Enemies)
      if (each->CanAttack() && each->GetRectangle().Intersects(line) && owns(ItemList::Bow) && dice(8) != 0)
        return note("shoots a " + each->Name), shoot(place(next), facing);
    note("throws the hook");
    equip(ItemList::GrappleHook);
    if (price(next) == Survey::OnSlab || stepTo(place(next))) throwHook(facing);
  }

  // Something bears her all the way there, just now, and no ledge lies between.
  bool isBorne(Vector2 to) const {
    const int steps = toInt(distanceTo(to) / 8) + 1;
    for (int step = 1; step <= steps; ++step) {
      const Vector2 at = feet() + (to - feet()) * (float(step) / float(steps));
      if (survey.groundAt(cellOf(at)) == ground::Pit && !slabAt(at, -2)) return false;
      for (const Rectangle scenery : level().Coll_Anims)
        if (covers(scenery, at)) return false;
    }
    return true;
  }

  // Any hit throws her off a slab, so she first shoots from the bank at whoever is near the way.
  bool pickOff(Vector2 landing) const {
    if (!owns(ItemList::Bow) || dice(8) == 0) return false;  // some can't be hit
    for (Enemy* each : level().Enemies) {
      const Vector2 target = each->PositionV2();
      if (!each->CanAttack() || Vector2::Distance(target, landing) > 400) continue;
      const Goal inLine{[&](Vector2 at) {
        const Vector2 way = target - at;
        return std::min(std::abs(way.X), std::abs(way.Y)) <= 16 && way.Length() < 600 &&
               !survey.isWalled(at, target);
      }};
      const Ways ways(survey, survey.standingAt(feet()), &inLine);
      if (ways.spots.empty() || !survey.meets(inLine, ways.spots.back())) continue;
      const auto isOnSlab = [&](int spot) { return survey.prices[spot] == Survey::OnSlab; };
      if (std::ranges::any_of(ways.pathTo(ways.spots.back()), isOnSlab)) continue;
      note("shoots a " + each->Name);
      if (walk(inLine)) shoot(feet(), facingOf(target - feet()));
      return true;
    }
    return false;
  }

  // Over moving slabs, to where the way is firm again, ends, or goes on by the hook.
  Ends ride() {
    const size_t first = next;
    while (!isStop(next) && price(next) == Survey::OnSlab) ++next;
    const bool isFirm = price(next) != Survey::OnSlab;
    if (!slabAt(feet(), 0) && pickOff(place(next))) return Astray;
    if (!isFirm && next + 1 < path.size()) equip(ItemList::GrappleHook);
    // The slabs of the way, by the last step that each one sweeps.
    std::map<size_t, Thing*> slabs;
    for (Thing* slab : things("MovingPlatform")) {
      const Rectangle sweep = sweepOf(slab);
      for (size_t step = next + 1; step-- > first;)
        if (covers(sweep, place(step)) && slabs.emplace(step, slab).second) break;
    }
    const Vector2 bank = place(first < 2 ? 0 : first - 2);
    for (; now() < end && isFree(); tick()) {
      if (distanceTo(place(next)) < 8) return isFirm ? Astray : leap();
      const Thing* under = slabAt(feet(), 0);
      Vector2 to = under ? middle(under) : bank;
      for (const auto& [step, slab] : slabs)
        if (distanceTo(middle(slab)) < 160 && isBorne(middle(slab))) to = middle(slab);
      if (distanceTo(place(next)) < 130 && isBorne(place(next)) && (isFirm || slabAt(place(next), 12)))
        to = place(next);
      steerToRest(to);
    }
    return Astray;
  }

  const Survey& survey;
  const std::vector<int> path;
  const Pace pace;
  const long end;
  std::set<const Thing*> drawn;  // cannons that have just fired
};

}  // namespace walking

bool walk(const Goal& goal, Pace pace, int updates) {
  using walking::Follower;
  std::vector<Vector2> snags;
  for (const long end = now() + updates; now() < end;) {
    watch();
    Survey survey;
    for (const Vector2 snag : snags) survey.shun(snag, 24);
    // Whoever has just thrown her back would do so again.
    if (const Enemy* nearest = foe(""); nearest && pace == Pace::Wary && raze().DamageTimer > 0)
      survey.shun(nearest->PositionV2(), 72);
    const Ways ways(survey, survey.standingAt(feet()), &goal);
    if (ways.spots.empty() || !survey.meets(goal, ways.spots.back())) break;
    const long began = now();
    Follower follower(survey, ways.pathTo(ways.spots.back()), pace, end);
    const Follower::Ends result = follower.follow();
    if (result == Follower::Arrived) return true;
    if (result == Follower::HeldUp) {
      note("is held up");
      snags.push_back(follower.place(follower.next));
      stop();
      if (!raze().PickedUpObject) swing(snags.back());
      hold(buttonFor(1 + dice(4)), 4);
      if (snags.size() % 4 == 0) walking::makeRoom(snags.back());
    }
    if (now() == began) tick();
  }
  stop();
  return false;
}

bool canWalk(const Goal& goal) {
  const Survey survey;
  const Ways ways(survey, survey.standingAt(feet()), &goal);
  return !ways.spots.empty() && survey.meets(goal, ways.spots.back());
}

void approach(Vector2 place) {
  watch();
  const Survey survey;
  const int spot = Ways(survey, survey.standingAt(feet())).nearestTo(place);
  if (spot >= 0) walk(near(survey.placeOf(spot), 24));
}

void swing(Vector2 at) {
  face(at);
  // The same button talks, reads and lifts.
  const Player& her = raze();
  if (her.ShowDialogButton || her.ShowReadButton || her.ShowPickUpButton || her.ShowDragButton ||
      her.ShowCartJump || her.ShowPortalButton || her.ShowTeleportButton || her.ShowPetButton)
    return hold(buttonFor(1 + dice(4)), 6);
  press(A);
  tick(9);
}

// Only light undoes a ghost.
void hit(Enemy* enemy) {
  if (enemy->Name == "Ghost" && owns(ItemList::Torch))
    holdTorchTo(enemy->PositionV2(), [=] { return !enemy->Alive; });
  else
    swing(middle(enemy->GetRectangle()));
}

// Nothing hurts a troll until it has run into her shield.
bool isUnhurt(const Enemy* enemy) { return enemy->Name == "Troll" && enemy->DazedTimer < 1; }

bool charges(const Enemy* enemy) {
  constexpr float ARun = 3;  // it walks more slowly
  return std::hypot(enemy->Velocity.X, enemy->Velocity.Z) > ARun;
}

void raiseShield(const Enemy* enemy) {
  note("raises her shield at a " + enemy->Name);
  equip(std::array{ItemList::WoodShield, ItemList::Shield, ItemList::MirrorShield}[raze().ShieldLevel - 1]);
  face(enemy->PositionV2());
  lean(B, true);
  const int way = raze().Direction;
  waitUntil([&] { return charges(enemy) || facingOf(enemy->PositionV2() - feet()) != way; }, 150);
  waitUntil([&] { return !charges(enemy); }, 120);
  lean(B, false);
  tick();
}

// As long as she touches it, it rests and stays in her way. It needs a run-up, and then she has three
// seconds.
bool meetCharge() {
  static long last = -1000;
  for (Enemy* enemy : level().Enemies) {
    const auto isWithin = [=](float reach) { return distanceTo(enemy->PositionV2()) < reach; };
    if (!enemy->Alive || !isUnhurt(enemy) || !isWithin(charges(enemy) ? 300 : 110)) continue;
    if (!charges(enemy)) {
      if (now() - last < 400) continue;
      last = now();
      walk({[=, from = enemy->PositionV2()](Vector2 at) { return Vector2::Distance(at, from) > 190; }},
           Pace::Hasty, 60);
    }
    raiseShield(enemy);
    while (enemy->Alive && enemy->DazedTimer > 0 && walk(near(enemy->PositionV2(), 80), Pace::Hasty, 60))
      swing(enemy->PositionV2());
    return true;
  }
  return false;
}

// Whoever doesn't fall to a few blows is left standing.
bool defend() {
  static long since;
  static int blows;
  if (now() - since > 300) since = now(), blows = 0;
  if (raze().PickedUpObject || raze().InWater || raze().ghostTimer > 0) return false;
  if (meetCharge()) return true;
  if (blows >= 8) return false;
  for (Enemy* each : level().Enemies) {
    if (isUnhurt(each)) continue;
    if (distanceTo(each->PositionV2()) > 90 || !each->Alive || each->DamageTimer > 100) continue;
    if (!each->CanAttack() && each->Name != "Ghost") continue;
    hit(each);
    ++blows;
    return true;
  }
  return false;
}

void bomb(Vector2 at) {
  note("lays a bomb");
  equip(ItemList::Bombs);
  face(at);
  tick(8);
  hold(B, 12);
  tick(30);
  walk({[=](Vector2 place) { return Vector2::Distance(place, at) > 220; }}, Pace::Hasty, 80);
  waitUntil([] { return !thing("Bomb"); }, 300);
}

void shoot(Vector2 from, int facing, int flight) {
  equip(ItemList::Bow);
  turn(facing);
  lean(B, true);
  tick(16);
  stepTo(from, 20);
  lean(B, false);
  tick(flight);
}

void throwHook(int facing) {
  turn(facing);
  press(B);
  waitUntil([] { return raze().Grappling == 0; }, 120);
}

void holdTorchTo(Vector2 fuel, const std::function<bool()>& burns) {
  equip(ItemList::Torch);
  face(fuel);
  lean(B, true);
  hold(buttonFor(raze().Direction), 3);
  waitUntil([&] { return burns() || !isFree(); }, 45);
  lean(B, false);
  tick();
}

}  // namespace tale
