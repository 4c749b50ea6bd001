/*
 * Matches the pieces of a level to solvers and runs the right one. The table All holds, for each
 * kind of piece, a test that the puzzle is still open, a test that she can begin from where her
 * ways lead, and the solver. solve goes through the pieces from the nearest outwards, takes the
 * first with an open puzzle, has bringAbout make its start reachable, and then makes a single try.
 * The open tests read the live level, so a finished puzzle drops out by itself.
 */
#include "tale/Puzzles.h"

#include "tale/Deeds.h"

namespace tale {

namespace puzzleKinds {

// One piece is enough: she must be able to stand on dry ground within 100 pixels of its middle.
// Pieces in deep water don't count.
bool isAtHand(const Ways& ways, const Things& pieces) {
  return std::ranges::any_of(pieces, [&](const Thing* piece) {
    Goal goal = near(middle(piece), 100);
    goal.isDry = true;
    return ways.survey.groundAt(cellOf(piece)) != ground::DeepWater && ways.first(goal) >= 0;
  });
}

// No stream runs under the tide.
bool canTurnPipes(const Ways& ways, int) {
  // Looks at the parts of the whole level, whatever their group, so one part in deep water is
  // enough to put the puzzle off.
  for (const char* kind : {"WaterGenerator", "WaterRotator", "WaterSwitch"})
    for (const Thing* part : things(kind))
      if (ways.survey.groundAt(cellOf(part)) == ground::DeepWater) return false;
  return isAtHand(ways, things("WaterRotator"));
}

bool canThrowBeams(const Ways& ways, int group) {
  const Things turrets = things("LaserShooter", group);
  // A turret that she can't walk up to will still do if a slab passes its beam and she can get
  // within 40 pixels of the middle of that slab's sweep.
  return raze().ShieldLevel == 3 &&
         (isAtHand(ways, turrets) || std::ranges::any_of(turrets, [&](const Thing* turret) {
            const Thing* ferry = ferryPast(turret);
            return ferry && ways.first(near(middle(sweepOf(ferry)), 40)) >= 0;
          }));
}

// Splits the plates between the two SwitchPressure rows of All: row 6 is for blocks, row 5 is
// weighed down with a pot.
bool isForBlocks(const Thing& plate) { return plate.Row > 5; }

bool canWeighPlate(const Ways& ways, int group) {
  const Thing* pot = potWithin(ways);
  if (!pot) return false;
  // With her hands full she can't swim, so the way to the plate needs a survey of its own, begun
  // where she lifts the pot. If no spot before the pot can be reached, start is -1, the new ways
  // are empty and the answer is false.
  Supposed then = ways.survey.supposed;
  then.carries = true;
  const Survey survey(then);
  const int start = raze().PickedUpObject ? ways.spots[0] : ways.first(before(pot->GetRectangle()));
  return isAtHand(Ways(survey, start), things("SwitchPressure", group));
}

void strikeAll(int group) {
  constexpr int Off = 3;
  const Things crystals = things("SwitchHit", group);
  // The timed pair needs both hits close together, which the ordinary loop below doesn't give.
  if (crystals.size() == 2 && written(crystals[0], "SH_hasTimer") && owns(ItemList::RexTeleporter))
    return strikeBoth(crystals[0], crystals[1]);
  for (const char* kind : {"SwitchHit", "SwitchArrow"})
    for (Thing* each : things(kind, group))
      if (each->Row == Off) strike(each);
}

// Order counts where a kind has two rows, since puzzleOf takes the first whose isOpen holds.
const Puzzle All[] = {
    {"WaterSwitch", [](Thing& glass) { return isShut(glass.IDNumber); }, canTurnPipes, turnPipes},
    {"ConduitNode", [](Thing& pillar) { return isShut(pillar.IDNumber); },
     [](const Ways& ways, int group) { return isAtHand(ways, things("ConduitNode", group)); }, joinPillars},
    {"SwitchLaser", [](Thing& receiver) { return receiver.Frame == 0; }, canThrowBeams, throwBeams},
    {"SwitchPressure", [](Thing& plate) { return isForBlocks(plate) && isShut(plate.IDNumber); },
     canPushBlocks, pushBlocks},
    {"SwitchPressure",
     [](Thing& plate) { return !isForBlocks(plate) && plate.Frame == 0 && !thing("MineCart"); },
     canWeighPlate, weighPlate},
    {"FirePot", [](Thing& pot) { return pot.Frame == 0 && pot.Row == 0; }, canLightPots, lightPots},
    {"FlipPuzzle", [](Thing& tile) { return tile.Frame == 0; },
     [](const Ways& ways, int) { return isAtHand(ways, things("FlipPuzzle")); }, turnPairs},
    {"PuzzlePlatform", [](Thing& tile) { return tile.Frame < 2; },
     [](const Ways& ways, int group) { return isAtHand(ways, things("PuzzlePlatform", group)); },
     treadEachOnce},
    {"StraightOrTurn", [](Thing& tile) { return isShut(tile.IDNumber); },
     [](const Ways& ways, int) { return isAtHand(ways, things("StraightOrTurn")); }, drawRing},
    {"MirrorPuzzleTile", [](Thing& tile) { return tile.Frame == 1; },
     [](const Ways& ways, int) { return isAtHand(ways, things("MirrorPuzzleTile")); }, leadDouble},
    {"SingingStoneController", [](Thing& singer) { return isShut(singer.IDNumber); },
     [](const Ways& ways, int) { return isAtHand(ways, things("SingingStone")); }, repeatTunes},
    {"SwitchHit", [](Thing& crystal) { return written(&crystal, "SH_group") && isShut(crystal.IDNumber); },
     [](const Ways& ways, int group) { return canStrike(ways, *thing("SwitchHit", group)); }, strikeAll},
    {"SwitchArrow", [](Thing& target) { return written(&target, "SA_group") && isShut(target.IDNumber); },
     [](const Ways& ways, int group) { return canStrike(ways, *thing("SwitchArrow", group)); }, strikeAll}};

}  // namespace puzzleKinds

const Puzzle* puzzleOf(Thing& piece) {
  for (const Puzzle& puzzle : puzzleKinds::All)
    if (puzzle.kind == piece.Name && puzzle.isOpen(piece)) return &puzzle;
  return nullptr;
}

void solve(std::string_view kind) {
  watch();
  for (Thing* piece : things(kind)) {
    const Puzzle* puzzle = puzzleOf(*piece);
    if (!puzzle) continue;
    // Taken before bringAbout, which may play on for a while; the solver gets the group and looks
    // its pieces up afresh.
    const int group = piece->IDNumber;
    const auto canBegin = [&](const Ways& ways) { return puzzle->canBegin(ways, group); };
    if (!bringAbout(canBegin)) throw Stuck{"she can't get at the puzzle of " + piece->Name};
    // Leaves after the first open puzzle. If no piece has one, solve ends quietly.
    return puzzle->solve(group);
  }
}

// A group with neither gates nor walls counts as open, so puzzles tested by this alone then pass
// for solved.
bool isShut(int group) {
  return std::ranges::any_of(things("DoorGate", group), [](Thing* gate) { return gate->Velocity.Y != 0; }) ||
         std::ranges::any_of(things("RaisingWall", group), [](Thing* wall) { return wall->Size.Y > 0; });
}

}  // namespace tale
