#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct Colour {
  std::uint8_t r = 0, g = 0, b = 0, a = 0;
  bool operator==(const Colour&) const = default;
};

Colour laid(Colour over, Colour below);  // what is seen where one lies on the other

// A picture in its final colours. Transparency is not multiplied into them.
struct Image {
  int width = 0, height = 0;
  std::vector<Colour> pixels;

  Image() = default;
  Image(int width, int height, Colour fill = {})
      : width(width), height(height), pixels(size_t(width) * height, fill) {}

  bool holds(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
  Colour& at(int x, int y) { return pixels[size_t(y) * width + x]; }
  Colour colour(int x, int y) const { return holds(x, y) ? pixels[size_t(y) * width + x] : Colour{}; }

  // Lays another image over this one.
  void draw(const Image& other, int x, int y);
  Image enlarged(int scale) const;
};

// The same image always gives the same bytes. Empty if all went well, else the reason.
std::string writePng(const Image& image, const std::string& path);
std::string readPng(const std::string& path, Image& into);
