#pragma once

#include <memory>

#include "mapper/draft/Draft.h"

// Every sheet that a level shows must be drawn. The names are sorted.
void checkSheets(Draft& draft, const std::vector<std::string>& sheets);

// Nobody and nothing stands in a wall, on a cliff's face, on a wood's crowns or across the side of a room.
void checkPlaces(Draft& draft, const Art& art, const Tables& tables);

// Every door has its partner, and open ground, roads and rivers go on in the next screen.
void checkJoins(const std::vector<std::unique_ptr<Draft>>& drafts);

// A door, or a mine gate with a room behind it.
bool leadsOn(const Placed& thing);

// The doors at the other end: more than one where a place has a level for each time.
std::vector<std::pair<const Draft*, const Placed*>> partnersOf(
    const Draft& draft, const Placed& door, const std::vector<std::unique_ptr<Draft>>& drafts);

// "left edge, row 7"
std::string edgeName(Side edge, int cell);
