#pragma once

#include <string>
#include <string_view>

#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "state/Game1.h"

enum class ItemList : int;

// Where the story stands, and what lies in her bag.
int objective();
bool owns(ItemList);

// Six streaks of dust that fly for as long as the level lasts.
void makeSteadyWind();

// Does something to every thing of that kind in the current level.
template <class Change>
void eachThing(KindName kind, Change change) {
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (thing->is(kind)) change(*thing);
  }
}

// Her horse makes room there, wherever she has left it.
void sendHorseOff(Vector3 place);

inline bool contains(std::string_view text, std::string_view part) {
  return text.find(part) != std::string_view::npos;
}
