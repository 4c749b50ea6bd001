#pragma once

#include <string>

struct Picture;
union SDL_Event;

// The game's one window. It can be resized, F11 and Alt+Enter switch full screen, and closing it ends the
// program.
struct Window {
  // Off screen the game runs just the same, only nobody sees it: so do tests and tools.
  enum Kind { OnScreen, OffScreen };
  static constexpr int StartWidth = 1280, StartHeight = 720;
  // False, once the reason has been told, if there is no screen or nothing to draw with. An open one stays.
  static bool open(const char* title, Kind, int width = StartWidth, int height = StartHeight);
  static void close();
  static void setIcon(const Picture&);
  // Tells why the game cannot start: in the terminal, or in a box if a desktop has started it without one.
  static void complain(const std::string&);

  // Takes in what has happened since the last call and hands each event on; false: the player has closed it.
  static bool listen(void (*event)(const SDL_Event&));
  static void askToClose();  // as its cross does
  // Shows what was drawn.
  static void show();
  // Waits until a sixtieth of a second has gone by since the last call; returns the seconds that really have.
  static float pace();
  static bool isMinimised();
  static void doze();  // for a moment, which the next frame does not make up for

  static inline bool AllowUserResizing = false;  // only noted: it always can be
  static void setFullScreen(bool);
  static bool isFullScreen();
  static int width(), height();  // of the picture in pixels
  static float density();        // of its screen in dots per inch; 0 if nobody knows
};
