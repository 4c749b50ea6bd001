#pragma once

#include <vector>

#include "core/ui/Shelf.h"
#include "framework/Tweener.h"
#include "framework/Values.h"
#include "state/ItemList.h"

class SpriteBatch;

// The pot in which potions are brewed, and the counters that buy fish and flowers.
class AlchemyStation : public Shelf {
 public:
  enum MenuStates { Alchemy, SellFish, SellFlowers };

  void OpenMe(MenuStates);
  void Update(GameTime);
  void Draw(SpriteBatch&);

  MenuStates menuState = Alchemy;
  bool IsOpen = false;
  // For the pot, at most four. She no longer has what lies here, and gets it back unless it is brewed.
  std::vector<IngredientList> ingredients;
  bool ForceHealthPotion = false;  // the first lesson allows nothing else

 private:
  void close();
  void move();
  void giveBackLast();
  void giveBackAll();
  void updateRecipes();
  void updateIngredients();
  void choose();
  bool canMakePotion() const;
  bool canChoose() const;  // the button would add, or brew
  void refuse(std::string_view cue, float jarScale);
  void TryMakePotion();

  void sell();
  void thankForAll() const;
  int price(IngredientList) const;
  // What can be chosen here. Null: everything.
  bool (*wanted() const)(IngredientList);

  // AlchemyPicture.cpp
  void drawTitle(SpriteBatch&) const;
  void drawPot(SpriteBatch&) const;
  void drawCounter(SpriteBatch&) const;
  void drawShop(SpriteBatch&) const;

  float emptyJarScale = 4;
  Tweener tweener;
};
