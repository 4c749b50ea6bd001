/*
 * Keeps what the player owns in step with her two item buttons and with the screen. A gift of an
 * item runs through one switch that changes levels, counts or lists, and most cases then share an
 * ending that shows the find. Ingredients go a similar way, but gold and the necklace are handed
 * on to the methods that look after them. AbilityIndex holds places in Inventory, so an item must
 * be listed before it is equipped, and a removal must correct those places.
 */
#include <algorithm>

#include "core/effects/Items.h"
#include "core/effects/Lights.h"
#include "core/player/Collection.h"
#include "core/player/Player.h"
#include "core/ui/GUI.h"
#include "framework/CueNames.h"
#include "state/Achievements.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace inventory {

constexpr int SpentMost = 3000;  // as far as gold spent counts

template <class Kind>
bool has(const std::vector<Kind>& list, Kind kind) {
  return std::find(list.begin(), list.end(), kind) != list.end();
}

template <class Kind>
void addOnce(std::vector<Kind>& list, Kind kind) {
  if (!has(list, kind)) list.push_back(kind);
}

// Erases one entry and leaves further ones of the same kind. The test is needed because erasing
// end() is undefined.
template <class Kind>
void removeFirst(std::vector<Kind>& list, Kind kind) {
  auto found = std::find(list.begin(), list.end(), kind);
  if (found != list.end()) list.erase(found);
}

// She turns to us and holds it up.
void cheer(Player& raze) {
  // The pose is set after ClearPlayer, so that nothing done there to the animation can replace it.
  raze.ClearPlayer();
  raze.Se = SpriteEffects::None;
  raze.CurrentAnimation = Animations::GetItem;
}

// Key items that are counted.
int* countOf(Player& raze, ItemList item) {
  // The pointer leads into the player herself, so callers change the count in place. Null means
  // that the item has no count, and callers must test for it.
  switch (item) {
    case ItemList::Ingred_Gem:
      return &raze.Count_Gems;
    case ItemList::Honeycomb:
      return &raze.Count_Honeycombs;
    case ItemList::CanyonBone:
      return &raze.Count_CanyonBones;
    case ItemList::TreeSeed:
      return &raze.Count_TreeSeeds;
    case ItemList::CombatScroll:
      return &raze.Count_CombatScrolls;
    case ItemList::MinotaurCoin:
      return &raze.Count_MinotaurCoins;
    default:
      return nullptr;
  }
}

}  // namespace inventory

void Player::GiveItem(ItemList item, bool playAnimation) {
  using enum ItemList;
  using namespace inventory;
  stopFidgeting();
  switch (item) {
    case WoodSword:
      SwordLevel = 1;
      break;
    case Sword:
      SwordLevel = 2;
      break;
    case KingSword:
      SwordLevel = 3;
      HasChargeSword = true;
      break;
    case Shield:
      ShieldLevel = 2;
      betterShield(WoodShield, Shield);
      break;
    case MirrorShield:
      ShieldLevel = 3;
      betterShield(Shield, MirrorShield);
      break;
    case Torch:
      // Listed first, because equip looks the torch up in Inventory to find its index. It takes an
      // empty button, B before C, and pushes nothing else off.
      addOnce(Inventory, Torch);
      if (Ability[0]->is("E_Empty"))
        equip(0, Torch);
      else if (Ability[1]->is("E_Empty"))
        equip(1, Torch);
      break;
    case Gold_Key:
      ++Keys_Gold;
      break;
    case HeartQ_1:
    case HeartQ_4:
      // With 2 quarters a new one makes 3, completedHeart becomes false and only the find is
      // shown. With 3 it makes 4, the four are taken off again and a heart is added. A whole heart
      // leaves the quarters as they are.
      Game1::playSoundCue(cue::GoodFind);
      // Grandfather tells of a whole one only if it is her first, which is forgotten once it has grown.
      completedHeart = item == HeartQ_4 ? Game1::Globals->First_FullHeart : ++QuarterHearts >= 4;
      if (item == HeartQ_1 && !completedHeart) break;
      if (item == HeartQ_1) QuarterHearts -= 4;
      Game1::Gui->NewHeart();
      break;
    case Crystal:
      Game1::playSoundCue(cue::GoodFind);
      // Counted before the test: 2 becomes 3 and stops here, while 3 becomes 4, goes back to 0 and
      // brings new energy.
      if (++QuarterCrystals < 4) break;
      QuarterCrystals -= 4;
      Game1::Gui->NewEnergy();
      break;
    case Five_Gems:
      // One entry stands for all her gems, so five of them change only the count once it is there.
      addOnce(Inventory_NE, Ingred_Gem);
      Count_Gems += 5;
      break;
    case Letter:
    case Package:
    case HeartNecklace:
    case GreenGem:
    case BlueGem:
    case Flippers:
      addOnce(Inventory_NE, item);
      break;
    case KeyPiece1:
      // The using enum above puts the enumerators into this block, where they hide members of the
      // same name. Without this-> the name would mean the constant, which can't be assigned to.
      this->KeyPiece1 = true;
      break;
    case KeyPiece2:
      this->KeyPiece2 = true;
      break;
    case KeyPiece3:
      this->KeyPiece3 = true;
      break;
    default:
      if (int* count = countOf(*this, item)) {
        addOnce(Inventory_NE, item);
        ++*count;
        if (item == Ingred_Gem) return;  // gems are shown by their own pick-up
      } else if (isJar(item)) {
        // Jars may be owned more than once, so each gets its own entry and with it a place that a
        // button can point to.
        Inventory.push_back(item);
      } else {
        addOnce(Inventory, item);
      }
  }
  if (!playAnimation) return;
  showOff(int(item), 0);
  // As a ghost she keeps her present animation and gets a further sound instead of the pose.
  if (ghostTimer < 1) {
    inventory::cheer(*this);
  } else {
    Game1::playSoundCue("newWeapon");
  }
  giveNewItemDescription = int(item);
}

// The new shield takes the place of the old one, also in her hand.
void Player::betterShield(ItemList old, ItemList better) {
  // Replacing in place keeps the position, so indices of other items stay right. If she never had
  // the old shield, addOnce appends the new one.
  std::replace(Inventory.begin(), Inventory.end(), old, better);
  inventory::addOnce(Inventory, better);
  // Only the middle shield goes to an empty B by itself, and only if C doesn't already hold a
  // shield. Otherwise a shield is renewed on the button where it is.
  bool first = better == ItemList::Shield && Ability[0]->is("E_Empty") && !Ability[1]->is("E_Shield");
  if (Ability[0]->is("E_Shield") || first)
    equip(0, better);
  else if (Ability[1]->is("E_Shield"))
    equip(1, better);
}

// On the button B (0) or C (1). She must own it.
void Player::equip(int slot, ItemList item) {
  // Index -1 means that the item on the button has no place in Inventory.
  Ability[slot] = makeItem(item);
  auto found = std::find(Inventory.begin(), Inventory.end(), item);
  AbilityIndex[slot] = found == Inventory.end() ? -1 : int(found - Inventory.begin());
}

// Held up for all to see. Row 0 are the pictures of items, 1 those of ingredients.
void Player::showOff(int picture, int row) {
  Game1::playSoundCue(cue::GoodFind);
  spawn<P_GetItem>(Position + Vector3{0, 100, 0}, picture, row);
  spawn<GetItemLight>(Position);
}

void Player::GiveIngredient(IngredientList ingredient, int amount, bool playAnimation) {
  using enum IngredientList;
  using namespace inventory;
  stopFidgeting();
  // These two leave early: gold has a number of its own and the necklace is an item, so neither
  // enters Ingredients.
  if (ingredient == GoldCoin) return ChangeGoldAmount(1);
  if (ingredient == Necklace) return GiveItem(ItemList::HeartNecklace, true);
  if (ingredient == MinotaurCoin) {
    ++Count_MinotaurCoins;
    addOnce(Inventory_NE, ItemList::MinotaurCoin);
    Game1::Gui->AddGuiTicker(ingredient, Count_MinotaurCoins);
  } else if (ingredient >= IngredientList{} && int(ingredient) < int(Items_Count.size())) {
    addOnce(Ingredients, ingredient);
    // The += yields the new total, and that is what the ticker receives.
    Game1::Gui->AddGuiTicker(ingredient, Items_Count[int(ingredient)] += amount);
    // Null means that the ingredient has no fish state. A state of 0 becomes 1 here, so a kind is
    // announced as new only while its state is still 0.
    if (int* state = collection::fishState(ingredient); state && *state == 0) {
      *state = 1;
      newFish = ingredient;
      Game1::Gui->AddGuiTicker(NewFish, 1);
    }
  }
  if (!playAnimation) return;
  showOff(int(ingredient), 1);
  inventory::cheer(*this);
}

void Player::RemoveItem(ItemList item, bool playAnimation) {
  if (item == ItemList::Honeycomb) {
    inventory::removeFirst(Inventory_NE, item);
  } else if (auto found = std::find(Inventory.begin(), Inventory.end(), item); found != Inventory.end()) {
    // For example, with bow, jar and torch listed, B on the jar (1) and C on the torch (2),
    // removing the jar sets B to -1 and empties it, while C goes to 1. The place must be taken
    // before the erase, which invalidates the iterator.
    int place = int(found - Inventory.begin());
    for (int slot : {0, 1}) {
      int& index = AbilityIndex[slot];
      if (index == place) {
        index = -1;
        if (isJar(item)) Ability[slot] = makeItem(ItemList::Empty);
      } else if (index > place) {
        --index;  // what lay behind it moves up
      }
    }
    Inventory.erase(found);
  }
  if (playAnimation) spawn<P_RemoveItem>(Position + Vector3{0, 100, 0}, int(item));
}

void Player::RemoveItem_NE(ItemList item, int amount) {
  int* count = inventory::countOf(*this, item);
  // Taking 5 from 3 leaves 0 and not -2, and at 0 the entry goes too. Items without a count lose
  // their entry at once.
  if (count) *count = std::max(0, *count - amount);
  if (!count || *count == 0) inventory::removeFirst(Inventory_NE, item);
}

void Player::RemoveIngredient(IngredientList item, int amount) {
  // The number of the ingredient serves as an index, so anything outside the table is turned away
  // before it is used.
  if (int(item) < 0 || int(item) >= int(Items_Count.size())) return;
  int& count = Items_Count[int(item)];
  count = std::max(0, count - amount);
  if (count == 0) inventory::removeFirst(Ingredients, item);
}

void Player::ChangeGoldAmount(int change) {
  Gold = std::max(0, Gold + change);
  if (change < 0) {
    int& spent = Game1::Globals->achieve_totalGoldSpent;
    // The change is negative here, so subtracting it adds: 2990 spent and a change of -50 would
    // make 3040, which is held at 3000.
    spent = std::min(inventory::SpentMost, spent - change);
    Game1::Achievementer->AchieveStat("STAT_GOLD_SPENT", spent);
  }
  // Changes of one or two gold pass without sound or counting animation. Beyond 100 the step
  // handed to the GUI is 5 instead of 1.
  if (std::abs(change) > 2) {
    Game1::playSoundCue("coin");
    Game1::Gui->SubtractGold = change;
    Game1::Gui->SubtractGoldAmount = std::abs(change) > 100 ? 5 : 1;
  }
  Game1::Gui->AddGuiTicker(IngredientList::GoldCoin, Gold);
}
