#pragma once

#include "framework/Action.h"
#include "framework/Tweener.h"
#include "framework/Values.h"

class SpriteBatch;

// Colours the whole picture, or lights the whole world, for a moment.
class FadeController {
 public:
  // With `reverse` it runs back and forth, `repeatTimes` further times (-1: for ever).
  void flashScreen(Color myColor, Action onComplete, float startOpacity, float endOpacity, float fadeTime,
                   bool reverse = false, int repeatTimes = 0);
  void flashScreen_Lights(Color myColor, Action onComplete, float startOpacity, float endOpacity,
                          float fadeTime, bool reverse = false, int repeatTimes = 0);
  void Clear();  // ends all flashes: what was to follow them happens now
  void Update(GameTime);
  bool hidesAll() const { return CS_FadeAlpha >= 1 && CS_Color == Color::Black; }
  void draw(SpriteBatch&);
  void Draw_Lights(SpriteBatch&);

  float CS_FadeAlpha = 0, LO_FadeAlpha = 0;
  Color CS_Color = Color::Black, LO_Color = Color::Black;
  float myColorR = 0, myColorG = 0, myColorB = 0;  // of the picture's layer, for tweens
  Tweener tweener;

 private:
  void flash(float& alpha, Action onComplete, float startOpacity, float endOpacity, float fadeTime,
             bool reverse, int repeatTimes);
};
