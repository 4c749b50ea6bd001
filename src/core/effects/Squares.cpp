/*
 * Moves and fades small coloured pieces, and makes ready-tuned motes for other effects.
 * P_VekParticle starts out bare: its maker adds sway, scaleWobble, fadeOut or expandOut, which
 * load tweens that Update then plays, as risingMote shows. The other kinds need no such setup and
 * end once Alpha runs low. P_BalrogSmoke falls first and fades only after it has landed.
 */
#include "core/effects/Squares.h"

#include <algorithm>

#include "framework/SpriteBatch.h"
#include "state/Motion.h"

// The speck keeps its place in myX, myY and myZ, which Update moves and the draw methods read.
// Position stays where it was made.
P_VekParticle::P_VekParticle(Vector3 at, Vector3 size, Color colour, float scale, float glowScale,
                             float glowAlpha, Vector3 velocity)
    : Particle(at, velocity, size, colour),
      glowScale(glowScale),
      glowAlpha(glowAlpha),
      myX(at.X),
      myY(at.Y),
      myZ(at.Z) {
  Scale = scale;
}

void P_VekParticle::fadeOut(float time, float delay) {
  tweener.tween(this, time, delay).to(Alpha, 0).then(this, &P_VekParticle::killThis);
}

void P_VekParticle::expandOut(float time, float scale) {
  tweener.tween(this, time)
      .to(Scale, scale)
      .to(glowScale, scale + 4)
      .to(Alpha, 0)
      .to(glowAlpha, 0)
      .ease(Ease::BackOut)
      .then(this, &P_VekParticle::killThis);
}

// Swings for ever between the present value and a target up to 32 to either side. The tween goes
// on writing to the float passed in, so that float has to live as long as the tween.
void P_VekParticle::sway(float& at) {
  int target = Game1::Next(toInt(at) - 32, toInt(at) + 32);
  float time = Game1::RandomFloat(50, 200, 100);
  tweener.tween(this, time).to(at, float(target)).ease(Ease::SineInOut).forever().reflect();
}

void P_VekParticle::scaleWobble() {
  int target = Game1::Next(3, 8);
  float time = Game1::RandomFloat(10, 50, 100);
  tweener.tween(this, time).to(Scale, float(target)).ease(Ease::SineInOut).forever().reflect();
}

// Nothing in here ends the speck. That is left to killThis, which fadeOut and expandOut call when
// their tweens are done.
void P_VekParticle::Update(GameTime time) {
  const float slow = Game1::TimeDelta;
  tweener.Update(time.seconds * slow);
  myX += Velocity.X * slow;
  myY += Velocity.Y * slow;
  myZ += Velocity.Z * slow;
  damp(Velocity.X, 0.05f * slow, 0);
  damp(Velocity.Z, 0.05f * slow, 0);
  // What drifts up the screen rises ever faster, what drifts down ever slower.
  if (Velocity.Z > 0) Velocity.Y -= 0.05f * slow;
  if (Velocity.Z < 0) Velocity.Y += 0.05f * slow;
  if (Velocity.X > -0.05f) {
    if (Velocity.Y < 0.05f) Velocity.Y = 0;
    if (Velocity.X < 0.05f) Velocity.X = 0;
  }
  if (Velocity.Z > -0.05f && Velocity.Z < 0.05f) Velocity.Z = 0;
}

void P_VekParticle::Draw(SpriteBatch& batch) { drawSpeck(batch, speck, {myX, myY, myZ}); }

void P_VekParticle::Draw_Lights(SpriteBatch& batch) {
  if (!glow) return;
  batch.Draw(Game1::masterTileset, {.at = standing({myX, myY, myZ}),
                                    .cell = {1266, 305, 44, 44},
                                    .colour = Colour * glowAlpha,
                                    .origin = Vector2{Size.X, Size.Z},
                                    .scale = glowScale,
                                    .size = {2 * toInt(Size.X), 2 * toInt(Size.Z)}});
}

P_BasicRect::P_BasicRect(Vector3 at, Vector3 velocity, Vector3 size, Color colour, float alpha)
    : Particle(at, velocity, size, colour) {
  Alpha = alpha;
}

// From an Alpha of 1 it lasts about 20 updates. The speed in Y is not braked, only X and Z are.
void P_BasicRect::Update(GameTime) {
  Alpha -= 0.05f;
  damp(Velocity.X, 0.25f, 0.2f);
  damp(Velocity.Z, 0.25f, 0.2f);
  Position += Velocity;
  if (Alpha < 0.05f) Alive = false;
}

void P_BasicSquare::Update(GameTime) {
  // It fades twice as fast once it lies still. As fall comes afterwards, the faster rate starts
  // with the update that follows the stop.
  Alpha -= Stopped ? 0.1f : 0.05f;
  fall(true);
  if (Alpha < 0.1f) Alive = false;
}

P_BalrogSmoke::P_BalrogSmoke(Vector3 at, Vector3 velocity) : Particle(at, velocity, {4, 0, 4}, Color::White) {
  Scale = float(Game1::Next(2, 5));
  Alpha = 2;
  // Of seven chances one gives a bright yellow, four a dark red and two black.
  const int heat = Game1::Next(7);
  Colour = heat == 0 ? Color{255, 200, 100} : heat <= 4 ? Color{40, 0, 5} : Color::Black;
}

void P_BalrogSmoke::Update(GameTime time) {
  if (frameIsOver(time.ms, 80) && Game1::Next(10) > 7 && Scale < 4) ++Scale;
  // Three turns of 80 ms pass before it cools by 5 per update. The bright colour then loses its
  // blue after 20 updates and its red after 51; max keeps the channels from going below 0.
  if (Frame > 2) Colour = {std::max(Colour.R - 5, 0), std::max(Colour.G - 5, 0), std::max(Colour.B - 5, 0)};
  if (!hasLanded && Velocity.Y > -2) Velocity.Y -= 0.1f;
  if (hasLanded && Velocity.Y < 2) Velocity.Y += 0.001f;
  Position += Velocity;
  if (Position.Y < 0) land();
  Scale += 0.01f;
  // A long fall costs no life, since Alpha waits for the landing. From 2 it then lasts about 38
  // updates.
  if (hasLanded) Alpha -= 0.05f;
  if (Alpha < 0.1f) Alive = false;
}

// The height is put back on each call, but the throw happens once, or each touch of the ground
// would give it a new direction.
void P_BalrogSmoke::land() {
  Position.Y = 0;
  if (hasLanded) return;
  hasLanded = true;
  // The two ranges leave out the middle, so it is clearly thrown to one side and does not stay
  // where it fell.
  const float aside =
      Game1::Next(10) > 4 ? Game1::RandomFloat(100, 200, 100) : Game1::RandomFloat(-200, -100, 100);
  Velocity = {aside, 0, Game1::RandomFloat(-200, 200, 200)};
}

P_VekParticle& anyMote(Vector3 at, Color colour) {
  // The values are drawn one by one before the call because C++ does not fix the order in which
  // arguments are evaluated.
  float size = float(Game1::Next(1, 4));
  float scale = Game1::RandomFloat(40, 60, 10);
  float glowScale = Game1::RandomFloat(70, 80, 10);
  float glowAlpha = Game1::RandomFloat(10, 40, 100);
  return spawn<P_VekParticle>(at, Vector3(size), colour, scale, glowScale, glowAlpha);
}

// fadeOut also ends the mote, so it lasts three seconds as Update counts them, longer when
// TimeDelta is below 1.
P_VekParticle& risingMote(Vector3 at, Color colour) {
  P_VekParticle& mote = anyMote(at, colour);
  mote.sineX();
  mote.glow = true;
  mote.scaleWobble();
  mote.fadeOut(3, 0);
  mote.Velocity.Y = Game1::RandomFloat(10, 30, 10);
  return mote;
}
