/*
 * Plays a flower that grows, bursts and is gone, and the butterflies it lets out. The flower stays
 * at Scale and Alpha 0 until RunAnimation starts a chain of tweens: 1.1 seconds of growth, then
 * hasBloomed, whose 0.8 seconds open with bursts and close with the flower's death. Update has to
 * run for the chain to move on, since it feeds the tweener. fakePortal is set for the length of
 * the chain, and meanwhile Update sheds motes.
 */
#include "core/effects/Revival.h"

#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace revival {

void flash() { Game1::fadeController->flashScreen(Color::White, {}, 0, 1, 0.2f, true, 1); }

Color anyColour() {
  int red = Game1::Next(255), green = Game1::Next(255), blue = Game1::Next(255);
  return {red, green, blue};
}

}  // namespace revival

GameOverFlower::GameOverFlower(Vector3 at) {
  Position = at;
  Zdepth = Game1::RandomFloat(500, 1000, 10);
  Alpha = Scale = 0;
}

// Cancelling first keeps an earlier run from pulling at the same fields as the new one.
void GameOverFlower::RunAnimation() {
  tweener.cancel();
  fakePortal = true;
  Game1::playSoundCue(cue::LightTears);
  Game1::Camera->Shake(20, 0.98f);
  revival::flash();
  tweener.tween(this, 1.1f)
      .to(offsety, 80)
      .to(Scale, 4)
      .to(Alpha, 1)
      .ease(Ease::SineOut)
      .then(this, &GameOverFlower::hasBloomed);
}

void GameOverFlower::hasBloomed() {
  revival::flash();
  Game1::playSoundCue(cue::HealthFlows);
  tweener.tween(this, 0.8f)
      .to(Scale, 60)
      .to(Alpha, 0)
      .ease(Ease::BackOut)
      .begins(this, &GameOverFlower::bursts)
      .then(this, [this] { Alive = fakePortal = false; });
}

// Runs as the second tween begins. Position has not moved with the picture, so light and particles
// come from there and not from the flower drawn 80 higher.
void GameOverFlower::bursts() {
  Game1::Camera->Shake(20, 0.98f);
  Game1::makeParticleExplosion(Position, Color::White, 50, 15, 0.5f);
  Game1::makeRadialLight(Position, Color::White, 12, 1, 0, 1);
  Game1::makeLightOrb(Position, 30, 1, 0, 4);
  Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 1, 0.4f, true, 1);
  Game1::player->Timer = 0;  // she need not wait any longer
  for (int i = 0; i < 100; ++i) {
    Vector3 at = somewhereNear();
    // Roughly one in ten of the hundred becomes a butterfly, the rest are motes.
    if (Game1::Next(10) == 9)
      spawn<GameOverButterfly>(at);
    else
      risingMote(at, revival::anyColour());
  }
}

Vector3 GameOverFlower::somewhereNear() const {
  return Position + Vector3{Game1::Next(-48, 48), 0, Game1::Next(-48, 48)};
}

void GameOverFlower::Update(GameTime time) {
  tweener.Update(time.seconds);
  // While fakePortal is off, frameIsOver is not even called, so Timer and Frame stand still.
  if (!fakePortal || !frameIsOver(time.ms, 40)) return;
  Vector3 at = somewhereNear();
  if (Game1::Next(10) <= 8) risingMote(at, revival::anyColour());
}

void GameOverFlower::Draw(SpriteBatch& batch) {
  DrawCall flower{.at = {Position.X, Position.Z - offsety},
                  .cell = {1088, 592, 32, 32},
                  .colour = Colour * Alpha,
                  .origin = {16, 16},
                  .scale = Scale,
                  .depth = Zdepth + Position.Z};
  // As it bursts it turns, and is so large that it has a finer picture.
  if (Scale > 4.5f) {
    flower.cell = {192, 404, 96, 96};
    flower.origin = {48, 48};
    flower.scale = Scale / 4;
    // The turn starts from zero at 4.5, so the angle does not jump. At Scale 60 the cell is drawn
    // 15 times as large and turned by 5.55 radians.
    flower.rotation = (Scale - 4.5f) * 0.1f;
  }
  batch.Draw(Game1::masterTileset, flower);
}

GameOverButterfly::GameOverButterfly(Vector3 at) : flight(at) {
  Position = at;
  Zdepth = Game1::RandomFloat(5000, 10000, 50);
  float x = at.X - 200 + float(Game1::Next(400));
  float z = at.Z - 200 + float(Game1::Next(400));
  tweener.tween(this, 2).to(flight.X, x).to(flight.Z, z);
  tweener.tween(this, 0.5f, 1.5f).to(Alpha, 0).then(this, [this] { Alive = false; });
  Row = Game1::Next(4);
}

void GameOverButterfly::Update(GameTime time) {
  tweener.Update(time.seconds);
  if (frameIsOver(time.ms, 120)) Frame %= 2;
}

void GameOverButterfly::Draw(SpriteBatch& batch) {
  batch.Draw(Game1::masterTileset, {.at = standing(flight),
                                    .cell = {964 + 10 * Frame, 412 + 11 * Row, 10, 11},
                                    .colour = Color::White * Alpha,
                                    .origin = {5, 5},
                                    .scale = Scale,
                                    .depth = Zdepth + Position.Z});
}
