/*
 * Draws the glow around the player while she charges and lets go. The squares share the helpers in
 * charge: stand puts one before her by a table, fade shrinks it until it ends, and draw lays it
 * into the lights. P_ChargeSquare and P_ChargeSquare2 are placed anew at each update and so follow
 * her, while P_ChargeSquare3 and P_ChargeCircle stay where they began. P_Charge1x1 keeps only an
 * offset from her and is drawn as an ordinary sprite.
 */
#include "core/effects/Charge.h"

#include "core/player/Player.h"
#include "framework/List.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace charge {

struct Place {
  Vector3 offset;
  float rotation;
};

// Before her, by the way she faces.
constexpr Place Far[] = {{{36, 0, -88}, 0},
                         {{80, 0, -8}, MathHelper::PiOver2},
                         {{8, 0, 56}, MathHelper::Pi},
                         {{-80, 0, -8}, -MathHelper::PiOver2}};
// Both tables go by direction, beginning with facing::Up and ending with facing::Left, because
// stand uses direction - 1 as the index.
constexpr Place Near[] = {{{0, 0, -72}, 0},
                          {{52, 0, -16}, MathHelper::PiOver2},
                          {{0, 0, 28}, MathHelper::Pi},
                          {{-52, 0, -16}, -MathHelper::PiOver2}};

void stand(Particle& glow, const Place (&places)[4], int direction) {
  // Any other direction would read outside the four places; the glow then keeps its position and
  // rotation.
  if (direction < facing::Up || direction > facing::Left) return;
  const Place& place = places[direction - 1];
  glow.Position = Game1::player->Position + place.offset;
  glow.Rotation = place.rotation;
}

// The origin is half of size, not of the 44 by 44 cell: a size of 8 by 12 turns about 4, 6.
void draw(SpriteBatch& batch, const Particle& glow, Point size, float scale) {
  batch.Draw(Game1::masterTileset, {.at = standing(glow.Position),
                                    .cell = {1266, 305, 44, 44},
                                    .colour = glow.Colour * (glow.Alpha * 0.5f),
                                    .rotation = glow.Rotation,
                                    .origin = {size.X / 2, size.Y / 2},
                                    .scale = scale,
                                    .size = size});
}

void drawTwice(SpriteBatch& batch, const Particle& glow) {
  draw(batch, glow, {8, 12}, glow.Scale);
  draw(batch, glow, {8, 12}, glow.Scale * 0.5f);
}

// From a Scale of 14 and an Alpha of 0.5, Alpha ends it after eight or nine updates; Scale would
// get below 4 only at the eleventh.
void fade(Particle& glow) {
  glow.Scale -= 1;
  glow.Alpha -= 0.05f;
  if (glow.Scale < 4 || glow.Alpha < 0.1f) glow.Alive = false;
}

}  // namespace charge

P_Charge1x1::P_Charge1x1(Vector3 offset, Vector3 velocity) {
  // Position is relative to the player here, not a place in the level. Draw adds hers, so the
  // speck goes along with her.
  Position = offset;
  Velocity = velocity;
  Size = Vector3::One;
  Zdepth = ownDepth();
  Alpha = 0.7f;
}

void P_Charge1x1::Update(GameTime) {
  // Only X and Z move; a Velocity.Y has no effect.
  Position.X += Velocity.X;
  Position.Z += Velocity.Z;
  Alpha -= 0.1f;
  if (Alpha < 0.1f) Alive = false;
}

void P_Charge1x1::Draw(SpriteBatch& batch) {
  Vector3 at = Game1::player->Position;
  // The depth needs both Z values, since Position.Z alone is just the offset.
  batch.Draw(Game1::square, {.at = lying(at) + lying(Position) - Vector2{0, 8},
                             .colour = Colour * Alpha,
                             .origin = {1, 1},
                             .depth = Zdepth + Position.Z + at.Z + 8});
}

P_ChargeCircle::P_ChargeCircle() {
  Position = {Game1::player->Position.X, 24, Game1::player->Position.Z};
  Scale = 0.2f;
  // Alive is cleared only when the tween is done, so the circle lasts 0.3 seconds of the tweener's
  // time.
  tweener.tween(this, 0.3f).to(Scale, 14).to(Alpha, 0).then(this, [this] { Alive = false; });
}

void P_ChargeCircle::Draw_Lights(SpriteBatch& batch) {
  // Each layer has half the Alpha, and both sizes are laid on twice.
  for (float part : {1.f, 0.5f, 1.f, 0.5f})
    batch.Draw(Game1::playersprite, {.at = standing(Position),
                                     .cell = {913, 0, 64, 64},
                                     .colour = Colour * (Alpha * 0.5f),
                                     .rotation = Rotation,
                                     .origin = {32, 32},
                                     .scale = Scale * part});
}

P_ChargeSquare::P_ChargeSquare() {
  Scale = 12;
  Alpha = 0;
}

// It gathers: Scale shrinks while Alpha rises. Alpha passes 1 after about twenty updates, when
// Scale is still near 2, so that is what ends it.
void P_ChargeSquare::Update(GameTime) {
  charge::stand(*this, charge::Far, Game1::player->Direction);
  Scale -= 0.5f;
  Alpha += 0.05f;
  if (Scale < 0.5f || Alpha > 1) Alive = false;
}

void P_ChargeSquare::Draw_Lights(SpriteBatch& batch) { charge::draw(batch, *this, {8, 16}, Scale); }

P_ChargeSquare2::P_ChargeSquare2() {
  Scale = 14;
  Alpha = 0.5f;
}

void P_ChargeSquare2::Update(GameTime) {
  charge::stand(*this, charge::Near, Game1::player->Direction);
  charge::fade(*this);
}

void P_ChargeSquare2::Draw_Lights(SpriteBatch& batch) { charge::drawTwice(batch, *this); }

// The direction is taken once, so the square neither turns nor moves with her afterwards.
P_ChargeSquare3::P_ChargeSquare3(int direction) {
  Scale = 14;
  Alpha = 0.5f;
  charge::stand(*this, charge::Near, direction);
}

void P_ChargeSquare3::Update(GameTime) { charge::fade(*this); }
void P_ChargeSquare3::Draw_Lights(SpriteBatch& batch) { charge::drawTwice(batch, *this); }

void clearChargeGlow() {
  for (Ref<Particle> glow : Game1::Particles) {
    // Only the two kinds that follow her are ended; the others run out by themselves. They are
    // marked, not removed, so the list doesn't change during the loop.
    if (dynamic_cast<P_ChargeSquare*>(glow.get()) || dynamic_cast<P_ChargeSquare2*>(glow.get()))
      glow->Alive = false;
  }
}
