/*
 * Runs the title from the first picture to the start of a game. Reset prepares the background
 * level, its scene and the menu; Update then moves the fades and gives the input to one receiver:
 * none during the pictures, answerDialog while a dialog is open, otherwise choose for the current
 * page. Choosing a save leads through startSlot to newGame or continueGame, and both end in
 * leaveForIntro, which sets fadeOut. From then on choose is no longer called, and fadeMenu darkens
 * the picture and hands over to GameState_Playing.
 */
#include "game/TitleState.h"

#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/scenes/CutScene.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "core/ui/AlchemyStation.h"
#include "core/ui/GUI.h"
#include "core/ui/Map.h"
#include "core/ui/PauseScreen.h"
#include "core/ui/TelescopeSky.h"
#include "core/ui/TradePopup.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Camera.h"
#include "core/world/CameraController.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "core/world/Light.h"
#include "framework/Audio.h"
#include "framework/Input.h"
#include "framework/Lifetime.h"
#include "framework/Ref.h"
#include "game/PlayState.h"
#include "services/UsageEvents.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/SaveFiles.h"
#include "state/SoundControl.h"

// One instance serves the whole run. Reset leaves splashStage alone, so the start pictures do not
// come again on a later visit.
GameState_Menu& GameState_Menu::GetInstance() {
  static GameState_Menu instance;
  return instance;
}

void GameState_Menu::Reset() {
  Game1::LOPuppets.clear();
  Game1::Projectiles.clear();
  // If the map cannot be loaded, a level made here takes its place, because Update and drawTitle
  // use CurrentLevel without a test.
  if (!Level::load("menuBG.tmx")) {
    Lifetime::turn();
    Game1::CurrentLevel = Lifetime::make<Level>("menuBG.tmx", 20, 12);
  }
  Game1::Camera->OverridePosition({640, 360}, 1);
  Game1::CutSceneController = makeKind<CutScene>("CS_MainMenuBG");

  // The pulse below runs for ever, so one left from an earlier visit has to go before pressAlpha
  // gets a new one.
  tweener.cancel();
  pressAlpha = 1;
  tweener.tween(this, 2, 1).to(pressAlpha, 0.8f).ease(Ease::SineInOut).reflect().forever();
  menuState = Prompt;
  mainInt = 0;
  profileInt = -1;
  dialog = Dialogs::None;
  fadeOut = false;
  fadeAlpha = 0;
  menuWdith = -1;
  titleFade = 1;
  textFade = 0;

  Game1::FadeMusic_MaxVol = 1;
  Game1::SwitchBGMusicACTUALLY("KM2_Title", 0.03f);
  Game1::Perma_Enemies.clear();
  Game1::Perma_Objects.clear();
  Game1::Perma_MineCarts.clear();
}

void GameState_Menu::Update(GameTime time) {
  tweener.Update(time.seconds);
  Game1::CurrentLevel->Animations.walk([&](AnimTile* tile) {
    tile->Update(time);
    return tile->Alive;
  });
  for (Light* light : Game1::CurrentLevel->Lights) light->Update(time);
  Game1::fadeMusic();

  openLists();
  if (splashStage < SplashOver) {
    showSplash(time.ms);
  } else if (dialog != Dialogs::None) {
    answerDialog();
  } else {
    // Adds to the 8 of openLists, so the lists open by 16 an update and stop at 232.
    if (menuWdith > -1 && menuWdith < 230) menuWdith += 8;
    if (!fadeOut) choose(time);
  }
  fireTimer = (fireTimer + time.ms) % 1000;
  fadeMenu(time.ms);
  fadeSplash();
  reportPrompt();

  Game1::Camera->Update({640, 360});
  // A reference to the global pointer: the scene's own Update may clear it, hence the second test.
  if (CutScene*& scene = Game1::CutSceneController) {
    scene->Update(time);
    if (scene && !scene->Running && !Game1::shouldReloadCutSceneController) scene = nullptr;
  }
}

// The title makes room for the lists.
void GameState_Menu::openLists() {
  if (menuWdith <= -1) return;
  if (menuWdith < 230) menuWdith += 8;
  if (titleFade > 0) titleFade -= 0.02f;
  // The texts wait until the title has faded from 1 to below 0.4, some thirty updates, and then
  // take about forty to appear in full.
  if (textFade < 1 && titleFade < 0.4f) textFade += 0.025f;
}

// Nothing skips the pictures and the warning.
void GameState_Menu::showSplash(int ms) {
  flagTimer += ms;
  if (flagTimer > 150) {
    flagTimer = 0;
    flagFrame = (flagFrame + 1) % 4;
  }
  if (splashAlpha < 0.8f) harrowmereScale += 0.0005f;
  splashTimer += ms;
  // splashTimer restarts at -500 after each change of picture, which leaves 500 ms more for the
  // opening. Stage 3, the warning, stays longer.
  if (splashTimer > (splashStage < 3 ? 1450 : 3500)) {
    splashTimer = 0;
    // Just above 0, because fadeSplash does nothing at 0 or below.
    splashAlpha = 0.01f;
    splashFadeOut = true;
    splashColour = Color::White;
  }
}

// A picture opens from the colour that the one before has closed to.
void GameState_Menu::fadeSplash() {
  if (splashAlpha <= 0) return;
  if (!splashFadeOut) {
    splashAlpha -= 0.019f;
  } else if (splashAlpha < 1) {
    splashAlpha += 0.019f;
  } else {
    // The cover is full here, so stage and size change unseen. The same colour then fades away,
    // and after stage 3 it uncovers the prompt.
    splashFadeOut = false;
    splashTimer = -500;
    harrowmereScale = 1;
    if (++splashStage > 3) splashStage = SplashOver;
  }
}

void GameState_Menu::reportPrompt() {
  // Waits until the last cover is gone. The flag is set even without an instance, so this is tried
  // once in a run.
  if (statsSplashScreen || touchControls() != TouchController::ConfirmAndBack) return;
  statsSplashScreen = true;
  if (UsageEventsApi::Instance) UsageEventsApi::Instance->Screen(Actions::GameOnboarding);
}

TouchController::Shown GameState_Menu::touchControls() const {
  if (menuState != Prompt) return TouchController::Menu;
  return splashStage < SplashOver || splashAlpha > 0 ? TouchController::Nothing
                                                     : TouchController::ConfirmAndBack;
}

void GameState_Menu::choose(GameTime time) {
  switch (menuState) {
    case Prompt:
      if (!Input::A_Menu_Pressed()) return;
      Game1::LoadInitialValues();
      menuWdith = 0;
      menuState = MainList;
      Game1::playSoundCue("menu_select");
      return;
    case MainList:
      return chooseInMainList();
    case Options:
      if (menuSettings.Update(time)) menuState = MainList;
      return;
    case Slots:
      return chooseSlot();
  }
}

void GameState_Menu::chooseInMainList() {
  // Moving needs the list wide enough and confirming needs the text almost opaque, so a second
  // press right after the one at the prompt does nothing.
  if (menuWdith <= 200) return;
  if (Input::PressedDown() || Input::PressedUp()) {
    Game1::playSoundCue("menu_switch");
    mainInt = 1 - mainInt;
  }
  if (!Input::A_Menu_Pressed() || textFade <= 0.9f) return;
  Game1::playSoundCue("menu_select");
  if (mainInt == 1) {
    menuSettings.settingInt = MenuSettings::FullScreen;
    menuState = Options;
  } else {
    profileInt = 0;
    deleteRight = false;
    menuState = Slots;
  }
}

void GameState_Menu::chooseSlot() {
  constexpr int Back = 3;
  if (Input::PressedDown() || Input::PressedUp()) {
    Game1::playSoundCue("menu_switch");
    // The 4 keeps the sum from going negative: up from 0 gives 3, which is "Back", and down from 3
    // gives 8 % 4 = 0.
    profileInt = (profileInt + Input::PressedDown() - Input::PressedUp() + 4) % 4;
  }
  if (profileInt != Back && (Input::PressedRight() || Input::PressedLeft())) {
    Game1::playSoundCue("menu_switch");
    deleteRight = !deleteRight;
  }
  // Comes after the move and before the press is read, since "Back" and empty slots have no bin.
  if (profileInt == Back || !Game1::SaveSlot[profileInt].exists) deleteRight = false;

  bool goesBack = Input::B_Menu_Pressed();
  if (Input::A_Menu_Pressed()) {
    if (profileInt == Back) {
      goesBack = true;
    } else if (deleteRight) {
      // Starts on "No", so deleting takes a move and a second press.
      open(Dialogs::Delete, 1);
    } else {
      startSlot();
    }
  }
  // If A has started a game in this same update, B is ignored; if A has opened a dialog, B closes
  // that and the page stays.
  if (!goesBack || fadeOut) return;
  Game1::playSoundCue("menu_deselect");
  if (dialog != Dialogs::None)
    dialog = Dialogs::None;
  else
    menuState = MainList;
}

void GameState_Menu::open(Dialogs which, int choice) {
  Game1::playSoundCue("menu_select");
  dialog = which;
  sureInt = choice;
}

void GameState_Menu::answerDialog() {
  if (dialog == Dialogs::Delete && (Input::PressedDown() || Input::PressedUp())) {
    Game1::playSoundCue("menu_switch");
    sureInt = 1 - sureInt;
  }
  if (!Input::A_Menu_Pressed() && !Input::B_Menu_Pressed()) return;
  // B alone declines, whichever answer is marked. The message of a failed load closes with either
  // button.
  if (dialog == Dialogs::Delete && sureInt == 0 && Input::A_Menu_Pressed()) {
    SaveFiles(Game1::OSDir(), profileInt).remove();
    Game1::SaveSlot[profileInt] = {};
    Game1::playSoundCue("menu_select");
  } else {
    Game1::playSoundCue("menu_deselect");
  }
  dialog = Dialogs::None;
  deleteRight = false;
}

void GameState_Menu::startSlot() {
  Game1::SfxCategory->SetVolume(Game1::MASTER_SFXVolume / 100);
  // Must come before LoadStuff: continueGame reads the last door from the renewed Globals, and
  // renewing them later would drop what was loaded.
  NewGameReset();
  Game1::playSoundCue("menu_select");
  Game1::SaveSlotSelected = profileInt;
  if (!Game1::SaveSlot[profileInt].exists) return newGame();
  Game1::LoadStuff();
  if (!Game1::DidntCompleteLoad) return continueGame();
  Game1::SaveSlot[profileInt] = {};
  open(Dialogs::LoadFailed, 0);
}

namespace titleState {

// What a new game replaces may still be at work, so it goes with the level.
template <class T>
void renew(T*& held) {
  T* old = held;
  held = new T;
  Lifetime::retire(old);
}

}  // namespace titleState

void GameState_Menu::NewGameReset() {
  using titleState::renew;
  renew(Game1::player);
  renew(Game1::Globals);
  renew(Game1::Narrator);
  renew(Game1::Dialoger);
  renew(Game1::Gui);
  renew(Game1::Mapper);
  renew(Game1::Pauser);
  renew(Game1::Alchemyer);
  renew(Game1::TradingPopup);
  renew(Game1::Telescoper);
  renew(Game1::SControl);
  renew(Game1::SControl2);
  renew(Game1::fadeController);
  renew(Game1::CamController);
  Game1::Forest_Maze_Attempt.clear();
  Game1::Perma_Enemies.clear();
  Game1::Perma_Objects.clear();
  Game1::Perma_MineCarts.clear();
  Game1::TimeDelta = 1;
  Game1::TimeDeltaTimer = 0;
  Game1::BandWfloat = 0;
  Game1::HalfMusicCauseSecret = 0;
}

void GameState_Menu::continueGame() {
  const Globaler& globals = *Game1::Globals;
  Game1::FadeNewLevelName_B = globals.LastDoorName;
  Game1::FadeNewDoorNumber_B = globals.LastDoorNumber;
  Game1::FadeNewDoorType_B = globals.LastDoorType;
  Game1::FadeNewDoorSidePosition_B = Game1::FadeNewDoorSidePosition = globals.LastDoorSidePos;
  Game1::LoadingSave = true;
  leaveForIntro();
}

void GameState_Menu::newGame() {
  Globaler& globals = *Game1::Globals;
  globals.FoundOW.push_back({20, 20});
  globals.OW_Current_X = globals.OW_Current_Y = 20;
  globals.PlayerLastDoorX = 480;
  globals.PlayerLastDoorY = 1888;
  Game1::player->SwordLevel = Game1::player->ShieldLevel = 1;
  Game1::player->ChoseGuitar = true;
  Game1::WaterLevelUp = true;
  Game1::LoadingSave = false;
  leaveForIntro();
}

// Every game begins at the camp fire, where a continued one is recapped.
void GameState_Menu::leaveForIntro() {
  fadeOut = true;
  fadeAlpha = 1;
  Game1::SwitchBGMusic("stop", 0.04f, 1);
  Game1::TransitionType = Game1::Transitions::FadeBlack;
  Game1::setDestination("intro.tmx", 0, doorType::Wide);
}

void GameState_Menu::fadeMenu(int ms) {
  if (!fadeOut || fadeAlpha >= 255) return;
  // At 16 ms this adds 8, which reaches 255 after 32 updates. Slow updates are held to 10, so a
  // long pause does not skip the fade.
  fadeAlpha += ms < 22 ? ms / 2 : 10;
  if (fadeAlpha < 255) return;
  // compose uses the value as a colour component, so it may not pass 255. The test at the top then
  // keeps the state from being changed twice.
  fadeAlpha = 255;
  Game1::ChangeGameState(GameState_Playing::GetInstance());
}
