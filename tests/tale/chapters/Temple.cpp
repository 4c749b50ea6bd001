#include "tale/Tale.h"

namespace tale {

Chapter temple() {
  using enum Globaler::MainGameObjective;
  const auto lightPots = [] {
    watch();
    if (raze().FloorTilePuzzle[0] >= 0) comeNear(thing("FloorTilePuzzle"), 100), crossSigns();
    if (raze().FloorTilePuzzle[0] < 0) solve("FirePot");
  };
  // The chest in the middle is his trap.
  const auto beatGenie = [] { watch(), foe("") ? fight() : openChests(); };
  return {
      "temple",
      {{"beat the vulture", "temple-vultureBoss", beatBoss, canyons_headToGolem},
       {"take the hook", "temple-vultureBoss", openChests, ItemList::GrappleHook},
       {"take the key from among the beams", "temple-15", openChests, [] { return hasKeyFor("temple-8"); }},
       {"clear the way back to the court", "temple-15-16", winAmbush,
        [] { return isRemembered("temple-15-16", "SpawnRectangle"); }},
       {"light the pots among the signs", "temple-19", lightPots, canyons_fightGolem},
       {"beat the genie", "temple-genieBoss", beatGenie, canyons_talkToOwlAgain},
       {"hear the owl", "", watch, dark_headToConstruction}}};
}

}  // namespace tale
