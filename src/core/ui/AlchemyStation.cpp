/*
 * Runs the menu in which she brews potions or sells fish and flowers. OpenMe sets the mode, and
 * Update then looks at closing first, at the cursor next and at the mode's own buttons last. At
 * the pot an ingredient leaves her bag as it enters the list of ingredients, so each one is in
 * just one of the two. giveBackAll undoes this when she closes or goes to the recipes, while
 * TryMakePotion hands the brewing to the level's pot and clears the list.
 */
#include "core/ui/AlchemyStation.h"

#include <algorithm>

#include "core/player/Collection.h"
#include "core/player/Player.h"
#include "core/text/DialogLibrary.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/Input.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace alchemy {

bool isForHealth(IngredientList thing) {
  const auto recipe = Globaler::ReturnRecipe(ItemList::Jar_Health);
  return std::find(recipe.begin(), recipe.end(), thing) != recipe.end();
}

bool hasEmptyJar() {
  const auto& items = Game1::player->Inventory;
  return std::find(items.begin(), items.end(), ItemList::Jar_Empty) != items.end();
}

}  // namespace alchemy

void AlchemyStation::OpenMe(MenuStates menustate) {
  IsOpen = true;
  menuState = menustate;
  selectedInt = 0;
  selectingPotions = menustate == Alchemy;
  if (selectingPotions) return;
  itemsStartRow = 0;  // where the cursor is
  // What is bought here lies on top of her bag.
  auto& bag = Game1::player->Ingredients;
  // This reorders the bag itself, not a copy; within both halves the old order stays. The early
  // return for the pot matters here, since wanted() may be null there and could not be called.
  std::stable_partition(bag.begin(), bag.end(), wanted());
}

void AlchemyStation::Update(GameTime time) {
  tweener.Update(time.seconds);
  oneSecondTimer = (oneSecondTimer + time.ms) % 900;
  // Closing ends the update, so a button pressed at the same moment does not also sell or brew.
  if (Input::B_Menu_Pressed() || Input::PressedBack()) return close();
  move();
  if (menuState != Alchemy) {
    if (Input::A_Menu_Pressed()) sell();
  } else if (selectingPotions) {
    updateRecipes();
  } else {
    updateIngredients();
  }
}

void AlchemyStation::close() {
  giveBackAll();
  IsOpen = false;
  Game1::playSoundCue("menu_deselect");
  if (menuState != Alchemy) thankForAll();
}

void AlchemyStation::move() {
  // Opposite directions pressed together cancel out: 1 - 1 is 0.
  int across = Input::PressedRight() - Input::PressedLeft(), down = Input::PressedDown() - Input::PressedUp();
  if (across == 0 && down == 0) return;
  if (!selectingPotions || across != 0) Game1::playSoundCue("menu_switch");
  // Upward from any of the first five places, moveCursor sets out from place 0, so place 3 behaves
  // like place 0.
  if (!selectingPotions && down < 0 && selectedInt < 5) selectedInt = 0;
  moveCursor(across, down, menuState == Alchemy);
  // A recipe takes its ingredients from her bag.
  if (selectingPotions) giveBackAll();
}

// The list must not be empty; both callers test that first.
void AlchemyStation::giveBackLast() {
  Game1::player->GiveIngredient(ingredients.back(), 1, false);
  ingredients.pop_back();
}

void AlchemyStation::giveBackAll() {
  while (!ingredients.empty()) giveBackLast();
}

// --- Brewing

bool AlchemyStation::canMakePotion() const {
  const ItemList* potion = chosenPotion();
  if (!potion) return false;
  const auto recipe = Globaler::ReturnRecipe(*potion);
  return std::all_of(recipe.begin(), recipe.end(),
                     [](IngredientList thing) { return Game1::player->Items_Count[int(thing)] > 0; });
}

void AlchemyStation::updateRecipes() {
  if (!Input::A_Menu_Pressed()) return;
  // Missing ingredients are refused with a sound alone. Only when the bottle is all that is
  // lacking does it swell as well.
  if (!canMakePotion()) return Game1::playSoundCue(cue::BrewRefused);
  if (!alchemy::hasEmptyJar()) return refuse(cue::BrewRefused, 4.5f);
  for (IngredientList thing : Globaler::ReturnRecipe(*chosenPotion())) {
    ingredients.push_back(thing);
    Game1::player->RemoveIngredient(thing, 1);
  }
  TryMakePotion();
}

void AlchemyStation::updateIngredients() {
  if (Input::A_Menu_Pressed()) choose();
  if (Input::C_Button_Pressed() && !ingredients.empty()) {
    giveBackLast();
    Game1::playSoundCue("menu_deselect");
  }
}

bool AlchemyStation::canChoose() const {
  // Once the pot is full only a bottle counts, wherever the cursor is.
  if (ingredients.size() == 4) return alchemy::hasEmptyJar();
  if (selectingPotions) return canMakePotion() && alchemy::hasEmptyJar();
  const IngredientList* chosen = chosenIngredient();
  if (!chosen || !ForceHealthPotion) return chosen;
  // In the first lesson each ingredient of the health potion may go in only once, and nothing else
  // may.
  const bool lies = std::find(ingredients.begin(), ingredients.end(), *chosen) != ingredients.end();
  return !lies && alchemy::isForHealth(*chosen);
}

void AlchemyStation::choose() {
  if (ingredients.size() == 4)
    return alchemy::hasEmptyJar() ? TryMakePotion() : refuse("menu_deselect", 4.4f);
  if (!canChoose()) return;
  // Copied before the bag changes, so that the pointer is not needed afterwards.
  const IngredientList thing = *chosenIngredient();
  ingredients.push_back(thing);
  Game1::player->RemoveIngredient(thing, 1);
  // The blinking of the Brew button begins with its white part.
  if (ingredients.size() == 4) oneSecondTimer = 0;
}

// She has no bottle for it.
void AlchemyStation::refuse(std::string_view cue, float jarScale) {
  Game1::playSoundCue(cue);
  tweener.cancel();
  // Back to 4 first, or quick presses would start from a half swollen bottle and return to that
  // size. It grows for a quarter of a second and shrinks for another.
  emptyJarScale = 4;
  tweener.tween(this, 0.25f).to(emptyJarScale, jarScale).repeat(1).reflect();
}

void AlchemyStation::TryMakePotion() {
  Game1::playSoundCue("menu_select");
  IsOpen = false;
  // Every thing in the level is asked, and those that are no AlchemyPot do nothing. The list is
  // cleared only afterwards, so it is still full while the pot throws, and close finds nothing to
  // give back.
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) steps::AlchemyPot::ThrowIngredients(*thing);
  ingredients.clear();
}

// --- Selling

bool (*AlchemyStation::wanted() const)(IngredientList) {
  if (menuState == SellFish) return IsFish;
  if (menuState == SellFlowers) return IsFlower;
  return ForceHealthPotion ? alchemy::isForHealth : nullptr;
}

// A kind that the shop has never had is worth more.
int AlchemyStation::price(IngredientList thing) const {
  if (menuState == SellFish) return collection::isSold(thing) ? 10 : 30;
  return collection::isSold(thing) ? 2 : 20;
}

void AlchemyStation::sell() {
  Game1::playSoundCue("menu_select");
  const IngredientList* chosen = chosenIngredient();
  if (!chosen || !wanted()(*chosen)) return;
  const IngredientList thing = *chosen;
  // The price is read before the sale is entered in the collection: a first fish brings 30, a
  // later one 10.
  const int gold = price(thing);
  collection::sell(thing);
  Game1::player->ChangeGoldAmount(gold);
  Game1::player->RemoveIngredient(thing, 1);
}

// Once somebody has got everything, he says so.
void AlchemyStation::thankForAll() const {
  const bool fish = menuState == SellFish;
  int& state = fish ? Game1::Globals->FishShop_State : Game1::Globals->FlowerShop_State;
  // Above 9 the line has been said already; setting 10 below keeps it from coming again.
  if (state > 9 || !(fish ? collection::hasAllFish() : collection::hasAllFlowers())) return;
  state = 10;
  DialogLibrary::NPC_RunLine(-1, fish ? 80 : 135, {});
}
