#pragma once

union SDL_Event;

// The game's one window. It can be resized, F11 switches full screen, and closing it ends the program.
struct Window {
  // Off screen the game runs just the same, only nobody sees it: so do tests and tools.
  enum Kind { OnScreen, OffScreen };
  // False, once the reason has been told, if there is no screen or nothing to draw with.
  static bool open(const char* title, Kind);
  static void close();

  // Takes in what has happened since the last call and hands each event on; false: the player has closed it.
  static bool listen(void (*event)(const SDL_Event&));
  // Shows what was drawn.
  static void show();
  // Waits until a sixtieth of a second has gone by since the last call; returns the seconds that really have.
  static float pace();

  static int width(), height();  // of the picture in pixels
  static float density();        // of its screen in dots per inch; 0 if nobody knows
};
