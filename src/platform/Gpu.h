#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "platform/Picture.h"

// A picture that can be drawn. It reaches the graphics card when it is drawn for the first time, so a game
// that nobody watches needs no card at all. Textures are never freed while the game runs: a plain pointer to
// one is always good.
struct Texture {
  virtual ~Texture() = default;
  virtual void load() = 0;  // called before it is drawn: brings the card's copy up to date
  virtual bool isSolidAt(int, int) const { return true; }  // whether one sees nothing through that dot

  int Width = 0, Height = 0;
  unsigned handle = 0;
  bool opaque = false;  // nothing shows through it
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

// A texture that can be drawn into.
struct RenderTarget2D final : Texture {
  RenderTarget2D(int width, int height, int dot = 1);
  void load() override;

  const int dot;  // so many pixels across, and as many down, are one on the card
  unsigned framebuffer = 0;
  bool black = false;              // all of it
  std::optional<Channels> veiled;  // it is to be cleared to that before anything else happens to it
};

// How quads are put on what is there already.
enum class Material : unsigned char {
  Premultiplied,
  Additive,
  Lighting,    // the texture, brightened by a light mask
  Saturation,  // the texture, its colours taken away
};

struct Paint {
  Material material = Material::Premultiplied;
  Texture* texture = nullptr;
  Channels tint{1, 1, 1, 1};
  RenderTarget2D* lightMask = nullptr;  // for Lighting, with its pass
  int lightPass = 0;
  float amount = 0;  // for Saturation: 1 takes all colour away; for Lighting: how dark the picture lies
  bool operator==(const Paint&) const = default;
};

// What a recorded picture is played back to.
struct Canvas {
  virtual ~Canvas() = default;
  virtual void into(RenderTarget2D*) = 0;  // all that follows; none is the window
  virtual void clear(Channels) = 0;
  // At most `MostQuads`, of four corners each: top left, top right, bottom left, bottom right.
  virtual void quads(const Paint&, std::span<const Corner>) = 0;
  static constexpr int MostQuads = 256;
};

// The graphics card, or the processor in its place. Needs an open window.
class Gpu final : public Canvas {
 public:
  Gpu();
  void into(RenderTarget2D*) override;
  void clear(Channels) override;
  void quads(const Paint&, std::span<const Corner>) override;
  void complete();  // carries out what has been put off, so that the window can be shown

  // Gives the card what a texture shows, for the first time or anew. Beyond its edges it is repeated, or else
  // goes on with its last pixel.
  static void upload(Texture&, Picture, bool repeated = false);
  static void finish();                  // waits until all is drawn
  static Picture read(RenderTarget2D*);  // what it shows now; none is the window

 private:
  struct Program {
    unsigned handle;
    int toClip, tint, amount;
  };
  // The ground of the world lies on a grid of pixels of the art, each four by four of the screen, and there
  // is much of it, layer over layer. So what is drawn first after a clear, as long as it keeps to one such
  // grid, is drawn in a sixteenth of the pixels, and then enlarged once.
  struct Ground {
    static constexpr int Dot = 4, Width = 1280, Height = 720;
    RenderTarget2D small{Width / Dot + 1, Height / Dot + 1};
    bool drawn = false;
    float x = 0, y = 0;  // where its first dot begins, at or just before the corner of the target
    std::vector<Corner> corners;
  };

  static Program program(const char* colour);
  void bind(RenderTarget2D&);
  void draw(const Paint&, std::span<const Corner>);
  void crop(std::span<const Corner>);
  void present(const Paint&, std::span<const Corner>);
  void light(const Paint&, std::span<const Corner>);
  bool drawGround(const Paint&, std::span<const Corner>);
  void finishGround();

  Program plain, tinted, lit, litByDay, greyed;
  Channels toClip{};  // from pixels to what the card counts in: factors, then offsets
  std::vector<Corner> cropped;
  RenderTarget2D window{0, 0};
  RenderTarget2D* target = &window;  // what the game draws into
  RenderTarget2D* bound = nullptr;   // what the card draws into
  Ground ground;
};
