/*
 * Turns PNG bytes into RGBA pixels and back through libpng's simplified interface. Reading goes in
 * two steps that share one png_image: the head gives the size, which is checked before memory is
 * taken for the pixels, and only then are they decoded. Measuring stops after the first step.
 */
#include "platform/Picture.h"

#include <png.h>

#include <cstring>

namespace {

// Larger ones no graphics card takes.
constexpr int LargestSide = 8192;

// A file whose head has been read.
struct Reading {
  explicit Reading(std::string_view png) {
    image.version = PNG_IMAGE_VERSION;
    isPicture = png_image_begin_read_from_memory(&image, png.data(), png.size());
  }
  // Frees what libpng still holds when the pixels were never read, as after measure.
  ~Reading() { png_image_free(&image); }
  // A copy would free the same libpng state twice.
  Reading(const Reading&) = delete;

  Picture size(std::string& error) const {
    Picture picture;
    if (!isPicture)
      error = "it is no PNG picture";
    else if (image.width > LargestSide || image.height > LargestSide)
      error = "it is larger than " + std::to_string(LargestSide) + " pixels";
    else
      picture.width = int(image.width), picture.height = int(image.height);
    return picture;
  }

  bool read(Picture& into) {
    const bool hasPalette = image.format & PNG_FORMAT_FLAG_COLORMAP;
    image.format = hasPalette ? PNG_FORMAT_RGBA_COLORMAP : PNG_FORMAT_RGBA;
    if (!hasPalette) return png_image_finish_read(&image, nullptr, into.pixels.data(), 0, nullptr);
    // Looking the colours up here takes a fraction of the library's time. Their numbers wait in the last
    // quarter of the picture, where each is read before it is overwritten.
    std::uint8_t palette[256][4]{};
    const std::size_t count = into.pixels.size() / 4;
    std::uint8_t *const pixels = into.pixels.data(), *const numbers = pixels + 3 * count;
    if (!png_image_finish_read(&image, nullptr, numbers, 0, palette)) return false;
    // With 4 pixels the numbers lie at bytes 12 to 15. Pixel 2 fills 8 to 11, and pixel 3 fills 12
    // to 15 once its own number, at 15, has been looked up. Counting down would overwrite numbers
    // not yet read.
    for (std::size_t i = 0; i < count; ++i) std::memcpy(pixels + 4 * i, palette[numbers[i]], 4);
    return true;
  }

  png_image image{};
  bool isPicture;
};

}  // namespace

Picture Picture::measure(std::string_view png, std::string& error) { return Reading(png).size(error); }

Picture Picture::decode(std::string_view png, std::string& error) {
  Reading file(png);
  Picture picture = file.size(error);
  // Width 0 means that size has refused the file and set the error.
  if (!picture.width) return picture;
  picture.pixels.resize(std::size_t(picture.width) * picture.height * 4);
  if (file.read(picture)) return picture;
  error = std::string("it is damaged (") + file.image.message + ")";
  return {};
}

bool Picture::save(const std::string& path, std::string& error) const {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = png_uint_32(width);
  image.height = png_uint_32(height);
  image.format = PNG_FORMAT_RGBA;
  image.flags = PNG_IMAGE_FLAG_FAST;
  if (png_image_write_to_file(&image, path.c_str(), 0, pixels.data(), 0, nullptr)) return true;
  error = image.message;
  return false;
}
