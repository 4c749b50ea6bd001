#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/ui/Pane.h"
#include "framework/Values.h"

class SpriteBatch;

// A race from flag to flag: only one stands at a time, and a clock runs at the top of the screen.
class FlagRace {
 public:
  struct Course {
    std::vector<Vector2> flagPositions;
    int time;                             // ms
    int host;                             // his talk
    std::string_view timeUp, won, prize;  // what the host says, and the event that gives the prize
  };
  // What the story remembers of it: 1 while it runs.
  FlagRace(Course, int& state);

  void start();
  void Update(int ms);  // only while nobody speaks
  void Draw(SpriteBatch&);
  void drawClock(SpriteBatch&);

  bool hasTimeLeft() const { return TimerTimer > 0; }
  bool hasAllFlags() const { return flagCount == flags(); }

 private:
  int flags() const { return int(course.flagPositions.size()); }
  Vector2 flag() const { return course.flagPositions[flagCount]; }
  void puff() const;
  void reach();
  void runDown(int ms);
  void win();
  static void end();

  Course course;
  Pane clock;
  int& state;
  int TimerTimer = 0;  // ms left; the clock is shown a little longer than that
  int flagCount = 0;   // reached, and so the one that stands now
  int flagTimer = 0;   // from the last flag to the prize
  int flagFrame = 0, flagFrameTimer = 0;
  bool pooflastflag = true;  // the time is up, and that has been said
};
