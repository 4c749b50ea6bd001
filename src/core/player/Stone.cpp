#include "core/effects/Gibs.h"
#include "core/player/Player.h"
#include "framework/CueNames.h"
#include "framework/Input.h"
#include "state/Game1.h"

void Player::crumbles(int pieces) const {
  for (int i = 0; i < pieces; ++i) {
    const Vector3 place{Game1::RandomFloat(-28, 28, 1), Game1::RandomFloat(8, 80, 1), 0};
    scatter(Position + place, 1, 253, 256, 2, 6, 2, 6, 2);
  }
}

// Turned to stone she falls off her horse, and can only shake herself free.
bool Player::beStone(GameTime time) {
  constexpr int Shaken = 200;
  if (stoneTimer <= 0) return false;
  if (followHook() || leap(time)) return true;  // else she would hang over a pit
  if (RidingHorse) {
    if (EnteringDoor || horseFlipTimer > 0) return false;
    jumpOff();
  }
  if (Input::A_Button_Pressed()) {
    stoneTimer -= Shaken;
    bounce(4.2f, 0.1f, 1);
    Game1::playSoundCue(cue::StoneKnocks, Position);
    crumbles(3);
  }
  if ((stoneTimer -= time.ms) <= 0) DeStoneMe();
  return true;
}
