/*
 * Drives her through levels of the game with a scripted pad and checks where the horse and the
 * balloon end up: clear of people, scenery and scenes, yet within her reach. A horse enters a
 * level by its song, by place() in the running level, or through HorseLevelName and HorsePosition
 * in the story, which have to be written before go() loads the level. Several tests then ask
 * hides() whether the horse covers somebody. Where a test runs through a table, one game lives
 * through all its rows, so story values set in one row stay for the next unless they are written
 * again.
 */
#include "Knight.h"
#include "Test.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"

namespace {

struct Rider : Champion {
  Rider() : Champion("overworld-20x20.tmx", Globaler::lab_talkToBlacksmith) {
    story().Engineer_State = 1;
    story().orrinInvasionState = 10;
    story().Learned_Songs = {Globaler::SummonBalloon, Globaler::CallHorse};
    story().Teleporters_Found = {"overworld-21x17.tmx"};
  }
  // On a tile of the town, as somebody who has just come there.
  void appear(float column, float row) {
    // Loading comes first, since the position is meant for the new level. Tiles are 64 wide and 32
    // leads to the middle, so column 11, row 21 becomes X 736, Z 1376.
    go("overworld-20x20.tmx", story().MainQuestObjective, 1);
    raze().Ability[0] = makeItem("E_Guitar");
    raze().Position = {column * 64 + 32, 0, row * 64 + 32};
    wait(40);
  }
  // Where she has left her horse.
  const LevelObject& comesBackTo(std::string_view level, int objective, Vector3 horse) {
    story().HorseLevelName = level;
    story().HorsePosition = horse;
    go(level, objective, 1);
    return find("PlayerHorse");
  }
};

// Z grows down the screen, so a horse with a greater Z is drawn in front. It hides a person from
// just behind (-20) to 80 before him, if it is less than 80 to either side. A horse at {1222, 0,
// 909} hides somebody at {1220, 0, 860}, for it is 2 to the side and 49 in front.
bool hides(const LevelObject& horse, Vector3 person) {
  const Vector3 way = horse.Position - person;
  return std::abs(way.X) < 80 && way.Z > -20 && way.Z < 80;
}

}  // namespace

TEST(WhoIsBelowTheCalledBalloonMakesRoom) {
  const struct {
    const char* about;
    KindName kind;
    float column, row;
    bool comesByItself = false;
  } rows[] = {{"her horse", "PlayerHorse", 11, 21},
              {"a hen", "ChickenPUG", 11, 21},
              {"a pot", "PickUpableGeneric", 11, 21},
              {"a villager on his round", "NPC_2", 20, 14, true}};
  const auto crowd = [](Vector3 middle) {
    // The ground that has to be free: 128 wide, centred on the stand, and reaching from 84 to 4
    // above its position. The stand itself lies there too and is left out of the count.
    const Rectangle basket{toInt(middle.X) - 64, toInt(middle.Z) - 84, 128, 80};
    int count = 0;
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      count += thing->Collidable && thing->Alive && !thing->is("BalloonStand") &&
               !thing->is("PickUpItem") &&  // the pot may have held something
               thing->GetRectangle().Intersects(basket);
    return count;
  };
  Rider game;
  for (const auto& row : rows) {
    game.appear(row.column, row.row);
    // crowd() counts only what is collidable, so the flag is set by hand. Otherwise something
    // still lying there could pass for having made room.
    if (!row.comesByItself)
      Game1::CurrentLevel->place(row.kind, game.raze().Position - Vector3{0, 0, 40}).Collidable = true;
    game.hold(Up, 2);
    game.sing({Right, Down, Up, Right});
    // Shows that the villager really is in the way before the balloon comes. Without this, the 0
    // below would also hold if his round had led him elsewhere.
    if (row.comesByItself) expect(crowd(game.raze().Position - Vector3{0, 0, 16}), 1);
    game.press(A);
    game.wait(235);
    expect(game.raze().StopDrawing, true, "aboard");
    expect(crowd(Hero::all("BalloonStand").back()->Position), 0, row.about);
    // The flag is global and outlives the flight, so it is cleared before the next row loads the
    // town again in the same game.
    Game1::FadeOut = false;
  }
}

TEST(NoSceneBeginsBeforeSheIsOutOfTheBalloon) {
  Champion game("jungles-24x21.tmx", Globaler::jungles_headToTown, -7);
  game.wait(60);
  while (game.raze().StopDrawing) game.wait(1);
  expect(Game1::CamRect.Contains(Point{toInt(game.raze().Position.X), toInt(game.raze().Position.Z)}), true,
         "all eyes are on her");
  // Both halves are needed: she is also free before the scene has begun, but then no enemy is
  // there.
  expect(game.readUntil([&] { return game.isFree() && !Game1::CurrentLevel->Enemies.empty(); }), true,
         "the pirates come for her");
}

// Under the arch of Revaze's door both would lose their heads.
TEST(TheHorseWaitsBelowTheStepsOfTheTurtle) {
  Knight road("jungles-24x20.tmx", {.door = 4, .objective = Globaler::dark_enterTown});
  road.wait(60);
  const LevelObject& door = Hero::find("Door");
  // Both are copied as plain numbers, because they are still used for the walk after the ride. All
  // heights below are counted from the steps: the horse waits at +360 and she at +400, near enough
  // to mount after a short press of Up.
  const float middle = door.Position.X + 2 * door.Size.X, steps = door.Position.Z + 64;
  road.raze().Position = {middle, 0, steps + 400};
  Game1::CurrentLevel->place("PlayerHorse", {middle, 0, steps + 360});
  road.hold(Up, 10);
  road.press(A);
  road.wait(60);
  expect(road.raze().RidingHorse, true);
  road.hold(Up, 120);
  expect(road.raze().Position.Z > steps + 128, true, "it climbs no steps");
  road.press(A);
  road.wait(60);
  expect(Hero::all("PlayerHorse").size(), 1u, "it stays where she gets off");
  // On foot the same way leads through the door, so what held her at the steps was the horse and
  // no wall.
  road.walkTo(middle, steps);
  road.hold(Up, 60);
  road.wait(60);
  expect(Game1::LevelName, "revaze-1.tmx");
}

TEST(WhoGetsOffAtAnEdgeStaysOnTheScreen) {
  constexpr float Length = 40 * 64, Top = 32;
  const struct {
    Pad::Button way;
    float column, row;
    // A pointer to the coordinate that changes on the way, so that one loop can measure the
    // distance to the edge along Z for Up and Down and along X for Left and Right.
    float Vector3::*along;
    float edge;
  } rows[] = {{Up, 23, 3, &Vector3::Z, Top},
              {Right, 37, 21, &Vector3::X, Length},
              {Down, 22, 36, &Vector3::Z, Length},
              {Left, 2, 21, &Vector3::X, 0}};
  Rider game;
  for (const auto& [way, column, row, along, edge] : rows) {
    game.story().HorseLevelName = "overworld-20x20.tmx";
    // She will stand at row * 64 + 32, so the horse waits 50 above her. In row 3 that is 174
    // against 224.
    game.story().HorsePosition = {column * 64 + 32, 0, row * 64 - 18};
    game.appear(column, row);
    const Vector3& at = game.raze().Position;
    game.hold(Up, 20);
    game.press(A);
    game.wait(60);
    expect(game.raze().RidingHorse, true);
    // She rides in short nudges with rests between them, so that the loop can end within 24 of the
    // edge instead of carrying her past it. After 200 nudges it gives up, and the checks below
    // decide.
    for (int i = 0; i < 200 && std::abs(at.*along - edge) > 24; ++i) {
      game.hold(way, 2);
      game.wait(10);
    }
    game.press(A);
    game.wait(60);
    expect(game.raze().RidingHorse, false);
    expect(Game1::LevelName, "overworld-20x20.tmx");
    expect(game.isFree(), true);
  }
}

TEST(TheHorseComesOntoANarrowJetty) {
  Rider game;
  for (const Pad::Button way : {Left, Right}) {
    game.appear(31, 34);
    game.hold(way, 3);
    game.sing({Right, Down, Down, Right});
    const auto horses = Hero::all("PlayerHorse");
    expect(horses.size(), 1u);
    expect(horses[0]->GetDistanceToPlayer() < 64, true);
  }
}

TEST(TheHorseStepsBackFromTheEdgeOfAJetty) {
  Knight walk("overworld-20x17.tmx", {.objective = Globaler::dark_enterTown});
  walk.wait(60);
  // A reference, so it follows her: the horse is placed beside the position set in the next line,
  // and the lambda below looks at wherever she is when it is called.
  const Vector3& at = walk.raze().Position;
  walk.raze().Position = {1376, 0, 1800};
  Game1::CurrentLevel->place("PlayerHorse", at - Vector3{0, 0, 40});
  walk.hold(Up, 10);
  walk.press(A);
  walk.wait(60);
  expect(walk.raze().RidingHorse, true);
  const auto hoofIsOverWater = [&] {
    return Game1::CurrentLevel->codeAt(at - Vector3{40, 0, 0}) == ground::DeepWater;
  };
  walk.hold(Left, 40);
  // Without this the last check would prove nothing, for a horse that had stopped short of the
  // edge would have no need to step back.
  expect(hoofIsOverWater(), true, "she rides to the very edge");
  walk.wait(30);
  expect(hoofIsOverWater(), false);
}

// Else she would ride away from it, and it would never begin again.
TEST(ASceneTakesHerDownFromTheHorseThatSheHopsOnto) {
  Knight walk("jungles-25x19.tmx", {.objective = Globaler::dark_enterTown});
  walk.wait(60);
  const Rectangle place = Hero::find("SpawnDialogRect").GetRectangle();
  // A rectangle's Y is the level's Z. The spot lies only 4 above the lower edge, so riding down
  // would take her out of the place almost at once, unless the scene gets her off the horse first.
  const Vector3 inside{place.X + place.Width / 2.f, 0, place.Y + place.Height - 4.f};
  Game1::CurrentLevel->place("PlayerHorse", inside);
  walk.raze().Position = inside + Vector3{0, 0, 64};
  walk.hold(Up, 30);
  walk.press(A);
  walk.hold(Down, 120);
  expect(walk.raze().RidingHorse, false);
  expect(place.Contains(toInt(walk.raze().Position.X), toInt(walk.raze().Position.Z)), true, "she stays");
}

TEST(TheHorseWandersThroughNobodyAndHidesNobody) {
  const struct {
    const char* about;
    std::string_view level;
    Vector3 person;
  } rows[] = {{"the bard", "overworld-20x16.tmx", {1412, 0, 1628}},
              {"the hunter at his fire", "jungles-21x22.tmx", {680, 0, 520}},
              {"the beggar", "overworld-16x22.tmx", {980, 0, 1616}},
              {"the queen of the bees", "overworld-19x17.tmx", {936, 0, 1220}}};
  Rider game;
  Globaler& story = game.story();
  story.trollHunterState = 2;
  story.QueenBee_State = 1;
  story.Learned_Songs = {Globaler::CallHorse};
  for (const auto& row : rows) {
    // At 130 below the person the horse starts outside the 80 that hides() looks at, so whatever
    // is counted comes from its wandering.
    const LevelObject& horse = game.comesBackTo(row.level, Globaler::over, row.person + Vector3{0, 0, 130});
    int hidden = 0;
    float farthest = 0;
    for (int i = 0; i < 7200; ++i) {
      game.wait(1);
      hidden += hides(horse, row.person);
      farthest = std::max(farthest, horse.Position.DistanceTo(story.HorsePosition));
    }
    expect(hidden, 0, row.about);
    // A horse that stood still the whole time would hide nobody either, so it must also have gone
    // more than 100 from where she left it.
    expect(farthest > 100, true, std::string(row.about) + ": it wanders");
  }
}

// She left it there in quieter days.
TEST(AFeastAndARaidDrawTheHorseAside) {
  const struct {
    const char* about;
    std::string_view level;
    int objective;
    Vector3 left;
  } rows[] = {
      {"among the band", "overworld-24x16.tmx", Globaler::lab_assembleTheWitches, {1562, 0, 1555}},
      {"behind the cake", "overworld-24x16.tmx", Globaler::lab_assembleTheWitches, {2150, 0, 1490}},
      {"behind a fallen tent", "overworld-20x20.tmx", Globaler::lab_talkToBlacksmith, {1370, 0, 1130}}};
  Rider game;
  game.story().orrinInvasionState = 0;
  for (const auto& row : rows) {
    const LevelObject& horse = game.comesBackTo(row.level, row.objective, row.left);
    Rectangle before = horse.GetRectangle();
    // Only the lower edge moves, so scenery up to 48 in front of the horse counts as well as what
    // it stands in.
    before.Height += 48;
    expect(Game1::CurrentLevel->hasScenery(before), false, row.about);
    expect(horse.Position.DistanceTo(row.left) < 600, true, std::string(row.about) + ": it is near");
  }
}

TEST(TheHorseThatSheCallsBesideAVillagerHidesNeither) {
  Rider game;
  for (const int looks : {26, 66}) {
    game.appear(22, 19);
    // IDNumber picks one villager out of several of the same kind. She is put 52 below him, and
    // the checks further down work back from her to him by the same 52.
    for (const LevelObject* person : Hero::all("NPC_2"))
      if (person->IDNumber == looks) game.raze().Position = person->Position + Vector3{0, 0, 52};
    game.hold(Up, 3);
    const Vector3 her = game.raze().Position;
    game.sing({Right, Down, Down, Right});
    const LevelObject& horse = Hero::find("PlayerHorse");
    expect(horse.Position.DistanceTo(her) < 100, true, "it comes");
    // Seen from her, the two forbidden strips reach together from -72 to 80 in Z. As the horse
    // must also be within 100, it has to stand at least 80 to the side, or just beyond one end of
    // them.
    expect(hides(horse, her), false, "her");
    expect(hides(horse, her - Vector3{0, 0, 52}), false, "the villager");
  }
}

// Nobody has seen it there yet.
TEST(TheHorseThatSheLeftThereMakesRoomBeforeASceneBegins) {
  const struct {
    const char* about;
    std::string_view level;
    int objective, invasion;
    Vector3 horse, person;
  } rows[] = {
      {"she", "overworld-16x20.tmx", Globaler::canyons_talkToOwlAgain, 0, {1222, 0, 909}, {1220, 0, 860}},
      {"she", "overworld-20x20.tmx", Globaler::lab_talkToBlacksmith, 1, {1410, 0, 1270}, {1408, 0, 1224}},
      {"the Mayor",
       "overworld-20x20.tmx",
       Globaler::lab_talkToBlacksmith,
       1,
       {1414, 0, 1114},
       {1412, 0, 1088}},
  };
  Rider game;
  Globaler& story = game.story();
  for (const auto& row : rows) {
    story.orrinInvasionState = row.invasion;
    const LevelObject& horse = game.comesBackTo(row.level, row.objective, row.horse);
    // A copy taken straight after loading, before an update has run. That the horse is still there
    // 60 updates later shows that it was moved while the level loaded and did not step aside in
    // view.
    const Vector3 before = horse.Position;
    game.wait(60);
    expect(game.raze().RemovePlayerControls, true, "the scene plays");
    expect(hides(horse, row.person), false, row.about);
    expect(horse.Position == before, true, "it stands still");
  }
}

TEST(TheHorseMakesRoomForWhatCameWhileSheWasAway) {
  const struct {
    const char* about;
    std::string_view level;
    Vector3 horse;
  } rows[] = {{"the troll", "jungles-21x22.tmx", {532, 0, 530}},
              {"the hunter", "jungles-21x22.tmx", {690, 0, 540}},
              {"the middle of the face", "jungles-23x19.tmx", {856, 0, 1968}},
              {"its cheek", "jungles-23x19.tmx", {900, 0, 2010}},
              {"its chin", "jungles-23x19.tmx", {870, 0, 2080}},
              {"its ear", "jungles-23x19.tmx", {948, 0, 1900}}};
  Rider game;
  Globaler& story = game.story();
  story.trollHunterState = 2;
  story.ArchJungle_State = 3;
  for (const auto& row : rows) {
    const LevelObject& horse = game.comesBackTo(row.level, Globaler::canyons_talkToOwlAgain, row.horse);
    // No update runs between loading and these checks, so the horse has to be clear at once. Both
    // lists are checked whole, for by avoiding one person or stone it could end up in front of
    // another.
    for (const Puppet* person : Game1::CutSceneController->puppets)
      expect(hides(horse, person->getPosition()), false, row.about);
    for (const LevelObject* stone : Hero::all("DragableGeneric"))
      expect(hides(horse, stone->Position), false, row.about);
    expect(horse.Position.DistanceTo(row.horse) < 500, true, std::string(row.about) + ": it is still near");
  }
}

TEST(TheHorseThatSheLeftThereStandsInNoScene) {
  const struct {
    const char* about;
    std::string_view level;
    int objective;
    Vector3 horse, start, scene;
    // In X and Z, the ground that must stay empty during the scene. The horse of each row starts
    // inside it: at the gates, 1440 lies between 1360 and 1520, and 710 between 560 and 776.
    Rectangle stage;
  } rows[] = {{"the gates",
               "overworld-18x18.tmx",
               Globaler::lab_openDoor,
               {1440, 0, 710},
               {1440, 0, 960},
               {1440, 0, 696},
               {1360, 560, 160, 216}},
              {"the cauldron",
               "overworld-21x16.tmx",
               Globaler::lab_assembleTheWitches,
               {1064, 0, 936},
               {1056, 0, 1420},
               {1056, 0, 1132},
               {800, 680, 512, 500}},
              {"the bridge",
               "overworld-22x17.tmx",
               Globaler::dark_crossBridge,
               {1096, 0, 1276},
               {760, 0, 1280},
               {1068, 0, 1280},
               {988, 1190, 160, 170}},
              {"Grandma",
               "overworld-20x20.tmx",
               Globaler::lab_talkToGrandma,
               {360, 0, 2000},
               {460, 0, 2140},
               {308, 0, 2012},
               {228, 1916, 248, 176}}};
  Rider game;
  Globaler& story = game.story();
  for (const auto& row : rows) {
    game.comesBackTo(row.level, row.objective, row.horse);
    game.raze().Position = row.start;
    game.wait(40);
    game.walkTo(row.scene.X, row.scene.Z);
    expect(game.raze().RemovePlayerControls, true, row.about);
    game.wait(60);  // in which it steps aside
    const LevelObject& horse = Hero::find("PlayerHorse");
    int seen = 0;
    const bool ends = game.readUntil(
        [&] {
          // The condition also serves as a probe: whenever readUntil() asks whether the scene is
          // over, it first notes whether the horse is on the stage. Thus a horse that wandered
          // back halfway through would be found too.
          seen += row.stage.Contains(toInt(horse.Position.X), toInt(horse.Position.Z));
          return !game.raze().RemovePlayerControls;
        },
        120);
    expect(ends, true, row.about);
    expect(seen, 0, row.about);
  }
}
