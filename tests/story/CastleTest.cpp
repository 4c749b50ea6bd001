#include "Solver.h"
#include "Test.h"

// The side ways of the king's castle can be taken as they are drawn.

namespace {

struct Castle : Solver {
  Castle() : Solver("castle-2.tmx", Globaler::lab_headToTop) {}
};

}  // namespace

TEST(APlankGrowsOverTheShaftFromItsFarSideAndStays) {
  Castle game;
  game.isCareful = true;
  game.raze().Ability[1] = makeItem("E_GrappleHook");
  const auto turnBridge = [&] {
    game.step(12, 9);
    game.hold(Up, 1);
    game.press(C);
    game.wait(120);
  };
  game.enter("castle-3.tmx", 20);
  game.step(3, 8);
  game.strike(4, 8);
  game.step(4, 9);
  turnBridge();
  game.step(12, 17);
  expect(game.cell() == Point{12, 17}, true, "to the stairs");

  game.enter("castle-2.tmx", 3);
  game.enter("castle-3.tmx", 3);
  turnBridge();
  game.step(3, 9);
  expect(game.cell() == Point{3, 9}, true, "and back, another time");
  expect(game.raze().Health, 20, "she never fell");
}

TEST(TheMarkInTheFloorShowsWhereToHoldTheMirror) {
  Castle game;
  game.raze().ShieldLevel = 3;
  game.raze().Ability[1] = makeItem("E_Shield");
  game.enter("castle-7.tmx", 7);
  game.walkTo(378, 427);
  game.hold(Up, 1);
  game.hold(C, 400);
  expect(game.thing("SwitchLaser").Frame, 1);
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
