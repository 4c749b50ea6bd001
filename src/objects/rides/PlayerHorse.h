#pragma once

#include "framework/Values.h"

// Her horse gallops aside if it stands where something large comes down.
void driveHorseAway(Vector3 middle);
