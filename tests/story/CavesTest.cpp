/*
 * Solves the puzzles of the caves by walking, pushing, throwing and singing, and takes the chest
 * as the proof. Caver adds the moves that these rooms need to Champion. Most tests ask
 * reachesChest twice, before the puzzle is solved and after it, so a chest that lies open from the
 * start fails as well. Where slabs drift, a crossing may miss, and the tests begin it again from
 * firm ground up to twenty times.
 */
#include <algorithm>
#include <set>

#include "Hero.h"
#include "Test.h"
#include "state/Globaler.h"

// What the caves hold, won with real buttons.

namespace {

struct Caver : Champion {
  explicit Caver(std::string_view cave, int door = 1)
      : Champion(cave, Globaler::jungles_revazeComplete, door) {
    raze().HasFlippers = true;
    wait(30);
  }

  // By columns and rows.
  bool go(float column, float row) { return walkTo(column * 64, row * 64, 24); }

  // Aims 60 below the chest, where she can stand to open it. The result matters both ways: tests
  // expect false while something still bars her.
  bool reachesChest() {
    const Vector3 chest = find("Chest_Small").Position;
    return walkTo(chest.X, chest.Z + 60, 30);
  }
  bool opensChest() { return opens(find("Chest_Small")); }

  // Waits until a slab drifts by there, and steps on it.
  void board(Pad::Button way, Vector2 there) {
    // The offset leads from her to where the middle of a slab must be, and is added anew each time
    // because she may be drifting herself. A slab's middle lies 64 from its corner. She is taken
    // to walk 4 units an update, so 128 means holding the button for 32. If no slab comes, she
    // stays where she is.
    for (int i = 0; i < 1200; ++i, wait(1)) {
      const Vector2 place = raze().PositionV2() + there;
      for (const LevelObject* slab : all("MovingPlatform"))
        if (slab->Scale == 4 && Vector2::Distance(slab->PositionV2() + Vector2{64, 64}, place) < 36)
          return hold(way, int(there.Length() / 4));
    }
  }

  void shove(Point from, Pad::Button way, Point to) {
    const auto cellOf = [](const LevelObject& stone) {
      // The nudge of 4 keeps a stone that rests a hair before the edge of its cell from being
      // counted to the cell before.
      return Level::cellOf(stone.Position + Vector3{4, 0, 4});
    };
    for (LevelObject* stone : all("PushBlock")) {
      if (!(cellOf(*stone) == from)) continue;
      // Gives her place from the stone's corner, on the side away from the goal. Pushed from
      // column 7 to 15 it is 32 - 60 = -28, to the left of the stone; pushed from row 9 to 6 it is
      // 92, below it. Across the push it is 32, the middle.
      const auto behind = [](int here, int there) {
        return 32 - 60 * float((there > here) - (there < here));
      };
      walkTo(stone->Position.X + behind(from.X, to.X), stone->Position.Z + behind(from.Y, to.Y), 16);
      // Reaching the cell is not enough: the stone must also lie still, or the next push would
      // start from a wrong place. The goal has to lie in a straight line from the start.
      for (int i = 0; i < 900 && !(cellOf(*stone) == to && stone->Velocity == Vector3{}); ++i) {
        lean(way, true);
        wait(1);
      }
      lean(way, false);
      wait(20);
      return expect(cellOf(*stone) == to, true);
    }
    // Reached only when no stone lay in the first cell, and meant to fail then.
    expect(false, true, "a stone is there");
  }
};

}  // namespace

TEST(TheDrownedKingOpensHisHandForAJar) {
  Caver caver("overworld-22x16-cave.tmx");
  // A pillar is sunk when its height is 0. A cell without a pillar counts as open too.
  const auto isOpen = [&](Point cell) {
    for (const LevelObject* pillar : Hero::all("RaisingWall"))
      if (Level::cellOf(pillar->Position) == cell) return pillar->Size.Y == 0;
    return true;
  };
  constexpr Point In{7, 8}, Palm{16, 8}, On{19, 8};

  expect(caver.go(4.5f, 7.9f), true, "below the first crystal");
  caver.hold(Up, 6);
  caver.press(A);
  caver.wait(60);
  expect(isOpen(In) && !isOpen(Palm) && !isOpen(On), true);
  expect(caver.reachesChest(), false, "two fingers are in the way");

  const Vector3 jar = Hero::find("PickUpableGeneric").Position;
  expect(caver.walkTo(jar.X - 70, jar.Z, 24), true);
  caver.hold(Right, 6);
  caver.press(A);
  caver.wait(60);
  const float belowHisHand = 10.3f * 64;
  // Single steps bring her just past 10.3 * 64 = 659 with the jar in her hands. From there it has
  // to fly straight up, so Up is held while A is pressed.
  for (int i = 0; i < 60 && caver.raze().Position.X > belowHisHand; ++i) caver.hold(Left, 1);
  Hero::lean(Up, true);
  caver.wait(4);
  caver.press(A);
  Hero::lean(Up, false);
  caver.wait(90);
  expect(!isOpen(In) && isOpen(Palm) && isOpen(On), true);
  expect(caver.reachesChest() && caver.opensChest(), true);
  expect(caver.go(22.5f, 10.5f), true, "under the island");
}

TEST(TheDrownedKingsHandIsShutToWhoeverComesFromTheIsland) {
  Caver caver("overworld-22x16-cave.tmx", 2);
  expect(caver.reachesChest(), false);
}

TEST(TheOrganPlaysWhatIsWritten) {
  Caver caver("overworld-19x16-noteCave.tmx");
  // The three stones end in {15, 8}, {12, 6} and {9, 10}. The last one is left halfway at first,
  // to show that two right notes open nothing.
  caver.shove({7, 8}, Right, {15, 8});
  caver.shove({7, 9}, Right, {12, 9});
  caver.shove({12, 9}, Up, {12, 6});
  caver.shove({7, 7}, Right, {9, 7});
  expect(caver.reachesChest(), false, "one note is missing");
  caver.shove({9, 7}, Down, {9, 10});
  caver.wait(120);
  expect(caver.reachesChest() && caver.opensChest(), true);
}

TEST(NoStoneShutsHerInWithTheOrgan) {
  Caver caver("overworld-19x16-noteCave.tmx");
  // Builds the worst wall that she could: stones in {9, 11} and {11, 11}, and a third in {10, 9}
  // that she then pushes down between them. She must still get to the doorway.
  caver.shove({7, 8}, Right, {9, 8});
  caver.shove({9, 8}, Down, {9, 11});
  caver.shove({7, 7}, Right, {11, 7});
  caver.shove({11, 7}, Down, {11, 11});
  caver.shove({7, 9}, Right, {10, 9});
  expect(caver.go(10.5f, 8.6f), true, "above the one between them");
  caver.hold(Down, 300);
  expect(caver.go(10.5f, 11.5f), true, "before the doorway");
  expect(caver.leave(Down, "overworld-19x16.tmx"), true);
}

TEST(TheBardsSongOpensWhateverHearsIt) {
  Caver caver("overworld-19x22-bardCave.tmx");
  caver.story().Learned_Songs = {Globaler::OpenSesame};
  caver.raze().Ability[0] = makeItem("E_Guitar");
  caver.wait(60);
  caver.sing({Down, Left, Right, Down});
  // The first song must leave both doors standing, and the same song from nearer must remove them.
  expect(int(Hero::all("SongDoor").size()), 2, "the dens are too far away");
  expect(caver.reachesChest() && caver.opensChest(), true);
  expect(caver.go(10.5f, 11.4f), true, "before the chest");
  caver.sing({Down, Left, Right, Down});
  expect(int(Hero::all("SongDoor").size()), 0);
  caver.go(16.5f, 8.f);
  caver.fight([] { return !nearestEnemy(Game1::player->Position, -1, 500); }, 60);
  expect(caver.go(16.5f, 4.f), true, "where the snakes lie");
}

TEST(TheFaceHasToChewBeforeSheGetsBy) {
  Caver caver("overworld-17x21-cave.tmx", 2);
  const auto isAcross = [&] { return caver.raze().Position.Z < 4 * 64; };
  for (int tries = 0; tries < 20 && !isAcross(); ++tries) {
    caver.go(12.4f, 10.4f);
    // The first slab is boarded from the bank, the others from slab to slab, whose middles are 128
    // apart. If she misses one, she is not across and the loop begins again.
    for (const float near : {90.f, 128.f, 128.f}) caver.board(Up, {0, -near});
    caver.hold(Up, 30);
    caver.wait(60);
  }
  expect(isAcross() && caver.reachesChest() && caver.opensChest(), true);
}

TEST(RugsFlyToTheEyeOfTheStorm) {
  Caver caver("overworld-15x22-cave.tmx");
  // A reference, so it follows her through all the loops below.
  const Vector3& feet = caver.raze().Position;
  const auto isInTheEye = [&] {
    return Rectangle{9 * 64, 6 * 64, 3 * 64, 2 * 64}.Contains(int(feet.X), int(feet.Z));
  };
  for (int tries = 0; tries < 20 && !isInTheEye(); ++tries) {
    caver.go(10.5f, 12.4f);
    for (const float near : {100.f, 128.f}) caver.board(Up, {0, -near});
    caver.hold(Up, 32);
    expect(isInTheEye(), false, "stones keep her off");
    // The slab carries her round until she is right of column 12 and high enough; only from there
    // does Left lead into the eye.
    for (int i = 0; i < 600 && !(feet.X > 12 * 64 && feet.Z < 7.2f * 64); ++i) caver.wait(1);
    caver.hold(Left, 24);
    caver.wait(60);
  }
  expect(isInTheEye() && caver.reachesChest() && caver.opensChest(), true);

  const auto isBack = [&] { return feet.Z > 12 * 64; };
  for (int tries = 0; tries < 20 && !isBack(); ++tries) {
    caver.go(11.5f, 6.8f);
    caver.board(Right, {90, 0});
    for (int i = 0; i < 900 && feet.Z < 8.6f * 64; ++i) caver.wait(1);
    caver.board(Down, {0, 128});
    caver.hold(Down, 30);
    caver.wait(60);
  }
  expect(isBack(), true);
}

TEST(StonesAreLedRoundTheTeeth) {
  Caver caver("overworld-16x21-cave.tmx");
  expect(caver.readUntil([&] { return caver.isFree(); }), true, "they have agreed on stones to push");
  caver.wait(30);
  caver.shove({8, 13}, Up, {8, 12});
  caver.hold(Up, 90);
  expect(caver.raze().Position.Z > 13 * 64, true, "no stone goes through the wall before the chest");
  for (const int side : {-1, 1}) {
    expect(caver.reachesChest(), false, "one is missing");
    const Pad::Button outwards = side < 0 ? Left : Right;
    // The two sides mirror each other. For -1 the stone goes from {7, 13} by {7, 14}, {4, 14} and
    // {4, 13} to {3, 13}; for 1 it goes from {9, 13} to {13, 13}.
    const int stone = 8 + side, turn = 8 + 4 * side;
    caver.shove({stone, 13}, Down, {stone, 14});
    caver.shove({stone, 14}, outwards, {turn, 14});
    caver.shove({turn, 14}, Up, {turn, 13});
    caver.shove({turn, 13}, outwards, {turn + side, 13});
  }
  caver.wait(120);
  expect(caver.reachesChest() && caver.opensChest(), true);

  caver.go(8.5f, 16);
  expect(caver.leave(Down, "overworld-16x21.tmx") && caver.leave(Up, "overworld-16x21-cave.tmx"), true);
  const auto liesThere = [](const LevelObject* stone) { return stone->Frame == 1 && stone->IsOnScreen(); };
  expect(std::ranges::count_if(Hero::all("PushBlock"), liesThere), 3, "golden, on their plates");
}

// The King's Sword reaches two of them at once.
TEST(AStrokeRingsTheStoneBeforeHer) {
  Caver caver("overworld-16x21-cave.tmx");
  const auto& lines = Game1::Narrator->DLines;
  caver.readUntil([&] { return !lines.empty() && lines[0].flag == "puzzleChoice"; });
  caver.wait(150);
  caver.press(Down);
  caver.wait(10);
  caver.press(A);
  const std::vector<LevelObject*> stones = Hero::all("SingingStone");
  for (const LevelObject* stone : stones) {
    for (const float aside : {-20.f, 0.f, 20.f}) {
      expect(caver.readUntil([&] { return caver.isFree(); }), true, "it has shown its tune");
      caver.wait(30);
      caver.walkTo(stone->Position.X + aside, stone->Position.Z + 60);
      caver.hold(Up, 2);
      caver.press(A);
      // Gathers whatever rings during the whole stroke. Compared with a set of one, it fails when
      // no stone answers and also when a neighbour does.
      std::set<const LevelObject*> heard;
      for (int i = 0; i < 24; ++i, caver.wait(1))
        for (const LevelObject* each : stones)
          if (each->Frame == 1) heard.insert(each);
      expect(heard == std::set{stone}, true, "stone " + std::to_string(stone->IDNumber));
    }
  }
}
