#include <map>

#include "Solver.h"
#include "Test.h"
#include "game/Globaler.h"
#include "game/LevelChange.h"

// The riddles of the haunted mansion can be solved as its rooms are drawn, with real buttons.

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
    for (const Point cell : toCrystal) step(cell.X, cell.Y);
    hold(Up, 2);
    press(A);
    wait(30);
    press(B);
    wait(60);
  }
};

}  // namespace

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
    int door, row;
    int Globaler::*chest;
  } rooms[] = {{"mansion-4.tmx", 11, 8, &Globaler::Mansion4Chest},
               {"mansion-16.tmx", 19, 10, &Globaler::Mansion16Chest}};
  Mansion game;
  for (const auto& room : rooms) {
    game.enter(room.level, room.door);
    game.findPairs(room.row);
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
      {"mansion-4.tmx", 11, {{2, 12}, {18, 12}}, {{15, 12}, {15, 9}, {17, 9}}, Right, "mansion-10.tmx"},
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
