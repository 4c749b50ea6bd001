#pragma once

#include <vector>

#include "framework/SpriteBatch.h"

// Townspeople who stand still breathe and blink, each at a pace of his own.
class Breath {
 public:
  explicit Breath(float luck) : pace(1600 + toInt(1300 * luck)) {}

  void Update(int ms, Vector3 feet);
  // What is to be drawn in place of a picture from their sheet.
  std::vector<DrawCall> parts(const DrawCall& whole) const;

 private:
  static constexpr int Out = 500, Blinks = 1300, Looks = 1420;  // ms

  int pace, passed = Out;
  Vector3 stoodAt;
};
