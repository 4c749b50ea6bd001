#include "framework/Random.h"

// SplitMix64, by Sebastiano Vigna (public domain): small, quick and good enough for any game.
std::uint32_t Random::draw() {
  state += 0x9E3779B97F4A7C15u;
  std::uint64_t bits = state;
  bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9u;
  bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EBu;
  return std::uint32_t((bits ^ (bits >> 31)) >> 32);
}

int Random::Next(int least, int below) {
  if (below <= least) return least;
  std::uint64_t choices = std::uint64_t(std::int64_t(below) - least);
  return int(least + std::int64_t(choices * draw() >> 32));
}

float Random::part() { return float(draw() >> 8) / float(1 << 24); }
