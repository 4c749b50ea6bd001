#pragma once

#include "mapper/Draft.h"

// The finished level as the game would show it, with stand-ins for people and beasts: to look at while
// writing.
Image viewOf(const Draft& draft, const Sheets& sheets, const Art& art, const Tables& tables);
