#include "platform/Picture.h"

#include <png.h>

namespace {

// Larger ones no graphics card takes.
constexpr int LargestSide = 8192;

// A file whose head has been read.
struct Reading {
  explicit Reading(std::string_view png) {
    image.version = PNG_IMAGE_VERSION;
    isPicture = png_image_begin_read_from_memory(&image, png.data(), png.size());
    image.format = PNG_FORMAT_RGBA;
  }
  ~Reading() { png_image_free(&image); }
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

  png_image image{};
  bool isPicture;
};

}  // namespace

Picture Picture::measure(std::string_view png, std::string& error) { return Reading(png).size(error); }

Picture Picture::decode(std::string_view png, std::string& error) {
  Reading file(png);
  Picture picture = file.size(error);
  if (!picture.width) return picture;
  picture.pixels.resize(std::size_t(picture.width) * picture.height * 4);
  if (png_image_finish_read(&file.image, nullptr, picture.pixels.data(), 0, nullptr)) return picture;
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
