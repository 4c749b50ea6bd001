#pragma once

#include <stdlib.h>

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

#include "framework/Host.h"
#include "framework/Random.h"
#include "game/PlayState.h"
#include "platform/Pad.h"
#include "platform/Picture.h"
#include "platform/Window.h"
#include "state/Game1.h"
#include "state/Globaler.h"

inline constexpr Pad::Button Up = Pad::MoveUp, Right = Pad::MoveRight, Down = Pad::MoveDown,
                             Left = Pad::MoveLeft, A = Pad::A_Button, B = Pad::B_Button, C = Pad::C_Button,
                             D = Pad::D_Button, Start = Pad::StartPressed, Select = Pad::MapPressed;

// TEST_SEED=7 deals other luck.
inline std::uint64_t luck() {
  const char* seed = std::getenv("TEST_SEED");
  return seed ? std::strtoull(seed, nullptr, 10) : 1;
}

// Plays the real game by pressing buttons, at whatever speed the machine has, with saves of its own:
//   Play game("overworld-20x20.tmx");
//   game.hold(Right, 60);
//   game.press(A);
//   game.wait(30);
//   game.shot("x.png");
// Only a shot draws. The same buttons always lead to the same end. One Play a process.
class Play {
 public:
  // When and how she enters the level. At this point of the story she is free to go where she likes.
  struct Entry {
    int door = 1;
    int objective = Globaler::jungles_talkToGruff;
    std::uint64_t seed = luck();
  };

  // Without a level the game starts as for a player, before its title.
  explicit Play(std::string_view level = "") : Play(level, Entry{}) {}
  Play(std::string_view level, Entry entry) : folder(ownFolder()), host(game) {
    Game1::RandomNumber = Random(entry.seed);
    if (!level.empty()) begin(level, entry);
  }
  ~Play() {
    if (seen) Window::close();
    std::error_code error;
    std::filesystem::remove_all(folder, error);
  }
  Play(const Play&) = delete;

  void begin(std::string_view level, Entry entry) {
    Game1::Globals->MainQuestObjective = entry.objective;
    Game1::TimeDeltaTimer = 0;  // as the title leaves it, or the level would begin with a yellow flash
    Game1::currentState = &GameState_Playing::GetInstance();
    Game1::FadeNewLevelName = level;
    Game1::FadeNewDoorNumber = entry.door;
    Game1::ChangeLevel(entry.door, level);
  }
  void wait(int updates) {
    while (updates-- > 0) host.update();
  }
  void hold(Pad::Button button, int updates) {
    Pad::press(button);
    wait(updates);
    Pad::release(button);
    wait(1);
  }
  void press(Pad::Button button) { hold(button, 1); }

  void draw() {
    if (!seen) seen = Window::open("Kestrelmoor 2", Window::OffScreen);
    if (seen) host.draw();
  }
  Picture picture() {
    if (!seen) draw();  // loads what is shown: who is hidden is seen from the second picture on
    draw();
    return seen ? Gpu::read(nullptr) : Picture();
  }
  // Empty if the picture has been written, else the reason.
  std::string shot(const std::string& file) {
    std::string error;
    picture().save(file, error);
    return error;
  }

 private:
  static std::string ownFolder() {
    std::string folder = std::filesystem::temp_directory_path() / "kestrelmoor-XXXXXX";
    if (!mkdtemp(folder.data())) return "";
    setenv("XDG_DATA_HOME", folder.c_str(), 1);
    return folder;
  }

  std::string folder;
  Game1 game;
  GameHost host;
  bool seen = false;
};
