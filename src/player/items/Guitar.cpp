#include "game/Game1.h"
#include "player/Player.h"

namespace {

// She plays as long as its button is held; the directions are the strings.
class E_Guitar final : public EquipableItem {
 public:
  E_Guitar() : EquipableItem(ItemList::Guitar, "Guitar") {}

  void Pressed() override {
    Player& raze = *Game1::player;
    raze.LockPosition = true;
    raze.CurrentAnimation = Animations::Guitar;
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
};

ITEM_KIND(E_Guitar);

}  // namespace
