#pragma once

#include "core/effects/Particle.h"

// The flower that brings her back: it blooms over her, bursts into light and butterflies, and she wakes.
class GameOverFlower final : public Particle {
 public:
  explicit GameOverFlower(Vector3 at);
  void RunAnimation();
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

 private:
  void hasBloomed();
  void bursts();
  Vector3 somewhereNear() const;

  float offsety = 0;
  bool fakePortal = false;  // motes rise from it
};

class GameOverButterfly final : public Particle {
 public:
  explicit GameOverButterfly(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  bool playsAtGameOver() const override { return true; }

 private:
  Vector3 flight;
};
