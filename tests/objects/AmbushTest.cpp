/*
 * Tests a SpawnRectangle that shuts a DoorGate and brings out enemies when she runs into it. Trap
 * sets up both in an empty room and runIn() springs it; the last test builds two levels instead,
 * since it has to leave one and come back.
 */
#include "Journey.h"
#include "Room.h"
#include "Test.h"
#include "core/things/Find.h"
#include "state/PermaListItem.h"

namespace {

struct Trap : Room {
  explicit Trap(const char* level = "room.tmx") : Room(level) {
    gate.Init();
    ambush.Velocity.Z = 3;
    raze().Position = {640, 0, 400};
  }
  void runIn() {
    // Being here is not enough: the first test stands at 700 for 60 updates and the gate stays
    // open, so she must also move.
    raze().Position.Z = 700;
    play(8, {Pad::MoveDown});
  }

  // Initialized after Room, which makes the level, and before the constructor's body, which uses
  // both.
  LevelObject& gate = level().place("DoorGate", {64, 0, 64});
  LevelObject& ambush = level().place("SpawnRectangle", {320, 0, 640});
};

}  // namespace

TEST(AnAmbushShutsTheRoomUntilAllAreBeaten) {
  Trap room;
  room.raze().Position.Z = 700;
  room.play(60);
  expect(room.gate.Velocity.Y, 0.f, "she may stand and look around");
  room.runIn();
  expect(room.gate.Velocity.Y, 1.f);
  expect(room.raze().RemovePlayerControls, true);
  room.play(60);
  expect(room.level().Enemies.size(), 3);
  expect(room.raze().RemovePlayerControls, false);
  for (Enemy* enemy : room.level().Enemies) {
    const Vector3 away = enemy->Position - room.raze().Position;
    expect(std::max(std::abs(away.X), std::abs(away.Z)) > 64, true, "not right beside her");
  }
  room.play(80);
  expect(room.gate.Velocity.Y, 1.f);
  room.level().Enemies.removeIf([](Enemy*) { return true; });
  room.play(2);
  expect(room.gate.Velocity.Y, 0.f);
  expect(Game1::Perma_Objects.size(), 1u, "it never happens again");
}

TEST(WhoComesOutOfAnAmbushTouchesNobody) {
  for (int times = 0; times < 10; ++times) {
    Trap room("revaze-17.tmx");
    room.ambush.IDNumber = 1;
    // This one stands there beforehand, so four are expected, and the newcomers must keep clear of
    // it too.
    room.level().placeEnemy("SpiderSac", {416, 0, 928});
    room.runIn();
    room.play(60);
    const auto& all = room.level().Enemies;
    expect(all.size(), 4);
    for (int i = 0; i < 4; ++i)
      for (int j = 0; j < i; ++j) {
        const Vector3 away = all[i]->Position - all[j]->Position;
        // More than 64 on one axis is enough: 70 and 10 pass, 60 and 60 fail.
        expect(std::max(std::abs(away.X), std::abs(away.Z)) > 64, true);
      }
  }
}

TEST(LeavingAnAmbushLeavesNoGateShut) {
  Journey journey;
  journey.build("a.tmx", thing("DoorGate", 200, 20) +
                             thing("SpawnRectangle", 0, 0, {{"VelocityZ", "3"}, {"SizeX", "320"}}));
  journey.build("b.tmx");
  auto isShut = [] {
    bool shut = false;
    eachThing("DoorGate", [&](LevelObject& gate) { shut = gate.Velocity.Y != 0; });
    return shut;
  };
  // The second visit shows that an ambush left unbeaten is not counted as done and that its gate
  // starts open again.
  for (int visits = 0; visits < 2; ++visits) {
    journey.go("a.tmx");
    expect(isShut(), false);
    Game1::player->Position = {640, 0, 200};
    journey.wait(40);
    journey.hold(Down, 20);
    expect(isShut(), true, "it waits for her every time");
    journey.go("b.tmx");
    expect(Game1::player->RemovePlayerControls, false);
  }
}
