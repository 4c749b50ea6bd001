// From one level to the next, in one update, while nobody sees it.

#include "game/LevelChange.h"

#include <algorithm>
#include <utility>

#include "core/effects/Particle.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "core/things/Find.h"
#include "core/things/Gates.h"
#include "core/things/Steps.h"
#include "core/ui/GUI.h"
#include "core/ui/Map.h"
#include "core/ui/PauseScreen.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Camera.h"
#include "core/world/CameraController.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "framework/List.h"
#include "framework/Log.h"
#include "framework/Parse.h"
#include "state/Achievements.h"
#include "state/Globaler.h"
#include "state/PermaListItem.h"
#include "story/Story.h"

std::optional<Point> Game1::outdoorCell(std::string_view level) {
  size_t x = level.find('x');
  int column = 0, row = 0;
  if (x == level.npos || x < 3 || x + 3 >= level.size() || level[x - 3] != '-' || level[x + 3] != '.')
    return {};
  if (!parse(level.substr(x - 2, 2), column) || !parse(level.substr(x + 1, 2), row)) return {};
  return Point{column, row};
}

bool Game1::isOutdoors(std::string_view level) {
  auto cell = outdoorCell(level);
  if (!cell || cell->X < 15 || cell->X > 25 || cell->Y < 16 || cell->Y > 22) return false;
  bool jungle = (cell->X == 21 && cell->Y == 22) || (cell->X == 22 && cell->Y >= 21) ||
                (cell->X >= 23 && cell->Y >= 19);
  return level.starts_with(jungle ? "jungles-" : "overworld-");
}

namespace levelChange {

// Where the way leads, after all rules that send her elsewhere.
struct Way {
  std::string level;
  int door;
};

// What is written into the save as the last door: what was asked for, not what came of it.
struct Request {
  std::string name = Game1::FadeNewLevelName;
  int number = Game1::FadeNewDoorNumber, type = Game1::FadeNewDoorType;
  int side = Game1::FadeNewDoorSidePosition;
  int direction = Game1::player->Direction, doorDirection = Game1::player->EnteringDoorDirection;
};

template <class Values, class Value>
bool holds(const Values& values, const Value& value) {
  return std::find(values.begin(), values.end(), value) != values.end();
}

Point whole(Vector3 at) { return {toInt(at.X), toInt(at.Z)}; }

// --- Where to

// The same place looks different as the story goes on, and the screens between overworld and jungle are known
// by either name.
const struct {
  std::string_view asked, loaded;
  bool (*when)() = nullptr;
} redirections[] = {
    {"overworld-20x20.tmx", "overworld-20x20-festival.tmx",
     [] { return objective() < Globaler::intro_wakeUpLilyAgain; }},
    {"overworld-20x20.tmx", "overworld-20x20-invasion.tmx",
     [] { return objective() == Globaler::lab_talkToBlacksmith && Game1::Globals->orrinInvasionState == 0; }},
    {"overworld-24x16.tmx", "overworld-24x16-party.tmx",
     [] { return objective() >= Globaler::lab_talkToBlacksmith; }},
    {"overworld-23x20.tmx", "jungles-23x20.tmx"},
    {"overworld-23x19.tmx", "jungles-23x19.tmx"},
    {"overworld-22x21.tmx", "jungles-22x21.tmx"},
    {"overworld-21x22.tmx", "jungles-21x22.tmx"},
    {"overworld-24x19.tmx", "jungles-24x19.tmx"},
    {"overworld-25x19.tmx", "jungles-25x19.tmx"},
    {"jungles-22x20.tmx", "overworld-22x20.tmx"},
    {"jungles-22x19.tmx", "overworld-22x19.tmx"},
    {"jungles-21x21.tmx", "overworld-21x21.tmx"},
    {"jungles-20x22.tmx", "overworld-20x22.tmx"},
    {"jungles-23x18.tmx", "overworld-23x18.tmx"},
    {"jungles-24x18.tmx", "overworld-24x18.tmx"},
    {"jungles-25x18.tmx", "overworld-25x18.tmx"},
};

std::string redirected(std::string_view name) {
  for (const auto& row : redirections) {
    if (row.asked == name && (!row.when || row.when())) return std::string(row.loaded);
  }
  return std::string(name);
}

void leadTo(Way& way, std::string_view level, int door) {
  way = {std::string(level), door};
  Game1::setDestination(level, door);
}

void resetWater() {
  Game1::WaterLevelUp = Game1::WaterLevelAtStart = false;
  Game1::WaterLevelAlpha = 0;
}

// Whoever falls in a boss's room tries again from its entrance.
const struct {
  std::string_view room, entrance;
  int door;
} bossRooms[] = {
    {"jungles-firstPrimate.tmx", "jungles-25x22.tmx", 2},
    {"revaze-octopus.tmx", "revaze-9.tmx", 6},
    {"mansion-bossVampire.tmx", "mansion-9.tmx", 10},
    {"mansion-bossScientist.tmx", "mansion-24.tmx", 1},
    {"castle-minotaurThrone.tmx", "castle-16.tmx", 16},
    {"castle-minotaurThroneOutside.tmx", "castle-16.tmx", 16},
};

void returnFromGameOver(Way& way) {
  Player& player = *Game1::player;
  Game1::GameOver = false;
  Game1::GameOver_Alpha = 0;
  player.Health = player.MaxHealth;
  player.ClearPlayer();
  player.Direction = facing::Down;
  Game1::Gui->HideHud = false;
  for (const auto& row : bossRooms) {
    if (row.room != way.level) continue;
    if (row.room == "revaze-octopus.tmx") resetWater();
    leadTo(way, row.entrance, row.door);
    return;
  }
}

void findTheWayThroughTheMaze(Way& way) {
  // The door she came in by, then left, down, right and up, as the stars tell it.
  constexpr std::string_view key = "34321";
  auto sendTo = [&](std::string_view level) {
    leadTo(way, level, 3);
    Game1::FadeNewLevelName_B = level;
    Game1::FadeNewDoorNumber_B = 3;
    Game1::FadeNewDoorType_B = doorType::Plain;
  };
  std::string& taken = Game1::Forest_Maze_Attempt;
  if (taken == "DONE") return sendTo("forestMaze-end.tmx");
  // A continued game knows this door already, or that it was the wrong one.
  const bool goesOn = Game1::LevelName == "intro.tmx";
  if (goesOn && taken.empty()) return sendTo("overworld-19x17.tmx");
  if (!goesOn) taken += std::to_string(way.door);
  if (taken.size() > key.size() || taken != key.substr(0, taken.size())) {
    taken.clear();
    sendTo("overworld-19x17.tmx");
  } else if (taken == key) {
    taken = "DONE";
    sendTo("forestMaze-end.tmx");
  } else if (taken.size() >= 2 && way.door >= 1 && way.door <= 4) {
    way.door = (way.door + 1) % 4 + 1;  // in at the opposite side
  }
}

Way decide(int door, std::string_view name) {
  Way way{redirected(name), door};
  if (Game1::GameOver) returnFromGameOver(way);
  if (way.level == "castle-minotaurThrone.tmx" && objective() == Globaler::lab_fightMK2) {
    Game1::TransitionType = Game1::Transitions::FadeWhite;
    leadTo(way, "castle-minotaurThroneOutside.tmx", 1);
  }
  if (way.level == "forestMaze.tmx") findTheWayThroughTheMaze(way);
  return way;
}

// --- What stays of the level that is left

// Of two gates on one crystal, one is shut while the other is open: the crystal, if this is such a gate.
LevelObject* crystalOfPair(const LevelObject& gate) {
  LevelObject* crystal = nullptr;
  bool hasOpposite = false;
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (thing->IDNumber != gate.IDNumber) continue;
    if (thing->is("SwitchHit")) crystal = thing;
    hasOpposite |= thing->is("DoorGate") && isOpen(*thing) != isOpen(gate);
  }
  return hasOpposite ? crystal : nullptr;
}

// Each of these leaves a number that its kind understands when the level is built again; nothing: it will
// stand there as at first.
std::optional<int> stateToKeep(LevelObject& thing) {
  if (thing.is("DoorGate") && crystalOfPair(thing)) return isOpen(thing) ? 2 : 1;  // they go on taking turns
  if (thing.is("DoorGate")) return isOpen(thing) ? std::optional(0) : std::nullopt;
  if (thing.is("RaisingWall")) return isRaised(thing);
  if (thing.is("DragableGeneric")) return thing.IDNumber >= 1 ? std::optional(thing.IDNumber) : std::nullopt;
  if (thing.is("PushBlock")) return thing.Row == 4 ? std::optional(4) : std::nullopt;
  if (thing.is("SwitchBasic")) return thing.Velocity.Y != 0 ? std::optional(1) : std::nullopt;
  if (thing.is("SwitchHit")) return steps::SwitchHit::isLocked(thing) ? 99 : toInt(thing.Velocity.Z);
  if (thing.is("SpinBridge")) return thing.Row;
  return {};
}

void forget(const std::string& level, std::initializer_list<KindName> kinds) {
  std::erase_if(Game1::Perma_Objects, [&](const PermaListItem& item) {
    return item.LevelName == level && std::find(kinds.begin(), kinds.end(), item.Name) != kinds.end();
  });
}

void rememberLevelLeft() {
  const std::string& name = Game1::CurrentLevel->Name;
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) thing->beLeft();
  Game1::CamController->finish();
  if (Game1::EDITING_MODE || name == "overworld-19x16-noteCave.tmx") return;
  forget(name, {"DoorGate", "RaisingWall", "DragableGeneric", "SwitchBasic", "SwitchHit", "PushBlock",
                "SpinBridge"});
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (auto state = stateToKeep(*thing))
      Game1::Perma_Objects.push_back({name, thing->Name, thing->Position, *state});
  }
  if (Game1::GameOver) {
    Game1::player->MineCartID = Game1::player->MineCartID_atLoad;
    return;
  }
  forget(name, {"TrackJunction"});
  rememberCarts();
  eachThing("TrackJunction", [&](const LevelObject& junction) {
    Game1::Perma_Objects.push_back({name, junction.Name, junction.Position, junction.Frame});
  });
}

void rememberOutdoorSpot() {
  const std::string& name = Game1::LevelName;
  if (!Game1::outdoorCell(name) && name != "overworld-20x20-festival.tmx" &&
      name != "overworld-24x16-party.tmx")
    return;
  Point spot = whole(Game1::player->Position);
  Game1::Globals->PlayerLastDoorX = spot.X;
  Game1::Globals->PlayerLastDoorY = spot.Y;
}

void clearWhatIsShort() {
  Game1::Gui->finishNewHeart();  // its pieces are gone already, and the game is about to be saved
  Game1::Particles.clear();
  Game1::Projectiles.clear();
  Game1::LOPuppets.clear();
  Game1::Dialoger->ClearStuff();
  Game1::Narrator->ClearStuff();
  // Whoever has darkened the picture is gone with the level, and cannot light it up again.
  Lifetime::retire(std::exchange(Game1::fadeController, new FadeController));
}

// --- The new level

// Whoever had hold of her is gone with the old level, and so is what she had hold of: nobody lets go any
// more.
void freePlayer() {
  Player& player = *Game1::player;
  player.PickedObject = player.DraggedObject = nullptr;
  player.PickedUpObject = player.DraggingObject = player.HoldingBomb = player.PushingBlock = false;
  player.RemovePlayerControls = player.MoveToTarget = false;
  player.LockPosition = player.LockDirection = player.SlowPlayer = false;
  player.completion = {};
}

void rememberDoor(const Request& asked) {
  Globaler& globals = *Game1::Globals;
  globals.LastDoorName = asked.name;
  globals.LastDoorNumber = asked.number;
  globals.LastDoorType = asked.type;
  globals.LastDoorSidePos = asked.side;
  globals.PlayerDirection = asked.direction;
  globals.PlayerDoorDirection = asked.doorDirection;
}

void prepareWater() {
  Player& player = *Game1::player;
  Game1::IsWaterLevel = contains(Game1::LevelName, "revaze");
  Game1::hasSwitchedWater = false;
  if (Game1::LevelName == "revaze-octopus.tmx") resetWater();
  if (Game1::IsWaterLevel && player.Died) {
    player.Died = false;
    Game1::WaterLevelUp = Game1::WaterLevelAtStart;
  }
  Game1::WaterLevelAlpha = Game1::WaterLevelUp ? 1 : 0;
  if (Game1::WaterLevelUp) eachThing("BarrierBridge", steps::BarrierBridge::beRaised);
  Game1::WaterLevelAtStart = Game1::WaterLevelUp;
}

void discover(const std::string& loaded) {
  Globaler& globals = *Game1::Globals;
  Game1::Gui->gui_ticker.clear();
  Game1::Gui->ForceShowGold = contains(Game1::LevelName, "shop");
  if (!holds(globals.Hint_Levels, Game1::LevelName)) Game1::CurrentLevel->place("HintHandler", {});
  if (!holds(globals.FoundLevels, loaded)) globals.FoundLevels.push_back(loaded);
}

void standAtStart() {
  Player& player = *Game1::player;
  const Grid<int>& grid = Game1::CurrentLevel->Grid_Collision;
  for (int row = 0; row < grid.rows(); ++row) {
    for (int column = 0; column < grid.columns(); ++column) {
      if (grid.at(row, column) == ground::PlayerStart) player.Position = {column * 64.f + 32, 0, row * 64.f};
    }
  }
  player.Velocity = {};
  player.EnteringDoorAmount = 32;
  player.EnteringDoor = true;
  player.Position.Y = 0;
}

// Who comes from behind a pair of gates has passed it. It stays open, or she could not get home.
void openPairForGood(const LevelObject& gate) {
  LevelObject* crystal = crystalOfPair(gate);
  if (!crystal) return;
  crystal->Velocity.Z = 1;
  crystal->setProperty("lockit", "True");
  crystal->setProperty("SH_hasTimer", "False");
  eachThing("DoorGate", [&](LevelObject& other) {
    if (other.IDNumber != gate.IDNumber) return;
    openGate(other);
    other.Frame = 0;
  });
}

// Nobody arrives before a closed gate, a lock or a thicket.
void openArrivalSpot() {
  Point at = whole(Game1::player->Position);
  Rectangle around{at.X - 100, at.Y - 100, 200, 200};
  Game1::CurrentLevel->LevelObjects.removeIf([&](LevelObject* thing) {
    if (!around.Contains(whole(thing->Position))) return false;
    if (thing->is("DoorGate")) openPairForGood(*thing);
    if (thing->is("DoorGate") && !isOpen(*thing)) {
      openForGood(*thing);
      thing->Frame = 0;
    }
    if (thing->is("BurnableGeneric"))
      Game1::Perma_Objects.push_back({Game1::LevelName, thing->Name, thing->Position, 0});
    return thing->is("KeyDoor") || thing->is("BurnableGeneric");
  });
}

void openCurtain() {
  if (Game1::TransitionType != Game1::Transitions::Rectangle && !Game1::LoadingSave) return;
  if (Game1::CurrentLevel->Name == "intro.tmx") return;
  Game1::aimCurtain(whole(Game1::player->Position));
  Game1::FadeAlpha = Game1::TransRectDistance;
  Game1::playSoundCue(cue::CurtainCloses);
}

// The nearest place that her horse gets to and that is out of her way when she walks in; if there is one,
// where all of it can be seen.
Vector3 placeForHorse() {
  constexpr std::size_t Enough = 500;
  const Player& player = *Game1::player;
  const int width = Game1::CurrentLevel->Width * 64, height = Game1::CurrentLevel->Height * 64;
  const Rectangle inside{16, 16, width - 32, height - 32}, seen{80, 112, width - 160, height - 128};
  const Vector3 her = player.Position + player.ahead(32);
  std::vector<Vector3> places{her};
  Vector3 best = her;
  for (std::size_t i = 0; i < places.size() && i < Enough; ++i) {
    for (const Vector3& way : {Vector3{-32, 0, 0}, {32, 0, 0}, {0, 0, -32}, {0, 0, 32}}) {
      const Vector3 at = places[i] + way;
      const Point middle = whole(at);
      const Rectangle box{middle.X - 32, middle.Y - 12, 64, 24};
      if (!inside.Contains(middle) || holds(places, at) || !player.hasFooting(box)) continue;
      places.push_back(at);
      if (std::abs(at.X - her.X) < 96 && std::abs(at.Z - her.Z) < 64) continue;
      if (seen.Contains(middle)) return at;
      if (best == her) best = at;
    }
  }
  return best;
}

// Whoever goes on another day does so on foot, and finds it where she came in.
void takeHorseAlong() {
  if (!Game1::player->RidingHorse || !Game1::isOutdoors(Game1::LevelName)) return;
  Game1::Globals->HorseLevelName = Game1::LevelName;
  Game1::Globals->HorsePosition = placeForHorse();
}

void save() {
  if (Game1::CurrentLevel->Name == "intro.tmx") return;
  if (Game1::LevelName == "credits.tmx") {
    Globaler& globals = *Game1::Globals;
    globals.reach(Globaler::over);
    globals.LastDoorName = "overworld-20x20.tmx";
    globals.LastDoorNumber = 1;
    globals.LastDoorType = doorType::Plain;
  }
  Game1::SaveStuff();
}

void startScene(int door) {
  Player& player = *Game1::player;
  Game1::CutSceneController = nullptr;
  if (door != -7) player.StopDrawing = player.StopUpdating = false;
  Game1::Gui->HideHud = !Game1::Show_HUD;
  if (!Game1::Show_HUD) Game1::Gui->HudOpacity = 0;
  if (!Game1::EDITING_MODE) Game1::CutSceneController = sceneFor(Game1::CurrentLevel->Name);
}

void setFloorPuzzle() {
  constexpr struct {
    std::string_view level;
    std::array<int, 4> order;
  } orders[] = {
      {"temple-3.tmx", {3, 1, 4, 2}}, {"temple-16.tmx", {3, 1, 4, 2}}, {"temple-5.tmx", {2, 3, 1, 4}}};
  Player& player = *Game1::player;
  player.FloorTilePuzzleInt = 0;
  player.FloorTilePuzzle = {1, 2, 3, 4};
  for (const auto& row : orders) {
    if (row.level == Game1::LevelName) player.FloorTilePuzzle = row.order;
  }
  eachThing("FloorTilePuzzle", [&](const LevelObject& tile) {
    if (tile.Size.Y > 0 && tile.Row > 0) player.FloorTilePuzzle = {-1, -1, -1, -1};  // solved
  });
}

void resetPlayer() {
  Player& player = *Game1::player;
  player.CamOffset = {};
  player.HasMoved = false;
  player.Grappling = 0;
  player.LastSafePosition = player.Position;
  player.RexTeleport_State = player.RexTeleport_Timer = 0;
  player.DoorZ = 0;
  player.Rolling = player.WaterRolling = false;
  player.WadeDepth = 0;
}

void bringCompanions() {
  const std::string& name = Game1::CurrentLevel->Name;
  Player& player = *Game1::player;
  bool hasFalcon = std::any_of(player.Ability.begin(), player.Ability.end(),
                               [](const auto& item) { return item && item->is("E_Falcon"); });
  if (hasFalcon && name != "menuBG.tmx" && name != "credits.tmx" && name != "intro.tmx")
    Game1::CurrentLevel->place("PlayerFalcon", player.Position + Vector3{-32, 0, 0});
}

// So that nobody stands close by, and nothing before it.
bool hasRoomForHorse(Vector3 at) {
  const Level& level = *Game1::CurrentLevel;
  const Point feet = whole(at);
  const Rectangle land{0, 0, 64 * level.Width, 64 * level.Height};
  const Rectangle room{feet.X - 128, feet.Y - 92, 256, 128}, picture{feet.X - 56, feet.Y - 100, 112, 108};
  if (!land.Contains(room) || !Game1::player->hasFooting(room)) return false;
  for (const AnimTile* tile : level.Animations) {
    const Rectangle scenery{toInt(tile->position.X), toInt(tile->position.Y), 4 * tile->width,
                            4 * tile->height};
    if (tile->zDepth + tile->additionalZdepth > at.Z && scenery.Intersects(picture)) return false;
  }
  return true;
}

// A feast or a raid may have come to where she left it: then it waits near by.
Vector3 horseOffCrowd(Vector3 left) {
  const Point feet = whole(left);
  if (Game1::player->hasFooting({feet.X - 56, feet.Y - 28, 112, 84})) return left;
  const Level& level = *Game1::CurrentLevel;
  const auto isFloor = [&](Point cell) { return level.Grid_Collision.at(cell.Y, cell.X) == ground::Floor; };
  for (const Point cell : level.cellsFrom(Level::cellOf(left), isFloor)) {
    const Vector3 at = Level::middleOf(cell.Y, cell.X);
    if (hasRoomForHorse(at)) return at;
  }
  return left;
}

void bringHorse() {
  const Globaler& globals = *Game1::Globals;
  if (globals.HorseLevelName != Game1::LevelName || Game1::player->RidingHorse) return;
  Vector3 at = globals.HorsePosition;
  if (Game1::CurrentLevel->Name != Game1::LevelName) at = horseOffCrowd(at);
  Game1::CurrentLevel->place("PlayerHorse", at).Init();
}

// Marks the screen on the map of the land, or opens the map of the dungeon.
void showOnMap() {
  constexpr struct {
    std::string_view part;
    int map;
  } dungeons[] = {{"revaze-", 1}, {"temple-", 2}, {"mansion-", 3}, {"castle-", 4}};
  const std::string& name = Game1::CurrentLevel->Name;
  Globaler& globals = *Game1::Globals;
  if (name.find('x') == name.size() - 1) {  // only the ending has one: no screen such as 20x20
    for (const auto& row : dungeons) {
      if (contains(name, row.part)) return Game1::Mapper->AssignMap(row.map);
    }
    return;
  }
  auto cell = Game1::outdoorCell(name);
  if (name == "overworld-20x20-festival.tmx" || name == "overworld-20x20-invasion.tmx") cell = Point{20, 20};
  if (name == "overworld-24x16-party.tmx") cell = Point{24, 16};
  if (cell) {
    globals.OW_Current_X = cell->X;
    globals.OW_Current_Y = cell->Y;
  }
  Game1::Mapper->AssignMap(0);
  Point current{globals.OW_Current_X, globals.OW_Current_Y};
  if (holds(globals.FoundOW, current)) return;
  globals.FoundOW.push_back(current);
  if (globals.FoundOW.size() == 77) Game1::Achievementer->CheckAchievment(12);
}

// The way leads nowhere: she stays in this level, a step back from where she tried.
void turnBack() {
  const Level& level = *Game1::CurrentLevel;
  Player& player = *Game1::player;
  constexpr Vector3 steps[] = {{}, {0, 0, -64}, {64, 0, 0}, {0, 0, 64}, {-64, 0, 0}};
  int went = player.EnteringDoorDirection;
  if (went >= facing::Up && went <= facing::Left) player.Position -= steps[went];
  player.ClearPlayer();
  player.EnteringDoor = false;
  player.StopDrawing = player.StopUpdating = player.RemovePlayerControls = false;
  player.Position.X = std::clamp(player.Position.X, 64.f, std::max(64.f, level.Width * 64.f - 64));
  player.Position.Z = std::clamp(player.Position.Z, 64.f, std::max(64.f, level.Height * 64.f - 64));
}

}  // namespace levelChange

void Game1::ChangeLevel(int DoorNumber, std::string_view name) {
  using namespace levelChange;
  const Request asked;
  rememberOutdoorSpot();
  rememberLevelLeft();
  clearWhatIsShort();
  const Way way = decide(DoorNumber, name);
  LOAD_levelname = way.level;
  LOAD_doornumber = way.door;
  if (!Level::load(way.level)) {
    // Nobody can stay at the camp fire: a saved game whose place is gone goes on at home.
    constexpr std::string_view home = "overworld-20x20.tmx";
    if (LevelName != "intro.tmx" || name == home) return turnBack();
    setDestination(home, 1);
    FadeNewDoorSidePosition = 0;
    return ChangeLevel(1, home);
  }
  Logger::LogInfo("level " + way.level + ", door " + std::to_string(way.door) + " of type " +
                  std::to_string(FadeNewDoorType) + ", objective " + std::to_string(objective()));

  freePlayer();
  rememberDoor(asked);
  placeCarts();
  prepareWater();
  discover(way.level);
  standAtStart();
  placeArrival(way.door);
  Point at = whole(player->Position);
  Camera->snapTo({float(at.X), float(at.Y)});
  openArrivalSpot();
  bringCart();
  openCurtain();
  if (LevelName == "overworld-24x16-party.tmx") LevelName = "overworld-24x16.tmx";
  if (LevelName == "overworld-20x20-invasion.tmx") LevelName = "overworld-20x20.tmx";
  takeHorseAlong();
  save();  // before the scene begins, so that a continued game sees it from its start
  startScene(way.door);
  if (Show_Clouds == 3) makeSteadyWind();
  setFloorPuzzle();
  resetPlayer();
  bringCompanions();
  showOnMap();
  bool open = LevelName == "castle-6.tmx" || LevelName == "castle-12.tmx" || LevelName == "castle-16.tmx";
  BGColor = open ? Color{0, 156, 255} : Color{0, 0, 0};
  adjustLevel();
  bringHorse();
  SwitchBGMusic();
  bool locked = false;
  eachThing("WaterSwitch", [&](LevelObject& thing) { locked |= steps::WaterSwitch::isOn(thing); });
  if (locked) {
    LockWaterRotators();
    layPipes();
  }
  Pauser->BlockSaving = false;
}
