#pragma once

#include <vector>

#include "compose/Signal.h"

// How loud people hear a sound (ITU-R BS.1770), in LUFS.
class Loudness {
 public:
  Loudness(const Track& left, const Track& right);

  double average() const;  // quiet passages left out
  double loudest() const;  // of its loudest 0.4 s

 private:
  std::vector<double> windows;  // power of 0.4 s, from each tenth of a second on
};
