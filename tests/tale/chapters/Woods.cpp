/*
 * Builds a chapter that leads from the builders' bridge through the ghost potion to the mansion.
 * Each errand joins a place and a deed to a goal: a step of the main story, or a look at what she
 * carries. The three gathering errands end by inBag, the brewing ends by hasPotion, and passGuard
 * then drinks what was brewed.
 */
#include "core/ui/AlchemyStation.h"
#include "tale/Tale.h"

namespace tale {

namespace darkWoods {

// A potion already drunk still counts while its time runs.
bool hasPotion() { return has(ItemList::Jar_Ghost) || raze().ghostTimer > 0; }

// It is needed no more once it has gone into the pot.
Until inBag(std::vector<IngredientList> kinds) {
  // The list is copied into the lambda, which outlives this call; one of each kind is enough.
  return [=] { return hasPotion() || std::ranges::all_of(kinds, [](auto kind) { return count(kind) > 0; }); };
}

// She tries one recipe after the other.
void brew() {
  use(thing("AlchemyPot"), facing::Up);
  // Nine tries at most, and no key is pressed once the station has closed.
  for (int recipes = 0; recipes < 9 && Game1::Alchemyer->IsOpen; ++recipes) press(Right), press(A), tick(10);
}

void passGuard() {
  comeNear(person(52), 150);
  // A ghost doesn't drink again, so a repeated call spends no second jar.
  if (raze().ghostTimer < 1) drink(ItemList::Jar_Ghost);
  use(person(52));
}

void wakeRaider() {
  expectLesson(Globaler::WakeUp);
  watch();
  // First the ghost time has to run out, then she speaks to him.
  waitUntil([] { return raze().ghostTimer < 1; }, 6000);
  use(person(48));
}

}  // namespace darkWoods

Chapter woods() {
  using namespace darkWoods;
  using enum Globaler::MainGameObjective;
  using enum IngredientList;
  return {"woods",
          {{"ask the builders", "overworld-22x17", [] { use(person(69)); }, dark_saveBetty},
           {"save Betty", "overworld-22x18-cave", beatBoss, dark_crossBridge},
           {"see the bridge built", "overworld-22x17", [] { stepInto(thing("SpawnDialogRect")); },
            dark_headToOwl},
           {"call the Great Owl", "owlMap", [] { use(sign(103), facing::Up); }, dark_learnPotion},
           {"ask the witch", "witchHut-darklands", [] { use(person(54)); }, dark_enterTown},
           {"pick a moon flower", "",
            [] {
              forageIn({"overworld-23x16", "overworld-23x17"});
            },
            inBag({MoonFlower})},
           {"find an aster and a purple mushroom", "",
            [] {
              forageIn({"overworld-23x17", "overworld-24x18", "overworld-25x18", "overworld-25x17"});
            },
            inBag({Aster, PurpleMushroom})},
           {"catch a moonglider", "overworld-25x17", fish, inBag({Fish5})},
           {"brew the ghost potion", "witchHut-darklands", brew, hasPotion},
           {"pass the guard as a ghost", "overworld-24x17", passGuard, dark_learnSong},
           {"learn the song that wakes", "darklands-house2-floor2", wakeRaider, dark_talkToOwl},
           {"play it to the owl", "owlMap", [] { comeNear(sign(103), 70), play(Globaler::WakeUp); },
            dark_enterDungeon},
           {"knock at the mansion", "overworld-25x16", [] { comeNear(actor("dlandsDoor"), 90); },
            dark_openMiniBossDoor}}};
}

}  // namespace tale
