/*
 * Listens for a secret sequence of twenty buttons. Each call of hearCode puts the letters of the
 * pressed buttons at the front of doorCode, cuts it to the length of Code and compares the two.
 */
#include "core/player/Player.h"
#include "core/things/Gates.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/Input.h"
#include "state/Game1.h"

// Whoever knows the right twenty buttons opens all gates and walls of a level.
namespace buttonCode {

constexpr std::string_view Code = "ABCRRLLDDUUCBARLRLDU";  // the last one first

constexpr struct {
  bool (*pressed)();
  char letter;
} buttons[] = {{Input::PressedDown, 'D'},     {Input::PressedUp, 'U'},        {Input::PressedLeft, 'L'},
               {Input::PressedRight, 'R'},    {Input::A_Button_Pressed, 'A'}, {Input::B_Button_Pressed, 'B'},
               {Input::C_Button_Pressed, 'C'}};

}  // namespace buttonCode

void Player::hearCode() {
  using namespace buttonCode;
  for (const auto& button : buttons) {
    if (button.pressed()) doorCode.insert(doorCode.begin(), button.letter);
  }
  // The newest letter stands in front, so this drops the oldest: wrong presses before the right
  // twenty do no harm.
  if (doorCode.size() > Code.size()) doorCode.resize(Code.size());
  if (doorCode != Code) return;
  // Emptied so that the next success takes all twenty again.
  doorCode.clear();
  Game1::playSoundCue(cue::SecretFound);
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (thing->is("DoorGate")) openGate(*thing);
    if (thing->is("RaisingWall")) lowerWall(*thing);
  }
}
