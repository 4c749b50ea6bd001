#pragma once

#include <algorithm>
#include <string>
#include <string_view>

// What the game knows of the system it runs on.
struct Environment {
  enum class SpecialFolder { ApplicationData };

  static std::string GetFolderPath(SpecialFolder);  // without a slash at the end
  static std::string culture();                     // "de-DE"; empty if the system names none
  // The game's own variables, not those of the process: nobody has started it for a television.
  static std::string GetEnvironmentVariable(std::string_view name) {
    return name == "SteamTenfoot" ? "0" : "";
  }
  static void SetEnvironmentVariable(std::string_view, std::string_view) {}
};

struct MyExtensions {
  static int WordCount(std::string_view text);  // between blanks, full stops and question marks
  template <class List, class Value>
  static bool Contains(const List& list, const Value& value) {
    return std::find(std::begin(list), std::end(list), value) != std::end(list);
  }
};
