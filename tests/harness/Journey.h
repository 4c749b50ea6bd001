/*
 * Writes a test's own levels into a temporary folder and plays the real game in them. OwnLevels is
 * the first base, so the environment names that folder before Play constructs the game, and the
 * folder goes only after the game is destroyed. Each level needs build() before go() enters it.
 */
#pragma once

#include <filesystem>
#include <fstream>
#include <initializer_list>
#include <string>

#include "MapText.h"
#include "Play.h"
#include "core/world/Level.h"

// Levels that a test draws itself: all floor, 20 by 12 tiles, and what is put into them.
class OwnLevels {
 public:
  OwnLevels() {
    // mkdtemp puts the unique name into folder itself, so paths made from it must come later.
    mkdtemp(folder.data());
    std::filesystem::create_directory(folder + "/Maps");
    setenv("KESTRELMOOR_CONTENT", folder.c_str(), 1);
  }
  ~OwnLevels() { std::filesystem::remove_all(folder); }

  void build(const std::string& level, const std::string& things = "") {
    MapText map;
    map.layer = "<layer name=\"x\" width=\"20\" height=\"12\"><data>";
    for (int i = 0; i < 20 * 12; ++i) map.layer += "<tile gid=\"0\"/>";
    map.layer += "</data></layer>";
    // The default collision is the 2 x 2 layer, so it must be replaced too.
    map.collision = map.layer;
    map.objects = things;
    // For "a.tmx" this writes Maps/a.xml; the stream is a temporary, so the file is closed when
    // the statement ends.
    std::ofstream(folder + "/Maps/" + level.substr(0, level.find(".tmx")) + ".xml") << map.text();
  }

 private:
  std::string folder = std::filesystem::temp_directory_path() / "kestrelmoor-levels-XXXXXX";
};

// The real game in such levels.
class Journey : public OwnLevels, public Play {
 public:
  Journey() {
    Game1::currentState = &GameState_Playing::GetInstance();
    Game1::LoadingSave = false;
    Game1::FadeAlpha = 0;
  }

  // Goes there as through a door.
  void go(std::string_view level, int door = 0, int type = 0) {
    Game1::FadeNewLevelName = level;
    Game1::FadeNewDoorNumber = door;
    Game1::FadeNewDoorType = type;
    Game1::ChangeLevel(door, level);
  }
};

// thing("Door", 100, 50, {{"IDNumber", "1"}}), in pixels of the art.
inline std::string thing(std::string_view kind, int x, int y,
                         std::initializer_list<std::pair<const char*, std::string>> properties = {}) {
  std::string text = "<object name=\"" + std::string(kind) + "\" x=\"" + std::to_string(x) + "\" y=\"" +
                     std::to_string(y) + "\"><properties>";
  for (const auto& [key, value] : properties)
    text += std::string("<property name=\"") + key + "\" value=\"" + value + "\"/>";
  return text + "</properties></object>";
}
