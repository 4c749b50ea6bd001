#pragma once

#include "framework/Values.h"

class SpriteBatch;

// Fills the light map, which has been cleared to black: all that glows is added up in it.
class Lighting {
 public:
  void Draw(SpriteBatch&);
  static Vector2 AngleToVector(float angle);  // 0 is up, and it turns clockwise
};
