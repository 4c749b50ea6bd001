// The story's steps come in their order, whichever way she takes. Nothing here knows where things are in a
// level: after redrawing one, a failure tells by which screens and cells she slipped through.

#include "Flood.h"
#include "Hero.h"
#include "Test.h"
#include "core/text/DialogLibrary.h"

namespace detours {

// A place is a level, or a kind of thing in it.
struct Row {
  int objective;
  const char* gets;
  std::vector<const char*> neverTo;
  const char* start = "overworld-20x20";
};

std::string fileOf(std::string place) {
  return place.insert(std::min(place.find(' '), place.size()), ".tmx");
}

void expectNoneReached(const Flood& flood, const Row& row) {
  for (const char* place : row.neverTo) {
    const auto found = flood.reached.find(fileOf(place));
    if (found == flood.reached.end()) continue;
    expect(found->second, "", "the way to " + std::string(place) + " at " + std::to_string(row.objective));
  }
}

}  // namespace detours

// She gets to the scene of a level, and without it not to what lies behind.
TEST(NoSceneOfTheStoryCanBeWalkedRound) {
  using namespace detours;
  using enum Globaler::MainGameObjective;
  const Row rows[] = {
      {intro_enterFestival,
       "overworld-20x20",
       {"tent-sword", "tent-shield", "tent-throw"},
       "orrin-lilyHouse"},
      {jungles_talkToGruff, "overworld-22x20", {"overworld-22x20 CollisionRect 9", "jungles-23x20"}},
      {jungles_headToTown, "jungles-24x21", {"jungles-24x21 BombableGeneric", "jungles-firstPrimate"}},
      {jungles_talkToRevaze, "jungles-24x20", {"jungles-24x20 Sign", "jungles-24x20 FishingSpot"}},
      {jungles_revazeEnter, "revaze-1", {"revaze-2", "revaze-pirateBoss"}},
      {canyons_talkWithOwl, "overworld-16x20", {"overworld-16x20 Door"}},
      {canyons_headToBard, "overworld-19x22", {"overworld-19x22 SongDoor"}},
      {dark_crossBridge, "overworld-22x17", {"owlMap", "witchHut-darklands"}},
      {dark_enterDungeon, "overworld-25x16", {"mansion-1"}},
      {lab_assembleTheWitches, "overworld-21x16", {"overworld-21x16 NPC_2"}},
      {lab_openDoor, "overworld-18x18", {"overworld-15x18"}},
      {lab_enterLabyrinth, "overworld-15x18", {"overworld-15x18 MirrorPost", "overworld-16x16"}},
      {lab_findCastleEntrance, "overworld-16x16", {"castle-1"}, "overworld-16x17"},
      {lab_headToTop, "castle-1", {"castle-2"}, "overworld-16x17"}};
  Play game("overworld-20x20.tmx");
  for (const Row& row : rows) {
    const Flood flood({row.objective, fileOf(row.start), fileOf(row.gets)});
    expect(flood.metScene, true, "the scene of " + std::string(row.gets));
    expectNoneReached(flood, row);
  }
}

// She gets to where the story wants her, and not to where it goes on, by land or by water.
TEST(NoStepOfTheStoryCanBeReachedBeforeItsTime) {
  using namespace detours;
  using enum Globaler::MainGameObjective;
  const Row rows[] = {
      {intro_playGames,
       "tent-sword",
       {"overworld-20x19", "overworld-19x20", "overworld-21x20", "overworld-20x21"}},
      {intro_getLantern, "overworld-20x18", {"orchid-tomb-3"}},
      {jungles_giveGruffJuice, "witchHut", {"jungles-23x21", "jungles-24x21", "jungles-firstPrimate"}},
      {jungles_getBombs, "jungles-firstPrimate", {"jungles-24x20"}},
      {jungles_crabsCaughtRevaze, "jungles-24x20 Sign", {"revaze-1"}},
      {canyons_getBow, "orrin-blacksmith", {"overworld-16x20", "overworld-16x22", "overworld-19x22"}},
      {canyons_headToTown, "overworld-16x22", {"overworld-19x22 SongDoor"}},
      {canyons_enterDungeon, "overworld-16x20", {"temple-1"}},
      {canyons_headToGolem, "temple-18", {"temple-genieBoss"}, "temple-19"},
      {dark_saveBetty, "overworld-22x18-cave", {"owlMap", "witchHut-darklands", "overworld-25x16"}},
      {dark_enterTown, "witchHut-darklands", {"darklands-house2-shop"}},
      {dark_talkToOwl, "owlMap", {"overworld-25x16 Sign"}},
      {lab_talkToBlacksmith, "overworld-20x20", {"orrin-blacksmith", "orrin-tavern"}, "orrin-lilyHouse"},
      {lab_assembleTheWitches, "overworld-18x18", {"overworld-15x18", "overworld-16x17", "overworld-16x16"}},
      {lab_enterLabyrinth, "overworld-15x18 MirrorPost", {"overworld-16x17 NPC_2", "overworld-16x16"}},
      {over, "overworld-16x16", {"castle-1", "overworld-16x16 Portal"}, "overworld-16x17"}};
  Play game("overworld-20x20.tmx");
  for (const Row& row : rows) {
    const Flood flood({row.objective, fileOf(row.start), ""});
    expect(flood.reached.contains(fileOf(row.gets)), true, row.gets);
    expectNoneReached(flood, row);
  }
}

// She may learn something before anybody has asked for it.
TEST(NoLessonSkipsWhoeverWouldHaveSentHer) {
  using enum Globaler::MainGameObjective;
  const struct {
    const char *level, *ofLesson;
    int objective, then;
  } rows[] = {{"witchHut.tmx", "witchAnyQuestions", jungles_talkToGruff, jungles_talkToGruff},
              {"witchHut.tmx", "witchAnyQuestions", jungles_talkToWitch, jungles_giveGruffJuice},
              {"witchHut-darklands.tmx", "newRecipe_ghost", dark_headToOwl, dark_headToOwl},
              {"witchHut-darklands.tmx", "newRecipe_ghost", dark_learnPotion, dark_enterTown}};
  Champion game("overworld-22x19.tmx", jungles_talkToGruff);
  game.story().Witch_State = 2;
  for (const auto& row : rows) {
    game.go(row.level, row.objective, 1);
    game.wait(60);
    DialogLibrary::LineTrigger(row.ofLesson, 2);
    expect(game.read(), true);
    expect(game.story().MainQuestObjective, int(row.then), row.level);
  }
  game.story().MainQuestObjective = dark_headToOwl;
  DialogLibrary::RunLine(103);  // the owl
  expect(game.story().MainQuestObjective, int(dark_enterTown));
}

TEST(WhoIsLedToHerPlaceCanRollNowhereElse) {
  Champion game("overworld-20x18.tmx", Globaler::intro_getLantern);
  game.raze().Position = {17 * 64 + 32, 0, 10 * 64 + 32};
  game.wait(60);
  game.hold(Left, 12);
  game.press(A);  // the traveler asks her to his fire
  Hero::lean(Up, true);
  for (int i = 0; i < 60; ++i) game.press(D);
  Hero::lean(Up, false);
  expect(Game1::LevelName, "overworld-20x18.tmx");
  expect(game.raze().Position.Z > 9 * 64, true, "not up the wall of the tomb");
}

// From where the road to the mansion has broken off, its balloon would carry her past the Great Owl.
TEST(TheBrokenRoadLeadsToNoBalloon) {
  Champion game("overworld-25x17.tmx", Globaler::dark_headToOwl);
  game.raze().Position = {1152, 0, 200};
  expect(game.leave(Up, "overworld-25x16.tmx"), true);
  game.walkTo(1024, 2304);
  game.walkTo(700, 2200);
  game.wait(60);
  const auto& found = game.story().Teleporters_Found;
  expect(std::ranges::count(found, "overworld-25x16.tmx"), 0);
}
