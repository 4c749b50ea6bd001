/*
 * Draws lights, mostly in the pass of Draw_Lights, from cells of the master tileset. Some
 * particles here only hold a picture and run their tweener, so their maker has to add the tweens
 * that make them grow, fade and die. Others run their whole life in Update and clear Alive
 * themselves. Several of these change by a fixed amount per update and not by elapsed time, so
 * their length depends on the update rate.
 */
#include "core/effects/Lights.h"

#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "state/Game1.h"

// The call comes by value, so cell and origin are set in a copy; what the caller put there is
// ignored.
void drawSoftLight(SpriteBatch& batch, DrawCall light) {
  light.cell = {368, 776, 122, 125};
  light.origin = {61, 62};
  batch.Draw(Game1::masterTileset, light);
}

LightOrb::LightOrb(Vector3 at) {
  Position = at;
  Alpha = 0.9f;
  // At this size nothing is seen until its maker starts a tween, for instance with scaleThis().
  Scale = 0;
}

void LightOrb::Draw_Lights(SpriteBatch& batch) { drawCell(batch, {960, 144, 64, 63}, {32, 32}, 0); }

RadialSpinner::RadialSpinner(Vector3 at, Color colour, float rotationSpeed) {
  Position = at;
  Colour = colour;
  Scale = 0;
  RotationSpeed = rotationSpeed;
}

void RadialSpinner::Update(GameTime time) {
  tweener.Update(time.seconds);
  // In radians per update, without regard to the time that has passed.
  Rotation += RotationSpeed;
}

void RadialSpinner::Draw_Lights(SpriteBatch& batch) { drawCell(batch, {1010, 650, 45, 45}, {22, 22}, 0); }

// Only the turning is set up here. Scale stays 0 and Alive stays true until the maker sees to
// both.
RadialLight::RadialLight(Vector3 at, float turn, float seconds) {
  Position = at;
  Scale = 0;
  Alpha = 0.9f;
  tweener.tween(this, seconds).to(Rotation, turn);
}

void RadialLight::Draw_Lights(SpriteBatch& batch) { drawCell(batch, {1266, 305, 44, 44}, {22, 22}, 0); }

LightCircle_Expanding::LightCircle_Expanding(Vector3 at) {
  Position = at;
  Alpha = 1.5f;
  Scale = 3;
}

void LightCircle_Expanding::Update(GameTime time) {
  tweener.Update(time.seconds);
  Scale += 0.5f;
  Alpha -= 0.05f;
  // Without tweens from outside, size ends it: from 3 in steps of 0.5 it passes 8 at the eleventh
  // update, when Alpha is still about 0.95.
  if (Scale > 8 || Alpha < 0.1f) Alive = false;
}

void LightCircle_Expanding::Draw_Lights(SpriteBatch& batch) {
  drawCell(batch, {967, 80, 57, 58}, {29, 29}, 0);
}

GetItemLight::GetItemLight(Vector3 at, float scale) {
  Position = at;
  Scale = scale;
  Alpha = 0.05f;
}

void GetItemLight::Update(GameTime time) {
  tweener.Update(time.seconds);
  // Timer is also the phase. At 0 the light brightens, about 63 updates from 0.05 to past 0.3; the
  // 1 set below starts the count in ms, and after 700 it fades. Anything that sets Timer back to 0
  // would start the brightening again.
  if (Timer == 0) {
    Alpha += 0.004f;
    if (Alpha > 0.3f) Timer = 1;
  } else {
    Timer += float(time.ms);
  }
  if (Timer > 700) Alpha -= 0.004f;
  if (Alpha < 0.01f) Alive = false;
}

// It stays with her.
void GetItemLight::Draw_Lights(SpriteBatch& batch) {
  batch.Draw(Game1::masterTileset, {.at = lying(Game1::player->Position),
                                    .cell = {293, 802, 72, 222},
                                    .colour = Color::White * Alpha,
                                    .origin = {36, 188},
                                    .scale = Scale});
}

P_LightParticle::P_LightParticle(Vector3 at, Vector3 size, Color colour) {
  Position = at;
  Size = size;
  Colour = colour;
  Scale = Alpha = 0;
  int scale = Game1::Next(20, 30);
  float time = Game1::RandomFloat(100, 150, 1000);
  // The one reflected repeat brings it back to nothing before it dies, so it does not vanish at
  // full size.
  tweener.tween(this, time).to(Scale, float(scale)).to(Alpha, 1).repeat(1).reflect().then(this, [this] {
    Alive = false;
  });
}

void P_LightParticle::Draw_Lights(SpriteBatch& batch) {
  batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                    .cell = {856, 39, 24, 24},
                                    .colour = Colour * Alpha,
                                    .origin = {Size.X / 2, Size.Z / 2},
                                    .scale = Scale,
                                    .size = {toInt(Size.X), toInt(Size.Z)}});
}

TeleportBeacon::TeleportBeacon(Vector3 at) {
  Position = at;
  Zdepth = Game1::RandomFloat(1, 99, 100);
}

void TeleportBeacon::Update(GameTime time) {
  totalTimer += time.ms;
  // frameIsOver() has to stand first, because it is what advances Frame. With the two tests
  // swapped, Frame < 6 would skip the call and the picture would stand still.
  if (!frameIsOver(time.ms, 70) || Frame < 6) return;
  Frame = 0;
  // Reached only when the six frames are through, so after 5 s the beacon still finishes its
  // round.
  if (totalTimer > 5000) Alive = false;
}

void TeleportBeacon::Draw(SpriteBatch& batch) {
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {48 * Frame, 776, 48, 48},
                                    .colour = Color::White * Alpha,
                                    .origin = {24, 31},
                                    .depth = Zdepth + Position.Z});
}

void TeleportBeacon::Draw_Lights(SpriteBatch& batch) {
  // The same frame from the row 48 lower, so that the glow keeps step with the picture.
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {48 * Frame, 824, 48, 48},
                                    .colour = Color::White * 0.5f,
                                    .origin = {24, 31}});
}

FakePortal::FakePortal(Vector3 at) { Position = {at.X, 0, at.Z}; }

void FakePortal::Update(GameTime time) {
  if (frameIsOver(time.ms, 80)) {
    Vector3 offset{Game1::Next(-48, 48), 0, Game1::Next(-48, 48)};
    risingMote(Position + offset, Color::White);
  }
  // It takes about 80 updates to reach full strength. Nothing in this class clears Alive, so the
  // glow stays until something else ends it.
  if (lightAlpha < 0.4f) lightAlpha += 0.005f;
}

void FakePortal::Draw_Lights(SpriteBatch& batch) {
  // The narrow, tall column is kept 0.05 weaker than the wide one and so appears about ten updates
  // later.
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {985, 304, 39, 158},
                                    .colour = Color::White * (lightAlpha - 0.05f),
                                    .origin = {19, 144}});
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {928, 304, 57, 107},
                                    .colour = Color::White * lightAlpha,
                                    .origin = {28, 90}});
}
