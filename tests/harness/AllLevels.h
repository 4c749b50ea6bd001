#pragma once

#include <algorithm>
#include <filesystem>
#include <string>
#include <vector>

#include "platform/Files.h"

// The names of all built levels, as the game knows them: "temple-8.tmx".
inline std::vector<std::string> allLevels() {
  std::vector<std::string> levels;
  for (const auto& file : std::filesystem::directory_iterator(Files::contentFolder() + "/Maps"))
    if (file.path().extension() == ".xml") levels.push_back(file.path().stem().string() + ".tmx");
  std::sort(levels.begin(), levels.end());
  return levels;
}
