/*
 * Throws up the leaves and clippings of cut plants and sets down their stumps. The throw functions
 * spawn each piece with a random offset and speed; from then on it moves by its own Update, which
 * slows, drops and at last ends it. Stumps are scenery of the level instead of particles.
 */
#include "core/effects/Foliage.h"

#include <algorithm>
#include <cmath>

#include "core/world/AnimatedTile.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

P_Cutting::P_Cutting(Vector3 at, Vector3 velocity, Plant plant) : swing(Game1::RandomFloat(0, 628, 100)) {
  Position = at;
  Velocity = velocity;
  Row = int(plant);
  Frame = Game1::Next(2);
  // Draw shows at most 1, so a leaf at rest stays whole for about 33 ticks at normal speed before
  // it fades for nearly as many again.
  Alpha = 2;
  Zdepth = ownDepth() + 16;  // before the smoke in which some plants vanish
}

void P_Cutting::Update(GameTime) {
  constexpr float Sinks = -0.9f;
  const float slow = Game1::TimeDelta;
  if (Stopped) {
    Alpha -= 0.03f * slow;
    if (Alpha < 0.05f) Alive = false;
    return;
  }
  damp(Velocity.X, 0.06f * slow, 0.1f);
  damp(Velocity.Z, 0.06f * slow, 0.1f);
  Velocity.Y = std::max(Velocity.Y - 0.2f * slow, Sinks);
  swing += (Velocity.Y > 0 ? 0.25f : 0.1f) * slow;
  Position += Velocity * slow;
  if (Position.Y > 0) return;
  Position.Y = 0;
  Stopped = true;
}

void P_Cutting::Draw(SpriteBatch& batch) {
  constexpr int Cell = 8;
  constexpr float Reach = 10;
  const float aside = std::sin(swing);
  // Near the middle of its swing a piece shows its flat picture, the second of its pair: with
  // Frame 1 that lies at 1232 + 8 * 3 = 1256.
  const bool isFlat = Stopped || std::abs(aside) < 0.5f;
  batch.Draw(Game1::masterTileset,
             {.at = standing(Position) + Vector2{Reach * aside, 0},
              .cell = {1232 + Cell * (2 * Frame + isFlat), 480 + Cell * Row, Cell, Cell},
              .colour = Color::White * std::min(Alpha, 1.f),
              .origin = {4, 4},
              .effects = aside > 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None,
              .depth = Zdepth + Position.Z});
}

void throwLeaves(Vector3 at, Plant plant, int count) {
  for (int i = 0; i < count; ++i) {
    const Vector3 offset{Game1::Next(-28, 28), Game1::Next(8, 44), Game1::Next(-8, 8)};
    spawn<P_Cutting>(at + offset, Game1::GetRandomVelocity(1, 4, 2, 5), plant);
  }
}

void leaveStump(Vector3 at, Plant plant, bool isCharred) {
  constexpr Vector2 Middle{40, 24};
  // The picture is 20 by 12 at a scale of 4, so taking off half of 80 by 48 centres it on the
  // plant.
  AnimTile& stump = Game1::CurrentLevel->placeScenery("effects/stump-20x12x9", lying(at) - Middle, 4);
  stump.frame = int(plant);
  if (isCharred) stump.dim = 190;
  stump.flipHorizontally = Game1::Next(2) == 0;
}

P_GrassSquare::P_GrassSquare(Vector3 at, Vector3 velocity, Vector3 size, Color colour) {
  Position = at;
  Velocity = velocity;
  Size = size;
  Colour = colour;
  Zdepth = ownDepth();
}

void P_GrassSquare::Update(GameTime) {
  damp(Velocity.X, 0.05f * Game1::TimeDelta, 0.1f);
  damp(Velocity.Z, 0.05f * Game1::TimeDelta, 0.1f);
  if (Velocity.Y > -8) Velocity.Y -= 0.2f * Game1::TimeDelta;
  Position += Velocity * Game1::TimeDelta;
  if (Position.Y >= 0) return;
  Position.Y = 0;
  // A landing at -5 hops up at 1. A hop comes back too slowly to pass -3 again, so the second
  // landing ends it.
  if (Velocity.Y < -3)
    Velocity.Y *= -0.2f;
  else
    Alive = false;
}

void throwClippings(Vector3 at, Color colour, int count) {
  for (int i = 0; i < count; ++i) {
    const Vector3 offset{Game1::Next(-32, 32), Game1::Next(0, 8), Game1::Next(-24, 24)};
    spawn<P_GrassSquare>(at + offset, Game1::GetRandomVelocity(1, 3, 2, 3), Vector3{1, 0, 2}, colour);
  }
}
