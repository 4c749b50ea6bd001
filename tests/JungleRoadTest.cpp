#include <algorithm>
#include <initializer_list>

#include "Knight.h"
#include "Test.h"

TEST(TheOldKingHasToBeLitThreeTimes) {
  Knight road("orchid-tomb-4.tmx", {.door = 3, .objective = Globaler::intro_enterCatacombs});
  Player& raze = road.raze();
  raze.SwordLevel = raze.ShieldLevel = 1;
  raze.GiveItem(ItemList::Torch, false);
  road.wait(60);
  road.walkTo(608, 420);
  road.hold(Up, 30);
  road.press(A);
  road.wait(60);
  expect(road.readUntil(Knight::isFree), true, "he wakes");
  int falls = 0;
  for (; falls < 9 && road.foe("BossOrchidGhost"); ++falls) {
    road.lightPots();
    road.rush(road.foe("BossOrchidGhost")->Position, 45);
    expect(road.foe("BossOrchidGhost")->CanAttack(), true, "he lies on the floor");
    road.beat("BossOrchidGhost", 4);
    raze.Health = 40;
    road.wait(60);
  }
  expect(falls, 3);
  expect(road.readUntil([] { return Game1::LevelName == "jail.tmx"; }, 200), true, "he dubs her a knight");
  expect(raze.SwordLevel, 2);
  expect(raze.ShieldLevel, 2);
  expect(road.readUntil([] { return Game1::LevelName == "overworld-20x18.tmx"; }, 200), true,
         "Zavud's offer");
  expect(objective(), int(Globaler::jungles_talkToGruff));
}

// From Gruff's bridge to the turtle's farewell. What lies between the places is left out.
TEST(TheJunglesCanBePlayed) {
  Knight road("overworld-22x20.tmx", {.door = 0, .objective = Globaler::jungles_talkToGruff, .seed = 2});
  Player& raze = road.raze();
  Game1::Globals->First_FullHeart = false;  // the old king has given her one
  const auto isNow = [](int wanted) {
    return [wanted] { return Knight::isFree() && objective() == wanted; };
  };
  const auto goesOn = [&](int wanted, const char* about, int seconds = 150) {
    expect(road.readUntil(isNow(wanted), seconds), true, about);
    raze.Health = 40;
  };

  raze.Position = {560, 0, 980};
  road.hold(Right, 120);
  goesOn(Globaler::jungles_talkToWitch, "Gruff wants juice");
  road.enter("witchHut.tmx", 1);
  road.readUntil([&] { return raze.OnlyInteract; }, 100);
  for (int presses = 0; presses < 12 && objective() != Globaler::jungles_giveGruffJuice; ++presses) {
    road.press(A);
    road.wait(30);
  }
  goesOn(Globaler::jungles_giveGruffJuice, "the first lesson");
  road.enter("overworld-22x20.tmx", 0, {900, 0, 980});
  road.hold(Right, 60);
  road.press(A);
  goesOn(Globaler::jungles_headToTown, "he drinks");

  road.enter("jungles-24x21.tmx", 0, {660, 0, 760});
  road.hold(Right, 60);
  goesOn(Globaler::jungles_getBombs, "two pirates talk too much");
  road.wait(90);
  for (const char* pirate : {"PirateSlash", "PirateRapier"}) expect(road.beat(pirate, 60), true, pirate);
  raze.Health = 40;
  road.enter("jungles-firstPrimate.tmx", 2);
  expect(road.readUntil(Knight::isFree), true);
  expect(road.beat("BossFirstMate", 120), true, "the first mate");
  road.openChest(10);
  goesOn(Globaler::jungles_talkToRevaze, "his bombs");

  road.enter("jungles-23x21.tmx", 0, {560, 0, 980});
  road.walkTo(560, 1060);
  road.wait(10);
  road.readUntil(Knight::isFree);
  road.walkTo(588, 1090);
  road.hold(Down, 20);
  Pad::press(A);
  road.wait(10);
  road.hold(Up, 120);
  Pad::release(A);
  expect(road.readUntil([] { return owns(ItemList::FishingRod) && Knight::isFree(); }), true, "Stew's rod");
  road.raze().Position = {840, 0, 700};
  road.hold(Up, 30);
  expect(Knight::isFree(), true, "he has gone, and calls no more");

  road.enter("jungles-24x20.tmx", 0, {1280, 0, 2420});
  road.hold(Up, 60);
  goesOn(Globaler::jungles_fishCrabsRevaze, "a giant turtle");
  int crabs = 0;
  eachThing("FishingSpot", [&](LevelObject& spot) { ++crabs, spot.call("Die"); });
  expect(crabs, 5, "as many as she counts");
  goesOn(Globaler::jungles_crabsCaughtRevaze, "no crabs are left");
  road.hold(Up, 30);
  road.press(A);
  goesOn(Globaler::jungles_revazeEnter, "she opens her shell");

  Game1::WaterLevelUp = false;
  road.enter("revaze-pirateBoss.tmx", 8);
  road.hold(Up, 300);
  expect(road.readUntil([&] { return road.foe("BossPirateCaptain") && Knight::isFree(); }), true);
  expect(road.beat("BossPirateCaptain", 200), true, "One-Hook Willy");
  road.openChest(11);
  goesOn(Globaler::jungles_pirateDefeated, "his floaties");
  expect(raze.HasFlippers, true);

  raze.GiveItem(ItemList::BlueGem, false);
  raze.GiveItem(ItemList::GreenGem, false);
  road.enter("revaze-9.tmx", 0, {840, 0, 500});
  road.hold(Up, 80);
  road.press(A);
  road.wait(60);
  road.readUntil([&] { return Game1::Globals->placedDoorLight && Knight::isFree(); });
  expect(road.leave(Up, "revaze-octopus.tmx"), true, "through the skull");

  expect(road.readUntil([&] { return road.foe("BossOctopus") && Knight::isFree(); }), true, "it rises");
  for (int dives = 0; dives < 15 && !road.beat("BossOctopus", 60); ++dives) {
    for (LevelObject* lever : Game1::CurrentLevel->LevelObjects) {
      if (lever->Name != "SwitchPipe") continue;
      road.rush(lever->Position + Vector3{0, 0, 50}, 600);
      road.hold(Up, 4);
      road.press(A);
      road.wait(20);
    }
    raze.Health = 40;
    road.wait(120);
  }
  expect(road.foe("BossOctopus"), static_cast<Enemy*>(nullptr), "the octopus");
  road.openChest(21);
  goesOn(Globaler::canyons_talkToBowGuy, "farewell");
  expect(Game1::LevelName, "jungles-24x20.tmx");
}
