#include "ContentTool.h"
#include "Test.h"
#include "world/LevelFile.h"

namespace fs = std::filesystem;

namespace {

// The tool that makes maps, run on levels of our own with the tables and drawings of the game.
class Mapper : public ContentTool {
 public:
  Mapper() : ContentTool("mapper", "levels", "Maps") {
    fs::path content = programs() / "../../content";
    for (const auto& entry : fs::directory_iterator(content / "levels"))
      if (entry.path().extension() == ".txt") fs::copy(entry.path(), texts);
    fs::create_directory_symlink(fs::canonical(content / "sprites"), folder + "/sprites");
  }

  void write(const std::string& level, const std::string& text) {
    std::ofstream(texts + "/" + level + ".level") << "level " << level << "\n" << text;
  }
  std::string map(const std::string& level) const { return textOf(made + "/" + level + ".xml"); }
};

}  // namespace

TEST(AuthorsOfLevelsHearOfAllSlipsAtOnce) {
  Mapper mapper;
  mapper.write("drawn", R"(region meadow
map
  |0123456789 12
 0|########## ##
 1|##...... ##
 3|##..Q..... .#
things
1,1
Z barrel
)");
  mapper.write("placed", R"(region house
map
 0|#####
 1|#####
 2|#...#
 3|#...#
 4|##.##
things
2,4 door 1
2,2 barel
2,2 barrel wild
2,2 npc 6 speak=3
@6,8 barrel
2,3 Some/sheet
)");
  std::string said = mapper.run();
  expect(mapper.good, false);
  for (const char* slip :
       {"drawn.level:2: no region meadow", "drawn.level:6: row 1: group 1 has 8 cells instead of 10",
        "drawn.level:7: row 3 found, but row 2 is next", "drawn.level:9: what stands there?",
        "placed.level:10: a door needs its number and to=LEVEL", "placed.level:11: there is no kind barel",
        "placed.level:12: barrel does not know what to do with wild",
        "placed.level:13: npc has no property speak", "placed.level:14: scenery stands on whole pixels",
        "placed.level:15: Some/sheet does not end with its size"})
    expect(said.find(slip) != said.npos, true, slip);
}

TEST(DrawnLevelsBecomeWhatTheGameLoads) {
  Mapper mapper;
  const std::string room = "region house\nmap\n 0|#####\n 1|#####\n 2|#...#\n 3|#..~#\n 4|##.##\nthings\n";
  mapper.write("here", room + "2,4 door 1 to=there\n1,2 start\n@68,136 barrel\n2,2 npc 6 talk=133\n");
  mapper.write("there", room + "2,4 door 1 to=here\n1,3 door 2 to=nowhere faces=1\n");
  std::string said = mapper.run();
  expect(mapper.good, true, said);
  expect(said.find("door 2 stays shut, as there is no nowhere yet") != said.npos, true);

  LevelFile here(mapper.map("here")), there(mapper.map("there"));
  expect(here.collision.at(2, 0), 1, "wall");
  expect(here.collision.at(2, 1), 20, "start");
  expect(here.collision.at(3, 3), 21, "water");
  expect(here.scenery.back().x == 68 && here.scenery.back().z == 136, true, "exactly where it was asked for");
  expect(here.objects.size(), 3u);
  expect(there.objects.size(), 2u, "a door to nowhere is no door");
  for (auto [key, value] : here.objects[1].properties)
    if (key == "VelocityX") expect(value, "1", "a door at the lower wall looks up into the room");

  std::string before = mapper.map("here");
  mapper.write("there", room + "2,4 door 3 to=here\n");
  expect(
      mapper.run(),
      "here.level:10: there has no door 1 back to here\nthere.level:10: here has no door 3 back to there\n");
  expect(mapper.map("here"), before, "a failed run changes nothing");
}

TEST(ArchitectureLeavesTheGroundAsItIsDrawn) {
  Mapper mapper;
  const std::string room = "region temple\nmap\n 0|##.##\n 1|#V.##\n 2|#o..#\n 3|#..._\n 4|#####\nthings\n";
  mapper.write("here", room + "2,0 door 1 to=there\n");
  mapper.write("there", room + "2,0 door 1 to=here\n");
  std::string said = mapper.run();
  expect(mapper.good, true, said);
  LevelFile here(mapper.map("here"));
  expect(here.collision.at(1, 2), 0, "under the arch");
  expect(here.collision.at(1, 1), 1, "behind the banner");
  expect(here.collision.at(2, 1), 0, "under the pot in the corner");
  expect(here.collision.at(3, 4), 27, "the pit");

  mapper.write("there", room + "2,0 door 1 to=here\n2,3 banner\n");
  expect(mapper.run(), "there.level:11: banner hangs on a wall, and none shows its face here\n");
}

TEST(NobodyIsLostBehindATree) {
  Mapper mapper;
  mapper.write("meadow", R"(region overworld
map
 0|.........
 1|.........
 2|.........
 3|.........
 4|.........
 5|..~~~~...
 6|..~~~~...
 7|.........
things
@136,64 tree
3,5 floor
)");
  std::string said = mapper.run();
  expect(mapper.good, true, said);
  LevelFile meadow(mapper.map("meadow"));
  expect(meadow.collision.at(2, 4), 1, "where the crown would hide her");
  expect(meadow.collision.at(1, 4), 0, "where her head shows above it");
  expect(meadow.collision.at(5, 4), 21);
  expect(meadow.collision.at(5, 3), 0, "floor, whatever is drawn");
}

TEST(DeepWoodIsPlantedWithinItsCellsAndHidesNobody) {
  Mapper mapper;
  std::string text = "region jungle\nmap\n";
  for (int row = 0; row < 9; row++) text += std::to_string(row) + (row < 5 ? "|^^^^^^...\n" : "|.........\n");
  mapper.write("grove", text + "things\n");
  std::string said = mapper.run();
  expect(mapper.good, true, said);
  LevelFile grove(mapper.map("grove"));
  expect(grove.scenery.size() > 8, true);
  for (const Placement& plant : grove.scenery) {
    float depth = plant.z;
    for (const auto& [key, value] : plant.properties) {
      if (key == "centerY") depth += std::stof(std::string(value)) * 4;
      if (key == "addzdepth") depth += std::stof(std::string(value));
    }
    expect(plant.x < 6 * 64 && plant.z < 5 * 64, true, std::string(plant.name));
    expect(depth > 3.1f && depth < 4, true, "above the tiles, below all who walk");
  }
}

TEST(EveryLevelOfTheGameCanBeRead) {
  int levels = 0;
  for (const auto& entry : fs::directory_iterator(programs() / "../content/Maps")) {
    if (entry.path().extension() != ".xml") continue;
    levels++;
    try {
      LevelFile file(textOf(entry.path()));
    } catch (const std::exception& error) {
      expect(error.what(), "no damage", entry.path().stem().string());
    }
  }
  expect(levels > 20, true);
}
