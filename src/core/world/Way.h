#pragma once

#include <functional>
#include <vector>

#include "framework/Values.h"

// How somebody gets over free ground to a target.
namespace way {

constexpr int Near = 16;  // nothing fits in between

// How good it is to set out from somewhere, and from where exactly. 0: not at all.
struct Start {
  int merit = 0;
  Vector3 at;
};

using Free = std::function<bool(Vector3)>;

bool isFree(Vector3 from, Vector3 to, const Free&);  // straight on
float length(const std::vector<Vector3>& corners);

// The corners from the target back to the best start, as near as possible; the target alone if there is none.
// It looks no further once it has found one of the highest merit.
std::vector<Vector3> find(Vector3 target, int step, const Free&, const std::function<Start(Vector3)>&,
                          int highest);

}  // namespace way
