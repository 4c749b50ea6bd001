#pragma once

#include "framework/Values.h"

class SpriteBatch;

// The options, in the title and in the pause screen.
class MenuSettings {
 public:
  explicit MenuSettings(bool pausemenu);
  // True when the player has left the list.
  bool Update(GameTime);
  void Draw(SpriteBatch&);
  void DrawSelector(SpriteBatch&, Vector2 at, int size);

  enum Rows { Music = 1, Effects, CameraMotion, ChangeLanguage, Leave };
  bool IsPauseMenu;
  Color fillCol;
  int onesecondtimer = 0;  // arrows blink
  bool showLanguages = false;
  int settingInt = 0, languageInt = 0;
  bool sureBool = false;  // asks whether to quit the game
  int sureInt = 0;

 private:
  void updateList(bool& left);
  void updateLanguages();
  void updateQuestion();
  void drawList(SpriteBatch&);
  void drawLanguages(SpriteBatch&);
  void drawQuestion(SpriteBatch&);
};
