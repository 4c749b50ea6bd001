#pragma once

#include <algorithm>
#include <cmath>

#include "state/Game1.h"

// An update's milliseconds in slow motion.
inline int slowed(GameTime time) { return toInt(Game1::TimeDelta * float(time.ms)); }

// Up, right, down or left, whichever is nearest.
inline float nearestQuarter(float angle) {
  return std::round(angle / MathHelper::PiOver2) * MathHelper::PiOver2;
}

// Brakes a speed, first from above, then from below; what remains within `still` of zero stands.
inline void damp(float& speed, float by, float still) {
  if (speed > 0) speed -= by;
  if (speed < 0) speed += by;
  if (speed > -still && speed < still) speed = 0;
}

// The step by which one of a swarm keeps off another, as each needs room to be seen.
inline Vector3 stepAside(Vector3 at, Vector3 other, Vector2 room) {
  const Vector2 way = (standing(at) - standing(other)) / room;
  const float push = std::clamp(3 * (1 - way.Length()), 0.f, 1.f) * 2.5f;
  return Vector3{way.X, 0, way.Y}.Normalized() * push;
}
