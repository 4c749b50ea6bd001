#include "platform/Gpu.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstddef>
#include <cstdio>
#include <cstring>
#include <initializer_list>
#include <string_view>
#include <utility>

#include "platform/Window.h"

namespace {

constexpr const char* CornerShader = R"(#version 300 es
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 spot;
uniform vec4 toClip;
out vec2 at;
void main() {
  gl_Position = vec4(place * toClip.xy + toClip.zw, 0, 1);
  at = spot;
})";

constexpr const char* PixelShaderHead = R"(#version 300 es
precision highp float;
uniform highp sampler2D picture, mask;
uniform vec4 tint;
uniform float amount;
in vec2 at;
out vec4 colour;
void main() {
  vec4 c = texture(picture, at);
)";

constexpr const char* Plain = "  colour = c;\n}";
constexpr const char* Tinted = "  colour = c * tint;\n}";

// In dark levels the picture lies under a veil of darkness: light lifts it, and strong light does so wholly,
// but no more, or colours would be washed out.
constexpr const char* Lit = R"(  c *= tint;
  vec3 lifted = min(2.0 * texture(mask, at).rgb, 1.0);
  colour = vec4(min(c.rgb * mix(vec3(1.0), vec3(1.12 / (1.0 - amount)), lifted), 1.0), c.a);
})";

// By day light adds to the picture, but no more than a thing can take: pale ones little, or sand and skin
// would be bleached.
constexpr const char* Daylight = R"(  c *= tint;
  float most = 0.65 / max(dot(c.rgb, vec3(0.4, 0.5, 0.1)), 0.01) - 0.65;
  colour = vec4(c.rgb * (1.0 + min(texture(mask, at).rgb, most)), c.a);
})";

constexpr const char* Greyed = R"(  c *= tint;
  colour = vec4(mix(c.rgb, vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), amount), c.a);
})";

unsigned compiled(unsigned kind, std::initializer_list<const char*> text) {
  unsigned shader = glCreateShader(kind);
  glShaderSource(shader, int(text.size()), text.begin(), nullptr);
  glCompileShader(shader);
  return shader;
}

constexpr int BlueFirst = 0x80E1;  // GL_BGRA_EXT, an extension that the header lacks

// Without a graphics card the driver has a way to draw that is five times as quick: for upright quads whose
// colours are stored blue first, and whose shader only samples and multiplies, in full precision.
bool isBlueFirst() {
  static const bool software =
      std::string_view(reinterpret_cast<const char*>(glGetString(GL_RENDERER))).starts_with("llvmpipe");
  return software;
}

void filter(int how) {
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, how);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, how);
}

// Art is drawn in whole pixels.
void fill(Texture& texture, const void* pixels, int beyondItsEdge = GL_CLAMP_TO_EDGE, int dot = 1) {
  if (!texture.handle) glGenTextures(1, &texture.handle);
  glBindTexture(GL_TEXTURE_2D, texture.handle);
  filter(GL_NEAREST);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, beyondItsEdge);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, beyondItsEdge);
  int stored = isBlueFirst() ? BlueFirst : GL_RGBA8;
  unsigned given = isBlueFirst() ? BlueFirst : GL_RGBA;
  glTexImage2D(GL_TEXTURE_2D, 0, stored, texture.Width / dot, texture.Height / dot, 0, given,
               GL_UNSIGNED_BYTE, pixels);
}

bool isTurned(const Corner* quad) { return quad[0].y != quad[1].y || quad[0].x != quad[2].x; }

void fillWith(Channels colour) {
  glClearColor(colour.r, colour.g, colour.b, colour.a);
  glClear(GL_COLOR_BUFFER_BIT);
}

}  // namespace

RenderTarget2D::RenderTarget2D(int width, int height, int dot) : dot(dot) {
  Width = width;
  Height = height;
}

void RenderTarget2D::load() {
  if (framebuffer && !veiled) return;
  int current;
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &current);
  if (!framebuffer) {
    fill(*this, nullptr, GL_CLAMP_TO_EDGE, dot);
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  fillWith(std::exchange(veiled, {}).value_or(Channels{}));
  glBindFramebuffer(GL_FRAMEBUFFER, unsigned(current));
}

Gpu::Gpu()
    : plain(program(Plain)),
      tinted(program(Tinted)),
      lit(program(Lit)),
      litByDay(program(Daylight)),
      greyed(program(Greyed)) {
  std::array<std::uint16_t, MostQuads * 6> order;
  for (int i = 0; i < MostQuads * 6; ++i)
    order[i] = std::uint16_t(i / 6 * 4 + std::array{0, 1, 2, 2, 1, 3}[i % 6]);
  unsigned buffers[2];
  glGenBuffers(2, buffers);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[0]);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, sizeof order, order.data(), GL_STATIC_DRAW);
  glBindBuffer(GL_ARRAY_BUFFER, buffers[1]);
  glEnableVertexAttribArray(0);
  glEnableVertexAttribArray(1);
  glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Corner), nullptr);
  glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Corner), reinterpret_cast<void*>(offsetof(Corner, u)));
  glEnable(GL_BLEND);
}

Gpu::Program Gpu::program(const char* colour) {
  unsigned handle = glCreateProgram();
  glAttachShader(handle, compiled(GL_VERTEX_SHADER, {CornerShader}));
  glAttachShader(handle, compiled(GL_FRAGMENT_SHADER, {PixelShaderHead, colour}));
  glLinkProgram(handle);
  int linked;
  glGetProgramiv(handle, GL_LINK_STATUS, &linked);
  if (!linked) {
    char reason[1024];
    glGetProgramInfoLog(handle, sizeof reason, nullptr, reason);
    std::fprintf(stderr, "This graphics card cannot draw all of the game: %s\n", reason);
  }
  glUseProgram(handle);
  glUniform1i(glGetUniformLocation(handle, "mask"), 1);
  auto place = [&](const char* name) { return glGetUniformLocation(handle, name); };
  return {handle, place("toClip"), place("tint"), place("amount")};
}

void Gpu::into(RenderTarget2D* next) {
  finishGround();
  target = next ? next : &window;
}

void Gpu::clear(Channels colour) {
  ground.drawn = false;
  target->veiled = colour;
  target->opaque = colour.a == 1;
  target->black = colour == Channels{0, 0, 0, 1};
}

void Gpu::complete() {
  into(nullptr);
  bind(window);
}

// Makes ready to draw into a target, which may have to be cleared first.
void Gpu::bind(RenderTarget2D& next) {
  if (&next == &window) {
    window.Width = Window::width();
    window.Height = Window::height();
  } else if (!next.framebuffer) {
    next.load();
  }
  if (bound != &next) glBindFramebuffer(GL_FRAMEBUFFER, next.framebuffer);
  bound = &next;
  if (next.veiled) fillWith(*std::exchange(next.veiled, {}));
  glViewport(0, 0, next.Width / next.dot, next.Height / next.dot);
  // The window's first row is its lowest one, a target's the highest, as in all other pictures.
  float x = 2.f / float(next.Width), y = 2.f / float(next.Height);
  toClip = &next == &window ? Channels{x, -y, -1, 1} : Channels{x, y, -1, -1};
}

void Gpu::quads(const Paint& paint, std::span<const Corner> corners) {
  paint.texture->load();
  if (drawGround(paint, corners)) return;
  finishGround();
  if (target == &window && dynamic_cast<RenderTarget2D*>(paint.texture)) return present(paint, corners);
  bind(*target);
  target->black = false;
  if (paint.material == Material::Lighting)
    light(paint, corners);
  else
    draw(paint, corners);
}

// The finished picture goes into the window. Where a pixel of the art does not come to whole pixels of the
// screen, its edges are blended: otherwise some would be wider than others.
void Gpu::present(const Paint& paint, std::span<const Corner> corners) {
  const Corner &first = corners[0], &last = corners[3];
  if (paint.texture->opaque && paint.tint.a == 1 && first.x <= 0 && first.y <= 0 &&
      last.x >= float(Window::width()) && last.y >= float(Window::height()))
    window.veiled.reset();  // no bars are left to be cleared
  bind(window);
  const float dot = (last.x - first.x) / float(paint.texture->Width) * Ground::Dot;
  glBindTexture(GL_TEXTURE_2D, paint.texture->handle);
  if (std::abs(dot - std::round(dot)) > 0.001f) filter(GL_LINEAR);
  draw(paint, corners);
  filter(GL_NEAREST);
}

void Gpu::light(const Paint& paint, std::span<const Corner> corners) {
  if (paint.lightMask->black) return draw({.texture = paint.texture, .tint = paint.tint}, corners);
  paint.lightMask->load();
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_2D, paint.lightMask->handle);
  glActiveTexture(GL_TEXTURE0);
  draw(paint, corners);
}

void Gpu::draw(const Paint& paint, std::span<const Corner> corners) {
  bool additive = paint.material == Material::Additive;
  bool covers = paint.texture->opaque && paint.tint.a == 1 && !additive;
  // A veil, one upright quad of a solid texture, may fill the screen. Blending tints it in half the time that
  // the shader takes.
  bool veils = paint.texture->opaque && paint.tint != Channels{1, 1, 1, 1} && !covers &&
               (additive || paint.material == Material::Premultiplied) && corners.size() == 4 &&
               !isTurned(corners.data());
  const Program& program = paint.material == Material::Lighting     ? (paint.lightPass > 0 ? lit : litByDay)
                           : paint.material == Material::Saturation ? greyed
                           : veils || paint.tint == Channels{1, 1, 1, 1} ? plain
                                                                         : tinted;
  glUseProgram(program.handle);
  glUniform4fv(program.toClip, 1, &toClip.r);
  // A hair more, as some drivers cut 126.999 down to 126.
  auto hair = [](float part) { return std::min(part + 0.0005f, 1.f); };
  glUniform4f(program.tint, hair(paint.tint.r), hair(paint.tint.g), hair(paint.tint.b), hair(paint.tint.a));
  glUniform1f(program.amount, paint.amount);
  glBindTexture(GL_TEXTURE_2D, paint.texture->handle);

  if (covers)
    glDisable(GL_BLEND);
  else
    glEnable(GL_BLEND);
  if (veils) {
    // Cut down to a byte, as the shader's tint is.
    auto part = [&](float whole) { return std::floor(hair(whole) * 255) / 255; };
    glBlendColor(part(paint.tint.r), part(paint.tint.g), part(paint.tint.b), part(paint.tint.a));
    glBlendFunc(GL_CONSTANT_COLOR, additive ? GL_ONE : GL_ONE_MINUS_CONSTANT_ALPHA);
  } else {
    glBlendFunc(GL_ONE, additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
  }
  crop(corners);
  glBufferData(GL_ARRAY_BUFFER, long(cropped.size() * sizeof(Corner)), cropped.data(), GL_STREAM_DRAW);
  glDrawElements(GL_TRIANGLES, int(cropped.size() / 4 * 6), GL_UNSIGNED_SHORT, nullptr);
}

// A single quad that reaches beyond the target would have the driver take them all apart into triangles.
void Gpu::crop(std::span<const Corner> corners) {
  const float width = float(bound->Width), height = float(bound->Height);
  cropped.clear();
  for (std::size_t i = 0; i < corners.size(); i += 4) {
    Corner first = corners[i], last = corners[i + 3];
    if (isTurned(&corners[i])) {
      cropped.insert(cropped.end(), &corners[i], &corners[i] + 4);
      continue;
    }
    float across = (last.u - first.u) / (last.x - first.x), down = (last.v - first.v) / (last.y - first.y);
    for (Corner* corner : {&first, &last}) {
      float x = std::clamp(corner->x, 0.f, width), y = std::clamp(corner->y, 0.f, height);
      corner->u += (x - corner->x) * across;
      corner->v += (y - corner->y) * down;
      corner->x = x;
      corner->y = y;
    }
    if (first.x == last.x || first.y == last.y) continue;
    cropped.insert(cropped.end(),
                   {first, {last.x, first.y, last.u, first.v}, {first.x, last.y, first.u, last.v}, last});
  }
}

// False if a quad does not keep to the grid of those before it.
bool Gpu::drawGround(const Paint& paint, std::span<const Corner> corners) {
  bool begins = !ground.drawn && target->veiled && target->opaque && target->Width == Ground::Width &&
                target->Height == Ground::Height && target != &window;
  if (!(ground.drawn || begins) || paint.material != Material::Premultiplied) return false;
  constexpr float Dot = Ground::Dot;
  auto same = [](float a, float b) { return std::abs(a - b) < 0.001f; };
  ground.corners.clear();
  for (std::size_t i = 0; i < corners.size(); i += 4) {
    const Corner &first = corners[i], &last = corners[i + 3], &beside = corners[i + 1];
    float across = std::abs(last.u - first.u) * float(paint.texture->Width) * Dot;
    float down = std::abs(last.v - first.v) * float(paint.texture->Height) * Dot;
    bool upright = same(first.y, beside.y) && same(last.x, beside.x);
    bool lying = same(first.x, beside.x) && same(last.y, beside.y);
    if (lying) std::swap(across, down);
    if (!(upright || lying) || !same(std::abs(last.x - first.x), across) ||
        !same(std::abs(last.y - first.y), down))
      return false;
    if (begins && i == 0) {
      ground.x = std::round(first.x) - std::ceil(std::round(first.x) / Dot) * Dot;
      ground.y = std::round(first.y) - std::ceil(std::round(first.y) / Dot) * Dot;
    }
    for (std::size_t k = i; k < i + 4; ++k) {
      Corner corner = corners[k];
      corner.x = (corner.x - ground.x) / Dot;
      corner.y = (corner.y - ground.y) / Dot;
      if (!same(corner.x, std::round(corner.x)) || !same(corner.y, std::round(corner.y))) return false;
      ground.corners.push_back(corner);
    }
  }
  if (begins) {
    ground.small.veiled = std::exchange(target->veiled, {});
    ground.small.opaque = ground.drawn = true;
    target->black = false;
  }
  bind(ground.small);
  draw(paint, ground.corners);
  return true;
}

void Gpu::finishGround() {
  if (!std::exchange(ground.drawn, false)) return;
  bind(*target);
  float right = ground.x + float(ground.small.Width * Ground::Dot);
  float bottom = ground.y + float(ground.small.Height * Ground::Dot);
  draw({.texture = &ground.small}, std::array<Corner, 4>{{{ground.x, ground.y, 0, 0},
                                                          {right, ground.y, 1, 0},
                                                          {ground.x, bottom, 0, 1},
                                                          {right, bottom, 1, 1}}});
}

// The card holds colours that are multiplied by their alpha already.
void Gpu::upload(Texture& texture, Picture picture, bool repeated) {
  const bool blueFirst = isBlueFirst();
  bool opaque = true;
  // A sheet has few colours, in long runs: most pixels are as the one before them.
  std::uint32_t given = 0xFFFFFFFF, made = given;
  std::uint8_t* const pixels = picture.pixels.data();
  for (std::uint8_t *pixel = pixels, *end = pixels + picture.pixels.size(); pixel != end; pixel += 4) {
    if (std::memcmp(pixel, &given, 4) != 0) {
      std::memcpy(&given, pixel, 4);
      const std::uint8_t alpha = pixel[3];
      auto part = [&](int channel) { return std::uint8_t((pixel[channel] * alpha + 127) / 255); };
      made = std::bit_cast<std::uint32_t>(
          std::array{part(blueFirst ? 2 : 0), part(1), part(blueFirst ? 0 : 2), alpha});
      opaque &= alpha == 255;
    }
    std::memcpy(pixel, &made, 4);
  }
  texture.opaque = opaque;
  fill(texture, pixels, repeated ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

void Gpu::finish() { glFinish(); }

Picture Gpu::read(RenderTarget2D* target) {
  if (target) target->load();
  Picture picture(target ? target->Width : Window::width(), target ? target->Height : Window::height());
  int current;
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &current);
  glBindFramebuffer(GL_FRAMEBUFFER, target ? target->framebuffer : 0);
  glReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
  glBindFramebuffer(GL_FRAMEBUFFER, unsigned(current));
  if (target) return picture;
  std::size_t row = std::size_t(picture.width) * 4;
  for (int top = 0, bottom = picture.height - 1; top < bottom; ++top, --bottom) {
    std::swap_ranges(picture.at(0, top), picture.at(0, top) + row, picture.at(0, bottom));
  }
  return picture;
}
