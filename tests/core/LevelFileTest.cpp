/*
 * Feeds map texts to LevelFile and checks what is read, how turned collision markers are
 * translated, and which texts are refused. MapText supplies a sound map whose pieces can be
 * replaced one at a time, so that a refusal can be put down to the piece that was changed.
 * damageOf() turns the outcome into a string, empty for a map that loads.
 */
#include <stdexcept>

#include "MapText.h"
#include "Test.h"
#include "core/world/LevelFile.h"

namespace {

std::string damageOf(std::string text) {
  try {
    LevelFile file(std::move(text));
    // Empty means loaded, so a refusal must carry a message. Exceptions that are no runtime_error
    // pass through and do not count as a refusal.
    return "";
  } catch (const std::runtime_error& error) {
    return error.what();
  }
}

}  // namespace

TEST(LevelFilesAreReadAsAWhole) {
  MapText map;
  map.objects = thing("Door", "x=\"100.5\" y=\"-2\"", "nextLevelName", "a &amp; b.tmx") +
                "<object name=\"Sign\" x=\"1\" y=\"2\"/>";
  LevelFile file(map.text());
  Tile flipped = file.layers[4].at(0, 1);
  expect(flipped.id == 62 && flipped.flipHorizontally && !flipped.flipVertically, true);
  expect(file.layers[0].at(1, 1).id, 3601);
  expect(file.objects.size(), 2u);
  // Places are scaled by four: 100.5 * 4 = 402, so a half in the file is still whole here.
  expect(file.objects[0].x, 402);
  expect(file.objects[0].properties[0].value, "a & b.tmx");
}

TEST(TurnedMarkersBlockAnotherPart) {
  // The top three bits of a gid tell how a tile is flipped: across, upside down and along its
  // diagonal. They don't overlap the small ids, so adding them is the same as setting them.
  constexpr unsigned H = 1u << 31, V = 1u << 30, D = 1u << 29;
  const struct {
    unsigned gid;
    int code;
  } rows[] = {{2, 2},     {2 + H + D, 3}, {2 + V, 4},       {2 + H + V, 4}, {2 + V + D, 5}, {2 + H, 2},
              {2 + D, 2}, {6 + H + D, 7}, {11 + V + D, 14}, {3 + H + D, 3}, {20 + V, 20}};
  for (const auto& row : rows) {
    MapText map;
    map.collision = "<layer width=\"1\" height=\"1\"><data><tile gid=\"" + std::to_string(row.gid) +
                    "\"/></data></layer>";
    expect(LevelFile(map.text()).collision.at(0, 0), row.code, std::to_string(row.gid));
  }
}

TEST(DamagedLevelFilesAreRefused) {
  const char* at = "x=\"1\" y=\"2\"";
  // A row replaces one part of the map, and isGood marks the ones that must still load. Keys
  // nobody knows are let through, but a known key needs a value that can be used. The huge layer
  // has to be refused by its size, before memory is asked for: a bad_alloc would not be caught by
  // damageOf().
  const struct {
    const char* about;
    std::string MapText::*part;
    std::string content;
    bool isGood = false;
  } rows[] = {
      {"a layer that is too short", &MapText::layer,
       "<layer width=\"2\" height=\"1\"><data><tile gid=\"1\"/></data></layer>"},
      {"a layer without data", &MapText::layer, "<layer width=\"1\" height=\"1\"/>"},
      {"a size that nobody can keep", &MapText::layer, "<layer width=\"2000000000\" height=\"2000000000\"/>"},
      {"a tile that is no number", &MapText::collision,
       "<layer width=\"1\" height=\"1\"><data><tile gid=\"x\"/></data></layer>"},
      {"a thing without a place", &MapText::objects, "<object name=\"Door\"/>"},
      {"a size with a point", &MapText::objects, thing("Door", at, "SizeX", "1.5")},
      {"a key of another kind", &MapText::objects, thing("Door", at, "oZoom", "1")},
      {"a key of a base kind", &MapText::objects, thing("ChickenPUG", at, "PUG_drop", "1"), true},
      {"a key that means nothing", &MapText::objects, thing("Door", at, "colour", "red"), true},
      {"more way points than there are", &MapText::objects, thing("NPC_2", at, "NPC2totalWayPoints", "9")},
      {"a numbered key", &MapText::objects, thing("NPC_2", at, "NPC2wayPointPos8X", "9"), true},
      {"a key of another enemy", &MapText::enemies, thing("Rat", at, "LabMed_pingPong", "maybe"), true},
      {"a number that computers choke on", &MapText::enemies, thing("Rat", at, "VelocityX", "1e30")},
      {"a sheet without a size", &MapText::scenery, thing("Overworld/tree", at, "fps", "1")},
      {"a sheet outside the game", &MapText::scenery, thing("../../tree-1x1x1", at, "fps", "1")},
      {"a frame rate with a point", &MapText::scenery, thing("a/b-1x1x1", at, "fps", "7.5")},
      {"an order of frames with a hole", &MapText::lights, thing("b-1x1x1", at, "frameOrder", "0,,1")},
      {"a setting without a place", &MapText::lights, thing("DarkLevelController", "", "Dark_Level", "1"),
       true},
  };
  for (const auto& row : rows) {
    MapText map;
    // The dot binds tighter than .*, so this picks the member of map that row.part points to.
    map.*row.part = row.content;
    expect(damageOf(map.text()).empty(), row.isGood, row.about);
  }
}

TEST(CutLevelFilesAreRefused) {
  MapText map;
  map.scenery = thing("Overworld/tree-60x64x1", "x=\"1\" y=\"2\"", "frameOrder", "0,1,2");
  const std::string whole = map.text();
  // The uncut text must load first, or the refusals below would prove nothing.
  expect(damageOf(whole), "");
  // Starts with the empty text and cuts after every byte. It follows that the text must end in a
  // byte the reader needs. The expect is reached only if a cut text loads, and then fails, naming
  // the length.
  for (size_t length = 0; length < whole.size(); ++length)
    if (damageOf(whole.substr(0, length)).empty()) expect(length, whole.size(), "this many bytes are enough");
}
