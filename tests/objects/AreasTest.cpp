#include "Room.h"
#include "Test.h"

TEST(SheHopsOffLedges) {
  Room room;
  for (int column = 0; column < 20; ++column) room.ground(column, 11, ground::Wall);
  LevelObject& ledge = room.level().place("FlipRect", {576, 0, 688});
  ledge.IDNumber = facing::Down;
  ledge.Size = {32, 0, 4};
  room.play(25, {Pad::MoveDown});
  expect(isFlip(room.raze().CurrentAnimation), false, "she thinks about it first");
  room.play(40, {Pad::MoveDown});
  expect(isFlip(room.raze().CurrentAnimation) || room.raze().Position.Z > 768, true);
  room.play(60);
  expect(room.raze().Position.Z > 768, true, "she is over the edge");
}

TEST(SheRecoversOncePerPlace) {
  Room room;
  room.raze().Health = 2;
  for (int i = 0; i < 2; ++i) room.level().place("HealthRegenBox", {600, 0, 600}).Size = {32, 0, 32};
  room.play(25);
  expect(room.raze().Health, 4, "two places heal no faster than one");
  room.play(100);
  expect(room.raze().Health, 6);
}
