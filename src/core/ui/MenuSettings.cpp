/*
 * Runs the list of options, the list of languages opened from it and the question before quitting.
 * The flags showLanguages and sureBool say which of the three is up; Update hands the input to
 * that one alone and Draw chooses in the same order, so what is seen is what answers. Changes act
 * on Game1 at once, and Update saves when the settings differ from a copy taken before the input.
 * It returns true only when the list itself is left; quitting the game goes through flags in Game1
 * instead.
 */
#include "core/ui/MenuSettings.h"

#include <algorithm>
#include <string>
#include <tuple>

#include "core/text/TextBox.h"
#include "framework/Audio.h"
#include "framework/Font.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "platform/Window.h"
#include "state/Game1.h"
#include "state/MenuText.h"
#include "state/Translate.h"

namespace menuSettings {

constexpr Vector2 TopLeft{160, 20}, Middle{640, 360};
constexpr int LanguageBack = Japanese + 1;  // the last line of the list of languages

using TranslationLibrary::translate;

// Up and down through a list that is closed to a ring.
void step(int& chosen, int count) {
  if (!Input::PressedDown() && !Input::PressedUp()) return;
  Game1::playSoundCue("menu_switch");
  // Adding count keeps the remainder from falling below zero: up from 0 in a list of 6 gives (0 -
  // 1 + 6) % 6, which is 5. With both keys at once the place stays the same.
  chosen = (chosen + Input::PressedDown() - Input::PressedUp() + count) % count;
}

bool right() { return Input::PressedRight() || Input::PressedRightTrigger(); }
bool left() { return Input::PressedLeft() || Input::PressedLeftTrigger(); }

// True if it has changed.
bool changeVolume(float& volume) {
  // Right wins if both are pressed. At 100 a further step leaves 100 and still answers true, so
  // the caller sets the same level again, while Update finds no difference to save.
  if (!right() && !left()) return false;
  Game1::playSoundCue("menu_switch");
  volume = std::clamp(volume + (right() ? 5 : -5), 0.f, 100.f);
  return true;
}

// The rows that have only two values.
void flip(int row) {
  // Any row but FullScreen flips the camera, so callers may pass only FullScreen or CameraMotion.
  Game1::playSoundCue("menu_switch");
  if (row == MenuSettings::FullScreen)
    Game1::SwitchFullscreen();
  else
    Game1::StaticCamera = !Game1::StaticCamera;
}

MenuSettings::Answers answerIn(int line) {
  return MenuSettings::Answers(line + (line > 0 && Game1::DisableExit));
}
int answers() { return Game1::DisableExit ? 2 : 3; }

// A tuple of copies, which Update compares. A setting that is to be saved as soon as it changes
// has to be named here.
auto choices() {
  return std::tuple(Game1::IsFullScreen, Game1::MASTER_MusicVolume, Game1::MASTER_SFXVolume,
                    Game1::StaticCamera, Game1::Language);
}

}  // namespace menuSettings

MenuSettings::MenuSettings(bool pausemenu)
    : IsPauseMenu(pausemenu), fillCol(pausemenu ? Color(103, 50, 19) : Color(41, 22, 65)) {}

bool MenuSettings::Update(GameTime time) {
  onesecondtimer += time.ms;
  // Keeps the remainder: 890 and 16 more give 6, so the rhythm of the arrows doesn't drift.
  if (onesecondtimer >= 900) onesecondtimer -= 900;
  if (Game1::FadeOut) return false;
  const auto before = menuSettings::choices();
  bool leaves = false;
  if (showLanguages)
    updateLanguages();
  else if (sureBool)
    updateQuestion();
  else
    leaves = updateList();
  // At once, as the program may end in any moment and in any way.
  if (leaves || menuSettings::choices() != before) Game1::SaveSettings();
  return leaves;
}

bool MenuSettings::updateList() {
  using namespace menuSettings;
  // The list is a ring for those who go down only.
  if (settingInt == FullScreen && Input::PressedUp())
    Game1::playSoundCue("menu_switch");
  else
    step(settingInt, Leave + 1);
  switch (settingInt) {
    case Music:
      if (changeVolume(Game1::MASTER_MusicVolume)) {
        // A volume of 80 gives 0.8 in the title and 0.2 in a pause.
        const float level = Game1::MASTER_MusicVolume / (IsPauseMenu ? 400 : 100);  // a pause is softer
        Game1::MusicCategory->SetVolume(level);
        if (IsPauseMenu) Game1::FadeMusicVol = level;
      }
      break;
    case Effects:
      if (changeVolume(Game1::MASTER_SFXVolume)) {
        Game1::SfxCategory->SetVolume(Game1::MASTER_SFXVolume / 100);
        Game1::MenuCategory->SetVolume(Game1::MASTER_SFXVolume / 100);
      }
      break;
    case FullScreen:
    case CameraMotion:
      // Either direction gives the other value; both at once flip twice and so change nothing.
      if (right()) flip(settingInt);
      if (left()) flip(settingInt);
      break;
  }
  // B leaves at once in both menus, while Leave in the pause screen opens the question first, on
  // its first line.
  bool leaves = Input::B_Menu_Pressed();
  if (Input::A_Menu_Pressed()) {
    if (settingInt == FullScreen || settingInt == CameraMotion) {
      flip(settingInt);
    } else if (settingInt == Leave && IsPauseMenu) {
      Game1::playSoundCue("menu_switch");
      sureBool = true;
      sureInt = ToMainMenu;
    } else if (settingInt == Leave) {
      leaves = true;
    } else {
      Game1::playSoundCue("menu_select");
      // The volume rows come here too: A on them only sounds, and the list stays. In the list of
      // languages the bar begins on the one in force.
      showLanguages = settingInt == ChangeLanguage;
      languageInt = Game1::Language;
    }
  }
  if (leaves) Game1::playSoundCue("menu_deselect");
  return leaves;
}

void MenuSettings::updateLanguages() {
  using namespace menuSettings;
  step(languageInt, LanguageBack + 1);
  bool chosen = Input::A_Menu_Pressed();
  // A language takes effect but leaves the list open, so chosen is cleared before the test for
  // closing; Back or B closes it. Update saves the new language in the same call.
  if (chosen && languageInt != LanguageBack) {
    Game1::Language = Language(languageInt);
    Game1::playSoundCue("menu_select");
    chosen = false;
  }
  if (chosen || Input::B_Menu_Pressed()) {
    showLanguages = false;
    Game1::playSoundCue("menu_deselect");
  }
}

void MenuSettings::updateQuestion() {
  menuSettings::step(sureInt, menuSettings::answers());
  bool chosen = Input::A_Menu_Pressed();
  const Answers answer = menuSettings::answerIn(sureInt);
  if (chosen && answer != Cancel) {
    // Saved before anything ends the program, as Update would save only afterwards and only on a
    // change. Both answers set ExitTheGame, and BackToMainMenu tells them apart.
    Game1::SaveSettings();
    if (answer == ToDesktop) Window::askToClose();
    Game1::ExitTheGame = true;
    Game1::BackToMainMenu = answer == ToMainMenu;
    Game1::playSoundCue("menu_select");
  } else if (chosen || Input::B_Menu_Pressed()) {
    sureBool = false;
    Game1::playSoundCue("menu_deselect");
  }
}

void MenuSettings::Draw(SpriteBatch& batch) {
  const int top = showLanguages ? 212 : 164;  // below the heading
  if (IsPauseMenu) drawTextBox(batch, {256, 920}, 4, {216, top, 856, showLanguages ? 424 : 420});
  if (showLanguages)
    drawLanguages(batch);
  else if (sureBool)
    drawQuestion(batch);
  else
    drawList(batch);
}

void MenuSettings::drawList(SpriteBatch& batch) {
  using namespace menuSettings;
  const bool hasLongWords = Game1::Language != English && Game1::Language != Japanese;
  // The bar lies 4 above its text on every row: for Leave, row 5, it is at 511 and the words at
  // 515. In languages other than English and Japanese the four rows with values get a bar of 208
  // instead of 176.
  DrawSelector(batch, TopLeft + Vector2(480, 211 + 60 * settingInt),
               hasLongWords && settingInt <= CameraMotion ? 3 : 2, fillCol);

  const SpriteFont* font = Game1::fontPS18;
  const auto percent = [](float volume) { return std::to_string(toInt(volume)) + "%"; };
  const struct {
    std::string name, value;
  } rows[] = {{translate("Fullscreen"), menuText::upperCase(translate(Game1::IsFullScreen ? "Yes" : "No"))},
              {translate("Music Volume"), percent(Game1::MASTER_MusicVolume)},
              {translate("SFX Volume"), percent(Game1::MASTER_SFXVolume)},
              {translate("Camera Motion"), translate(Game1::StaticCamera ? "Reduced" : "Normal")}};

  // Names and values stand in two columns, which are in the middle together.
  constexpr float Longest = 500, Gap = 16;
  const auto widthOf = [&](const std::string& text) { return font->MeasureString(text).X; };
  float names = 0;
  for (const auto& row : rows) names = std::max(names, std::min(widthOf(row.name), Longest));
  // Measured with the arrows, whether they show or not, so that the columns don't move as they
  // blink.
  const float values = std::max(widthOf("< " + translate("Reduced") + " >"), widthOf("< 100% >"));
  // The middle is at 480. With names of 300 and values of 160 the whole is 476 wide and begins at
  // 242; the values are then centred at 638.
  const float left = 480 - (names + Gap + values) / 2;
  for (int i = 0; i < int(std::size(rows)); ++i) {
    const auto& [name, value] = rows[i];
    const float y = 215 + 60 * float(i);
    const bool isLong = widthOf(name) > Longest;
    menuText::beginningAt(batch, isLong ? Game1::fontPS12 : font, name, TopLeft + Vector2(left, y),
                          isLong ? 1.25f : 1);
    const bool blinks = settingInt == i && onesecondtimer > 300;
    menuText::centred(batch, font, blinks ? "< " + value + " >" : value,
                      TopLeft + Vector2(left + names + Gap + values / 2, y));
  }
  const char* leave = IsPauseMenu ? "Quit The Game" : "Back";
  menuText::centred(batch, font, translate("Change Language"), TopLeft + Vector2(480, 455));
  menuText::centred(batch, font, translate(leave), TopLeft + Vector2(480, 515));
}

void MenuSettings::drawLanguages(SpriteBatch& batch) {
  using namespace menuSettings;
  auto line = [](int language) { return TopLeft + Vector2(480, 236 + 56 * language); };
  const Color heading = IsPauseMenu ? Color(229, 216, 128) : Color(188, 152, 236);
  menuText::centred(batch, menuText::font(), "- " + menuText::upperCase(translate("Change Language")) + " -",
                    TopLeft + Vector2(480, 170), menuText::scale(), heading);
  DrawSelector(batch, line(languageInt), 1, fillCol);
  // The green frame's two ends, as far apart as they go round that.
  for (int x : {560, 590})
    batch.Draw(Game1::masterTileset, {.at = line(Game1::Language),
                                      .cell = {x, 336, 66, 16},
                                      .origin = {x == 560 ? 66.f : 0.f, 8},
                                      .depth = 1});
  // In the order of Language, as the index is the value that updateLanguages stores. Japanese is
  // written apart, in another font at twice the size.
  const char* names[] = {"English", "Français", "Español", "Deutsch", "Português do Brasil"};
  for (int i = 0; i < Japanese; ++i)
    menuText::centred(batch, Game1::fontPS18, names[i], line(i) + Vector2(0, 4));
  menuText::centred(batch, Game1::fontPS12, "日本語", line(Japanese) + Vector2(0, 4), 2);
  menuText::centred(batch, menuText::font(), translate("Back"), line(LanguageBack) + Vector2(0, 4),
                    menuText::scale());
}

void MenuSettings::drawQuestion(SpriteBatch& batch) {
  using namespace menuSettings;
  // One row for each Language in its order, as its value is the index. A further language needs a
  // row here.
  constexpr const char* questions[][2] = {{"Are you sure you", "want to quit?"},
                                          {"Voulez-vous vraiment", "quitter le jeu ?"},
                                          {"¿Seguro que", "quieres salir?"},
                                          {"Wirklich beenden?", ""},
                                          {"Quer mesmo sair?", ""},
                                          {"本当にやめますか？", ""}};
  const auto& question = questions[Game1::Language];
  if (Game1::Language == Japanese) {
    menuText::centred(batch, Game1::fontPS12, question[0], Middle + Vector2(0, -55), 2);
  } else {
    menuText::centred(batch, Game1::fontPS18, question[0], Middle + Vector2(0, -90));
    menuText::centred(batch, Game1::fontPS18, question[1], Middle + Vector2(0, -50));
  }
  DrawSelector(batch, Middle + Vector2(0, 30 + 60 * sureInt), 2, fillCol);
  constexpr const char* texts[] = {"Back To Main Menu", "Quit To Desktop", "Cancel"};
  for (int line = 0; line < answers(); ++line)
    menuText::centred(batch, Game1::fontPS18, translate(texts[answerIn(line)]),
                      Middle + Vector2(0, 34 + 60 * line));
}

// size is 0 to 3 and picks both the width and the row of the tileset, 16 high each: 2 gives 176 at
// 368. The fill is then 174 by 14 with its origin one less both ways, so it lies one pixel inside
// the frame that is drawn over it.
void MenuSettings::DrawSelector(SpriteBatch& batch, Vector2 at, int size, Color fill, float opacity) {
  constexpr int widths[] = {92, 128, 176, 208};
  const int width = widths[size];
  batch.Draw(Game1::square, {.at = at,
                             .colour = fill * opacity,
                             .origin = {float(width / 2 - 1), 7},
                             .depth = 1,
                             .size = {width - 2, 14}});
  batch.Draw(Game1::masterTileset, {.at = at,
                                    .cell = {464, 336 + 16 * size, width, 16},
                                    .colour = Color::White * opacity,
                                    .origin = {float(width / 2), 8},
                                    .depth = 1});
}
