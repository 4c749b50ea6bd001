/*
 * Handles buying at counters, opening trade and sale windows, and giving to the beggar. A counter
 * that is asked for carries a mark in Velocity.X, and buyFromShop reads price and goods from the
 * tag of the answered line. After payment it hands over the goods and calls empty, which clears
 * that counter. If she declines or cannot pay, forget takes the marks off and leaves the goods
 * lying.
 */
#include <charconv>

#include "core/scenes/Steps.h"
#include "core/text/Dialoguer.h"
#include "core/text/Say.h"
#include "core/text/Shop.h"
#include "core/things/LevelObject.h"
#include "core/ui/AlchemyStation.h"
#include "core/ui/TradePopup.h"
#include "core/world/Level.h"

// Buying at the counters, trading, and giving to a beggar.
namespace shops {

// A counter marks itself when she asks for what lies on it.
bool isAskedFor(const LevelObject& counter) { return counter.is("ShopItem") && counter.Velocity.X == 1; }

// Takes the mark off all shop items. One left behind could make the next purchase empty the wrong
// counter.
void forget() {
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (thing->is("ShopItem")) thing->Velocity.X = 0;
}

// Clears the first marked counter and stops there, so one purchase empties one counter.
void empty() {
  for (LevelObject* counter : Game1::CurrentLevel->LevelObjects) {
    if (!isAskedFor(*counter)) continue;
    counter->Velocity.X = 0;
    counter->Row = 0;
    std::vector<int>& goods = Game1::Globals->ShopItems;
    // Counters are numbered from 1 and the list from 0, so counter 3 writes to goods[2]. A number
    // outside the list skips the write, though the counter itself has been cleared by then.
    const int place = counter->IDNumber - 1;
    if (place >= 0 && place < int(goods.size())) goods[place] = int(ItemList::Empty);
    return;
  }
}

// The box vanishes at once, as a window takes its place.
void openTrade(int trader) {
  Game1::Dialoger->offsetY = 0;
  Game1::TradingPopup->OpenMenu(trader);
}
void openSale(AlchemyStation::MenuStates counter) {
  Game1::Dialoger->offsetY = 0;
  Game1::Alchemyer->OpenMe(counter);
}

// True if she has given the beggar what she asked for.
bool donates(int choice, int gold, const char* refused, const char* tooPoor) {
  // Answer 2 gets the refusal, and other values but 1 end silently. In neither case does gold or
  // beggarState change.
  if (choice != 1) {
    if (choice == 2) say(refused);
    return false;
  }
  // Having exactly the sum is enough: with 20 coins and a gift of 20 she is left with 0.
  if (Game1::player->Gold < gold) {
    say(tooPoor);
    return false;
  }
  Game1::player->ChangeGoldAmount(-gold);
  ++Game1::Globals->beggarState;
  return true;
}

}  // namespace shops

void buyFromShop(std::string_view tag, int choice) {
  using namespace shops;
  const bool fromPirate = Game1::LevelName == "pirateShip-shop.tmx";
  if (choice == 2) {
    say(fromPirate ? "Pirate Jimmy: Please come again!" : "Shop Owner: Please come again!");
    return forget();
  }
  int price = 0;
  // The tag has four characters, a price of three digits, one separator, and the goods from index
  // 8 on. With "050" at index 4 and "crystal" at index 8 she pays 50 for a crystal.
  constexpr std::size_t Price = 4, Word = 8;
  // The length has to be checked before the price is read and before substr(Word), which throws if
  // the tag is shorter than that.
  if (choice != 1 || tag.size() < Word) return;
  const char* end = tag.data() + Price + 3;
  // All three characters must belong to the number: "50_" stops after two and is turned down.
  // "-50" is read in full, so the sign needs its own test.
  if (std::from_chars(tag.data() + Price, end, price).ptr != end || price < 0) return;
  if (!pay(price)) {
    say({"Raze: I don't have enough gold coins.", fromPirate
                                                      ? "Pirate Jimmy: You can always come back when you do!"
                                                      : "Shop Owner: You can always come back when you do!"});
    return forget();
  }
  const std::string_view goods = tag.substr(Word);
  if (goods == "emptyJar") give(ItemList::Jar_Empty);
  if (goods == "doubleDamage") give(ItemList::Jar_DoubleDamage);
  if (goods == "heartPiece") give(ItemList::HeartQ_1);
  if (goods == "crystal") give(ItemList::Crystal);
  empty();
}

// These two traders take their number from story, so what they offer can change, while those below
// have fixed numbers.
LINE_EVENT(tradeMenu_Stan) { shops::openTrade(story.Stan_TradeInt); }
LINE_EVENT(tradeMenu_Fish) { shops::openTrade(story.FishTrader_TradeInt); }
LINE_EVENT(tradeMenu_Kid) { shops::openTrade(50); }
LINE_EVENT(tradeMenu_Lighthouse) { shops::openTrade(51); }
LINE_EVENT(tradeMenu_FortuneTeller) { shops::openTrade(52); }
LINE_EVENT(sellFish) { shops::openSale(AlchemyStation::SellFish); }
LINE_EVENT(sellFlowers) { shops::openSale(AlchemyStation::SellFlowers); }

LINE_EVENT(beggar0) {
  if (shops::donates(choice, 1, "Beggar Woman: Hmpf. It was only one. One! It doesn't even jingle.",
                     "Beggar Woman: Oh, dear. You're as poor as I am. Here, have half of my step."))
    say("Beggar Woman: Bless you, child! And bless your little boots!");
}
LINE_EVENT(beggar1) {
  if (shops::donates(choice, 20, "Beggar Woman: Woe is me! And woe is my soup, for there is none.",
                     "Beggar Woman: That's all you have? Hold on to your money, child."))
    say("Beggar Woman: May the mighty Rose smile on you! She doesn't smile at just anybody.");
}
LINE_EVENT(beggar2) {
  if (shops::donates(choice, 100, "Beggar Woman: *sigh* It's all right. I'm used to the wind.",
                     "Beggar Woman: *sigh* I'll never be able to afford my pan."))
    say("Beggar Woman: May the flowers guide your way! They know where everything is. They've got roots.");
}
LINE_EVENT(beggar3) {
  // The result is not used here: beggarState goes up as with the other gifts, but no thanks
  // follow.
  shops::donates(choice, 150, "Beggar Woman: Grumble, grumble. That's what I say to that. Grumble.",
                 "Beggar Woman: That isn't enough, dear. Hold on to it.");
}
LINE_EVENT(beggar4) {
  if (shops::donates(choice, 250, "Beggar Woman: And we were getting along so well. Hmpf!",
                     "Beggar Woman: That isn't enough, dear. Hold on to it."))
    steps::CS_CanyonTown::beggarComplete();
}
