/*
 * Lays a colour over the screen and another over the world, and lets tweens move their opacities.
 * Both kinds of flash start in `flash`; `Update` moves them on, and the two draw methods show the
 * current values.
 */
#include "core/world/FadeController.h"

#include "core/world/Camera.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

void FadeController::flashScreen(Color myColor, Action onComplete, float startOpacity, float endOpacity,
                                 float fadeTime, bool reverse, int repeatTimes) {
  CS_Color = Color(myColor.R, myColor.G, myColor.B);
  // `Update` makes the colour anew from these, so setting `CS_Color` alone would not last.
  myColorR = myColor.R;
  myColorG = myColor.G;
  myColorB = myColor.B;
  flash(CS_FadeAlpha, onComplete, startOpacity, endOpacity, fadeTime, reverse, repeatTimes);
}

void FadeController::flashScreen_Lights(Color myColor, Action onComplete, float startOpacity,
                                        float endOpacity, float fadeTime, bool reverse, int repeatTimes) {
  LO_Color = Color(myColor.R, myColor.G, myColor.B);
  flash(LO_FadeAlpha, onComplete, startOpacity, endOpacity, fadeTime, reverse, repeatTimes);
}

// `alpha` has to be a member, as the tween goes on changing it after the call.
void FadeController::flash(float& alpha, Action onComplete, float startOpacity, float endOpacity,
                           float fadeTime, bool reverse, int repeatTimes) {
  alpha = startOpacity;
  Tween& tween = tweener.tween(this, fadeTime).to(alpha, endOpacity).then(onComplete);
  if (!reverse) return;
  if (repeatTimes < 0)
    tween.forever().reflect();
  else
    tween.repeat(repeatTimes).reflect();
}

void FadeController::Clear() {
  // Comes first, so that the values set below have the last word over the ended tweens.
  tweener.finish();
  CS_FadeAlpha = LO_FadeAlpha = 0;
  CS_Color = LO_Color = Color::Black;
}

void FadeController::Update(GameTime time) {
  // Only the low eight bits count: 256 gives 0.
  CS_Color = Color(toInt(myColorR) & 255, toInt(myColorG) & 255, toInt(myColorB) & 255);
  tweener.Update(time.seconds);
}

void FadeController::draw(SpriteBatch& batch) {
  batch.Draw(Game1::square, {0, 0, Game1::ScreenWidth, Game1::ScreenHeight}, CS_Color * CS_FadeAlpha, 1);
}

void FadeController::Draw_Lights(SpriteBatch& batch) {
  // A margin on all sides, centred on the camera, so that shaking bares no edge.
  constexpr int Shaken = 32;
  constexpr int W = Game1::ScreenWidth + 2 * Shaken, H = Game1::ScreenHeight + 2 * Shaken;
  Vector2 camera = Game1::Camera->finalPosition;
  batch.Draw(Game1::square, {toInt(camera.X) - W / 2, toInt(camera.Y) - H / 2, W, H},
             LO_Color * LO_FadeAlpha);
}
