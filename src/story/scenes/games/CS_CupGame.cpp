/*
 * Ties a game of cups to a scene: frames, drawing and the worker's steps are passed on to
 * CupsGame, which holds the rules. Both sides share CampCups_State, which the game keeps by
 * reference.
 */
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/text/Dialoguer.h"
#include "core/text/Say.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "story/scenes/games/CupsGame.h"

namespace {

// The carnival worker of the festival has practised, and plays for more now.
class CS_CupGame final : public CutScene {
 public:
  void Update(GameTime time) override {
    // While lines are open the cups still finish their movements, but no time counts towards the
    // next swap.
    cups.Update(time, !Game1::Dialoger->DLines.empty());
    CutScene::Update(time);
  }
  void Draw(SpriteBatch& batch) override {
    CutScene::Draw(batch);
    cups.Draw(batch);
  }

  void StartCupsGame() { cups.start(); }
  void PickedUpCup(int x) { cups.pickedUp(x); }
  void GiveGold() {
    // With a state other than 1, the cups that tidyUp puts back can be lifted without starting
    // another verdict in pickedUp.
    Game1::Globals->CampCups_State = 10;
    cups.tidyUp();
    award(ItemList::Crystal);
  }

 private:
  CupsGame cups{{.middle = {1168, 0, 1188},
                 .behind = {1168, 0, 1076},
                 .swaps = 8,
                 .wideWait = 910,
                 .closeWait = 770,
                 .pace = 0.75f,
                 .won = 141,
                 .lost = 142,
                 .abandoned = 2},
                Game1::Globals->CampCups_State};
};

SCENE(CS_CupGame);

}  // namespace

SCENE_STEP(CS_CupGame, StartCupsGame);
SCENE_STEP(CS_CupGame, PickedUpCup);
SCENE_STEP(CS_CupGame, GiveGold);
