#pragma once

#include "framework/InputCodes.h"
#include "framework/Values.h"
#include "platform/Pad.h"

// What the player presses. Presses and releases count in the first update of a frame only, so that a slow
// frame does not see them twice; what is held, and Start, count in each.
struct Input {
  static bool A_Button_Down() { return Pad::isHeld(Pad::A_Button); }
  static bool B_Button_Down() { return Pad::isHeld(Pad::B_Button); }
  static bool C_Button_Down() { return Pad::isHeld(Pad::C_Button); }
  static bool D_Button_Down() { return Pad::isHeld(Pad::D_Button); }
  static bool A_Button_Up() { return !A_Button_Down(); }
  static bool B_Button_Up() { return !B_Button_Down(); }
  static bool C_Button_Up() { return !C_Button_Down(); }
  static bool D_Button_Up() { return !D_Button_Down(); }
  static bool A_Button_Pressed() { return pressed(Pad::A_Button); }
  static bool B_Button_Pressed() { return pressed(Pad::B_Button); }
  static bool C_Button_Pressed() { return pressed(Pad::C_Button); }
  static bool D_Button_Pressed() { return pressed(Pad::D_Button); }
  static bool A_Button_Released() { return released(Pad::A_Button); }
  static bool D_Button_Released() { return released(Pad::D_Button); }
  static bool A_Menu_Pressed() { return A_Button_Pressed(); }
  static bool B_Menu_Pressed() { return B_Button_Pressed(); }

  static bool PressingUp() { return Pad::isHeld(Pad::MoveUp); }
  static bool PressingDown() { return Pad::isHeld(Pad::MoveDown); }
  static bool PressingLeft() { return Pad::isHeld(Pad::MoveLeft); }
  static bool PressingRight() { return Pad::isHeld(Pad::MoveRight); }
  static bool PressedUp() { return pressed(Pad::MoveUp); }
  static bool PressedDown() { return pressed(Pad::MoveDown); }
  static bool PressedLeft() { return pressed(Pad::MoveLeft); }
  static bool PressedRight() { return pressed(Pad::MoveRight); }

  static bool PressingLeftBumper() { return Pad::isHeld(Pad::LeftBumper); }
  static bool PressingRightBumper() { return Pad::isHeld(Pad::RightBumper); }
  static bool PressedLeftBumper() { return pressed(Pad::LeftBumper); }
  static bool PressedRightBumper() { return pressed(Pad::RightBumper); }
  static bool PressedLeftTrigger() { return pressed(Pad::LeftTrigger); }
  static bool PressedRightTrigger() { return pressed(Pad::RightTrigger); }

  static bool MapButton_Pressed() { return pressed(Pad::MapPressed); }
  // One button pauses and leads back.
  static bool PressedStart() { return Pad::wentDown(Pad::StartPressed); }
  static bool P_Button_Pressed() { return PressedStart(); }
  static bool PressedBack() { return PressedStart(); }
  static bool PressedB() { return PressedStart(); }
  static bool PressedX() { return PressedStart(); }

  static bool pressedabutton();  // any of the four, or a direction, is held

  static void ShakeController(float power, int ms) { Pad::shake(power, ms); }

  // Menus and prompts show the buttons of a gamepad.
  static constexpr bool UsingController = true;
  static constexpr bool useEasternLayout = false;

  // Keys and buttons reach the game as the actions above only, and the mouse not at all.
  using Keys = codes::Keys;
  using Buttons = codes::Buttons;
  static bool IsButtonPressed(Buttons button) { return button == Buttons::X && B_Button_Pressed(); }
  static bool KeyPressed(Keys) { return false; }
  static bool IsKeyDown(Keys) { return false; }
  static bool IsKeyUp(Keys) { return true; }
  static Point MousePosition() { return {}; }

  // What the settings keep.
  static constexpr Keys DEFAULT_Up_Key = Keys::Up, DEFAULT_Right_Key = Keys::Right;
  static constexpr Keys DEFAULT_Down_Key = Keys::Down, DEFAULT_Left_Key = Keys::Left;
  static constexpr Keys DEFAULT_A_Key = Keys::Z, DEFAULT_B_Key = Keys::X, DEFAULT_C_Key = Keys::C;
  static constexpr Keys DEFAULT_D_Key = Keys::V, DEFAULT_Pause_Key = Keys::P, DEFAULT_Map_Key = Keys::M;
  static inline Keys Up_Key = DEFAULT_Up_Key, Right_Key = DEFAULT_Right_Key, Down_Key = DEFAULT_Down_Key;
  static inline Keys Left_Key = DEFAULT_Left_Key, A_Key = DEFAULT_A_Key, B_Key = DEFAULT_B_Key;
  static inline Keys C_Key = DEFAULT_C_Key, D_Key = DEFAULT_D_Key, Pause_Key = DEFAULT_Pause_Key;
  static inline Keys Map_Key = DEFAULT_Map_Key;
  static constexpr Buttons DEFAULT_A_Button = Buttons::A, DEFAULT_B_Button = Buttons::B;
  static constexpr Buttons DEFAULT_C_Button = Buttons::X, DEFAULT_D_Button = Buttons::Y;
  static constexpr Buttons A_Button = DEFAULT_A_Button, B_Button = DEFAULT_B_Button;
  static constexpr Buttons C_Button = DEFAULT_C_Button, D_Button = DEFAULT_D_Button;
  static inline bool UsingShake = false, UsingThumbstick = true;

  struct GamePadState {
    bool IsConnected;
  };
  static constexpr GamePadState gps{true};

  // A latch for each bumper, which holds a press for one update.
  struct ButtonInfo {
    bool buttonPressed, pressingButton, pressedThisFrame;
  };
  static inline ButtonInfo bumperStates[2];
  static void BumperPressed(int bumper) { bumperStates[bumper] = {true, true, true}; }
  static void BumperReleased(int bumper) { bumperStates[bumper].pressingButton = false; }
  static void Update();

  // For the host: the events of a frame come first, then its updates, then its end.
  static void hear(const SDL_Event&);
  static void endFrame() { Pad::nextFrame(); }

 private:
  static bool isFirstUpdate();
  static bool pressed(Pad::Button button) { return Pad::wentDown(button) && isFirstUpdate(); }
  static bool released(Pad::Button button) { return Pad::cameUp(button) && isFirstUpdate(); }
};
