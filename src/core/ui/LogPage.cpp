/*
 * Paints the log of what was said into Game1::mapTarget, scrolled by the pause screen's logInt,
 * and writes the length of the whole log back to logIntLast. Texts and rules come first; then
 * strips of the ground colour cover rows cut by the upper or lower end, and button pictures go on
 * top of what remains. The target is still set on return, so the caller has to switch it before
 * drawing elsewhere.
 */
#include "core/ui/LogPage.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "core/ui/Buttons.h"
#include "core/ui/Parchment.h"
#include "core/ui/PauseScreen.h"
#include "framework/Font.h"
#include "framework/Graphics.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/Translate.h"

namespace logPage {

constexpr Color Ground{53, 26, 18}, Rule{138, 74, 34};
constexpr int RowHeight = 26, Width = 766, Height = 284;

// With its keys, which are higher than the letters, and their tails.
bool isSeenWhole(float y, const SpriteFont* font) {
  constexpr float Above = 9, Below = 6;
  return y >= Above && y + float(font->pixelSize()) + Below <= Height;
}

// Above what begins at that height.
void drawRule(SpriteBatch& batch, float y) { batch.Draw(Game1::square, {0, toInt(y) - 7, Width, 2}, Rule); }

// What was told stays in its language: the signs of Japanese begin with these bytes.
bool isJapanese(std::string_view text) {
  // In UTF-8, accented Latin letters and curly quotes begin with lower bytes. The cast matters
  // because char may be signed, and such bytes would then be negative.
  return std::ranges::any_of(text, [](char byte) { return static_cast<unsigned char>(byte) >= 0xE3; });
}
const SpriteFont* fontOf(std::string_view text) {
  return isJapanese(text) ? Game1::fontPS18 : Game1::fontPS12;
}

// Some characters stand for the buttons A to D; their pictures cover them.
void drawButtons(SpriteBatch& batch, std::string_view text, Vector2 at) {
  constexpr std::string_view marks = "#${^";
  const SpriteFont* font = fontOf(text);
  size_t start = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '\n') {
      start = i + 1;
      at.Y += RowHeight;
      continue;
    }
    // The position in marks is the button's number, so '{' gives 2. The bytes of longer UTF-8
    // characters never equal one of these marks.
    size_t button = marks.find(text[i]);
    if (button == marks.npos || !isSeenWhole(at.Y, font)) continue;
    // Only the part of this line before the mark is measured, hence the start kept at each line
    // break.
    Vector2 mark = at + Vector2{font->MeasureString(text.substr(start, i - start)).X, 0};
    if (isJapanese(text)) {
      batch.Draw(Game1::square, {toInt(mark.X) + 2, toInt(mark.Y) - 1, 24, 26}, Ground);
      mark.Y += 8;
    }
    drawButton(batch, int(button), mark + Vector2{-4, -9});
  }
}

}  // namespace logPage

void drawLogPage(SpriteBatch& batch) {
  const Globaler& globals = *Game1::Globals;
  PauseScreen& pause = *Game1::Pauser;
  constexpr float Gap = 12, JapaneseGap = 16;
  GraphicsDevice::SetRenderTarget(Game1::mapTarget);
  GraphicsDevice::Clear(logPage::Ground);
  batch.Begin();
  Vector2 at{10, 12 - pause.logInt};
  float top = 0, bottom = logPage::Height;  // of the rows that are seen whole
  std::vector<std::pair<std::string_view, Vector2>> texts;
  if (globals.log_text.empty()) {
    const std::string empty = TranslationLibrary::translate("Empty");
    batch.DrawString(logPage::fontOf(empty), empty, at, parchment::Faint);
  }
  for (size_t i = 0; i < globals.log_text.size(); ++i) {
    const std::string& text = globals.log_text[i];
    const SpriteFont* font = logPage::fontOf(text);
    batch.DrawString(font, text, at, Color::White);
    // The text begins with the speaker's name.
    batch.DrawString(font, globals.log_names[i], at, globals.log_colour[i]);
    texts.emplace_back(text, at);
    const float end = at.Y + font->MeasureString(text).Y;
    // Goes through the rows to find the cut ones. Those in the upper half push top below
    // themselves, and the last wins as y grows; in the lower half the highest sets bottom.
    for (; at.Y < end; at.Y += float(font->LineSpacing)) {
      if (logPage::isSeenWhole(at.Y, font)) continue;
      if (at.Y < logPage::Height / 2)
        top = at.Y + float(font->LineSpacing);
      else
        bottom = std::min(bottom, at.Y);
    }
    at.Y = end + (logPage::isJapanese(text) ? JapaneseGap : Gap);
    logPage::drawRule(batch, at.Y);
  }
  // at.Y already contains -logInt, so adding it back gives a length that does not change with
  // scrolling. It has to be read before the loop below moves at.Y on.
  pause.logIntLast = std::max(pause.logInt + toInt(at.Y), logPage::Height);
  while ((at.Y += logPage::RowHeight + Gap) < logPage::Height) logPage::drawRule(batch, at.Y);
  if (top > 0) batch.Draw(Game1::square, {0, 0, logPage::Width, toInt(top) - 4}, logPage::Ground);
  batch.Draw(Game1::square, {0, toInt(bottom) - 4, logPage::Width, logPage::Height}, logPage::Ground);
  // The pictures reach higher than the letters, so they have to follow the strips, which would cut
  // them.
  for (const auto& [text, place] : texts) logPage::drawButtons(batch, text, place);
  batch.End();
}
