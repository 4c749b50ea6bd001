#include <algorithm>
#include <cmath>
#include <vector>

#include "core/player/Player.h"
#include "core/player/Traces.h"
#include "core/things/Find.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "core/world/Way.h"
#include "framework/Input.h"
#include "state/Game1.h"
#include "state/Motion.h"

namespace walking {

constexpr float Acceleration = 0.5f, AccelerationOnIce = 0.05f;
constexpr float MostAcross = 4.5f, MostAlong = 3.75f;
constexpr float SlowAcross = 3.6f, SlowAlong = 3;
constexpr float LedAnUpdate = 3;  // where somebody makes her walk

// The corners, the next one last: round what is in her way, but not round a whole lake.
std::vector<Vector3> wayTo(Vector3 target, Vector3 her) {
  constexpr int Edge = 64;   // beyond which she would leave the land
  constexpr int Touch = 32;  // so near to both ends something may stand
  constexpr float MostRound = 3;
  target.Y = her.Y = 0;
  const Level& level = *Game1::CurrentLevel;
  const Rectangle land{Edge, Edge, 64 * level.Width - 2 * Edge, 64 * level.Height - 2 * Edge};
  const auto isFree = [&](Vector3 at) {
    if (at.DistanceTo(her) < Touch || at.DistanceTo(target) < Touch) return true;
    return land.Contains(toInt(at.X), toInt(at.Z)) && Game1::player->hasFootingAt(at);
  };
  if (way::isFree(her, target, isFree)) return {target};
  const auto startAt = [&](Vector3 at) { return way::Start{at.DistanceTo(her) < Touch, her}; };
  std::vector<Vector3> corners = way::find(target, way::Near, isFree, startAt, 1);
  if (way::length(corners) > MostRound * her.DistanceTo(target)) return {target};
  if (corners.size() > 1) corners.pop_back();  // where she stands
  return corners;
}

}  // namespace walking

void Player::turn(int direction) {
  Direction = direction;
  Se = direction == facing::Left ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
}

bool Player::steersTo(int direction) {
  switch (direction) {
    case facing::Up:
      return Input::PressingUp();
    case facing::Right:
      return Input::PressingRight();
    case facing::Down:
      return Input::PressingDown();
    default:
      return Input::PressingLeft();
  }
}

bool Player::steers() {
  return Input::PressingUp() || Input::PressingDown() || Input::PressingLeft() || Input::PressingRight();
}

// A torch and a shield are up only as long as their button is held. A bow stays drawn until it is let go, or
// put away.
void Player::lowerHeldItems() {
  if (TorchOut > 0 && !holdsButtonOf("E_Torch")) TorchOut = 0;
  if (isShield(CurrentAnimation) && !holdsButtonOf("E_Shield")) ClearPlayer();
  const auto isHeld = [](const auto& item) { return item->is("E_Bow") && item->HoldDownTimer >= 0; };
  if (isDrawnBow(CurrentAnimation) && std::ranges::none_of(Ability, isHeld)) ClearPlayer();
}

void Player::steer() {
  using namespace walking;
  using enum Animations;
  bool steered = !RemovePlayerControls && DamageTimer < 300;
  float push = SlipperyFloor ? AccelerationOnIce : Acceleration;
  Animations now = CurrentAnimation;
  bool alongX = now == Pull_Side || now == Push_Side;  // a block moves along one axis at a time
  bool alongZ = now == Pull_Up || now == Push_Up || now == Pull_Down || now == Push_Down;

  if (steered && !alongX && Input::PressingUp()) {
    skid(facing::Up);
    Velocity.Z -= push;
    faceSteps(facing::Up);
  } else if (steered && !alongX && Input::PressingDown()) {
    Velocity.Z += push;
    faceSteps(facing::Down);
  } else if (DraggingObject) {
    Velocity.Z = 0;
  } else {
    coast(Velocity.Z);
  }

  if (steered && !alongZ && Input::PressingLeft()) {
    skid(facing::Left);
    Velocity.X -= push;
    faceSteps(facing::Left);
  } else if (steered && !alongZ && Input::PressingRight()) {
    skid(facing::Right);
    Velocity.X += push;
    faceSteps(facing::Right);
  } else if (DraggingObject) {
    Velocity.X = 0;
  } else {
    coast(Velocity.X);
  }
  stepAshore();
  if (LockPosition) Velocity = {};
}

// Without a direction held she stops almost at once, and on ice hardly at all.
void Player::coast(float& speed) const {
  if (SlipperyFloor)
    damp(speed, 0.01f, 0.1f);
  else
    damp(speed, 0.5f, 0.5f);
}

// Neither she nor her horse stands with a foot over deep water, nor beside a slab that carries her: a little
// step takes her back to the bank, the planks or the slab. Where something is in the way she stays, or slips
// into the water if she is more over it than not.
void Player::stepAshore() {
  constexpr Point Ways[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};
  constexpr int Speed = 2, Furthest = 28;
  const Level& level = *Game1::CurrentLevel;
  const bool rides = level.slabAt(Position, 4);
  const auto isWet = [&](Vector3 at) {
    if (rides && ground::isPit(level.codeAt(at))) return !level.slabAt(at);
    return level.codeAt(at) == ground::DeepWater && !level.isBank(at);
  };
  const float aside = RidingHorse ? 44 : rides ? 24 : 12;
  const auto wetFeet = [&](Vector3 at) {
    const float toes = rides || level.isJetty(at) ? 20 : 8;  // a bank has a face below its edge
    int feet = 0;
    for (const float x : {-aside, aside})
      for (const float z : {-8.f, toes}) feet += isWet(at + Vector3{x, 0, z});
    return feet;
  };
  if (InWater || OnKerb || Position.Y > 0 || DraggingObject || steers() || wetFeet(Position) == 0) return;
  const auto findsPlace = [&](int feet) {
    for (int far = Speed; far <= Furthest; far += Speed)
      for (const Point way : Ways) {
        const Vector3 place = Position + Vector3{way.X, 0, way.Y} * far;
        if (wetFeet(place) != feet || !(rides || PositionClear(boxAt(place)))) continue;
        Velocity.X = way.X * Speed;
        Velocity.Z = way.Y * Speed;
        return true;
      }
    return false;
  };
  constexpr int Ashore = 0, Afloat = 4;
  if (!findsPlace(Ashore) && HasFlippers && !rides && isWet(Position)) findsPlace(Afloat);
}

// Dust flies up when she, or her horse, turns round in full run.
void Player::skid(int way) {
  if (way == facing::Up && Velocity.Z > 0) {
    for (int i = 0; i < 3; ++i) traces::dust(Position, {-10, 10}, {-100, 100}, true);
  }
  if (way == facing::Left && Velocity.X > 0) traces::dust(Position, {20, 40}, {50, 100}, false);
  if (way == facing::Right && Velocity.X < 0) traces::dust(Position, {-40, -20}, {-100, -50}, false);
}

// She faces the way she steps, unless her sword is out or what she does holds her.
void Player::faceSteps(int way) {
  if (HoldDownSwordTimer < 100 && !LockDirection) {
    if (PickedUpObject)
      CurrentAnimation = towards(Animations::PickUp_Down, way);
    else if (CurrentAnimation != Animations::RoundHouse)
      CurrentAnimation = towards(Animations::Run_Down, way);
    turn(way);
  }
  bool sameAxis = way % 2 == Direction % 2;
  if (DraggingObject && sameAxis) dragPose(way);
}

void Player::turnTowards(Vector2 way) {
  if (std::abs(way.X) > std::abs(way.Y))
    turn(way.X > 0 ? facing::Right : facing::Left);
  else
    turn(way.Y > 0 ? facing::Down : facing::Up);
}

// Scenes and doors make her walk to a place: round what is in her way, or through it if there is no other.
void Player::walkToTarget() {
  if (!MoveToTarget) return;
  if (cornersAhead.empty()) cornersAhead = walking::wayTo(TargetPosition, Position);
  const Vector2 way = lying(cornersAhead.back() - Position);
  Vector2 step = Game1::AngleToVector(Game1::VectorToAngle(way)) * walking::LedAnUpdate;
  Velocity = {step.X, 0, step.Y};
  turnTowards(step);
  CurrentAnimation = towards(Animations::Run_Down, Direction);
  if (way.Length() >= 3) return;
  cornersAhead.pop_back();
  if (!cornersAhead.empty()) return;
  MoveToTarget = false;
  Velocity = {};
  if (completion) {
    fire(completion);
  } else if (MoveToTargetDirection != 0) {
    ClearPlayer();
    turn(MoveToTargetDirection);
    MoveToTargetDirection = 0;
  }
}

void Player::limitSpeed() {
  damp(DamageVelocity.Z, 0.25f, 0.5f);
  damp(DamageVelocity.X, 0.25f, 0.5f);
  float across = walking::MostAcross, along = walking::MostAlong;
  if (SlowPlayer || tempSlow || InWater || InWater_Blue || InGrass > 0.9f || InGrass_Mire || InGrass_Snow ||
      InGrass_Waste) {
    across = walking::SlowAcross;
    along = walking::SlowAlong;
  } else if (OnStairs) {
    along = 2.25f;
  } else if (OnSideStairs) {
    across = 3;
  }
  bool diagonal =
      (Input::PressingLeft() || Input::PressingRight()) && (Input::PressingUp() || Input::PressingDown());
  float factor = diagonal ? 0.75f : 1;
  if (DraggingObject)
    across = along = 0.1f, factor = 1;
  else if (doLaserTimer > 0)
    factor *= 0.4f;
  if (SpeedsterTimer > 0) factor *= 2;
  if (DEBUG_SPEEDSTER) factor *= 2.5f;
  across *= factor;
  along *= factor;
  Velocity.X = std::clamp(Velocity.X, -across, across);
  Velocity.Z = std::clamp(Velocity.Z, -along, along);
  if (CurrentAnimation == Animations::RoundHouse) Velocity = {};
}

// She has slipped, and hops to her feet again after a while.
bool Player::sitOnTheGround(GameTime time) {
  if (ButtFallTimer < 1) return false;
  if ((ButtFallTimer -= time.ms) < 1) {
    ClearPlayer();
    Velocity.Y = 6;
  }
  VelocityToZero(0.4f);
  DamageVelocityToZero(0.4f);
  return true;
}

// A scene, a door or a guide asks her to come; she gets off her horse first.
void Player::MoveToPosition(Vector3 target, int endDirection) {
  TargetPosition = target;
  if (RidingHorse || HorseJumpState != 0) leaveHorse();
  if (CurrentAnimation == Animations::Fishing) ClearPlayer();
  lowerArms();
  MoveToTarget = true;
  cornersAhead.clear();
  MoveToTargetDirection = endDirection;
}
