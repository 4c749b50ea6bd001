// Effects by name, and how one song gives way to another.

#include <algorithm>

#include "framework/Audio.h"
#include "framework/CueNames.h"
#include "framework/Log.h"
#include "state/Game1.h"

// A cue that is still in RecentlyPlayedSFXs is dropped, so several callers at nearly the same
// moment make one sound and not a louder pile.
void Game1::playSoundCue(std::string_view cue) {
  if (!PLAY_SFX || cue.empty()) return;
  for (const RecentCue& recent : RecentlyPlayedSFXs) {
    if (recent.name == cue) return;
  }
  if (cue == cue::SecretFound) HalfMusicCauseSecret = 1500;
  SoundBank::PlayCue(cue);
  RecentlyPlayedSFXs.push_back({std::string(cue), 5});
}

// A position of exactly zero means that the caller has none, and the cue plays wherever the view
// is.
void Game1::playSoundCue(std::string_view cue, Vector2 at) {
  if (at == Vector2{} || CamRect.Contains(toInt(at.X), toInt(at.Y))) playSoundCue(cue);
}

// The height Y plays no part: X and Z are what is compared with the view.
void Game1::playSoundCue(std::string_view cue, Vector3 at) {
  if (at == Vector3{} || CamRect.Contains(toInt(at.X), toInt(at.Z))) playSoundCue(cue);
}

void Game1::ageSoundCues() {
  // Erasing comes before counting down, so an entry that starts at 5 blocks its cue through five
  // calls and goes in the sixth.
  std::erase_if(RecentlyPlayedSFXs, [](const RecentCue& recent) { return recent.updatesLeft < 1; });
  for (RecentCue& recent : RecentlyPlayedSFXs) --recent.updatesLeft;
}

namespace sound {

// The fade is a share of the player's own volume: 0.5 with a master volume of 80 gives 0.4.
void setMusicVolume() {
  Game1::MusicCategory->SetVolume(Game1::FadeMusicVol * Game1::MASTER_MusicVolume / 100);
}

}  // namespace sound

void Game1::SwitchBGMusic(std::string_view cue, float fadeSpeed, float maxVolume) {
  if (!PLAY_SFX || (EDITING_MODE && !QuenbysBuild)) return;
  bool isBoss = cue == "KM2_Boss_Main" || cue == "KM2_Boss_Mini";
  // Speed and top volume are set before the empty cue is turned away, so a call without a name
  // still changes how the present song fades.
  FadeMusic_Velocity = isBoss ? 0.5f : fadeSpeed;
  FadeMusic_MaxVol = maxVolume;
  if (cue.empty() || (cue == "stop" && !CurrentMusic->IsPlaying())) return;
  // A part of the name is enough to count as the same song.
  bool sameSong = cue != "stop" && CurrentMusic->Name.find(cue) != std::string::npos;
  if (sameSong && !CurrentMusic->IsPaused()) {
    FadeMusicSong = cue;
    FadeMusicVol = FadeMusic_MaxVol;
    sound::setMusicVolume();
  } else if (cue != "stop" && (CurrentMusic->IsPaused() || FadeMusicOut)) {
    // With the old song paused or already on its way out, the new one starts at once instead of
    // waiting for silence.
    SwitchBGMusicACTUALLY(cue, FadeMusic_Velocity);
  } else {
    // The song is only noted here. fadeMusic lowers the volume and starts it once nothing can be
    // heard.
    FadeMusicSong = cue;
    FadeMusicOut = true;
    FadeMusicVol = FadeMusic_MaxVol;
  }
}

void Game1::SwitchBGMusicACTUALLY(std::string_view cue, float fadeSpeed) {
  if (!PLAY_SFX) return;
  FadeMusic_Velocity = fadeSpeed;
  FadeMusicOut = false;
  FadeMusicVol = 0;
  // The new song starts silent, and later calls of fadeMusic raise it.
  MusicCategory->SetVolume(0);
  if (cue.empty()) return;
  Logger::LogInfo("NOW PLAYING: " + std::string(cue));
  if (cue == "stop") {
    if (CurrentMusic->IsPlaying()) CurrentMusic->Pause();
    return;
  }
  Cue* next = SoundBank::GetCue(cue);
  if (!next) return CurrentMusic->Pause();
  CurrentMusic = next;
  CurrentMusic->Play();
}

void Game1::fadeMusic() {
  // This must come before the comparison with the goal: at zero the goal of a fade-out is reached,
  // and the return below would keep the next song from ever starting.
  if (FadeMusicOut && FadeMusicVol <= 0) return SwitchBGMusicACTUALLY(std::string(FadeMusicSong), 0.03f);
  float goal = FadeMusicOut ? 0 : FadeMusic_MaxVol;
  if (FadeMusicVol == goal) return;
  bool rises = FadeMusicVol < goal;
  FadeMusicVol += rises ? FadeMusic_Velocity : -FadeMusic_Velocity;
  // A step may overshoot: from 0.8 with a speed of 0.5 and a goal of 1 it gives 1.3, which is cut
  // back to 1.
  if (rises ? FadeMusicVol > goal : FadeMusicVol < goal) {
    FadeMusicVol = goal;
    if (!FadeMusicOut) FadeMusic_Velocity = 0.04f;
  }
  sound::setMusicVolume();
}
