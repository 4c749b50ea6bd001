/*
 * Drives the title menu by button presses, from the warning through the main list to the save
 * slots, and checks what a choice leaves behind in Game1. Title lays out the save files before a
 * test presses anything; the tests about the slots then go through openSlots. Menu and game state
 * are shared, so a test reads them directly after its presses and waits.
 */
#include "Play.h"
#include "Test.h"
#include "core/player/Player.h"
#include "fuzz/SaveFileFuzz.h"
#include "game/TitleState.h"
#include "platform/Files.h"
#include "state/SaveFiles.h"

namespace {

// The title, with a good save in the first slot, a damaged one in the second, none in the third.
struct Title : Play {
  Title() {
    saves(0).write(writeSave(longGame()));
    // Slots count from 0 but files from 1, so this is slot 1. It is written past SaveFiles, cut
    // after 500 characters.
    Files::replaceWhole(Game1::OSDir() + "save_file_2.txt", writeSave(longGame()).substr(0, 500));
  }
  static SaveFiles saves(int slot) { return SaveFiles(Game1::OSDir(), slot); }
  // Hides the single press of Play, so the loop has to name the base, and even one button needs
  // braces.
  void press(std::initializer_list<Pad::Button> buttons) {
    for (Pad::Button button : buttons) Play::press(button);
  }
  void openSlots() {
    // Long enough for the warning to pass. The list that the first A brings up ignores buttons
    // while it opens, hence the 80 before the second.
    wait(1000);
    press({A});
    wait(80);
    press({A});
    expect(menu.menuState, int(GameState_Menu::Slots));
  }
  GameState_Menu& menu = GameState_Menu::GetInstance();
};

}  // namespace

TEST(TheTitleTakesItsTime) {
  Title title;
  for (int second = 0; second < 12; ++second) {
    title.press({A});
    title.wait(58);
    expect(title.menu.menuState, int(GameState_Menu::Prompt), "nothing skips the warning");
  }
  title.wait(200);
  title.press({A, A, Down});
  expect(title.menu.menuState, int(GameState_Menu::MainList));
  expect(title.menu.mainInt, 0, "still opening");
  title.wait(80);
  title.press({B, Down, A, Down, Down, Right, B});
  expect(title.menu.menuState, int(GameState_Menu::MainList), "back from the options");
  // Spoils the value in memory, so that the 85 has to come from the stored settings.
  Game1::MASTER_SFXVolume = 0;
  Game1::LoadSettings();
  expect(Game1::MASTER_SFXVolume, 85.f, "kept");
}

TEST(ANewGameBeginsByTheFire) {
  Title title;
  title.openSlots();
  title.press({Down, Down, A});
  expect(Game1::SaveSlotSelected, 2);
  expect(Game1::FadeNewLevelName, "intro.tmx");
  expect(Game1::LoadingSave, false);
  expect(Game1::player->SwordLevel, 1);
  expect(Game1::Globals->OW_Current_X, 20);
  title.press({B, Up, A});
  expect(Game1::SaveSlotSelected, 2, "the choice is made");
}

TEST(ASavedGameGoesOn) {
  Title title;
  title.openSlots();
  title.press({A});
  expect(Game1::FadeNewLevelName, "intro.tmx", "first the recap");
  expect(Game1::FadeNewLevelName_B, "overworld-20x20.tmx");
  expect(Game1::LoadingSave, true);
  expect(Game1::player->Gold, 512);
  expect(Game1::player->Ability[0]->is("E_Guitar"), true);
  expect(Game1::Globals->MainQuestObjective, int(Globaler::dark_enterTown));
}

TEST(ASaveFromAPlaceThatIsGoneLeadsHome) {
  Title title;
  SaveRecord save = longGame();
  save.globals.LastDoorName = "gone.tmx";
  title.saves(0).write(writeSave(save));
  title.openSlots();
  title.press({A});
  title.wait(200);
  expect(Game1::LevelName, "intro.tmx");
  // Presses on until the recap gives way; the limit of 300 rounds turns a stuck one into a failure
  // below instead of a hang.
  for (int i = 0; i < 300 && Game1::LevelName == "intro.tmx"; ++i) {
    title.press({A});
    title.wait(30);
  }
  expect(Game1::LevelName, "overworld-20x20.tmx");
  expect(Game1::player->Gold, 512);
}

TEST(OnlyTheChosenSaveIsDeleted) {
  Title title;
  title.openSlots();
  title.press({Right, A, A});
  expect(title.saves(0).header().exists, true, "it asks, and proposes not to");
  title.press({Down, A});
  expect(Game1::DidntCompleteLoad, true, "the second one cannot be read");
  expect(Game1::SaveSlot[1].exists, false);
  title.press({A});
  expect(title.menu.menuState, int(GameState_Menu::Slots), "only a message");
  title.press({Up, Right, A, A});
  expect(title.saves(0).header().exists, true, "the next question is another one");
  // The same question as before, but one Up ahead of the last A moves from the proposed no to yes.
  title.press({Right, A, Up, A});
  expect(title.saves(0).header().exists, false);
  expect(Game1::SaveSlot[0].exists, false);
}
