#pragma once

#include <algorithm>

#include "objects/traps/lasers/FollowingBeam.h"

// The beam of a living eye.
class EyeBeam final : public FollowingBeam {
 public:
  EyeBeam() : FollowingBeam(2.5f) {}

  // True at the moment when nothing of it is left. Whoever looks stands at `from`.
  bool burn(Vector2 eye, Vector3 from, int ms);
  bool isBurning() const { return age > 0; }

  // It passes over all that stands between the eye and its end.
  void Draw(SpriteBatch& batch, float depth) const { FollowingBeam::Draw(batch, std::max(depth, end().Y)); }
};
