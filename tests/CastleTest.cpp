#include "Solver.h"
#include "Test.h"

// The puzzles of the king's castle can be solved as its levels are drawn, with real buttons.

namespace {

struct Castle : Solver {
  Castle() : Solver("castle-2.tmx", Globaler::lab_headToTop) {
    raze().ShieldLevel = 3;
    raze().Ability[0] = makeItem("E_Shield");
  }

  // Until the slab that goes that way has come to a stop at this cell.
  void awaitSlab(int way, Point cell) {
    const Vector2 stop{64.f * cell.X, 64.f * cell.Y};
    for (LevelObject* slab : Game1::CurrentLevel->LevelObjects) {
      if (slab->Name != "MovingPlatform" || slab->IDNumber != way) continue;
      for (int i = 0; i < 2000 && Vector2::Distance(slab->PositionV2(), stop) >= 1; ++i) wait(1);
      return;
    }
  }

  // From half way between a turret and a receiver, and again when another turret has hit her.
  void throwBeams(std::initializer_list<int> columns, int row) {
    const auto charged = [] {
      int count = 0;
      for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
        count += thing->Name == "SwitchLaser" && thing->Frame == 1;
      return count;
    };
    for (const int column : columns) {
      const int before = charged();
      for (int tries = 0; tries < 10 && charged() == before; ++tries) {
        step(column, row);
        hold(Up, 2);
        lean(B, true);
        wait(240);
        lean(B, false);
        wait(20);
      }
    }
    wait(60);
  }

  // Of the things with that name and number.
  int standing(std::string_view name, int number) {
    int count = 0;
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->Name == name && thing->IDNumber == number)
        count += name == "DoorGate" ? thing->Velocity.Y != 0 : thing->Size.Y > 0;
    return count;
  }
};

}  // namespace

TEST(TheBridgeTurnsWithHer) {
  Castle game;
  game.enter("castle-3.tmx", 3);
  game.walk({{11, 13}});
  game.strike(11, 9);
  for (const Point bank : {Point{7, 9}, {15, 9}}) {
    game.step(bank.X, bank.Y);
    expect(game.cell() == bank, true);
  }
  game.strike(11, 9);
  game.step(11, 13);
  expect(game.cell() == Point{11, 13}, true, "back again");
  expect(game.raze().Health, 20, "she never fell");
}

TEST(PillarsGetTheirBeams) {
  Castle game;
  game.enter("castle-4.tmx", 4);
  constexpr struct {
    int column, row;  // of the pillar that she strikes
    Pad::Button way;
    int beams;
  } strokes[] = {{15, 10, Down, 2}, {6, 5, Right, 1}, {6, 5, Down, 2},   {6, 14, Right, 1},
                 {10, 5, Down, 1},  {6, 10, Down, 1}, {10, 14, Right, 2}};
  expect(game.standing("DoorGate", 1), 1);
  for (const auto& stroke : strokes) {
    const bool aside = stroke.way == Right;
    game.walkTo(float((stroke.column - aside) * 64 + 32), float((stroke.row - !aside) * 64 + 32));
    game.hold(stroke.way, 4);
    for (int i = 0; i < stroke.beams; ++i) {
      game.press(A);
      game.wait(40);
    }
  }
  game.wait(60);
  expect(game.standing("DoorGate", 1), 0);
}

TEST(ALineRunsBackToItsStart) {
  Castle game;
  game.enter("castle-5.tmx", 5);
  game.walkTo(11 * 64 + 32, 16 * 64 + 32);
  game.tread({11, 15}, "RRUUULDDLULDLULDDRRR");
  game.wait(60);
  expect(game.standing("RaisingWall", 1), 0);
}

TEST(TurretsChargeTheirOwnEnd) {
  Castle game;
  game.enter("overworld-15x17.tmx", 0);
  game.raze().Position = {10 * 64 + 32, 0, 10 * 64 + 32};
  game.wait(10);
  expect(game.standing("RaisingWall", 1), 4);
  game.throwBeams({16, 20}, 9);
  expect(game.standing("RaisingWall", 1), 0, "the way to the town");

  game.enter("castle-7.tmx", 7);
  game.throwBeams({5, 9, 17}, 8);
  expect(game.story().Castle7Chest, 1, "the key falls");
  game.wait(300);
  game.walkTo(544, 472 + 50);
  game.hold(Up, 10);
  game.press(A);
  game.wait(60);
  game.read();
  game.wait(400);
  expect(game.raze().Keys_Gold, 1);
  expect(game.standing("DoorGate", 4), 0, "and opens the way on");
}

TEST(TheFloorRisesUnderHer) {
  Castle game;
  game.enter("castle-10.tmx", 10);
  game.tread({11, 20}, "UUUURRRRRUUUULLLLLUUUULLLLDDDDLLL");
  expect(game.cell() == Point{4, 12}, true);
  expect(game.raze().Health, 20, "she never fell");
}

TEST(SlabsCarryHerOverTheClouds) {
  constexpr int Across = 0, Along = 1;
  Castle game;
  game.enter("castle-12.tmx", 14);
  game.walk({{15, 16}, {15, 15}});
  game.awaitSlab(Along, {14, 13});
  game.step(15, 14);
  game.awaitSlab(Along, {14, 8});
  game.walk({{15, 6}, {13, 6}});
  game.awaitSlab(Across, {11, 5});
  game.step(12, 6);
  game.awaitSlab(Across, {5, 5});
  game.step(3, 6);
  expect(game.cell() == Point{3, 6}, true);
  expect(game.raze().Health, 20, "she never fell");
}

TEST(SlabsBreakAndPostsPull) {
  Castle game;
  game.raze().Ability[1] = makeItem("E_GrappleHook");
  game.enter("castle-6.tmx", 12);
  game.tread({15, 15}, "UUULLUUUU");
  expect(game.cell() == Point{13, 8}, true, "over the slabs");
  game.step(16, 8);
  game.hold(Right, 2);
  game.press(C);
  game.wait(300);
  expect(game.cell().X > 20, true, "to the next tower");
  expect(game.raze().Health, 20, "she never fell");
}

TEST(EveryTileOnceUpToTheStairs) {
  Castle game;
  game.enter("castle-15.tmx", 18);
  game.tread({11, 29}, "UULUURRDDRUUU");
  game.wait(60);
  expect(game.standing("RaisingWall", 1), 0);
  game.walk({{13, 22}, {11, 22}});
  game.tread({11, 21}, "RRULLLLURURRDRR");
  game.wait(60);
  expect(game.standing("RaisingWall", 2), 0);
  game.walk({{14, 16}, {11, 16}, {11, 14}});
  game.tread({11, 13}, "LLULUURRDDRURURDDDLD");
  game.wait(60);
  expect(game.standing("RaisingWall", 3), 0);
}

TEST(TheWellBeforeTheThroneHealsHer) {
  Castle game;
  game.enter("castle-16.tmx", 19);
  game.raze().Health = 1;
  game.walk({{12, 11}});
  expect(game.raze().Health, 1, "not on the way");
  game.walk({{16, 11}});
  game.wait(600);
  expect(game.raze().Health, game.raze().MaxHealth);
}
