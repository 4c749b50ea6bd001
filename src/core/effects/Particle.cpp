/*
 * Gives all particles their common tools: a hit box, tweens for growing and fading, a simple fall,
 * a frame clock and two ways of drawing. Subclasses call these from their own Update and Draw, and
 * nothing here runs by itself. The tools share the particle's fields: frameIsOver() uses Timer and
 * Frame, fall() uses Velocity and Stopped, and the tweens write Scale and Alpha. A subclass that
 * uses one of these for itself must take care that they do not collide.
 */
#include "core/effects/Particle.h"

#include <algorithm>
#include <cmath>

#include "framework/List.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Motion.h"

List<Ref<Particle>> Game1::Particles;
Ref<Particle> Game1::rflower;

Particle::Particle() : Particle(Game1::RandomFloat(1, 999, 1000)) {}

Particle::Particle(float depth) : Colour(Color::White), Zdepth(depth) {}

Particle::Particle(Vector3 at, Vector3 velocity, Vector3 size, Color colour) : Particle() {
  Position = at;
  Velocity = velocity;
  Size = size;
  Colour = colour;
  Zdepth = ownDepth();
}

// Size is counted in quarters of the box: a Size.X of 6 reaches 12 to each side and is 24 wide.
// Height plays no part, so a particle in the air covers the ground below it.
Rectangle Particle::GetRectangle() const {
  int across = toInt(Size.X), along = toInt(Size.Z);
  return {toInt(Position.X) - 2 * across, toInt(Position.Z) - 2 * along, 4 * across, 4 * along};
}

void Particle::scaleThis(float scaleTo, float time, bool fadeOut, int repeat, float delay) {
  // Ends the earlier tweens first, as two at once would both write Scale and Alpha.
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
  // Gravity stops adding once the fall is at 10 per update or faster.
  if (Velocity.Y > -10) Velocity.Y -= 0.5f;
  Position += Velocity;
  if (Position.Y >= 0) return;
  Position.Y = 0;
  // Must be decided before the speed is turned round below. Landing at -8 it bounces up with 4; at
  // -3 or slower it stays down, as it would otherwise hop in ever smaller steps.
  Stopped = !bounces || Velocity.Y >= -3;
  Velocity.Y *= -0.5f;
}

// Moves on by one frame at most and drops the time left over: with a limit of 70 and steps of 16
// ms a frame lasts 80. Frame only grows, so the caller wraps it.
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

namespace specks {

// The sunny side of something shaded, so that the whole of it has the colour. Black stays black.
Color lit(Color colour) {
  // The brighter the colour, the more light is mixed in, up to 0.6. (0, 100, 0) has a share of
  // about 0.24 and becomes (60, 136, 47). Blue goes only towards 200, for a warm light, but is not
  // lowered if it is above that.
  const float sun = 0.6f * float(std::max({colour.R, colour.G, colour.B})) / 255;
  const auto mix = [&](int of, float with) { return toInt(MathHelper::Lerp(float(of), with, sun)); };
  return {mix(colour.R, 255), mix(colour.G, 255), mix(colour.B, float(std::max(colour.B, 200)))};
}

}  // namespace specks

Particle::Speck Particle::speckOf(Color colour) {
  // Sand is asked for first, since a shade such as (180, 160, 130) would otherwise count as dark
  // and become a drop.
  const bool isSand = colour.R > colour.G && colour.G > colour.B && colour.B > 120;
  if (isSand) return Speck::Dust;
  const bool isDark = std::max({colour.R, colour.G, colour.B}) < 190;
  const bool isGreen = colour.G > std::max(colour.R, colour.B) + 60;
  return isDark || isGreen ? Speck::Drop : Speck::Spark;
}

void Particle::drawSpeck(SpriteBatch& batch, Speck speck, Vector3 at) const {
  constexpr int Cell = 9, Sizes = 6;
  constexpr float Taper = 1.5f;
  float width = Scale * Size.X / 4;
  if (width <= 0) return;
  int row = int(speck), quarters = 0;
  // Full width down to an Alpha of two thirds, then ever thinner: at 0.4 it has 0.6 of its width.
  if (speck == Speck::Spark || speck == Speck::Drop) width *= std::min(Taper * Alpha, 1.f);
  if (speck == Speck::Spark) {
    // A star if it hardly moves, else four rows of streaks, each a sixteenth further round.
    const Vector2 flight = standing(Velocity);
    if (flight.X * flight.X + flight.Y * flight.Y > 4) {
      // The mask turns negative angles into 0 to 15. Four drawn directions and quarter turns cover
      // them all: 6 takes the third streak, turned once, and -1 becomes 15, the fourth streak,
      // turned three times.
      const long sixteenths = std::lround(std::atan2(flight.Y, flight.X) * 8 / MathHelper::Pi) & 15;
      row += 1 + int(sixteenths % 4);
      quarters = int(sixteenths / 4);
    }
  }
  const int size = std::clamp(toInt(width + 0.5f), 1, Sizes);
  // Most are far smaller than their cell, and there may be hundreds: its empty border is not drawn.
  const int border = (Sizes - size) / 2, span = Cell - 2 * border;
  // Size 2 has a border of 2 and a span of 5, so the cell starts at 1168 + 9 + 2 = 1179. The same
  // is cut from each side, so the middle stays on `at`.
  batch.Draw(Game1::masterTileset,
             {.at = standing(at),
              .cell = {1168 + Cell * (size - 1) + border, 480 + Cell * row + border, span, span},
              .colour = (speck == Speck::Drop ? specks::lit(Colour) : Colour) * Alpha,
              .rotation = float(quarters) * MathHelper::PiOver2,
              .origin = Vector2{span, span} / 2,
              .depth = Zdepth + Position.Z});
}
