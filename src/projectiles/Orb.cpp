/*
 * An enemy orb in four colours, with the burst and the light that go with it. The constructor
 * keeps the colour in Row, which picks both the row of pictures and the entry in Colours, so it
 * must be 0 to 3. Update moves the orb and tests it against the player, and Die hands its place
 * and colour to burstOrb.
 */
#include "projectiles/Orb.h"

#include "effects/Dust.h"
#include "effects/Lights.h"
#include "framework/SpriteBatch.h"
#include "world/FadeController.h"

namespace orb {

// In the order of Orb::Colours, which is also the order of the rows in the tileset.
constexpr Color Colours[] = {{255, 125, 0}, {255, 0, 219}, {49, 167, 255}, {255, 80, 70}};

// Frame 2 of row 1 begins at 320 + 58 = 378 and 447 + 29 = 476.
Rectangle cell(int frame, int row) { return {320 + 29 * frame, 447 + 29 * row, 29, 29}; }

}  // namespace orb

void burstOrb(Vector3 at, Color colour) {
  Game1::makeLightOrb(at + Vector3{0, 0, 32}, 15, 0.2f, 0, 4);
  Game1::playSoundCue("blank156", at);
  const auto any = [] { return Game1::RandomFloat(-600, 600, 100); };
  for (int i = 0; i < 16; ++i) {
    const Vector3 from{toInt(at.X) + Game1::Next(-20, 20), Game1::Next(20, 40),
                       toInt(at.Z) + Game1::Next(2, 8)};
    const Vector3 speed{any(), any(), any()};
    // One size for both sides keeps the sparks square.
    const int size = Game1::Next(1, 3);
    spawn<P_Dust>(from, speed, Vector3{size, 0, size}, colour, P_Dust::Square);
  }
  spawn<LightCircle_Expanding>(at);
}

void drawOrbLight(SpriteBatch& batch, const Projectile& shot) {
  DrawCall light{.at = standing(shot.Position),
                 .cell = orb::cell(shot.Frame, shot.Row),
                 .colour = Color::White * 0.3f,
                 .rotation = shot.Rotation,
                 .origin = {15, 15},
                 .scale = shot.Scale};
  batch.Draw(Game1::masterTileset, light);
  // The same call is used again for a fainter glow on the ground, which stays on frame 0 while the
  // upright one turns.
  light.at = lying(shot.Position);
  light.cell = orb::cell(0, shot.Row);
  light.colour = Color::White * 0.2f;
  batch.Draw(Game1::masterTileset, light);
}

Orb::Orb(Vector3 at, Vector3 velocity, int colour, bool playSound) : EnemyShot(at, velocity, 6, 30) {
  Row = colour;
  Rotation = 0;
  tweener.tween(this, 0.1f).to(Scale, 5).reflect().forever();
  // Row and the pulse are set before this, since an orb made out of view still needs them; it goes
  // without sound and flash.
  if (!Game1::CamRect.Contains(toInt(at.X), toInt(at.Z))) return;
  if (playSound) Game1::playSoundCue("blank094", at);
  Game1::fadeController->flashScreen_Lights(orb::Colours[Row], {}, 0, 1, 0.1f, true, 1);
}

void Orb::Update(GameTime time) {
  tweener.Update(time.seconds * Game1::TimeDelta);
  // Looked at before moving, so an orb stopped in one update can still be drawn there and bursts
  // in the next.
  if (Stopped) return Die();
  // From 48 it takes 32 updates to come down to 32.
  if (Position.Y > 32) Position.Y -= 0.5f;
  if (frameIsOver(time, 80)) Frame = (Frame + 1) % 6;
  fly();
  if (meetsPlayer(MissesRolling)) hitPlayer(behind());
}

void Orb::Die() {
  if (!Alive) return;
  Alive = false;
  burstOrb(Position, orb::Colours[Row]);
}

void Orb::Draw(SpriteBatch& batch) {
  batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                    .cell = orb::cell(Frame, Row),
                                    .colour = Color::White * Alpha,
                                    .rotation = Rotation,
                                    .origin = {15, 15},
                                    .scale = Scale,
                                    .depth = Position.Z + 16.62f});
}

void Orb::Draw_Lights(SpriteBatch& batch) { drawOrbLight(batch, *this); }

KIND(Projectile, Orb, Vector3, Vector3, int, bool);
