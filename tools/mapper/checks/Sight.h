#pragma once

#include "art/Art.h"
#include "mapper/map/Footing.h"

// How much of the heroine is hidden, in percent, by the scenery that stands before her at this place.
int hiddenAt(int x, int y, const TileMap& map, const Art& art, const Tables& tables);
// The same of anything else that is seen in this box, and stands in this row.
int hiddenIn(Box body, int y, const TileMap& map, const Art& art, const Tables& tables);
// What a small plant or stone seems to grow out of, as that hides its foot and not its top; null if nothing
// does. Bushes and stones may crowd together, but not on the crown of a tree.
const Placed* seatOf(const Placed& plant, const TileMap& map, const Art& art, const Tables& tables);
