#include "tale/chapters/Fair.h"
#include "tale/chapters/People.h"

// Games that are played for a prize once the fair is over. She is handed the fees.
namespace tale {

namespace games {

using people::beHandedGold;

constexpr int Champion = 10, Won = 9, WonAll = 99;

// The arena's prize has the last quarter of a heart and of a crystal. Where the others are, other errands
// show: she is handed them, one at a time.
constexpr int Hearts = 4 * 20, Crystals = 4 * 13;
int heartQuarters() { return raze().MaxHealth * 2 + raze().QuarterHearts; }
int crystalQuarters() { return toInt(raze().MaxEnergy) / 10 * 4 + raze().QuarterCrystals; }
void beHandedTheRest() {
  if (heartQuarters() < Hearts - 1) raze().GiveItem(ItemList::HeartQ_1, false);
  if (crystalQuarters() < Crystals - 1) raze().GiveItem(ItemList::Crystal, false);
  tick(raze().QuarterHearts == 0 ? 200 : 1);  // a whole heart takes a while to grow
}

// She goes on after each round.
void fightInArena() {
  if (here() == "colosseum") return fight(), tick(10);
  travelTo("colosseum-interior");
  beHandedGold(50);
  use(person(32));
  watch();
  travelTo("colosseum");
}

// From the middle of the tent, in line with each. There is no time to wait until she has all her energy back.
void shootStrawMen() {
  if (raze().Ability[0]->ListType != ItemList::Bow) equip(ItemList::Bow);
  const Thing* dummy = thing("Dummy");
  if (!dummy) return steer(middleOfLevel(), 20);
  stepTo({middleOfLevel().X, middle(dummy).Y}, 60);
  if (!isThere(dummy) || dummy->Position.Y > 200) return;
  face(middle(dummy));
  hold(B, 16);
  waitUntil([=] { return !isThere(dummy); }, 30);  // until the arrow has got there
}

// One chest in three is worth it.
void gamble() {
  watch();
  for (Thing* chest : things("Chest_RandomRoll"))
    if (chest->Frame == 0) {
      waitUntil([=] { return chest->Position.Y == 0; }, 200);
      return use(chest, facing::Up), tick(60);
    }
  beHandedGold(30);
  use(person(37));
}

}  // namespace games

std::vector<Chapter> gamesForPrizes() {
  using namespace games;
  using G = Globaler;
  return {
      {"arena",
       {{"have nearly all hearts and crystals", "", beHandedTheRest,
         [] { return heartQuarters() >= Hearts - 1 && crystalQuarters() >= Crystals - 1; }},
        {"win ten rounds", "", fightInArena, [] { return story().Colosseum_State >= Champion; }},
        {"have all of them", "", watch,
         [] { return heartQuarters() == Hearts && crystalQuarters() == Crystals; }}}},
      {"games",
       {{"run to 25 flags", "overworld-19x19", [] { beHandedGold(15), fair::runRace(57, &G::OWRace_State); },
         [] { return story().OWRace_State >= Won; }},
        {"hit all straw men with arrows", "tent-arrow", [] { fair::playInTent(27, shootStrawMen); },
         [] { return story().ArrowGame_State >= Won; }},
        {"win all that Gabby has", "overworld-21x20-gabby", gamble,
         [] { return story().RandomRoll_Interaction >= WonAll; }},
        {"follow a quick cup", "overworld-24x18",
         [] { beHandedGold(15), fair::guessCup(34, &G::CampCups_State); },
         [] { return story().CampCups_State >= Champion; }},
        {"repeat the tunes of a hill", "overworld-23x18", [] { fight(), repeatTunes(3), openChests(); },
         [] { return story().Ow23x18Chest >= 2; }}}}};
}

}  // namespace tale
