/*
 * Puts marks and eruptions on the ground: scorches, pits, burrows, pops of slime and pillars of
 * sand. Most drop their height at once and then live by Alpha, Timer or Frame, with Update
 * clearing Alive at the end. The free functions look at the ground code first and spawn only what
 * suits it. The pillar's sounds, harm and debris belong to its constructor, and
 * SpinParticleControl leaves smoke along a widening or narrowing spiral.
 */
#include "core/effects/GroundMarks.h"

#include "core/effects/Bursts.h"
#include "core/effects/Dust.h"
#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/effects/Squares.h"
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace groundMarks {

Vector3 onGround(Vector3 at) { return {at.X, 0, at.Z}; }

}  // namespace groundMarks

namespace {

class ScorchMark final : public Particle {
 public:
  explicit ScorchMark(Vector3 at) {
    const int aside = Game1::Next(-6, 7);
    const int on = Game1::Next(-6, 7);
    Position = groundMarks::onGround(at) + Vector3{aside, 0, on};
    Size.X = float(Game1::Next(1, 6));
    Zdepth += 4 - Position.Z;
    // Above 1 at first: at normal speed it takes about 43 ticks to come down to 1 and some 185 to
    // end.
    Alpha = 1.3f;
    Colour = {50, 50, 50};
  }

  void Update(GameTime) override {
    Alpha -= 0.007f * Game1::TimeDelta;
    if (Alpha < 0.01f) Alive = false;
  }

  void Draw(SpriteBatch& batch) override { drawSpeck(batch, Speck::Dust); }
};

}  // namespace

void scorchGround(Vector2 at) {
  // The Y of the flat point is the Z of the world.
  const Vector3 place{at.X, 0, at.Y};
  const int code = Game1::CurrentLevel->codeAt(place);
  if (!ground::isWall(code) && !ground::isPit(code) && !ground::isWater(code)) spawn<ScorchMark>(place);
}

void throwUpGround(Vector2 at) {
  for (int i = 0; i < 2; ++i) {
    const Vector3 from{at.X + Game1::Next(-12, 12), 0, at.Y + Game1::Next(-12, 12)};
    const Vector3 drift{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(20, 200, 100),
                        Game1::RandomFloat(-100, 100, 100)};
    // Each bit is judged by its own place, so at the edge of a pit the two can differ in kind.
    if (ground::isPit(Game1::CurrentLevel->codeAt(from)))
      spawn<P_BasicRect>(from, drift, Vector3{2, 0, 2}, Color::White, 1.f);
    else
      spawn<P_Dust>(from, drift, Vector3{2, 0, 2}, Color::White, P_Dust::Square);
  }
}

Pit::Pit(Vector3 at, Rectangle cell, float opening) : cell(cell), opening(opening) {
  Position = groundMarks::onGround(at);
  Alpha = 0;
}

// Alpha climbs by opening until it reaches 2, then falls by 0.01 a tick, so the pit stays whole
// for about 100 ticks and fades over 100 more. closes keeps it from opening again below 2. opening
// has to be above 0, or that turn never comes and the pit stays.
void Pit::Update(GameTime) {
  if (!closes) {
    if (Alpha < 2)
      Alpha += opening;
    else
      closes = true;
  } else if (Alpha > 0) {
    Alpha -= 0.01f;
  } else {
    Alive = false;
  }
}

void Pit::Draw(SpriteBatch& batch) {
  Game1::CurrentLevel->drawAshore(batch, Game1::masterTileset,
                                  {.at = lying(Position),
                                   .cell = cell,
                                   .colour = Colour * Alpha,
                                   .origin = {float(cell.Width / 2), float(cell.Height / 2)},
                                   .scale = Scale,
                                   .depth = Zdepth + 4});
}

CrawlOutPit::CrawlOutPit(Vector3 at, int frame) {
  Position = groundMarks::onGround(at);
  Alpha = 0.01f;
  Frame = frame;
}

void CrawlOutPit::Update(GameTime time) {
  Timer += float(time.ms);
  // The pit opens within about 100 ticks and throws a clod in each of them; then it rests until 10
  // seconds are over and fades.
  if (Timer > 10000) {
    if (Alpha > 0)
      Alpha -= 0.01f;
    else
      Alive = false;
  } else if (Alpha < 1) {
    Alpha += 0.01f;
    const Vector3 offset{Game1::Next(-24, 24), 0, Game1::Next(-12, 12)};
    const Vector3 speed{Game1::RandomFloat(-400, 400, 100), Game1::RandomFloat(100, 400, 100),
                        Game1::RandomFloat(-200, 200, 100)};
    // For a Frame other than 0, Size.Y picks the kind of clod and isn't a height: 2 gives the
    // pieces from 150 to 153.
    const int clod = Frame == 0 ? 102 + Game1::Next(2) : 140 + 5 * toInt(Size.Y) + Game1::Next(4);
    spawn<Giblet>(Position + offset, speed, clod);
  }
}

void CrawlOutPit::Draw(SpriteBatch& batch) {
  drawCell(batch, {480, Frame == 1 ? 32 : 16, 32, 16}, {16, 8}, Zdepth + 4);
}

GroundBurrow::GroundBurrow(Vector3 at) {
  Game1::playSoundCue(cue::GiantStep);
  Position = groundMarks::onGround(at);
  Size = {16, 0, 10};
  // Falling by 0.02 a tick, it stays whole for 200 ticks and fades in the 50 after them.
  Alpha = 5;
  Scale = 0;
  const float size = Game1::RandomFloat(3500, 4500, 1000);
  scaleThis(size, Game1::RandomFloat(200, 400, 1000), false, 0, 0);
}

void GroundBurrow::Update(GameTime time) {
  tweener.Update(time.seconds);
  Alpha -= 0.02f;
  if (Alpha < 0.01f) Alive = false;
}

void GroundBurrow::Draw(SpriteBatch& batch) {
  drawCell(batch, {800, 304, 20, 11}, {10, 6}, Zdepth + Position.Z);
}

SlimePop::SlimePop(Vector3 at, float scale) {
  Position = groundMarks::onGround(at);
  Zdepth = Game1::RandomFloat(1600, 1700, 100);
  Scale = scale;
}

void SlimePop::Update(GameTime time) {
  if (frameIsOver(time.ms, 80) && Frame > 4) Alive = false;
}

void SlimePop::Draw(SpriteBatch& batch) {
  drawCell(batch, {512 + 32 * Frame, 32, 32, 32}, {16, 24}, Zdepth + Position.Z + 8);
}

P_SandPillar::P_SandPillar(Vector3 at) {
  const bool throne = Game1::LevelName == "castle-minotaurThrone.tmx";
  Position = groundMarks::onGround(at);
  Size = {10, 10, 8};
  Row = throne ? 732 : 432;  // where its cells lie in the sheet
  const Level& level = *Game1::CurrentLevel;
  inWater = ground::isWater(level.codeAt(at)) && !level.isBank(at);
  if (inWater) {
    Game1::playSoundCue(cue::BigSplash, at);
    bigSplash(Position, {24, 8});
  }
  Game1::playSoundCue(cue::AnchorDrops, at);
  spawn<T_Shockwave>(at + Vector3{2, 0, 0}, 10.f, 5.f, 6, 0.f, 0);
  for (int i = 0; i < 10; ++i) {
    const Vector3 offset{Game1::Next(-16, 16), 0, Game1::Next(4, 8)};
    const float size = float(Game1::Next(3, 6));
    const Vector3 speed{Game1::Next(-3, 3), Game1::Next(2, 5), 0};
    P_VekParticle& grain =
        spawn<P_VekParticle>(at + offset, Vector3{1, 0, 1}, Color{212, 166, 101}, size, 0.f, 1.f, speed);
    grain.sineX();
    grain.fadeOut(Game1::RandomFloat(20, 50, 100), 0);
  }
  const float size = Game1::RandomFloat(500, 700, 100);
  tweener.tween(this, Game1::RandomFloat(70, 100, 100)).to(Alpha, 0).to(Scale, size);
  // Harm comes only here, as the pillar breaks out; whoever walks into it later takes none from
  // it.
  if (GetRectangle().Intersects(Game1::player->GetRectangle()))
    Game1::player->DamageMe(at, throne ? 2 : 1, 8);
}

void P_SandPillar::Update(GameTime time) {
  tweener.Update(time.seconds * Game1::TimeDelta);
  const int last = inWater ? 4 : 5;  // its rubble sinks
  if (frameIsOver(slowed(time), 60) && Frame > last) Alive = false;
}

void P_SandPillar::Draw(SpriteBatch& batch) {
  const float depth = Zdepth + Position.Z;
  // In water the cell ends at the foot, 26 down, so nothing shows below the surface; on land three
  // more rows lie below the foot at 29.
  const int foot = inWater ? 26 : 29;
  drawCell(batch, {848 + 13 * Frame, Row, 13, inWater ? foot : 32}, {6, float(foot)}, depth);
  if (inWater) drawWadingRing(batch, Position, Frame, depth + 0.1f);
}

void raiseSandPillar(Vector3 at) {
  // Tested before the spawn, because the constructor itself already sounds, throws and harms.
  if (!ground::isWall(Game1::CurrentLevel->codeAt(at))) spawn<P_SandPillar>(at);
}

SpinParticleControl::SpinParticleControl(Vector3 at, float rotation, float rotationSpeed, float expansion,
                                         float radius, int greatest, int smokeTime)
    : expansion(expansion), radius(radius), greatest(greatest), smokeTime(smokeTime) {
  Position = StartPosition = at;
  Rotation = rotation;
  RotationSpeed = rotationSpeed;
}

void SpinParticleControl::Update(GameTime time) {
  Rotation += RotationSpeed;
  radius += expansion;
  // A radius that has grown past greatest is put one above it, and one that has shrunk below 1 is
  // put at 1, so the next tick passes the limit again and the fading goes on: with a greatest of
  // 60 it returns to 61 each time. expansion mustn't be 0, since a radius between the limits would
  // then never change and the smoke never stop.
  if (radius > float(greatest) || radius < 1) {
    radius = radius < 1 ? 1 : float(greatest + 1);
    Alpha -= 0.05f;
  }
  const Vector2 way = Game1::AngleToVector(Rotation) * radius;
  Position = StartPosition + Vector3{way.X, 0, way.Y};
  if ((Timer += float(time.ms)) > float(smokeTime)) {
    Timer = 0;
    spawn<P_WhiteSmoke>(Position, Vector3{}, P_WhiteSmoke::Black, true);
  }
  if (Alpha < 0.1f) Alive = false;
}
