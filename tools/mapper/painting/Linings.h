#pragma once

#include <array>

#include "mapper/masks/Masks.h"

// What runs along the edges of an area, by side: strips whose first row lies at the edge and whose length is
// repeated. Walls, their tops, borders, kerbs and the faces of pits are all linings.
using Lining = std::array<Picture, 4>;
inline Lining allRound(const Picture& strip) { return {strip, strip, strip, strip}; }

// Lays ink as it is drawn, but for the material "relief": that makes what is there lighter or darker, 3
// leaving it as it is. So one crack or groove fits every floor and wall. Over nothing it stays, as a veil.
class Brush {
 public:
  Brush(const Art& art, Picture& into) : into(into), relief(art.palette.find("relief")) {}
  void draw(const Picture& picture, int x, int y) const;
  // The strips meet in mitres at inner and outer corners, however different their depths. Returns what lies
  // further in.
  Mask line(const Mask& area, const Lining& lining) const;

 private:
  void lay(int x, int y, Ink ink) const;

  Picture& into;
  int relief;
};

Picture upsideDown(const Picture& picture);
// With as many of its rows as fit.
Picture squeezed(const Picture& picture, int height);
