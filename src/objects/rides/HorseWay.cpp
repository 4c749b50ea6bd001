#include "objects/rides/HorseWay.h"

#include <cmath>

#include "core/player/Player.h"
#include "core/world/Camera.h"
#include "core/world/Way.h"
#include "state/Game1.h"

namespace horse_way {

constexpr int Step = 32;
constexpr int Aside = 720, Above = 440,
              Below = 480;  // from the middle of the picture, the horse is out of it

// It needs no more room than she does, so as to get through wherever she gets, and goes round her.
bool isFree(Vector3 at) {
  const Vector2 fromHer = lying(at) - Game1::player->PositionV2();
  const bool isOnHer = std::abs(fromHer.X) < 40 && std::abs(fromHer.Y) < 30;
  return !isOnHer && Game1::player->hasFooting({toInt(at.X) - 16, toInt(at.Z) - 12, 32, 24});
}

enum Starts { Nowhere, FromAboveOrBelow, FromTheSide, FromWhereItIs };

Starts startAt(Vector3 at, Vector3 horse) {
  const Vector2 fromView = lying(at) - Game1::Camera->Center();
  if (std::abs(fromView.X) >= Aside) return FromTheSide;
  if (fromView.Y <= -Above || fromView.Y >= Below) return FromAboveOrBelow;
  return at.DistanceTo(horse) < Step ? FromWhereItIs : Nowhere;
}

}  // namespace horse_way

HorseWay::HorseWay(Vector3 horse, Vector3 target) {
  using namespace horse_way;
  const bool isSeen = Game1::CamRect.Contains(toInt(horse.X), toInt(horse.Z));
  const auto start = [&](Vector3 at) {
    const Starts merit = startAt(at, horse);
    return way::Start{merit, merit == FromWhereItIs ? horse : at};
  };
  corners = way::find(target, Step, isFree, start, isSeen ? FromWhereItIs : FromTheSide);
}

HorseWay HorseWay::straight(Vector3 horse, Vector3 target) {
  HorseWay way;
  way.corners = {target, horse};
  return way;
}

Vector3 HorseWay::at(float left) const {
  for (std::size_t i = 1; i < corners.size(); ++i) {
    const float leg = corners[i - 1].DistanceTo(corners[i]);
    if (left <= leg) return corners[i - 1].MoveToward(corners[i], left);
    left -= leg;
  }
  return corners.back();
}
