#include "Bench.h"
#include "Play.h"

// From one screen of the land into the next: 40 by 40 tiles and some 200 things, with the save that goes with
// it.
BENCH(level_change) {
  static Play game("overworld-20x20.tmx");
  static bool there = false;
  there = !there;
  Game1::FadeNewLevelName = there ? "overworld-21x20.tmx" : "overworld-20x20.tmx";
  return time([] { Game1::ChangeLevel(1, std::string(Game1::FadeNewLevelName)); });
}
