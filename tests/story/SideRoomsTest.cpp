#include "Solver.h"
#include "Test.h"
#include "state/Globaler.h"

// What the small rooms beside the way hold, won with real buttons.

namespace {

struct Guest : Solver {
  Guest(std::string_view room, int door) : Solver(room, Globaler::jungles_revazeComplete, door) { wait(60); }

  // From the cell below it.
  bool opensChest() {
    hold(Up, 20);
    press(A);
    wait(200);
    return find("Chest_Small").Frame != 0 && readUntil([&] { return isFree(); });
  }

  static bool isOpen(int group) {
    return std::ranges::none_of(all("DoorGate"), [=](const LevelObject* gate) {
      return gate->IDNumber == group && gate->Velocity.Y > 0;
    });
  }
};

}  // namespace

TEST(TheSageLetsInWhoCanDrawAndSing) {
  Guest guest("changingPuzzle.tmx", 2);
  guest.isCareful = true;
  guest.tread({10, 9}, "UUUU");
  expect(guest.isOpen(1), false, "straight on is no Kestrel");
  guest.hold(Down, 20);
  guest.wait(120);
  expect(guest.cell() == Point{10, 9}, true, "so she begins again");
  guest.tread({10, 9}, "ULLLLULURRDRRRRRRRURULLDLLLU");
  guest.wait(60);
  expect(guest.isOpen(1), true);

  // She hears each tune to its end, and plays it.
  guest.walk({{10, 4}});
  std::vector<const LevelObject*> tune;
  for (int quiet = 0, i = 0; i < 6000 && !guest.isOpen(2); ++i, guest.wait(1)) {
    const bool isOver = ++quiet > 80 && guest.isFree();
    if (isOver && tune.size() > 2)
      for (const LevelObject* stone : tune) guest.strike(Level::cellOf(stone->Position).X, 4);
    if (isOver) tune.clear();
    for (const LevelObject* stone : Hero::all("SingingStone")) {
      if (stone->Frame != 1 || (quiet < 30 && !tune.empty())) continue;
      tune.push_back(stone);
      quiet = 0;
    }
  }
  expect(guest.isOpen(2), true);
  guest.walk({{10, 4}, {10, 3}});
  expect(guest.opensChest(), true);
}
