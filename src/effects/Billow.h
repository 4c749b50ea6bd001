#pragma once

#include "game/Game1.h"

// A mote that has grown beyond a speck is drawn round: as a square, smoke would look like a fault. False if
// it is still too small for that.
inline bool drawBillow(SpriteBatch& batch, Vector2 at, float width, Color colour, float depth) {
  if (width <= 8) return false;
  batch.Draw(Game1::masterTileset, {.at = at,
                                    .cell = {616, 177, 8, 8},
                                    .colour = colour,
                                    .origin = {4, 4},
                                    .scale = width / 7,
                                    .depth = depth});
  return true;
}
