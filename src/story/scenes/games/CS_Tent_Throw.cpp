/*
 * Runs a throwing game in which a ball falls first and a basket opens later in the same interval.
 * TentGame calls meanwhile in each frame of a game and nextTarget when the interval is over;
 * dropedball links the two, so that one ball comes for one basket.
 */
#include <vector>

#include "core/scenes/Steps.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Game1.h"
#include "story/scenes/games/TentGame.h"

namespace {

// A ball drops into the tent, and a basket opens for a short time.
class CS_Tent_Throw final : public TentGame {
 public:
  // Balls may still lie about at the end, so the game does not wait for them to go.
  CS_Tent_Throw()
      : TentGame({.thing = "PickUpableGeneric",
                  .targets = 5,
                  .interval = 4000,
                  .host = 20,
                  .won = 21,
                  .lost = 22,
                  .waitsForLast = false}) {
    for (const float x : {188, 772})
      for (const float z : {240, 336, 432})
        potBins.push_back(&Game1::CurrentLevel->place("PotBin", {x, 0, z}));
  }

 private:
  void meanwhile(int ms) override {
    // A game starts at 2000 ms, so the first ball falls at once and its basket opens 2 s later, at
    // 4000. From step 5 on the last basket has opened, and no further ball is needed.
    if (ms <= 2000 || dropedball || step >= 5) return;
    dropedball = true;
    Game1::playSoundCue(cue::FallingWhistle);
    LevelObject& ball = Game1::CurrentLevel->place("PickUpableGeneric", {528, 0, 176});
    ball.Size.Z = 8;
    ball.Row = 6;
    Level::set(ball, "ceilingY", "300");
  }

  void nextTarget() override {
    dropedball = false;
    LevelObject& open = *potBins[newSpot(int(potBins.size()), 1)];
    open.Frame = 1;
    open.Timer = 0;
  }

  std::vector<LevelObject*> potBins;
  bool dropedball = false;  // the one for the next basket
};

SCENE(CS_Tent_Throw);

}  // namespace

SCENE_STEP(CS_Tent_Throw, StartGame);
SCENE_STEP(CS_Tent_Throw, countBlocked);
