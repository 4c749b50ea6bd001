#include "core/effects/Lightning.h"

#include "core/effects/Bursts.h"
#include "core/effects/Lights.h"
#include "core/player/Player.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

LightningBolt::LightningBolt(Vector3 at, int strikes) : strikesLeft(strikes) {
  Position = at;
  Zdepth = Game1::RandomFloat(1, 99, 100);
}

void LightningBolt::Update(GameTime time) {
  Timer += float(time.ms);
  if (Timer <= float(wait)) return;
  Timer = 0;
  strike();
  wait = Game1::Next(30, 60);
  Frame = Game1::Next(5);
  if (--strikesLeft < 1) Alive = false;
}

void LightningBolt::drawBolt(SpriteBatch& batch, float alpha) const {
  batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                    .cell = {858 + 33 * Frame, 764, 33, 260},
                                    .colour = Colour * alpha,
                                    .origin = {16, 246},
                                    .scale = Scale,
                                    .depth = Zdepth + Position.Z});
}

void LightningBolt::Draw(SpriteBatch& batch) { drawBolt(batch, Alpha); }

LightningSpell::LightningSpell(Vector3 at) : LightningBolt(at, Game1::Next(6, 10)) {
  Game1::playSoundCue(cue::LightningStrikes);
}

void LightningSpell::strike() { Game1::fadeController->flashScreen(Color::White, {}, 0, 1, 0.1f, true, 1); }

HostileBolt::HostileBolt(Vector3 at, int warningMs, Look look)
    : LightningBolt(at, Game1::Next(10, 14)), look(look) {
  Size = {18, 0, 18};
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
  Timer = 0;
  spawn<Shockwave>(Position, 0.f, 10, 0);
  spawn<Shockwave>(Position, 0.1f, 8, 0);
  Game1::playSoundCue(cue::LightningStrikes);
  Game1::Camera->Shake(12, 0.95f);
}

void HostileBolt::strike() {
  if (GetRectangle().Intersects(Game1::player->GetRectangle())) Game1::player->Electrocute(look.damage);
}

void HostileBolt::Draw(SpriteBatch& batch) {
  if (!isWarning()) drawBolt(batch, Alpha);
}

void HostileBolt::Draw_Lights(SpriteBatch& batch) {
  if (!isWarning()) return drawBolt(batch, look.light);
  for (const auto& [colour, scale] : {std::pair{look.warning, 6}, {look.warning, 4}, {Color::White, 4}})
    drawRing(batch, colour, float(scale));
}

void HostileBolt::drawRing(SpriteBatch& batch, Color colour, float scale) const {
  batch.Draw(Game1::masterTileset, {.at = standing(Position),
                                    .cell = {967, 80, 57, 58},
                                    .colour = colour,
                                    .origin = {29, 29},
                                    .scale = scale,
                                    .depth = 5});
}

MKLightning::MKLightning(Vector3 at, int warningMs) : HostileBolt(at, warningMs, {Color::Pink, 0.2f, 2}) {}

// Light alone hardly shows on the dark stone of his roof.
void MKLightning::Draw(SpriteBatch& batch) {
  if (isWarning()) drawRing(batch, Violet, 4);
  HostileBolt::Draw(batch);
}

void MKLightning::arrive() {
  HostileBolt::arrive();
  Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 1, 0.1f, true, 1);
}

void MKLightning::strike() {
  Game1::makeParticleExplosion(Position, Violet, 3, 10, 0.5f);
  Game1::makeParticleExplosion(Position, Color::White, 3, 10, 0.5f);
  Game1::makeLightOrb(Position, Game1::Next(5, 12), 0.25f, 0, 0);
  HostileBolt::strike();
}

Crocus_Lightning::Crocus_Lightning(Vector3 at, int warningMs)
    : HostileBolt(at, warningMs, {Color::Purple, 0.1f, 1}) {
  Colour = Color::Purple;
}

void Crocus_Lightning::strike() {
  if (Game1::Next(10) > 5)
    Game1::fadeController->flashScreen_Lights(Color::Purple, {}, 0, 0.7f, 0.1f, true, 1);
  HostileBolt::strike();
}
