#pragma once

#include "core/things/LevelObject.h"

// What flies out of chests, pots and plants. None of it is ever remembered.
LevelObject& dropCoin(Vector3 at, Vector3 velocity);
LevelObject& dropPickUp(Vector3 at, int kind, Vector3 velocity);  // an IngredientList value, 0: a heart
bool perhapsDropGem(Vector3 at);                                  // one in eleven of those who carry them
// It grows as it comes out.
LevelObject& popUp(LevelObject&);

// What has been done to a thing holds when she returns.
void remember(const LevelObject&, int state = 0);
void remember(const LevelObject&, Vector3 placedAt);

// The camera trembles as something heavy gives way.
void shake(float strength, float decay = 0.96f);
