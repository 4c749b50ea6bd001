/*
 * Runs the somersault from its first frame to the landing and returns true while it has the update
 * to itself. Ticks drive both the movement and the frames, and the last frames break what lies
 * below before ClearPlayer ends the pose and the landing is heard and seen.
 */
#include "core/player/Player.h"
#include "core/player/Traces.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/ControllerShake.h"
#include "core/world/Level.h"
#include "state/Game1.h"

// A somersault off a ledge. Nothing stops her on the way, and she comes down heavily.
namespace leaping {

constexpr int TickTime = 30;  // a frame lasts two of them
constexpr int ComesDown = 6, LastFrame = 7;

}  // namespace leaping

bool Player::leap(GameTime time) {
  using namespace leaping;
  if (!isFlip(CurrentAnimation)) return false;
  InGrass = 0;
  InGrass_Mire = InGrass_Waste = false;
  Velocity = DamageVelocity = {};
  if (frameIsOver(time.ms, TickTime)) {
    // Flips between 0 and 1, so the frame advances on every second tick while she moves on each.
    // If both start at 0, tick 13 brings frame 7 and the crushing, tick 15 brings frame 8 and the
    // end, and she has moved 14 times.
    FlippingTimer = FlippingTimer == 0;
    if (FlippingTimer == 1) {
      if (Frame++ == 0) bounce(4.5f, 0.2f, 1);
      if (Frame == LastFrame) crush();
      if (Frame > LastFrame) {
        // Read before ClearPlayer, so the traces follow the direction of the leap.
        bool sideways = Direction % 2 == 0;
        ClearPlayer();
        comeDown(sideways);
        return true;
      }
    }
    Position += ahead(FlippingAmount);
  }
  if (Frame >= ComesDown && InWater) {
    traces::dropsAllRound(Position, Direction % 2 == 0, 1, 3);
    Rectangle box = GetRectangle();
    for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
      if (enemy->GetRectangle().Intersects(box)) enemy->Die();
    }
  }
  return true;
}

// Whatever lies where she, or her horse, comes down breaks.
void Player::crush() {
  Rectangle box = GetRectangle();
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    if (enemy->GetRectangle().Intersects(box)) enemy->Die();
  }
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    // Things only lose their health here, whereas enemies die at once.
    if (thing->GetRectangle().Intersects(box)) thing->Health = 0;
  }
}

void Player::comeDown(bool sideways) {
  Game1::playSoundCue("land");
  Game1::ControllerShaker->Shake(0.8f, 1000, 0.03f);
  if (InWater)
    traces::dropsAllRound(Position, sideways, 3, 3);
  else
    traces::dustAllRound(Position, sideways);
}
