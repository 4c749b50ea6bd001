#pragma once

#include <string_view>

#include "framework/Values.h"

class SpriteBatch;

// The developer's panel: a read-out of rates, level and objective, and a board of buttons that nothing works
// yet. The game has none; tools/stage lays one over it.
class BetaOverlay {
 public:
  void Update(GameTime);
  void Draw(SpriteBatch&) const;
  void clickedButton(Rectangle);  // lights it up
  static void DrawButton(SpriteBatch&, Rectangle, std::string_view name);

  bool IsOpen = false;
  bool showDebugOverlay = false;  // the read-out alone
  Rectangle closeButton{1280 - 64, 0, 64, 64};
  float buttonAlpha = 0;
  Rectangle buttonRect;

 private:
  void drawBoard(SpriteBatch&) const;
  static void drawReadOut(SpriteBatch&);
};
