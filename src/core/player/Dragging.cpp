#include <algorithm>

#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/things/DragableGeneric.h"
#include "core/world/ControllerShake.h"
#include "framework/CueNames.h"
#include "framework/Input.h"
#include "state/Game1.h"

// A heavy block that she has hold of. Both move in every second update, the block first.
namespace dragging {

constexpr int FrameTime = 120;

void scrape(const LevelObject& block) {
  int x = toInt(block.Position.X), edge = toInt(block.Position.Z + 2 * block.Size.Z);
  int reach = toInt(2 * block.Size.X), size = Game1::Next(1, 3);
  Vector3 at{Game1::Next(x - reach, x + reach), 0, Game1::Next(edge - 4, edge + 4)};
  Vector3 velocity{Game1::RandomFloat(-100, 100, 100), 0, Game1::RandomFloat(0, 100, 100)};
  spawn<P_Dust>(at, velocity, Vector3{size, 0, size});
}

}  // namespace dragging

// She pushes it the way that she faces, and pulls it the other way.
void Player::dragPose(int way) {
  using enum Animations;
  bool pushes = way == Direction;
  if (way == facing::Up)
    CurrentAnimation = pushes ? Push_Up : Pull_Up;
  else if (way == facing::Down)
    CurrentAnimation = pushes ? Push_Down : Pull_Down;
  else
    CurrentAnimation = pushes ? Push_Side : Pull_Side;
}

// What there is to hold is in front: from the side she steps level with it, if there is room.
bool Player::stepsLevel() {
  constexpr int Step = 3;
  constexpr float InFront = 12;
  if (Direction == facing::Up || Direction == facing::Down) return false;
  if (Position.Z + Step > DraggedObject->Position.Z + InFront) return false;
  Rectangle next = GetRectangle();
  next.Y += Step;
  if (!hasRoom(next)) return false;
  Position.Z += Step;
  return true;
}

bool Player::drag(GameTime time) {
  if (!DraggingObject) return false;
  auto& block = static_cast<DragableGeneric&>(*DraggedObject);
  DraggingTimer = DraggingTimer == 0 ? 1 : 0;
  if (!block.Draggable) Velocity = {};
  bool moving = Velocity.X != 0 || Velocity.Z != 0;
  constexpr int Handle = 99;  // nothing that could scrape
  if (moving && block.Row != Handle) dragging::scrape(block);
  if (Input::A_Button_Up()) {
    Game1::playSoundCue("foot_snow");
    letGoOfBlock();
    return true;
  }
  const bool steps = block.Row != Handle && stepsLevel();
  if (!moving && !steps) {
    Frame = Timer = 0;
  } else if (frameIsOver(time.ms, dragging::FrameTime)) {
    if (Frame == 0 && moving) Game1::playSoundCue(cue::BlockDragged);
    Frame = (Frame + 1) % 4;
    if (moving) Game1::ControllerShaker->Shake(0.7f, 900, 0.03f);
  }
  if (DraggingTimer == 1) Velocity = {};
  return true;
}

void Player::letGoOfBlock() {
  DraggingObject = false;
  static_cast<DragableGeneric*>(DraggedObject)->Dragging = false;
  DraggedObject = nullptr;
  ClearPlayer();
}
