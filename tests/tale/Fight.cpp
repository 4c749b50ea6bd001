/*
 * Picks a foe, gets into position and strikes, one turn at a time. attack tries the hook first
 * against those that feel no sword, else the sword from close by, else the bow if no walk gets
 * started. fight and fightNear repeat it with watch between the turns, so that speech and menus
 * are dealt with before she goes on. winAmbush and beatBoss first go where the foes should appear,
 * since fight ends at once when there is nobody.
 */
#include "tale/Deeds.h"

// She runs up and strikes, and never dodges: this is about the way, not about her skill.
namespace tale {

namespace fighting {

Vector2 placeOf(const Enemy* enemy) { return middle(enemy->GetRectangle()); }

bool isOpenToBlows(Enemy* enemy) { return enemy->Alive && (enemy->CanAttack() || enemy->Name == "Ghost"); }

Enemy* nearestFoe(float within) {
  Enemy* nearest = nullptr;
  for (Enemy* each : level().Enemies) {
    if (!isOpenToBlows(each) || distanceTo(placeOf(each)) >= within) continue;
    nearest = each;
    within = distanceTo(placeOf(each));
  }
  return nearest;
}

// False if there is no line to it.
bool aimAt(const Enemy* enemy, ItemList weapon) {
  const Vector2 target = placeOf(enemy);
  Things posts = things("GrappleAnchor");
  std::ranges::copy(things("FirePot"), std::back_inserter(posts));
  const auto isBehindPost = [&](Vector2 at) {
    const Rectangle line = between(at, target - ahead(facingOf(target - at)) * 40, 24);
    return std::ranges::any_of(posts,
                               [&](const Thing* post) { return post->GetRectangle().Intersects(line); });
  };
  // A shot needs her within 20 of the foe's row or column and between 80 and 280 away, with no
  // post in between. If the walk there fails though such a spot can be reached, aimAt still
  // returns true, so the turn counts as used.
  const Goal inLine{[&](Vector2 at) {
    const Vector2 way = target - at;
    return std::min(std::abs(way.X), std::abs(way.Y)) <= 20 && way.Length() > 80 && way.Length() < 280 &&
           !isBehindPost(at);
  }};
  if (!owns(weapon)) return false;
  // Whoever touches her may bar her way, and can't be missed.
  const bool touches =
      grown(enemy->GetRectangle(), 4, 4).Intersects(raze().GetRectangle()) && !isBehindPost(feet());
  // Once she is there it is good enough, even if her feet are a hair off the line.
  if (!touches && !inLine.holds(feet()) && !walk(inLine, Pace::Hasty, 15)) return canWalk(inLine);
  equip(weapon);
  const int way = facingOf(target - feet());
  if (weapon == ItemList::Bow)
    shoot(feet(), way);
  else
    throwHook(way);
  return true;
}

}  // namespace fighting

void attack(Enemy* enemy) {
  using namespace fighting;
  const bool isSkeleton = enemy->Name == "CanyonSkeleton";
  // The genie changes every 150 updates: at 0 to 149 she uses the sword, at 150 to 299 the hook,
  // then over again.
  const bool feelsNoSword =
      isSkeleton || enemy->Name == "Cactus" || (enemy->Name == "BossGenie" && now() / 150 % 2);
  if (feelsNoSword && aimAt(enemy, ItemList::GrappleHook)) return tick();
  const Rectangle box = enemy->GetRectangle();
  const Goal inReach{
      [=](Vector2 at) { return covers(grown(box, 68, 24), at) || covers(grown(box, 24, 60), at); }};
  if (inReach.holds(feet()) && !raze().InWater) {
    stop();
    if (isOpenToBlows(enemy) && enemy->DamageTimer < 150) hit(enemy);
    if (isSkeleton) bomb(middle(box));  // while it lies in pieces
  } else {
    // Sixteen tighter than inReach on every side, so a foe that shifts a little after she arrives
    // is still in reach.
    const Goal close{
        [=](Vector2 at) { return covers(grown(box, 52, 8), at) || covers(grown(box, 8, 44), at); }};
    const long began = now();
    walk(close, Pace::Hasty, 10 + toInt(distanceTo(middle(box)) / 12));
    // If the clock stands still, no step was taken: then she settles for inReach, then for the
    // bow, and at last waits.
    if (now() == began && !walk(inReach, Pace::Hasty, 30) && now() == began && !aimAt(enemy, ItemList::Bow))
      tick(10);
  }
  tick();
}

void fight() {
  using namespace fighting;
  for (watch(); foe(""); watch()) {
    if (Enemy* enemy = nearestFoe(5000)) {
      attack(enemy);
    } else {
      // Whoever is left can't be struck at the moment, so she waits close by.
      walk(near(placeOf(foe("")), 160), Pace::Hasty, 20);
      tick(4);
    }
  }
}

void fightNear(float within) {
  for (const long end = now() + 1200; now() < end; watch()) {
    Enemy* enemy = fighting::nearestFoe(within);
    if (!enemy || !canWalk(near(fighting::placeOf(enemy), 90))) return;
    attack(enemy);
  }
}

void winAmbush() {
  constexpr int AllHaveRisen = 2000;
  Thing* room = thing("SpawnRectangle");
  if (!room) return;
  if (room->Timer == 0) stepInto(room);
  watch();
  waitUntil([=] { return room->Timer == 0 || room->Timer >= AllHaveRisen; }, 200);
  fight();
  tick(30);
}

void beatBoss() {
  watch();
  if (!foe("")) approach(middleOfLevel());
  fight();
  tick(10);
}

}  // namespace tale
