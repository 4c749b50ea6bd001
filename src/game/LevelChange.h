#pragma once

#include <string>
#include <string_view>

#include "game/Game1.h"
#include "objects/LevelObject.h"
#include "world/Level.h"

class CutScene;
enum class ItemList : int;

// What the steps of a level change ask: where the story stands, what lies in her bag.
int objective();
bool owns(ItemList);

// Puts the heroine where she comes in.
void placeArrival(int door);
// The scene that starts in a level at this point of the story, if any.
CutScene* sceneFor(std::string_view level);
// What the story has changed in a level since its file was written.
void adjustLevel();

// Six streaks of dust that fly for as long as the level lasts.
void makeSteadyWind();

// Does something to every thing of that kind in the current level.
template <class Change>
void eachThing(KindName kind, Change change) {
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (thing->is(kind)) change(*thing);
  }
}

inline bool contains(std::string_view text, std::string_view part) {
  return text.find(part) != std::string_view::npos;
}
