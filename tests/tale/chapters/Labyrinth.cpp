/*
 * Lists the errands that lead to and through the labyrinth, each ended by a story state or an
 * item, and plays the one fight that needs a plan. While the cyclops is up, she keeps a mirror
 * between him and herself. Once he is dazed, she attacks until that ends or he is gone, and then
 * moves on to the next mirror.
 */
#include "tale/Tale.h"

namespace tale {

namespace maze {

// Only his own look hurts him: she hides behind a mirror when it comes, behind another each time.
void beatCyclops() {
  enum { Looks = 2, Dazed = 3 };
  watch();
  Things mirrors = things("MirrorPost");
  if (!foe("BossCyclops")) return mirrors.empty() ? openChests() : (comeNear(mirrors[0], 100), openChests());
  // Sorted by X, then Z, so that counting up visits the posts in the same order whatever order
  // they were found in.
  std::ranges::sort(mirrors, {},
                    [](const Thing* post) { return std::pair(post->Position.X, post->Position.Z); });
  for (size_t next = dice(4); Enemy* cyclops = foe("BossCyclops"); tick()) {
    watch();
    if (cyclops->Row == Dazed) {
      for (; foe("BossCyclops") && cyclops->Row == Dazed; watch()) attack(cyclops);
      ++next;
      continue;
    }
    const Vector2 eye = cyclops->PositionV2() - Vector2{0, 32};
    const Vector2 post = mirrors[next % mirrors.size()]->PositionV2() - Vector2{0, 20};
    // 70 beyond the post, on the line from his eye: with the eye at (100, 100) and the post at
    // (100, 200) she goes to (100, 270).
    const Vector2 behind = post + eye.DirectionTo(post) * 70;
    if (distanceTo(behind) > 20) walk(near(behind, 16), Pace::Hasty, 20);
  }
}

}  // namespace maze

Chapter labyrinth() {
  using namespace maze;
  using enum Globaler::MainGameObjective;
  return {
      "labyrinth",
      {{"drive the soldiers out", "overworld-20x20", fight, [] { return story().orrinInvasionState > 0; }},
       {"ask the smith", "orrin-blacksmith", [] { use(person(20)); }, lab_talkToGrandma},
       {"ask Grandma", "overworld-20x20", [] { comeNear(person(6), 70); }, lab_assembleTheWitches},
       {"have the witches forge the key", "overworld-21x16", [] { comeNear(person(74), 100); }, lab_openDoor},
       {"open the gates", "overworld-18x18", [] { comeNear(actor("labDoor"), 200); }, lab_enterLabyrinth},
       {"take the cyclops' shield", "overworld-15x18", beatCyclops, ItemList::MirrorShield},
       {"find the castle", "castle-1", [] { approach(middleOfLevel()); }, lab_headToTop}}};
}

}  // namespace tale
