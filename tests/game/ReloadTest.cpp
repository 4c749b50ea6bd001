/*
 * Checks that a game which is left and continued goes on where it was. Most tests play up to some
 * gain or scene, call comeBackAnotherDay, which goes through the main menu and back, and then
 * compare place, story and belongings. One test skips the menu and calls SaveStuff and LoadStuff
 * itself, with a fresh Player in between. Scenes take differing times, so waiting is done with a
 * condition and a limit rather than a fixed number.
 */
#include <tuple>

#include "Hero.h"
#include "Test.h"
#include "core/scenes/Steps.h"
#include "core/ui/PauseScreen.h"
#include "state/PermaListItem.h"

namespace {

// Saves nothing itself, so what comes back is what the game has written on its own. If the menu is
// not left within 60 rounds it simply returns, and the caller finds the wrong level.
void comeBackAnotherDay(Hero& hero) {
  Game1::BackToMainMenu = true;
  hero.wait(300);
  for (int i = 0; i < 60 && Game1::LevelName == "menuBG.tmx"; ++i) {
    hero.press(A);
    hero.wait(40);
  }
  hero.wait(60);
}

}  // namespace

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
  // The first row is entered twice, here and again in the loop, so that each row takes the same
  // path.
  Hero hero(rows[0].level, {.objective = rows[0].objective});
  for (const auto& row : rows) {
    Game1::Globals->MainQuestObjective = row.objective;
    Game1::FadeNewLevelName = row.level;
    Game1::FadeNewDoorNumber = 1;
    Game1::ChangeLevel(1, row.level);
    // 500 updates make 25 rounds of 19 and a press of A. The button is pressed only while somebody
    // speaks, so that it does nothing else to the scene.
    for (int i = 0; i < row.updates; i += 20) {
      hero.wait(19);
      if (hero.somebodySpeaks()) hero.press(A);
    }
    comeBackAnotherDay(hero);
    // The scene is over only if she is in the level, the picture is clear, she can be moved and
    // nobody speaks. Any one of these alone may hold for a moment in the middle of it.
    const auto isFree = [&] {
      return Game1::LevelName == row.level && Game1::FadeAlpha == 0 && !Game1::player->RemovePlayerControls &&
             !Game1::player->StopUpdating && !Hero::somebodySpeaks();
    };
    expect(hero.readUntil(isFree, 150), true, row.level);
    // The objective may have moved on by then: the first row leaves at intro_wakeUpLily and must
    // arrive at intro_enterFestival.
    expect(Game1::Globals->MainQuestObjective, row.then, row.level);
    // An open pause screen would hold up the next row.
    if (Game1::Pauser->IsPaused) hero.press(Start);
  }
}

// She wins it without going through a door.
TEST(ACoinWonInTheSquareIsHersAnotherDay) {
  constexpr const char* square = "overworld-20x20-festival.tmx";
  Champion game(square, Globaler::intro_enterFestival);
  const auto isInTheSquare = [&] { return Game1::LevelName == square && game.isFree(); };
  const auto walksToBell = [&] {  // however long a chicken stands in her way
    for (int tries = 0; tries < 9; ++tries)
      if (game.walkTo(768, 1290)) return true;
    return false;
  };
  // The result is not looked at, as the welcome may cut this walk short; the next line waits for
  // what matters.
  game.walkTo(768, 1290);
  expect(game.reaches(Globaler::intro_playGames), true, "the mayor has welcomed her");
  expect(walksToBell(), true);
  // Two updates turn her to the bell without leading her away from it, and A is then held for the
  // stroke.
  game.hold(Up, 2);
  game.hold(A, 90);
  expect(game.readUntil([&] { return game.raze().Count_MinotaurCoins == 1; }), true, "she rings the bell");

  comeBackAnotherDay(game);
  expect(game.readUntil(isInTheSquare), true);
  expect(game.raze().Count_MinotaurCoins, 1);
  // Had the objective gone back, the mayor would welcome her once more and the walk below would be
  // cut short.
  expect(game.story().MainQuestObjective, int(Globaler::intro_playGames));
  expect(walksToBell(), true, "nobody welcomes her again");
}

// It completes a heart, which is still growing when she leaves.
TEST(AQuarterHeartWonWithArrowsIsHersAnotherDay) {
  constexpr const char* tent = "tent-arrow.tmx";
  Champion game(tent, Globaler::lab_talkToBlacksmith);
  game.wait(60);
  game.raze().GiveItem(ItemList::Bow, false);
  game.raze().Ability[0] = makeItem("E_Bow");
  game.raze().MaxEnergy = game.raze().Energy = 130;
  // The prize is the fourth quarter, which must become a heart: afterwards there are 0 quarters
  // and MaxHealth is 22.
  game.raze().QuarterHearts = 3;
  expect(game.walkTo(480, 330), true);
  // Started directly, without talking to anybody, so the first speech that ends the loop belongs
  // to the end of the game.
  steps::CS_ArrowGame::StartGame();
  for (int i = 0; i < 400 && !Hero::somebodySpeaks(); ++i) {
    game.wait(5);
    for (const LevelObject* dummy : Hero::all("Dummy")) {
      // Dummies higher than 200 are passed over. For the first one lower down she walks to its
      // row, turns to its side of 480, draws for 16 updates and lets the arrow fly.
      if (dummy->Position.Y > 200) continue;
      game.walkTo(480, dummy->Position.Z);
      game.hold(dummy->Position.X < 480 ? Left : Right, 2);
      game.hold(B, 16);
      game.wait(30);
      // The others have moved on meanwhile, so the list is fetched anew for the next shot.
      break;
    }
  }
  expect(game.readUntil([&] { return game.story().ArrowGame_State == 9; }), true, "she has hit them all");

  comeBackAnotherDay(game);
  expect(game.readUntil([&] { return Game1::LevelName == tent && game.isFree(); }), true);
  expect(game.story().ArrowGame_State, 9);
  expect(game.raze().MaxHealth, 22);
  expect(game.raze().QuarterHearts, 0);
}

TEST(TheChampionOfTheArenaIsOneAnotherDay) {
  constexpr const char* arena = "colosseum.tmx";
  Champion game(arena, Globaler::canyons_headToBard, 2);
  const auto hasWon = [&] { return game.raze().QuarterCrystals == 1; };
  for (int i = 0; i < 3000 && !hasWon(); ++i) {
    if (Hero::somebodySpeaks()) game.press(A);
    game.wait(9);
    // Each round ends whoever is there, so that new opponents can come until the prize is hers.
    for (Enemy* enemy : Game1::CurrentLevel->Enemies) enemy->Die();
  }
  expect(hasWon(), true);

  comeBackAnotherDay(game);
  expect(game.readUntil([&] { return Game1::LevelName == arena && game.isFree(); }), true);
  // Gives a fight that would wrongly begin again the time to show itself.
  game.wait(300);
  expect(Game1::CurrentLevel->Enemies.empty() && !Hero::somebodySpeaks(), true, "nobody fights her again");
  // One of each: a prize given a second time would make it 2.
  expect(game.raze().QuarterHearts, 1);
  expect(game.raze().QuarterCrystals, 1);
  expect(game.leave(Down, "colosseum-interior.tmx"), true);
}

TEST(SheFindsTheHorseThatSheCameOnAnotherDay) {
  constexpr const char* meadow = "overworld-21x20.tmx";
  Champion game("overworld-21x19.tmx", Globaler::jungles_talkToGruff);
  game.wait(60);
  game.raze().Position = {1184, 0, 2368};
  Game1::CurrentLevel->place("PlayerHorse", {1184, 0, 2328}).Collidable = true;
  // The horse stands 40 units above her, so a short step up turns her to it before A mounts.
  game.hold(Up, 4);
  game.press(A);
  game.wait(60);
  expect(game.leave(Down, meadow), true);
  expect(game.raze().RidingHorse, true);

  comeBackAnotherDay(game);
  expect(game.readUntil([&] { return Game1::LevelName == meadow && game.isFree(); }), true);
  expect(game.raze().RidingHorse, false);
  // Exactly one: it must neither be lost nor stand there twice.
  expect(Hero::all("PlayerHorse").size(), 1u);
  const Vector3 horse = Hero::find("PlayerHorse").Position;
  // The same 40 units below it as at the first mounting, now measured from where the horse was
  // found.
  expect(game.walkTo(horse.X, horse.Z + 40), true);
  game.hold(Up, 20);
  game.press(A);
  game.wait(60);
  expect(game.raze().RidingHorse, true);
}

// What she owns goes from her into a record, into the file and back to a new heroine.
TEST(ARichGameComesBackAsItWas) {
  Hero hero("overworld-20x20.tmx");
  using P = Player;
  // These get the values 1 to 10, each its own, so that two fields mixed up in the file would
  // show.
  constexpr int P::*numbers[] = {&P::Keys_Gold,           &P::Gold,
                                 &P::EnemiesKilled,       &P::Count_CanyonBones,
                                 &P::Count_CombatScrolls, &P::Count_Honeycombs,
                                 &P::Count_MinotaurCoins, &P::Count_TreeSeeds,
                                 &P::Count_Gems,          &P::MineCartID};
  constexpr bool P::*gifts[] = {
      &P::HasFlippers, &P::HasChargeSword,   &P::HasSwordBeams,   &P::BowUpgrade,      &P::ChoseGuitar,
      &P::ChosePig,    &P::CombatMove_Pound, &P::CombatMove_Spin, &P::CombatMove_Roll, &P::CombatMove_Blast,
      &P::KeyPiece1,   &P::KeyPiece2,        &P::KeyPiece3};
  Game1::giveTestKit();
  // The kit settles before the values are set. From there to SaveStuff no update runs, so the game
  // cannot change them.
  hero.wait(120);
  Player& was = *Game1::player;
  int value = 0;
  for (auto number : numbers) was.*number = ++value;
  for (auto gift : gifts) was.*gift = true;
  was.MaxHealth = 14, was.Health = 9, was.MaxEnergy = 110, was.QuarterHearts = 3, was.QuarterCrystals = 2;
  was.SwordLevel = 1, was.CanResurrectState = 2;
  Globaler& story = *Game1::Globals;
  story.Learned_Songs = {Globaler::GrandpaHint, Globaler::OpenSesame, Globaler::CallHorse};
  story.Witch_State = 3, story.First_Key = false, story.Rose_State = 1;
  // A copy, because story refers to the game's own Globals, which are emptied before loading.
  const Globaler told = story;
  Game1::Perma_Objects = {{"temple-8.tmx", "Chest_Small", {64, 0, 128}, 1}};
  Game1::Perma_Enemies = {{"temple-7.tmx", "Djinn", {320, 0, 256}, 0}};
  Game1::Perma_MineCarts = {{"temple-6.tmx", "1", {96, 0, 32}, 2}};
  Game1::Forest_Maze_Attempt = "DONE";
  Game1::WaterLevelUp = false;
  Game1::SaveStuff();

  Player is;
  // The game works on this local heroine just while loading; the real one is put back before
  // anything is compared, and so before is goes out of scope.
  Game1::player = &is;
  story = {};
  Game1::Perma_Objects = Game1::Perma_Enemies = Game1::Perma_MineCarts = {};
  Game1::Forest_Maze_Attempt.clear();
  // The opposite of what was saved, so that the value below can only come from the file.
  Game1::WaterLevelUp = true;
  Game1::LoadStuff();
  Game1::player = &was;

  for (auto number : numbers) expect(is.*number, was.*number);
  // The reference is needed: its distance from the start of the array is the number of the gift.
  for (const auto& gift : gifts) expect(is.*gift, true, "gift " + std::to_string(&gift - gifts));
  const auto body = [](const P& p) {
    // A tuple of references compares the fields without copying them; it lasts no longer than the
    // player passed in.
    return std::tie(p.MaxHealth, p.Health, p.MaxEnergy, p.QuarterHearts, p.QuarterCrystals, p.SwordLevel,
                    p.ShieldLevel, p.CanResurrectState);
  };
  const auto bags = [](const P& p) {
    return std::tie(p.Inventory, p.Inventory_NE, p.Ingredients, p.Items_Count);
  };
  const auto hands = [](const P& p) {
    // The two heroines hold different objects, so the kinds are compared and not the pointers.
    return std::tie(p.Ability[0]->ListType, p.Ability[1]->ListType, p.AbilityIndex);
  };
  const auto knows = [](const Globaler& g) {
    return std::tie(g.MainQuestObjective, g.Learned_Potions, g.FoundOW, g.FoundLevels, g.Teleporters_Found,
                    g.Witch_State, g.First_Key, g.Rose_State);
  };
  expect(body(is), body(was));
  expect(bags(is), bags(was));
  expect(hands(is), hands(was));
  expect(knows(story), knows(told));
  expect(story.Learned_Songs, told.Learned_Songs, "in the order of learning");
  // Turns the one record of a list into text. A missing or a second record gives an empty text,
  // which matches nothing wanted below.
  const auto only = [](const std::vector<PermaListItem>& list) {
    return list.size() != 1 ? ""
                            : list[0].LevelName + " " + list[0].Name + " " + list[0].Position.ToString() +
                                  " " + std::to_string(list[0].State);
  };
  expect(only(Game1::Perma_Objects), "temple-8.tmx Chest_Small (64, 0, 128) 1");
  expect(only(Game1::Perma_Enemies), "temple-7.tmx Djinn (320, 0, 256) 0");
  expect(only(Game1::Perma_MineCarts), "temple-6.tmx 1 (96, 0, 32) 2");
  expect(Game1::Forest_Maze_Attempt, "DONE");
  expect(Game1::WaterLevelUp, false);
}

TEST(WhoQuitsOnAPortalGoesOnBesideIt) {
  Hero hero("temple-4.tmx", {.door = 5, .objective = Globaler::over});
  hero.wait(150);
  Player& raze = *Game1::player;
  raze.Position = {672, 0, 794};
  Hero::lean(Up, true);
  // Waits for the portal to seize her, then leaves 30 updates later, while she is no longer simply
  // standing in the room.
  for (int i = 0; i < 200 && raze.CurrentAnimation != Animations::Teleport; ++i) hero.wait(1);
  Hero::lean(Up, false);
  hero.wait(30);
  comeBackAnotherDay(hero);
  // It is enough that she is back in the same level and the picture becomes clear.
  expect(hero.readUntil([] { return Game1::LevelName == "temple-4.tmx" && Game1::FadeAlpha == 0; }), true);
}
