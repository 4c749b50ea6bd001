#include "compose/Arranger.h"

#include "compose/Signal.h"

namespace {

class Arranger {
 public:
  Arranger(Tune& tune, Slips& slips) : tune(tune), slips(slips) {}

  bool arrange() {
    if (!layOut()) return false;
    for (const Tune::Played& one : tune.played) {
      played = &one;
      section = &tune.sections.at(one.section);
      for (bool following : {false, true})  // who follows another waits until that one has his notes
        for (part = 0; part < tune.parts.size(); part++) {
          auto phrase = section->phrases.find(tune.parts[part].name);
          if (phrase == section->phrases.end() || phrase->second.leader.empty() == following) continue;
          if (following)
            follow(phrase->second.leader);
          else
            play(phrase->second);
        }
    }
    std::stable_sort(tune.events.begin(), tune.events.end(),
                     [](const Tune::Event& a, const Tune::Event& b) { return a.at < b.at; });
    letRing();
    return isFine;
  }

 private:
  void slip(int line, const std::string& reason) {
    slips.add({tune.place.file, line}, reason);
    isFine = false;
  }

  // The order of the sections with all chords.
  bool layOut() {
    if (tune.order.empty())
      for (const auto& [name, unused] : tune.sections) tune.order.push_back(name);
    if (tune.order.empty()) slip(tune.place.line, tune.name + " has no sections");
    for (const std::string& name : tune.order) {
      const Tune::Section& next = tune.sections.at(name);
      auto chords = next.phrases.find("chords");
      if (chords == next.phrases.end() || chords->second.bars.empty()) {
        slip(tune.place.line, tune.name + " has no chords in section " + name);
        continue;
      }
      tune.played.push_back({name, tune.bars, int(chords->second.bars.size())});
      for (const Tune::Bar& bar : chords->second.bars) {
        for (size_t i = 0; i < bar.words.size(); i++) {
          if (bar.words[i] == "-") continue;
          try {
            tune.harmony.push_back(chord(bar.words[i]));
            tune.harmony.back().at = (tune.bars + double(i) / double(bar.words.size())) * tune.steps;
          } catch (const Fault& fault) {
            slip(bar.line, fault.reason);
          }
        }
        tune.bars++;
      }
    }
    if (isFine && tune.harmony[0].at > 0) slip(tune.place.line, tune.name + " does not begin with a chord");
    return isFine;
  }

  // "V7/3", "bVII", "ii"
  Tune::Harmony chord(const std::string& name) const {
    static const std::map<std::string, int> degrees = {{"I", 0}, {"II", 1}, {"III", 2}, {"IV", 3},
                                                       {"V", 4}, {"VI", 5}, {"VII", 6}};
    static const std::map<std::string, std::vector<int>> major = {
        {"", {0, 4, 7}},      {"7", {0, 4, 7, 10}}, {"M7", {0, 4, 7, 11}}, {"6", {0, 4, 7, 9}},
        {"9", {0, 4, 7, 14}}, {"sus", {0, 5, 7}},   {"o", {0, 3, 6}}};
    std::string parts = name, below;
    if (size_t slash = parts.find('/'); slash != parts.npos) {
      below = parts.substr(slash + 1);
      parts.resize(slash);
    }
    size_t from = std::min(parts.find_first_not_of("b#"), parts.size());
    size_t to = std::min(parts.find_first_not_of("IViv", from), parts.size());
    std::string roman = parts.substr(from, to - from), upper = roman;
    for (char& letter : upper) letter = letter == 'i' ? 'I' : letter == 'v' ? 'V' : letter;
    auto degree = degrees.find(upper);
    auto kind = major.find(parts.substr(to));
    if (degree == degrees.end() || kind == major.end() || (!below.empty() && below != "3" && below != "5"))
      throw Fault{"there is no chord " + name};
    int root = tune.tonic + tune.scale[size_t(degree->second)];
    for (size_t i = 0; i < from; i++) root += parts[i] == '#' ? 1 : -1;
    std::vector<int> tones = kind->second;
    if (roman != upper && tones[1] == 4) tones[1] = 3;
    int bass = below.empty() ? 0 : below == "3" ? tones[1] : tones[2];
    for (int& tone : tones) tone = (root + tone) % 12;
    return {0, name, tones, (root + bass) % 12};
  }

  void play(const Tune::Phrase& phrase) {
    const std::string& name = tune.parts[part].name;
    auto count = size_t(played->bars);
    if (!phrase.repeats && phrase.bars.size() != count)
      return slip(phrase.bars[0].line, name + " has " + std::to_string(phrase.bars.size()) +
                                           " bars, the chords have " + std::to_string(count));
    open.clear();
    held.clear();
    for (size_t i = 0; i < count; i++) {
      bar = played->bar + int(i);
      size_t left = count - i;
      const Tune::Bar& now = left <= phrase.end.size() ? phrase.end[phrase.end.size() - left]
                                                       : phrase.bars[i % phrase.bars.size()];
      line = now.line;
      if (int(now.words.size()) != tune.steps) {
        slip(line, name + " has " + std::to_string(now.words.size()) + " steps in bar " +
                       std::to_string(i + 1) + ", not " + std::to_string(tune.steps));
        continue;
      }
      for (int step = 0; step < tune.steps; step++) playStep(now.words[size_t(step)], step);
    }
  }

  void playStep(std::string word, int step) {
    if (word[0] == '(') word = word.substr(1, word.size() - 2);
    std::vector<std::string> group = words(word);  // "(3 4)": two notes in one step
    for (size_t i = 0; i < group.size(); i++) {
      length = 1. / double(group.size());
      at = bar * tune.steps + step + double(i) * length;
      force = (i > 0 ? .74 : step == 0 ? .9 : step % tune.beat == 0 ? .84 : .74) * factor(loudness());
      try {
        playWord(group[i]);
      } catch (const Fault& fault) {
        slip(line, fault.reason);
      }
    }
  }

  double lift() const {
    auto found = section->lifts.find(tune.parts[part].name);
    return found == section->lifts.end() ? 0 : found->second;
  }

  // In dB: the section's own course, a swell every four bars, and what lifts this player.
  double loudness() const {
    double passed = at / tune.steps - played->bar;
    return section->from + passed / played->bars * (section->to - section->from) +
           1.5 * std::sin(Turn / 2 * std::fmod(passed, 4) / 4) - 1 + lift();
  }

  void playWord(std::string word) {
    Tune::Role role = tune.parts[part].role;
    if (word == ".") return open.clear();
    if (word == "-") {
      bool moves = role == Tune::Chord || role == Tune::Bass;
      if (!moves || open.empty() || std::abs(tune.harmonyAt(at).at - at) > 1e-6) {
        for (size_t event : open) tune.events[event].length += length;
        return;
      }
      word = held;  // the harmony has changed under a held chord: it moves along
    }
    held = word;
    open.clear();
    if (role == Tune::Melody)
      sing(word);
    else if (role == Tune::Chord)
      strum(word);
    else if (role == Tune::Bass)
      step(word);
    else if (word == "x" || word == "X" || word == "o")
      put(tune.parts[part].key, word == "X" ? 1.2 : word == "o" ? .6 : 1);
    else
      throw Fault{"there is no beat " + word};
  }

  void put(int key, double accent = 1, bool brief = false) {
    tune.events.push_back({part, at, length * (brief ? .5 : 1), key, force * accent, bar, line});
    if (!brief) open.push_back(tune.events.size() - 1);
  }

  // "#4", "b7", "5'" or "5,", then * short, ! loud, ^ with a touch of the note above
  void sing(const std::string& word) {
    size_t degree = word.find_first_of("1234567");
    if (degree == word.npos) throw Fault{"there is no note " + word};
    int key = tune.tonic + 12 * (tune.parts[part].octave - 4) + tune.scale[size_t(word[degree] - '1')];
    bool brief = false, grace = false;
    double accent = 1;
    for (size_t i = 0; i < word.size(); i++) {
      if (i == degree) continue;
      if (word[i] == '#' && i < degree)
        key++;
      else if (word[i] == 'b' && i < degree)
        key--;
      else if (word[i] == '\'')
        key += 12;
      else if (word[i] == ',')
        key -= 12;
      else if (word[i] == '*')
        brief = true;
      else if (word[i] == '!')
        accent = 1.2;
      else if (word[i] == '^')
        grace = true;
      else
        throw Fault{"there is no note " + word};
    }
    if (grace) {
      int above = key + 1;
      while (!tune.inScale(above)) above++;
      double quick = .06 * tune.beat;
      tune.events.push_back(
          {part, std::max(0., at - quick), quick, above, force * .7, bar, line, false, true});
    }
    put(key, accent, brief);
  }

  // 1 to 6: single strings from below, which ring on; x X: all of them; u: the hand comes back up
  void strum(const std::string& word) {
    std::vector<int>& hand = hands[part];
    hand = voicing(tune.harmonyAt(at), hand);
    std::string strings = word == "x" || word == "X" ? "123456" : word == "u" ? "65432" : word;
    for (char digit : strings) {
      auto string = size_t(digit - '1');
      if (string < hand.size())
        put(hand[string], word == "X" ? 1.15 : word == "u" ? .8 : 1);
      else if (strings == word)
        throw Fault{"there is no string " + word};
    }
    if (strings.size() == 1) tune.events.back().rings = true;
  }

  // The chord as `size` notes from `low` up, moving as little as possible from the last one.
  std::vector<int> voicing(const Tune::Harmony& chord, const std::vector<int>& last) const {
    int low = tune.parts[part].low;
    std::vector<int> best;
    double least = 1e9;
    for (int start = low; start < low + 12; start++) {
      if (!chord.has(start)) continue;
      std::vector<int> keys;
      for (int key = start; int(keys.size()) < tune.parts[part].size; key++)
        if (chord.has(key)) keys.push_back(key);
      double cost = .25 * std::abs(start - low - 4);
      for (size_t i = 0; i < last.size(); i++) cost += std::abs(keys[i] - last[i]);
      if (cost < least) least = cost, best = keys;
    }
    return best;
  }

  // r root, f fifth, t third, a: a step towards the next chord; * short
  void step(const std::string& word) {
    const Tune::Harmony& chord = tune.harmonyAt(at);
    int low = tune.parts[part].low;
    int& last = feet.try_emplace(part, low + 5).first->second;
    auto nearest = [&](int tone) {
      int best = -99;
      for (int key = low; key < low + 14; key++)
        if (key % 12 == tone && std::abs(key - last) < std::abs(best - last)) best = key;
      return best;
    };
    if (word.size() > 2 || (word.size() == 2 && word[1] != '*')) throw Fault{"there is no bass note " + word};
    if (word[0] == 'r') {
      last = nearest(chord.bass);
    } else if (word[0] == 'f') {
      last = nearest(chord.tones[2] == chord.bass ? chord.tones[0] : chord.tones[2]);
    } else if (word[0] == 't') {
      last = nearest(chord.tones[1]);
    } else if (word[0] == 'a') {
      size_t next = (tune.harmonyIndex(at) + 1) % tune.harmony.size();
      int goal = nearest(tune.harmony[next].bass), side = goal > last ? -1 : 1;
      for (last = goal + side; !tune.inScale(last);) last += side;
    } else {
      throw Fault{"there is no bass note " + word};
    }
    put(last, 1, word.size() > 1);
  }

  // A second voice below another: in the chord where it counts, moving little.
  void follow(const std::string& leader) {
    struct Taste {
      int below;
      double cost;
    };
    constexpr Taste tastes[] = {{3, 0}, {4, 0}, {5, 3}, {6, 7}, {7, 5}, {8, 1}, {9, 1}, {12, 6}};
    std::vector<Tune::Event> added;
    int last = 0;
    for (const Tune::Event& event : tune.events) {
      if (tune.parts[event.part].name != leader || event.bar < played->bar || event.grace) continue;
      bool counts = std::fmod(event.at, tune.beat) == 0 || event.length >= tune.beat;
      double least = 1e9;
      int best = event.key - 12;
      for (const Taste& taste : tastes) {
        int key = event.key - taste.below, move = last ? std::abs(key - last) : 0;
        bool in = tune.harmonyAt(event.at).has(key);
        if (!in && !tune.inScale(key)) continue;
        double cost = taste.cost + (in ? 0 : counts ? 9 : 1.5) + .5 * move + (move == 6 ? 6 : 0);
        if (cost < least) least = cost, best = key;
      }
      last = best;
      added.push_back(event);
      added.back().part = part;
      added.back().key = best;
      added.back().force *= .9 * factor(lift());
    }
    if (added.empty())
      slip(tune.place.line, tune.parts[part].name + " follows " + leader + " in section " + played->section +
                                ", where that one is silent");
    tune.events.insert(tune.events.end(), added.begin(), added.end());
  }

  // A single string sounds on until its chord is over or it is plucked again.
  void letRing() {
    std::map<std::pair<size_t, int>, double> plucked;  // next time, by player and key
    for (size_t i = tune.events.size(); i-- > 0;) {
      Tune::Event& event = tune.events[i];
      if (tune.parts[event.part].role != Tune::Chord) continue;
      auto [next, isLast] = plucked.try_emplace({event.part, event.key}, tune.bars * tune.steps);
      if (event.rings) {
        size_t after = tune.harmonyIndex(event.at) + 1;
        double end = after < tune.harmony.size() ? tune.harmony[after].at : tune.bars * tune.steps;
        event.length = std::max(event.length, std::min(end, next->second) - event.at);
      }
      next->second = event.at;
    }
  }

  Tune& tune;
  Slips& slips;
  bool isFine = true;
  const Tune::Played* played = nullptr;
  const Tune::Section* section = nullptr;
  size_t part = 0;
  int bar = 0, line = 0;
  double at = 0, length = 0, force = 0;  // of the word that is being played
  std::string held;
  std::vector<size_t> open;  // notes that a following "-" makes longer
  std::map<size_t, std::vector<int>> hands;
  std::map<size_t, int> feet;
};

}  // namespace

bool arrange(Tune& tune, Slips& slips) { return Arranger(tune, slips).arrange(); }
