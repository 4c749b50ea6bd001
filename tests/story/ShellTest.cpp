/*
 * Plays through flooded dungeon rooms with simulated button presses and checks that traps, gates,
 * pipes, levers and the tide behave as the puzzles need. A test loads a room by name and door,
 * usually empties it of enemies and fills up health, then walks and strikes and reads the level's
 * objects back by name. The current level, the pad and the quest objective are global, so an
 * object must be looked up again after a change of room. Positions are in world units, 64 to a
 * cell, and waits are counted in steps, so the length and order of the walks are part of each
 * test.
 */
#include <algorithm>
#include <initializer_list>
#include <map>

#include "Knight.h"
#include "Test.h"
#include "core/player/EquipableItem.h"
#include "core/things/Find.h"
#include "core/world/AnimatedTile.h"
#include "objects/puzzles/Puzzles.h"

namespace {

// Goes through the turtle's shell with real buttons. Who lives there is left out.
struct Diver : Champion {
  // Starts at one fixed objective. A test that needs another stage of the tale passes its own to
  // go, while enter keeps whichever objective is current.
  Diver() : Champion("revaze-2.tmx", Globaler::jungles_revazeEnter) {
    raze().GiveItem(ItemList::Torch, false);
    settle();
  }

  // Enemies are only marked dead here, and the wait gives the level time to drop them. Health is
  // filled before the wait, so a trap that reaches her at the door still shows as a loss.
  void settle() {
    for (Enemy* enemy : Game1::CurrentLevel->Enemies) enemy->Alive = false;
    raze().Health = raze().MaxHealth;
    wait(90);
  }
  void enter(std::string_view level, int door) {
    go(level, Game1::Globals->MainQuestObjective, door);
    settle();
  }
  // Settles only once leave has succeeded. After a failure health and enemies stay as they are,
  // and the caller may try again from the same room.
  bool through(Pad::Button way, std::string_view next) {
    if (!leave(way, next)) return false;
    settle();
    return true;
  }

  // Counts matches from 0 in the order of the level's list. The counter falls only when the name
  // fits, so with 1 the first match lowers it to 0 and the second is returned. Too few matches
  // give null, which most callers dereference at once, so the room must hold that many.
  static LevelObject* thing(std::string_view name, int which = 0) {
    for (LevelObject* each : Game1::CurrentLevel->LevelObjects)
      if (each->Name == name && which-- == 0) return each;
    return nullptr;
  }
  // The first walk aims at a spot to the lower right, so that the second runs along beneath the
  // object. The short push upwards turns her towards it before the blow.
  void strike(const LevelObject& at) {
    walkTo(at.Position.X + 96, at.Position.Z + 60, 20);
    walkTo(at.Position.X, at.Position.Z + 60);
    hold(Up, 5);
    press(A);
    wait(45);
  }
  // Turns the pieces, in the order in which the water meets them, until each lies so many quarters round.
  void turnPipes(std::initializer_list<int> wanted) {
    int which = 0;
    for (const int row : wanted) {
      LevelObject& pipe = *thing("WaterRotator", which++);
      // Six blows at most, so a piece that will not turn fails the check below instead of looping
      // for ever. If a blow adds one quarter, a piece at 3 that is wanted at 1 takes two: 3, 0, 1.
      for (int blows = 0; blows < 6 && pipe.Row != row; ++blows) strike(pipe);
      expect(pipe.Row, row);
    }
    // The water needs time to run through the finished line, because callers look at the gate
    // straight afterwards.
    wait(1500);
  }
  // Velocity.Y serves as the gate's state here: zero means open, anything else counts as shut.
  static bool isOpen(int gate = 0) { return thing("DoorGate", gate)->Velocity.Y == 0; }
  // Comes up from the lower left and ends ten units nearer than a strike does.
  void take(const LevelObject& chest) {
    walkTo(chest.Position.X - 96, chest.Position.Z + 60, 20);
    walkTo(chest.Position.X, chest.Position.Z + 50);
    opens(chest);
  }
};

}  // namespace

// The walker of the tale takes every hit, so she can't tell whether a trap is fair.
TEST(WhoMindsTheTrapsOfTheFirstLoopAndTheCabinIsNotHurt) {
  Diver diver;
  // Whole numbers mean the middle of a cell: 11 gives 11 * 64 + 32 = 736. A half gives a border:
  // 12.5 gives 832, where cell 13 begins.
  const auto to = [&](float column, float row) { diver.walkTo(column * 64 + 32, row * 64 + 32); };
  // Compares with full health, so it tells of harm since the last enter, which fills it up.
  const auto isHurt = [&] { return diver.raze().Health < diver.raze().MaxHealth; };

  const auto run = [&](Pad::Button way, float edge) {  // without a look at what lies before her
    const auto isThere = [&] {
      const Vector3 at = diver.raze().Position / 64;
      // Takes Up, Down and Right; any other button would be judged as Right. The edge is in cells
      // without the added half that the walk above uses, so 4.6 means 294.4 units.
      return way == Up ? at.Z < edge : way == Down ? at.Z > edge : at.X > edge;
    };
    Pad::press(way);
    for (int i = 0; i < 200 && !isThere(); ++i) diver.wait(1);
    Pad::release(way);
  };
  diver.enter("revaze-2.tmx", 1);
  // Standing in the line of fire must hurt, or the unhurt crossings below would prove nothing.
  to(12.5f, 5), diver.wait(80);
  expect(isHurt(), true, "in the lane of the island's cannon");

  enum Ways { RunsOn, Ducks, Lingers };
  for (const Ways way : {Lingers, RunsOn, Ducks}) {
    // Entering anew for each way restores her health, so a hit in one round can't colour the next.
    diver.enter("revaze-2.tmx", 1);
    to(11, 8), to(14, 8), to(14, 6), diver.wait(200);
    expect(isHurt(), false, "across the island");
    run(Up, 4.6f), run(Right, 17.9f);
    // She leaves the lane downwards, sits out 280 steps and comes back to the same height, so the
    // rest of the way is the same for all three.
    if (way == Ducks) run(Down, 5.6f), diver.wait(280), run(Up, 4.6f);
    if (way == Lingers) diver.wait(120);
    run(Right, 20.5f), run(Up, 3.7f), run(Right, 22.5f), diver.wait(30);
    // Two of the three ways must end in harm. That shows that ducking is what saves her, and not a
    // trap that never strikes.
    expect(isHurt(), way != Ducks,
           way == RunsOn  ? "the cannon behind the planks"
           : way == Ducks ? "from duck to duck"
                          : "planks sink");
  }

  to(24, 8);
  expect(diver.through(Right, "revaze-3.tmx"), true);
  diver.strike(*Diver::thing("SwitchPipe"));
  // Waits until the ball is west of the column and then until it no longer is, so it returns just
  // as the ball passes eastwards. A ball that is already beyond must come round again first. Each
  // half gives up after 300 steps.
  const auto awaitBall = [&](float column) {  // on its way east
    const auto isBefore = [=] { return Diver::thing("SpikeBall")->Position.X < column * 64 + 32; };
    for (const bool before : {true, false})
      for (int i = 0; i < 300 && isBefore() != before; ++i) diver.wait(1);
  };
  // She sets out behind the ball once it has passed column 9, and stands aside in row 8 before it
  // is due again.
  to(7, 7), awaitBall(9), to(14, 7), to(14.5f, 8);
  awaitBall(17), diver.wait(50), to(15, 7), to(17, 7), to(17, 6);
  expect(isHurt(), false, "from bay to bay");

  // Answers true when she is unhurt. The room is entered afresh for each route, and the wait at
  // the end lets a late hit still count.
  const auto cross = [&](std::initializer_list<Vector2> cells) {
    diver.enter("revaze-21.tmx", 22);
    to(7, 9.5f), to(7, 7);
    for (const Vector2 cell : cells) to(cell.X, cell.Y);
    diver.wait(60);
    return !isHurt();
  };
  expect(cross({{10, 7}, {10, 5}, {12, 5}, {12, 7}, {14, 7}, {14, 6}, {17, 6}}), true, "as the chart shows");
  // Each straight row has to hurt, so the winding route above is needed and no lane is free by
  // chance.
  for (const float row : {5, 6, 7}) expect(cross({{7, row}, {17, row}}), false, "straight on");
}

// She turns with it, and whom it comes to lie over stays below.
TEST(TheBridgeOfThePumpRoomShutsPiratesInTheirBarrels) {
  Diver diver;
  // Uses go without settling, since the pirates must be alive for the first half.
  diver.go("revaze-5.tmx", Globaler::jungles_revazeEnter, 5);
  const auto to = [&](float column, float row) { diver.walkTo(column * 64 + 32, row * 64 + 32); };
  // Watches for the full 600 steps and remembers whether any pirate could attack at any moment.
  // Health is refilled at each step, so that their blows can't end the test.
  const auto pirateComesUp = [&] {
    bool isUp = false;
    for (int i = 0; i < 600; ++i) {
      diver.raze().Health = diver.raze().MaxHealth;
      diver.wait(1);
      for (Enemy* pirate : Game1::CurrentLevel->Enemies) isUp |= pirate->CanAttack();
    }
    return isUp;
  };
  // She has to face upwards from row 5 for the button to reach what turns the bridge.
  const auto turnFrom = [&](float column) {
    to(column, 5), diver.hold(Up, 3);
    diver.press(A), diver.wait(40);
  };

  to(12, 9);
  expect(pirateComesUp(), true, "beside the bridge");
  turnFrom(12), to(8, 6);
  expect(pirateComesUp(), false, "below it, after its turn");

  // The pirates have done their part, and would only disturb her at the crystals.
  diver.settle();
  for (const int crystal : {0, 1}) {
    // Checked before each crystal, so it also proves that the first one alone doesn't open the
    // gate.
    expect(Diver::isOpen(), false);
    diver.strike(*Diver::thing("SwitchHit", crystal));
  }
  diver.wait(200);
  expect(Diver::isOpen(), true, "both pumps");
  turnFrom(13.3f), to(12, 9);  // on its arm
  to(1, 9);
  expect(diver.through(Left, "revaze-1.tmx"), true, "the short way home");
}

TEST(ASwimmerGetsIntoTheStrongroomButNotRoundTheSkull) {
  Diver diver;
  diver.raze().HasFlippers = true;
  diver.enter("revaze-9.tmx", 16);
  diver.hold(Left, 110);
  diver.walkTo(19 * 64 + 32, 15 * 64 + 32);
  // Moves one step at a time until she reaches 22 * 64 + 28 = 1436, because the way down begins at
  // a narrow spot. The limit of 200 keeps a blocked swimmer from hanging the test.
  for (int i = 0; i < 200 && diver.raze().Position.X < 22 * 64 + 28; ++i) diver.hold(Right, 1);
  diver.hold(Down, 200);
  const int gold = diver.raze().Gold;
  diver.take(*Diver::thing("Chest_Small"));
  expect(diver.raze().Gold > gold, true, "over the shut gate");

  diver.enter("revaze-9.tmx", 15);
  diver.strike(*Diver::thing("SwitchPipe"));
  diver.wait(200);
  diver.readUntil([&] { return diver.isFree(); });
  // Tries both sides of the skull. The sideways push is followed by a long one upwards, and she
  // must still be in the same room after it.
  for (const auto& [column, way] : {std::pair(9, Right), {16, Left}}) {
    expect(diver.walkTo(column * 64 + 32, 2 * 64 + 40), true, "beside the skull");
    diver.hold(way, 32);
    diver.hold(Up, 90);
    expect(Game1::LevelName, "revaze-9.tmx");
  }
}

// After a death his reward stands in a dry hall, and the next room is deep.
TEST(OnlyASwimmerLeavesTheCaptainsHallForTheDeep) {
  Diver diver;
  diver.go("revaze-pirateBoss.tmx", Globaler::jungles_pirateDefeated, 8);
  diver.settle();
  // The same walk is made twice, so the chest opened between the two is what changes the outcome.
  const auto goesOn = [&] {
    diver.walkTo(600, 300);
    diver.walkTo(800, 220);
    return diver.through(Up, "revaze-9.tmx");
  };
  expect(goesOn(), false, "without the floaties");
  diver.take(*Diver::thing("Chest"));
  expect(goesOn(), true, "with them");
}

TEST(TheCaptainsCasksBobOnlyOnTheTide) {
  Diver diver;
  const auto bobs = [&](int objective) {
    diver.go("revaze-pirateBoss.tmx", objective, 8);
    diver.settle();
    // The last tile whose name begins this way is taken. It stays null if there is none, so the
    // room must have a cask at either objective.
    const AnimTile* cask = nullptr;
    for (const AnimTile* piece : Game1::CurrentLevel->Animations)
      if (piece->name.starts_with("turtle/berthCask")) cask = piece;
    const int before = cask->frame;
    // Two looks 40 steps apart decide it. A cask whose frame had come round to the same number
    // would pass for a still one.
    diver.wait(40);
    return cask->frame != before;
  };
  expect(bobs(Globaler::jungles_revazeEnter), true, "the tide is in");
  expect(bobs(Globaler::jungles_pirateDefeated), false, "it is out until she can swim");
}

TEST(TheEastOfTheShellHidesTheGreenEye) {
  Diver diver;
  diver.raze().HasFlippers = true;
  diver.enter("revaze-9.tmx", 16);
  expect(diver.through(Right, "revaze-10.tmx"), true, "only swimmers get in");
  diver.hold(Right, 90);
  diver.walkTo(5 * 64, 12 * 64 + 32), diver.walkTo(7 * 64 + 32, 12 * 64 + 32);
  diver.strike(*Diver::thing("SwitchPipe"));
  expect(Game1::WaterLevelUp, false);
  diver.walkTo(11 * 64, 12 * 64 + 32), diver.walkTo(18 * 64, 8 * 64 + 32);
  // One number for each of the first eleven pieces. Later ones in the list keep their turn, which
  // the check on index 13 relies on.
  diver.turnPipes({0, 3, 1, 1, 0, 1, 1, 2, 0, 3, 0});
  expect(Diver::isOpen(), true, "eleven pipes");
  expect(Diver::thing("WaterRotator", 13)->Row, 0, "nobody has touched the last one");
  diver.walkTo(32 * 64 + 32, 8 * 64 + 40);
  expect(diver.through(Right, "revaze-11.tmx"), true);
  // Remembered before the pipes are turned, since the dry tile is recognised by its distance of 7
  // from the wet one.
  const int gutter = Game1::CurrentLevel->Grid_3.at(12, 15).id;
  diver.turnPipes({0, 0, 1, 3, 1});
  expect(Game1::CurrentLevel->Grid_3.at(12, 15).id, gutter - 7, "the gutter falls dry");
  expect(Diver::isOpen(), true, "five pipes");
  diver.walkTo(12 * 64 + 32, 17 * 64 + 32);
  expect(diver.through(Down, "revaze-8.tmx"), true);
  // The ball would knock her about on the long walks that follow.
  Diver::thing("SpikeBall")->Alive = false;
  diver.walkTo(11 * 64, 7 * 64 + 32);
  diver.hold(Right, 120);
  // Ninety units or so of ground would not do: she must stay short of 17 * 64 = 1088 until the
  // lever has moved the water.
  expect(diver.raze().Position.X < 17 * 64, true, "nobody crosses the dry chasm");
  diver.wait(120);
  diver.strike(*Diver::thing("SwitchPipe"));
  diver.walkTo(18 * 64 + 32, 5 * 64 + 32);

  // Four pots in list order, with B held down through the push towards each. After the second she
  // goes back to move the water, and the loop then takes the other two.
  for (int i = 0; i < 4; ++i) {
    const LevelObject& pot = *Diver::thing("FirePot", i);
    diver.walkTo(pot.Position.X, pot.Position.Z + 56);
    Pad::press(B);
    diver.hold(Up, 12);
    diver.wait(30);
    Pad::release(B);
    diver.wait(10);
    if (i != 1) continue;  // the other two stand on the seabed
    diver.walkTo(18 * 64, 5 * 64), diver.walkTo(12 * 64, 7 * 64 + 32);
    diver.strike(*Diver::thing("SwitchPipe"));
  }
  // No small chest is in the room until the pots are done, so its appearance is the sign. The wait
  // that follows lets it come to rest before she walks up to it.
  expect(diver.readUntil([] { return Diver::thing("Chest_Small") != nullptr; }, 20), true, "a key falls");
  diver.wait(300);
  diver.take(*Diver::thing("Chest_Small"));
  expect(diver.raze().Keys_Gold, 1);
  diver.walkTo(11 * 64 + 32, 2 * 64 + 40);
  expect(diver.through(Up, "revaze-11.tmx"), true);
  // She has been in another room since she set these pipes, so this checks that their turns are
  // kept.
  expect(Diver::thing("WaterRotator")->Row, 0, "the pipes still lead to the glass");
  diver.walkTo(12 * 64 + 32, 3 * 64);
  expect(diver.through(Up, "revaze-12.tmx"), true, "the key fits");

  expect(diver.walkTo(9 * 64, 6 * 64), false, "at low water the bridge bars the way, and reefs the pool");
  diver.strike(*Diver::thing("SwitchPipe"));
  diver.wait(200);
  // A failed exit leaves her in the room, so crystal, walk and exit can be repeated together. Four
  // tries are the limit.
  bool isThrough = false;
  for (int tries = 0; tries < 4 && !isThrough; ++tries) {  // the ball may hit her
    diver.strike(*Diver::thing("SwitchHit"));
    diver.walkTo(3 * 64, 5 * 64 + 40, 40);
    isThrough = diver.through(Left, "revaze-18.tmx");
  }
  expect(isThrough, true, "in six seconds");
}

TEST(APiratesBombsTurnTheElevenPipes) {
  Diver diver;
  // No settling here: the pirate has to live, because it is his bombs that must turn the pipe
  // while she strikes nothing.
  diver.go("revaze-10.tmx", Game1::Globals->MainQuestObjective, 17);
  const int before = Diver::thing("WaterRotator", 2)->Row;
  diver.walkTo(24 * 64, 9 * 64), diver.walkTo(22 * 64 + 32, 11 * 64 + 32);
  const auto isTurned = [&] { return Diver::thing("WaterRotator", 2)->Row != before; };
  for (int i = 0; i < 900 && !isTurned(); ++i) diver.wait(1);
  expect(isTurned(), true);
}

TEST(TheWeirAndThePostsOfTheWestWingLetNobodyRound) {
  Diver diver;
  diver.raze().HasFlippers = true;
  const auto column = [&] { return diver.raze().Position.X / 64; };
  const auto row = [&] { return diver.raze().Position.Z / 64; };
  // Feels along a wall for a gap: sixteen pushes of 30 steps, each followed by 8 steps sideways.
  // Six nudges go one way, 48 steps in all, and ten go back, 80 steps, so she also searches beyond
  // the point where she began.
  const auto pressOn = [&](Pad::Button way, Pad::Button aside, Pad::Button back) {
    for (int i = 0; i < 16; ++i) diver.hold(way, 30), diver.hold(i < 6 ? aside : back, 8);
  };

  diver.enter("revaze-14.tmx", 10);
  diver.hold(Left, 90);
  diver.strike(*Diver::thing("SwitchPipe", 1));
  expect(Game1::WaterLevelUp, false);
  diver.walkTo(13 * 64, 8 * 64 + 32);
  pressOn(Left, Down, Up);
  expect(column() > 10.5f && row() > 7, true, "the gauge parts the basins");
  pressOn(Up, Left, Right);
  expect(row() > 6.9f, true, "the weir is tight");

  diver.enter("revaze-15.tmx", 11);
  // Both balls are taken out, so that a hit can't stand in for the wall that is being tested.
  Diver::thing("SpikeBall", 0)->Alive = Diver::thing("SpikeBall", 1)->Alive = false;
  diver.walkTo(17 * 64, 10 * 64 + 16), diver.walkTo(10 * 64 + 32, 9 * 64 + 40);
  pressOn(Left, Down, Up);
  expect(column() > 5, true, "the shelf meets the wall");
  diver.walkTo(10 * 64 + 32, 9 * 64 + 40), diver.walkTo(10 * 64 + 32, 7 * 64);
  pressOn(Left, Down, Up);
  // She must come past the first line at column 6 and no further than 7, which would not hold if
  // she slipped between the posts.
  expect(column() > 6 && column() < 7 && row() < 8, true, "the posts stand from shelf to shelf");
}

TEST(NoSwitchShutsAGateThatSheHasPassed) {
  Diver diver;
  diver.raze().HasFlippers = true;
  // Looks at the gate eight times, at steps 0, 60 and so on up to 420. A gate on a timer would be
  // caught falling shut.
  const auto waitAtOpenGate = [&](const std::string& about) {
    for (int i = 0; i < 480; i += 60, diver.wait(60)) expect(Diver::isOpen(), true, about);
  };
  diver.enter("revaze-15.tmx", 12);
  // A copy, so the spot beside the plate can still be worked out after she has stepped off it.
  const Vector3 plate = Diver::thing("SwitchPressure")->Position;
  expect(diver.walkTo(plate.X + 32, plate.Z + 40), true);
  expect(Diver::thing("SwitchPressure")->Frame, 1);
  waitAtOpenGate("she stands on the plate");
  diver.walkTo(plate.X + 32, plate.Z + 160);
  waitAtOpenGate("and no longer");
  diver.strike(*Diver::thing("SwitchPipe"));

  diver.enter("revaze-12.tmx", 25);
  diver.strike(*Diver::thing("SwitchHit"));
  expect(Diver::thing("SwitchHit")->Row, 0);
  waitAtOpenGate("the crystal shines, and goes out");
}

TEST(WhoSwimsWithTheMillsOfTheAtticIsNotHurt) {
  Diver diver;
  diver.raze().HasFlippers = true;
  // Sets her straight onto the first waypoint, then lets the mills turn for the given delay, so
  // each run meets them at another angle. Cells are multiplied by 64 without the added half. It
  // counts as arrival when she ends within one cell of the last waypoint at full health.
  const auto arrivesUnhurt = [&](std::initializer_list<Vector2> way, int delay) {
    diver.enter("revaze-7.tmx", 21);
    diver.raze().Position = {way.begin()->X * 64, 0, way.begin()->Y * 64};
    diver.wait(delay);
    for (const Vector2 cell : way) diver.walkTo(cell.X * 64, cell.Y * 64);
    const bool isThere = (diver.raze().PositionV2() - *(way.end() - 1) * 64).Length() < 64;
    return isThere && diver.raze().Health == diver.raze().MaxHealth;
  };
  int in = 0, out = 0, against = 0;
  // Eight delays, from 0 to 112. With the current three of them must succeed each way; against it
  // none may, so luck with the timing can't open the wrong way.
  for (int delay = 0; delay < 128; delay += 16) {
    in += arrivesUnhurt({{4.5f, 7.5f},
                         {6.8f, 9.5f},
                         {8.5f, 11.2f},
                         {10.5f, 11.2f},
                         {12.5f, 9.5f},
                         {13.5f, 7.5f},
                         {13.5f, 6.3f}},
                        delay);
    out += arrivesUnhurt({{13.5f, 6.3f}, {11.5f, 6}, {9.5f, 5.7f}, {7.5f, 6}, {4.5f, 6}}, delay);
    against += arrivesUnhurt({{4.5f, 6}, {7.5f, 6}, {9.5f, 5.7f}, {11.5f, 6}, {13.5f, 6.3f}}, delay);
  }
  expect(in > 2 && out > 2, true, "with them");
  expect(against, 0, "against them");
}

TEST(TheRaftsOfTheSpillwayComeByItsChestAndItsLever) {
  Diver diver;
  diver.raze().HasFlippers = true;
  diver.enter("revaze-13.tmx", 14);
  const auto ride = [&](Pad::Button off) {
    const LevelObject& raft = *Diver::thing("MovingPlatform");
    diver.walkTo(8 * 64 + 24, 4 * 64 + 48);
    // Waits while the raft is still below row 4 or smaller than full scale, so she steps on only
    // when both are right.
    for (int i = 0; i < 900 && (raft.Position.Z > 4 * 64 || raft.Scale < 4); ++i) diver.wait(1);
    diver.hold(Right, 28);
    // She gets off once the raft has reached 10 * 64 + 32 = 672. The check after it wants her
    // between rows 10 and 13, on whichever side she left.
    for (int i = 0; i < 600 && raft.Position.Z < 10 * 64 + 32; ++i) diver.wait(1);
    diver.hold(off, 40);
    expect(diver.raze().Position.Z / 64 > 10 && diver.raze().Position.Z / 64 < 13, true,
           "on the third shelf");
    expect(diver.raze().Health, diver.raze().MaxHealth);
  };
  ride(Left);
  const LevelObject& chest = *Diver::thing("Chest_Small");
  diver.take(chest);
  expect(chest.Frame > 0, true);
  diver.walkTo(6 * 64, 12 * 64), diver.hold(Down, 60);
  expect(diver.walkTo(3 * 64, 14 * 64 + 48) && diver.walkTo(2 * 64, 4 * 64), true, "the steps lead back");
  // The second ride needs her back at the top, which is why the steps are walked and checked
  // first.
  ride(Right);
  diver.strike(*Diver::thing("SwitchBasic"));
  expect(Diver::isOpen(), true);
  diver.walkTo(16 * 64, 12 * 64), diver.hold(Down, 60);
  diver.walkTo(18 * 64, 15 * 64 + 32);
  expect(diver.through(Right, "revaze-9.tmx"), true);
}

TEST(KegsTurnThePipesBesideThem) {
  Diver diver;
  // Stops 80 units below the keg and faces it before striking, then waits for the blast.
  const auto blowUp = [&](float x, float z) {
    diver.walkTo(x, z + 80), diver.hold(Up, 3);
    diver.press(A), diver.wait(60);
  };
  diver.go("revaze-4.tmx", Globaler::jungles_revazeEnter, 3);
  diver.settle();
  blowUp(428, 512), blowUp(428, 704), diver.wait(500);
  expect(Diver::isOpen(), true, "three glasses");

  diver.go("revaze-16.tmx", Globaler::jungles_revazeGetEyes, 12);
  diver.settle();
  std::vector<int> before;
  // The turns are kept in list order and compared by index below, so the list must stay the same
  // through the blast.
  for (const LevelObject* pipe : Hero::all("WaterRotator")) before.push_back(pipe->Row);
  blowUp(448, 512);
  int turned = 0;
  for (size_t i = 0; i < before.size(); ++i)
    turned += Hero::all("WaterRotator")[i]->Row == (before[i] + 1) % 4;
  expect(turned, 4, "all round it");
}

// It gets at them under water, and they are dead when that has run off.
TEST(PowderFromTheKitchenReachesTheCrabsInTheirTank) {
  Diver diver;
  diver.raze().HasFlippers = true;
  diver.go("revaze-6.tmx", Globaler::jungles_revazeGetEyes, 19);
  // Keeps the crabs and drops the rest, so that the count of enemies is the count of crabs.
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) enemy->Alive = enemy->Name == "Crab";
  diver.wait(90);
  const auto crabs = [] { return int(Game1::CurrentLevel->Enemies.size()); };
  expect(crabs(), 3);

  const LevelObject& keg = *Diver::thing("PickUpableGeneric", 1);
  diver.walkTo(keg.Position.X, keg.Position.Z + 60), diver.hold(Up, 15);
  diver.press(A), diver.wait(40);
  diver.walkTo(14 * 64 + 32, 8 * 64 + 32), diver.hold(Left, 3);
  diver.press(A), diver.wait(60);
  // The keg is thrown before the water is moved, so the blast has to reach the crabs while they
  // are covered.
  const LevelObject& tide = *Diver::thing("SwitchPipe");
  diver.walkTo(tide.Position.X, tide.Position.Z + 60), diver.hold(Up, 5);
  diver.press(A), diver.wait(150);
  expect(crabs() < 3, true);

  // Clears away crabs that outlived the blast, since one or two may, before she goes for the
  // lever.
  diver.settle();
  expect(Diver::isOpen(), false);
  diver.strike(*Diver::thing("SwitchBasic"));
  expect(Diver::isOpen(), true, "the lever in the tank");

  const LevelObject& fence = *Diver::thing("BurnableGeneric");
  diver.walkTo(fence.Position.X + 80, fence.Position.Z), diver.hold(Left, 8);
  diver.press(B), diver.wait(200);
  const int gold = diver.raze().Gold;
  diver.take(*Diver::thing("Chest_Small"));
  expect(diver.raze().Gold > gold, true, "the pantry");
}

TEST(AGunnersBombsSetOffThePowderOnHisDeck) {
  Diver diver;
  diver.go("revaze-17.tmx", Globaler::jungles_revazeGetEyes, 13);
  diver.walkTo(7 * 64, 9 * 64 + 32);
  diver.hold(Right, 80);
  // Leaves just the bomb throwers, so a keg that goes off was set off by them.
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) enemy->Alive = enemy->is("PirateBombs");
  const auto kegs = [] { return Hero::all("PickUpableGeneric").size(); };
  const size_t all = kegs();
  // She strikes nothing, and walks to and fro between the kegs.
  for (int i = 0; i < 20 && kegs() == all; ++i) {
    diver.raze().Health = diver.raze().MaxHealth;
    // Even rounds send her to column 18 and odd ones to 9, which draws the bombs across the kegs.
    // Health is filled each round so she lasts out all twenty.
    diver.walkTo((i % 2 ? 9.f : 18.f) * 64, 9 * 64 + 32, 40);
    diver.wait(60);
  }
  expect(kegs() < all, true);
}

TEST(TheTideCarriesNobodyThroughTheRailOfTheWreck) {
  Diver diver;
  diver.raze().HasFlippers = true;
  diver.go("revaze-17.tmx", Globaler::jungles_revazeGetEyes, 14);
  diver.walkTo(18 * 64, 9 * 64 + 32);
  diver.settle();
  for (const Pad::Button way : {Up, Down}) {
    diver.walkTo(21 * 64 + 32, 9 * 64 + 32);
    diver.hold(way, 60);
    expect(diver.raze().InWater, false);
  }
}

TEST(SheWadesThroughTheEdgeOfTheTideButNotOnABridgeOrARaft) {
  Diver diver;
  const Player& raze = diver.raze();
  diver.raze().HasFlippers = true;
  diver.raze().GiveItem(ItemList::Flippers, false);
  // Walks left and writes down the ground as a string, adding a mark only when it changes: twenty
  // steps on land, five in the surf and ten in deep water give ".-~". Deep water is asked first,
  // so it wins if both hold.
  const auto goesLeft = [&](std::string_view level, int door, float column, float row, int until) {
    diver.go(level, Globaler::jungles_pirateDefeated, door);
    diver.settle();
    diver.walkTo(column * 64, row * 64 + 32);
    std::string ground;
    Pad::press(Left);
    for (int i = 0; i < 400 && raze.Position.X > float(until * 64); ++i) {
      diver.wait(1);
      const char now = raze.InWater ? '~' : raze.InSurf ? '-' : '.';
      if (ground.empty() || ground.back() != now) ground += now;
    }
    Pad::release(Left);
    return ground;
  };
  expect(goesLeft("revaze-18.tmx", 25, 21, 9, 17), ".-~");
  // A single dot means that she never touched surf or water on the whole length of the bridge.
  expect(goesLeft("revaze-18.tmx", 25, 21, 6, 14), ".");
  expect(goesLeft("revaze-pirateBoss.tmx", 9, 10, 12, 5), ".~");
}

TEST(SheSwimsOnWhereAWallSlopesThroughTheTide) {
  Diver diver;
  diver.raze().HasFlippers = true;
  diver.enter("revaze-3.tmx", 2);
  for (const Point cell : {Point(7, 5), Point(9, 7), Point(15, 7), Point(15, 4)})
    diver.walkTo(cell.X * 64, cell.Y * 64);
  // Both buttons stay down together, so she swims slantwise into the wall and has to slide along
  // it.
  Pad::press(Up), Pad::press(Right);
  for (int i = 0; i < 100; ++i, diver.wait(1)) expect(diver.raze().InWater, true);
  Pad::release(Up), Pad::release(Right);
  expect(Level::cellOf(diver.raze().Position), Point(16, 2));
}

TEST(WhomTheTideCatchesWadesOn) {
  Diver diver;
  std::map<const Enemy*, Vector3> last;
  int caught = 0;
  float longest = 0;
  for (int turns = 0; turns < 40 && caught < 3; ++turns) {
    // With too few pirates left the room is loaded again, and without settling, since they are
    // what the test watches.
    if (Game1::CurrentLevel->Enemies.size() < 2)  // she has struck one down
      diver.go("revaze-11.tmx", Globaler::jungles_revazeEnter, 17);
    diver.strike(*Diver::thing("SwitchPipe"));
    // Places from the turn before would look like one enormous step.
    last.clear();
    for (int i = 0; i < 120; ++i, diver.wait(1)) {
      diver.raze().Health = diver.raze().MaxHealth;
      for (const Enemy* pirate : Game1::CurrentLevel->Enemies) {
        const Vector3 at = pirate->Position;
        // The first step has no earlier place to compare with, so measuring starts at the second.
        if (i > 0) longest = std::max(longest, Vector2::Distance(lying(at), lying(last[pirate])));
        // Counted once a turn, on the first look after the lever: these are the pirates whose
        // ground has just become deep.
        if (i == 0) caught += Game1::CurrentLevel->codeAt(at) == ground::DeepWater;
        last[pirate] = at;
      }
    }
  }
  expect(caught >= 3, true);
  expect(longest < 10, true, "no step as long as " + std::to_string(longest));
}

TEST(TheGreenEyeTakesAPotThatNoCannonHits) {
  Diver diver;
  diver.raze().HasFlippers = true;
  const auto to = [&](float column, float row) { diver.walkTo(column * 64 + 32, row * 64 + 32); };
  const auto moveWater = [&] { diver.strike(*Diver::thing("SwitchPipe")), diver.wait(150); };
  // Numbers for thing: the first two pick gates, the third picks a lever. The two 1s belong to
  // different lists.
  enum { PotsGate = 1, Cage = 2, DrownedLever = 1 };

  for (const bool drawsShot : {false, true}) {
    diver.enter("revaze-18.tmx", 25);
    moveWater();
    // The second round may find the gate open already, and then the lever is left alone.
    if (!Diver::isOpen(PotsGate)) diver.strike(*Diver::thing("SwitchBasic", DrownedLever));
    expect(Diver::isOpen(PotsGate), true);
    moveWater();

    const LevelObject& pot = *Diver::thing("PickUpableGeneric", 1);
    diver.walkTo(pot.Position.X, pot.Position.Z + 60), diver.hold(Up, 15);
    diver.press(A), diver.wait(40);
    to(2.5f, 7);
    // Steps into the lane and back out, so the shot is spent before she crosses. Without this the
    // pot must be lost at the first bridge.
    if (drawsShot) to(2.5f, 8), to(2.5f, 7), diver.wait(40);
    to(2.5f, 8), to(10, 8);
    expect(diver.raze().PickedUpObject, drawsShot, "over the first bridge");
    if (!drawsShot) continue;

    to(12, 6), to(20, 6);
    // The spot is worked out from the plate's middle, and she stands 56 units below it to put the
    // pot down on it.
    const Rectangle plate = Diver::thing("SwitchPressure")->GetRectangle();
    diver.walkTo(float(plate.X + plate.Width / 2), float(plate.Y + plate.Height / 2 + 56));
    diver.hold(Up, 2), diver.wait(10);
    diver.press(A), diver.wait(60);
    to(11, 6);
    expect(Diver::isOpen(Cage), true);
  }
  diver.take(*Diver::thing("Chest_Small"));
  expect(Game1::Globals->foundGreenGem, true);
}

TEST(NoWallIsLeftAtTheEndsOfTheCapstansBridgeWhenTheWaterFalls) {
  Diver diver;
  diver.raze().HasFlippers = true;
  diver.enter("revaze-12.tmx", 24);
  const auto moveWater = [&] { diver.strike(*Diver::thing("SwitchPipe")), diver.wait(150); };
  // The room may be entered at either height. Raising the water first makes the next pull a fall,
  // which is the case under test.
  if (!Game1::WaterLevelUp) moveWater();
  moveWater();
  expect(Game1::WaterLevelUp, false);
  diver.walkTo(17.6f * 64, 5.5f * 64);
  diver.hold(Left, 60);
  expect(diver.raze().Position.X < 16.5f * 64, true);
}

TEST(ADrownedLeverIsOutOfReachFromTheShore) {
  Diver diver;
  diver.raze().HasFlippers = true;
  const struct {
    const char* level;
    int door, lever;
    Vector2 shore;
    Pad::Button way;
  } rows[] = {{"revaze-18.tmx", 25, 1, {11.5f, 10.8f}, Down}, {"revaze-6.tmx", 19, 0, {6.3f, 10.5f}, Up}};
  for (const auto& row : rows) {
    diver.enter(row.level, row.door);
    expect(Game1::WaterLevelUp, true, row.level);
    diver.walkTo(row.shore.X * 64, row.shore.Y * 64);
    diver.hold(row.way, 2);
    diver.press(A), diver.wait(60);
    expect(Diver::thing("SwitchBasic", row.lever)->Velocity.Y, 0.f, row.level);
  }
}

TEST(HerFalconLeavesTheTideAlone) {
  Diver diver;
  diver.raze().HasFlippers = true;
  diver.go("revaze-9.tmx", Globaler::lab_headToTop, 16);
  diver.raze().Ability[0] = makeItem("E_Falcon");
  diver.wait(60);
  diver.walkTo(15.5f * 64, 8.5f * 64);
  // Taken before the falcon flies. The loss of energy proves that it was sent, so an unchanged
  // tide is no empty result.
  const bool wasHigh = Game1::WaterLevelUp;
  diver.hold(Down, 2), diver.wait(4);
  const float energy = diver.raze().Energy;
  diver.press(B), diver.wait(10);
  expect(diver.raze().Energy < energy, true, "it is sent");
  diver.wait(150);
  expect(Game1::WaterLevelUp, wasHigh);
}

// The ceiling comes down on the ledges, but not while she shows what she has won there.
TEST(NoBlockHangsOverTheOctopussHeart) {
  Knight game("revaze-octopus.tmx", {.door = 6, .objective = Globaler::jungles_revazeGetEyes});
  game.wait(60), game.read(), game.hold(Up, 90);
  expect(game.readUntil([] { return Knight::foe("BossOctopus") && Knight::isFree(); }), true);
  // She is kept on the ledge long enough for blocks to fall, since the later check for none would
  // mean little without some first.
  game.rush({1400, 0, 640}, 200), game.wait(100);
  expect(Hero::all("FallingBlock").empty(), false, "she stays on the ledge");
  Enemy& octopus = *Knight::foe("BossOctopus");
  // Ends the fight at once by hand, then waits for the octopus to be gone before looking at her
  // pose.
  octopus.Health = 0;
  octopus.Die();
  for (int i = 0; i < 200 && octopus.Alive; ++i) game.wait(1);
  expect(game.raze().CurrentAnimation == Animations::GetItem, true);
  expect(Hero::all("FallingBlock").empty(), true, "all have come down");
  game.wait(200);
  expect(Hero::all("FallingBlock").empty(), true, "and none follows as she reads");
}
