/*
 * Keeps what lasts from one line or file to the next: theme bars for the tunes that name them, and
 * the section still being filled.
 */
#pragma once

#include <vector>

#include "compose/Tune.h"

// Reads the themes, then the tunes that use them.
class TuneText {
 public:
  TuneText(const Instruments& instruments, Slips& slips) : instruments(instruments), slips(slips) {}

  void readThemes(const std::string& path);
  void readTunes(const std::string& path);

  std::vector<Tune> tunes;

 private:
  using Bars = std::vector<Tune::Bar>;
  void takeLine(Words& words);
  void begin(Words& words);
  void takeHead(Tune& tune, const std::string& word, Words& words);
  void takePlayer(Tune& tune, Tune::Role role, Words& words);
  void takeSection(Tune& tune, const std::string& word, Words& words);
  void takePhrase(Tune::Phrase& phrase, Words& words);
  void takeBars(Bars* bars, Bars* end, Words& words);
  Bars themeBars(std::string name, int line) const;

  // Parts of the tunes point into these, so they have to outlive the tunes.
  const Instruments& instruments;
  Slips& slips;
  std::map<std::string, Bars> themes;  // "raze.open"
  // Null while the head of a tune is read.
  Tune::Section* section = nullptr;
};
