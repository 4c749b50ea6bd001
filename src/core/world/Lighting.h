#pragma once

class SpriteBatch;

// Fills the light map, which has been cleared to black: all that glows is added up in it.
class Lighting {
 public:
  void Draw(SpriteBatch&);
};
