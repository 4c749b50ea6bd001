// What the alchemy station and the two counters look like.

#include <algorithm>
#include <string>

#include "core/player/Collection.h"
#include "core/player/Player.h"
#include "core/ui/AlchemyStation.h"
#include "core/ui/Buttons.h"
#include "core/ui/GUI.h"
#include "core/ui/Parchment.h"
#include "core/world/Camera.h"
#include "framework/Font.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Translate.h"

namespace alchemyPicture {

using namespace parchment;
using TranslationLibrary::translate;

// What a button does; pale if it can't now.
void drawPrompt(SpriteBatch& batch, int button, std::string_view label, float x, float y,
                bool isPossible = true, Color colour = Color::White) {
  const float opacity = isPossible ? 1 : 0.4f;
  drawButton(batch, button, TopLeft + Vector2{x + 4, y + 2}, Color::White * opacity);
  writeName(batch, translate(label), x + 54, y + 15, 160, 0.85f, colour * opacity);
}

}  // namespace alchemyPicture

void AlchemyStation::Draw(SpriteBatch& batch) {
  parchment::drawSheet(batch);
  drawTitle(batch);
  drawIngredients(batch, wanted());
  if (menuState == Alchemy)
    drawPot(batch);
  else
    drawCounter(batch);
}

void AlchemyStation::drawTitle(SpriteBatch& batch) const {
  using namespace alchemyPicture;
  constexpr std::string_view titles[] = {"Alchemy", "Sell Fish", "Sell Flowers"};
  std::string title = translate(titles[menuState]);
  bool isLong = menuState != Alchemy && Game1::Language != English && Game1::Language != Japanese;
  writeTitle(batch, isLong ? Game1::fontPS12 : Game1::fontPS18, title,
             isLong                        ? 54
             : Game1::Language == Japanese ? 45
                                           : 50);
}

void AlchemyStation::drawPot(SpriteBatch& batch) const {
  using namespace alchemyPicture;
  drawRecipes(batch, 184);
  drawName(batch, 560, 152);  // its plate stands on their shelf
  draw(batch, {{464, 400, 82, 22}}, 530, 404);
  drawRecipe(batch, 578, 444);
  for (size_t i = 0; i < ingredients.size(); ++i)
    drawIngredient(batch, ingredients[i], 578 + 76 * float(i), 444);

  const auto& items = Game1::player->Inventory;
  draw(batch, {{400, 272, 22, 20}, {11, 10}}, 588, 532);
  drawItem(batch, ItemList::Jar_Empty, 588, 532, emptyJarScale);
  drawCount(batch, int(std::count(items.begin(), items.end(), ItemList::Jar_Empty)), 588, 532);

  bool isFull = ingredients.size() == 4;
  bool isDark = isFull ? oneSecondTimer > 500 : canMakePotion();
  drawPrompt(batch, 0, isFull || canMakePotion() ? "Brew" : "Add", 700, 496, canChoose(),
             isDark ? Color{200, 200, 200} : Color::White);
  if (!ingredients.empty()) drawPrompt(batch, 2, "Remove", 700, 544);
}

// She and whoever buys, as they stand behind the sheet.
void AlchemyStation::drawShop(SpriteBatch& batch) const {
  constexpr Rectangle Frame{520, 296, 376, 276};
  constexpr int Rim = 12;
  const Vector2 corner = Game1::Camera->finalPosition - Vector2{Game1::ScreenWidth, Game1::ScreenHeight} / 2;
  const Vector2 her = lying(Game1::player->Position) - corner;
  const int width = Frame.Width - 2 * Rim, height = Frame.Height - 2 * Rim;
  parchment::drawWell(batch, Frame.X, Frame.Y, Frame.Width, Frame.Height);
  batch.Draw(Game1::satTarget, {.at = parchment::TopLeft + Vector2{Frame.X + Rim, Frame.Y + Rim},
                                .cell = {toInt(her.X) - 100, toInt(her.Y) + 20 - height, width, height},
                                .scale = 1});
}

void AlchemyStation::drawCounter(SpriteBatch& batch) const {
  using namespace alchemyPicture;
  // The count on the heads-up display rolls towards what she has; this one with it.
  drawIngredient(batch, IngredientList::GoldCoin, 112, 68);
  write(batch, Game1::fontPS18, std::to_string(Game1::player->Gold - Game1::Gui->SubtractGold), 148, 60);

  drawName(batch, 560, 168);
  draw(batch, {{320, 343, 94, 18}}, 520, 216);
  drawIngredient(batch, IngredientList::GoldCoin, 590, 252);
  const IngredientList* chosen = chosenIngredient();
  bool isWanted = chosen && wanted()(*chosen);
  if (isWanted) {
    write(batch, Game1::fontPS18, std::to_string(price(*chosen)), 630, 244);
    if (!collection::isSold(*chosen) && oneSecondTimer < 500) {
      const bool isLong = Game1::Language == French, japanese = Game1::Language == Japanese;
      write(batch, isLong ? Game1::fontPS12 : Game1::fontPS18, translate("NEW!"),
            isLong || japanese ? 720 : 732, japanese ? 238 : 244);
    }
  }
  drawShop(batch);
  // Over the picture's corner, as wide as the longer word.
  const auto width = [](std::string_view label) {
    return toInt(bodyFont()->MeasureString(translate(label)).X) + 80;
  };
  drawWell(batch, 696, 460, std::max({208, width("Sell"), width("Close")}), 120);
  drawPrompt(batch, 0, "Sell", 710, 470, isWanted);
  drawPrompt(batch, 1, "Close", 710, 518);
}
