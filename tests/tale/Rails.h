#pragma once

#include "tale/Survey.h"

// Where a mine cart would go.
namespace tale {

struct Ride {
  Point end;
  int facing;  // she hops out that way
};

int shapesOf(const Thing* junction);  // how many it has
// For somebody who gets in facing that way. Nothing if it goes round for ever.
std::optional<Ride> rideFrom(Point cell, int facing, const Survey&);

}  // namespace tale
