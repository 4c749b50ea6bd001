#include "framework/Content.h"

#include <algorithm>
#include <initializer_list>
#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "framework/Font.h"
#include "framework/Graphics.h"
#include "framework/Log.h"
#include "framework/Rehearsal.h"
#include "platform/Files.h"
#include "platform/Gpu.h"

namespace {

// What is shown for a picture that cannot be: its name, over and over.
Picture placeholder(const std::string& path, int width, int height) {
  Picture picture(width, height);
  for (std::size_t i = 0; i < picture.pixels.size(); i += 4) {
    std::copy_n(std::initializer_list<std::uint8_t>{176, 48, 96, 255}.begin(), 4, &picture.pixels[i]);
  }
  SpriteFont font("font04_12");
  std::string label = path.substr(path.rfind('/') + 1);
  int labelWidth = int(font.MeasureString(label).X) / 2 + 6;
  for (int y = 2; y + 9 <= height; y += 12) {
    for (int x = 2; x < width; x += labelWidth) {
      font.layOut(label, [&](const Glyph& glyph, Vector2 pen, int dot) {
        Typeface::stamp(glyph, picture, x + int(pen.X) / dot, y);
      });
    }
  }
  return picture;
}

std::vector<Texture*> unprepared;

// A picture file. It is only decoded when there is a window to draw it in.
struct PictureFile final : Texture {
  explicit PictureFile(const std::string& path) : path(path) {
    std::string file = Files::contentFolder() + "/" + path + ".png", error;
    if (auto bytes = Files::read(file, &error)) png = std::move(*bytes);
    Picture size;
    if (!png.empty()) size = Picture::measure(png, error);
    if (!size.width) {
      Logger::LogError("The picture " + file + " cannot be shown: " + error);
      png.clear();
    }
    Width = size.width ? size.width : PlaceholderSide;
    Height = size.width ? size.height : PlaceholderSide;
    unprepared.push_back(this);
  }

  void load() override {
    if (handle) return;
    std::string error;
    Picture picture;
    if (!png.empty()) {
      picture = Picture::decode(png, error);
      if (!picture.width) Logger::LogError("The picture " + path + " cannot be shown: " + error);
    }
    bool missing = !picture.width;
    solid.resize(picture.pixels.size() / 4);
    for (std::size_t i = 0; i < solid.size(); ++i) solid[i] = picture.pixels[4 * i + 3] > 127;
    Gpu::upload(*this, missing ? placeholder(path, Width, Height) : std::move(picture), missing);
    png = {};
  }

  // Nothing is, before the picture has been shown.
  bool isSolidAt(int x, int y) const override {
    return x >= 0 && y >= 0 && x < Width && y < Height && !solid.empty() && solid[std::size_t(y) * Width + x];
  }

  static constexpr int PlaceholderSide = 256;
  std::string path, png;
  std::vector<bool> solid;
};

// The system hands out memory page by page, when it is first written to, and may need longer for that than it
// takes to decode the picture that is put there. So what the next level will be given has been written to
// before, a part at a time. False after the last one.
bool warmMemory() {
  constexpr std::size_t Whole = 6 << 20, Part = Whole / 64, Page = 4096;
  static std::size_t next = 0;
  const auto memory = std::make_unique_for_overwrite<char[]>(Whole);  // once freed, it stays with the program
  volatile char* const bytes = memory.get();
  for (const std::size_t end = next + Part; next < end; next += Page) bytes[next] = 0;
  next %= Whole;
  return next != 0;
}

// Everything of one kind, by path.
template <class Thing, class Kept = Thing>
Kept* loaded(const std::string& path) {
  static std::map<std::string, std::unique_ptr<Kept>, std::less<>> all;
  std::unique_ptr<Kept>& thing = all[path];
  if (!thing) thing = std::make_unique<Thing>(path);
  return thing.get();
}

}  // namespace

Texture* ContentManager::LoadTexture2D(const std::string& path) { return loaded<PictureFile, Texture>(path); }

bool ContentManager::prepareNext() {
  std::erase_if(unprepared, [](const Texture* picture) { return picture->handle; });
  if (unprepared.empty()) return Rehearsal::next() || warmMemory();
  unprepared.front()->load();
  return true;
}

SpriteFont* ContentManager::LoadSpriteFont(const std::string& path) { return loaded<SpriteFont>(path); }

Effect* ContentManager::LoadEffect(const std::string& path) { return loaded<Effect>(path); }
