/*
 * Smoke, flames and embers that end by themselves, with helpers that spawn them in numbers. A
 * particle ages by running out of frames or by Alpha sinking near zero; free P_WhiteSmoke ends on
 * whichever comes first, while the timed kind is driven by chained tweens. Much of the motion is
 * scaled by TimeDelta and slows with it, but P_FirePurple, P_Ember and CampFire fade by the call,
 * whatever TimeDelta is.
 */
#include "core/effects/Smoke.h"

#include "core/effects/Dust.h"
#include "core/effects/Lights.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace smoke {

// Puffs lie over all that stands around them.
float overAll() { return Game1::RandomFloat(1600, 1700, 100); }

// What rises over a fire or a candle.
Rectangle thread(int frame) { return {1272 + 16 * frame, 496, 16, 24}; }

}  // namespace smoke

SmokePuff::SmokePuff(Vector3 at, float scale, float scaleTo, bool playSound) {
  Position = at;
  Zdepth = smoke::overAll();
  Scale = scale;
  if (scale != scaleTo) scaleThis(scaleTo, 1, false, 0, 0);
  if (playSound) Game1::playSoundCue("poof");
}

void SmokePuff::Update(GameTime time) {
  tweener.Update(time.seconds * Game1::TimeDelta);
  // frameIsOver has already moved Frame on, so cells 0 to 9 are shown and 10 ends the puff. Ten
  // turns of 60 ms make some 0.6 seconds, so the one second of scaling is as a rule cut off
  // partway.
  if (frameIsOver(slowed(time), 60) && Frame > 9) Alive = false;
}

void SmokePuff::Draw(SpriteBatch& batch) {
  drawCell(batch, {512 + 32 * Frame, 96, 32, 32}, {16, 16}, Zdepth + Position.Z);
}

// It begins at cell 3 and so shows seven cells, 3 to 9.
SmokePuffSmall::SmokePuffSmall(Vector3 at) {
  Position = at;
  Frame = 3;
}

void SmokePuffSmall::Update(GameTime time) {
  if (frameIsOver(slowed(time), 60) && Frame > 9) Alive = false;
}

void SmokePuffSmall::Draw(SpriteBatch& batch) {
  drawCell(batch, {512 + 16 * Frame, 160, 16, 16}, {8, 8}, Zdepth + Position.Z + 16);
}

SmokePuff2::SmokePuff2(Vector3 at, int row, int colour, float scale) {
  Position = at;
  Zdepth = smoke::overAll();
  Scale = scale;
  Row = row;
  if (colour == 1) Colour = Color::Black;
  if (colour >= 2 && colour <= 5) Colour = Color::Red;
}

void SmokePuff2::Update(GameTime time) {
  tweener.Update(time.seconds * Game1::TimeDelta);
  // Rows 0 and 2 play six cells, any other row ten. Row 1 lies at 64 + 32 = 96, the same strip
  // that SmokePuff uses.
  const int lastFrame = Row == 0 || Row == 2 ? 5 : 9;
  if (frameIsOver(slowed(time), 60) && Frame > lastFrame) Alive = false;
}

void SmokePuff2::Draw(SpriteBatch& batch) {
  drawCell(batch, {512 + 32 * Frame, 64 + 32 * Row, 32, 32}, {16, 24}, Zdepth + Position.Z);
}

BlackSmokeA::BlackSmokeA(Vector3 at, float scale, bool addSmoke) : addSmoke(addSmoke) {
  Position = at;
  Game1::playSoundCue(cue::PotBreaks, at);
  Scale = scale;
  Zdepth = smoke::overAll();
  scaleThis(float(Game1::Next(toInt(scale), toInt(scale) + 2)), 0.8f, false, 0, 0);
}

void BlackSmokeA::Update(GameTime time) {
  tweener.Update(time.seconds * Game1::TimeDelta);
  // All below runs only on the update in which a frame turns. Without this return the ten smokes
  // would be spawned again on every update that Frame stays at 1.
  if (!frameIsOver(slowed(time), 60)) return;
  if (Frame == 1 && addSmoke)
    for (int i = 0; i < 10; ++i)
      spawn<P_WhiteSmoke>(Position, Game1::GetRandomVelocity(2, 3, 0, 0), P_WhiteSmoke::Black, true);
  if (Frame > 7) Alive = false;
}

void BlackSmokeA::Draw(SpriteBatch& batch) {
  drawCell(batch, {768 + 32 * Frame, 0, 32, 32}, {16, 16}, Zdepth + Position.Z);
}

// The order matters: black smoke sets playSpeed, Scale, Alpha and Frame before the tweens at the
// end are built from them. Row is used only to remember that it is black.
P_WhiteSmoke::P_WhiteSmoke(Vector3 at, Vector3 velocity, int colour, bool timed)
    : startZ(at.Z), timed(timed) {
  Position = at;
  Velocity = velocity;
  Zdepth = ownDepth();
  Scale = Alpha = 0;
  if (Game1::Next(10) > 4) Se = SpriteEffects::FlipHorizontally;
  if (colour == Green) Colour = {20, 232, 20};
  if (colour == Black) {
    playSpeed = 1;
    Alpha = 1;
    Scale = 3;
    Row = Black;
    Frame = Game1::Next(3, 5);
  }
  // Free smoke gets no tweens. Its random Frame, Timer and frame time keep threads that were made
  // together from moving in step.
  if (!timed) {
    Scale = 4;
    Alpha = 1;
    Frame = Game1::Next(2);
    Timer = float(Game1::Next(200));
    // Not a rate: frameIsOver takes it as the milliseconds that one frame lasts.
    fps = Game1::Next(100, 200);
    return;
  }
  // The sideways speed passed in is dropped for a slow drift. Update leaves it alone, since 0.05
  // is not below its limit of 0.05.
  Velocity.X = 0.05f;
  // Two chains run side by side, each with two parts of playSpeed seconds: four seconds in all for
  // plain smoke, two for black. Only the Alpha chain ends the smoke, so both must keep the same
  // length.
  tweener.tween(this, playSpeed).to(Scale, 4).ease(Ease::SineOut).then(this, &P_WhiteSmoke::shrinks);
  tweener.tween(this, playSpeed).to(Alpha, 1).then(this, &P_WhiteSmoke::fades);
  // Later starts get fewer repeats: from frame 0 there are 8, from frame 3 there are 5, and both
  // arrive at the same last cell.
  tweener.after(0.2f * playSpeed).repeat(8 - Frame).begins(this, [this] { ++Frame; });
}

// The second half for Scale, which heads for a target of its own in each smoke while fades takes
// Alpha away.
void P_WhiteSmoke::shrinks() {
  tweener.tween(this, playSpeed).to(Scale, Game1::RandomFloat(40, 55, 10)).ease(Ease::SineOut);
}

void P_WhiteSmoke::fades() {
  tweener.tween(this, playSpeed).to(Alpha, 0).then(this, [this] { Alive = false; });
}

void P_WhiteSmoke::Update(GameTime time) {
  const float slow = Game1::TimeDelta;
  tweener.Update(time.seconds * slow);
  if (!timed)
    damp(Velocity.X, 0.05f * slow, 0.05f);
  else if (Velocity.X > -0.05f && Velocity.X < 0.05f)
    Velocity.X = 0;
  damp(Velocity.Z, 0.05f * slow, 0.05f);
  if (Velocity.Y < 2) Velocity.Y += 0.005f * slow;
  Position += Velocity * slow;
  // Timed smoke stops here, because its Frame and Alpha belong to the tweens. Counting them down
  // below as well would end it early.
  if (timed) return;
  if (frameIsOver(slowed(time), fps) && Frame > 9) Alive = false;
  Alpha -= 0.005f;
  if (Alpha < 0.01f) Alive = false;
}

// The depth comes from startZ, so smoke that drifts in Z keeps its place in the drawing order.
void P_WhiteSmoke::Draw(SpriteBatch& batch) {
  if (timed && Row != Black) return drawCell(batch, smoke::thread(Frame), {8, 16}, Zdepth + startZ);
  const Point sheet = Row == Black ? Point{320, 48} : Point{512, 160};
  drawCell(batch, {sheet.X + 16 * Frame, sheet.Y, 16, 16}, {8, 8}, Zdepth + startZ);
}

P_RexSmoke::P_RexSmoke(Vector3 at, Vector3 velocity, int frameTime) : frameTime(frameTime) {
  Position = at;
  Velocity = velocity;
  Zdepth = ownDepth();
}

// Only the frames end it: Alpha thins the thread but is not checked. At the default 80 ms, nine
// cells take about 0.7 seconds.
void P_RexSmoke::Update(GameTime time) {
  const float slow = Game1::TimeDelta;
  if (frameIsOver(slowed(time), frameTime) && Frame > 8) Alive = false;
  damp(Velocity.X, 0.1f * slow, 0.2f);
  damp(Velocity.Z, 0.1f * slow, 0.2f);
  if (Velocity.Y < 2) Velocity.Y += 0.1f * slow;
  Position += Velocity * slow;
  Scale += 0.002f * slow;
  Alpha -= 0.005f * slow;
}

void P_RexSmoke::Draw(SpriteBatch& batch) {
  drawCell(batch, smoke::thread(Frame), {8, 16}, Zdepth + Position.Z);
}

P_Fire::P_Fire(Vector3 at, Vector3 velocity, int direction) : direction(direction) {
  Position = at;
  Velocity = velocity;
}

// The steps are drawn anew on each update, so flames that start alike still burn out at different
// times.
void P_Fire::Update(GameTime) {
  const float slow = Game1::TimeDelta;
  Alpha -= Game1::RandomFloat(10, 50, 500) * slow;
  Scale += Game1::RandomFloat(10, 100, 500) * slow;
  if (direction >= 0 && direction <= 3) steer(slow);
  Position += Velocity * slow;
  if (Alpha < 0.1f) Alive = false;
}

// drift and across are references, so changes land in Velocity itself. Direction 3 takes X as its
// drift and lowers it by 0.01 a step towards -2, while Y and Z are braked.
void P_Fire::steer(float slow) {
  const bool upright = direction == 0 || direction == 2;
  float& drift = upright ? Velocity.Y : Velocity.X;
  float& across = upright ? Velocity.X : Velocity.Y;
  damp(across, 0.1f * slow, 0.2f);
  damp(Velocity.Z, 0.1f * slow, 0.2f);
  if (direction < 2 && drift < 2) drift += 0.01f * slow;
  if (direction >= 2 && drift > -2) drift -= 0.01f * slow;
}

void P_Fire::draw(SpriteBatch& batch, int sheetY, Color colour, float depth) const {
  batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                    .cell = {736, sheetY, 48, 48},
                                    .colour = colour,
                                    .rotation = Rotation,
                                    .origin = {24, 24},
                                    .scale = Scale,
                                    .effects = Se,
                                    .depth = depth});
}

void P_Fire::Draw(SpriteBatch& batch) { draw(batch, 544, Color::White * Alpha, Position.Z + 3); }
// Alpha is left out of this colour, so the light keeps one strength until the flame is gone.
void P_Fire::Draw_Lights(SpriteBatch& batch) {
  if (glows) draw(batch, 496, Color{255, 130, 50} * 0.2f, 0);
}

P_FirePurple::P_FirePurple(Vector3 at, Vector3 velocity) {
  Position = at;
  Velocity = velocity;
  Size = {1, 0, 1};
  Colour = Color::Pink;
  Zdepth = 3;
}

// Moves much like a P_Fire of direction 0, but by whole steps per call, and it may go on gaining
// height until its speed is 4.
void P_FirePurple::Update(GameTime) {
  Alpha -= Game1::RandomFloat(10, 50, 500);
  Scale += Game1::RandomFloat(10, 100, 500);
  damp(Velocity.X, 0.1f, 0.2f);
  damp(Velocity.Z, 0.1f, 0.2f);
  if (Velocity.Y < 4) Velocity.Y += 0.01f;
  Position += Velocity;
  if (Alpha < 0.1f) Alive = false;
}

void P_FirePurple::Draw(SpriteBatch& batch) { drawSpeck(batch, Speck::Mote); }

P_Ember::P_Ember(Vector3 at, Vector3 velocity) {
  Position = at;
  Velocity = velocity;
  Alpha = 4;
  Zdepth = ownDepth();
}

// Landing ends the motion only. The frames go on turning and Alpha runs down from 4, about 78
// updates in all.
void P_Ember::Update(GameTime time) {
  if (frameIsOver(time.ms, 50)) Frame %= 4;
  Alpha -= 0.05f;
  if (Alpha < 0.1f) Alive = false;
  if (Stopped) return;
  fall(false);
  if (Stopped) Frame = 1;
}

void P_Ember::Draw(SpriteBatch& batch) {
  drawCell(batch, {704 + 18 * Frame, 64, 18, 18}, {9, 16}, Zdepth + Position.Z);
}

Vector3 flameSpeed() {
  return {Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(10, 200, 100),
          Game1::RandomFloat(-200, 200, 100)};
}

// Each coordinate is drawn separately between the corners, after they are cut to whole numbers.
void blaze(Vector3 from, Vector3 to) {
  for (int i = 0; i < 3; ++i) {
    const Vector3 at{Game1::Next(toInt(from.X), toInt(to.X)), Game1::Next(toInt(from.Y), toInt(to.Y)),
                     Game1::Next(toInt(from.Z), toInt(to.Z))};
    const Vector3 speed{Game1::RandomFloat(-100, 100, 100), Game1::RandomFloat(10, 200, 100),
                        Game1::RandomFloat(-100, 100, 100)};
    if (i < 2)
      spawn<P_Fire>(at, speed);
    else
      spawn<P_Dust>(at, speed, Vector3{1, 0, 1}, Color{255, 200, 100}, P_Dust::Square);
  }
}

void burstIntoFlames(Vector3 at, int flames) {
  spawn<LightOrb>(at + Vector3{0, 32, 0}).scaleThis(float(Game1::Next(8, 12)), 0.5f, true, 0, 0);
  for (int i = 0; i < 20; ++i) {
    // The height here is 20 to 40 in itself and takes nothing from at.Y, unlike the orb above and
    // the flames below.
    const Vector3 from{toInt(at.X) + Game1::Next(-20, 20), Game1::Next(20, 40),
                       toInt(at.Z) + Game1::Next(2, 8)};
    const Vector3 speed{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(0, 600, 100),
                        Game1::RandomFloat(-100, 100, 100)};
    const int size = Game1::Next(1, 3);
    spawn<P_Dust>(from, speed, Vector3{size, 0, size}, Color{255, 20, 3}, P_Dust::Square);
  }
  shedFlames(at, flames);
}

// A count of zero or less sheds nothing. highest is the top of a range that starts at 16, so it
// has to lie above that.
void shedFlames(Vector3 at, int flames, int aside, int highest) {
  while (flames-- > 0) {
    const Vector3 offset{Game1::Next(-aside, aside), Game1::Next(16, highest), Game1::Next(-2, 4)};
    const Vector3 speed{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(10, 200, 100),
                        Game1::RandomFloat(-200, 200, 100)};
    spawn<P_Fire>(at + offset, speed);
  }
}

CampFire::CampFire(Vector3 at) {
  Position = at;
  Alpha = 0.3f;
}

// From 0.3 it is gone after about three updates, so a fire that lasts needs new ones all the time.
void CampFire::Update(GameTime) {
  Alpha -= 0.1f;
  if (Alpha < 0.1f) Alive = false;
}

void CampFire::Draw(SpriteBatch& batch) {
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {784, 288, 16, 16},
                                    .colour = Color::White * Alpha,
                                    .origin = {8, 7},
                                    .effects = Se,
                                    .depth = Zdepth + Position.Z - 64});
}
