/*
 * Steps through a list of cues by elapsed time. An index at the end of the list means that nothing
 * is left to play.
 */
#include "state/SoundControl.h"

#include "state/Game1.h"

void SoundControl::playSounds(std::vector<std::string> cues, std::vector<int> pauses, bool repeat) {
  if (cues.empty()) return;
  Sound_Array = std::move(cues);
  SoundTimer_Array = std::move(pauses);
  // Missing pauses become 0, so both lists can share one index.
  SoundTimer_Array.resize(Sound_Array.size());
  RepeatSounds = repeat;
  Game1::playSoundCue(Sound_Array[0]);
  Sound_Timer = 0;
  // A single repeating cue must wait at 0, since at 1 Update would take the list as finished.
  Sound_Index = Sound_Array.size() == 1 && repeat ? 0 : 1;
}

void SoundControl::Update(GameTime time) {
  if (Sound_Index >= int(Sound_Array.size())) return;
  Sound_Timer += time.ms;
  if (SoundTimer_Array[Sound_Index] >= Sound_Timer) return;
  Game1::playSoundCue(Sound_Array[Sound_Index]);
  Sound_Timer = 0;
  if (++Sound_Index < int(Sound_Array.size())) return;
  if (RepeatSounds)
    Sound_Index = 0;
  else
    fire(completion);
}
