#pragma once

#include "framework/Values.h"
#include "platform/Pad.h"

union SDL_Event;

// Buttons on the screen for players without any others. They come with the first touch, fade while nobody
// needs them, and go as soon as a key or a gamepad is used.
struct TouchController {
  // What the game has use for at the moment. At the title, the first three, nothing fades.
  enum Shown {
    Nothing = 0,
    ConfirmAndBack = 1 << 0,
    Menu = 1 << 1,
    Everything = 1 << 2,
    Pages = 1 << 3,  // of the pause screen
    Counter = 1 << 4,
    Pot = 1 << 5,
    Trade = 1 << 6,
    Sky = 1 << 7,
    Talk = 1 << 8,
    Question = 1 << 9,
    Aside = 1 << 10,      // words in the lower right corner
    PickPages = 1 << 11,  // those of the pause screen where the third button does something, too
    LonePage = 1 << 12,   // of the pause screen, with no others to turn to
    Credits = 1 << 13
  };
  static void show(Shown);

  static void hear(const SDL_Event&);  // presses what lies below the fingers
  static void frame(float seconds);
  static void draw();  // over the game's picture

  static Rectangle directions();          // the cross, in pixels of the window
  static Rectangle placeOf(Pad::Button);  // of any other button, if it is shown
  static float opacity();
};
