#pragma once

#include <map>

#include "compose/Instruments.h"
#include "compose/Signal.h"

struct Note {
  double start = 0, length = 0;  // seconds
  double key = 60, force = .8;   // 69 is A of 440 Hz; 0 to 1.2
  double damp = 0;               // ms until silent once the note ends; 0: as the instrument does
};

// Somebody with an instrument: notes in, samples out.
class Player {
 public:
  Player(const Instrument& instrument, Chance& chance) : it(instrument), chance(chance) {}

  void play(const Note& note, Track& into);

 private:
  void strike(const Note& note);
  void strikeSkin(const Note& note);
  void hold(const Note& note);
  void breathe(const Note& note);
  void puff(const Instrument::Puff& puff, const Note& note);
  double body(double hertz) const;
  double envelope(const Note& note, double time) const;

  const Instrument& it;
  Chance& chance;
  Track voice;
  std::map<double, Track> skins;  // a drum differs from stroke to stroke in its strength alone
};
