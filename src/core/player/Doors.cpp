/*
 * Moves her through a door while the controls of the way are in EnteringDoorAmount, the updates
 * still to go, and the fade. walkThroughDoor chooses by the type of door: wait, drop in, or walk
 * on, with stairs as a special walk. The way ends when both the count and the fade have run out,
 * except that a drop ends on landing.
 */
#include "core/player/Player.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "state/Game1.h"

// She goes in or out by herself while the screen fades.
namespace doors {

constexpr int FrameTime = 80;
constexpr int StandsStill = 6, SlowsDown = 20;  // updates before the end of a way out
constexpr float FallSpeed = 28;

}  // namespace doors

bool Player::walkThroughDoor(GameTime time) {
  using namespace doors;
  if (!EnteringDoor) return false;
  switch (Game1::FadeNewDoorType) {
    case doorType::Standing:
    case doorType::Pad:
      if (EnteringDoorAmount > 0) --EnteringDoorAmount;
      break;
    case doorType::Pit:
      if (Game1::FadeAlpha < 100) dropIn();
      break;
    default:
      walkOn(time, Game1::FadeNewDoorType == doorType::Stairs);
  }
  if (EnteringDoorAmount < 1 && Game1::FadeAlpha < 1) EnteringDoor = false;
  return true;
}

void Player::dropIn() {
  if (EnteringDoorAmount > 0) --EnteringDoorAmount;
  // From a height of 100 she passes 72, 44 and 16 and lands on the fourth update, where -12 is set
  // to 0.
  if (Position.Y > 0) Position.Y -= doors::FallSpeed;
  if (Position.Y > 0) return;
  Position.Y = 0;
  EnteringDoor = false;
  Game1::playSoundCue("land");
  Game1::Camera->Shake(8, 0.95f);
  Game1::makeLandDust(Position, facing::Up);
}

void Player::walkOn(GameTime time, bool stairs) {
  using namespace doors;
  // The way is done but the fade is not, so she waits here.
  if (EnteringDoorAmount < 1) {
    CurrentAnimation = Animations::Idle;
    return;
  }
  bool out = Game1::FadeOut;
  // If the load broke, ClearPlayer has run, and she needs her running animation back.
  if (PickedUpObject && losesLoad()) CurrentAnimation = towards(Animations::Run_Down, Direction);
  Timer += time.ms;
  if (PickedUpObject) {
    stepUnderLoad();
  } else if (Timer > FrameTime) {
    Timer = 0;
    Frame = (Frame + 1) % 8;
    if (Frame == 2 || Frame == 6) Game1::playSoundCue("footstep");
  }
  stepThroughDoor(stairs);
  if (!stairs) return;
  // Stairs lead to the side.
  float aside = EnteringDoorDirection % 2 ? 0.5f : -0.5f;
  // The count was already lowered above, so 39 to 0 make forty half steps, 20 to the side.
  if (out && EnteringDoorAmount < 40) {
    CurrentAnimation = Animations::Stairs_Up;
    Position.X += aside;
  } else if (!out && EnteringDoorAmount > 32) {
    CurrentAnimation = Animations::Stairs_Down;
    Position.X -= aside;
  } else if (!out && CurrentAnimation == Animations::Stairs_Down) {
    CurrentAnimation = Animations::Run_Down;
  }
  bool climbs = CurrentAnimation == Animations::Stairs_Up || CurrentAnimation == Animations::Stairs_Down;
  // The walk counts to 8, but on stairs only frames 0 to 3 are used.
  if (climbs && Frame > 3) Frame = 0;
}

void Player::stepThroughDoor(bool stairs) {
  using namespace doors;
  bool out = Game1::FadeOut;
  // Eases her down to DoorZ, one per update, even while she otherwise stands still; 0 turns it
  // off.
  if (DoorZ != 0 && Position.Z < DoorZ) Position.Z += 1;
  --EnteringDoorAmount;
  if (out && EnteringDoorAmount <= StandsStill) return;
  float speed = 1;
  if (!stairs) {
    Direction = EnteringDoorDirection;
    // On the way out, 19 down to 7 are half steps, and from 6 on she stands.
    if (out && EnteringDoorAmount < SlowsDown) speed = 0.5f;
    if (!out && Game1::CurrentLevel->Name.find("bossRoom") != std::string::npos) speed = 2;
  }
  Position += ahead(speed);
}
