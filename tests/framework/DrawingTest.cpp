/*
 * Draws with a SpriteBatch and reads back what was recorded, without a window or real pictures.
 * Begin, Draw and End add to the current Drawing; played replays that into Notes, which keeps the
 * order of steps as text and the corners of what was drawn. The tests then compare order, places
 * and grouping with what they expect.
 */
#include <cmath>
#include <string>
#include <vector>

#include "Test.h"
#include "framework/Drawing.h"
#include "framework/Graphics.h"

namespace {

struct Sheet final : Texture {
  Sheet(int width, int height) { Width = width, Height = height; }
  void load() override {}
};

// Writes down what is played back to it.
struct Notes final : Canvas {
  struct Draw {
    Paint paint;
    std::vector<Corner> corners;
  };
  void into(RenderTarget2D* target) override { steps += target ? "target " : "window "; }
  void clear(Channels) override { steps += "clear "; }
  // A quad has four corners, so the text holds the number of sprites in one go. The corners are
  // copied, as a span owns nothing.
  void quads(const Paint& paint, std::span<const Corner> corners) override {
    steps += std::to_string(corners.size() / 4) + " ";
    draws.push_back({paint, {corners.begin(), corners.end()}});
  }
  std::string steps;
  std::vector<Draw> draws;
};

// Replaying also empties the Drawing, so the notes have to be kept when more than one thing is
// read from them.
Notes played() {
  Notes notes;
  Drawing::current().replay(notes);
  return notes;
}

TEST(SpritesAreSortedByDepthOnlyWhenAsked) {
  Sheet sheet(64, 64);
  SpriteBatch batch;
  // From front to back these give -2, the NaN, 1, 1, 5. The two equal ones keep the order in which
  // they were drawn, 1 before 4.
  const float depths[] = {5, 1, std::nanf(""), -2, 1};
  for (auto [mode, wanted] : {std::pair{SpriteSortMode::Deferred, "0 1 2 3 4 "},
                              std::pair{SpriteSortMode::FrontToBack, "3 2 1 4 0 "}}) {
    batch.Begin(mode);
    for (int i = 0; i < 5; ++i) {
      batch.Draw(&sheet, {.at = {i * 10, 0}, .cell = {0, 0, 1, 1}, .depth = depths[i]});
    }
    batch.End();
    std::string order;
    Notes notes = played();
    for (Corner corner : notes.draws.at(0).corners) {
      // Picks the top left corner of each sprite: its left edge is at a multiple of 10, its right
      // edge 4 beyond, as one pixel is drawn 4 wide.
      if (int(corner.x) % 10 == 0 && corner.y == 0) order += std::to_string(int(corner.x) / 10) + " ";
    }
    expect(order, std::string(wanted));
  }
}

TEST(SpritesLandWhereTheyShould) {
  Sheet sheet(64, 32);
  SpriteBatch batch;
  // Without a scale, a pixel of the sheet becomes 4 on the screen: an origin of 8, 16 puts the
  // corner at 100 - 32 and 100 - 64. Cutting goes towards zero, so -3.7 becomes -3. The quarter
  // turn takes the far corner from 16, 8 to -8, 16, hence 92, 116.
  const struct {
    const char* about;
    DrawCall call;
    Matrix moved;
    Vector2 topLeft, bottomRight;  // corners 0 and 3
  } rows[] = {
      {"places are cut to whole pixels",
       {.at = {10.9f, -3.7f}, .cell = {0, 0, 16, 16}, .scale = 1},
       {},
       {10, -3},
       {26, 13}},
      {"mirrored about the origin",
       {.at = {100, 0}, .cell = {0, 0, 16, 16}, .scale = 1, .effects = SpriteEffects::FlipHorizontally},
       {},
       {100, 0},
       {84, 16}},
      {"the origin counts in pixels of the cell",
       {.at = {100, 100}, .cell = {0, 0, 16, 16}, .origin = {8, 16}},
       {},
       {68, 36},
       {132, 100}},
      {"a quarter turn clockwise",
       {.at = {100, 100}, .cell = {0, 0, 16, 8}, .rotation = MathHelper::PiOver2, .scale = 1},
       {},
       {100, 100},
       {92, 116}},
      {"stretched to a size", {.at = {5, 5}, .scale = 1, .size = {200, 10}}, {}, {5, 5}, {205, 15}},
      {"moved as a run",
       {.at = {500, 500}, .cell = {0, 0, 4, 4}},
       Matrix::CreateTranslation({-300, -500, 0}),
       {200, 0},
       {216, 16}},
  };
  for (const auto& row : rows) {
    batch.Begin(SpriteSortMode::Deferred, BlendState::AlphaBlend, row.moved);
    batch.Draw(&sheet, row.call);
    batch.End();
    std::vector<Corner> corners = played().draws.at(0).corners;
    expectNear(corners[0].x, row.topLeft.X, row.about);
    expectNear(corners[0].y, row.topLeft.Y, row.about);
    expectNear(corners[3].x, row.bottomRight.X, row.about);
    expectNear(corners[3].y, row.bottomRight.Y, row.about);
  }
}

TEST(WhatCannotBeSeenIsNotDrawn) {
  Sheet sheet(64, 64);
  SpriteBatch batch;
  // The far edge itself still counts, one pixel more doesn't. A NaN compares false with
  // everything, so asking only whether a sprite lies outside would let it through.
  const struct {
    const char* about;
    DrawCall call;
    bool drawn;
  } rows[] = {
      {"touches the far edge", {.at = {1280, 0}}, true},
      {"beyond the far edge", {.at = {1281, 0}}, false},
      {"below the screen, but not below a target", {.at = {0, 1000}}, true},
      {"left of it", {.at = {-300, 0}}, false},
      {"without a size", {.at = {0, 0}, .cell = {0, 0, 0, 10}}, false},
      {"without a colour", {.at = {0, 0}, .colour = Color::White * 0}, false},
      {"nowhere", {.at = {std::nanf(""), 0}, .scale = std::nanf("")}, false},
  };
  for (const auto& row : rows) {
    batch.Begin();
    batch.Draw(&sheet, row.call);
    batch.End();
    expect(!played().draws.empty(), row.drawn, row.about);
  }
}

TEST(NeighboursThatLookAlikeAreDrawnAtOnce) {
  Sheet sheet(64, 64), other(64, 64);
  RenderTarget2D target(1280, 720);
  Effect lighting("Effect_Lighting");
  SpriteBatch batch;
  auto draw = [&](int count, Texture* texture = nullptr, Color colour = Color::White) {
    for (int i = 0; i < count; ++i) batch.Draw(texture ? texture : &sheet, {.colour = colour});
  };
  GraphicsDevice::SetRenderTarget(&target);
  GraphicsDevice::Clear(Color::Black);
  batch.Begin();
  draw(300);
  draw(2, &other);
  draw(1, &other, Color::Red);
  batch.End();
  GraphicsDevice::SetRenderTarget(nullptr);
  lighting.Parameters["lightMask"].SetValue(&target);
  // Applied outside a run, this has no effect: the next sprite is still Additive, and only the one
  // after the second Apply is lit.
  lighting.CurrentTechnique.Passes[1].Apply();  // too early to count
  batch.Begin(SpriteSortMode::Immediate, BlendState::Additive);
  draw(1);
  lighting.CurrentTechnique.Passes[1].Apply();
  draw(1);
  batch.End();
  batch.Begin();
  draw(1);
  batch.End();
  Notes notes = played();
  // At most 256 sprites go at once, so 300 make 256 and 44. Another sheet starts a new group, and
  // so does another colour on the same sheet. The draws are numbered from 0 without the target,
  // clear and window steps, which makes the additive sprite number 4.
  expect(notes.steps, std::string("target clear 256 44 2 1 window 1 1 1 "));
  expect(notes.draws.at(4).paint.material, Material::Additive);
  expect(notes.draws.at(5).paint.material, Material::Lighting);
  expect(notes.draws.at(5).paint.lightPass, 1);
  expect(notes.draws.at(6).paint.material, Material::Premultiplied, "an effect ends with its run");
  expect(played().steps, std::string(), "all is forgotten");
}

}  // namespace
