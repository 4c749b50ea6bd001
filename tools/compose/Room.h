#pragma once

#include "compose/Signal.h"

// Adds the echoes of a room: `share` of the dry sound, heard for so many seconds.
void addRoom(Mix& mix, double share, double seconds);
