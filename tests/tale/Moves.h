#pragma once

#include "tale/Survey.h"

// What the devices of a level let her do, and what would come of it.
namespace tale {

struct Move {
  std::string what;
  std::function<void()> make;
  Supposed then;
  int spot;  // where she stands afterwards
};

// All that she could do from where these ways lead.
std::vector<Move> movesFrom(const Ways&);

bool canStrike(const Ways&, const Thing&);
// Hits a thing with whatever gets to it from where she can walk. False if nothing does.
bool strike(Thing*);
// Two that are far apart, one just after the other: with the beacon.
void strikeBoth(Thing*, Thing*);

}  // namespace tale
