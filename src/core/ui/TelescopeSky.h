#pragma once

#include <vector>

#include "framework/Values.h"

class SpriteBatch;

// What the telescope shows: the night sky, and in it the way through the forest maze.
class TelescopeSky {
 public:
  TelescopeSky();
  void Update(GameTime);
  void Draw(SpriteBatch&);

  bool SkyView = false;

 private:
  std::vector<Point> startPosition;  // of each star
  std::vector<float> starScale;
};
