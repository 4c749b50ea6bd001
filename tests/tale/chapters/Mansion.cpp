/*
 * Lists the errands of the mansion, where keys and chests are won from puzzles and two bosses are
 * beaten. An errand ends when a chest's story state reads Emptied, when its room is found to
 * remember the chest, or when an objective, an item or a pair of door flags is there. Deeds that
 * need more than the shared helpers come first.
 */
#include "tale/Tale.h"

namespace tale {

namespace hauntedHouse {

constexpr int Emptied = 2;  // of a chest that a puzzle drops

void unlockCrypt() {
  const Puppet* door = actor("mansionMiniDoor");
  reach(before(door->GetRectangle(), facing::Up));
  hold(Up, 20);
}

// Fire runs along webs and washing to what she can't get at.
void burnThrough() {
  // A web that she can't walk up to is passed over here; the fire has to reach it from another.
  for (Thing* web : things("BurnableGeneric"))
    if (isThere(web) && walk(before(web->GetRectangle())))
      holdTorchTo(middle(web), [=] { return !isThere(web); });
  // Leaves the fire time to spread before the chests behind it are tried.
  tick(120);
}

// Levers on both sides power the door.
void throwPowerLevers() {
  // Throws the first lever that is still at frame 0 and returns, so one call does one lever. The
  // errand ends only when both door flags are set.
  for (Thing* lever : things("SwitchPower")) {
    if (lever->Frame != 0) continue;
    reach(before(lever->GetRectangle()));
    strike(lever);
    return tick(40);
  }
}

}  // namespace hauntedHouse

Chapter mansion() {
  using namespace hauntedHouse;
  using enum Globaler::MainGameObjective;
  // Makes a deed that solves the puzzle first, as the chest drops only then. The name is kept as a
  // view, so it must outlive the deed, as string literals do.
  const auto winChest = [](std::string_view puzzle) { return [=] { solve(puzzle), openChests(); }; };
  return {
      "mansion",
      {{"win the crypt's key", "mansion-4", winChest("FlipPuzzle"),
        [] { return story().Mansion4Chest == Emptied; }},
       {"take the cook's savings", "mansion-5", openChests,
        [] { return isRemembered("mansion-5", "Chest_Small"); }},
       {"cross the pantry's hole", "mansion-6", [] { fightNear(600), burnThrough(), openChests(); },
        [] { return isRemembered("mansion-6", "Chest_Small"); }},
       {"unlock the crypt", "mansion-9", unlockCrypt, dark_headToVlad},
       {"beat Vlad", "mansion-bossVampire", beatBoss, dark_openBossDoor},
       {"take the teleporter", "mansion-bossVampire", openChests, ItemList::RexTeleporter},
       {"break into the armoury's strong room", "mansion-12", [] { fightNear(600), openChests(); },
        [] { return isRemembered("mansion-12", "Chest_Small"); }},
       {"walk the dark passage's last board", "mansion-13", openChests,
        [] { return isRemembered("mansion-13", "Chest_Small"); }},
       {"win a key", "mansion-16", winChest("FlipPuzzle"), [] { return story().Mansion16Chest == Emptied; }},
       {"empty the linen closet", "mansion-18", [=] { burnThrough(), winChest("SwitchPressure")(); },
        [] { return isRemembered("mansion-18", "Chest_Small"); }},
       {"win another", "mansion-20", winChest("MirrorPuzzleTile"),
        [] { return story().Mansion20Chest == Emptied; }},
       {"power the laboratory's door", "mansion-24", throwPowerLevers,
        [] { return story().bossScientistDoorLeft && story().bossScientistDoorRight; }},
       {"beat Dr. Hekyll", "mansion-bossScientist", [] { beatBoss(), openChests(); }, lab_talkToBlacksmith}}};
}

}  // namespace tale
