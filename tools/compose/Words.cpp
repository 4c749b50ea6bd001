/*
 * Hands out the words of a line, reads them as numbers or keys where asked, and collects the fault
 * of each line so that the lines after it are still read.
 */
#include "compose/Words.h"

#include "compose/Signal.h"

const std::string& Words::next() {
  if (!more()) throw Fault{"a word is missing at the end"};
  return line.words[at++];
}

double Words::number(double least, double most) {
  const std::string& word = next();
  double value = 0;
  if (!::number(word, value)) throw Fault{word + " is no number"};
  if (value < least || value > most) throw Fault{word + " is beyond what makes sense here"};
  return value;
}

int keyOf(const std::string& note) {
  constexpr std::string_view names = "C D EF G A B";
  size_t at = 1;
  while (at < note.size() && (note[at] == '#' || note[at] == 'b')) at++;
  int octave = 0;
  size_t name = note.empty() || note[0] == ' ' ? names.npos : names.find(note[0]);
  if (name == names.npos || !number(note.substr(at), octave) || octave < -1 || octave > 9)
    throw Fault{note + " is no note such as F#3"};
  // The place of a letter in names is its distance from C in semitones. F#3 is 5 + 12 * 4 + 1 =
  // 54.
  int key = int(name) + 12 * (octave + 1);
  for (size_t i = 1; i < at; i++) key += note[i] == '#' ? 1 : -1;
  return key;
}

void readText(const std::string& path, Slips& slips, const std::function<void(Words&)>& take) {
  for (const Line& line : readLines(path, slips)) {
    try {
      Words words(line);
      take(words);
      // Words left over are a fault, too, so take has to use up the line.
      if (words.more()) throw Fault{"nobody understands " + words.next()};
    } catch (const Fault& fault) {
      slips.add(line.place, fault.reason);
    }
  }
}
