/*
 * Builds a chapter of five errands that pair a deed with a goal; the deeds for bowls and pots
 * share one search for what is still dark.
 */
#include "tale/Tale.h"

namespace tale {

namespace graveyard {

// Takes the first one that shows frame 0; null means that none is left.
Thing* dark(std::string_view kind) {
  for (Thing* each : things(kind))
    if (each->Frame == 0) return each;
  return nullptr;
}

// He can be hurt only while all pots burn.
void beatOldKing() {
  watch();
  Enemy* king = foe("BossOrchid");
  if (!king) return void(use(sign(71), facing::Up));
  // One call either attacks or turns to a single pot, never both.
  if (king->CanAttack()) return attack(king);
  light(dark("FirePot"));
}

}  // namespace graveyard

Chapter tomb() {
  using namespace graveyard;
  using enum Globaler::MainGameObjective;
  return {
      "tomb",
      {{"get up again", "orrin-lilyHouse", openChests, intro_getLantern},
       {"get the traveller's lantern", "overworld-20x18", [] { use(actor("lanternGuy")); }, ItemList::Torch},
       {"light the bowls", "overworld-20x18", [] { light(dark("Brazier")); }, intro_enterCatacombs},
       {"win the key from the rats", "orchid-tomb-3", [] { winAmbush(), openChests(); },
        [] { return hasKeyFor("orchid-tomb-3"); }},
       {"beat the Old King", "orchid-tomb-4", beatOldKing, jungles_talkToGruff}}};
}

}  // namespace tale
