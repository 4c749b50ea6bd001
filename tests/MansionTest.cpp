#include <map>

#include "Solver.h"
#include "Test.h"
#include "game/Globaler.h"
#include "game/LevelChange.h"

// The riddles of the haunted mansion, and on the way to it, can be solved as they are drawn, with real
// buttons.

namespace {

struct Mansion : Solver {
  Mansion() : Solver("mansion-1.tmx", Globaler::dark_openBossDoor) {
    raze().Ability[0] = makeItem("E_RexTeleport");
    raze().Energy = raze().MaxEnergy = 100;
  }

  int shutGates() {
    int count = 0;
    eachThing("DoorGate", [&](const LevelObject& gate) { count += gate.Velocity.Y != 0; });
    return count;
  }

  // She peeks at the symbols. From that row she can reach every tile without treading on another.
  void findPairs(int row) {
    std::map<int, std::vector<Point>> symbols;
    eachThing("FlipPuzzle", [&](const LevelObject& tile) {
      symbols[toInt(tile.Velocity.X)].push_back(Level::cellOf(tile.Position));
    });
    for (const auto& [symbol, pair] : symbols) {
      for (const Point tile : pair) walk({{tile.X, row}, tile, {tile.X, row}});
      wait(90);
    }
  }

  // The beacon stays behind the open gate while she strikes the crystal that shuts it.
  void jumpPastGates(const std::vector<Point>& toCrystal) {
    press(B);
    wait(10);
    for (const Point cell : toCrystal) walkTo(cell.X * 64 + 32, cell.Y * 64 + 32);
    hold(Up, 2);
    press(A);
    wait(30);
    press(B);
    wait(60);
  }
};

}  // namespace

TEST(ABoomerangFetchesTheLadder) {
  Mansion game;
  game.raze().Ability[0] = makeItem("E_Boomerang");
  game.story().MainQuestObjective = Globaler::dark_enterDungeon;
  game.enter("overworld-24x16.tmx", 1);
  game.walkTo(29 * 64 + 32, 17 * 64 + 32);
  game.step(29, 17);
  game.hold(Up, 20);
  expect(game.cell().Y, 16, "too high for her");
  game.press(B);
  game.wait(150);
  game.hold(Up, 150);
  expect(game.cell().Y < 14, true, "and up");
  game.walkTo(37 * 64, 9 * 64);
  expect(game.leave(Right, "overworld-25x16.tmx"), true);
}

TEST(TheBalconyOpensTheCrypt) {
  Mansion game;
  game.enter("mansion-1.tmx", 8);
  expect(game.shutGates(), 1);
  game.strike(3, 4);
  expect(game.shutGates(), 0);
  game.walkTo(5 * 64, 7 * 64);
  game.hold(Down, 90);
  expect(game.cell().Y > 9, true, "she hops into the hall");
  game.walk({{5, 14}, {11, 14}});
  expect(game.leave(Up, "mansion-9.tmx"), true);
}

// The boomerang flies over walls: only distance keeps it from the west wing's switches.
TEST(NoThrowSparesHerTheWestWing) {
  constexpr struct {
    std::string_view level;
    int door;
    Point from;
    Pad::Button way;
  } throws[] = {{"mansion-1.tmx", 1, {3, 11}, Up},
                {"mansion-1.tmx", 1, {10, 5}, Left},
                {"mansion-2.tmx", 2, {14, 10}, Up}};
  Mansion game;
  game.raze().Ability[0] = makeItem("E_Boomerang");
  for (const auto& each : throws) {
    game.enter(each.level, each.door);
    game.walkTo(float(each.from.X * 64 + 32), float(each.from.Y * 64 + 32));
    game.hold(each.way, 40);
    game.press(B);
    game.wait(150);
    expect(game.shutGates(), 1, each.level);
  }
}

TEST(ShortCutsOpenFromTheirFarSide) {
  constexpr struct {
    std::string_view level;
    int door;
    Point inside, lever;
  } ways[] = {{"mansion-2.tmx", 7, {14, 3}, {15, 3}}, {"mansion-17.tmx", 21, {2, 9}, {1, 9}}};
  Mansion game;
  for (const auto& way : ways) {
    game.enter(way.level, way.door);
    game.walk({way.inside});
    game.strike(way.lever.X, way.lever.Y);
    expect(game.shutGates(), 0, way.level);
  }
}

TEST(APotHoldsThePlateInTheKitchen) {
  Mansion game;
  game.enter("mansion-5.tmx", 3);
  game.walk({{18, 11}, {17, 11}, {17, 19}, {12, 19}, {12, 18}});
  game.hold(Up, 30);
  game.press(A);
  game.wait(60);
  expect(game.raze().PickedUpObject, true);
  game.walk({{17, 18}, {17, 7}, {15, 7}, {15, 6}});
  game.hold(Up, 2);
  game.wait(20);
  game.press(A);
  game.wait(60);
  game.walk({{15, 7}, {11, 7}, {11, 3}});
  expect(game.leave(Up, "mansion-6.tmx"), true);
}

TEST(WhoeverBeatsTheHouseMayGoOn) {
  constexpr struct {
    std::string_view level;
    int door, enemies;
    Pad::Button in;
    Point out;
    Pad::Button way;
    std::string_view next;
  } rooms[] = {{"mansion-3.tmx", 9, 5, Right, {19, 11}, Right, "mansion-4.tmx"},
               {"mansion-11.tmx", 14, 4, Up, {11, 3}, Up, "mansion-12.tmx"},
               {"mansion-19.tmx", 23, 3, Left, {2, 11}, Left, "mansion-20.tmx"},
               {"mansion-21.tmx", 25, 5, Down, {11, 19}, Down, "mansion-22.tmx"}};
  Mansion game;
  for (const auto& room : rooms) {
    game.enter(room.level, room.door);
    game.raze().Keys_Gold = 1;
    game.hold(room.in, 110);
    game.wait(200);
    expect(int(Game1::CurrentLevel->Enemies.size()), room.enemies, room.level);
    expect(game.fight([] { return Game1::CurrentLevel->Enemies.size() == 0; }) > 0, true, room.level);
    game.wait(120);
    game.walkTo(room.out.X * 64 + 32, room.out.Y * 64 + 32);
    game.step(room.out.X, room.out.Y);
    expect(game.leave(room.way, room.next), true, room.level);
  }
}

TEST(BlocksOpenTheStairsOfTheNursery) {
  Mansion game;
  game.enter("mansion-8.tmx", 5);
  game.walk({{11, 24}, {11, 17}});
  Point at{11, 17};
  for (const char way : std::string_view("LLUUUDDDLLURRRUUUDDDDRUUUUDLLLURRR")) {
    at.X += (way == 'R') - (way == 'L');
    at.Y += (way == 'D') - (way == 'U');
    game.step(at.X, at.Y);
  }
  game.wait(60);
  expect(game.shutGates(), 0);
}

TEST(PairsBringKeys) {
  constexpr struct {
    std::string_view level;
    int door;
    Point between;  // the rows of tiles
    int Globaler::*chest;
  } rooms[] = {{"mansion-4.tmx", 11, {3, 8}, &Globaler::Mansion4Chest},
               {"mansion-16.tmx", 19, {41, 10}, &Globaler::Mansion16Chest}};
  Mansion game;
  for (const auto& room : rooms) {
    game.enter(room.level, room.door);
    game.walk({room.between});
    game.findPairs(room.between.Y);
    expect(game.story().*room.chest, 1, room.level);
  }
}

TEST(TheBeaconPassesTwoGates) {
  const struct {
    std::string_view level;
    int door;
    std::vector<Point> in, toCrystal;
    Pad::Button way;
    std::string_view next;
  } rooms[] = {
      {"mansion-4.tmx", 11, {{2, 12}, {17, 12}}, {{15, 12}, {3, 21}}, Right, "mansion-10.tmx"},
      {"mansion-10.tmx", 13, {{2, 10}, {11, 10}, {11, 3}}, {{11, 10}, {15, 10}}, Up, "mansion-11.tmx"},
      {"mansion-14.tmx", 17, {{11, 18}, {11, 4}}, {{11, 11}, {6, 11}}, Up, "mansion-15.tmx"}};
  Mansion game;
  for (const auto& room : rooms) {
    game.enter(room.level, room.door);
    for (const Point cell : room.in) game.step(cell.X, cell.Y);
    game.jumpPastGates(room.toCrystal);
    expect(game.leave(room.way, room.next), true, room.level);
  }
}

TEST(OneOfTwoGatesStaysShutUntilSheHasPassed) {
  Mansion game;
  game.enter("mansion-14.tmx", 17);
  game.walk({{11, 11}, {6, 11}});
  game.hold(Up, 2);
  game.press(A);
  game.wait(30);
  game.enter("mansion-13.tmx", 17);
  game.enter("mansion-14.tmx", 17);
  expect(game.shutGates(), 1, "she has struck the crystal, gone and come again");

  game.enter("mansion-14.tmx", 18);
  game.walk({{11, 11}, {6, 11}});
  game.hold(Up, 2);
  game.press(A);
  game.wait(30);
  expect(game.cell() == Point{6, 11}, true, "the way home");
  expect(game.shutGates(), 0, "the crystal has done its work");
}

TEST(HerDoubleEndsWhereItShould) {
  constexpr struct {
    std::string_view level;
    int door;
    Point start;
    std::string_view steps;
  } rooms[] = {{"mansion-20.tmx", 24, {9, 7}, "LLRRUDLLLUR"},
               {"mansion-22.tmx", 26, {8, 11}, "UUUDRDLDRLRUULRULR"}};
  Mansion game;
  game.isCareful = true;
  for (const auto& room : rooms) {
    game.enter(room.level, room.door);
    game.walkTo(room.start.X * 64 + 32, (room.start.Y + 2) * 64 + 32);
    game.tread(room.start, room.steps);
    game.wait(60);
    expect(int(game.story().MirrorPuzzCompleted.size()), 1 + int(&room - rooms), room.level);
  }
}

TEST(SixLampsMoveTheDeadOver) {
  constexpr struct {
    int column;
    Pad::Button way;
  } lamps[] = {{6, Up}, {2, Up}, {6, Up}, {11, Up}, {14, Up}, {13, Down}, {4, Down}};
  Mansion game;
  game.raze().Ability[0] = makeItem("E_Torch");
  game.enter("overworld-24x16-mausoleum.tmx", 1);
  expect(game.shutGates(), 2);
  for (const auto& lamp : lamps) {
    game.walk({{lamp.column, 10}, {lamp.column, lamp.way == Up ? 9 : 10}});
    Pad::press(B);
    game.hold(lamp.way, 20);
    game.wait(40);
    Pad::release(B);
    game.wait(10);
  }
  game.wait(300);
  expect(game.shutGates(), 0);
}

TEST(TheStonesOfTheShaftHoldLongEnough) {
  Mansion game;
  game.enter("overworld-25x18-cave.tmx", 1);
  game.walk({{12, 25}, {13, 25}, {13, 24}});
  game.tread({13, 23}, "UULLL");
  game.walk({{10, 20}, {10, 19}});
  game.tread({10, 18}, "URRRUU");
  expect(game.cell() == Point{13, 15}, true, "half-way");
  game.walk({{13, 13}, {8, 13}, {8, 12}});
  game.tread({8, 11}, "URRRUURRRUU");
  game.walk({{14, 5}, {12, 5}});
  expect(game.cell() == Point{12, 5}, true, "before the chest");
  expect(game.raze().Health, 20);
}

TEST(TwoBoltsRaiseTheLaboratorysDoor) {
  Mansion game;
  game.enter("mansion-24.tmx", 27);
  const auto strikeBolt = [&] {
    game.hold(Up, 20);
    game.press(A);
    game.wait(60);
    expect(game.raze().RemovePlayerControls, true, "a bolt strikes");
    game.readUntil([&] { return game.isFree(); });
  };
  game.findPairs(12);
  game.walk({{9, 12}, {9, 8}, {4, 8}, {4, 4}});
  strikeBolt();
  game.walk({{4, 8}, {9, 8}, {9, 11}, {20, 11}, {20, 8}});
  game.jumpPastGates({{20, 11}, {16, 11}, {16, 14}, {17, 14}});
  game.walk({{20, 4}});
  strikeBolt();
  expect(game.story().bossScientistDoorLeft && game.story().bossScientistDoorRight, true);
  game.walk({{20, 5}, {22, 5}});
  game.strike(22, 5);
  game.walk({{22, 10}, {16, 10}, {16, 8}, {12, 8}, {12, 5}});
  expect(game.leave(Up, "mansion-bossScientist.tmx"), true);
}
