#include "Journey.h"
#include "Test.h"
#include "core/player/Player.h"
#include "core/things/Find.h"

TEST(ChestsDoNotRefill) {
  Journey journey;
  journey.build("b.tmx");
  for (const std::string kind : {"Chest", "Chest_Small"}) {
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
