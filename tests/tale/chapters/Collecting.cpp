#include "AllLevels.h"
#include "core/player/Collection.h"
#include "core/ui/AlchemyStation.h"
#include "tale/Atlas.h"
#include "tale/chapters/People.h"

// One of each kind, and one from each place. What she is handed instead, an errand says.
namespace tale {

namespace collecting {

using people::beHanded;
using enum IngredientList;

// --- What the land keeps for whoever comes with fruit or a shovel

void feed(Thing* shrine) {
  constexpr IngredientList Fruits[] = {Orange, Melon, Apple, Jojoba};
  beHanded(Fruits[shrine->IDNumber], 1);
  use(shrine);
  tick(60);
}

void leaveNothing() {
  watch();
  for (Thing* shrine : things("FrogStatue"))
    if (shrine->Frame == 0) return feed(shrine);
  if (thing("BuriedTreasure")) beHanded(ItemList::Shovel), people::dig(), tick(30);
}

// Some things are only there once somebody has spoken of them.
bool isOfQuest(const Placement& placed) {
  constexpr std::string_view Numbers[] = {"2", "3", "6"};
  return placed.name == "BuriedTreasure" && std::ranges::any_of(placed.properties, [&](const auto& each) {
           return each.key == "IDNumber" && std::ranges::count(Numbers, each.value);
         });
}

struct Land {
  explicit Land(const std::string& name) : level(name), cell(*Game1::outdoorCell(name + ".tmx")) {
    const LevelFile drawn = readLevel(name);
    for (const Placement& placed : drawn.objects)
      if ((placed.name == "FrogStatue" || placed.name == "BuriedTreasure") && !isOfQuest(placed))
        places.push_back({std::string(placed.name), {placed.x, placed.z}});
  }

  bool isDone() const {
    return std::ranges::count(story().FoundOW, cell) && std::ranges::all_of(places, [&](const auto& place) {
             return isRemembered(level, place.first, place.second);
           });
  }

  std::string level;
  Point cell;
  std::vector<std::pair<std::string, Vector2>> places;
};

// Up one column of screens and down the next.
std::vector<Errand> roundTrip() {
  static std::vector<Land> lands;
  for (const std::string& file : allLevels())
    if (Game1::outdoorCell(file)) lands.emplace_back(plainName(file));
  std::ranges::sort(lands, {}, [](const Land& land) {
    return std::pair(land.cell.X, land.cell.X % 2 ? land.cell.Y : -land.cell.Y);
  });
  std::vector<Errand> errands;
  for (const Land& land : lands)
    errands.push_back(
        {"see a land, feed its shrine and dig", land.level, leaveNothing, [&] { return land.isDone(); }});
  return errands;
}

// --- In the bag, five to a row, as at the pot and at the counters

void choose(IngredientList thing) {
  const AlchemyStation& shelf = *Game1::Alchemyer;
  const auto place = [=] {
    return int(std::ranges::find(raze().Ingredients, thing) - raze().Ingredients.begin());
  };
  while (shelf.IsOpen && (shelf.selectingPotions || shelf.selectedInt != place())) {
    const int rows = place() / 5 - shelf.selectedInt / 5;
    press(shelf.selectingPotions        ? Left
          : rows != 0                   ? (rows > 0 ? Down : Up)
          : shelf.selectedInt < place() ? Right
                                        : Left);
  }
  press(A);
}

// She is handed what goes in, and a bottle.
void brew(ItemList potion) {
  beHanded(ItemList::Jar_Empty);
  const auto recipe = Globaler::ReturnRecipe(potion);
  for (const IngredientList each : recipe) beHanded(each, 1);
  use(thing("AlchemyPot"));
  std::ranges::for_each(recipe, choose);
  press(A);
  watch();
}

// --- Fish and flowers

bool isFound(IngredientList kind) {
  const int* fish = collection::fishState(kind);
  return fish ? *fish > 0 : count(kind) > 0 || collection::isSold(kind);
}
Until foundAll(std::vector<IngredientList> kinds) {
  return [=] { return std::ranges::all_of(kinds, isFound); };
}

// Which ones she finds there is chance: after the first of a country she is handed the others.
Errand pick(std::string_view what, std::vector<std::string_view> lands, std::vector<IngredientList> kinds) {
  return {what, "", [=] { forageIn(lands); }, [=] { return std::ranges::any_of(kinds, isFound); }};
}

// It never runs out.
int fromPond = 0;
void fishInPond() {
  const int before = story().achieve_totalFishFished;
  fish();
  fromPond += story().achieve_totalFishFished - before;
}

// One of each kind. She is handed what she has cooked since, and what only luck would have let her find.
void sellAll(int shopkeeper, bool (*isWanted)(IngredientList)) {
  std::vector<IngredientList> kinds;
  for (int kind = 0; kind < int(Necklace); ++kind)
    if (isWanted(IngredientList(kind)) && !collection::isSold(IngredientList(kind)))
      kinds.push_back(IngredientList(kind));
  for (const IngredientList kind : kinds) beHanded(kind, 1);
  use(person(shopkeeper));
  while (somebodySpeaks()) press(A);
  std::ranges::for_each(kinds, choose);
  watch();
}

}  // namespace collecting

std::vector<Chapter> collections() {
  using namespace collecting;
  std::vector<Errand> potions;
  for (int potion = int(ItemList::Jar_Health); potion < int(ItemList::Jar_Sludge); ++potion)
    potions.push_back(
        {"brew a potion", "witchHut-canyons", [=] { brew(ItemList(potion)); }, ItemList(potion)});
  return {
      {"lands", roundTrip()},
      {"potions", potions},
      {"fish",
       {{"land each fish of the heartland", "overworld-21x21", fish, foundAll({Fish1, Fish2, Fish3})},
        {"land each fish of the jungle", "jungles-23x21", fish, foundAll({Fish7, Fish8})},
        {"land each fish of the canyons", "overworld-17x21", fish, foundAll({Fish9, Fish4, Crab})},
        {"land each fish of the woods", "overworld-25x17", fish, foundAll({Fish5, Fish6})},
        {"land each fish of the maze", "overworld-17x17", fish, foundAll({Fish10})},
        {"fish in the pond", "overworld-20x17", fishInPond, [] { return fromPond >= 3; }},
        {"sell them to Tim", "anchor-shop",
         [] { sellAll(35, [](IngredientList kind) { return collection::fishState(kind) != nullptr; }); },
         [] { return story().FishShop_State > 10; }}}},
      {"flowers",
       {pick("pick flowers of the heartland", {"overworld-21x19", "overworld-21x20"}, {Tulip, Chrysanthemum}),
        pick("pick flowers of the jungle", {"jungles-22x21", "jungles-23x20"},
             {Willow, Skyorrin, CanyonWisp}),
        pick("pick flowers of the canyons", {"overworld-17x20", "overworld-16x20", "overworld-16x19"},
             {Sunkiss, DesertPuff, WaterDrop, FlameTongue, CactusRose}),
        pick("pick flowers of the woods", {"overworld-24x17", "overworld-23x16"}, {Aster, Raze}),
        pick("pick flowers of the maze", {"overworld-17x17", "overworld-17x18", "overworld-17x16"},
             {Poinsettia, Bellflower, Daisy}),
        {"sell them to Flo", "overworld-19x18-flowerShop", [] { sellAll(63, IsFlower); },
         [] { return story().FlowerShop_State > 10; }}}}};
}

}  // namespace tale
