#pragma once

#include <vector>

#include "core/world/Way.h"
#include "framework/Values.h"

// How the horse gallops to a place, over ground where it can stand. It comes from where it is, if that is in
// the picture and there is a way, or else from beyond the picture's edge, best of all from the side.
class HorseWay {
 public:
  HorseWay() = default;
  HorseWay(Vector3 horse, Vector3 target);
  static HorseWay straight(Vector3 horse, Vector3 target);

  Vector3 start() const { return corners.back(); }
  float length() const { return way::length(corners); }
  Vector3 at(float left) const;  // so far before the target

 private:
  std::vector<Vector3> corners;  // from the target on; the target alone if no way leads there
};
