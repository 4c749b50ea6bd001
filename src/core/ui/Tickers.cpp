// The notices that slide in at the left: gold, what has been picked up, news.

#include <algorithm>

#include "core/player/Player.h"
#include "core/text/TextBox.h"
#include "core/things/Find.h"
#include "core/ui/AlchemyStation.h"
#include "core/ui/GUI.h"
#include "core/ui/PauseScreen.h"
#include "framework/Font.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/Translate.h"

namespace tickers {

// Also the sign that a notice is leaving: its timer stays at or above this while it slides out,
// and the functions below pass over such notices.
constexpr int Shown = 2500;  // milliseconds

// What the notice shows: a new fish, as it is.
IngredientList picture(IngredientList thing) {
  // The notice itself keeps NewFish as its thing; the picture, the width and the name go through
  // here to find the fish.
  return thing == IngredientList::NewFish ? Game1::player->newFish : thing;
}

// More room between the picture and the text.
int extraWidth(IngredientList thing) {
  using enum IngredientList;
  switch (picture(thing)) {
    case HoneycombOLD:
    case MoonFlower:
    case Clam:
    case Snailshell:
    case Starfish:
    case Guts:
    case Fishbones:
    case Fish1:
    case Fish2:
    case Fish3:
    case Fish6:
    case Fish10:
      return 8;
    case Crab:
    case FrogStatue:
    case BunnyStatue:
    case ChipmunkStatue:
    case LizardStatue:
      return 16;
    default:
      return 0;
  }
}

bool isNews(IngredientList thing) {
  using enum IngredientList;
  // Relies on the order of the enum: whatever stands between NewFish and MapUpdated counts as
  // news.
  return thing == NewRecipe || (thing >= NewFish && thing <= MapUpdated);
}

int crabsOfRevaze() {
  int left = 0;
  eachThing("FishingSpot", [&](const LevelObject& spot) { left += spot.Alive; });
  return left;
}

std::string label(const GUI_Ticker& ticker) {
  using enum IngredientList;
  const Player& player = *Game1::player;
  const Globaler& globals = *Game1::Globals;
  auto of = [](int count, int all) { return std::to_string(count) + " / " + std::to_string(all); };
  // Progress is read from the game's state each time, so for those things the amount in the ticker
  // is not shown. A crab outside its quest or level falls through to the plain amount, which can
  // be negative, as when goods are traded away.
  switch (ticker.thing) {
    case HoneycombOLD:
      return of(player.Count_Honeycombs, 10);
    case Bones:
      return of(player.Count_CanyonBones, 20);
    case Crab:
      if (globals.MainQuestObjective <= Globaler::jungles_crabsCaughtRevaze &&
          Game1::LevelName == "jungles-24x20.tmx")
        return of(5 - crabsOfRevaze(), 5);
      break;
    case FrogStatue:
      return of(globals.DonatedOranges, 6);
    case BunnyStatue:
      return of(globals.DonatedMelons, 6);
    case ChipmunkStatue:
      return of(globals.DonatedApples, 6);
    case LizardStatue:
      return of(globals.DonatedJojobas, 6);
    case NewRecipe:
      return TranslationLibrary::translate("New Recipe!");
    case NewFish:
      return TranslationLibrary::translate(ReturnIngredientName(picture(ticker.thing)));
    case NewBalloon:
      return TranslationLibrary::translate("New Stand!");
    case NewSong:
      return TranslationLibrary::translate("New Song!");
    case MapUpdated:
      return TranslationLibrary::translate("Map Updated!");
    default:
      break;
  }
  return std::to_string(ticker.amount);
}

struct Letters {
  const SpriteFont* font;
  float scale;
  int down;  // in the tag
};

Letters letters(IngredientList thing) {
  if (Game1::Language == English) return {Game1::font0b, 2, 5};
  // Japanese needs its own font for words alone; its counts use the small font of the last line.
  if (Game1::Language == Japanese && isNews(thing)) return {Game1::fontPS18, 1, 5};
  return {Game1::fontPS12, 1, 14};
}

}  // namespace tickers

// Slides in from the left, and the timer starts once that is done, when the callback sets stage to
// 1. The tweens and the callback hold on to this object, so it must stay at one address; GUI keeps
// each ticker in its own unique_ptr for that.
GUI_Ticker::GUI_Ticker(IngredientList thing, int amount) : amount(amount), thing(thing), xOffset(-200) {
  bool isCoin = thing == IngredientList::GoldCoin || thing == IngredientList::MinotaurCoin;
  tweener.tween(this, 0.4f).to(xOffset, isCoin ? 0 : -8).ease(Ease::SineInOut).then(this, [this] {
    stage = 1;
  });
  tweener.tween(this, 0.2f).to(alpha, 1).ease(Ease::SineInOut);
}

void GUI_Ticker::Update(GameTime time, int top) {
  tweener.Update(time.seconds);
  if (stage == 1) {
    // A notice being moved up or down is not timed until it has come to rest.
    if (toInt(yOffset) == 0) timer += time.ms;
    if (timer >= tickers::Shown) {
      // Leaving stage 1 keeps these tweens from being started again on the next update. The slide
      // ends at -301, just past the -300 at which updateTickers removes the notice.
      stage = 2;
      tweener.tween(this, 0.5f).to(xOffset, -301).ease(Ease::SineInOut);
      tweener.tween(this, 0.2f, 0.2f).to(alpha, 0).ease(Ease::SineInOut);
    }
  }
  // Each update moves 30% of the remaining way from yOffset into yPosition: 10 becomes 7 and the
  // position gains 3. Their sum, the place aimed for, stays the same.
  float rest = yOffset * 0.7f;
  yPosition += yOffset - rest;
  yOffset = rest;
  // Overwrites whatever amount was handed in, so the gold notice follows the purse while it is
  // open.
  if (thing == IngredientList::GoldCoin) amount = Game1::player->Gold - Game1::Gui->SubtractGold;
  pane.Update(tag(top));
}

Rectangle GUI_Ticker::tag(int top) const {
  const auto [font, scale, down] = tickers::letters(thing);
  const int words = toInt(toInt(font->MeasureString(tickers::label(*this)).X) * scale);
  // The text starts 36 from the left, after the extra room, which leaves 14 behind it. Words 40
  // wide beside a honeycomb give 8 + 40 + 50 = 98.
  const int width = tickers::extraWidth(thing) + words + 50;
  return {toInt(xOffset) + 60, top + 8 + toInt(yPosition), width, 40};
}

void GUI_Ticker::Draw(SpriteBatch& batch, int top) const {
  const auto [font, scale, down] = tickers::letters(thing);
  const Rectangle box = tag(top);
  // GoldOpacity fades every notice, not just the one for gold.
  const Color colour = Color::White * (Game1::Gui->GoldOpacity * alpha * pane.visible());
  drawTag(batch, box, colour);
  batch.DrawString(
      font, tickers::label(*this),
      {.at = {box.X + tickers::extraWidth(thing) + 36, box.Y + down}, .colour = colour, .scale = scale});
  batch.Draw(Game1::masterTileset, {.at = {box.X + 4, box.Y + 20},
                                    .cell = {20 * int(tickers::picture(thing)), 624, 20, 20},
                                    .colour = colour,
                                    .origin = {10, 10},
                                    .scale = thing == IngredientList::MinotaurCoin ? 3.f : 4.f});
}

void GUI::AddGuiTicker(IngredientList thing, int amount) {
  // While the alchemy station is open nothing below happens, so NewPotionState is not set either.
  if (Game1::Alchemyer->IsOpen) return;
  if (thing == IngredientList::MapUpdated) Game1::playSoundCue("pressurePlate_2");
  if (thing == IngredientList::NewRecipe) {
    Game1::Pauser->NewPotionState = 1;
    Game1::playSoundCue("ding_4");
  }
  bool refreshed = false;
  for (auto& ticker : gui_ticker) {
    // A notice of the same kind that is still on show is used again: its amount is replaced, not
    // added to, and its time starts over. One already on its way out is left alone, and a new one
    // is made.
    if (ticker->thing != thing || ticker->timer >= tickers::Shown) continue;
    ticker->amount = amount;
    ticker->timer = 0;
    refreshed = true;
  }
  if (refreshed) return;
  // The others make room first, so the new notice takes the top place.
  for (auto& ticker : gui_ticker) ticker->MoveDown();
  gui_ticker.push_back(std::make_unique<GUI_Ticker>(thing, amount));
}

void GUI::updateTickers(GameTime time) {
  for (size_t i = 0; i < gui_ticker.size(); ++i) {
    GUI_Ticker& ticker = *gui_ticker[i];
    ticker.Update(time, place(Keys).Bottom());
    if (ticker.xOffset >= -300) continue;
    for (auto& other : gui_ticker) {
      // Those below close the gap, before the erase destroys the ticker that the reference names.
      if (other->yPosition > ticker.yPosition && other->timer < tickers::Shown) other->MoveUp();
    }
    // Stepping back makes the loop visit the ticker that moved into this place. At i = 0 the
    // unsigned index wraps round, and ++i brings it back to 0.
    gui_ticker.erase(gui_ticker.begin() + i--);
  }
}

// Gold stays on show for as long as it matters.
bool GUI::holdGoldTicker() {
  bool isThere = false;
  for (auto& ticker : gui_ticker) {
    if (ticker->thing != IngredientList::GoldCoin) continue;
    isThere = true;
    // A gold notice already leaving is not called back, though it still counts as there in the
    // result.
    if (ticker->timer < tickers::Shown) ticker->timer = 0;
  }
  return isThere;
}
