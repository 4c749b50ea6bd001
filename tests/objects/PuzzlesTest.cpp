/*
 * Checks the puzzles that open gates: switches, plates, lines, stones, water, beams, light and
 * rails, along with what stays solved after she leaves. Hall places the pieces by cell and links
 * them by a shared IDNumber; a piece is then struck, stood on or charged, and the gate's
 * Velocity.Y tells the outcome, 1 for shut and 0 for open. The last scenes build small levels
 * through Journey instead, because only leaving and returning shows what is remembered.
 */
#include <algorithm>

#include "Journey.h"
#include "Room.h"
#include "Test.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "state/PermaListItem.h"

namespace {

using Properties = std::initializer_list<std::pair<const char*, const char*>>;

// Places things by their level parameters, with the number 7 and so on.
struct Hall : Room {
  using Room::Room;

  LevelObject& put(std::string_view kind, float column, float row, Properties properties = {}) {
    // Whole numbers give the middle of a cell, 5 becoming 352. A half gives the corner of the next
    // one: 4.5 becomes 320, where cell 5 begins.
    LevelObject& thing = level().place(KindName(kind), {column * 64 + 32, 0, row * 64 + 32});
    // Set before the properties, so that an IDNumber among them replaces the 7, and before Init,
    // which has to see the final values.
    thing.IDNumber = 7;
    for (auto [key, value] : properties) Level::set(thing, key, value);
    thing.Init();
    return thing;
  }
  LevelObject& gate(const char* shut = "1") { return put("DoorGate", 1, 1, {{"VelocityY", shut}}); }
  void strike(LevelObject& thing, WeaponTypes type = WeaponTypes::Sword) {
    // Things ignore a stroke that has already hit them, so each strike must begin a new one.
    raze().newStroke();
    thing.WeaponCollision(1, type);
  }
  // Sets her down without a walk between the cells, so the cells on the way are not touched. The
  // two updates let the things there notice her.
  void standOn(float column, float row) {
    raze().Position = {column * 64 + 32, 0, row * 64 + 32};
    play(2);
  }
  void walk(std::initializer_list<Point> cells) {
    for (Point cell : cells) standOn(float(cell.X), float(cell.Y));
  }
};

}  // namespace

TEST(SwitchesMoveTheGatesOfTheirNumber) {
  const struct {
    const char *about, *kind;
    Properties properties;
    WeaponTypes by;
    int wait;
    float gate;
  } rows[] = {{"a lever", "SwitchBasic", {}, WeaponTypes::Sword, 1, 0},
              {"one that bombs don't move", "SwitchBasic", {{"Row", "1"}}, WeaponTypes::Bomb, 1, 1},
              {"a crystal", "SwitchHit", {}, WeaponTypes::Magic, 1, 0},
              {"an ornament", "SwitchHit", {{"VelocityY", "4"}}, WeaponTypes::Sword, 1, 1},
              {"for a while", "SwitchHit", {{"SH_hasTimer", "True"}}, WeaponTypes::Sword, 290, 0},
              {"and no longer", "SwitchHit", {{"SH_hasTimer", "True"}}, WeaponTypes::Sword, 320, 1},
              {"another number", "SwitchHit", {{"IDNumber", "8"}}, WeaponTypes::Sword, 1, 1}};
  for (const auto& row : rows) {
    Hall hall;
    LevelObject& gate = hall.gate();
    LevelObject& thing = hall.put(row.kind, 5, 5, row.properties);
    hall.strike(thing, row.by);
    // Without newStroke this must have no effect; a lever would otherwise swing back and shut the
    // gate again.
    thing.WeaponCollision(1, row.by);  // the same stroke again
    // The timed crystal is still lit after 290 updates and out after 320, so its time ends between
    // the two.
    hall.play(row.wait);
    expect(gate.Velocity.Y, row.gate, row.about);
  }
}

TEST(TheGraveyardsGatesOpenFromBothSides) {
  for (const Pad::Button way : {Up, Down}) {
    Hall hall;
    // 140 units from her either way, so the same walk brings her to the gate from below or from
    // above.
    const LevelObject& gate = hall.level().place("CemeteryGate", {640, 0, way == Up ? 500 : 780});
    hall.play(60, {way});
    expect(gate.Collidable && hall.raze().ShowOpenButton, true);
    hall.play(1, {A});
    hall.play(60);
    expect(gate.Collidable, false);
  }
}

TEST(CrystalsHitInTimeStayLit) {
  Hall hall;
  LevelObject& gate = hall.gate();
  LevelObject* crystals[3];
  for (int i = 0; i < 3; ++i)
    crystals[i] = &hall.put("SwitchHit", 5.f + float(i), 5, {{"SH_hasTimer", "True"}, {"SH_group", "True"}});
  hall.strike(*crystals[0]);
  // Long enough for the first crystal to go out, as the timed switch above does by 320 updates.
  hall.play(320);
  hall.strike(*crystals[1]);
  hall.strike(*crystals[2]);
  expect(gate.Velocity.Y, 1.f, "the first has gone out");
  hall.strike(*crystals[0]);
  expect(gate.Velocity.Y, 0.f);
  // Outlasts the timer, so a crystal that was not locked by the full group would go out and shut
  // the gate.
  hall.play(400);
  expect(gate.Velocity.Y, 0.f);
  for (LevelObject* crystal : crystals) expect(steps::SwitchHit::isLocked(*crystal), true);
}

TEST(AGroupOfCrystalsNeverShutsItsGate) {
  Hall hall;
  LevelObject& gate = hall.gate();
  LevelObject& first = hall.put("SwitchHit", 5, 5, {{"SH_group", "True"}});
  LevelObject& last = hall.put("SwitchHit", 7, 5, {{"SH_group", "True"}});
  // The last crystal is struck three times, with a second between the strokes. The first completes
  // the group, and the other two would shut the gate if a solved group could still be switched.
  for (LevelObject* crystal : {&first, &last, &last, &last}) {
    hall.strike(*crystal);
    hall.play(60);
    expect(gate.Velocity.Y, crystal == &first ? 1.f : 0.f);
  }
}

TEST(PlatesFeelWhatLiesOnThem) {
  Hall hall;
  LevelObject& gate = hall.gate();
  LevelObject& plate = hall.put("SwitchPressure", 4.5f, 4.5f);
  // The plate notices her at once, but in the first second the gate does not follow. That is why
  // she has to step off, wait 60 updates and come back.
  hall.standOn(5, 5);
  expect(plate.Frame, 1);
  expect(gate.Velocity.Y, 1.f, "it begins to act after a second");
  hall.standOn(9, 9);
  hall.play(60);
  hall.standOn(5, 5);
  expect(gate.Velocity.Y, 0.f);
  hall.standOn(9, 9);
  expect(gate.Velocity.Y, 1.f);

  LevelObject& other = hall.put("DoorGate", 2, 1, {{"VelocityY", "1"}, {"IDNumber", "8"}});
  for (float x : {10.5f, 12.5f})
    hall.put("SwitchPressure", x, 4.5f, {{"SP_group", "True"}, {"IDNumber", "8"}});
  hall.play(60);
  // The pot holds down one plate of the pair, so she needs to stand only on the other.
  LevelObject& pot = hall.put("PickUpableGeneric", 11, 5);
  hall.play(2);
  expect(other.Velocity.Y, 1.f);
  hall.standOn(13, 5);
  expect(other.Velocity.Y, 0.f, "with the last one");
  // With the pot gone and her away, both plates are free. Loading them a second time must leave
  // the gate open and not switch it back.
  pot.Alive = false;
  hall.standOn(9, 9);
  hall.put("PickUpableGeneric", 11, 5);
  hall.standOn(13, 5);
  expect(other.Velocity.Y, 0.f, "for good");
}

TEST(ABridgeTurnsOverTheWater) {
  for (const char* name : {"room.tmx", "castle-3.tmx"}) {
    Hall hall(name);
    const bool pit = name[0] == 'c';
    LevelObject& bridge = hall.put("SpinBridge", 10, 10, {{"Row", "1"}});
    hall.play(1);
    steps::SpinBridge::RotateBridge(bridge);
    // Mind the order: at() takes the row first and then the column, while ground() takes the
    // column first.
    const Grid<int>& grid = hall.level().Grid_Collision;
    expect(grid.at(10, 12), pit ? int(ground::Pit) : 19);
    expect(grid.at(10, 11), pit ? int(ground::Pit) : int(ground::DeepWater));
    // Turned, the bridge fills column 10 from row 8 to row 12, five cells, and what lies beneath
    // shows again at its old ends.
    for (int row = 8; row <= 12; ++row) expect(grid.at(row, 10), int(ground::Platform));
    steps::SpinBridge::RotateBridge(bridge);
    expect(grid.at(10, 12), int(ground::Platform));
  }
}

TEST(ALineTurnsRunsStraightAndClosesOrIsErased) {
  const struct {
    const char* about;
    std::vector<Point> way;
    float gate;
  } rows[] = {{"round", {{5, 5}, {6, 5}, {7, 5}, {7, 6}, {7, 7}, {6, 7}, {5, 7}, {5, 6}, {5, 5}, {5, 5}}, 0},
              {"a mark is left out", {{5, 5}, {6, 5}, {6, 6}, {5, 6}, {5, 5}, {5, 5}}, 1},
              {"back", {{5, 5}, {6, 5}, {5, 5}, {5, 5}}, 1}};
  for (const auto& row : rows) {
    Hall hall;
    LevelObject& gate = hall.gate();
    // Indexed by z and then x. The round way turns at each 1 and runs straight through each 2,
    // starting and ending at the 20. The short way closes too but leaves out the 1s and 2s, so the
    // gate stays shut.
    const int kinds[3][3] = {{20, 0, 1}, {0, 0, 2}, {1, 2, 1}};
    for (int z = 0; z < 3; ++z)
      for (int x = 0; x < 3; ++x)
        hall.put("StraightOrTurn", 5.f + float(x), 5.f + float(z)).Frame = kinds[z][x];
    for (Point cell : row.way) hall.standOn(float(cell.X), float(cell.Y));
    expect(gate.Velocity.Y, row.gate, row.about);
  }
}

TEST(AFloorToBeTroddenOnce) {
  Hall hall;
  LevelObject& gate = hall.gate();
  // The floor covers cells 5 to 8 of row 5, and the piece with Frame 2, where she begins, is the
  // one to which she is sent back.
  for (int x = 0; x < 4; ++x) hall.put("PuzzlePlatform", 4.5f + float(x), 4.5f).Frame = x == 0 ? 2 : 0;
  hall.walk({{5, 5}, {6, 5}, {7, 5}});
  hall.play(12);
  hall.standOn(6, 5);
  // Cell 6 had been trodden before, so going back to it fails the puzzle.
  expect(hall.raze().ResettingAfterPuzzleFail, 1);
  hall.play(90);
  expect(hall.raze().Position, Vector3{352, 0, 352}, "back at the start");
  // Cell 9 lies beyond the floor, so she has left the last piece when the gate is checked.
  hall.walk({{6, 5}, {7, 5}, {8, 5}, {9, 5}});
  hall.play(12);
  expect(gate.Velocity.Y, 0.f);
  hall.play(12);
  // The same step back that failed before must do nothing once the floor is solved.
  hall.walk({{8, 5}, {7, 5}});
  expect(hall.raze().ResettingAfterPuzzleFail, 0, "it is safe now");
}

// The stones are struck as they have sung.
TEST(StonesSingAndListen) {
  Hall hall;
  LevelObject& gate = hall.put("DoorGate", 1, 1, {{"VelocityY", "1"}, {"IDNumber", "2"}});
  std::vector<LevelObject*> stones;
  for (int note = 0; note < 4; ++note) {
    stones.push_back(&hall.put("SingingStone", 5.f + 2 * float(note), 5));
    // Here the number is the stone's note and not a link to a gate, so it replaces the 7 that put
    // has set.
    stones.back()->IDNumber = note;
  }
  hall.put("SingingStoneController", 5, 9, {{"IDNumber", "2"}});
  const auto listen = [&](int notes) {
    std::vector<int> tune;
    while (int(tune.size()) < notes) {
      hall.play(1);
      for (int note = 0; note < 4; ++note)
        if (stones[note]->Frame == 1 && stones[note]->Timer == 0) tune.push_back(note);
    }
    hall.play(70);
    return tune;
  };
  const auto repeat = [&](const std::vector<int>& tune) {
    for (int note : tune) {
      hall.strike(*stones[note]);
      hall.play(30);
    }
  };
  std::vector<int> first = listen(3);
  // The next note round, modulo 4, is never the right first one: after 3 it takes 0.
  hall.strike(*stones[(first[0] + 1) % 4]);
  expect(hall.raze().RemovePlayerControls, true, "a wrong one: it shows another tune");
  // A mistake brings a new tune of three, and that one has to be heard again; the first tune is of
  // no more use. Once it is repeated a tune of four follows, and only that one opens the gate.
  repeat(listen(3));
  repeat(listen(4));
  expect(gate.Velocity.Y, 1.f);
  hall.play(160);
  expect(gate.Velocity.Y, 0.f);
  expect(hall.raze().RemovePlayerControls, false);
}

TEST(WaterRunsThroughThePipes) {
  Hall hall;
  LevelObject& gate = hall.gate();
  // The spout stands three cells above the corner, and the second rotator three cells to its
  // right. The two switches lie three cells beyond that one, to the right and below.
  hall.put("WaterGenerator", 3, 3, {{"Frame", "2"}});
  LevelObject& corner = hall.put("WaterRotator", 3, 6, {{"Frame", "1"}, {"Row", "3"}});
  hall.put("WaterRotator", 6, 6, {{"Frame", "2"}, {"Row", "1"}});
  LevelObject& one = hall.put("WaterSwitch", 9, 6);
  hall.put("WaterSwitch", 6, 9);
  hall.play(300);
  expect(one.Frame, 0, "it runs the other way");
  // One blow turns the corner from Row 3 round to Row 0, and the water reaches the second rotator.
  hall.strike(corner);
  hall.play(300);
  expect(steps::WaterSwitch::isOn(one), true);
  expect(gate.Velocity.Y, 0.f);
  hall.strike(corner);
  // Another turn would have changed the Row, so 0 shows that the solved pipes no longer move.
  expect(corner.Row, 0, "locked");
  hall.play(200);
  expect(Game1::Particles.size(), 0, "the spout has stopped");
}

TEST(BeamsMayNotCross) {
  Hall hall;
  LevelObject& gate = hall.gate();
  // The parameters count the directions as 1 up, 2 right, 3 down and 4 left. Each node shines at
  // the one across, so the two beams would meet in cell 7, 7.
  LevelObject& left = hall.put("ConduitNode", 5, 7, {{"CN_laser2", "4"}});
  hall.put("ConduitNode", 9, 7, {{"CN_laser4", "4"}});
  LevelObject& top = hall.put("ConduitNode", 7, 5, {{"CN_laser3", "4"}});
  LevelObject& bottom = hall.put("ConduitNode", 7, 9, {{"CN_laser1", "4"}});
  const auto strikeFrom = [&](LevelObject& node, int way) {
    // She stands a cell behind the node, on the side away from where she looks. Direction 2 is
    // right, so she stands 64 units to its left. The index needs directions from 1 to 4.
    constexpr Vector3 behind[] = {{0, 0, 64}, {-64, 0, 0}, {0, 0, -64}, {64, 0, 0}};
    hall.raze().Position = node.Position + behind[way - 1];
    hall.raze().Direction = way;
    hall.strike(node);
    hall.play(3);
  };
  strikeFrom(left, facing::Right);
  expect(left.Frame, 1);
  strikeFrom(top, facing::Down);
  expect(top.Frame, 0, "refused");
  // With Velocity.X cleared the upright pair no longer counts, and the single level beam is enough
  // for the gate.
  bottom.Velocity.X = top.Velocity.X = 0;
  hall.play(3);
  expect(gate.Velocity.Y, 0.f);
}

TEST(LightBurstsItsTurrets) {
  Hall hall;
  LevelObject& gate = hall.gate();
  LevelObject& turret = hall.put("LaserShooter", 9, 5);
  LevelObject* receivers[] = {&hall.put("SwitchLaser", 5, 5), &hall.put("SwitchLaser", 7, 5)};
  for (LevelObject* receiver : receivers) {
    // Looked at before each receiver is charged, so the second time it shows that one lit receiver
    // does not burst the turret.
    expect(turret.Alive, true);
    // Charged once per update in place of a beam. The frame must still be 0 before the 31st charge
    // and 1 after it.
    for (int i = 0; i < 31; ++i) {
      expect(receiver->Frame, 0);
      steps::SwitchLaser::ChargeMe(*receiver);
      hall.play(1);
    }
    expect(receiver->Frame, 1);
    hall.play(40);
  }
  expect(turret.Alive, false);
  expect(gate.Velocity.Y, 0.f);
}

TEST(ACartFollowsTheRails) {
  Hall hall;
  for (int x = 5; x <= 9; ++x) hall.ground(x, 10, ground::Track);
  for (int z = 12; z <= 14; ++z) hall.ground(10, z, ground::Track);
  LevelObject& junction = hall.put("TrackJunction", 10, 10, {{"TJ_a3", "True"}, {"Frame", "0"}});
  LevelObject& lever = hall.put("TrackSwitch", 14, 5);
  hall.put("MineCart", 5, 10);
  // Takes in 20 cells each way, so the whole track is in view.
  Game1::CamRect = {0, 0, 1280, 1280};
  hall.play(1);
  hall.strike(lever);
  // Two blows take the junction from Frame 0 to Frame 2, which joins the rails from the left to
  // those going down.
  hall.strike(lever);
  expect(junction.Frame, 2, "down and left");
  hall.raze().Position = {352, 0, 624};
  hall.raze().Direction = facing::Down;
  Game1::Narrator->DLines.emplace_back();
  hall.play(2, {Pad::A_Button});
  expect(hall.raze().MineCartPre, 0, "the press was for grandfather");
  Game1::Narrator->DLines.clear();
  // An update with A released, so that the next A is a new press and not the one that the talk has
  // used up.
  hall.play(1);
  hall.play(2, {Pad::A_Button});
  expect(hall.raze().MineCartPre, 1);
  hall.play(30);
  hall.raze().Direction = facing::Right;
  hall.play(200);
  expect(hall.raze().InMineCart, false);
  int carts = 0;
  eachThing("MineCart", [&](LevelObject& cart) {
    ++carts;
    // She boards at column 5 of row 10 and can get to row 14 only through the junction, so this
    // cell proves the turn as well.
    expect(Level::cellOf(cart.Position) == Point{10, 14}, true, "where the rails end");
  });
  expect(carts, 1);
}

TEST(AFloatingBridgeBarsTheWayAtLowWater) {
  Hall hall;
  // Set before the bridge is placed, so that its Init already finds low water.
  Game1::WaterLevelUp = false;
  LevelObject& bridge = hall.put("BarrierBridge", 4.5f, 4.5f, {{"SizeY", "3"}});
  // At low water it is 3 cells long, 192 units. High water adds one cell at either end, which
  // gives 320 and moves the top from 320 to 256.
  const Rectangle low{320, 320, 64, 192}, high{320, 256, 64, 320};
  expect(bridge.GetRectangle() == low, true);
  Game1::WaterLevelUp = true;
  hall.play(40);
  // The whole way takes at most 80 updates, and the bridge must go on barring the way until it has
  // risen.
  expect(bridge.Collidable, true, "half way up");
  hall.play(40);
  expect(bridge.GetRectangle() == high, true);
  expect(bridge.Collidable, false);
  Game1::WaterLevelUp = false;
  hall.play(80);
  expect(bridge.GetRectangle() == low, true);
  expect(bridge.Collidable, true);
}

TEST(BlocksPushedToTheirPlacesStayThere) {
  Journey journey;
  journey.build("a.tmx",
                thing("DoorGate", 16, 16, {{"IDNumber", "5"}, {"VelocityY", "1"}}) +
                    thing("PuzzlePlatform", 32, 64, {{"IDNumber", "5"}, {"Frame", "2"}}) +
                    thing("SwitchPressure", 96, 64, {{"IDNumber", "5"}, {"SP_group", "True"}, {"Row", "6"}}) +
                    thing("PushBlock", 160, 64, {{"IDNumber", "5"}}));
  journey.build("b.tmx");
  journey.go("a.tmx");
  // Plates begin to act only after a second, so the block may not lie on one before that.
  journey.wait(70);
  // Level units count four to one, so this puts the block right onto the plate at 96, away from
  // its own 160.
  eachThing("PushBlock", [](LevelObject& block) { block.Position.X = 96 * 4; });
  journey.wait(40);
  // The first round looks before she leaves, the other two after she has returned. A single block
  // at 384 then means that it was neither doubled nor put back to 640.
  for (int visit = 0; visit < 3; ++visit) {
    int blocks = 0;
    eachThing("DoorGate", [](LevelObject& gate) { expect(gate.Velocity.Y, 0.f); });
    eachThing("PushBlock", [&](LevelObject& block) {
      ++blocks;
      expect(block.Position.X, 96.f * 4);
      expect(block.Frame, 1, "golden");
    });
    expect(blocks, 1);
    journey.go("b.tmx");
    journey.go("a.tmx");
    journey.wait(3);
  }
}

// What she has solved is so when she returns, and opens nothing a second time.
TEST(SolvedPuzzlesStaySolved) {
  Journey journey;
  std::string things =
      thing("DoorGate", 16, 16, {{"IDNumber", "1"}, {"VelocityY", "1"}}) +
      thing("DoorGate", 48, 16, {{"IDNumber", "2"}, {"VelocityY", "1"}}) +
      thing("FirePot", 104, 40, {{"IDNumber", "1"}}) + thing("Brazier", 136, 40) +
      thing("WaterSwitch", 168, 40, {{"IDNumber", "2"}}) + thing("SpinBridge", 248, 104) +
      thing("SwitchHit", 200, 40, {{"IDNumber", "3"}, {"SH_hasTimer", "True"}, {"SH_group", "True"}});
  journey.build("a.tmx", things);
  journey.build("b.tmx");
  journey.go("a.tmx");
  const auto all = [](auto act) {
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) act(*thing);
  };
  // Each deed is tried on each thing and takes effect only where it belongs. The WaterSwitch gets
  // no water, so gate 2 must stay shut, while the lit FirePot opens gate 1.
  all([](LevelObject& thing) {
    thing.Burn();
    steps::SpinBridge::RotateBridge(thing);
    if (thing.Name == "SwitchHit") thing.WeaponCollision(1, WeaponTypes::Sword);
  });
  journey.wait(2);
  for (int visit = 0; visit < 2; ++visit) {
    all([&](LevelObject& thing) {
      if (thing.Name == "DoorGate") expect(thing.Velocity.Y, thing.IDNumber == 1 ? 0.f : 1.f, "the gate");
      if (thing.Name == "FirePot" || thing.Name == "Brazier") expect(thing.Frame > 0, true, thing.Name);
      if (thing.Name == "SpinBridge") expect(thing.Row, 1);
      // The crystal is the only one of its group, so a single stroke completes and locks it.
      if (thing.Name == "SwitchHit") expect(steps::SwitchHit::isLocked(thing), true);
    });
    journey.go("b.tmx");
    journey.go("a.tmx");
    journey.wait(2);
  }
}

TEST(SheTurnsBackAndStillCameByTheSameDoor) {
  Journey journey;
  journey.build("a.tmx",
                thing("CantLeaveBox", 200, 0, {{"IDNumber", "1"}, {"InitNum", "4"}, {"SizeZ", "190"}}));
  // She comes in by door 5, and this number has to survive the attempt to leave.
  journey.go("a.tmx", 5);
  Player& raze = *Game1::player;
  raze.Position = {640, 0, 374};
  journey.wait(60);
  Pad::press(Right);
  // The box at 200 lies at x 800 in the room, so she is stopped a little before or at it.
  // EnteringDoor marks the time in which she is led back.
  for (int i = 0; i < 100 && !raze.EnteringDoor; ++i) journey.wait(1);
  Pad::release(Right);
  const float edge = raze.Position.X;
  expect(edge > 770, true);
  for (int i = 0; i < 200 && raze.EnteringDoor; ++i) journey.press(A);  // she reads on
  journey.wait(1);
  // She must have been walked back by more than 25 units, or the next step to the right would only
  // start the talk again.
  expect(raze.Position.X < edge - 25, true);
  expect(Game1::FadeNewDoorNumber, 5);
  expect(Game1::FadeNewDoorType, 0);
}
