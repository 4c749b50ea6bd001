#pragma once

#include "compose/Signal.h"
#include "compose/Tune.h"

// Plays a tune. Every player is measured alone and set to his `vol`, so that a mix is written in numbers that
// mean the same for any instrument. A loop's last echoes lie over its beginning: the seam is not heard.
Mix perform(const Tune& tune);
