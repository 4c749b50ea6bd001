#pragma once

#include <string_view>
#include <vector>

#include "framework/Values.h"

class SpriteFont;
struct Texture;

enum class SpriteSortMode {
  Deferred,
  Immediate,
  FrontToBack
};  // only the last one sorts: smallest depth first
enum class BlendState { AlphaBlend, Additive, NonPremultiplied };

// How a part of a picture is drawn: batch.Draw(Sprite, {.at = standing(Position), .cell = {0, 0, 16, 16}});
struct DrawCall {
  static constexpr Rectangle WholePicture{0, 0, -1, -1};
  static constexpr Point AsTheCell{-1, -1};

  Vector2 at{};  // where the origin comes to lie, in whole pixels
  Rectangle cell = WholePicture;
  Color colour{255, 255, 255, 255};
  float rotation = 0;  // clockwise
  Vector2 origin{};    // in pixels of the cell
  float scale = 4;
  SpriteEffects effects{};  // mirrors about the origin
  float depth = 0;
  Vector2 stretch{1, 1};   // beside the scale
  Point size = AsTheCell;  // what the cell is stretched to before it is scaled; the origin counts in it, too
};

struct TextCall {
  Vector2 at{};  // the top left corner of the text, unless it has another origin
  Color colour{255, 255, 255, 255};
  float rotation = 0;
  Vector2 origin{};
  float scale = 1;
  float depth = 0;
  Vector2 stretch{1, 1};
};

// Draws nothing at once: all calls are recorded, and played back when the game's Draw is over.
class SpriteBatch {
 public:
  void Begin(SpriteSortMode = SpriteSortMode::Deferred, BlendState = BlendState::AlphaBlend,
             const Matrix& transform = {});
  void End();

  void Draw(const Texture*, const DrawCall&);
  // Fills a rectangle with the whole picture: batch.Draw(Game1::square, {0, 0, 1280, 720}, Color::Black);
  void Draw(const Texture*, Rectangle to, Color colour, float depth = 0);

  void DrawString(const SpriteFont*, std::string_view text, const TextCall&);
  void DrawString(const SpriteFont*, std::string_view text, Vector2 at, Color colour);

  std::vector<DrawCall>* record = nullptr;  // takes down all that is drawn from `recorded`
  const Texture* recorded = nullptr;
};
