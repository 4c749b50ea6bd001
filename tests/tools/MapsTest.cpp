/*
 * Builds small levels with the map tool and checks both what it refuses and what it makes. Mapper
 * gives each test a folder of its own: write puts level texts in, run builds them all at once, and
 * map reads a result back for LevelFile. Some tests look only at the messages, others at
 * collision, scenery and tiles, and a few point the game at the folder and let a Champion walk,
 * swim or ride there. The tests that read the game's own built maps need no Mapper, but they do
 * need the content to be built beforehand.
 */
#include <random>
#include <set>

#include "ContentTool.h"
#include "Hero.h"
#include "Test.h"
#include "core/ui/Map.h"
#include "core/world/LevelFile.h"
#include "platform/Picture.h"

namespace fs = std::filesystem;

namespace {

// The tool that makes maps, run on levels of our own with the tables and drawings of the game.
class Mapper : public ContentTool {
 public:
  Mapper() : ContentTool("mapper", "levels", "Maps") {
    fs::path content = programs() / "../../content";
    // Only the tables come along, not the game's levels, so that messages and tile sheets stem
    // from the levels of the test alone.
    for (const auto& entry : fs::directory_iterator(content / "levels"))
      if (entry.path().extension() == ".txt") fs::copy(entry.path(), texts);
    // A relative target would be looked up from the folder of the link, so canonical makes it
    // absolute first.
    fs::create_directory_symlink(fs::canonical(content / "sprites"), folder + "/sprites");
  }

  void write(const std::string& level, const std::string& text) {
    std::ofstream(texts + "/" + level + ".level") << "level " << level << "\n" << text;
  }
  std::string map(const std::string& level) const { return textOf(made + "/" + level + ".xml"); }
  // The bytes of the file as they are; they have to be decoded before a pixel can be looked at.
  std::string secondSheet() const { return textOf(folder + "/Sprites/Tilesets/tileset2.png"); }
  // The variable holds for this whole process. The tests set it after a good run and before they
  // make a Champion, which loads its level from there.
  void showToGame() const { setenv("KESTRELMOOR_CONTENT", folder.c_str(), 1); }
};

}  // namespace

TEST(AuthorsOfLevelsHearOfAllSlipsAtOnce) {
  Mapper mapper;
  // The blank after ten cells parts a row into groups and is no cell itself. Row 1 has only 8
  // cells before it, and after row 1 comes row 3, so both lines are told.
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
  // In row 2 a single rock cell hangs down at column 2, one less than the two that the end of a
  // cliff needs.
  mapper.write("cliff",
               "region canyon\nregion hut 0..2\nmap\n 0|######\n 1|######\n 2|..#...\n 3|......\nthings\n");
  std::string said = mapper.run();
  expect(mapper.good, false);
  // Only the presence of each message is checked, not their order, and all have to come from the
  // one run above.
  for (const char* slip :
       {"drawn.level:2: no region meadow", "drawn.level:6: row 1: group 1 has 8 cells instead of 10",
        "drawn.level:7: row 3 found, but row 2 is next", "drawn.level:9: what stands there?",
        "placed.level:10: a door needs its number and to=LEVEL", "placed.level:11: there is no kind barel",
        "placed.level:12: barrel does not know what to do with wild",
        "placed.level:13: npc has no property speak", "placed.level:14: scenery stands on whole pixels",
        "placed.level:15: Some/sheet does not end with its size",
        "cliff.level:3: only houses of the same colours can share a level, not hut",
        "cliff.level:7: row 2, column 2: a cliff must end in at least 2 cells side by side"})
    expect(said.find(slip) != said.npos, true, slip);
}

TEST(DrawnLevelsBecomeWhatTheGameLoads) {
  Mapper mapper;
  const std::string room = "region house\nmap\n 0|#####\n 1|#####\n 2|#...#\n 3|#..~#\n 4|##.##\nthings\n";
  mapper.write("here", room + "2,4 door 1 to=there\n2,2 start\n@68,72 barrel\n2,2 npc 6 talk=133\n");
  mapper.write("there", room + "2,4 door 1 to=here\n");
  std::string said = mapper.run();
  expect(mapper.good, true, said);

  LevelFile here(mapper.map("here"));
  // The grid is asked for row and then column, while a thing is written as column, row. The water
  // at row 3, column 3 shows no difference, but the wall at (2, 0) is the first cell of row 2.
  expect(here.collision.at(2, 0), 1, "wall");
  expect(here.collision.at(2, 2), 20, "start");
  expect(here.collision.at(3, 3), 21, "water");
  // The barrel was placed by units and not by cells, so its numbers have to come through
  // unchanged. It counts as scenery and is not among the three objects below.
  expect(here.scenery.back().x == 68 && here.scenery.back().z == 72, true, "exactly where it was asked for");
  expect(here.objects.size(), 3u);
  for (auto [key, value] : here.objects[1].properties)
    if (key == "VelocityX") expect(value, "1", "a door at the lower wall looks up into the room");

  std::string before = mapper.map("here");
  // Now the door numbers differ: 1 leads there, but only 3 leads back. Each level is told of it at
  // its own door, since neither has the partner that it needs.
  mapper.write("there", room + "2,4 door 3 to=here\n");
  expect(
      mapper.run(),
      "here.level:10: there has no door 1 back to here\nthere.level:10: here has no door 3 back to there\n");
  // The old map has to survive byte for byte, so a slip in one level can't leave the others half
  // built.
  expect(mapper.map("here"), before, "a failed run changes nothing");
}

TEST(WhatAlwaysStandsInAPlaceIsThereAtOtherTimes) {
  Mapper mapper;
  // The pot at 3,2 belongs to the day alone, while the two below "always" are handed on to levels
  // that are like it.
  mapper.write("day",
               "region house\nmap\n 0|#####\n 1|#####\n 2|#...#\n 3|#...#\n 4|#####\nthings\n2,2 start\n"
               "3,2 pot\nalways\n1,2 pot\n3,3 pot\n");
  // Takes over the map and the two lasting pots, then clears the one at 3,3 with "nothing". With
  // its own start that leaves two objects: the start and the pot at 1,2.
  mapper.write("night", "like day\nregion house\nthings\n2,2 start\n3,3 nothing\n");
  std::string said = mapper.run();
  expect(mapper.good, true, said);
  expect(LevelFile(mapper.map("day")).objects.size(), 4u, "the start and three pots");
  expect(LevelFile(mapper.map("night")).objects.size(), 2u, "the start and one pot");
}

TEST(ArchitectureLeavesTheGroundAsItIsDrawn) {
  Mapper mapper;
  // Both rooms share this drawing. V is a banner on the wall, o a pot on the floor and _ a pit,
  // which here reaches into the right wall at row 3, column 4.
  const std::string room = "region temple\nmap\n 0|##.##\n 1|#V.##\n 2|#o..#\n 3|#..._\n 4|#####\nthings\n";
  mapper.write("here", room + "2,0 door 1 to=there\n");
  mapper.write("there", room + "2,0 door 1 to=here\n");
  std::string said = mapper.run();
  expect(mapper.good, true, said);
  LevelFile here(mapper.map("here"));
  // What is drawn over a cell must not change whether she can walk there: the doorway and the
  // pot's corner stay free, the wall behind the banner stays solid, and the pit stays a pit.
  expect(here.collision.at(1, 2), 0, "under the arch");
  expect(here.collision.at(1, 1), 1, "behind the banner");
  expect(here.collision.at(2, 1), 0, "under the pot in the corner");
  expect(here.collision.at(3, 4), 27, "the pit");

  // Column 2 of row 3 is plain floor, so a banner there has no wall to hang on.
  mapper.write("there", room + "2,0 door 1 to=here\n2,3 banner\n");
  expect(mapper.run(), "there.level:11: banner hangs on a wall, and none shows its face here\n");
}

TEST(NoOrnamentOfAWallSticksOutBehindAWideThing) {
  Mapper mapper;
  std::string cave = "region redcave\nmap\n";
  for (int row = 0; row < 6; row++)
    cave +=
        std::to_string(row) + (row < 2 || row == 5 ? "|########## #########\n" : "|#......... ........#\n");
  // Names of the same letters choose the same ornaments.
  mapper.write("part", cave + "things\n");
  // The same cave with a wide eye before the upper wall, the only difference between the two
  // levels.
  mapper.write("trap", cave + "things\n11,2.5 redcave/leftEye-76x48x1\n");
  const std::string said = mapper.run();
  expect(mapper.good, true, said);
  LevelFile bare(mapper.map("part")), watched(mapper.map("trap"));
  constexpr int Rock = 2, Row = 1;
  // Compares one tile of the wall's lower row in both caves. Where the eye is far the ornament has
  // to be the same; where the eye would cover half of it, another tile has to stand.
  const auto isAlike = [&](int column) {
    return bare.layers[Rock].at(Row, column).id == watched.layers[Rock].at(Row, column).id;
  };
  expect(isAlike(5), true, "far from the eye");
  expect(isAlike(9), false, "half behind its lid");
}

namespace mapsTest {

// A hall with a door below, a chasm with ground beyond it, and an island. Its things begin in line 17.
constexpr const char* Hall = R"(region temple
map
 0|########## #####
 1|########## #####
 2|#......... ....#
 3|#......... ....#
 4|#......... ....#
 5|#_________ ____#
 6|#_________ ____#
 7|#......... ....#
 8|#......... ~~~~#
 9|#......... ~~..#
10|#......... ~~..#
11|####.##### #####
things
)";

// A level's text up to where its things begin.
std::string drawn(const std::string& head, const std::vector<std::string>& rows) {
  // Numbers the rows from 0 and does not part them into tens, since the blanks between groups may
  // be left out. Things can be appended straight to what it returns.
  std::string text = head + "\nmap\n";
  for (size_t row = 0; row < rows.size(); row++) text += std::to_string(row) + "|" + rows[row] + "\n";
  return text + "things\n";
}

// A screen whose rows begin in line 5.
std::string screen(const std::string& ends, const std::vector<std::string>& rows,
                   const std::string& things = "") {
  return drawn("region overworld\nends " + ends, rows) + things + "\n";
}

// Equal rows of free ground, for tests in which only the things matter.
std::string openGround(const std::string& region, size_t width, size_t height) {
  return drawn("region " + region, std::vector(height, std::string(width, '.')));
}

}  // namespace mapsTest

TEST(TheBuildRefusesABrokenRoom) {
  // One post on either side of the chasm in rows 5 and 6, so that the hook carries her over and
  // back. One line may name several places for the same kind.
  const std::string posts = "3,3 3,8 GrappleAnchor\n";
  // The hall's start is at 5,9, below the chasm. So a chest at 7,2 needs the hook, and one at 13,9
  // on the island needs swimming, as columns 10 and 11 are water there. Without posts or an
  // "apart" mark both are refused; with the right mark and the means for it they pass, and a mark
  // that isn't needed is refused as well.
  const struct {
    std::string things, slip;  // in the first of their lines; none: the room is sound
  } rooms[] = {
      {"7,8 chest 1\n2,8 npc 6 talk=133\n11,9 FishingSpot", ""},
      {"7,2 chest 1\n7,3 apart hook\n" + posts, ""},
      {"13,9 chest 1\n12,9 apart swim", ""},
      {"7,2 npc 6 talk=133 meant", ""},
      {"7,10.4 chest 1", "has no free place below it"},
      {"7,2 chest 1", "is out of her reach"},
      {"13,9 chest 1", "is out of her reach; if that is meant, write: 12,10 apart swim"},
      {"7,2 npc 6 talk=133", "is out of her reach"},
      {"7,0 sign 84", "can't be faced"},
      {"2,8 npc 6 talk=133 route=2,8>8,8\n5,8 stool", "can't walk this route: something is in the way at 4"},
      {"7,3 BuriedTreasure", "is out of her reach"},
      {"7,9.4 BuriedTreasure", ""},
      {"7,9.4 BuriedTreasure 5", "Chest_Small at 7.625,10.125 has no free place below it"},
      {"7,8 FishingSpot", "must lie in deep water"},
      {"3,4 GrappleAnchor", "sets her down, going up, in a pit"},
      {"7,3.8 chest 1\n7,2 apart hook\n" + posts, "sets her down, going up, in a pit"},
      {"3,3 GrappleAnchor", "sets her down, going up, where no way leads back"},
      {"7,2 chest 1\n7,5..6 BreakAwayPlatform", "sets her down, going up, past what bars the way"},
      {"7,2 chest 1\n7,5..6 BreakAwayPlatform\n7,3.5 Brazier", ""},
      {"0,8 Rat", "stands in a solid cell"},
      {"7,1 pot", "stands in a solid cell"},
      {"0.6,8 altar", "stands over a wall"},
      {"7.5,7.6 reeds\n7.5,8.5 altar", "seems to grow out of temple/altar"},
      {"7.5,7.4 PickUpItem\n7.5,8.5 altar", "seems to grow out of what stands before it"},
      {"7,8 Overworld/woodFir-40x58x4", "presets.txt has to say whether"},
      {"7,3 apart hook", "that does not get her here and back"},
      {"7,3 apart hook swim\n" + posts, "she gets here and back without swim"},
      {"7,8 apart story", "this mark is not needed"},
      {"7,8 Rat meant", "meant is not needed"},
      {"4,11 door 1 to=ROOM faces=1\n4,10 wall", "door 1: she arrives where there is no free floor"},
      {"4,11 door 1 to=ROOM faces=1\n4,11 wall", "door 1: she can't walk back into it"},
      {"4,11 door 1 to=ROOM faces=1\n5,11 floor", "Door at 4,11 lets her past on one side"},
      {"7,2 door 2 to=ROOM faces=3", "door 2: she can't walk from it to the rest of the level and back"},
      {"7,8 door 2 to=nowhere faces=3", "nowhere has no door 2 back"},
  };
  Mapper mapper;
  // The place in the array gives the name, so the room has to be a reference into it and not a
  // copy. Counting from 10 keeps all names equally long, so that none is the beginning of another.
  auto nameOf = [&](const auto& room) { return "hall" + std::to_string(&room - rooms + 10); };
  for (const auto& room : rooms) {
    std::string things = room.things;
    // The door leads back into its own hall, so a single level is enough to test arriving and
    // going back.
    if (size_t at = things.find("ROOM"); at != things.npos) things.replace(at, 4, nameOf(room));
    mapper.write(nameOf(room), mapsTest::Hall + things + "\n5,9 start\n");
  }
  const std::string said = mapper.run();
  expect(mapper.good, false);
  for (const auto& room : rooms) {
    const size_t at = said.find(nameOf(room) + (room.slip.empty() ? "" : ".level:17: "));
    // If the last line has no line break, the length becomes huge and substr simply takes the
    // rest.
    const std::string line = at == said.npos ? "" : said.substr(at, said.find('\n', at) - at);
    expect(room.slip.empty() ? line.empty() : line.find(room.slip) != line.npos, true,
           room.things + ": " + line);
  }
}

TEST(TheBuildRefusesWallsThatNobodySees) {
  Mapper mapper;
  // Both lawns have the same invisible wall. In the second a barrel stands on it, and so she sees
  // what stops her.
  const std::string lawn = mapsTest::openGround("overworld", 10, 8);
  mapper.write("bare", lawn + "5,4 wall\n");
  mapper.write("shown", lawn + "5,4 wall\n5,4 barrel\n");
  const std::string said = mapper.run();
  expect(said.find("bare.level:7: nothing is seen of what stops her at 4") != said.npos, true, said);
  // Exactly one line: the lawn with the barrel has to pass without a word.
  expect(std::ranges::count(said, '\n'), 1, said);
}

TEST(TheBuildRefusesScreensThatDoNotJoin) {
  using mapsTest::screen;
  // A road runs along row 2 out of both sides. In the wood below, the two columns at the right
  // edge are overgrown, but the left edge fits this road.
  const std::vector<std::string> road{"......", "......", "::::::", "......", "......", "......"};
  const std::vector<std::string> wood{"......", "....^^", "::::^^", "....^^", "....^^", "......"};
  // The sides where the world may end open. The west is left out, because there lies the screen
  // with the road.
  const std::string rim = "north east south";
  // Each is the right half of a pair whose left half is always the same road. The first fits, and
  // the others have one slip each, in the edge, in the arrival or in what stands on the wood.
  const struct {
    std::string east, slip;
  } pairs[] = {
      {screen(rim, road), ""},
      {screen(rim, {"......", "::::::", "......", "......", "......", "......"}),
       "10x12.level:7: right edge, row 2: a road here, but open ground in overworld-11x12"},
      {screen(rim, {"......", "......", "::::::", "~~~...", "......", "......"}),
       "10x14.level:8: right edge, row 3: open ground here, but deep water"},
      {screen(rim, road, "0,3 barrel"),
       "11x16.level:8: left edge, row 3: coming from overworld-10x16 she arrives where there is no free "
       "floor"},
      {screen(rim, road, "1,0..5 wall"),
       "coming from overworld-10x18 she can't walk on to the rest of the level"},
      {screen(rim, wood, "4.5,3 hay"),
       "11x20.level:12: Overworld/hay-28x22x1 stands on the crowns of the wood"},
      {screen(rim, wood, "5,3 pickup"), "11x22.level:12: the pickup at 5,3 lies on the crowns of the wood"},
  };
  Mapper mapper;
  for (const auto& pair : pairs) {
    // Pairs lie two rows apart, 10, 12, 14 and so on, so that none borders on another from above
    // or below.
    const std::string row = std::to_string(10 + 2 * (&pair - pairs));
    mapper.write("overworld-10x" + row, screen("north south west", road));
    mapper.write("overworld-11x" + row, pair.east);
  }
  std::string said = mapper.run();
  // The sound pair has an empty slip, which the loop below would find in any text; so its silence
  // is checked here.
  expect(said.find("x10.level"), said.npos, said);
  for (const auto& pair : pairs) expect(said.find(pair.slip) != said.npos, true, pair.slip);

  // Now the east is open with no screen beyond it, and "ends west" is too much since a neighbour
  // lies there. The whole output is these two lines, though the broken pairs still lie in the
  // folder.
  mapper.write("overworld-11x10", screen("north south west", road));
  expect(mapper.run(),
         "overworld-11x10.level:5: this is open to the east, where no screen lies; if that is meant, write: "
         "ends east\n"
         "overworld-11x10.level:3: ends west is not needed: that edge is closed, or a screen lies there\n");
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
  // The cell behind the crown is closed, and the one above it stays open, as there she is still
  // seen.
  expect(meadow.collision.at(2, 4), 1, "where the crown would hide her");
  expect(meadow.collision.at(1, 4), 0, "where her head shows above it");
  // The pond is 21 at column 4, but "floor" at 3,5 overrules the water drawn in that cell.
  expect(meadow.collision.at(5, 4), 21);
  expect(meadow.collision.at(5, 3), 0, "floor, whatever is drawn");
}

TEST(OnlyTheBladeStopsHerUnderAGuard) {
  Mapper mapper;
  mapper.write("meadow",
               mapsTest::openGround("overworld", 10, 10) + "@52,64 Overworld/giantSword-118x126x3\n");
  const std::string said = mapper.run();
  expect(mapper.good, true, said);
  const LevelFile level(mapper.map("meadow"));
  expect(level.collision.at(4, 3), 0, "the lawn beside it");
  expect(level.collision.at(4, 4), 1, "the blade");
}

TEST(NobodyStandsOnTheFaceOfACliffWhereItBends) {
  Mapper mapper;
  mapper.write("hollow", R"(region canyon
map
 0|##########
 1|##########
 2|###....###
 3|##......##
 4|##......##
 5|###....###
 6|##########
 7|##########
)");
  const std::string said = mapper.run();
  expect(mapper.good, true, said);
  const LevelFile hollow(mapper.map("hollow"));
  // The codes of collision for cells that are half rock, named after the corner in which they lie.
  // The four cells checked are drawn as ground, yet each has rock on two sides.
  constexpr int BottomRight = 8, BottomLeft = 9, TopLeft = 6, TopRight = 7;
  expect(hollow.collision.at(3, 2), TopLeft);
  expect(hollow.collision.at(3, 7), TopRight);
  expect(hollow.collision.at(4, 2), BottomLeft);
  expect(hollow.collision.at(4, 7), BottomRight);
  expect(hollow.collision.at(5, 4), 0, "where it runs straight");
}

TEST(SheWalksBetweenPostsAndNotThroughThem) {
  Mapper mapper;
  // The second and third flags stand off the cells, each by the same fraction across and down,
  // which the sums below make use of.
  mapper.write("meadow",
               mapsTest::openGround("canyon", 24, 10) + "2,8 start\n5,4 12.3,4.3 19.6,4.6 paperflags\n");
  const std::string said = mapper.run();
  expect(mapper.good, true, said);
  mapper.showToGame();

  Champion hero("meadow.tmx", Globaler::jungles_talkToGruff);
  for (const float column : {5.f, 12.3f, 19.6f}) {
    // The middle of the flags and the lower edge of their cell: for 12.3,4.3 that is 819.2 and 5.3
    // * 64 = 339.2. The fraction of the column serves for the row too.
    const float middle = column * 64 + 32, foot = (column - int(column) + 5) * 64;
    for (const float aside : {-160.f, 0.f, 160.f}) {
      expect(hero.walkTo(middle + aside, foot + 48), true);
      hero.hold(Up, 24);  // a little longer, and she slips round it
      // Z grows downwards, so a smaller one means that she got through. That may happen only in
      // the middle; 160 to either side a post has to stop her.
      expect(hero.raze().Position.Z < foot, aside == 0,
             std::to_string(column) + ", " + std::to_string(aside));
    }
  }
}

TEST(NobodyStandsUpBesideARockInTheSea) {
  Mapper mapper;
  // Two rows of beach at the top, where she starts, and ten of deep water.
  std::vector rows(12, std::string(22, '~'));
  rows[0] = rows[1] = std::string(22, '.');
  mapper.write("sea",
               mapsTest::drawn("region jungle", rows) + "2,1 start\n4,8 10.4,8 seastack\n17,8 mossrock\n");
  const std::string said = mapper.run();
  expect(mapper.good, true, said);
  mapper.showToGame();

  Champion hero("sea.tmx", Globaler::jungles_talkToGruff);
  hero.raze().HasFlippers = true;
  // Swims one way until 90 ticks are over or her feet find ground. She has to be in the water
  // still, for otherwise she has climbed onto the rock; the place where she was stopped is
  // returned.
  const auto swimAgainst = [&](float x, float z, Pad::Button way) {
    expect(hero.walkTo(x, z), true);
    Pad::press(way);
    for (int i = 0; i < 90 && hero.raze().InWater; ++i) hero.wait(1);
    Pad::release(way);
    const Vector3 at = hero.raze().Position;
    expect(hero.raze().InWater, true, std::to_string(at.X) + ", " + std::to_string(at.Z));
    return at;
  };
  // The middles of the three rocks, cell times 64 plus 32: 4 gives 288, 10.4 gives about 698 and
  // 17 gives 1120. The second number is how near to that middle she may come from the side.
  for (const auto& [rock, beside] : {std::pair(288.f, 130.f), {698.f, 105.f}, {1120.f, 105.f}}) {
    // From above, at seven places across the width of the rock.
    for (int aside = -96; aside <= 96; aside += 32) swimAgainst(rock + float(aside), 340, Down);
    // From both sides, at five heights from 560 up to 432.
    for (int above = 0; above <= 128; above += 32) {
      const Vector3 left = swimAgainst(rock - 200, 560 - float(above), Right),
                    right = swimAgainst(rock + 200, 560 - float(above), Left);
      if (above != 32) continue;  // there it is widest, and would hide her
      expect(left.X < rock - beside, true, "to its left: " + std::to_string(left.X));
      expect(right.X > rock + beside, true, "to its right: " + std::to_string(right.X));
    }
  }
}

TEST(SheStandsOnTheStoneRoundABasin) {
  Mapper mapper;
  mapper.write("garden", R"(region labyrinth
map
 0|..........
 1|..........
 2|..........
 3|...~~~~...
 4|...~~~~...
 5|...~~~~...
 6|...~~~~...
 7|..........
 8|..........
 9|..........
things
1,4 start
)");
  const std::string said = mapper.run();
  expect(mapper.good, true, said);
  mapper.showToGame();

  Champion hero("garden.tmx", Globaler::jungles_talkToGruff);
  hero.raze().HasFlippers = true;
  // Goes one way until she swims, or no longer swims, as asked, for at most 120 ticks, and returns
  // where that happened.
  const auto goUntil = [&](bool swims, Pad::Button way) {
    Pad::press(way);
    for (int i = 0; i < 120 && hero.raze().InWater != swims; ++i) hero.wait(1);
    Pad::release(way);
    expect(hero.raze().InWater, swims);
    return hero.raze().Position;
  };
  // The basin fills columns 3 to 6 and rows 3 to 6, so its edges are at 192 and 448. The stone
  // reaches inwards from them, and she may swim only beyond it: past 212 at the left, above 416 at
  // the front.
  constexpr float LeftEdge = 3 * 64, LowerEdge = 7 * 64, Side = 20, Front = 32;  // of the stone
  expect(hero.walkTo(LeftEdge - 40, 320), true);
  expect(goUntil(true, Right).X > LeftEdge + Side, true, "she swims beyond the stone");
  // On the way out she has to stand while still inside the drawn edge, which shows that the stone
  // bears her.
  expect(goUntil(false, Left).X > LeftEdge, true, "she comes out on it");
  expect(hero.walkTo(320, LowerEdge + 40), true);
  expect(goUntil(true, Up).Z < LowerEdge - Front, true, "she swims beyond the stone");
  expect(goUntil(false, Down).Z < LowerEdge, true, "she comes out on it");
}

TEST(NothingHidesHerWhereSheFishes) {
  Mapper mapper;
  const std::string pond = R"(region overworld
map
 0|.........
 1|.........
 2|..~~~~~..
 3|..~~~~~..
 4|..~~~~~..
 5|.........
 6|.........
 7|.........
 8|.........
things
4,3 FishingSpot
)";
  mapper.write("pond", pond + "4,6 mushrooms\n");
  mapper.write("shadyPond", pond + "4,6 Overworld/crowTree-86x86x4\n");
  mapper.write("leafyPond", pond + "4,3 jungles/giantLilies-55x32x1\n");
  const std::string said = mapper.run();
  expect(said.find("leafyPond.level:14: FishingSpot at 4,3 lies under scenery") != said.npos, true, said);
  expect(said.find("shadyPond.level:14: FishingSpot at 4,3 is fished from") != said.npos, true, said);
  expect(said.find("/pond.level") == said.npos, true, said);
}

TEST(SheStepsOnlyIntoDoorwaysThatLeadSomewhere) {
  Mapper mapper;
  // Two equal cottages, of which only the first has a door number and a level to lead to.
  mapper.write("street", R"(region overworld
map
 0|............
 1|............
 2|............
 3|............
 4|............
 5|............
things
3,3 cottage 1 to=room
8,3 cottage
)");
  mapper.write("room",
               "region house\nmap\n 0|#####\n 1|#####\n 2|#...#\n 3|##.##\nthings\n2,3 door 1 to=street\n");
  std::string said = mapper.run();
  expect(mapper.good, true, said);
  LevelFile street(mapper.map("street"));
  // The same cell of either house, below its door: open where the door leads in, solid where it
  // does not.
  expect(street.collision.at(3, 3), 0, "a way in");
  expect(street.collision.at(8, 3), 1, "the sill of a house without an inside");
}

TEST(DeepWoodIsPlantedWithinItsCellsAndHidesNobody) {
  Mapper mapper;
  std::string text = "region jungle\nmap\n";
  // Wood in the first six columns of rows 0 to 4, and open ground around it.
  for (int row = 0; row < 9; row++) text += std::to_string(row) + (row < 5 ? "|^^^^^^...\n" : "|.........\n");
  mapper.write("grove", text + "things\n");
  std::string said = mapper.run();
  expect(mapper.good, true, said);
  LevelFile grove(mapper.map("grove"));
  expect(grove.scenery.size() > 8, true);
  for (const Placement& plant : grove.scenery) {
    // The depth by which things are drawn over one another: the place on the map plus what the
    // plant's own properties add. centerY is in drawn pixels and so counts four times, addzdepth
    // is added as it is.
    float depth = plant.z;
    for (const auto& [key, value] : plant.properties) {
      if (key == "centerY") depth += std::stof(std::string(value)) * 4;
      if (key == "addzdepth") depth += std::stof(std::string(value));
    }
    // The wood ends at 384 across and 320 down; a plant that starts beyond that stands outside its
    // cells.
    expect(plant.x < 6 * 64 && plant.z < 5 * 64, true, std::string(plant.name));
    // Plants far up and far down have to end in the same narrow band, so addzdepth must make up
    // for their place.
    expect(depth > 3.1f && depth < 4, true, "above the tiles, below all who walk");
  }
}

TEST(NothingGrowsOutOfTheCrownsOfDeepWood) {
  Mapper mapper;
  std::string text = "region overworld\nmap\n";
  for (int row = 0; row < 9; row++) text += std::to_string(row) + "|^^^^^^^^^^ ^^^^^^^^..\n";
  // The maples stand in the midst of the wood on half cells, so their trunks meet the crowns
  // around them at various places.
  mapper.write("grove", text + "things\n3.5,4.5 8.5,3.5 13.5,4.5 maple\n");
  const std::string said = mapper.run();
  expect(mapper.good, true, said);
  LevelFile grove(mapper.map("grove"));
  int maples = 0;
  for (const Placement& maple : grove.scenery) {
    if (maple.name != "Overworld/maple-52x60x1") continue;
    maples++;
    for (const Placement& tree : grove.scenery) {
      if (tree.name.find("/wood") == tree.name.npos) continue;
      // From the middle of the crown to the foot of the trunk.
      const float right = maple.x + 26 * 4 - (tree.x + 23 * 4), down = maple.z + 58 * 4 - (tree.z + 18 * 4);
      // No crown may have its middle within 12 drawn pixels of a maple's foot, or the maple would
      // seem to grow from it.
      expect(std::hypot(right, down) > 12 * 4, true, std::string(tree.name));
    }
  }
  // Without this the test would also pass if no maple had been found.
  expect(maples, 3);
}

TEST(NothingWearsTheTipOfATreeBehindIt) {
  Mapper mapper;
  std::string text = "region darklands\nmap\n";
  // Bands of wood and open ground take turns, five rows each, so both rows of barns have trees
  // behind them.
  for (int row = 0; row < 20; row++)
    text += std::to_string(row) + "|" + std::string(40, row % 10 < 5 ? '^' : '.') + "\n";
  // Barns at quarters of a cell, so that the tips of the trees come out at different heights above
  // their roofs.
  text += "things\n5,7 15,7.25 25,7.5 35,7.75 5,17 15,17.25 25,17.5 35,17.75 darklands/barn-132x90x1\n";
  mapper.write("grove", text);
  const std::string said = mapper.run();
  expect(mapper.good, true, said);
  LevelFile grove(mapper.map("grove"));
  int behind = 0;
  for (const Placement& barn : grove.scenery) {
    if (barn.name != "darklands/barn-132x90x1") continue;
    for (const Placement& tree : grove.scenery) {
      if (tree.name.find("/wood") == tree.name.npos) continue;
      // In pixels: from the middle of the barn to that of the tree, and from tip to tip.
      const float right = (tree.x - barn.x) / 4 + 24 - 66, shown = (barn.z - tree.z) / 4;
      // Only trees near the barn's middle matter, and only those whose tip is level with the
      // barn's or up to 40 pixels higher.
      if (std::abs(right) > 20 || shown < 0 || shown > 40) continue;
      // A tip that shows by 10 pixels or less would look like part of the roof, so it has to show
      // by more.
      expect(shown > 10, true, std::string(tree.name));
      behind++;
    }
  }
  // Makes sure that enough trees were really compared.
  expect(behind > 4, true);
}

TEST(TheSecondTileSheetGrowsAsItFills) {
  Mapper mapper;
  constexpr int Side = 70;
  // Without a seed it gives the same numbers in each run, so the levels stay the same too.
  std::mt19937 dice;
  // Ground without any order has hardly two equal tiles.
  for (const char* region : {"canyon", "darklands", "jungle", "night", "overworld"}) {
    std::string text = std::string("region ") + region + "\nmap";
    for (int cell = 0; cell < Side * Side; cell++) {
      // A new numbered row after 70 cells, otherwise a blank after ten.
      if (cell % 10 == 0) text += cell % Side ? " " : "\n" + std::to_string(cell / Side) + "|";
      text += ".,:=;"[dice() % 5];
    }
    mapper.write(region, text + "\nthings\n");
  }
  const std::string said = mapper.run();
  // The layer is copied, since the LevelFile it comes from is gone after this line.
  const Grid<Tile> ground = LevelFile(mapper.map("overworld")).layers[0];
  // The highest number in use points to the place furthest down in the sheet that this level
  // needs.
  int last = 0;
  for (int cell = 0; cell < Side * Side; cell++)
    last = std::max(last, ground.at(cell / Side, cell % Side).id);
  std::string error;
  Picture sheet = Picture::decode(mapper.secondSheet(), error);
  // The second sheet starts with tile 3601 and has 60 tiles of 16 pixels in a row: 3660 lies at
  // 944, 0 and 3661 at 0, 16.
  const int x = (last - 3601) % 60 * 16, y = (last - 3601) / 60 * 16;
  // The tile has to lie below 1056 pixels, inside the picture, and be opaque, so the sheet has
  // grown and was really drawn that far.
  expect(y > 1056 && y < sheet.height && sheet.at(x, y)[3] == 255, true, said);
}

TEST(EveryLevelOfTheGameCanBeRead) {
  int levels = 0;
  for (const auto& entry : fs::directory_iterator(programs() / "../content/Maps")) {
    if (entry.path().extension() != ".xml") continue;
    levels++;
    // A damaged level throws. Caught here, it is told by its name, and the remaining levels are
    // still read.
    try {
      LevelFile file(textOf(entry.path()));
    } catch (const std::exception& error) {
      expect(error.what(), "no damage", entry.path().stem().string());
    }
  }
  // An empty folder would otherwise pass as well.
  expect(levels > 20, true);
}

namespace mapsTest {

using Ways = std::set<std::pair<std::string, std::string>>;

// From each of a dungeon's rooms to where its doors lead.
Ways doorsOf(const Map& plan) {
  // A set, so two doors between the same rooms count once; the way back is a pair of its own.
  Ways doors;
  for (const MapSection& room : plan.Map_Sections) {
    const fs::path file = programs() / "../content/Maps" / room.Name;
    // The plan names rooms as the game does, while the built files end in xml.
    const LevelFile level(textOf(fs::path(file).replace_extension("xml")));
    for (const Placement& thing : level.objects)
      for (auto [key, value] : thing.properties)
        if (thing.name == "Door" && key == "nextLevelName") doors.emplace(room.Name, value);
  }
  return doors;
}

// The rooms in whose walls a gate of the plan lies.
std::set<std::string> roomsAt(const Map& plan, int x, int y) {
  // How far a gate may lie outside a room and still belong to its wall. Twice the distance from
  // the middle is compared, which avoids halves: a room from 10 with size 20 takes in 7 to 33.
  constexpr int Wall = 3;
  std::set<std::string> rooms;
  for (const auto& [name, start, size] : plan.Map_Sections)
    if (std::abs(2 * (x - start.X) - size.X) <= size.X + 2 * Wall &&
        std::abs(2 * (y - start.Y) - size.Y) <= size.Y + 2 * Wall)
      rooms.insert(name);
  return rooms;
}

}  // namespace mapsTest

TEST(ThePlansOfTheDungeonsShowTheirDoorsAndNoOthers) {
  const std::string art = textOf(programs() / "../../content/sprites/interface/dungeon_maps.art");
  // The blank at the end keeps a name from matching a longer one that begins alike. The order is
  // that of the numbers for AssignMap, which start at 1.
  const char* plans[] = {"revaze ", "temple.rooms ", "mansion ", "castle.rooms "};
  for (int dungeon = 0; dungeon < 4; ++dungeon) {
    Map plan;
    plan.AssignMap(dungeon + 1);
    std::erase_if(plan.Map_Sections, [](const MapSection& room) {  // roofs, which lie over another room
      return room.Name == "temple-vultureBoss.tmx" || room.Name == "castle-minotaurThroneOutside.tmx";
    });
    const mapsTest::Ways doors = mapsTest::doorsOf(plan);
    mapsTest::Ways shown;
    std::set<std::string> open, out;  // rooms with a gate, and with a door, that leads to no neighbour
    // Reads from the heading of this plan up to the first empty line, where its part of the file
    // ends.
    std::istringstream lines(art.substr(art.find(std::string("make map.") + plans[dungeon])));
    for (std::string line; std::getline(lines, line) && !line.empty();) {
      int x, y;
      // The rest of the gate's name is skipped and not counted, so 2 means that both numbers were
      // read; other lines are passed over.
      if (std::sscanf(line.c_str(), "map.gate.%*s %d,%d", &x, &y) != 2) continue;
      const std::set<std::string> rooms = mapsTest::roomsAt(plan, x, y);
      // A gate at one room only leads out of the plan. Any other needs a door between two of the
      // rooms that it touches.
      if (rooms.size() == 1) open.insert(*rooms.begin());
      bool leads = rooms.size() == 1;
      for (const auto& [from, to] : doors)
        if (rooms.contains(from) && rooms.contains(to)) leads = true, shown.emplace(from, to);
      expect(leads, true, line);
    }
    // Doors that no gate showed must lead out of the plan, so their rooms are noted.
    for (const auto& door : doors)
      if (!shown.contains(door)) out.insert(door.first);
    // Both ways round: a room with an outward gate needs such a door, and a room with such a door
    // needs the gate.
    for (const MapSection& room : plan.Map_Sections)
      expect(open.contains(room.Name), out.contains(room.Name), "a way out of " + room.Name);
  }
}

TEST(ACartTakesHerThroughSeveralRoomsAndWaitsThere) {
  Mapper mapper;
  std::string room = "region temple\nmap\n 0|############\n 1|############\n";
  for (int row = 2; row < 9; ++row) room += " " + std::to_string(row) + "|#..........#\n";
  room += " 9|############\nthings\n2,7 start\n";
  // The cart starts at 3,5 and runs right to gate 7. In the second room it comes in from the left,
  // turns up at column 6 and leaves by gate 8 for the third, where the rails end at 6,4.
  mapper.write("temple-a", room + "3,5 MineCart 9\n3..10,5 rails\n11,5 minegate 7 to=temple-b\n");
  mapper.write("temple-b",
               room + "0,5 minegate 7 to=temple-a\n1..6,5 6,2..4 rails\n6,1 minegate 8 to=temple-c\n");
  mapper.write("temple-c", room + "6,4..8 rails\n6,9 minegate 6 to=temple-b\n");
  // Gate numbers have to agree on both sides, as with doors: here 8 leads there, but only 6 leads
  // back.
  expect(mapper.run().find("temple-c has no mine gate 8 back to temple-b") != std::string::npos, true);
  mapper.write("temple-c", room + "6,4..8 rails\n6,9 minegate 8 to=temple-b\n");
  const std::string said = mapper.run();
  expect(mapper.good, true, said);
  mapper.showToGame();

  constexpr int Now = Globaler::jungles_talkToGruff;
  Champion hero("temple-a.tmx", Now);
  // Walks to the cart, turns to it, gets in and gives the ride time to end. The answer names the
  // level and tells whether she still sits in the cart or how many carts are there.
  const auto ride = [&](Vector2 from, Pad::Button way) {
    hero.wait(60);
    hero.walkTo(from.X, from.Y);
    hero.hold(way, 12);
    hero.press(A);
    hero.wait(600);
    return Game1::LevelName +
           (hero.raze().InMineCart ? ", riding" : ", carts: " + std::to_string(hero.all("MineCart").size()));
  };
  // She stands left of the cart in the middle of row 5, which is 5 * 64 + 32 = 352.
  expect(ride({150, 352}, Right), "temple-c.tmx, carts: 1");
  hero.raze().DamageMe({}, 99, 0, true);
  hero.wait(400);
  // Holds the button again and again until the end screen is gone, but gives up after 20 times.
  for (int i = 0; i < 20 && Game1::GameOver; ++i) hero.hold(A, 30);
  hero.wait(300);
  expect(hero.raze().Health > 0 && !hero.raze().InMineCart, true, "after her death she arrives once more");
  expect(hero.all("MineCart").size(), size_t(1));
  hero.go("temple-a.tmx", Now, 1);
  expect(hero.all("MineCart").size(), size_t(0), "it is no longer where it began");
  hero.go("temple-c.tmx", Now, 1);
  // The cart waits at the end of the rails at 6,4, so she comes from above, in the middle of
  // column 6, and rides the whole way back.
  expect(ride({416, 220}, Down), "temple-a.tmx, carts: 1");
}
