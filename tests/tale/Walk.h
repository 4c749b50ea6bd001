#pragma once

#include "tale/Hands.h"
#include "tale/Survey.h"

// Her feet: along the cheapest way through the level as it is now.
namespace tale {

enum class Pace {
  Wary,   // she strikes at whoever comes too near
  Hasty,  // she doesn't
};

// She cuts, burns and bombs what stands in the way, hops, hooks and rides slabs. False if there is no way, or
// if she isn't there in time.
bool walk(const Goal&, Pace = Pace::Wary, int updates = 6000);
bool canWalk(const Goal&);
void approach(Vector2 place);  // as near as she can get

void swing(Vector2 at);
void hit(Enemy*);
bool defend();          // true if she had to
void bomb(Vector2 at);  // right before her
// She is there already, but a slab may drift. Then she waits for the arrow to arrive.
void shoot(Vector2 from, int facing, int flight = 50);
void throwHook(int facing);
void holdTorchTo(Vector2, const std::function<bool()>& burns);

}  // namespace tale
