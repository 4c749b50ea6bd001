/*
 * Measures loudness by filtering both sides as the ear does, then storing the mean power of
 * overlapping 0.4 s windows. The constructor does all the filtering; both queries only read
 * `windows` and turn power into LUFS. The right track must be at least as long as the left, whose
 * size drives the loop.
 */
#include "compose/Loudness.h"

namespace {

using Both = double __attribute__((vector_size(16)));  // left and right

struct Biquad {
  double b0, b1, b2, a1, a2;
  Both first{}, second{};

  Both run(Both x) {
    Both y = b0 * x + first;
    // This needs the old `second`, so it comes before the update of `second`.
    first = b1 * x - a1 * y + second;
    second = b2 * x - a2 * y;
    return y;
  }
};

// The head lifts what lies above 1.7 kHz.
Biquad head() {
  double k = std::tan(Turn / 2 * 1681.97445 / Rate), q = .70717524, high = factor(3.99984385);
  double band = std::pow(high, .49966677), a = 1 + k / q + k * k;
  return {(high + band * k / q + k * k) / a, 2 * (k * k - high) / a, (high - band * k / q + k * k) / a,
          2 * (k * k - 1) / a, (1 - k / q + k * k) / a};
}

// Deep rumbling is hardly heard.
Biquad ear() {
  double k = std::tan(Turn / 2 * 38.1354709 / Rate), q = .50032704, a = 1 + k / q + k * k;
  return {1, -2, 1, 2 * (k * k - 1) / a, (1 - k / q + k * k) / a};
}

double lufs(double power) { return -.691 + 10 * std::log10(power + 1e-12); }

}  // namespace

Loudness::Loudness(const Track& left, const Track& right) {
  Biquad first = head(), second = ear();
  const auto tenth = size_t(Rate / 10);
  std::vector<double> tenths;
  for (size_t at = 0; at < left.size(); at += tenth) {
    Both power{};
    for (size_t i = at; i < std::min(at + tenth, left.size()); i++) {
      Both heard = second.run(first.run(Both{left[i], right[i]}));
      power += heard * heard;
    }
    tenths.push_back((power[0] + power[1]) / (4. * double(tenth)));
  }
  // Four tenths make one window, so even an empty track leaves loudest() an element to find.
  tenths.resize(std::max<size_t>(4, tenths.size()));
  for (size_t i = 0; i + 4 <= tenths.size(); i++)
    windows.push_back(tenths[i] + tenths[i + 1] + tenths[i + 2] + tenths[i + 3]);
}

double Loudness::average() const {
  auto above = [&](double gate) {
    double sum = 0;
    int count = 0;
    for (double power : windows)
      if (power > gate) sum += power, count++;
    return count ? sum / count : 0;
  };
  // The inner call drops windows below about -70 LUFS, the outer one those 10 dB under the mean
  // that is left. In silence both give 0, which lufs() turns into about -120.7.
  return lufs(above(above(1e-7) / 10));
}

double Loudness::loudest() const { return lufs(*std::max_element(windows.begin(), windows.end())); }
