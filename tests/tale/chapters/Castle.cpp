/*
 * Lists the errands of the castle, from the treasury to the credits. Chests are checked by what is
 * remembered or by the story's state, fights by the objective.
 */
#include "tale/Tale.h"

namespace tale {

namespace tower {

// The credits lead to the title, and so does quitting.
bool hasSeenCredits = false;

// The flag stays set once she has been at the credits, so the title counts only after them.
void seeTheEnd() {
  hasSeenCredits |= here() == "credits";
  watch();
}

}  // namespace tower

Chapter castle() {
  using namespace tower;
  using enum Globaler::MainGameObjective;
  return {
      "castle",
      {{"rob the treasury", "castle-5", openChests, [] { return isRemembered("castle-5", "Chest_Small"); }},
       {"fetch the chest from the blind alley", "castle-9", openChests,
        [] { return isRemembered("castle-9", "Chest_Small"); }},
       {"win a key", "castle-7",
        [] { comeNear(thing("SwitchLaser"), 100), solve("SwitchLaser"), openChests(); },
        [] { return story().Castle7Chest == 2; }},
       {"beat Zavud and the king", "castle-minotaurThrone", beatBoss, lab_fightMK2},
       {"beat the winged king", "",
        [] {
          // Already outside, she fights on the spot instead of travelling back to the throne room.
          watch(), here() == "castle-minotaurThroneOutside" ? fight() : travelTo("castle-minotaurThrone");
        },
        ending_celebration},
       {"see the feast and the credits", "", seeTheEnd, [] { return hasSeenCredits && !isPlaying(); }}}};
}

}  // namespace tale
