#pragma once

#include <string>

union SDL_Event;

// The fourteen things that can be pressed, whatever with: keyboard, gamepad, touch screen.
struct Pad {
  enum Button {
    MoveUp,
    MoveDown,
    MoveLeft,
    MoveRight,
    A_Button,
    B_Button,
    C_Button,
    D_Button,
    StartPressed,
    MapPressed,
    LeftBumper,
    RightBumper,
    LeftTrigger,
    RightTrigger,
    Count
  };

  static void open();                  // takes in gamepads from now on; they may come and go
  static void hear(const SDL_Event&);  // what was pressed and released

  // For whatever presses buttons by itself: tests, the touch screen.
  static void press(Button);
  static void release(Button);

  static bool isHeld(Button);
  // Both can be true in one frame.
  static bool wentDown(Button);
  static bool cameUp(Button);
  static bool usesKeys();            // rather than a gamepad or fingers: whichever was touched last
  static std::string keyOf(Button);  // what is printed on its key, in the layout that the keyboard has now
  static void nextFrame();           // what has gone down or come up so far is old now

  static void shake(float strength, int ms);  // 0 to 1; the motors stop by themselves
};
