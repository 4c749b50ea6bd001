#pragma once

#include <vector>

#include "framework/Values.h"

class SpriteBatch;
struct DrawCall;
struct Texture;

// A picture that stands before others in the level.
struct Cover {
  const Texture* sheet = nullptr;  // without one it hides nobody
  Rectangle cell;
  Vector2 corner;  // where the cell's top left one lies
  Vector2 scale{4, 4};
  bool mirrored = false, upsideDown = false;
  float depth = 0;
  bool breathes = false;
  bool isLow = false;  // then hair that looks out over it is enough to be seen

  static Cover of(const Texture*, const DrawCall&);
  bool hides(Vector2 place) const;
};

// Whoever is hidden but for a scrap is seen through what hides them, faintly and in one colour. A bright rim
// goes round all of them: nobody takes that for one who stands before it, nor the shape behind a post for a
// part of it. They may be just appearing there: the `clearness` goes from 0 to 1, and once it has begun less
// needs to be hidden. True if enough is.
bool drawCovered(SpriteBatch&, const Texture*, const DrawCall& somebody, const std::vector<Cover>&, Color,
                 float clearness, bool isHeroine, Rectangle top);
