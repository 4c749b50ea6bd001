#pragma once

class SpriteBatch;

// Draws what has been said lately into Game1::mapTarget, for the pause screen to show.
void drawLogPage(SpriteBatch&);
