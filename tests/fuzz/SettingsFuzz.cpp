// Throws damaged settings at their reader; tools/fuzz builds and runs it.

#include <cstdlib>

#include "state/Settings.h"

extern "C" int LLVMFuzzerTestOneInput(const char* bytes, size_t size) {
  auto settings = parseSettings({bytes, size});
  if (!settings) return 0;
  const std::string again = writeSettings(*settings);
  auto read = parseSettings(again);
  if (!read || writeSettings(*read) != again) std::abort();
  return 0;
}
