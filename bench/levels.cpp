#include <algorithm>
#include <fstream>
#include <string>

#include "Bench.h"
#include "Play.h"
#include "player/Player.h"

// From one screen of the land into the next: 40 by 40 tiles and some 200 things, with the save that goes with
// it.
BENCH(level_change) {
  static Play game("overworld-20x20.tmx");
  static bool there = false;
  there = !there;
  Game1::FadeNewLevelName = there ? "overworld-21x20.tmx" : "overworld-20x20.tmx";
  return time([] { Game1::ChangeLevel(1, std::string(Game1::FadeNewLevelName)); });
}

// The yard holds one of every kind, so no other level has more to do.
BENCH(fullest_update) {
  static Play game("yard.tmx");
  Game1::player->Health = Game1::player->MaxHealth;
  return time([] { game.wait(1); });
}

BENCH(fullest_frame) {
  static Play game("yard.tmx");
  Game1::player->Health = Game1::player->MaxHealth;
  game.wait(1);
  return time([] {
    game.draw();
    Gpu::finish();
  });
}

// The most memory of its own that the program holds while she goes from level to level, as a system monitor
// shows it: without the code of the system's libraries, which all programs share.
BENCH(memory, "MB") {
  static Play game("yard.tmx");
  static int visits = 0;
  static double most = 0;
  constexpr const char* levels[] = {"overworld-20x20.tmx", "orrin-tavern.tmx", "overworld-22x18-cave.tmx",
                                    "overworld-21x20.tmx", "yard.tmx"};
  Game1::ChangeLevel(1, levels[visits++ % std::size(levels)]);
  game.wait(10);
  game.draw();
  std::ifstream status("/proc/self/status");
  for (std::string line; std::getline(status, line);)
    if (line.starts_with("RssAnon:")) most = std::max(most, std::stod(line.substr(8)) / 1024);
  return most;
}
