/*
 * Shared tools for particles: timed scaling and fading, a frame clock, and drawing from the
 * tileset or as a plain square. A subclass calls them from its own update and draw steps.
 */
#include "effects/Particle.h"

#include "framework/SpriteBatch.h"
#include "game/Game1.h"

Particle::Particle() : Colour(Color::White), Zdepth(Game1::RandomFloat(1, 999, 1000)) {}

Rectangle Particle::GetRectangle() const {
  int across = toInt(Size.X), along = toInt(Size.Z);
  return {toInt(Position.X) - 2 * across, toInt(Position.Z) - 2 * along, 4 * across, 4 * along};
}

void Particle::scaleThis(float scaleTo, float time, bool fadeOut, int repeat, float delay) {
  // Earlier tweens are finished first, or two of them could pull at Scale and Alpha together.
  tweener.finish();
  Tween& tween = tweener.tween(this, time, delay).to(Scale, scaleTo).to(Alpha, fadeOut ? 0 : 1);
  tween.repeat(repeat).reflect().ease(Ease::SineOut);
  if (fadeOut) tween.then(this, [this] { Alive = false; });
}

// At most one frame passes per call, and time beyond the limit is dropped. With 16 ms steps and a
// limit of 80, the sixth call returns true, at 96. Frame is not wrapped here.
bool Particle::frameIsOver(int ms, int limit) {
  Timer += float(ms);
  if (Timer <= float(limit)) return false;
  Timer = 0;
  ++Frame;
  return true;
}

void Particle::drawCell(SpriteBatch& batch, Rectangle cell, Vector2 origin, float depth) const {
  batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                    .cell = cell,
                                    .colour = Colour * Alpha,
                                    .rotation = Rotation,
                                    .origin = origin,
                                    .scale = Scale,
                                    .effects = Se,
                                    .depth = depth});
}

void Particle::drawSquare(SpriteBatch& batch, Vector2 origin) const {
  batch.Draw(Game1::square, {.at = standing(Position),
                             .colour = Colour * Alpha,
                             .origin = origin,
                             .scale = Scale,
                             .depth = Zdepth + Position.Z,
                             .size = {toInt(Size.X), toInt(Size.Z)}});
}
