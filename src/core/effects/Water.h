#pragma once

#include "core/effects/Particle.h"

// Rings on the water where something touches it. They start at any of ten frames.
class WaterRipple final : public Particle {
 public:
  WaterRipple(Vector3 at, int frame, float scale);
  // Around a swimmer: each of its frames takes so many milliseconds.
  WaterRipple(Vector3 feet, int pace);
  void Update(GameTime) override;
  bool playsAtGameOver() const override { return true; }
  void Draw(SpriteBatch&) override;

 private:
  int pace = 80;
};

// A drop that is thrown up, falls back and dries.
class P_WaterSquare final : public Particle {
 public:
  P_WaterSquare(Vector3 at, Vector3 velocity, Vector3 size, Color colour);
  void Update(GameTime) override;
  bool playsAtGameOver() const override { return true; }
  void Draw(SpriteBatch& batch) override { drawSpeck(batch, Speck::Drop); }
};

// A drop from the feet of somebody who moves in water.
void throwDrop(Vector3 feet);

// Below the place where somebody stands.
constexpr Vector3 Ankles{0, 0, 8};

// Shallow water covers the feet of whoever stands there.
bool isInShallows(Vector3 at);

// Round the leg of somebody who wades.
void drawWadingRing(SpriteBatch&, Vector3 leg, int frame, float depth);

// Something that she could carry falls in.
void smallSplash(Vector3 at);

// Something large breaks the surface: fifty drops from that place, or from so far around it.
void bigSplash(Vector3 at, Point spread = {});
