#include "Play.h"
#include "Test.h"
#include "core/player/Player.h"

TEST(HarnessPlaysTheRealGame) {
  Play game("overworld-20x20.tmx");
  expect(Game1::LevelName, std::string("overworld-20x20.tmx"));
  game.wait(60);
  float before = Game1::player->Position.X;
  game.hold(Right, 30);
  expect(Game1::player->Position.X > before + 50, true, "she walks");
  Picture picture = game.picture();
  expect(picture.width, 1280);
  expect(picture.height, 720);
  int colours = 0;
  for (int x = 1; x < picture.width; ++x) {
    colours += !std::equal(picture.at(x, 360), picture.at(x, 360) + 4, picture.at(x - 1, 360));
  }
  expect(colours > 50, true, "there is something to see");
}
