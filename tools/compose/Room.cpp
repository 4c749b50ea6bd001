/*
 * Runs the room track through eight delay lines that are damped, mixed and fed back, and adds them
 * to both sides. The lengths are primes, so echoes seldom coincide. No tail is appended beyond the
 * end of the mix.
 */
#include "compose/Room.h"

// Eight lines of echoes that feed each other.
void addRoom(Mix& mix, double share, double seconds) {
  if (share <= 0) return;
  constexpr int Lines = 8;
  constexpr size_t lengths[Lines] = {1039, 1201, 1399, 1597, 1787, 2003, 2239, 2473};
  constexpr double Tone = 4200;                 // walls swallow what is higher
  constexpr auto Before = size_t(.012 * Rate);  // until the first echo
  Track lines[Lines];
  size_t at[Lines] = {};
  float back[Lines], dull[Lines] = {};
  for (int i = 0; i < Lines; i++) {
    lines[i].resize(lengths[i]);
    // Each pass loses just enough to be 60 dB down after `seconds`: 1039 samples at 1 s give about
    // .85.
    back[i] = float(std::pow(.001, double(lengths[i]) / Rate / seconds));
  }
  Filter deep(180, .7), bright(Tone * 1.3, .7);  // nothing deep: it only makes mud
  auto soften = float(1 - std::exp(-Turn * Tone / Rate)), gain = float(share * 2);
  for (size_t k = Before; k < mix.left.size(); k++) {
    deep.run(mix.room[k - Before]);
    bright.run(deep.high);
    float out[Lines], sum = 0, in = float(bright.low) * .35f;
    for (int i = 0; i < Lines; i++) {
      out[i] = lines[i][at[i]];
      dull[i] += soften * (out[i] - dull[i]);
      sum += dull[i] * back[i];
    }
    // Taking 2 / Lines of the sum from each line mixes them without adding energy, so `sum` must
    // be complete first.
    for (int i = 0; i < Lines; i++) {
      lines[i][at[i]] = (i % 2 ? -in : in) + dull[i] * back[i] - sum / 4;
      if (++at[i] == lengths[i]) at[i] = 0;
    }
    mix.left[k] += gain * (out[0] + out[2] - out[4] + out[6]);
    mix.right[k] += gain * (out[1] - out[3] + out[5] + out[7]);
  }
}
