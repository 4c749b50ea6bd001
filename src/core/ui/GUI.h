#pragma once

#include <array>
#include <memory>
#include <vector>

#include "core/ui/Pane.h"
#include "framework/Tweener.h"
#include "framework/Values.h"
#include "state/Game1.h"
#include "state/ItemList.h"

class SpriteBatch;

// A notice that slides in at the left: gold, an ingredient, a new song.
struct GUI_Ticker {
  GUI_Ticker(IngredientList thing, int amount);
  // Both below that line of the picture.
  void Update(GameTime, int top);
  void Draw(SpriteBatch&, int top) const;
  void MoveUp() { yOffset -= 56; }
  void MoveDown() { yOffset += 56; }

  int amount;
  IngredientList thing;
  float yPosition = 0, yOffset = 0, xOffset = 0;
  Tweener tweener;
  int timer = 0;
  int stage = 0;  // 0 sliding in, 1 showing, 2 sliding out
  float alpha = 0;

 private:
  Rectangle tag(int top) const;

  Pane pane;
};

// Hearts, energy, what lies on the buttons, and the notices.
class GUI {
 public:
  void Update(GameTime);
  void Draw(SpriteBatch&);

  void AddGuiTicker(IngredientList thing, int amount);
  void FlashHearts();
  void FlashEnergy();
  void NewHeart();
  void finishNewHeart();  // if one is still growing
  void NewEnergy();
  void ShowMapUpdated();
  void DrankResurrectionPotion();
  void SetResTrue();

  bool HideHud = false;
  float HudOpacity = 1, GoldOpacity = 1;
  int FlashHeartsTimer = 0, FlashEnergyTimer = 0;
  int FlashHeartsStart = 2;  // the first half heart that flashes
  int SubtractGold = 0;      // what the count has still to roll through
  int SubtractGoldTimer = 0, SubtractGoldFrame = 0, SubtractGoldAmount = 1;
  std::vector<int> whFlashTime, whNumber;  // lost half hearts: how long ago, which
  float NewHeartSize = 0;
  bool NewHeartShow = false;
  float heart1Opacity = 1, heart1Size = 0;
  std::vector<std::unique_ptr<GUI_Ticker>> gui_ticker;
  bool ForceShowGold = false;
  float sheetAlpha = 0;
  float resFlowerX = 0, resFlowerY = 0, resFlowerAlpha = 0, resFlowerRotation = 0, resFlowerScale = 0;

  static constexpr Rectangle SongSheet{Game1::ScreenWidth / 2 - 180, Game1::ScreenHeight - 230, 360, 156};

 private:
  void fade();
  void flash(int ms);
  void rollGold(int ms);
  void updateTickers(GameTime);
  bool holdGoldTicker();  // false if there is none
  void flowerFlies();

  bool heartsBlink() const { return FlashHeartsTimer % 200 > 100 && FlashHeartsTimer < 2000; }
  enum Part { Hearts, Energy, Flower, Keys, Buttons, Clock, Sheet, Parts };
  Rectangle place(Part) const;
  Color colour(Part part) const { return Color::White * (HudOpacity * panes[part].visible()); }
  int energyLength() const;  // of the bar, in art pixels
  void drawHearts(SpriteBatch&) const;
  void drawNewHeart(SpriteBatch&) const;
  void drawEnergy(SpriteBatch&) const;
  void drawButtons(SpriteBatch&) const;
  void drawAction(SpriteBatch&, Vector2 middle, Color colour) const;
  void drawSheet(SpriteBatch&) const;
  void drawPostalTimer(SpriteBatch&) const;

  std::array<Pane, Parts> panes;
  Tweener tweener;
};
