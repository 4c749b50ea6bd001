/*
 * Draws a beam of light from one point to another and tells whether it meets a box. The picture is
 * built from from, rotation and length, while the test uses from and to, so these must agree or
 * the beam would hit where it isn't seen. The spot at the far end appears only once hasArrived is
 * set.
 */
#include "objects/traps/lasers/Beam.h"

#include "core/player/Player.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

void Beam::draw(SpriteBatch& batch, float depth) const {
  // The colours lie 7 rows apart in the tileset: colour 2 has its strip in row 280 and its cap in
  // the four rows above.
  const int row = 266 + 7 * colour;
  // A strip one pixel high is stretched to the full length. Its origin is at its lower edge, so it
  // grows away from the starting point.
  DrawCall part{.at = from,
                .cell = {874, row, 12, 1},
                .rotation = rotation,
                .origin = {6, 1},
                .scale = 1,
                .depth = depth,
                .stretch = {width, length}};
  batch.Draw(Game1::masterTileset, part);
  part.cell = {874, row - 4, 12, 4};
  // Half a turn makes the cap point backwards, so it rounds off the start without covering the
  // beam.
  part.rotation += MathHelper::Pi;
  part.origin = {6, 4};
  part.depth = depth + 1;
  part.stretch.Y = 4;
  batch.Draw(Game1::masterTileset, part);
  if (!hasArrived) return;
  // The spot grows faster than the beam: a width of 2 gives a scale of 1, a width of 3 gives 3.
  batch.Draw(
      Game1::masterTileset,
      {.at = to, .cell = {858, 262, 16, 16}, .origin = {8, 8}, .scale = 2 * width - 3, .depth = depth + 1});
}

// The glow has the same three parts as draw(), made wider by halo and without regard to colour.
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
  part.rotation += MathHelper::Pi;
  part.origin = {9, 8};
  part.stretch.Y = 4;
  batch.Draw(Game1::masterTileset, part);
  if (!hasArrived) return;
  batch.Draw(Game1::masterTileset, {.at = to,
                                    .cell = {858, 262, 16, 16},
                                    .colour = Color::White * 0.3f,
                                    .origin = {8, 8},
                                    .scale = 2 * width - 3 + halo,
                                    .depth = 1});
}

bool Beam::crosses(Rectangle box) const {
  // The test takes whole points, so both ends lose their fractions first.
  const auto whole = [](Vector2 at) { return Point{toInt(at.X), toInt(at.Y)}; };
  return Player::LineIntersectsRect(whole(from), whole(to), box);
}

bool Beam::hitsPlayer() const { return crosses(Game1::player->GetRectangle()); }
