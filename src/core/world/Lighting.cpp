/*
 * Adds up the glow of the current level's lights, things, enemies, particles, shots, puppets and
 * player in one additive batch, then lays the shades of the particles over it in a second.
 */
#include "core/world/Lighting.h"

#include "core/effects/Particle.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/scenes/Puppet.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "core/world/Light.h"
#include "framework/List.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

void Lighting::Draw(SpriteBatch& batch) {
  Level& level = *Game1::CurrentLevel;
  // While the timer stands at 3, enemies, shots and the player give no light; things, particles
  // and puppets still do.
  const bool showsActors = Game1::TakingScreensTimer != 3;
  batch.Begin(SpriteSortMode::Deferred, BlendState::Additive, Game1::Camera->GetTransformation());
  for (Light* light : level.Lights) light->Draw(batch);
  for (LevelObject* thing : level.LevelObjects) thing->Draw_Lights(batch);
  for (Enemy* enemy : level.Enemies)
    if (showsActors) enemy->Draw_Lights(batch);
  for (const auto& particle : Game1::Particles) particle->Draw_Lights(batch);
  for (const auto& shot : Game1::Projectiles)
    if (showsActors) shot->Draw_Lights(batch);
  for (Puppet* puppet : Game1::LOPuppets) {
    if (puppet->IsLight) puppet->Draw(batch);
    if (puppet->hasLight) puppet->DrawLights(batch);
  }
  if (showsActors) Game1::player->Draw_Lights(batch);
  Game1::fadeController->Draw_Lights(batch);
  batch.End();
  // Shades need a batch of their own, since adding can only brighten. They come second in order to
  // cover the light already drawn.
  batch.Begin(SpriteSortMode::Deferred, BlendState::AlphaBlend, Game1::Camera->GetTransformation());
  for (const auto& particle : Game1::Particles) particle->Draw_Shades(batch);
  batch.End();
}
