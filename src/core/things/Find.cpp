/*
 * Looks up the quest's stage and her belongings, and asks every horse of hers in the level to
 * clear a place.
 */
#include "core/things/Find.h"

#include <algorithm>

#include "core/player/Player.h"
#include "state/Globaler.h"

int objective() { return Game1::Globals->MainQuestObjective; }

bool owns(ItemList item) {
  const std::vector<ItemList>& items = Game1::player->Inventory;
  return std::find(items.begin(), items.end(), item) != items.end();
}

void sendHorseOff(Vector3 place) {
  eachThing("PlayerHorse", [&](LevelObject& horse) { horse.makeRoom(place); });
}
