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
constexpr int Out = 4;         // the picture in which she holds it
constexpr int Wonder = 250;    // ms

}  // namespace swordPull

bool Player::pullSword(GameTime time) {
  using namespace swordPull;
  if (!PullingSword) return false;
  PullingSwordTimer += time.ms;
  if (Frame == Out) {
    if (PullingSwordTimer < Wonder) return true;
    GiveItem(ItemList::KingSword, true);
    Frame = 1;  // her hands are up already
  } else if (PullingSwordTimer > Patience) {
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
      Frame = Out;
      RefillHearts = 10;
      GiveItem(ItemList::KingSword, false);  // hers, whatever may hit her now
    }
  }
  if (Health < 1) {
    Health = 0;
    ClearPlayer();
    pullingSwordDeath = true;
  }
  return true;
}
