#pragma once

#include <string_view>

#include "framework/Values.h"

// One of the game's pixel fonts, made by ContentManager::LoadSpriteFont. Text is UTF-8.
class SpriteFont {
 public:
  explicit SpriteFont(std::string_view path);

  // Width and height in pixels as it is drawn at scale 1; lines are parted by "\n".
  Vector2 MeasureString(std::string_view text) const;
  int pixelSize() const { return pointSize == 18 ? 24 : 16; }

  std::string_view fontName;  // "Font04", "PressStart", or empty, which looks like the latter
  int pointSize = 12;
  int LineSpacing = 12;  // for those who lay out lines themselves
};
