/*
 * Keeps one offer in plain public fields, closed and zeroed at first, for opening, updating and
 * drawing to share.
 */
#pragma once

#include <array>

#include "framework/Values.h"
#include "player/ItemList.h"

class SpriteBatch;

// Three kinds of things against one item.
class TradePopup {
 public:
  void OpenMenu(int id);
  void Update(GameTime);
  void Draw(SpriteBatch&);

  bool IsOpen = false;
  std::array<IngredientList, 3> youGive{};
  std::array<int, 3> youNeed{};
  ItemList youGet{};
  int IDNumber = 0;
};
