/*
 * Turns a font file held in memory into glyphs of plain dots and packs them into texture pages. A
 * character goes from find() through indexOf() to drawn(), where FreeType renders it and keep()
 * copies its dots into a free cell; the font then remembers the glyph. Pages are never removed
 * while the program runs, so glyphs can point to them. A new glyph only marks its page as changed,
 * and the next load() sends it to the card.
 */
#include "platform/Typeface.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <deque>
#include <utility>

#include "platform/Gpu.h"

namespace {

// Glyphs of all fonts, as they come to be needed. Each has a cell of its own.
struct GlyphPage final : Texture {
  static constexpr int Side = 256, Cell = 16;  // small, as each new glyph sends all of it to the card

  GlyphPage() : picture(Side, Side) { Width = Height = Side; }
  void load() override {
    if (changed) Gpu::upload(*this, picture);
    changed = false;
  }

  Picture picture;
  int used = 0;
  bool changed = true;
};

// Puts a glyph on a page. `dot` tells whether there is one at a place.
template <class Dot>
void keep(Glyph& glyph, Dot dot) {
  // A deque, since adding a page must not move the earlier ones that glyphs point to. Each type of
  // `dot` has its own list, so the box shares no page with letters.
  static std::deque<GlyphPage> pages;
  constexpr int InARow = GlyphPage::Side / GlyphPage::Cell;
  if (pages.empty() || pages.back().used == InARow * InARow) pages.emplace_back();
  GlyphPage& page = pages.back();
  glyph.page = &page;
  // With 35 cells used, the next is column 3 of row 2 and starts at 48, 32.
  glyph.pageX = page.used % InARow * GlyphPage::Cell;
  glyph.pageY = page.used / InARow * GlyphPage::Cell;
  // A glyph larger than its cell loses its right and lower edge, or it would run into its
  // neighbours.
  glyph.width = std::min(glyph.width, GlyphPage::Cell);
  glyph.height = std::min(glyph.height, GlyphPage::Cell);
  ++page.used;
  page.changed = true;
  for (int y = 0; y < glyph.height; ++y) {
    for (int x = 0; x < glyph.width; ++x) {
      if (dot(x, y)) std::fill_n(page.picture.at(glyph.pageX + x, glyph.pageY + y), 4, std::uint8_t(255));
    }
  }
}

FT_Library library() {
  static const FT_Library made = [] {
    FT_Library library = nullptr;
    FT_Init_FreeType(&library);
    return library;
  }();
  return made;
}

}  // namespace

struct Typeface::Outlines {
  // This runs before the members go, so the face is closed while its bytes still exist.
  ~Outlines() {
    if (face) FT_Done_Face(face);
  }
  std::string bytes;  // which the face reads as long as it lives
  FT_Face face = nullptr;
};

Typeface::Typeface(std::string bytes, int size, int baseline, std::unordered_map<char32_t, int> codes)
    : outlines(std::make_unique<Outlines>()), codes(std::move(codes)), baseline(baseline) {
  // The bytes must be in their final place before the face opens on them. They stay there when the
  // Typeface is moved, as Outlines lies on the heap.
  outlines->bytes = std::move(bytes);
  FT_Face& face = outlines->face;
  if (FT_New_Memory_Face(library(), reinterpret_cast<const FT_Byte*>(outlines->bytes.data()),
                         FT_Long(outlines->bytes.size()), 0, &face) != 0) {
    face = nullptr;
  } else if (face->num_fixed_sizes > 0) {
    FT_Select_Size(face, 0);
    FT_Set_Charmap(face, face->charmaps[0]);
  } else {
    // At 72 dots per inch a point is one dot, so a `size` of 512 gives 8 dots.
    FT_Set_Char_Size(face, 0, size, 72, 72);
  }
}

bool Typeface::usable() const { return outlines->face; }

Typeface::Typeface(Typeface&&) = default;
Typeface::~Typeface() = default;

// 0 is FreeType's index for a missing glyph. With a table of codes, a character outside it counts
// as missing.
unsigned Typeface::indexOf(char32_t character) const {
  if (!outlines->face) return 0;
  if (codes.empty()) return FT_Get_Char_Index(outlines->face, character);
  auto code = codes.find(character);
  return code == codes.end() ? 0 : FT_Get_Char_Index(outlines->face, FT_ULong(code->second));
}

const Glyph* Typeface::find(char32_t character) {
  auto known = glyphs.find(character);
  if (known == glyphs.end()) {
    unsigned index = indexOf(character);
    if (!index) return nullptr;
    // Growing the map does not move its entries, so glyphs handed out earlier stay valid.
    known = glyphs.emplace(character, drawn(index)).first;
  }
  return &known->second;
}

Glyph Typeface::drawn(unsigned index) {
  Glyph glyph;
  if (FT_Load_Glyph(outlines->face, index, FT_LOAD_NO_HINTING) != 0) return glyph;
  FT_GlyphSlot slot = outlines->face->glyph;
  glyph.advance = int(slot->advance.x >> 6);
  if (slot->format == FT_GLYPH_FORMAT_OUTLINE) {
    // Some fonts are drawn a little beside the dots they mean.
    FT_BBox box;
    FT_Outline_Get_CBox(&slot->outline, &box);
    // Moves an edge to 5/64 before a whole dot: from 3 it goes to -5, from 30 to 59.
    auto snap = [](FT_Pos at) { return ((at + 37) & ~63) - 5 - at; };
    FT_Outline_Translate(&slot->outline, snap(box.xMin), snap(box.yMin));
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_MONO) != 0) return glyph;
  }
  const FT_Bitmap& dots = slot->bitmap;
  glyph.left = slot->bitmap_left;
  // FreeType counts up from the baseline, a glyph down from the line's top: baseline 10 and
  // bitmap_top 7 give 3.
  glyph.top = baseline - slot->bitmap_top;
  glyph.width = int(dots.width);
  glyph.height = int(dots.rows);
  // A space has no dots and gets no page, but keeps its advance.
  if (glyph.width && glyph.height)
    keep(glyph, [&](int x, int y) { return dots.buffer[y * dots.pitch + x / 8] >> (7 - x % 8) & 1; });
  return glyph;
}

const Glyph& Typeface::box() {
  static const Glyph box = [] {
    Glyph glyph{.width = 7, .height = 7, .advance = 8};
    keep(glyph, [](int x, int y) { return x % 6 == 0 || y % 6 == 0; });
    return glyph;
  }();
  return box;
}

void Typeface::stamp(const Glyph& glyph, Picture& picture, int x, int y) {
  if (!glyph.page) return;
  Picture& page = static_cast<GlyphPage*>(glyph.page)->picture;
  for (int row = 0; row < glyph.height; ++row) {
    for (int column = 0; column < glyph.width; ++column) {
      int atX = x + glyph.left + column, atY = y + glyph.top + row;
      if (atX < 0 || atY < 0 || atX >= picture.width || atY >= picture.height) continue;
      if (page.at(glyph.pageX + column, glyph.pageY + row)[3])
        std::fill_n(picture.at(atX, atY), 3, std::uint8_t(0));
    }
  }
}
