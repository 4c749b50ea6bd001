/*
 * Checks that the pot and the shops take and give back the right things. Hut puts her before a pot
 * with a known bag, and the cases then press buttons as a player would and compare inventory,
 * ingredients and gold. What lies in the pot is out of her bag until it is brewed or returned, so
 * several cases count what she holds before and after. The station is a global that outlives the
 * menu, which is why it has to be closed or reset between uses.
 */
#include <vector>

#include "Journey.h"
#include "Test.h"
#include "core/player/Collection.h"
#include "core/player/Player.h"
#include "core/ui/AlchemyStation.h"
#include "core/ui/PauseScreen.h"
#include "core/world/AnimatedTile.h"
#include "game/TitleState.h"

namespace {

using enum IngredientList;
constexpr ItemList Bottle = ItemList::Jar_Empty;

// She stands before a pot, knows the health potion, and carries two of each of its ingredients, and seaweed.
struct Hut : Journey {
  Hut() {
    build("hut.tmx", thing("AlchemyPot", 160, 60));
    go("hut.tmx");
    wait(60);
    Game1::Globals->Learned_Potions = {ItemList::Jar_Health};
  }

  void open(int bottles) {
    Player& raze = *Game1::player;
    raze.Position = {640, 0, 300};
    raze.Inventory.assign(bottles, Bottle);
    // Ingredients holds the kinds in their order and Items_Count how many there are of each. Both
    // are emptied, or the old counts would be added to the new ones; afterwards she has 5 * 2 = 10
    // things.
    raze.Ingredients.clear();
    raze.Items_Count = {};
    for (IngredientList thing : {Apple, Mushroom, Clover, Tulip, Seaweed})
      raze.GiveIngredient(thing, 2, false);
    hold(Up, 2);
    press(A);
    expect(station().IsOpen, true, "the pot is within reach");
  }

  // The overload for lists hides the inherited press, so the one for a single button has to be
  // passed on here.
  void press(Pad::Button button) { Play::press(button); }
  void press(std::initializer_list<Pad::Button> buttons) {
    for (Pad::Button button : buttons) press(button);
  }

  static AlchemyStation& station() { return *Game1::Alchemyer; }
  static int held() {
    int all = 0;
    for (int count : Game1::player->Items_Count) all += count;
    return all;
  }
};

}  // namespace

TEST(BrewingTakesFourIngredientsOrNone) {
  const struct {
    const char* about;
    int bottles;
    std::initializer_list<Pad::Button> pressed;
    std::vector<ItemList> bag;
  } rows[] = {
      {"by its recipe", 2, {A}, {ItemList::Jar_Health, Bottle}},
      {"the same by hand", 1, {Left, Up, A, Right, A, Right, A, Right, A, A}, {ItemList::Jar_Health}},
      {"anything else is sludge", 1, {Left, A, A, Left, A, Left, A, A}, {ItemList::Jar_Sludge}},
      {"closed half-way", 1, {Left, A, A, Left, A, B}, {Bottle}},
      {"Start leaves, too", 1, {Left, A, A, Start}, {Bottle}},
      {"taken out again", 1, {Left, A, A, C, C, B}, {Bottle}},
      {"back to the recipes", 1, {Left, A, Right, B}, {Bottle}},
      {"a recipe without a bottle", 0, {A, B}, {}},
      {"four things without a bottle", 0, {Left, Up, A, A, Right, A, A, A, B}, {}},
  };
  Hut hut;
  for (const auto& row : rows) {
    hut.open(row.bottles);
    // By hand it takes five presses of A: four put something in and the fifth brews. Left leads
    // from the recipes to the ingredients. Brewing closes the menu by itself, while the other rows
    // end with B or Start.
    hut.press(row.pressed);
    expect(hut.station().IsOpen, false, row.about);
    expect(Game1::Pauser->IsPaused, false, row.about);
    hut.wait(500);
    const bool brewed = !row.bag.empty() && row.bag[0] != Bottle;
    expect(Game1::player->Inventory == row.bag, true, row.about);
    // A brew uses up four of the ten, sludge included. In all other rows the ten must be complete
    // again, whatever was in the pot.
    expect(hut.held(), brewed ? 6 : 10, row.about);
    expect(Game1::player->RemovePlayerControls, false, row.about);
  }
}

TEST(FullBagsGetEverythingBack) {
  Hut hut;
  hut.open(1);
  Player& raze = *Game1::player;
  // One more of each kind from Mushroom to Fish10, which relies on the order of the enum. Kinds
  // she had none of vanish from the bag when their single piece goes into the pot, and must come
  // back.
  for (int kind = int(Mushroom); kind <= int(Fish10); ++kind)
    raze.GiveIngredient(IngredientList(kind), 1, false);
  const auto before = raze.Items_Count;
  hut.press(Left);
  // Twelve steps down are more than the rows there are, so the selection has to stop at the last
  // thing.
  for (int i = 0; i < 12; ++i) hut.press(Down);
  expect(hut.station().selectedInt, int(raze.Ingredients.size()) - 1, "down to the last");
  hut.press({A, Left, A, Left, A, Left, A});
  expect(int(hut.station().ingredients.size()), 4);
  hut.press(B);
  expect(raze.Items_Count == before, true);
}

// Whoever quits with the pot half full has what the save has, and the next game finds it empty.
TEST(ASaveKnowsNothingOfAHalfFullPot) {
  Hut hut;
  hut.open(2);
  hut.press(A);
  hut.wait(500);
  // The save is made after the first brew, with 10 - 4 = 6 things. Two of these then go into the
  // pot, and loading has to give 6 again, not 4 or 8.
  Game1::SaveStuff();
  hut.press(A);
  hut.press({Left, A, A});
  expect(int(hut.station().ingredients.size()), 2);
  GameState_Menu::NewGameReset();
  Game1::LoadStuff();
  expect(hut.held(), 6);
  expect(Game1::player->Inventory == std::vector{ItemList::Jar_Health, Bottle}, true);
  expect(hut.station().ingredients.empty() && !hut.station().IsOpen, true);
}

TEST(ShopsPayMoreForWhatTheyHaveNotGot) {
  const struct {
    const char* about;
    AlchemyStation::MenuStates shop;
    IngredientList thing;
    int first, later;
    const char* shown;
  } rows[] = {
      {"fish", AlchemyStation::SellFish, Fish3, 30, 10, "jungles/fish3-17x11x1"},
      {"flowers", AlchemyStation::SellFlowers, Daisy, 20, 2, "flowers/flower16-16x16x1"},
      {"a flower among fish", AlchemyStation::SellFish, Tulip, 0, 0, "flowers/flower5-16x16x1"},
  };
  Hut hut;
  Player& raze = *Game1::player;
  for (const auto& row : rows) {
    AnimTile* tile = Lifetime::make<AnimTile>();
    tile->name = row.shown;
    Game1::CurrentLevel->Animations.add(tile);
    // Hides the pictures of what has not been sold yet, by moving them to -2000. The tile must be
    // in the level before this call, and the first sale puts it back to 0.
    collection::hideMissing();
    raze.Ingredients.clear();
    raze.Items_Count = {};
    raze.GiveIngredient(row.thing, 3, false);
    // One piece is sold per visit: the first of its kind brings the higher price, the second the
    // lower. Of three, one is left; what the shop doesn't buy stays at three and brings nothing.
    for (int price : {row.first, row.later}) {
      const int gold = raze.Gold;
      hut.station().OpenMe(row.shop);
      hut.press({A, B});
      expect(raze.Gold - gold, price, row.about);
    }
    expect(hut.held(), row.first ? 1 : 3, row.about);
    expect(tile->position.X, row.first ? 0 : -2000, row.about);
  }

  raze.Ingredients.clear();
  for (IngredientList thing : {Apple, Clam, Fish3, Fish1}) raze.GiveIngredient(thing, 1, false);
  hut.station().OpenMe(AlchemyStation::SellFish);
  // No step is needed to reach the fish, although they were given last. Both go, and the other two
  // keep their order.
  hut.press({A, A, B});
  expect(raze.Ingredients == std::vector{Apple, Clam}, true, "what is bought lies first");

  for (int kind = int(Fish1); kind <= int(Fish10); ++kind) {
    // Looked at before each sale, so the thanks may not come before Fish10 has been sold, even
    // though two of the kinds were already bought above.
    expect(Game1::Globals->FishShop_State, 0, "not before the last one");
    raze.Ingredients.clear();
    raze.GiveIngredient(IngredientList(kind), 1, false);
    hut.station().OpenMe(AlchemyStation::SellFish);
    hut.press({A, B});
  }
  expect(Game1::Globals->FishShop_State, 10, "thanks for all the fish");
}
