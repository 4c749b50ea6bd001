#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <vector>

// A value for every cell or pixel of a level.
template <class T>
struct Plane {
  int width = 0, height = 0;
  std::vector<T> values;

  Plane() = default;
  Plane(int width, int height, T fill = {})
      : width(width), height(height), values(size_t(width) * height, fill) {}

  bool holds(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
  T* row(int y) { return values.data() + size_t(y) * width; }
  const T* row(int y) const { return values.data() + size_t(y) * width; }
  T& at(int x, int y) { return row(y)[x]; }
  const T& at(int x, int y) const { return row(y)[x]; }
  // Beyond the border the plane goes on as it ended.
  const T& near(int x, int y) const { return at(std::clamp(x, 0, width - 1), std::clamp(y, 0, height - 1)); }
};

// 1 where something is so, else 0.
using Mask = Plane<std::uint8_t>;

template <class Join>
Mask joined(Mask a, const Mask& b, Join join) {
  std::transform(a.values.begin(), a.values.end(), b.values.begin(), a.values.begin(), join);
  return a;
}
inline Mask operator&(Mask a, const Mask& b) { return joined(std::move(a), b, std::bit_and<>()); }
inline Mask operator|(Mask a, const Mask& b) { return joined(std::move(a), b, std::bit_or<>()); }
inline Mask operator~(Mask a) {
  for (auto& value : a.values) value ^= 1;
  return a;
}
inline Mask& operator&=(Mask& a, const Mask& b) { return a = std::move(a) & b; }
inline Mask& operator|=(Mask& a, const Mask& b) { return a = std::move(a) | b; }

// Where the test says yes to a value.
template <class T, class Test>
Mask where(const Plane<T>& plane, Test test) {
  Mask mask(plane.width, plane.height);
  std::transform(plane.values.begin(), plane.values.end(), mask.values.begin(), test);
  return mask;
}
inline bool any(const Mask& mask) {
  return std::find(mask.values.begin(), mask.values.end(), 1) != mask.values.end();
}
