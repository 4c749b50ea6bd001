#pragma once

#include <map>
#include <string>
#include <vector>

#include "compose/Words.h"

// How an instrument sounds. content/sounds/README.md explains the words; levels are in dB.
struct Instrument {
  struct Mode {
    double ratio, level, life;
  };
  struct Knock {
    double hertz, level, milliseconds;
  };
  struct Puff {  // a burst of noise: pick, skin, breath, seeds
    double hertz, q, rise, fall, level;
  };
  struct Table {  // overtones at one key
    double key;
    std::vector<double> levels;
  };

  std::string name;
  bool held = false;  // lasts as long as the note; else it is struck, rings and dies
  double level = 0, room = 1;
  std::vector<double> body;  // Hz and dB in turn
  std::vector<Puff> puffs;

  double ring = 2, ringOctave = .6, damp = .15, touch = 0, tilt = -6, force = 4, stiff = 0, twin = 0, off = 0;
  double drop = 0, dropTime = 30, strum = 0;
  std::vector<Mode> modes;
  std::vector<Knock> knocks;

  double attack = 40, release = 80, vibrato = 0, vibratoHertz = 5.2, breath = -99, soft = 6, scoop = 0;
  std::vector<double> copies{0};  // cents
  std::vector<Table> tables;
};

using Instruments = std::map<std::string, Instrument, std::less<>>;

Instruments readInstruments(const std::string& path, Slips& slips);
