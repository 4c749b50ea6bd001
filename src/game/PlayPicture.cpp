// The picture of the running game, in passes: the world, its lights, both together, what lies on top.

#include <algorithm>
#include <cstdlib>

#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/ui/AlchemyStation.h"
#include "core/ui/GUI.h"
#include "core/ui/LogPage.h"
#include "core/ui/Map.h"
#include "core/ui/PauseScreen.h"
#include "core/ui/TelescopeSky.h"
#include "core/ui/TradePopup.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "framework/Font.h"
#include "framework/Graphics.h"
#include "framework/SpriteBatch.h"
#include "game/PlayState.h"
#include "state/Game1.h"

namespace {

// How much the veil over a dark level takes away.
float veil() {
  // Shared by the black square over a dark level and by the light pass, so both darken alike up to
  // the cap in light(). At zoom 1 every value above 0.81 becomes 0.89: 0.85 is raised and 0.95 is
  // lowered. At other zooms the value passes unchanged.
  return Game1::Darkness_Alpha > 0.81f && Game1::Camera->finalZoom == 1 ? 0.89f : Game1::Darkness_Alpha;
}

// How far a shake has moved the edge of the level into the picture: the right or the lower one if below zero.
Point shakenInwards() {
  // Works on one axis at a time. A gap counts only if the shake can explain it: with a shake of 8,
  // a left edge at 5 gives 5, but one at 40 gives 0, because that level simply ends inside the
  // view. A right edge 6 short of the screen under a shake of -8 gives -6.
  const auto along = [](float first, float last, int screen, float shake) {
    if (first > 0 && first <= shake) return toInt(first);
    if (last < float(screen) && last >= float(screen) + shake) return toInt(last) - screen;
    return 0;
  };
  const Level& level = *Game1::CurrentLevel;
  const Matrix view = Game1::Camera->GetTransformation();
  const Vector2 first = view * Vector2{}, last = view * Vector2{level.Width * 64, level.Height * 64};
  const Vector2 shake = Game1::Camera->shakeDirection;
  return {along(first.X, last.X, Game1::ScreenWidth, shake.X),
          along(first.Y, last.Y, Game1::ScreenHeight, shake.Y)};
}

}  // namespace

// The passes depend on their order: each one after the lighting draws onto the final picture that
// light() or drawGrey() left bound as render target. The pause page comes first because it binds
// targets of its own.
void GameState_Playing::Draw(SpriteBatch& batch) {
  const PauseScreen& pause = *Game1::Pauser;
  if (pause.IsPaused) drawPausePage(batch);

  // Behind an open screen nothing moves, so what was drawn of the world stays good. It is kept beside the
  // final picture only if it is needed again, or has to lose its colours.
  bool stands =
      !Game1::GameOver && (pause.IsPaused || Game1::Alchemyer->IsOpen || Game1::Telescoper->SkyView);
  bool isKept = stands || Game1::BandWfloat > 0;
  // The first frame behind an open screen still draws the world, into satTarget; the following
  // ones skip both calls and reuse it. Game over never counts as standing, so there the world is
  // drawn anew.
  if (!stands || !worldStood) {
    drawWorld(batch);
    light(batch, isKept ? Game1::satTarget : Game1::finalTarget);
  }
  // Must be set before drawInterface(), which reads it to decide about the dialogue box.
  worldStood = stands;
  // Copied anew each frame, so that the interface is drawn over the copy and satTarget keeps a
  // world without it.
  if (isKept) drawGrey(batch);

  drawInterface(batch);
  if (Game1::GameOver) drawGameOver(batch);
  drawTransition(batch);
  drawSaving(batch);
  Game1::showPicture(batch);
}

void GameState_Playing::drawPausePage(SpriteBatch& batch) {
  const PauseScreen& pause = *Game1::Pauser;
  // The teleport map wins over whatever menu page is selected. Pages other than these two need no
  // picture prepared here.
  if (pause.MenuOptionInt == PauseScreen::Map || pause.ShowTeleportMap) {
    GraphicsDevice::SetRenderTarget(Game1::mapTarget);
    GraphicsDevice::Clear(Game1::Mapper->Map_CurrentNum < 1 ? Color::White : Color{});
    batch.Begin();
    Game1::Mapper->Draw(batch);
    batch.End();
  } else if (pause.MenuOptionInt == PauseScreen::Log) {
    drawLogPage(batch);
  }
}

void GameState_Playing::drawWorld(SpriteBatch& batch) {
  Level& level = *Game1::CurrentLevel;
  GraphicsDevice::SetRenderTarget(Game1::mainTarget);
  GraphicsDevice::Clear(Game1::BGColor);
  // Sprites are sorted by their layer, so the order of the calls below does not settle what covers
  // what. The camera's matrix lets everything be given in level coordinates.
  batch.Begin(SpriteSortMode::FrontToBack, BlendState::AlphaBlend, Game1::Camera->GetTransformation());
  level.DrawTiles(batch);
  if (Game1::CutSceneController) Game1::CutSceneController->Draw(batch);
  for (Puppet* puppet : Game1::LOPuppets) {
    if (!puppet->IsLight) puppet->Draw(batch);
  }
  // At the value 3 enemies, shots and the heroine stay out of the picture, while tiles, objects
  // and particles are still drawn.
  const bool showsActors = Game1::TakingScreensTimer != 3;
  for (AnimTile* tile : level.Animations) tile->Draw(batch);
  level.drawSurf(batch);
  for (LevelObject* thing : level.LevelObjects) thing->Draw(batch);
  if (showsActors) drawEnemiesAndShots(batch);
  if (showsActors && !Game1::player->StopDrawing) Game1::player->Draw(batch);
  for (const Ref<Particle>& particle : Game1::Particles) {
    if (particle->DrawMe) particle->Draw(batch);
  }
  drawBorders(batch);
  if (Game1::Dark_Level == 1) drawDarkness(batch);
  batch.End();
}

void GameState_Playing::drawEnemiesAndShots(SpriteBatch& batch) {
  const auto showBox = [&](Vector3 at, Vector3 size) {
    if (Game1::SHOWCOLL < 1) return;
    // The box reaches twice the size to either side: a size of 10 gives a width of 40. Height in
    // the picture comes from Z, which is why the flat size of a shot is passed with its Y in third
    // place.
    const Point half{toInt(size.X) * 2, toInt(size.Z) * 2};
    batch.Draw(Game1::square, {toInt(at.X) - half.X, toInt(at.Z) - half.Y, 2 * half.X, 2 * half.Y},
               Color::Aqua * 0.8f, 6003);
  };
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    if (!enemy->isShown()) continue;
    // Emptied only for enemies that are shown; a hidden one keeps its list from the last time it
    // was drawn.
    enemy->seen.clear();
    batch.record = &enemy->seen;
    batch.recorded = enemy->Sprite;
    enemy->Draw(batch);
    // Has to be undone before the box and the next enemy are drawn, or the batch would still point
    // at this enemy's list.
    batch.record = nullptr;
    showBox(enemy->Position, enemy->Size);
  }
  for (const Ref<Projectile>& shot : Game1::Projectiles) {
    shot->Draw(batch);
    showBox(shot->Position, {shot->Size.X, 0, shot->Size.Y});
  }
}

// Around a level that is smaller than the view.
void GameState_Playing::drawBorders(SpriteBatch& batch) {
  const Level& level = *Game1::CurrentLevel;
  int width = level.Width * 64, height = level.Height * 64;
  auto band = [&](Rectangle where) { batch.Draw(Game1::square, where, Game1::BGColor, 7000); };
  // Sizes are in tiles of 64, so this means up to 704 high, and below up to 1216 wide. The upper
  // and lower bands run 200 past both sides to close the corners. Their layer lies under the
  // darkness at 7001, which therefore dims them too.
  if (level.Height <= 11) {
    band({-200, -200, width + 400, 200});
    band({-200, height, width + 400, 200});
  }
  if (level.Width <= 19) {
    band({-200, 0, 200, height});
    band({width, 0, 200, height});
  }
}

void GameState_Playing::drawDarkness(SpriteBatch& batch) {
  constexpr int W = Game1::ScreenWidth, H = Game1::ScreenHeight;
  const Level& level = *Game1::CurrentLevel;
  Vector2 view = Game1::Camera->finalPosition;
  Rectangle where{0, 0, level.Width * 64, level.Height * 64};
  // At zoom 1 a square the size of the screen is enough, with 16 to spare on each side so that
  // cutting the position to whole numbers bares no edge. At any other zoom the whole level is
  // covered instead.
  if (Game1::Camera->finalZoom == 1)
    where = {toInt(view.X) - 16 - W / 2, toInt(view.Y) - 16 - H / 2, W + 32, H + 32};
  batch.Draw(Game1::square, where, Color::Black * veil(), 7001);
}

void GameState_Playing::light(SpriteBatch& batch, RenderTarget2D* into) {
  GraphicsDevice::SetRenderTarget(Game1::lightsTarget);
  GraphicsDevice::Clear(Color::Black);
  lighting.Draw(batch);

  GraphicsDevice::SetRenderTarget(into);
  // Immediate mode sends each sprite off while the applied effect is still in force.
  batch.Begin(SpriteSortMode::Immediate);
  Game1::lightingEffect->Parameters["lightMask"].SetValue(Game1::lightsTarget);
  Game1::lightingEffect->Parameters["veil"].SetValue(std::min(veil(), 0.95f));
  // Dark_Level serves directly as the index of the pass, so every value it takes needs a pass in
  // the effect.
  Game1::lightingEffect->CurrentTechnique.Passes[Game1::Dark_Level].Apply();
  // Beyond that edge lies what was to be seen there before.
  const Point bare = shakenInwards();
  // With 5 bare columns at the left, the picture is first laid 5 further left, so columns 5 to 9
  // fill the gap. The second draw then puts everything from column 5 on back in its true place.
  // Without a shake that second draw covers the whole screen alone.
  if (bare != Point{}) batch.Draw(Game1::mainTarget, {.at = {-bare.X, -bare.Y}, .scale = 1});
  const Rectangle level{std::max(0, bare.X), std::max(0, bare.Y), Game1::ScreenWidth - std::abs(bare.X),
                        Game1::ScreenHeight - std::abs(bare.Y)};
  batch.Draw(Game1::mainTarget, {.at = {level.X, level.Y}, .cell = level, .scale = 1});
  batch.End();
}

// In slow motion the colours fade.
void GameState_Playing::drawGrey(SpriteBatch& batch) {
  GraphicsDevice::SetRenderTarget(Game1::finalTarget);
  batch.Begin(SpriteSortMode::Immediate);
  // At zero no effect is applied and this is a plain copy.
  if (Game1::BandWfloat > 0) {
    Game1::saturationEffect->Parameters["param1"].SetValue(Game1::BandWfloat);
    Game1::saturationEffect->CurrentTechnique.Passes[0].Apply();
  }
  batch.Draw(Game1::satTarget, {.scale = 1});
  batch.End();
}

void GameState_Playing::drawInterface(SpriteBatch& batch) {
  batch.Begin();
  if (Game1::CutSceneController) Game1::CutSceneController->OverlayDraw(batch);
  Game1::Telescoper->Draw(batch);
  Game1::Gui->Draw(batch);
  // Behind an open screen the box would stop where it is, half-way in or out.
  if (!worldStood) Game1::Dialoger->Draw(batch);
  // Covers the interface drawn so far, but not the narrator or the open screens that follow. At
  // game over it is left to drawGameOver(), which puts it above everything of its own.
  if (!Game1::GameOver) Game1::fadeController->draw(batch);
  Game1::Narrator->Draw(batch);
  if (Game1::Alchemyer->IsOpen) Game1::Alchemyer->Draw(batch);
  if (Game1::TradingPopup->IsOpen) Game1::TradingPopup->Draw(batch);
  if (Game1::Pauser->IsPaused) Game1::Pauser->Draw(batch);
  batch.End();
}

// The world darkens; she, the flower and the sparks around them do not.
void GameState_Playing::drawGameOver(SpriteBatch& batch) {
  Vector2 view = Game1::Camera->finalPosition;
  // The batch works in level coordinates, so a zoom of 2 needs only half the screen's size; the
  // extra 20 leaves a margin of about 10 on each side.
  int W = toInt(Game1::ScreenWidth / Game1::Camera->finalZoom) + 20;
  int H = toInt(Game1::ScreenHeight / Game1::Camera->finalZoom) + 20;
  batch.Begin(SpriteSortMode::FrontToBack, BlendState::AlphaBlend, Game1::Camera->GetTransformation());
  batch.Draw(Game1::square, {toInt(view.X) - W / 2, toInt(view.Y) - H / 2, W, H},
             Color::Black * Game1::GameOver_Alpha);
  Game1::player->Draw(batch);
  if (Game1::rflower->Alive) Game1::rflower->Draw(batch);
  for (const Ref<Particle>& particle : Game1::Particles) {
    if (dynamic_cast<P_VekParticle*>(particle.get())) particle->Draw(batch);
  }
  batch.End();
  // A second batch without the camera, for what is placed on the screen. The narrator was already
  // drawn with the interface, but the darkening has since gone over it.
  batch.Begin();
  Game1::Narrator->Draw(batch);
  Game1::fadeController->draw(batch);
  batch.End();
}

void GameState_Playing::drawTransition(SpriteBatch& batch) {
  if (Game1::FadeAlpha == 0) return;
  constexpr int W = Game1::ScreenWidth, H = Game1::ScreenHeight;
  batch.Begin();
  if (Game1::TransitionType == Game1::Transitions::Rectangle) {
    Point centre = Game1::TransRectPosition;
    Vector2 at = Game1::Camera->GetTransformation() * Vector2{centre.X, centre.Y};
    int x = toInt(at.X), y = toInt(at.Y);
    // The opening shrinks as FadeAlpha grows: a distance of 300 and an alpha of 100 leave 200
    // above and below the centre and 264 to the left and right. Four bars as large as the screen
    // cover the rest.
    int open = Game1::TransRectDistance - Game1::FadeAlpha;  // to either side; 64 more across
    for (Rectangle side : {Rectangle{0, y - open - H, W, H}, Rectangle{0, y + open, W, H},
                           Rectangle{x - open - 64 - W, 0, W, H}, Rectangle{x + open + 64, 0, W, H}})
      batch.Draw(Game1::square, side, Color::Black);
  } else {
    Color cover = Game1::TransitionType == Game1::Transitions::FadeWhite ? Color::White : Color::Black;
    // The cast matters: whole-number division would give 0 for every value below 255.
    batch.Draw(Game1::square, {0, 0, W, H}, cover * (float(Game1::FadeAlpha) / 255));
  }
  batch.End();
}

void GameState_Playing::drawSaving(SpriteBatch& batch) {
  if (Game1::ShowSavingAlpha <= 0.1f || Game1::Pauser->IsPaused) return;
  constexpr const char* dots[] = {".", "..", "...", ""};
  std::string text = TranslationLibrary::translate("Saved");
  // Above 1 the text is the running one, with ShowSavingFrame from 0 to 3 choosing the dots; from
  // 1 down it is the finished one. As the colour is multiplied by twice the value, it starts to
  // fade only below 0.5.
  if (Game1::ShowSavingAlpha > 1)
    text = TranslationLibrary::translate("Saving") + dots[Game1::ShowSavingFrame];
  const SpriteFont* font = Game1::font0b;
  float scale = 2, shadow = 4;
  if (Game1::Language == Japanese || Game1::Language == French) {
    font = Game1::Language == Japanese ? Game1::fontPS18 : Game1::fontPS12;
    scale = 1;
    shadow = 2;
  }
  const bool onWhite = Game1::TransitionType == Game1::Transitions::FadeWhite && Game1::FadeAlpha > 127;
  const Color letters = onWhite ? Color::Black : Color::White, rim = onWhite ? Color::White : Color::Black;
  const int above = std::max(Game1::Narrator->heightInCorner(), Game1::Dialoger->heightBelow());
  // Stays 60 above the lower edge unless a text box there is taller than 24: a box of 50 lifts it
  // to 86.
  Vector2 at{44, Game1::ScreenHeight - std::max(60, above + 36)};
  batch.Begin();
  // Four shifted copies form the rim; the unshifted one comes last so that the letters lie on top.
  for (Vector2 by :
       {Vector2{-shadow, 0}, Vector2{shadow, 0}, Vector2{0, shadow}, Vector2{0, -shadow}, Vector2{}}) {
    Color colour = by == Vector2{} ? letters : rim;
    batch.DrawString(font, text,
                     {.at = at + by, .colour = colour * (Game1::ShowSavingAlpha * 2), .scale = scale});
  }
  batch.End();
}

void GameState_Playing::DrawStringCentered(SpriteBatch& batch, const SpriteFont* font, std::string_view text,
                                           Vector2 at, Color colour) {
  at -= font->MeasureString(text) / 2;
  // Cut to whole pixels, since halving an odd width would put the letters between two pixels and
  // blur them.
  batch.DrawString(font, text, Vector2{toInt(at.X), toInt(at.Y)}, colour);
}
