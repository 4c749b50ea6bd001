#pragma once

#include <cstdint>

// Chance: the same seed gives the same row on every machine.
class Random {
 public:
  explicit Random(std::uint64_t seed = 1) : state(seed) {}

  int Next(int below) { return Next(0, below); }
  int Next(int least, int below);  // `least` where there is nothing to choose from
  float part();                    // from 0 to below 1

 private:
  std::uint32_t draw();
  std::uint64_t state;
};
