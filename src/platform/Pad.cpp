#include "platform/Pad.h"

#include <SDL.h>

#include <algorithm>
#include <cctype>
#include <cstdint>

namespace pad {

// What can hold a button down. It is held as long as one of them does.
enum Source : std::uint8_t { Key = 1, OtherKey = 2, PadButton = 4, Stick = 8, Itself = 16 };

std::uint8_t holders[Pad::Count];
bool down[Pad::Count], up[Pad::Count];
bool onKeys = true;

void set(Pad::Button button, Source source, bool holds) {
  if (holds && source != Itself) onKeys = source == Key || source == OtherKey;
  bool before = holders[button];
  if (holds)
    holders[button] |= source;
  else
    holders[button] &= std::uint8_t(~source);
  bool now = holders[button];
  if (now && !before) down[button] = true;
  if (before && !now) up[button] = true;
}

// Keys by their place on the keyboard, named as on an American one, so that they lie well under the hands in
// every layout. Prompts show a button's first key.
const struct {
  SDL_Scancode key;
  Pad::Button button;
  Source source;
} keys[] = {
    {SDL_SCANCODE_W, Pad::MoveUp, Key},
    {SDL_SCANCODE_UP, Pad::MoveUp, OtherKey},
    {SDL_SCANCODE_S, Pad::MoveDown, Key},
    {SDL_SCANCODE_DOWN, Pad::MoveDown, OtherKey},
    {SDL_SCANCODE_A, Pad::MoveLeft, Key},
    {SDL_SCANCODE_LEFT, Pad::MoveLeft, OtherKey},
    {SDL_SCANCODE_D, Pad::MoveRight, Key},
    {SDL_SCANCODE_RIGHT, Pad::MoveRight, OtherKey},
    {SDL_SCANCODE_Z, Pad::A_Button, Key},
    {SDL_SCANCODE_X, Pad::B_Button, Key},
    {SDL_SCANCODE_RETURN, Pad::A_Button, OtherKey},
    {SDL_SCANCODE_KP_ENTER, Pad::A_Button, OtherKey},
    {SDL_SCANCODE_C, Pad::C_Button, Key},
    {SDL_SCANCODE_V, Pad::D_Button, Key},
    {SDL_SCANCODE_P, Pad::StartPressed, Key},
    {SDL_SCANCODE_ESCAPE, Pad::StartPressed, OtherKey},
    {SDL_SCANCODE_K, Pad::LeftBumper, Key},
    {SDL_SCANCODE_LEFTBRACKET, Pad::LeftBumper, OtherKey},
    {SDL_SCANCODE_L, Pad::RightBumper, Key},
    {SDL_SCANCODE_RIGHTBRACKET, Pad::RightBumper, OtherKey},
    {SDL_SCANCODE_M, Pad::MapPressed, Key},
};

void strike(const SDL_Keysym& key, bool holds) {
  for (const auto& row : keys)
    if (row.key == key.scancode) return set(row.button, row.source, holds);
  // M stands for the map wherever a layout has put it.
  if (key.sym == SDLK_m) set(Pad::MapPressed, OtherKey, holds);
}

// Keyboards for other scripts have the American letters printed on them as well.
std::string printedOn(SDL_Scancode key) {
  const SDL_Keycode code = SDL_GetKeyFromScancode(key);
  if (code > ' ' && code <= '~') return {char(std::toupper(code))};
  if (code >= 0xe0 && code <= 0xfe && code != 0xf7)
    return {'\xc3', char(code - 0x60)};  // à to þ, as capitals
  return SDL_GetScancodeName(key);
}

const struct {
  SDL_GameControllerButton on;
  Pad::Button button;
} buttons[] = {
    {SDL_CONTROLLER_BUTTON_DPAD_UP, Pad::MoveUp},
    {SDL_CONTROLLER_BUTTON_DPAD_DOWN, Pad::MoveDown},
    {SDL_CONTROLLER_BUTTON_DPAD_LEFT, Pad::MoveLeft},
    {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, Pad::MoveRight},
    {SDL_CONTROLLER_BUTTON_A, Pad::A_Button},
    {SDL_CONTROLLER_BUTTON_B, Pad::B_Button},
    {SDL_CONTROLLER_BUTTON_X, Pad::C_Button},
    {SDL_CONTROLLER_BUTTON_Y, Pad::D_Button},
    {SDL_CONTROLLER_BUTTON_START, Pad::StartPressed},
    {SDL_CONTROLLER_BUTTON_BACK, Pad::MapPressed},
    {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, Pad::LeftBumper},
    {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, Pad::RightBumper},
};

const struct {
  SDL_GameControllerAxis axis;
  int way;
  Pad::Button button;
} axes[] = {
    {SDL_CONTROLLER_AXIS_LEFTY, -1, Pad::MoveUp},
    {SDL_CONTROLLER_AXIS_LEFTY, 1, Pad::MoveDown},
    {SDL_CONTROLLER_AXIS_LEFTX, -1, Pad::MoveLeft},
    {SDL_CONTROLLER_AXIS_LEFTX, 1, Pad::MoveRight},
    {SDL_CONTROLLER_AXIS_TRIGGERLEFT, 1, Pad::LeftTrigger},
    {SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 1, Pad::RightTrigger},
};

SDL_JoystickID hands[Pad::Count];  // the gamepad that holds the button down, if one does

// One that lies on the table lets go of nothing that another one holds.
void set(Pad::Button button, Source source, bool holds, SDL_JoystickID gamepad) {
  const bool isHeld = holders[button] & (PadButton | Stick);
  if (isHeld && hands[button] != gamepad) return;
  hands[button] = gamepad;
  set(button, source, holds);
}

void tilt(const SDL_ControllerAxisEvent& stick) {
  for (const auto& row : axes) {
    if (row.axis != stick.axis) continue;
    // Half way counts. It lets go a little later, so that a trembling thumb does not press it again and
    // again.
    bool held = holders[row.button] & Stick;
    set(row.button, Stick, stick.value * row.way >= (held ? 12288 : 16384), stick.which);
  }
}

// A gamepad that goes lets go of everything.
void letGo(SDL_JoystickID gamepad) {
  for (const auto& row : buttons) set(row.button, PadButton, false, gamepad);
  for (const auto& row : axes) set(row.button, Stick, false, gamepad);
}

}  // namespace pad

void Pad::open() {
  // The buttons count by their place, whatever is printed on them.
  SDL_SetHint(SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0");
  SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
}

void Pad::hear(const SDL_Event& event) {
  switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      pad::strike(event.key.keysym, event.type == SDL_KEYDOWN);
      break;
    case SDL_FINGERDOWN:
      pad::onKeys = false;  // the buttons on the screen are called as a gamepad's
      break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
      for (const auto& row : pad::buttons)
        if (row.on == event.cbutton.button)
          pad::set(row.button, pad::PadButton, event.type == SDL_CONTROLLERBUTTONDOWN, event.cbutton.which);
      break;
    case SDL_CONTROLLERAXISMOTION:
      pad::tilt(event.caxis);
      break;
    case SDL_CONTROLLERDEVICEADDED:
      SDL_GameControllerOpen(event.cdevice.which);
      pad::onKeys = false;
      break;
    case SDL_CONTROLLERDEVICEREMOVED:
      SDL_GameControllerClose(SDL_GameControllerFromInstanceID(event.cdevice.which));
      pad::letGo(event.cdevice.which);
      pad::onKeys = true;
      break;
  }
}

void Pad::press(Button button) { pad::set(button, pad::Itself, true); }
void Pad::release(Button button) { pad::set(button, pad::Itself, false); }

bool Pad::isHeld(Button button) { return pad::holders[button]; }
bool Pad::wentDown(Button button) { return pad::down[button]; }
bool Pad::cameUp(Button button) { return pad::up[button]; }

bool Pad::usesKeys() { return pad::onKeys; }

std::string Pad::keyOf(Button button) {
  for (const auto& row : pad::keys)
    if (row.button == button) return pad::printedOn(row.key);
  return "";
}

void Pad::nextFrame() {
  for (bool& edge : pad::down) edge = false;
  for (bool& edge : pad::up) edge = false;
}

void Pad::shake(float strength, int ms) {
  auto power = Uint16(std::clamp(strength, 0.f, 1.f) * 0xffff);
  for (int i = 0; i < SDL_NumJoysticks(); ++i)
    if (SDL_GameController* held = SDL_GameControllerFromInstanceID(SDL_JoystickGetDeviceInstanceID(i)))
      SDL_GameControllerRumble(held, power, power, Uint32(std::max(0, ms)));
}
