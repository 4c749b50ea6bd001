#pragma once

#include <string>
#include <string_view>

#include "framework/Values.h"

class SpriteBatch;
class SpriteFont;

// The texts of menus.
namespace menuText {

// In Japanese the small font, which is then drawn twice as large.
const SpriteFont* font();
float scale();

// Its middle lies at the given point.
void centred(SpriteBatch&, const SpriteFont*, std::string_view text, Vector2 at, float scale = 1,
             Color colour = Color::White);
// The middle of its left side lies there.
void beginningAt(SpriteBatch&, const SpriteFont*, std::string_view text, Vector2 at, float scale = 1,
                 Color colour = Color::White);
// It ends there: its lower right corner.
void endingAt(SpriteBatch&, const SpriteFont*, std::string_view text, Vector2 at, float scale = 1,
              Color colour = Color::White);

std::string wrapped(const SpriteFont*, std::string_view text, float width);

std::string upperCase(std::string text);  // accents, too

}  // namespace menuText
