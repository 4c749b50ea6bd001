#pragma once

#include "core/things/LevelObject.h"

// A heavy block that the heroine pulls and pushes. It stays where she leaves it, also when she returns.
class DragableGeneric : public LevelObject {
 public:
  explicit DragableGeneric(Vector3 at);

  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void CollisionX() override { stop(Axis::X); }
  void CollisionZ() override { stop(Axis::Z); }

  bool Draggable = true;  // off: it slides to its place by itself
  bool Dragging = false;
  bool Locked = false;     // it stays where it is, and is not offered
  Vector2 MoveToPosition;  // that place

 private:
  void slideToPlace();
  void pullRope();
  void stop(Axis);
  void keepHerClose();

  float tugged = 0;  // how far she would have got a rope to the side
};
