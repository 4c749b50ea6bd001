#pragma once

#include "tale/Survey.h"

// Thinking ahead: through the moves of one level, and from level to level.
namespace tale {

struct Move;

// Shows all that she could get to in this level from a place, by the fewest moves first, until `isEnough`.
// That is given the first of the moves that lead there, if it takes any.
using Look = std::function<bool(const Ways&, const Move* first, int moves)>;
bool lookAhead(Vector2 from, const Look& isEnough);

// Out of one level into the next.
struct Leg {
  std::string to;
  int door = Any;  // else over the edge
  int facing = 0;
  Vector2 at;  // in the doorway, or at the edge
  bool highWater = false;

  Goal goal() const;
};

std::string plainName(std::string level);  // "overworld-20x20", also during the festival
// The way to a goal in some level, over the real ground of all levels as the story has left them.
std::optional<std::vector<Leg>> routeTo(const std::string& level, const Goal&);

}  // namespace tale
