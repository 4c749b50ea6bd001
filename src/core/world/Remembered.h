#pragma once

#include <string_view>
#include <vector>

#include "state/PermaListItem.h"

class Enemy;
class Level;
class LevelObject;

// What earlier visits have changed in a level for good, while it is filled anew.
class Remembered {
 public:
  explicit Remembered(Level&);

  // Puts a placed thing into the state in which it was left. False: it is gone.
  bool restore(LevelObject&);
  bool isAlive(const Enemy&) const;

 private:
  void restoreState(LevelObject&, int state);
  void restorePlace(LevelObject& dragged) const;

  Level& level;
  std::vector<PermaListItem> objects, enemies;  // of this level alone
  size_t pushBlocks = 0;                        // found so far
};
