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
#include "framework/Content.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Translate.h"

namespace alchemyPicture {

using namespace parchment;
using TranslationLibrary::translate;

// What dries under the upper edge, and what stands on the lower one.
void drawKitchen(SpriteBatch& batch) {
  Texture* kitchen = Game1::content->Load<Texture>("Sprites/alchemy");
  // Both strips come from one sheet, one below the other: rows 0 to 25 hang at the top, rows 26 to
  // 39 stand at the bottom.
  batch.Draw(kitchen, {.at = TopLeft + Vector2{40, 36}, .cell = {0, 0, 222, 26}});
  batch.Draw(kitchen, {.at = TopLeft + Vector2{40, 548}, .cell = {0, 26, 222, 14}});
}

}  // namespace alchemyPicture

void AlchemyStation::Draw(SpriteBatch& batch) {
  // The sheet comes first because everything else lies on it, the kitchen strips included.
  parchment::drawSheet(batch);
  if (menuState == Alchemy) alchemyPicture::drawKitchen(batch);
  drawTitle(batch);
  drawIngredients(batch, wanted());
  if (menuState == Alchemy)
    drawPot(batch);
  else
    drawCounter(batch);
}

void AlchemyStation::drawTitle(SpriteBatch& batch) const {
  using namespace alchemyPicture;
  // Indexed by menuState, so the order must be that of MenuStates.
  constexpr std::string_view titles[] = {"Alchemy", "Sell Fish", "Sell Flowers"};
  std::string title = translate(titles[menuState]);
  // Only the counters' titles change to the smaller font, and only outside English and Japanese;
  // the pot's title keeps the large one in every language.
  bool isLong = menuState != Alchemy && Game1::Language != English && Game1::Language != Japanese;
  writeTitle(batch, isLong ? Game1::fontPS12 : Game1::fontPS18, title,
             isLong                        ? 54
             : Game1::Language == Japanese ? 45
                                           : 50);
}

void AlchemyStation::drawPot(SpriteBatch& batch) const {
  using namespace alchemyPicture;
  drawName(batch, 508, 148);
  drawRecipes(batch, 228);
  // What goes into a potion stands in one row, under the recipes' columns: four things and a bottle.
  constexpr float Row = 504, Bottle = 860;
  draw(batch, {{464, 400, 82, 22}}, 508, Row - 40);
  // This cell is the right end of the one before: 522 + 24 and 464 + 82 both come to 546.
  draw(batch, {{522, 400, 24, 22}}, 812, Row - 40);  // its last place once more
  // The recipe is drawn before the ingredients, from the same starting point, so that what she has
  // really put in comes on top. Four ingredients stand at 556, 632, 708 and 784, and the next step
  // of 76 gives the bottle's 860.
  drawRecipe(batch, 556, Row);
  for (size_t i = 0; i < ingredients.size(); ++i)
    drawIngredient(batch, ingredients[i], 556 + 76 * float(i), Row);
  const auto& items = Game1::player->Inventory;
  // Each empty bottle takes an entry of its own in the inventory, so counting entries counts
  // bottles.
  const int bottles = int(std::count(items.begin(), items.end(), ItemList::Jar_Empty));
  drawItem(batch, ItemList::Jar_Empty, Bottle, Row, emptyJarScale);
  drawCount(batch, bottles, Bottle, Row);
  // Without a bottle the zero is tinted red and the bottle darkened. The dark copy uses the same
  // emptyJarScale, so it still fits while refuse makes the bottle swell.
  if (bottles == 0) {
    tintCount(batch, 0, Bottle, Row, Color::Red * 0.9f);
    drawItem(batch, ItemList::Jar_Empty, Bottle, Row, emptyJarScale, Color::Black * 0.3f);
  }

  const bool isFull = ingredients.size() == 4;
  // In the recipes one press does everything, so the button says Brew there even while the pot is
  // empty. canChoose decides whether it is shown as usable, by the same rules that choose follows.
  const Hint put{Pad::A_Button, isFull || selectingPotions ? "Brew" : "Add", canChoose(),
                 isFull && oneSecondTimer > 500 ? Color{200, 200, 200} : Color::White};
  const Hint close{Pad::B_Button, "Close"};
  if (ingredients.empty())
    drawLegend(batch, {put, close}, LowerEdge);
  else
    drawLegend(batch, {put, {Pad::C_Button, "Remove"}, close}, LowerEdge);
}

// She and whoever buys, as they stand behind the sheet.
void AlchemyStation::drawShop(SpriteBatch& batch) const {
  constexpr Rectangle Frame{520, 296, 376, 252};
  constexpr int Rim = 12;
  // The camera looks at the middle of the screen, so half a screen less is its upper left corner.
  // Taking that from her place in the world gives her place within satTarget.
  const Vector2 corner = Game1::Camera->finalPosition - Vector2{Game1::ScreenWidth, Game1::ScreenHeight} / 2;
  const Vector2 her = lying(Game1::player->Position) - corner;
  const int width = Frame.Width - 2 * Rim, height = Frame.Height - 2 * Rim;
  parchment::drawWell(batch, Frame.X, Frame.Y, Frame.Width, Frame.Height);
  // The cut-out is 352 by 228, the frame less its rim on both sides. She stands in the middle of
  // its width, and its lower edge lies 20 pixels below her position.
  batch.Draw(Game1::satTarget, {.at = parchment::TopLeft + Vector2{Frame.X + Rim, Frame.Y + Rim},
                                .cell = {toInt(her.X) - width / 2, toInt(her.Y) + 20 - height, width, height},
                                .scale = 1});
}

void AlchemyStation::drawCounter(SpriteBatch& batch) const {
  using namespace alchemyPicture;
  // The count on the heads-up display rolls towards what she has; this one with it.
  drawIngredient(batch, IngredientList::GoldCoin, 112, 68);
  write(batch, Game1::fontPS18, std::to_string(Game1::player->Gold - Game1::Gui->SubtractGold), 148, 60);

  drawName(batch, 520, 136);
  draw(batch, {{320, 343, 94, 18}}, 520, 216);
  const IngredientList* chosen = chosenIngredient();
  // The cursor may be on nothing, hence the test for null. wanted() itself needs none: it is null
  // only at the pot, and Draw comes here only for the counters.
  bool isWanted = chosen && wanted()(*chosen);
  if (isWanted) {
    drawIngredient(batch, IngredientList::GoldCoin, 590, 252);
    write(batch, Game1::fontPS18, std::to_string(price(*chosen)), 630, 244);
    if (!collection::isSold(*chosen) && oneSecondTimer < 500) {
      const bool isLong = Game1::Language == French, japanese = Game1::Language == Japanese;
      write(batch, isLong ? Game1::fontPS12 : Game1::fontPS18, translate("NEW!"),
            isLong || japanese ? 720 : 732, japanese ? 238 : 244);
    }
  }
  drawShop(batch);
  drawLegend(batch, {{Pad::A_Button, "Sell", isWanted}, {Pad::B_Button, "Close"}}, LowerEdge);
}
