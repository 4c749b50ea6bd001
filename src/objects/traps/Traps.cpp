/*
 * Timing and movement that traps share: when they rest, a run to and fro, a count of steps that
 * switches something on and off, and a patrol along or around a rectangle. Shuttle and Timed read
 * the parts of Velocity as settings, not as a direction of flight. The movers are put back on
 * their bounds before they turn, or they could be found outside again and turn twice.
 */
#include "objects/traps/Traps.h"

#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "state/Game1.h"

bool trapsRest() { return sheIsBusy() || !Game1::Narrator->DLines.empty(); }

bool sheIsBusy() {
  return Game1::player->CurrentAnimation == Animations::GetItem || !Game1::Dialoger->DLines.empty();
}

Shuttle::Ends Shuttle::run(float slow) {
  const int direction = toInt(Velocity.Z);
  if (direction < Right || direction > Up) return OnItsWay;
  const Axis axis = runsAcross() ? Axis::X : Axis::Z;
  const bool forwards = direction == Right || direction == Down;
  // Start is the low end when it sets out right or down, else the high end. With start 100 and a
  // length of 50 it runs from 100 to 150, or from 50 to 100.
  const float low = along(start, axis) - (forwards ? 0 : Velocity.Y), high = low + Velocity.Y;
  float& at = along(Position, axis);
  at += Velocity.X * slow;
  if (at >= low && at <= high) return OnItsWay;
  const Ends end = at > high ? High : Low;
  at = end == High ? high : low;
  Velocity.X = -Velocity.X;
  return end;
}

// Time beyond stepLength is dropped, not carried over. The last step and step 0 begin in the same
// call: with Velocity.Z 4, a switch off at 4 and on at 0 follow each other at once.
void Timed::keepTime(int ms, int stepLength) {
  if ((stepsTimer += ms) <= stepLength) return;
  stepsTimer = 0;
  ++step;
  beginStep();
  if (step < toInt(Velocity.Z)) return;
  step = 0;
  beginStep();
}

void Timed::beginStep() {
  if (step == toInt(Velocity.X)) turn(true);
  // Comes second, so off wins if both settings name the same step.
  if (step == toInt(Velocity.Y)) turn(false);
}

void Patrol::begin(LevelObject& thing, int way) {
  constexpr Vector3 Sides[] = {{1, 0, 0}, {0, 0, 1}, {-1, 0, 0}, {0, 0, -1}};  // clockwise
  if (corner < 0 || corner > 3) corner = 0;
  // Taken before the thing is moved to its corner, because step() measures the rectangle from
  // here. Corner 2 then stands at origin plus both sizes.
  origin = thing.Position;
  if (corner == 1 || corner == 2) thing.Position.X += float(size.X);
  if (corner > 1) thing.Position.Z += float(size.Y);
  const float back = corner == 0 ? speed : -speed;
  switch (way) {
    case Across:
      thing.Velocity = {back, 0, 0};
      return;
    case Along:
      thing.Velocity = {0, 0, back};
      return;
    case Clockwise:
      thing.Velocity = Sides[corner] * speed;
      return;
    case Anticlockwise:
      thing.Velocity = Sides[(corner + 1) % 4] * speed;
      return;
    default:
      thing.Velocity = {};
  }
}

// Needs begin() first, for origin and Velocity. It returns true when the thing has turned, at most
// once a call. Clockwise, a thing that passes the right end with speed {2, 0, 0} is set on that
// end and goes on with {0, 0, 2}.
bool Patrol::step(LevelObject& thing, int way, float slow) {
  if (way < Across || way > Anticlockwise) return false;
  const Vector3 speed = thing.Velocity;
  thing.Position += speed * slow;
  for (Axis axis : {Axis::Z, Axis::X}) {
    const float low = along(origin, axis), high = low + float(axis == Axis::X ? size.X : size.Y);
    float& at = along(thing.Position, axis);
    if (at >= low && at <= high) continue;
    at = at > high ? high : low;
    const float turn = way == Clockwise ? 1 : -1;
    if (way == Across || way == Along)
      thing.Velocity = speed * -1;
    else
      thing.Velocity = axis == Axis::Z ? Vector3{-speed.Z * turn, 0, 0} : Vector3{0, 0, speed.X * turn};
    return true;
  }
  return false;
}
