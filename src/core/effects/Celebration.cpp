/*
 * Moves and fades the notes of a tune and the pieces of confetti. Both start with an Alpha above 1
 * and lose a fixed amount at each update, so they show in full at first and fade later. A note or
 * a thrown piece ends when its Alpha has run out, while a falling piece is carried round the
 * camera's view again and again.
 */
#include "core/effects/Celebration.h"

#include <algorithm>

#include "core/world/Camera.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

P_MusicNote::P_MusicNote(Vector3 at) {
  Position = at;
  Zdepth = ownDepth();
  Alpha = 2;  // it shows in full for a while
  // Each its own way, so that a quick tune doesn't run together.
  Velocity = {Game1::RandomFloat(4, 20, 10), Game1::RandomFloat(7, 16, 10), 0};
}

void P_MusicNote::Update(GameTime) {
  // From 2, it takes 64 updates to get below 0.1; the first 33 leave it above 1.
  Alpha -= 0.03f;
  Position += Velocity;
  if (Alpha < 0.1f) Alive = false;
}

void P_MusicNote::Draw(SpriteBatch& batch) {
  constexpr Rectangle note{320, 336, 5, 6};
  // The rim goes one below this depth, to lie behind the note. Its Alpha is squared, so it fades
  // sooner: at 0.5 it has 0.25.
  const float depth = Zdepth + Position.Z + 8;
  // With a dark rim, to be read on bright ground.
  for (Vector2 way : {Vector2{1, 0}, Vector2{-1, 0}, Vector2{0, 1}, Vector2{0, -1}})
    batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                      .cell = note,
                                      .colour = Color{50, 20, 40} * std::min(1.f, Alpha * Alpha),
                                      .origin = way,
                                      .scale = Scale,
                                      .depth = depth - 1});
  drawCell(batch, note, {0, 0}, depth);
}

P_Confetti::P_Confetti(Vector3 at) {
  Position = at;
  // Update leaves Frame alone: it picks one of 15 cells for good.
  Frame = Game1::Next(15);
  Alpha = 3;
}

P_Confetti::P_Confetti(Vector3 at, Vector3 thrown) : P_Confetti(at) {
  Velocity = thrown;
  isThrown = true;
}

void P_Confetti::Update(GameTime time) {
  Position.Z += 1;
  Timer += float(time.ms);
  if (Timer > 2000) Position.X += float(Game1::Next(-1, 2));
  Alpha -= 0.005f;
  if (isThrown) {
    constexpr float Drag = 0.95f;
    Position += Velocity;
    // The way left to go adds up to about 20 times the first Velocity, as 1 / (1 - 0.95) is 20.
    Velocity *= Drag;
    Alive = Alpha > 0;
    return;
  }
  const Vector2 view = Game1::Camera->finalPosition;
  // The 16 beyond each edge let a piece change sides out of sight.
  const float across = Game1::ScreenWidth / 2 + 16, down = Game1::ScreenHeight / 2 + 16;
  if (Position.X < view.X - across)
    Position.X = view.X + across;
  else if (Position.X > view.X + across)
    Position.X = view.X - across;
  if (Position.Z <= view.Y + down) return;
  // Back at the top, it starts afresh with full Alpha.
  Position.Z = view.Y - down;
  Alpha = 3;
}

void P_Confetti::Draw(SpriteBatch& batch) {
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {788 + 3 * Frame, 573, 3, 3},
                                    .colour = Color::White * Alpha,
                                    .origin = {2, 2},
                                    .depth = Zdepth + 5000});
}
