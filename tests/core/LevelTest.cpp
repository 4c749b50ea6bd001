/*
 * Tests a Level without a running game: tiles that move on, walls found by the shape of their
 * cell, and things put back as they were left. The last test fills Game1::Perma_Objects and lets
 * Remembered apply it to freshly placed things. Placed puts such a thing at {64, 0, 64} with the
 * number and row by which it may be recognised.
 */
#include "Test.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "core/world/Remembered.h"
#include "state/Game1.h"
#include "state/PermaListItem.h"

namespace {

struct Placed : LevelObject {
  explicit Placed(const char* kind, int number = 0, int row = 0) : LevelObject(kind, {64, 0, 64}, false) {
    IDNumber = number;
    Row = row;
  }
};

}  // namespace

TEST(MovingGroundRunsInStrips) {
  // Tiles run round in strips: 4 goes back to 1 and 24 to 17. Slow strips move on every other
  // call, so 28 stays at first and then goes back to 25.
  const struct {
    int from, to, slowTo;  // positions in a row of the sheet
  } rows[] = {{1, 2, 2}, {4, 1, 1}, {24, 17, 17}, {28, 28, 25}, {45, 45, 46}, {60, 60, 45}};
  for (const auto& row : rows) {
    constexpr int before = 2400;  // the tiles above the first moving row
    Level level("test.tmx", 1, 1);
    level.Grid_2.set(0, 0, {before + row.from});
    level.oddeven = true;
    level.ChangeAnimTile();
    expect(level.Grid_2.at(0, 0).id, before + row.to);
    // The first call may have moved the tile, so it is put back; oddeven is left as that call made
    // it.
    level.Grid_2.set(0, 0, {before + row.from});
    level.ChangeAnimTile();
    expect(level.Grid_2.at(0, 0).id, before + row.slowTo);
  }
}

TEST(WallsAreFoundByTheirShape) {
  Level level("test.tmx", 3, 3);
  level.Grid_Collision.set(1, 1, 6);  // its top left quarter
  level.Grid_Collision.set(1, 2, ground::DeepWater);
  // Cell 1, 1 reaches from 64 to 128, its blocked quarter only to 96. Touching an edge is no hit:
  // a box from 120 to 128 misses the water that begins at 128, one from 121 to 129 meets it.
  const struct {
    const char* about;
    Rectangle box;
    int hits;
  } rows[] = {{"in the quarter", {64, 64, 8, 8}, 1},
              {"beside it", {96, 64, 8, 8}, 0},
              {"at the shore", {120, 70, 8, 8}, 0},
              {"in the water", {121, 70, 8, 8}, 1},
              {"in both", {90, 70, 50, 8}, 2}};
  for (const auto& row : rows) {
    int hits = 0;
    level.walls({100, 0, 100}, 1, row.box, std::vector{21}, [&](Rectangle) { ++hits; });
    expect(hits, row.hits, row.about);
  }
  expect(level.codeAt({-64, 0, 0}), int(ground::Wall), "beyond the edge");
}

TEST(LevelsRememberWhatWasChanged) {
  Level level("a.tmx", 10, 10);
  const Vector3 there{64, 0, 64}, elsewhere{128, 0, 20};
  auto remember = [](std::initializer_list<PermaListItem> items) { Game1::Perma_Objects = items; };

  remember({{"a.tmx", "Chest", there, 0}, {"a.tmx", "KeyDoor", there, 0}, {"b.tmx", "Statue", there, 0}});
  Placed chest("Chest"), door("KeyDoor"), statue("Statue");
  expect(Remembered(level).restore(chest) && chest.Frame == 7, true, "an open chest");
  // False tells the caller that the thing is not to be there any more.
  expect(Remembered(level).restore(door), false, "an opened door is gone");
  expect(Remembered(level).restore(statue) && statue.Frame == 0, true, "the other level's statue");

  remember({{"a.tmx", "DragableGeneric", elsewhere, 2}});
  Placed first("DragableGeneric", 1), second("DragableGeneric", 2);
  Remembered(level).restore(first);
  // The entry's last number, 2, is matched with IDNumber here, so only this block moves. Its Z of
  // 20 is raised to 96.
  Remembered(level).restore(second);
  expect(first.Position == there, true, "another block");
  expect(second.Position == Vector3{128, 0, 96}, true, "not too near to the edge");

  remember({{"a.tmx", "PushBlock", elsewhere, 4}, {"a.tmx", "PushBlock", there, 4}});
  Placed left("PushBlock", 0, 4), right("PushBlock", 0, 4);
  // One Remembered serves both blocks. Their entries differ in nothing but the place, and are
  // dealt out in the order of the list.
  Remembered blocks(level);
  blocks.restore(left);
  blocks.restore(right);
  expect(left.Position == elsewhere && right.Position == there, true, "each block where it was left");

  remember({{"a.tmx", "RopeLadder", there, 0}});
  Placed ladder("RopeLadder");
  Remembered(level).restore(ladder);
  expect(level.codeAt(there), int(ground::Ladder));
  // The ladder reaches down into the next cell as well.
  expect(level.codeAt({64, 0, 128}), int(ground::Ladder));
}
