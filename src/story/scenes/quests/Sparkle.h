#pragma once

#include "core/effects/Dust.h"
#include "core/effects/Squares.h"
#include "state/Game1.h"

// A spark of the light that carries somebody from one place to another.
inline void sparkle(Vector3 at) {
  if (Game1::Next(10) < 5) {
    const Vector3 from{Game1::Next(-24, 24), Game1::Next(0, 48), Game1::Next(-4, 20)};
    risingMote(at + from, Color::White);
    return;
  }
  const Vector3 from{Game1::Next(-28, 28), Game1::Next(52), Game1::Next(-24, 24)};
  const Vector3 velocity{Game1::RandomFloat(-100, 100, 100), Game1::RandomFloat(10, 200, 100),
                         Game1::RandomFloat(-100, 100, 100)};
  spawn<P_Dust>(at + from, velocity, Vector3{1, 0, 1}, Color::White, P_Dust::Square);
}
