/*
 * Plays small side rooms from entrance to reward with simulated buttons, and checks both that each
 * puzzle opens and that wrong or early attempts don't. Most tests build a Guest, who enters by a
 * given door once the dungeon is complete and then walks, strikes, sings or fights as the room
 * demands. Levels and objects are global, so things are looked up anew after a change of room, and
 * the waits let gates, water and fire finish before the checks.
 */
#include "Room.h"
#include "Solver.h"
#include "Test.h"
#include "core/ui/TelescopeSky.h"
#include "state/Globaler.h"
#include "story/scenes/SongLesson.h"

// What the small rooms beside the way hold, won with real buttons.

namespace {

struct Guest : Solver {
  Guest(std::string_view room, int door) : Solver(room, Globaler::jungles_revazeComplete, door) { wait(60); }

  // Counts the small chests from 0. The lookup is checked, so a number that the room doesn't have
  // throws.
  bool opensChest(size_t number = 0) { return opens(*all("Chest_Small").at(number)); }

  // Open when no gate with this number still has a positive Velocity.Y. A number that no gate
  // bears would therefore count as open too.
  static bool isOpen(int group) {
    return std::ranges::none_of(all("DoorGate"), [=](const LevelObject* gate) {
      return gate->IDNumber == group && gate->Velocity.Y > 0;
    });
  }
};

}  // namespace

TEST(ALessonTakesTheSongWhateverSheHasPlayedBefore) {
  struct Pupil {
    bool knows = false;
    void learns() { knows = true; }
  };
  // Wrong beginnings of none to three notes. Some share their first notes with the tune, so a
  // lesson that merely counted notes, or lost its place after a mistake, would fail.
  const std::vector<Pad::Button> before[] = {{}, {Up}, {Left}, {Left, Left, Left}, {Left, Left, Right}};
  for (const auto& wrong : before) {
    Room room("room.tmx");
    Pupil pupil;
    SongLesson lesson(Globaler::WakeUp);
    lesson.letHerTry({&pupil, &Pupil::learns});
    const auto plays = [&](const std::vector<Pad::Button>& notes) {
      for (const Pad::Button note : notes) {
        Pad::press(note);
        // The lesson looks at the pad once while the note is held, and a step after the release
        // keeps two equal notes apart.
        lesson.Update({});
        room.play(1);
        Pad::release(note);
        room.play(1);
      }
    };
    plays(wrong);
    expect(pupil.knows, false);
    plays({Left, Left, Right, Left});
    expect(pupil.knows, true, std::to_string(wrong.size()) + " notes before");
  }
}

TEST(TheSageLetsInWhoCanDrawAndSing) {
  Guest guest("changingPuzzle.tmx", 2);
  guest.isCareful = true;
  guest.tread({10, 10}, "UUUU");
  expect(guest.isOpen(1), false, "straight on is no Kestrel");
  guest.hold(Down, 20);
  guest.wait(120);
  expect(guest.cell() == Point{10, 10}, true, "so she begins again");

  // She hears each tune to its end, and plays it.
  const auto sing = [&] {
    std::vector<const LevelObject*> tune;
    // Quiet counts the steps since a stone last shone. Past 80, and with her free to move, the
    // tune is over: one of three notes or more is played back, anything shorter is dropped. It
    // ends when the controller is gone, or after 6000 steps.
    for (int quiet = 0, i = 0; i < 6000 && !Hero::all("SingingStoneController").empty(); ++i, guest.wait(1)) {
      const bool isOver = ++quiet > 80 && guest.isFree();
      if (isOver && tune.size() > 2)
        for (const LevelObject* stone : tune) guest.strike(Level::cellOf(stone->Position).X, 4);
      if (isOver) tune.clear();
      for (const LevelObject* stone : Hero::all("SingingStone")) {
        // A stone shines for several steps but is one note, so stones are ignored for 30 steps
        // after the last one noted. The first note of a tune needs no such pause.
        if (stone->Frame != 1 || (quiet < 30 && !tune.empty())) continue;
        tune.push_back(stone);
        quiet = 0;
      }
    }
  };
  for (const char* visit : {"the first time", "and again"}) {
    guest.enter("changingPuzzle.tmx", 2);
    guest.tread({10, 10}, "ULLLLULURRDRRRRRRRURULLDLLLU");
    guest.wait(60);
    expect(guest.isOpen(1), true, visit);
    guest.walk({{10, 4}});
    sing();
    expect(guest.isOpen(2), true, visit);
  }
  guest.walk({{10, 4}, {10, 3}});
  expect(guest.opensChest(), true);
}

TEST(BothFlasksOfTheTavernAreFilled) {
  Guest guest("orrin-tavern-basement.tmx", 8);
  expect(guest.fight([] { return Game1::CurrentLevel->Enemies.empty(); }) > 0, true, "no more rats");
  expect(guest.isOpen(1), false);
  // From the left: up, on, both ways, on, up. Her strokes at the rats may have turned them.
  constexpr int Ways[] = {0, 1, 3, 1, 3};
  const auto isLaid = [&](const LevelObject* pipe) {
    // Pipes stand at every third column: column 3 gives 3 / 3 - 1 = 0, and column 6 gives 1.
    const int way = Ways[Level::cellOf(pipe->Position).X / 3 - 1];
    // With Frame 0 a half turn makes no difference, so where 3 is wanted a Row of 1 passes as
    // well. Other pieces must match exactly.
    return pipe->Row == way || (pipe->Frame == 0 && pipe->Row % 2 == way % 2);
  };
  for (LevelObject* pipe : Hero::all("WaterRotator")) {
    for (int i = 0; i < 4 && !isLaid(pipe); ++i) {
      guest.walkTo(pipe->Position.X, pipe->Position.Z + 80);
      guest.hold(Up, 2);
      guest.press(A);
      guest.wait(60);
    }
  }
  guest.wait(600);
  expect(guest.isOpen(1), true);
  guest.walkTo(5.5f * 64, 3.5f * 64);
  expect(guest.opensChest(), true);

  // Leaves and comes back, so the turns seen below are those that were kept and not those just
  // made.
  guest.enter("orrin-tavern.tmx", 8);
  guest.enter("orrin-tavern-basement.tmx", 8);
  expect(std::ranges::all_of(Hero::all("WaterRotator"), isLaid), true, "they are as she left them");
}

TEST(TheMolesPowderLaysHisTreasureBare) {
  Guest guest("orrin-house5.tmx", 3);
  guest.raze().Ability[1] = makeItem("E_Torch");
  guest.fight([] { return Game1::CurrentLevel->Enemies.empty(); });
  const float besideTheRocks = 15 * 64;
  // Fails on purpose. Nearly the same walk at the end has to succeed, which shows that the blast
  // cleared the way.
  expect(guest.walkTo(besideTheRocks, 3.5f * 64, 30), false, "rocks");
  guest.walkTo(3.5f * 64, 7.5f * 64);
  guest.hold(Down, 10);
  guest.hold(C, 60);
  guest.wait(120);
  // What burns must be gone before she can go down to fetch the powder.
  expect(Hero::all("BurnableGeneric").size(), 0u);
  guest.walkTo(3.5f * 64, 9.6f * 64);
  guest.hold(Down, 15);
  guest.press(A);
  guest.wait(60);
  guest.walkTo(besideTheRocks, 6.6f * 64);
  guest.hold(Up, 4);
  guest.press(A);
  guest.wait(120);
  expect(Hero::all("BombableGeneric").size(), 0u);
  expect(guest.walkTo(besideTheRocks, 3.6f * 64, 30) && guest.opensChest(1), true);
}

TEST(GrandpaIsHeardOutBeforeSheLooksAtTheStars) {
  Guest guest("overworld-21x17-wizHouse.tmx", 1);
  guest.read();
  guest.story().Learned_Songs = {Globaler::GrandpaHint};
  guest.raze().Ability[0] = makeItem("E_Guitar");
  guest.walkTo(1000, 500);
  guest.hold(Left, 15);
  guest.sing({Down, Left, Right, Up});
  expect(Hero::somebodySpeaks(), true, "of the telescope");
  const auto sky = [] { return Game1::Telescoper->SkyView; };
  // Stops at the sky or at the end of the speech, whichever comes first, and insists that it was
  // the speech.
  expect(guest.readUntil([&] { return sky() || !Hero::somebodySpeaks(); }) && !sky(), true);
  guest.wait(30);
  guest.press(A);
  expect(sky(), true);
}

TEST(TheWayThatTheStarsTellEndsAtOneOfThem) {
  Guest guest("forestMaze.tmx", 3);
  constexpr Vector2 Exits[] = {{100, 448}, {640, 800}, {1180, 448}, {640, 100}};
  // Pairs with the exits by index. The first three must lead back into the same maze, which the
  // check at the top of the loop sees.
  constexpr Pad::Button Ways[] = {Left, Down, Right, Up};
  for (int i = 0; i < 4; ++i) {
    expect(Game1::LevelName, "forestMaze.tmx");
    guest.walkTo(Exits[i].X, Exits[i].Y);
    guest.hold(Ways[i], 60);
    guest.wait(120);
  }
  expect(Game1::LevelName, "forestMaze-end.tmx");
  const Vector3 chest = Hero::find("Chest_Small").Position;
  expect(guest.walkTo(chest.X, chest.Z + 60) && guest.opensChest(), true);
}
