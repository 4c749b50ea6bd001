/*
 * Draws small pieces of the interface into a batch that the caller begins and ends. Outlines come
 * from drawing the same text several times, shifted to the sides, before the text itself is laid
 * over them.
 */
#include "ui/buttons.h"

#include <string>

#include "framework/Font.h"
#include "framework/SpriteBatch.h"
#include "game/Game1.h"

void drawButton(SpriteBatch& batch, int button, Vector2 at, Color colour) {
  // Buttons lie side by side, 11 pixels apart, with one row per controller: button 2 in row 1 is
  // cut out at {22, 688}.
  batch.Draw(Game1::masterTileset, {.at = at,
                                    .cell = {11 * button, 672 + 16 * Game1::ControllerButtonRow, 11, 12},
                                    .colour = colour,
                                    .scale = 3});
}

void outlined(SpriteBatch& batch, const SpriteFont* font, std::string_view text, Vector2 at, float scale,
              Color colour, Color line) {
  for (Vector2 by : {Vector2{2, 0}, Vector2{-2, 0}, Vector2{0, 2}, Vector2{0, -2}, Vector2{-2, 2},
                     Vector2{-2, -2}, Vector2{2, -2}, Vector2{2, 2}})
    batch.DrawString(font, text, {.at = at + by, .colour = line, .scale = scale});
  batch.DrawString(font, text, {.at = at, .colour = colour, .scale = scale});
}

void drawCount(SpriteBatch& batch, int count, Vector2 at) {
  std::string text = std::to_string(count);
  // With the measured size as origin, `at` is the lower right corner, so longer numbers grow to
  // the left.
  Vector2 end = Game1::font0b->MeasureString(text);
  for (Vector2 by : {Vector2{4, 0}, Vector2{-4, 0}, Vector2{0, 4}, Vector2{0, -4}})
    batch.DrawString(Game1::font0b, text, {.at = at + by, .colour = Color::Black, .origin = end, .scale = 2});
  batch.DrawString(Game1::font0b, text, {.at = at, .origin = end, .scale = 2});
}
