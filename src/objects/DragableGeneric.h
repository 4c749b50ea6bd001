#pragma once

#include "objects/LevelObject.h"

// A heavy block that the heroine pulls and pushes.
class DragableGeneric : public LevelObject {
 public:
  using LevelObject::LevelObject;

  bool Draggable = true;
  bool Dragging = false;
  bool Locked = false;  // it stays where it is, and is not offered
};
