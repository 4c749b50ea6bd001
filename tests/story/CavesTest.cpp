#include "Hero.h"
#include "Test.h"
#include "state/Globaler.h"

// What the caves hold, won with real buttons.

TEST(TheDrownedKingOpensHisHandForAJar) {
  Champion hero("overworld-22x16-cave.tmx", Globaler::jungles_revazeComplete);
  hero.raze().HasFlippers = true;
  hero.wait(30);
  const auto isOpen = [&](int column, int row) {
    for (const LevelObject* pillar : Hero::all("RaisingWall"))
      if (Level::cellOf(pillar->Position) == Point{column, row}) return pillar->Size.Y == 0;
    return true;
  };
  const auto go = [&](float column, float row) { return hero.walkTo(column * 64, row * 64, 24); };

  expect(go(4.5f, 7.9f), true, "below the first crystal");
  hero.hold(Up, 6);
  hero.press(A);
  hero.wait(60);
  expect(isOpen(7, 8) && !isOpen(16, 8) && !isOpen(19, 8), true, "in, but not on");

  const LevelObject& chest = Hero::find("Chest_Small");
  const auto reachesPalm = [&] { return hero.walkTo(chest.Position.X, chest.Position.Z + 60, 30); };
  expect(reachesPalm(), false, "two fingers are in the way");
  const Vector3 jar = Hero::find("PickUpableGeneric").Position;
  expect(hero.walkTo(jar.X - 70, jar.Z, 24), true, "beside the jars");
  hero.hold(Right, 6);
  hero.press(A);
  hero.wait(60);
  const float hand = 10 * 64;
  for (int i = 0; i < 60 && hero.raze().Position.X > hand + 20; ++i) hero.hold(Left, 1);
  Hero::lean(Up, true);
  hero.wait(4);
  hero.press(A);
  Hero::lean(Up, false);
  hero.wait(90);
  expect(!isOpen(7, 8) && isOpen(16, 8) && isOpen(19, 8), true, "his other hand, and the way on");

  expect(reachesPalm(), true);
  hero.hold(Up, 10);
  hero.press(A);
  hero.wait(200);
  expect(chest.Frame != 0, true);
  expect(hero.readUntil([&] { return hero.isFree(); }), true);
  expect(go(22.5f, 10.5f), true, "under the island");
}
