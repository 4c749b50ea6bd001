#pragma once

#include "tale/Survey.h"

// One solver for each kind of puzzle. It reads the pieces wherever they lie and works the answer out. The way
// through a level calls on them by itself; a walkthrough names one only for its prize.
namespace tale {

struct Puzzle {
  std::string_view kind;
  bool (*isOpen)(Thing& piece);              // the piece is of such a puzzle, and that isn't solved
  bool (*canBegin)(const Ways&, int group);  // from where these ways lead
  void (*solve)(int group);                  // one try
};
const Puzzle* puzzleOf(Thing& piece);
void solve(std::string_view kind);  // the nearest one of such pieces

// Floors.cpp: those that are walked
bool canCrossSigns(const Ways&);
void crossSigns();
void treadEachOnce(int group);
void drawRing(int group);
void leadDouble(int group);
void turnPairs(int group);
bool canPushBlocks(const Ways&, int group);
void pushBlocks(int group);

// Machines.cpp: those that are worked
void turnPipes(int group);
void joinPillars(int group);
// Where her mirror throws what comes from there to that place, as steeply as it came.
Vector2 mirrorPlace(Vector2 from, Vector2 to, int facing, float away);
void throwBeams(int group);
const Thing* ferryPast(const Thing* turret);  // a slab from which she can meet its beam, or none
void weighPlate(int group);
void repeatTunes(int group);
bool canLightPots(const Ways&, int group);
void lightPots(int group);

bool isShut(int group);  // a gate or a wall of it

}  // namespace tale
