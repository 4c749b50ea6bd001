#pragma once

#include <string_view>

#include "core/ui/MenuSettings.h"
#include "core/world/Lighting.h"
#include "framework/Tweener.h"
#include "framework/Values.h"
#include "game/GameState.h"

// The title: the pictures at the start, the menu, and the three saves.
class GameState_Menu final : public GameState {
 public:
  static GameState_Menu& GetInstance();
  void Reset() override;
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  TouchController::Shown touchControls() const override;

  // Makes everything anew that belongs to one game.
  static void NewGameReset();

  enum Pages { Prompt = -1, MainList, Options, Slots };
  int menuState = Prompt;
  int mainInt = 0;           // in the main list: 0 play, 1 options
  int profileInt = -1;       // in the list of saves: 0 to 2, 3 is "Back"
  bool deleteRight = false;  // the bin beside the save instead of the save

  static constexpr int SplashOver = 10;
  int splashStage = 0;    // the pictures at the start: 0 to 3, then over
  float splashAlpha = 1;  // of the colour that covers them

 private:
  enum class Dialogs { None, Delete, LoadFailed };

  // What happens, in the order in which it may happen.
  void openLists();
  void showSplash(int ms);
  void fadeSplash();
  void reportPrompt();
  void choose(GameTime);
  void chooseInMainList();
  void chooseSlot();
  void startSlot();
  void continueGame();
  void newGame();
  void leaveForIntro();
  void open(Dialogs, int choice);
  void answerDialog();
  void fadeMenu(int ms);

  void drawSplash(SpriteBatch&);
  void drawTitle(SpriteBatch&);
  void drawPrompt(SpriteBatch&);
  void drawMainList(SpriteBatch&);
  void drawSlots(SpriteBatch&);
  void drawSlot(SpriteBatch&, int slot, int row);
  void drawDialog(SpriteBatch&);
  void drawHeader(SpriteBatch&, std::string_view title);
  void drawSelector(SpriteBatch&, float y);
  void compose(SpriteBatch&);

  Lighting lighting;
  Tweener tweener;
  MenuSettings menuSettings{false};
  Dialogs dialog = Dialogs::None;
  int sureInt = 0;       // in the dialog: 0 the upper answer
  float pressAlpha = 0;  // the prompt pulses
  bool fadeOut = false;  // a game is starting
  int fadeAlpha = 0;
  int menuWdith = -1;  // how far the lists have opened; -1 while the title shows
  float titleFade = 1, textFade = 0;
  int splashTimer = 0;
  Color splashColour = Color::Black;
  bool splashFadeOut = false;
  int flagFrame = 0, flagTimer = 0;
  int fireTimer = 0;               // of the fires beside the saves
  float harrowmereScale = 1;       // the pictures grow slowly
  bool statsSplashScreen = false;  // the first prompt of this run has been reported
};
