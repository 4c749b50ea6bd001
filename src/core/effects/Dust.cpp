/*
 * Makes the small things that come off the ground or hang in the air: dust, clods, sparks,
 * streaks, prints and falling grit. The helpers in the dust namespace take colours from the floor
 * at a place, so that one kind of puff suits grass, carpet and pale stone. Apart from CeilingDust,
 * which counts frames, the particles live by Alpha: an update or a tween lowers it, and below a
 * small limit they clear Alive. The functions that kick things up keep no state; they choose
 * places and speeds and spawn such particles.
 */
#include "core/effects/Dust.h"

#include <algorithm>
#include <cmath>

#include "core/effects/Water.h"
#include "core/player/Doorway.h"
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

// How much a floor looks like pale stone, from 0 to 1.
float paleness(Color floor) {
  // Only a floor with little colour counts. {180, 170, 150} has a spread of 30 and (150 - 110) /
  // 32 is over 1, so it gives 1; {90, 160, 60} has a spread of 100 and gives 0.
  const auto [darkest, lightest] = std::minmax({floor.R, floor.G, floor.B});
  return lightest - darkest < 64 ? std::clamp(float(darkest - 110) / 32, 0.f, 1.f) : 0;
}

// What rises from the ground at a place: earth and grass as they are, but in the sun. Floors and carpets have
// less of their colour, and on pale stone it is almost white, or it would not be seen.
Color ground(Vector3 at, float sun = 0.5f) {
  // Each part is first drawn towards grey by dull, then towards its own limit by sun. Earth of
  // {100, 80, 50} keeps its colour and becomes about {177, 165, 140}; a grey of 200 is fully pale,
  // so sun is 0.9 and it becomes about {249, 245, 227}. The lower limit for blue keeps the result
  // warm.
  const Color floor = Game1::CurrentLevel->colourAt(at);
  sun = MathHelper::Lerp(sun, 0.9f, paleness(floor));
  const float grey = float(floor.R + floor.G + floor.B) / 3, dull = floor.G > floor.B + 16 ? 0 : 0.7f;
  const auto lit = [&](int part, float most) {
    return toInt(MathHelper::Lerp(MathHelper::Lerp(float(part), grey, dull), most, sun));
  };
  return {lit(floor.R, 255), lit(floor.G, 250), lit(floor.B, 230)};
}

// White dust is dusty, except in the snow.
Color tint(Color colour, Vector3 at) {
  // Only exact white is replaced, so a caller who wants another colour gets just that.
  if (colour != Color::White || Game1::Show_Rain > 3) return colour;
  const Color dusty = grey();
  // Near the ground the random grey serves as the strength of the sun, from 0.45 to about 0.63, so
  // that neighbouring motes differ.
  return at.Y < 16 ? ground(at, float(dusty.R) / 400) : dusty;
}

}  // namespace dust

P_Dust::P_Dust(Vector3 at, Vector3 velocity, Vector3 size, Color colour, int shape, int zadd) {
  Position = at;
  Velocity = velocity;
  const bool isSquare = (shape == Any ? Game1::Next(1, 3) : shape) == Square;
  // The kind of speck follows from the colour that was asked for, not from the tinted one below,
  // which is seldom an even grey.
  speck = colour.R == colour.G && colour.G == colour.B ? Speck::Dust : speckOf(colour);
  // A round puff ignores the colour it is given and takes that of the ground.
  Colour = isSquare ? dust::tint(colour, at) : dust::ground(at);
  Size = isSquare ? size : Vector3{4, 0, 4};
  if (!isSquare) Scale = float(Game1::Next(2, 5));
  const int grown = isSquare ? Game1::Next(3, 12) : Game1::Next(4, 8);
  scaleThis(float(grown), Game1::RandomFloat(20, 50, 100), true, 0, 0);
  // A smaller depth lies further back, so a negative zadd, such as the -12 of kickUpDust(), puts
  // the mote behind.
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
    // A fifth of the speed is taken off the random drift: at a speed of 5 along X the dust moves 1
    // the other way on average, and so trails behind.
    spawn<P_Dust>(from, drift - Vector3{velocity.X, 0, velocity.Z} * 0.2f, Vector3{2, 0, 2}, Color::White,
                  P_Dust::Any, -12);
  }
}

P_DustWalk::P_DustWalk(Vector3 at, Vector3 velocity, Vector3 size, Color colour)
    : Particle(at, velocity, size, dust::tint(colour, at)) {
  // A billow is turned by the way it flies. Small dust is turned by whether its X is odd, so that
  // prints in a row do not look alike.
  if (size.X > 1 ? velocity.X > 0 : toInt(at.X) % 2 != 0) Se = SpriteEffects::FlipHorizontally;
  tweener.tween(this, 0.5f, 0.3f).to(Alpha, 0);
}

void P_DustWalk::Update(GameTime time) {
  tweener.Update(time.seconds * Game1::TimeDelta);
  damp(Velocity.X, 0.1f * Game1::TimeDelta, 0.2f);
  damp(Velocity.Z, 0.1f * Game1::TimeDelta, 0.2f);
  Position += Velocity * Game1::TimeDelta;
  // Only the count of frames matters here, so the result is dropped. Time is scaled as the
  // movement is, and both slow down together.
  frameIsOver(toInt(float(time.ms) * Game1::TimeDelta), 120);
  if (Alpha < 0.1f) Alive = false;
}

void P_DustWalk::Draw(SpriteBatch& batch) {
  constexpr float Behind = 16;      // whoever raises it
  constexpr float BelowHer = 2.9f;  // as she leaves a room
  const float depth = leavesDownwards(*Game1::player) ? BelowHer : Zdepth + Position.Z - Behind;
  // The sheet has six moments; the last one is held until the dust has faded.
  const int moment = std::min(Frame, 5);
  const bool isBillow = Size.X > 1;
  const Rectangle cell =
      isBillow ? Rectangle{1400 + 24 * moment, 552, 24, 16} : Rectangle{1280 + 14 * moment, 528, 14, 10};
  const Vector2 origin = isBillow ? Vector2{12, 14} : Vector2{7, 9};
  // Its shadow, or it would be lost on pale paving.
  batch.Draw(Game1::masterTileset, {.at = standing(Position) + Vector2{0, 4},
                                    .cell = cell,
                                    .colour = Color::Black * (0.5f * Alpha * Alpha),
                                    .origin = origin,
                                    .effects = Se,
                                    .depth = depth - 1});
  drawCell(batch, cell, origin, depth);
}

P_Clod::P_Clod(Vector3 at, Vector3 velocity, Color soil, Color top, bool isSmall)
    : Particle(at, velocity, Vector3::One, soil), top(top) {
  Row = isSmall ? 2 : 0;
  // Draw() caps the opacity at 1, so a clod stays solid for its first 25 updates in the air. Once
  // it lies still it loses 0.08 instead of 0.02, and from 1 it is gone after 12 more.
  Alpha = 1.5f;
}

void P_Clod::Update(GameTime time) {
  fall(true);
  // Large clods go through four looks: row 0, row 1, then both again mirrored. Small ones keep row
  // 2 and do not tumble.
  if (!Stopped && frameIsOver(time.ms, 60) && Row < 2) {
    Row = Frame % 2;
    Se = Frame % 4 < 2 ? SpriteEffects::None : SpriteEffects::FlipHorizontally;
  }
  Alpha -= Stopped ? 0.08f : 0.02f;
  if (Alpha < 0.1f) Alive = false;
}

void P_Clod::Draw(SpriteBatch& batch) {
  constexpr float Behind = 20;  // the dust that flies with it
  DrawCall part{.at = standing(Position),
                .cell = {1400 + 7 * Row, 568, 7, 7},
                .colour = Colour * std::min(Alpha, 1.f),
                .origin = {3, 5},
                .effects = Se,
                .depth = Zdepth + Position.Z - Behind};
  batch.Draw(Game1::masterTileset, part);
  // What lies on top has its own cell just below the soil in the sheet, and is drawn second over
  // the same spot.
  part.cell.Y += 7;
  part.colour = top * std::min(Alpha, 1.f);
  batch.Draw(Game1::masterTileset, part);
}

namespace hooves {

// The range runs to both sides, from -most to most.
float upTo(int most) { return Game1::RandomFloat(-100, 100, 100) * float(most); }

Vector3 flight(Vector3 back, bool hard) {
  const Vector3 way{upTo(4), Game1::RandomFloat(300, hard ? 750 : 500, 100), upTo(3)};
  // Between 0.2 and 1.2 of the backward push is used, so a back of length 5 gives 1 to 6, and the
  // sideways scatter comes on top.
  return back * Game1::RandomFloat(20, 120, 100) + way;
}

void splash(Vector3 hoof, Vector3 back, bool hard) {
  spawn<WaterRipple>(hoof, 2, hard ? 5.f : 3.f);
  for (int i = hard ? 12 : 5; i > 0; --i) {
    const int size = Game1::Next(1, 4);
    spawn<P_WaterSquare>(hoof, flight(back, hard), Vector3{size, 0, size}, Color::LightBlue);
  }
}

void dig(Vector3 hoof, Vector3 back, bool hard) {
  const Color floor = Game1::CurrentLevel->colourAt(hoof);
  const bool isTurf = floor.G > floor.R && floor.G > floor.B;  // with earth under it
  const Color dusty = isTurf ? Color{238, 226, 192} : Color::White;
  const Vector3 rises{0, 0.5f, 0}, beside{upTo(12), 0, upTo(4)};
  if (hard) spawn<P_DustWalk>(hoof, back * 0.5f + rises, Vector3{2, 0, 2}, dusty);
  spawn<P_DustWalk>(hoof + beside - back * 3, back * 0.2f + rises, Vector3::One, dusty);
  // Pale stone gives off dust, but no pieces break out of it.
  if (dust::paleness(floor) > 0.5f) return;
  const Color soil = isTurf ? Color{150, 104, 66} : Color{floor.R * 4 / 5, floor.G * 4 / 5, floor.B * 4 / 5};
  const Color top = isTurf ? dust::ground(hoof, 0.2f) : soil;
  // Only a hard push on turf tears out large clods: of its five, the last two, where i is 2 and 1.
  for (int i = hard ? 5 : 2; i > 0; --i)
    spawn<P_Clod>(hoof, flight(back, hard), soil, top, !isTurf || !hard || i > 2);
}

}  // namespace hooves

void kickUpGround(Vector3 horse, Vector3 ahead, int frame) {
  // Odd frames are the ones with a hoof on the ground: 1 and 5 push off 32 behind the middle, 3
  // and 7 land 16 ahead of it, and only 1 is hard. Seen from the front or back, 1 and 3 are on one
  // side and 5 and 7 on the other.
  if (frame % 2 == 0) return;
  const bool lands = frame % 4 == 3, hard = frame == 1;
  const float aside = ahead.X != 0 ? 0 : frame < 4 ? 14 : -14;
  const Vector3 hoof = horse + ahead * (lands ? 16 : -32) + Vector3{aside, 0, 8};
  // On a jetty or a bank a hoof may reach over the water without touching it.
  const bool isWet = ground::isWater(Game1::CurrentLevel->codeAt(horse));
  (isWet ? hooves::splash : hooves::dig)(hoof, ahead * -5, hard);
}

P_Spark::P_Spark(Vector3 at, Vector3 velocity, Color colour) : Particle(at, velocity, {1, 0, 1}, colour) {}

void P_Spark::Update(GameTime) {
  Alpha -= 0.3f;
  // A spark that has been stopped stays in place until its time is up.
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
  // Velocity is not a speed here: the streak never moves, and Draw() uses it as the direction and
  // length of the line.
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
  // The origin lies on the left edge, so the line turns about the place where the step began.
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
  // The rise slows by so little that a puff starting at 0.3 still rises at 0.2 after 100 updates.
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
  // The longer she was in the water, the stronger the print: a timer of 4000 gives 0.6, while 1000
  // gives 0, and such a print goes at its first update. Other prints start at 0.6 and last about
  // 110 updates.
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
    // The places lie in the upper half of the view and up to 100 above it, since the motes move
    // down the screen from there.
    int z = toInt(view.Y) + Game1::Next(-Game1::ScreenHeight / 2 - 100, 0);
    Vector3 at{x + Game1::Next(-32, 32), 0, z};
    spawn<P_CeilingDust>(at, Vector3{0, Game1::RandomFloat(-200, -10, 100), 0}, Vector3::One);
    at.X = float(x + Game1::Next(-32, 32));
    spawn<P_Dust>(at, Vector3{0, Game1::RandomFloat(-200, -10, 100), 0}, Vector3::One, Color::White,
                  P_Dust::Square);
  }
  // Each round throws twenty motes, two for each of ten places, and the round in which Frame
  // reaches 5 is the last.
  if (Frame > 4) Alive = false;
}

P_CeilingDust::P_CeilingDust(Vector3 at, Vector3 velocity, Vector3 size)
    : Particle(at, velocity, size, dust::grey()) {}

void P_CeilingDust::Update(GameTime) {
  damp(Velocity.X, 0.1f, 0.2f);
  damp(Velocity.Z, 0.1f, 0.2f);
  // The fall counts double, so speeds of -2 to -0.1 become steps of -4 to -0.2.
  Position += {Velocity.X, 2 * Velocity.Y, Velocity.Z};
  Alpha -= 0.01f;
  if (Alpha < 0.1f) Alive = false;
}
