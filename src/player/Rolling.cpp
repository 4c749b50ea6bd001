/*
 * Starts the player's roll and steps it by game time. In water startRoll only raises a flag; on
 * land it sets picture, sound and way, and roll carries these on until the last frame is over.
 * Both rely on Frame and Timer, which startRoll sets to zero last. While Rolling is set, roll
 * returns true.
 */
#include "effects/Dust.h"
#include "framework/Input.h"
#include "game/Game1.h"
#include "player/Player.h"
#include "ui/GUI.h"

namespace rolling {

constexpr int FrameTime = 71, LastFrame = 6;
constexpr int LastPush = 3;    // after this frame she only slides on
constexpr int LastCancel = 4;  // until then a dash may follow

// Eight ways, clockwise from up. Only what is pushed is set: the rest keeps its speed.
constexpr Point ways[] = {{0, -6}, {4, -4}, {6, 0}, {4, 4}, {0, 6}, {-4, 4}, {-6, 0}, {-4, -4}};

// Gives a place in ways counted from 1, so roll takes one off. Up wins over down, and right over
// left. With nothing held she rolls where she faces: directions 1 to 4 become 1, 3, 5 and 7, so 3
// gives 5, which is {0, 6}.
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
  LockDirection = true;
  if (InWater) {
    WaterRolling = true;
  } else {
    ClearPlayer();
    Rolling = true;
    newStroke();
    Game1::playSoundCue("slash_12");
    RollDirection = rolling::heldWay(Direction);
    CurrentAnimation = towards(Animations::Flip_Down, Direction);
    turn(Direction);
  }
  Frame = Timer = 0;
}

bool Player::roll(GameTime time) {
  using namespace rolling;
  if (!Rolling) return false;
  // Time left over is dropped, so a frame lasts whole updates: at 16 ms each it takes five, 80 ms.
  if ((Timer += time.ms) >= FrameTime) {
    Timer = 0;
    if (++Frame > LastFrame) {
      ClearPlayer();
      Position.Y = 0;
      return true;
    }
  }
  Position.Y = 0;
  DamageVelocity = {};
  if (Frame <= LastPush) {
    Point way = ways[RollDirection - 1];
    if (way.X != 0) Velocity.X = way.X;
    if (way.Y != 0) Velocity.Z = way.Y;
  }
  if (Frame <= LastCancel && CombatMove_Roll && Input::A_Button_Pressed()) {
    if (Energy > 0) {
      bounce(4.4f, 0.1f, 1);
      RemoveEnergy(20);
      // This ends the roll, as after the last frame, so the dash is set up after it.
      ClearPlayer();
      killInteractButton = true;
      DashTimer = 1;
      Game1::playSoundCue("blank092");
    } else {
      Game1::Gui->FlashEnergy();
    }
  }
  dodust = !dodust;
  if (!dodust) trailDust();
  return true;
}

// Raised at her heels.
void Player::trailDust() {
  constexpr Point behind[] = {{-12, 12}, {-24, -12}, {-16, 16}, {12, 24}};
  Point range = behind[Direction - 1];
  int x = toInt(Position.X), z = toInt(Position.Z);
  Vector3 at{Game1::Next(x + range.X, x + range.Y), 0, Game1::Next(z - 4, z + 12)};
  Vector3 velocity{Game1::RandomFloat(-100, 100, 100), 0, Game1::RandomFloat(-100, 100, 100)};
  spawn<P_Dust>(at, velocity, Vector3{2, 0, 2});
}
