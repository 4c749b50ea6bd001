/*
 * Patches on the floor that fade by themselves and hurt the player while they are strong enough.
 * Alpha serves as the lifetime: it starts well above 1, each Update takes a fixed step off it, and
 * near zero the patch marks itself dead. Contact goes through puddles::hurt, which compares
 * rectangles and passes the force on to the player. spillSlime looks for pits before it lays
 * slime; the constructor does not.
 */
#include "core/effects/Puddles.h"

#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace puddles {

constexpr Rectangle Round{512, 304, 16, 16}, Wide{980, 241, 27, 17}, Glow{368, 776, 122, 125};
constexpr Color SlimeLight{16, 130, 28};

void hurt(const Particle& puddle, float force) {
  if (puddle.GetRectangle().Intersects(Game1::player->GetRectangle()))
    Game1::player->DamageMe(puddle.Position, 1, force, false);
}

}  // namespace puddles

// Row keeps the kind here, not a row of the sheet. A Track ignores the scale passed in and grows
// from 0 to 4.8. Frame never advances: it comes from the place, so a smear at X 640 and Z 320 has
// 1600 / 64 = 25, and 25 % 12 = 1.
TerraOzzPuddle::TerraOzzPuddle(Vector3 at, float scale, int size) : fullScale(size == Track ? 4.8f : 4) {
  Position = at;
  Size = {14, 0, 14};
  Zdepth = Game1::RandomFloat(10, 700, 1000);
  Row = size;
  Frame = (toInt(at.X) + 3 * toInt(at.Z)) / 64 % 12;
  Alpha = size == Small ? 6 : 10;
  Scale = size == Track ? 0 : scale;
  tweener.tween(this, 1).to(lightAlpha, 0.4f).reflect().forever();
}

// An Alpha of 10 lasts about 495 updates. A Track does no harm until it has grown past 2, which
// takes some ten updates. Only the pulse of the light follows TimeDelta.
void TerraOzzPuddle::Update(GameTime time) {
  tweener.Update(time.seconds * Game1::TimeDelta);
  Alpha -= 0.02f;
  if (Alpha < 0.1f) Alive = false;
  if (Scale < fullScale) Scale += 0.2f;
  if (Alpha > 0.3f && Scale > 2) puddles::hurt(*this, 4);
}

void TerraOzzPuddle::Draw(SpriteBatch& batch) {
  if (Row == Track) return drawSmear(batch);
  const bool isWide = Row == Splash;
  drawCell(batch, isWide ? puddles::Wide : puddles::Round, isWide ? Vector2{14, 9} : Vector2{8, 8},
           Zdepth + 6);
}

// Two stains over each other, nowhere the same.
void TerraOzzPuddle::drawSmear(SpriteBatch& batch) const {
  // The drift is -4, 0 or 4. Frame 5 puts the stains at (8, 4) and (-8, -4), turned by six and by
  // four quarters.
  const float drift = 4.f * float(Frame % 3 - 1);
  for (int side : {-1, 1})
    batch.Draw(Game1::masterTileset, {.at = lying(Position) + Vector2{8, drift} * float(side),
                                      .cell = puddles::Round,
                                      .colour = Colour * Alpha,
                                      .rotation = MathHelper::PiOver2 * float(Frame + side),
                                      .origin = {8, 8},
                                      .scale = Scale * 4 / fullScale,
                                      .depth = Zdepth + 6});
}

void TerraOzzPuddle::Draw_Lights(SpriteBatch& batch) {
  const bool isWide = Row == Splash;
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = isWide ? puddles::Wide : puddles::Glow,
                                    .colour = puddles::SlimeLight * (0.5f * lightAlpha),
                                    .origin = isWide ? Vector2{14, 9} : Vector2{61, 62},
                                    .scale = isWide ? Scale : 1.4f,
                                    .depth = 1});
}

// The square reaches 28 to each side of the place, and a single corner over a pit is enough to lay
// nothing.
void spillSlime(Vector3 at, float scale, TerraOzzPuddle::Sizes size) {
  const Rectangle place{toInt(at.X) - 28, toInt(at.Z) - 28, 56, 56};
  if (Game1::CurrentLevel->cornersOn(place, ground::isPit) == 0) spawn<TerraOzzPuddle>(at, scale, size);
}

IceGroundSpikes::IceGroundSpikes(Vector3 at) {
  Position = at;
  Size = {16, 0, 10};
  Alpha = 3;
  Game1::playSoundCue(cue::JetShoots, at);
}

// Growth stops at frame 3. The spikes hurt from frame 2 on, so two turns of 70 ms pass before they
// do.
void IceGroundSpikes::Update(GameTime time) {
  if (Frame < 3) frameIsOver(time.ms, 70);
  Alpha -= 0.02f;
  if (Alpha < 0.01f) Alive = false;
  if (Frame >= 2) puddles::hurt(*this, 8);
}

void IceGroundSpikes::Draw(SpriteBatch& batch) {
  drawCell(batch, {800 + 22 * Frame, 320, 22, 21}, {11, 16}, Zdepth + Position.Z);
}

GooPuddle::GooPuddle(Vector3 at) {
  Position = at;
  Size = {16, 0, 16};
  Colour = Color::Green;
  Alpha = 3;
}

void GooPuddle::Update(GameTime time) {
  Alpha -= 0.005f;
  if (Alpha < 0.01f) Alive = false;
  if (frameIsOver(time.ms, 50)) {
    const Vector3 offset{Game1::Next(-20, 20), 4, Game1::Next(-10, 10)};
    spawn<P_VekParticle>(Position + offset, Vector3{0, 5, 0}, Color::Green, 4.f, 0.f, 1.f);
  }
  if (Alpha > 0.2f) puddles::hurt(*this, 8);
}

// Alpha is part of the depth, so that value sinks by about 3 over the puddle's life.
void GooPuddle::Draw(SpriteBatch& batch) { drawCell(batch, {857, 129, 20, 14}, {10, 7}, Zdepth + Alpha + 4); }
