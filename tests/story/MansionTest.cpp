/*
 * Tries the rooms of the mansion, and two outside it, in ways the plain route leaves out: throws
 * from afar, early starts, second visits and puzzles done in a clumsy way. Most tests enter a room
 * by a numbered door, follow a fixed path and then read the gates, her cell or her health. Where
 * timing is the point, the same path is walked patiently and in haste, and only one of the two may
 * leave her unhurt. One game often serves several visits, so thrown switches and story flags carry
 * over while enter() sets up the room again. Waits are counted in updates and belong to what is
 * tested.
 */
#include <algorithm>
#include <tuple>
#include <vector>

#include "Solver.h"
#include "Test.h"
#include "core/things/Find.h"
#include "state/Globaler.h"

// What the story's own way through the haunted mansion and the woods round it doesn't show.

namespace {

struct Mansion : Solver {
  Mansion() : Solver("mansion-1.tmx", Globaler::dark_openBossDoor) { raze().Energy = raze().MaxEnergy = 100; }

  // Counts only in the level that is loaded now. A gate that is shut is told by its vertical
  // Velocity, which is 0 when it is open.
  int shutGates() {
    int count = 0;
    eachThing("DoorGate", [&](const LevelObject& gate) { count += gate.Velocity.Y != 0; });
    return count;
  }
};

}  // namespace

// The boomerang flies over walls: only distance keeps it from the west wing's switches.
TEST(NoThrowSparesHerTheWestWing) {
  constexpr struct {
    std::string_view level;
    int door;
    Point from;
    Pad::Button way;
  } throws[] = {{"mansion-1.tmx", 1, {3, 11}, Up},
                {"mansion-1.tmx", 1, {10, 5}, Left},
                {"mansion-2.tmx", 2, {14, 10}, Up}};
  Mansion game;
  game.raze().Ability[0] = makeItem("E_Boomerang");
  for (const auto& each : throws) {
    game.enter(each.level, each.door);
    game.walkTo(float(each.from.X * 64 + 32), float(each.from.Y * 64 + 32));
    // Walking on for 40 updates brings her as near to the switch as the room lets her, so the
    // throw is tried from its best place.
    game.hold(each.way, 40);
    game.press(B);
    game.wait(150);
    expect(game.shutGates(), 1, each.level);
  }
}

TEST(ThePantrysWebsKeepHerFromItsFarBank) {
  Mansion game;
  game.raze().Ability[0] = makeItem("E_GrappleHook");
  game.raze().Ability[1] = makeItem("E_Torch");
  game.enter("mansion-6.tmx", 4);
  // She starts at 736, which is in column 11, so a column above 14 means that the hook has pulled
  // her over the gap. Asked once before the fire and once after it, from the same spot.
  const auto hooksAcross = [&] {
    game.walkTo(736, 480);
    game.hold(Right, 1);
    game.press(B);
    game.wait(90);
    return game.cell().X > 14;
  };
  expect(hooksAcross(), false);
  game.walkTo(700, 300);
  game.hold(Right, 10);
  // B uses Ability[0] and C uses Ability[1], so this is the torch and not the hook.
  game.hold(C, 60);
  game.wait(120);
  expect(hooksAcross(), true, "the fire has run over the hole");
}

TEST(SheStepsOutFromUnderTheParloursChest) {
  Mansion game;
  game.enter("mansion-4.tmx", 11);
  std::vector<LevelObject*> tiles = Hero::all("FlipPuzzle");
  const LevelObject* last = tiles[1];  // beside the place where the chest comes down
  // False sorts before true, so the tiles that share a mark with the last one come at the end, and
  // it comes behind them all. The others are grouped by their mark: with marks 2, 1, 3, 1, 2, 3
  // and a last one of mark 3, the order becomes 1, 1, 2, 2, 3, 3.
  std::ranges::sort(tiles, {}, [=](const LevelObject* tile) {
    return std::tuple(tile->Velocity.X == last->Velocity.X, tile->Velocity.X, tile == last);
  });
  for (size_t i = 0; i < tiles.size(); ++i) {
    game.walkTo(tiles[i]->Position.X, tiles[i]->Position.Z, 14);
    // She steps back to depth 1280 after each tile, so that she doesn't cross others on her way to
    // the next. After the last one she goes to the middle column instead, out from under the
    // chest.
    game.walkTo(tiles[i] == last ? 640 : tiles[i]->Position.X, 1280, 14);
    // Every second tile completes a pair, which gets a second's pause before the next one is
    // trodden.
    if (i % 2 && tiles[i] != last) game.wait(60);
  }
  const auto isDown = [] {
    const auto chests = Hero::all("Chest_Small");
    return !chests.empty() && chests[0]->Position.Y < 40;
  };
  for (int i = 0; i < 300 && !isDown(); ++i) game.wait(1);
  expect(isDown(), true);
  // Both rectangles are taken once the chest is nearly on the floor, when an overlap would mean
  // that it has come down on her.
  expect(game.thing("Chest_Small").GetRectangle().Intersects(game.raze().GetRectangle()), false);
}

TEST(SheHopsOutOfTheParloursBay) {
  Mansion game;
  game.enter("mansion-4.tmx", 11);
  game.walkTo(1120, 1170);
  game.hold(Down, 70);
  game.wait(60);
  // From depth 1170, in row 18, the jump must bring her below row 20. The same check after 120
  // updates of walking up shows that the ledge lets her pass one way only.
  expect(game.cell().Y > 20, true);
  game.hold(Up, 120);
  expect(game.cell().Y > 20, true, "and not back");
}

// Without her lantern: she lets them follow her to where the light passes.
TEST(TheWanderingMoonUndoesTheGhostsThatSheGathers) {
  Champion game("mansion-9.tmx", Globaler::dark_headToVlad, 12);
  const auto ghosts = [] { return Game1::CurrentLevel->Enemies.size(); };
  expect(ghosts(), 6u);
  game.wait(240);
  // She has done nothing but wait, so the light alone has undone the first of the six.
  expect(ghosts(), 5u, "the first shows her how");
  expect(game.raze().Health, 20);
  for (int turns = 0; turns < 60 && ghosts() > 0; ++turns) {
    game.raze().Health = 20;
    const Vector3 ghost = Game1::CurrentLevel->Enemies[0]->Position;
    // The wide tolerance of 128 lets her stop as soon as the ghost is near enough to follow,
    // without running into it.
    game.walkTo(ghost.X, ghost.Z, 128);
    game.walkTo(1056, 640);
    game.wait(120);
  }
  expect(ghosts(), 0u);
}

TEST(ShortCutsOpenFromTheirFarSide) {
  constexpr struct {
    std::string_view level;
    int door;
    Point inside, lever;
  } ways[] = {{"mansion-2.tmx", 7, {14, 3}, {16, 3}}, {"mansion-17.tmx", 21, {1, 9}, {1, 5}}};
  Mansion game;
  for (const auto& way : ways) {
    game.enter(way.level, way.door);
    game.walk({way.inside});
    game.strike(way.lever.X, way.lever.Y);
    expect(game.shutGates(), 0, way.level);
    // The frame is remembered instead of a fixed number, so the check after coming back asks only
    // that the lever has not changed.
    const int thrown = game.thing("SwitchBasic").Frame;
    game.enter(way.level, way.door);
    expect(game.thing("SwitchBasic").Frame, thrown, "and is so another time");
  }
}

TEST(OneOfTwoGatesStaysShutUntilSheHasPassed) {
  Mansion game;
  game.enter("mansion-4.tmx", 11);
  game.walkTo(160, 1500);
  game.hold(Up, 2);
  game.press(A);
  game.wait(30);
  game.enter("mansion-3.tmx", 11);
  game.enter("mansion-4.tmx", 11);
  // The two visits before this leave both gates shut again, so a strike from this side opens
  // nothing that lasts.
  expect(game.shutGates(), 2, "she has struck the crystal, gone and come again");
  game.walkTo(160, 1500);
  game.hold(Up, 2);
  game.press(A);
  game.wait(30);
  expect(game.shutGates(), 2, "and struck it again");

  game.enter("mansion-4.tmx", 13);
  game.walkTo(1120, 1170);
  // Unlike before, she has hopped down into the bay before she strikes, and now the same blow
  // opens both gates.
  game.hold(Down, 70);
  game.wait(60);
  game.walkTo(160, 1500);
  game.hold(Up, 2);
  game.press(A);
  game.wait(30);
  expect(game.cell() == Point{2, 23}, true, "the way home");
  expect(game.shutGates(), 0, "the crystal has done its work");
}

// The beacon lasts six seconds, and the traps must leave her a way in that time, without a roll or a throw.
TEST(WhoStartsAtTheRightMomentOutrunsTheBeaconUnhurt) {
  constexpr struct {
    std::string_view level;
    int door;
    Vector2 beacon;
    Point corner;
  } races[] = {{"mansion-10.tmx", 13, {224, 352}, {3, 5}}, {"mansion-14.tmx", 17, {400, 280}, {6, 8}}};
  Mansion game;
  game.raze().Ability[0] = makeItem("E_RexTeleport");
  for (const auto& race : races) {
    bool isThrough = false;
    // The traps run in a rhythm, so twelve starting moments from 10 to 230 updates are tried, each
    // in a freshly entered room. One moment that brings her through unhurt is enough.
    for (int delay = 10; delay < 240 && !isThrough; delay += 20) {
      game.enter(race.level, race.door);
      game.raze().Health = 20;
      game.raze().Energy = 100;
      game.walkTo(race.beacon.X, race.beacon.Y);
      game.wait(delay);
      // The first press sets the beacon and the later one brings her back to it, so the whole run
      // between the two has to fit into its six seconds.
      game.press(B);
      game.wait(35);
      game.walk({race.corner, {15, race.corner.Y}});
      Pad::press(Right);
      game.hold(Up, 40);
      Pad::release(Right);
      game.hold(Up, 16);
      // Any wound spoils this attempt, and the next delay begins again at the door.
      if (game.raze().Health < 20) continue;
      game.press(A);
      game.wait(20);
      game.press(B);
      game.wait(50);
      game.hold(Left, 2);
      game.press(A);
      game.wait(10);
      // Both beacons stand left of column 7 (224 is in column 3, 400 in column 6), while the run
      // ends in column 15 or beyond. A column below 7 therefore means that the beacon brought her
      // back in time.
      isThrough = game.shutGates() == 0 && game.cell().X < 7;
    }
    expect(isThrough, true, race.level);
  }
}

TEST(TheBeaconBringsHerBackToTheOtherFamily) {
  Mansion game;
  game.raze().Ability[0] = makeItem("E_RexTeleport");
  bool isUnhurt = false;
  for (int delay = 10; delay < 240 && !isUnhurt; delay += 20) {
    game.enter("mansion-16.tmx", 19);
    game.raze().Health = 20;
    game.raze().Energy = 100;
    game.walk({{28, 7}});
    game.wait(delay);
    game.press(B);
    game.wait(35);
    game.walk({{22, 7}, {22, 5}, {13, 5}});
    // Judged before she returns, so only the way out past the orbs has to be unhurt.
    isUnhurt = game.raze().Health == 20;
  }
  expect(isUnhurt, true, "she has outrun the orbs");
  game.press(B);
  game.wait(50);
  // This is the cell where she set the beacon, and not the one to which she had run.
  expect(game.cell() == Point{28, 7}, true);
}

TEST(TheLogRollsOverHerBeaconAndSheIsBehindIt) {
  Mansion game;
  game.raze().Ability[0] = makeItem("E_RexTeleport");
  game.enter("mansion-15.tmx", 18);
  const LevelObject& log = game.thing("SpikeLog");
  // Waits until the log is in the given row and rolls the given way. Its direction is read from
  // the sign of Velocity.X, which is negative on the way up, since it passes each row both ways.
  const auto rollsTo = [&](int row, bool up) {
    while (Level::cellOf(log.Position).Y != row || (log.Velocity.X < 0) != up) game.wait(1);
  };
  game.walk({{16, 42}, {16, 41}});
  rollsTo(35, true);
  // She follows the log while it rolls up from row 35, sets her beacon in row 37 and goes back to
  // row 41. When it comes down and has reached row 38, the beacon is behind it, and she returns
  // there with the way up to row 31 free.
  game.walk({{16, 37}});
  game.press(B);
  game.wait(35);
  game.walk({{16, 41}});
  rollsTo(38, false);
  game.press(B);
  game.wait(50);
  game.walk({{16, 31}});
  expect(game.cell().Y, 31);
  expect(game.raze().Health, 20);
}

TEST(TheStudysWeightsLetHerPassWhileTheyAreHauledUp) {
  Mansion game;
  // Patience must leave her whole and haste must not. If both came through, the weights would be
  // no obstacle at all.
  for (const bool waits : {true, false}) {
    game.enter("mansion-17.tmx", 20);
    for (LevelObject* shelf : Hero::all("BookCaseThrower")) shelf->Alive = false;  // its books hit by chance
    game.raze().Health = 20;
    game.walk({{16, 9}, {16, 22}});
    for (const Point corner : {Point{9, 22}, {8, 18}}) {
      // First along the row she is in and then along the column, so she turns at right angles:
      // from row 22 by way of (8, 22) up to (8, 18).
      game.walk({{corner.X, game.cell().Y}, corner});
      if (waits) game.wait(145);
    }
    game.walk({{3, 18}});
    expect(game.raze().Health == 20, waits);
  }
}

TEST(OnlyBelowAPinIsSheSafeFromTheBoulders) {
  Mansion game;
  game.enter("mansion-15.tmx", 19);
  // Two ledges lie on the way, and each takes 70 updates of pressing on before she hops down.
  for (const int row : {8, 19}) {
    game.walk({{11, row}});
    game.hold(Down, 70);
    game.wait(60);
  }
  expect(game.cell().Y > 22, true, "she has hopped down past them");
  game.walk({{11, 30}, {4, 30}, {4, 26}});
  expect(game.cell() == Point{4, 26}, true);
  // The first turn leaves her in cell (4, 26), under the pin, for 400 updates. The second moves
  // her one cell to the left, where the same time must cost her health.
  for (const bool isBelow : {true, false}) {
    game.raze().Health = 20;
    if (!isBelow) game.walk({{3, 26}});
    game.wait(400);
    expect(game.raze().Health == 20, isBelow);
  }
}

TEST(TheArmourysSecondPlatesShootAhead) {
  Mansion game;
  for (const bool waits : {true, false}) {
    game.enter("mansion-12.tmx", 15);
    game.walk({{25, 7}, {18, 7}});
    expect(game.raze().Health, 20, "the first miss whoever walks on");
    // The patient one stops in column 15 and lets the shots pass in front of her. The hasty one
    // goes straight on to column 11 and is hit there or on her way.
    game.walk({{waits ? 15 : 11, 7}});
    game.wait(90);
    game.walk({{11, 7}});
    expect(game.raze().Health == 20, waits);
  }
}

// She lets a gargoyle come along the row of kegs, and strikes the first.
TEST(TheArmourysPowderBreaksAGargoyleAndTheStrongRoom) {
  Champion game("mansion-12.tmx", Globaler::dark_openBossDoor, 15);
  for (const float x : {1632, 720}) game.walkTo(x, 500);
  game.walkTo(720, 536, 8);
  const Enemy* gargoyle = nearestEnemy(game.raze().Position, -1, 2000);
  // The strike must wait until the gargoyle has come to 540, beside the kegs. She stands at 720
  // and has up to 600 updates for it.
  for (int i = 0; i < 600 && gargoyle->Position.X < 540; ++i) game.wait(1);
  // Three updates turn her towards the kegs without carrying her away from the first one.
  game.hold(Left, 3);
  game.press(A);
  game.wait(120);
  expect(gargoyle->Health < 15, true, "of 25");
  // The same blast must have removed the wall of the strong room.
  expect(Hero::all("BombableWall").size(), 0u);
}

TEST(TheGallerysGateLetsHerBackIn) {
  Mansion game;
  game.enter("mansion-10.tmx", 14);
  game.hold(Down, 60);
  expect(game.cell().Y > 4, true);
}

TEST(TheOrgansFirstSkullIsMetBeforeTheAmbush) {
  Mansion game;
  game.raze().Ability[0] = makeItem("E_Shield");
  game.enter("mansion-19.tmx", 23);
  game.walkTo(1000, 480);
  game.hold(Up, 2);
  game.hold(B, 200);
  expect(Hero::all("WasteSkull").size(), 1u, "her shield has sent its orb back");
  expect(game.raze().Health, 20);
  // The gates are still open, so the skull was met and beaten before the ambush closed them.
  expect(game.shutGates(), 0);
}

TEST(TheDoubleForgivesWhoTreadsBesideTheMiddle) {
  Mansion game;
  game.isCareful = true;
  auto& completed = Game1::Globals->MirrorPuzzCompleted;
  for (const float across : {10, 25, 40}) {
    for (const float down : {10, 25, 40}) {
      // Puzzles solved with an earlier foothold are forgotten, so a size of 1 speaks for this one
      // alone.
      completed.clear();
      game.enter("mansion-20.tmx", 24);
      // The middle of a tile of 64 lies at 32, so 10, 25 and 40 are off to both sides of it. With
      // both axes that makes nine ways to tread.
      game.foothold = {across, down};
      game.walk({{8, 16}, {8, 13}, {8, 12}});
      game.tread({9, 12}, "DDDLLLUUULRR");
      expect(completed.size(), 1u, std::to_string(across) + " " + std::to_string(down));
    }
  }
}

// On her way down the path, where plain steps would keep them together anyway.
TEST(TheDoubleDoesWhateverSheDoes) {
  // Each deed is held for some updates and then let run out: short ones such as the roll are
  // pressed for 4 and get 30 more, while those that last are held for 50 and get only 2.
  constexpr struct {
    std::string_view what;
    ItemList item;
    Pad::Button button;
    int pressed, loose;
  } deeds[] = {{"rolls", ItemList::Empty, D, 4, 30},
               {"strikes", ItemList::Empty, A, 4, 30},
               {"holds her blade out", ItemList::Empty, A, 50, 2},
               {"holds up her shield", ItemList::Shield, B, 50, 2},
               {"plays", ItemList::Guitar, B, 50, 2},
               {"drinks", ItemList::Jar_Health, B, 1, 40}};
  Mansion game;
  for (const auto& deed : deeds) {
    game.enter("mansion-20.tmx", 24);
    game.walk({{8, 16}, {8, 13}, {8, 12}, {9, 12}});
    game.raze().Ability[0] = makeItem(deed.item);
    // Down stays pressed through the whole deed, so any step that one of them loses against the
    // other shows in the distance.
    game.lean(Down, true);
    game.wait(6);
    game.hold(deed.button, deed.pressed);
    game.wait(deed.loose);
    game.lean(Down, false);
    game.wait(30);
    const Vector3 apart = game.thing("CloneSkeleton").Position - game.raze().Position;
    // Five tiles of 64 lie between them sideways and nothing in depth, both within one unit.
    expectNear(apart.X, 320, deed.what, 1);
    expectNear(apart.Z, 0, deed.what, 1);
  }
}

// On its floor she can't come as far as it does on hers.
TEST(TheDoubleWalksOnWhileTheRailHoldsHer) {
  Mansion game;
  game.enter("mansion-20.tmx", 24);
  game.walk({{16, 15}, {16, 12}, {15, 12}});
  game.tread({14, 12}, "DDDLLLUUU");
  // The steps before end in cell (11, 12), where the rail stops her. She pushes against it for 24
  // updates while her double still moves, and the last two steps start from the same cell.
  game.hold(Left, 24);
  game.tread({11, 12}, "RR");
  expect(Game1::Globals->MirrorPuzzCompleted.size(), 1u);
}

TEST(TheSalonsBladesCutItsChairs) {
  Mansion game;
  game.enter("mansion-21.tmx", 25);
  game.walk({{5, 5}, {10, 6}});
  game.wait(60);
  expect(game.shutGates(), 2);
  // She leads them over the lines, and strikes nobody.
  for (int round = 0; round < 12 && game.shutGates() > 0; ++round) {
    // A round through the four corners draws the chairs after her across the blades. She never
    // strikes, so the gates can open only through what the blades do.
    for (const Point cell : {Point{16, 5}, {17, 9}, {3, 9}, {3, 5}}) {
      game.raze().Health = 20;
      game.walkTo(float(cell.X * 64 + 32), float(cell.Y * 64 + 32));
    }
  }
  expect(game.shutGates(), 0);
}

// She waits beside it until they are on its track.
TEST(TheCloakroomsTrolleyRunsOverWhatDrips) {
  Mansion game;
  // Enters the room afresh and walks to the spot that calls up the slimes. It serves as the start
  // and as a second chance, and then there are four of them again.
  const auto springAmbush = [&] {
    game.enter("mansion-3.tmx", 9);
    game.walk({{8, 7}});
    game.wait(130);
  };
  springAmbush();
  const auto slimes = [] {
    int count = 0;
    for (const Enemy* enemy : Game1::CurrentLevel->Enemies) count += enemy->is("TerraOzzling");
    return count;
  };
  expect(slimes(), 4);
  for (int ride = 0; ride < 30 && slimes() > 0; ++ride) {
    game.raze().Health = 20;
    const float stop = game.thing("MineCart").Position.X;
    game.walkTo(stop, 672);
    // She stands beside the trolley until an enemy is within 190 units, so that it is on the track
    // when the ride begins. After 900 updates she pushes anyway.
    for (int i = 0; i < 900 && !nearestEnemy(game.raze().Position, -1, 190); ++i) game.wait(1);
    game.hold(Up, 10);
    game.press(A);
    game.wait(260);
    // A trolley still in exactly the same place means that her push never came, and the ambush is
    // begun again.
    if (game.thing("MineCart").Position.X == stop) springAmbush();  // they have cornered her
  }
  expect(slimes(), 0);
}

// No blow of hers is so heavy. He moves, so she may miss.
TEST(AStoneFellsOneOfTheHuntersMen) {
  Mansion game;
  const auto men = [] { return int(Game1::CurrentLevel->Enemies.size()); };
  bool isFelled = false;
  for (int tries = 0; tries < 8 && !isFelled; ++tries) {
    game.enter("mansion-11.tmx", 14);
    game.raze().Health = 20;
    game.walk({{14, 9}});
    game.walkTo(game.raze().Position.X, game.thing("PickUpableGeneric").Position.Z, 6);
    game.hold(Left, 20);
    game.press(A);
    game.wait(45);
    expect(game.raze().PickedUpObject, true);
    game.walk({{14, 9}, {14, 6}});
    game.wait(66);
    const Enemy& man = *nearestEnemy(game.raze().Position, -1, 2000);
    const bool isRight = man.Position.X > game.raze().Position.X;
    // She goes to the side on which she already is, 140 units from him, and then faces him: with
    // him at 900 and her at 700 she stands at 760 and throws to the right.
    game.walkTo(man.Position.X + (isRight ? -140 : 140), man.Position.Z, 20);
    game.hold(isRight ? Right : Left, 3);
    game.press(A);
    game.wait(90);
    isFelled = men() == 1;
  }
  expect(isFelled, true);
}

// The crystal lies too far off for a fuse.
TEST(NoBombReplacesTheBeaconInThePowerRoom) {
  Mansion game;
  game.raze().Ability[0] = makeItem("E_Bombs");
  // Three distances above the crystal are tried, in case the blast reaches further or sets it off
  // later than from close by.
  for (const float beside : {60, 90, 120}) {
    game.enter("mansion-24.tmx", 27);
    const Vector2 crystal = game.thing("SwitchHit").PositionV2();
    game.walkTo(crystal.X + 40, crystal.Y - beside);
    game.hold(B, 5);
    game.wait(20);
    game.walkTo(1060, 600);
    game.walkTo(1184, 600);
    game.wait(60);
    game.hold(Right, 90);
    // Column 20 begins at 1280. After 90 updates to the right from 1184 she would be past it if
    // the bomb had opened the gate in time.
    expect(game.cell().X < 20, true, std::to_string(beside));
  }
}

// A bomb throws the second lever, and is the end of her.
TEST(TheLaboratoryIsOpenToWhoFallsAsItsDoorGetsItsPower) {
  Mansion game;
  game.raze().Ability[0] = makeItem("E_RexTeleport");
  game.raze().Ability[1] = makeItem("E_Bombs");
  game.enter("mansion-24.tmx", 27);
  const auto strike = [&](float x, float z, Pad::Button way, int updates) {
    game.walkTo(x, z);
    game.hold(way, 20);
    game.press(A);
    game.wait(updates);
  };
  game.walkTo(1184, 600);
  // The beacon is set before she goes to the crystal, because striking it shuts one gate behind
  // her while it opens the other. The second press brings her back to the right side.
  game.press(B);
  game.wait(10);
  strike(672, 1050, Down, 20);  // the crystal: it shuts one gate and opens the other
  game.press(B);
  game.wait(60);
  strike(1336, 340, Up, 350);
  expect(game.story().bossScientistDoorRight, true);
  game.walkTo(1376, 560);
  game.hold(Down, 60);
  game.wait(30);

  const std::vector<LevelObject*> tiles = Hero::all("FlipPuzzle");
  // Counts the tiles that share this one's mark and still lie unturned.
  const auto lieDown = [&](const LevelObject* like) {
    return std::ranges::count_if(tiles, [&](const LevelObject* tile) {
      return tile->Velocity.X == like->Velocity.X && tile->Velocity.Y == 0;
    });
  };
  // The ball on its chain may throw her onto a wrong tile, which calls somebody up.
  const auto walk = [&](std::initializer_list<Point> cells) {
    for (const Point cell : cells) {
      Game1::CurrentLevel->Enemies.clear();
      game.raze().Health = 20;
      game.step(cell.X, cell.Y);
    }
  };
  walk({{18, 12}});
  // The number of shut gates tells when the tiles are done, and 180 steps are the limit if wrong
  // treads keep undoing the work.
  for (int steps = 0; steps < 180 && game.shutGates() > 2; ++steps) {
    const LevelObject* next = nullptr;  // one that goes with those that she has turned
    for (const LevelObject* tile : tiles)
      if (tile->Velocity.Y == 0 && (!next || lieDown(tile) < lieDown(next))) next = tile;
    if (next) {
      const Point tile = Level::cellOf(next->Position);
      // Tiles in row 17 are reached from the lane below them in row 18, the others from row 14,
      // and she changes lanes in column 2. That way she treads on no tile but the one she wants.
      const int lane = tile.Y == 17 ? 18 : 14;
      walk({{2, game.cell().Y}, {2, lane}, {tile.X, lane}, tile, {tile.X, lane}});
    }
    game.wait(60);
  }
  walk({{2, game.cell().Y}, {2, 12}, {9, 12}, {9, 9}, {4, 9}, {4, 4}});
  // With so little health left, her own bomb has to throw the lever and end the game at once.
  game.raze().Health = 2;
  game.hold(C, 10);
  for (int i = 0; i < 600 && !Game1::GameOver; ++i) game.wait(1);
  // The flag must be set although she falls in the same moment, for the door's power has to
  // outlast her.
  expect(game.story().bossScientistDoorLeft, true);
  // Pressed again and again until the screen has closed, since one press may come before it
  // listens.
  for (int i = 0; i < 200 && Game1::GameOver; ++i) {
    game.press(A);
    game.wait(8);
  }
  game.wait(200);
  game.walkTo(800, 500);
  game.hold(Up, 200);
  expect(Game1::LevelName, "mansion-bossScientist.tmx");
}

TEST(TheColdCorridorsCannonsSpareWhoTakesCover) {
  // The last two rows share one spot and differ only in time: 6 updates go well there, 90 do not.
  constexpr struct {
    std::string_view place;
    Vector2 at;
    int updates;
    bool isCover;
  } places[] = {{"behind a frozen servant", {1740, 550}, 400, true},
                {"before him", {1880, 550}, 400, false},
                {"in the first niche", {1984, 420}, 400, true},
                {"in the second one, for a breath", {2240, 420}, 6, true},
                {"and for longer", {2240, 420}, 90, false}};
  Mansion game;
  for (const auto& each : places) {
    game.enter("mansion-23.tmx", 27);
    expect(game.walkTo(each.at.X, each.at.Y, 24), true, each.place);
    // Set after the walk, so that only what hits her in this place counts.
    game.raze().Health = 20;
    game.wait(each.updates);
    expect(game.raze().Health == 20, each.isCover, each.place);
  }
}

TEST(ArrowsCarryTheFlameRoundTheFamilysTable) {
  Mansion game;
  game.raze().Ability[0] = makeItem("E_Torch");
  game.raze().Ability[1] = makeItem("E_Bow");
  game.enter("overworld-24x16-mausoleum.tmx", 1);
  // B is held while she turns, so the lantern burns in the direction she faces for the 40 updates
  // that follow.
  const auto lightFrom = [&](float x, float z, Pad::Button way) {
    game.walkTo(x, z);
    Pad::press(B);
    game.hold(way, 20);
    game.wait(40);
    Pad::release(B);
    game.wait(10);
  };
  const auto burning = [] {
    int count = 0;
    eachThing("FirePot", [&](const LevelObject& pot) { count += pot.Frame > 0; });
    return count;
  };
  lightFrom(576, 500, Down);
  lightFrom(576, 712, Up);
  // Tried from below and above the table's reach, with no pot lit, so the flame has to come from
  // elsewhere.
  expect(burning(), 0, "her lantern does not reach the table");
  lightFrom(186, 650, Up);
  expect(burning(), 1);
  const auto shootFrom = [&](float x, float z, Pad::Button way) {
    // The narrow tolerance of 4 matters here, as the arrow has to fly along the line of the pots.
    game.walkTo(x, z, 4);
    game.hold(way, 2);
    game.hold(C, 40);
    game.wait(200);
  };
  shootFrom(96, 595, Right);
  // One pot was lit by hand and the arrow, flying through its flame, has lit five more.
  expect(burning(), 6, "all but the one round the corner");
  shootFrom(1184, 740, Up);
  expect(burning(), 7);
  expect(game.shutGates(), 0);
}

TEST(TheStonesOfTheShaftHoldLongEnough) {
  Mansion game;
  game.enter("overworld-25x18-cave.tmx", 1);
  game.walk({{18, 26}, {19, 26}});
  game.tread({19, 25}, "UUUUU");
  game.walk({{18, 20}, {18, 19}});
  // Four steps up from row 18 and five to the left from column 18 end in cell (13, 14), which the
  // next line checks. The last stretch adds up in the same way: (4, 16) plus four down and seven
  // right is (11, 20).
  game.tread({18, 18}, "UUUULLLLL");
  expect(game.cell() == Point{13, 14}, true, "half-way");
  game.walk({{10, 14}});
  game.tread({9, 14}, "LLLLL");
  game.walk({{4, 15}});
  game.tread({4, 16}, "DDDDRRRRRRR");
  expect(game.cell() == Point{11, 20}, true, "before the chest");
  // Still the full 20 at the end, so no stone has given way under her on the whole path.
  expect(game.raze().Health, 20);
}
