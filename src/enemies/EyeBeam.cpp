/*
 * Ages the beam; until Over it follows and harms, afterwards it draws in.
 */
#include "enemies/EyeBeam.h"

#include "state/Game1.h"

bool EyeBeam::burn(Vector2 eye, Vector3 from, int ms) {
  age += ms;
  if (age > Over) return drawIn();
  if (followPlayer(eye, ms)) Game1::makeLightOrb({eye.X, from.Z - eye.Y - 24, from.Z}, 4, 0.5f, 0, 1);
  harm(from, 2);
  return false;
}
