#pragma once

#include <array>

#include "state/Game1.h"

// The way of something heavy that is thrown high to a place on the ground: longer and higher the farther it
// is. It is in the air for so many updates.
struct ThrownArc {
  // How high it rises, from below three tiles to seven and more.
  using Heights = std::array<float, 5>;

  ThrownArc(Vector2 from, Vector2 to, const Heights& heights) : from(from), way(to - from) {
    constexpr float Tiles[] = {3, 4, 5, 7};
    constexpr int Updates[] = {40, 45, 50, 55, 65};
    const float distance = way.Length() / Game1::TILE_SIZE;
    int reach = 0;
    while (reach < 4 && distance >= Tiles[reach]) ++reach;
    updates = Updates[reach];
    height = heights[reach];
  }

  // One update on. False once it has come down.
  bool fly(Vector3& position) {
    if (++flown >= updates) return false;
    position = at(flown);
    return true;
  }
  // After that many updates.
  Vector3 at(int update) const {
    float part = float(update) / float(updates);
    if (hurledFrom > 0) part += 1.5f * part * (1 - part) * (1 - part);
    const Vector2 ground = from + way * part;
    return {ground.X, (4 * height * part + hurledFrom * (1 - part)) * (1 - part), ground.Y};
  }

  Vector2 from, way;
  int updates, flown = 0;
  float height;
  float hurledFrom = 0;  // so high above the ground, and quick at first
};
