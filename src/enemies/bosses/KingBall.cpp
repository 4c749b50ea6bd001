/*
 * Animates a glowing ball and draws it with its shadow and light. update() advances the pictures,
 * fades alpha and lets the ball glide to its target, while an endless tween swings bob and glow;
 * the drawing methods only read the result.
 */
#include "enemies/bosses/KingBall.h"

#include <algorithm>

#include "framework/SpriteBatch.h"
#include "state/Game1.h"

KingBall::KingBall(Rectangle cell, float bobsTo) : cell(cell) {
  tweener.tween(this, 1).to(bob, bobsTo).to(glow, 0.5f).reflect().forever();
}

void KingBall::update(float seconds, int ms) {
  tweener.Update(seconds);
  if ((timer += ms) > 80) {
    timer = 0;
    frame = (frame + 1) % 8;
  }
  // An empty weapon and one no longer Alive both bring the ball back. It fades fully in or out in
  // 20 updates.
  const bool isWhole = isThere && !(weapon && weapon->Alive);
  alpha = std::clamp(alpha + (isWhole ? 0.05f : -0.05f), 0.f, 1.f);
  // Covers a tenth of the remaining way: 100 becomes 90, then 81. After place() nothing remains to
  // cover.
  at += (target - at) * 0.1f;
}

int KingBall::swing() const {
  constexpr int Sword = 1;
  return weapon && weapon->Alive && weapon->Row == Sword ? weapon->Direction : -1;
}

SpriteEffects KingBall::swingsTo() const {
  // swing() comes first, as it rules out an empty weapon before Velocity is read.
  return swing() >= 0 && weapon->Velocity.X > 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
}

void KingBall::Draw(SpriteBatch& batch, Texture* sheet, float depth, bool hasShadow) const {
  if (alpha <= 0) return;
  batch.Draw(sheet, {.at = seen(),
                     .cell = {cell.X + frame * cell.Width, cell.Y, cell.Width, cell.Height},
                     .colour = Color::White * alpha,
                     .origin = {16, 16},
                     .depth = depth});
  if (!hasShadow) return;
  batch.Draw(Game1::masterTileset, {.at = {at.X, at.Z},
                                    .cell = {690, 360, 18, 8},
                                    .colour = Color::White * (0.3f * alpha),
                                    .origin = {9, 3},
                                    .depth = 4});
}

void KingBall::Draw_Lights(SpriteBatch& batch, Texture* sheet, float brightness) const {
  batch.Draw(sheet, {.at = seen(),
                     .cell = {cell.X + frame * cell.Width, cell.Y, cell.Width, cell.Height},
                     .colour = Color::White * (glow * alpha * brightness),
                     .origin = {16, 16}});
}
