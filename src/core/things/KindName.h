#pragma once

#include <span>
#include <string_view>

#include "allKinds.h"  // written by the build from the OBJECT_KIND and ENEMY_KIND lines

// The name of a kind of object or enemy. A literal that no kind has does not compile.
struct KindName : std::string_view {
  template <std::size_t Size>
  consteval KindName(const char (&name)[Size]) : std::string_view(name, Size - 1) {
    if (!isAmong(objectKinds) && !isAmong(enemyKinds)) noKindHasThisName();
  }
  // Unchecked, for what is only known once the program runs.
  constexpr explicit KindName(std::string_view name) : std::string_view(name) {}

 private:
  constexpr bool isAmong(std::span<const std::string_view> kinds) const {
    for (std::string_view kind : kinds)
      if (kind == *this) return true;
    return false;
  }
  static void noKindHasThisName();  // not constexpr: the compiler stops here and shows the caller
};
