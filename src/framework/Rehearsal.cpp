/*
 * Queues one paint for each way of drawing, then draws them one per call onto a tiny target.
 * begin() fills the queue and keeps the canvas, which must outlive the calls of next(). next()
 * works from the back of the queue until it is empty and then answers false without touching the
 * canvas.
 */
#include "framework/Rehearsal.h"

#include <deque>
#include <vector>

#include "platform/Gpu.h"

namespace Rehearsal {

namespace {

Canvas* canvas = nullptr;
// A deque, as the paints keep pointers to these: adding at its end moves no element, where a
// vector might.
std::deque<RenderTarget2D> scraps;
std::vector<Paint> untried;

RenderTarget2D* scrap(int width, int height, bool opaque) {
  scraps.emplace_back(width, height).opaque = opaque;
  return &scraps.back();
}

}  // namespace

void begin(Canvas& on) {
  canvas = &on;
  // Without a graphics card it also counts which sides of a texture are a power of two.
  for (int width : {2, 3})
    for (int height : {2, 3}) {
      // Each of the four sizes gives 2 * 3 + 2 = 8 paints. With the two light passes and the
      // saturation that makes 35 calls of next() that draw something.
      Texture *solid = scrap(width, height, true), *sheer = scrap(width, height, false);
      for (Channels tint : {Channels{1, 1, 1, 1}, Channels{0, 0, 0, 1}})
        untried.insert(untried.end(), {{Material::Premultiplied, solid, tint},
                                       {Material::Premultiplied, sheer, tint},
                                       {Material::Additive, sheer, tint}});
      for (Material veil : {Material::Premultiplied, Material::Additive})
        untried.push_back({veil, solid, {0, 0, 0, 0.5f}});
    }
  Texture* world = scrap(3, 3, true);
  RenderTarget2D* lights = scrap(3, 3, true);
  for (int pass : {0, 1})
    untried.push_back(
        {.material = Material::Lighting, .texture = world, .lightMask = lights, .lightPass = pass});
  untried.push_back({Material::Saturation, world});
}

bool next() {
  if (untried.empty()) return false;
  // Made at the first call that has something to draw, not at program start.
  static RenderTarget2D stage(2, 2);
  // Position, then place in the texture: the quad covers the whole stage with the whole scrap.
  constexpr Corner quad[] = {{0, 0, 0, 0}, {2, 0, 1, 0}, {0, 2, 0, 1}, {2, 2, 1, 1}};
  canvas->into(&stage);
  canvas->quads(untried.back(), quad);
  canvas->into(nullptr);
  untried.pop_back();
  return true;
}

}  // namespace Rehearsal
