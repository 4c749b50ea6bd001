#include "Play.h"
#include "Test.h"
#include "player/Player.h"
#include "text/Narratorer.h"

namespace {

// Until nobody speaks any more.
void listen(Play& game) {
  for (int i = 0; i < 50 && !Game1::Narrator->DLines.empty(); ++i) {
    game.wait(60);
    game.press(A);
  }
}

}  // namespace

// Grandfather thinks of a better ending, and she stands where she came in.
TEST(TheStoryGoesOnAfterADeath) {
  Play game("overworld-20x20.tmx");
  game.wait(60);
  Vector3 start = Game1::player->Position;
  game.hold(Down, 60);
  Game1::player->DamageMe({}, 99, 6);
  game.wait(120);
  expect(Game1::GameOver, true);
  expect(Game1::player->CurrentAnimation, Animations::Die);
  expect(Game1::Narrator->DLines.empty(), false, "an ending is told");
  listen(game);
  game.wait(200);
  expect(Game1::GameOver, false);
  expect(Game1::player->Health, Game1::player->MaxHealth);
  expectNear(Game1::player->Position.Z, start.Z, "back at the door", 40);
  game.hold(Right, 20);
  expect(Game1::player->Position.X > start.X + 30, true, "she can walk on");
}

TEST(APotionBringsHerBack) {
  Play game("overworld-20x20.tmx");
  game.wait(60);
  Vector3 at = Game1::player->Position;
  Game1::player->CanResurrectState = 2;
  Game1::player->DamageMe({}, 99, 0);
  game.wait(120);
  listen(game);
  game.wait(300);
  expect(Game1::GameOver, false);
  expect(Game1::player->Health, Game1::player->MaxHealth);
  expectNear(Game1::player->Position.X, at.X, "on the spot", 4);
}

TEST(SheShowsWhatSheHasFound) {
  Play game("overworld-20x20.tmx");
  game.wait(60);
  Game1::player->GiveItem(ItemList::Flippers, true);
  game.hold(Right, 100);
  expect(Game1::player->CurrentAnimation, Animations::GetItem);
  game.wait(30);
  expect(Game1::player->CurrentAnimation, Animations::Idle);
  expect(int(Game1::Narrator->DLines.size()), 1, "and grandfather tells of it");
}
