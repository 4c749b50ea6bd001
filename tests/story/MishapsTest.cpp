// Bad luck and bad timing cost her nothing that the story needs.

#include <vector>

#include "Solver.h"
#include "Test.h"
#include "core/text/Dialoguer.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/ui/GUI.h"
#include "core/world/FadeController.h"

// The mayor calls for help a second after she has come. She may be on her way out by then.
TEST(ASceneLetsGoOfHerWhenItsLevelIsLeft) {
  const std::string_view field = "overworld-21x20.tmx";
  Solver game(field, Globaler::lab_talkToBlacksmith);
  int escapes = 0;
  for (int dawdles = 10; dawdles < 70; dawdles += 6) {
    game.go(field, Globaler::lab_talkToBlacksmith, 0);
    game.wait(60);
    game.raze().Position = {130, 0, 1376};
    game.hold(Left, 90);
    expect(Game1::LevelName, "overworld-20x20.tmx");
    game.wait(dawdles);
    game.lean(Right, true);
    for (int rolls = 0; rolls < 15; ++rolls) game.press(Pad::D_Button), game.wait(9);
    game.lean(Right, false);
    if (Game1::LevelName != field) continue;
    ++escapes;
    game.wait(60);
    const float before = game.raze().Position.X;
    game.hold(Right, 20);
    expect(game.raze().Position.X > before + 30 && !Game1::Gui->HideHud, true, std::to_string(dawdles));
  }
  expect(escapes > 0, true);
}

// The fields go dark a second after their last spider has died. A Dash Strike at it may have carried her over
// their edge by then.
TEST(NoDarknessFollowsHerOutOfALevel) {
  const std::string_view fields = "overworld-23x17.tmx";
  Solver game(fields, Globaler::lab_openDoor);
  Player& raze = game.raze();
  raze.CombatMove_Roll = true;
  int escapes = 0;
  for (float north = 90; north <= 150; north += 10) {
    game.story().SpiderFarmer_State = 1;
    game.go(fields, Globaler::lab_openDoor, 0);
    game.wait(40);
    Game1::CurrentLevel->Enemies.clear();
    Enemy& spider = Game1::CurrentLevel->placeEnemy("DropSpider", {1104, 0, north});
    steps::DropSpider::startOnGround(spider);
    spider.Health = 1;
    raze.Position = {1104, 0, north + 90};
    raze.Energy = raze.MaxEnergy;
    game.lean(Up, true);
    game.wait(3);
    game.press(D);
    game.wait(4);
    game.press(A);
    game.wait(50);
    game.lean(Up, false);
    game.wait(240);
    escapes += Game1::LevelName != fields && game.story().SpiderFarmer_State == 2;
    if (Game1::LevelName != fields) expect(Game1::fadeController->hidesAll(), false, std::to_string(north));
  }
  expect(escapes > 0, true);
}

// Whatever she holds out as somebody speaks, or as the game is paused: she lets go of it meanwhile.
TEST(SheWalksOnAsEverAfterAnInterruption) {
  Solver game("overworld-21x20.tmx", Globaler::dark_learnSong);
  Game1::CurrentLevel->Enemies.clear();  // a blow would stop her, too
  Player& raze = game.raze();
  const struct {
    const char* item;
    Pad::Button button;
  } rows[] = {{"E_Empty", A}, {"E_Shield", B}, {"E_Bow", B}, {"E_Torch", B}};
  for (const auto& row : rows)
    for (const bool isPaused : {false, true}) {
      raze.Ability[0] = makeItem(row.item);
      raze.Position = {1600, 0, 1376};
      game.hold(Left, 2);
      game.lean(row.button, true);
      game.wait(60);
      isPaused ? game.press(Start) : Game1::Dialoger->AddLine("Raze: What was that?");
      game.wait(30);
      game.lean(row.button, false);
      isPaused ? game.press(Start) : void(game.readUntil([&] { return game.isFree(); }));
      game.wait(60);
      const float before = raze.Position.X;
      game.hold(Left, 60);
      expect(before - raze.Position.X > 240 && isRun(raze.CurrentAnimation), true, row.item);
    }
}

TEST(AKeyOpensEvenIfSheDiesAsItTurns) {
  const struct {
    std::string_view level;
    int objective, then;
  } rooms[] = {{"castle-9.tmx", Globaler::lab_fightZavud, Globaler::lab_fightZavud},
               {"temple-19.tmx", Globaler::canyons_headToGolem, Globaler::canyons_fightGolem}};
  Solver game("castle-2.tmx", Globaler::lab_fightZavud);
  for (const auto& room : rooms) {
    game.go(room.level, room.objective, 0);
    game.enter(room.level, game.thing("Door").IDNumber);
    game.raze().Keys_Gold = 1;
    game.raze().Position = game.thing("KeyDoor").Position + Vector3{0, 0, 70};
    for (int i = 0; i < 60 && game.raze().Keys_Gold > 0; ++i) game.hold(Up, 1);
    game.raze().Health = 0;
    game.wait(10);
    expect(game.readUntil([] { return !Game1::GameOver; }), true, room.level);
    expect(game.raze().Keys_Gold, 0, room.level);
    eachThing("DoorGate", [&](const LevelObject& gate) { expect(gate.Velocity.Y, 0.f, room.level); });
    expect(game.reaches(room.then), true, room.level);
  }
}

// He would drink his juice, and she would wake without it before a troll who still bars the bridge.
TEST(GruffTakesNothingFromWhoeverHasHadTheLastBlow) {
  Solver game("overworld-22x20.tmx", Globaler::jungles_giveGruffJuice, 1);
  game.raze().Inventory.push_back(ItemList::Jar_Health);
  game.walkTo(14.6f * 64, 15.2f * 64);
  game.hold(Right, 10);
  game.raze().DamageMe(game.raze().Position + Vector3{20, 0, 0}, 99, 2);
  game.wait(10);
  game.hold(Right, 6);
  game.press(A);
  game.wait(4);
  expect(Game1::GameOver || Hero::somebodySpeaks(), false);
}

// An older save may stand in the throne room when the tale has been told.
TEST(TheStoryNeverGoesBack) {
  Champion game("castle-minotaurThrone.tmx", Globaler::over, 16);
  const auto zavudFights = [] {
    for (const Enemy* enemy : Game1::CurrentLevel->Enemies)
      if (enemy->Name == "BossMinoZavud") return true;
    return false;
  };
  game.hold(Up, 200);
  expect(game.readUntil([&] { return zavudFights() && game.isFree(); }, 120), true);
  expect(game.fight([&] { return !zavudFights(); }) > 0, true);
  expect(objective(), int(Globaler::over));
}

// With boomerang, bombs, arrows, also three at once, and a held spin, from as near as she gets to what opens
// the gates.
TEST(NoShortWayIsOpenedFromTheWrongSide) {
  const struct {
    std::string_view level;
    int door;
    std::vector<Vector2> places;  // in cells
  } rows[] = {{"overworld-16x17.tmx", 1, {{24.5f, 37.3f}, {25, 37.3f}, {25, 39}}},
              {"mansion-2.tmx", 2, {{14.5f, 9.3f}, {14, 11}}},
              {"mansion-4.tmx", 11, {{16.5f, 17.5f}, {14, 20}}},
              {"mansion-10.tmx", 13, {{3.5f, 7.5f}, {2, 7.6f}}},
              {"mansion-24.tmx", 27, {{16.5f, 9}, {19.6f, 8.4f}, {4.1f, 12.3f}, {20.9f, 12.3f}}}};
  Solver game("mansion-3.tmx", Globaler::lab_enterLabyrinth);
  game.raze().CombatMove_Spin = true;
  const auto state = [] {
    std::vector<float> all;
    for (const LevelObject* gate : Hero::all("DoorGate")) all.push_back(gate->Velocity.Y);
    for (const LevelObject* lever : Hero::all("SwitchPower")) all.push_back(float(lever->Frame));
    return all;
  };
  const struct {
    const char* item;
    bool isTriple;
  } weapons[] = {{"E_Boomerang", false}, {"E_Bombs", false}, {"E_Bow", false}, {"E_Bow", true}};
  for (const auto& row : rows) {
    game.enter(row.level, row.door);
    game.wait(30);
    const std::vector<float> before = state();
    for (const Vector2 place : row.places)
      for (const auto& weapon : weapons)
        for (const Pad::Button way : {Up, Left, Right, Down}) {
          game.raze().Position = {64 * place.X, 0, 64 * place.Y};
          game.raze().BowUpgrade = weapon.isTriple;
          game.raze().Ability[0] = makeItem(weapon.item);
          game.raze().Health = game.raze().MaxHealth;
          game.raze().Energy = game.raze().MaxEnergy = 100;
          game.hold(way, 2);
          for (const Pad::Button button : {B, B, A}) {
            game.hold(button, 70);
            game.wait(120);
            expect(state() == before, true, std::string(row.level) + " " + weapon.item);
          }
        }
  }
}

// The hook tears the head off towards her, and she may have her back to the wall.
TEST(NoCactusLosesItsHeadInAWall) {
  Solver game("temple-15-16.tmx", Globaler::canyons_headToGolem);
  game.raze().Ability[0] = makeItem("E_GrappleHook");
  int heads = 0;
  for (int away = 0; away < 80; away += 8) {
    game.enter("temple-15-16.tmx", 18);
    Level& level = *Game1::CurrentLevel;
    game.walk({{16, 2}, {15, 2}});
    game.hold(Up, 20);
    game.hold(Down, 1);
    game.raze().Energy = game.raze().MaxEnergy;
    level.placeEnemy("Cactus", game.raze().Position + Vector3{36, 0, away});
    game.press(B);
    game.wait(40);
    for (const Enemy* enemy : level.Enemies) {
      heads += enemy->Name == "CactusHead";
      expect(level.codeAt(enemy->Position), int(ground::Floor), enemy->Name + " " + std::to_string(away));
    }
  }
  expect(heads > 0, true);
}

// They creep up to her and feel no sword, and a corner leaves her no way past them.
TEST(CactiThatHaveCorneredHerGiveWayToTheHook) {
  Solver game("temple-18.tmx", Globaler::canyons_headToGolem);
  Player& raze = game.raze();
  raze.Ability[0] = makeItem("E_GrappleHook");
  for (const Pad::Button way : {Right, Down}) {
    game.enter("temple-18.tmx", 22);
    Level& level = *Game1::CurrentLevel;
    level.Enemies.clear();
    game.walk({{10, 2}, {1, 2}});
    for (const Vector3 away : {Vector3{90, 0, 0}, Vector3{0, 0, 70}, Vector3{90, 0, 70}})
      level.placeEnemy("Cactus", raze.Position + away);
    for (int i = 0; i < 20; ++i) raze.Health = raze.MaxHealth, game.wait(40);
    expect(level.codeAt(raze.Position), int(ground::Floor));
    for (int throws = 0; throws < 4 && level.Enemies.size() == 3; ++throws) {
      game.hold(way, 6);
      game.press(B);
      game.wait(20);
    }
    expect(level.Enemies.size() > 3, true, "a head has come off");
  }
}

// Behind some doors the way back lies ahead of her, too.
TEST(WhoeverHoldsOnThroughADoorStaysThere) {
  const struct {
    std::string from;
    int door;
    Pad::Button way;
    std::string to;
  } doors[] = {{"overworld-23x16.tmx", 1, Up, "owlMap.tmx"}, {"temple-3.tmx", 25, Up, "temple-6.tmx"}};
  Solver game("yard.tmx", Globaler::dark_talkToOwl);
  for (const auto& [from, door, way, to] : doors) {
    game.enter(from, door);
    game.wait(60);
    game.hold(way, 600);
    expect(Game1::LevelName, to);
    game.hold(way, 120);
    game.wait(120);
    expect(Game1::LevelName, from, "and back");
  }
  game.enter("orrin-blacksmith.tmx", 4);
  game.wait(60);
  game.hold(Down, 40);
  game.hold(Up, 240);
  expect(Game1::LevelName, "orrin-blacksmith.tmx", "who turns round while the picture closes gets in again");
}
