#include "Test.h"
#include "game/Settings.h"

TEST(SettingsReadBackWhole) {
  Settings chosen;
  chosen.MusicVolume = 55;
  chosen.Language = 3;
  chosen.StaticCamera = true;
  const std::string bytes = writeSettings(chosen);
  expect(bytes.size(), 68u);
  auto settings = parseSettings(bytes);
  expect(settings.has_value(), true);
  expect(writeSettings(*settings) == bytes, true);
  for (std::size_t length = 0; length < bytes.size(); ++length) {
    bool isOldFile = length == 67;
    expect(parseSettings(bytes.substr(0, length)).has_value(), isOldFile, "cut at " + std::to_string(length));
  }
  expect(parseSettings(bytes.substr(0, 67))->StaticCamera.has_value(), false, "old file");
  expect(parseSettings(bytes + "more").has_value(), true, "more than is known");
}

TEST(ImpossibleSettingsArePutRight) {
  Settings chosen;
  chosen.MusicVolume = 3000;
  chosen.SFXVolume = -1;
  chosen.Language = 6;
  chosen.currentScreenResolution = -7;
  chosen.keys[4] = 256;
  chosen.buttons[1] = "Q";
  Settings settings = parseSettings(writeSettings(chosen)).value();
  expect(settings.MusicVolume, 100);
  expect(settings.SFXVolume, 0);
  expect(settings.Language, 0);
  expect(settings.currentScreenResolution, 1);
  expect(settings.keys[4], 90);
  expect(settings.buttons[1], "B");
}
