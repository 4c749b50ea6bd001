/*
 * Turns kinds of items into objects and lets the buttons B and C work them. In an update
 * pressItems starts, holds or releases what lies in the two slots, while noteWishes remembers a
 * press that came when nothing could begin. takeUpAgain later redeems such a wish if the button is
 * still wanted and the item agrees. Both ways of starting end in takeUp, and HoldDownTimer tells
 * them whether an item is in use: below zero it is not.
 */
#include <utility>

#include "core/player/Player.h"
#include "framework/Input.h"
#include "state/Game1.h"

namespace items {

struct Button {
  bool (*pressed)(), (*down)();
};
// The order must match the slots of Ability: 0 is B and 1 is C.
constexpr Button buttons[] = {{Input::B_Button_Pressed, Input::B_Button_Down},
                              {Input::C_Button_Pressed, Input::C_Button_Down}};

// Who makes the same kind, unless the class is called like it.
constexpr struct {
  // Several kinds may share a class, as the three shields do, so the class name alone doesn't tell
  // which of them was asked for.
  ItemList kind;
  std::string_view className;
} classes[] = {{ItemList::Shield, "E_Shield"},
               {ItemList::WoodShield, "E_Shield"},
               {ItemList::MirrorShield, "E_Shield"},
               {ItemList::Bow, "E_Bow"},
               {ItemList::TriBow, "E_Bow"},
               {ItemList::Bombs, "E_Bombs"},
               {ItemList::Boomerang, "E_Boomerang"},
               {ItemList::Tomahawk, "E_Tomahawk"},
               {ItemList::Torch, "E_Torch"},
               {ItemList::FishingRod, "E_FishingRod"},
               {ItemList::Accordian, "E_Accordian"},
               {ItemList::Guitar, "E_Guitar"},
               {ItemList::RexTeleporter, "E_RexTeleport"},
               {ItemList::Jar_Empty, "E_Jar_Empty"},
               {ItemList::Jar_Health, "E_Jar_Health"},
               {ItemList::Jar_ReduceCost, "E_Jar_ReduceMagicCost"},
               {ItemList::Jar_DoubleDamage, "E_Jar_DoubleDamage"},
               {ItemList::Jar_SlowTime, "E_Jar_SlowTime"},
               {ItemList::Jar_BubbleShield, "E_Jar_BubbleShield"},
               {ItemList::Jar_ArmorOrbs, "E_Jar_Shield"},
               {ItemList::Jar_Resurrection, "E_Jar_Resurrection"},
               {ItemList::Jar_Ghost, "E_Jar_Ghost"},
               {ItemList::Jar_Fire, "E_Jar_Dragonheart"},
               {ItemList::Jar_Speedster, "E_Jar_Speedster"},
               {ItemList::Jar_Sludge, "E_Jar_Sludge"},
               {ItemList::GrappleHook, "E_GrappleHook"},
               {ItemList::Empty, "E_Empty"},
               {ItemList::BeeMedallion, "E_BeeSwarm"},
               {ItemList::Shovel, "E_Shovel"},
               {ItemList::Falcon, "E_Falcon"}};

}  // namespace items

void EquipableItem::Pressed() {
  // Zero marks the item as held and starts the count of milliseconds, to which pressItems adds.
  // Released sets it back to -1.
  HoldDownTimer = 0;
  Game1::player->Frame = 0;
}

void EquipableItem::Released() { HoldDownTimer = -1; }

void EquipableItem::Update(GameTime time) { RechargeTimer = std::max(0, RechargeTimer - time.ms); }

std::shared_ptr<EquipableItem> makeItem(std::string_view className) {
  std::shared_ptr<EquipableItem> item(makeKind<EquipableItem>(className));
  // makeKind may yield null, so the name is written only to an object that exists.
  if (item) item->ClassName = className;
  return item;
}

// A kind without an entry gives null. The slots of Ability are used without a test, so whatever is
// to be equipped needs a line in the table.
std::shared_ptr<EquipableItem> makeItem(ItemList kind) {
  for (const auto& entry : items::classes) {
    if (entry.kind == kind) return makeItem(entry.className);
  }
  return nullptr;
}

// The buttons B and C, and the roll on D.
void Player::useItems(GameTime time) {
  if (!canUseItems()) return;
  pressItems(time);
  if (Input::D_Button_Pressed() || Input::PressedRightTrigger()) startRoll();
}

// Also in a roll, a stroke or a song, where nothing can begin yet. What is pressed while somebody speaks is
// meant for him.
void Player::noteWishes() {
  for (int slot = 0; slot < 2; ++slot) {
    const items::Button& button = items::buttons[slot];
    bool& isWanted = Ability[slot]->isWanted;
    // A wish begins with a press while she has control and lasts as long as the button stays down.
    // A press during a talk starts none, even if the button is held until the talk is over, but a
    // wish from before survives it.
    isWanted = (button.pressed() && !RemovePlayerControls) || (isWanted && button.down());
  }
}

void Player::pressItems(GameTime time) {
  bool hasBegun = false;
  for (int slot = 0; slot < 2; ++slot) {
    // The copy of the pointer keeps the item alive until this turn is over, even if the slot is
    // refilled meanwhile.
    std::shared_ptr<EquipableItem> item = Ability[slot];  // using it may put another one here
    const items::Button& button = items::buttons[slot];
    // A recharging item is passed over entirely, so neither a press nor a release reaches it until
    // its timer is at zero.
    if (item->is("E_Empty") || item->RechargeTimer > 0) continue;
    if (button.pressed()) {
      // The exchange returns the old value, so only the first press of an update gets through.
      if (!std::exchange(hasBegun, true)) takeUp(*item);  // of two at once the first
    } else if (item->HoldDownTimer < 0) {
      continue;
    } else if (button.down()) {
      item->HoldDownTimer += time.ms;
      item->Down();
    } else {  // perhaps while the game was paused
      item->Released();
    }
  }
  // Runs over the slots afresh, so an item put there just now is updated too, and those passed
  // over above go on recharging.
  for (std::shared_ptr<EquipableItem> item : Ability) item->Update(time);
}

void Player::takeUp(EquipableItem& item) {
  // Pressed comes last, because it sets the frame and the hold timer and ClearPlayer must not undo
  // what the item begins.
  newStroke();
  ClearPlayer();
  item.Pressed();
}

// At once, so that it isn't seen to be away.
void Player::takeUpAgain() {
  if (!canUseItems()) return;
  for (const auto& item : Ability) {
    // B is asked before C, and the return lets only one item start. An item already held is left
    // alone, or its hold would begin anew.
    if (item->HoldDownTimer < 0 && item->RechargeTimer < 1 && item->isWanted && item->startsAgain())
      return takeUp(*item);
  }
}

bool Player::canUseItems() const {
  return !RemovePlayerControls && !MoveToTarget && Health > 0 && !OnlyInteract && !Game1::killInteractButtons;
}

// Standing or running only, with neither the sword button being held nor the torch out.
bool Player::handsAreFree() const {
  const Animations now = CurrentAnimation;
  return (now == Animations::Idle || isRun(now)) && HoldDownSwordTimer < 0 && TorchOut < 1;
}

bool Player::holdsButtonOf(std::string_view item) const {
  return (Ability[0]->is(item) && Input::B_Button_Down()) || (Ability[1]->is(item) && Input::C_Button_Down());
}

bool Player::pressesButtonOf(std::string_view item) const {
  return (Ability[0]->is(item) && Input::B_Button_Pressed()) ||
         (Ability[1]->is(item) && Input::C_Button_Pressed());
}
