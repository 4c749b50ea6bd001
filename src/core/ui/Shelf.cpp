/*
 * Keeps one cursor for two neighbouring grids, the ingredients she carries and the recipes she has
 * learned, and draws both. selectingPotions says which grid selectedInt counts in, so the two must
 * change together. moveCursor hands the step to the grid the cursor is in, and either mover can
 * pass it over to the other. The drawing methods change nothing: they read the lists afresh and
 * find the chosen thing through chosenIngredient and chosenPotion, of which at least one is null.
 */
#include "core/ui/Shelf.h"

#include <algorithm>
#include <string>
#include <vector>

#include "core/player/Player.h"
#include "core/ui/Parchment.h"
#include "framework/Font.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/Translate.h"

namespace shelf {

template <class Values>
int last(const Values& values) {
  // An empty list gives 0, not -1, so the cursor always has a legal lower and upper bound. It may
  // then stand on a place with nothing in it, which entry answers with null.
  return std::max(int(values.size()) - 1, 0);
}

template <class Values>
auto entry(const Values& values, int index) {
  // The pointer reaches into the list itself, so it must not be kept once the list changes.
  return parchment::has(values, index) ? &values[index] : nullptr;
}

// What the recipes need and she doesn't have.
std::vector<IngredientList> unfound() {
  // known starts as a copy of what she has and grows with each find, so an ingredient used by
  // several recipes is listed once, at the first recipe that needs it.
  std::vector<IngredientList> known = Game1::player->Ingredients, missing;
  for (int potion = int(ItemList::Jar_Empty) + 1; potion <= int(ItemList::Jar_Sludge); ++potion)
    for (IngredientList thing : Globaler::ReturnRecipe(ItemList(potion))) {
      if (std::ranges::find(known, thing) != known.end()) continue;
      known.push_back(thing);
      missing.push_back(thing);
    }
  return missing;
}

}  // namespace shelf

const IngredientList* Shelf::chosenIngredient() const {
  return selectingPotions ? nullptr : shelf::entry(Game1::player->Ingredients, selectedInt);
}

const ItemList* Shelf::chosenPotion() const {
  return selectingPotions ? shelf::entry(Game1::Globals->Learned_Potions, selectedInt) : nullptr;
}

void Shelf::moveCursor(int across, int down, bool toRecipes) {
  // The cursor is drawn bright while the timer is below 500, so each step shows it at full
  // strength at once.
  oneSecondTimer = 0;
  if (selectingPotions)
    moveAmongPotions(across, down);
  else
    moveAmongIngredients(across, down, toRecipes);
}

// Two rows of five, to the right of the ingredients.
void Shelf::moveAmongPotions(int across, int down) {
  if (down < 0 && selectedInt > 4) selectedInt -= 5;
  if (down > 0 && selectedInt <= 4) selectedInt += 5;
  // Left of the first column lie the ingredients. The cursor lands at the end of the third visible
  // row: with itemsStartRow 2 that is 2 * 5 + 14 = 24, or the last ingredient if there are fewer.
  if (across < 0 && selectedInt % 5 == 0) {
    selectingPotions = false;
    selectedInt = std::min(itemsStartRow * 5 + 14, shelf::last(Game1::player->Ingredients));
    return;
  }
  selectedInt += across;
  // Right from the tenth place goes back to the first. The line after it pulls the cursor back to
  // the last learned recipe: with three of them, down from 1 gives 6 and then 2.
  if (selectedInt > 9) selectedInt = 0;
  selectedInt = std::min(selectedInt, shelf::last(Game1::Globals->Learned_Potions));
}

void Shelf::moveAmongIngredients(int across, int down, bool toRecipes) {
  int last = shelf::last(Game1::player->Ingredients);
  if (down < 0 && selectedInt >= 5) selectedInt -= 5;
  if (down > 0) selectedInt = std::min(selectedInt + 5, last);
  selectedInt += across;
  // The step right has already been taken, so a multiple of five means that it left the last
  // column. A short last row counts as well: with 7 ingredients, right from 6 gives 7, which is
  // past the end. Without toRecipes the same step goes on to the next row or stops at the last
  // ingredient.
  if (across > 0 && toRecipes && (selectedInt % 5 == 0 || selectedInt > last)) {
    selectingPotions = true;
    selectedInt = 0;
    return;
  }
  selectedInt = std::clamp(selectedInt, 0, last);
  // Scrolls just far enough to keep the cursor within the five visible rows. At index 27, row 5,
  // the first visible row may be 1 to 5, so a start of 0 becomes 1. selectedInt must be clamped
  // before this, or a negative row could turn the bounds around.
  itemsStartRow = std::clamp(itemsStartRow, std::max(selectedInt / 5 - 4, 0), selectedInt / 5);
}

void Shelf::drawIngredients(SpriteBatch& batch, bool (*isWanted)(IngredientList)) const {
  using namespace parchment;
  const Player& player = *Game1::player;
  auto isDim = [&](int index) { return isWanted && !isWanted(player.Ingredients[index]); };
  // Runs the same walk over the 25 visible places for both passes, handing on the index in the
  // whole list and the middle of the place.
  auto eachPlace = [&](auto draws) {
    for (int place = 0; place < 25; ++place)
      draws(5 * itemsStartRow + place, 104 + 88 * float(place % 5), 188 + 80 * float(place / 5));
  };
  // Where a choice is being made by isWanted, the shapes of things not yet found are left out.
  const std::vector<IngredientList> missing = isWanted ? std::vector<IngredientList>{} : shelf::unfound();
  eachPlace([&](int index, float x, float y) {
    draw(batch, {{400, 272, 22, 20}, {11, 10}}, x, y);
    if (index == selectedInt && !selectingPotions)
      draw(batch, {{400, 294, 22, 20}, {11, 10}, Color::White * (oneSecondTimer < 500 ? 1 : 0.5f)}, x, y);
    if (!has(player.Ingredients, index)) {
      // Of what is still to be found one sees the shape, but not under the cursor while there is nothing.
      const int next = index - std::max(int(player.Ingredients.size()), 1);
      if (has(missing, next)) drawIngredient(batch, missing[next], x, y, Unseen);
      return;
    }
    drawIngredient(batch, player.Ingredients[index], x, y);
    if (isDim(index)) drawIngredient(batch, player.Ingredients[index], x, y, Color::Black * 0.6f);
  });
  // The counts reach over the next place.
  eachPlace([&](int index, float x, float y) {
    if (!has(player.Ingredients, index)) return;
    int count = player.Items_Count[int(player.Ingredients[index])];
    if (count == 0) return;
    drawCount(batch, count, x, y);
    if (isDim(index)) tintCount(batch, count, x, y, Color::Black * 0.5f);
  });
  if (itemsStartRow >= 1) draw(batch, {{1264, 560, 110, 6}}, 60, 124);
  // Compares with the end of the visible window, counting owned ingredients alone: from row 0, the
  // mark appears from the 26th on.
  if (itemsStartRow * 5 + 25 < int(player.Ingredients.size())) draw(batch, {{1264, 567, 110, 6}}, 60, 552);
}

void Shelf::drawName(SpriteBatch& batch, int left, int top) const {
  using namespace parchment;
  constexpr int Middle = 708;
  // The width is twice the distance to Middle, so the well is centred there whatever left is: 508
  // gives a width of 400.
  drawWell(batch, left, top, 2 * (Middle - left), 72);
  std::string_view name = ReturnItemName(ItemList::Empty);
  if (const ItemList* potion = chosenPotion()) name = ReturnItemName(*potion);
  if (const IngredientList* thing = chosenIngredient()) name = ReturnIngredientName(*thing);
  const bool isAny = chosenPotion() || chosenIngredient();
  writeName(batch, TranslationLibrary::translate(name), float(left + 40), float(top + 32), 332, 0.85f,
            isAny ? Color::White : Faint);
}

void Shelf::drawRecipes(SpriteBatch& batch, float y) const {
  using namespace parchment;
  const auto& potions = Game1::Globals->Learned_Potions;
  draw(batch, {{320, 366, 100, 54}}, 508, y);
  writeHeading(batch, "Recipes", 708, y + 24);
  for (int index = 0; index < 10; ++index) {
    float x = 556 + 76 * float(index % 5), middle = y + 88 + 76 * float(index / 5);
    // All ten places are drawn however few recipes are known. Index 7, for example, is column 2 of
    // row 1, at x 708 and y + 164.
    if (has(potions, index))
      drawItem(batch, potions[index], x, middle);
    else
      drawItem(batch, ItemList::Jar_Empty, x, middle, 4, {150, 100, 76, 200});  // only its shape
    if (index != selectedInt || !selectingPotions) continue;
    draw(batch,
         {{potions.empty() ? 448 : 470, 292, 22, 22},
          {11, 11},
          Color::White * (oneSecondTimer < 500 ? 1 : 0.5f)},
         x, middle + 4);
  }
}

void Shelf::drawRecipe(SpriteBatch& batch, float x, float y) const {
  using namespace parchment;
  const ItemList* potion = chosenPotion();
  if (!potion) return;
  for (IngredientList thing : Globaler::ReturnRecipe(*potion)) {
    int count = Game1::player->Items_Count[int(thing)];
    drawIngredient(batch, thing, x, y);
    drawCount(batch, count, x, y);
    // The tints go over what has just been drawn, so they must come after it. Any count above zero
    // is left untinted.
    if (count == 0) {
      tintCount(batch, 0, x, y, Color::Red * 0.9f);
      drawIngredient(batch, thing, x, y, Color::Black * 0.3f);
    }
    x += 76;
  }
}
