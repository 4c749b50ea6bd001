#include "Hero.h"
#include "Test.h"
#include "ui/PauseScreen.h"

// Whoever stops in the middle of a scene and comes back another day can go on.
TEST(AGameLeftInTheMiddleOfASceneGoesOn) {
  const struct {
    const char* level;
    int objective, updates, then;  // when she leaves, and what is next once she is free again
  } rows[] = {
      {"orrin-lilyHouse.tmx", Globaler::intro_wakeUpLily, 500, Globaler::intro_enterFestival},
      {"overworld-20x20-festival.tmx", Globaler::intro_enterFestival, 100, Globaler::intro_enterFestival},
      {"overworld-20x20-tournament.tmx", Globaler::intro_enterTournament, 900,
       Globaler::intro_enterTournament},
      {"orrin-lilyHouse.tmx", Globaler::intro_wakeUpLilyAgain, 700, Globaler::intro_getLantern},
      {"overworld-20x18.tmx", Globaler::intro_getLantern, 100, Globaler::intro_getLantern},
      {"witchHut.tmx", Globaler::jungles_talkToWitch, 900, Globaler::jungles_talkToWitch},
      {"jungles-firstPrimate.tmx", Globaler::jungles_getBombs, 400, Globaler::jungles_getBombs},
      {"revaze-octopus.tmx", Globaler::jungles_revazeGetEyes, 900, Globaler::jungles_revazeGetEyes},
      {"jungles-24x20.tmx", Globaler::jungles_revazeComplete, 500, Globaler::canyons_talkToBowGuy},
      {"overworld-16x22.tmx", Globaler::canyons_headToTown, 900, Globaler::canyons_headToBard},
      {"temple-genieBoss.tmx", Globaler::canyons_fightGolem, 200, Globaler::canyons_fightGolem},
      {"overworld-16x20.tmx", Globaler::canyons_talkToOwlAgain, 400, Globaler::dark_headToConstruction},
      {"overworld-20x20.tmx", Globaler::lab_talkToBlacksmith, 150, Globaler::lab_talkToBlacksmith},
      {"castle-minotaurThrone.tmx", Globaler::lab_fightZavud, 700, Globaler::lab_fightZavud},
      {"castle-minotaurThrone.tmx", Globaler::lab_fightMK, 200, Globaler::lab_fightMK},
      {"castle-minotaurThroneOutside.tmx", Globaler::lab_fightMK2, 900, Globaler::lab_fightMK2}};
  Hero hero(rows[0].level, {.objective = rows[0].objective});
  for (const auto& row : rows) {
    Game1::Globals->MainQuestObjective = row.objective;
    Game1::FadeNewLevelName = row.level;
    Game1::FadeNewDoorNumber = 1;
    Game1::ChangeLevel(1, row.level);
    for (int i = 0; i < row.updates; i += 20) {
      hero.wait(19);
      if (hero.somebodySpeaks()) hero.press(A);
    }
    Game1::BackToMainMenu = true;
    hero.wait(300);
    for (int i = 0; i < 60 && Game1::LevelName == "menuBG.tmx"; ++i) {
      hero.press(A);
      hero.wait(40);
    }
    hero.wait(60);
    const auto isFree = [&] {
      return Game1::LevelName == row.level && Game1::FadeAlpha == 0 && !Game1::player->RemovePlayerControls &&
             !Game1::player->StopUpdating && !Hero::somebodySpeaks();
    };
    expect(hero.readUntil(isFree, 150), true, row.level);
    expect(Game1::Globals->MainQuestObjective, row.then, row.level);
    if (Game1::Pauser->IsPaused) hero.press(Start);
  }
}
