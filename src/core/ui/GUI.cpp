/*
 * Keeps the state behind the heads-up display and moves it on with each update: opacities,
 * flashing hearts and energy, the rolling gold count, a growing heart and the resurrection flower.
 * Events such as NewHeart set timers and start tweens; Update advances these, and the drawing code
 * reads the results. A flash timer of 0 means that nothing runs, so events start it above 0. Some
 * tweens end in a callback that changes the player, so the tweener carries game logic as well as
 * looks.
 */
#include "core/ui/GUI.h"

#include <algorithm>

#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/ui/AlchemyStation.h"
#include "core/ui/PauseScreen.h"
#include "core/ui/TradePopup.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "state/Achievements.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace hud {

constexpr int W = Game1::ScreenWidth, H = Game1::ScreenHeight;

// Ten hearts make a row.
bool hasTwoRows() { return Game1::player->MaxHealth > 20; }
// Heart 12 is the third of the second row: {36 + 88, 36 + 44}.
Vector2 heartAt(int heart) { return {36 + 44 * (heart % 10), 36 + 44 * (heart / 10)}; }
int flowerTop() { return hasTwoRows() ? 208 : 164; }

// The step is per call, not by time. Rounding can carry the value a little past 0 or 1, so test it
// with < or >, not for equality.
void approach(float& value, bool on, float by) {
  if (on && value < 1) value += by;
  if (!on && value > 0) value -= by;
}

}  // namespace hud

void GUI::Update(GameTime time) {
  tweener.Update(time.seconds);
  updateTickers(time);
  for (int part = 0; part < Parts; ++part) panes[part].Update(place(Part(part)));
  fade();
  flash(time.ms);
  rollGold(time.ms);
  // Whoever is asked for gold sees what she has.
  const auto& lines = Game1::Dialoger->DLines;
  const bool isAsked = !lines.empty() && !lines[0].questions.empty();
  if (isAsked) holdGoldTicker();
  if ((ForceShowGold || (isAsked && lines[0].asksForGold)) && !holdGoldTicker())
    AddGuiTicker(IngredientList::GoldCoin, Game1::player->Gold);
}

void GUI::fade() {
  const Player& player = *Game1::player;
  bool hasGrown = NewHeartShow || FlashEnergyTimer > 0;  // and that is to be seen, also in a scene
  bool covered = Dialoguer::somebodySpeaks() || Game1::Pauser->IsPaused || (HideHud && !hasGrown) ||
                 Game1::Alchemyer->IsOpen || Game1::TradingPopup->IsOpen;
  // What has gone for a scene's words does not return between two lines.
  bool awaitsHer = HudOpacity <= 0 && player.RemovePlayerControls && !hasGrown;
  hud::approach(HudOpacity, !covered && !awaitsHer, 0.1f);
  hud::approach(GoldOpacity, !Game1::Alchemyer->IsOpen && !Game1::Pauser->IsPaused, 0.1f);
  bool mayShow = !HideHud || Game1::LevelName == "owlMap.tmx";
  hud::approach(sheetAlpha, player.hasInstrumentOut() && player.SongTimer == 0 && mayShow, 0.05f);
}

void GUI::flash(int ms) {
  for (size_t i = 0; i < whFlashTime.size(); ++i) {
    whFlashTime[i] += ms;
    if (whFlashTime[i] <= 900) continue;
    whFlashTime.erase(whFlashTime.begin() + i);
    // Both lists run in step, so the same index leaves both. At index 0 the i-- wraps round and
    // the loop's ++i brings it back to 0, so the entry that moved up is not skipped.
    whNumber.erase(whNumber.begin() + i--);
  }
  if (FlashHeartsTimer > 0 && (FlashHeartsTimer += ms) > 2500) {
    FlashHeartsTimer = 0;
    FlashHeartsStart = 2;
  }
  if (FlashEnergyTimer > 0 && (FlashEnergyTimer += ms) > 2500) FlashEnergyTimer = 0;
}

// The count runs after what she really has, and jingles.
void GUI::rollGold(int ms) {
  if (SubtractGold == 0) return;
  SubtractGoldTimer += ms;
  if (SubtractGoldTimer <= 20) return;
  SubtractGoldTimer = 0;
  holdGoldTicker();
  // The clamp stops at 0 from either side: 5 in steps of 2 goes 3, 1, 0.
  if (SubtractGold > 0)
    SubtractGold = std::max(SubtractGold - SubtractGoldAmount, 0);
  else
    SubtractGold = std::min(SubtractGold + SubtractGoldAmount, 0);
  if (SubtractGoldFrame % 4 == 0) Game1::playSoundCue("coin");
  SubtractGoldFrame = (SubtractGoldFrame + 1) % 8;
}

void GUI::FlashHearts() {
  FlashHeartsStart = 0;
  // Blinking ends at 2000, so starting here leaves 800 ms of it, four blinks. Until flash sets the
  // start back to 2, the first heart blinks too.
  FlashHeartsTimer = 1200;
}

void GUI::FlashEnergy() {
  FlashEnergyTimer = 1;
  Game1::playSoundCue(cue::NoEnergy);
}

void GUI::NewHeart() {
  // A heart that is still growing is added first, or its two points would be lost when the new one
  // takes over the same state.
  finishNewHeart();
  Player& player = *Game1::player;
  player.Health = player.MaxHealth;
  NewHeartShow = true;
  if (player.MaxHealth == 20 && player.CanResurrectState > 0) resFlowerY += 44;  // a second row begins
  NewHeartSize = heart1Size = 0;
  heart1Opacity = 1;
  tweener.tween(this, 0.4f).to(heart1Opacity, 0).to(heart1Size, 16);
  Game1::playSoundCue(cue::HealthFlows);
  // The light is in the world, below the place of the new heart.
  Vector2 heart = hud::heartAt(player.MaxHealth / 2) + Vector2{24, 24};
  // The camera's position is the middle of the view, so this turns a place on the screen into one
  // in the world, where screen Y becomes Z.
  Vector2 at = Game1::Camera->finalPosition - Vector2{hud::W / 2, hud::H / 2} + heart;
  Game1::makeRadialLight({at.X, 0, at.Y + 24}, Color::White, 10, 1, 0, 0.1f);
  Game1::makeParticleExplosion_PerfectCircle({at.X, 0, at.Y}, Color::White, 32, 6, 0.2f, 1);
  Game1::makeLightOrb({at.X, 0, at.Y + 24}, 2, 1, 0, 4);
  tweener.tween(this, 1.5f).to(NewHeartSize, 4).ease(Ease::BackOut).then(this, &GUI::finishNewHeart);
}

void GUI::finishNewHeart() {
  // Both NewHeart and the end of the tween come here; the flag makes each heart count once.
  if (!NewHeartShow) return;
  Player& player = *Game1::player;
  NewHeartShow = false;
  player.MaxHealth += 2;
  player.Health = player.MaxHealth;
  if (player.MaxHealth == 40) Game1::Achievementer->CheckAchievment(16);
  Game1::Globals->First_FullHeart = false;
}

void GUI::NewEnergy() {
  Player& player = *Game1::player;
  Game1::playSoundCue(cue::HealthFlows);
  player.MaxEnergy += 10;
  player.Energy = player.MaxEnergy;
  if (player.MaxEnergy == 130) Game1::Achievementer->CheckAchievment(17);
  // The running timer also lets fade show the display while HideHud is set.
  FlashEnergyTimer = 1;
}

void GUI::ShowMapUpdated() {
  Game1::playSoundCue(cue::ChainFlies);
  Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 0.2f, 0.2f, true, 1);
  tweener.after(2, 0.8f).then(this, [] { Game1::playSoundCue(cue::SoftHop); });
}

void GUI::DrankResurrectionPotion() {
  Player& player = *Game1::player;
  player.RemovePlayerControls = true;
  player.CanResurrectState = 1;
  Vector2 view = Game1::Camera->finalPosition;
  // The reverse of the sum in NewHeart, from world to screen; the flower starts 30 above her
  // position.
  resFlowerX = float(toInt(player.Position.X - view.X) + hud::W / 2);
  resFlowerY = float(toInt(player.Position.Z - view.Y) - 30 + hud::H / 2);
  resFlowerScale = resFlowerAlpha = resFlowerRotation = 0;
  tweener.tween(this, 0.5f)
      .to(resFlowerAlpha, 1)
      .to(resFlowerScale, 4)
      .to(resFlowerRotation, MathHelper::TwoPi)
      .to(resFlowerY, resFlowerY - 110)  // above her face
      .ease(Ease::SineInOut)
      .then(this, &GUI::flowerFlies);
}

void GUI::flowerFlies() {
  // She can move again while the flower still travels; state 2 waits for its arrival.
  Game1::player->RemovePlayerControls = false;
  tweener.tween(this, 2, 0.5f)
      .to(resFlowerX, 80)
      .to(resFlowerY, float(hud::flowerTop()))
      .ease(Ease::SineInOut)
      .then(this, [] { Game1::player->CanResurrectState = 2; });
}

// Puts the flower at once where the flight would have left it. CanResurrectState is not touched,
// and Draw shows the flower only from state 1 on.
void GUI::SetResTrue() {
  resFlowerX = 80;
  resFlowerY = float(hud::flowerTop());
  resFlowerScale = 4;
  resFlowerAlpha = 1;
  resFlowerRotation = 0;
}
