/*
 * Rain, its splashes, and dust in the wind. A drop falls by fixed steps and spawns a splash where
 * it lands. Dust switches between two states: it drifts with the wind, or circles a fixed centre
 * while its tweens and its loop timer stand still. In both states the new place is pushed onto the
 * trail, from which the streak is drawn.
 */
#include "effects/Weather.h"

#include <algorithm>

#include "framework/SpriteBatch.h"
#include "game/Game1.h"
#include "world/Camera.h"

P_Rain::P_Rain(Vector3 at) {
  Position = at;
  Zdepth = Game1::RandomFloat(500, 1000, 500);
  Alpha = 0.7f;
}

void P_Rain::Update(GameTime) {
  // Equal steps on both axes make the fall a diagonal, so a depth below ground is also the
  // overshoot in X. From X 300 and Y 20 a step gives 252 and -28; taking off -28 brings X back to
  // 280.
  Position.X -= 48;
  Position.Y -= 48;
  if (Position.Y > 0) return;
  Position.X -= Position.Y;  // back along its way to where it met the ground
  Position.Y = 0;
  Alive = false;
  spawn<RainSplash>(Position);
}

void P_Rain::Draw(SpriteBatch& batch) {
  batch.Draw(Game1::square, {.at = standing(Position),
                             .colour = Colour * Alpha,
                             .rotation = MathHelper::PiOver4,
                             .depth = Zdepth + Position.Z,
                             .size = {1, 32}});
}

RainSplash::RainSplash(Vector3 at) {
  Position = at;
  Zdepth = Game1::RandomFloat(600, 900, 1000);
}

void RainSplash::Update(GameTime time) {
  if (frameIsOver(time.ms, 80) && Frame > 3) Alive = false;
}

void RainSplash::Draw(SpriteBatch& batch) {
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {432 + 9 * Frame, 208, 9, 9},
                                    .colour = Color::White * 0.6f,
                                    .origin = {16, 24},
                                    .depth = Zdepth + Position.Z});
}

P_WindDust::P_WindDust(Vector3 at, Vector3 velocity, bool playOnce) : playOnce(playOnce) {
  Position = at;
  Velocity = velocity;
  // All points start at the mote, or the first streaks would reach to wherever the unset points
  // lie.
  trail.fill(lying(at));
  radius = Game1::Next(60, 80);
  // A start below zero spreads the first loops out: the timer must pass 2000, which takes from two
  // to six seconds.
  Timer = float(Game1::Next(-4000, 0));
  Alpha = 0;
  Scale = float(Game1::Next(4, 8));
  fly(Game1::RandomFloat(80, 120, 100));
  tweener.tween(this, 2).to(Alpha, 1);
}

void P_WindDust::fly(float seconds) {
  tweener.tween(this, seconds)
      .to(height, float(Game1::Next(20, 30)))
      .ease(Ease::SineInOut)
      .reflect()
      .forever();
}

void P_WindDust::Update(GameTime time) {
  if (looping) {
    Vector2 direction = Game1::AngleToVector(angle);
    Position = centre + Vector3{direction.X, 0, direction.Y} * float(radius);
    angle += 0.05f;
    // At 0.05 per update, the turn from -Pi to Pi takes about 126 updates.
    looping = angle <= MathHelper::Pi;
  } else {
    drift(time);
  }
  // Copying from the back keeps each point until it has moved on; from the front, the newest would
  // overwrite them all.
  std::copy_backward(trail.begin(), trail.end() - 1, trail.end());
  trail[0] = {toInt(Position.X), toInt(float(toInt(Position.Z)) - height)};
}

void P_WindDust::drift(GameTime time) {
  Vector2 view = Game1::Camera->finalPosition;
  tweener.Update(time.seconds);
  Position.X += Velocity.X;
  if (Position.X < view.X - Game1::ScreenWidth / 2) {
    if (playOnce) Alive = false;
    enterAgain();
  }
  // Dust that leaves the band of 400 above and below the view comes in at the opposite edge.
  if (Position.Z > view.Y + 400) Position.Z = view.Y - 400;
  if (Position.Z < view.Y - 400) Position.Z = view.Y + 400;
  Timer += float(time.ms);
  // A loop waits until the dust is nearly down, for height stays as it is throughout the circle.
  if (Timer <= 2000 || height >= 1) return;
  Timer = float(Game1::Next(-2000, 0));
  radius = Game1::Next(60, 80);
  centre = Position - Vector3{0, 0, radius};
  angle = -MathHelper::Pi;
  looping = true;
}

void P_WindDust::enterAgain() {
  Vector2 view = Game1::Camera->finalPosition;
  Position.X = view.X + Game1::ScreenWidth / 2 + float(Game1::Next(16, 600));
  Position.Z = view.Y + float(Game1::Next(-400, 400));
  Velocity.X = Game1::RandomFloat(-300, -200, 100);
  height = 0;
  Scale = float(Game1::Next(4, 8));
  // The old swing must go before fly starts a new one, or both would drive height.
  tweener.cancel();
  fly(1);
}

void P_WindDust::Draw(SpriteBatch& batch) {
  // Each older point is fainter by 0.2: at full Alpha the five have 1, 0.8, 0.6, 0.4 and 0.2.
  for (int i = 0; i < int(trail.size()); ++i) {
    batch.Draw(Game1::square, {.at = trail[i],
                               .colour = Color{208, 176, 136} * (Alpha - 0.2f * float(i)),
                               .scale = Scale,
                               .depth = trail[i].Y + 300});
  }
}
