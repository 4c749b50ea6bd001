#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

// What the player has chosen, as the settings file holds it.
struct Settings {
  bool IsFullScreen = false;
  int MusicVolume = 80, SFXVolume = 80;  // 0 to 100
  std::array<int, 10> keys{};  // Up, Right, Down, Left, A, B, C, D, Pause, Map; 0 is the default key
  bool UsingThumbstick = true, UsingShake = true;
  int Language = 0;
  int currentScreenResolution = 1;
  std::array<std::string, 4> buttons{"A", "B", "X", "Y"};  // of the actions A to D
  std::optional<bool> StaticCamera;                        // old files do not tell
};

std::optional<Settings> parseSettings(std::string_view bytes);
std::string writeSettings(const Settings&);
