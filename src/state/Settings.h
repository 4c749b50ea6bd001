#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

// What the player has chosen, as the settings file holds it.
struct Settings {
  bool IsFullScreen = false;
  int MusicVolume = 80, SFXVolume = 80;  // 0 to 100
  // Up, Right, Down, Left, A, B, C, D, Pause, Map. Keys and buttons are only kept: no page changes them.
  std::array<int, 10> keys{38, 39, 40, 37, 90, 88, 67, 86, 80, 77};
  bool UsingThumbstick = true, UsingShake = true;
  int Language = 0;
  int currentScreenResolution = 1;
  std::array<std::string, 4> buttons{"A", "B", "X", "Y"};  // of the actions A to D
  std::optional<bool> StaticCamera{};                      // old files do not tell
};

std::optional<Settings> parseSettings(std::string_view bytes);
std::string writeSettings(const Settings&);
