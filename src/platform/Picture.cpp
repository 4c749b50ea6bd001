#include "platform/Picture.h"

#include <png.h>
#include <stb/stb_image.h>

namespace {

// Larger ones no graphics card takes.
constexpr int LargestSide = 8192;

const stbi_uc* bytesOf(std::string_view png) { return reinterpret_cast<const stbi_uc*>(png.data()); }

}  // namespace

Picture Picture::measure(std::string_view png, std::string& error) {
  Picture picture;
  int channels;
  if (png.size() > 256 << 20 ||
      !stbi_info_from_memory(bytesOf(png), int(png.size()), &picture.width, &picture.height, &channels)) {
    error = "it is no PNG picture";
    return {};
  }
  if (picture.width > LargestSide || picture.height > LargestSide) {
    error = "it is larger than " + std::to_string(LargestSide) + " pixels";
    return {};
  }
  return picture;
}

Picture Picture::decode(std::string_view png, std::string& error) {
  Picture picture = measure(png, error);
  if (!picture.width) return picture;
  int width, height, channels;
  stbi_uc* pixels = stbi_load_from_memory(bytesOf(png), int(png.size()), &width, &height, &channels, 4);
  if (!pixels) {
    error = std::string("it is damaged (") + stbi_failure_reason() + ")";
    return {};
  }
  picture.pixels.assign(pixels, pixels + std::size_t(width) * height * 4);
  stbi_image_free(pixels);
  return picture;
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
