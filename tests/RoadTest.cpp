#include "Hero.h"
#include "Test.h"
#include "enemies/Enemy.h"
#include "game/TitleState.h"
#include "objects/PickUpableGeneric.h"
#include "ui/PauseScreen.h"

namespace {

LevelObject* thing(std::string_view kind, int number = -1) {
  for (LevelObject* object : Game1::CurrentLevel->LevelObjects)
    if (object->Name == kind && object->Alive && (number < 0 || object->IDNumber == number)) return object;
  return nullptr;
}

// The story as somebody plays it who never gives up.
struct Road : Hero {
  using Hero::Hero;

  Globaler& story() { return *Game1::Globals; }
  Player& raze() { return *Game1::player; }
  int coins() { return raze().Count_MinotaurCoins; }

  void holdShield(const std::function<bool()>& isOver) {
    Pad::press(B);
    for (int patience = 200; patience > 0 && !isOver(); --patience) wait(1);
    Pad::release(B);
    wait(1);
  }

  void talkTo(int person) {
    for (int tries = 0; tries < 10 && !somebodySpeaks(); ++tries) {
      const Vector3 at = thing("NPC_2", person)->Position;
      walkTo(at.X, at.Z + 60);
      hold(Up, 4);
      press(A);
      wait(30);
    }
    read();
  }

  void newGame() {
    wait(1000);
    press(A);
    wait(80);
    press(A);
    press(A);
    readUntil([&] { return story().MainQuestObjective == Globaler::intro_enterFestival; }, 400);
  }

  // Runs the whole course; the flags come one after another.
  void race() {
    talkTo(57);
    for (const Vector2 flag : {Vector2{1312, 992},
                               {1120, 672},
                               {864, 480},
                               {512, 672},
                               {608, 992},
                               {736, 1312},
                               {928, 1632},
                               {1440, 1696},
                               {1696, 1440},
                               {1696, 1120}})
      walkTo(flag.X, flag.Y, 28);
    wait(60);
    read();
  }

  void cups() {
    talkTo(34);
    for (int tries = 0; tries < 12 && story().Festival_CupGame != 9; ++tries) {
      readUntil([&] { return thing("PickUpableGeneric") && !raze().RemovePlayerControls; }, 30);
      walkTo(1576, 1570);
      hold(Down, 8);
      press(A);
      wait(60);
      read();
    }
  }

  void strength() {
    walkTo(768, 1290);
    for (int tries = 0; tries < 5 && story().Festival_StrengthTest != 9; ++tries) {
      hold(Up, 6);
      hold(A, 90);
      wait(90);
      read();
    }
  }

  void swordTent() {
    talkTo(30);
    for (int i = 0; i < 600 && story().Festival_SwordTent != 9; ++i) {
      if (somebodySpeaks()) read();
      if (LevelObject* dummy = thing("Dummy"); dummy && dummy->Position.Y == 0) {
        walkTo(dummy->Position.X, dummy->Position.Z + 70, 20);
        hold(Up, 4);
        press(A);
        wait(20);
      }
      wait(10);
    }
  }

  void shieldTent() {
    readUntil([&] { return !raze().RemovePlayerControls; });
    talkTo(27);
    for (int i = 0; i < 900 && story().Festival_ShieldTent != 9; ++i) {
      if (somebodySpeaks()) read();
      if (LevelObject* archer = thing("DummyArcher");
          archer && archer->Position.Y == 0 && archer->Alpha == 1) {
        walkTo(480, archer->Position.Z, 20);
        hold(archer->Position.X > 480 ? Right : Left, 3);
        holdShield([&] { return !archer->Alive; });
      }
      wait(4);
    }
  }

  // Turns to somebody who stands in the same row or column, or nearly.
  void face(Vector3 at) {
    const Vector3 way = at - raze().Position;
    if (std::abs(way.X) > std::abs(way.Z))
      hold(way.X > 0 ? Right : Left, 3);
    else
      hold(way.Z > 0 ? Down : Up, 3);
  }

  // Against whoever is there, until nobody is.
  void fight(int seconds) {
    for (int i = 0; i < seconds * 6 && !raze().RemovePlayerControls; ++i) {
      if (Game1::CurrentLevel->Enemies.empty()) {
        wait(10);
        continue;
      }
      Enemy& enemy = *Game1::CurrentLevel->Enemies[0];
      if (enemy.Name == "Tourn_JoustGuy" && enemy.DazedTimer < 1) {
        if (enemy.GetDistanceToPlayer() < 100) walkTo(enemy.Position.X > 700 ? 400 : 1000, 512);
        face(enemy.Position);
        holdShield([&] { return enemy.DazedTimer > 0; });
      } else if (enemy.Name == "Tourn_RockGuy") {
        throwRockAt(enemy);
      } else {
        if (enemy.GetDistanceToPlayer() > 90) walkTo(enemy.Position.X, enemy.Position.Z + 60, 60);
        face(enemy.Position);
        press(A);
        wait(20);
      }
    }
  }
  void throwRockAt(const Enemy& enemy) {
    if (!raze().PickedUpObject && !liftRock(enemy)) {  // he throws only from afar
      walkTo(enemy.Position.X > 700 ? 400 : 1000, 600);
      return wait(30);
    }
    walkTo(enemy.Position.X + (enemy.Position.X > 700 ? -220 : 220), enemy.Position.Z, 16);
    face(enemy.Position);
    press(A);
    wait(30);
  }
  // One that he does not guard and that can be reached from some side.
  bool liftRock(const Enemy& enemy) {
    for (const LevelObject* object : Game1::CurrentLevel->LevelObjects) {
      const auto* rock = dynamic_cast<const PickUpableGeneric*>(object);
      if (!rock || !rock->Stopped || enemy.DistanceTo(rock->Position) <= 160) continue;
      for (const Vector2 side : {Vector2{0, 48}, {0, -48}, {60, 0}, {-60, 0}}) {
        const Vector2 beside = lying(rock->Position) + side;
        if (!isClear(beside) || !walkTo(beside.X, beside.Y, 12)) continue;
        face(rock->Position);
        press(A);
        wait(40);
        if (raze().PickedUpObject) return true;
      }
    }
    return false;
  }
};

}  // namespace

// From the title to the morning after the tournament, with nothing but buttons.
TEST(TheFirstChapterCanBePlayed) {
  Road road;
  road.newGame();
  expect(road.story().MainQuestObjective, int(Globaler::intro_enterFestival), "the first morning");
  expect(road.walkTo(480, 530), true, "to the door");
  expect(road.leave(Down, "overworld-20x20-festival.tmx"), true, "out of the house");
  road.walkTo(260, 2010);
  road.readUntil([&] { return road.story().MainQuestObjective == 3 && !road.raze().RemovePlayerControls; });
  expect(road.story().MainQuestObjective, int(Globaler::intro_playGames), "the mayor has spoken");

  road.race();
  expect(road.story().Festival_FlagRace, 9, "the race");
  road.cups();
  expect(road.story().Festival_CupGame, 9, "the cups");
  road.strength();
  expect(road.story().Festival_StrengthTest, 9, "the bell");
  road.walkTo(1632, 690);
  expect(road.leave(Up, "tent-sword.tmx"), true, "into the sword tent");
  road.swordTent();
  expect(road.story().Festival_SwordTent, 9, "the dummies");
  road.walkTo(480, 500);
  expect(road.leave(Down, "overworld-20x20-festival.tmx"), true, "out of the sword tent");
  road.walkTo(1888, 1200);
  expect(road.leave(Up, "tent-shield.tmx"), true, "into the shield tent");
  road.shieldTent();
  expect(road.story().Festival_ShieldTent, 9, "the arrows");
  road.walkTo(480, 500);
  expect(road.leave(Down, "overworld-20x20-festival.tmx"), true, "out of the shield tent");

  expect(road.coins(), 5);
  expect(road.readUntil([&] { return !road.raze().RemovePlayerControls; }), true, "the mayor's reminder");
  road.walkTo(1408, 1000);
  road.hold(Up, 40);  // until the stage stops her
  road.press(A);
  const auto mayFight = [&] { return !road.raze().RemovePlayerControls; };
  expect(road.readUntil([&] { return Game1::LevelName == "overworld-20x20-tournament.tmx"; }), true,
         "to the ring");
  expect(road.coins(), 0);
  for (const char* bout : {"the jouster", "the brute", "Zavud"}) {
    road.wait(60);
    expect(road.readUntil(mayFight), true, bout);
    road.fight(100);
  }
  expect(road.readUntil([&] { return Game1::LevelName == "orrin-lilyHouse.tmx"; }, 200), true, "he is gone");
  expect(road.readUntil([&] { return Game1::Pauser->IsPaused; }, 100), true, "home again");
  expect(road.story().MainQuestObjective, int(Globaler::intro_getLantern));
  expect(Game1::Pauser->MenuOptionInt, int(PauseScreen::Map));
  road.press(Start);
  road.wait(30);
  road.walkTo(480, 530);
  expect(road.leave(Down, "overworld-20x20.tmx"), true, "out into the world");
}

TEST(TheTombOpensWhenAllBowlsBurn) {
  Road road("overworld-20x18.tmx", {.door = 1, .objective = Globaler::intro_getLantern});
  Game1::CurrentLevel->Enemies.clear();
  road.wait(60);
  road.walkTo(1038, 761);
  road.hold(Up, 30);
  road.press(A);
  expect(road.readUntil([&] { return road.raze().Ability[0]->is("E_Torch") && !road.somebodySpeaks(); }),
         true, "a lantern");
  road.wait(180);
  road.read();
  expect(thing("NPC_2", 35) != nullptr, true, "the traveler runs away");

  for (int tries = 0; tries < 12 && road.story().MainQuestObjective < Globaler::intro_enterCatacombs;
       ++tries) {
    for (const LevelObject* bowl : Game1::CurrentLevel->LevelObjects) {
      if (bowl->Name != "Brazier" || bowl->Frame != 0) continue;
      road.walkTo(bowl->Position.X, bowl->Position.Z + 60);
      road.hold(Up, 6);
      road.press(B);
      break;
    }
    road.wait(60);
  }
  expect(road.story().MainQuestObjective, int(Globaler::intro_enterCatacombs));
  road.wait(400);
  expect(road.raze().RemovePlayerControls, false, "she may go in");
  road.walkTo(1280, 560);
  expect(road.leave(Up, "orchid-tomb-3.tmx"), true);
}
