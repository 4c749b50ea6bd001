#include "AllLevels.h"
#include "state/PermaListItem.h"
#include "tale/Tale.h"

namespace tale {

namespace treasures {

struct Chest {
  std::string level;
  Vector2 at;

  bool isMine(Vector2 place) const { return Vector2::Distance(place, at) < 40; }
  bool isTaken() const {
    return std::ranges::any_of(Game1::Perma_Objects, [&](const PermaListItem& item) {
      return item.LevelName == level + ".tmx" && item.Name.starts_with("Chest") &&
             isMine({item.Position.X, item.Position.Z});
    });
  }
  // It may stand where only another door leads to.
  void open() const {
    for (const char* kind : {"Chest", "Chest_Small"})
      for (Thing* each : things(kind)) {
        if (!isMine(each->PositionV2()) || each->Frame != 0) continue;
        reach(before(each->GetRectangle(), facing::Up));
        use(each, facing::Up);
        return tick(80);
      }
    throw Stuck{"the chest isn't there"};
  }
};

// Out of the wood by the ways that the stars tell; she came in by the first.
void followTheStars() {
  constexpr std::string_view Doors = "34321";
  const size_t gone = Game1::Forest_Maze_Attempt.size();
  stepInto(thing("Door", Doors[std::min(gone, Doors.size() - 1)] - '0'));
}

// The quarry's blocks, each onto the plate before it.
void loadPlates() {
  for (Thing* plate : things("CemeterySwitch"))
    for (Thing* block : things("DragableGeneric"))
      if (std::abs(block->Position.X - plate->Position.X) < 32)
        drag(block, plate->PositionV2() + middle(block) - block->PositionV2());
  tick(60);
}

// To these one rides on what moves in rings, drifts one way or hangs on scales. That they can be won, the
// tests of their rooms show.
constexpr std::string_view Elsewhere[] = {"overworld-15x22-cave", "overworld-17x21-cave", "temple-11"};

std::vector<Chest> all() {
  std::vector<Chest> chests;
  for (const std::string& file : allLevels()) {
    const std::string level = file.substr(0, file.rfind('.'));
    // The castle has fallen, the one of sand is still to be built, and nobody comes to the yard.
    if (level == "yard" || level == "anchor-house6-sandCastle" || level.starts_with("castle")) continue;
    const std::string only = setting("TALE_HUNT");
    if (only.empty() ? std::ranges::count(Elsewhere, level) > 0 : level != only) continue;
    const LevelFile drawn = readLevel(level);
    for (const Placement& placed : drawn.objects)
      if (placed.name == "Chest" || placed.name == "Chest_Small")
        chests.push_back({level, {placed.x, placed.z}});
  }
  return chests;
}

}  // namespace treasures

// Neighbours have neighbouring names, so each round stays in one country.
std::vector<Chapter> treasureHunts() {
  constexpr int Rounds = 8;
  static const std::vector<treasures::Chest> chests = treasures::all();
  std::vector<Chapter> hunts;
  for (int i = 1; i <= Rounds; ++i) hunts.push_back({"hunt" + std::to_string(i), {}});
  for (size_t i = 0; i < chests.size(); ++i) {
    const treasures::Chest& chest = chests[i];
    std::vector<Errand>& errands = hunts[i * Rounds / chests.size()].errands;
    if (chest.level == "forestMaze-end")
      errands.push_back({"follow the stars", "forestMaze", treasures::followTheStars,
                         [&] { return chest.isTaken() || here() == chest.level; }});
    if (chest.level == "overworld-20x19")
      errands.push_back({"load the plates", chest.level, treasures::loadPlates,
                         [&] { return isRemembered(chest.level, "CemeterySwitch"); }});
    errands.push_back({"open a chest", chest.level, [&] { chest.open(); }, [&] { return chest.isTaken(); }});
  }
  std::erase_if(hunts, [](const Chapter& hunt) { return hunt.errands.empty(); });
  return hunts;
}

}  // namespace tale
