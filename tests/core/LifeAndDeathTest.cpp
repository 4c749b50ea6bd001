/*
 * Plays through deaths and what shields from them: waking at a door, potions, hearts, ghosts,
 * bubbles and holes. The tests set up the player through Game1, act by buttons or by direct calls
 * such as DamageMe(), and let the game run on before they look. listen() clears the narrator's
 * lines, which the way back from a death waits for. Falls counts tumbles over a stretch of updates
 * and measures the time between them.
 */
#include <algorithm>

#include "Hero.h"
#include "Room.h"
#include "Test.h"
#include "core/player/Player.h"
#include "core/text/Narratorer.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "state/SaveFiles.h"

namespace {

// Until nobody speaks any more.
void listen(Play& game) {
  // The limit of 50 keeps a narrator who never finishes from hanging the test.
  for (int i = 0; i < 50 && !Game1::Narrator->DLines.empty(); ++i) {
    game.wait(60);
    game.press(A);
  }
}

// How often she falls in that time, and how long she was her own mistress before each fall but the first.
struct Falls {
  int count = 0, shortestBreath = 9999;

  template <class Step>
  Falls(int updates, Step step) {
    const Player& raze = *Game1::player;
    // A fall that is already under way at the start is not counted.
    bool fell = isSinking(raze.CurrentAnimation);
    for (int breath = 0; updates > 0; --updates) {
      step();
      const bool falls = isSinking(raze.CurrentAnimation);
      // The count goes up only at the start of a fall, and the breath before the first is left
      // out. With fewer than two falls shortestBreath stays at 9999. The comparison must come
      // before breath is set back to 0.
      if (falls && !fell && ++count > 1) shortestBreath = std::min(shortestBreath, breath);
      if (falls) breath = 0;
      // Updates with a DamageTimer of 300 or more are not counted, though she is on her feet
      // again.
      if (!falls && raze.DamageTimer < 300) ++breath;
      fell = falls;
    }
  }
};

}  // namespace

// Grandfather thinks of a better ending, and she stands where she came in, in flesh and blood.
TEST(TheStoryGoesOnAfterADeath) {
  Play game("overworld-20x20.tmx");
  game.wait(60);
  const Vector3 start = Game1::player->Position;
  for (const bool byAGaze : {false, true}) {
    // Leads her away from the door, so that coming back to it can be told from staying put.
    game.hold(Down, 60);
    if (byAGaze) {
      Game1::player->Health = 2;
      Game1::player->StoneMe();
    } else {
      Game1::player->DamageMe({}, 99, 6);
    }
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
}

TEST(APotionBringsHerBack) {
  Play game("overworld-20x20.tmx");
  game.wait(60);
  Vector3 at = Game1::player->Position;
  // Set before the blow, since it decides how this death ends: she revives where she fell instead
  // of at the door.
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
  // Walking must not break off the pose. It still holds after these 100 updates and is over 30
  // later.
  game.hold(Right, 100);
  expect(Game1::player->CurrentAnimation, Animations::GetItem);
  game.wait(30);
  expect(Game1::player->CurrentAnimation, Animations::Idle);
  expect(int(Game1::Narrator->DLines.size()), 1, "and grandfather tells of it");
}

TEST(FourPiecesMakeAHeart) {
  Play game("overworld-20x20.tmx");
  game.wait(90);
  Player& raze = *Game1::player;
  for (int piece = 1; piece <= 4; ++piece) {
    // Odd pieces lie below her and even ones above, so she walks to and fro and stays near where
    // she began.
    Game1::CurrentLevel->place("HeartQuarter_PU", raze.Position + Vector3{0, 0, piece % 2 ? 64 : -64});
    game.hold(piece % 2 ? Down : Up, 30);
    game.wait(150);
    // The fourth piece sets the count back to 0 and raises MaxHealth from 6 to 8.
    expect(raze.QuarterHearts, piece % 4);
    expect(raze.MaxHealth, piece < 4 ? 6 : 8);
    expect(Game1::Narrator->DLines.empty(), piece == 2 || piece == 3, "he tells of the first and the fourth");
    // Clears what was said, or the next round would find old lines.
    listen(game);
  }
  expect(raze.Health, 8);

  // One that is still growing when she leaves is in the save, and grows only once.
  for (int piece = 1; piece <= 4; ++piece) raze.GiveItem(ItemList::HeartQ_1, false);
  // Saved without an update in between, so the fourth piece has had no time to take effect in
  // play. The save must count it already, and the 150 updates at the end must not add it again,
  // which would make 12.
  Game1::SaveStuff();
  const auto saved = SaveFiles(Game1::OSDir(), 0).header();
  expect(saved.health + " of " + saved.maxhealth, "10 of 10");
  Game1::ChangeLevel(1, "overworld-20x20.tmx");
  expect(SaveFiles(Game1::OSDir(), 0).header().maxhealth, "10");
  game.wait(150);
  expect(raze.MaxHealth, 10);
}

TEST(WhoeverFallsAtABossWakesAtTheDoorToHisRoom) {
  const struct {
    const char *room, *wakes;
    int objective, door;
  } rows[] = {{"jungles-firstPrimate.tmx", "jungles-25x22.tmx", Globaler::jungles_getBombs, 2},
              {"revaze-octopus.tmx", "revaze-9.tmx", Globaler::jungles_revazeGetEyes, 6},
              {"mansion-bossVampire.tmx", "mansion-9.tmx", Globaler::dark_headToVlad, 10},
              {"mansion-bossScientist.tmx", "mansion-24.tmx", Globaler::dark_fightScientist, 1},
              {"castle-minotaurThrone.tmx", "castle-16.tmx", Globaler::lab_fightMK, 16}};
  Hero hero("overworld-20x20.tmx");
  Player& raze = *Game1::player;
  for (const auto& row : rows) {
    // The objective has to be in place before the room is loaded. The fade's name and door are
    // filled in by hand, because ChangeLevel() is called directly here.
    Game1::Globals->MainQuestObjective = row.objective;
    Game1::FadeNewLevelName = row.room;
    Game1::FadeNewDoorNumber = row.door;
    Game1::ChangeLevel(row.door, row.room);
    // This condition also acts: each time it is asked it strikes her again, until a blow counts
    // and the game is over.
    const auto falls = [&] {
      raze.DamageMe({}, 99, 0);  // as soon as the scene lets her be hurt
      return Game1::GameOver;
    };
    expect(hero.readUntil(falls, 200), true, row.room);
    expect(hero.readUntil([] { return !Game1::GameOver; }), true, row.room);
    expect(Game1::LevelName, row.wakes);
    bool isAtTheDoor = false;
    // The door number by which she entered is looked for again in the room she wakes in; both
    // sides of the doorway share it.
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      isAtTheDoor |= thing->Name == "Door" && thing->IDNumber == row.door &&
                     thing->Position.DistanceTo(raze.Position) < 200;
    expect(isAtTheDoor, true, row.wakes);
    hero.wait(100);
  }
}

TEST(AGhostHasTimeLeftAfterATalk) {
  Play game("overworld-20x20.tmx");
  game.wait(90);
  Game1::player->GhostMe();
  game.wait(1060);
  expectNear(Game1::player->ghostTimer, 2000, "", 100);
  Game1::Narrator->AddLine("Grandpa: Oh ho ho!");
  game.wait(30);
  // The talk lifts the time from about 2000 to 5000. It is still exactly 5000 after 30 updates, so
  // it doesn't run down while the line is up.
  expect(Game1::player->ghostTimer, 5000);
}

TEST(ABubbleKeepsOffEverythingButAFall) {
  Play game("overworld-20x20.tmx");
  game.wait(60);
  Player& raze = *Game1::player;
  raze.Ability = {makeItem("E_Jar_BubbleShield"), makeItem("E_Jar_Shield")};
  // With one point left, any blow that gets through would kill her.
  raze.Health = 1;
  game.press(B);
  game.wait(60);
  raze.StoneMe();
  expect(raze.stoneTimer, 0);
  game.press(C);
  game.wait(20);
  raze.DamageMe(raze.Position, 1, 6);
  expect(raze.Health, 1, "she was drinking");
  game.wait(60);
  expect(raze.shieldOrbs.size(), 8u);
  const Point cell = Level::cellOf(raze.Position);
  // cellOf() gives the column as X and the row as Y, while the grid takes the row first.
  Game1::CurrentLevel->Grid_Collision.set(cell.Y, cell.X, ground::Pit);
  game.wait(200);
  expect(raze.CurrentAnimation, Animations::Die);
  expect(raze.shieldAlpha, 0.f, "no bubble is left round her body");
  expect(raze.shieldOrbs.size(), 0u);
}

TEST(AFallBlowsOutTheTemplesFires) {
  Play game("temple-19.tmx", {.objective = Globaler::canyons_headToGolem});
  game.wait(200);
  listen(game);
  LevelObject* pot = nullptr;
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (thing->Name == "FirePot") pot = thing;
  // Relies on the room having a FirePot; if there are several, the loop has kept the last.
  pot->Burn();
  game.wait(10);
  expect(pot->Frame > 0, true, "it burns");
  const Point cell = Level::cellOf(Game1::player->Position);
  Game1::CurrentLevel->Grid_Collision.set(cell.Y, cell.X, ground::Pit);
  // Puts her in the middle of the new pit, so that the fall doesn't depend on where in the cell
  // she stood.
  Game1::player->Position = Level::middleOf(cell.Y, cell.X);
  game.wait(80);
  expect(pot->Frame, 0);
}

TEST(AnArmchairDoesNotPushHerIntoTheSameHoleAgainAtOnce) {
  Champion game("mansion-7.tmx", Globaler::dark_enterTown, 8);
  game.wait(60);
  // The way to the armchair is walked blind. These numbers belong to her speed and to this room,
  // and have to be found anew if either changes.
  game.hold(Left, 43);
  game.hold(Up, 30);
  game.wait(30);
  game.hold(Down, 25);
  game.hold(Left, 60);
  game.wait(30);
  game.hold(Left, 40);
  const Falls falls(900, [&] { game.wait(1); });
  // Without a fall shortestBreath would still be 9999, and the next check would pass for nothing.
  expect(falls.count > 0, true, "it has pushed her in");
  expect(falls.shortestBreath > 50, true);
}

// On a ledge of one cell nobody can make room.
TEST(WhoeverStandsWhereSheComesBackLetsHerBreathe) {
  constexpr KindName Kinds[] = {"DarkCouch", "PigSpear", "SpiderSac", "CanyonWorm", "DarkBat"};
  for (const int depth : {ground::Pit, ground::DeepWater}) {
    for (const KindName kind : Kinds) {
      // The ledge begins at column 8 of row 8: one cell is column 8 alone, three are columns 8 to
      // 10. The rest of the 20 by 20 cells are made deep.
      for (const int ledge : {1, 3}) {
        Room room;
        for (int column = 0; column < 20; ++column)
          for (int row = 0; row < 20; ++row)
            if (column < 8 || column >= 8 + ledge || row != 8) room.ground(column, row, depth);
        room.raze().Position = Level::middleOf(8, 8);
        // Enough health to outlast many falls in 900 updates.
        room.raze().MaxHealth = room.raze().Health = 99;
        room.play(5);
        // Walks her off the left end first; the enemy is then put on the cell from which she fell.
        room.play(30, {Left});
        room.level().placeEnemy(kind, Level::middleOf(8, 8));
        const Falls falls(900, [&] { room.play(1); });
        expect(falls.shortestBreath > 50, true, kind);
      }
    }
  }
}
