/*
 * Lets a camera pan to a spot and checks when the gates and walls it was sent to show give way.
 * PuzzleRoom sets up the things, show() starts a pan, wait() runs the controller alone, and open()
 * reads the outcome back as text. The tests cover a pan that runs its course, one that is
 * overtaken by another, and one that is cut short by finish().
 */
#include "Room.h"
#include "Test.h"
#include "core/ui/PauseScreen.h"
#include "core/world/CameraController.h"

namespace {

// A room with two gates and two raised walls, numbered 1 and 2.
struct PuzzleRoom : Room {
  PuzzleRoom() {
    renew(Game1::Pauser);
    for (int number : {1, 2})
      for (const char* kind : {"DoorGate", "RaisingWall"}) {
        auto* thing = Lifetime::make<LevelObject>(kind, Vector3{640, 0, 640}, false);
        thing->IDNumber = number;
        // Both kinds get both values, so both start closed; open() then looks for a zero in
        // Velocity.Y of a gate and in Size.Y of a wall.
        thing->Velocity.Y = thing->Size.Y = 1;
        level().LevelObjects.add(thing);
      }
  }

  void show(int number, bool CameraController::*what) {
    camera().focusCameraOnTarget({640, 640}, 1, 0.5f);
    // Number and flag must follow the call above: a second pan first settles the one before it,
    // which still needs its own number.
    camera().IDNumber = number;
    camera().*what = true;
  }
  void wait(float seconds) {
    // Rounds up to whole updates: 0.9 takes 53 of them.
    for (; seconds > 0; seconds -= 0.017f) camera().Update({});
  }
  CameraController& camera() { return *Game1::CamController; }

  // Which gates are open and which walls are down: "g1 w1".
  std::string open() {
    std::string all;
    for (LevelObject* thing : level().LevelObjects) {
      bool isGate = thing->Name == "DoorGate";
      if ((isGate ? thing->Velocity.Y : thing->Size.Y) == 0)
        all += (all.empty() ? "" : " ") + std::string(isGate ? "g" : "w") + std::to_string(thing->IDNumber);
    }
    return all;
  }
};

}  // namespace

TEST(PansOpenWhatTheyShow) {
  const struct {
    const char* about;
    bool CameraController::*what;
    const char* open;
  } rows[] = {{"all gates", &CameraController::OpenTheDoors, "g1 g2"},
              {"the walls of its number", &CameraController::SwitchTheWalls, "w1"},
              {"both of its number", &CameraController::OpenBoth, "g1 w1"}};
  for (const auto& row : rows) {
    PuzzleRoom room;
    // The pan takes 1 to arrive and stays for 0.5, so the checks at about 0.9, 1.1 and 1.6 fall
    // before, during and after the stay.
    room.show(1, row.what);
    room.wait(0.9f);
    expect(room.open(), "", "the camera is still on its way");
    room.wait(0.2f);
    expect(room.open(), row.open, row.about);
    expect(room.camera().Running && Game1::Pauser->BlockSaving, true, "it looks on for a while");
    room.wait(0.5f);
    expect(room.camera().Running || Game1::Pauser->BlockSaving, false);
  }
}

TEST(NoPanIsForgotten) {
  PuzzleRoom room;
  room.show(1, &CameraController::OpenBoth);
  room.wait(0.5f);
  room.show(2, &CameraController::OpenBoth);
  expect(room.open(), "g1 w1", "the first one ends when a second one begins");
  room.camera().finish();
  expect(room.open(), "g1 w1 g2 w2", "and that when the level is left");
  room.wait(2);
  expect(room.open(), "g1 w1 g2 w2", "each only once");
  expect(room.camera().Running, false);
}
