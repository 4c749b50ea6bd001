#pragma once

#include <memory>

#include "mapper/Draft.h"

// Every sheet that a level shows must be drawn. The names are sorted.
void checkSheets(Draft& draft, const std::vector<std::string>& sheets);

// Walks in from every entrance with the player's own box and notes what nobody can get to. Gates, rocks that
// can be blown up and the story are not known here: so these are notes, not slips.
void checkReach(Draft& draft, const Tables& tables);

// Every door has its partner, and open edges meet open edges.
void checkJoins(const std::vector<std::unique_ptr<Draft>>& drafts);
