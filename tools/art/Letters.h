#pragma once

#include <string>
#include <string_view>

// The letters of drawn pieces: six groups, each a material of its own.
namespace letters {

// The first letter of each group is the outline shade.
inline constexpr std::string_view shades[6] = {"012345", "Aabcde", "Ffghij", "Kklmno", "Ppqrst", "Uuvwxy"};
inline constexpr std::string_view groups = "1afkpu";

// In `Dyes`, groups stand as negative numbers beside the materials.
constexpr int key(int group) { return -1 - group; }
constexpr int Everything = -10;

// The group called "1", "a" ..., or -1.
inline int groupOf(const std::string& name) {
  size_t at = name.size() == 1 ? groups.find(name[0]) : groups.npos;
  return at == groups.npos ? -1 : int(at);
}

}  // namespace letters
