/*
 * Runs her roll on land and in water, in a direction fixed when it starts. startRoll() stores that
 * direction in RollDirection as 1 to 8 and sets Frame, which from then on decides how long she is
 * pushed, when a dash may follow and when the roll ends. roll() carries on the land roll, while
 * swim() calls rollInWater() as long as WaterRolling is set.
 */
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/player/Traces.h"
#include "framework/CueNames.h"
#include "framework/Input.h"
#include "state/Game1.h"

namespace rolling {

constexpr int FrameTime = 71, LastFrame = 6;
constexpr int LastPush = 3;    // after this frame she only slides on
constexpr int LastCancel = 4;  // until then a dash may follow
constexpr int LastWaterPush = 2, LastWaterFrame = 3;

// Eight ways, clockwise from up. Only what is pushed is set: the rest keeps its speed.
constexpr Point ways[] = {{0, -6}, {4, -4}, {6, 0}, {4, 4}, {0, 6}, {-4, 4}, {-6, 0}, {-4, -4}};
constexpr Point waysInWater[] = {{0, -5}, {3, -3}, {5, 0}, {3, 3}, {0, 5}, {-3, 3}, {-5, 0}, {-3, -3}};

void push(Vector3& velocity, Point way) {
  if (way.X != 0) velocity.X = way.X;
  if (way.Y != 0) velocity.Z = way.Y;
}

// Up wins over down and right over left, so opposite keys don't cancel out. With nothing held the
// facing is used: 2 (right) becomes 2 * 2 - 1 = 3, which is ways[2], {6, 0}.
int heldWay(int direction) {
  bool up = Input::PressingUp(), down = !up && Input::PressingDown();
  bool right = Input::PressingRight(), left = !right && Input::PressingLeft();
  if (up) return right ? 2 : left ? 8 : 1;
  if (down) return right ? 4 : left ? 6 : 5;
  if (right) return 3;
  if (left) return 7;
  return 2 * direction - 1;
}

}  // namespace rolling

void Player::startRoll() {
  RollDirection = rolling::heldWay(Direction);
  if (InWater) {
    LockDirection = WaterRolling = true;
    Game1::playSoundCue(cue::SwimStroke);
  } else {
    ClearPlayer();
    Rolling = true;
    newStroke();
    Game1::playSoundCue("slash_12");
    CurrentAnimation = towards(Animations::Flip_Down, Direction);
    turn(Direction);
    traces::puffs(Position, 14, 1);
  }
  Frame = Rolling ? 1 : 0;
  Timer = 0;
}

bool Player::roll(GameTime time) {
  using namespace rolling;
  if (!Rolling) return false;
  rollOn(time);
  // rollOn() may just have ended the roll through ClearPlayer(). This update still counts as
  // rolling, but she is no longer pushed.
  if (!Rolling) return true;
  Position.Y = 0;
  DamageVelocity = {};
  if (Frame <= LastPush) push(Velocity, ways[RollDirection - 1]);
  if (Frame <= LastCancel && CombatMove_Roll && Input::A_Button_Pressed() && hasEnergy()) {
    bounce(4.4f, 0.1f, 1);
    RemoveEnergy(20);
    ClearPlayer();
    killInteractButton = true;
    DashTimer = 1;
    Game1::playSoundCue(cue::RollOff);
  }
  dodust = !dodust;
  if (!dodust) trailDust();
  return true;
}

// Until she is on her feet again.
void Player::rollOn(GameTime time) {
  // Frame goes up only when its time is over, as || stops at the first true. 6 is still shown, and
  // 7 ends the roll.
  if (!frameIsOver(time.ms, rolling::FrameTime - 1) || ++Frame <= rolling::LastFrame) return;
  ClearPlayer();
  Position.Y = 0;
  traces::puffs(Position, 20, 1);
}

void Player::rollInWater(GameTime time) {
  using namespace rolling;
  Position.Y = 0;
  DamageVelocity = {};
  // Frames 0 to 2 push, 3 only glides, and 4 ends it.
  if (Frame <= LastWaterPush) push(Velocity, waysInWater[RollDirection - 1]);
  if (!frameIsOver(time.ms, DiveFrameTime)) return;
  spawn<WaterRipple>(Position + Vector3{0, 0, 8}, 2, 4.f);
  ++Frame;
  if (Frame == 1 || Frame == LastWaterFrame) smallSplash(Position);  // in, and out
  if (Frame <= LastWaterFrame) return;
  WaterRolling = LockDirection = false;
  Frame = 0;
}

// Raised at her heels.
void Player::trailDust() {
  constexpr Point behind[] = {{-12, 12}, {-24, -12}, {-16, 16}, {12, 24}};
  Point range = behind[Direction - 1];
  int x = toInt(Position.X), z = toInt(Position.Z);
  Vector3 at{Game1::Next(x + range.X, x + range.Y), 0, Game1::Next(z - 4, z + 12)};
  Vector3 velocity{Game1::RandomFloat(-100, 100, 100), 0, Game1::RandomFloat(-100, 100, 100)};
  traces::mote(at, velocity, 2);
}
