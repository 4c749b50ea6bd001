/*
 * Visits the doors and screen edges of the real levels and checks that coming in, standing in a
 * doorway and meeting a gate or a horse there go well. allDoors reads the doors from the level
 * files, and allEdges gathers the edges that Flood can reach. enterBy then starts a new game at
 * one of them, so that a single Play serves a whole list. The checks report a bad door through
 * failed and go on; the counts in the tests prove that enough doors were really tried.
 */
#include <sstream>

#include "AllLevels.h"
#include "ContentTool.h"
#include "Flood.h"
#include "Play.h"
#include "Test.h"
#include "core/player/HouseDoor.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/Gates.h"
#include "core/world/Level.h"
#include "game/TitleState.h"
#include "tale/Hands.h"

namespace doorsTest {

// Level names are kept without their ending here, and enterBy adds ".tmx" again. A property that a
// level file does not give leaves its number at 0.
struct Door {
  std::string level, to;
  int number = 0, type = 0;
  int direction = facing::Down, along = 0;  // over a screen's edge
};

std::vector<Door> allDoors() {
  std::vector<Door> doors;
  for (const std::filesystem::path level : allLevels()) {
    const LevelFile file = readLevel(level.string());
    for (const Placement& thing : file.objects) {
      if (thing.name != "Door") continue;
      Door& door = doors.emplace_back(level.stem());
      for (const auto& [key, value] : thing.properties) {
        if (key == "IDNumber") door.number = std::stoi(std::string(value));
        // In a level file the type of a door stands in VelocityY, and VelocityX holds the
        // direction in which one comes in.
        if (key == "VelocityY") door.type = std::stoi(std::string(value));
        if (key == "nextLevelName") door.to = value.substr(0, value.rfind('.'));
      }
    }
  }
  return doors;
}

// The middle of every stretch by which she can come over an edge, and both ends of a long one.
std::vector<Door> allEdges() {
  // Merging keeps a crossing once, even if it is reached from both starts.
  std::set<Flood::Crossing> crossings;
  for (const char* start : {"overworld-20x20.tmx", "overworld-16x17.tmx"})  // a mirror leads to the second
    crossings.merge(Flood({Globaler::over, start, ""}).crossings);
  std::vector<Door> edges;
  for (auto next = crossings.begin(); next != crossings.end();) {
    const auto& [level, direction, first] = *next;
    // Neighbours on one edge must follow each other in the set, for a stretch grows only while the
    // very next entry lies one Step further. The inner loop moves next past the stretch, so the
    // outer one has no step of its own.
    int last = first;
    while (++next != crossings.end() && *next == Flood::Crossing{level, direction, last + Flood::Step})
      last = next->along;
    std::vector<int> places{(first + last) / 2};
    // A stretch from 128 to 1088 is 960 long, more than 768, so it is tried at 608 and also at 192
    // and 1024, one cell of 64 inside each end.
    if (last - first > 12 * 64) places.insert(places.end(), {first + 64, last - 64});
    for (const int along : places)
      edges.push_back({level.substr(0, level.find('.')), "", doorNumber::ScreenEdge, doorType::ScreenEdge,
                       direction, along});
  }
  return edges;
}

// As the maker of the maps would name it.
std::string placeOf(const Door& door) {
  std::string file;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(programs() / "../../content/levels"))
    if (entry.path().filename() == door.level + ".level") file = std::filesystem::canonical(entry);
  std::istringstream text(textOf(file));
  int number = 1;
  // The blanks on both sides keep door 1 from matching 11, and a level from matching a longer name
  // that begins alike; the one added to the line lets a match stand at its end. Without a match
  // the file alone is named.
  for (std::string line; std::getline(text, line); ++number)
    if ((line + " ").find(" " + std::to_string(door.number) + " to=" + door.to + " ") != line.npos)
      return file + ":" + std::to_string(number);
  return file;
}

// A new heroine comes in.
void enterBy(const Door& door) {
  GameState_Menu::NewGameReset();
  // The same seed for each door makes its run independent of the doors tried before it, so a
  // failure can be repeated alone.
  Game1::RandomNumber = Random(Play::Entry().seed);
  Game1::Globals->MainQuestObjective = Play::Entry().objective;
  // A fade or a defeat may be left over from the door before, and would otherwise run on into this
  // one.
  Game1::FadeOut = Game1::GameOver = false;
  Game1::FadeAlpha = 0;
  Game1::player->HasFlippers = true;
  Game1::FadeNewDoorType = door.type;
  Game1::FadeNewDoorSidePosition = door.along;
  Game1::player->EnteringDoorDirection = door.direction;
  // ChangeLevel is given just the number and the name. Type, side position and direction go
  // through the shared state and must be set before the call; number and name are stored there as
  // well, by the assignments among the arguments.
  Game1::ChangeLevel(Game1::FadeNewDoorNumber = door.number, Game1::FadeNewLevelName = door.level + ".tmx");
}

// She presses nothing.
void waitAt(Play& game, const Door& door) {
  enterBy(door);
  const Player& raze = *Game1::player;
  // 180 updates are the 3 seconds of the message, at 60 a second. Waiting one at a time stops at
  // the first harm, while whoever did it is probably still near.
  for (int updates = 0; updates < 180 && raze.Health == raze.MaxHealth; ++updates) game.wait(1);
  if (raze.Health == raze.MaxHealth) return;
  const std::string where = door.type == doorType::ScreenEdge
                                ? "the edge, at " + shown(Level::cellOf(raze.Position))
                                : "door " + shown(door.number);
  std::string reason = placeOf(door) + ": she is hurt within 3 seconds at " + where;
  // The nearest enemy is a guess, hence "perhaps". Its starting cell is given, since that is what
  // can be found on the map.
  if (const Enemy* foe = nearestEnemy(raze.Position, -1, 2000))
    reason += ", perhaps by the " + foe->Name + " from " + shown(Level::cellOf(foe->StartPosition));
  failed(reason, __FILE__, __LINE__);
}

void waitAtAll(bool outdoors) {
  std::vector<Door> doors = allDoors();
  std::erase_if(doors, [&](const Door& door) { return Game1::isOutdoors(door.level + ".tmx") != outdoors; });
  // Without this an empty list of doors would pass.
  expect(doors.size() > 40, true);
  Play game("yard.tmx");
  for (const Door& door : doors) waitAt(game, door);
}

void waitAtEdges() {
  Play game("yard.tmx");
  const std::vector<Door> edges = allEdges();
  expect(edges.size() > 200, true);
  for (const Door& edge : edges) waitAt(game, edge);
}

// Looks for a gate in a narrow strip that runs from the middle of the door 192 units, or three
// cells, into the room. The door's Velocity.X gives the direction; null means that no gate is
// there.
LevelObject* gateBefore(const LevelObject& door) {
  const Vector2 from = tale::middle(&door);
  const Rectangle way = tale::between(from, from + tale::ahead(toInt(door.Velocity.X)) * 192, 16);
  const tale::Things gates = tale::things("DoorGate");
  const auto isInIt = [&](const LevelObject* gate) { return gate->GetRectangle().Intersects(way); };
  const auto found = std::ranges::find_if(gates, isInIt);
  return found == gates.end() ? nullptr : *found;
}

// From the room she presses on against the shut gate, and slides along it to either side.
bool triesGateOf(Play& game, const Door& door) {
  enterBy(door);
  const LevelObject* exit = tale::thing("Door", door.number);
  // Doors without a gate are left before a button is pressed, and false keeps them out of the
  // count.
  const LevelObject* gate = exit ? gateBefore(*exit) : nullptr;
  if (!gate) return false;
  game.wait(60);
  Game1::CurrentLevel->Enemies.removeIf([](const Enemy*) { return true; });
  for (LevelObject* each : tale::things("DoorGate")) shutGate(*each);
  // Directions run from 1 to 4, and the next one lies to the side: 4 % 4 + 1 is 1. Its opposite is
  // the other side.
  const int inwards = toInt(exit->Velocity.X), aside = inwards % 4 + 1;
  const Vector2 before = tale::middle(gate) + tale::ahead(inwards) * 64;
  // She is set down one cell inside the gate, so that the way to it need not be walked.
  Game1::player->Position = {before.X, 0, before.Y};
  const Pad::Button on = tale::buttonFor(tale::opposite(inwards));
  Pad::press(on);
  for (const int side : {aside, tale::opposite(aside)}) {
    game.hold(tale::buttonFor(side), 30);
    game.wait(30);
  }
  Pad::release(on);
  // A fade that has begun counts as getting past, even if the level has not changed yet.
  if (Game1::FadeOut || tale::here() != door.level)
    failed(placeOf(door) + ": she gets past the shut gate before this door", __FILE__, __LINE__);
  return true;
}

// From the room she steps into the doorway and no further.
bool stepsInto(Play& game, const Door& door) {
  if (door.type == doorType::Pad) return false;
  enterBy(door);
  game.wait(90);
  const LevelObject* exit = tale::thing("Door", door.number);
  if (!exit || tale::here() != door.level) return false;  // a cart has taken her away
  const Player& raze = *Game1::player;
  Game1::CurrentLevel->Enemies.removeIf([](const Enemy*) { return true; });
  const Pad::Button on = tale::buttonFor(tale::opposite(toInt(exit->Velocity.X)));
  Pad::press(on);
  const auto isIn = [&] { return exit->GetRectangle().Intersects(raze.GetRectangle()); };
  // One update at a time, so that she stops at the first overlap and does not walk through. If a
  // fade begins all the same, the door is not counted.
  for (int i = 0; i < 60 && !Game1::FadeOut && !isIn(); ++i) game.wait(1);
  game.wait(1);
  Pad::release(on);
  return !Game1::FadeOut && isIn();
}

// The furthest that she gets in one update.
float furthestStep(Play& game, int updates) {
  const Player& raze = *Game1::player;
  float furthest = 0;
  while (updates-- > 0 && !Game1::FadeOut) {
    const Vector3 before = raze.Position;
    game.wait(1);
    furthest = std::max(furthest, (raze.Position - before).Length());
  }
  return furthest;
}

bool liftsBombIn(Play& game, const Door& door) {
  if (!stepsInto(game, door)) return false;
  Player& raze = *Game1::player;
  raze.Ability[0] = makeItem("E_Bombs");
  Pad::press(B);
  const float furthest = furthestStep(game, 30);
  const bool lifts = raze.HoldingBomb;
  Pad::release(B);
  // A step over 8 units is a fault only if she really lifts the bomb; doorways where she can't are
  // neither judged nor counted.
  if (lifts && furthest > 8)
    failed(placeOf(door) + ": she is thrown about as she lifts a bomb", __FILE__, __LINE__);
  return lifts;
}

// A snake comes up behind her.
bool isBittenIn(Play& game, const Door& door) {
  if (!stepsInto(game, door)) return false;
  const Player& raze = *Game1::player;
  Game1::CurrentLevel->placeEnemy("Snake", raze.Position - raze.ahead(96)).Init();
  const float furthest = furthestStep(game, 240);
  const bool isHurt = raze.Health < raze.MaxHealth;
  // The limit is wider than for the bomb, 12 units instead of 8, and holds only where the snake
  // has hurt her within the 240 updates.
  if (isHurt && furthest > 12)
    failed(placeOf(door) + ": she leaps " + shown(furthest) + " when she is bitten", __FILE__, __LINE__);
  return isHurt;
}

// Plays isSo once for each door, in one running game, and returns for how many it was true. That
// means that the check could be made there, not that it went well.
int countDoors(bool (*isSo)(Play&, const Door&)) {
  Play game("yard.tmx");
  const std::vector<Door> doors = allDoors();
  return int(std::ranges::count_if(doors, [&](const Door& door) { return isSo(game, door); }));
}

}  // namespace doorsTest

TEST(WhoStandsStillAtADoorIsNotHurtIndoors) { doorsTest::waitAtAll(false); }
TEST(WhoStandsStillAtADoorIsNotHurtOutdoors) { doorsTest::waitAtAll(true); }
TEST(WhoStandsStillAtTheEdgeOfAScreenIsNotHurt) { doorsTest::waitAtEdges(); }

TEST(NobodyGetsPastAShutGate) {
  using namespace doorsTest;
  // Gates that let her past are reported within triesGateOf; the count merely shows that the
  // search for gates still finds them.
  expect(countDoors(triesGateOf) > 40, true);
}

TEST(NoDoorwayThrowsOutWhoLiftsABombThere) {
  using namespace doorsTest;
  expect(countDoors(liftsBombIn) > 100, true);
}

TEST(NoDoorwayThrowsWhoIsBittenThere) {
  using namespace doorsTest;
  expect(countDoors(isBittenIn) > 100, true);
}

// A townswoman stands beside this door, and she walks into her with a bomb in her hands.
TEST(NobodyBesideADoorMakesHerLeapIntoTheWall) {
  Play game("overworld-24x17.tmx", {.door = 4, .objective = Globaler::dark_enterTown});
  Game1::player->Ability[0] = makeItem("E_Bombs");
  game.wait(62);
  Pad::press(B);
  Pad::press(Left);
  expect(doorsTest::furthestStep(game, 60) < 8, true);
}

// No dark doorway is near from which she could come.
TEST(WhoStartsInAMeadowIsSeenAtOnce) {
  Play game("overworld-19x19.tmx");
  game.wait(1);
  // Checked first, because after her entrance the next line would prove nothing.
  expect(Game1::player->EnteringDoor, true);
  expect(HouseDoor(*Game1::player).isPassed(), false);
}

TEST(HerHorseKeepsHerOutOfNoHouse) {
  using namespace doorsTest;
  Play game("yard.tmx");
  int houses = 0;
  for (const Door& door : allDoors()) {
    if (!Game1::isOutdoors(door.level + ".tmx")) continue;
    enterBy(door);
    game.wait(60);
    const LevelObject* house = tale::thing("Door", door.number);
    // Doors that are missing by now, and levels with a SongDoor, are passed over.
    if (!house || tale::thing("SongDoor")) continue;
    // Copied now, since it is compared with the horse's place after she has left this level.
    const Vector2 middle = tale::middle(house);
    Game1::CurrentLevel->Enemies.removeIf([](const Enemy*) { return true; });
    game.hold(Down, 6);
    // The horse is put 32 units below her, and the two updates of Down turn her towards it before
    // A mounts.
    Game1::CurrentLevel->place("PlayerHorse", Game1::player->Position + Vector3{0, 0, 32});
    game.hold(Down, 2);
    game.press(A);
    game.wait(60);
    if (!Game1::player->RidingHorse) continue;  // a scene has begun
    // She rides up to the house, gets off with A and walks on. If she is still in this level after
    // 90 updates, the horse was in her way.
    game.hold(Up, 60);
    game.press(A);
    game.hold(Up, 90);
    if (tale::here() == door.level)
      failed(placeOf(door) + ": her horse keeps her out", __FILE__, __LINE__);
    else if (Vector2::Distance(lying(Game1::Globals->HorsePosition), middle) < 80)
      failed(placeOf(door) + ": her horse waits in the doorway", __FILE__, __LINE__);
    // Counted after a failure too: it is the number of houses tried.
    ++houses;
  }
  expect(houses > 40, true);
}
