/*
 * Draws and shapes the texts of menus. The three drawing functions differ in the origin they take
 * from the measured text, which decides what part of it lies at the given point. Whoever takes the
 * font from here needs the scale as well, since the two are chosen together.
 */
#include "state/MenuText.h"

#include "framework/Font.h"
#include "framework/SpriteBatch.h"
#include "framework/Utf8.h"
#include "state/Game1.h"
#include "state/Translate.h"

const SpriteFont* menuText::font() { return Game1::Language == Japanese ? Game1::fontPS12 : Game1::fontPS18; }

float menuText::scale() { return Game1::Language == Japanese ? 2 : 1; }

void menuText::centred(SpriteBatch& batch, const SpriteFont* font, std::string_view text, Vector2 at,
                       float scale, Color colour) {
  batch.DrawString(font, text,
                   {.at = at, .colour = colour, .origin = font->MeasureString(text) / 2, .scale = scale});
}

void menuText::beginningAt(SpriteBatch& batch, const SpriteFont* font, std::string_view text, Vector2 at,
                           float scale, Color colour) {
  // Halved in height alone, so the text starts at the point and is centred on its line.
  const Vector2 origin{0, font->MeasureString(text).Y / 2};
  batch.DrawString(font, text, {.at = at, .colour = colour, .origin = origin, .scale = scale});
}

void menuText::endingAt(SpriteBatch& batch, const SpriteFont* font, std::string_view text, Vector2 at,
                        float scale, Color colour) {
  batch.DrawString(font, text,
                   {.at = at, .colour = colour, .origin = font->MeasureString(text), .scale = scale});
}

std::string menuText::wrapped(const SpriteFont* font, std::string_view text, float width) {
  // Cut by characters, as a cut between bytes could split one in UTF-8.
  std::u32string whole = characters(text);
  if (TranslationLibrary::breaksAnywhere(text)) TranslationLibrary::widen(whole);
  std::string rows;
  for (const auto& [start, end] : TranslationLibrary::rows(whole, *font, width))
    rows += (start > 0 ? "\n" : "") + utf8(whole.substr(start, end - start));
  return rows;
}

std::string menuText::upperCase(std::string text) {
  for (std::size_t i = 0; i < text.size(); ++i) {
    unsigned char c = text[i];
    // In UTF-8 the letters from à to þ are C3 followed by A0 to BE, and their capitals lie 32
    // lower, too: é is C3 A9, É is C3 89. BF stays out, because ÿ would turn into ß.
    bool isAccented = i > 0 && text[i - 1] == '\xC3' && c >= 0xA0 && c <= 0xBE;
    if (isAccented || (c >= 'a' && c <= 'z')) text[i] = char(c - 32);
  }
  return text;
}
