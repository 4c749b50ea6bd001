#include "tale/Tale.h"

namespace tale {

namespace turtle {

// It comes up when all levers have shut their pipes.
void beatOctopus() {
  watch();
  Enemy* octopus = foe("BossOctopus");
  if (!octopus) return approach(middleOfLevel()), openChests();
  if (Game1::WaterLevelUp) {
    for (Thing* lever : things("SwitchPipe"))
      if (lever->Frame == 0) return void(strike(lever));
  } else if (octopus->CanAttack()) {
    attack(octopus);
  } else if (!defend()) {
    walk(near(middleOfLevel(), 200), Pace::Hasty, 10);
  }
}

}  // namespace turtle

Chapter shell() {
  using namespace turtle;
  using enum Globaler::MainGameObjective;
  return {"shell",
          {{"take the captain's floaties", "revaze-pirateBoss", [] { beatBoss(), openChests(); },
            [] { return raze().HasFlippers; }},
           {"see the skull", "revaze-9", [] { setWater(false); }, jungles_revazeGetEyes},
           {"win the blue eye", "revaze-17", [] { winAmbush(), openChests(); },
            [] { return story().foundBlueGem; }},
           {"win a key", "revaze-8", [] { solve("FirePot"), openChests(); },
            [] { return hasKeyFor("revaze-11"); }},
           {"fetch the green eye", "revaze-18", openChests, [] { return story().foundGreenGem; }},
           {"give the skull its eyes", "revaze-9", [] { use(sign(83), facing::Up); },
            [] { return story().placedDoorLight; }},
           {"beat the octopus", "revaze-octopus", beatOctopus, jungles_revazeComplete},
           {"take leave of Revaze", "", watch, canyons_talkToBowGuy}}};
}

}  // namespace tale
