/*
 * Runs the game itself through Play and judges it by state and picture: that she walks, that
 * something is drawn, and that a shaking camera uncovers nothing.
 */
#include "Play.h"
#include "Test.h"
#include "core/player/Player.h"
#include "core/world/Camera.h"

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
    // Counts the changes of colour along the middle row, comparing the four bytes of each pixel
    // with its left neighbour; a blank picture would give 0.
    colours += !std::equal(picture.at(x, 360), picture.at(x, 360) + 4, picture.at(x - 1, 360));
  }
  expect(colours > 50, true, "there is something to see");
}

// The level is as wide as the screen, and lightning shakes it.
TEST(AShakeShowsNothingBeyondTheLevel) {
  Play game("castle-minotaurThroneOutside.tmx", {.objective = Globaler::lab_fightMK2});
  // Pressing A reads on through the scene until the lightning comes, for at most 60 rounds.
  for (int i = 0; i < 60 && Game1::Camera->shakeIntensity < 15; ++i) {
    game.press(A);
    game.wait(10);
  }
  expect(Game1::Camera->shakeIntensity >= 15, true, "it shakes");
  int bare = 0;
  for (int i = 0; i < 10; ++i) {
    game.wait(1);
    Picture seen = game.picture();
    for (int x : {0, seen.width - 1})
      for (int y = 0; y < seen.height; ++y) {
        const std::uint8_t* pixel = seen.at(x, y);
        // Alpha is left out: a pixel is bare if its three colours are 0.
        bare += pixel[0] + pixel[1] + pixel[2] == 0;
      }
  }
  expect(bare, 0, "black pixels at the edges");
}
