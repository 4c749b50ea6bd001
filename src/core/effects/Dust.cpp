#include "core/effects/Dust.h"

#include <algorithm>
#include <cmath>

#include "core/player/Player.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace dust {

Color grey() {
  int shade = Game1::Next(180, 255);
  return {shade, shade, shade};
}

// What rises from the ground at a place: earth and grass as they are, but in the sun. Floors and carpets have
// less of their colour, and on pale stone it is almost white, or it would not be seen.
Color ground(Vector3 at, float sun = 0.5f) {
  const Color floor = Game1::CurrentLevel->colourAt(at);
  const auto [darkest, lightest] = std::minmax({floor.R, floor.G, floor.B});
  if (darkest > 110 && lightest - darkest < 64) sun = 0.9f;
  const float grey = float(floor.R + floor.G + floor.B) / 3, dull = floor.G > floor.B + 16 ? 0 : 0.7f;
  const auto lit = [&](int part, float most) {
    return toInt(MathHelper::Lerp(MathHelper::Lerp(float(part), grey, dull), most, sun));
  };
  return {lit(floor.R, 255), lit(floor.G, 250), lit(floor.B, 230)};
}

// White dust is dusty, except in the snow.
Color tint(Color colour, Vector3 at) {
  if (colour != Color::White || Game1::Show_Rain > 3) return colour;
  const Color dusty = grey();
  return at.Y < 16 ? ground(at, float(dusty.R) / 400) : dusty;
}

}  // namespace dust

P_Dust::P_Dust(Vector3 at, Vector3 velocity, Vector3 size, Color colour, int shape, int zadd) {
  Position = at;
  Velocity = velocity;
  const bool isSquare = (shape == Any ? Game1::Next(1, 3) : shape) == Square;
  speck = colour.R == colour.G && colour.G == colour.B ? Speck::Dust : speckOf(colour);
  Colour = isSquare ? dust::tint(colour, at) : dust::ground(at);
  Size = isSquare ? size : Vector3{4, 0, 4};
  if (!isSquare) Scale = float(Game1::Next(2, 5));
  const int grown = isSquare ? Game1::Next(3, 12) : Game1::Next(4, 8);
  scaleThis(float(grown), Game1::RandomFloat(20, 50, 100), true, 0, 0);
  Zdepth = ownDepth() + float(zadd);
}

void P_Dust::Update(GameTime time) {
  tweener.Update(time.seconds * 0.7f * Game1::TimeDelta);
  damp(Velocity.X, 0.07f * Game1::TimeDelta, 0.2f);
  damp(Velocity.Z, 0.07f * Game1::TimeDelta, 0.2f);
  Position += Velocity * (0.7f * Game1::TimeDelta);
  // A single pixel widens as it fades.
  if (Alpha < 0.5f && Size.X == 1) Size.X = Size.Z = 2;
  if (Alpha < 0.1f) Alive = false;
}

void kickUpDust(Vector3 at, Vector3 velocity, int aside) {
  for (int i = 0; i < 5; ++i) {
    const Vector3 from{toInt(at.X) + Game1::Next(-aside, aside), 0, toInt(at.Z) + Game1::Next(-16, 16)};
    const Vector3 drift{Game1::RandomFloat(-100, 100, 80), 0, Game1::RandomFloat(-100, 100, 80)};
    spawn<P_Dust>(from, drift - Vector3{velocity.X, 0, velocity.Z} * 0.2f, Vector3{2, 0, 2}, Color::White,
                  P_Dust::Any, -12);
  }
}

P_DustWalk::P_DustWalk(Vector3 at, Vector3 velocity, Vector3 size, Color colour)
    : Particle(at, velocity, size, dust::tint(colour, at)) {
  if (toInt(at.X) % 2) Se = SpriteEffects::FlipHorizontally;
  tweener.tween(this, 0.5f, 0.3f).to(Alpha, 0);
}

void P_DustWalk::Update(GameTime time) {
  tweener.Update(time.seconds * Game1::TimeDelta);
  damp(Velocity.X, 0.1f * Game1::TimeDelta, 0.2f);
  damp(Velocity.Z, 0.1f * Game1::TimeDelta, 0.2f);
  Position += Velocity * Game1::TimeDelta;
  frameIsOver(toInt(float(time.ms) * Game1::TimeDelta), 120);
  if (Alpha < 0.1f) Alive = false;
}

void P_DustWalk::Draw(SpriteBatch& batch) {
  constexpr float Behind = 16;  // whoever raises it
  const float depth = Zdepth + Position.Z - Behind;
  const Rectangle cell{1280 + 14 * std::min(Frame, 5), 528, 14, 10};
  // Its shadow, or it would be lost on pale paving.
  batch.Draw(Game1::masterTileset, {.at = standing(Position) + Vector2{0, 4},
                                    .cell = cell,
                                    .colour = Color::Black * (0.5f * Alpha * Alpha),
                                    .origin = {7, 9},
                                    .effects = Se,
                                    .depth = depth - 1});
  drawCell(batch, cell, {7, 9}, depth);
}

P_Spark::P_Spark(Vector3 at, Vector3 velocity, Color colour) : Particle(at, velocity, {1, 0, 1}, colour) {}

void P_Spark::Update(GameTime) {
  Alpha -= 0.3f;
  if (!Stopped) Position += Velocity;
  if (Alpha < 0.1f) Alive = false;
}

// It goes out, but does not fade.
void P_Spark::Draw(SpriteBatch& batch) {
  batch.Draw(Game1::square,
             {.at = standing(Position), .colour = Colour, .origin = {1, 1}, .depth = Zdepth + Position.Z});
}

P_Streak::P_Streak(Vector3 from, Vector3 step) {
  Position = from;
  Velocity = step;
  Alpha = 0.6f;
}

void P_Streak::Update(GameTime) {
  Alpha -= 0.05f * Game1::TimeDelta;
  if (Alpha < 0.05f) Alive = false;
}

void P_Streak::Draw(SpriteBatch& batch) {
  constexpr float Behind = 32;  // whatever draws it
  const Vector2 way = standing(Velocity);
  batch.Draw(Game1::square, {.at = standing(Position),
                             .colour = Colour * Alpha,
                             .rotation = std::atan2(way.Y, way.X),
                             .origin = {0, 4},
                             .scale = 1,
                             .depth = Position.Z - Behind,
                             .size = {toInt(way.Length()), Alpha > 0.4f ? 8 : 4}});
}

void P_Blood::Update(GameTime) {
  Alpha -= 0.01f;
  fall(false);
  if (Alpha < 0.1f) Alive = false;
}

DirtPuff::DirtPuff(Vector3 at) {
  Position = at;
  Velocity = {Game1::RandomFloat(-100, 100, 300), Game1::RandomFloat(0, 100, 300),
              Game1::RandomFloat(-100, 100, 300)};
  Scale = Game1::RandomFloat(200, 300, 100);
  Alpha = Game1::RandomFloat(70, 90, 100);
}

void DirtPuff::Update(GameTime time) {
  tweener.Update(time.seconds);
  damp(Velocity.X, 0.001f, 0.1f);
  damp(Velocity.Z, 0.001f, 0.1f);
  if (Velocity.Y > 0) Velocity.Y -= 0.001f;
  Position += Velocity;
  Scale += 0.02f;
  Alpha -= 0.008f;
  if (Alpha < 0.05f) Alive = false;
}

void DirtPuff::Draw(SpriteBatch& batch) { drawCell(batch, {496, 0, 16, 16}, {8, 8}, Position.Z - Zdepth); }

P_Footprint::P_Footprint(Vector3 at, int frame, float rotation, int startX) : startX(startX) {
  Position = at;
  Frame = frame;
  Rotation = rotation;
  Zdepth = Game1::RandomFloat(500, 900, 100);
  Alpha = startX ? 0.6f : float(Game1::player->InWaterTimer) / 5000 - 0.2f;
}

void P_Footprint::Update(GameTime) {
  Alpha -= 0.005f;
  if (Alpha < 0.05f) Alive = false;
}

void P_Footprint::Draw(SpriteBatch& batch) {
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {320 + startX + 16 * Frame, 0, 16, 16},
                                    .colour = Color::White * Alpha,
                                    .rotation = Rotation,
                                    .origin = {8, 8},
                                    .depth = Zdepth});
}

void CeilingDust::Update(GameTime time) {
  if (!frameIsOver(time.ms, 60)) return;
  Vector2 view = Game1::Camera->finalPosition;
  for (int i = 0; i < 10; ++i) {
    int x = toInt(view.X) + Game1::Next(-Game1::ScreenWidth / 2, Game1::ScreenWidth / 2);
    int z = toInt(view.Y) + Game1::Next(-Game1::ScreenHeight / 2 - 100, 0);
    Vector3 at{x + Game1::Next(-32, 32), 0, z};
    spawn<P_CeilingDust>(at, Vector3{0, Game1::RandomFloat(-200, -10, 100), 0}, Vector3::One);
    at.X = float(x + Game1::Next(-32, 32));
    spawn<P_Dust>(at, Vector3{0, Game1::RandomFloat(-200, -10, 100), 0}, Vector3::One, Color::White,
                  P_Dust::Square);
  }
  if (Frame > 4) Alive = false;
}

P_CeilingDust::P_CeilingDust(Vector3 at, Vector3 velocity, Vector3 size)
    : Particle(at, velocity, size, dust::grey()) {}

void P_CeilingDust::Update(GameTime) {
  damp(Velocity.X, 0.1f, 0.2f);
  damp(Velocity.Z, 0.1f, 0.2f);
  Position += {Velocity.X, 2 * Velocity.Y, Velocity.Z};
  Alpha -= 0.01f;
  if (Alpha < 0.1f) Alive = false;
}
