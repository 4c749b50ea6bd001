#pragma once

#include <cstdint>
#include <vector>

#include "framework/SpriteBatch.h"
#include "platform/Gpu.h"

// What the game has drawn since the last picture. It is recorded run by run, from Begin to End, and played
// back once the picture is complete.
class Drawing {
 public:
  static Drawing& current();

  void begin(SpriteSortMode, BlendState, const Matrix& transform);
  void end();
  bool isOpen() const { return open; }

  void sprite(Texture&, const DrawCall&);  // with its cell and size given
  void into(RenderTarget2D*);
  void clear(Color);
  void apply(
      const Paint& effect);  // its material, light and greyness are those of the run's sprites from here

  void replay(Canvas&);  // and forgets it all

 private:
  enum class Kind : unsigned char { Sprite, Target, Clear, Effect };
  struct Command {
    Kind kind = Kind::Sprite;
    Material material = Material::Premultiplied;
    float depth = 0;
    Texture* texture = nullptr;  // or the target
    Channels colour{1, 1, 1, 1};
    Corner corners[4]{};
  };

  Command& add(Kind);
  void closeRun();
  void sortFrom(std::size_t first);
  Channels tint(Color) const;

  std::vector<Command> commands;
  // Their numbers in the order in which they are played back, each below a key to sort by.
  std::vector<std::uint64_t> order, spare;
  std::vector<Paint> effects;  // in the order of the commands that select them
  std::vector<Corner> batch;
  Matrix transform;
  BlendState blend = BlendState::AlphaBlend;
  bool sorted = false, open = false, hasEffect = false;
  float farEdge = 1280;  // sprites wholly beyond it, across or down, are not seen
};
