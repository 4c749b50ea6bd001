/*
 * Gathers every light in one additive batch under the camera's transformation, so lights that
 * overlap brighten each other instead of covering what was drawn before.
 */
#include "world/Lighting.h"

#include "cutscenes/Puppet.h"
#include "effects/Particle.h"
#include "enemies/Enemy.h"
#include "framework/List.h"
#include "framework/SpriteBatch.h"
#include "game/Game1.h"
#include "objects/LevelObject.h"
#include "player/Player.h"
#include "projectiles/Projectile.h"
#include "world/Camera.h"
#include "world/FadeController.h"
#include "world/Level.h"
#include "world/Light.h"

void Lighting::Draw(SpriteBatch& batch) {
  Level& level = *Game1::CurrentLevel;
  // While the timer stands at 3, enemies, shots and the player add no light; the level's lights,
  // things, particles and puppets still do.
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
    // The two tests are independent: a puppet may be drawn as a light itself, carry lights, or
    // both.
    if (puppet->IsLight) puppet->Draw(batch);
    if (puppet->hasLight) puppet->DrawLights(batch);
  }
  if (showsActors) Game1::player->Draw_Lights(batch);
  Game1::fadeController->Draw_Lights(batch);
  batch.End();
}
