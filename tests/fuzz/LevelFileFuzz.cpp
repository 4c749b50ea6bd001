// Throws damaged level files at their reader; tools/fuzz builds and runs it.

#include <stdexcept>

#include "core/world/LevelFile.h"

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* bytes, size_t size) {
  try {
    LevelFile file(std::string(reinterpret_cast<const char*>(bytes), size));
  } catch (const std::runtime_error&) {
  }
  return 0;
}
