/*
 * Checks that settings survive being written and read, and that options changed in a running game
 * reach the disk at once. The first tests work on bytes alone; the later ones drive a game with
 * button presses and SDL events and read the stored file again after each change. The last one
 * takes the data folder away and brings it back to see when the player is warned.
 */
#include <SDL.h>

#include "Logged.h"
#include "Play.h"
#include "Test.h"
#include "platform/Files.h"
#include "state/Settings.h"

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
    // StaticCamera is the last byte and old files end before it. At 67 bytes the rest is whole, so
    // the file is accepted with that option unset; other cuts are refused.
    bool isOldFile = length == 67;
    expect(parseSettings(bytes.substr(0, length)).has_value(), isOldFile, "cut at " + std::to_string(length));
  }
  expect(parseSettings(bytes.substr(0, 67))->StaticCamera.has_value(), false, "old file");
  expect(parseSettings(bytes + "more").has_value(), true, "more than is known");
  expect(parseSettings(std::string(68, 0)).has_value(), false, "zeroed");
}

TEST(ImpossibleSettingsArePutRight) {
  Settings chosen;
  chosen.MusicVolume = 3000;
  chosen.SFXVolume = -1;
  chosen.Language = 6;
  chosen.currentScreenResolution = -7;
  chosen.keys[4] = 256;
  chosen.buttons[1] = "Q";
  // Volumes go to the nearer end of 0 to 100, and the other values are replaced by usable ones, so
  // one bad field does not cost the player the rest.
  Settings settings = parseSettings(writeSettings(chosen)).value();
  expect(settings.MusicVolume, 100);
  expect(settings.SFXVolume, 0);
  expect(settings.Language, 0);
  expect(settings.currentScreenResolution, 1);
  expect(settings.keys[4], 90);
  expect(settings.buttons[1], "B");
}

TEST(OptionsAreKeptAtOnce) {
  Play game("overworld-20x20.tmx");
  // Reads the disk each time instead of the game's memory. A missing or broken file makes value()
  // throw.
  auto stored = [] {
    return parseSettings(Files::read(Game1::OSDir() + "settings.txt").value_or("")).value();
  };
  auto goesOn = [] { return Window::listen([](const SDL_Event&) {}); };
  game.wait(100);
  for (Pad::Button button : {Start, Pad::LeftBumper, Pad::LeftBumper, A, Down, Left}) game.press(button);
  expect(Window::isFullScreen(), true);
  expect(stored().IsFullScreen, true);
  expect(stored().MusicVolume, 75, "the menu is still open");

  // SDL takes pushed events only once its event system has been started.
  SDL_InitSubSystem(SDL_INIT_EVENTS);
  SDL_Event f11{};
  f11.type = SDL_KEYDOWN;
  f11.key.keysym.sym = SDLK_F11;
  SDL_PushEvent(&f11);
  expect(goesOn(), true);
  // The key is taken in by listen, but the file is checked after one more update.
  game.wait(1);
  expect(stored().IsFullScreen, false, "by its key");

  for (Pad::Button button : {Down, Down, Down, Down, A, Up, A}) game.press(button);
  // Cancelling must also leave no fade running, as that would end the game later.
  expect(goesOn() && !Game1::FadeOut, true, "cancelled");
  for (Pad::Button button : {A, Down, A}) game.press(button);
  expect(goesOn(), false, "to the desktop");
  SDL_Quit();
}

TEST(SheIsToldOnceThatSavingFails) {
  Play game("overworld-20x20.tmx");
  Logged log;
  auto isTold = [&] {
    // The wait lets an earlier notice run out, so a value above 0 belongs to this save.
    game.wait(500);
    Game1::SaveStuff();
    return Game1::notSaved.ms > 0;
  };
  expect(isTold(), false);
  std::filesystem::remove_all(Files::dataFolder());
  expect(isTold(), true);
  expect(isTold(), false, "she knows");
  std::filesystem::create_directory(Files::dataFolder());
  // A save that works arms the warning again; without this step the next failure would stay
  // silent.
  expect(isTold(), false);
  std::filesystem::remove_all(Files::dataFolder());
  expect(isTold(), true, "after it has worked again");
}
