#pragma once

#include <string_view>

class CutScene;

// The scene that starts in a level at this point of the story, if any.
CutScene* sceneFor(std::string_view level);
// What the story has changed in a level since its file was written.
void adjustLevel();
void layPipes();            // of a solved puzzle, as a way for the water; her own is not kept
void placeRosesNecklace();  // where it can be fished up
