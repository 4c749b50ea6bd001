#pragma once

#include <string>
#include <vector>

#include "framework/Action.h"
#include "framework/Values.h"

// Plays effects one after another, each after a pause of its own: a melody, a chime.
class SoundControl {
 public:
  // The pause at an index is the time before that cue; the first one counts only when the list starts again.
  void playSounds(std::vector<std::string> cues, std::vector<int> pauses, bool repeat);
  void Update(GameTime);

  Action completion;  // runs once after the last cue

 private:
  std::vector<std::string> Sound_Array;
  std::vector<int> SoundTimer_Array;
  bool RepeatSounds = false;
  int Sound_Timer = 0, Sound_Index = 0;
};
