#pragma once

#include <array>

#include "framework/Values.h"
#include "state/ItemList.h"

class SpriteBatch;

// Three kinds of things against one item, or as a favour. She stands still meanwhile; the world goes on.
class TradePopup {
 public:
  static constexpr int Height = 344;  // with what is below it

  void OpenMenu(int id);
  void Update(GameTime);
  void Draw(SpriteBatch&);

  bool IsOpen = false;
  std::array<IngredientList, 3> youGive{IngredientList::Apple, IngredientList::Orange,
                                        IngredientList::Jojoba};
  std::array<int, 3> youNeed{3, 5, 2};
  ItemList youGet = ItemList::Jar_Empty;
  int IDNumber = 0;

 private:
  void accept();
  void leave();
  int held(int row) const;
  bool hasAll() const;
};
