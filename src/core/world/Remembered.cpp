/*
 * Puts the lasting changes of earlier visits back into a level as its things are placed. The
 * constructor copies the records of this level out of the lists in Game1, so records added there
 * later are not seen. Things then pass through restore one by one and enemies through isAlive.
 * Pushed blocks are told apart by counting alone, so they must come in the same order as their
 * records.
 */
#include "core/world/Remembered.h"

#include <algorithm>
#include <utility>

#include "core/things/Enemy.h"
#include "core/things/Gates.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/Log.h"
#include "state/Game1.h"

namespace {

// Once done, these are no longer there.
constexpr KindName goneForGood[] = {
    "BombableGeneric",   "BombableWall",    "BuriedTreasure", "BurnableGeneric",        "ChickenPUG",
    "FishingSpot",       "HeartQuarter_PU", "KeyDoor",        "LaserShooter",           "PickUpItem",
    "PickUpableGeneric", "SpawnDialogRect", "SpawnRectangle", "SingingStoneController", "SongDoor",
    "WasteSkull"};

// The frame in which these stand once they are open, lit or solved.
constexpr struct {
  KindName kind;
  int frame;
} finalFrames[] = {{"Brazier", 1},      {"BuriedTreasure", 1}, {"CemeteryGate", 6}, {"Chest", 7},
                   {"Chest_Small", 3},  {"DoorGate", 0},       {"FrogStatue", 1},   {"PuzzlePlatform", 5},
                   {"RopeLadder", 7},   {"Statue", 1},         {"SwitchBasic", 6},  {"SwitchLaser", 1},
                   {"TreeLordBaby", 9}, {"WaterSwitch", 7},    {"WoodPost", 1}};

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
  if (thing.is("DragableGeneric")) {
    restorePlace(thing);
    return true;
  }
  // Pushed blocks carry no number: the first record is that of the first block, and so on.
  bool isPushed = thing.is("PushBlock") && thing.Row == 4;
  // The number of pushed blocks restored before this one, and so of records to pass over: the
  // third block gets 2 and takes the third record of its name.
  size_t skip = isPushed ? pushBlocks++ : 0;
  bool stays = true;
  // Records are matched against the place the level gave the thing, so that place is kept before a
  // record can change it.
  const Vector3 placed = thing.Position;
  for (const PermaListItem& item : objects) {
    // A spent key has opened the gates, even if the game ended before they moved.
    if (item.Name == KindName("KeyDoor") && thing.is("DoorGate")) restoreState(thing, 0);
    if (item.Name != thing.Name) continue;
    if (isPushed) {
      // The countdown goes on even if the record's state equals the block's number and the place
      // is not taken over. Once below zero the unsigned count wraps round, so no later record
      // matches.
      if (skip-- == 0 && thing.IDNumber != item.State) thing.Position = item.Position;
    } else if (item.Position == placed) {
      // The loop does not end at a match: a further record for the same place is applied on top of
      // this one.
      restoreState(thing, item.State);
      if (thing.isOneOf(goneForGood)) stays = false;
    } else if (item.State == thing.IDNumber && thing.is("NPC_2")) {
      set(thing, "isGhost", "2");  // it walks about, so its number tells which one it is
    }
  }
  return stays;
}

void Remembered::restoreState(LevelObject& thing, int state) {
  for (const auto& row : finalFrames)
    if (thing.is(row.kind)) thing.Frame = row.frame;

  if (thing.is("Brazier")) {
    set(thing, "flameScale", "4");
  } else if (thing.is("CemeterySwitch")) {
    set(thing, "locked", "True");
  } else if (thing.is("ConduitNode")) {
    set(thing, "beams", std::to_string(state));
  } else if (thing.is("DoorGate")) {
    // State 0 opens a shut gate for good, 1 shuts it and anything else opens it. A KeyDoor record
    // anywhere in the level comes here with 0 for each DoorGate.
    if (state == 0 && !isOpen(thing))
      openForGood(thing);
    else
      setOpen(thing, state != 1);
  } else if (thing.is("ExtendABridge")) {
    thing.Velocity.Z = thing.Velocity.Y;
  } else if (thing.is("FlipPuzzle")) {
    set(thing, "ForceOpen", std::to_string(state));
  } else if (thing.is("FloorTilePuzzle")) {
    thing.Row = 1;
  } else if (thing.is("NPC_2")) {
    set(thing, "isGhost", "2");
  } else if (thing.is("RaisingWall")) {
    // The frame and the raised state are set together so that they agree: 0 gives frame 0 and a
    // lowered wall, anything else frame 6 and a raised one.
    thing.Frame = state ? 6 : 0;
    setRaised(thing, state != 0);
  } else if (thing.is("RopeLadder")) {
    // The two points lie 64 apart, the side of a cell, so two cells, one below the other, become
    // ladder.
    Vector3 rung = thing.Position + Vector3(4, 0, 16);
    level.setCodeAt(rung, ground::Ladder);
    level.setCodeAt(rung + Vector3(0, 0, 64), ground::Ladder);
  } else if (thing.is("SpinBridge")) {
    thing.Row = state;
  } else if (thing.is("StraightOrTurn")) {
    thing.Row = 1;
    thing.Velocity.Y = state;
    set(thing, "Locked", "True");
  } else if (thing.is("SwitchBasic")) {
    thing.Velocity.Y = 1;
  } else if (thing.is("SwitchHit")) {
    constexpr int lockedForGood = 99;
    thing.Velocity.Z = state;
    // A plain state is only kept in Velocity.Z. This one is a mark and no value to keep, so 1
    // replaces it, and the switch is locked with its timer off.
    if (state == lockedForGood) {
      thing.Velocity.Z = 1;
      thing.Row = 2;
      set(thing, "lockit", "True");
      set(thing, "SH_hasTimer", "False");
    }
  } else if (thing.is("TrackJunction")) {
    // The Row takes the Frame the thing had before, and the Frame takes the state: Frame 2 and
    // state 5 become Row 2 and Frame 5. Two separate assignments in the wrong order would lose the
    // old Frame.
    thing.Row = std::exchange(thing.Frame, state);
  } else if (thing.is("WaterSwitch")) {
    set(thing, "turnedOn", "True");
  } else if (thing.is("WoodPost")) {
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
    // The margin is one and a half cells. In a level 20 cells wide X stays between 96 and 1184, so
    // a block left at 10 comes back at 96. Y is taken as recorded.
    dragged.Position.X = std::min(std::max(item.Position.X, margin), level.Width * 64 - margin);
    dragged.Position.Z = std::min(std::max(item.Position.Z, margin), level.Height * 64 - margin);
  }
}

// An enemy without DieOnce is alive whatever the records say. For the others both name and place
// must equal a record exactly.
bool Remembered::isAlive(const Enemy& enemy) const {
  return !enemy.DieOnce || std::ranges::none_of(enemies, [&](const PermaListItem& item) {
    return item.Name == enemy.Name && item.Position == enemy.Position;
  });
}
