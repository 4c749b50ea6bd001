#include "Solver.h"
#include "Test.h"

// The side ways of the king's castle can be taken as they are drawn.

namespace {

struct Castle : Solver {
  Castle() : Solver("castle-2.tmx", Globaler::lab_headToTop) {}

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

TEST(ALineRunsBackToItsStart) {
  Castle game;
  game.enter("castle-5.tmx", 5);
  game.walkTo(11 * 64 + 32, 16 * 64 + 32);
  game.tread({11, 15}, "RRUUULDDLULDLULDDRRR");
  game.wait(60);
  expect(game.standing("RaisingWall", 1), 0);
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
