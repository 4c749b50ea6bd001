#pragma once

#include <stddef.h>

#include <cstdint>
#include <vector>

// What one pixel is made of: a material and one of its six shades, 0 the outline, 1 the darkest, 5 the
// highlight. 0 is an empty pixel. The highest byte tells how far a light has gone on to the next shade.
using Ink = std::uint32_t;

constexpr Ink Empty = 0;
constexpr Ink Hole = 0xffff;  // takes away what lies below

constexpr Ink inkOf(int material, int shade) { return Ink(material * 8 + shade + 1); }
constexpr Ink inkBetween(int material, double shade) {
  return inkOf(material, int(shade)) | Ink((shade - int(shade)) * 256) << 24;
}
constexpr int materialOf(Ink ink) { return int((ink & 0xffffff) - 1) / 8; }
constexpr int shadeOf(Ink ink) { return int((ink & 0xffffff) - 1) % 8; }
constexpr int beyondShade(Ink ink) { return int(ink >> 24); }

// Pixels whose colours are still open: the region decides them.
struct Picture {
  int width = 0, height = 0;
  std::vector<Ink> pixels;
  int lost = 0;  // pixels of its drawing for which it was too small
  int bare = 0;  // the longest straight edge for whose outline it was too small

  Picture() = default;
  Picture(int width, int height) : width(width), height(height), pixels(size_t(width) * height) {}

  bool holds(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
  Ink& at(int x, int y) { return pixels[size_t(y) * width + x]; }
  // Around the picture everything is empty.
  Ink ink(int x, int y) const { return holds(x, y) ? pixels[size_t(y) * width + x] : Empty; }

  // The last three paint only where something is. In a glaze or a stain, shade 3 leaves the shade below as it
  // is and the others move it; a glaze keeps the material below, too.
  enum Blend { Over, Under, Within, Glaze, Stain };
  void draw(const Picture& other, int x, int y, Blend how = Over);
  // How many pixels of another picture, its outline aside, would lie beyond the edge if it were drawn there.
  int wouldLose(const Picture& other, int x, int y) const;
  // The longest straight edge at which another picture would lose its outline if it were drawn there. Below,
  // where figures stand, it doesn't count.
  int wouldBare(const Picture& other, int x, int y) const;
  // Whether another picture would hide something if it were drawn there.
  bool wouldHide(const Picture& other, int x, int y) const;
  struct Box {
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Box&) const = default;
  };
  // The smallest box round everything that is drawn.
  Box inked() const;
  Picture mirrored() const;
  // A quarter to the right.
  Picture turned() const;
  Picture scaled(int percent) const;
  Picture leaning(int degrees, int x, int y) const;  // to the left, round that point
  Picture part(int x, int y, int width, int height) const;
  // Every shade but the outline's moved, at most to the darkest or the highlight.
  Picture shaded(int by) const;
  // One pixel around everything, at the corners only if asked, in the given shade of the material it touches.
  // It also lies on the material that is shadow.
  Picture outlined(int shade = 0, bool corners = false, int shadow = -1) const;
  // Every pixel in one ink.
  Picture silhouette(Ink ink) const;
  // The right edge in another material: two pixels wide where it looks up, none where it looks down.
  Picture rimmed(int material) const;
};

struct Drawing {
  Picture picture;
  int x = 0, y = 0;  // the anchor in it
};
