#pragma once

#include <array>

#include "effects/Particle.h"

// A drop of rain, blown to the left; where it lands it splashes.
class P_Rain final : public Particle {
 public:
  explicit P_Rain(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  bool livesOffScreen() const override { return true; }
};

class RainSplash final : public Particle {
 public:
  explicit RainSplash(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// A streak of dust in the wind, which now and then flies a loop. It comes in again from the right, unless it
// is part of a single gust.
class P_WindDust final : public Particle {
 public:
  P_WindDust(Vector3 at, Vector3 velocity, bool playOnce);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  bool livesOffScreen() const override { return true; }

 private:
  void drift(GameTime);
  void enterAgain();
  void fly(float seconds);

  std::array<Vector2, 5> trail;  // the newest first
  float height = 0;
  bool looping = false, playOnce;
  float angle = 0;
  int radius;
  Vector3 centre;  // of the loop
};
