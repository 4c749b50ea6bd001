#pragma once

#include "framework/Values.h"

class SpriteBatch;

// Draws a box of any size. Its picture has three by three square parts: the corners stay as they are, the
// rest is stretched between them. The box may shrink towards a point within it.
void drawTextBox(SpriteBatch&, Point sheetCorner, int partSize, Rectangle box, Vector2 towards = {},
                 float scale = 1, Color colour = Color::White, float depth = 0);

// The wooden tag behind a notice, or behind what a button does.
void drawTag(SpriteBatch&, Rectangle box, Color = Color::White, float depth = 0);
// And behind a clock, at the upper edge of the picture.
Rectangle clockTag(int width);
