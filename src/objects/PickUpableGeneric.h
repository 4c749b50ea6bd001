#pragma once

#include "objects/LevelObject.h"

// What the heroine can lift over her head, carry and throw: the base of pots, bombs and chickens.
class PickUpableGeneric : public LevelObject {
 public:
  using LevelObject::LevelObject;

  bool Stopped = true;  // it lies still
  bool PickUpable = true;
  bool PickedUp = false;
};
