/*
 * Reads instruments from text: a line with "struck" or "held" opens one, perhaps as a copy of one
 * above, and the lines after it change its fields. Single numbers go through a table of member
 * pointers, while lists are handled word by word. Once the whole text is read, each instrument is
 * checked, and a failed check is reported at the place of its heading.
 */
#include "compose/Instruments.h"

#include <set>

namespace {

using Number = double Instrument::*;

const std::map<std::string_view, std::vector<Number>> numbers = {
    {"level", {&Instrument::level}},
    {"room", {&Instrument::room}},
    {"ring", {&Instrument::ring, &Instrument::ringOctave}},
    {"damp", {&Instrument::damp}},
    {"touch", {&Instrument::touch}},
    {"tilt", {&Instrument::tilt, &Instrument::force}},
    {"stiff", {&Instrument::stiff}},
    {"twin", {&Instrument::twin}},
    {"off", {&Instrument::off}},
    {"drop", {&Instrument::drop, &Instrument::dropTime}},
    {"strum", {&Instrument::strum}},
    {"attack", {&Instrument::attack}},
    {"release", {&Instrument::release}},
    {"vibrato", {&Instrument::vibrato, &Instrument::vibratoHertz}},
    {"breath", {&Instrument::breath}},
    {"soft", {&Instrument::soft}},
    {"scoop", {&Instrument::scoop}},
};

// Takes the rest of the line and asks for at least one number, so it can only stand last.
std::vector<double> list(Words& words) {
  std::vector<double> values;
  do values.push_back(words.number());
  while (words.more());
  return values;
}

void readWord(Instrument& it, const std::string& word, bool first, Words& words) {
  if (auto found = numbers.find(word); found != numbers.end()) {
    for (Number number : found->second) it.*number = words.number();
    return;
  }
  // A list that is named again replaces the one that was taken over.
  auto fresh = [&](auto& rows) -> auto& {
    // `first` holds once per word and instrument: after "like", the first "mode" line clears the
    // copied modes and the second adds to the new ones.
    if (first) rows.clear();
    return rows;
  };
  // Braces keep the order in which the numbers stand.
  if (word == "mode") {
    fresh(it.modes).push_back({words.positive(), words.number(), words.positive()});
  } else if (word == "knock") {
    fresh(it.knocks).push_back({words.positive(), words.number(), words.positive(5000)});
  } else if (word == "puff") {
    fresh(it.puffs).push_back(
        {words.positive(), words.positive(), words.positive(2000), words.positive(5000), words.number()});
  } else if (word == "at") {
    fresh(it.tables).push_back({words.number(), list(words)});
  } else if (word == "copies") {
    it.copies = list(words);
  } else if (word == "body") {
    it.body = list(words);
    if (it.body.size() % 2) throw Fault{"a body has pairs of Hz and dB"};
  } else {
    throw Fault{"nobody understands " + word};
  }
}

// What would make no sound at all, or one without end.
void check(const Instrument& it) {
  // Checked after reading because an instrument's values are spread over several lines. The first
  // failed test throws, so an instrument gets one slip at most.
  if (it.held && it.tables.empty()) throw Fault{it.name + " has no overtones"};
  if (it.release <= 0 || it.attack <= 0 || it.dropTime <= 0 || it.ring < 0 || it.ring > 30 ||
      it.ringOctave <= 0)
    throw Fault{it.name + " has a time that makes no sense"};
}

}  // namespace

Instruments readInstruments(const std::string& path, Slips& slips) {
  Instruments all;
  std::map<std::string, Place> places;
  Instrument* it = nullptr;
  std::set<std::string> seen;
  readText(path, slips, [&](Words& words) {
    const std::string& word = words.next();
    if (word != "struck" && word != "held") {
      if (!it) throw Fault{"this belongs to no instrument"};
      // `insert` tells whether the word is new since the last heading.
      return readWord(*it, word, seen.insert(word).second, words);
    }
    const std::string& name = words.next();
    Instrument made;
    if (words.more()) {
      if (words.next() != "like") throw Fault{"\"like\" and an instrument may follow, nothing else"};
      auto other = all.find(words.next());
      if (other == all.end()) throw Fault{"there is no such instrument above"};
      // This is a full copy, so later changes to the new instrument leave the other alone. Name
      // and kind are set afterwards because the copy brings its own, and a held instrument may be
      // like a struck one.
      made = other->second;
    }
    made.name = name;
    made.held = word == "held";
    // `it` points at the stored instrument, so the following lines change the entry in `all` and
    // not the local `made`. A name used again replaces the earlier instrument and its place.
    it = &(all[name] = made);
    places[name] = words.line.place;
    // Without this, a list word used by the instrument before would no longer count as first, and
    // copied rows would stay.
    seen.clear();
  });
  for (const auto& [name, made] : all) {
    try {
      check(made);
    } catch (const Fault& fault) {
      slips.add(places[name], fault.reason);
    }
  }
  return all;
}
