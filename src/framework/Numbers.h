#pragma once

#include <limits>

// Every number that comes from outside or from a computation becomes an integer here: towards zero, the
// largest or smallest integer where it does not fit, 0 where it is no number.
constexpr int toInt(double value) {
  if (value != value) return 0;
  if (value >= std::numeric_limits<int>::max()) return std::numeric_limits<int>::max();
  if (value <= std::numeric_limits<int>::min()) return std::numeric_limits<int>::min();
  return int(value);
}
