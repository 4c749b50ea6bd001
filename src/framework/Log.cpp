/*
 * Writes each message to stderr as one line with its kind in front; only plain information depends
 * on the environment.
 */
#include "framework/Log.h"

#include <cstdio>
#include <cstdlib>

namespace {

void writeLine(const char* kind, std::string_view text) {
  // The length is passed along because a string_view need not end in a zero.
  std::fprintf(stderr, "%s%.*s\n", kind, int(text.size()), text.data());
}

}  // namespace

void Logger::LogInfo(std::string_view text) {
  // Read once, at the first call; even an empty value counts as set.
  static const bool wanted = std::getenv("KESTRELMOOR_LOG");
  if (wanted) writeLine("", text);
}

void Logger::LogWarn(std::string_view text) { writeLine("warning: ", text); }

void Logger::LogError(std::string_view text) { writeLine("error: ", text); }
