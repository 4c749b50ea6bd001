/*
 * Keeps two puzzles in one cave and shows one at a time by shifting the other 5000 along X. If the
 * barrier is no longer raised, the constructor keeps the puzzle that was solved; otherwise it puts
 * the blocks away and leads the player to where the quarrel begins. From goNarrs on, the last line
 * of a step calls the next, and each f-step swaps the puzzles, until f5 asks for a choice.
 */
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "core/world/Camera.h"

namespace {

// What was in that cave, stones that sing or stones to push? The children can't agree, and the cave changes
// with every word.
class CS_PuzzleChoice final : public CutScene {
 public:
  CS_PuzzleChoice() {
    const LevelObject* barrier = nullptr;
    eachThing("RaisingWall", [&](const LevelObject& wall) {
      if (!barrier) barrier = &wall;
    });
    // A level without such a wall keeps both puzzles where they are.
    if (!barrier) return;
    if (barrier->Frame != Raised) {
      keepSolved();
      return;
    }
    move(Blocks, Away);
    leadPlayer({545, 0, 1043}, facing::Up);
    Game1::player->completion = {this, &CS_PuzzleChoice::goNarrs};
  }

  // That is what they have agreed on.
  void showSingingStones() { showBlocks(false); }

 private:
  static constexpr int Raised = 6, Remembered = 5;
  static constexpr float Away = 5000;  // where nobody sees a puzzle

  static constexpr KindName BlockKinds[] = {"PuzzlePlatform", "SwitchPressure", "PushBlock"};

  enum Puzzles { Blocks, Stones };

  static bool isOf(Puzzles puzzle, const LevelObject& thing) {
    return puzzle == Stones ? thing.is("SingingStone") : thing.isOneOf(BlockKinds);
  }
  static void move(Puzzles puzzle, float by) {
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (isOf(puzzle, *thing)) thing->Position.X += by;
  }
  // What has lowered the barrier is what was in there.
  static void keepSolved() {
    bool hasPushed = false;
    // One platform at frame 5 is enough to tell that the blocks were solved. With none, the stones
    // stay and the blocks go.
    eachThing("PuzzlePlatform", [&](const LevelObject& floor) { hasPushed |= floor.Frame == Remembered; });
    move(hasPushed ? Stones : Blocks, Away);
  }
  void showBlocks(bool show) {
    Game1::playSoundCue("poof");
    Game1::Camera->Shake(12, 0.95f);
    for (const Puzzles puzzle : {Blocks, Stones}) {
      // The shift is relative, so calls must alternate. The constructor leaves the stones in
      // place, f1 brings the blocks back and sends the stones off, and f2 does the reverse.
      // Passing true twice running would put the stones 10000 away and the blocks at -5000.
      move(puzzle, (puzzle == Blocks) == show ? -Away : Away);
      // Smoke comes after the shift, so it wraps the puzzle that arrives, while the puffs of the
      // other one rise far off with it.
      for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
        if (isOf(puzzle, *thing))
          spawn<SmokePuff>(thing->Position + (puzzle == Blocks ? Vector3{32, 0, 32} : Vector3{0, 48, 16}));
    }
  }

  void goNarrs() {
    narrates(12, "Grandpa: Melodic tones echoed through the cave, and <B>Raze was charmed by them.");
    narrates(12, "Grandpa: They were magic stones, and each of them sang a note of its own.");
    narrates(11, "Raze: Ooooh! <B>Raze wants to learn the song!");
    narrates(1, "Zavud: Stones don't sing! Stones are for throwing, and to sit on, and for pushing!",
             &CS_PuzzleChoice::f1);
  }
  void f1() {
    showBlocks(true);
    narrates(11, "Raze: Your rock friends don't get to pick!", &CS_PuzzleChoice::f2);
  }
  void f2() {
    showBlocks(false);
    narrates(1, "Zavud: I've got real friends! And big stones are for PUSHING!", &CS_PuzzleChoice::f3);
  }
  void f3() {
    showBlocks(true);
    narrates(11, "Raze: SINGING! La-la-laaa!", &CS_PuzzleChoice::f4);
  }
  void f4() {
    showBlocks(false);
    narrates(1, "Zavud: PUSHING! *shove*", &CS_PuzzleChoice::f5);
  }
  void f5() {
    // The blocks are in place while the question stands, so choosing them needs no further swap.
    // The stones need showSingingStones.
    showBlocks(true);
    askChildren("Grandpa: What <B>Raze found in the cave were...", "puzzleChoice", "Push Blocks",
                "Singing Stones");
  }
};

SCENE(CS_PuzzleChoice);

}  // namespace

SCENE_STEP(CS_PuzzleChoice, showSingingStones);
