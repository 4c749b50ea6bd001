#pragma once

#include <initializer_list>
#include <string_view>

#include "framework/Values.h"
#include "platform/Pad.h"

class SpriteBatch;
class SpriteFont;

// The picture of one of the buttons A to D, counted from 0.
void drawButton(SpriteBatch&, int button, Vector2 at, Color colour = Color::White);
// What is printed on a button's key, for a blank cap whose face has its middle there.
void drawKeyLabel(SpriteBatch&, Pad::Button, Vector2 middle, float dot, Color colour = Color::White);

// Text that can be read on anything.
void outlined(SpriteBatch&, const SpriteFont*, std::string_view text, Vector2 at);
// A button, and beside it what it does.
void drawLabelledButton(SpriteBatch&, int button, std::string_view label, Vector2 at);
// What the buttons of a page do: a row of them on the lower edge of its frame. Those with the same use stand
// together, and only the last has words.
struct Hint {
  Pad::Button button;
  std::string_view label = {};
  bool isPossible = true;       // else it is pale
  Color colour = Color::White;  // of the words
};
void drawLegend(SpriteBatch&, std::initializer_list<Hint>, Vector2 middle);
// A count beside its picture: it ends at the given point.
void drawCount(SpriteBatch&, int count, Vector2 at);
