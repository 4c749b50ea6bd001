// The frame, and how one level or state gives way to another.

#include <algorithm>
#include <cstdlib>

#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "framework/Font.h"
#include "framework/Graphics.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "game/PlayState.h"
#include "game/TitleState.h"
#include "platform/Pad.h"
#include "platform/Window.h"
#include "state/Achievements.h"
#include "state/Game1.h"
#include "state/MenuText.h"

namespace transition {

// Runs each update, shows the finished picture, and changes level or state while the picture is
// closed. setDestination and ChangeGameState record what is wanted; FadeOut makes Update close the
// picture step by step, through fade or moveRectangle, and the change follows once it is closed.
// FadeAlpha serves both: as darkness from 0 to 255 in the one, as a distance up to
// TransRectDistance in the other. A level name that is empty or only ".tmx" counts as no request.
bool levelIsAsked() { return !Game1::FadeNewLevelName.empty() && Game1::FadeNewLevelName != ".tmx"; }

// The request may change under the level's feet.
void changeLevel() { Game1::ChangeLevel(Game1::FadeNewDoorNumber, std::string(Game1::FadeNewLevelName)); }

void finish() {
  Game1::FadeAlpha = 0;
  Game1::TransitionType = Game1::Transitions::FadeBlack;
  Game1::LoadingSave = false;
}

void fade(int ms) {
  int& alpha = Game1::FadeAlpha;
  if (!Game1::FadeOut) {
    if (alpha < 1) return;
    // The cap keeps one long update, such as after loading a level, from skipping the fade: 100 ms
    // take off 5, not 33.
    alpha -= std::min(ms / 3, 5);
    if (alpha <= 0) finish();
  } else if (alpha < 255) {
    alpha = std::min(alpha + ms / 3, 255);
  } else {
    alpha = 255;
    Game1::FadeOut = false;
    // Cleared before Reset, so that the request is carried out once and a new one made there is
    // kept.
    if (GameState* next = std::exchange(Game1::newState, nullptr)) {
      Game1::currentState = next;
      next->Reset();
    }
    // Tested after the swap, so a fade to the title does not load the asked level.
    if (Game1::currentState == &GameState_Playing::GetInstance() && levelIsAsked()) changeLevel();
  }
}

void moveRectangle(int ms) {
  int& closed = Game1::FadeAlpha;
  int step = ms * 12 / 10;
  if (!Game1::FadeOut) {
    if (closed < 1) return;
    // Equality marks the first update after closing. ChangeLevel may aim the curtain anew, and
    // closed, being a reference, then holds the new distance. While LoadingSave is set the level
    // is there already and must not be changed again.
    if (closed == Game1::TransRectDistance && levelIsAsked() && !Game1::LoadingSave) changeLevel();
    closed -= std::min(step, 30);
    if (closed <= 0) finish();
  } else if (closed + step < Game1::TransRectDistance) {
    if (closed == 0) Game1::playSoundCue(cue::CurtainCloses);
    if (closed == 1) Game1::playSoundCue(cue::CurtainOpens);
    closed += step;
  } else {
    Game1::FadeOut = false;
    closed = Game1::TransRectDistance;
  }
}

}  // namespace transition

namespace warnings {

// Over everything else, between the display and the box in which people speak.
void draw(SpriteBatch& batch, const Game1::Warning& warning) {
  constexpr int Middle = Game1::ScreenWidth / 2, Top = 164;
  // Full strength until the last 400 ms; with 100 ms left it is 0.25.
  const float opacity = std::min(float(warning.ms) / 400, 1.f);
  const SpriteFont* font = Game1::Language == Japanese ? Game1::fontPS18 : Game1::fontPS12;
  const std::string what = TranslationLibrary::translate(warning.text);
  const std::string why = TranslationLibrary::translate("Is the disk full or write-protected?");
  const int half = toInt(std::max(font->MeasureString(what).X, font->MeasureString(why).X)) / 2 + 28;
  batch.Begin();
  batch.Draw(Game1::square, {Middle - half - 4, Top - 4, 2 * half + 8, 104}, Color(214, 72, 60) * opacity);
  batch.Draw(Game1::square, {Middle - half, Top, 2 * half, 96}, Color(41, 22, 30) * opacity);
  menuText::centred(batch, font, what, {Middle, Top + 32}, 1, Color::White * opacity);
  menuText::centred(batch, font, why, {Middle, Top + 66}, 1, Color(229, 216, 128) * opacity);
  batch.End();
}

}  // namespace warnings

void Game1::RateCounter::count(GameTime time, int& rate) {
  ++frames;
  // The time beyond 1000 ms is dropped with the reset. Updates of 16 ms reach 1008 on the 63rd,
  // which gives a rate of 63.
  if ((ms += time.ms) <= 1000) return;
  rate = frames;
  *this = {};
}

void Game1::Update(GameTime time) {
  Achievementer->Update();
  if (HeartDropCounter > 0) HeartDropCounter -= time.ms;
  updates.count(time, updatefps);
  Input::Update();
  ageSoundCues();
  currentState->Update(time);
  TouchController::show(currentState->touchControls());
  ControllerButtonRow = Pad::usesKeys() ? 1 : 0;
  if (Window::isFullScreen() != IsFullScreen) {  // by its keys
    SwitchFullscreen();
    SaveSettings();
  }
  for (Warning* warning : {&notSaved, &settingsNotSaved}) warning->ms = std::max(warning->ms - time.ms, 0);
  if (std::exchange(BackToMainMenu, false)) ChangeGameState(GameState_Menu::GetInstance());
  // The curtain leads from level to level only: whoever quits on a portal has it aimed already.
  if (newState && TransitionType == Transitions::Rectangle) TransitionType = Transitions::FadeBlack;
  if (TransitionType == Transitions::Rectangle)
    transition::moveRectangle(time.ms);
  else
    transition::fade(time.ms);
}

void Game1::setDestination(std::string_view level, int door, int type) {
  // FadeNewDoorSidePosition is not set here; a Wide door or the screen edge needs it from
  // elsewhere.
  FadeNewLevelName = level;
  FadeNewDoorNumber = door;
  FadeNewDoorType = type;
}

void Game1::leaveFor(std::string_view level, int door, int type) {
  setDestination(level, door, type);
  FadeOut = true;
}

void Game1::aimCurtain(Point middle) {
  const Vector2 view = Camera->finalPosition;
  TransitionType = Transitions::Rectangle;
  TransRectPosition = middle;
  // Reaches the farther side of the screen: with the view at x 1000 and the middle at 900, that is
  // half the width plus 100. The larger of both axes counts.
  TransRectDistance = std::max(ScreenWidth / 2 + std::abs(toInt(view.X) - middle.X),
                               ScreenHeight / 2 + std::abs(toInt(view.Y) - middle.Y));
}

void Game1::ChangeGameState(GameState& state) {
  newState = &state;
  FadeOut = true;
}

void Game1::Draw(GameTime time) {
  draws.count(time, drawfps);
  currentState->Draw(*spriteBatch);
}

void Game1::OnDeviceReset() {
  PresentationParameters window;
  int width = window.BackBufferWidth, height = window.BackBufferHeight;
  // The smaller ratio lets the whole picture fit: a window twice as wide and three times as high
  // gives 2, and the rest stays black.
  AdditionalSCALE = std::min(float(width) / ScreenWidth, float(height) / ScreenHeight);
  ResolutionCenter = {width / 2, height / 2};
}

void Game1::showPicture(SpriteBatch& batch) {
  // Drawn before the target changes to the window, because its coordinates are those of the
  // unscaled picture. settingsNotSaved shows only when notSaved has run out.
  if (const Warning& warning = notSaved.ms > 0 ? notSaved : settingsNotSaved; warning.ms > 0)
    warnings::draw(batch, warning);
  OnDeviceReset();  // the window may have any size at any time
  GraphicsDevice::SetRenderTarget(nullptr);
  GraphicsDevice::Clear(Color::Black);
  batch.Begin(SpriteSortMode::Immediate);
  batch.Draw(
      finalTarget,
      {.at = ResolutionCenter, .origin = {ScreenWidth / 2, ScreenHeight / 2}, .scale = AdditionalSCALE});
  batch.End();
}
