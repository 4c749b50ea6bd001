/*
 * Records drawing into off-screen targets, replays it on a Gpu and looks at the pixels that come
 * back. What GraphicsDevice and SpriteBatch are told is replayed from Drawing::current() by
 * played(), which returns the finished picture. The first test compares one pixel for each way of
 * mixing with a worked result, the second compares two pictures with each other. Screen stands
 * first in both tests, so the window opens before the textures and targets are made and closes
 * after they are gone.
 */
#include <algorithm>

#include "Test.h"
#include "framework/Drawing.h"
#include "framework/Graphics.h"
#include "platform/Window.h"

namespace gpuTest {

// A picture made on the spot, of 16 by 16 pixels.
struct Painted final : Texture {
  template <class Colour>
  explicit Painted(Colour colour) : picture(16, 16) {
    Width = Height = 16;
    for (int y = 0; y < 16; ++y) {
      for (int x = 0; x < 16; ++x) {
        Color c = colour(x, y);
        std::copy_n(std::array{c.R, c.G, c.B, c.A}.begin(), 4, picture.at(x, y));
      }
    }
  }
  void load() override {
    // A texture that has its handle is not uploaded again.
    if (!handle) Gpu::upload(*this, picture);
  }
  Picture picture;
};

struct Screen {
  Screen() { Window::open("test", Window::OffScreen); }
  ~Screen() { Window::close(); }
};

Picture played(RenderTarget2D* from) {
  Gpu gpu;
  Drawing::current().replay(gpu);
  // Has to come before the read, which wants the pixels of the whole replay.
  gpu.complete();
  return Gpu::read(from);
}

TEST(ColoursMixAsTheyShould) {
  Screen screen;
  Painted white([](int, int) { return Color::White; });
  Painted veil([](int, int) { return Color(200, 100, 0, 128); });
  RenderTarget2D target(64, 64), light(64, 64);
  Effect lighting("Effect_Lighting"), saturation("Effect_Saturation");
  lighting.Parameters["lightMask"].SetValue(&light);
  lighting.Parameters["veil"].SetValue(0.5f);
  SpriteBatch batch;
  auto glow = [&] {
    GraphicsDevice::SetRenderTarget(&light);
    GraphicsDevice::Clear(Color::Black);
    batch.Begin(SpriteSortMode::Deferred, BlendState::Additive);
    // 51 of 255 is a fifth, so the mask holds a weak red light: it lifts the red of "lit" from 100
    // to 120.
    batch.Draw(&white, {0, 0, 64, 64}, {51, 0, 0});
    batch.End();
  };
  // The results are mixed with the ground {100, 50, 0}. White at half strength gives 127 + 100 / 2
  // = 177 in red. The veil's 200 counts about 100 at alpha 128, and with 50 from the ground that
  // makes 150. Added light stops at the top: 100 + 200 becomes 255.
  const struct {
    const char* about;
    BlendState blend;
    Texture* texture;
    Color tint;
    int effect;  // 1 light, 2 light in the dark, 3 half grey
    Color result;
  } rows[] = {
      {"as it is", BlendState::AlphaBlend, &white, Color::White, 0, {255, 255, 255}},
      {"half there", BlendState::AlphaBlend, &white, Color::White * 0.5f, 0, {177, 152, 127}},
      {"a tint", BlendState::AlphaBlend, &white, {10, 20, 30}, 0, {10, 20, 30}},
      {"a veil", BlendState::AlphaBlend, &veil, Color::White, 0, {150, 75, 0}},
      {"straight alpha", BlendState::NonPremultiplied, &white, {200, 100, 0, 128}, 0, {150, 75, 0}},
      {"added", BlendState::Additive, &white, {200, 100, 30}, 0, {255, 150, 30}},
      {"lit", BlendState::AlphaBlend, &white, {100, 100, 100}, 1, {120, 100, 100}},
      {"pale and lit", BlendState::AlphaBlend, &white, {180, 255, 255}, 1, {196, 255, 255}},
      {"lit in the dark", BlendState::AlphaBlend, &white, {50, 50, 50}, 2, {75, 50, 50}},
      {"half grey", BlendState::AlphaBlend, &white, {200, 0, 0}, 3, {130, 30, 30}},
  };
  for (const auto& row : rows) {
    // glow switches to its own target, so it must run before the real one is set.
    if (row.effect == 1 || row.effect == 2) glow();
    GraphicsDevice::SetRenderTarget(&target);
    GraphicsDevice::Clear({100, 50, 0});
    batch.Begin(SpriteSortMode::Deferred, row.blend);
    if (row.effect == 3) {
      saturation.Parameters["param1"].SetValue(0.5f);
      saturation.CurrentTechnique.Passes[0].Apply();
    } else if (row.effect) {
      // Rows 1 and 2 take passes 0 and 1.
      lighting.CurrentTechnique.Passes[row.effect - 1].Apply();
    }
    batch.Draw(row.texture, {0, 0, 64, 64}, row.tint);
    batch.End();
    Picture picture = played(&target);
    const std::uint8_t* pixel = picture.at(20, 20);
    // One step of tolerance for rounding. The alpha below has none, as the target must stay
    // opaque.
    expectNear(pixel[0], row.result.R, row.about, 1);
    expectNear(pixel[1], row.result.G, row.about, 1);
    expectNear(pixel[2], row.result.B, row.about, 1);
    expect(int(pixel[3]), 255, row.about);
  }
}

// The ground is drawn in fewer pixels, which nobody must see.
TEST(GroundLooksTheSameInFewerPixels) {
  Screen screen;
  Painted earth([](int x, int y) { return Color(x * 15, y * 15, 90); });
  // The alpha runs through 0, 127 and 254, so the earth shows through in some pixels fully and in
  // others by half.
  Painted grass([](int x, int y) { return Color(0, 200, x * 10, (x + y) % 3 * 127); });
  // One row of height is all that differs between the targets, so a pixel that differs comes from
  // how drawing treats a target's size.
  RenderTarget2D quick(1280, 720), slow(1280, 719);
  SpriteBatch batch;
  auto draw = [&](RenderTarget2D* target) {
    GraphicsDevice::SetRenderTarget(target);
    GraphicsDevice::Clear({0, 156, 255});
    batch.Begin(SpriteSortMode::FrontToBack, BlendState::AlphaBlend,
                Matrix::CreateTranslation({-37, -18, 0}));
    for (int i = 0; i < 200; ++i) {
      // Twenty cells to a row, 64 pixels apart, placed by their centres: i = 25 is column 5 of row
      // 1, at 352, 96.
      Vector2 at{i % 20 * 64 + 32, i / 20 * 64 + 32};
      batch.Draw(&earth, {.at = at, .cell = {0, 0, 16, 16}, .origin = {8, 8}});
      batch.Draw(&grass, {.at = at,
                          .cell = {0, 0, 16, 16},
                          .rotation = MathHelper::PiOver2 * float(i % 4),
                          .origin = {8, 8},
                          .effects = SpriteEffects(i % 3),
                          .depth = 1});
    }
    batch.Draw(&grass, {.at = {101, 203}, .depth = 2});  // off the grid
    batch.Draw(&earth, {.at = {64, 64}, .colour = Color::White * 0.5f, .depth = 3});
    batch.End();
    return played(target);
  };
  Picture a = draw(&quick), b = draw(&slow);
  int differing = 0;
  // The loop is bounded by b, which has one row fewer. Both are 1280 wide, so the same index means
  // the same place.
  for (std::size_t i = 0; i < b.pixels.size(); ++i) differing += a.pixels[i] != b.pixels[i];
  expect(differing, 0);
}

}  // namespace gpuTest
