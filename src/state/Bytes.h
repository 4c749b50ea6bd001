#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Numbers.h"
#include "framework/Values.h"

// Saves and settings are rows of values without names. Reader and writer are called alike, file(a, b, c), so
// one description of a file serves both. Numbers take four bytes, the lowest first; a text stands behind its
// length, of which each byte holds seven bits; a list behind its count.

class ByteReader {
 public:
  explicit ByteReader(std::string_view bytes) : left(bytes) {}

  template <class... Values>
  void operator()(Values&... values) {
    (read(values), ...);
  }
  template <class T, class Entry>
  void list(std::vector<T>& values, std::size_t leastSize, Entry entry) {
    int count = 0;
    read(count);
    if (count > 0 && std::size_t(count) > left.size() / leastSize) fail();
    values.clear();
    while (good && count-- > 0) entry(values.emplace_back());
  }

  bool isGood() const { return good; }  // so far, nothing was missing or made no sense
  bool atEnd() const { return left.empty(); }

 private:
  // No number of the game comes near the limit; a larger one would overflow in the next sum.
  static constexpr int Limit = 1'000'000'000;

  void fail() {
    good = false;
    left = {};
  }
  unsigned char byte() {
    if (left.empty()) {
      fail();
      return 0;
    }
    unsigned char first = left.front();
    left.remove_prefix(1);
    return first;
  }
  void read(bool& value) { value = byte() != 0; }
  void read(int& value) {
    unsigned bits = 0;
    for (int shift = 0; shift < 32; shift += 8) bits |= unsigned(byte()) << shift;
    value = std::clamp(int(bits), -Limit, Limit);
  }
  void read(float& value) {
    int whole;
    read(whole);
    value = float(whole);
  }
  void read(std::string& value) {
    std::size_t length = 0;
    int shift = 0;
    unsigned char part;
    do {
      part = byte();
      length |= std::size_t(part & 127) << shift;
      shift += 7;
    } while (part > 127 && shift < 35);
    if (part > 127 || length > left.size()) fail();
    if (!good) length = 0;
    value = left.substr(0, length);
    left.remove_prefix(length);
  }
  template <class Enum>
  requires std::is_enum_v<Enum>
  void read(Enum& value) {
    int number;
    read(number);
    value = Enum(number);
  }
  void read(Vector3& value) { (*this)(value.X, value.Y, value.Z); }
  void read(Point& value) { (*this)(value.X, value.Y); }
  void read(std::vector<std::string>& values) {
    list(values, 1, [this](auto& value) { read(value); });
  }
  template <class T>
  void read(std::vector<T>& values) {
    list(values, sizeof(T), [this](auto& value) { read(value); });
  }

  std::string_view left;
  bool good = true;
};

class ByteWriter {
 public:
  template <class... Values>
  void operator()(const Values&... values) {
    (write(values), ...);
  }
  template <class T, class Entry>
  void list(const std::vector<T>& values, std::size_t, Entry entry) {
    write(int(values.size()));
    for (const T& value : values) entry(value);
  }

  std::string bytes;

 private:
  void write(bool value) { bytes += char(value); }
  void write(int value) {
    for (int shift = 0; shift < 32; shift += 8) bytes += char(unsigned(value) >> shift);
  }
  void write(float value) { write(toInt(value)); }
  void write(const std::string& value) {
    std::size_t length = value.size();
    for (; length > 127; length >>= 7) bytes += char(length | 128);
    bytes += char(length);
    bytes += value;
  }
  template <class Enum>
  requires std::is_enum_v<Enum>
  void write(Enum value) { write(int(value)); }
  void write(Vector3 value) { (*this)(value.X, value.Y, value.Z); }
  void write(Point value) { (*this)(value.X, value.Y); }
  template <class T>
  void write(const std::vector<T>& values) {
    list(values, 0, [this](const T& value) { write(value); });
  }
};
