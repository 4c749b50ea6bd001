#pragma once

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
