/*
 * Square motes and fading rectangles. A P_VekParticle runs its tweens first and then adds its
 * velocity, so a sway and a drift can act on the same coordinate. It is drawn from myX, myY and
 * myZ, while Position keeps the place of birth and supplies the depth. The helpers at the end
 * spawn a mote and return it, so that the caller can add motion and an ending.
 */
#include "effects/Squares.h"

#include "framework/SpriteBatch.h"
#include "game/motion.h"

P_VekParticle::P_VekParticle(Vector3 at, Vector3 size, Color colour, float scale, float glowScale,
                             float glowAlpha, Vector3 velocity)
    : glowScale(glowScale), glowAlpha(glowAlpha), myX(at.X), myY(at.Y), myZ(at.Z) {
  Position = at;
  Size = size;
  Colour = colour;
  Scale = scale;
  Velocity = velocity;
  Zdepth = Game1::RandomFloat(500, 1000, 500);
}

// Only Alpha is faded; a glow keeps its own strength until the mote is removed.
void P_VekParticle::fadeOut(float time, float delay) {
  tweener.tween(this, time, delay).to(Alpha, 0).then(this, &P_VekParticle::killThis);
}

// BackOut overshoots its goal before it settles, so the square swells beyond `scale` for a moment.
void P_VekParticle::expandOut(float time, float scale) {
  tweener.tween(this, time)
      .to(Scale, scale)
      .to(glowScale, scale + 4)
      .to(Alpha, 0)
      .to(glowAlpha, 0)
      .ease(Ease::BackOut)
      .then(this, &P_VekParticle::killThis);
}

void P_VekParticle::sineX() {
  // The target lies up to 32 to either side: from 100 it falls between 68 and 132, and the mote
  // then swings between start and target without end.
  int target = Game1::Next(toInt(myX) - 32, toInt(myX) + 32);
  float time = Game1::RandomFloat(50, 200, 100);
  tweener.tween(this, time).to(myX, float(target)).ease(Ease::SineInOut).forever().reflect();
}

void P_VekParticle::scaleWobble() {
  int target = Game1::Next(3, 8);
  float time = Game1::RandomFloat(10, 50, 100);
  tweener.tween(this, time).to(Scale, float(target)).ease(Ease::SineInOut).forever().reflect();
}

void P_VekParticle::Update(GameTime time) {
  const float slow = Game1::TimeDelta;
  // Tweens, steps and damping all take the same factor, so slow motion stretches the whole flight
  // evenly.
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
  // A remnant this small is cut to zero, which also ends the pull on Velocity.Y above.
  if (Velocity.Z > -0.05f && Velocity.Z < 0.05f) Velocity.Z = 0;
}

void P_VekParticle::draw(SpriteBatch& batch, Color colour, float scale, float depth) const {
  batch.Draw(Game1::square, {.at = standing({myX, myY, myZ}),
                             .colour = colour,
                             .origin = {Size.X / 2, Size.Z / 2},
                             .scale = scale,
                             .depth = depth,
                             .size = {toInt(Size.X), toInt(Size.Z)}});
}

void P_VekParticle::Draw(SpriteBatch& batch) { draw(batch, Colour * Alpha, Scale, Zdepth + Position.Z); }

void P_VekParticle::Draw_Lights(SpriteBatch& batch) {
  if (glow) draw(batch, Colour * glowAlpha, glowScale, 0);
}

P_BasicRect::P_BasicRect(Vector3 at, Vector3 velocity, Vector3 size, Color colour, float alpha) {
  Position = at;
  Velocity = velocity;
  Size = size;
  Colour = colour;
  Alpha = alpha;
  Zdepth = Game1::RandomFloat(500, 1000, 500);
}

// The time is not used: each call takes the same step and the same 0.05 of Alpha. From an Alpha of
// 1 it lasts about twenty updates.
void P_BasicRect::Update(GameTime) {
  Alpha -= 0.05f;
  damp(Velocity.X, 0.25f, 0.2f);
  damp(Velocity.Z, 0.25f, 0.2f);
  Position += Velocity;
  if (Alpha < 0.05f) Alive = false;
}

// No tween is started here, so the mote has no end of its own until the caller gives it one, such
// as fadeOut or expandOut.
P_VekParticle& anyMote(Vector3 at, Color colour) {
  float size = float(Game1::Next(1, 4));
  float scale = Game1::RandomFloat(40, 60, 10);
  float glowScale = Game1::RandomFloat(70, 80, 10);
  float glowAlpha = Game1::RandomFloat(10, 40, 100);
  return spawn<P_VekParticle>(at, Vector3(size), colour, scale, glowScale, glowAlpha);
}

P_VekParticle& risingMote(Vector3 at, Color colour) {
  P_VekParticle& mote = anyMote(at, colour);
  mote.sineX();
  mote.glow = true;
  mote.scaleWobble();
  // The sway and the wobble repeat forever; this fade is what ends the mote.
  mote.fadeOut(3, 0);
  mote.Velocity.Y = Game1::RandomFloat(10, 30, 10);
  return mote;
}
