#pragma once

#include "platform/Gpu.h"

// Takes a recorded picture and draws nothing of it.
struct Nowhere final : Canvas {
  void into(RenderTarget2D*) override {}
  void clear(Channels) override {}
  void quads(const Paint&, std::span<const Corner>) override {}
};
