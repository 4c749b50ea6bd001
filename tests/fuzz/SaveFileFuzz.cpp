// Throws damaged saves at their reader, beginning with a good one; tools/fuzz builds and runs it.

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
