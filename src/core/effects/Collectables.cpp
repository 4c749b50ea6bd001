/*
 * Runs two things she picks up by touch: one comes down in a column of light, the other is thrown,
 * bounces and heals. The first is driven by tweens, where the end of one starts the next, while
 * Update watches for her and dims the light. The second moves by its own physics until it has come
 * to rest, and can be taken only from then on. Both outlast the touch for a moment and clear Alive
 * when the light or the last turn is over.
 */
#include "core/effects/Collectables.h"

#include <algorithm>

#include "core/effects/Bursts.h"
#include "core/effects/Lights.h"
#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

const Ingredient::Look Ingredient::looks[] = {{{800, 341, 23, 24}, {12, 20}, {106, 219, 59}},
                                              {{800, 365, 29, 29}, {15, 25}, {250, 165, 1}},
                                              {{800, 394, 35, 28}, {17, 24}, {161, 220, 245}}};

// It hangs at a height of 800 while the column widens to a scale of 4 within a second; only then
// does comesDown() lower it.
Ingredient::Ingredient(Vector3 at, int number) {
  Position = {at.X, 800, at.Z};
  Size = Vector3(8);
  Row = number;
  Scale = 0;
  tweener.tween(this, 1).to(Scale, 4).ease(Ease::BackOut).then(this, &Ingredient::comesDown);
  flashes(0);
  flashes(0.2f);
}

void Ingredient::flashes(float delay) {
  spawn<Shockwave>(Position, 0.f, 8, 0);
  spawn<LightOrb>(Position).scaleThis(25, 2, true, 0, delay);
}

void Ingredient::comesDown() {
  Game1::playSoundCue(cue::HealthFlows);
  // BackOut overshoots, so it dips below 32 before it settles there.
  tweener.tween(this, 3).to(Position.Y, 32).ease(Ease::BackOut);
}

void Ingredient::Update(GameTime time) {
  tweener.Update(time.seconds);
  if (!isTaken) {
    // From 0.1 the light takes 80 updates to reach 0.5, and from there about 98 to go out once she
    // has it.
    lightAlpha = std::min(lightAlpha + 0.005f, 0.5f);
  } else if ((lightAlpha -= 0.005f) <= 0.01f) {
    Alive = false;
  }
  if (Position.Y < 40 && !isTaken && GetRectangle().Intersects(Game1::player->GetRectangle()))
    isTaken = Game1::player->RemovePlayerControls = true;
  if (!frameIsOver(time.ms, 80)) return;
  const Vector3 aside{Game1::Next(-20, 20), 0, 0};
  const float size = float(Game1::Next(1, 3));
  const float glow = Game1::RandomFloat(10, 40, 100);
  auto& mote = spawn<P_VekParticle>(Position + aside, Vector3(size), look().motes, 4.f, 5.f, glow);
  mote.sineX();
  mote.glow = true;
  mote.fadeOut(3, 0);
  mote.Velocity.Y = Game1::RandomFloat(3, 12, 10);
}

void Ingredient::Draw(SpriteBatch& batch) {
  // A number outside 0 to 2 draws no picture, though look() still lends it the motes of the first
  // entry.
  if (!isTaken && hasPicture()) drawCell(batch, look().cell, look().origin, Zdepth + Position.Z);
}

// The glow on the ground widens as it comes down.
void Ingredient::Draw_Lights(SpriteBatch& batch) {
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {293, 802, 72, 222},
                                    .colour = Color::White * lightAlpha,
                                    .origin = {36, 188},
                                    .scale = Scale});
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {496, 496, 48, 48},
                                    .colour = Color::White * (0.5f - Position.Y / 2000),
                                    .origin = {24, 26},
                                    .scale = 4 - Position.Y / 500,
                                    .stretch = {2, 1}});
}

KeyPickup::KeyPickup(Vector3 at, Vector3 velocity) {
  Position = at;
  Velocity = velocity;
  Size = Vector3(8);
}

void KeyPickup::Update(GameTime time) {
  if (!Stopped) return fly();
  // frameIsOver() stands first so that time is counted on every update; frames 0 to 7 make one
  // turn.
  if (frameIsOver(time.ms, 80) && Frame > 7) {
    if (Row == Taken) Alive = false;  // it has shown its other side once
    Frame = 0;
  }
  Player& player = *Game1::player;
  if (Row == Taken || !GetRectangle().Intersects(player.GetRectangle())) return;
  // Row doubles as the state: once it is Taken, the test above returns early and she is healed
  // only once.
  Row = Taken;
  Frame = 0;
  player.Health = std::min(player.Health + 1, player.MaxHealth);
}

void KeyPickup::fly() {
  damp(Velocity.X, 0.25f, 0.2f);
  damp(Velocity.Z, 0.25f, 0.2f);
  if (Velocity.Y > -3) Velocity.Y -= 0.1f;
  stepAlong(Axis::X);
  stepAlong(Axis::Z);
  Position.Y += Velocity.Y;
  if (Position.Y >= 0) return;
  Position.Y = 0;
  // A fall levels off just past -3. Landing at -3.05 it bounces up with 1.525, comes back at about
  // that speed and stops.
  Stopped = Velocity.Y >= -3;
  Velocity.Y *= -0.5f;
}

// Each axis is moved and pushed out by itself, so a wall that blocks one still lets it slide along
// the other.
void KeyPickup::stepAlong(Axis axis) {
  along(Position, axis) += along(Velocity, axis);
  const Level& level = *Game1::CurrentLevel;
  constexpr int full[] = {ground::Wall};
  level.walls(Position, 2, GetRectangle(), full, [&](Rectangle wall) {
    along(Position, axis) = pushedOut(along(Position, axis), along(Size, axis), wall, axis);
    along(Velocity, axis) = 0;
  });
  const Rectangle box = GetRectangle();
  for (Rectangle scenery : level.Coll_Anims)
    if (scenery.Intersects(box))
      along(Position, axis) = pushedOut(along(Position, axis), along(Size, axis), scenery, axis);
}

void KeyPickup::Draw(SpriteBatch& batch) {
  drawCell(batch, {320 + 13 * Frame, 176 + 13 * Row, 13, 13}, {6, 11}, Zdepth + Position.Z);
}
