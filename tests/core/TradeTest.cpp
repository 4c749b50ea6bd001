/*
 * Opens the trade popup by number, answers it with a button and checks what changed hands. The
 * first test looks closely at one trade, with enough goods, too few, and a refusal. The second
 * goes through the traders' whole lists and the favours, reading the next number from the story
 * state that the trade before has moved on.
 */
#include "Journey.h"
#include "Test.h"
#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/ui/PauseScreen.h"
#include "core/ui/TradePopup.h"

TEST(TradesAreFairOrDoNotHappen) {
  using enum IngredientList;
  const struct {
    const char* about;
    int id, apples, clover;
    Pad::Button pressed;
    bool trades;
  } rows[] = {
      {"exactly enough", 0, 8, 4, A, true},
      {"one kind is short", 0, 99, 3, A, false},
      {"she does not want to", 0, 8, 4, B, false},
      {"Start leaves as well", 0, 8, 4, Start, false},
  };
  Journey journey;
  journey.build("market.tmx");
  journey.go("market.tmx");
  Player& raze = *Game1::player;
  Globaler& story = *Game1::Globals;
  for (const auto& row : rows) {
    // All rows share one journey and one player, so the goods of the row before must go. Hearts
    // and the offer do add up over the rows and are therefore compared as differences.
    raze.Ingredients.clear();
    raze.Items_Count = {};
    raze.GiveIngredient(Apple, row.apples, false);
    raze.GiveIngredient(Mushroom, 5, false);
    raze.GiveIngredient(Clover, row.clover, false);
    const int hearts = raze.QuarterHearts, offer = story.Stan_TradeInt;
    Game1::TradingPopup->OpenMenu(row.id);
    journey.press(row.pressed);
    expect(Game1::TradingPopup->IsOpen, false, row.about);
    expect(Game1::Pauser->IsPaused, false, row.about);
    expect(raze.Items_Count[int(Apple)], row.trades ? 0 : row.apples, row.about);
    expect(raze.Items_Count[int(Clover)], row.trades ? 0 : row.clover, row.about);
    expect(raze.QuarterHearts - hearts, int(row.trades), row.about);
    expect(story.Stan_TradeInt - offer, int(row.trades), row.about);
    journey.wait(300);
  }
}

TEST(EveryTradeLeadsOn) {
  Journey journey;
  journey.build("market.tmx");
  journey.go("market.tmx");
  Player& raze = *Game1::player;
  Globaler& story = *Game1::Globals;
  auto trade = [&](int id) {
    // Filled up before each trade, so none can fail for want of goods.
    raze.Items_Count.fill(99);
    Game1::TradingPopup->OpenMenu(id);
    journey.press(A);
  };
  for (int id = 0; id < 8; ++id) {
    expect(story.Stan_State, 0);
    // The number is read afresh each time, so the eight trades only get through if each one moves
    // the offer on.
    trade(story.Stan_TradeInt);
  }
  expect(story.Stan_State, 10, "Stan has nothing left");
  expect(int(Game1::Dialoger->DLines.size()), 1, "and says so");
  Game1::Dialoger->ClearStuff();
  while (story.FishTrader_TradeInt < 26) trade(story.FishTrader_TradeInt);
  expect(story.FishTrader_State, 10);
  expect(raze.Count_Gems, 30);
  Game1::Dialoger->ClearStuff();
  // A copy, taken before the favours, to show that they change only the story and not what she
  // owns.
  const auto owned = raze.Inventory;
  for (int favour : {50, 51, 52}) trade(favour);
  expect(story.SandCastle_State, 9, "the kid has said thanks");
  expect(story.Lighthouse_State, 3, "the keeper has told his secret");
  expect(story.fortuneTellerState, 2);
  expect(raze.Inventory == owned, true, "a favour is a favour");
}
