/*
 * Runs bolts that strike one spot several times at short, irregular intervals. LightningBolt keeps
 * the clock and the count and calls strike(), in which each subclass puts its effect. HostileBolt
 * puts a warning before this by starting the shared Timer below zero; when it runs out, arrive()
 * is called once and the base clock takes over. Overrides of arrive() and strike() further down
 * must call HostileBolt's own, which bring the shock wave and the damage.
 */
#include "core/effects/Lightning.h"

#include "core/effects/Bursts.h"
#include "core/effects/Lights.h"
#include "core/player/Player.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "framework/Content.h"
#include "framework/CueNames.h"
#include "state/Game1.h"

// The foot is the pixel of the cell that is laid on Position, so footY has to fit the drawing in
// that row.
LightningBolt::Pictures LightningBolt::wideBolts(int row, float footY) {
  return {Game1::content->Load<Texture>("Sprites/wideBolts"), {0, 248 * row, 94, 248}, 7, {47, footY}};
}

LightningBolt::LightningBolt(Vector3 at, int strikes, Pictures pictures)
    : pictures(pictures), strikesLeft(strikes) {
  Position = at;
  Zdepth = Game1::RandomFloat(1, 99, 100);
}

void LightningBolt::Update(GameTime time) {
  Timer += float(time.ms);
  if (Timer <= float(wait)) return;
  Timer = 0;
  // The strike comes before the count, so the last one still takes effect: a bolt made with 6
  // strikes six times and then dies.
  strike();
  wait = Game1::Next(30, 60);
  Frame = Game1::Next(pictures.count);
  if (--strikesLeft < 1) Alive = false;
}

// A smaller origin moves the picture down: with a foot at 232 and `lower` 2, pixel 230 lies on
// Position. Frame 3 of cells 33 wide starts 99 to the right of the first.
void LightningBolt::drawBolt(SpriteBatch& batch, float alpha, float lower) const {
  Rectangle cell = pictures.first;
  cell.X += cell.Width * Frame;
  batch.Draw(pictures.sheet, {.at = lying(Position),
                              .cell = cell,
                              .colour = Color::White * alpha,
                              .origin = pictures.foot - Vector2{0, lower},
                              .scale = Scale,
                              .depth = Zdepth + Position.Z});
}

void LightningBolt::Draw(SpriteBatch& batch) { drawBolt(batch, Alpha); }

LightningSpell::LightningSpell(Vector3 at) : LightningBolt(at, Game1::Next(6, 10), wideBolts(0, 236)) {
  Game1::playSoundCue(cue::LightningStrikes);
}

void LightningSpell::strike() { Game1::fadeController->flashScreen(Color::White, {}, 0, 1, 0.1f, true, 1); }

HostileBolt::HostileBolt(Vector3 at, int warningMs, Pictures pictures, Look look)
    : LightningBolt(at, Game1::Next(10, 14), pictures), look(look) {
  // GetRectangle() makes four times this of it, a square of 72 with Position in the middle.
  Size = {18, 0, 18};
  // A warning of 500 starts at -500 and lasts while Timer is at most -1. With 0 there is none, and
  // arrive() is not called.
  Timer = -float(warningMs);
  LightOrb& light = spawn<LightOrb>(at);
  light.Alpha = 0.7f;
  light.scaleThis(float(Game1::Next(6, 9)), 0.5f, true, 0, 0);
}

void HostileBolt::Update(GameTime time) {
  if (!isWarning()) return LightningBolt::Update(time);
  Timer += float(time.ms);
  if (!isWarning()) arrive();
}

void HostileBolt::arrive() {
  // Drops what the last step ran over, so that the first strike comes after the full first wait.
  Timer = 0;
  spawn<Shockwave>(Position, 0.f, 10, 0);
  spawn<Shockwave>(Position, 0.1f, 8, 0);
  Game1::playSoundCue(cue::LightningStrikes);
  Game1::Camera->Shake(12, 0.95f);
}

void HostileBolt::strike() {
  // Tested anew at each strike, so she can still step out of it between two of them.
  if (GetRectangle().Intersects(Game1::player->GetRectangle())) Game1::player->Electrocute(look.damage);
}

void HostileBolt::Draw(SpriteBatch& batch) {
  if (!isWarning()) drawBolt(batch, Alpha);
}

void HostileBolt::Draw_Lights(SpriteBatch& batch) {
  if (!isWarning()) return drawBolt(batch, look.light, look.lightLower);
  // Three discs on top of each other: a wide one and a smaller one in the warning colour, then a
  // white core.
  for (const auto& [colour, scale] : {std::pair{look.warning, 6}, {look.warning, 4}, {Color::White, 4}})
    batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                      .cell = {967, 80, 57, 58},
                                      .colour = colour,
                                      .origin = {29, 29},
                                      .scale = float(scale)});
}

MKLightning::MKLightning(Vector3 at, int warningMs)
    : HostileBolt(at, warningMs, {Game1::masterTileset, {858, 764, 33, 260}, 5, {16, 246}},
                  {Color::Pink, 0.2f, 0, 2}) {}

void MKLightning::arrive() {
  HostileBolt::arrive();
  Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 1, 0.1f, true, 1);
}

void MKLightning::strike() {
  Game1::makeParticleExplosion(Position, Violet, 3, 10, 0.5f);
  Game1::makeParticleExplosion(Position, Color::White, 3, 10, 0.5f);
  Game1::makeLightOrb(Position, Game1::Next(5, 12), 0.25f, 0, 0);
  // This is what hurts her; the bursts and the orb above are only for show.
  HostileBolt::strike();
}

Crocus_Lightning::Crocus_Lightning(Vector3 at, int warningMs)
    : HostileBolt(at, warningMs, wideBolts(1, 232), {Color::Purple, 0.1f, 2, 1}) {}

void Crocus_Lightning::strike() {
  // The values 6 to 9 pass, so about four strikes in ten light up the screen. The damage below
  // does not depend on it.
  if (Game1::Next(10) > 5)
    Game1::fadeController->flashScreen_Lights(Color::Purple, {}, 0, 0.7f, 0.1f, true, 1);
  HostileBolt::strike();
}
