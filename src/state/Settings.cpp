/*
 * Turns the settings into bytes and back. Reading and writing run through one template that names
 * the fields in their order, so the two directions cannot drift apart. After reading, bytes that
 * are cut short or all zero give nothing, and single values out of range are put right; writing
 * checks nothing.
 */
#include "state/Settings.h"

#include <algorithm>

#include "state/Bytes.h"

namespace settingsFile {

// The order of the calls is the layout of the file. A field put in between would shift all that
// follow it in files already written.
template <class File, class Choices>
void contents(File& file, Choices& settings) {
  file(settings.IsFullScreen, settings.MusicVolume, settings.SFXVolume);
  for (auto& key : settings.keys) file(key);
  file(settings.UsingThumbstick, settings.UsingShake, settings.Language, settings.currentScreenResolution);
  for (auto& button : settings.buttons) file(button);
}

// Volumes move to the nearest limit, so 130 becomes 100. The rest has no meaningful nearest value
// and falls back to the default: a key of 300 becomes the usual key of that action.
void putRight(Settings& settings) {
  const Settings usual;
  settings.MusicVolume = std::clamp(settings.MusicVolume, 0, 100);
  settings.SFXVolume = std::clamp(settings.SFXVolume, 0, 100);
  for (std::size_t i = 0; i < usual.keys.size(); ++i)
    if (settings.keys[i] < 0 || settings.keys[i] > 255) settings.keys[i] = usual.keys[i];
  if (settings.Language < 0 || settings.Language > 5) settings.Language = usual.Language;
  if (settings.currentScreenResolution < 0 || settings.currentScreenResolution > 4)
    settings.currentScreenResolution = usual.currentScreenResolution;
  for (std::size_t i = 0; i < usual.buttons.size(); ++i)
    if (std::find(usual.buttons.begin(), usual.buttons.end(), settings.buttons[i]) == usual.buttons.end())
      settings.buttons[i] = usual.buttons[i];
}

}  // namespace settingsFile

std::optional<Settings> parseSettings(std::string_view bytes) {
  ByteReader file(bytes);
  Settings settings;
  settingsFile::contents(file, settings);
  // A file without this last field ends exactly here, and StaticCamera then stays empty instead of
  // making the read fail.
  if (file.isGood() && !file.atEnd()) file(settings.StaticCamera.emplace());
  // Zeros could pass as valid numbers, so they are told apart here. Empty input counts as zeroed
  // too.
  const bool isZeroed = bytes.find_first_not_of('\0') == bytes.npos;
  if (!file.isGood() || isZeroed) return {};
  settingsFile::putRight(settings);
  return settings;
}

std::string writeSettings(const Settings& settings) {
  ByteWriter file;
  settingsFile::contents(file, settings);
  if (settings.StaticCamera) file(*settings.StaticCamera);
  return std::move(file.bytes);
}
