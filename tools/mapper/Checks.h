#pragma once

#include <memory>

#include "mapper/Draft.h"

// Walks in from every entrance with the player's own box and notes what nobody can get to. Gates, rocks that
// can be blown up and the story are not known here: so these are notes, not slips.
void checkReach(Draft& draft, const Tables& tables);

// Every door has its partner, and open edges meet open edges.
void checkJoins(const std::vector<std::unique_ptr<Draft>>& drafts);
