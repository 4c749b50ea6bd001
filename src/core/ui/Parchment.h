#pragma once

#include <string_view>

#include "framework/Values.h"
#include "state/ItemList.h"

class SpriteBatch;
class SpriteFont;

// What is drawn on the sheet of the pause screen and of the alchemy station. Places count from its corner.
namespace parchment {

inline constexpr Vector2 TopLeft{160, 40};
inline constexpr Vector2 LowerEdge = TopLeft + Vector2{484, 622};  // its middle
inline constexpr Color Gold{229, 216, 128}, Tan{180, 160, 93};
inline constexpr Color Faint{128, 84, 56};        // for what isn't there
inline constexpr Color Unseen{96, 108, 142, 60};  // makes a picture a faint shape

struct Cell {
  Rectangle cell;
  Vector2 origin = {};
  Color colour = Color::White;
  SpriteEffects effects = SpriteEffects::None;
  float scale = 4;
};

// The game behind is dimmed.
void drawSheet(SpriteBatch&);
void draw(SpriteBatch&, const Cell&, float x, float y);
// A sunken box.
void drawWell(SpriteBatch&, int x, int y, int width, int height);
void drawItem(SpriteBatch&, ItemList, float x, float y, float scale = 4, Color = Color::White);
void drawIngredient(SpriteBatch&, IngredientList, float x, float y, Color = Color::White);
// Beside the picture whose middle is there; or only its digits again, in another colour.
void drawCount(SpriteBatch&, int count, float x, float y);
void tintCount(SpriteBatch&, int count, float x, float y, Color);

const SpriteFont* bodyFont();
void write(SpriteBatch&, const SpriteFont*, std::string_view text, float x, float y, Color = Color::White,
           float scale = 1);
// The page's name, on a plate at its upper edge.
void writeTitle(SpriteBatch&, const SpriteFont*, std::string_view title, float y);
// Over what it names, translated; x is its middle.
void writeHeading(SpriteBatch&, std::string_view heading, float x, float y);
// A name in its box: smaller if it would not fit.
void writeName(SpriteBatch&, std::string_view name, float x, float y, float width, float smaller,
               Color = Color::White);

template <class Values>
bool has(const Values& values, int index) {
  return index >= 0 && index < int(values.size());
}

}  // namespace parchment
