#pragma once

#include "mapper/map/TileMap.h"
#include "mapper/painting/Painter.h"

// Fills the pixels of deep wood with the kinds `wood` and `brush` of each land. They are scenery, so they
// cost no tiles and stand in no rows; but they lie as flat as tiles do and hide nobody. `scenery` has the
// pixels that the level's things cover.
void plantWoods(const Painting& painting, const Mask& scenery, const LevelText& text, const Tables& tables,
                TileMap& map);
