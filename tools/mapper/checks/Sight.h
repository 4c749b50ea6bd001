#pragma once

#include "art/Art.h"
#include "mapper/map/TileMap.h"

// How much of the heroine is hidden, in percent, by the scenery that stands before her at this place.
int hiddenAt(int x, int y, const TileMap& map, const Art& art, const Tables& tables);
