/*
 * Holds two games with falling dummies that differ in their rules and places. DummyGame picks a
 * place for the next dummy from its list, while TentGame decides when it falls and counts the
 * hits.
 */
#include <vector>

#include "core/scenes/Steps.h"
#include "core/world/Level.h"
#include "state/Game1.h"
#include "story/scenes/games/TentGame.h"

namespace {

// Dummies drop from above and lose their heads: to her sword, or to her arrows.
class DummyGame : public TentGame {
 protected:
  DummyGame(const Rules& rules, std::vector<Vector3> spots) : TentGame(rules), spots(std::move(spots)) {}

  // Bars the last two places, so a list needs at least three. Four leave two to choose from, six
  // leave four.
  void nextTarget() override { Game1::CurrentLevel->place("Dummy", spots[newSpot(int(spots.size()), 2)]); }

  std::vector<Vector3> spots;
};

class CS_Tent_Sword final : public DummyGame {
 public:
  CS_Tent_Sword()
      : DummyGame({.thing = "Dummy", .targets = 5, .interval = 3500, .host = 10, .won = 11, .lost = 12},
                  {{288, 600, 224}, {288, 600, 416}, {672, 600, 224}, {672, 600, 416}}) {
    // The base class has filled spots by now. A dummy at 288, 224 gets its base at 260, 212; the
    // height of 600 is left out, as the base lies on the ground.
    for (const Vector3& spot : spots) placeBase({spot.X - 28, spot.Z - 12});
  }
};

class CS_ArrowGame final : public DummyGame {
 public:
  CS_ArrowGame()
      : DummyGame({.thing = "Dummy", .targets = 7, .interval = 2000, .host = 159, .won = 160, .lost = 161},
                  {{160, 600, 248},
                   {160, 600, 328},
                   {160, 600, 412},
                   {800, 600, 248},
                   {800, 600, 328},
                   {800, 600, 412}}) {}
};

SCENE(CS_Tent_Sword);

SCENE(CS_ArrowGame);

}  // namespace

SCENE_STEP(CS_Tent_Sword, StartGame);
SCENE_STEP(CS_Tent_Sword, countDestroyed);
SCENE_STEP(CS_ArrowGame, StartGame);
SCENE_STEP(CS_ArrowGame, countDestroyed);
