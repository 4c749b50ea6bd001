#pragma once

#include <algorithm>

#include "framework/Values.h"
#include "state/Game1.h"

// What the pictures of scenery and lights have in common.
namespace frames {

// A picture can only be mirrored left to right: top to bottom is the same, turned by half.
template <class Picture>
SpriteEffects mirroring(const Picture& picture) {
  bool mirrored = picture.flipHorizontally != picture.flipVertically;
  return mirrored ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
}
template <class Picture>
float rotation(const Picture& picture) {
  return MathHelper::ToRadians(picture.rotation) + (picture.flipVertically ? MathHelper::Pi : 0);
}

// On to the next frame. Back and forth, the first and the last one show twice.
template <class Picture>
void step(Picture& picture) {
  picture.frame += picture.isPonging ? -1 : 1;
  if (Game1::Next(0, 100) < picture.flickerPercent)
    picture.frame = Game1::Next(0, std::max(1, picture.totalFrames));
  if (picture.frame > picture.totalFrames - 1) {
    picture.isPonging = picture.pingPong && picture.totalFrames > 0;
    picture.frame = picture.isPonging ? picture.totalFrames - 1 : 0;
  } else if (picture.frame < 0) {
    picture.isPonging = false;
    picture.frame = 0;
  }
}

// Where its frame lies on the sheet, which has two rows of fifteen at most.
template <class Picture>
Rectangle cell(const Picture& picture) {
  int frame = std::max(0, picture.frame);
  if (picture.frameOrder.size() >= 3) frame = picture.frameOrder[frame % picture.frameOrder.size()];
  frame = std::min(frame, 29);
  return {picture.texture_offset.X + frame % 15 * picture.width,
          picture.texture_offset.Y + frame / 15 * picture.height, picture.width, picture.height};
}

}  // namespace frames
