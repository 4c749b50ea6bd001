/*
 * Checks how many updates a frame of a given length gets, and in which order the host calls a
 * game. The witness game writes down its calls, and the text is compared as a whole.
 */
#include <cmath>
#include <string>
#include <vector>

#include "Test.h"
#include "framework/Host.h"

namespace {

TEST(LongFramesAreMadeUpForByMoreUpdates) {
  // Parts of an update are dropped: 0.0333 s is 1.998 sixtieths and gets 1. Zero, negative and nan
  // lengths still get one update, and an hour gets 60 instead of 216000.
  const struct {
    float seconds;
    int updates;
  } rows[] = {{1 / 60.f, 1}, {1 / 30.f, 2}, {0.0333f, 1}, {0.05f, 3},         {0.25f, 14},
              {1, 59},       {0, 1},        {-5, 1},      {std::nanf(""), 1}, {3600, 60}};
  for (auto row : rows) expect(GameHost::updatesIn(row.seconds), row.updates, std::to_string(row.seconds));
}

TEST(HostDrivesTheGame) {
  struct Witness final : SpriteGame {
    void Initialize() override { seen += "init "; }
    void LoadContent() override { seen += "load "; }
    void Update(GameTime time) override {
      seen += std::to_string(GameHost::currentGameLoopItr) + ":" + std::to_string(time.ms) + " ";
    }
    std::string seen;
  } game;
  GameHost host(game);
  host.update(3);
  expect(game.seen, std::string("init load 0:17 1:17 2:17 "));
  expect(GameHost::currentGameLoopItr, 2, "stays at the last one while the picture is drawn");
}

}  // namespace
