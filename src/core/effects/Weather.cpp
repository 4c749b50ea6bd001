/*
 * Moves and draws rain, wind streaks, snow, leaves and mist. Much of it is tied to the camera:
 * what leaves the view is put back on another side, or is drawn again at the nearest of its
 * repeated places, so a few particles fill the picture. WindStreak holds the flight and trail that
 * both kinds of wind dust share, and asks them through virtual methods what to do at the left
 * edge, when to loop and how strong to draw. P_Snow likewise builds on P_SnowFake's wrapping.
 */
#include "core/effects/Weather.h"

#include <algorithm>
#include <cmath>

#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace rain {

constexpr int Shower = 14, Splashes = 7;  // that fall with each drop

// The place of its kind that is to be seen now: they lie one picture apart, all over the world.
Vector2 inView(Vector2 place) {
  // The spacing is 200 more than the screen, so a picture changes places about 100 beyond the
  // edge, where nobody sees it jump.
  constexpr Vector2 Apart{Game1::ScreenWidth + 200, Game1::ScreenHeight + 200};
  const Vector2 view = Game1::Camera->finalPosition;
  // std::remainder gives the signed distance to the nearest multiple. With a spacing of 1000, a
  // place 700 to the right of the view comes out 300 to the left of it.
  return view + Vector2{std::remainder(place.X - view.X, Apart.X), std::remainder(place.Y - view.Y, Apart.Y)};
}

}  // namespace rain

P_Rain::P_Rain(Vector3 at) {
  Position = at;
  Zdepth = ownDepth();
  Alpha = 0.7f;
}

void P_Rain::Update(GameTime) {
  Position.X -= 48;
  Position.Y -= 48;
  if (Position.Y > 0) return;
  // Uses Position.Y before it is set to zero. A drop at X 148 and height 28 steps to 100 and -20,
  // and is put at 120, where it crossed the ground.
  Position.X -= Position.Y;  // back along its way to where it met the ground
  Position.Y = 0;
  Alive = false;
  spawn<RainSplash>(Position);
}

void P_Rain::Draw(SpriteBatch& batch) {
  constexpr int lengths[] = {22, 12, 7};
  constexpr float speeds[] = {1, 0.8f, 0.5f};
  const auto streak = [&](Vector2 at, int size) {
    const int length = lengths[size];
    // The streaks are right-aligned in slots 22 wide: size 1, with length 12, starts at 1400 + 44
    // - 12 = 1432.
    batch.Draw(Game1::masterTileset, {.at = at,
                                      .cell = {1400 + 22 * (size + 1) - length, 528, length, length},
                                      .colour = Colour * Alpha,
                                      .origin = {length - 1, 0},
                                      .depth = Zdepth + Position.Z});
  };
  streak(standing(Position), 0);
  // The rest of the shower is smaller, and slower to the eye, the further away it falls.
  for (int i = 1; i <= rain::Shower; ++i) {
    // Gives size 0 for i = 1, size 1 for 2 and 3, and size 2 for 4 to 14. These are only drawn;
    // they are no particles of their own.
    const int size = std::min(i / 2, 2);
    streak(rain::inView(standing(Position) * speeds[size] + Vector2(i * 397, i * 211)), size);
  }
}

RainSplash::RainSplash(Vector3 at) {
  Position = at;
  Zdepth = Game1::RandomFloat(600, 900, 1000);
}

void RainSplash::Update(GameTime time) {
  if (frameIsOver(time.ms, 80) && Frame > 3) Alive = false;
}

void RainSplash::Draw(SpriteBatch& batch) {
  for (int i = 0; i < rain::Splashes; ++i) {
    // The first splash lies where the drop fell; the other six are strewn over the view by fixed
    // steps.
    const Vector2 at = i ? rain::inView(lying(Position) + Vector2(i * 397, i * 211)) : lying(Position);
    const Vector3 middle{at.X - 48, 0, at.Y - 80};
    const int code = Game1::CurrentLevel->codeAt(middle);
    // The strewn splashes can come to lie anywhere, so those over walls and pits are left out.
    if (code == ground::Wall || ground::isPit(code)) continue;
    batch.Draw(Game1::masterTileset, {.at = at,
                                      .cell = {432 + 9 * Frame, 208, 9, 9},
                                      .colour = Color::White * 0.6f,
                                      .origin = {16, 24},
                                      .depth = Zdepth + middle.Z});
  }
}

WindStreak::WindStreak(Vector3 at, Vector3 velocity, Color colour, float turn) : turn(turn) {
  Position = at;
  Velocity = velocity;
  Colour = colour;
  // Every point starts at the same place, or the first pictures would draw a line from the origin.
  trail.fill(lying(at));
  Scale = float(Game1::Next(4, 8));
}

void WindStreak::bob(float to, float seconds) {
  // Swings height back and forth for as long as the tween lives. Update subtracts height from the
  // trail's vertical place, so Position itself doesn't bob.
  tweener.tween(this, seconds).to(height, to).ease(Ease::SineInOut).reflect().forever();
}

void WindStreak::loop(int pause) {
  // Timer starts at or below zero, so the next loop is at least two seconds of straight flight
  // away, and up to pause milliseconds more.
  Timer = float(Game1::Next(-pause, 0));
  radius = Game1::Next(60, 80);
  centre = Position - Vector3{0, 0, radius};
  angle = -MathHelper::Pi;
  looping = true;
}

void WindStreak::Update(GameTime time) {
  if (looping) {
    Vector2 direction = Game1::AngleToVector(angle);
    Position = centre + Vector3{direction.X, 0, direction.Y} * float(radius);
    // The angle runs from -Pi until it is past Pi. At 0.05 an update a loop takes 126 updates, at
    // 0.125 it takes 51.
    angle += turn;
    looping = angle <= MathHelper::Pi;
  } else {
    // The tweener and Timer advance only in drift, so both bob and waiting time stand still during
    // a loop.
    drift(time);
  }
  // Moves from the back, so that no point is overwritten before it has been handed on. The oldest
  // falls out.
  std::copy_backward(trail.begin(), trail.end() - 1, trail.end());
  trail[0] = {toInt(Position.X), toInt(float(toInt(Position.Z)) - height)};
  // Without this, the jump would be drawn as a bar across the picture.
  if (trail[0].DistanceTo(trail[1]) > 100) trail.fill(trail[0]);  // it has come in again on another side
}

void WindStreak::drift(GameTime time) {
  Vector2 view = Game1::Camera->finalPosition;
  tweener.Update(time.seconds);
  Position.X += Velocity.X;
  if (Position.X < view.X - Game1::ScreenWidth / 2) leaveView();
  // The comparisons are strict, so a streak that was just put on one edge isn't sent back by the
  // next line.
  if (Position.Z > view.Y + 400) Position.Z = view.Y - 400;
  if (Position.Z < view.Y - 400) Position.Z = view.Y + 400;
  Timer += float(time.ms);
  // Only loop sets Timer back, so a streak whose tryLoop declines is asked again at each update.
  if (Timer > 2000) tryLoop();
}

// Its trail is one line, which thins out in steps.
void WindStreak::Draw(SpriteBatch& batch) {
  for (int i = 0; i < int(trail.size()); ++i) {
    // The newest point is paired with itself and gives a plain square of side Scale. The others
    // each give a box that spans the step to the next newer point.
    const Vector2 from = trail[i], to = trail[std::max(i - 1, 0)];
    batch.Draw(Game1::square,
               {.at = {std::min(from.X, to.X), std::min(from.Y, to.Y)},
                .colour = Colour * strength(0.2f * float(i)),
                .scale = 1,
                .depth = from.Y + 300,
                .size = {toInt(std::abs(from.X - to.X) + Scale), toInt(std::abs(from.Y - to.Y) + Scale)}});
  }
}

P_WindDust::P_WindDust(Vector3 at, Vector3 velocity, bool playOnce)
    : WindStreak(at, velocity, {208, 176, 136}, 0.05f), playOnce(playOnce) {
  Timer = float(Game1::Next(-4000, 0));
  // Fades in over two seconds through the tween below, while the random Timer keeps the streaks
  // from looping all at once.
  Alpha = 0;
  float top = float(Game1::Next(20, 30));
  bob(top, Game1::RandomFloat(80, 120, 100));
  tweener.tween(this, 2).to(Alpha, 1);
}

void P_WindDust::leaveView() {
  if (playOnce) Alive = false;
  Vector2 view = Game1::Camera->finalPosition;
  Position.X = view.X + Game1::ScreenWidth / 2 + float(Game1::Next(16, 600));
  Position.Z = view.Y + float(Game1::Next(-400, 400));
  Velocity.X = Game1::RandomFloat(-300, -200, 100);
  height = 0;
  Scale = float(Game1::Next(4, 8));
  // Ends the old bob before a new one starts, or two tweens would pull at height. It also stops a
  // fade-in that is still running.
  tweener.cancel();
  bob(float(Game1::Next(20, 30)), 1);
}

void P_WindDust::tryLoop() {
  // Waits for the lowest part of the bob, so a loop starts near the ground.
  if (height < 1) loop(2000);
}

P_WindDust_Fake::P_WindDust_Fake(Vector3 at, Vector3 velocity)
    : WindStreak(at, velocity, Color::White, 0.125f) {
  Timer = float(Game1::Next(-1000, 1000));
  Alpha = Game1::RandomFloat(100, 150, 100);
  bob(100, 1);
}

void P_WindDust_Fake::Update(GameTime time) {
  // An Alpha above 1 is drawn as 1 by strength, so a streak that starts at 1.2 stays full for
  // about 20 updates.
  Alpha -= 0.01f;
  if (Alpha <= 0) Alive = false;
  WindStreak::Update(time);
}

P_SnowFake::P_SnowFake(Vector3 at) {
  Position = at;
  Zdepth = ownDepth();
  Alpha = 0.7f;
  Frame = Game1::Next(2, 4);
  Scale = 2;
  Velocity = {Game1::RandomFloat(101, 251, 100), 0, Game1::RandomFloat(100, 250, 100)};
}

// What leaves the picture on one side comes in again on the other.
void P_SnowFake::Update(GameTime) {
  Position += Velocity;
  // Leaves at 16 beyond the edge and comes in at 12 beyond the other, so it doesn't flip straight
  // back. With size 640 and middle 0, anything below -336 goes to 332.
  const auto keepWithin = [](float& at, float middle, int size) {
    if (at < middle - float(size / 2 + 16))
      at = middle + float(size / 2 + 12);
    else if (at > middle + float(size / 2 + 16))
      at = middle - float(size / 2 + 12);
  };
  keepWithin(Position.X, Game1::Camera->finalPosition.X, Game1::ScreenWidth);
  keepWithin(Position.Z, Game1::Camera->finalPosition.Y, Game1::ScreenHeight);
}

void P_SnowFake::Draw(SpriteBatch& batch) {
  drawCell(batch, {16 * Frame, 112, 16, 16}, {8, 8}, Zdepth + 5000);
}

P_Snow::P_Snow(Vector3 at) : P_SnowFake(at) {
  // Expects Show_Rain above 3: 4 gives a strength of 1 and a scale of 2, 5 gives 2 and 4. The
  // scale and velocity here replace those of P_SnowFake.
  const float strength = float(Game1::Show_Rain - 3);
  Scale = 2 * strength;
  Velocity = Vector3{Game1::RandomFloat(-250, -100, 100), 0, Game1::RandomFloat(100, 250, 100)} * strength;
}

void P_Snow::Update(GameTime time) {
  const float from = Position.Z;
  P_SnowFake::Update(time);
  // Flakes move downwards, so a smaller Z means that this one has wrapped to the top. Those still
  // in the picture finish their fall first.
  if (Position.Z < from && Game1::Show_Rain == 0) Alive = false;
}

P_Dust_Snow::P_Dust_Snow(Vector3 at, Vector3 velocity, Vector3 size) {
  Position = at;
  Velocity = velocity;
  Size = size;
  Zdepth = ownDepth();
  const float grows = float(Game1::Next(3, 20));
  scaleThis(grows, Game1::RandomFloat(20, 50, 100), true, 0, 0);
}

void P_Dust_Snow::Update(GameTime time) {
  tweener.Update(time.seconds);
  damp(Velocity.X, 0.1f, 0.2f);
  damp(Velocity.Z, 0.1f, 0.2f);
  Position += Velocity;
  if (Alpha < 0.5f && Size.X == 1) Size.X = Size.Z = 2;
  if (Alpha < 0.1f) Alive = false;
}

P_Leaf2::P_Leaf2(Vector3 at, Vector3 velocity) {
  Position = at;
  Velocity = velocity;
  Zdepth = ownDepth();
  Alpha = Game1::RandomFloat(50, 120, 100);
}

void P_Leaf2::Update(GameTime) {
  // A leaf on the ground fades five times as fast as one in the air.
  Alpha -= Stopped ? 0.1f : 0.02f;
  if (Alpha < 0.1f) Alive = false;
  if (Stopped) return;
  Rotation += Velocity.X > 0 ? 0.01f : -0.01f;
  damp(Velocity.X, 0.1f, 0.2f);
  damp(Velocity.Z, 0.1f, 0.2f);
  if (Velocity.Y > -10) Velocity.Y -= 0.1f;
  Position += Velocity;
  if (Position.Y >= 0) return;
  Position.Y = 0;
  Stopped = true;
}

void P_Leaf2::Draw(SpriteBatch& batch) {
  drawCell(batch, {16, 80, 16, 16}, {8, 8}, Zdepth + Position.Z + Position.Y);
}

void P_IB_Wind::Draw(SpriteBatch& batch) {
  drawCell(batch, {752, 432, 32, 32}, {16, 16}, Zdepth + Position.Z);
}

P_Mist::P_Mist(Vector3 at, Vector3 velocity) {
  Position = at;
  Velocity = velocity;
  Zdepth = ownDepth();
  Frame = 5;
  Scale = float(Game1::Next(3));
  Alpha = Game1::RandomFloat(10, 100, 100);
}

void P_Mist::Update(GameTime) {
  const float slow = Game1::TimeDelta;
  damp(Velocity.X, 0.1f * slow, 0.2f);
  damp(Velocity.Z, 0.1f * slow, 0.2f);
  // Of the particles here, only mist multiplies its steps by TimeDelta.
  Position += Velocity * slow;
}

void P_Mist::Draw(SpriteBatch& batch) {
  drawCell(batch, {496 + 26 * Frame, 466, 26, 30}, {13, 24}, Zdepth + Position.Z);
}
