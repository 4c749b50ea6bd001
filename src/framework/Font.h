#pragma once

#include <string_view>

#include "framework/Utf8.h"
#include "framework/Values.h"
#include "platform/Typeface.h"

// One of the game's pixel fonts, made by ContentManager::LoadSpriteFont. Text is UTF-8.
class SpriteFont {
 public:
  explicit SpriteFont(std::string_view path);

  // Width and height in pixels as it is drawn at scale 1. "\n" parts lines, which are LineSpacing apart.
  Vector2 MeasureString(std::string_view text) const;
  int pixelSize() const { return pointSize == 18 ? 24 : 16; }

  // Calls place(glyph, where its line's top left pen position is, pixels a dot) for each character.
  template <class Place>
  void layOut(std::string_view text, Place place) const;

  std::string_view fontName;  // "Font04", "PressStart", or empty, which looks like the latter
  int pointSize = 12;
  int LineSpacing = 12;

 private:
  // The fonts that are asked for a character, one after the other, and how large their dots are.
  struct Source {
    Typeface* face = nullptr;
    int dot = 0;
  };
  Source sources[4];
};

template <class Place>
void SpriteFont::layOut(std::string_view text, Place place) const {
  Vector2 pen;
  while (!text.empty()) {
    char32_t character = nextCharacter(text);
    if (character == U'\r') continue;
    if (character == U'\n') {
      pen = {0, pen.Y + float(LineSpacing)};
      continue;
    }
    const Glyph* glyph = nullptr;
    int dot = sources[0].dot;
    for (const Source& source : sources) {
      if (!source.face || !(glyph = source.face->find(character))) continue;
      dot = source.dot;
      break;
    }
    if (!glyph) glyph = &Typeface::box();
    place(*glyph, pen, dot);
    pen.X += float(glyph->advance * dot);
  }
}
