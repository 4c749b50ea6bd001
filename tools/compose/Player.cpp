/*
 * Turns one note at a time into samples and mixes them into a track. play() picks one way to make
 * the tone: a steady wave for held instruments, a sagging skin where there is a drop, else a sum
 * of dying partials; then it lays the noise bursts on top. They all write to the shared `voice`,
 * which play() clears first and adds to the target at the end. Random numbers come from one shared
 * Chance, so the order of the draws decides how this note and later ones sound.
 */
#include "compose/Player.h"

#include <array>

namespace {

constexpr double Longest = 7;  // seconds that a string may ring

using Lanes = float __attribute__((vector_size(32)));

// Adds a dying sine, eight samples at a time: each is an arrow that turns and shrinks. `angle` and `shrink`
// are those of one sample.
__attribute__((target_clones("avx2", "default"))) void addPartial(float* out, size_t count, double level,
                                                                  double angle, double shrink) {
  // Adding `im`, the sine, lets the partial begin at zero. Only whole groups of eight are written:
  // a count of 20 fills 16 samples.
  Lanes re, im;
  for (int i = 0; i < 8; i++) {
    double size = level * std::pow(shrink, i);
    re[i] = float(size * std::cos(angle * i));
    im[i] = float(size * std::sin(angle * i));
  }
  double size = std::pow(shrink, 8);
  auto turnRe = float(size * std::cos(angle * 8)), turnIm = float(size * std::sin(angle * 8));
  for (size_t at = 0; at + 8 <= count; at += 8) {
    Lanes sum;
    __builtin_memcpy(&sum, out + at, sizeof sum);
    sum += im;
    __builtin_memcpy(out + at, &sum, sizeof sum);
    Lanes turned = re * turnRe - im * turnIm;
    im = re * turnIm + im * turnRe;
    re = turned;
  }
}

// One turn of a wave, soft and loud, as a table.
class Wave {
 public:
  static constexpr int Size = 2048, Shift = 21;  // of 32 bits, those above choose the entry

  Wave(const std::vector<double>& soft, const std::vector<double>& loud) {
    for (int i = 0; i < Size; i++) {
      // Each overtone's sine follows from the two before it.
      double twice = 2 * std::cos(Turn * i / Size), now = std::sin(Turn * i / Size), before = 0;
      double low = 0, high = 0;
      for (size_t k = 0; k < soft.size(); k++) {
        low += soft[k] * now;
        high += loud[k] * now;
        double next = twice * now - before;
        before = now;
        now = next;
      }
      entries[size_t(i)] = {float(low), float(high - low)};
    }
    // A copy of the first entry, so that at() can read one past the last without a wrap.
    entries[Size] = entries[0];
  }

  // `brightness` leads from the soft to the loud wave.
  float at(std::uint32_t phase, float brightness) const {
    const Entry &a = entries[phase >> Shift], &b = entries[(phase >> Shift) + 1];
    float part = float(phase & ((1u << Shift) - 1)) * (1.f / float(1u << Shift));
    return a.soft + part * (b.soft - a.soft) + brightness * (a.more + part * (b.more - a.more));
  }

 private:
  struct Entry {
    float soft, more;
  };
  std::array<Entry, Size + 1> entries;
};

}  // namespace

void Player::play(const Note& note, Track& into) {
  voice.clear();
  if (it.held)
    hold(note);
  else if (it.drop > 0)
    strikeSkin(note);
  else if (it.ring > 0)
    strike(note);
  for (const Instrument::Puff& one : it.puffs) puff(one, note);
  auto at = size_t(std::lround(std::max(0., note.start) * Rate));
  if (into.size() < at + voice.size()) into.resize(at + voice.size());
  auto gain = float(factor(it.level));
  for (size_t i = 0; i < voice.size(); i++) into[at + i] += gain * voice[i];
}

// How much the box lets through: straight lines between the points, on a scale of octaves.
double Player::body(double hertz) const {
  // Pairs of Hz and dB, rising in Hz. With 100, 0, 400, 6 a tone of 200 Hz lies halfway in octaves
  // and gets 3 dB; outside the points the nearest level holds.
  const std::vector<double>& points = it.body;
  if (points.empty()) return 0;
  if (hertz <= points[0]) return points[1];
  for (size_t i = 2; i < points.size(); i += 2) {
    if (hertz >= points[i]) continue;
    double part = std::log(hertz / points[i - 2]) / std::log(points[i] / points[i - 2]);
    return points[i - 1] + part * (points[i + 1] - points[i - 1]);
  }
  return points.back();
}

// Strings, bars and bells: a sum of dying sines.
void Player::strike(const Note& note) {
  struct Partial {
    double hertz, level, life;  // seconds until 60 dB less
  };
  std::vector<Partial> partials;
  double power = 0, longest = 0;
  auto add = [&](double hertz, double level, double life) {
    if (hertz > 15000 || level < -70) return;
    partials.push_back({hertz, factor(level), life});
    power += factor(level) * factor(level);
    longest = std::max(longest, life);
  };

  double base = hertz(note.key), life = it.ring * std::pow(it.ringOctave, (note.key - 60) / 12);
  // A force of .8 changes nothing; 1.2 with `it.force` at 4 adds 4 dB for each octave above the
  // base, .4 takes 4 away.
  double harder = it.force * (note.force - .8) / .4;  // dB an octave
  for (const Instrument::Mode& mode : it.modes)
    add(base * mode.ratio, mode.level + (mode.ratio > 1 ? harder * std::log2(mode.ratio) : 0),
        life * mode.life);
  for (int k = 1; k <= 40 && it.modes.empty(); k++) {
    double hertz = base * k * std::sqrt(1 + it.stiff * k * k), dies = life / (1 + it.damp * (k - 1));
    double level = (it.tilt + harder) * std::log2(k) + body(hertz);
    // Overtones with a node at the touched point nearly vanish: at .25 the fourth meets sin(pi) =
    // 0, and the floor of .03 leaves it about 30 dB down.
    if (it.touch > 0) level += decibels(std::max(.03, std::abs(std::sin(Turn / 2 * k * it.touch))));
    if (it.twin > 0 && k <= 6) {  // a string swings in two directions, a hair apart: the tone breathes
      add(hertz, level - 2, dies);
      add(hertz * std::exp2(it.twin / 1200), level - 8, dies * 1.6);
    } else {
      add(hertz, level, dies);
    }
  }
  if (partials.empty()) return;
  // Taken before the knocks are added, so they do not change the scale. Adding decibels(tone) to
  // their level makes up for the division by `tone` below.
  double tone = std::sqrt(power);
  for (const Instrument::Knock& knock : it.knocks)
    add(knock.hertz, knock.level + decibels(tone), knock.milliseconds / 1000);

  double off = (note.damp > 0 ? note.damp : it.off) / 1000;
  double seconds = std::min(Longest, off > 0 ? std::min(longest, note.length + off) : longest);
  auto length = size_t(seconds * Rate);
  // Eight spare samples, because addPartial() leaves a remainder unwritten; they are cut off again
  // afterwards.
  voice.assign(length + 8, 0);
  for (const Partial& one : partials) {
    double level = one.level * note.force / tone;
    // A partial 20 dB below the whole with a life of 3 s is worked out for 3 * 60 / 60 = 3 s. One
    // that starts 80 dB down or more gives zero or less and is skipped, as a negative time cannot
    // become a size_t.
    double heard = one.life * (80 + decibels(one.level / tone)) / 60;  // then it is 80 dB below the whole
    if (heard <= 0) continue;
    addPartial(voice.data(), std::min(voice.size(), size_t(heard * Rate)), level, Turn * one.hertz / Rate,
               std::pow(.001, 1 / (one.life * Rate)));
  }
  voice.resize(length);

  if (off > 0) {
    double stop = std::pow(.001, 1 / (off * Rate)), gain = 1;
    for (auto i = size_t(note.length * Rate); i < length; i++) voice[i] *= float(gain *= stop);
  }
  // Ramps of about 0.8 ms and 9 ms keep the ends from clicking; a shorter voice limits them to its
  // own length.
  size_t in = std::min<size_t>(length, 35), out = std::min<size_t>(length, 400);
  for (size_t i = 0; i < in; i++) voice[i] *= float(i) / float(in);
  for (size_t i = 0; i < out; i++) voice[length - 1 - i] *= float(i) / float(out);
}

// The pitch of a skin sags after the stroke.
void Player::strikeSkin(const Note& note) {
  // Worked out once for each key at full strength, then copied and scaled by force. The + 1 in the
  // size below keeps the stored track from being empty, which would mean not yet made.
  Track& skin = skins[note.key];
  if (skin.empty()) {
    double life = it.ring * std::pow(it.ringOctave, (note.key - 60) / 12), longest = 0, power = 0, phase = 0;
    for (const Instrument::Mode& mode : it.modes) {
      longest = std::max(longest, life * mode.life);
      power += factor(mode.level) * factor(mode.level);
    }
    skin.resize(size_t(std::min(Longest, longest) * Rate) + 1);
    for (size_t i = 0; i < skin.size(); i++) {
      double time = double(i) / Rate, x = 0;
      // The pitch moves, so the phase is summed sample by sample. With a drop of 1200 the stroke
      // starts an octave high; after `dropTime` ms about 441 cents remain.
      phase += hertz(note.key) * std::exp2(it.drop / 1200 * std::exp(-time * 1000 / it.dropTime)) / Rate;
      for (const Instrument::Mode& mode : it.modes)
        x += factor(mode.level) * std::exp(-6.9 * time / (life * mode.life)) *
             std::sin(Turn * phase * mode.ratio);
      skin[i] = float(x / std::sqrt(power) * std::min(1., double(i) / 35) *
                      std::min(1., double(skin.size() - 1 - i) / 400));
    }
  }
  voice = skin;
  for (float& x : voice) x *= float(note.force);
}

double Player::envelope(const Note& note, double time) const {
  // The attack takes at most 60% of the note, so a short note still reaches full level: 40 ms
  // shrink to 30 in a note of 50 ms.
  double attack = std::min(it.attack / 1000, note.length * .6), release = it.release / 1000;
  double level = time < attack ? .5 - .5 * std::cos(Turn / 2 * time / attack) : 1;
  if (time <= note.length) return level;
  double left = std::max(0., 1 - (time - note.length) / release);
  return level * left * left * (3 - 2 * left);
}

// Wind, reed and bow: a steady row of overtones that grows brighter as it grows louder.
void Player::hold(const Note& note) {
  double base = hertz(note.key), power = 0;
  size_t above = 0;
  while (above + 1 < it.tables.size() && it.tables[above].key < note.key) above++;
  const Instrument::Table& b = it.tables[above];
  // Between tables at 60 and 72, key 63 takes a quarter of the upper one. Below the first or above
  // the last, `a` and `b` are the same table and `part` is 0.
  const Instrument::Table& a = it.tables[above && note.key < b.key ? above - 1 : above];
  double part = a.key == b.key ? 0 : std::clamp((note.key - a.key) / (b.key - a.key), 0., 1.);
  auto level = [](const Instrument::Table& table, size_t k) {  // beyond its end 2 dB less with each overtone
    size_t size = table.levels.size();
    return k < size ? table.levels[k] : table.levels.back() - 2. * double(k + 1 - size);
  };
  std::vector<double> soft, loud;
  for (size_t k = 0; k < 32 && base * double(k + 1) < 12000; k++) {
    double octaves = std::log2(k + 1);
    double whole = level(a, k) + part * (level(b, k) - level(a, k)) + body(base * double(k + 1)) +
                   it.force * (note.force - .8) / .4 * octaves;
    double sign = (k * (k + 1) / 2) % 2 ? -1 : 1;  // keeps the peaks of the wave low; the ear does not mind
    loud.push_back(sign * factor(whole));
    soft.push_back(sign * factor(whole - it.soft * octaves));
    power += loud[k] * loud[k];
  }
  if (loud.empty()) return;
  Wave wave(soft, loud);

  constexpr size_t Step = 16;  // samples between two looks at what changes slowly
  size_t length = size_t((note.length + it.release / 1000) * Rate) / Step * Step;
  voice.assign(length, 0);
  auto scale = float(note.force / std::sqrt(power * double(it.copies.size())));
  double drift = chance() * 1.5, rate = it.vibratoHertz * (1 + .06 * chance()), start = chance() * .5;
  for (size_t copy = 0; copy < it.copies.size(); copy++) {
    // Signed first: a negative double has no defined conversion to an unsigned type. Each copy
    // draws its own starting point in the wave.
    auto phase = std::uint32_t(std::int64_t(chance() * 2e9));
    double life = 0;  // nobody holds a note perfectly still
    float before = 0;
    for (size_t at = 0; at < length; at += Step) {
      double time = double(at + Step) / Rate, in = std::clamp((time - .22) / .35, 0., 1.);
      double swing = in * std::sin(Turn * rate * time + start);
      life += .019 * (.25 * chance() - life);
      double cents =
          it.copies[copy] + drift + it.vibrato * swing - it.scoop * std::exp(-time / .03) + 90 * life;
      // 2^32 is one turn, so 441 Hz advances by about 42949673 a sample and overflow wraps by
      // itself. 5.7779e-4 is about ln(2) / 1200, a straight line for small cents: 100 give 1.0578,
      // where the exact ratio is 1.0595.
      auto turn = std::uint32_t(base * (1 + cents * 5.7779e-4) / Rate * 4294967296.);
      auto after =
          float(envelope(note, time) * (copy ? .55 : 1) * (1 + 1.5 * life + (it.vibrato > 0) * .04 * swing));
      for (size_t i = 0; i < Step; i++) {
        float now = before + (after - before) * (float(i) / Step);
        voice[at + i] += scale * now * wave.at(phase, now * .9f);
        phase += turn;
      }
      before = after;
    }
  }
  if (it.breath > -90) breathe(note);
}

// Air, a little more at the start of a note.
void Player::breathe(const Note& note) {
  constexpr size_t Step = 64;
  Filter low(hertz(note.key) * 1.5, .7), high(3500, .6);
  double gain = factor(it.breath) * note.force * 2, level = 0;
  for (size_t i = 0; i < voice.size(); i++) {
    double time = double(i) / Rate;
    if (i % Step == 0) level = gain * envelope(note, time) * (1 + 2.5 * std::exp(-time / .035));
    low.run(chance());
    high.run(low.high);
    voice[i] += float(level * high.low);
  }
}

void Player::puff(const Instrument::Puff& puff, const Note& note) {
  auto length = size_t((puff.rise + puff.fall) / 1000 * Rate);
  if (voice.size() < length) voice.resize(length);
  Filter filter(puff.hertz, puff.q);
  // The root evens out the bands: the narrower one is (hertz / q), the less noise gets through.
  // 750 Hz at a `q` of 1 gains a factor of 2.
  double gain = factor(puff.level + 6 * (note.force - .8) / .4) * note.force * 1.5 *
                std::sqrt(puff.q * 3000 / puff.hertz);
  double fade = std::exp(-5000 / (puff.fall * Rate)), falling = 1;
  for (size_t i = 0; i < length; i++) {
    double time = double(i) * 1000 / Rate, level = time / puff.rise;
    // The straight line brings the end to 0, where the exponential alone would leave e^-5. With a
    // rise of 0 the first sample already comes here, which replaces 0 / 0.
    if (time >= puff.rise) level = (falling *= fade) * (1 - (time - puff.rise) / puff.fall);
    filter.run(chance());
    voice[i] += float(gain * level * filter.band);
  }
}
