/*
 * Both button events have empty bodies, so pressing this item changes nothing.
 */
#include "core/player/EquipableItem.h"

namespace {

// An empty button.
class E_Empty final : public EquipableItem {
 public:
  E_Empty() : EquipableItem(ItemList::Empty, "Empty") {}
  void Pressed() override {}
  void Released() override {}
};

ITEM_KIND(E_Empty);

}  // namespace
