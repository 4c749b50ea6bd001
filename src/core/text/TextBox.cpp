/*
 * Boxes are put together from nine parts of the master tileset, each sized for its place. A tag is
 * such a box with a fixed picture, while a clock's tag is only measured here.
 */
#include "core/text/TextBox.h"

#include "framework/SpriteBatch.h"
#include "state/Game1.h"

void drawTextBox(SpriteBatch& batch, Point sheetCorner, int partSize, Rectangle box, Vector2 towards,
                 float scale, Color colour, float depth) {
  // A corner takes four times its size in the sheet. A box therefore needs eight parts each way,
  // 32 for a tag, or its middle gets a negative size.
  const int corner = 4 * partSize;
  const int lefts[] = {0, corner, box.Width - corner}, tops[] = {0, corner, box.Height - corner};
  const int widths[] = {corner, box.Width - 2 * corner, corner};
  const int heights[] = {corner, box.Height - 2 * corner, corner};
  // All nine share one anchor, the box's corner plus `towards`, and differ in their origin, so
  // they shrink together about that point.
  for (int column = 0; column < 3; ++column)
    for (int row = 0; row < 3; ++row)
      batch.Draw(Game1::masterTileset, {.at = Vector2{box.X, box.Y} + towards,
                                        .cell = {sheetCorner.X + partSize * column,
                                                 sheetCorner.Y + partSize * row, partSize, partSize},
                                        .colour = colour,
                                        .origin = towards - Vector2{lefts[column], tops[row]},
                                        .scale = scale,
                                        .depth = depth,
                                        .size = {widths[column], heights[row]}});
}

void drawTag(SpriteBatch& batch, Rectangle box, Color colour, float depth) {
  drawTextBox(batch, {436, 96}, 4, box, {}, 1, colour, depth);
}

Rectangle clockTag(int width) { return {(Game1::ScreenWidth - width) / 2, 56, width, 48}; }
