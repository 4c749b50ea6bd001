/*
 * Moves her on a ladder by setting Velocity from the held directions, each axis by itself, and
 * runs the climbing frames only while one of them is held. It returns false, with nothing changed,
 * unless the climbing animation is on.
 */
#include <algorithm>

#include "core/player/Player.h"
#include "framework/Input.h"
#include "state/Game1.h"

namespace climbing {

constexpr float Acceleration = 0.25f, Fastest = 1.5f;
constexpr int FrameTime = 100;

}  // namespace climbing

// On a ladder she stops as soon as no direction is held.
bool Player::climb(GameTime time) {
  using namespace climbing;
  if (CurrentAnimation != Animations::Climbing) return false;
  bool steered = !RemovePlayerControls && DamageTimer < 300;
  bool turns = HoldDownSwordTimer < 100 && !LockDirection;
  auto pull = [&](float& speed, bool back, bool on, int backwards, int forwards) {
    if (!steered || (!back && !on)) {
      speed = 0;
      return false;
    }
    // From rest it takes six updates to get from 0 to 1.5. If both opposite directions are held,
    // back wins.
    speed = std::clamp(speed + (back ? -Acceleration : Acceleration), -Fastest, Fastest);
    if (turns) turn(back ? backwards : forwards);
    return true;
  };
  bool along = pull(Velocity.Z, Input::PressingUp(), Input::PressingDown(), facing::Up, facing::Down);
  // Comes second, so on a diagonal she ends up facing sideways.
  bool across = pull(Velocity.X, Input::PressingLeft(), Input::PressingRight(), facing::Left, facing::Right);
  if ((along || across) && frameIsOver(time.ms, FrameTime)) {
    if (Frame == 1) Game1::playSoundCue("foot_grass");
    Frame = (Frame + 1) % 6;
  }
  return true;
}
