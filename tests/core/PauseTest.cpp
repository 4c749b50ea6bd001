/*
 * Works the pause screen by its buttons alone and reads the outcome from the player, the Pauser
 * and the picture. Paused wraps a running game: open() pauses it and turns to a page, moveTo()
 * steps a cursor to where it is wanted, and lay() puts an item on a button. Start closes the
 * screen again, and some effects, such as a shot or a changed level, show only after that or after
 * a wait.
 */
#include <algorithm>

#include "Play.h"
#include "Test.h"
#include "core/player/Player.h"
#include "core/ui/Map.h"
#include "core/ui/MenuSettings.h"
#include "core/ui/PauseScreen.h"

namespace {

struct Paused : Play {
  Paused() : Play("overworld-20x20.tmx") { wait(90); }
  // Hides the press() of Play, which takes one button; hence the qualified call inside.
  void press(std::initializer_list<Pad::Button> buttons) {
    for (Pad::Button button : buttons) Play::press(button);
  }
  // The cursor is a reference to the game's own field, so each press is seen at once. A copy would
  // never reach wanted. After ten presses without success the expect fails.
  void moveTo(int wanted, const int& cursor, Pad::Button button) {
    for (int i = 0; i < 10 && cursor != wanted; ++i) press({button});
    expect(cursor, wanted);
  }
  void open(int page) {
    press({Start});
    moveTo(page, Game1::Pauser->MenuOptionInt, Pad::RightBumper);
  }
  static int place(ItemList item) {
    const auto& owned = Game1::player->Inventory;
    // An item she doesn't have gives the size of the inventory, a place that lay() can't reach.
    return int(std::ranges::find(owned, item) - owned.begin());
  }
  void lay(ItemList item, Pad::Button button) {
    moveTo(place(item), Game1::Pauser->InventorySelection, Right);
    press({button});
  }
  // The middle of her first heart is red, if only behind the veil of the pause screen.
  bool showsHearts() {
    Picture seen = picture();
    const auto* pixel = seen.at(56, 56);
    // The veil darkens the red, so the brightness asked for is low and the ratio to green decides:
    // (80, 20) passes, (200, 150) doesn't.
    return pixel[0] > 70 && pixel[0] > 2 * pixel[1];
  }
};

}  // namespace

TEST(AnItemLiesOnOneButtonOnly) {
  Paused game;
  Player& raze = *Game1::player;
  for (ItemList item : {ItemList::Bow, ItemList::Bombs, ItemList::Boomerang, ItemList::CanyonBone})
    raze.GiveItem(item, false);
  // Played in order, each row starting from the buttons the last one left. The bow first takes the
  // bombs' place on C. Laid on B, it changes places with the boomerang, and laying it there again
  // changes nothing.
  const struct {
    ItemList chosen;
    Pad::Button button;
    ItemList onB, onC;
  } rows[] = {{ItemList::Boomerang, B, ItemList::Boomerang, ItemList::Bombs},
              {ItemList::Bow, C, ItemList::Boomerang, ItemList::Bow},
              {ItemList::Bow, B, ItemList::Bow, ItemList::Boomerang},
              {ItemList::Bow, B, ItemList::Bow, ItemList::Boomerang}};
  game.open(PauseScreen::Equipment);
  game.lay(ItemList::Bombs, C);
  for (const auto& row : rows) {
    game.lay(row.chosen, row.button);
    expect(raze.Ability[0]->ListType, row.onB);
    expect(raze.Ability[1]->ListType, row.onC);
    // The indices must follow the items, or the screen and her hands would disagree.
    expect(raze.AbilityIndex, std::array{game.place(row.onB), game.place(row.onC)});
  }
  game.press({Down, C});
  expect(Game1::Pauser->neSelecting, true);
  expect(raze.Ability[1]->ListType, rows[3].onC, "bones can't be laid on a button");
  game.press({Start});
  game.hold(B, 30);
  expect(raze.Energy < raze.MaxEnergy, true, "she has shot");
}

TEST(ABowThatIsPutAwayIsNoLongerDrawn) {
  Paused game;
  Player& raze = *Game1::player;
  for (ItemList item : {ItemList::Bow, ItemList::Bombs}) raze.GiveItem(item, false);
  game.open(PauseScreen::Equipment);
  game.lay(ItemList::Bow, B);
  game.press({Start});
  // Held down rather than tapped: the pause screen opens while she is still drawing the bow.
  Pad::press(B);
  game.wait(30);
  expect(isBow(raze.CurrentAnimation), true);
  game.open(PauseScreen::Equipment);
  // Let go while the game is paused, so play doesn't see the button come up. She must neither stay
  // stuck with a drawn bow nor shoot.
  Pad::release(B);
  game.lay(ItemList::Bombs, B);
  game.press({Start});
  for (const auto& [button, way] : {std::pair{Left, facing::Left}, {Right, facing::Right}}) {
    game.hold(button, 20);
    expect(raze.Direction, int(way), "she can turn");
  }
  expect(raze.Energy, raze.MaxEnergy, "no arrow has left");
}

TEST(SheQuitsOnlyIfSheSaysSo) {
  Paused game;
  game.open(PauseScreen::Settings);
  const MenuSettings& menu = *Game1::Pauser->menuSettings;
  game.moveTo(MenuSettings::Leave, menu.settingInt, Down);
  // The bumper would normally turn the page; while the question is open it must not.
  game.press({A, Pad::RightBumper});
  expect(menu.sureBool && Game1::Pauser->MenuOptionInt == PauseScreen::Settings, true,
         "the question holds her");
  // Up from the first answer goes round to the last.
  game.press({Up, A});  // the last answer
  game.wait(120);
  expect(menu.sureBool, false);
  expect(Game1::LevelName, "overworld-20x20.tmx", "Cancel");
  // Opens the question again and goes to the map from there. That has to drop the question, or the
  // bumper would still be held.
  game.press({A, Select, Pad::RightBumper});
  expect(Game1::Pauser->MenuOptionInt, int(PauseScreen::Equipment), "the map lets her turn the pages again");
  game.moveTo(PauseScreen::Settings, Game1::Pauser->MenuOptionInt, Pad::RightBumper);
  // The first press asks, the second takes the first answer, which leaves.
  game.press({A, A});
  game.wait(120);
  expect(Game1::LevelName, "menuBG.tmx");
}

TEST(TheChosenIngredientIsInSightOnEveryReturn) {
  Paused game;
  for (int thing = int(IngredientList::Mushroom); thing < int(IngredientList::Necklace); ++thing)
    Game1::player->GiveIngredient(IngredientList(thing), 1, false);
  const PauseScreen& pause = *Game1::Pauser;
  game.open(PauseScreen::Items);
  // Eight rows down is more than the five that are in sight, so the list has to scroll.
  for (int row = 0; row < 8; ++row) game.press({Down});
  expect(pause.itemsStartRow > 0, true, "scrolled");
  game.press({Pad::RightBumper, Pad::LeftBumper});
  // There are five things to a row. With selectedInt 40, row 8, a start row of 4 gives 4, the last
  // in sight; a start row of 3 would give 5, just below.
  const int row = pause.selectedInt / 5 - pause.itemsStartRow;
  expect(row >= 0 && row < 5, true);
}

TEST(EveryLanguageCanBeChosen) {
  Paused game;
  game.open(PauseScreen::Settings);
  game.moveTo(MenuSettings::ChangeLanguage, Game1::Pauser->menuSettings->settingInt, Down);
  game.press({A});
  // The list stays open after a choice, with the cursor on it, so one step down reaches the next
  // language. The order here must be that of the menu, and one more step reaches Back.
  for (Language language : {French, Spanish, German, Portuguese, Japanese}) {
    game.press({Down, A});
    expect(Game1::Language, language);
  }
  game.press({Down, A});
  expect(Game1::Pauser->menuSettings->showLanguages, false, "Back");
  expect(Game1::Language, Japanese);
}

TEST(TheHeartsGiveWayToThePauseScreen) {
  Paused game;
  expect(game.showsHearts(), true, "in play");
  game.press({Start});
  // Gives the screen time to change before the picture is looked at.
  game.wait(20);
  expect(game.showsHearts(), false, "paused");
  game.press({Start});
  game.wait(20);
  expect(game.showsHearts(), true, "in play again");
}

TEST(TheMapShowsHerAtEveryZoom) {
  Paused game;
  const Map& map = *Game1::Mapper;
  for (int objective = 0; objective <= Globaler::over; ++objective) {
    // Set while the game runs, before the map opens, so that the map is drawn for this objective.
    Game1::Globals->MainQuestObjective = objective;
    game.open(PauseScreen::Map);
    for (int step = 0; step < 3; ++step) {
      const Vector2 centre{map.Map_DrawCenter.X, map.Map_DrawCenter.Y};
      const Vector2 seen = (map.whereSheIs() - centre) * map.Map_Scale;
      // Half the size of her picture, which doesn't shrink below a scale of 2. At that scale it is
      // 16, so her middle may be at most 450 - 16 = 434 from the centre sideways.
      const float picture = 8 * std::max(map.Map_Scale, 2.f);
      expect(std::abs(seen.X) + picture <= 450 && std::abs(seen.Y) + picture <= 250, true,
             "objective " + std::to_string(objective) + ", " + std::to_string(map.Map_Scale) + " times");
      // Moves on to the next zoom; scale and centre are read afresh in the next round.
      game.press({A});
    }
    game.press({Start});
  }
}
