#include "framework/Drawing.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <vector>

#include "Bench.h"
#include "Nowhere.h"
#include "Play.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/Graphics.h"
#include "framework/List.h"

namespace {

struct Sheet final : Texture {
  Sheet() { Width = Height = 512; }
  void load() override {}
};

// Things that stand about all over the screen, in any order.
std::vector<DrawCall> scattered(int count) {
  Random chance(7);
  std::vector<DrawCall> calls;
  for (int i = 0; i < count; ++i) {
    float x = float(chance.Next(1280)), y = float(chance.Next(720));
    int cell = chance.Next(16) * 16;
    calls.push_back(
        {.at = {x, y}, .cell = {cell, cell, 16, 16}, .origin = {8, 16}, .depth = y + chance.part()});
  }
  return calls;
}

}  // namespace

// Recording and playing back 10,000 sprites: all but their pixels.
BENCH(replay_10000) {
  static const std::vector<DrawCall> calls = scattered(10000);
  static Sheet sheets[3];
  static Nowhere nowhere;
  SpriteBatch batch;
  return time([&] {
    batch.Begin(SpriteSortMode::FrontToBack);
    int next = 0;
    for (const DrawCall& call : calls) batch.Draw(&sheets[next++ % 3], call);
    batch.End();
    Drawing::current().replay(nowhere);
  });
}

// A whole picture of the running game, with 200 sprites more than the level has.
BENCH(play_picture) {
  struct Crowd final : LevelObject {
    Crowd() : LevelObject("Crowd", {}, false) {}
    void Draw(SpriteBatch& batch) override {
      Vector2 corner = Game1::Camera->finalPosition - Vector2{640, 360};
      for (DrawCall call : calls) {
        call.at += corner;
        call.depth += corner.Y;
        batch.Draw(Game1::playersprite, call);
      }
    }
    std::vector<DrawCall> calls = scattered(200);
  };
  static Play game("overworld-20x20.tmx");
  static Crowd* crowd = nullptr;
  if (!crowd) Game1::CurrentLevel->LevelObjects.add(crowd = Lifetime::make<Crowd>());
  game.wait(1);
  return time([] {
    game.draw();
    Gpu::finish();
  });
}

// An update and its picture in a window of 1920 by 1080, while she walks up and down the home town.
BENCH(full_hd_frame) {
  static Play game("overworld-20x20.tmx");
  static int frames = 0;
  if (frames == 0) {
    Window::open("Kestrelmoor 2", Window::OffScreen, 1920, 1080);
    game.wait(120);  // until the level has faded in
  }
  const Pad::Button way = frames++ / 20 % 2 ? Up : Down;
  Pad::press(way);
  const double taken = time([] {
    game.wait(1);
    game.draw();
    Gpu::finish();
  });
  Pad::release(way);
  return taken;
}

namespace {

double startUntil(const char* picture) {
  return time([&] {
    pid_t child = fork();
    if (child == 0) {
      std::freopen("/dev/null", "w", stderr);  // what is missing has been told by the first one
      execl("/proc/self/exe", "bench", picture, nullptr);
      _exit(1);
    }
    int status;
    waitpid(child, &status, 0);
    if (status != 0) std::exit(1);
  });
}

}  // namespace

// From the start of the program to its first picture, and to the title behind the splash, without the time
// that the splash takes.
BENCH(first_picture) { return startUntil(FirstPicture); }
BENCH(title_start) { return startUntil(TitlePicture); }

bool showPicture(std::string_view which) {
  constexpr int SplashIsOver = 840;
  if (which != FirstPicture && which != TitlePicture) return false;
  Play game;
  game.wait(which == TitlePicture ? SplashIsOver : 1);
  game.draw();
  Gpu::finish();
  return true;
}
