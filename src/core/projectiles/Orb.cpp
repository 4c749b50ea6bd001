/*
 * Gives the energy balls their shared look, light and sound, and runs Orb, the plain one of them.
 * The drawing and bursting are free functions that take a Projectile, so that other shots, such as
 * the octopus's, can use them without being an Orb. An Orb flashes when it is made, grows by tween
 * from OrbSpark to 1 while it flies, and bursts in Die. That same grown value goes into drawOrb
 * and drawOrbLight, so the ball and its light grow together.
 */
#include "core/projectiles/Orb.h"

#include <algorithm>

#include "core/effects/Dust.h"
#include "core/effects/Lights.h"
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "framework/Random.h"
#include "framework/SpriteBatch.h"

// The last of the six rows has found no room below the others. Any other number gives the first.
Rectangle orbCell(int frame, int row) {
  // Cells are 29 square. Frame 2 of row 5 begins at 1808 + 58 = 1866, and frame 2 of row 3 at 378,
  // 534. The frame isn't checked, so callers keep it from 0 to 5.
  if (row == 5) return {1808 + 29 * frame, 608, 29, 29};
  return {320 + 29 * frame, 447 + 29 * (row < 0 || row > 5 ? 0 : row), 29, 29};
}

Color wildGlow(int row) {
  constexpr Color Glows[] = {{128, 255, 128}, {255, 0, 219}, {49, 167, 255},
                             {255, 245, 89},  {255, 20, 3},  {255, 0, 0}};
  // A row outside the table falls back to the first, as in orbCell, so that nothing past the array
  // is read.
  return Glows[row < 0 || row > 5 ? 0 : row];
}

void flashIn(Vector3 at, Color colour, bool playSound) {
  // Out of view there is neither flash nor sound, as both come after this test.
  if (!Game1::CamRect.Contains(toInt(at.X), toInt(at.Z))) return;
  if (playSound) Game1::playSoundCue(cue::MagicBursts, at);
  // By day or at dusk, volley after volley would bleach the ground.
  const bool isNight = Game1::Dark_Level > 0 && Game1::Darkness_Alpha > 0.6f;
  Game1::fadeController->flashScreen_Lights(colour, {}, 0, isNight ? 1 : 0.2f, 0.1f, true, 1);
}

void flashOut(Vector3 at) {
  Game1::makeLightOrb(at + Vector3{0, 0, 32}, 15, 0.2f, 0, 4);
  Game1::playSoundCue(cue::OrbPops, at);
}

void burstOrb(Vector3 at, Color colour) {
  flashOut(at);
  orbSparks(at, colour, 16);
  spawn<LightCircle_Expanding>(at);
}

void burstBigOrb(Vector3 at, Color colour) {
  // Three lights at the same place, each a tenth later than the one before.
  for (float delay : {0.f, 0.1f, 0.2f}) Game1::makeLightOrb(at, 15, 0.2f, delay, 4);
  Game1::playSoundCue(cue::OrbBursts, at);
  orbSparks(at, colour, 20);
  spawn<LightCircle_Expanding>(at);
}

void orbSparks(Vector3 at, Color colour, int count, int lowest, Point spread) {
  const auto any = [] { return Game1::RandomFloat(-600, 600, 100); };
  // A count of zero or less throws nothing.
  while (count-- > 0) {
    // The Z offset begins at 2, so sparks start a little nearer the viewer than the ball's centre.
    const Vector3 from{toInt(at.X) + Game1::Next(-spread.X, spread.X), Game1::Next(lowest, 40),
                       toInt(at.Z) + Game1::Next(2, spread.Y)};
    const Vector3 speed{any(), any(), any()};
    const int size = Game1::Next(1, 3);
    spawn<P_Dust>(from, speed, Vector3{size, 0, size}, colour, P_Dust::Square);
  }
}

// A tail of light that tapers.
void OrbTrail::draw(SpriteBatch& batch, const Projectile& shot) const {
  // Goes from the oldest place to the newest. Age 0 is where the ball is now, and the ball itself
  // is drawn there last.
  for (size_t age = 16; age > 0; --age) {
    // Skips places that follow hasn't filled yet. After three calls, slots 1 to 3 are filled and
    // ages 1 and 2 are drawn. It also keeps the unsigned steps - age from wrapping below zero.
    if (age >= steps) continue;
    // The share of size and brightness that is left: about 0.94 at age 1 and 0.06 at age 16.
    const float left = 1 - float(age) / 17;
    drawSoftLight(batch, {.at = standing(places[(steps - age) % places.size()]),
                          .colour = Orb::glowOf(shot.Row) * (0.35f * left),
                          .scale = 0.18f * shot.Scale * left,
                          .depth = shot.Position.Z + 15.62f - float(age) / 4});
  }
  batch.Draw(Game1::masterTileset, {.at = standing(shot.Position),
                                    .cell = orbCell(shot.Frame, shot.Row),
                                    .colour = Color::White * shot.Alpha,
                                    .origin = {15, 15},
                                    .scale = shot.Scale,
                                    .depth = shot.Position.Z + 16.62f});
}

// From 0 to 1: a ball that reaches the heroine from behind would cover her head, or sit on it like a hat.
float hidesHerHead(Vector3 at) {
  constexpr float Beside = 16, Near = 30;
  const Vector3 her = Game1::player->Position;
  // Measured from a point 45 above her place on the screen. Sideways distance counts double, so
  // the zone is half as wide as it is high.
  const Vector2 way = standing(at) - standing(her) + Vector2{0, 45};
  // Straight above or below that point it is 1 up to 30 away, 0.5 at 45 and 0 from 60 on. A ball
  // 16 or more in front of her gives 0, since it isn't behind her.
  return at.Z < her.Z + Beside ? std::clamp(2 - Vector2{2 * way.X, way.Y}.Length() / Near, 0.f, 1.f) : 0;
}

// It grows out of a spark, and embers stay behind it. Behind the heroine's head it flares up.
void drawOrb(SpriteBatch& batch, const Projectile& shot, float grown, float depth) {
  constexpr Color Hot{255, 240, 200};
  const Color colour = Orb::glowOf(shot.Row);
  const float flare = hidesHerHead(shot.Position);
  // Caps the depth near her own, so that the ball doesn't come out in front of her head.
  if (flare > 0) depth = std::min(depth, Game1::player->Position.Z + 6);
  const auto shine = [&](Vector2 at, Color light, float size, float above, float flat = 1) {
    drawSoftLight(batch, {.at = at,
                          .colour = light * shot.Alpha,
                          .scale = size * shot.Scale * grown,
                          .depth = above,
                          .stretch = {1, flat}});
  };
  DrawCall spark{.at = standing(shot.Position),
                 .cell = {1213, 507, 9, 9},
                 .colour = Hot * shot.Alpha,
                 .origin = {4.5f, 4.5f},
                 .depth = depth};
  // Comparing floats exactly works here, because grown holds this very constant until its tween
  // begins to move it. Until then nothing but the small spark is drawn.
  if (grown == OrbSpark) return batch.Draw(Game1::masterTileset, spark);
  shine(lying(shot.Position), colour * 0.5f, 0.5f, 4, 0.7f);
  const Vector2 back = lying(shot.Velocity) * -grown;
  // At right angles to the flight. As the frame advances the factor runs through -1, 0 and 1,
  // which makes the embers sway.
  const Vector2 aside = Vector2{-back.Y, back.X} * float(shot.Frame % 3 - 1);
  spark.colour = colour * shot.Alpha;
  spark.depth -= 0.1f;
  for (int i : {0, 1}) {
    // The first ember lies 9 steps back, the second 12 steps back and twice as far to the other
    // side.
    spark.at = standing(shot.Position) + back * float(9 + 3 * i) + aside * float(1 - 3 * i);
    spark.cell = {1186 - 9 * i, 480, 9, 9};
    batch.Draw(Game1::masterTileset, spark);
  }
  // The more it flares, the fainter the ball: at full flare a fifth is left, and the two glows
  // below take its place.
  batch.Draw(Game1::masterTileset, {.at = standing(shot.Position),
                                    .cell = orbCell(shot.Frame, shot.Row),
                                    .colour = Color::White * (shot.Alpha * (1 - 0.8f * flare)),
                                    .rotation = shot.Rotation,
                                    .origin = {15, 15},
                                    .scale = shot.Scale * grown,
                                    .effects = shot.Se,
                                    .depth = depth});
  if (flare <= 0) return;
  shine(standing(shot.Position), colour * flare, 0.26f, depth + 0.1f);
  shine(standing(shot.Position), Color{255, 224, shot.Row == Orb::Blue ? 255 : 120} * flare, 0.2f,
        depth + 0.2f);
}

void drawOrbLight(SpriteBatch& batch, const Projectile& shot, float grown) {
  DrawCall light{.at = standing(shot.Position),
                 .cell = orbCell(shot.Frame, shot.Row),
                 .colour = Color::White * 0.3f,
                 .rotation = shot.Rotation,
                 .origin = {15, 15},
                 .scale = shot.Scale * grown};
  batch.Draw(Game1::masterTileset, light);
  light.at = lying(shot.Position);
  // The patch on the ground keeps frame 0, so it doesn't flicker with the ball.
  light.cell = orbCell(0, shot.Row);
  light.colour = Color::White * 0.2f;
  batch.Draw(Game1::masterTileset, light);
}

void drawBoltLight(SpriteBatch& batch, const Projectile& bolt, Vector2 aside) {
  batch.Draw(Game1::masterTileset, {.at = standing(bolt.Position) + aside,
                                    .cell = {851, 368, 77, 59},
                                    .colour = Color::White * 0.2f,
                                    .rotation = bolt.Rotation,
                                    .origin = {60, 29},
                                    .scale = bolt.Scale});
}

// Row has to be set before flashIn, which takes its colour from it. A colour above Red would glow
// orange, though orbCell still has cells for 4 and 5.
Orb::Orb(Vector3 at, Vector3 velocity, int colour, bool playSound, float staysSpark)
    : EnemyShot(at, velocity, 6, 30) {
  Row = colour;
  Rotation = 0;
  tweener.tween(this, 0.1f).to(Scale, 5).reflect().forever();
  // The delay leaves grown untouched, which is what keeps drawOrb at the spark.
  tweener.tween(this, 0.25f, staysSpark).to(grown, 1);
  flashIn(at, glowOf(Row), playSound);
}

void Orb::Update(GameTime time) {
  tweener.Update(time.seconds * Game1::TimeDelta);
  if (Stopped) return Die();
  // An orb shot from high up sinks to 32 while it flies: from 40 that takes 16 updates.
  if (Position.Y > 32) Position.Y -= 0.5f;
  if (frameIsOver(time, 80)) Frame = (Frame + 1) % 6;
  fly();
  if (meetsPlayer(MissesRolling)) hitPlayer(behind());
}

void Orb::Die() {
  if (!Alive) return;
  Alive = false;
  burstOrb(Position, glowOf(Row));
}

void Orb::Draw(SpriteBatch& batch) { drawOrb(batch, *this, grown, Position.Z + 16.62f); }

void Orb::Draw_Lights(SpriteBatch& batch) { drawOrbLight(batch, *this, grown); }

Projectile& shots::Orb(Vector3 at, Vector3 velocity, int colour, bool playSound) {
  return shoot<::Orb>(at, velocity, colour, playSound);
}
