#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <fstream>
#include <string>
#include <utility>
#include <vector>

#include "AllLevels.h"
#include "Bench.h"
#include "Play.h"
#include "core/player/Player.h"
#include "core/world/Level.h"

namespace {

double arrive(const std::string& level) {
  Play game;
  for (int picture = 0; picture < 4; ++picture) {
    game.wait(220);
    game.draw();
  }
  while (ContentManager::prepareNext()) continue;  // one a frame: the splash has eight hundred
  Game1::TimeDeltaTimer = 0;                       // as choosing a save does
  Game1::Globals->ufoState = 1;                    // or its ship would send her on at once
  Gpu::finish();
  return time([&] {
    game.begin(level, {});
    game.wait(1);
    game.draw();
    Gpu::finish();
  });
}

// From corner to corner, a screenful apart: the dearest of the level's views, or of the updates there.
double dearestPlace(const std::string& level, bool isDrawn) {
  Play game(level);
  double dearest = 0;
  for (float z = 360; z < Game1::CurrentLevel->Height * 64 + 360; z += 640)
    for (float x = 640; x < Game1::CurrentLevel->Width * 64 + 640; x += 1152) {
      Game1::player->Position = {x, 0, z};
      std::array<double, 9> times;
      for (int wait = 60; double& once : times) {
        Game1::player->Health = Game1::player->MaxHealth;
        game.wait(std::exchange(wait, 1));  // until the camera has come after her
        once = time([&] {
          if (!isDrawn) return game.wait(1);
          game.draw();
          Gpu::finish();
        });
      }
      std::ranges::nth_element(times, times.begin() + times.size() / 2);
      dearest = std::max(dearest, times[times.size() / 2]);
    }
  return dearest;
}

using Figure = double (*)(const std::string& level);

// In a process of its own.
double apart(Figure figure, const std::string& level) {
  static auto* result = static_cast<double*>(
      mmap(nullptr, sizeof(double), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  if (fork() == 0) {
    *result = figure(level);
    _exit(0);
  }
  int status;
  wait(&status);
  if (status != 0) std::exit(1);
  return *result;
}

// The highest figure of all levels that a player comes to.
double highest(Figure figure) {
  struct Measured {
    double ms;
    std::string level;
    bool isSure = false;
  };
  std::vector<Measured> all;
  for (const std::string& level : allLevels())
    if (level != "yard.tmx") all.push_back({apart(figure, level), level});
  // One of so many is always unlucky, so whichever seems the highest gets the median of three tries.
  for (;;) {
    std::ranges::sort(all, {}, &Measured::ms);
    Measured& most = all.back();
    if (std::exchange(most.isSure, true)) break;
    double tries[] = {most.ms, apart(figure, most.level), apart(figure, most.level)};
    std::ranges::sort(tries);
    most.ms = tries[1];
  }
  std::fprintf(stderr, "(the highest is that of %s; half of the levels have less than %.2f)\n",
               all.back().level.c_str(), all[all.size() / 2].ms);
  return all.back().ms;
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
BENCH(slowest_arrival, "ms", 1) { return highest(arrive); }

BENCH(fullest_update, "ms", 1) {
  return highest([](const std::string& level) { return dearestPlace(level, false); });
}
BENCH(fullest_frame, "ms", 1) {
  return highest([](const std::string& level) { return dearestPlace(level, true); });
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
