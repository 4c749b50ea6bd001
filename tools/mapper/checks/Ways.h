#pragma once

#include <memory>
#include <vector>

#include "mapper/draft/Draft.h"

// Walks the whole world as the heroine can. Wherever she arrives she must stand free, get to the rest of the
// level and back, and to all that is there for her; a part of the ground that takes more than her feet says
// so with `apart`.
void checkWays(const std::vector<std::unique_ptr<Draft>>& drafts, const Art& art, const Tables& tables);
