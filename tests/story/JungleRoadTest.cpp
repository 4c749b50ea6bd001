/*
 * Plays stretches of the story from the catacombs to the lagoon, each in a game of its own that
 * starts from a given level, door and objective. A Knight walks, strikes and reads through the
 * scenes, and the checks then look at the global state of the game: level name, objective,
 * enemies, objects and her position. Input and waiting are counted in updates, so most checks
 * depend on the waits before them. Several tests enter a level again to see what outlasts the
 * visit or to begin a row afresh.
 */
#include <algorithm>
#include <initializer_list>

#include "Knight.h"
#include "Test.h"
#include "core/things/Gates.h"

TEST(TheOldKingHasToBeLitThreeTimes) {
  Knight road("orchid-tomb-4.tmx", {.door = 3, .objective = Globaler::intro_enterCatacombs});
  Player& raze = road.raze();
  raze.SwordLevel = raze.ShieldLevel = 1;
  raze.GiveItem(ItemList::Torch, false);
  road.wait(60);
  road.walkTo(608, 420);
  road.hold(Up, 30);
  road.press(A);
  road.wait(60);
  expect(road.readUntil(Knight::isFree), true, "he wakes");
  int falls = 0;
  // The bound of nine turns a king who will not fall into a wrong count instead of an endless
  // fight. Each round has to light the pots first, as only then does he lie on the floor where her
  // four blows reach him.
  for (; falls < 9 && road.foe("BossOrchidGhost"); ++falls) {
    road.lightPots();
    road.rush(road.foe("BossOrchidGhost")->Position, 45);
    expect(road.foe("BossOrchidGhost")->CanAttack(), true, "he lies on the floor");
    road.beat("BossOrchidGhost", 4);
    raze.Health = 40;
    road.wait(60);
  }
  expect(falls, 3);
  expect(road.readUntil([] { return !Game1::Narrator->DLines.empty(); }), true, "her first whole heart");
  road.wait(240);  // he goes on while she still listens to grandfather
  const auto kingSays = [](std::string_view words) {
    const auto& lines = Game1::Dialoger->DLines;
    // The test for emptiness must come first, because lines[0] does not exist while nobody speaks.
    return !lines.empty() && lines[0].line.find(words) != std::string::npos;
  };
  expect(road.readUntil([&] { return kingSays("I hereby dub thee"); }), true);
  road.wait(60);
  // Checked while his line has been reached but not read to its end: the sword is still at level 1
  // here, and at 2 once the jail has loaded.
  expect(raze.SwordLevel, 1, "not before he has said so");
  expect(road.readUntil([] { return Game1::LevelName == "jail.tmx"; }, 200), true, "he dubs her a knight");
  expect(raze.SwordLevel, 2);
  expect(raze.ShieldLevel, 2);
  expect(road.readUntil([] { return Game1::LevelName == "overworld-20x18.tmx"; }, 200), true,
         "Zavud's offer");
  expect(objective(), int(Globaler::jungles_talkToGruff));
}

TEST(TheFirstMateIsAMonkeyOnlyWhileHeCries) {
  Knight road("jungles-firstPrimate.tmx", {.door = 2, .objective = Globaler::jungles_getBombs});
  const auto isSaid = [](std::string_view words) {
    // The inner lambda copies the view, which points into a string literal, so the condition stays
    // valid after isSaid has returned.
    return [=] { return tale::spokenLine().find(words) != std::string::npos; };
  };
  const auto leaps = [&] {
    int count = 0;
    for (int updates = 0; updates < 300; ++updates) {
      // Only the update in which he leaves the floor counts: height 0 before and above 0 after. A
      // leap that lasts thirty updates is therefore one leap and not thirty.
      const bool wasDown = road.foe("BossFirstMate")->Position.Y == 0;
      road.wait(1);
      count += wasDown && road.foe("BossFirstMate")->Position.Y > 0;
    }
    return count;
  };
  expect(road.readUntil(isSaid("Goodness me!")), true);
  expect(leaps(), 0);
  expect(road.readUntil(isSaid("Ahhh Ahhh")), true);
  // The count runs while the crying line is still open, since readUntil has stopped there and
  // leaps() only waits.
  expect(leaps() >= 3, true, "as long as she listens");
  expect(road.readUntil(isSaid("the smart monkey")), true);
  road.wait(60);
  expect(leaps(), 0, "he remembers his manners");
}

TEST(TheWatchFiresOpenTheBarsForGood) {
  Knight road("orchid-tomb-3.tmx", {.door = 1, .objective = Globaler::intro_enterCatacombs});
  road.raze().GiveItem(ItemList::Torch, false);
  const auto shutGates = [] {
    int count = 0;
    eachThing("DoorGate", [&](const LevelObject& gate) { count += !isOpen(gate); });
    return count;
  };
  road.wait(60);
  expect(shutGates(), 2);
  road.lightPots();
  road.wait(60);
  expect(shutGates(), 0);
  const auto& specters = Game1::CurrentLevel->Enemies;
  // The specters are drawn round the room from corner to corner, up to twenty times, and the fires
  // do the rest. She strikes none of them, and her health is refilled at each corner so that their
  // touch can't end the test early.
  for (int round = 0; round < 20 && !specters.empty(); ++round)
    for (const Vector2 behind : {Vector2{224, 192}, {1120, 192}, {1120, 704}, {224, 704}}) {
      road.raze().Health = 40;
      road.walkTo(behind.X, behind.Y);  // they follow her through the fires
      road.wait(120);
    }
  expect(specters.empty(), true, "none bears the light");
  // Taken before she leaves, while the pots burn, and compared after the level has been loaded
  // anew.
  const float dark = Game1::Darkness_Alpha;
  road.enter("overworld-20x18.tmx", 1);
  road.enter("orchid-tomb-3.tmx", 1);
  expect(shutGates(), 0, "and she may come back");
  expectNear(Game1::Darkness_Alpha, dark, "into their light");
}

// The chest with the key falls into the middle, so the gate must not shut her out.
TEST(TheRatsAreMetInsideTheBars) {
  Knight road("orchid-tomb-3.tmx", {.door = 1, .objective = Globaler::intro_enterCatacombs});
  road.raze().GiveItem(ItemList::Torch, false);
  road.lightPots();
  road.wait(60);
  // Cells are 64 units wide, and the 32 leads to their middle: cell 10 becomes 10 * 64 + 32 = 672.
  for (const Point cell : {Point{10, 10}, {4, 10}, {4, 3}, {10, 3}})
    road.walkTo(float(cell.X * 64 + 32), float(cell.Y * 64 + 32));
  road.hold(Down, 60);
  road.wait(60);
  // The four rats are counted only after she has gone well inside, and before she turns back to
  // try the bars.
  expect(int(Game1::CurrentLevel->Enemies.size()), 4);
  road.hold(Up, 60);
  // The bars stand at the upper side, so a depth above 320 after sixty updates of walking up means
  // that they held her.
  expect(road.raze().Position.Z > 5 * 64, true, "the bars are behind her");
  expect(road.fight([] { return Game1::CurrentLevel->Enemies.empty(); }) > 0, true);
  road.wait(200);
  // Looks the chest up at each call instead of keeping a pointer, because she leaves the level and
  // comes back before the last checks. Its place is kept as a copy for the same reason.
  const auto chest = [] { return Hero::all("Chest_Small").at(0); };
  const Vector3 place = chest()->Position;
  road.walkTo(place.X - 96, place.Z + 60);  // round it
  road.walkTo(place.X, place.Z + 50);
  road.hold(Up, 20);
  road.press(A);
  road.wait(120);
  expect(road.read(), true);
  road.enter("overworld-20x18.tmx", 1);
  road.enter("orchid-tomb-3.tmx", 1);
  expect(chest()->Frame, 3, "it still stands open");
  expect(chest()->Position == place, true);
}

TEST(NothingCreepsUpToHerWhileGruffMakesHimselfHeard) {
  Knight road("overworld-22x20.tmx", {.objective = Globaler::jungles_talkToGruff});
  road.enter("overworld-22x20.tmx", 0, {780, 0, 960});
  // With the others gone, the snake placed below is the only enemy that can come near.
  Game1::CurrentLevel->Enemies.clear();
  road.hold(Right, 60);
  expect(Knight::isFree(), false, "he has seen her");
  const Enemy& snake = Game1::CurrentLevel->placeEnemy("Snake", {780, 0, 1000});
  const Vector3 lair = snake.Position;
  // Follows the snake for as long as the scene lasts and stops at the first moment she is free.
  // What the snake does afterwards is thus kept apart from what it did while Gruff spoke.
  Vector3 last = lair;  // before he let her go
  const auto isOver = [&] {
    if (!Knight::isFree()) last = snake.Position;
    return Knight::isFree();
  };
  expect(road.readUntil(isOver), true);
  expect(objective(), int(Globaler::jungles_talkToWitch));
  // Less than 20 units during the scene and more than 20 in the 120 updates after it. The second
  // check shows that the snake was held back and not simply unable to move.
  expect(Vector2::Distance(lying(last), lying(lair)) < 20, true, "it has waited");
  road.wait(120);
  expect(Vector2::Distance(lying(snake.Position), lying(lair)) > 20, true, "and goes on");
}

TEST(GruffKnocksHerFlatAndSheGetsUpAgain) {
  Knight road("overworld-22x20.tmx", {.objective = Globaler::jungles_talkToGruff});
  road.enter("overworld-22x20.tmx", 0, {780, 0, 960});
  Game1::CurrentLevel->Enemies.clear();
  road.hold(Right, 60);
  const Player& raze = *Game1::player;
  bool liesAndListens = false;
  const auto isOver = [&] {
    // Gathered with |= because the moment passes: by the time readUntil ends she is up again.
    // Height 0 excludes the part in which she is still flying through the air.
    liesAndListens |= raze.PuppetMode && raze.Position.Y == 0 && Knight::somebodySpeaks();
    return Knight::isFree();
  };
  expect(road.readUntil(isOver), true);
  expect(liesAndListens, true);
  const float place = raze.Position.X;
  road.hold(Left, 30);
  expect(raze.Position.X < place - 64, true, "she walks");
}

TEST(NobodyWalksAwayFromStew) {
  Knight road("jungles-23x21.tmx", {.door = 0, .objective = Globaler::jungles_talkToRevaze});
  // Each row gives the spot from which she walks down to him and the direction in which she then
  // tries to leave.
  const struct {
    const char* about;
    float x;
    Pad::Button leaves;
  } rows[] = {{"the left edge", 450, Up},
              {"the middle", 560, Up},
              {"the right edge", 700, Up},
              {"the beach beside it", 470, Left}};
  for (const auto& row : rows) {
    road.enter("jungles-23x21.tmx", 0, {row.x, 0, 960});
    road.hold(Down, 40);
    expect(Knight::isFree(), false, row.about);
    expect(road.readUntil(Knight::isFree), true, row.about);
    road.hold(row.leaves, 30);
    expect(road.readUntil(Knight::isFree), true, row.about);
    road.hold(Up, 60);
    // The result is not needed, as a scene may or may not have begun. It only has to be over
    // before her position is judged.
    road.readUntil(Knight::isFree);
    const Vector3 at = road.raze().Position;
    // She started at depth 960, so a depth above 944 after all the walking up means that she was
    // turned back each time.
    expect(at.X > 436 && at.X < 716 && at.Z > 944, true, row.about);
  }
}

TEST(StewIsPulledBackFromEverySide) {
  Knight road("jungles-23x21.tmx", {.door = 0, .objective = Globaler::jungles_talkToRevaze});
  // She faces one way and presses another: opposite directions drag the coat towards her, equal
  // ones push it away. From his left she faces Right, so Left is a pull that helps and Right a
  // push that doesn't. Up and Left help in these rows, Down and Right do not.
  const struct {
    const char* about;
    Vector2 from;
    Pad::Button faces, pulls;
    bool helps;
  } rows[] = {{"from behind", {588, 1060}, Down, Up, true},
              {"from his left", {510, 1124}, Right, Left, true},
              {"pushed from his right", {670, 1124}, Left, Left, true},
              {"pushed from below", {588, 1190}, Up, Up, true},
              {"towards the fish", {510, 1124}, Right, Right, false},
              {"into the water", {588, 1190}, Up, Down, false}};
  for (const auto& row : rows) {
    road.enter("jungles-23x21.tmx", 0, {560, 0, 980});
    road.walkTo(560, 1040);
    road.wait(10);
    expect(road.readUntil(Knight::isFree), true, row.about);
    const LevelObject& coat = *road.all("DragableGeneric").at(0);
    const float line = coat.Position.X;
    road.walkTo(row.from.X, row.from.Y);
    road.hold(row.faces, 20);
    Pad::press(A);
    road.wait(10);
    expect(road.raze().DraggingObject, true, row.about);
    Pad::press(row.pulls);
    // Stops as soon as a scene takes control from her, which is how a successful pull shows
    // itself. A useless one runs through all 120 updates and leaves her free.
    for (int update = 0; update < 120 && Knight::isFree(); ++update) {
      road.wait(1);
      // Holds for the pulls to the left as well: they help him out without moving him sideways.
      expect(coat.Position.X, line, "the fish stays in the water");
    }
    Pad::release(row.pulls);
    // Buttons set with Pad::press stay down until they are released, and the next row needs both
    // of them up.
    Pad::release(A);
    expect(Knight::isFree(), !row.helps, row.about);
    road.wait(10);
    expect(isSwim(road.raze().CurrentAnimation), false, row.about);
    if (!row.helps) continue;
    expect(road.readUntil([] { return owns(ItemList::FishingRod) && Knight::isFree(); }), true, row.about);
    // Taken away again, or the next helpful row would find the rod already in her bag and pass
    // without a rescue.
    std::erase(road.raze().Inventory, ItemList::FishingRod);
  }
}

TEST(StewCallsNoMoreOnceHeIsOut) {
  Knight road("jungles-23x21.tmx", {.door = 0, .objective = Globaler::jungles_talkToRevaze});
  road.enter("jungles-23x21.tmx", 0, {560, 0, 980});
  road.walkTo(560, 1060);
  road.wait(10);
  road.readUntil(Knight::isFree);
  road.walkTo(588, 1090);
  road.hold(Down, 20);
  Pad::press(A);
  road.wait(10);
  road.hold(Up, 120);
  Pad::release(A);
  expect(road.readUntil([] { return owns(ItemList::FishingRod) && Knight::isFree(); }), true, "Stew's rod");
  // Set down there directly, without the walk, so that only the step into this part of the beach
  // is tried.
  road.raze().Position = {840, 0, 700};
  road.hold(Up, 30);
  expect(Knight::isFree(), true, "he has gone, and calls no more");
}

TEST(TheLagoonHasAsManyCrabsAsSheCounts) {
  Knight road("jungles-24x20.tmx", {.door = 4, .objective = Globaler::jungles_fishCrabsRevaze});
  expect(int(road.all("FishingSpot").size()), 5);
}

TEST(NoFlipperStopsHerOnTheBeach) {
  Knight road("jungles-24x20.tmx", {.objective = Globaler::canyons_talkToBowGuy});
  road.wait(60);
  expect(road.walkTo(800, 1800), true, "to the waterline");
  road.hold(Right, 120);
  // She starts near 800, so she must gain some 300 units in 120 updates. Being caught on the
  // flipper would leave her far short of that.
  expect(road.raze().Position.X > 1100, true, "she slips past the flipper's tip");
}

TEST(SheSwimsRoundTheTurtle) {
  Knight road("jungles-24x20.tmx", {.door = 4, .objective = Globaler::jungles_revazeComplete});
  road.raze().HasFlippers = true;
  road.wait(300);
  expect(road.readUntil(Knight::isFree), true, "Revaze has said farewell");
  expect(road.walkTo(800, 1000), true, "out into the lagoon");
  road.hold(Right, 120);
  // The same 120 updates to the right from the same 800 as on the beach, but here the shell must
  // stop her within 100 units.
  expect(road.raze().Position.X < 900, true, "the shell is in her way");
  expect(road.walkTo(1280, 2000), true, "back to the shore");
}
