/*
 * Sets up a race over the meadow and passes frames, drawing and questions on to FlagRace. The flag
 * is drawn with the world and the clock in the overlay. Progress lives in OWRace_State, which the
 * race changes through a reference.
 */
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/text/Dialoguer.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/Motion.h"
#include "story/scenes/games/FlagRace.h"

namespace {

// Radical Vek has opened a stand of his own. His race goes all over the meadow.
class CS_OWRace final : public CutScene {
 public:
  void Update(GameTime time) override {
    // Race time stands still while somebody speaks, so a line costs her no seconds. The rest of
    // the scene goes on.
    if (Game1::Dialoger->DLines.empty()) race.Update(slowed(time));
    CutScene::Update(time);
  }
  void Draw(SpriteBatch& batch) override {
    CutScene::Draw(batch);
    race.Draw(batch);
  }
  void OverlayDraw(SpriteBatch& batch) override { race.drawClock(batch); }

  void StartFlagGame() { race.start(); }
  bool hasTimeLeft() { return race.hasTimeLeft(); }
  bool hasAllFlags() { return race.hasAllFlags(); }

 private:
  // The order of the list is the order of the race, and the pairs are X and Z on the ground. Its
  // 25 flags in 45000 ms leave 1800 ms for one on average, so a change to the list changes how
  // hard the race is.
  FlagRace race{
      {.flagPositions = {{1076, 672},  {1548, 732},  {1836, 444},  {2068, 652},  {1924, 908},
                         {1564, 904},  {1572, 1120}, {1864, 1376}, {2004, 1676}, {1944, 1964},
                         {1592, 2080}, {1272, 2104}, {1088, 2240}, {888, 2100},  {1072, 1864},
                         {1304, 1988}, {1596, 1984}, {1904, 1848}, {2192, 1716}, {2260, 1448},
                         {2056, 1132}, {1796, 1064}, {1444, 1024}, {1184, 876},  {908, 592}},
       .time = 45000,
       .host = 170,
       .timeUp = "Fair Guy: Time's up!",
       .won = "Radical Vek: Duuude! You're the fastest kid in all of <M>Zezovuduz! Here, you've earned "
              "this!",
       .prize = "race_crystal"},
      Game1::Globals->OWRace_State};
};

SCENE(CS_OWRace);

}  // namespace

SCENE_STEP(CS_OWRace, StartFlagGame);
SCENE_STEP(CS_OWRace, hasTimeLeft);
SCENE_STEP(CS_OWRace, hasAllFlags);
