#pragma once

#include <functional>
#include <set>

#include "compose/Effects.h"
#include "compose/TuneText.h"
#include "framework/Cues.h"

// One sound that the texts describe.
struct Sound {
  const Cue* cue;
  const Tune* tune;  // null if it is an effect
  size_t recipe;     // changes with all that it is made of
  double seconds;    // about how much work it is
  std::function<Mix(Slips& doubts)> perform;
};

// All that the texts in a folder say.
class Score {
 public:
  explicit Score(const std::string& folder);

  std::vector<Sound> sounds;
  Slips slips, doubts;

 private:
  void add(const std::string& name, const Place& place, const std::string& recipe, const Tune* tune,
           std::function<Mix(const Cue&, Slips&)> perform);

  std::map<std::string_view, Cue> cues;
  Instruments instruments;
  TuneText text;
  std::vector<Effect> effects;
  std::set<std::string_view> written;
};
