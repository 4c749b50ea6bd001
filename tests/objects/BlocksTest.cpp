/*
 * Checks what stops a block that is pushed or pulled, and when a block locks at its place. Some
 * scenes let her grip and drag it through the pad, while others call the collision or set the
 * target directly, so that a single rule is tested without her.
 */
#include "Room.h"
#include "Test.h"
#include "core/things/DragableGeneric.h"

namespace {

// She grips what is before her.
void drag(Room& room, int faces, Pad::Button way, int updates) {
  // She is turned first and given an update to settle. A then stays down through the whole drag,
  // and the direction is added only after the grip.
  room.raze().Direction = faces;
  room.play(1);
  Pad::press(A);
  room.play(1);
  room.play(updates, {way});
  Pad::release(A);
}

}  // namespace

TEST(BlocksStopWhereTheyShould) {
  const struct {
    const char* about;
    int ground;
    const char* thing;
    float x;
  } rows[] = {{"a wall", ground::Wall, nullptr, 800},
              {"ground that only enemies avoid", ground::EnemyBarrier, nullptr, 809},
              {"water", ground::ShallowWater, nullptr, 800},
              {"a plant that she walks through", 0, "CuttableGeneric", 776},
              {"somebody who stands there", 0, "NPC_2", 776},
              {"a switch", 0, "SwitchHit", 809}};
  for (const auto& row : rows) {
    Room room;
    DragableGeneric& block = room.place<DragableGeneric>({809, 0, 672});
    room.ground(13, 10, row.ground);
    if (row.thing) room.level().place(KindName(row.thing), {832, 0, 672}).Size = {12, 16, 8};
    // Cell 13, 10 begins at x 832, so a block of half width 32 is put back from 809 to 800. Things
    // reach 24 units to the left of their centre, hence 776. A result of 809 means that nothing
    // stopped it.
    block.CollisionX();
    expect(block.Position.X, row.x, row.about);
  }
}

TEST(NoBlockComesToLieWhereTheBalloonLandsOrInShutGates) {
  const struct {
    KindName kind;
    float z;
  } rows[] = {{"BalloonStand", 600}, {"CemeteryGate", 552}};
  for (const auto& row : rows) {
    Room room;
    room.level().place(row.kind, {640, 0, 500});
    const DragableGeneric& block = room.place<DragableGeneric>({640, 0, 700});
    room.raze().Position = {640, 0, 736};
    drag(room, facing::Up, Up, 200);
    // Both drags last 200 updates, so the block held at 600 was not short of time: the other gets
    // to 552.
    expectNear(block.Position.Z, row.z, row.kind, 2);
  }
}

TEST(ABlockSlidesToItsPlaceAndStays) {
  Room room;
  DragableGeneric& block = room.place<DragableGeneric>({300, 0, 300});
  block.Draggable = false;
  block.MoveToPosition = {320, 300};
  room.play(10);
  // It slides one unit per update: 10 of the 20 units are done, and 12 more updates are enough to
  // arrive and lock.
  expect(block.Position.X, 310.f);
  expect(block.Locked, false);
  room.play(12);
  expect(block.Position, Vector3{320, 0, 300});
  expect(block.Locked, true);
}

// They close up without a gap, and slide along each other's edges.
TEST(PiecesOfTheFaceStopAtEachOther) {
  const struct {
    const char* about;
    Vector3 other;
    float x;
  } rows[] = {{"in one row", {860, 0, 650}, 768}, {"in the next one", {810, 0, 560}, 776}};
  for (const auto& row : rows) {
    Room room;
    DragableGeneric& piece = room.place<DragableGeneric>({696, 0, 640});
    DragableGeneric& other = room.place<DragableGeneric>(row.other);
    piece.Row = 5, other.Row = 6;
    drag(room, facing::Right, Right, 80);
    // 776 is 696 + 80, one unit for each update, so that piece slides past unhindered; the other
    // is stopped 8 units earlier.
    expectNear(piece.Position.X, row.x, row.about, 2);
  }
}
