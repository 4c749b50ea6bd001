#include "core/effects/Particle.h"

#include "framework/List.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Motion.h"

List<Ref<Particle>> Game1::Particles;
Ref<Particle> Game1::rflower;

Particle::Particle() : Colour(Color::White), Zdepth(Game1::RandomFloat(1, 999, 1000)) {}

Rectangle Particle::GetRectangle() const {
  int across = toInt(Size.X), along = toInt(Size.Z);
  return {toInt(Position.X) - 2 * across, toInt(Position.Z) - 2 * along, 4 * across, 4 * along};
}

void Particle::scaleThis(float scaleTo, float time, bool fadeOut, int repeat, float delay) {
  tweener.finish();
  Tween& tween = tweener.tween(this, time, delay).to(Scale, scaleTo).to(Alpha, fadeOut ? 0 : 1);
  tween.repeat(repeat).reflect().ease(Ease::SineOut);
  if (fadeOut) tween.then(this, [this] { Alive = false; });
}

void Particle::warble() { tweener.tween(this, 0.4f).to(Scale, 5).ease(Ease::SineInOut).forever().reflect(); }

float Particle::ownDepth() { return Game1::RandomFloat(500, 1000, 500); }

void Particle::fall(bool bounces) {
  if (Stopped) return;
  damp(Velocity.X, 0.25f, 0.2f);
  damp(Velocity.Z, 0.25f, 0.2f);
  if (Velocity.Y > -10) Velocity.Y -= 0.5f;
  Position += Velocity;
  if (Position.Y >= 0) return;
  Position.Y = 0;
  Stopped = !bounces || Velocity.Y >= -3;
  Velocity.Y *= -0.5f;
}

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
