/*
 * A press places a bomb in the level already marked as carried and ties the player to it through
 * PickedObject, so both sides agree from the first moment that she is holding it.
 */
#include "core/player/Player.h"
#include "core/things/PickUpableGeneric.h"
#include "core/ui/GUI.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Game1.h"

namespace {

// Each press takes out a lit bomb, which she holds over her head as long as its button is down.
class E_Bombs final : public EquipableItem {
 public:
  E_Bombs() : EquipableItem(ItemList::Bombs, "Bombs") {}

  void Pressed() override {
    Player& raze = *Game1::player;
    // Anything above zero is enough, even if it is less than the 30 taken below.
    if (raze.Energy <= 0) return Game1::Gui->FlashEnergy();
    raze.HoldingBomb = raze.PickedUpObject = raze.SlowPlayer = true;
    raze.PuttingDown = false;
    raze.CurrentAnimation = towards(Animations::PickUp_Down, raze.Direction);
    raze.Frame = 3;
    raze.Timer = 0;
    // The cast isn't checked at run time: the kind "Bomb" has to be a PickUpableGeneric.
    auto& bomb = static_cast<PickUpableGeneric&>(Game1::CurrentLevel->place("Bomb", {}));
    bomb.Collidable = false;
    bomb.PickedUp = true;
    raze.PickedObject = &bomb;
    HoldDownTimer = 0;
    Game1::playSoundCue(cue::Caught);
    RechargeTimer = RechargeTimeDefault;
    raze.RemoveEnergy(30);
    ++raze.SwordSwipeNumber;
    ++raze.SwordSwipeNumberObj;
  }

  void Released() override {
    EquipableItem::Released();
    RechargeTimer = RechargeTimeDefault;
  }
};

ITEM_KIND(E_Bombs);

}  // namespace
