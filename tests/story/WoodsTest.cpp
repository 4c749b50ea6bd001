/*
 * Plays one chapter of the story through the game's own updates and checks what each scene leaves
 * behind. A test builds a game at a given level and objective, moves her by pad buttons or by
 * setting her state directly, lets updates pass, and then compares the story, the level and her
 * belongings. The first tests follow the order of the objectives, though each builds its own game
 * and needs nothing from the one before. The last two go through tables of levels, to show that a
 * lost fight can be repeated and that no scene keeps control of her.
 */
#include <cmath>

#include "Hero.h"
#include "Test.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"

// The chapter in the Periwinkle Woods, played with real buttons from Betty's wolves to the golem's forge.

namespace {

using Woods = Champion;

// Adds a bool as 0 or 1, so things that are still listed but no longer alive do not count.
int count(std::string_view kind) {
  int found = 0;
  eachThing(KindName(kind), [&](const LevelObject& thing) { found += thing.Alive; });
  return found;
}

}  // namespace

TEST(TheWolvesLetBettyGo) {
  Woods game("overworld-22x18-cave.tmx", Globaler::dark_saveBetty);
  game.wait(60);
  game.readUntil([&] { return game.isFree(); });
  expect(Game1::CurrentLevel->Enemies.size(), 4);
  // There is no flag for the pack itself. The scene that follows the fight takes her controls
  // away, and that is read as the end of it.
  const auto isOver = [&] { return game.raze().RemovePlayerControls; };
  // A zero from fight means that the pack still stands after that round. She then walks to the
  // nearest wolf, as one that cannot get at her would otherwise never be fought. Thirty rounds
  // keep a broken level from hanging the test.
  for (int rounds = 0; rounds < 30 && !game.fight(isOver, 10); ++rounds)
    if (const Enemy* wolf = nearestEnemy(game.raze().Position, -1, 2000))  // behind a tongue of rock
      game.walkTo(wolf->Position.X, wolf->Position.Z);
  expect(isOver(), true, "the pack is beaten");
  expect(game.reaches(Globaler::dark_crossBridge), true);
}

// Up on the one half and down on the other, wherever she steps on it, and neither railing pushes her aside.
TEST(TheBuildersBridgeIsHumped) {
  Woods game("overworld-22x17.tmx", Globaler::dark_headToOwl);
  game.wait(60);
  // The middle is 248 from either end, so both halves of the walk are equally long.
  constexpr float west = 1160, middle = 1408, east = 1656;
  for (const float row : {1236.f, 1280.f, 1320.f})
    for (const bool back : {false, true}) {
      const std::string where = std::to_string(int(row)) + (back ? ", back" : "");
      game.raze().Position = {back ? east : west, 0, row};
      const auto walkTo = [&](float x) {
        Pad::press(back ? Left : Right);
        // The comparison turns round with the direction: going right she walks while X is below
        // the target, going back while it is not. After 200 updates she gives up, and the offset
        // then tells how far she came off her row.
        for (int updates = 0; updates < 200 && (game.raze().Position.X < x) != back; ++updates) game.wait(1);
        Pad::release(back ? Left : Right);
        return game.raze().Position.Z - row;
      };
      // Smaller Z is further up the screen. On the top she has to be 38 above her row, give or
      // take 6, so an offset between -44 and -32 passes.
      expect(std::abs(walkTo(middle) + 38) < 6, true, "on its top, row " + where);
      // Measured against the row she started on and not against the top, so a climb that is not
      // undone on the far side shows here.
      expect(std::abs(walkTo(back ? west : east)) < 6, true, "beyond it, row " + where);
    }
}

TEST(TheGuardOfMonstertonLikesGhosts) {
  Woods game("overworld-24x17.tmx", Globaler::dark_enterTown);
  // One game serves for both passes, and the living one has to come first: once the ghost has been
  // welcomed, the objective has moved on and a refusal could no longer be seen.
  for (const bool isGhost : {false, true}) {
    if (isGhost) game.raze().GhostMe();
    game.wait(240);
    game.raze().Position = {1344, 0, 2330};
    game.hold(Up, 4);
    game.press(A);
    expect(Hero::somebodySpeaks(), true);
    game.read();
    expect(game.story().MainQuestObjective,
           int(isGhost ? Globaler::dark_learnSong : Globaler::dark_enterTown));
  }
}

TEST(ASongWakesTheRaider) {
  Woods game("darklands-house2-floor2.tmx", Globaler::dark_learnSong, 3);
  game.wait(60);
  // She goes back to the same spot before each try, as a single press may come when nobody is
  // there to answer.
  for (int tries = 0; tries < 10 && !Hero::somebodySpeaks(); ++tries) {
    game.walkTo(500, 460);
    game.hold(Up, 4);
    game.press(A);
    game.wait(30);
  }
  expect(game.readUntil([&] { return game.raze().StopUpdating; }), true, "her turn");
  // The last four notes, Left, Left, Right, Left, are the same ones that the next test plays to
  // the owl. What comes before them must not spoil the second start.
  for (const Pad::Button note : {Left, Left, Up, Left, Left, Right, Left}) game.press(note);
  expect(game.reaches(Globaler::dark_talkToOwl), true, "the fourth was wrong, the next four were right");
  expect(game.isFree(), true);
  // Compares the whole list, so a song that was learned twice would fail as well.
  expect(game.story().Learned_Songs == std::vector<Globaler::Songs>{Globaler::WakeUp}, true);
  expect(count("NPC_2"), 2, "both can be talked to");
}

TEST(TheOwlWakesForHisSong) {
  Woods game("owlMap.tmx", Globaler::dark_talkToOwl);
  // The level is entered directly, without the scenes before it, so the song and the instrument
  // have to be handed to her.
  game.story().Learned_Songs = {Globaler::WakeUp};
  game.raze().Ability[0] = makeItem("E_Accordian");
  game.wait(60);
  // B stays down from here until the last note, because the notes count only while the instrument
  // is held up.
  Pad::press(B);
  game.wait(30);
  for (const Pad::Button note : {Left, Left, Right, Left}) {
    game.press(note);
    game.wait(10);
  }
  Pad::release(B);
  expect(game.reaches(Globaler::dark_enterDungeon), true);
  expect(owns(ItemList::Boomerang), true);
  // Asks the scene once more after it is over. It has to report that it is done and leave her
  // controls alone, or he would wake again at each visit.
  expect(steps::CS_Owl::wakeOwl(), true);
  expect(game.isFree(), true, "he sleeps no more");
}

TEST(SomebodyOpensTheMansion) {
  Woods game("overworld-25x16.tmx", Globaler::dark_enterDungeon);
  // Starts the scene by its step instead of walking to the door.
  steps::CS_DarklandsDungeon::knockKnock();
  expect(game.reaches(Globaler::dark_openMiniBossDoor), true);
  // Long enough for a scene that starts itself again to be caught holding her.
  game.wait(600);
  expect(game.isFree(), true, "once is enough");
}

TEST(TheCryptTakesAGoldenKey) {
  Woods game("mansion-9.tmx", Globaler::dark_openMiniBossDoor);
  game.wait(60);
  game.walkTo(1056, 420);
  // Without a key she pushes for a whole 60 updates and must not get through. With one, the three
  // updates further down are enough.
  game.hold(Up, 60);
  expect(game.raze().Position.Z > 324, true, "it is solid");
  game.raze().Keys_Gold = 1;
  game.hold(Up, 3);
  expect(game.story().MainQuestObjective, int(Globaler::dark_headToVlad));
  expect(game.raze().Keys_Gold, 0);
  game.wait(70);
  expect(game.leave(Up, "mansion-bossVampire.tmx"), true);
}

TEST(VladGoesBackToSleep) {
  Woods game("mansion-bossVampire.tmx", Globaler::dark_headToVlad, 10);
  game.wait(60);
  game.hold(Up, 30);
  game.readUntil([&] { return game.isFree(); });
  const int updates = game.fight([&] { return Game1::CurrentLevel->Enemies.empty(); }, 600);
  // Counted in updates, 60 to the second, so the bound is 2400. A fight that ends undecided with
  // zero, as in the wolves' loop, falls below it too.
  expect(updates > 40 * 60, true, "he lasts for forty seconds, and not for ever");
  expect(game.story().MainQuestObjective, int(Globaler::dark_openBossDoor));
  game.wait(120);
  game.walkTo(704, 520, 16);
  game.hold(Up, 20);
  game.press(A);
  // Owning the thing is not enough, since the scene that hands it over may still hold her
  // controls.
  game.readUntil([&] { return owns(ItemList::RexTeleporter) && game.isFree(); });
  expect(owns(ItemList::RexTeleporter), true);
  game.wait(300);
  game.read();
  game.walkTo(704, 640);
  game.hold(Down, 120);
  expect(game.raze().Position.Z > 800, true, "the way out is open");
}

TEST(DrHekyllIsHisOwnWorstPatient) {
  Woods game("mansion-bossScientist.tmx", Globaler::dark_fightScientist);
  // Both are needed: she may be free before anybody has appeared, and a fight begun then would
  // have nobody in it.
  game.readUntil([&] { return game.isFree() && !Game1::CurrentLevel->Enemies.empty(); });
  // Ends on the story's own flag and not on an empty list of enemies, unlike the fight with Vlad.
  const int updates = game.fight([&] { return game.story().Def_BossScientist; }, 900);
  expect(updates > 60 * 60, true, "he lasts for a minute, and not for ever");
  game.wait(300);
  game.readUntil([&] { return game.isFree(); });
  game.walkTo(704, 520, 16);
  game.hold(Up, 20);
  game.press(A);
  expect(game.readUntil([&] { return Game1::LevelName == "labyrinth-forge.tmx"; }), true);
  expect(game.raze().KeyPiece3, true);
  // And meanwhile, elsewhere.
  expect(game.readUntil([&] { return Game1::LevelName == "overworld-25x16.tmx"; }, 200), true);
  game.wait(120);
  // She was out of the picture during the scenes elsewhere, so it also matters that she is drawn
  // again.
  expect(game.isFree() && !game.raze().StopDrawing, true);
  expect(game.story().MainQuestObjective, int(Globaler::lab_talkToBlacksmith));
}

TEST(TheGolemForgesForGems) {
  // Each refusal misses by one: 49 gems with a good sword, then enough gems with sword 2. The row
  // that succeeds has to be last, because the beams stay with her and a later refusal would find
  // them already there.
  const struct {
    const char* about;
    int gems, sword;
    bool forges;
  } rows[] = {
      {"too few gems", 49, 3, false}, {"a rusty sword", 50, 2, false}, {"both are right", 50, 3, true}};
  Woods game("labyrinth-forge.tmx", Globaler::lab_enterLabyrinth);
  game.wait(60);
  expect(Game1::CurrentLevel->Enemies.empty(), true);
  for (const auto& row : rows) {
    game.raze().Count_Gems = row.gems;
    game.raze().SwordLevel = row.sword;
    game.walkTo(704, 600);
    game.wait(60);
    // Up stays pressed while A is, so that she still faces him at that moment.
    Pad::press(Up);
    game.wait(40);
    game.press(A);
    Pad::release(Up);
    game.wait(10);
    // Proves that a scene has begun. Without this, the wait for her freedom below would pass even
    // if he had ignored her.
    expect(game.raze().RemovePlayerControls, true, row.about);
    expect(game.readUntil([&] { return game.isFree(); }), true, row.about);
    expect(game.raze().HasSwordBeams, row.forges, row.about);
    // The price is 50, so the successful row ends at 0, while a refusal leaves 49 or 50 untouched.
    expect(game.raze().Count_Gems, row.forges ? 0 : row.gems, row.about);
  }
}

TEST(WhoeverLosesThereMayTryAgain) {
  const struct {
    const char *arena, *before;
    int objective, door;
  } rows[] = {{"mansion-bossVampire.tmx", "mansion-9.tmx", Globaler::dark_headToVlad, 10},
              {"mansion-bossScientist.tmx", "mansion-24.tmx", Globaler::dark_fightScientist, 1}};
  Woods game("mansion-9.tmx", Globaler::dark_headToVlad);
  game.story().bossScientistDoorLeft = game.story().bossScientistDoorRight = true;
  for (const auto& row : rows) {
    game.go(row.arena, row.objective, row.door);
    // The second round begins with her walking back in, not with a jump to the level, so it shows
    // that the arena is set up afresh after a defeat.
    for (int tries = 0; tries < 2; ++tries) {
      game.wait(60);
      game.hold(Up, 30);
      expect(game.readUntil([&] { return game.isFree() && !Game1::CurrentLevel->Enemies.empty(); }), true,
             row.arena);
      // With a single point of health and nobody fighting back, the next hit ends it.
      game.raze().Health = 1;
      expect(game.readUntil([&] { return Game1::LevelName == row.before; }, 200), true, row.before);
      expect(game.readUntil([&] { return game.isFree(); }), true, row.before);
      game.wait(60);
      expect(game.leave(Up, row.arena), true, row.before);
    }
  }
}

TEST(NoSceneOfTheWoodsHoldsHerForEver) {
  const struct {
    const char* level;
    int door;
  } rows[] = {
      {"overworld-22x18-cave.tmx", 1}, {"darklands-house2-floor2.tmx", 3}, {"owlMap.tmx", 1},
      {"overworld-24x17.tmx", 1},      {"overworld-25x16.tmx", 1},         {"mansion-9.tmx", 12},
      {"mansion-24.tmx", 27},          {"mansion-bossVampire.tmx", 10},    {"mansion-bossScientist.tmx", 1},
      {"labyrinth-forge.tmx", 1}};
  Woods game("mansion-9.tmx", Globaler::dark_headToVlad);
  for (const auto& row : rows)
    for (int objective = Globaler::dark_headToConstruction; objective <= Globaler::lab_talkToGrandma;
         ++objective) {
      game.go(row.level, objective, row.door);
      game.wait(60);
      // Walks her further in, so that scenes which wait for a step and not for the entrance get
      // their chance.
      game.hold(Up, 60);
      const std::string about = std::string(row.level) + " at " + std::to_string(objective);
      expect(game.readUntil([&] { return game.isFree(); }, 150), true, about);
    }
}
