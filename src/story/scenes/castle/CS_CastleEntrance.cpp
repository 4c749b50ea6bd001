/*
 * Shows a castle either whole or in ruins, by taking out of the level what belongs to the other
 * state. While the objective is still before lab_headToTop, walkUp, called from outside, can start
 * a short scene that runs through talk to goPlayer, where the objective moves on.
 */
#include <initializer_list>
#include <string_view>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/things/Find.h"
#include "core/world/Level.h"
#include "state/Globaler.h"

namespace {

// The castle stands until the tale is over. Then it is a ruin, and the skull's eyes are dark.
class CS_CastleEntrance final : public CutScene {
 public:
  CS_CastleEntrance() {
    if (objective() != Globaler::over) {
      hideRuin();
      return;
    }
    removeScenery({"labyrinth/castle-544x198x1", "labyrinth/eyeFlame-16x16x8", "garden/standard-26x60x1"});
    eachThing("Portal", [](LevelObject& portal) { portal.Alive = false; });  // there is no tower to go to
  }

  // She has come to the square.
  bool walkUp() {
    // Refuses once goPlayer has moved the objective on, so a finished scene is not told again, and
    // also while the controls are already taken from her. The result tells whether it began.
    if (objective() >= Globaler::lab_headToTop || Game1::player->RemovePlayerControls) return false;
    sendPlayer({1088, 0, 640}, facing::Up);
    focusCameraOnTarget({1088, 384}, 1.5f, {this, &CS_CastleEntrance::talk});
    return true;
  }

 private:
  static void removeScenery(std::initializer_list<std::string_view> sheets) {
    for (std::string_view sheet : sheets) Game1::CurrentLevel->removeScenery(sheet);
  }
  static void hideRuin() {
    constexpr float BesideBricks = 94;  // as wide are the boxes that lie under them
    removeScenery({"labyrinth/fallenCastle-544x198x1", "garden/tornStandard-26x60x1",
                   "Overworld/crow-14x14x4", "labyrinth/frontBricks-56x31x1", "labyrinth/backBricks-72x55x1",
                   "labyrinth/brick-10x7x1", "labyrinth/castleBrick-16x11x1", "labyrinth/brickBit-3x4x1",
                   "labyrinth/brickBit-4x4x1", "labyrinth/brickBit-5x5x1"});
    // Finds the boxes by width alone, so any other thing exactly 94 wide would vanish too. They
    // are marked, not erased, so the list stays as it is while it is walked.
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->Size.X == BesideBricks) thing->Alive = false;
  }

  void talk() {
    narrates(12, "Grandpa: Past forty-one traps, twelve riddles and one very rude statue...");
    narrates(12, "Grandpa: ...<B>Raze had fought her way to the castle beyond the Labyrinth.");
    narrates(12, "Grandpa: She was ready for anything. Except for one thing.");
    narrates(11, "Raze: What thing?");
    narrates(1, "Zavud: Tell us! Tell us tell us tell us!");
    narrates(12, "Grandpa: That she had come too late to take her brother back.");
    narrates(12, "Raze / Zavud: *gasp!*", &CS_CastleEntrance::goPlayer);
  }
  void goPlayer() {
    releasePlayer();
    // From here on walkUp returns false.
    Game1::Globals->reach(Globaler::lab_headToTop);
  }
};

SCENE(CS_CastleEntrance);

}  // namespace

SCENE_STEP(CS_CastleEntrance, walkUp);
