#pragma once

#include "tale/Walk.h"

// Getting somewhere by all means: with the devices of this level, and through other levels.
namespace tale {

// Both return only when she is there. A level that the story changes goes by its plain name.
void reach(const Goal&);
void travelTo(std::string_view level);
void finishDetour();  // that `reach` has begun through other levels

// Without leaving the level.
bool canReach(const Goal&);
// Works its devices until her ways are as wanted. False if no moves lead to that.
bool bringAbout(const std::function<bool(const Ways&)>& isSo);

}  // namespace tale
