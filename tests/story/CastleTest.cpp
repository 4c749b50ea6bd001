/*
 * Plays rooms of the castle with simulated buttons and checks what they leave behind: open gates,
 * lit receivers, lost hearts, the cell she stands in. A test first gives her what she needs,
 * enters a level by a numbered door, walks by cells or coordinates and then acts. What lies in
 * Ability[0] is used with B, what lies in Ability[1] with C. Several tests leave a level and come
 * back, because gates, beams or beaten enemies must outlast the visit.
 */
#include "Solver.h"
#include "Test.h"
#include "core/things/Gates.h"
#include "core/world/Camera.h"
#include "core/world/CameraController.h"
#include "tale/Puzzles.h"

// The side ways of the king's castle can be taken as they are drawn.

namespace {

// Fixes the step of the story for the tests below. The level named here is only where the game
// begins; each test that uses it enters its own level and door before it acts.
struct Castle : Solver {
  Castle() : Solver("castle-2.tmx", Globaler::lab_headToTop) {}
};

}  // namespace

TEST(NothingUnseenStopsHerOnTheWayToTheCastle) {
  Solver game("overworld-16x16.tmx", Globaler::lab_findCastleEntrance);
  // Up lowers Z, so from 1700 she has to get more than 200 units north. Anything solid on the way
  // would keep her above 1500.
  game.raze().Position = {1256, 0, 1700};
  game.wait(30);
  game.hold(Up, 100);
  expect(game.raze().Position.Z < 1500, true, "a brick lies there when all is over");
}

TEST(TheGuardsOwnPowderThrowsTheirLever) {
  Castle game;
  game.isCareful = true;
  game.raze().Ability[1] = makeItem("E_Bow");
  game.enter("castle-2.tmx", 2);
  game.walk({{14, 15}, {7, 15}, {7, 7}, {6, 6}});
  // Velocity.Y holds the state of both things here: a gate has 1 while shut and 0 once open, and
  // the lever has 1 once it is thrown.
  expect(game.thing("DoorGate").Velocity.Y, 1.f, "shut");
  game.hold(Right, 4);
  game.hold(C, 40);
  game.wait(120);
  expect(game.thing("SwitchBasic").Velocity.Y, 1.f, "the last keg has reached it");
  expect(game.thing("DoorGate").Velocity.Y, 0.f, "open");
}

TEST(SheLandsThoughTheCameraLeavesHer) {
  Castle game;
  game.enter("castle-2.tmx", 2);
  game.raze().Ability[0] = makeItem("E_Bombs");
  // From 40 to the left of the lever and 50 below it, one bomb reaches her and the lever alike.
  game.raze().Position = game.thing("SwitchBasic").Position + Vector3{-40, 0, 50};
  game.hold(Up, 4);
  game.hold(B, 12);
  // The camera starts to run when the lever is thrown, so this finds the moment of the blast
  // without knowing the length of the fuse. If nothing happens within 200 updates, the checks
  // below fail.
  for (int i = 0; i < 200 && !Game1::CamController->Running; ++i) game.wait(1);
  game.wait(5);
  expect(game.raze().Position.Y > 0, true, "the blast throws her and the lever");
  game.wait(40);
  // The camera has to be still away when she is found on the floor. Otherwise she might have
  // landed only after its return, and the test would prove nothing.
  expect(Game1::CamController->Running, true);
  expect(game.raze().Position.Y, 0.f);
}

// Between the ballista and the turret there is half a cell to stand on.
TEST(AStepOffTheParapetCostsHerOneHeart) {
  Castle game;
  game.enter("castle-12.tmx", 14);
  Player& raze = game.raze();
  raze.Position = {1184, 0, 684};
  game.hold(Right, 90);
  // Read only at the edge, so that the difference counts nothing but the fall. The long wait after
  // it would also show a second heart lost.
  const int before = raze.Health;
  game.hold(Down, 20);
  game.wait(400);
  expect(before - raze.Health, 1);
}

TEST(ALeverShowsItsGateOnlyAsItOpens) {
  Castle game;
  game.enter("castle-2.tmx", 2);
  game.raze().Position = game.thing("SwitchBasic").Position + Vector3{0, 0, 56};
  // The value is the state of the gate before the press. The first press opens it and sends the
  // camera there; the second finds it open, so the camera must stay with her.
  for (const bool isShut : {true, false}) {
    game.hold(Up, 2);
    game.press(A);
    game.wait(5);
    expect(Game1::CamController->Running, isShut);
    game.wait(200);
    expect(isOpen(game.thing("DoorGate")), true);
  }
}

TEST(SheCanPutDownAndThrowTheirPowderOnTheStairs) {
  Castle game;
  game.isCareful = true;
  game.enter("castle-2.tmx", 3);
  const auto kegs = [] { return Hero::all("PickUpableGeneric").size(); };
  const size_t before = kegs();
  game.walkTo(905, 430, 4);
  game.hold(Up, 40);
  const auto lift = [&] {
    game.press(A);
    game.wait(40);
    expect(game.raze().PickedUpObject, true, "in her hands");
  };
  lift();
  game.press(A);
  game.wait(40);
  expect(game.raze().PickedUpObject, false, "put down");
  lift();
  // A puts the keg down when no direction is held, as above, and throws it when one is. So Right
  // has to be down before A is pressed and may be let go only afterwards.
  game.lean(Right, true);
  game.wait(3);
  game.press(A);
  game.lean(Right, false);
  game.wait(6);
  expect(kegs(), before, "it flies");
  expect(game.raze().Health, 20);
}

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

  // She comes back by door 3 instead of 20, so she starts at the other end and has to cross
  // towards {3, 9}. The hook must work again after she has been away.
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
  game.walkTo(384, 490);
  game.hold(Up, 1);
  game.hold(C, 400);
  expect(game.thing("SwitchLaser").Frame, 1);
}

// She has slowed the time, not herself, and is out before they move.
TEST(TheGalleryOpensToWhoTakesItsKeyAndRuns) {
  Castle game;
  // Both are set before she enters, so that the room is met with its chest already down.
  game.story().Castle7Chest = 1;  // it has fallen
  game.story().First_Key = false;
  game.enter("castle-7.tmx", 7);
  const auto shutGates = [] {
    return std::ranges::count_if(Hero::all("DoorGate"), [](auto* gate) { return !isOpen(*gate); });
  };
  game.raze().Ability[0] = makeItem(ItemList::Jar_Speedster);
  game.raze().Ability[1] = makeItem(ItemList::Jar_SlowTime);
  game.walkTo(544, 540);
  game.press(B);
  game.wait(100);
  game.press(C);
  game.wait(160);
  game.hold(Up, 60);
  game.press(A);
  // Lean only keeps the button down; time passes in the waits. She runs until another level is
  // loaded, and the limit of 400 ends the loop if a gate has caught her.
  game.lean(Left, true);
  for (int i = 0; i < 400 && Game1::LevelName == "castle-7.tmx"; ++i) game.wait(1);
  game.lean(Left, false);
  game.wait(60);
  expect(game.raze().Keys_Gold, 1);
  game.enter("castle-7.tmx", 7);
  expect(shutGates(), 0);
}

TEST(TheFloorThatHidesLeadsToAChestPastASkullThatHerShieldBursts) {
  Castle game;
  game.isCareful = true;
  game.raze().ShieldLevel = 3;
  game.raze().Ability[1] = makeItem("E_Shield");
  game.enter("castle-10.tmx", 10);
  // Each letter is one cell. From {13, 18} three up lead to row 15, one left to column 12 and five
  // more up to {12, 10}, where she turns to the left with her shield.
  game.tread({13, 18}, "UUULUUUUU");
  game.hold(Left, 1);
  game.hold(C, 200);
  game.step(15, 10);
  game.hold(Right, 1);
  game.hold(C, 200);
  for (const LevelObject* each : Game1::CurrentLevel->LevelObjects)
    expect(each->is("WasteSkull"), false, "a skull is left");
  game.tread({13, 9}, "UUUURRDRRUR");
  game.step(19, 4);
  expect(game.opens(game.thing("Chest")), true, "the chest is open");
  expect(game.raze().Health, 20, "she was neither hit nor fell");
}

TEST(ABendOfSlabsAndTwoPostsLeadToTheChestUnderTheBelfryAndBack) {
  Castle game;
  game.raze().Ability[1] = makeItem("E_GrappleHook");
  const auto hook = [&](Pad::Button way) {
    game.hold(way, 2);
    game.press(C);
    game.wait(150);
  };
  game.enter("castle-6.tmx", 12);
  game.tread({15, 16}, "UUUUUUU");
  game.step(7, 9);
  game.step(7, 8);
  // This ends at {4, 9}, from where the hook pulls her down to {4, 14}. The way back goes from {8,
  // 14} up to {8, 9}.
  game.tread({6, 8}, "LLD");
  hook(Down);
  expect(game.cell() == Point{4, 14}, true, "on the chest's tower");
  game.walk({{5, 14}, {5, 16}, {7, 16}});
  expect(game.opens(game.thing("Chest_Small")), true, "the chest is open");
  game.walk({{5, 16}, {5, 14}, {8, 14}});
  hook(Up);
  expect(game.cell() == Point{8, 9}, true, "back under the bell");
  expect(game.raze().Health >= 20, true, "she never fell");
}

TEST(ALookThatSheThrowsBackOpensTheGuardsSupper) {
  Champion game("castle-11.tmx", Globaler::lab_headToTop, 11);
  game.raze().ShieldLevel = 3;
  game.raze().Ability[1] = makeItem("E_Shield");
  game.raze().MaxHealth = 60;  // this is about the light
  // Gives the number that a lit receiver shares with its gates, or 0 while all are dark. The loop
  // below takes 0 for "go on", so a receiver needs a number other than 0.
  const auto litGroup = [] {
    for (const LevelObject* each : Hero::all("SwitchLaser"))
      if (each->Frame == 1) return each->IDNumber;
    return 0;
  };
  constexpr std::pair<int, Pad::Button> Ways[] = {
      {facing::Left, Left}, {facing::Right, Right}, {facing::Up, Up}};
  // The eye moves, so no single place would do. Three ways and two receivers have no common
  // divisor, so six tries in a row go through all six pairs: 0 is Left with the first, 1 Right
  // with the second, 3 Left with the second.
  for (int tries = 0; tries < 200 && !litGroup(); ++tries) {
    game.raze().Health = game.raze().MaxHealth;
    const Enemy* eye = tale::foe("LabCyclops");
    if (!eye) {  // it didn't survive its own look, but another takes its place
      game.go("castle-11.tmx", Globaler::lab_headToTop, 11);
      continue;
    }
    const auto [way, button] = Ways[tries % 3];
    const LevelObject& receiver = *Hero::all("SwitchLaser")[tries % 2];
    const Vector2 place = tale::mirrorPlace(eye->PositionV2(), receiver.PositionV2(), way, 150);
    // Places outside these bounds are not tried, an X of 1200 for example. The short wait lets the
    // eye move on before the next pair is worked out.
    if (place.X < 150 || place.X > 1190 || place.Y < 220 || place.Y > 880) {
      game.wait(20);
      continue;
    }
    game.walkTo(place.X, place.Y);
    game.hold(button, 2);
    game.hold(C, 200);
  }
  const int group = litGroup();
  expect(group > 0, true, "a receiver drinks it");
  game.wait(120);
  int open = 0;
  for (const LevelObject* gate : Hero::all("DoorGate")) open += gate->IDNumber == group && isOpen(*gate);
  expect(open, 3, "the bars of its corner");
  game.go("castle-10.tmx", Globaler::lab_headToTop, 11);
  game.go("castle-11.tmx", Globaler::lab_headToTop, 11);
  expect(litGroup(), group, "another time");
}

TEST(NobodyWalksThroughTheGuardRoomOnItsCarpetAlone) {
  Castle game;
  for (const auto& [door, inwards] : {std::pair{11, Left}, {13, Right}}) {
    game.enter("castle-11.tmx", door);
    game.hold(inwards, 118);
    game.hold(Up, 200);
    expect(Game1::LevelName, "castle-11.tmx");
    expect(Game1::CurrentLevel->Enemies.size(), 2, "eyes rise");
  }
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

TEST(FireGoesFromBeaconToBeaconByHerArrowsAndTheLandsAnswer) {
  Castle game;
  game.raze().Ability[1] = makeItem("E_Bow");
  const auto shoot = [&](Point from, Pad::Button way) {
    game.step(from.X, from.Y);
    game.hold(way, 2);
    game.hold(C, 40);
    game.wait(90);
  };
  game.enter("castle-16.tmx", 19);
  shoot({11, 12}, Left);
  shoot({6, 12}, Right);
  game.walk({{6, 11}, {8, 11}});
  shoot({8, 11}, Down);
  // Three arrows are not enough. Without this check a gate that opens too early would go
  // unnoticed, since the fourth shot follows at once.
  expect(isOpen(game.thing("DoorGate")), false, "one is still dark");
  shoot({16, 11}, Down);
  game.wait(200);
  expect(std::ranges::all_of(Hero::all("FirePot"), [](auto* pot) { return pot->Frame > 0; }), true,
         "all burn");
  game.step(5, 8);
  expect(game.opens(game.thing("Chest_Small")), true, "the chest is free");
}

TEST(GuestsWhomSheHasBeatenDoNotComeBackToSupper) {
  Champion game("castle-1.tmx", Globaler::lab_fightZavud, 1);
  const auto guests = [] { return Game1::CurrentLevel->Enemies.size(); };
  const auto all = guests();
  game.walkTo(832, 840);
  expect(game.fight([&] { return guests() < all; }) > 0, true, "one is beaten");
  // Counted anew and not taken as one less than before, because more than one guest may fall
  // before the fight ends.
  const auto left = guests();
  game.go("castle-2.tmx", Globaler::lab_fightZavud, 2);
  game.go("castle-1.tmx", Globaler::lab_fightZavud, 1);
  expect(guests(), left);
}

TEST(TheBeamsOfTheConduitsShineOnWhenSheReturns) {
  Castle game;
  game.enter("castle-4.tmx", 4);
  constexpr struct {
    Point pillar;
    Pad::Button way;
    int beams;
  } strokes[] = {
      {{7, 4}, Right, 2}, {{7, 4}, Down, 2}, {{11, 4}, Right, 1}, {{15, 4}, Down, 2}, {{7, 9}, Right, 1}};
  const auto shining = [&] {
    // Both counts are taken from the same spot, so that the camera shows the same part of the room
    // and she stands in none of the beams.
    game.walkTo(700, 700);
    Picture seen = game.picture();
    const Vector2 corner = Game1::Camera->Center() - Vector2{640, 360};
    int count = 0;
    for (const auto& [pillar, way, beams] : strokes) {
      // Looks 96 units, or one and a half cells, from the middle of the pillar along the beam. For
      // {7, 4} to the right that is X 480 + 96 = 576, less the corner of the picture. Note that
      // middleOf takes the row first.
      const Vector2 path = lying(Level::middleOf(pillar.Y, pillar.X)) - corner +
                           (way == Right ? Vector2{96, 0} : Vector2{0, 96});
      bool isLit = false;  // two beams leave the middle dark
      for (int aside = -24; aside <= 24; aside += 2) {
        const int x = toInt(path.X) + (way == Right ? 0 : aside),
                  y = toInt(path.Y) + (way == Right ? aside : 0);
        isLit |= seen.at(x, y)[1] > 180;
      }
      count += isLit;
    }
    return count;
  };
  expect(shining(), 0);
  for (const auto& [pillar, way, beams] : strokes) {
    const Vector3 at = Level::middleOf(pillar.Y, pillar.X);
    // She stands on the side opposite to the beam, so that holding its way turns her towards the
    // pillar. Each press adds one beam: eight presses in all, but five lit paths, which is what
    // shining counts.
    game.walkTo(at.X - (way == Right ? 66 : 0), at.Z - (way == Down ? 50 : 0));
    for (int i = 0; i < beams; ++i) {
      game.hold(way, 2);
      game.press(A);
      game.wait(50);
    }
  }
  expect(game.thing("DoorGate").Velocity.Y, 0.f, "open");
  expect(shining(), 5);
  game.enter("castle-8.tmx", 6);
  game.enter("castle-4.tmx", 6);
  expect(shining(), 5, "another time");
}
