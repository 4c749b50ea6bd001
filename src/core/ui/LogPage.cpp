#include "core/ui/LogPage.h"

#include <algorithm>
#include <string>

#include "core/ui/Buttons.h"
#include "core/ui/PauseScreen.h"
#include "framework/Font.h"
#include "framework/Graphics.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace logPage {

constexpr Color Paper{75, 39, 21};

// Some characters stand for the buttons A to D; their pictures cover them.
void drawButtons(SpriteBatch& batch, std::string_view text, Vector2 at) {
  constexpr std::string_view marks = "#${^";
  bool japanese = Game1::Language == Japanese;
  const SpriteFont* font = japanese ? Game1::fontPS18 : Game1::fontPS12;
  size_t start = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '\n') {
      start = i + 1;
      at.Y += 26;
      continue;
    }
    size_t button = marks.find(text[i]);
    if (button == marks.npos) continue;
    Vector2 mark = at + Vector2{font->MeasureString(text.substr(start, i - start)).X, 0};
    if (japanese) {
      batch.Draw(Game1::square, {toInt(mark.X) + 2, toInt(mark.Y) - 1, 24, 26}, Paper);
      mark.Y += 8;
    }
    drawButton(batch, int(button), mark + Vector2{-4, -9});
  }
}

}  // namespace logPage

void drawLogPage(SpriteBatch& batch) {
  const Globaler& globals = *Game1::Globals;
  PauseScreen& pause = *Game1::Pauser;
  bool japanese = Game1::Language == Japanese;
  const SpriteFont* font = japanese ? Game1::fontPS18 : Game1::fontPS12;
  GraphicsDevice::SetRenderTarget(Game1::mapTarget);
  GraphicsDevice::Clear(logPage::Paper);
  batch.Begin();
  Vector2 at{4, 12 - pause.logInt};
  for (size_t i = 0; i < globals.log_text.size(); ++i) {
    const std::string& text = globals.log_text[i];
    batch.DrawString(font, text, at, Color::White);
    // The text begins with the speaker's name.
    batch.DrawString(font, globals.log_names[i], at, globals.log_colour[i]);
    logPage::drawButtons(batch, text, at);
    at.Y += font->MeasureString(text).Y + (japanese ? 16 : 12);
  }
  pause.logIntLast = std::max(pause.logInt + toInt(at.Y), 284);
  batch.End();
}
