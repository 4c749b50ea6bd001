/*
 * Runs the window in which three kinds of goods are handed over, either for an item or as a
 * favour. OpenMenu looks up the deal by its id and copies it into the popup; Update then waits for
 * accept or leave, while Draw shows what is held against what is needed. The id also decides what
 * follows: ids below FirstFavour earn an item and move that trader on to his next offer, the rest
 * change a story state and run a line of thanks.
 */
#include "core/ui/TradePopup.h"

#include <string>

#include "core/player/Player.h"
#include "core/text/DialogLibrary.h"
#include "core/text/Dialoguer.h"
#include "core/ui/Buttons.h"
#include "core/ui/GUI.h"
#include "framework/Font.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/Translate.h"

namespace trading {

using enum IngredientList;

// Ids from here on are favours. Below it, ids under 20 belong to Stan and the others to the fish
// trader.
constexpr int FirstFavour = 50;

// Rows are found by id, not by position, so the ids may have gaps. Each trader's ids must run
// without one, since nextOffer counts up by one. The three goods of a row must differ, because
// hasAll checks each row against the whole stock.
constexpr struct {
  int id;
  std::array<IngredientList, 3> youGive;
  std::array<int, 3> youNeed;
  ItemList youGet;
} trades[] = {{0, {Apple, Mushroom, Clover}, {8, 5, 4}, ItemList::HeartQ_1},
              {1, {Chrysanthemum, Orange, Willow}, {8, 11, 7}, ItemList::Jar_ArmorOrbs},
              {2, {Skyorrin, Clam, Snailshell}, {8, 4, 5}, ItemList::Crystal},
              {3, {CanyonWisp, Jojoba, Sunkiss}, {6, 9, 5}, ItemList::Five_Gems},
              {4, {DesertPuff, WaterDrop, FlameTongue}, {6, 5, 7}, ItemList::Crystal},
              {5, {Aster, Raze, RootWeed}, {8, 9, 8}, ItemList::Five_Gems},
              {6, {RedMushroom, GreenMushroom, PurpleMushroom}, {9, 8, 9}, ItemList::HeartQ_1},
              {7, {Poinsettia, Bellflower, Daisy}, {8, 8, 8}, ItemList::Five_Gems},
              {20, {Fish1, Fish3, Fish2}, {4, 3, 4}, ItemList::Jar_SlowTime},
              {21, {Fish1, Fish3, Fish5}, {3, 3, 3}, ItemList::Five_Gems},
              {22, {Fish5, Fish4, Fish2}, {4, 5, 4}, ItemList::HeartQ_1},
              {23, {Fish8, Fish6, Fish4}, {2, 2, 2}, ItemList::Five_Gems},
              {24, {Fish5, Fish6, Fish7}, {4, 3, 3}, ItemList::Crystal},
              {25, {Fish8, Fish9, Fish10}, {2, 2, 2}, ItemList::Five_Gems},
              {50, {Spikeshell, Clam, Snailshell}, {5, 5, 5}, ItemList::Empty},
              {51, {Fish7, Fish3, Fish8}, {5, 5, 5}, ItemList::Empty},
              {52, {Fish7, Fish8, Fish3}, {3, 3, 3}, ItemList::Empty}};

// Each trade with an id of 50 or more needs an entry here. Without it, accept would go on to hand
// over its ItemList::Empty. state points to the member of Globaler that is set to done.
constexpr struct {
  int id;
  int Globaler::*state;
  int done, thanks;
} favours[] = {{50, &Globaler::SandCastle_State, 8, 156},
               {51, &Globaler::Lighthouse_State, 2, 158},
               {52, &Globaler::fortuneTellerState, 2, 173}};

// On to the trader's next offer; after the last one he says goodbye.
void nextOffer(int& offer, int end, int& state, std::string_view goodbye) {
  // end is one past the last id. After Stan's offer 7 the count becomes 8, so his state turns to
  // 10 and he says goodbye. offer and state are references, so the story itself is changed.
  if (++offer != end) return;
  state = 10;
  Game1::Dialoger->AddLine(goodbye);
}

}  // namespace trading

void TradePopup::OpenMenu(int id) {
  *this = {};
  // Must follow the reset above, which clears every field. An id that is not in the table leaves
  // the goods at their defaults.
  IsOpen = true;
  IDNumber = id;
  for (const auto& trade : trading::trades) {
    if (trade.id != id) continue;
    youGive = trade.youGive;
    youNeed = trade.youNeed;
    youGet = trade.youGet;
  }
}

// Reads the stock anew at each call, so the window and the check in accept agree.
int TradePopup::held(int row) const { return Game1::player->Items_Count[int(youGive[row])]; }

bool TradePopup::hasAll() const {
  return held(0) >= youNeed[0] && held(1) >= youNeed[1] && held(2) >= youNeed[2];
}

void TradePopup::Update(GameTime) {
  if (Input::A_Menu_Pressed()) accept();
  if (Input::B_Menu_Pressed() || Input::P_Button_Pressed()) leave();
}

void TradePopup::leave() {
  IsOpen = false;
  // Set when the player backs out or lacks the goods; a completed deal closes the window without
  // it.
  Game1::killInteractButtons = true;
}

void TradePopup::accept() {
  // All three rows are checked before anything is taken, so a deal can't be half paid. Accepting
  // with too little simply closes the window.
  if (!hasAll()) return leave();
  for (int row = 0; row < 3; ++row) Game1::player->RemoveIngredient(youGive[row], youNeed[row]);
  // Each new notice pushes the older ones down, so adding the rows backwards leaves them in the
  // window's order, with row 0 on top. The negative amounts show as losses, such as -8.
  for (int row : {2, 1, 0}) Game1::Gui->AddGuiTicker(youGive[row], -youNeed[row]);
  IsOpen = false;

  Globaler& story = *Game1::Globals;
  for (const auto& favour : trading::favours) {
    if (favour.id != IDNumber) continue;
    story.*favour.state = favour.done;
    // Returns before GiveItem and nextOffer, so a favour gives no item and moves no trader on.
    return DialogLibrary::NPC_RunLine(-1, favour.thanks, {});
  }
  Game1::player->GiveItem(youGet, true);
  // The ends 8 and 26 follow the last ids in the table, 7 and 25, and must grow with it if offers
  // are added.
  if (IDNumber < 20)
    trading::nextOffer(story.Stan_TradeInt, 8, story.Stan_State,
                       "Stan: That's everything I have to trade. I've got enough food to last all year, and "
                       "that's all I need.");
  else if (IDNumber < trading::FirstFavour)
    trading::nextOffer(story.FishTrader_TradeInt, 26, story.FishTrader_State,
                       "Fish Trader: Wow, thanks for all the fish!");
}

void TradePopup::Draw(SpriteBatch& batch) {
  // Centred at the bottom of the screen: 328 is half of 656, the 164 of the cell at four times its
  // size.
  constexpr Vector2 corner{Game1::ScreenWidth / 2 - 328, Game1::ScreenHeight - Height};
  const bool isTrade = IDNumber < trading::FirstFavour;
  const std::string_view deal = isTrade ? "Trade" : "Give";
  batch.Draw(Game1::masterTileset, {.at = corner, .cell = {688, 944, 164, 78}});
  const std::string label = TranslationLibrary::translate(deal);
  // Half the text's width is taken off, so the word stays centred at 334 in any language.
  const int half = toInt(Game1::fontPS18->MeasureString(label).X / 2);
  batch.DrawString(Game1::fontPS18, label,
                   {.at = corner + Vector2{334 - half, Game1::Language == Japanese ? 44 : 50}});
  for (int row = 0; row < 3; ++row) {
    const Vector2 place = corner + Vector2{88 * row, 0};
    batch.Draw(
        Game1::masterTileset,
        {.at = place + Vector2{132, 168}, .cell = {20 * int(youGive[row]), 624, 20, 20}, .origin = {10, 10}});
    outlined(batch, Game1::fontPS18, std::to_string(held(row)), place + Vector2{100, 194});

    const std::string need = "/" + std::to_string(youNeed[row]);
    // Subtracting the width lines the needed amounts up at their right edge, 168 into the row,
    // whether they have one digit or two.
    const Vector2 at = place + Vector2{168 - toInt(Game1::fontPS18->MeasureString(need).X), 218};
    const Color colour = held(row) < youNeed[row] ? Color{255, 0, 0} : Color{0, 255, 0};
    outlined(batch, Game1::fontPS18, need, at);
    batch.DrawString(Game1::fontPS18, need, {.at = at, .colour = colour * 0.7f});
    // Drawn once more over the coloured text, so that the digits alone stay red or green.
    batch.DrawString(Game1::fontPS18, "/", {.at = at});
  }
  // A favour earns nothing but thanks.
  const Rectangle prize = isTrade ? Rectangle{32 * int(youGet), 592, 32, 32} : Rectangle{656, 960, 32, 32};
  batch.Draw(Game1::masterTileset, {.at = corner + Vector2{514, 180}, .cell = prize, .origin = {16, 16}});
  // hasAll goes along with the A button, so the legend is told whether the deal can be made.
  drawLegend(batch, {{Pad::A_Button, deal, hasAll()}, {Pad::B_Button, "Close"}}, corner + Vector2{328, 300});
}
