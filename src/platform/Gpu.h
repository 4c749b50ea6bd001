#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

// A picture in the graphics card's memory. Textures are never freed while the game runs, so a plain pointer
// to one is always good.
struct Texture {
  int Width = 0, Height = 0;
  unsigned handle = 0;
};

// A texture that can be drawn into.
struct RenderTarget2D : Texture {
  RenderTarget2D(int width, int height);
  unsigned framebuffer = 0;
};

// A corner of a quad: where it lies in the target, in pixels from the top left, and in the texture, from 0
// to 1.
struct Corner {
  float x, y, u, v;
};

struct Channels {
  float r, g, b, a;  // 0 to 1
  bool operator==(const Channels&) const = default;
};

// How quads are put on what is there already.
enum class Material : unsigned char { Premultiplied, Additive, Straight, Lighting, Saturation };

struct Paint {
  Material material = Material::Premultiplied;
  const Texture* texture = nullptr;
  Channels tint{1, 1, 1, 1};
  const Texture* lightMask = nullptr;  // for Lighting, with its pass
  int lightPass = 0;
  float grey = 0;  // for Saturation: 1 takes all colour away
};

// What the game draws with. Needs the window to be open.
struct Gpu {
  static void start();
  // Pixels are four bytes each, with straight alpha.
  static Texture texture(int width, int height, const std::uint8_t* pixels);
  // All that follows goes into this target; none is the window.
  static void into(const RenderTarget2D*);
  static void clear(Channels);
  static void quads(const Paint&, std::span<const Corner>);  // four corners each, row by row
  static std::vector<std::uint8_t> pixels(const RenderTarget2D*);
};
