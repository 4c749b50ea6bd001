#pragma once

#include <memory>
#include <string>
#include <unordered_map>

struct Picture;
struct Texture;

// A glyph is made of dots. Its place counts in dots from where the pen stands, at the top of the line.
struct Glyph {
  Texture* page = nullptr;  // none: nothing to see
  int pageX = 0, pageY = 0, width = 0, height = 0;
  int left = 0, top = 0;
  int advance = 0;
};

// A pixel font, drawn dot by dot however it is stored.
class Typeface {
 public:
  // From a font file's bytes. `size` is the height of the design in 64ths of a dot, `baseline` how many dots
  // below the top of the line letters stand. `codes` tells the numbers of characters in a font without
  // Unicode.
  Typeface(std::string bytes, int size, int baseline, std::unordered_map<char32_t, int> codes = {});
  Typeface(Typeface&&);
  ~Typeface();

  bool usable() const;
  const Glyph* find(char32_t);                              // null if this font lacks it
  static const Glyph& box();                                // stands for what no font has
  static void stamp(const Glyph&, Picture&, int x, int y);  // paints it black into a picture

 private:
  struct Outlines;

  unsigned indexOf(char32_t) const;
  Glyph drawn(unsigned index);

  std::unique_ptr<Outlines> outlines;
  std::unordered_map<char32_t, int> codes;
  std::unordered_map<char32_t, Glyph> glyphs;
  int baseline;
};
