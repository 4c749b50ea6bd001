#pragma once

#include "framework/Values.h"
#include "state/ItemList.h"

class SpriteBatch;

// Her ingredients, five to a row, and beside them the recipes she knows: a page of the pause screen, and the
// alchemy station.
struct Shelf {
  int selectedInt = 0;
  bool selectingPotions = false;  // the cursor is among the recipes
  int itemsStartRow = 0;          // the first of the five rows to be seen
  int oneSecondTimer = 0;         // what is chosen blinks

 protected:
  void moveCursor(int across, int down, bool toRecipes);
  // Null where the cursor is on no such thing.
  const IngredientList* chosenIngredient() const;
  const ItemList* chosenPotion() const;

  // What is not wanted is dimmed.
  void drawIngredients(SpriteBatch&, bool (*isWanted)(IngredientList) = nullptr) const;
  void drawName(SpriteBatch&, int left, int top) const;
  void drawRecipes(SpriteBatch&, float y) const;
  // What the chosen potion is made of; what is missing is dimmed, and its count is red.
  void drawRecipe(SpriteBatch&, float x, float y) const;

 private:
  void moveAmongPotions(int across, int down);
  void moveAmongIngredients(int across, int down, bool toRecipes);
};
