#pragma once

#include "mapper/draft/Draft.h"

// The finished level as the game would show it, with stand-ins for people and beasts: to look at while
// writing.
Image viewOf(const Draft& draft, const Sheets& sheets, const Art& art, const Tables& tables);

// Gives each part of the ground on which she can stand a colour of its own.
void tintParts(Image& view, const Footing& footing);
