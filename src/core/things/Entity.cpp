/*
 * Holds the few movement helpers that all actors share; moveTo relies on the hasRoom and
 * GetRectangle of the derived class.
 */
#include "core/things/Entity.h"

#include "state/Game1.h"

Entity::Entity() : Zdepth(Game1::RandomFloat(1, 999, 1000)) {}

Vector2 Entity::PositionV2() const { return {float(toInt(Position.X)), float(toInt(Position.Z))}; }

Vector3 Entity::ahead(float distance) const {
  constexpr Vector3 ways[] = {{0, 0, -1}, {1, 0, 0}, {0, 0, 1}, {-1, 0, 0}};
  return Direction >= facing::Up && Direction <= facing::Left ? ways[Direction - 1] * distance : Vector3{};
}

bool Entity::moveTo(Vector3 place) {
  const Vector3 before = Position;
  // GetRectangle follows Position, so the old place must be tested before the move and the new one
  // after it.
  const bool stoodFree = hasRoom(GetRectangle());
  Position = place;
  if (!stoodFree || hasRoom(GetRectangle())) return true;
  Position = before;
  return false;
}

bool Entity::frameIsOver(int ms, int limit) {
  if ((Timer += ms) <= limit) return false;
  Timer = 0;
  return true;
}
