/*
 * Lists the errands of the shell, from its first drowned chest to the octopus and the farewell.
 * Chests and gates count as done when their room remembers them, other errands when a story flag,
 * an objective or her floaties are there. Where a deed sets the water low, it does so before
 * anything else, as the level decides what she can reach. The octopus and the lanterns have deeds
 * that do one step at a time and are meant to be run again.
 */
#include "tale/Tale.h"

namespace tale {

namespace turtle {

// It comes up when all levers have shut their pipes.
void beatOctopus() {
  watch();
  Enemy* octopus = foe("BossOctopus");
  if (!octopus) return approach(middleOfLevel()), openChests();
  // While the water is up, she throws the first lever still at frame 0 and returns; the next call
  // looks afresh for another. Attacking is tried only once the water is down.
  if (Game1::WaterLevelUp) {
    for (Thing* lever : things("SwitchPipe"))
      if (lever->Frame == 0) return void(strike(lever));
  } else if (octopus->CanAttack()) {
    attack(octopus);
  } else if (!defend()) {
    // Only when the octopus can't be attacked and there was nothing to fend off does she move back
    // towards the middle, to be close when it comes up.
    walk(near(middleOfLevel(), 200), Pace::Hasty, 10);
  }
}

// Some can be reached only at low water, some only at high.
void lightLanterns() {
  // Lights the first pot that is still out and returns, so each call begins with a new look at
  // what is left.
  for (Thing* pot : things("FirePot")) {
    if (pot->Frame != 0) continue;
    reach(before(pot->GetRectangle()));
    return light(pot);
  }
}

}  // namespace turtle

Chapter shell() {
  using namespace turtle;
  using enum Globaler::MainGameObjective;
  // The way down to the skull is opened just by walking it: that deed only travels on to revaze-9,
  // and its condition looks for the gate in revaze-13. The cabin's short cut works in two steps,
  // first striking the switch while the door is shut, then going through.
  return {"shell",
          {{"open the drowned chest", "revaze-3", [] { setWater(false), openChests(); },
            [] { return isRemembered("revaze-3", "Chest_Small"); }},
           {"blast the niche by the pumps", "revaze-5", openChests,
            [] { return isRemembered("revaze-5", "Chest_Small"); }},
           {"take the captain's floaties", "revaze-pirateBoss", [] { beatBoss(), openChests(); },
            [] { return raze().HasFlippers; }},
           {"see the skull", "revaze-9", [] { setWater(false); }, jungles_revazeGetEyes},
           {"rob the crabs", "revaze-15", [] { setWater(false), openChests(); },
            [] { return isRemembered("revaze-15", "Chest_Small"); }},
           {"win the blue eye", "revaze-17", [] { winAmbush(), openChests(); },
            [] { return story().foundBlueGem; }},
           {"hop to the spillway's chest", "revaze-13", openChests,
            [] { return isRemembered("revaze-13", "Chest_Small"); }},
           {"open the way down to the skull", "revaze-13", [] { travelTo("revaze-9"); },
            [] { return isRemembered("revaze-13", "DoorGate"); }},
           {"win a key", "revaze-8", [] { lightLanterns(), openChests(); },
            [] { return hasKeyFor("revaze-11"); }},
           {"swim round with the mills", "revaze-7", openChests,
            [] { return isRemembered("revaze-7", "Chest_Small"); }},
           {"plunder the cabin", "revaze-21", [] { reach(near(middleOfLevel(), 64)), openChests(); },
            [] { return isRemembered("revaze-21", "Chest") && isRemembered("revaze-21", "Chest_Small"); }},
           {"open its short cut", "revaze-21",
            [] { isShut(1) ? void(strike(thing("SwitchBasic"))) : travelTo("revaze-11"); },
            [] { return isRemembered("revaze-21", "DoorGate"); }},
           {"fetch the green eye", "revaze-18", openChests, [] { return story().foundGreenGem; }},
           {"give the skull its eyes", "revaze-9", [] { use(sign(83), facing::Up); },
            [] { return story().placedDoorLight; }},
           {"beat the octopus", "revaze-octopus", beatOctopus, jungles_revazeComplete},
           {"take leave of Revaze", "", watch, canyons_talkToBowGuy}}};
}

}  // namespace tale
