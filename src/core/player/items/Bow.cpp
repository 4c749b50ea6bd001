/*
 * Drawing and shooting are split between the two button events. Pressed locks her in the drawing
 * pose, and Released looks at the animation she has reached by then: a fully drawn bow shoots,
 * anything else just clears her state. Energy is checked at the press but paid in shootArrows, so
 * a draw given up too early costs nothing.
 */
#include "core/player/Player.h"
#include "core/projectiles/Arrow.h"
#include "core/world/ControllerShake.h"
#include "state/Game1.h"

namespace {

// Drawn as long as its button is held, it shoots when let go; but only once it is drawn to the full.
class E_Bow final : public EquipableItem {
 public:
  E_Bow() : EquipableItem(ItemList::Bow, "Bow") {
    if (Game1::player && Game1::player->BowUpgrade) ListType = ItemList::TriBow;
  }

  void Pressed() override {
    Player& raze = *Game1::player;
    if (!raze.hasEnergy()) return;
    raze.LockDirection = raze.LockPosition = raze.SlowPlayer = true;
    raze.CurrentAnimation = towards(Animations::Bow_Down, raze.Direction);
    Game1::playSoundCue("bow_Draw");
    EquipableItem::Pressed();
  }

  void Released() override {
    Player& raze = *Game1::player;
    if (isDrawnBow(raze.CurrentAnimation))
      shootArrows(raze);
    else
      raze.ClearPlayer();
    EquipableItem::Released();
  }

 private:
  static constexpr float Speed = 16, Spread = 3;

  void shootArrows(Player& raze) {
    raze.CurrentAnimation = towards(Animations::Bow_Down, raze.Direction);
    raze.Frame = 3;
    raze.LockPosition = true;
    raze.newStroke();
    RechargeTimer = RechargeTimeDefault;
    Game1::playSoundCue("bow_shoot");
    Game1::ControllerShaker->Shake(0.8f, 1000, 0.02f);
    const Vector3 from{raze.Position.X, 20, raze.Position.Z}, way = raze.ahead(Speed);
    // An odd direction is up or down, so the side arrows then differ along X. The offset goes into
    // the velocity, not the start: all three leave from one point and fan out, 3 aside for 16
    // ahead.
    const Vector3 aside = raze.Direction % 2 ? Vector3{Spread, 0, 0} : Vector3{0, 0, Spread};
    shoot<Arrow>(from, way);
    if (raze.BowUpgrade) {
      shoot<Arrow>(from, way - aside);
      shoot<Arrow>(from, way + aside);
    }
    raze.RemoveEnergy(raze.BowUpgrade ? 30 : 20);
    const float scale = Game1::RandomFloat(4200, 4500, 1000);
    raze.bounce(scale, Game1::RandomFloat(100, 200, 1000), 1);
  }
};

ITEM_KIND(E_Bow);

}  // namespace
