#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "framework/Kind.h"
#include "framework/Values.h"
#include "state/ItemList.h"

class SpriteBatch;

// What the heroine can put on one of her two item buttons. She runs the buttons and lets an item rest while
// it recharges; an item says what happens.
class EquipableItem {
 public:
  EquipableItem(ItemList kind, std::string_view name, int recharge = 100)
      : ListType(kind), Name(name), RechargeTimeDefault(recharge) {}
  virtual ~EquipableItem() = default;

  virtual void Pressed();
  virtual void Down() {}  // every update while the button is held
  virtual void Released();
  virtual bool startsAgain() const { return false; }  // as soon as it can, while `isWanted`
  virtual void Update(GameTime);
  virtual void Draw(SpriteBatch&) {}

  bool is(std::string_view className) const { return ClassName == className; }

  std::string ClassName;  // saves store it: "E_Bow"
  ItemList ListType;
  std::string_view Name;
  Vector2 Position;
  int HoldDownTimer = -1;  // since the press; -1: released, or it ignores the rest of it
  bool isWanted = false;   // its button was pressed for it, and is still held
  int RechargeTimer = 0;   // the button is ignored while it runs
  int RechargeTimeDefault;
};

// A new item of the class, or of the class that plays this kind; none if there is no such class.
std::shared_ptr<EquipableItem> makeItem(std::string_view className);
std::shared_ptr<EquipableItem> makeItem(ItemList kind);

#define ITEM_KIND(Class) KIND(EquipableItem, Class)
