#include "art/Picture.h"

#include <algorithm>
#include <cmath>
#include <numbers>

void Picture::draw(const Picture& other, int x, int y, Blend how) {
  for (int row = std::max(0, -y); row < std::min(other.height, height - y); row++) {
    for (int column = std::max(0, -x); column < std::min(other.width, width - x); column++) {
      Ink ink = other.pixels[size_t(row) * other.width + column];
      Ink& below = at(x + column, y + row);
      if (ink == Empty || (how != Over && (how == Under) != (below == Empty))) continue;
      if (ink != Hole && (how == Glaze || how == Stain)) {
        int shade = shadeOf(below) ? std::clamp(shadeOf(below) + shadeOf(ink) - 3, 1, 5) : 0;
        ink = inkOf(materialOf(how == Glaze ? below : ink), shade);
      }
      below = ink == Hole ? Empty : ink;
    }
  }
}

int Picture::wouldLose(const Picture& other, int x, int y) const {
  int count = 0;
  for (int row = 0; row < other.height; row++) {
    for (int column = 0; column < other.width; column++) {
      Ink ink = other.ink(column, row);
      count += ink != Empty && ink != Hole && shadeOf(ink) > 0 && !holds(x + column, y + row);
    }
  }
  return count;
}

int Picture::wouldBare(const Picture& other, int x, int y) const {
  int longest = 0;
  auto follow = [&](int edgeX, int edgeY, int outX, int outY) {
    int run = 0;
    for (int i = 0; i < (outX ? height : width); i++) {
      int atX = edgeX + (outX ? 0 : i) - x, atY = edgeY + (outX ? i : 0) - y;
      Ink inside = other.ink(atX, atY), beyond = other.ink(atX + outX, atY + outY);
      bool isBare = inside != Empty && shadeOf(inside) > 0 && beyond != Empty && shadeOf(beyond) == 0;
      run = isBare ? run + 1 : 0;
      longest = std::max(longest, run);
    }
  };
  follow(0, 0, -1, 0);
  follow(width - 1, 0, 1, 0);
  follow(0, 0, 0, -1);
  return longest;
}

bool Picture::wouldHide(const Picture& other, int x, int y) const {
  for (int row = 0; row < other.height; row++) {
    for (int column = 0; column < other.width; column++) {
      if (other.ink(column, row) != Empty && ink(x + column, y + row) != Empty) return true;
    }
  }
  return false;
}

Picture::Box Picture::inked() const {
  int left = width, top = height, right = -1, bottom = -1;
  for (int y = 0; y < height; y++) {
    for (int x = 0; x < width; x++) {
      if (ink(x, y) == Empty) continue;
      left = std::min(left, x);
      right = std::max(right, x);
      top = std::min(top, y);
      bottom = y;
    }
  }
  return right < 0 ? Box{} : Box{left, top, right - left + 1, bottom - top + 1};
}

Picture Picture::mirrored() const {
  Picture result = *this;
  for (int y = 0; y < height; y++) {
    auto row = result.pixels.begin() + size_t(y) * width;
    std::reverse(row, row + width);
  }
  return result;
}

Picture Picture::turned() const {
  Picture result(height, width);
  for (int y = 0; y < result.height; y++) {
    for (int x = 0; x < result.width; x++) result.at(x, y) = ink(y, height - 1 - x);
  }
  return result;
}

Picture Picture::scaled(int percent) const {
  Picture result(std::max(1, width * percent / 100), std::max(1, height * percent / 100));
  for (int y = 0; y < result.height; y++) {
    for (int x = 0; x < result.width; x++) {
      result.at(x, y) = ink((x * 100 + 50) / percent, (y * 100 + 50) / percent);
    }
  }
  return result;
}

// Rows and columns are only pushed, so that each pixel stays one.
Picture Picture::leaning(int degrees, int x0, int y0) const {
  const double angle = degrees * std::numbers::pi / 180, across = std::tan(angle / 2), up = std::sin(angle);
  const auto pushed = [](double by, int distance) { return int(std::lround(by * distance)); };
  Picture result(width, height);
  for (int y = 0; y < height; y++) {
    for (int x = 0; x < width; x++) {
      const int sheared = x + pushed(across, y - y0);
      const int toY = y - pushed(up, sheared - x0), toX = sheared + pushed(across, toY - y0);
      if (toX >= 0 && toY >= 0 && toX < width && toY < height) result.at(toX, toY) = ink(x, y);
    }
  }
  return result;
}

Picture Picture::part(int x, int y, int width, int height) const {
  Picture result(width, height);
  result.draw(*this, -x, -y);
  return result;
}

Picture Picture::shaded(int by) const {
  Picture result = *this;
  for (Ink& ink : result.pixels) {
    if (ink == Empty || ink == Hole || shadeOf(ink) == 0) continue;
    ink = inkOf(materialOf(ink), std::clamp(shadeOf(ink) + by, 1, 5));
  }
  return result;
}

Picture Picture::outlined(int shade, bool corners, int shadow) const {
  // What lies below or to the right of the line decides its colour first.
  static constexpr int Around[][2] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}, {1, 1}, {-1, 1}, {1, -1}, {-1, -1}};
  Picture result = *this;
  for (int y = 0; y < height; y++) {
    for (int x = 0; x < width; x++) {
      if (const Ink own = ink(x, y); own != Empty && materialOf(own) != shadow) continue;
      for (int i = 0; i < (corners ? 8 : 4); i++) {
        Ink touched = ink(x + Around[i][0], y + Around[i][1]);
        if (touched == Empty) continue;
        result.at(x, y) = inkOf(materialOf(touched), shade);
        if (materialOf(touched) != shadow) break;
      }
    }
  }
  return result;
}

Picture Picture::silhouette(Ink ink) const {
  Picture result = *this;
  for (Ink& own : result.pixels) own = own == Empty || own == Hole ? Empty : ink;
  return result;
}

Picture Picture::rimmed(int material) const {
  Picture result = *this;
  for (int y = 0; y < height; y++) {
    for (int x = 0; x < width; x++) {
      if (ink(x, y) == Empty || ink(x, y) == Hole || ink(x - 2, y + 3) == Empty) continue;
      bool up = ink(x + 1, y - 1) == Empty && ink(x + 2, y) == Empty;
      if (up || ink(x + 1, y) == Empty) result.at(x, y) = inkOf(material, std::max(2, shadeOf(ink(x, y))));
    }
  }
  return result;
}
