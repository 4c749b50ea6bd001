// Throws damaged settings at their reader:
//   clang++ -std=c++20 -g -O1 -fsanitize=fuzzer,address,undefined -Isrc tests/fuzz/SettingsFuzz.cpp \
//     src/game/Settings.cpp -o build/settingsfuzz
//   mkdir -p build/settings && build/settingsfuzz build/settings

#include <cstdlib>

#include "game/Settings.h"

extern "C" int LLVMFuzzerTestOneInput(const char* bytes, size_t size) {
  auto settings = parseSettings({bytes, size});
  if (!settings) return 0;
  const std::string again = writeSettings(*settings);
  auto read = parseSettings(again);
  if (!read || writeSettings(*read) != again) std::abort();
  return 0;
}
