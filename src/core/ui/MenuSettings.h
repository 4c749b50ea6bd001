#pragma once

#include "framework/Values.h"

class SpriteBatch;

// The options, in the title and in the pause screen.
class MenuSettings {
 public:
  explicit MenuSettings(bool pausemenu);
  bool Update(GameTime);  // true when the player has left the list
  void Draw(SpriteBatch&);

  // The bar behind the chosen line: 92, 128, 176 or 208 pixels of the art wide.
  static void DrawSelector(SpriteBatch&, Vector2 at, int size, Color fill, float opacity = 1);

  enum Rows { FullScreen, Music, Effects, CameraMotion, ChangeLanguage, Leave };
  enum Answers { ToMainMenu, ToDesktop, Cancel };

  bool IsPauseMenu;
  Color fillCol;           // of that bar
  int onesecondtimer = 0;  // the arrows of the chosen row blink
  bool showLanguages = false;
  int settingInt = FullScreen, languageInt = 0;
  bool sureBool = false;  // asks whether to quit the game
  int sureInt = ToMainMenu;

 private:
  bool updateList();
  void updateLanguages();
  void updateQuestion();
  void drawList(SpriteBatch&);
  void drawLanguages(SpriteBatch&);
  void drawQuestion(SpriteBatch&);
};
