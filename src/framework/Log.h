#pragma once

#include <string_view>

// The game's log: one plain line each, for whoever starts the game from a terminal.
struct Logger {
  static void LogInfo(std::string_view text);  // shown only if $KESTRELMOOR_LOG is set
  static void LogWarn(std::string_view text);
  static void LogError(std::string_view text);
};

// Marks paths that should not run. It never stops the game.
struct Debug {
  static void Print(std::string_view) {}
  static void Assert(bool, std::string_view) {}
};
