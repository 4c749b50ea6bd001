#pragma once

#include <concepts>
#include <iostream>
#include <sstream>
#include <string_view>

#include "framework/Values.h"

// A test is a function that is run in a process of its own, so it may leave anything behind. That is why the
// runner is our own: the usual libraries run all tests in one process, where the game's statics would clash.
struct Test {
  const char* name;
  void (*run)();
  std::string_view after;  // the test that it goes on from, if that runs, too
  Test* next;
  Test(const char* name, void (*run)(), std::string_view after = {});
  static Test*& first();
};

#define TEST(name) TEST_AFTER(, name)
#define TEST_AFTER(other, name)                       \
  static void test##name();                           \
  static Test entry##name(#name, test##name, #other); \
  static void test##name()

// A line that is shown even if the test passes.
void tell(const std::string& line);
void failed(const std::string& what, const char* file, int line);

template <class T>
concept Printable = requires(std::ostream& out, const T& value) {
  out << value;
};

inline std::ostream& operator<<(std::ostream& out, Vector2 v) { return out << v.X << ' ' << v.Y; }
inline std::ostream& operator<<(std::ostream& out, Vector3 v) {
  return out << v.X << ' ' << v.Y << ' ' << v.Z;
}
inline std::ostream& operator<<(std::ostream& out, Point p) { return out << p.X << ' ' << p.Y; }
inline std::ostream& operator<<(std::ostream& out, Rectangle r) {
  return out << r.X << ' ' << r.Y << ' ' << r.Width << ' ' << r.Height;
}
inline std::ostream& operator<<(std::ostream& out, Color c) {
  return out << c.R << ' ' << c.G << ' ' << c.B << ' ' << c.A;
}

template <class T>
std::string shown(const T& value) {
  std::ostringstream out;
  if constexpr (std::same_as<T, bool>)
    out << (value ? "true" : "false");
  else if constexpr (Printable<T>)
    out << value;
  else
    out << "(a value)";
  return out.str();
}

// expect(what came, what should, "about which case")
template <class A, class B>
void expect(const A& is, const B& wanted, std::string_view about = "", const char* file = __builtin_FILE(),
            int line = __builtin_LINE()) {
  if (is == wanted) return;
  failed(std::string(about) + (about.empty() ? "" : ": ") + shown(is) + ", expected " + shown(wanted), file,
         line);
}

// Equal but for rounding.
void expectNear(double is, double wanted, std::string_view about = "", double by = 0.001,
                const char* file = __builtin_FILE(), int line = __builtin_LINE());
