#pragma once

#include "compose/Tune.h"

// Turns what is written into notes: the chords tell every player what to do. False if that is impossible.
bool arrange(Tune& tune, Slips& slips);
