/*
 * Brings her to a level or a spot, changing what is in the way if need be. Within a level, walking
 * alternates with bringAbout, which makes one move at a time. Between levels, plan lays out a
 * route and goOn follows it leg by leg. The route outlives a deed that is cut short, so the next
 * call can resume it; wherever she ends up off the route, it is dropped and planned anew.
 */
#include "tale/Travel.h"

#include <deque>

#include "tale/Atlas.h"
#include "tale/Deeds.h"
#include "tale/Moves.h"

namespace tale {

namespace travel {

std::deque<Leg> route;  // what is left of it
std::string from;       // the level that its first leg leaves

bool reachInLevel(const Goal& goal) {
  for (; !walk(goal); tick())
    if (!bringAbout([&](const Ways& ways) { return ways.first(goal) >= 0; })) return false;
  return true;
}

// Who has been thrown somewhere odd may get out.
void plan(const std::string& level, const Goal& goal, const std::string& otherwise) {
  for (int tries = 0; tries < 4; ++tries) {
    if (const auto legs = routeTo(level, goal)) {
      route.assign(legs->begin(), legs->end());
      from = plainName(here());
      std::string names;
      for (const Leg& leg : route) names += " " + leg.to;
      return note("sets out for" + names);
    }

    tick(150);
    // At first she only waits, unless she stands where no spot is open. From the second try on she
    // also takes a random step.
    if (Survey().standingAt(feet()) < 0 || tries > 0) hold(buttonFor(1 + dice(4)), 30);
    watch();
  }
  throw Stuck{otherwise};
}

void leave(const Leg& leg) {
  putDown();
  if (!reachInLevel(leg.goal())) return route.clear();
  if (leg.door == doorNumber::Portal) {
    if (waitUntil([] { return raze().ShowPortalButton; }, 60)) press(A);
    tick(400);
    // The route is planned afresh from wherever the portal has brought her.
    return route.clear();
  }
  for (int updates = 0; updates < 40 && isFree(); ++updates, tick())
    steer(leg.door == Any ? leg.at + ahead(leg.facing) * 200 : leg.at);
  stop();
}

void goOn() {
  while (!route.empty()) {
    if (plainName(here()) == route[0].to) {
      from = route[0].to;
      route.pop_front();
      continue;
    }
    watch();
    // A copy, because leave may clear the route while it still holds the leg. If she is still in
    // the old level afterwards, the leg is tried again.
    if (plainName(here()) == from)
      leave(Leg(route[0]));
    else
      route.clear();
  }
}

}  // namespace travel

// Only the first move of a plan is made: then she looks what has come of it.
bool bringAbout(const std::function<bool(const Ways&)>& isSo) {
  for (;; tick()) {
    watch();
    std::optional<Move> move;
    const bool isFound = lookAhead(feet(), [&](const Ways& ways, const Move* first, int) {
      // Overwritten with each plan looked at, so after a success it holds the first move of the
      // one that worked. Found without a move means that it is so already.
      if (first) move = *first;
      return isSo(ways);
    });
    if (!isFound || !move) return isFound;
    note(move->what);
    move->make();
  }
}

void finishDetour() { travel::goOn(); }

void travelTo(std::string_view level) {
  using namespace travel;
  // A route to the same level is kept and resumed.
  if (!route.empty() && route.back().to != level) route.clear();
  for (goOn(); plainName(here()) != level; goOn()) {
    watch();
    plan(std::string(level), anywhere(), "no way leads to " + std::string(level));
  }
}

void reach(const Goal& goal) {
  while (!travel::reachInLevel(goal)) {
    // The spot may be open only from another entrance, so this route can lead out of the level and
    // back in.
    travel::plan(plainName(here()), goal, "no way leads to where she has to stand");
    travel::goOn();
  }
}

bool canReach(const Goal& goal) {
  // Asks the same as reachInLevel, but makes no move.
  return lookAhead(feet(), [&](const Ways& ways, const Move*, int) { return ways.first(goal) >= 0; });
}

}  // namespace tale
