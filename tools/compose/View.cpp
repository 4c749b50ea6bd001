/*
 * Turns a tune or its finished sound into pictures and figures. The picture of the notes is drawn
 * from the tune's events alone, while the spectrum and the figures are taken from the samples.
 * These two share one path: both channels are averaged, filled up with silence where the sound
 * ends, and transformed into the power of each pitch. Levels in the spectrum and the rise and fall
 * times are measured against the loudest sample of the same mix.
 */
#include "compose/View.h"

#include <complex>

#include "compose/Loudness.h"

namespace {

using Waves = std::vector<std::complex<double>>;

// How much of each pitch is in the waves (a fast Fourier transform). Their count is a power of two.
void transform(Waves& waves) {
  // Each call halves the waves, which is why their count has to be a power of two. A single one is
  // its own result and ends the recursion.
  size_t size = waves.size();
  if (size < 2) return;
  Waves even(size / 2), odd(size / 2);
  for (size_t i = 0; i < size / 2; i++) even[i] = waves[2 * i], odd[i] = waves[2 * i + 1];
  transform(even);
  transform(odd);
  for (size_t i = 0; i < size / 2; i++) {
    // Pitch i and pitch i + size / 2 need the odd half turned by angles half a turn apart, so one
    // product serves both: once added, once subtracted.
    std::complex<double> turned = std::polar(1., -Turn * double(i) / double(size)) * odd[i];
    waves[i] = even[i] + turned;
    waves[i + size / 2] = even[i] - turned;
  }
}

// Power of each pitch between the first and the last sample; what lies outside the sound is silence.
std::vector<double> powers(const Mix& mix, std::ptrdiff_t from, size_t count, bool fades) {
  Waves waves(count);
  for (size_t i = 0; i < count; i++) {
    std::ptrdiff_t at = from + std::ptrdiff_t(i);
    if (at < 0 || size_t(at) >= mix.left.size()) continue;
    // Fades the piece in and out, from 0 at its start to 1 in its middle, so that its cut edges do
    // not show up as pitches of their own.
    double share = fades ? .5 - .5 * std::cos(Turn * double(i) / double(count)) : 1;
    waves[i] = share * (mix.left[size_t(at)] + mix.right[size_t(at)]) / 2;
  }
  transform(waves);
  // The samples are real numbers, so the upper half of the result would only mirror the lower one.
  std::vector<double> all(count / 2);
  for (size_t i = 0; i < all.size(); i++) all[i] = std::norm(waves[i]);
  return all;
}

float peak(const Mix& mix, double from, double to) {
  float most = 0;
  for (auto i = size_t(from); i < std::min(size_t(to) + 1, mix.left.size()); i++)
    most = std::max({most, std::abs(mix.left[i]), std::abs(mix.right[i])});
  return most;
}

}  // namespace

Image notesOf(const Tune& tune) {
  constexpr int Wide = 5, High = 4, Low = 36, Keys = 66;
  constexpr Colour colours[] = {{31, 119, 180, 255}, {214, 39, 40, 255},   {44, 160, 44, 255},
                                {255, 127, 14, 255}, {148, 103, 189, 255}, {140, 86, 75, 255},
                                {227, 119, 194, 255}};
  Image image(tune.bars * tune.steps * Wide, Keys * High, {255, 255, 255, 255});
  auto fill = [&](double left, double right, int top, int bottom, Colour colour) {
    for (int y = std::max(0, top); y < std::min(bottom, image.height); y++)
      for (int x = int(left); x < std::min(int(right), image.width); x++) image.at(x, y) = colour;
  };
  for (int bar = 0; bar < tune.bars; bar++)
    fill(bar * tune.steps * Wide, bar * tune.steps * Wide + 1, 0, image.height, {220, 220, 220, 255});
  for (const Tune::Played& one : tune.played)
    fill(one.bar * tune.steps * Wide, one.bar * tune.steps * Wide + 1, 0, image.height, {0, 0, 0, 255});
  // The melody is drawn in the second round, so it lies over the band.
  for (bool melody : {false, true})
    for (const Tune::Event& event : tune.events) {
      const Tune::Part& part = tune.parts[event.part];
      if (part.role == Tune::Drum || (part.role == Tune::Melody) != melody) continue;
      Colour colour = colours[event.part % std::size(colours)];
      if (!melody)  // the band is paler
        for (std::uint8_t* one : {&colour.r, &colour.g, &colour.b})
          *one = std::uint8_t(180 + *one * 75 / 255);
      // Higher keys lie further up. Key 60 gives (36 + 66 - 60) * 4 = 168 and fills rows 164 to
      // 166, which leaves one row free below it.
      int y = (Low + Keys - event.key) * High;
      fill(event.at * Wide, (event.at + event.length) * Wide - 1, y - High, y - 1, colour);
    }
  return image;
}

Image spectrumOf(const Mix& mix) {
  constexpr int Width = 640, Height = 200;
  constexpr size_t Part = 2048;
  Image image(Width, Height, {0, 0, 0, 255});
  float loudest = peak(mix, 0, double(mix.left.size()));
  double column = double(mix.left.size()) / Width;
  for (int x = 0; x < Width; x++) {
    std::vector<double> power =
        powers(mix, std::ptrdiff_t(x * column) - std::ptrdiff_t(Part / 2), Part, true);
    for (int y = 0; y < Height; y++) {
      double hertz = 60 * std::pow(200, 1 - double(y) / Height);
      // Power grows with the square of the samples, hence the two divisions. The small addend
      // keeps the logarithm finite where a pitch is absent and sets the floor at -90.
      double level = 10 * std::log10(power[size_t(hertz / Rate * Part)] / loudest / loudest + 1e-9);
      auto bright = [&](double from, double to) {
        return std::uint8_t(255 * std::clamp((level - from) / (to - from), 0., 1.));
      };
      image.at(x, y) = {bright(-30, 20), bright(0, 45), bright(-40, 0), 255};
    }
    double level = decibels(peak(mix, x * column, (x + 1) * column) / loudest);
    // The height covers 60 dB: 0 dB is row 0, -30 dB row 100, and what is quieter than -60 dB
    // stays on the last row.
    image.at(x, std::clamp(int(-level / 60 * Height), 0, Height - 1)) = {255, 255, 255, 255};
  }
  return image;
}

std::string figuresOf(const Mix& mix) {
  constexpr double Millisecond = Rate / 1000;
  auto length = double(mix.left.size());
  float loudest = peak(mix, 0, length);
  int first = -1, rise = 0, last = 0;
  for (int i = 0; i * Millisecond < length; i++) {
    float now = peak(mix, i * Millisecond, (i + 1) * Millisecond);
    if (first < 0 && now > loudest * .05f) first = i;
    // Stored one higher, so that 0 can mean "not yet". If the sound starts in millisecond 2 and
    // reaches half its peak in 5, rise is 6 and 6 - 1 - 2 = 3 is printed.
    if (!rise && now >= loudest * .5f) rise = i + 1;
    if (now > loudest * .1f) last = i;
  }
  // The next power of two that holds the whole sound, as transform() needs it: 3000 samples become
  // 4096, the rest silent.
  size_t count = 2;
  while (count < mix.left.size()) count *= 2;
  std::vector<double> power = powers(mix, 0, count, false);
  double all = 0, sum = 0;
  for (double one : power) all += one;
  std::string shares;
  // Adds up the powers from the lowest pitch. next counts tenths and goes 1, 5, 9, for 10, 50 and
  // 90%; the inner loop lets one strong pitch pass several of them at once.
  for (size_t i = 0, next = 1; i < power.size() && next < 10; i++) {
    sum += power[i];
    for (; next < 10 && sum >= all * double(next) / 10; next += 4)
      shares += " " + std::to_string(int(double(i) * Rate / double(count)));
  }
  char text[200];
  std::snprintf(
      text, sizeof text, "%.2f s, %.1f LUFS, rises in %d ms, 20 dB less after %d ms, 10 50 90%% below%s Hz",
      length / Rate, Loudness(mix.left, mix.right).loudest(), rise - 1 - first, last - first, shares.c_str());
  return text;
}
