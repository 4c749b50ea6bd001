/*
 * Searches breadth first from the target outwards, over a grid of the given step, for a good place
 * to set out from. Each stop keeps the index of the one it was reached from, so the chain from any
 * stop leads back to the target at index 0. cornersOf then follows that chain and drops the stops
 * that can be passed in a straight line.
 */
#include "core/world/Way.h"

#include <algorithm>

#include "core/world/Grid.h"
#include "state/Game1.h"

namespace way {

constexpr int Reach = 1472;     // to each side: further than the picture is wide
constexpr int FarRound = 1024;  // anywhere else is better

struct Stop {
  Vector3 at;
  std::size_t next;  // towards the target
  int steps;         // from there
};

bool isFree(Vector3 from, Vector3 to, const Free& isFreeAt) {
  // The starting point itself is not tested, but the end is; equal points count as free.
  for (Vector3 at = from; at != to;) {
    at = at.MoveToward(to, Near);
    if (!isFreeAt(at)) return false;
  }
  return true;
}

float length(const std::vector<Vector3>& corners) {
  float sum = 0;
  for (std::size_t i = 1; i < corners.size(); ++i) sum += corners[i - 1].DistanceTo(corners[i]);
  return sum;
}

// Straight on, as far as that goes.
std::vector<Vector3> cornersOf(const std::vector<Stop>& stops, std::size_t start, Vector3 from,
                               const Free& isFreeAt) {
  std::vector<Vector3> corners{from};
  std::size_t i = start;
  do {
    // One stop is taken without a test, so the loop moves on even if no straight line is free.
    i = stops[i].next;
    while (i != 0 && isFree(corners.back(), stops[stops[i].next].at, isFreeAt)) i = stops[i].next;
    corners.push_back(stops[i].at);
  } while (i != 0);
  std::reverse(corners.begin(), corners.end());
  return corners;
}

std::vector<Vector3> find(Vector3 target, int step, const Free& isFreeAt,
                          const std::function<Start(Vector3)>& startAt, int highest) {
  const int middle = Reach / step;
  Grid<bool> seen(2 * middle + 1, 2 * middle + 1, true);
  seen.set(middle, middle, true);
  Start best;
  std::size_t start = 0;
  // In ever wider rings round the target.
  std::vector<Stop> stops{{target, 0, 0}};
  for (std::size_t i = 0; i < stops.size() && best.merit < highest; ++i) {
    // A copy, since push_back below may move the stops in memory.
    const Stop stop = stops[i];
    if (stop.steps * step > FarRound && best.merit > 0) break;
    const Start found = startAt(stop.at);
    // Only a higher merit replaces the best, so among equals the one with the fewest steps stays.
    if (found.merit > best.merit) {
      best = found;
      start = i;
    }
    if (found.merit > 0) continue;
    for (int down : {0, -1, 1}) {
      for (int across : {-1, 1, 0}) {
        const Vector3 at = stop.at + Vector3{across, 0, down} * step;
        // With a step of 64 the middle is 23, and one step to the left gives 22.5. The half keeps
        // rounding errors away from the border between two cells.
        const Vector3 cell = (at - target) / step + Vector3{middle + 0.5f};
        if (seen.at(toInt(cell.Z), toInt(cell.X))) continue;
        seen.set(toInt(cell.Z), toInt(cell.X), true);
        if (isFreeAt(at)) stops.push_back({at, i, stop.steps + 1});
      }
    }
  }
  if (best.merit == 0) return {target};
  return cornersOf(stops, start, best.at, isFreeAt);
}

}  // namespace way
