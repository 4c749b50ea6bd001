#include <algorithm>

#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/player/Traces.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/Input.h"
#include "state/Game1.h"
#include "state/Motion.h"

// With her floaties on she swims where others drown.
namespace swimming {

constexpr float Stroke = 0.4f, Drag = 0.15f;
constexpr float Fastest = 2, FastestRoll = 6;
constexpr int StrokeTime = 240, RestTime = 360;
constexpr int SwellTime = 400, SpinTime = 60;
constexpr float TossHeight = 150;

// Where the sea is no way, it throws her on the level's shore, or back to where she stood if that is far.
constexpr float Far = 6 * 64;
constexpr struct {
  std::string_view level;
  int fromZ, toZ;  // only if she swims between these
  Vector3 shore;
} shores[] = {
    {"overworld-15x19.tmx", 0, 9999, {1184, 0, 1120}},   {"overworld-16x19.tmx", 0, 9999, {1952, 0, 864}},
    {"overworld-17x19.tmx", 0, 9999, {1472, 0, 640}},    {"overworld-18x19.tmx", 0, 9999, {256, 0, 1344}},
    {"overworld-18x20.tmx", 0, 9999, {800, 0, 288}},     {"overworld-18x21.tmx", 0, 9999, {864, 0, 1376}},
    {"overworld-20x21.tmx", 0, 9999, {1312, 0, 864}},    {"overworld-22x17.tmx", 0, 9999, {928, 0, 1056}},
    {"overworld-22x18.tmx", 0, 1280, {1312, 0, 1312}},   {"overworld-22x18.tmx", 1280, 9999, {1184, 0, 2336}},
    {"overworld-22x19.tmx", 0, 1280, {928, 0, 736}},     {"overworld-25x17.tmx", 0, 9999, {1184, 0, 1888}},
    {"overworld-25x18.tmx", 2113, 9999, {352, 0, 2272}}, {"jungles-24x19.tmx", 1793, 9999, {1184, 0, 1760}},
    {"jungles-23x20.tmx", 0, 9999, {1568, 0, 1952}},     {"jungles-23x21.tmx", 0, 9999, {1568, 0, 992}},
    {"jungles-24x21.tmx", 0, 9999, {352, 0, 1696}},      {"jungles-25x21.tmx", 0, 9999, {800, 0, 1376}},
    {"overworld-21x17.tmx", 0, 1344, {1504, 0, 1120}}};

// The further the way ashore the longer, but not by as much.
int flightTime(const Player& raze) { return 450 + toInt(0.6f * raze.washedFrom.DistanceTo(raze.Position)); }

// Deep all round, as far as her splashing reaches.
bool isOpen(Vector3 at, float room) {
  for (const int x : {-40, 0, 40})
    for (const int z : {-60, -10, 40})
      if (Game1::CurrentLevel->codeAt(at + Vector3{x, 0, z} * room) != ground::DeepWater) return false;
  return true;
}

// She is wider than her box, most of all when she spreads her arms: beside a basin's kerb she is seen clear
// of it. Where the stone begins she moves aside little by little.
Vector3 offKerb(const Player& raze) {
  const int reach = raze.Direction % 2 ? 52 : 36;
  const auto isKerb = [&](int x, int z) {
    return Game1::CurrentLevel->isKerb(raze.Position + Vector3{x, 0, z});
  };
  const auto overlap = [&](int side) {
    int clear = 0;
    while (clear < reach && !(isKerb(side * clear, 0) && isKerb(side * clear, clear - reach))) ++clear;
    return reach - clear;
  };
  return raze.Position + Vector3{overlap(-1) - overlap(1), 0, 0};
}

}  // namespace swimming

bool Player::swim(GameTime time) {
  using namespace swimming;
  if (!isSwim(CurrentAnimation)) return false;
  bool rolls = WaterRolling && !EnteringDoor, moving = false;
  if (EnteringDoor) {
    moving = EnteringDoorAmount > 0;
    if (moving) {
      --EnteringDoorAmount;
      Position += ahead(1);
    }
    if (EnteringDoorAmount < 1 && Game1::FadeAlpha < 1) EnteringDoor = false;
  } else if (rolls) {
    rollInWater(time);
  } else {
    moving = paddle();
  }
  if (!rolls && frameIsOver(time.ms, moving ? StrokeTime : RestTime)) {
    Frame = Frame < 3 ? Frame + 1 : 0;
    if (moving && Frame == 0) Game1::playSoundCue(cue::SwimStroke);
    if (Frame % 2 == 0) spawn<WaterRipple>(Position, moving ? 100 : 180);
  }

  damp(Velocity.X, Drag, Drag);
  damp(Velocity.Z, Drag, Drag);
  float most = rolls ? FastestRoll : Fastest;
  Velocity.X = std::clamp(Velocity.X, -most, most);
  Velocity.Z = std::clamp(Velocity.Z, -most, most);
  if (Velocity.X != 0 && Velocity.Z != 0) Velocity *= 0.9f;
  damp(DamageVelocity.Z, 0.25f, 0.5f);
  damp(DamageVelocity.X, 0.25f, 0.5f);
  if (!WaterRolling && (Input::D_Button_Pressed() || Input::PressedRightTrigger())) startRoll();
  return true;
}

// True if she swims somewhere.
bool Player::paddle() {
  if (RemovePlayerControls || DamageTimer >= 300) return false;
  auto pull = [&](float& speed, bool back, bool on, int backwards, int forwards) {
    if (!back && !on) return false;
    speed += back ? -swimming::Stroke : swimming::Stroke;
    if (HoldDownSwordTimer < 100 && !LockDirection) {
      turn(back ? backwards : forwards);
      CurrentAnimation = towards(Animations::Swim_Down, Direction);
    }
    return true;
  };
  bool along = pull(Velocity.Z, Input::PressingUp(), Input::PressingDown(), facing::Up, facing::Down);
  bool across = pull(Velocity.X, Input::PressingLeft(), Input::PressingRight(), facing::Left, facing::Right);
  return along || across;
}

// Into the water, and out of it again.
void Player::changeElement() {
  using enum Animations;
  bool swims = isSwim(CurrentAnimation);
  if (Grappling != 0 || WashedTimer > 0) return;
  if (!InWater) {
    if (!swims || EnteringDoor || Game1::FadeAlpha >= 1) return;
    ClearPlayer();
    traces::splash(Position, Velocity);
    Game1::playSoundCue(cue::BigSplash);
    return;
  }
  if (swims) {
    if (!EnteringDoor) comeAshore();
    return;
  }
  // A find, a shock and a leap run their course first.
  if (CurrentAnimation == GetItem || CurrentAnimation == Electrocute ||
      (isFlip(CurrentAnimation) && !this->Rolling))
    return;
  stopHaunting();
  Vector3 speed = Velocity;
  int frame = Frame;
  ClearPlayer();
  Velocity = speed;
  Frame = frame > 3 ? 0 : frame;
  CurrentAnimation = towards(Swim_Down, Direction);
  if (EnteringDoor || Game1::FadeAlpha >= 1) return;
  Game1::playSoundCue(cue::Plip);
  traces::splash(Position, Velocity);
  spawn<WaterRipple>(Position, 2, 5.f);
}

void Player::comeAshore() {
  const Vector3* shore = shoreOf(Game1::LevelName, toInt(Position.Z));
  if (!shore || Game1::CurrentLevel->codeAt(*shore) != ground::Floor) return;
  ClearPlayer();
  CurrentAnimation = Animations::Drowning;
  washedFrom = Position;
  const bool isFar = shore->DistanceTo(washedFrom) > swimming::Far;
  const bool hasStood = Game1::CurrentLevel->codeAt(LastSafePosition) == ground::Floor;
  Position = isFar && hasStood ? LastSafePosition : *shore;
  WashedTimer = swimming::SwellTime + swimming::flightTime(*this);
}

// The water swells under her and tosses her back on land.
bool Player::flyAshore(GameTime time) {
  using namespace swimming;
  if (WashedTimer < 1) return false;
  const int flight = flightTime(*this);
  const bool swelled = WashedTimer <= flight;
  WashedTimer -= time.ms;
  if (WashedTimer > flight) {
    washedFrom = offBank(washedFrom);
    throwDrop(washedFrom);
    if (frameIsOver(time.ms, 100)) {
      spawn<WaterRipple>(washedFrom, 2, 4.f + Frame);
      Frame = (Frame + 1) % 3;
    }
  } else if (!swelled) {
    Game1::playSoundCue(cue::BigSplash);
    bigSplash(washedFrom, {32, 16});
    spawn<WaterRipple>(washedFrom, 0, 6.f);
    turn(Position.X < washedFrom.X ? facing::Left : facing::Right);
    CurrentAnimation = Animations::Flip_Side;
    Frame = 1;
  } else if (WashedTimer > 0) {
    // She spins as she rises, and comes down arms first.
    constexpr int Spins = 4, Falls = 6;
    if (frameIsOver(time.ms, SpinTime)) Frame = WashedTimer < flight * 2 / 5 ? Falls : Frame % Spins + 1;
    throwDrop(seenAt());
  } else {
    ClearPlayer();
    turn(facing::Down);
    Game1::playSoundCue("land");
    traces::splash(Position, {});
    ButtFallTimer = 500;
  }
  const Vector3 seen = seenAt();
  Game1::Camera->OverridePosition({seen.X, seen.Z}, 0.1f);
  return true;
}

Vector3 Player::seenAt() const {
  if (WashedTimer < 1) return InWater ? swimming::offKerb(*this) : Position;
  const float left = std::min(float(WashedTimer) / swimming::flightTime(*this), 1.f);
  Vector3 at = Position.Lerp(washedFrom, left);
  at.Y = 4 * swimming::TossHeight * left * (1 - left);
  return at;
}

// The painted bank reaches over the edge of the water, and cuts its corners off. So she drifts to the nearest
// place with room around it, or half as much where the water is narrow.
Vector3 Player::offBank(Vector3 at) {
  constexpr int Furthest = 100, Step = 10;
  static const std::vector<Vector3> nearestFirst = [] {
    std::vector<Vector3> ways;
    for (int x = -Furthest; x <= Furthest; x += Step)
      for (int z = -Furthest; z <= Furthest; z += Step)
        if (const Vector3 way(x, 0, z); way.Length() < Furthest) ways.push_back(way);
    std::ranges::stable_sort(ways, {}, &Vector3::Length);
    return ways;
  }();
  for (const float room : {1.f, 0.5f})
    for (const Vector3& way : nearestFirst)
      if (swimming::isOpen(at + way, room)) return at + way.LimitLength(Step);
  return at;
}

const Vector3* Player::shoreOf(std::string_view level, int z) {
  for (const auto& row : swimming::shores)
    if (row.level == level && z >= row.fromZ && z < row.toZ) return &row.shore;
  return nullptr;
}
