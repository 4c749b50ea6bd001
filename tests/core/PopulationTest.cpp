/*
 * Writes small level files into a temporary folder, loads them through Level::load and checks what
 * the level is filled with. LevelFolder points the game's content at that folder, MapText supplies
 * the map around the parts a test fills in, and row and scenery build those parts as text. Loading
 * changes the current level in Game1, so the last test makes sure that a load that fails leaves it
 * alone.
 */
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "MapText.h"
#include "Room.h"
#include "Test.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Light.h"

namespace {

// The game with a content folder of its own, in which a test writes levels.
struct LevelFolder {
  LevelFolder() {
    // The variable and the files come first, so that the new ContentManager finds them when it is
    // made. The Room is a member and was already built before this body runs.
    setenv("KESTRELMOOR_CONTENT", folder.c_str(), 1);
    std::filesystem::create_directories(folder + "/Maps");
    write("presets.txt",
          "Overworld/bigTreeBase-56x22x1 48x40@5,-24 28,22 0.191 0 // its trunk\n"
          "Overworld/tree-60x64x1 48x32@6,31 30,56 -9.6 0\n");
    Game1::content = new ContentManager;
  }
  ~LevelFolder() { std::filesystem::remove_all(folder); }

  void write(const std::string& name, const std::string& text) {
    std::ofstream(folder + "/Maps/" + name) << text;
  }

  // The process id keeps test programs that run side by side out of each other's files.
  std::string folder = "/tmp/kestrelmoor-test-" + std::to_string(getpid());
  Room room;
};

// One row of ground with these codes.
std::string row(std::initializer_list<int> codes) {
  std::string tiles;
  for (int code : codes) tiles += "<tile gid=\"" + std::to_string(code) + "\"/>";
  return "<layer width=\"" + std::to_string(codes.size()) + "\" height=\"1\"><data>" + tiles +
         "</data></layer>";
}

std::string scenery(const char* sheet) {
  return std::string("<object name=\"") + sheet + "\" x=\"100\" y=\"200\"/>";
}

}  // namespace

TEST(MarkersOfTheGroundBecomeWhatTheyStandFor) {
  LevelFolder files;
  MapText map;
  // The first two codes leave other ground behind and a thin box each, 32 and 33 turn into plain
  // 0. 20 stands twice to show that the later start, column 5, wins: 5 * 64 + 32 is 352.
  map.collision = row({11, 14, 32, 33, 20, 20, 0});
  files.write("marked.xml", map.text());
  const Level* level = Level::load("marked");
  expect(level && level == Game1::CurrentLevel && Game1::LevelName == "marked.tmx", true);
  int wanted[] = {2, 4, 0, 0, 20, 20, 0};
  for (int column = 0; column < 7; ++column) expect(level->Grid_Collision.at(0, column), wanted[column]);
  expect(Game1::player->Position == Vector3{5 * 64 + 32, 0, 32}, true, "the last start counts");
  int boxes = 0;
  for (LevelObject* thing : level->LevelObjects)
    boxes += thing->Size == Vector3{8, 0, 8} &&
             (thing->Position == Vector3{0, 0, 32} || thing->Position == Vector3{64, 0, 0});
  expect(boxes, 2);
}

TEST(SceneryGetsWhatBelongsToIt) {
  LevelFolder files;
  MapText map;
  map.scenery = scenery("Overworld/tree-60x64x1") + scenery("Overworld/bigTree-75x90x1") +
                scenery("HouseDecor/torch-14x24x8") + scenery("HouseDecor/table-3x3x1");
  files.write("wood.xml", map.text());
  Level& level = *Level::load("wood.tmx");
  auto find = [&](std::string_view sheet) -> AnimTile* {
    for (AnimTile* tile : level.Animations)
      if (tile->name == sheet) return tile;
    return nullptr;
  };
  AnimTile* shadow = find("Overworld/treeShadow-56x30x1");
  expect(shadow && shadow->position == Vector2{408, 980} && shadow->zDepth == 1, true, "a flat shadow");
  expect(find("Overworld/bigTree-75x90x1") == nullptr, true, "the big tree is in two parts");
  expect(find("Overworld/bigTreeTop-75x73x1") && find("Overworld/bigTreeBase-56x22x1"), true);
  // Map units are scaled by 4: y 200 becomes 800, and the table's height of 3 adds 12.
  expect(find("HouseDecor/table-3x3x1")->zDepth, 800 + 12, "by its feet");
  expect(level.Lights.size(), 1);
  expect(level.Coll_Anims.size(), 2);
  // The tree's line in presets.txt gives 48x32@6,31. Scaled by 4 from 400, 800 that is x 400 + 24,
  // y 800 + 124, and a size of 192 by 128.
  expect(level.Coll_Anims[0] == Rectangle{424, 924, 192, 128}, true);
}

TEST(WhoeverCannotEnterALevelStaysInTheirs) {
  LevelFolder files;
  files.write("broken.xml", "<map>");
  Level* here = Game1::CurrentLevel;
  int visit = Lifetime::level();
  for (const char* name : {"broken.tmx", "missing.tmx", "../Maps/broken", ""}) {
    expect(Level::load(name) == nullptr, true, name);
    // A load must find out that it fails before it touches anything: the level, its name and the
    // count of Lifetime all stay as they were.
    expect(Game1::CurrentLevel == here && Game1::LevelName == "room.tmx" && Lifetime::level() == visit, true);
  }
}
