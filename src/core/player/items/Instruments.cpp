/*
 * The two instruments share one class and differ only in kind, name and pose. Pressed holds her in
 * place in that pose with an empty song; Released clears her state and leaves her facing down.
 */
#include "core/player/Player.h"
#include "state/Game1.h"

namespace {

// She plays as long as its button is held; the directions are the strings.
class Instrument : public EquipableItem {
 public:
  void Pressed() override {
    Player& raze = *Game1::player;
    raze.LockPosition = true;
    raze.CurrentAnimation = pose;
    // Facing left mirrors her sprite, so the flip is taken off before the pose is shown.
    raze.Se = SpriteEffects::None;
    raze.MusicSong.clear();
    raze.HasMoved = false;
    EquipableItem::Pressed();
  }

  void Released() override {
    Player& raze = *Game1::player;
    raze.ClearPlayer();
    raze.Direction = facing::Down;
    EquipableItem::Released();
  }

 protected:
  Instrument(ItemList kind, std::string_view name, Animations pose) : EquipableItem(kind, name), pose(pose) {}

 private:
  Animations pose;
};

class E_Guitar final : public Instrument {
 public:
  E_Guitar() : Instrument(ItemList::Guitar, "Guitar", Animations::Guitar) {}
};

class E_Accordian final : public Instrument {
 public:
  E_Accordian() : Instrument(ItemList::Accordian, "Accordian", Animations::Accordian) {}
};

ITEM_KIND(E_Guitar);
ITEM_KIND(E_Accordian);

}  // namespace
