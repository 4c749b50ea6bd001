/*
 * Puts chosen things into a level and looks for the expected words among the narrator's lines
 * after GrandpaSongHint. First come level objects, then a pickup that changes its ingredient, and
 * last a place with nothing left to point at. Level and story state carry through all three parts,
 * so their order matters.
 */
#include "Play.h"
#include "Test.h"
#include "core/player/Player.h"
#include "core/text/Narratorer.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"

namespace {

// What grandfather says in this place, in one string.
std::string hint() {
  // Lines left from the last call would otherwise be found again by the next one.
  Game1::Narrator->ClearStuff();
  Game1::Globals->GrandpaSongHint();
  std::string lines;
  for (const DialogueLine& line : Game1::Narrator->DLines) lines += line.line + "\n";
  return lines;
}

}  // namespace

TEST(TheSongOfHintsKnowsWhatIsHidden) {
  Play game("overworld-20x20.tmx", {.objective = Globaler::jungles_giveGruffJuice});
  // In these rows a chest counts with Frame 0 and no longer with Frame 3.
  const struct {
    const char* about;
    std::initializer_list<std::pair<const char*, int>> things;  // with their frames
    const char* said;
  } rows[] = {{"the last one counts", {{"Chest", 0}, {"FrogStatue", 0}}, "stone friend"},
              {"whatever the order", {{"FrogStatue", 0}, {"BombableWall", 0}}, "oom!"},
              {"an open chest is none", {{"FrogStatue", 0}, {"Chest", 3}}, "stone friend"},
              {"a new balloon", {{"BalloonStand", 0}}, "balloon"}};
  Level& level = *Game1::CurrentLevel;
  for (const auto& row : rows) {
    level.LevelObjects.clear();
    for (auto [kind, frame] : row.things) {
      auto* thing = Lifetime::make<LevelObject>(kind, Vector3{}, false);
      thing->Frame = frame;
      level.LevelObjects.add(thing);
    }
    expect(hint().find(row.said) != std::string::npos, true, row.about);
  }
  for (IngredientList thing : {IngredientList::Bones, IngredientList::Poinsettia}) {
    LevelObject& lies = level.place("PickUpItem", {});
    lies.IDNumber = int(thing);
    expect(hint().find("canyon bone") != std::string::npos, thing == IngredientList::Bones);
    // Only the bones may bring the words. Did this pickup keep its number, the second pass would
    // still find the bones of the first.
    lies.IDNumber = 0;
  }
  // Where nothing is hidden he tells a tip or what the story asks, and of these first steps it asks nothing.
  Game1::Globals->Teleporters_Found.push_back(Game1::LevelName);
  int silent = 0;
  for (int i = 0; i < 100; ++i) silent += hint().empty();
  expect(silent > 20 && silent < 80, true, "tips half of the time");
}
