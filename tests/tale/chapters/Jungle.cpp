/*
 * Lists the errands of the jungle chapter, each with a place, a deed and the objective or item
 * that marks it as done. Simple deeds are lambdas over the shared helpers. Brewing the juice and
 * pulling Stew out take several steps and have functions of their own.
 */
#include "tale/Tale.h"

namespace tale {

namespace jungleRoad {

void brewJuice() {
  watch();
  // During the lesson she stands at the pot, and can do nothing else.
  if (raze().OnlyInteract) return press(A), tick(30);
  use(person(25));
}

// He hangs in the water by his coat.
void pullStewOut() {
  watch();
  const Thing* coat = thing("DragableGeneric");
  if (!coat) return stepInto(thing("SpawnDialogRect"));
  reach(before(coat->GetRectangle(), facing::Down));
  hold(Down, 12);
  // She takes hold with A before she pulls: Up joins it only ten ticks later, while A stays down.
  lean(A, true);
  tick(10);
  lean(Up, true);
  // Ends as soon as she is no longer free, and gives up at the limit of 200 otherwise.
  waitUntil([] { return !isFree(); }, 200);
}

}  // namespace jungleRoad

Chapter jungle() {
  using namespace jungleRoad;
  using enum Globaler::MainGameObjective;
  const auto beginScene = [] { stepInto(thing("SpawnDialogRect")); };
  return {"jungle",
          {{"meet Gruff", "overworld-22x20", beginScene, jungles_talkToWitch},
           {"brew his juice", "witchHut", brewJuice, jungles_giveGruffJuice},
           {"bring it to him", "overworld-22x20", [] { use(sign(72)); }, jungles_headToTown},
           {"pull Stew out", "jungles-23x21", pullStewOut, ItemList::FishingRod},
           {"overhear the pirates", "jungles-24x21", beginScene, jungles_getBombs},
           {"take the first mate's bombs", "jungles-firstPrimate", [] { beatBoss(), openChests(); },
            ItemList::Bombs},
           {"meet Revaze", "jungles-24x20", beginScene, jungles_fishCrabsRevaze},
           {"fish the crabs", "jungles-24x20", fish, jungles_crabsCaughtRevaze},
           {"tell her so", "jungles-24x20", [] { use(sign(81), facing::Up); }, jungles_revazeEnter}}};
}

}  // namespace tale
