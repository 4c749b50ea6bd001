/*
 * Draws the small pieces from which pages and the display build their prompts: button pictures,
 * outlined words, rows of hints and counts. The functions paint straight into the batch they are
 * given and keep nothing, so the order of calls is the order of layers, and a tag has to come
 * before what lies on it. Words beside a button go through buttons::Label, which translates them
 * and picks font and scale together, so that measured and drawn width agree.
 */
#include "core/ui/Buttons.h"

#include <algorithm>
#include <string>

#include "core/text/TextBox.h"
#include "framework/Font.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Translate.h"

void drawButton(SpriteBatch& batch, int button, Vector2 at, Color colour) {
  batch.Draw(Game1::masterTileset, {.at = at,
                                    .cell = {11 * button, 672 + 16 * Game1::ControllerButtonRow, 11, 12},
                                    .colour = colour,
                                    .scale = 3});
  // 5.5 and 4.5 are the middle of the cap's face in the picture's own dots; at scale 3 that is
  // 16.5 right of the corner and 13.5 below it.
  drawKeyLabel(batch, Pad::Button(Pad::A_Button + button), at + Vector2{5.5f, 4.5f} * 3, 3, colour);
}

void drawKeyLabel(SpriteBatch& batch, Pad::Button button, Vector2 middle, float dot, Color colour) {
  if (Game1::ControllerButtonRow == 0) return;
  const std::string label = Game1::KeyName(Pad::keyOf(button));
  // The font's dots are two pixels wide; its capitals are five high, begin with the third, and end in a gap.
  const int width = toInt(Game1::font0b->MeasureString(label).X) / 2 - 1;
  // The halving drops the remainder to keep the label on whole dots: widths 4 and 5 both begin 2.5
  // dots left of the middle, which from 5.5 is dot 3.
  const Vector2 corner = middle - Vector2{float(width / 2) + 0.5f, 4.5f} * dot;
  batch.DrawString(Game1::font0b, label,
                   {.at = corner, .colour = Color(34, 28, 48) * (float(colour.A) / 255), .scale = dot / 2});
}

void outlined(SpriteBatch& batch, const SpriteFont* font, std::string_view text, Vector2 at) {
  for (Vector2 by : {Vector2{2, 0}, Vector2{-2, 0}, Vector2{0, 2}, Vector2{0, -2}, Vector2{-2, 2},
                     Vector2{-2, -2}, Vector2{2, -2}, Vector2{2, 2}})
    batch.DrawString(font, text, {.at = at + by, .colour = Color::Black});
  batch.DrawString(font, text, {.at = at});
}

namespace buttons {

// The letters beside a button.
struct Label {
  explicit Label(std::string_view label) : text(TranslationLibrary::translate(label)) {}

  int width() const { return toInt(font->MeasureString(text).X * scale); }
  void draw(SpriteBatch& batch, Vector2 at, Color colour = Color::White) const {
    batch.DrawString(font, text, {.at = at + Vector2{44, 2}, .colour = colour, .scale = scale});
  }

  // Font and scale are initialised from this, so it has to stay declared before them.
  const bool isJapanese = Game1::Language == Japanese;
  const SpriteFont* font = isJapanese ? Game1::fontPS18 : Game1::font0b;
  const float scale = isJapanese ? 1 : 2;
  const std::string text;
};

}  // namespace buttons

void drawLabelledButton(SpriteBatch& batch, int button, std::string_view label, Vector2 at) {
  const buttons::Label words(label);
  drawTag(batch, {toInt(at.X) + 12, toInt(at.Y), words.width() + 44, 36});
  words.draw(batch, at);
  drawButton(batch, button, at);
}

void drawLegend(SpriteBatch& batch, std::initializer_list<Hint> hints, Vector2 middle) {
  constexpr int Beside = 38, Between = 28;  // the next button, the next use
  const auto widthOf = [](const Hint& hint) {
    return hint.label.empty() ? Beside : 44 + buttons::Label(hint.label).width() + Between;
  };
  // Each use with words adds a gap behind it, and starting below zero takes the last one back. A
  // bare button and one with words 60 wide make -28 + 38 + 132 = 142.
  int width = -Between;
  for (const Hint& hint : hints) width += widthOf(hint);
  Vector2 at{toInt(middle.X) - width / 2, toInt(middle.Y) - 18};
  drawTag(batch, {toInt(at.X) - 16, toInt(at.Y) - 4, width + 32, 44});
  for (const Hint& hint : hints) {
    const float opacity = hint.isPossible ? 1 : 0.4f;
    drawButton(batch, hint.button - Pad::A_Button, at, Color::White * opacity);
    const buttons::Label words(hint.label);
    if (!hint.label.empty())
      words.draw(batch, at + Vector2{0, words.isJapanese ? 2 : -4}, hint.colour * opacity);
    at.X += float(widthOf(hint));
  }
}

void drawCount(SpriteBatch& batch, int count, Vector2 at) {
  std::string text = std::to_string(count);
  // The text's own size is its origin, so the lower right corner stays at the point however many
  // digits there are.
  Vector2 end = Game1::font0b->MeasureString(text);
  for (Vector2 by : {Vector2{4, 0}, Vector2{-4, 0}, Vector2{0, 4}, Vector2{0, -4}})
    batch.DrawString(Game1::font0b, text, {.at = at + by, .colour = Color::Black, .origin = end, .scale = 2});
  batch.DrawString(Game1::font0b, text, {.at = at, .origin = end, .scale = 2});
}
