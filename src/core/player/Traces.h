#pragma once

#include "framework/Values.h"

// What flies up from the ground beneath her, or beneath her horse.
namespace traces {

// A mote of dust, or a drop where she wades.
void mote(Vector3 at, Vector3 velocity, int size);
// One beside her feet; forwards, it flies down the screen.
void dust(Vector3 feet, Point aside, Point speed, bool forwards);
// A drop beside her feet that flies any way, so far up.
void drop(Vector3 feet, Point aside, float speed);
// Six rounds of three, in her middle and on both sides. Somebody who comes from the side is narrower. Dust
// also puffs up to her left and right.
void dustAllRound(Vector3 feet, bool sideways);
void dropsAllRound(Vector3 feet, bool sideways, int each, float speed);
// Two clouds of dust that part to the left and right.
void puffs(Vector3 feet, float apart, float speed);
// Somebody drops into the water, or comes out of it.
void splash(Vector3 feet, Vector3 velocity);

}  // namespace traces
