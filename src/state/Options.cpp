/*
 * Carries the settings between their file and the running game. Loading parses the file and hands
 * the values to the input, the sound and the screen; saving reads the file again, puts the current
 * values over it and writes it back if something changed.
 */
#include <cstdio>

#include "framework/Audio.h"
#include "framework/Input.h"
#include "framework/Log.h"
#include "platform/Files.h"
#include "state/Game1.h"
#include "state/Settings.h"

namespace options {

std::string path() { return Game1::OSDir() + "settings.txt"; }

std::optional<std::string> stored() { return Files::read(path(), nullptr, 4096); }

void tellInput(const Settings& settings) {
  // The keys are stored by position, so this list must keep the order of the stored codes.
  const int* code = settings.keys.data();
  for (Input::Keys* key :
       {&Input::Up_Key, &Input::Right_Key, &Input::Down_Key, &Input::Left_Key, &Input::A_Key, &Input::B_Key,
        &Input::C_Key, &Input::D_Key, &Input::Pause_Key, &Input::Map_Key})
    *key = Input::Keys(*code++);
  Input::UsingThumbstick = settings.UsingThumbstick;
  Input::UsingShake = settings.UsingShake;
}

}  // namespace options

// The language starts as the system's, so it needs nothing here when there is no file yet.
void Game1::LoadSettings() {
  // Both values count just while there is no file; whatever is read below replaces the whole of
  // `settings`.
  Settings settings{.Language = Language, .currentScreenResolution = currentScreenResolution};
  if (auto bytes = options::stored()) {
    auto parsed = parseSettings(*bytes);
    if (!parsed) {
      Logger::LogWarn("The settings are damaged and begin anew: " + options::path());
      // Removed, so that the next start does not stumble over the same file.
      std::remove(options::path().c_str());
    }
    settings = parsed.value_or(Settings());
  }
  MASTER_MusicVolume = float(settings.MusicVolume);
  MASTER_SFXVolume = float(settings.SFXVolume);
  Language = ::Language(settings.Language);
  // Optional in the file: when it is missing, the current value stays.
  StaticCamera = settings.StaticCamera.value_or(StaticCamera);
  options::tellInput(settings);

  MusicCategory->SetVolume(0);  // it fades in
  // Volumes are kept in hundredths: 50 becomes 0.5.
  SfxCategory->SetVolume(MASTER_SFXVolume / 100);
  MenuCategory->SetVolume(MASTER_SFXVolume / 100);
  IsFullScreen = settings.IsFullScreen || ForcedFullscreen;
  ChangeResolution(settings.currentScreenResolution);
  AdditionalSCALE_F = AdditionalSCALE;
}

// What no page of the options changes stays as it is in the file.
void Game1::SaveSettings() {
  const std::string before = options::stored().value_or("");
  // Taken from the file so that the keys, among others, survive; a file that cannot be parsed
  // gives the defaults.
  auto settings = parseSettings(before).value_or(Settings());
  settings.IsFullScreen = IsFullScreen;
  settings.MusicVolume = toInt(MASTER_MusicVolume);
  settings.SFXVolume = toInt(MASTER_SFXVolume);
  settings.Language = Language;
  settings.currentScreenResolution = currentScreenResolution;
  settings.StaticCamera = StaticCamera;
  const std::string bytes = writeSettings(settings);
  // Equal bytes are not written again, and count as no problem.
  std::string problem = bytes == before ? "" : Files::replaceWhole(options::path(), bytes);
  // Told of success as well, as an empty text.
  settingsNotSaved.note(problem);
  if (!problem.empty()) Logger::LogError("The settings could not be saved: " + problem);
}
