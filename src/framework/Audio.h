#pragma once

#include <exception>
#include <string>
#include <string_view>

// The volume of a group of cues, 0 to 1. A change is heard in the music at once, in effects from the next one
// on.
class AudioCategory {
 public:
  void SetVolume(float volume);
  float Volume() const { return volume; }

 private:
  float volume = 0;
};

// A sound of the game. There is one object for each, which lives for the whole run.
class Cue {
 public:
  enum Category { Menu, Effects, Music };

  // Music plays from its start, over and over, in place of other music. Effects play once, beside each other.
  void Play();
  // These do something to music only, and to whatever music plays.
  void Pause();
  void Resume();
  void Stop();
  bool IsPlaying() const;
  bool IsStopped() const { return !IsPlaying(); }
  bool IsPaused() const { return isPaused; }

  float getLinearVolume() const;

  std::string_view Name;
  std::string path;  // of its file, without the ending
  Category category;
  float baseVolumeDB;

 private:
  friend class AudioCategory;
  static inline Cue* currentMusic = nullptr;  // what was started last
  static inline bool musicPlays = false;
  bool isPaused = false;
};

struct SoundBank {
  // Null if there is no such cue. One whose file is missing plays silence.
  static Cue* GetCue(std::string_view name);
  static void PlayCue(std::string_view name);
};

struct AudioEngine {
  // "Music", "Menu", or anything else for the effects.
  static AudioCategory* GetCategory(std::string_view name);
  static float DecibelToLinear(float dB);
  static float LinearToDecibel(float linear);  // silence is -144
};

struct WaveBank {};  // holds nothing: each cue has a file of its own
struct NoAudioHardwareException : std::exception {};
