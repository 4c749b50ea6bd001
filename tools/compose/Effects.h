#pragma once

#include <vector>

#include "compose/Instruments.h"
#include "compose/Signal.h"

// One sound in an effect. Times are in ms, glides go evenly through their values.
struct Layer {
  enum Source { Sine, Triangle, Saw, Square, Noise, Rumble, Crackle };
  enum Pass { All, Low, High, Band };
  using Glide = std::vector<double>;

  Source source = Sine;
  const Instrument* instrument = nullptr;  // in place of a source
  Glide pitch{440}, cut{1000}, rate{400};  // Hz, Hz, grains a second
  Pass pass = All;
  char vowel = 0;
  double at = 0, up = 2, hold = 0, down = 100, volume = 0, q = .8, pan = 0;
  double shake = 0, shakeHertz = 8, bend = 0, bendHertz = 6, growl = 0, growlRatio = 1.4;
  int times = 1;
  double every = 0, fade = 0, shift = 0, loose = 0;  // from one repetition to the next
};

struct Effect {
  struct File {  // the same sound, higher or longer
    std::string cue;
    Place place;
    double shift = 0, stretch = 1;
  };

  std::vector<File> files;
  std::vector<Layer> layers;
  double loud = -14;  // LUFS of its loudest 0.4 s, as the player hears it
  double roomShare = 0, roomSeconds = .5;
  std::string text;
};

std::vector<Effect> readEffects(const std::string& path, const Instruments& instruments, Slips& slips);

// `volume` is what the game will add, in dB.
Mix perform(const Effect& effect, const Effect::File& file, double volume);
// By how many dB the player hears it softer than it is written.
double shortfall(const Effect& effect, const Mix& mix, double volume);
