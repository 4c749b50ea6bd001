#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string_view>
#include <vector>

// What everything that makes samples has in common.

constexpr double Rate = 44100;  // samples a second
constexpr double Turn = 6.283185307179586;

// Of a key of the piano: 69 is the A of 440 Hz, each octave has 12.
inline double hertz(double key) { return 440 * std::exp2((key - 69) / 12); }
inline double factor(double decibels) { return std::pow(10, decibels / 20); }
inline double decibels(double factor) { return 20 * std::log10(factor + 1e-12); }

// Straight up to -4 dB, then bending, so that nothing passes -1.5 dB: the encoder overshoots. It has no
// memory, and a loop stays a loop.
inline float bent(float x) {
  constexpr float Knee = .63f, Top = .84f;
  float size = std::abs(x);
  return size < Knee ? x : std::copysign(Knee + (Top - Knee) * std::tanh((size - Knee) / (Top - Knee)), x);
}

using Track = std::vector<float>;

// Noise and small accidents. One name always gives the same ones, so the same text gives the same sound.
class Chance {
 public:
  explicit Chance(std::string_view name) {
    for (char letter : name) state = state * 31 + std::uint64_t(letter);
  }
  double operator()() {  // -1 to 1
    state = state * 6364136223846793005u + 1442695040888963407u;
    return double(state >> 33) / double(1u << 30) - 1;
  }

 private:
  std::uint64_t state = 1;
};

// Splits a sound into what is below, around and above a frequency, which may move while it runs.
class Filter {
 public:
  Filter() = default;
  Filter(double hertz, double q) { tune(hertz, q); }

  void tune(double hertz, double q) {
    g = std::tan(Turn / 2 * std::clamp(hertz, 10.0, 0.45 * Rate) / Rate);
    k = 1 / q;
    d = 1 / (1 + g * (g + k));
  }
  void run(double x) {
    double v1 = d * (first + g * (x - second)), v2 = second + g * v1;
    first = 2 * v1 - first;
    second = 2 * v2 - second;
    low = v2;
    band = k * v1;
    high = x - band - v2;
  }

  double low = 0, band = 0, high = 0;

 private:
  double g = 0, k = 1, d = 1, first = 0, second = 0;
};

// A sound with its two sides, and what of it goes into the room.
struct Mix {
  Track left, right, room;

  void fit(size_t samples) {
    if (left.size() >= samples) return;
    for (Track* track : {&left, &right, &room}) track->resize(samples);
  }
  // `pan`: -1 is left, 1 is right.
  void add(const Track& track, size_t at, double gain, double pan, double share) {
    fit(at + track.size());
    auto l = float(gain * std::cos((pan + 1) * Turn / 8) * std::sqrt(2.));
    auto r = float(gain * std::sin((pan + 1) * Turn / 8) * std::sqrt(2.));
    auto s = float(gain * share);
    for (size_t i = 0; i < track.size(); i++) {
      left[at + i] += l * track[i];
      right[at + i] += r * track[i];
      room[at + i] += s * track[i];
    }
  }
};
