// Throws damaged level files at their reader:
//   clang++ -std=c++20 -g -O1 -fsanitize=fuzzer,address,undefined -Isrc tests/fuzz/LevelFileFuzz.cpp \
//     src/world/LevelFile.cpp src/framework/Parse.cpp -lpugixml -o build/levelfuzz
//   mkdir -p build/levels && build/levelfuzz -max_len=100000 build/levels build/content/Maps

#include <stdexcept>

#include "world/LevelFile.h"

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* bytes, size_t size) {
  try {
    LevelFile file(std::string(reinterpret_cast<const char*>(bytes), size));
  } catch (const std::runtime_error&) {
  }
  return 0;
}
