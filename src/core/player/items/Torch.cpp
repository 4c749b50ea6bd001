#include "core/player/Player.h"
#include "core/world/ControllerShake.h"
#include "state/Game1.h"

namespace {

// Burns as long as its button is held and she has energy.
class E_Torch final : public EquipableItem {
 public:
  E_Torch() : EquipableItem(ItemList::Torch, "Torch") {}

  void Pressed() override {
    Player& raze = *Game1::player;
    if (!raze.hasEnergy()) return;
    Game1::ControllerShaker->Shake(0.6f, 800, 0.05f);
    ++raze.SwordSwipeNumber;
    ++raze.SwordSwipeNumberObj;
    raze.ClearPlayer();
    raze.TorchOut = 1;
    Game1::playSoundCue("foot_snow_8");
    EquipableItem::Pressed();
  }

  bool startsAgain() const override {
    return Game1::player->Energy > Enough && Game1::player->handsAreFree();
  }

  void Down() override {
    if (Game1::player->TorchOut > 0) Game1::player->RemoveEnergy(0.1f);
  }

  void Released() override {
    Game1::player->TorchOut = 0;
    EquipableItem::Released();
  }

 private:
  static constexpr float Enough = 10;  // to light it again by itself
};

ITEM_KIND(E_Torch);

}  // namespace
