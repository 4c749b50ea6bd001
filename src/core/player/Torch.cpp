/*
 * Keeps a lit torch burning: it drops embers, brightens its light and sets fire to what its flame
 * touches. burnTorch does nothing while TorchOut is below 1, and puts the torch out itself when
 * her energy runs low. The light then fades in passTime, which shares TorchLightAlpha.
 */
#include <algorithm>

#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "state/Game1.h"

namespace torch {

constexpr int EmberTime = 800;

Rectangle flame(const Player& raze) {
  Rectangle box = raze.GetRectangle();
  Vector3 way = raze.ahead(raze.Direction == facing::Up || raze.Direction == facing::Left ? 20 : 24);
  // Her own box, 16 wider on every side and pushed the way she faces.
  return {box.X - 16 + toInt(way.X), box.Y - 16 + toInt(way.Z), box.Width + 32, box.Height + 32};
}

void ember(Vector3 at) {
  int size = Game1::Next(1, 3);
  float scale = Game1::RandomFloat(40, 60, 10), glowScale = Game1::RandomFloat(70, 80, 10);
  float glowAlpha = Game1::RandomFloat(10, 40, 100), aside = Game1::RandomFloat(-15, 15, 10);
  auto& spark = spawn<P_VekParticle>(at, Vector3{size, size, size}, Color{215, 204, 144}, scale, glowScale,
                                     glowAlpha, Vector3{aside, 1, 0});
  spark.glow = true;
  spark.expandOut(4, 16);
}

}  // namespace torch

void Player::burnTorch(GameTime time) {
  using namespace torch;
  if (TorchOut < 1) return;
  if ((torchParticleTimer += time.ms) > EmberTime) {
    torchParticleTimer = 0;
    // One tip for each direction, in the order up, right, down, left; Direction has to be 1 to 4.
    constexpr Vector3 tips[] = {{-16, 16, 4}, {32, 16, 8}, {16, 16, 32}, {-32, 16, 8}};
    ember(Position + tips[Direction - 1]);
  }
  // Aims at 1.1 so that it really gets past 1, which takes 23 updates from 0. Then it jumps to 1.2
  // and stays.
  TorchLightAlpha = TorchLightAlpha < 1 ? TorchLightAlpha + (1.1f - TorchLightAlpha) * 0.1f : 1.2f;
  // Things catch fire in these two pictures alone, but again in every update that shows them.
  if (Frame == 0 || Frame == 4) setAlight(flame(*this));
  if (Energy < 1) TorchOut = 0;
}

// Everything that burns knows how.
void Player::setAlight(Rectangle flame) {
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (thing->GetRectangle().Intersects(flame)) thing->Burn();
  }
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    if (enemy->GetRectangle().Intersects(flame)) enemy->Burn();
  }
}
