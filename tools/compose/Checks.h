#pragma once

#include "compose/Tune.h"

// Finds what an ear would object to in a tune: notes outside the chords, awkward leaps, clashes, mud.
void check(const Tune& tune, Slips& doubts);
