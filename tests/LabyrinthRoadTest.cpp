#include "Hero.h"
#include "Test.h"

namespace {

struct Road : Hero {
  using Hero::Hero;

  bool readsUntilFree() {
    wait(60);
    return readUntil([] {
      return !somebodySpeaks() && !Game1::player->RemovePlayerControls && !Game1::player->StopUpdating &&
             Game1::FadeAlpha == 0;
    });
  }
};

}  // namespace

// What happens between the burning town and the gates of the Labyrinth, and what is next after it.
TEST(TheRoadToTheLabyrinthOpens) {
  const struct {
    const char* level;
    int objective;
    Vector3 at;  // she goes there
    int then;
  } rows[] = {
      {"overworld-21x16.tmx", Globaler::lab_assembleTheWitches, {1056, 0, 1340}, Globaler::lab_openDoor},
      {"overworld-18x18.tmx", Globaler::lab_openDoor, {1440, 0, 900}, Globaler::lab_enterLabyrinth}};
  Road road(rows[0].level);
  for (const auto& row : rows) {
    Game1::Globals->MainQuestObjective = row.objective;
    Game1::ChangeLevel(1, Game1::FadeNewLevelName = row.level);
    road.wait(60);
    Game1::player->Position = row.at;
    road.hold(Up, 40);
    expect(road.readsUntilFree(), true, row.level);
    expect(Game1::Globals->MainQuestObjective, row.then, row.level);
  }
  const float before = Game1::player->Position.Z;
  road.hold(Up, 90);
  expect(Game1::player->Position.Z < before - 200, true, "the gates stand open");
}

TEST(RainSavesTheTown) {
  Road road("overworld-20x20.tmx", {.objective = Globaler::lab_talkToBlacksmith});
  expect(road.readsUntilFree(), true, "the alarm");
  expect(Game1::CurrentLevel->Enemies.empty(), false);
  // Whoever leaves finds the town burning again.
  Game1::ChangeLevel(1, Game1::FadeNewLevelName = "overworld-20x20.tmx");
  expect(road.readsUntilFree(), true, "and again");
  for (Enemy* soldier : Game1::CurrentLevel->Enemies) soldier->Health = 0;
  road.wait(60);
  expect(road.readUntil([] { return Game1::CurrentLevel->Name == "overworld-20x20.tmx"; }), true);
  expect(Game1::Globals->orrinInvasionState > 0, true);
}
