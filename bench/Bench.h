#pragma once

#include <chrono>
#include <string_view>

// A figure to measure: BENCH(replay_10000) { ... return milliseconds; }. It is called again and again in a
// process of its own, and the median of what it returns counts. What is not a time names its unit:
// BENCH(memory, "MB"). What can be measured only once says so: BENCH(slowest_arrival, "ms", 1).
struct Bench {
  const char* name;
  double (*once)();
  const char* unit;
  int runs;
  Bench* next;
  Bench(const char* name, double (*once)(), const char* unit = "ms", int runs = 60)
      : name(name), once(once), unit(unit), runs(runs), next(first()) {
    first() = this;
  }
  static Bench*& first() {
    static Bench* bench = nullptr;
    return bench;
  }
};

#define BENCH(name, ...)                                                   \
  static double run_##name();                                              \
  static Bench bench_##name(#name, run_##name __VA_OPT__(, ) __VA_ARGS__); \
  static double run_##name()

// Milliseconds that it takes to do something.
template <class Work>
double time(Work work) {
  auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// How often memory has been asked for so far.
extern long allocations;

// A program started with one of these words only shows that picture.
inline constexpr const char* FirstPicture = "--first-picture";
inline constexpr const char* TitlePicture = "--title-picture";
bool showPicture(std::string_view which);
