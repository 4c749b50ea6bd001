#include "Hero.h"
#include "Test.h"

TEST(TheTaleEndsAtTheTitle) {
  Hero hero("overworld-20x20-ending.tmx", {.objective = Globaler::ending_celebration});
  hero.wait(10);
  // Whoever comes to the feast dances, and needs a picture for it.
  expect(hero.readUntil([] { return Hero::all("NPC_2").size() > 20; }), true);
  hero.picture();
  for (const LevelObject* dancer : Hero::all("NPC_2"))
    expect(dancer->coversBombs().at(0).hides(standing(dancer->Position)), true,
           "number " + std::to_string(dancer->IDNumber));
  expect(hero.readUntil([] { return Game1::LevelName == "credits.tmx" && Game1::FadeAlpha == 0; }, 120),
         true);
  hero.wait(120);
  hero.press(Start);
  hero.wait(10);
  expect(Game1::LevelName, std::string("credits.tmx"), "one press only asks");
  hero.press(Start);
  hero.wait(300);
  expect(Game1::LevelName, std::string("menuBG.tmx"));
  // Who goes on stands in the town, and the tale is over.
  hero.readUntil([&] { return hero.press(A), Game1::LevelName == "overworld-20x20.tmx"; }, 90);
  expect(Game1::LevelName, std::string("overworld-20x20.tmx"));
  expect(Game1::Globals->MainQuestObjective, int(Globaler::over));
}
