/*
 * Checks what happens between leaving one level and standing in the next: which level opens, where
 * she stands, what she carries and what is remembered. Most of it runs on small levels that
 * Journey builds by name, so a test must build each one it wants to reach. The rows of a table
 * share one journey and the state in Game1, and therefore set what they depend on before they call
 * go.
 */
#include "Journey.h"
#include "Test.h"
#include "core/player/Player.h"
#include "core/things/Find.h"
#include "state/PermaListItem.h"

TEST(StoryAndNeighboursDecideWhichLevelOpens) {
  const struct {
    const char* asked;
    int objective;
    // Three names can differ. At objective 44 "overworld-20x20.tmx" loads its invasion, but
    // LevelName keeps the plain name; at 3 the festival goes by its own name in both.
    const char *loaded, *name;
  } rows[] = {
      {"overworld-20x20.tmx", 3, "overworld-20x20-festival.tmx", "overworld-20x20-festival.tmx"},
      {"overworld-20x20.tmx", 5, "overworld-20x20.tmx", "overworld-20x20.tmx"},
      {"overworld-20x20.tmx", 44, "overworld-20x20-invasion.tmx", "overworld-20x20.tmx"},
      {"overworld-24x16.tmx", 43, "overworld-24x16.tmx", "overworld-24x16.tmx"},
      {"overworld-24x16.tmx", 44, "overworld-24x16-party.tmx", "overworld-24x16.tmx"},
      {"jungles-22x20.tmx", 20, "overworld-22x20.tmx", "overworld-22x20.tmx"},
  };
  Journey journey;
  for (const auto& row : rows) {
    journey.build(row.loaded);
    Game1::Globals->MainQuestObjective = row.objective;
    journey.go(row.asked);
    expect(Game1::CurrentLevel->Name, row.loaded, row.asked);
    expect(Game1::LevelName, row.name, row.asked);
    expect(Game1::Globals->LastDoorName, row.asked, "a save keeps what was asked for");
  }
}

TEST(AWayThatLeadsNowhereLosesNothing) {
  Journey journey;
  journey.build("overworld-15x20.tmx", thing("Door", 100, 100));
  journey.go("overworld-15x20.tmx", 1);
  // The address and the count are taken before the attempt, to show that the old level stays and
  // is not built anew.
  Level* level = Game1::CurrentLevel;
  int things = level->LevelObjects.size();
  Game1::player->Position = {-8, 0, 300};  // past the left edge
  Game1::player->EnteringDoorDirection = facing::Left;
  // The level to the left was never built. She is put back from -8 to 64, one cell inside the
  // edge, so that she doesn't set off the same change again.
  journey.go("overworld-14x20.tmx", -9);
  expect(Game1::CurrentLevel == level, true);
  expect(level->LevelObjects.size(), things);
  expect(Game1::LevelName, "overworld-15x20.tmx");
  expect(Game1::Globals->LastDoorName, "overworld-15x20.tmx", "a save leads to a place that is there");
  expect(Game1::player->Position.X, 64);
  journey.hold(Down, 60);
  expect(Game1::player->Position.Z > 350, true, "she can go on");
}

TEST(TheStarsLeadThroughTheForestMaze) {
  const struct {
    const char* about;
    std::initializer_list<int> doors;
    const char *level, *attempt;
  } rows[] = {
      {"right", {3, 4, 3, 2, 1}, "forestMaze-end.tmx", "DONE"},
      {"wrong at the last turn", {3, 4, 3, 2, 2}, "overworld-19x17.tmx", ""},
      {"wrong at once", {3, 1}, "overworld-19x17.tmx", ""},
      {"on the way", {3, 4}, "forestMaze.tmx", "34"},
  };
  Journey journey;
  for (const char* level : {"forestMaze.tmx", "forestMaze-end.tmx", "overworld-19x17.tmx", "intro.tmx"})
    journey.build(level);
  for (const auto& row : rows) {
    // The first row leaves "DONE" behind, which would open the end to the next row at its first
    // door.
    Game1::Forest_Maze_Attempt.clear();
    // Each door adds its number: 3 and 4 make "34", which is still on the way. 3 and 1 make "31",
    // which no right way begins with, so she is put out and the attempt is emptied.
    for (int door : row.doors) journey.go("forestMaze.tmx", door);
    expect(Game1::LevelName, row.level, row.about);
    expect(Game1::Forest_Maze_Attempt, row.attempt, row.about);
  }
  // A continued game comes from the campfire, by the last door again.
  journey.go("intro.tmx", 1);
  // The last row left "34". Counted again, this door would make "344", a wrong turn; coming from
  // the campfire it must not count.
  journey.go("forestMaze.tmx", 4);
  expect(Game1::Forest_Maze_Attempt, "34", "a continued game goes on");
  Game1::Forest_Maze_Attempt = "DONE";
  journey.go("forestMaze.tmx", 3);
  expect(Game1::LevelName, "forestMaze-end.tmx", "known by now");
}

TEST(WhoeverFallsInABossesRoomWakesBeforeIt) {
  const struct {
    const char *fell, *wakes;
  } rows[] = {{"mansion-bossVampire.tmx", "mansion-9.tmx"},
              {"castle-minotaurThrone.tmx", "castle-16.tmx"},
              {"overworld-20x19.tmx", "overworld-20x19.tmx"}};
  Journey journey;
  for (const auto& row : rows) {
    // The level to wake in is built, not the boss's room. In the third row both are the same, for
    // an ordinary place is where she wakes herself.
    journey.build(row.wakes);
    Game1::Globals->MainQuestObjective = Globaler::lab_fightMK2;
    Game1::GameOver = true;
    Game1::player->Health = 0;
    journey.go(row.fell, 1);
    expect(Game1::LevelName, row.wakes);
    expect(Game1::GameOver, false, row.fell);
    expect(Game1::player->Health, Game1::player->MaxHealth, row.fell);
  }
}

TEST(SheComesInWhereTheDoorIs) {
  using enum Animations;
  const struct {
    const char* about;
    int door, type, side, inwards;
    // The middle of the door is at (432, 432), and she starts 32 from it in the direction inwards;
    // to the sides she also stands 16 lower, at 448. For the wide door the 20 count from its left
    // end at 400, which gives 420.
    Vector3 at;
    int faces;
    Animations pose;
  } rows[] = {
      {"up", 1, 0, 0, facing::Up, {432, 0, 400}, facing::Up, Run_Up},
      {"down", 1, 0, 0, facing::Down, {432, 0, 464}, facing::Down, Run_Down},
      {"to the right", 1, 0, 0, facing::Right, {464, 0, 448}, facing::Right, Run_Side},
      {"to the left", 1, 0, 0, facing::Left, {400, 0, 448}, facing::Left, Run_Side},
      {"standing", 1, 3, 0, facing::Up, {432, 0, 400}, facing::Up, Idle},
      {"where she crossed a wide one", 1, 1, 20, facing::Up, {420, 0, 400}, facing::Up, Run_Up},
      {"swimming", 1, 8, 0, facing::Right, {464, 0, 448}, facing::Right, Swim_Side},
      {"over the edge", -9, 0, 300, facing::Up, {0, 0, 300}, facing::Right, Run_Side},
  };
  Journey journey;
  for (const auto& row : rows) {
    std::string inwards = std::to_string(row.inwards);
    journey.build("room.tmx", thing("Door", 100, 100, {{"IDNumber", "1"}, {"VelocityX", inwards}}));
    Game1::player->ClearPlayer();
    // This counts only for the edge, where no door tells the direction. In the other rows the
    // door's own VelocityX wins, as the first one shows by facing up.
    Game1::player->EnteringDoorDirection = facing::Right;
    Game1::FadeNewDoorSidePosition = row.side;
    journey.go("room.tmx", row.door, row.type);
    Vector3 at = Game1::player->Position;
    expect(at.X, row.at.X, row.about);
    expect(at.Z, row.at.Z, row.about);
    expect(Game1::player->Direction, row.faces, row.about);
    expect(int(Game1::player->CurrentAnimation), int(row.pose), row.about);
  }
}

TEST(SheCarriesAPotUntilTheScreenIsBlack) {
  Journey journey;
  journey.build("overworld-20x18.tmx", thing("PickUpableGeneric", 290, 100));
  journey.build("overworld-21x18.tmx");
  journey.go("overworld-20x18.tmx");
  Player& raze = *Game1::player;
  raze.Position = {1106, 0, 400};
  journey.hold(Right, 60);
  journey.hold(A, 1);
  journey.wait(40);
  expect(raze.PickedUpObject, true);
  journey.hold(Right, 50);
  expect(Game1::FadeOut, true);
  while (Game1::FadeOut) {
    // Asked before each update, so the pot may vanish in the one that ends the fade, but not
    // sooner.
    expect(raze.PickedUpObject, true, "it doesn't fall on her head");
    journey.wait(1);
  }
  journey.wait(120);
  expect(Game1::LevelName, "overworld-21x18.tmx");
  expect(raze.PickedUpObject, false);
  const float from = raze.Position.X;
  journey.hold(Right, 60);
  // More than 200 units in 60 updates is her pace with empty hands.
  expect(raze.Position.X - from > 200, true, "nothing weighs on her any more");
}

TEST(GatesStayAsTheyWereLeft) {
  Journey journey;
  journey.build("a.tmx", thing("DoorGate", 100, 20, {{"VelocityY", "1"}}) +
                             thing("DoorGate", 200, 20, {{"VelocityY", "1"}}));
  journey.build("b.tmx");
  // Counts down to the gate wanted, and below zero after it, so that no later one matches. It has
  // to be asked anew after each visit, as the level is built again, and for 0 or 1 only: beyond
  // the last gate it would dereference null.
  auto gate = [](int which) -> LevelObject& {
    LevelObject* found = nullptr;
    eachThing("DoorGate", [&](LevelObject& thing) {
      if (which-- == 0) found = &thing;
    });
    return *found;
  };
  journey.go("a.tmx");
  expect(gate(0).Velocity.Y, 1, "shut at first");
  gate(0).Velocity.Y = 0;
  for (int visits = 0; visits < 2; ++visits) {
    journey.go("b.tmx");
    journey.go("a.tmx");
    expect(gate(0).Velocity.Y, 0, "opened");
    expect(gate(1).Velocity.Y, 1, "never touched");
  }
  // The gate that was not touched needs no record, and the second visit must reuse the one of the
  // first.
  expect(Game1::Perma_Objects.size(), 1u, "one record, however often she comes");
}

TEST(EachPlaceHasItsSong) {
  const struct {
    const char* level;
    int objective;
    // Only some levels look at the place: on 18x20 the canyons end at 1088, which is 17 cells of
    // 64, so 1087 and 1088 have different songs.
    Vector3 at;
    const char* song;
    bool inside = false;
  } rows[] = {
      {"overworld-18x20.tmx", 20, {1087, 0, 0}, "KM2_OW_Canyonlands"},
      {"overworld-18x20.tmx", 20, {1088, 0, 0}, "KM2_OW_Overworld"},
      {"overworld-20x21.tmx", 20, {1344, 0, 1344}, "KM2_OW_Jungles"},
      {"orrin-lilyHouse.tmx", 1, {}, "KM2_StoryByTheCampFire", true},
      {"orrin-lilyHouse.tmx", 20, {}, "KM2_Inn", true},
      {"labyrinth-forge.tmx", 44, {}, "KM2_Dungeon_Castle"},
      {"labyrinth-forge.tmx", 43, {}, "KM2_OW_Labryinth", true},
      {"overworld-22x18-cave.tmx", 20, {}, "KM2_Cave"},
      {"tent-fortune.tmx", 20, {}, "KM2_WizardsTune", true},
      {"revaze-4.tmx", 20, {}, "KM2_Dungeon_Revaze"},
      {"overworld-20x20.tmx", 20, {}, "KM2_Town_Zezovuduz"},
  };
  Journey journey;
  for (const auto& row : rows) {
    // Each row starts from the same tune, whatever the one before it has left.
    Game1::SwitchBGMusicACTUALLY("KM2_GameOver", 1);
    // An empty level will do, as name, objective and place decide. It is put in without
    // ChangeLevel, so LevelName has to be set by hand.
    Game1::CurrentLevel = Lifetime::make<Level>(row.level, 30, 30);
    Game1::LevelName = row.level;
    Game1::Globals->MainQuestObjective = row.objective;
    Game1::player->Position = row.at;
    Game1::SwitchBGMusic();
    expect(Game1::FadeMusicSong, row.song, row.level);
    expect(Game1::insideHouse, row.inside, row.level);
  }
}
