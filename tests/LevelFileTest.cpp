#include <stdexcept>

#include "Test.h"
#include "world/LevelFile.h"

namespace {

// A level of 2 x 2 tiles, and the places where a test puts something else.
struct Map {
  std::string layer = R"(<layer name="x" width="2" height="2"><data><tile gid="61"/><tile gid="2147483710"/>)"
                      R"(<tile gid="0"/><tile gid="3601"/></data></layer>)";
  std::string collision = layer;
  std::string scenery, lights, objects, enemies;

  std::string text() const {
    std::string all = "<?xml version=\"1.0\"?><map><a/><a/><!-- a note --><a/><a/>";
    for (int i = 0; i < 5; ++i) all += layer;
    all += collision;
    for (const std::string* group : {&scenery, &lights, &objects, &enemies})
      all += "<objectgroup>" + *group + "</objectgroup>";
    return all + "</map>";
  }
};

std::string thing(const char* name, const char* place, const char* key, const char* value) {
  return std::string("<object name=\"") + name + "\" " + place + "><properties><property name=\"" + key +
         "\" value=\"" + value + "\"/></properties></object>";
}

std::string damageOf(std::string text) {
  try {
    LevelFile file(std::move(text));
    return "";
  } catch (const std::runtime_error& error) {
    return error.what();
  }
}

}  // namespace

TEST(LevelFilesAreReadAsAWhole) {
  Map map;
  map.objects = thing("Door", "x=\"100.5\" y=\"-2\"", "nextLevelName", "a &amp; b.tmx") +
                "<object name=\"Sign\" x=\"1\" y=\"2\"/>";
  LevelFile file(map.text());
  Tile flipped = file.layers[4].at(0, 1);
  expect(flipped.id == 62 && flipped.flipHorizontally && !flipped.flipVertically, true);
  expect(file.layers[0].at(1, 1).id, 3601);
  expect(file.objects.size(), 2u);
  expect(file.objects[0].x, 402);
  expect(file.objects[0].properties[0].value, "a & b.tmx");
}

TEST(TurnedMarkersBlockAnotherPart) {
  constexpr unsigned H = 1u << 31, V = 1u << 30, D = 1u << 29;
  const struct {
    unsigned gid;
    int code;
  } rows[] = {{2, 2},     {2 + H + D, 3}, {2 + V, 4},       {2 + H + V, 4}, {2 + V + D, 5}, {2 + H, 2},
              {2 + D, 2}, {6 + H + D, 7}, {11 + V + D, 14}, {3 + H + D, 3}, {20 + V, 20}};
  for (const auto& row : rows) {
    Map map;
    map.collision = "<layer width=\"1\" height=\"1\"><data><tile gid=\"" + std::to_string(row.gid) +
                    "\"/></data></layer>";
    expect(LevelFile(map.text()).collision.at(0, 0), row.code, std::to_string(row.gid));
  }
}

TEST(DamagedLevelFilesAreRefused) {
  const char* at = "x=\"1\" y=\"2\"";
  const struct {
    const char* about;
    std::string Map::*part;
    std::string content;
    bool isGood = false;
  } rows[] = {
      {"a layer that is too short", &Map::layer,
       "<layer width=\"2\" height=\"1\"><data><tile gid=\"1\"/></data></layer>"},
      {"a layer without data", &Map::layer, "<layer width=\"1\" height=\"1\"/>"},
      {"a size that nobody can keep", &Map::layer, "<layer width=\"2000000000\" height=\"2000000000\"/>"},
      {"a tile that is no number", &Map::collision,
       "<layer width=\"1\" height=\"1\"><data><tile gid=\"x\"/></data></layer>"},
      {"a thing without a place", &Map::objects, "<object name=\"Door\"/>"},
      {"a size with a point", &Map::objects, thing("Door", at, "SizeX", "1.5")},
      {"a key of another kind", &Map::objects, thing("Door", at, "oZoom", "1")},
      {"a key of a base kind", &Map::objects, thing("ChickenPUG", at, "PUG_drop", "1"), true},
      {"a key that means nothing", &Map::objects, thing("Door", at, "colour", "red"), true},
      {"more way points than there are", &Map::objects, thing("NPC_2", at, "NPC2totalWayPoints", "9")},
      {"a numbered key", &Map::objects, thing("NPC_2", at, "NPC2wayPointPos8X", "9"), true},
      {"a key of another enemy", &Map::enemies, thing("Rat", at, "LabMed_pingPong", "maybe"), true},
      {"a number that computers choke on", &Map::enemies, thing("Rat", at, "VelocityX", "1e30")},
      {"a sheet without a size", &Map::scenery, thing("Overworld/tree", at, "fps", "1")},
      {"a sheet outside the game", &Map::scenery, thing("../../tree-1x1x1", at, "fps", "1")},
      {"a frame rate with a point", &Map::scenery, thing("a/b-1x1x1", at, "fps", "7.5")},
      {"an order of frames with a hole", &Map::lights, thing("b-1x1x1", at, "frameOrder", "0,,1")},
      {"a setting without a place", &Map::lights, thing("DarkLevelController", "", "Dark_Level", "1"), true},
  };
  for (const auto& row : rows) {
    Map map;
    map.*row.part = row.content;
    expect(damageOf(map.text()).empty(), row.isGood, row.about);
  }
}

TEST(CutLevelFilesAreRefused) {
  Map map;
  map.scenery = thing("Overworld/tree-60x64x1", "x=\"1\" y=\"2\"", "frameOrder", "0,1,2");
  const std::string whole = map.text();
  expect(damageOf(whole), "");
  for (size_t length = 0; length < whole.size(); ++length)
    if (damageOf(whole.substr(0, length)).empty()) expect(length, whole.size(), "this many bytes are enough");
}
