#include "world/Remembered.h"

#include <algorithm>

#include "enemies/Enemy.h"
#include "framework/Log.h"
#include "game/Game1.h"
#include "objects/LevelObject.h"
#include "world/Level.h"

namespace {

// Once done, these are no longer there.
constexpr std::string_view goneForGood[] = {
    "BombableGeneric", "BombableWall",   "BuriedTreasure",         "BurnableGeneric", "FishingSpot",
    "HeartQuarter_PU", "KeyDoor",        "LaserShooter",           "PickUpItem",      "PickUpableGeneric",
    "SpawnDialogRect", "SpawnRectangle", "SingingStoneController", "SongDoor",        "WasteSkull"};

// The frame in which these stand once they are open, lit or solved.
constexpr struct {
  std::string_view kind;
  int frame;
} finalFrames[] = {{"Brazier", 1},  {"CemeteryGate", 6}, {"Chest", 7},          {"Chest_Small", 3},
                   {"DoorGate", 0}, {"FrogStatue", 1},   {"PuzzlePlatform", 5}, {"RopeLadder", 7},
                   {"Statue", 1},   {"TreeLordBaby", 9}, {"WaterSwitch", 7},    {"WoodPost", 1}};

// A member that only the thing's own kind knows.
void set(LevelObject& thing, std::string_view key, std::string_view value) {
  if (!thing.setProperty(key, value))
    Logger::LogWarn(thing.Name + " does not know \"" + std::string(key) + "\"");
}

std::vector<PermaListItem> ofLevel(const std::vector<PermaListItem>& all, std::string_view name) {
  std::vector<PermaListItem> found;
  std::copy_if(all.begin(), all.end(), std::back_inserter(found),
               [&](const PermaListItem& item) { return item.LevelName == name; });
  return found;
}

}  // namespace

Remembered::Remembered(Level& level)
    : level(level),
      objects(ofLevel(Game1::Perma_Objects, level.Name)),
      enemies(ofLevel(Game1::Perma_Enemies, level.Name)) {}

bool Remembered::restore(LevelObject& thing) {
  if (thing.Name == "DragableGeneric") {
    restorePlace(thing);
    return true;
  }
  // Pushed blocks carry no number: the first record is that of the first block, and so on.
  bool isPushed = thing.Name == "PushBlock" && thing.Row == 4;
  size_t skip = isPushed ? pushBlocks++ : 0;
  bool stays = true;
  const Vector3 placed = thing.Position;
  for (const PermaListItem& item : objects) {
    // A spent key has opened the gates, even if the game ended before they moved.
    if (item.Name == "KeyDoor" && thing.Name == "DoorGate") restoreState(thing, 0);
    if (item.Name != thing.Name) continue;
    if (isPushed) {
      if (skip-- == 0 && thing.IDNumber != item.State) thing.Position = item.Position;
    } else if (item.Position == placed) {
      restoreState(thing, item.State);
      if (std::ranges::count(goneForGood, thing.Name)) stays = false;
    } else if (item.State == thing.IDNumber && thing.Name == "NPC_2") {
      set(thing, "isGhost", "2");  // it walks about, so its number tells which one it is
    }
  }
  return stays;
}

void Remembered::restoreState(LevelObject& thing, int state) {
  const std::string& kind = thing.Name;
  for (const auto& row : finalFrames)
    if (row.kind == kind) thing.Frame = row.frame;

  if (kind == "Brazier") {
    set(thing, "flameScale", "4");
  } else if (kind == "CemeterySwitch") {
    set(thing, "locked", "True");
  } else if (kind == "DoorGate") {
    thing.Velocity.Y = state;
  } else if (kind == "ExtendABridge") {
    thing.Velocity.Z = thing.Velocity.Y;
  } else if (kind == "FlipPuzzle") {
    set(thing, "ForceOpen", std::to_string(state));
  } else if (kind == "FloorTilePuzzle") {
    thing.Row = 1;
  } else if (kind == "NPC_2") {
    set(thing, "isGhost", "2");
  } else if (kind == "RaisingWall") {
    thing.Frame = state ? 6 : 0;
    thing.Size.Y = state ? 1 : 0;
  } else if (kind == "RopeLadder") {
    Vector3 rung = thing.Position + Vector3(4, 0, 16);
    level.setCodeAt(rung, ground::Ladder);
    level.setCodeAt(rung + Vector3(0, 0, 64), ground::Ladder);
  } else if (kind == "SpinBridge") {
    thing.Row = state;
  } else if (kind == "StraightOrTurn") {
    thing.Row = 1;
    thing.Velocity.Y = state;
    set(thing, "Locked", "True");
  } else if (kind == "SwitchHit") {
    constexpr int lockedForGood = 99;
    thing.Velocity.Z = state;
    if (state == lockedForGood) {
      thing.Velocity.Z = 1;
      thing.Row = 2;
      set(thing, "lockit", "True");
      set(thing, "SH_hasTimer", "False");
    }
  } else if (kind == "TrackJunction") {
    thing.Frame = state;
  } else if (kind == "WaterSwitch") {
    set(thing, "turnedOn", "True");
  } else if (kind == "WoodPost") {
    thing.Collidable = thing.Enemy_Collidable = false;
  }
}

// A block that was dragged about is known by its number, and never stands so close to an edge that nobody
// gets behind it.
void Remembered::restorePlace(LevelObject& dragged) const {
  constexpr float margin = 96;
  for (const PermaListItem& item : objects) {
    if (item.Name != dragged.Name || item.State != dragged.IDNumber) continue;
    dragged.Position = item.Position;
    dragged.Position.X = std::min(std::max(item.Position.X, margin), level.Width * 64 - margin);
    dragged.Position.Z = std::min(std::max(item.Position.Z, margin), level.Height * 64 - margin);
  }
}

bool Remembered::isAlive(const Enemy& enemy) const {
  return !enemy.DieOnce || std::ranges::none_of(enemies, [&](const PermaListItem& item) {
    return item.Name == enemy.Name && item.Position == enemy.Position;
  });
}
