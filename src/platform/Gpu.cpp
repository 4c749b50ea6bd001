#include "platform/Gpu.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <initializer_list>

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
uniform sampler2D picture, mask;
uniform vec4 tint;
uniform int pass;
uniform float amount;
in vec2 at;
out vec4 colour;
void main() {
  vec4 c = texture(picture, at);
)";

constexpr const char* Plain = "  colour = c * tint;\n}";

// Light brightens what is there. In dark levels the picture lies under a veil of darkness: light lifts it,
// and strong light does so wholly, but no more, or colours would be washed out.
constexpr const char* Lit = R"(
  vec3 light = texture(mask, at).rgb;
  vec3 factor = 1.0 + light;
  if (pass != 0) factor = mix(vec3(1.0), vec3(1.12 / (1.0 - amount)), min(2.0 * light, 1.0));
  colour = vec4(min(c.rgb * factor, 1.0), c.a) * tint;
})";

constexpr const char* Greyed = R"(
  colour = vec4(mix(c.rgb, vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), amount), c.a) * tint;
})";

unsigned compiled(unsigned kind, std::initializer_list<const char*> text) {
  unsigned shader = glCreateShader(kind);
  glShaderSource(shader, int(text.size()), text.begin(), nullptr);
  glCompileShader(shader);
  return shader;
}

// Art is drawn in whole pixels.
void fill(Texture& texture, const void* pixels, int beyondItsEdge = GL_CLAMP_TO_EDGE) {
  if (!texture.handle) glGenTextures(1, &texture.handle);
  glBindTexture(GL_TEXTURE_2D, texture.handle);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, beyondItsEdge);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, beyondItsEdge);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.Width, texture.Height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
               pixels);
}

}  // namespace

RenderTarget2D::RenderTarget2D(int width, int height) {
  Width = width;
  Height = height;
}

void RenderTarget2D::load() {
  if (framebuffer) return;
  fill(*this, nullptr);
  glGenFramebuffers(1, &framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
}

Gpu::Gpu() {
  programs[int(Material::Premultiplied)] = programs[int(Material::Additive)] = program(Plain);
  programs[int(Material::Lighting)] = program(Lit);
  programs[int(Material::Saturation)] = program(Greyed);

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
  glUseProgram(handle);
  glUniform1i(glGetUniformLocation(handle, "mask"), 1);
  auto place = [&](const char* name) { return glGetUniformLocation(handle, name); };
  return {handle, place("toClip"), place("tint"), place("pass"), place("amount")};
}

void Gpu::into(RenderTarget2D* target) {
  if (target) target->load();
  glBindFramebuffer(GL_FRAMEBUFFER, target ? target->framebuffer : 0);
  int width = target ? target->Width : Window::width();
  int height = target ? target->Height : Window::height();
  glViewport(0, 0, width, height);
  // The window's first row is its lowest one, a target's the highest, as in all other pictures.
  toClip = {2.f / width, target ? 2.f / height : -2.f / height, -1, target ? -1.f : 1.f};
}

void Gpu::clear(Channels colour) {
  glClearColor(colour.r, colour.g, colour.b, colour.a);
  glClear(GL_COLOR_BUFFER_BIT);
}

void Gpu::quads(const Paint& paint, std::span<const Corner> corners) {
  const Program& program = programs[int(paint.material)];
  glUseProgram(program.handle);
  glUniform4fv(program.toClip, 1, &toClip.r);
  glUniform4fv(program.tint, 1, &paint.tint.r);
  glUniform1f(program.amount, paint.amount);
  if (paint.material == Material::Lighting) {
    glUniform1i(program.pass, paint.lightPass);
    glActiveTexture(GL_TEXTURE1);
    paint.lightMask->load();
    glBindTexture(GL_TEXTURE_2D, paint.lightMask->handle);
    glActiveTexture(GL_TEXTURE0);
  }
  paint.texture->load();
  glBindTexture(GL_TEXTURE_2D, paint.texture->handle);
  glBlendFunc(GL_ONE, paint.material == Material::Additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
  glBufferData(GL_ARRAY_BUFFER, long(corners.size_bytes()), corners.data(), GL_STREAM_DRAW);
  glDrawElements(GL_TRIANGLES, int(corners.size() / 4 * 6), GL_UNSIGNED_SHORT, nullptr);
}

// The card holds colours that are multiplied by their alpha already.
void Gpu::upload(Texture& texture, const Picture& picture, bool repeated) {
  std::vector<std::uint8_t> pixels = picture.pixels;
  for (std::size_t i = 0; i < pixels.size(); i += 4) {
    if (pixels[i + 3] == 255) continue;
    for (std::size_t channel = i; channel < i + 3; ++channel) {
      pixels[channel] = std::uint8_t((pixels[channel] * pixels[i + 3] + 127) / 255);
    }
  }
  fill(texture, pixels.data(), repeated ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

void Gpu::finish() { glFinish(); }

Picture Gpu::read(RenderTarget2D* target) {
  if (target) target->load();
  Picture picture(target ? target->Width : Window::width(), target ? target->Height : Window::height());
  glBindFramebuffer(GL_FRAMEBUFFER, target ? target->framebuffer : 0);
  std::size_t row = std::size_t(picture.width) * 4;
  glReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
  if (target) return picture;
  for (int top = 0, bottom = picture.height - 1; top < bottom; ++top, --bottom) {
    std::swap_ranges(picture.at(0, top), picture.at(0, top) + row, picture.at(0, bottom));
  }
  return picture;
}
