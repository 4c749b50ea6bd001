#pragma once

#include "framework/Tweener.h"
#include "framework/Values.h"
#include "game/GameState.h"
#include "ui/MenuSettings.h"
#include "world/Lighting.h"

// The title: the pictures at the start, the menu, and the three saves.
class GameState_Menu final : public GameState {
 public:
  static GameState_Menu& GetInstance();
  void Reset() override;
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;

  // Everything that belongs to one game is made anew.
  void NewGameReset();

  enum Pages { Prompt = -1, MainList, Options, Slots };
  int menuState = Prompt;
  int mainInt = 0;           // in the main list: 0 play, 1 options
  int profileInt = -1;       // in the list of saves: 0 to 2, 3 is "Back"
  bool deleteRight = false;  // the bin beside the save instead of the save
  int splashStage = 0;       // 0 to 3; 10 when the pictures are over
  float splashAlpha = 1;     // of the colour that covers them

 private:
  enum class Dialogs { None, Delete, LoadFailed };

  void updateScene(GameTime);
  void fadeMusic();
  void openLists();
  void showSplash(GameTime);
  void answerDialog();
  void chooseInLists(GameTime);
  void chooseSlot();
  void goBack();
  void fadeMenu(GameTime);
  void fadeSplash();
  void startSlot();
  void continueGame();
  void newGame();
  void leaveForIntro();

  void drawSplash(SpriteBatch&);
  void drawWarning(SpriteBatch&);
  void drawTitle(SpriteBatch&);
  void drawPrompt(SpriteBatch&);
  void drawSlot(SpriteBatch&, int slot);
  void drawDialog(SpriteBatch&);
  void drawSelector(SpriteBatch&, Vector2 at, int size);
  void compose(SpriteBatch&);

  Lighting lighting;
  Tweener tweener;
  MenuSettings menuSettings{false};
  Dialogs dialog = Dialogs::None;
  int sureInt = 0;       // in the dialog: 0 the upper answer
  float pressAlpha = 0;  // the prompt pulses
  bool fadeOut = false;  // a game is starting
  int fadeAlpha = 0;
  float menuWdith = -1;  // how far the lists have opened
  float titleFade = 1, textFade = 0;
  int splashTimer = 0;
  Color splashColour{0, 0, 0, 255};
  bool splashFadeOut = false;
  int flagFrame = 0, flagTimer = 0;
  float harrowmereScale = 1;  // the pictures grow slowly
};
