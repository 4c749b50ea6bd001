#include "core/player/Player.h"
#include "state/Game1.h"

// She leans against a block that slides away from her. The block says when, and moves her.
namespace pushing {

constexpr int FrameTime = 80;

}  // namespace pushing

bool Player::lean(GameTime time) {
  using enum Animations;
  if (!PushingBlock) return false;
  Animations now = CurrentAnimation;
  if (now != Push_Up && now != Push_Side && now != Push_Down) {
    Velocity = {};
    if (Frame > 3) Frame = 0;
    dragPose(Direction);
    turn(Direction);
  }
  if (frameIsOver(time.ms, pushing::FrameTime)) Frame = (Frame + 1) % 4;
  return true;
}

// A spell holds her still.
bool Player::castSpell(GameTime time) {
  if (!PerformingSpell) return false;
  Velocity = DamageVelocity = {};
  if (frameIsOver(time.ms, SpellTimer)) {
    ClearPlayer();
    PerformingSpell = RemovePlayerControls = false;
  }
  return true;
}
