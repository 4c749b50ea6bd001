/*
 * Checks that chests keep their state between visits and do not come down on her. Levels are left
 * and entered again, since that is when a chest could be filled or lost, and the chest's frame or
 * the coins lying about tell whether it was still full.
 */
#include "Journey.h"
#include "Room.h"
#include "Solver.h"
#include "Test.h"
#include "core/player/Player.h"
#include "core/things/Find.h"

TEST(ChestsDoNotRefill) {
  Journey journey;
  journey.build("b.tmx");
  for (const std::string kind : {"Chest", "Chest_Small"}) {
    // Level units are a quarter of the room's, so the chest stands at 640, 320 and she faces it
    // from below.
    journey.build(kind + ".tmx", thing(kind.c_str(), 160, 80));
    for (const bool isFull : {true, false}) {
      journey.go("b.tmx");
      journey.go(kind + ".tmx");
      Game1::player->Position = {640, 0, 400};
      journey.wait(40);
      journey.hold(Up, 30);
      journey.press(A);
      journey.wait(30);
      int coins = 0;
      eachThing("Coin_PU", [&](LevelObject&) { ++coins; });
      expect(coins > 0, isFull, kind);
    }
  }
}

// Somebody may call her away, or knock her down, before she has opened it.
TEST(AChestThatSheHasDugUpWaitsForHer) {
  Solver game("overworld-20x22.tmx", Globaler::canyons_headToTown);
  Player& raze = game.raze();
  raze.Ability[0] = makeItem("E_Shovel");
  game.story().sleepyManState = game.story().darklandsGhostTreasureState = 1;
  game.story().Lighthouse_State = 3;
  for (const std::string_view level : {"overworld-20x22.tmx", "overworld-17x16.tmx", "overworld-21x19.tmx",
                                       "overworld-21x20.tmx", "overworld-24x17.tmx"}) {
    game.enter(level, 1);
    // Copied before she digs, because the BuriedTreasure is gone afterwards and the chest is
    // looked for around this point.
    const Vector3 mark = game.thing("BuriedTreasure").Position;
    raze.Position = mark + Vector3{32, 0, -30};
    game.hold(Down, 1);
    game.press(B);
    game.wait(170);
    for (const bool isFull : {true, false}) {
      game.enter("overworld-20x21.tmx", 1);
      game.enter(level, 1);
      expect(Hero::all("BuriedTreasure").empty(), true, level);
      std::vector<LevelObject*> chests = Hero::all("Chest_Small");
      // The level may hold other small chests, so only those within 100 units of the mark count.
      std::erase_if(chests, [&](auto* chest) { return (chest->Position - mark).Length() > 100; });
      expect(chests.size(), 1u, level);
      expect(chests[0]->Frame == 0, isFull, level);
      raze.Position = chests[0]->Position + Vector3{0, 0, 62};
      // Opened on the first return only; the second return then has to find it open.
      if (isFull) expect(game.opens(*chests[0]), true, level);
    }
  }
}

TEST(NoChestFallsOnHerWhileSheShowsHerFind) {
  Room room;
  Player& raze = room.raze();
  const Vector3 place = raze.Position;
  LevelObject& chest = room.level().place("Chest", place + Vector3{0, 700, 0});
  raze.GiveItem(ItemList::Gold_Key, true);
  int updates = 0;
  for (; raze.CurrentAnimation == Animations::GetItem && updates < 1000; ++updates) room.play(1);
  // Makes sure that the loop has really watched her, and did not end at once for want of the
  // animation.
  expect(updates > 60, true, "she holds it up");
  expect(raze.Position, place, "in peace");
  room.play(120);
  expect(chest.Position.Y, 0.f, "it comes down after that");
  // The chest hung straight above her, so the two would overlap if neither had made way.
  expect(chest.GetRectangle().Intersects(raze.GetRectangle()), false, "beside her");
}
