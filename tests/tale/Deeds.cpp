/*
 * Turns the wish to do something with a thing or person into walking, facing and pressing buttons.
 * Most deeds first make sure that their target is there, then walk up to it, and then act until
 * the game shows the effect or a limit of ticks runs out. Many of them return quietly when
 * something fails, so a caller has to look at the state of the game to know whether it worked.
 * Larger deeds such as foraging are put together from the smaller ones.
 */
#include "tale/Deeds.h"

namespace tale {

namespace deeds {

bool isOffered() {
  const Player& her = raze();
  return her.ShowDialogButton || her.ShowOpenButton || her.ShowReadButton || her.ShowBrewButton ||
         her.ShowCartJump || her.ShowPickUpButton;
}

// Leans towards the place for up to 16 ticks until the game shows a hint, and presses A only then.
// Without a hint the press might do something else, such as swing or throw.
bool pressAt(Vector2 place) {
  face(place);
  lean(buttonFor(raze().Direction), true);
  const bool isOffered = waitUntil(deeds::isOffered, 16);
  stop();
  if (isOffered) press(A), tick(8);
  return isOffered;
}

// Somebody may walk about, or only answer from one side.
bool useBox(const std::function<Rectangle()>& box, int facing) {
  // The box is asked for anew at each step, since its owner may have moved during the walk. If
  // there is no plain walk to it, `reach` is left to find a longer way to a place 48 off.
  if (!canWalk(before(box(), facing))) reach(before(box(), facing, 48));
  // With a given side only that one is tried, and the loop ends at the next. With Any, the four
  // sides follow in turn, each close up first and then from 48 away.
  for (const int side : {facing, 1, 2, 4, 3}) {
    if (side != facing && facing != Any) break;
    if (!walk(before(box(), side)) && !walk(before(box(), side, 48))) continue;
    if (pressAt(middle(box()))) return true;
  }
  return false;
}

bool isPot(const Thing* each) { return each->Row < 3 && each->Position.Y == 0; }

// True means that there is nothing to work with. The ten ticks let the game go on, so a caller
// that keeps asking does not stand still in time.
bool waitsFor(const void* missing) {
  watch();
  if (!missing) tick(10);
  return !missing;
}

bool castAt(const Thing* spot, float distance) {
  const Goal bank{[=, target = middle(spot)](Vector2 at) {
    const Vector2 way = target - at;
    const float aside = std::min(std::abs(way.X), std::abs(way.Y));
    // She has to stand nearly straight across from the spot, at most 8 off the line, with her
    // distance right to within 16. For 235, a place 5 aside and 230 away will do.
    return aside <= 8 && std::abs(way.Length() - distance) < 16;
  }};
  if (!walk(bank)) return false;
  equip(ItemList::FishingRod);
  tick(10);
  face(middle(spot));
  tick(10);
  hold(B, 45);
  return true;
}

}  // namespace deeds

bool use(Thing* thing, int facing) {
  return !deeds::waitsFor(thing) && deeds::useBox([=] { return thing->GetRectangle(); }, facing);
}

bool use(Puppet* actor) {
  return !deeds::waitsFor(actor) && deeds::useBox([=] { return actor->GetRectangle(); }, Any);
}

void comeNear(Thing* thing, float distance) {
  if (!deeds::waitsFor(thing)) reach(near(middle(thing), distance));
}

void comeNear(Puppet* actor, float distance) {
  if (!deeds::waitsFor(actor)) reach(near({actor->myX, actor->myZ}, distance));
}

void stepInto(Thing* place) {
  if (deeds::waitsFor(place)) return;
  reach(inside(grown(place->GetRectangle(), -8, -8)));
  // Some only feel somebody who runs.
  if (isThere(place)) hold(buttonFor(1 + dice(4)), 10);
}

void unlock(Thing* lock) {
  if (!walk(before(lock->GetRectangle()))) return;
  face(middle(lock));
  hold(buttonFor(raze().Direction), 16);
  waitUntil([=] { return !isThere(lock); }, 60);
}

void openChests() {
  watch();
  for (const char* kind : {"Chest", "Chest_Small"}) {
    for (Thing* chest : things(kind)) {
      // Any other frame means that the chest is open or opening.
      if (chest->Frame != 0) continue;
      // A chest may still be falling into place, and it can be opened only on the ground.
      waitUntil([=] { return chest->Position.Y == 0; }, 300);
      if (!canReach(before(chest->GetRectangle(), facing::Up)) || !use(chest, facing::Up)) continue;
      note("opens a chest");
      tick(50);
      gather(300);
    }
  }
  tick(10);
}

void setWater(bool high) {
  Goal goal = anywhere();
  // Only the water is asked for, so any spot will do from which that level holds.
  goal.highWater = high;
  reach(goal);
}

Thing* potWithin(const Ways& ways) {
  if (raze().PickedUpObject) return raze().PickedObject;
  // A pot that holds down a pressed plate has to stay, or what the plate opened could close again.
  const auto weighsPlate = [](const Thing* pot) {
    return std::ranges::any_of(things("SwitchPressure"), [=](const Thing* plate) {
      return plate->Frame != 0 && plate->GetRectangle().Intersects(pot->GetRectangle());
    });
  };
  for (Thing* pot : things("PickUpableGeneric"))
    if (deeds::isPot(pot) && !weighsPlate(pot) && ways.first(before(pot->GetRectangle())) >= 0) return pot;
  return nullptr;
}

bool liftPot() {
  if (raze().PickedUpObject) return true;
  const Survey survey;
  // With no pot in reach this passes null, and `use` then just lets a little time go by and says
  // no.
  if (use(potWithin(Ways(survey, survey.standingAt(feet()))))) tick(20);
  return raze().PickedUpObject;
}

void putDown() {
  if (raze().PickedUpObject) stop(), tick(10), press(A), tick(40);
}

void toss(int facing) {
  stop();
  lean(buttonFor(facing), true);
  tick(3);
  press(A);
  stop();
}

void light(Thing* bowl) {
  if (deeds::waitsFor(bowl)) return;
  if (walk(before(bowl->GetRectangle()), Pace::Wary, 1500))
    holdTorchTo(middle(bowl), [=] { return bowl->Frame != 0; });
}

void drink(ItemList potion) {
  equip(potion);
  press(B);
  // Both are needed: the potion may be gone from her things while she is still drinking, and she
  // could not act yet.
  waitUntil([=] { return !owns(potion) && raze().CurrentAnimation != Animations::DrinkPotion; }, 400);
}

void play(Globaler::Songs song) {
  equip(raze().ChoseGuitar ? ItemList::Guitar : ItemList::Accordian);
  // B is held down through all the notes and let go only after the last.
  lean(B, true);
  tick(30);
  playNotes(song);
  lean(B, false);
  tick(30);
  watch();
}

// She casts beyond the place and reels in until the float lies on it.
void fish() {
  constexpr int Floats = 2, Hooked = 5, Emptied = -10;
  watch();
  Things spots = things("FishingSpot");
  std::erase_if(spots, [](const Thing* spot) { return spot->Frame == Emptied; });
  if (spots.empty()) return tick(60);
  // Mostly the first spot, but now and then a random one, so that a first spot she cannot fish
  // from does not stop her for good.
  const Thing* spot = spots[dice(3) ? 0 : dice(int(spots.size()))];
  const auto casts = [=](float distance) { return deeds::castAt(spot, distance); };
  // Stops at the first distance for which there is a bank to stand on, and by then the cast has
  // been made.
  if (!std::ranges::any_of(std::array{235.f, 200.f, 165.f, 130.f, 265.f}, casts)) return;
  const Player& her = raze();
  const auto lure = [&] { return Vector2{her.LurePosition.X, her.LurePosition.Z}; };
  const auto liesWell = [&] { return covers(spot->GetRectangle(), lure()); };
  waitUntil([&] { return her.LureState >= Floats; }, 90);
  // Reels in by short pulls. It also stops when the float is no farther from her than the spot, as
  // more pulling would only take it away from there.
  while (her.LureState == Floats && her.CurrentAnimation == Animations::Fishing && !liesWell() &&
         distanceTo(lure()) > distanceTo(middle(spot)))
    hold(B, 8);
  if (liesWell()) waitUntil([&] { return her.lureCount >= Hooked || her.LureState != Floats; }, 900);
  note(her.lureCount >= Hooked ? "has a bite" : "casts in vain");
  lean(B, true);
  // The line has to be all the way in, whether or not there was a bite, before she can do anything
  // else.
  waitUntil([&] { return her.CurrentAnimation != Animations::Fishing; }, 200);
  lean(B, false);
  tick(10);
}

void gather(float within) {
  watch();
  // Each find is tried once only. One that she cannot get to would otherwise stay the nearest for
  // ever.
  for (std::set<const Thing*> tried;;) {
    const Thing* nearest = nullptr;
    float least = within;
    for (const Thing* each : level().LevelObjects) {
      if (each->Name != "Coin_PU" && each->Name != "PickUpItem" && each->Name != "HeartQuarter_PU") continue;
      if (!each->Alive || tried.contains(each) || distanceTo(middle(each)) >= least) continue;
      nearest = each;
      least = distanceTo(middle(each));
    }
    if (!nearest) return;
    tried.insert(nearest);
    // The time grows with the distance, so a find 200 away gets 300 ticks.
    walk(near(middle(nearest), 20), Pace::Wary, 100 + toInt(least));
  }
}

void forageIn(std::vector<std::string_view> levels) {
  constexpr int Mown = 90;
  // Counts per list of levels and lasts as long as the program. The names are views, so their text
  // must last as long, and the list must not be empty because of the division below.
  static std::map<std::vector<std::string_view>, size_t> visits;
  travelTo(levels[visits[levels] % levels.size()]);
  openChests();
  gather(4000);
  // The first time round, she only takes what lies about; cutting starts when the levels repeat.
  // With three levels, visits 0 to 2 cut nothing and visit 3 cuts up to 25 plants in the first
  // level.
  int plants = visits[levels]++ < levels.size() ? 0 : 25;
  for (std::set<const Thing*> tried; plants > 0; --plants) {
    Things standing = things("TallGrass");
    std::ranges::copy(things("CuttableGeneric"), std::back_inserter(standing));
    // Made anew for each plant, since one stroke may cut several, and those must not be visited
    // again.
    std::erase_if(standing, [&](const Thing* each) { return each->Frame >= Mown || tried.contains(each); });
    if (standing.empty()) return;
    const Thing* plant = std::ranges::min(standing, {}, [](Thing* each) { return distanceTo(middle(each)); });
    tried.insert(plant);
    // A plant that she cannot get to still uses up one of the 25.
    if (!walk(near(middle(plant), 64), Pace::Wary, 600)) continue;
    swing(middle(plant));
    tick(6);
    gather(200);
  }
}

}  // namespace tale
