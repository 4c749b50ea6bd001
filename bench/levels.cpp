#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <string>

#include "AllLevels.h"
#include "Bench.h"
#include "Play.h"
#include "core/player/Player.h"

namespace {

double arrive(const std::string& level) {
  Play game;
  for (int picture = 0; picture < 4; ++picture) {
    game.wait(220);
    game.draw();
  }
  while (ContentManager::prepareNext()) continue;  // one a frame: the splash has eight hundred
  Game1::TimeDeltaTimer = 0;                       // as choosing a save does
  Gpu::finish();
  return time([&] {
    game.begin(level, {});
    game.wait(1);
    game.draw();
    Gpu::finish();
  });
}

// The same in a process of its own.
double arriveApart(const std::string& level) {
  static auto* result = static_cast<double*>(
      mmap(nullptr, sizeof(double), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  if (fork() == 0) {
    *result = arrive(level);
    _exit(0);
  }
  int status;
  wait(&status);
  if (status != 0) std::exit(1);
  return *result;
}

}  // namespace

// From one screen of the land into the next: 40 by 40 tiles and some 200 things, with the save that goes with
// it.
BENCH(level_change) {
  static Play game("overworld-20x20.tmx");
  static bool there = false;
  there = !there;
  Game1::FadeNewLevelName = there ? "overworld-21x20.tmx" : "overworld-20x20.tmx";
  return time([] { Game1::ChangeLevel(1, std::string(Game1::FadeNewLevelName)); });
}

// The longest wait for any level's first picture, with the change and its save. Each is entered for the first
// time in a game that has shown only its title, as when a save is continued there. That takes minutes.
BENCH(slowest_arrival, "ms", 1) {
  struct Arrival {
    double ms;
    std::string level;
    bool isSure = false;
  };
  std::vector<Arrival> arrivals;
  for (const std::string& level : allLevels())
    if (level != "yard.tmx") arrivals.push_back({arriveApart(level), level});  // no player comes there
  // One of so many is always unlucky, so whichever seems the slowest gets the median of three tries.
  for (;;) {
    std::ranges::sort(arrivals, {}, &Arrival::ms);
    Arrival& slowest = arrivals.back();
    if (std::exchange(slowest.isSure, true)) break;
    double tries[] = {slowest.ms, arriveApart(slowest.level), arriveApart(slowest.level)};
    std::ranges::sort(tries);
    slowest.ms = tries[1];
  }
  std::fprintf(stderr, "(the slowest is %s; half of the levels take less than %.2f ms)\n",
               arrivals.back().level.c_str(), arrivals[arrivals.size() / 2].ms);
  return arrivals.back().ms;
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
