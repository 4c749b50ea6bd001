#pragma once

#include "core/scenes/CutScene.h"

// The two rooms of the mansion in which somebody waits for her. She walks in, and the way out falls shut.
class MansionArena : public CutScene {
 public:
  void freeExit() { setExit(0); }  // the gates themselves open with the reward

 protected:
  void walkIn(Action then);
  static void shutGates();
  static void bounceBoss();
  void startFight(std::string_view music);

 private:
  void waitForHer();
  static void setExit(int code);

  Action whenInside;
};
