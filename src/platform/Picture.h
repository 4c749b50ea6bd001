#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Pixels in memory: red, green, blue and straight alpha, row by row from the top.
struct Picture {
  Picture() = default;
  Picture(int width, int height) : width(width), height(height), pixels(std::size_t(width) * height * 4) {}

  // The picture in a PNG file's bytes; an empty one, and the reason in `error`, if they are damaged.
  static Picture decode(std::string_view png, std::string& error);
  // Only its size, which is quick.
  static Picture measure(std::string_view png, std::string& error);
  // Writes a PNG file; false, with the reason in `error`, if that fails.
  bool save(const std::string& path, std::string& error) const;

  std::uint8_t* at(int x, int y) { return &pixels[(std::size_t(y) * width + x) * 4]; }

  int width = 0, height = 0;
  std::vector<std::uint8_t> pixels;
};
