#pragma once

union SDL_Event;

// The game's one window. It can be resized, F11 switches full screen, and closing it ends the program.
struct Window {
  // Without a screen the game runs just the same, only nobody sees it: so do tests and tools.
  enum Kind { OnScreen, OffScreen };
  static void open(const char* title, Kind);
  static void close();

  // Takes in what has happened since the last call and hands each event on; false: the player has closed it.
  static bool listen(void (*event)(const SDL_Event&));
  // Shows what was drawn and waits for the next sixtieth of a second. Returns the seconds since the last
  // call.
  static float present();

  static int width(), height();  // in pixels
  static void switchFullScreen();
};
