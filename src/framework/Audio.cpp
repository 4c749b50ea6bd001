/*
 * Plays cues by name through the platform's sound code and keeps the volumes of the three groups.
 * Effects are started and forgotten, while music has one shared state: currentMusic is what was
 * started last, and musicPlays holds for every music cue alike.
 */
#include "framework/Audio.h"

#include <cmath>
#include <map>
#include <set>

#include "framework/Cues.h"
#include "framework/Log.h"
#include "platform/Files.h"
#include "platform/Sound.h"

namespace audio {

// Indexed by Cue::Category, so the order there matters. Each is silent until SetVolume is called.
AudioCategory categories[3];

// Once for each, however often it is asked for.
void report(const std::string& silence) {
  static std::set<std::string> told;
  if (!silence.empty() && told.insert(silence).second) Logger::LogWarn(silence);
}

}  // namespace audio

void AudioCategory::SetVolume(float to) {
  volume = to;
  // Music that is already playing is told its new gain, worked out with its own base volume.
  if (this == &audio::categories[Cue::Music] && Cue::currentMusic)
    Sound::setMusicGain(Cue::currentMusic->getLinearVolume());
}

void Cue::Play() {
  std::string file = Files::contentFolder() + "/" + path + ".ogg";
  if (category != Music) return audio::report(Sound::play(file, getLinearVolume()));
  currentMusic = this;
  musicPlays = true;
  isPaused = false;
  audio::report(Sound::playMusic(file, getLinearVolume()));
}

void Cue::Pause() {
  if (category != Music) return;
  isPaused = true;
  musicPlays = false;
  Sound::pauseMusic(true);
}

void Cue::Resume() {
  if (category != Music) return;
  isPaused = false;
  musicPlays = true;
  Sound::pauseMusic(false);
}

void Cue::Stop() {
  if (category != Music) return;
  musicPlays = false;
  Sound::stopMusic();
}

bool Cue::IsPlaying() const { return category == Music && musicPlays; }

float Cue::getLinearVolume() const {
  // A group at 0.5 and a cue of -20 dB give 0.5 * 0.1 = 0.05.
  return audio::categories[category].Volume() * AudioEngine::DecibelToLinear(baseVolumeDB);
}

Cue* SoundBank::GetCue(std::string_view name) {
  // Filled at the first call and not changed in size afterwards, so the pointers handed out stay
  // valid.
  static std::map<std::string_view, Cue> cues = allCues();
  auto cue = cues.find(name);
  return cue == cues.end() ? nullptr : &cue->second;
}

void SoundBank::PlayCue(std::string_view name) {
  if (Cue* cue = GetCue(name)) cue->Play();
}

AudioCategory* AudioEngine::GetCategory(std::string_view name) {
  return &audio::categories[name == "Music" ? Cue::Music : name == "Menu" ? Cue::Menu : Cue::Effects];
}

float AudioEngine::DecibelToLinear(float dB) { return std::pow(10.f, dB / 20); }
// Zero is caught first, as its logarithm is minus infinity.
float AudioEngine::LinearToDecibel(float linear) { return linear == 0 ? -144 : 20 * std::log10(linear); }
