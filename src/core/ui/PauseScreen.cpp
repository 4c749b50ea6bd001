/*
 * Opens and closes the pause screen and passes each update on to the page that is open.
 * PressedPause sets up cursors, settings and map, Update sends control to the travel map, the
 * settings or one page, and ClosePauseMenu brings back sound and song and tidies up after changed
 * buttons. MenuOptionInt picks the page for updating and drawing alike. The pages share
 * selectedInt, so turnPage has to reset it, and oneSecondTimer, which makes the cursors blink.
 */
#include "core/ui/PauseScreen.h"

#include <algorithm>

#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/ui/MenuSettings.h"
#include "core/world/Level.h"
#include "framework/Audio.h"
#include "framework/Input.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace pausing {

constexpr int LogHeight = 284;  // of what is seen of it

bool songPlays() {
  // A song is known only by the word "Song" in the name of its cue, so a cue without it plays on
  // during the pause.
  const Cue& music = *Game1::CurrentMusic;
  return music.IsPlaying() && music.Name.find("Song") != std::string_view::npos;
}

bool onButton(ItemList item) {
  const auto& buttons = Game1::player->Ability;
  return std::any_of(buttons.begin(), buttons.end(),
                     [item](const auto& held) { return held && held->ListType == item; });
}

// The new place of a cursor that runs round a list.
int around(int place, int size) { return size ? (place + size) % size : 0; }

// Pressing both directions at once gives 0, so nothing moves.
int pressedAcross() { return Input::PressedRight() - Input::PressedLeft(); }
int pressedDown() { return Input::PressedDown() - Input::PressedUp(); }

}  // namespace pausing

// The sheet is 960 by 640 and lies in the middle of the screen: a width of 1280 puts its left edge
// at 160.
PauseScreen::PauseScreen()
    : menuSettings(std::make_unique<MenuSettings>(true)),
      Left_Corner{Game1::ScreenWidth / 2 - 480, Game1::ScreenHeight / 2 - 320} {}

// It is defined here, where MenuSettings is a complete type, as the unique_ptr needs that to
// delete it.
PauseScreen::~PauseScreen() = default;

void PauseScreen::PressedPause(bool onlySettings) {
  const Player& player = *Game1::player;
  if (Game1::PLAY_SFX) Game1::SfxCategory->SetVolume(0);
  IsPaused = true;
  // New settings for each pause leave no open question behind, which would keep the pages from
  // turning. MenuOptionInt isn't touched, so the screen opens on the page that was left.
  menuSettings = std::make_unique<MenuSettings>(true);
  logInt = logIntLast = 0;
  ShowTeleportMap = false;
  Game1::playSoundCue("menu_select");
  OnlySettings = onlySettings;
  // What follows is only for the full screen; for settings alone the cursors and the map keep
  // their old state.
  if (OnlySettings) return;
  holdsSong = Game1::PLAY_SFX && pausing::songPlays();
  if (holdsSong) Game1::CurrentMusic->Pause();
  neSelecting = false;
  neStartInt = InventoryNE_Selection = 0;
  // The -1 stands for no tool at all; what reads the list by this index has to test it first.
  InventorySelection = player.Inventory.empty() ? -1 : 0;
  selectingPotions = !Game1::Globals->Learned_Potions.empty();
  prepareMap();
}

void PauseScreen::ClosePauseMenu() {
  Player& player = *Game1::player;
  IsPaused = false;
  Game1::SaveSettings();
  Game1::playSoundCue("menu_deselect");
  if (NewPotionState == 2) NewPotionState = 0;
  // The sword was being charged, and has been let go meanwhile.
  if (player.HoldDownSwordTimer > 100 && !Input::A_Button_Down()) player.ClearPlayer();
  Game1::SfxCategory->SetVolume(Game1::MASTER_SFXVolume / 100);
  // The flag is cleared as it is read, so the song is resumed once, and only if PressedPause had
  // stopped it.
  if (std::exchange(holdsSong, false)) Game1::CurrentMusic->Resume();
  // The buttons may have been changed during the pause. A falcon that is still out ends when no
  // button holds it any more, and below fishing ends in the same way.
  if (!pausing::onButton(ItemList::Falcon)) {
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (thing->is("PlayerFalcon")) thing->Alive = false;
    }
  }
  if (!pausing::onButton(ItemList::FishingRod) && player.CurrentAnimation == Animations::Fishing) {
    player.CurrentAnimation = Animations::Idle;
    player.ClearPlayer();
  }
}

void PauseScreen::Update(GameTime time) {
  // In spite of its name it runs round after 900 milliseconds.
  oneSecondTimer = (oneSecondTimer + time.ms) % 900;
  if (Game1::FadeOut) return;
  if (!OnlySettings && ShowTeleportMap) return updateTravel();
  if (!OnlySettings && MenuOptionInt == Items && NewPotionState == 1) NewPotionState = 2;
  // Only in the first update of a frame, or one press would open and close it.
  if (GameHost::currentGameLoopItr == 0 && Input::P_Button_Pressed()) return ClosePauseMenu();
  if (OnlySettings) {
    menuSettings->Update(time);
    return;
  }
  if (Input::MapButton_Pressed()) {
    if (MenuOptionInt == Map) return ClosePauseMenu();
    MenuOptionInt = Map;
    // The next line turns no page while a question is open, and one left behind in the settings
    // would block it from the map too.
    menuSettings->sureBool = false;
  }
  if (!menuSettings->sureBool) turnPage(Input::PressedRightBumper() - Input::PressedLeftBumper());
  if (MenuOptionInt == Settings)
    menuSettings->Update(time);
  else
    updatePage();
}

void PauseScreen::turnPage(int by) {
  if (by == 0) return;
  Game1::playSoundCue("menu_switch");
  selectedInt = itemsStartRow = 0;
  // Map is the last page, so Map + 1 is their number. One step back from Equipment is (-1 + 6) % 6
  // = 5, the map.
  MenuOptionInt = pausing::around(MenuOptionInt + by, Map + 1);
}

void PauseScreen::updatePage() {
  switch (MenuOptionInt) {
    case Equipment:
      return updateEquipment();
    case Items:
      return updateItems();
    case Notes:
      return updateNotes();
    case Log:
      return updateLog();
    case Map:
      return updateMap();
  }
}

void PauseScreen::updateEquipment() {
  const Player& player = *Game1::player;
  int count = int(player.Inventory.size()), keyCount = int(player.Inventory_NE.size());
  int across = pausing::pressedAcross(), down = pausing::pressedDown();
  if (down > 0 && !neSelecting) {
    // Down goes to the same column of the next row. If there is no tool there, it goes to the key
    // items, and without those to the last tool.
    if (InventorySelection + 6 < count)
      InventorySelection += 6;
    else if (keyCount > 0)
      neSelecting = true;
    else
      InventorySelection = count - 1;
  } else if (down < 0) {
    // From the first row, up goes to the end of the list: with 15 tools, 2 becomes 2 - (6 - 15) =
    // 11. With fewer than six it can fall below 0, which the clamp further down puts right.
    if (neSelecting)
      neSelecting = false;
    else
      InventorySelection -= InventorySelection < 6 ? 6 - count : 6;
  }
  if (across != 0 && neSelecting) {
    // This cursor stops at the ends. keyCount is at least 1 here, because the row is entered only
    // if it holds something.
    InventoryNE_Selection = std::clamp(InventoryNE_Selection + across, 0, keyCount - 1);
    // The window of six moves just far enough to keep the cursor in it: at 7 with a start of 0,
    // the start becomes 2.
    neStartInt = std::clamp(neStartInt, std::max(InventoryNE_Selection - 5, 0), InventoryNE_Selection);
  } else if (across != 0) {
    InventorySelection = pausing::around(InventorySelection + across, count);
  }
  if (across != 0 || down != 0) {
    oneSecondTimer = 300;
    Game1::playSoundCue("menu_switch");
    InventorySelection = std::clamp(InventorySelection, 0, std::max(count - 1, 0));
  }
  if (neSelecting) return;
  for (int button = 0; button < 2; ++button) {
    if (button == 0 ? !Input::B_Button_Pressed() : !Input::C_Button_Pressed()) continue;
    oneSecondTimer = 300;
    AssignInventoryToButton(button);
    Game1::playSoundCue("menu_select");
  }
}

void PauseScreen::AssignInventoryToButton(int button) {
  Player& player = *Game1::player;
  if (InventorySelection < 0 || InventorySelection >= int(player.Inventory.size())) return;
  // If nothing can be made of the item, the button keeps what it had.
  auto put = [&](int where, ItemList item) {
    if (auto made = makeItem(item)) player.Ability[where] = made;
  };
  ItemList chosen = player.Inventory[InventorySelection];
  int other = 1 - button;
  // There may be two alike.
  if (player.Ability[button]->ListType == chosen && player.AbilityIndex[button] == InventorySelection) return;
  // What lies on the other button changes places with what lies here.
  if (player.Ability[other]->ListType == chosen) {
    // The former kind and place go to the other button before this one is overwritten. With a bow
    // from place 2 here and bombs from place 5 there, choosing the bombs leaves bombs and 5 here,
    // bow and 2 there.
    ItemList former = player.Ability[button]->ListType;
    player.AbilityIndex[other] = player.AbilityIndex[button];
    put(other, former);
  }
  player.AbilityIndex[button] = InventorySelection;
  put(button, chosen);
}

void PauseScreen::updateItems() {
  int across = pausing::pressedAcross(), down = pausing::pressedDown();
  if (across == 0 && down == 0) return;
  // This only picks the sound. Up from the first row of five, with the cursor not among the
  // potions, leads nowhere and sounds like a refusal.
  bool moved = selectingPotions || down >= 0 || selectedInt >= 5;
  Game1::playSoundCue(moved ? "menu_switch" : "menu_deselect");
  moveCursor(across, down, !Game1::Globals->Learned_Potions.empty());
}

void PauseScreen::updateNotes() {
  int songs = int(Game1::Globals->Learned_Songs.size()), down = pausing::pressedDown();
  if (songs == 0 || down == 0) return;
  selectedInt = std::clamp(selectedInt + down, 0, songs - 1);
  oneSecondTimer = 300;
  Game1::playSoundCue("menu_switch");
}

void PauseScreen::updateLog() {
  int by = Input::PressingDown() ? 10 : Input::PressingUp() ? -10 : 0;
  // The inner max keeps the upper bound at 0 for a log shorter than its window; std::clamp needs
  // its bounds in order.
  logInt = std::clamp(logInt + by, 0, std::max(logIntLast - pausing::LogHeight, 0));
}
