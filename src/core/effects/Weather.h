#pragma once

#include <algorithm>
#include <array>

#include "core/effects/Squares.h"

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

// A streak of something light in the wind, which now and then flies a loop.
class WindStreak : public Particle {
 public:
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  bool livesOffScreen() const override { return true; }

 protected:
  WindStreak(Vector3 at, Vector3 velocity, Color colour, float turn);
  void bob(float height, float seconds);
  void loop(int pause);

  virtual void leaveView() = 0;                      // on the left
  virtual void tryLoop() = 0;                        // it has flown straight for long
  virtual float strength(float thinning) const = 0;  // of a square of its trail

  float height = 0;

 private:
  void drift(GameTime);

  std::array<Vector2, 5> trail;  // the newest first
  bool looping = false;
  float angle = 0, turn;  // on its loop, and how far an update takes it there
  int radius = 0;
  Vector3 centre;
};

// Dust. It comes in again from the right, unless it is part of a single gust.
class P_WindDust final : public WindStreak {
 public:
  P_WindDust(Vector3 at, Vector3 velocity, bool playOnce);

 private:
  void leaveView() override;
  void tryLoop() override;
  float strength(float thinning) const override { return Alpha - thinning; }

  bool playOnce;
};

// Snow that is blown off the mountains. It fades within two seconds.
class P_WindDust_Fake final : public WindStreak {
 public:
  P_WindDust_Fake(Vector3 at, Vector3 velocity);
  void Update(GameTime) override;

 private:
  void leaveView() override { Alive = false; }
  void tryLoop() override { loop(1000); }
  float strength(float thinning) const override { return (1 - thinning) * std::min(Alpha, 1.f); }
};

// A flake of a flurry that fills the picture wherever the camera goes.
class P_SnowFake : public Particle {
 public:
  explicit P_SnowFake(Vector3 at);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// Falling snow: the heavier the weather, the larger and quicker its flakes. When it clears up, none comes in
// again.
class P_Snow final : public P_SnowFake {
 public:
  explicit P_Snow(Vector3 at);
  void Update(GameTime) override;
};

// Loose snow that is kicked up.
class P_Dust_Snow final : public Particle {
 public:
  P_Dust_Snow(Vector3 at, Vector3 velocity, Vector3 size);
  void Update(GameTime) override;
  void Draw(SpriteBatch& batch) override { drawSpeck(batch, Speck::Dust); }
};

// A leaf that sways down and lies there for a moment.
class P_Leaf2 final : public Particle {
 public:
  P_Leaf2(Vector3 at, Vector3 velocity);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};

// Something light that is blown about and bounces.
class P_IB_Wind final : public P_BasicSquare {
 public:
  using P_BasicSquare::P_BasicSquare;
  void Draw(SpriteBatch&) override;
};

// The same, unseen.
class P_Leaf final : public P_BasicSquare {
 public:
  using P_BasicSquare::P_BasicSquare;
  void Draw(SpriteBatch&) override {}
};

// A wisp of mist that rises out of the picture.
class P_Mist final : public Particle {
 public:
  P_Mist(Vector3 at, Vector3 velocity);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
};
