#pragma once

#include <algorithm>

#include "framework/Values.h"

class SpriteBatch;
struct DrawCall;
struct Texture;

// The feet of her horse, or her pig, with her on it or without: they stand further apart than her own.
class Hooves {
 public:
  static constexpr int Belly = 27, Legs = 5;  // rows of its picture

  explicit Hooves(Vector3 middle);

  // Wherever it stands across the way there, one is over deep water or a pit.
  bool lackRoom() const;
  bool wade() const { return left > 0 || right > 0; }
  int depth() const { return std::min(left, right); }
  // What the water leaves of its legs, below its belly, and rings round them.
  void drawLegs(SpriteBatch&, const Texture*, const DrawCall& animal) const;
  void drawRings(SpriteBatch&, int frame, float depth) const;
  // High grass before them.
  void drawGrass(SpriteBatch&, int kind, int frame, float strength, float depth) const;

 private:
  Vector3 middle;
  int left, right;  // so many rows of the legs on that side are under water
};
