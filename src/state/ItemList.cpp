/*
 * Gives items and ingredients the names that players read, and tells fish, food and flowers from
 * the other ingredients. Both tables are indexed by the enumerator's number, so a row belongs at
 * the same place as its enumerator in ItemList.h. The two lookups share one helper that checks the
 * bounds.
 */
#include "state/ItemList.h"

namespace itemNames {
// clang-format off
constexpr std::string_view items[] = {
  "Sword", "Shield", "Bow & Arrows", "Bombs", "Boomerang", "Tomahawk", "Torch", "Fishing Rod", "Accordion",
  "Guitar", "Teleporter", "Empty Bottle", "Health", "Mushroom Soup", "Double Damage", "Slow Time",
  "Bubble Shield", "Orb Shield", "Rejuvenation", "Ghoul-ixir", "Dragonheart", "Speedster", "Sludge",
  "Yo-Yo", "Empty", "Key", "Quarter Heart", "No name", "Quarter Crystal", "Gem", "Letter", "Bee Medallion",
  "Honeycomb", "Old Bone", "No name", "No name", "Tri-Bow", "No name", "Package", "Shovel", "No name",
  "No name", "No name", "Necklace", "Tree Seed", "No name", "No name", "Wood Shield", "Green Gem",
  "Blue Gem", "Floaties", "Mirror Shield", "No name", "Combat Scroll", "Minotaur Coin", "Falcon"
};

// The last row is Empty, number 52; the notices that follow it in the enum, from NewRecipe (53)
// on, have none. Mushroom (2) and RedMushroom (30) read alike, so a name cannot be turned back
// into its ingredient.
constexpr std::string_view ingredients[] = {
  "Minotaur Coin", "Gold Coin", "Red Mushroom", "No name", "Clover", "Raze", "Darkroot", "Moon Flower",
  "Apple", "Tulip", "Toadstool", "Willowbloom", "Skyorrin", "Canyon Wisp", "Orange", "Spikeshell", "Clam",
  "Snailshell", "Seaweed", "Starfish", "Melon", "Chrysanthemum", "Aster", "Sunkiss", "Jojoba",
  "Desert Puff", "Water Drop", "Flame Tongue", "Cactus Rose", "Purple Mushroom", "Red Mushroom",
  "Green Mushroom", "Guts", "Poinsettia", "Bellflower", "Daisy", "Carambola", "No name", "No name", "Crab",
  "Fish Bones", "Sunscale", "Sharkfish", "Slimefish", "Red Puffer", "Moonglider", "Orrincod", "Bluefin",
  "Greyscale", "Arrowfish", "Crestfish", "No name", "Empty"
};
// clang-format on

template <int Count>
std::string_view of(const std::string_view (&names)[Count], int kind) {
  // A number outside the table, even a negative one, reads like a row without a name. The view
  // points into a constant table and stays valid.
  return kind >= 0 && kind < Count ? names[kind] : "No name";
}
}  // namespace itemNames

std::string_view ReturnItemName(ItemList item) { return itemNames::of(itemNames::items, int(item)); }

std::string_view ReturnIngredientName(IngredientList item) {
  return itemNames::of(itemNames::ingredients, int(item));
}

bool IsFish(IngredientList item) { return item >= IngredientList::Fish1 && item <= IngredientList::Fish10; }
bool IsFood(IngredientList item) { return IsFish(item); }

bool IsFlower(IngredientList item) {
  using enum IngredientList;
  // Named one by one because a range would take in others: Jojoba stands between Sunkiss and
  // DesertPuff, Toadstool between Tulip and Willow.
  switch (item) {
    case Raze:
    case MoonFlower:
    case Tulip:
    case Willow:
    case Skyorrin:
    case CanyonWisp:
    case Chrysanthemum:
    case Aster:
    case Sunkiss:
    case DesertPuff:
    case WaterDrop:
    case FlameTongue:
    case CactusRose:
    case Poinsettia:
    case Bellflower:
    case Daisy:
      return true;
    default:
      return false;
  }
}
