/*
 * Draws a beam as a stretched shaft with a flare at either end, draws its light, and tests it
 * against boxes. The pictures go by from, rotation and length, but crosses goes by from and to, so
 * whoever fills the struct has to keep both descriptions in step.
 */
#include "core/projectiles/Beam.h"

#include <algorithm>

#include "core/player/Player.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// Each colour has a long strip of waves, repeated every 16 rows, and beside it two pictures of a flare.
int columnOf(Beam::Colours colour) { return 1184 + 40 * colour; }
// Runs from 0 to 3, a step for every 50 of TileTimer. At 4 rows a step, the fourth step lands on
// the 16-row repeat, so the waves flow on without a jump.
int moment() { return Game1::TileTimer / 50 % 4; }
constexpr float Thickness = 1.5f;  // for each of its width

}  // namespace

void Beam::drawShaft(SpriteBatch& batch, float depth) const {
  constexpr int Strip = 240;
  // About one row for 4 units of length, then stretched to fit: 400 gives 100 rows at stretch 4,
  // and 1200 is held at 240 rows and stretch 5. The floor of 1 keeps the division below off zero.
  const int rows = std::clamp(toInt(length / 4), 1, Strip);
  batch.Draw(Game1::masterTileset, {.at = from,
                                    .cell = {columnOf(colour), Strip - rows + 4 * moment(), 10, rows},
                                    .rotation = rotation,
                                    .origin = {5, float(rows)},
                                    .scale = 1,
                                    .depth = depth,
                                    .stretch = {Thickness * width, length / float(rows)}});
}

void Beam::draw(SpriteBatch& batch, float depth) const {
  drawShaft(batch, depth);
  DrawCall flare{.at = from,
                 .cell = {columnOf(colour) + 12, 16 * (moment() % 2), 16, 16},
                 .origin = {8, 8},
                 .scale = 0.7f * Thickness * width,
                 .depth = depth + 1};
  batch.Draw(Game1::masterTileset, flare);
  flare.at += Game1::AngleToVector(rotation) * length;
  flare.scale = (hasArrived ? 1.3f : 1) * Thickness * width;
  batch.Draw(Game1::masterTileset, flare);
}

void Beam::drawLight(SpriteBatch& batch) const {
  DrawCall part{.at = from,
                .cell = {886, 270, 18, 1},
                .colour = Color::White * 0.4f,
                .rotation = rotation,
                .origin = {9, 1},
                .scale = 1,
                .depth = 1,
                .stretch = {width + halo, length}};
  batch.Draw(Game1::masterTileset, part);
  part.cell = {886, 262, 18, 8};
  part.origin = {9, 8};
  part.stretch.Y = 4;
  part.at += Game1::AngleToVector(rotation) * length;
  batch.Draw(Game1::masterTileset, part);
  part.at = from;
  // The same end picture serves the start, turned by half a circle to point the other way.
  part.rotation += MathHelper::Pi;
  batch.Draw(Game1::masterTileset, part);
}

bool Beam::crosses(Rectangle box) const {
  // Only the beam's middle line is tested; its width doesn't count.
  const auto whole = [](Vector2 at) { return Point{toInt(at.X), toInt(at.Y)}; };
  return Player::LineIntersectsRect(whole(from), whole(to), box);
}

bool Beam::hitsPlayer() const { return crosses(Game1::player->GetRectangle()); }
