/*
 * Passes events on to the pad and the touch controls, and answers what depends on the current
 * update.
 */
#include "framework/Input.h"

#include "framework/Host.h"
#include "framework/TouchController.h"

bool Input::isFirstUpdate() { return GameHost::currentGameLoopItr == 0; }

bool Input::pressedabutton() {
  // Relies on the directions and the four buttons being neighbours in Pad::Button.
  for (int button = Pad::MoveUp; button <= Pad::D_Button; ++button)
    if (Pad::isHeld(Pad::Button(button))) return true;
  return false;
}

void Input::Update() {
  // The first update after a press clears pressedThisFrame, the second buttonPressed.
  for (ButtonInfo& bumper : bumperStates)
    (bumper.pressedThisFrame ? bumper.pressedThisFrame : bumper.buttonPressed) = false;
}

void Input::hear(const SDL_Event& event) {
  Pad::hear(event);
  TouchController::hear(event);
}
