/*
 * The potions are thin classes made by one macro, and they share Potion::Pressed, which decides by
 * ListType whether to drink.
 */
#include "core/player/Player.h"
#include "state/Game1.h"

namespace {

class E_Jar_Empty final : public EquipableItem {
 public:
  E_Jar_Empty() : EquipableItem(ItemList::Jar_Empty, "Empty Bottle") {}
};

ITEM_KIND(E_Jar_Empty);

// A press drinks it, unless that would be a waste.
class Potion : public EquipableItem {
 public:
  using EquipableItem::EquipableItem;

  void Pressed() override {
    Player& raze = *Game1::player;
    // Compares addresses, not kinds: 1 if this very object sits in the second slot, otherwise 0.
    // It is set before the drinking starts.
    raze.PotionSlot = raze.Ability[1].get() == this;  // both may hold the same
    if (ListType == ItemList::Jar_Resurrection && raze.CanResurrectState != 0)
      Game1::playSoundCue("menu_deselect");
    else if (ListType != ItemList::Jar_Health || raze.Health < raze.MaxHealth)
      raze.DrinkPotionBase(ListType);
    EquipableItem::Pressed();
  }
};

// Defines and registers a class in one go. The last line has no semicolon, so each use ends with
// its own.
#define POTION(Class, Kind, Name)             \
  struct Class final : Potion {               \
    Class() : Potion(ItemList::Kind, Name) {} \
  };                                          \
  ITEM_KIND(Class)

POTION(E_Jar_Health, Jar_Health, "Health Potion");
POTION(E_Jar_ReduceMagicCost, Jar_ReduceCost, "Mushroom Soup");
POTION(E_Jar_DoubleDamage, Jar_DoubleDamage, "Double Damage Potion");
POTION(E_Jar_SlowTime, Jar_SlowTime, "Slow Time");
POTION(E_Jar_BubbleShield, Jar_BubbleShield, "Bubble Shield");
// Class and kind have different names here; Pressed goes by the kind alone.
POTION(E_Jar_Shield, Jar_ArmorOrbs, "Orbs Shield");
POTION(E_Jar_Resurrection, Jar_Resurrection, "Resurrection Potion");
POTION(E_Jar_Ghost, Jar_Ghost, "Ghou-lixir");
POTION(E_Jar_Dragonheart, Jar_Fire, "Dragonheart");
POTION(E_Jar_Speedster, Jar_Speedster, "Speedster");
POTION(E_Jar_Sludge, Jar_Sludge, "Sludge");

#undef POTION

}  // namespace
