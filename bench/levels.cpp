#include <sys/resource.h>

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

// The most that the program has needed so far, while she goes from level to level.
BENCH(memory, "MB") {
  static Play game("yard.tmx");
  static int visits = 0;
  constexpr const char* levels[] = {"overworld-20x20.tmx", "orrin-tavern.tmx", "overworld-22x18-cave.tmx",
                                    "overworld-21x20.tmx", "yard.tmx"};
  Game1::ChangeLevel(1, levels[visits++ % std::size(levels)]);
  game.wait(10);
  game.draw();
  rusage used;
  getrusage(RUSAGE_SELF, &used);
  return double(used.ru_maxrss) / 1024;
}
