/*
 * Draws rings on water and throws drops that fall back and fade. The splash functions pick random
 * places and speeds and spawn P_WaterSquare particles, which then move and end by themselves. Both
 * rings and drops take the current level's slime colour where it has one, so a level must be
 * loaded before they are made or drawn.
 */
#include "core/effects/Water.h"

#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Motion.h"

WaterRipple::WaterRipple(Vector3 at, int frame, float scale) {
  Position = at;
  Frame = frame;
  Scale = scale;
}

// Starting at frame 4 rather than 0 makes a swimmer's ring shorter, since rings end once Frame is
// past 9.
WaterRipple::WaterRipple(Vector3 feet, int pace) : Particle(0.5f), pace(pace) {
  Position = feet + Vector3{0, 0, 4};
  Frame = 4;
  Scale = 6;
}

void WaterRipple::Update(GameTime time) {
  if (frameIsOver(toInt(time.ms * Game1::TimeDelta), pace) && Frame > 9) Alive = false;
}

void WaterRipple::Draw(SpriteBatch& batch) {
  const float surface = Game1::IsWaterLevel ? 4 : 5;  // the tide bears bridges, which hide it
  Game1::CurrentLevel->drawAfloat(batch, Game1::masterTileset,
                                  {.at = lying(Position),
                                   .cell = {624 + 16 * Frame, 240, 16, 16},
                                   .colour = Game1::CurrentLevel->slime.value_or(Color::White) * Alpha,
                                   .origin = {8, 8},
                                   .scale = Scale,
                                   .effects = Se,
                                   .depth = Zdepth + surface});
}

P_WaterSquare::P_WaterSquare(Vector3 at, Vector3 velocity, Vector3 size, Color colour)
    : Particle(at, velocity, size, Game1::CurrentLevel->slime.value_or(colour)) {
  // From 1.5 and at a TimeDelta of 1, ten updates of 0.05 pass before Alpha drops below 1.
  Alpha = 1 + Game1::RandomFloat(1, 100, 100);  // full for a while before it fades
}

void P_WaterSquare::Update(GameTime) {
  float pace = Game1::TimeDelta;
  // A drop that has landed fades twice as fast. This comes before the return below, or a lying
  // drop would never end.
  Alpha -= (Stopped ? 0.1f : 0.05f) * pace;
  if (Alpha < 0.1f) Alive = false;
  if (Stopped) return;
  damp(Velocity.X, 0.1f * pace, 0.2f);
  damp(Velocity.Z, 0.25f * pace, 0.2f);
  // The pull stops once the fall is at -10 or faster; the last step may go a little past that.
  if (Velocity.Y > -10) Velocity.Y -= 0.5f * pace;
  Position += Velocity * pace;
  if (Position.Y >= 0) return;
  // Put back to ground level, because the last step usually ends below it.
  Position.Y = 0;
  Stopped = true;
}

void throwDrop(Vector3 feet) {
  int size = Game1::Next(1, 3);
  Vector3 at = feet + Vector3{Game1::Next(-20, 21), 0, Game1::Next(8, 13)};
  Vector3 velocity{Game1::RandomFloat(-30, 30, 10), Game1::RandomFloat(20, 30, 10),
                   Game1::RandomFloat(-30, 30, 10)};
  spawn<P_WaterSquare>(at, velocity, Vector3{size, 0, size}, Color::LightBlue);
}

bool isInShallows(Vector3 at) {
  const Level& level = *Game1::CurrentLevel;
  const auto isShallow = [&](Vector3 place) { return level.codeAt(place) == ground::ShallowWater; };
  const Vector3 soles = at + Ankles * 2;
  // Looks at the place itself and 16 below it, so one of the two in shallow water is enough. A
  // bank at 8 below overrules both.
  return (isShallow(at) || isShallow(soles)) && !level.isBank(at + Ankles);
}

void drawWadingRing(SpriteBatch& batch, Vector3 leg, int frame, float depth) {
  Game1::CurrentLevel->drawAfloat(
      batch, Game1::playersprite,
      {.at = lying(leg), .cell = {1296 + frame % 2 * 16, 155, 16, 5}, .origin = {8, 1}, .depth = depth});
}

void smallSplash(Vector3 at) {
  for (int i = 0; i < 20; ++i) {
    const Vector3 from{at.X + float(Game1::Next(-16, 16)), 0, at.Z + float(Game1::Next(-8, 12))};
    const Vector3 velocity{Game1::RandomFloat(-400, 400, 100), Game1::RandomFloat(200, 500, 100),
                           Game1::RandomFloat(-300, 300, 100)};
    const int size = Game1::Next(1, 3);
    spawn<P_WaterSquare>(from, velocity, Vector3{size, 0, size}, Color::LightBlue);
  }
}

void bigSplash(Vector3 at, Point spread) {
  // A reach of 0 gives no offset at all, so with the default spread each drop starts exactly at
  // the given place.
  const auto within = [](int reach) { return reach > 0 ? Game1::Next(-reach, reach) : 0; };
  for (int i = 0; i < 50; ++i) {
    const Vector3 offset{within(spread.X), 0, within(spread.Y)};
    const Vector3 velocity = Game1::GetRandomVelocity(5, 10, 5, 10);
    const int size = Game1::Next(1, 3);
    spawn<P_WaterSquare>(at + offset, velocity, Vector3{size, 0, size}, Color::LightBlue);
  }
}
