#pragma once

#include "core/things/LevelObject.h"
#include "state/Game1.h"

// A speed in any direction; who has strayed too far from home turns back.
inline Vector3 wander(const LevelObject& animal, Vector3 home, float farthest, float speed) {
  const Vector2 way = lying(home) - animal.PositionV2();
  const float angle =
      way.Length() > farthest ? Game1::VectorToAngle(way) : Game1::RandomFloat(-314, 314, 100);
  const Vector2 velocity = Game1::AngleToVector(angle) * speed;
  return {velocity.X, 0, velocity.Y};
}
