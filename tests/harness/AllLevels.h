#pragma once

#include <algorithm>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "core/world/LevelFile.h"
#include "platform/Files.h"

// The names of all built levels, as the game knows them: "temple-8.tmx".
inline std::vector<std::string> allLevels() {
  std::vector<std::string> levels;
  for (const auto& file : std::filesystem::directory_iterator(Files::contentFolder() + "/Maps"))
    if (file.path().extension() == ".xml") levels.push_back(file.path().stem().string() + ".tmx");
  std::sort(levels.begin(), levels.end());
  return levels;
}

// What the file of one says, with or without the ending of its name.
inline LevelFile readLevel(std::string_view level) {
  const std::string name(level.substr(0, level.find(".tmx")));
  return LevelFile(Files::read(Files::contentFolder() + "/Maps/" + name + ".xml").value());
}
