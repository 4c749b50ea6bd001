#include "core/player/Player.h"
#include "core/world/ControllerShake.h"
#include "state/Game1.h"

namespace {

// Up as long as its button is held. Which one it is depends on what she owns when she takes it up.
class E_Shield final : public EquipableItem {
 public:
  E_Shield() : EquipableItem(ItemList::Shield, "Shield") {
    int level = Game1::player ? Game1::player->ShieldLevel : 2;
    if (level == 1) ListType = ItemList::WoodShield;
    if (level == 3) ListType = ItemList::MirrorShield;
  }

  void Pressed() override {
    Player& raze = *Game1::player;
    if (raze.DamageTimer >= Recovered) return;
    raze.LockDirection = raze.SlowPlayer = true;
    raze.CurrentAnimation = towards(Animations::Shield_Down, raze.Direction);
    Game1::playSoundCue("ding_2");
    Game1::ControllerShaker->Shake(0.8f, 500, 0.02f);
    EquipableItem::Pressed();
  }

  bool startsAgain() const override {
    return Game1::player->DamageTimer < Recovered && Game1::player->handsAreFree();
  }

  // One more than the time that has passed: the first five updates block for nothing.
  void Down() override { ++HoldDownTimer; }

  void Released() override {
    Player& raze = *Game1::player;
    raze.LockDirection = raze.SlowPlayer = false;
    raze.CurrentAnimation = Animations::Idle;
    Game1::playSoundCue("ding_3");
    EquipableItem::Released();
  }

 private:
  static constexpr int Recovered = 400;  // of DamageTimer: so soon after a blow it doesn't come up
};

ITEM_KIND(E_Shield);

}  // namespace
