/*
 * Plays in editing mode, which is switched on before Play is built, and checks the start level,
 * the flippers, the missing save and the remembered level.
 */
#include "Play.h"
#include "Test.h"
#include "core/player/Player.h"
#include "state/SaveFiles.h"

TEST(ATestGameSavesNothingButItsLevel) {
  Game1::EDITING_MODE = true;
  Play game;
  expect(Game1::LevelName, "overworld-18x19.tmx");
  expect(Game1::player->HasFlippers, true);
  Game1::ChangeLevel(1, "temple-3.tmx");
  game.wait(60);
  expect(SaveFiles(Game1::OSDir(), 0).header().exists, false);
  Game1::LoadLastLevelName();
  expect(Game1::FadeNewLevelName, "temple-3.tmx");
  expect(Game1::updatefps, 59, "updates of 17 ms");
}
