/*
 * Walks through the finished events of a tune and notes doubts, without changing the tune.
 * Constructing a Check does all the work: it looks at each melody part by itself, then at pairs of
 * notes that sound together, then at how the melody lies against the chords. The pair search and
 * the section lookup both rely on lists sorted by time.
 */
#include "compose/Checks.h"

namespace {

// Key 60 gives "C4": 60 % 12 picks C, and 60 / 12 - 1 is the octave. The key must not be negative,
// as it indexes the table.
std::string nameOf(int key) {
  constexpr const char* names[] = {"C", "C#", "D", "Eb", "E", "F", "F#", "G", "Ab", "A", "Bb", "B"};
  return names[key % 12] + std::to_string(key / 12 - 1);
}

class Check {
 public:
  Check(const Tune& tune, Slips& doubts) : tune(tune), doubts(doubts) {
    for (size_t part = 0; part < tune.parts.size(); part++)
      if (tune.parts[part].role == Tune::Melody) melody(part);
    clashes();
    cover();
  }

 private:
  using Event = Tune::Event;

  void doubt(const Event& event, const std::string& what) {
    // Steps are counted from 1 within the bar: at 37 with 16 steps to a bar gives 37 % 16 + 1 = 6.
    std::string step = std::to_string(int(event.at) % tune.steps + 1);
    doubts.add({tune.place.file, event.line}, tune.name + " bar " + std::to_string(event.bar + 1) + " step " +
                                                  step + ", " + tune.parts[event.part].name + " " +
                                                  nameOf(event.key) + " " + what);
  }

  void melody(size_t part) {
    std::vector<const Event*> notes;
    for (const Event& event : tune.events)
      if (event.part == part && !event.grace) notes.push_back(&event);
    for (size_t i = 0; i < notes.size(); i++) {
      const Event& now = *notes[i];
      const Event* next = i + 1 < notes.size() ? notes[i + 1] : nullptr;
      const Event* last = i > 0 ? notes[i - 1] : nullptr;
      // Only notes that start on a beat and last at least half of one must fit the chord. A
      // foreign one is still accepted if the next note starts within two beats and lies at most
      // two semitones away, or if it is shorter than a beat, was reached by such a step and is
      // followed by another note.
      if (std::fmod(now.at, tune.beat) == 0 && now.length >= tune.beat / 2. &&
          !tune.harmonyAt(now.at).has(now.key)) {
        bool moves = next && next->at - now.at <= tune.beat * 2 && std::abs(next->key - now.key) <= 2;
        bool passes = now.length < tune.beat && last && next && std::abs(last->key - now.key) <= 2;
        if (!moves && !passes)
          doubt(now, "is not in " + tune.harmonyAt(now.at).name + " and does not move on by step");
      }
      if (!next || !joined(now, *next)) continue;
      int leap = next->key - now.key;
      if (std::abs(leap) > 12) doubt(now, "leaps by more than an octave");
      if (std::abs(leap) == 6) doubt(now, "leaps by a tritone to " + nameOf(next->key));
      const Event* after = i + 2 < notes.size() ? notes[i + 2] : nullptr;
      // A positive product means both leaps go the same way: 60, 69, 74 gives 9 and 5, product 45,
      // and is doubted. 60, 69, 65 turns back and is not.
      if (std::abs(leap) > 7 && after && joined(*next, *after) && (after->key - next->key) * leap > 0 &&
          std::abs(after->key - next->key) > 4)
        doubt(now, "leaps far and goes on leaping the same way");
    }
  }

  // Without a rest between them, and in one section.
  bool joined(const Event& a, const Event& b) const {
    return b.at - a.at - a.length < tune.beat && sectionOf(a.bar) == sectionOf(b.bar);
  }
  std::string_view sectionOf(int bar) const {
    // Finds the first entry that begins after the bar, then steps back to the one the bar belongs
    // to: with entries at bars 0, 8 and 16, bar 9 finds 16 and returns the section at 8. The first
    // entry must not begin after the bar, or there is nothing to step back to.
    auto after = std::upper_bound(tune.played.begin(), tune.played.end(), bar,
                                  [](int bar, const Tune::Played& one) { return bar < one.bar; });
    return std::prev(after)->section;
  }

  void clashes() {
    for (size_t i = 0; i < tune.events.size(); i++) {
      const Event& a = tune.events[i];
      if (a.grace || tune.parts[a.part].role == Tune::Drum) continue;
      // The search stops at the first event that starts once `a` has ended, which is right only
      // while events are sorted by start. It also means `b` never starts before `a`, so the
      // overlap is counted from `b.at`.
      for (size_t j = i + 1; j < tune.events.size() && tune.events[j].at < a.at + a.length; j++) {
        const Event& b = tune.events[j];
        if (b.grace || tune.parts[b.part].role == Tune::Drum) continue;
        double together = std::min(a.at + a.length, b.at + b.length) - b.at;
        int apart = std::abs(a.key - b.key);
        const Tune::Harmony& chord = tune.harmonyAt(b.at);
        std::string other = tune.parts[a.part].name + " " + nameOf(a.key);
        if ((apart == 1 && together >= tune.beat) ||
            ((apart == 11 || apart == 13) && together >= tune.beat * 1.5)) {
          // A close interval is accepted when both notes belong to the chord, as in a chord with a
          // major seventh.
          if (!chord.has(a.key) || !chord.has(b.key)) doubt(b, "rubs against " + other + " in " + chord.name);
        }
        if (std::max(a.key, b.key) < 48 && apart > 0 && apart < 5 && together >= tune.beat / 2.)
          doubt(b, "makes mud with " + other + ", too close that low");
      }
    }
  }

  // A tune inside its own chords is hard to follow.
  void cover() {
    struct Span {
      int top = 0, low = 999, high = 0;
    };
    std::vector<Span> steps(size_t(tune.bars * tune.steps) + 1);
    for (const Event& event : tune.events) {
      Tune::Role role = tune.parts[event.part].role;
      auto end = std::min(steps.size(), size_t(event.at + std::max(1., event.length)));
      // The role is compared by its place in the enum, so roles after Chord are left out, and the
      // others except Melody count as chords. Reordering the roles would change what is measured.
      for (auto i = size_t(event.at); i < end && role <= Tune::Chord; i++) {
        if (role == Tune::Melody)
          steps[i].top = std::max(steps[i].top, event.key);
        else
          steps[i].low = std::min(steps[i].low, event.key),
          steps[i].high = std::max(steps[i].high, event.key);
      }
    }
    int both = 0, inside = 0;
    for (const Span& one : steps) {
      // Zero marks a step without melody or without chords; only steps with both are counted. If
      // there are none, 0 > 0 is false and no doubt is raised.
      if (!one.top || !one.high) continue;
      both++;
      inside += one.low <= one.top && one.top <= one.high;
    }
    if (inside * 2 > both)
      doubts.add(tune.place, tune.name + " lies inside its own chords: raise the tune or lower them");
  }

  const Tune& tune;
  Slips& doubts;
};

}  // namespace

void check(const Tune& tune, Slips& doubts) { Check(tune, doubts); }
