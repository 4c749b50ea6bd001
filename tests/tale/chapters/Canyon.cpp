/*
 * Builds the errands from the drawbridge to the temple, each with a title, a level, a deed, and
 * the objective, item or test that ends it. The gold for the bow is foraged, and flowers are sold
 * as soon as they would make up the price.
 */
#include "core/player/Collection.h"
#include "core/ui/AlchemyStation.h"
#include "tale/Tale.h"

namespace tale {

namespace canyonRoad {

// From state 3 on, finding gold counts as done even if she has less than the price again.
constexpr int BowPrice = 200, Paid = 3;

// The shop pays well for the first of each kind.
bool isWorthSelling(IngredientList kind) { return IsFlower(kind) && !collection::isSold(kind); }

void sellFlowers() {
  travelTo("overworld-19x18-flowerShop");
  use(person(63));
  while (somebodySpeaks()) press(A);
  const AlchemyStation& counter = *Game1::Alchemyer;
  // The bag and the cursor are read anew before each press: with the cursor at 2 and the flower at
  // 4 she presses Right twice, then A. The cap ends it if the counter stays open.
  for (int presses = 0; presses < 100 && counter.IsOpen; ++presses) {
    const auto& bag = raze().Ingredients;
    const auto next = std::ranges::find_if(bag, isWorthSelling) - bag.begin();
    if (next == std::ssize(bag)) return;
    press(next == counter.selectedInt ? A : next > counter.selectedInt ? Right : Left);
  }
}

void findGold() {
  // With 140 gold, three unsold flowers at 20 each make 200 and she sells; with two she forages
  // on.
  if (raze().Gold + 20 * std::ranges::count_if(raze().Ingredients, isWorthSelling) >= BowPrice)
    return sellFlowers();
  forageIn({"overworld-19x20", "overworld-19x18", "overworld-20x18", "overworld-21x17", "overworld-22x18",
            "overworld-21x19", "overworld-20x19", "overworld-19x19"});
}

}  // namespace canyonRoad

Chapter canyon() {
  using namespace canyonRoad;
  using enum Globaler::MainGameObjective;
  return {
      "canyon",
      {{"hear the raider at the drawbridge", "overworld-18x20", [] { use(person(46)); }, canyons_getBow},
       {"find gold for a bow", "", findGold,
        [] { return raze().Gold >= BowPrice || story().Blacksmith_State >= Paid; }},
       {"buy it", "orrin-blacksmith", [] { use(person(20)); }, ItemList::Bow},
       {"shoot the wheel", "overworld-18x20", [] { strike(thing("BridgeWheel")); }, canyons_talkWithOwl},
       {"meet the owl", "overworld-16x20", [] { stepInto(thing("SpawnDialogRect")); }, canyons_headToTown},
       {"come to Dustwood", "overworld-16x22", watch, canyons_headToBard},
       {"free the bard and learn his song", "overworld-19x22",
        [] { expectLesson(Globaler::OpenSesame), comeNear(actor("bard"), 200), fight(); },
        canyons_enterDungeon},
       {"play it to the temple", "overworld-16x20",
        [] { comeNear(actor("noteDoor"), 170), play(Globaler::OpenSesame); }, canyons_headToVulture}}};
}

}  // namespace tale
