#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <string>
#include <vector>

#include "compose/Instruments.h"

// A tune as it is written, and then as the notes that it means. Time is counted in steps, keys as on a piano.
struct Tune {
  enum Role { Melody, Chord, Bass, Drum };
  struct Part {  // one player of the band
    Role role;
    std::string name;
    const Instrument* instrument;
    double volume = 0, pan = 0, cut = 1, twice = 0;
    int octave = 4, low = 50, size = 4, key = 60;
  };
  struct Bar {
    int line;  // of the text
    std::vector<std::string> words;
  };
  struct Phrase {  // what somebody does in a section
    std::vector<Bar> bars, end;
    bool repeats = false;  // the bars come again and again, but for those of the end
    std::string leader;    // whom this one follows in thirds and sixths, without bars of his own
  };
  struct Section {
    double from = 0, to = 0;                // loudness at its beginning and end
    std::map<std::string, Phrase> phrases;  // by player, and "chords"
    std::map<std::string, double> lifts;
  };

  struct Harmony {
    double at;
    std::string name;
    std::vector<int> tones;  // semitones above C, the root first
    int bass;
    bool has(int key) const { return std::find(tones.begin(), tones.end(), (key + 120) % 12) != tones.end(); }
  };
  struct Event {  // a note
    size_t part;
    double at, length;
    int key;
    double force;
    int bar, line;
    bool rings = false, grace = false;
  };
  struct Played {
    std::string section;
    int bar, bars;  // where in the tune
  };

  std::string name, cue;
  Place place;
  std::string head, text;  // all lines that it is made of, first those before its sections
  int tonic = 62, steps = 8, beat = 2;
  std::array<int, 7> scale{0, 2, 4, 5, 7, 9, 11};
  double tempo = 100, swing = 50, roomShare = .15, roomSeconds = 1;
  double once = 0;    // seconds of a file that is no loop
  double leadIn = 0;  // seconds before the first bar
  std::vector<Part> parts;
  std::map<std::string, Section> sections;
  std::vector<std::string> order;

  std::vector<Played> played;
  std::vector<Harmony> harmony;
  std::vector<Event> events;
  int bars = 0;

  bool inScale(int key) const {
    return std::any_of(scale.begin(), scale.end(), [&](int step) { return (key - tonic - step) % 12 == 0; });
  }
  size_t harmonyIndex(double step) const {
    auto after = std::upper_bound(harmony.begin(), harmony.end(), step + 1e-6,
                                  [](double at, const Harmony& one) { return at < one.at; });
    return after == harmony.begin() ? 0 : size_t(after - harmony.begin()) - 1;
  }
  const Harmony& harmonyAt(double step) const { return harmony[harmonyIndex(step)]; }
  // Where a step lies in seconds. `swing` is the share of a beat that its first half takes.
  double seconds(double step) const {
    double whole = std::floor(step / beat), part = step / beat - whole, first = swing / 100;
    if (beat == 2 || beat == 4) part = part < .5 ? part * 2 * first : first + (part - .5) * 2 * (1 - first);
    return (whole + part) * 60 / tempo + leadIn;
  }
  // Of the whole file.
  double duration() const { return once > 0 ? once : seconds(bars * steps) - leadIn; }
};
