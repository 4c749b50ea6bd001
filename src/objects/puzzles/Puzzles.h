#pragma once

#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "state/Game1.h"

// What switches and puzzles share. Things with the same IDNumber form a group: a switch acts on the gates,
// walls and bridges of its own.

// How they answer. Gates and walls change to and fro, unless a puzzle can only ever open them.
struct Answer {
  enum Shakes { Never, AsItOpens, ForEachGate };

  bool lowersWalls = false;
  bool opensGates = false;
  Shakes shakes = AsItOpens;
  bool turnsBridges = false;
  bool onlyOpens = false;  // walls and gates, also when the camera shows it
};

// If the group has a mark, the camera goes there and it happens on arrival, once; else at once. True if it
// is shown.
bool driveGroup(const LevelObject& from, const Answer&);
// All crystals, targets and plates of the group are on. The one that is being struck counts as on.
bool groupIsOn(const LevelObject& struck);

// In some rooms a chest falls down instead, which the camera shows. True if this is one of them.
bool dropRewardChest();

// All things of a kind, in the order in which the level has them.
template <class Kind, class Act>
void eachOf(Act act) {
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (auto* found = dynamic_cast<Kind*>(thing)) act(*found);
}
template <class Kind, class Test>
bool anyOf(Test test) {
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (auto* found = dynamic_cast<Kind*>(thing); found && test(*found)) return true;
  return false;
}

// Her feet are on it, whatever her box touches.
bool carriesPlayer(const LevelObject&);
bool isUnderWater(const LevelObject&);

// She has broken a rule: a flash, and she goes back to the start of the puzzle with that number.
struct Failure {
  float shake, decay;
  int sparks, force;
  float fade;
};
void failPuzzle(int number, const Failure&);

// Her strokes, each of which counts once however long the weapon touches the thing.
class Strokes {
 public:
  bool isNew();

 private:
  int last = -1;
};
