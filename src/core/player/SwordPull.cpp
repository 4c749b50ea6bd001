#include "core/player/Player.h"
#include "core/text/Narratorer.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/Input.h"
#include "state/Game1.h"

// The king's sword sticks in its stone. Every pull counts, and every fifth costs half a heart.
namespace swordPull {

constexpr int Pulls = 91, CostlyPull = 5;
constexpr int Patience = 500;  // ms without a pull

}  // namespace swordPull

bool Player::pullSword(GameTime time) {
  using namespace swordPull;
  if (!PullingSword) return false;
  if ((PullingSwordTimer += time.ms) > Patience) {
    PullingSwordTimer = 0;
    ClearPlayer();
    if (PullingSwordCount > CostlyPull) tellOfKingsSword({});
  } else if (Input::A_Button_Pressed() && Game1::Narrator->DLines.empty()) {
    PullingSwordTimer = 0;
    Frame = (Frame + 1) % 4;
    if (++PullingSwordCount % CostlyPull == 0) --Health;
    if (PullingSwordCount == Pulls && Health > 0) {
      for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
        if (thing->is("SwordInStone")) thing->Frame = 1;
      }
      PullingSword = false;
      RefillHearts = 10;
      GiveItem(ItemList::KingSword, true);
    }
  }
  if (Health < 1) {
    Health = 0;
    ClearPlayer();
    pullingSwordDeath = true;
  }
  return true;
}
