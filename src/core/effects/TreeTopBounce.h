#pragma once

#include "core/effects/Particle.h"

// The crown of a fruit tree, shaken so that it drops what it bears.
class TreeTopBounce final : public Particle {
 public:
  TreeTopBounce(Vector3 at, int crown);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 private:
  float middle;
  int shakes = 0;
};
