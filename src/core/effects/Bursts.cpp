/*
 * Plays blasts, waves over the ground and small stars, each a Particle that its constructor sets
 * up and that is then updated and drawn until it is no longer Alive. A SheetBurst takes its strip
 * from the Look that its subclass hands over and ends with the last cell, while grow may tween its
 * Scale meanwhile. A GroundWave has no cells to play: a tween of Scale, started by its subclasses,
 * drives it. A Scale of its own has to be assigned before grow is called, because grow reads it.
 */
#include "core/effects/Bursts.h"

#include <utility>

#include "core/effects/Dust.h"
#include "core/effects/Smoke.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

SheetBurst::SheetBurst(Look look, Vector3 at) : look(look) {
  Position = at;
  Zdepth = Game1::RandomFloat(1600, 1700, 100);
}

// The target is drawn anew for each burst, so several at one place don't look alike: from a Scale
// of 3, grow(2) picks 3 or 4.
void SheetBurst::grow(int most) {
  scaleThis(float(Game1::Next(toInt(Scale), toInt(Scale) + most)), 0.8f, false, 0, 0);
}

void SheetBurst::Update(GameTime time) {
  tweener.Update(time.seconds);
  // Cells count from 0, so a Frame equal to look.cells is one past the last: a strip of 7 shows 0
  // to 6. It is tested only when a frame's time is up.
  if (frameIsOver(time.ms, look.frameTime) && Frame >= look.cells) Alive = false;
}

void SheetBurst::Draw(SpriteBatch& batch) {
  Rectangle cell = look.cell;
  cell.X += cell.Width * Frame;
  batch.Draw(Game1::masterTileset, {.at = look.rises ? standing(Position) : lying(Position),
                                    .cell = cell,
                                    .colour = Color::White * Alpha,
                                    .rotation = Rotation,
                                    .origin = look.origin,
                                    .scale = Scale,
                                    .depth = Zdepth + Position.Z});
}

ExplosionAD_A::ExplosionAD_A(Vector3 at) : SheetBurst({{512, 208, 32, 32}, 7, 60, {16, 28}}, at) { grow(2); }
ExplosionAD_B::ExplosionAD_B(Vector3 at) : SheetBurst({{512, 240, 64, 64}, 8, 60, {32, 60}}, at) { grow(2); }
GooExplode::GooExplode(Vector3 at) : SheetBurst({{512, 32, 32, 32}, 5, 60, {16, 24}}, at) { grow(2); }
GooPuff::GooPuff(Vector3 at) : SheetBurst({{672, 160, 32, 32}, 6, 60, {16, 24}}, at) { grow(2); }

WhiteCircleExplosion::WhiteCircleExplosion(Vector3 at)
    : SheetBurst({{512, 128, 32, 32}, 6, 60, {16, 20}, true}, at) {
  // Replaces the Zdepth that SheetBurst has just drawn with a higher one.
  Zdepth = Game1::RandomFloat(3200, 3300, 50);
  Scale = Game1::RandomFloat(25, 50, 10);
  grow(2);
}

WeirdFireExplosion_L::WeirdFireExplosion_L(Vector3 at, float scale)
    : SheetBurst({{0, 686, 89, 89}, 11, 50, {44, 44}, true}, at) {
  Scale = scale;
  grow(2);
}

WeirdFireExplosion_M::WeirdFireExplosion_M(Vector3 at, float scale)
    : SheetBurst({{0, 629, 57, 57}, 10, 50, {28, 28}, true}, at) {
  Scale = scale;
  grow(2);
}

namespace bursts {

constexpr int Embers = 20;

// An ember and a flame near the blast, each with a speed of its own.
template <class Speed>
void embers(Vector3 at, Speed speed) {
  // speed is asked twice a round, with 600 for the ember and 200 for the flame, so a caller can
  // tell them apart by that number. The 20 rounds make 40 particles.
  for (int i = 0; i < Embers; ++i) {
    Vector3 place{Game1::Next(toInt(at.X) - 20, toInt(at.X) + 20), Game1::Next(20, 40),
                  Game1::Next(toInt(at.Z) + 2, toInt(at.Z) + 8)};
    Vector3 velocity = speed(600);
    float size = float(Game1::Next(1, 3));
    spawn<P_Dust>(place, velocity, Vector3{size, 0, size}, Color{255, 200, 100}, P_Dust::Square);
    Vector3 offset{Game1::Next(-28, 28), Game1::Next(16, 48), Game1::Next(-2, 4)};
    spawn<P_Fire>(at + offset, speed(200));
  }
}

}  // namespace bursts

WeirdFireExplosion_S::WeirdFireExplosion_S(Vector3 at, float scale)
    : SheetBurst({{704, 145, 15, 15}, 10, 30, {7, 7}, true}, at) {
  Scale = scale;
  grow(4);
  bursts::embers(at, [](int rise) {
    // embers passes 600 for an ember only. Its bounds are 0 to 600 upwards and 100 either way
    // along Z; a flame has 10 to 200 and 200 either way. Changing the number there means changing
    // it here.
    const bool ember = rise == 600;
    return Vector3{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(ember ? 0 : 10, rise, 100),
                   Game1::RandomFloat(ember ? -100 : -200, ember ? 100 : 200, 100)};
  });
}

WeirdFireExplosion_SM::WeirdFireExplosion_SM(Vector3 at, float scale)
    : SheetBurst({{736, 208, 25, 25}, 10, 25, {12, 12}, true}, at) {
  Scale = scale;
  grow(2);
  bursts::embers(at, [](int) {
    // Y is 0 for embers and flames alike, which keeps both from being thrown up, so the number
    // passed in isn't needed.
    return Vector3{Game1::RandomFloat(-900, 900, 100), 0, Game1::RandomFloat(-900, 900, 100)};
  });
}

// It doesn't call grow, and its bounds of 1 to 99 replace the far higher Zdepth of the other
// bursts.
SwordBlast::SwordBlast(Vector3 at, float rotation) : SheetBurst({{832, 32, 24, 37}, 7, 30, {12, 32}}, at) {
  Rotation = rotation;
  Zdepth = Game1::RandomFloat(1, 99, 100);
}

BlackSmokeB::BlackSmokeB(Vector3 at, bool addSmoke)
    : SheetBurst({{672, 32, 32, 32}, 5, 60, {16, 24}}, at), addSmoke(addSmoke) {
  grow(2);
}

void BlackSmokeB::Update(GameTime time) {
  SheetBurst::Update(time);
  // Frame 1 lasts for several updates, so the exchange clears addSmoke at the first of them and
  // the ten puffs come once. The test of Frame has to stay in front, or the flag would be used up
  // at Frame 0.
  if (Frame != 1 || !std::exchange(addSmoke, false)) return;
  for (int i = 0; i < 10; ++i)
    spawn<P_WhiteSmoke>(Position, Game1::GetRandomVelocity(1, 3, 0, 0), P_WhiteSmoke::Black, true);
}

// Size lies flat: the height goes into Z. A Scale of 0 keeps the wave unseen through any delay
// before its tween; T_Shockwave2 sets its own start afterwards.
GroundWave::GroundWave(Vector3 at, float width, float height, float depth) {
  Position = at;
  Size = {toInt(width), 0, toInt(height)};
  Scale = 0;
  Zdepth += depth;
}

// Unlike a SheetBurst, a wave follows TimeDelta: at 0.5, a spread of 0.4 seconds takes 0.8.
void GroundWave::Update(GameTime time) { tweener.Update(time.seconds * Game1::TimeDelta); }

void GroundWave::Draw(SpriteBatch& batch) {
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {1088, 948, 64, 40},
                                    .colour = Color::White * Alpha,
                                    .rotation = Rotation,
                                    .origin = {Size.X / 2, Size.Z / 2},
                                    .scale = Scale,
                                    .depth = Zdepth,
                                    .size = {toInt(Size.X), toInt(Size.Z)}});
}

Shockwave::Shockwave(Vector3 at, float delay, int scaleTarget, int repeat) : GroundWave(at, 32, 20, 4.12f) {
  // The halving is done in whole numbers before the factor of 1000: a scaleTarget of 5 gives
  // bounds of 2000 and 5000, not 2500.
  scaleThis(Game1::RandomFloat(scaleTarget / 2 * 1000, scaleTarget * 1000, 1000), 0.4f, true, repeat, delay);
}

T_Shockwave::T_Shockwave(Vector3 at, float width, float height, int scaleTarget, float delay, int repeat)
    : GroundWave(at, width, height, 8.12f) {
  scaleThis(float(scaleTarget + Game1::Next(-1, 2)), 0.4f, true, repeat, delay);
}

T_Shockwave2::T_Shockwave2(Vector3 at, float width, float height, int border, float startScale,
                           float endScale, float seconds, float delay, int repeat)
    : GroundWave(at, width, height, 8.12f), borderWidth(border) {
  Scale = startScale;
  scaleThis(endScale + float(Game1::Next(-1, 2)), seconds, true, repeat, delay);
}

void T_Shockwave2::Draw(SpriteBatch& batch) {
  // Without a border, or while it is still under half its size, the wave is drawn filled.
  if (borderWidth == 0 || Scale < 0.5f) return GroundWave::Draw(batch);
  // The border keeps its thickness however far the wave has spread, since only width and height
  // take Scale. The strips don't overlap, so a faded colour isn't laid on twice at the corners.
  // With a width of 64, a height of 40 and a border of 3, the top covers rows 0 to 3, the sides 3
  // to 40 and the bottom 40 to 43.
  const int width = toInt(Scale * Size.X), height = toInt(Scale * Size.Z), thick = borderWidth;
  const Vector2 corner = lying(Position) - Vector2{width / 2, height / 2};
  for (const Rectangle strip : {Rectangle{0, 0, width, thick},
                                {0, height, width, thick},
                                {0, thick, thick, height - thick},
                                {width - thick, thick, thick, height - thick}})
    batch.Draw(Game1::square, {.at = corner + Vector2{strip.X, strip.Y},
                               .colour = Color::White * Alpha,
                               .scale = 1,
                               .depth = Zdepth,
                               .size = {strip.Width, strip.Height}});
}

void BlowStar::Update(GameTime time) {
  Position += Velocity * Game1::TimeDelta;
  // Draw has cells for Frames 0 to 3, at 600, 625, 650 and 675 on the sheet; the star is over past
  // them.
  if (frameIsOver(time.ms, 30) && Frame > 3) Alive = false;
}

void BlowStar::Draw(SpriteBatch& batch) {
  drawCell(batch, {600 + 25 * Frame, 664, 25, 25}, {12, 12}, Position.Z + Zdepth);
}

// Its dark edge stays dark.
void BlowStar::Draw_Lights(SpriteBatch& batch) {
  // The light goes from 1 through 0.7 and 0.4 to 0.1 over Frames 0 to 3. A fifth frame would make
  // the factor negative.
  batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                    .cell = {1266, 305, 44, 44},
                                    .colour = Color::White * (1 - 0.3f * float(Frame)),
                                    .origin = {22, 22},
                                    .scale = 1.5f});
}

void P_DazedStar::Update(GameTime time) {
  if (frameIsOver(time.ms, 80) && Frame > 3) Alive = false;
}

void P_DazedStar::Draw(SpriteBatch& batch) {
  drawCell(batch, {326 + 3 * Frame, 336, 3, 3}, {1, 1}, Position.Z - Zdepth);
}
