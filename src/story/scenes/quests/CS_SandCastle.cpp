/*
 * Shows a beach before or after a castle was built there: the level comes with the castle in it,
 * and the constructor either takes it down or clears away what belongs to the time before,
 * depending on a saved state.
 */
#include "core/scenes/CutScene.h"
#include "core/things/Find.h"
#include "state/Globaler.h"

namespace {

// A kid builds a castle in the sand, out of shells, and by the next visit it stands.
class CS_SandCastle final : public CutScene {
 public:
  CS_SandCastle() {
    int& state = Game1::Globals->SandCastle_State;
    // Moved on before the test below, so the visit that finds 9 saves 10 and shows the castle at
    // once.
    if (state == Promised) state = Built;
    if (state >= Built) {
      for (const Point cell : {Point{20, 30}, {19, 31}, {20, 31}, {19, 32}, {20, 32}})
        Game1::CurrentLevel->Grid_3.set(cell.Y, cell.X, {});
      eachThing("NPC_2", [](LevelObject& person) { person.Alive = false; });
    } else {
      takeDown();
    }
  }

 private:
  enum States { Promised = 9, Built };

  static void takeDown() {
    Level& level = *Game1::CurrentLevel;
    level.removeScenery("jungles/sandCastle-56x60x1");
    for (int column = 18; column <= 20; ++column) {
      for (int row = 30; row <= 32; ++row) level.Grid_4.set(row, column, {});
      level.Grid_2.set(32, column, {});
      for (int row = 31; row <= 32; ++row) level.Grid_Collision.set(row, column, ground::Floor);
    }
    eachThing("Door", [](LevelObject& door) {
      if (door.IDNumber == 2) door.Alive = false;
    });
  }
};

SCENE(CS_SandCastle);

}  // namespace
