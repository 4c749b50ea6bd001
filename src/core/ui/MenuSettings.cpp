#include "core/ui/MenuSettings.h"

#include <algorithm>
#include <string>
#include <tuple>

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
  chosen = (chosen + Input::PressedDown() - Input::PressedUp() + count) % count;
}

bool right() { return Input::PressedRight() || Input::PressedRightTrigger(); }
bool left() { return Input::PressedLeft() || Input::PressedLeftTrigger(); }

// True if it has changed.
bool changeVolume(float& volume) {
  if (!right() && !left()) return false;
  Game1::playSoundCue("menu_switch");
  volume = std::clamp(volume + (right() ? 5 : -5), 0.f, 100.f);
  return true;
}

// The rows that have only two values.
void flip(int row) {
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

auto choices() {
  return std::tuple(Game1::IsFullScreen, Game1::MASTER_MusicVolume, Game1::MASTER_SFXVolume,
                    Game1::StaticCamera, Game1::Language);
}

}  // namespace menuSettings

MenuSettings::MenuSettings(bool pausemenu)
    : IsPauseMenu(pausemenu), fillCol(pausemenu ? Color(103, 50, 19) : Color(41, 22, 65)) {}

bool MenuSettings::Update(GameTime time) {
  onesecondtimer += time.ms;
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
      if (changeVolume(Game1::MASTER_MusicVolume))
        Game1::MusicCategory->SetVolume(Game1::MASTER_MusicVolume / 100);
      break;
    case Effects:
      if (changeVolume(Game1::MASTER_SFXVolume)) {
        Game1::SfxCategory->SetVolume(Game1::MASTER_SFXVolume / 100);
        Game1::MenuCategory->SetVolume(Game1::MASTER_SFXVolume / 100);
      }
      break;
    case FullScreen:
    case CameraMotion:
      if (right()) flip(settingInt);
      if (left()) flip(settingInt);
      break;
  }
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
  if (showLanguages)
    drawLanguages(batch);
  else if (sureBool)
    drawQuestion(batch);
  else
    drawList(batch);
}

void MenuSettings::drawList(SpriteBatch& batch) {
  using namespace menuSettings;
  const Language language = Game1::Language;
  const bool isWide = language != English && language != Japanese && settingInt <= CameraMotion &&
                      !(language == Portuguese && settingInt == Music);
  DrawSelector(batch, TopLeft + Vector2(480, 211 + 60 * settingInt), isWide ? 3 : 2, fillCol);

  const SpriteFont *font = menuText::font(), *small = Game1::fontPS12, *large = Game1::fontPS18;
  const float scale = menuText::scale();
  auto blinks = [&](int row) { return settingInt == row && onesecondtimer > 300; };
  auto centred = [&](const SpriteFont* font, std::string_view text, float x, float y, float scale) {
    menuText::centred(batch, font, text, TopLeft + Vector2(x, y), scale);
  };
  auto endingAt = [&](std::string_view text, float x, float y, float scale) {
    menuText::endingAt(batch, small, text, TopLeft + Vector2(x, y), scale);
  };

  const std::string music = std::to_string(toInt(Game1::MASTER_MusicVolume));
  const std::string effects = std::to_string(toInt(Game1::MASTER_SFXVolume));
  const std::string motion = translate(Game1::StaticCamera ? "Reduced" : "Normal");
  const std::string full = menuText::upperCase(translate(Game1::IsFullScreen ? "Yes" : "No"));
  if (language == Japanese) {
    endingAt(translate("Fullscreen") + ":", 500, 231, 2);
    centred(small, full, 600, 218, 2);
    if (blinks(FullScreen)) centred(large, "<     >", 600, 216, 1);
    endingAt(translate("Music Volume") + ":", 510, 291, 2);
    centred(large, music + "%", 600, 277, 1);
    if (blinks(Music)) centred(large, "<     >", 600, 277, 1);
    endingAt("音量:", 510, 351, 2);
    endingAt("SFX", 380, 351, 2);
    centred(large, effects + "%", 600, 337, 1);
    if (blinks(Effects)) centred(large, "<     >", 600, 337, 1);
    endingAt(translate("Camera Motion") + ":", 500, 411, 2);
    centred(small, motion, 600, 398, 2);
    if (blinks(CameraMotion)) centred(large, "<     >", 600, 396, 1);
  } else {
    auto row = [&](int row, const char* label, const std::string& value, const char* unit) {
      return " " + translate(label) + (blinks(row) ? ": < " : ":   ") + value + unit +
             (blinks(row) ? " >" : "  ");
    };
    centred(font, row(FullScreen, "Fullscreen", full, ""), 480, 215, scale);
    centred(font, row(Music, "Music Volume", music, "%"), 480, 275, scale);
    if (language == French)
      centred(small, row(Effects, "SFX Volume", effects, "%"), 480, 339, 1.25f);
    else
      centred(font, row(Effects, "SFX Volume", effects, "%"), 480, 335, scale);
    if (language == Spanish) {
      endingAt(translate("Camera Motion") + ":", 580, 408, 1.25f);
      centred(small, motion, 708, 400, 1.25f);
      if (blinks(CameraMotion)) centred(small, "<         >", 708, 400, 1.25f);
    } else {
      centred(font, row(CameraMotion, "Camera Motion", motion, ""), 480, 396, 1);
    }
  }
  centred(font, translate("Change Language"), 480, 455, scale);
  centred(font, translate(IsPauseMenu ? "Quit The Game" : "Back"), 480, 515, scale);
}

void MenuSettings::drawLanguages(SpriteBatch& batch) {
  using namespace menuSettings;
  auto line = [](int language) { return TopLeft + Vector2(480, 228 + 58 * language); };
  const Color heading = IsPauseMenu ? Color(229, 216, 128) : Color(132, 92, 181);
  menuText::centred(batch, menuText::font(), "- " + menuText::upperCase(translate("Change Language")) + " -",
                    TopLeft + Vector2(480, 170), menuText::scale(), heading);
  DrawSelector(batch, line(languageInt), 0, fillCol);
  batch.Draw(Game1::masterTileset,
             {.at = line(Game1::Language), .cell = {560, 336, 96, 16}, .origin = {48, 8}, .depth = 1});
  const char* names[] = {"English", "Français", "Español", "Deutsch"};
  for (int i = 0; i < 4; ++i) menuText::centred(batch, Game1::fontPS18, names[i], line(i) + Vector2(0, 4));
  menuText::centred(batch, Game1::fontPS12, "Português do Brasil", line(Portuguese) + Vector2(0, 6));
  menuText::centred(batch, Game1::fontPS12, "日本語", line(Japanese) + Vector2(0, 4), 2);
  menuText::centred(batch, menuText::font(), translate("Back"), line(LanguageBack) + Vector2(0, 4),
                    menuText::scale());
}

void MenuSettings::drawQuestion(SpriteBatch& batch) {
  using namespace menuSettings;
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
