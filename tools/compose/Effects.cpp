#include "compose/Effects.h"

#include <array>

#include "compose/Loudness.h"
#include "compose/Player.h"
#include "compose/Room.h"

namespace {

double along(const Layer::Glide& glide, double part) {
  if (glide.size() == 1) return glide[0];
  double x = std::clamp(part, 0., .99999) * double(glide.size() - 1);
  auto i = size_t(x);
  return glide[i] * std::pow(glide[i + 1] / glide[i], x - double(i));
}

// What a source gives, sample by sample.
class Voice {
 public:
  Voice(Layer::Source source, Chance& chance) : source(source), chance(chance) {}

  // `step`: the part of a turn that a sample takes; `grains`: the chance of one, for crackling.
  double next(double step, double grains) {
    phase += step;
    double part = phase - std::floor(phase);
    switch (source) {
      case Layer::Sine:
        return std::sin(Turn * part);
      case Layer::Triangle:
        return 4 * std::abs(part - .5) - 1;
      case Layer::Saw:
        return 2 * part - 1 - corner(part, step);
      case Layer::Square:
        return (part < .5 ? 1 : -1) + corner(part, step) - corner(part < .5 ? part + .5 : part - .5, step);
      case Layer::Noise:
        return chance();
      case Layer::Rumble:
        return rumble();
      case Layer::Crackle:
        return crackle(grains);
    }
    return 0;
  }

 private:
  // Rounds the jump of a wave, so that it does not whistle.
  static double corner(double part, double step) {
    if (part < step) return part /= step, part + part - part * part - 1;
    if (part > 1 - step) return part = (part - 1) / step, part * part + part + part + 1;
    return 0;
  }

  // Every octave is as loud as the others.
  double rumble() {
    constexpr double keep[] = {.99886, .99332, .969, .8665, .55};
    constexpr double take[] = {.0555179, .0750759, .153852, .3104856, .5329522};
    double white = chance(), sum = white * .5362;
    for (size_t i = 0; i < slow.size(); i++) sum += slow[i] = keep[i] * slow[i] + take[i] * white;
    return sum * .45;
  }

  // Single grains: leaves, snow, embers.
  double crackle(double grains) {
    if ((chance() + 1) / 2 < grains) {
      age = 0;
      strength = .3 + .7 * std::abs(chance());
      click = chance();
    }
    return age < 60 ? strength * (.5 * click + chance()) * std::exp(-age++ / 14.) * 2 : 0;
  }

  Layer::Source source;
  Chance& chance;
  double phase = 0, strength = 0, click = 0;
  std::array<double, 5> slow{};
  int age = 60;
};

// Three resonances make a throat.
class Throat {
 public:
  Throat(char vowel, double higher) {
    static const std::map<char, std::array<double, 3>> vowels = {
        {'a', {750, 1200, 2700}}, {'e', {480, 1900, 2600}}, {'i', {300, 2200, 3000}},
        {'o', {480, 850, 2500}},  {'u', {330, 700, 2300}},  {'m', {260, 1000, 2100}}};
    for (size_t i = 0; i < 3; i++) resonances[i].tune(vowels.at(vowel)[i] * std::pow(higher, .3), 7);
  }
  double run(double x) {
    for (Filter& one : resonances) one.run(x);
    return 2 * resonances[0].band + 1.2 * resonances[1].band + .4 * resonances[2].band;
  }

 private:
  std::array<Filter, 3> resonances;
};

Track sound(const Layer& it, double higher, double stretch, Chance& chance) {
  constexpr size_t Step = 16;  // samples between two looks at what changes slowly
  double up = it.up * stretch, stays = up + it.hold * stretch, whole = stays + it.down * stretch;
  auto level = [&](double time) {
    if (time < up) return time / up;
    if (time < stays) return 1.;
    double part = std::min(1., (time - stays) / (whole - stays));
    return std::exp(-3 * part) * (1 - part);
  };
  Track out(size_t(whole / 1000 * Rate));
  Voice voice(it.source, chance);
  Throat throat(it.vowel ? it.vowel : 'a', higher);
  Filter filter, second;
  double growling = 0, step = 0, grains = 0, loud = 1, before = it.up > 0 ? 0 : 1, after = before;
  for (size_t i = 0; i < out.size(); i++) {
    if (i % Step == 0) {
      double time = double(i) * 1000 / Rate, part = time / whole, turn = Turn * time / 1000;
      step =
          along(it.pitch, part) * higher * std::exp2(it.bend / 1200 * std::sin(it.bendHertz * turn)) / Rate;
      grains = along(it.rate, part) / Rate;
      if (it.pass != Layer::All) {
        double cut = along(it.cut, part) * std::pow(higher, .6);
        filter.tune(cut, it.q);
        second.tune(cut, .6);
        loud = it.pass == Layer::Band ? std::sqrt(it.q * 2500 / std::max(200., cut) + 1) : 1;
      }
      before = after;
      double next = time + Step * 1000 / Rate;
      after = level(next) * (1 - it.shake * (.5 - .5 * std::cos(it.shakeHertz * Turn * next / 1000)));
    }
    double bend = 1;
    if (it.growl > 0) bend += it.growl * std::sin(Turn * (growling += step * it.growlRatio));
    double x = voice.next(step * bend, grains);
    if (it.vowel) x = throat.run(x);
    if (it.pass != Layer::All) {
      filter.run(x);
      x = it.pass == Layer::High ? filter.high : filter.band * loud;
      if (it.pass == Layer::Low) second.run(filter.low), x = second.low;
    }
    out[i] = float(x * .5 * (before + (after - before) * double(i % Step) / Step));
  }
  return out;
}

// The repetitions of an instrument walk through its pitches, and on in the next octave.
Track note(const Layer& it, int time, double higher, double stretch, Player& player) {
  size_t size = it.pitch.size();
  double octave = std::pow(it.pitch.back() < it.pitch[0] ? .5 : 2, time / int(size));
  double key = 69 + 12 * std::log2(it.pitch[size_t(time) % size] * octave * higher / 440);
  bool held = it.instrument->held;
  Track track;
  player.play({0, (held ? it.up + it.hold : it.hold) * stretch / 1000, key, .9, held ? 0 : it.down * stretch},
              track);
  return track;
}

Mix layers(const Effect& effect, const Effect::File& file) {
  Chance chance(file.cue);
  Mix mix;
  for (const Layer& it : effect.layers) {
    for (int time = 0; time < it.times; time++) {
      double stray = time > 0 ? it.loose : 0;
      double at = (it.at + time * it.every * (1 + stray * chance())) * file.stretch / 1000;
      double higher = std::exp2((file.shift + time * it.shift + 12 * stray * chance()) / 12);
      double gain = factor(it.volume + time * it.fade);
      auto start = size_t(std::max(0., at) * Rate);
      if (it.instrument) {
        Player player(*it.instrument, chance);
        mix.add(note(it, time, higher, file.stretch, player), start, gain, it.pan, it.instrument->room);
      } else {
        mix.add(sound(it, higher, file.stretch, chance), start, gain, it.pan, 1);
      }
    }
  }
  return mix;
}

constexpr double MostPressed = 12;  // dB by which the peaks may be lowered

// Turns peaks into the gain that keeps them below full scale: down within a millisecond before each, and
// gently back. A click at the start of a blow would else decide how loud the blow can be.
void press(Track& peaks) {
  constexpr float Top = 1.25f;  // what is left is bent
  constexpr size_t Ahead = 44;
  Track gains(peaks.size(), 1.f);
  for (size_t i = 0; i < peaks.size(); i++)
    for (size_t k = 0; peaks[i] > Top && k <= std::min(i, Ahead); k++)
      gains[i - k] = std::min(gains[i - k], Top / peaks[i]);
  float now = 1;
  for (float& gain : gains) gain = now = std::min(gain, now + (1 - now) * .003f);
  double sum = 0;
  for (size_t i = 0; i < peaks.size(); i++) {  // the mean of what was held before each peak has no corners
    sum += gains[i];
    if (i > Ahead) sum -= gains[i - Ahead - 1];
    peaks[i] = float(sum / double(std::min(i, Ahead) + 1));
  }
}

// So much louder, and as long as its `peaks`.
Mix raised(Mix mix, Track peaks, float gain) {
  for (float& peak : peaks) peak *= gain;
  press(peaks);
  for (Track* side : {&mix.left, &mix.right}) {
    side->resize(peaks.size());
    for (size_t i = 0; i < side->size(); i++)
      (*side)[i] = bent((*side)[i] * gain * peaks[i] * std::min(1.f, float(side->size() - i) / 100));
  }
  return mix;
}

}  // namespace

double shortfall(const Effect& effect, const Mix& mix, double volume) {
  return effect.loud - 12 - volume - Loudness(mix.left, mix.right).loudest();
}

Mix perform(const Effect& effect, const Effect::File& file, double volume) {
  Mix mix = layers(effect, file);
  for (Track* side : {&mix.left, &mix.right}) {
    Filter deep(70, .7);  // nobody hears what is below, it only takes room
    for (float& x : *side) deep.run(x), x = float(deep.high);
  }
  if (effect.roomShare > 0) {
    mix.fit(mix.left.size() + size_t(effect.roomSeconds * Rate));
    addRoom(mix, effect.roomShare, effect.roomSeconds);
  }
  Track peaks(mix.left.size());
  for (size_t i = 0; i < peaks.size(); i++)
    peaks[i] = std::max(std::abs(mix.left[i]), std::abs(mix.right[i]));
  float top = *std::max_element(peaks.begin(), peaks.end());
  while (peaks.size() > 1 && peaks.back() < top * .0005f) peaks.pop_back();
  // `loud` holds for a cue that is played at -12 dB. What the game does to this one is evened out, as far as
  // the file has room. Pressing makes it softer again, hence the further tries.
  Mix result = mix;
  double gain = 0;
  for (int tries = 0; tries < 4; tries++) {
    gain = std::min(gain + shortfall(effect, result, volume), MostPressed - decibels(top));
    result = raised(mix, peaks, float(factor(gain)));
  }
  return result;
}
