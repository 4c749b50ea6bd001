#pragma once

#include "core/things/LevelObject.h"

// What traps and platforms share.

// Most traps stand still while somebody speaks, and while she holds up what she has found.
bool trapsRest();
// Some go on while Grandpa tells.
bool sheIsBusy();

// It runs to and fro on a straight line from where it was placed. A level gives its speed, the length of its
// way and the direction as the three parts of its velocity.
class Shuttle : public LevelObject {
 public:
  void Init() override { start = Position; }

 protected:
  enum Directions { Right = 1, Left, Down, Up };
  enum Ends { Low = -1, OnItsWay, High };

  Shuttle(std::string name, Vector3 at, float speed) : LevelObject(std::move(name), at), start(at) {
    Velocity = {speed, 256, Right};
  }

  bool runsAcross() const { return toInt(Velocity.Z) < Down; }
  Ends run(float slow = 1);  // one step; at an end it turns back

 private:
  Vector3 start;
};

// It comes and goes by a timetable. A level gives the step at which it starts, the one at which it ends, and
// how many there are, as the three parts of its velocity.
class Timed : public LevelObject {
 protected:
  Timed(std::string name, Vector3 at, Vector3 plan) : LevelObject(std::move(name), at) { Velocity = plan; }

  virtual void turn(bool on) = 0;
  void keepTime(int ms, int stepLength);

 private:
  void beginStep();

  int step = 0, stepsTimer = 0;
};

// A way to and fro, or round a rectangle whose top left corner is where a thing was placed.
struct Patrol {
  enum Ways { Across, Along, Clockwise, Anticlockwise };

  void begin(LevelObject&, int way);             // puts it on its corner
  bool step(LevelObject&, int way, float slow);  // true where it turns

  Point size;
  int corner = 0;  // where it begins, clockwise from the top left one
  float speed = 1;
  Vector3 origin;
};
