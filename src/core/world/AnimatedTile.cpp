/*
 * Builds scenery tiles from their sheet names, steps their frames and draws them. ReturnTile
 * derives size, solid base and feet from the name, then lets the presets overrule them; Update,
 * Draw, solidBox and cover work on those fields afterwards. Positions are in world pixels, while
 * offsets and solid sizes are in art pixels, four times as large in the world.
 */
#include "core/world/AnimatedTile.h"

#include <algorithm>

#include "core/world/Frames.h"
#include "core/world/LevelFile.h"
#include "core/world/Presets.h"
#include "framework/Content.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

void AnimTile::Update(GameTime time) {
  timer += time.ms;
  if (doesRotate) rotation += rotationSpeed;
  if (rotation > 360) rotation = 0;
  const bool isAground = floats && !Game1::hasSwitchedWater;
  // At 10 fps a step needs more than 100 ms. While the tide is out the timer keeps growing, so the
  // first update afterwards steps at once.
  if (fps > 0 && timer > 1000 / fps && !isAground) {
    timer = 0;
    frames::step(*this);
  }
}

void AnimTile::Draw(SpriteBatch& batch) {
  int light = 255 - dim;
  Vector2 corner(toInt(position.X), toInt(position.Y));
  // Pinning the feet rather than the corner keeps them in place when the scale is not 4.
  batch.Draw(sprite, {.at = corner + center * 4,
                      .cell = frames::cell(*this),
                      .colour = Color(light, light, light) * opacity,
                      .rotation = frames::rotation(*this),
                      .origin = center,
                      .scale = 1,
                      .effects = frames::mirroring(*this),
                      .depth = zDepth + additionalZdepth,
                      .stretch = {scale, scaleY}});
}

Rectangle AnimTile::solidBox() const {
  return {toInt(position.X) + offset.X * 4, toInt(position.Y) + offset.Y * 4, collWidth * 4, collHeight * 4};
}

Cover AnimTile::cover() const {
  return {.sheet = sprite,
          .cell = frames::cell(*this),
          .corner = {float(toInt(position.X)), float(toInt(position.Y))},
          .scale = {scale, scaleY},
          .mirrored = flipHorizontally,
          .upsideDown = flipVertically,
          .depth = zDepth + additionalZdepth};
}

AnimTile* AnimationsTypes::ReturnTile(std::string_view type) {
  AnimTile* tile = Lifetime::make<AnimTile>();
  tile->name = type;
  readSheetName(type, tile->width, tile->height, tile->totalFrames);
  // A 48x54 frame gets a 48x27 base, 27 down, with its feet at (24, 54).
  tile->collWidth = tile->width;
  tile->collHeight = tile->height / 2;
  tile->offset = {0, tile->height / 2};
  tile->center = Vector2(tile->width / 2, tile->height);
  Presets::apply(*tile);
  tile->sprite = Game1::content->Load<Texture>("Sprites/Animations/" + tile->name);
  return tile;
}
