/*
 * Plays through the temple's rooms with pad input and checks that carts, hooks, fire, bombs and
 * doors take her where they should. Temple adds to Solver the moves that need fixed timings, such
 * as shooting, riding and throwing; the tests string these together and compare her cell, the
 * level's name or a thing's state afterwards. Order matters, since what a lever or a cart has done
 * in one step holds for the next. B uses the item in Ability[0] and C the one in Ability[1], so a
 * test that needs a torch, bombs or the teleporter replaces a slot first.
 */
#include <array>

#include "Solver.h"
#include "Test.h"
#include "state/PermaListItem.h"

// The side ways of the Temple of the Sun, and the ways back, can be taken as they are drawn.

namespace {

// She has the bow and the hook, and nobody disturbs her.
struct Temple : Solver {
  explicit Temple(std::string_view level = "temple-1.tmx", int door = 1)
      : Solver(level, Globaler::canyons_headToVulture, door) {
    raze().Ability[0] = makeItem("E_Bow");
    raze().Ability[1] = makeItem("E_GrappleHook");
  }

  // Two updates turn her, 40 draw the bow, and letting go shoots; the last 80 leave the arrow time
  // to land before the next move.
  void shoot(Pad::Button way) {
    hold(way, 2);
    hold(B, 40);
    wait(80);
  }
  void hook(Pad::Button way) {
    hold(way, 2);
    press(C);
    wait(90);
  }
  // The room's one small chest, from the cell below it.
  bool open(int column, int row) {
    step(column, row);
    return opens(thing("Chest_Small"));
  }
  // Walks her against the cart for 40 updates and boards it. No arrival is checked here: the 600
  // updates must outlast the longest ride, or the next step starts while she is still moving.
  void ride(Pad::Button way) {
    hold(way, 40);
    press(A);
    wait(600);
  }
  // To the island of the two chests, and before the small one.
  void rideExpress() {
    enter("temple-18.tmx", 22);
    walk({{10, 3}, {8, 3}});
    ride(Left);
    wait(100);
    expect(Game1::LevelName, "temple-16.tmx");
    walk({{10, 3}, {14, 3}});
  }

  // What stands that way of her, from another cell.
  void toss(Pad::Button at, Point from, Pad::Button way) {
    // She lifts what she faces from the current cell, carries it to the cell given and throws it
    // there. The direction is leaned on for 3 updates before A and let go only after it, so that
    // the throw goes that way.
    hold(at, 10);
    press(A);
    wait(60);
    walk({from});
    lean(way, true);
    wait(3);
    press(A);
    lean(way, false);
    wait(120);
  }

  // Until a slab stops above that cell.
  void awaitSlab(Point bank) {
    // A slab counts as there within 70 of this point, but within 3 along Z; for the bank 3, 9 the
    // point is 192, 448. If none comes in 2000 updates the wait just ends, and the cell that the
    // test checks later tells of it.
    const Vector2 stop{float(bank.X * 64), float((bank.Y - 2) * 64)};
    bool isThere = false;
    for (int i = 0; i < 2000 && !isThere; ++i, wait(1))
      eachThing("MovingPlatform", [&](const LevelObject& slab) {
        isThere |= Vector2::Distance(slab.PositionV2(), stop) < 70 && std::abs(slab.Position.Z - stop.Y) < 3;
      });
  }
  // On to a slab from the bank below it, and off it by the hook where she is in line with what that row
  // holds.
  void hang(Point bank, int row, Pad::Button way) {
    walk({bank});
    awaitSlab(bank);
    // Up for 38 updates brings her on to the slab, which then carries her. She hooks once her Z is
    // within 8 of the row's middle, which for row 6 is 416, so that the hook flies along that row.
    hold(Up, 38);
    for (int i = 0; i < 2000 && std::abs(raze().Position.Z - float(row * 64 + 32)) > 8; ++i) wait(1);
    hook(way);
  }
};
}  // namespace

TEST(AWallThatATargetHoldsDownIsUpWhenSheReturns) {
  Temple temple("temple-6.tmx", 6);
  // Looked up anew at each call, because the room is left and entered again between the checks.
  const auto isUp = [&] { return temple.thing("RaisingWall").Size.Y > 0; };
  temple.step(18, 6);
  temple.shoot(Right);
  temple.step(18, 10);
  expect(isUp(), false, "for some seconds");
  expect(temple.leave(Right, "temple-5.tmx") && temple.leave(Left, "temple-6.tmx"), true);
  expect(isUp(), true);
  temple.step(18, 10);
  temple.step(18, 6);
  temple.shoot(Right);
  expect(isUp(), false, "as the first time");
}

TEST(CartsGoWhereTheLeversSendThem) {
  Temple game;
  game.enter("temple-2.tmx", 2);
  game.ride(Right);
  expect(game.cell() == Point{14, 3}, true, "the miners' ledge");
  game.walk({{14, 2}, {12, 2}, {12, 3}, {2, 3}});
  expect(game.opens(game.thing("Chest_Small")), true, "over the bridge that grows");
  game.walk({{12, 3}, {12, 2}, {14, 2}, {14, 3}});
  game.strike(16, 3);
  game.walk({{15, 3}});
  game.ride(Left);
  expect(game.cell() == Point{16, 9}, true, "the way");

  game.enter("temple-6.tmx", 6);
  // The first shot sinks the wall only for a while, so it is followed by 10 updates in place of
  // the 80 that shoot waits, and she goes straight to 15, 11 to shoot over it. Each call changes
  // the way once: after the first the cart ends at 3, 10, after the second at 3, 3.
  const auto switchOver = [&] {
    game.walk({{17, 10}, {17, 6}});
    game.hold(Right, 2);
    game.hold(B, 40);
    game.wait(10);
    game.walk({{17, 10}, {15, 11}});
    game.shoot(Left);
    game.walk({{15, 10}});
  };
  switchOver();
  game.ride(Left);
  expect(game.cell() == Point{3, 10}, true, "shot across the pit, over the sunken wall");
  game.ride(Right);
  switchOver();
  game.ride(Left);
  expect(game.cell() == Point{3, 3}, true, "to the stairs");
  game.walk({{3, 4}, {7, 4}});
  expect(game.open(7, 3), true, "the archers' coins");
  game.walk({{7, 4}, {3, 4}, {3, 2}, {4, 2}});
  expect(game.leave(Up, "temple-3.tmx"), true);
  game.walk({{3, 3}});
  expect(game.open(5, 3), true, "on the gallery");

  game.enter("temple-7.tmx", 7);
  game.walk({{18, 13}});
  // With no lever struck, the cart comes back to where it started. From here on each lever
  // prepares the next ride, so their order is the route: 18, 12, then 2, 13, then 2, 7. She
  // returns to the cart after each strike.
  game.ride(Left);
  expect(game.cell() == Point{18, 13}, true, "round the wheel, and back again");
  game.strike(18, 12);
  game.walk({{18, 13}});
  game.ride(Left);
  expect(game.cell() == Point{4, 13}, true, "to the second lever");
  game.strike(2, 13);
  game.walk({{4, 13}});
  game.ride(Right);
  expect(game.cell() == Point{4, 5}, true, "into the den, to the third");
  game.walk({{4, 4}});
  expect(game.open(2, 3), true, "what the troll guards");
  game.walk({{4, 4}, {4, 7}});
  game.strike(2, 7);
  game.walk({{2, 7}, {4, 7}, {4, 5}});
  game.ride(Right);
  expect(game.cell() == Point{11, 3}, true, "to the door");
  game.walk({{17, 3}, {17, 12}});
  expect(game.cell() == Point{17, 12}, true, "over the bridge that grows");
}

TEST(NoCartIsEverOutOfReach) {
  Temple game;
  // The same steps are run twice in one game without clearing anything, so the second call meets
  // the lever and the cart as the first has left them.
  const auto crossFirstRails = [&](std::string_view when) {
    game.enter("temple-2.tmx", 2);
    game.ride(Right);
    game.hold(Down, 40);
    game.wait(200);
    game.walk({{15, 3}});
    game.strike(16, 3);
    game.walk({{15, 3}});
    game.ride(Left);
    expect(game.leave(Right, "temple-3.tmx"), true, when);
  };
  crossFirstRails("she falls off the ledge, and finds herself on it again");
  crossFirstRails("the cart stood at the far door");

  for (const auto* when : {"round the wheel", "the junctions lay as for the way back"}) {
    game.enter("temple-7.tmx", 7);
    game.strike(18, 12);
    game.walk({{18, 13}});
    game.ride(Left);
    game.strike(2, 13);
    game.walk({{4, 13}});
    game.ride(Right);
    game.walk({{4, 7}});
    game.strike(2, 7);
    game.walk({{2, 7}, {4, 7}, {4, 5}});
    game.ride(Right);
    game.walk({{12, 3}});
    expect(game.leave(Up, "temple-7-8.tmx"), true, when);
  }
}

TEST(TheTeleporterLeavesNoCartBehind) {
  Temple game("temple-2.tmx", 2);
  game.raze().Ability[0] = makeItem("E_RexTeleport");
  game.walk({{2, 9}});
  game.press(B);
  // These are the steps of ride with 200 updates in place of 600, so that the second B comes while
  // the beacon still stands.
  game.hold(Right, 40);
  game.press(A);
  game.wait(200);
  expect(game.cell() == Point{14, 3}, true, "before the beacon is gone by itself");
  game.press(B);
  game.wait(80);
  game.strike(16, 3);
  game.walk({{15, 3}});
  game.ride(Left);
  expect(game.leave(Right, "temple-3.tmx"), true);
}

// The rails lead out of it over the pit. He runs after her by chance, so she comes more than once.
TEST(TheTrollStaysInHisDen) {
  Temple game("temple-7.tmx", 7);
  for (int pause = 0; pause < 800; pause += 100) {
    // Cleared before the level is loaded, so that no pass inherits a thrown lever or a moved cart
    // from the one before. The troll is fetched after the change, since each pass needs the one of
    // the newly loaded room.
    Game1::Perma_Objects = Game1::Perma_Enemies = Game1::Perma_MineCarts = {};
    Game1::ChangeLevel(7, "temple-7.tmx");
    game.wait(60);
    const Enemy& troll = *Game1::CurrentLevel->Enemies[0];
    game.wait(pause);
    game.walk({{18, 13}});
    game.strike(18, 12);
    game.walk({{18, 13}});
    game.ride(Left);
    game.strike(2, 13);
    game.walk({{4, 13}});
    int updatesOutside = 0;
    for (int visit = 0; visit < 2; ++visit) {
      game.hold(Right, 50);
      game.press(A);
      for (int i = 0; i < 600; ++i, game.wait(1)) {
        // Her health is refilled at every update, so that blows do not end the visit. What counts
        // is each update in which the troll stands in a column beyond 5.
        game.raze().Health = game.raze().MaxHealth;
        updatesOutside += Level::cellOf(troll.Position).X > 5;
      }
    }
    expect(updatesOutside, 0);
  }
}

TEST(PowderOpensTheOreYard) {
  Temple game;
  game.enter("temple-12.tmx", 14);
  const auto rocks = [] { return Hero::all("BombableGeneric").size(); };
  for (int row : {2, 3, 4}) {
    game.walk({{5, row}});
    game.hook(Right);
    expect(game.cell() == Point{5, row}, true, "the rocks on the island stop the hook");
  }
  game.walk({{3, 5}, {2, 4}});
  game.toss(Up, {5, 4}, Right);
  expect(rocks(), 2u, "the keg bursts them");
  game.walk({{5, 3}});
  game.hook(Right);
  game.walk({{8, 4}, {8, 2}});
  game.hook(Left);
  expect(game.cell() == Point{5, 2}, true, "over and back");

  game.walk({{5, 4}, {2, 4}});
  game.toss(Left, {5, 9}, Left);
  // The kegs are taken in turn: the one above 2, 4 went first, and only then can she stand on 2, 3
  // to lift the last.
  game.walk({{5, 4}, {2, 3}});
  game.toss(Left, {5, 10}, Left);
  expect(rocks(), 0u, "the store is open");
  game.walk({{5, 10}, {1, 10}});
  expect(game.opens(game.thing("Chest_Small")), true);

  game.walk({{5, 10}, {5, 8}});
  game.ride(Right);
  expect(game.cell() == Point{15, 8}, true, "the plate has brought the cart");
  game.walk({{15, 9}, {5, 9}});
  expect(game.cell() == Point{5, 9}, true, "and a bridge has grown");
}

// The calendar's order leads over the field. Behind it one plate is a warning, and the next ones mean it.
TEST(TheFirstArrowOfTheTempleMisses) {
  Temple game;
  game.enter("temple-3.tmx", 3);
  game.tread({7, 7}, "RRDRDRUR");
  const int health = game.raze().Health;
  game.walk({{15, 8}});
  expect(game.raze().Health, health, "the first");
  game.hold(Right, 60);
  expect(game.raze().Health < health, true, "who runs on meets the second");
}

// From rest to rest, each time through the pot that burns already.
TEST(FireGoesRoundTheDarkGallery) {
  Temple game;
  game.raze().Ability[1] = makeItem("E_Torch");
  game.enter("temple-4.tmx", 4);
  game.walk({{3, 17}});
  // C uses the torch here. The first pot has to burn before an arrow can carry fire onward.
  game.hold(Right, 6);
  game.hold(C, 40);
  game.wait(100);
  game.shoot(Right);
  game.walk({{5, 18}});
  game.tread({6, 18}, "RRDRRRRRR");
  game.walk({{15, 19}});
  game.shoot(Up);
  game.walk({{17, 19}, {19, 15}});
  game.tread({19, 14}, "UUUUUUU");
  game.walk({{19, 5}});
  game.shoot(Left);
  game.walk({{17, 3}, {14, 3}});
  game.tread({13, 3}, "LLULLLLL");
  game.walk({{5, 2}});
  expect(game.leave(Up, "temple-5.tmx"), true);
  game.enter("temple-4.tmx", 26);
  expect(game.open(9, 11), true, "on the island");
}

// The stars tell the order when a pot burns above them. A bomb opens the way to the pad.
TEST(TheStarChamberHasTwoWaysOut) {
  Temple game;
  game.raze().Ability[1] = makeItem("E_Bombs");
  game.enter("temple-5.tmx", 5);
  // Each letter is one cell: 5 to the left, 2 to the right and 6 up lead from 10, 15 to 7, 9.
  game.tread({10, 15}, "URULLURULLLUU");
  expect(game.cell() == Point{7, 9}, true, "over the signs");
  game.walk({{15, 9}, {15, 7}});
  game.hold(Up, 4);
  game.press(C);
  game.wait(10);
  // She goes away from the bomb and waits 260 updates until it has burst; only then is the way up
  // from 15, 7 open.
  game.walk({{15, 9}, {10, 9}});
  game.wait(260);
  game.walk({{15, 9}, {15, 4}, {16, 4}, {16, 3}});
  game.wait(300);
  expect(Game1::LevelName, "temple-4.tmx", "by the pad");
}

TEST(PostsAndSlabsLeadThroughTheTemple) {
  Temple game;
  game.enter("temple-8.tmx", 9);
  game.walk({{13, 19}, {10, 19}, {10, 16}, {7, 16}, {7, 14}});
  game.hook(Left);
  expect(game.cell() == Point{3, 14}, true, "over the gap");
  game.walk({{3, 18}});
  game.hook(Right);
  expect(game.cell() == Point{7, 18}, true, "and back");

  game.enter("temple-9.tmx", 11);
  game.walk({{17, 11}, {17, 8}});
  game.hook(Left);
  game.walk({{13, 9}, {11, 9}, {11, 8}});
  game.hook(Left);
  game.walk({{7, 9}, {5, 9}, {5, 7}});
  game.hook(Up);
  game.walk({{6, 4}, {6, 3}});
  game.hook(Right);
  expect(game.cell() == Point{9, 3}, true, "from post to post");
  game.hook(Left);
  game.walk({{6, 4}});
  game.hook(Down);
  game.walk({{5, 7}, {5, 9}, {7, 9}, {7, 8}});
  game.hook(Right);
  game.walk({{11, 9}, {13, 9}, {13, 8}});
  game.hook(Right);
  expect(game.cell() == Point{17, 8}, true, "and the same way back");

  game.enter("temple-11.tmx", 13);
  game.hang({3, 9}, 6, Right);
  expect(game.cell() == Point{8, 6}, true, "from the first pan");
  game.walk({{8, 9}, {12, 9}});
  game.hang({14, 9}, 2, Right);
  game.walk({{17, 3}, {18, 3}});
  expect(game.opens(game.thing("Chest_Small")), true, "by the chest itself");
  game.hook(Down);
  expect(game.cell() == Point{18, 5}, true, "and on");
  game.walk({{17, 5}, {17, 9}});
  game.hook(Left);
  game.walk({{14, 10}, {8, 10}, {8, 9}});
  game.hook(Left);
  expect(game.cell() == Point{5, 9}, true, "the way back");
}

// From each bank she hooks on while the flames rest.
TEST(TheHookIsFasterThanFire) {
  Temple game;
  const auto hookOn = [&](int column) {
    // Finds the trap in row 9 of that column; there must be one, since the result is dereferenced.
    // The first loop waits until the flame burns, from Frame 7 on, and the second until it ends.
    // Without the first she might start late in a rest and be caught.
    const auto head = [&]() -> LevelObject& {
      LevelObject* nearest = nullptr;
      eachThing("FireTrap", [&](LevelObject& trap) {
        if (Level::cellOf(trap.Position) == Point{column, 9}) nearest = &trap;
      });
      return *nearest;
    };
    while (head().Frame < 7) game.wait(1);
    while (head().Frame >= 7) game.wait(1);
    game.hook(Left);
  };
  game.enter("temple-13.tmx", 16);
  game.walk({{18, 4}, {18, 9}, {17, 9}});
  hookOn(16);
  expect(game.cell() == Point{12, 9}, true, "on the rest");
  game.walk({{12, 10}, {10, 10}});
  hookOn(9);
  game.walk({{5, 9}, {3, 9}, {3, 10}, {2, 10}});
  expect(game.opens(game.thing("Chest_Small")), true, "the scroll");
  expect(game.raze().Health, 20, "unhurt");
}

// Out through two gates and back in the same cart, with the key that opens the door without any fire.
TEST(TheExpressBringsTheKeyToTheDoorOfTheSun) {
  Temple game;
  game.story().MainQuestObjective = Globaler::canyons_headToGolem;
  game.rideExpress();
  game.hold(Up, 20);
  game.press(A);
  game.readUntil([&] { return game.raze().Keys_Gold == 1 && game.isFree(); });
  game.wait(20);  // she steps back from the chest
  game.walk({{14, 3}, {10, 3}, {10, 4}, {4, 4}});
  expect(game.cell() == Point{4, 4}, true, "a bridge has grown to the near bank");
  game.walk({{10, 4}});
  game.ride(Right);
  game.wait(100);
  game.walk({{10, 3}});
  expect(game.leave(Up, "temple-19.tmx"), true, "back again");

  game.walk({{18, 18}, {28, 18}});
  game.hold(Up, 60);
  game.wait(500);
  expect(game.story().MainQuestObjective, int(Globaler::canyons_fightGolem));
  game.walk({{28, 7}, {20, 7}, {20, 6}, {17, 6}});
  expect(game.leave(Up, "temple-genieBoss.tmx"), true, "round the signs");
}

// A later land's key would be spent on a lock that has nothing left to guard.
TEST(WhoOpensTheDoorOfTheSunByFireKeepsHerKeys) {
  Temple game;
  game.story().MainQuestObjective = Globaler::canyons_headToGolem;
  game.raze().Ability[1] = makeItem("E_Torch");
  game.enter("temple-19.tmx", 22);
  // Given by hand in place of the ride, to see that the door takes the key away even when fire
  // opens it.
  game.raze().Keys_Gold = 1;  // from the express
  const auto light = [&](Pad::Button way) {
    game.hold(way, 2);
    game.hold(C, 40);
    game.wait(40);
  };
  // One route cut into four, each piece beginning on the cell beside the last one's end: ULLU from
  // 18, 17 ends at 16, 15, and the next starts at 16, 14. Between the pieces she uses the torch
  // from where she stands.
  game.tread({18, 17}, "ULLU");
  light(Left);
  game.tread({16, 14}, "RRRR");
  light(Up);
  game.tread({21, 14}, "UULLLLL");
  light(Up);
  game.tread({15, 12}, "UURRUU");
  light(Up);
  expect(game.reaches(Globaler::canyons_fightGolem), true);
  expect(game.readUntil([&] { return game.isFree(); }), true);
  expect(game.raze().Keys_Gold, 0, "the key to that door opens no other");

  game.raze().Keys_Gold = 1;  // from a later land
  game.enter("temple-19.tmx", 22);
  game.walk({{18, 18}, {28, 18}, {28, 7}});
  expect(game.cell() == Point{28, 7}, true, "round the signs");
  game.rideExpress();
  expect(game.opens(game.thing("Chest_Small")), true);
  expect(game.raze().Keys_Gold, 1, "none is spent there, and none without a lock is found");
}

// She draws the bow on firm ground, and steps aside with it.
TEST(ACrumblingSlabLastsForOneShot) {
  Temple game;
  game.raze().Ability[1] = makeItem("E_Torch");
  game.enter("temple-18.tmx", 21);
  game.walk({{10, 16}, {10, 9}, {9, 9}});
  game.hold(Left, 6);
  game.hold(C, 40);
  game.wait(200);
  game.shoot(Left);
  game.walk({{10, 9}, {10, 7}, {3, 7}});
  game.wait(400);
  game.hold(Down, 2);
  const int health = game.raze().Health;
  // Pressed through Pad, so B stays down while she waits and steps aside; shoot would let go on
  // the ledge. She has turned down before drawing, and the 40 updates of drawing pass before she
  // sets foot on the slab.
  Pad::press(B);
  game.wait(40);
  game.hold(Right, 24);
  Pad::release(B);
  game.hold(Left, 50);
  game.wait(100);
  int lit = 0;
  // One pot lit by the torch and one by each of the two arrows make three.
  eachThing("FirePot", [&](const LevelObject& pot) { lit += pot.Frame > 0; });
  expect(lit, 3);
  expect(game.raze().Health, health, "she is back on the ledge in time");
}
