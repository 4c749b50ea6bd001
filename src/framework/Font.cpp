#include "framework/Font.h"

#include <algorithm>
#include <optional>
#include <string>
#include <unordered_map>
#include <utility>

#include "framework/Log.h"
#include "platform/Files.h"

namespace {

std::string fontFile(const std::string& name) {
  std::string path = Files::contentFolder() + "/fonts/" + name, error;
  std::optional<std::string> bytes = Files::read(path, &error);
  if (!bytes) Logger::LogError("The font file " + path + " cannot be read: " + error);
  return bytes.value_or("");
}

Typeface made(const std::string& name, int size, int baseline, std::unordered_map<char32_t, int> codes = {}) {
  std::string bytes = fontFile(name);
  bool empty = bytes.empty();
  Typeface face(std::move(bytes), size, baseline, std::move(codes));
  if (!empty && !face.usable()) Logger::LogError("The font file " + name + " is damaged");
  return face;
}

// The characters of the Japanese standard JIS X 0208, in rows of 94 as in a text file.
std::unordered_map<char32_t, int> japaneseCodes(const std::string& table) {
  std::unordered_map<char32_t, int> codes;
  int row = 0x21, column = 0x21;
  for (std::string_view rest = table; !rest.empty();) {
    char32_t character = nextCharacter(rest);
    if (character != U'\n')
      codes.emplace(character, row << 8 | column++);
    else
      ++row, column = 0x21;
  }
  return codes;
}

// Both Latin fonts stand on a grid of 8 dots. Japanese has a font for each size, as its dots cannot be
// halved.
Typeface& pressStart() {
  static Typeface face = made("PressStart2P_400Regular.ttf", 8 * 64, 8);
  return face;
}
// Its accented letters, drawn anew: its own are squeezed, so that the capitals look like small letters.
Typeface& accents() {
  static Typeface face = made("accents.bdf", 0, 7);
  return face;
}
// What can be mistaken in it, drawn anew.
Typeface& plain() {
  static Typeface face = made("plain.bdf", 0, 7);
  return face;
}
Typeface& tiny() {
  static Typeface face = made("tiny5-latin-400-normal.woff", 8 * 64, 7);
  return face;
}
Typeface& tinyExtended() {
  static Typeface face = made("tiny5-latin-ext-400-normal.woff", 8 * 64, 7);
  return face;
}
Typeface& japanese16() {
  static Typeface face = made("dotgothic16-japanese-400-normal.woff", 1036, 14);
  return face;
}
Typeface& japanese24() {
  static Typeface face = made("mplus_j12r.pcf.gz", 0, 11, japaneseCodes(fontFile("mplus_j12r.txt")));
  return face;
}

}  // namespace

SpriteFont::SpriteFont(std::string_view path) {
  if (path == "font04_12") {
    fontName = "Font04";
    sources[0] = {&plain(), 2};
    sources[1] = {&tiny(), 2};
    sources[2] = {&tinyExtended(), 2};
    sources[3] = {&japanese16(), 1};
    return;
  }
  if (path == "fontPS_12" || path == "fontPS_18") fontName = "PressStart";
  if (path == "fontPS_18") pointSize = 18;
  sources[0] = {&accents(), pixelSize() / 8};
  sources[1] = {&pressStart(), pixelSize() / 8};
  sources[2] = pointSize == 18 ? Source{&japanese24(), 2} : Source{&japanese16(), 1};
}

Vector2 SpriteFont::MeasureString(std::string_view text) const {
  if (text.empty()) return {};
  float width = 0;
  layOut(text, [&](const Glyph& glyph, Vector2 pen, int dot) {
    width = std::max(width, pen.X + float(glyph.advance * dot));
  });
  return {width, float(std::count(text.begin(), text.end(), '\n') * LineSpacing + pixelSize())};
}
