/*
 * Paints a page in layers: drawSheet dims the game and lays the sheet, so it has to come first,
 * and wells, pictures and words go over it in the order of the calls. Callers give places counted
 * from the sheet's corner, and TopLeft is added here. The pictures of items and ingredients are
 * found by their enum's value, and Japanese text has fonts and heights of its own.
 */
#include "core/ui/Parchment.h"

#include <algorithm>
#include <string>

#include "core/text/TextBox.h"
#include "core/ui/Buttons.h"
#include "framework/Font.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/MenuText.h"
#include "state/Translate.h"

void parchment::drawSheet(SpriteBatch& batch) {
  batch.Draw(Game1::square, {0, 0, Game1::ScreenWidth, Game1::ScreenHeight}, Color::Black * 0.5f);
  // Its shadow, in which the edge of a room that is hardly larger is lost.
  for (int out = 4; out <= 16; out += 4)
    batch.Draw(Game1::square, {168 - out, 44 - out, 952 + 2 * out, 632 + 2 * out}, Color::Black * 0.35f);
  // At four times its size the cell is 952 by 632 and lies at 168, 44, the very place the shadows
  // are drawn round; if one changes, the other must follow.
  draw(batch, {{1566, 644, 238, 158}}, 8, 4);
}

void parchment::draw(SpriteBatch& batch, const Cell& what, float x, float y) {
  batch.Draw(Game1::masterTileset, {.at = TopLeft + Vector2{x, y},
                                    .cell = what.cell,
                                    .colour = what.colour,
                                    .origin = what.origin,
                                    .scale = what.scale,
                                    .effects = what.effects});
}

void parchment::drawWell(SpriteBatch& batch, int x, int y, int width, int height) {
  drawTextBox(batch, {452, 96}, 4, {toInt(TopLeft.X) + x, toInt(TopLeft.Y) + y, width, height});
}

// The item's value is its column, 32 wide, so the order of ItemList must be that of the pictures.
void parchment::drawItem(SpriteBatch& batch, ItemList item, float x, float y, float scale, Color colour) {
  draw(batch, {.cell = {32 * int(item), 592, 32, 32}, .origin = {16, 16}, .colour = colour, .scale = scale},
       x, y);
}

void parchment::drawIngredient(SpriteBatch& batch, IngredientList thing, float x, float y, Color colour) {
  draw(batch, {{20 * int(thing), 624, 20, 20}, {10, 10}, colour}, x, y);
}

void parchment::drawCount(SpriteBatch& batch, int count, float x, float y) {
  const Vector2 end = TopLeft + Vector2{x + 40, y + 48};
  // The frame of the box leaves out a corner for it.
  const int width = std::max(2 * toInt(Game1::font0b->MeasureString(std::to_string(count)).X), 12);
  const int left = toInt(end.X) - width - 8, top = toInt(end.Y) - 32;
  batch.Draw(Game1::square, {left, top, width + 8, 20}, Color{205, 152, 91});
  batch.Draw(Game1::square, {left + 4, top + 4, width + 8, 28}, Color{42, 24, 34});
  ::drawCount(batch, count, end);
}

void parchment::tintCount(SpriteBatch& batch, int count, float x, float y, Color colour) {
  // The same end as in drawCount, so that the coloured digits cover the first ones.
  menuText::endingAt(batch, Game1::font0b, std::to_string(count), TopLeft + Vector2{x + 40, y + 48}, 2,
                     colour);
}

const SpriteFont* parchment::bodyFont() {
  return Game1::Language == Japanese ? Game1::fontPS18 : Game1::fontPS12;
}

void parchment::write(SpriteBatch& batch, const SpriteFont* font, std::string_view text, float x, float y,
                      Color colour, float scale) {
  batch.DrawString(font, text, {.at = TopLeft + Vector2{x, y}, .colour = colour, .scale = scale});
}

void parchment::writeTitle(SpriteBatch& batch, const SpriteFont* font, std::string_view title, float y) {
  constexpr int Middle = 486;
  // Half the plate's width: a title 240 wide gets 152, a short one 136, so the plate is at least
  // 272 wide.
  const int half = toInt(font->MeasureString(title).X / 2), plate = std::max(half + 32, 136);
  drawTextBox(batch, {420, 96}, 4, {toInt(TopLeft.X) + Middle - plate, toInt(TopLeft.Y) + 36, 2 * plate, 48});
  write(batch, font, title, float(Middle - half), y);
}

void parchment::writeHeading(SpriteBatch& batch, std::string_view heading, float x, float y) {
  const std::string words = TranslationLibrary::translate(heading);
  const float half = bodyFont()->MeasureString(words).X / 2;
  write(batch, bodyFont(), words, x - half, Game1::Language == Japanese ? y - 7 : y, Gold);
}

void parchment::writeName(SpriteBatch& batch, std::string_view name, float x, float y, float width,
                          float smaller, Color colour) {
  // These letters are taller, and the words short.
  if (Game1::Language == Japanese) return write(batch, Game1::fontPS18, name, x, y - 10, colour);
  // A name just as wide as the box still fits. For Japanese neither width nor smaller is looked
  // at.
  bool fits = Game1::fontPS12->MeasureString(name).X <= width;
  write(batch, Game1::fontPS12, name, x, y, colour, fits ? 1 : smaller);
}
