#pragma once

#include "framework/Values.h"
#include "platform/Pad.h"

union SDL_Event;

// Buttons on the screen for players without any others. They come with the first touch, fade while nobody
// needs them, and go as soon as a key or a gamepad is used.
struct TouchController {
  // What the game has use for at the moment.
  enum Shown { Nothing, ConfirmAndBack, Menu, Everything, Pages };  // the last for the pause screen
  static void show(Shown);

  static void hear(const SDL_Event&);  // presses what lies below the fingers
  static void frame(float seconds);
  static void draw();  // over the game's picture

  static Rectangle directions();          // the cross, in pixels of the window
  static Rectangle placeOf(Pad::Button);  // of any other button, if it is shown
  static float opacity();
};
