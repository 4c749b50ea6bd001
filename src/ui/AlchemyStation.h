#pragma once

#include <vector>

#include "framework/Tweener.h"
#include "framework/Values.h"
#include "player/ItemList.h"

class SpriteBatch;

// The pot in which potions are brewed, and the counters that buy fish and flowers.
class AlchemyStation {
 public:
  enum MenuStates { Alchemy, SellFish, SellFlowers };

  void OpenMe(MenuStates);
  void Update(GameTime);
  void Draw(SpriteBatch&);

  MenuStates menuState = Alchemy;
  bool IsOpen = false;
  std::vector<IngredientList> ingredients;  // in the pot, at most four
  bool ForceHealthPotion = false;           // the first lesson allows nothing else
};
