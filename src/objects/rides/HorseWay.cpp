#include "objects/rides/HorseWay.h"

#include <algorithm>
#include <cmath>

#include "core/player/Player.h"
#include "core/world/Camera.h"
#include "core/world/Grid.h"
#include "state/Game1.h"

namespace horse_way {

constexpr int Step = 32;
constexpr int FarRound = 32;  // steps; it rather comes from anywhere else
constexpr int Aside = 720, Above = 440,
              Below = 480;  // from the middle of the picture, the horse is out of it

struct Stop {
  Vector3 at;
  std::size_t next;  // towards the target
  int steps;         // from there
};

// It needs no more room than she does, so as to get through wherever she gets, and goes round her.
bool isFree(Vector3 at) {
  const Vector2 fromHer = lying(at) - Game1::player->PositionV2();
  const bool isOnHer = std::abs(fromHer.X) < 40 && std::abs(fromHer.Y) < 30;
  return !isOnHer && Game1::player->hasFooting({toInt(at.X) - 16, toInt(at.Z) - 12, 32, 24});
}

bool isFree(Vector3 from, Vector3 to) {
  for (Vector3 at = from; at != to;) {
    at = at.MoveToward(to, Step / 2);
    if (!isFree(at)) return false;
  }
  return true;
}

enum Starts { Nowhere, FromAboveOrBelow, FromTheSide, FromWhereItIs };

Starts startAt(Vector3 at, Vector3 horse) {
  const Vector2 fromView = lying(at) - Game1::Camera->Center();
  if (std::abs(fromView.X) >= Aside) return FromTheSide;
  if (fromView.Y <= -Above || fromView.Y >= Below) return FromAboveOrBelow;
  return at.DistanceTo(horse) < Step ? FromWhereItIs : Nowhere;
}

// Straight on, as far as that goes.
std::vector<Vector3> cornersOf(const std::vector<Stop>& stops, std::size_t start, Vector3 from) {
  std::vector<Vector3> corners{from};
  for (std::size_t i = start; i != 0;) {
    i = stops[i].next;
    while (i != 0 && isFree(corners.back(), stops[stops[i].next].at)) i = stops[i].next;
    corners.push_back(stops[i].at);
  }
  std::reverse(corners.begin(), corners.end());
  return corners;
}

}  // namespace horse_way

HorseWay::HorseWay(Vector3 horse, Vector3 target) : corners{target} {
  using namespace horse_way;
  constexpr int Reach = 2 * Aside / Step + 1;
  Grid<bool> seen(2 * Reach + 1, 2 * Reach + 1, true);
  seen.set(Reach, Reach, true);
  const Starts ideal = Game1::CamRect.Contains(toInt(horse.X), toInt(horse.Z)) ? FromWhereItIs : FromTheSide;
  Starts best = Nowhere;
  std::size_t start = 0;
  // In ever wider rings round the target, as far as the edges of the picture.
  std::vector<Stop> stops{{target, 0, 0}};
  for (std::size_t i = 0; i < stops.size() && best < ideal; ++i) {
    const Stop stop = stops[i];
    if (stop.steps > FarRound && best != Nowhere) break;
    const Starts found = startAt(stop.at, horse);
    if (found > best) {
      best = found;
      start = i;
    }
    if (found != Nowhere) continue;
    for (int down : {0, -1, 1}) {
      for (int across : {-1, 1, 0}) {
        const Vector3 at = stop.at + Vector3{across, 0, down} * Step;
        const Vector3 cell = (at - target) / Step + Vector3{Reach + 0.5f};
        if (seen.at(toInt(cell.Z), toInt(cell.X))) continue;
        seen.set(toInt(cell.Z), toInt(cell.X), true);
        if (isFree(at)) stops.push_back({at, i, stop.steps + 1});
      }
    }
  }
  if (best != Nowhere) corners = cornersOf(stops, start, best == FromWhereItIs ? horse : stops[start].at);
}

HorseWay HorseWay::straight(Vector3 horse, Vector3 target) {
  HorseWay way;
  way.corners = {target, horse};
  return way;
}

float HorseWay::length() const {
  float sum = 0;
  for (std::size_t i = 1; i < corners.size(); ++i) sum += corners[i - 1].DistanceTo(corners[i]);
  return sum;
}

Vector3 HorseWay::at(float left) const {
  for (std::size_t i = 1; i < corners.size(); ++i) {
    const float leg = corners[i - 1].DistanceTo(corners[i]);
    if (left <= leg) return corners[i - 1].MoveToward(corners[i], left);
    left -= leg;
  }
  return corners.back();
}
