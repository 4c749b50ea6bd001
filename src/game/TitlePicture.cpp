/*
 * Paints the title state: the pictures at the start, then the title with its lists, saves and
 * questions. Draw first fills Game1::mainTarget through drawSplash or drawTitle; compose then
 * builds the light map, copies the main picture into Game1::finalTarget, lays the fades over it
 * and passes it on with Game1::showPicture. Positions are offsets from the middle of the screen,
 * with y growing downwards. The fades, pages and selections read here are moved forward by
 * GameState_Menu::Update and what it calls.
 */
#include <algorithm>
#include <string>

#include "core/scenes/CutScene.h"
#include "core/ui/Buttons.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/Content.h"
#include "framework/Font.h"
#include "framework/Graphics.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "game/TitleState.h"
#include "state/Achievements.h"
#include "state/Game1.h"
#include "state/MenuText.h"
#include "state/Translate.h"

namespace titlePicture {

using menuText::centred;
using TranslationLibrary::translate;

constexpr int Width = Game1::ScreenWidth, Height = Game1::ScreenHeight;
constexpr Vector2 Middle{Width / 2, Height / 2};

constexpr Vector2 fromMiddle(float x, float y) { return Middle + Vector2(x, y); }

// The lines of a message, by language. The longest of the warning pass between the beasts above and those
// below.
using Message = std::initializer_list<const char*>;

// Indexed by Game1::Language, like the other tables here, so the rows must keep the order English,
// French, Spanish, German, Portuguese, Japanese. A Message does not own its lines; the list behind
// each row lives as long as the table.
const Message Warning[] = {
    {"WARNING: Kestrelmoor 2 contains flashing images.",
     "If you experience epileptic seizures or blackouts when",
     "exposed to certain light patterns or flashing lights,",
     "immediately stop playing Kestrelmoor 2 and consult", "your doctor before resuming."},
    {"ATTENTION\u00a0: Kestrelmoor 2 contient des images clignotantes.",
     "Si vous souffrez de crises d'épilepsie ou d'évanouissements",
     "lorsque vous êtes exposé à des clignotements ou à certains",
     "motifs lumineux, cessez immédiatement de jouer à",
     "Kestrelmoor 2 et consultez votre médecin avant de reprendre."},
    {"ADVERTENCIA: Kestrelmoor 2 contiene imágenes parpadeantes.",
     "Si sufres ataques epilépticos o desmayos al exponerte a",
     "ciertos patrones de luz o a luces parpadeantes, para",
     "inmediatamente de jugar a Kestrelmoor 2 y consulta", "con tu médico antes de volver a hacerlo."},
    {"WARNUNG: Kestrelmoor 2 enthält Blitzlichteffekte.",
     "Falls bestimmte Lichtmuster oder Lichtblitze bei dir",
     "epileptische Anfälle oder Ohnmacht auslösen, hör", "sofort mit dem Spielen von Kestrelmoor 2 auf und",
     "suche einen Arzt auf, bevor du weiterspielst."},
    {"ATENÇÃO: Kestrelmoor 2 contém imagens piscando.", "Se você tiver ataques epiléticos ou desmaios",
     "quando exposto a certos padrões de luz ou luzes", "piscando, pare imediatamente de jogar Kestrelmoor 2",
     "e consulte seu médico antes de continuar."},
    {"警告：Ｋｅｓｔｒｅｌｍｏｏｒ ２には、画面が激しく点滅する場面が存在します。",
     "光の特定のパターンや画面の点滅により、てんかんのような発作や",
     "失神などが発生した場合には、直ちにＫｅｓｔｒｅｌｍｏｏｒ ２",
     "のプレイを中断し、再開する前に医師にご相談ください。"}};

const Message LoadFailed[] = {{"Sorry, there was a", "problem loading", "your save."},
                              {"Un problème est", "survenu lors", "du chargement."},
                              {"Lo sentimos, se ha", "producido un error", "al cargar la partida."},
                              {"Leider ist beim Laden", "des Spielstandes ein", "Fehler aufgetreten."},
                              {"Desculpe, ocorreu um", "problema ao carregar", "seu arquivo salvo."},
                              {"申し訳ありません。", "セーブデータを", "読み込めません。"}};

// "#" is the number of the save.
const Message Delete[] = {{"Are you sure you want", "to delete Save #?"},
                          {"Voulez-vous", "vraiment supprimer", "la sauvegarde #\u00a0?"},
                          {"¿Seguro que quieres", "eliminar la", "partida #?"},
                          {"Spielstand #", "wirklich löschen?"},
                          {"Quer mesmo excluir o", "Arquivo Salvo #?"},
                          {"本当にセーブ#を", "削除しますか？"}};

// Stored is "28.12.2026  9:07pm", with noon and midnight as 12 and 0 in the morning. English readers get the
// month first, the others a clock of 24 hours.
std::string dateShown(const std::string& stored) {
  // Adding 1 turns "not found" (npos) into 0, which is tested below; such text is shown as it was
  // stored. For "28.12.2026  9:07pm" month is 3, year 6, time 12 and minute 13.
  const std::size_t month = stored.find('.') + 1, year = stored.find('.', month) + 1;
  const std::size_t time = stored.rfind(' ') + 1, minute = stored.find(':', time);
  int hour = 0;
  if (!month || !year || minute == stored.npos || !parse(stored.substr(time, minute - time), hour))
    return stored;
  // 9 becomes 21, and minutes takes the colon along as ":07", so languages other than English get
  // "28.12.2026  21:07".
  if (stored.ends_with("pm")) hour += 12;
  const std::string minutes = stored.substr(minute, 3);
  if (Game1::Language != English)
    return stored.substr(0, time) + (hour < 10 ? "0" : "") + std::to_string(hour) + minutes;
  // Swaps day and month together with their dots: "12." + "28." + "2026  ", then (21 + 11) % 12 +
  // 1 = 9 with "pm". The same sum turns both 0 and 12 into 12, so midnight reads 12am and noon
  // 12pm.
  return stored.substr(month, year - month) + stored.substr(0, month) + stored.substr(year, time - year) +
         std::to_string((hour + 11) % 12 + 1) + minutes + (hour < 12 ? "am" : "pm");
}

// One heart for two; ten in a row.
void drawHearts(SpriteBatch& batch, Vector2 at, int health, Rectangle whole, Rectangle half) {
  // Number 13 stands in column 3 of the second row, at (84, 32). The cells are 14 wide and
  // doubled, so neighbours in a row touch.
  auto heart = [&](int number, Rectangle cell) {
    Vector2 place(float(28 * (number % 10)), float(32 * (number / 10)));
    batch.Draw(Game1::masterTileset, {.at = at + place, .cell = cell, .scale = 2});
  };
  for (int i = 0; i < health / 2; ++i) heart(i, whole);
  if (health % 2) heart(health / 2, half);
}

// Health is kept as text and counted in half hearts. The limit of 40 holds an oversized value to
// twenty hearts, two full rows.
int halfHearts(const std::string& text) {
  int number = 0;
  parse(text, number);
  return std::clamp(number, 0, 40);
}

}  // namespace titlePicture

void GameState_Menu::Draw(SpriteBatch& batch) {
  GraphicsDevice::SetRenderTarget(Game1::mainTarget);
  GraphicsDevice::Clear(Color::Black);
  if (splashStage < SplashOver)
    drawSplash(batch);
  else
    drawTitle(batch);
  compose(batch);
}

void GameState_Menu::drawSplash(SpriteBatch& batch) {
  using namespace titlePicture;
  batch.Begin(SpriteSortMode::FrontToBack, BlendState::AlphaBlend, Game1::Camera->GetTransformation());
  batch.Draw(Game1::content->Load<Texture>("Sprites/page"), {0, 0, Width, Height}, Color::White);
  // Grows slowly in showSplash. The origins of the large pictures are the middles of their cells,
  // so they swell in place.
  const float zoom = harrowmereScale;
  if (splashStage == 0) {
    batch.Draw(Game1::dungeonMaps, {.at = fromMiddle(0, -12),
                                    .cell = {0, 881, 602, 192},
                                    .origin = {301, 96},
                                    .scale = zoom,
                                    .depth = 5});
  } else if (splashStage == 1) {
    batch.Draw(Game1::masterTileset, {.at = fromMiddle(30, 0),
                                      .cell = {1584, 449, 464, 138},
                                      .origin = {232, 69},
                                      .scale = zoom,
                                      .depth = 2});
    // The offset is multiplied by zoom as well, so the flag stays fixed to the growing picture:
    // its corner keeps to pixel (232 - 184, 69 - 68) = (48, 1) of that cell. The greater depth
    // puts it on top.
    batch.Draw(Game1::masterTileset, {.at = fromMiddle(30 - 184 * zoom, -68 * zoom),
                                      .cell = {1440 + 32 * flagFrame, 464, 31, 21},
                                      .scale = zoom,
                                      .depth = 3});
  } else if (splashStage == 2) {
    batch.Draw(Game1::dungeonMaps, {.at = fromMiddle(0, -12),
                                    .cell = {460, 520, 275, 350},
                                    .origin = {137.5f, 175},
                                    .scale = 1.5f * zoom,
                                    .depth = 5});
  } else {
    const SpriteFont* font = Game1::Language == Japanese ? Game1::fontPS18 : Game1::fontPS12;
    const Message& lines = Warning[Game1::Language];
    // Centres the block: five lines run from -64 to 64, the four Japanese ones from -48 to 48.
    float y = 16 - 16 * float(lines.size());
    for (const char* line : lines) {
      centred(batch, font, line, fromMiddle(0, y), 1, {60, 60, 60});
      y += 32;
    }
  }
  batch.End();
}

void GameState_Menu::drawTitle(SpriteBatch& batch) {
  using namespace titlePicture;
  // The world is drawn through the camera and sorted by depth. What belongs to the screen follows
  // in a second batch without the camera, so it lies over the world whatever its depth.
  batch.Begin(SpriteSortMode::FrontToBack, BlendState::AlphaBlend, Game1::Camera->GetTransformation());
  Game1::CurrentLevel->DrawTiles(batch);
  for (AnimTile* tile : Game1::CurrentLevel->Animations) tile->Draw(batch);
  if (Game1::CutSceneController) Game1::CutSceneController->Draw(batch);
  batch.End();

  batch.Begin();
  // The stars step back behind what is to be read.
  batch.Draw(Game1::square, {0, 0, Width, Height}, Color(14, 16, 44) * (0.45f * textFade));
  batch.Draw(Game1::masterTileset, {.at = Middle,
                                    .cell = {1232, 808, 816, 216},
                                    .colour = Color::White * titleFade,
                                    .origin = {408, 120},
                                    .scale = 1,
                                    .depth = 1});
  drawPrompt(batch);
  // The number stays visible while title and lists change places: one fade falls as the other
  // rises, and they meet at a little over 0.2.
  batch.DrawString(Game1::fontPS12, Game1::VersionNum, fromMiddle(-590, 310),
                   Color::White * std::max(titleFade, textFade));
  Game1::Achievementer->DrawGamer(batch, fromMiddle(-590, -320), Color::White * textFade);
  if (menuState == MainList) drawMainList(batch);
  if (menuState == Options) {
    drawHeader(batch, "Options");
    menuSettings.Draw(batch);
  }
  if (menuState == Slots) drawSlots(batch);
  if (dialog != Dialogs::None) drawDialog(batch);
  batch.End();
}

// "Press", and the button to press.
void GameState_Menu::drawPrompt(SpriteBatch& batch) {
  using namespace titlePicture;
  constexpr int shifts[] = {0, 82, 0, 0, 50, -160};
  const Vector2 at = fromMiddle(float(56 + shifts[Game1::Language]), 250);
  // The cell is 96 wide at scale 3. With an origin of 98 it ends 6 to the left of "at", so the
  // word stands before the button; with 18 the Japanese cell begins 54 to the left and runs on
  // behind the button.
  const float middle = Game1::Language == Japanese ? 18 : 98;
  batch.Draw(Game1::masterTileset, {.at = at,
                                    .cell = {1088, 16 * Game1::Language, 96, 16},
                                    .colour = Color::White * (titleFade * pressAlpha),
                                    .origin = {middle, 8},
                                    .scale = 3});
  // Without pressAlpha, so the word pulses while the button stays steady.
  drawButton(batch, 0, at + Vector2{3, -18}, Color::White * titleFade);
}

void GameState_Menu::drawMainList(SpriteBatch& batch) {
  using namespace titlePicture;
  // Update and openLists each add 8, so the list is drawn from the seventh update after the press,
  // at 112. It is still transparent then, until textFade rises.
  if (menuWdith <= 100) return;
  const Color colour = Color::White * textFade;
  centred(batch, Game1::fontPS12, "- KESTRELMOOR II -", fromMiddle(0, -220), 2, colour);
  drawSelector(batch, float(-24 + 60 * mainInt));
  centred(batch, menuText::font(), translate("Play"), fromMiddle(0, -20), menuText::scale(), colour);
  centred(batch, menuText::font(), translate("Options"), fromMiddle(0, 40), menuText::scale(), colour);
}

void GameState_Menu::drawHeader(SpriteBatch& batch, std::string_view title) {
  using namespace titlePicture;
  std::string text = translate(title);
  if (Game1::Language == English) text = menuText::upperCase(text);
  centred(batch, menuText::font(), "- " + text + " -", fromMiddle(0, -230), menuText::scale());
}

void GameState_Menu::drawSlots(SpriteBatch& batch) {
  using namespace titlePicture;
  // Above the question that is asked about it.
  if (dialog != Dialogs::None) return drawSlot(batch, profileInt, -1);
  drawHeader(batch, "Select Save");
  if (profileInt == 3) drawSelector(batch, 232);
  centred(batch, menuText::font(), translate("Back"), fromMiddle(0, 238), menuText::scale());
  for (int slot : {0, 1, 2}) drawSlot(batch, slot, slot);
}

void GameState_Menu::drawSlot(SpriteBatch& batch, int slot, int row) {
  using namespace titlePicture;
  // The slot must be 0 to 2. Under a dialog profileInt fulfils that, because dialogs open only
  // from a save and the selection cannot move until they are answered.
  const Game1::SaveSlotInfo& save = Game1::SaveSlot[slot];
  const std::string name = translate("Save") + " " + std::to_string(slot + 1);
  // Rows are 132 apart: the panels of rows 0 to 2 lie at -140, -8 and 124. Under a dialog the row
  // is -1, which moves the save up to -272, above the question.
  auto at = [&](float x, float y) { return fromMiddle(x, y + float(132 * row)); };
  // Panels lie in two rows, the chosen ones above.
  auto panel = [&](float x, int column, int width, bool chosen, float middle) {
    batch.Draw(Game1::masterTileset, {.at = at(x, -140),
                                      .cell = {column, chosen ? 704 : 738, width, 34},
                                      .origin = {middle, 17},
                                      .depth = 1});
  };
  // In the corner of the panel: the fire burns where there is a game. Behind ten hearts or more it is faint.
  auto drawFire = [&](float right, int moment) {
    const float strength = halfHearts(save.maxhealth) >= 20 ? 0.5f : 1;
    batch.Draw(
        Game1::content->Load<Texture>("Sprites/saves"),
        {.at = at(right - 304, -188), .cell = {72 * moment, 0, 72, 24}, .colour = Color::White * strength});
  };
  const bool isHere = profileInt == slot;
  // A slot without a game has one unbroken panel and no bin; chooseSlot keeps deleteRight false
  // there. Cell 0 of the fires is used only in this case.
  if (!save.exists) {
    panel(0, 304, 198, isHere, 99);
    drawFire(396, 0);
    centred(batch, Game1::fontPS18, name, at(0, -146));
    centred(batch, Game1::Language == Japanese ? Game1::fontPS18 : Game1::fontPS12, translate("Empty"),
            at(0, -112), 1, {134, 156, 204});
    return;
  }
  // The save's panel is the wide one without its middle. The offsets fit a scale of 4: the left
  // piece is 80 wide, so the right one begins 320 further on.
  panel(0, 304, 80, isHere && !deleteRight, 99);
  panel(320, 415, 87, isHere && !deleteRight, 99);
  // fireTimer stays below 1000, so this runs through cells 1 to 8 for 125 ms each: 999 / 125 is 7,
  // which gives cell 8.
  drawFire(272, 1 + fireTimer / 125);
  // The bin's panel is made of the two ends of the wide one, 16 each. It and the save's panel are
  // never marked together.
  panel(340, 304, 16, isHere && deleteRight, 18);
  panel(404, 486, 16, isHere && deleteRight, 18);
  batch.Draw(Game1::masterTileset, {.at = at(302, -172), .cell = {512, 704, 16, 16}, .depth = 1});

  batch.DrawString(Game1::fontPS18, name, at(-370, -182), Color::White);
  batch.DrawString(Game1::fontPS12, dateShown(save.lastPlayed), at(-370, -144), Color::White);
  batch.DrawString(Game1::fontPS12, save.timePlayed, at(-370, -112), Color::White);
  batch.Draw(Game1::masterTileset, {.at = at(-40, -184), .cell = {329, 148, 9, 9}, .scale = 2});
  batch.DrawString(Game1::fontPS12, save.gold, at(-10, -182), Color::White);
  constexpr Rectangle full{352, 160, 14, 14}, half{366, 160, 14, 14}, empty{380, 160, 14, 14};
  // The empty hearts come first, so that the current health covers them. & ~1 rounds an odd
  // maximum down to whole hearts, 7 to 6. A health of 5 out of 8 lays two full hearts and a half
  // over four empty ones.
  drawHearts(batch, at(-40, -158), halfHearts(save.maxhealth) & ~1, empty, empty);
  drawHearts(batch, at(-40, -158), halfHearts(save.health), full, half);
}

void GameState_Menu::drawDialog(SpriteBatch& batch) {
  using namespace titlePicture;
  batch.Draw(Game1::masterTileset,
             {.at = Middle, .cell = {1024, 288, 150, 90}, .origin = {75, 45}, .depth = 1});
  const Message& lines = (dialog == Dialogs::Delete ? Delete : LoadFailed)[Game1::Language];
  // Three lines end at -20 and two at -40, above "Yes" at 40. The failure message may reach down
  // to 0, as its only answer stands at 100.
  float y = dialog == Dialogs::Delete && lines.size() == 3 ? -100 : -80;
  for (std::string line : lines) {
    // The line is a copy because the table is constant. profileInt counts from 0, so slot 1 is
    // shown as save 2.
    if (std::size_t mark = line.find('#'); mark != line.npos)
      line.replace(mark, 1, std::to_string(profileInt + 1));
    centred(batch, menuText::font(), line, fromMiddle(0, y), menuText::scale());
    y += 40;
  }
  if (dialog == Dialogs::Delete) {
    drawSelector(batch, float(36 + 60 * sureInt));
    centred(batch, menuText::font(), translate("Yes"), fromMiddle(0, 40), menuText::scale());
    centred(batch, menuText::font(), translate("No"), fromMiddle(0, 100), menuText::scale());
  } else {
    drawSelector(batch, 96);
    centred(batch, Game1::fontPS18, translate("Ok"), fromMiddle(0, 100));
  }
}

void GameState_Menu::drawSelector(SpriteBatch& batch, float y) {
  const Color fill = dialog == Dialogs::None ? menuSettings.fillCol : Color(103, 50, 19);
  MenuSettings::DrawSelector(batch, titlePicture::fromMiddle(0, y - 2), 1, fill, textFade);
}

// The light map, the lit picture, what covers it, and all of it in the window.
void GameState_Menu::compose(SpriteBatch& batch) {
  using namespace titlePicture;
  // Has to be finished before the main picture is drawn, since the effect reads this target as its
  // mask.
  GraphicsDevice::SetRenderTarget(Game1::lightsTarget);
  GraphicsDevice::Clear(Color::Black);
  lighting.Draw(batch);

  GraphicsDevice::SetRenderTarget(Game1::finalTarget);
  GraphicsDevice::Clear(Color::Black);
  // Immediate draws at once, so the effect applied below is in force for the main picture; a batch
  // that collects its sprites would set its own shader at the end. Only the bare prompt is lit,
  // the lists and the start pictures are copied unchanged.
  batch.Begin(SpriteSortMode::Immediate);
  if (menuState == Prompt && splashStage == SplashOver) {
    Game1::lightingEffect->Parameters["lightMask"].SetValue(Game1::lightsTarget);
    Game1::lightingEffect->CurrentTechnique.Passes[0].Apply();
  }
  batch.Draw(Game1::mainTarget, {0, 0, Width, Height}, Color::White);
  batch.End();

  // A new batch, so the light effect does not touch the covers. fadeAlpha counts up to 255, while
  // splashAlpha is a factor around 0 to 1.
  batch.Begin();
  if (fadeAlpha > 0) batch.Draw(Game1::square, {0, 0, Width, Height}, {0, 0, 0, fadeAlpha});
  if (splashAlpha > 0) batch.Draw(Game1::square, {0, 0, Width, Height}, splashColour * splashAlpha);
  if (Game1::FadeAlpha != 0 && Game1::TransitionType == Game1::Transitions::FadeBlack)
    batch.Draw(Game1::square, {0, 0, Width, Height}, {0, 0, 0, Game1::FadeAlpha});
  batch.End();

  Game1::showPicture(batch);
}
