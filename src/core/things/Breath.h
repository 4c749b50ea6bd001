#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/SpriteBatch.h"

// Whoever stands still breathes and blinks, each at a pace of his own.
class Breath {
 public:
  explicit Breath(float luck, std::string_view who = "npc") : who(who), pace(1600 + toInt(1300 * luck)) {}

  void Update(int ms, Vector3 feet);
  // What is to be drawn in place of a picture from his sheet.
  std::vector<DrawCall> parts(const DrawCall& whole) const;

 private:
  static constexpr int Out = 500, Blinks = 1300, Looks = 1420;  // ms

  std::string who;  // an actor
  int pace, passed = Out;
  Vector3 stoodAt;
};
