/*
 * Loot is placed in the current level with a velocity and handed back, so that the caller can go
 * on changing it. Lasting changes go another way: remember adds an entry with the level, the
 * thing's name and a place to Game1::Perma_Objects.
 */
#include "core/things/Drops.h"

#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "state/Game1.h"
#include "state/ItemList.h"
#include "state/PermaListItem.h"

LevelObject& popUp(LevelObject& thing) {
  thing.Scale = 2;
  thing.scaleThis(4, 0.3f, false, 0, 0);
  return thing;
}

LevelObject& dropCoin(Vector3 at, Vector3 velocity) {
  LevelObject& coin = Game1::CurrentLevel->place("Coin_PU", at);
  coin.Velocity = velocity * 0.8f;  // heavier than the rest
  coin.SaveToMap = false;
  coin.Init();
  return coin;
}

LevelObject& dropPickUp(Vector3 at, int kind, Vector3 velocity) {
  LevelObject& thing = Game1::CurrentLevel->place("PickUpItem", at);
  thing.IDNumber = kind;
  thing.Velocity = velocity;
  thing.SaveToMap = false;
  return thing;
}

bool perhapsDropGem(Vector3 at) {
  // Only 91 to 99 go on, nine draws in a hundred.
  if (Game1::Next(100) <= 90) return false;
  const Vector3 speed = Game1::GetRandomVelocity(2, 5, 2, 3);
  // The gem starts at height 16, whatever height was passed in.
  popUp(dropPickUp({at.X, 16, at.Z}, int(IngredientList::Gem), speed));
  return true;
}

void remember(const LevelObject& thing, int state) {
  Game1::Perma_Objects.push_back({Game1::CurrentLevel->Name, thing.Name, thing.Position, state});
}

void remember(const LevelObject& thing, Vector3 placedAt) {
  // The entry holds the place given here, not the thing's own, and its state is 0.
  Game1::Perma_Objects.push_back({Game1::CurrentLevel->Name, thing.Name, placedAt, 0});
}

void shake(float strength, float decay) { Game1::Camera->Shake(strength, decay); }
