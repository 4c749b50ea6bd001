/*
 * Reads theme and tune texts line by line and builds the list of tunes from them. Theme lines are
 * kept as bars under "theme.line" and are copied into a phrase when a tune names them with @, so
 * readThemes has to run before readTunes. In a tune, takeLine looks at the first word and passes
 * the rest on: to the head until a section is opened, to that section afterwards. The section
 * pointer carries this state between lines. A word that cannot be used throws a Fault, which ends
 * that line and not the file.
 */
#include "compose/TuneText.h"

namespace {

// Semitones above the tonic for the seven steps of a mode: the third step is 4 in major and 3 in
// minor.
const std::map<std::string, std::array<int, 7>> modes = {
    {"major", {0, 2, 4, 5, 7, 9, 11}},    {"minor", {0, 2, 3, 5, 7, 8, 10}},
    {"harmonic", {0, 2, 3, 5, 7, 8, 11}}, {"dorian", {0, 2, 3, 5, 7, 9, 10}},
    {"lydian", {0, 2, 4, 6, 7, 9, 11}},   {"mixolydian", {0, 2, 4, 5, 7, 9, 10}},
    {"phrygian", {0, 1, 3, 5, 7, 8, 10}},
};

const std::map<std::string, Tune::Role> roles = {
    {"melody", Tune::Melody}, {"chord", Tune::Chord}, {"bass", Tune::Bass}, {"drum", Tune::Drum}};

}  // namespace

void TuneText::readThemes(const std::string& path) {
  // Kept outside the reader, because a line belongs to the theme named last above it.
  std::string theme;
  readText(path, slips, [&](Words& words) {
    const std::string& word = words.next();
    if (word == "theme")
      theme = words.next();
    else if (theme.empty())
      throw Fault{"this belongs to no theme"};
    else
      takeBars(&themes[theme + "." + word], nullptr, words);
  });
}

void TuneText::readTunes(const std::string& path) {
  section = nullptr;
  // A file has to begin with a tune of its own. Without this count its first lines would be added
  // to the last tune of the file read before.
  size_t before = tunes.size();
  readText(path, slips, [&](Words& words) {
    if (words.line.words[0] != "tune" && tunes.size() == before) throw Fault{"this belongs to no tune"};
    // A line that throws here is not kept. takeLine has set the section pointer by then, so a
    // section line already goes to the text and a tune line to the head.
    takeLine(words);
    (section ? tunes.back().text : tunes.back().head) += words.line.text + "\n";
  });
}

void TuneText::takeLine(Words& words) {
  const std::string& word = words.next();
  if (word == "tune") return begin(words);
  Tune& tune = tunes.back();
  if (word == "section") {
    section = &tune.sections[words.next()];
  } else if (word == "order") {
    while (words.more()) {
      const std::string& name = words.next();
      if (!tune.sections.contains(name)) throw Fault{"there is no section " + name + " above"};
      tune.order.push_back(name);
    }
  } else if (section) {
    takeSection(tune, word, words);
  } else {
    takeHead(tune, word, words);
  }
}

// "tune NAME like OTHER" takes over the other's key, tempo and band.
void TuneText::begin(Words& words) {
  Tune tune;
  std::string name = words.next();
  if (words.more()) {
    if (words.next() != "like") throw Fault{"\"like\" and a tune may follow, nothing else"};
    const std::string& like = words.next();
    auto other = std::find_if(tunes.begin(), tunes.end(), [&](const Tune& one) { return one.name == like; });
    if (other == tunes.end()) throw Fault{"there is no tune " + like + " above"};
    tune = *other;
    // The notes of the other tune are emptied out of the copy. Its head is kept: the lines of this
    // tune's own head are added behind it.
    tune.sections.clear();
    tune.order.clear();
    tune.cue.clear();
    tune.text.clear();
  }
  tune.name = name;
  tune.place = words.line.place;
  tunes.push_back(std::move(tune));
  // The pointer may still show a section of the tune before, while the lines that follow are head
  // lines.
  section = nullptr;
}

void TuneText::takeHead(Tune& tune, const std::string& word, Words& words) {
  if (auto role = roles.find(word); role != roles.end()) {
    takePlayer(tune, role->second, words);
  } else if (word == "cue") {
    tune.cue = words.next();
  } else if (word == "key") {
    // Octave 4 is put behind the name, so "D" is read as D4, which is key 62.
    tune.tonic = keyOf(words.next() + "4");
    const std::string& name = words.next();
    auto mode = modes.find(name);
    if (mode == modes.end()) throw Fault{"there is no mode " + name};
    tune.scale = mode->second;
  } else if (word == "tempo") {
    tune.tempo = words.number(20, 400);
  } else if (word == "bar") {
    tune.steps = int(words.number(1, 64));
    tune.beat = int(words.number(1, 16));
  } else if (word == "swing") {
    tune.swing = words.number(10, 90);
  } else if (word == "room") {
    tune.roomShare = words.number(0, 100) / 100;
    tune.roomSeconds = words.positive(10);
  } else if (word == "once") {
    tune.once = words.positive(300);
  } else if (word == "leadin") {
    tune.leadIn = words.number(0, 10);
  } else {
    throw Fault{"nobody understands " + word};
  }
}

void TuneText::takePlayer(Tune& tune, Tune::Role role, Words& words) {
  Tune::Part part{role, words.next(), nullptr};
  const std::string& name = words.next();
  auto instrument = instruments.find(name);
  if (instrument == instruments.end()) throw Fault{"there is no instrument " + name};
  part.instrument = &instrument->second;
  if (role == Tune::Bass) part.low = keyOf("E2");
  while (words.more()) {
    const std::string& word = words.next();
    if (word == "vol")
      part.volume = words.number();
    else if (word == "pan")
      part.pan = words.number(-100, 100) / 100;
    else if (word == "twice")
      part.twice = words.number(0, 100) / 100;
    else if (word == "cut")
      part.cut = words.number(1, 100) / 100;
    else if (word == "oct")
      part.octave = int(words.number(0, 8));
    else if (word == "size")
      part.size = int(words.number(1, 6));
    else if (word == "low")
      part.low = keyOf(words.next());
    else if (word == "key")
      part.key = keyOf(words.next());
    else
      throw Fault{"nobody understands " + word};
  }
  // Added last, so a fault in the options leaves no half-read player behind.
  tune.parts.push_back(part);
}

void TuneText::takeSection(Tune& tune, const std::string& word, Words& words) {
  auto known = [&](const std::string& name) {
    if (std::none_of(tune.parts.begin(), tune.parts.end(),
                     [&](const Tune::Part& part) { return part.name == name; }))
      throw Fault{"no player is called " + name};
  };
  if (word == "vol") {
    section->from = section->to = words.number(-60, 20);
    if (words.more()) section->to = words.number(-60, 20);
  } else if (word == "lift") {
    const std::string& player = words.next();
    known(player);
    section->lifts[player] = words.number(-60, 20);
  } else {
    if (word != "chords") known(word);
    takePhrase(section->phrases[word], words);
  }
}

void TuneText::takePhrase(Tune::Phrase& phrase, Words& words) {
  // Looks at the word after the player's without taking it. If the line has one word only, the
  // remainder is 0 and the index stays inside.
  const std::string& first = words.line.words[1 % words.line.words.size()];
  if (first == "under") {
    words.next();
    phrase.leader = words.next();
  } else {
    phrase.repeats = first == ":";
    if (phrase.repeats) words.next();
    // Only a repeated phrase has an end. For others the null pointer makes "end" a word like the
    // rest.
    takeBars(&phrase.bars, phrase.repeats ? &phrase.end : nullptr, words);
    if (phrase.bars.empty()) throw Fault{"there is nothing to play"};
  }
}

// "| a b | c d |", with lines of themes between, and what follows "end" apart.
void TuneText::takeBars(Bars* bars, Bars* end, Words& words) {
  bool open = false;
  while (words.more()) {
    std::string word = words.next();
    if (word == "|") {
      // A bar is begun by its first word and not by the stroke, so "| a | | b |" gives two bars
      // and no empty one between them.
      open = false;
    } else if (word == "end" && end) {
      bars = end;
      open = false;
    } else if (word[0] == '@') {
      // Themes come as whole bars, so what follows them begins a new one. They carry the line
      // number of the tune, not that of the theme.
      for (Tune::Bar& bar : themeBars(word.substr(1), words.line.place.line)) bars->push_back(std::move(bar));
      open = false;
    } else {
      while (word[0] == '(' && word.back() != ')') word += " " + words.next();
      if (!open) bars->push_back({words.line.place.line, {}});
      open = true;
      bars->back().words.push_back(word);
    }
  }
}

// NAME.LINE, then ' or , to move it by octaves, then *2 for half the speed.
TuneText::Bars TuneText::themeBars(std::string name, int line) const {
  // The marks come off from the back: "raze.open'*2" loses "*2", then "'", and "raze.open" is
  // looked up.
  bool slow = name.ends_with("*2");
  if (slow) name.resize(name.size() - 2);
  size_t end = name.find_last_not_of("',") + 1;
  std::string octaves = name.substr(end);
  name.resize(end);
  auto theme = themes.find(name);
  if (theme == themes.end()) throw Fault{"there is no theme line " + name};
  Bars bars;
  for (const Tune::Bar& from : theme->second) {
    std::vector<std::string> moved;
    for (std::string word : from.words) {
      // Each step from 1 to 7 gets the marks behind it, in chords too: "(1 3)" with ' becomes "(1'
      // 3')".
      for (size_t i = 0; i < word.size(); i++)
        if (word[i] >= '1' && word[i] <= '7') word.insert(i + 1, octaves);
      moved.push_back(word);
      // For half the speed each word is followed by "-", or a "." by another, and the doubled bar
      // is cut in two: "1 3 . 5" becomes "1 - 3 -" and ". . 5 -".
      if (slow) moved.push_back(word == "." ? "." : "-");
    }
    auto half = moved.begin() + std::ptrdiff_t(slow ? moved.size() / 2 : moved.size());
    bars.push_back({line, {moved.begin(), half}});
    if (slow) bars.push_back({line, {half, moved.end()}});
  }
  return bars;
}
