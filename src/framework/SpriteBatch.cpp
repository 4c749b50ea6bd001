/*
 * Passes all drawing on to the current Drawing, so the batch itself keeps nothing but the optional
 * recording. Pictures first get their missing cell and size filled in, then are recorded if
 * wanted, then handed on. Text is split into glyphs that go to the Drawing directly and so are
 * never recorded. A null picture or font draws nothing.
 */
#include "framework/SpriteBatch.h"

#include "framework/Drawing.h"
#include "framework/Font.h"

void SpriteBatch::Begin(SpriteSortMode mode, BlendState blend, const Matrix& transform) {
  Drawing::current().begin(mode, blend, transform);
}

void SpriteBatch::End() { Drawing::current().end(); }

void SpriteBatch::Draw(const Texture* texture, const DrawCall& call) {
  if (!texture) return;
  DrawCall whole = call;
  // The cell comes first, as the size may be taken from it. A picture of 64 by 32 with neither
  // given gets both as 64 by 32, and the usual scale of 4 makes it 256 by 128.
  if (call.cell == DrawCall::WholePicture) whole.cell = {0, 0, texture->Width, texture->Height};
  if (call.size == DrawCall::AsTheCell) whole.size = {whole.cell.Width, whole.cell.Height};
  // The record gets the completed call, with no placeholders left in it.
  if (record && texture == recorded) record->push_back(whole);
  // Not the picture changes, only the card's copy of it.
  Drawing::current().sprite(const_cast<Texture&>(*texture), whole);
}

void SpriteBatch::Draw(const Texture* texture, Rectangle to, Color colour, float depth) {
  // The scale must be 1 here, since its default of 4 would enlarge the rectangle.
  Draw(texture,
       {.at = {to.X, to.Y}, .colour = colour, .scale = 1, .depth = depth, .size = {to.Width, to.Height}});
}

void SpriteBatch::DrawString(const SpriteFont* font, std::string_view text, const TextCall& call) {
  if (!font) return;
  font->layOut(text, [&](const Glyph& glyph, Vector2 pen, int dot) {
    if (!glyph.page) return;
    // All glyphs share one position and differ in origin, so the text turns and scales as a whole.
    // With the pen at 20, left 1 and dot 2, the origin's x is -22, which puts the glyph 22 pixels
    // to the right before scaling.
    Drawing::current().sprite(*glyph.page,
                              {.at = call.at,
                               .cell = {glyph.pageX, glyph.pageY, glyph.width, glyph.height},
                               .colour = call.colour,
                               .rotation = call.rotation,
                               .origin = call.origin - pen - Vector2{glyph.left * dot, glyph.top * dot},
                               .scale = call.scale,
                               .depth = call.depth,
                               .stretch = call.stretch,
                               .size = {glyph.width * dot, glyph.height * dot}});
  });
}

void SpriteBatch::DrawString(const SpriteFont* font, std::string_view text, Vector2 at, Color colour) {
  DrawString(font, text, {.at = at, .colour = colour});
}
