/*
 * Lays out one chapter as a list of errands: each has a description, a level, a deed and a goal.
 * The goal is a step of the main story, an item, or a lambda that looks at the game's state.
 */
#include "tale/Tale.h"

namespace tale {

Chapter temple() {
  using enum Globaler::MainGameObjective;
  const auto lightPots = [] {
    watch();
    // Both tests read the game afresh, so if the crossing brings the value below zero, the pots
    // are solved in the same call.
    if (raze().FloorTilePuzzle[0] >= 0) comeNear(thing("FloorTilePuzzle"), 100), crossSigns();
    if (raze().FloorTilePuzzle[0] < 0) solve("FirePot");
  };
  const auto isIslandEmpty = [] { return isRemembered("temple-16", "Chest_Small"); };
  // Once the island's chest is taken this holds in every room, so leaving the island doesn't undo
  // the ride.
  const auto hasRidden = [=] { return isIslandEmpty() || (here() == "temple-16" && thing("MineCart")); };
  // The chest in the middle is his trap.
  const auto beatGenie = [] { watch(), foe("") ? fight() : openChests(); };
  return {
      "temple",
      {{"beat the vulture", "temple-vultureBoss", beatBoss, canyons_headToGolem},
       {"take the hook", "temple-vultureBoss", openChests, ItemList::GrappleHook},
       {"take the key from among the beams", "temple-15", openChests, [] { return hasKeyFor("temple-8"); }},
       {"clear the way back to the court", "temple-15-16", winAmbush,
        [] { return isRemembered("temple-15-16", "SpawnRectangle"); }},
       {"fetch the coins at the buffer", "temple-17", openChests,
        [] { return isRemembered("temple-17", "Chest_Small"); }},
       {"light the pots among the signs", "temple-19", lightPots, canyons_fightGolem},
       {"ride the express", "temple-18", [] { use(thing("MineCart")); }, hasRidden},
       {"open the chests on its island", "temple-16", openChests, isIslandEmpty},
       {"beat the genie", "temple-genieBoss", beatGenie, canyons_talkToOwlAgain},
       {"hear the owl", "", watch, dark_headToConstruction}}};
}

}  // namespace tale
