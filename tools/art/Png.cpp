#include "art/Png.h"

#include <png.h>
#include <zlib.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>

Image Image::enlarged(int scale) const {
  Image result(width * scale, height * scale);
  for (int y = 0; y < result.height; y++) {
    for (int x = 0; x < result.width; x++) result.at(x, y) = colour(x / scale, y / scale);
  }
  return result;
}

Colour laid(Colour over, Colour below) {
  if (over.a == 0) return below;
  if (over.a == 255 || below.a == 0) return over;
  const int rest = below.a * (255 - over.a) / 255, alpha = over.a + rest;
  const auto mix = [&](int above, int under) {
    return std::uint8_t((above * over.a + under * rest + alpha / 2) / alpha);
  };
  return {mix(over.r, below.r), mix(over.g, below.g), mix(over.b, below.b), std::uint8_t(alpha)};
}

void Image::draw(const Image& other, int x, int y) {
  for (int row = std::max(0, -y); row < std::min(other.height, height - y); row++) {
    for (int column = std::max(0, -x); column < std::min(other.width, width - x); column++) {
      Colour& below = at(x + column, y + row);
      below = laid(other.pixels[size_t(row) * other.width + column], below);
    }
  }
}

std::string writePng(const Image& image, const std::string& path) {
  // Few colours make small files: up to 256 are written as numbers into a table.
  std::vector<Colour> table;
  std::vector<std::uint8_t> numbers(image.pixels.size());
  auto key = [](Colour c) { return c.r | c.g << 8 | c.b << 16 | std::uint32_t(c.a) << 24; };
  std::vector<std::pair<std::uint32_t, int>> known;  // sorted by colour
  for (size_t i = 0; i < image.pixels.size() && table.size() <= 256; i++) {
    Colour colour = image.pixels[i].a == 0 ? Colour{} : image.pixels[i];
    if (i > 0 && colour == table[numbers[i - 1]]) {
      numbers[i] = numbers[i - 1];
      continue;
    }
    auto at = std::lower_bound(known.begin(), known.end(), std::pair(key(colour), -1));
    if (at == known.end() || at->first != key(colour)) {
      at = known.insert(at, {key(colour), int(table.size())});
      table.push_back(colour);
    }
    numbers[i] = std::uint8_t(at->second);
  }
  bool indexed = table.size() <= 256;

  std::string bytes;
  png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
  png_infop info = png_create_info_struct(png);
  if (setjmp(png_jmpbuf(png))) {
    png_destroy_write_struct(&png, &info);
    return "the picture could not be packed";
  }
  png_set_write_fn(
      png, &bytes,
      [](png_structp png, png_bytep data, size_t size) {
        static_cast<std::string*>(png_get_io_ptr(png))->append(reinterpret_cast<char*>(data), size);
      },
      nullptr);
  png_set_compression_level(png, 6);
  png_set_filter(png, 0, indexed ? PNG_FILTER_NONE : PNG_ALL_FILTERS);
  png_set_IHDR(png, info, image.width, image.height, 8,
               indexed ? PNG_COLOR_TYPE_PALETTE : PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE,
               PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
  if (indexed) {
    png_color colours[256];
    png_byte alphas[256];
    for (size_t i = 0; i < table.size(); i++) {
      colours[i] = {table[i].r, table[i].g, table[i].b};
      alphas[i] = table[i].a;
    }
    png_set_PLTE(png, info, colours, int(table.size()));
    png_set_tRNS(png, info, alphas, int(table.size()), nullptr);
  }
  png_write_info(png, info);
  const std::uint8_t* data =
      indexed ? numbers.data() : reinterpret_cast<const std::uint8_t*>(image.pixels.data());
  for (int y = 0; y < image.height; y++)
    png_write_row(png, data + size_t(y) * image.width * (indexed ? 1 : 4));
  png_write_end(png, nullptr);
  png_destroy_write_struct(&png, &info);

  std::error_code error;
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
  std::string half = path + ".new";  // so that a broken run leaves no half file behind
  std::ofstream file(half, std::ios::binary);
  file.write(bytes.data(), std::streamsize(bytes.size()));
  file.close();
  if (!file) return path + " could not be written";
  std::filesystem::rename(half, path, error);
  return error ? path + ": " + error.message() : "";
}

std::string readPng(const std::string& path, Image& into) {
  png_image png;
  std::memset(&png, 0, sizeof png);
  png.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_file(&png, path.c_str())) return path + ": " + png.message;
  if (png.width > 8192 || png.height > 8192) {
    png_image_free(&png);
    return path + ": too large";
  }
  png.format = PNG_FORMAT_RGBA;
  Image image(int(png.width), int(png.height));
  if (!png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr))
    return path + ": " + png.message;
  into = std::move(image);
  return "";
}
