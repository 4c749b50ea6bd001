// Throws damaged saves at their reader, beginning with a good one:
//   clang++ -std=c++20 -g -O1 -fsanitize=fuzzer,address,undefined -Isrc -Itests tests/fuzz/SaveFileFuzz.cpp \
//     src/game/SaveFile.cpp src/framework/Parse.cpp -o build/savefuzz
//   mkdir -p build/saves && build/savefuzz -max_len=8192 build/saves

#include "fuzz/SaveFileFuzz.h"

#include <fstream>

extern "C" int LLVMFuzzerInitialize(int* count, char*** words) {
  std::ofstream((*words)[*count - 1] + std::string("/good")) << writeSave(longGame());
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const char* bytes, size_t size) {
  survive({bytes, size});
  parseSaveHeader({bytes, size});
  return 0;
}
