/*
 * Turns the bytes of a Tiled map into checked grids and placements, or throws with the reason. The
 * constructor parses the text in place and hands its parts by position to readLayer, readCollision
 * and readThings; the last of these builds each Placement and tests its properties against the
 * rules expanded from schema. Names, keys and values remain string_views into the text that the
 * LevelFile keeps, so they live only as long as it does, and a copy would still point into the
 * original.
 */
#include "core/world/LevelFile.h"

#include <cmath>
#include <pugixml.hpp>
#include <stdexcept>
#include <unordered_map>

#include "core/world/Ground.h"
#include "framework/Parse.h"

namespace {

// Far more than any level needs, and small enough to be computed with safely.
constexpr int MostTiles = 500, LargestValue = 1000000, MostFrames = 30;

// hasForm decides what passes for each form. Integer and Number are bounded by LargestValue on
// both sides, and a List holds frame numbers from 0 to 29.
enum class Form { Integer, Number, Boolean, Text, List, Count };  // a Count is one of up to eight

// The order matters: readThing takes all groups up to Lights for sheets, and the group's number is
// the digit that rules() puts before its keys.
enum Group { Scenery, Lights, Objects, Enemies };

// Every key that means something, by the things that have it. A # stands for the numbers from..to.
constexpr struct {
  Group group;
  std::string_view kind;  // none: all of the group
  Form form;
  // Parted by exactly one space, as rules() takes each space for the end of a key.
  std::string_view keys;
  // Both are 0 for keys without a #, so that the loop in rules() runs once. They must stay below
  // 10, because a single character takes the place of the #.
  int from = 0, to = 0;
} schema[] = {
    {Scenery, "", Form::Integer,
     "width height totalFrames fps startFrame flickerPercent centerX centerY offsetX offsetY collWidth "
     "collHeight dim"},
    {Scenery, "", Form::Number, "addzdepth opacity scale scaleY rotation rotationSpeed zDepth zflipAddition"},
    {Scenery, "", Form::Boolean,
     "startRandom pingPong collidable doesRotate flipHorizontally flipVertically saveVariables"},
    {Scenery, "", Form::List, "frameOrder"},

    {Lights, "", Form::Integer,
     "x y width height totalFrames fps startFrame flickerPercent intensity minOpacity maxOpacity pauseOn "
     "pauseOff colorR colorG colorB"},
    {Lights, "", Form::Number, "scale scaleY rotation rotationSpeed opacity fadeInSpeed fadeOutSpeed"},
    {Lights, "", Form::Boolean,
     "pingPong startRandom doesRotate flipHorizontally flipVertically saveVariables"},
    {Lights, "", Form::List, "frameOrder"},
    {Lights, "DarkLevelController", Form::Integer, "Dark_Level"},
    {Lights, "DarkLevelController", Form::Number, "Darkness_Level"},

    {Objects, "", Form::Integer,
     "PositionY SizeX SizeY SizeZ CenterX CenterY IDNumber SecondID Frame Row Timer Health InitNum"},
    {Objects, "", Form::Number, "VelocityX VelocityY VelocityZ"},
    {Objects, "", Form::Boolean, "Collidable Breakable PlayerSlideOff"},
    {Objects, "LevelProperties", Form::Integer,
     "Show_Clouds Show_Birds Show_Rain Show_Fog Show_Beams Show_Overlay Show_Butterflies ZONE"},
    {Objects, "LevelProperties", Form::Boolean, "Show_HUD"},
    {Objects, "CameraOverrider", Form::Number, "opX opY oZoom oROC oPOC"},
    {Objects, "CameraOverrider", Form::Boolean, "followPX followPY"},
    {Objects, "CameraOverrider", Form::Integer, "maxPX maxPY minPX minPY"},
    {Objects, "ConduitNode", Form::Integer, "CN_laser#", 1, 4},
    {Objects, "Door", Form::Text, "nextLevelName"},
    {Objects, "MineGate", Form::Text, "GATEnextLevelName"},
    {Objects, "FlipRect", Form::Boolean, "FRbigone"},
    {Objects, "Firefly", Form::Integer, "FFPosX# FFPosY#", 0, 3},
    {Objects, "FourWayLaser", Form::Boolean, "FWLup FWLdown FWLleft FWLright"},
    {Objects, "FourWayLaser", Form::Integer, "FWLtravX FWLtravY FWLstartCorner FWLpattern"},
    {Objects, "FourWayLaser", Form::Number, "FWLspeed"},
    {Objects, "MovingPlatform", Form::Integer,
     "MP_waitTime MP_travelDistanceX MP_travelDistanceY MP_startPositionX MP_startPositionY MP_startCorner "
     "MP_IDNum"},
    {Objects, "MovingPlatform", Form::Number, "MP_speed"},
    {Objects, "MovingPlatform", Form::Boolean, "MP_OneWay"},
    {Objects, "NPC", Form::Integer, "wayPointPos#X wayPointPos#Y wayPointAction#", 1, 3},
    {Objects, "NPC", Form::Boolean, "wayPointXFirst#", 1, 3},
    {Objects, "NPC", Form::Integer,
     "NPCpattern talkP1 NPCtravelDistanceX NPCtravelDistanceY NPCframeX NPCproxRadiusX NPCproxRadiusY "
     "NPCproxInt"},
    {Objects, "NPC_2", Form::Boolean, "NPC2pingPong NPC2startRandom"},
    {Objects, "NPC_2", Form::Count, "NPC2totalWayPoints"},
    {Objects, "NPC_2", Form::Integer, "NPC2wayPointPos#X NPC2wayPointPos#Y NPC2wayPointAction#", 1, 8},
    {Objects, "NPC_2", Form::Integer, "NPC2talkP1 NPC2proxRadiusX NPC2proxRadiusY NPC2proxInt"},
    {Objects, "PickUpableGeneric", Form::Boolean, "PUG_permanent"},
    {Objects, "PickUpableGeneric", Form::Integer, "PUG_drop"},
    {Objects, "PushBlock", Form::Boolean, "PBstuck"},
    {Objects, "SpawnRectangle", Form::Boolean, "SR_openDoors SR_switchWalls SR_deleteForever"},
    {Objects, "SwitchArrow", Form::Integer, "SA_waitTime SA_rot"},
    {Objects, "SwitchArrow", Form::Boolean, "SA_hasTimer SA_group"},
    {Objects, "SwitchHit", Form::Integer, "SH_waitTime"},
    {Objects, "SwitchHit", Form::Boolean, "SH_hasTimer SH_group"},
    {Objects, "SwitchPressure", Form::Boolean, "SP_group"},
    {Objects, "TrackJunction", Form::Boolean, "TJ_a#", 1, 6},
    {Objects, "WasteSkull", Form::Number, "WS_rot"},

    {Enemies, "", Form::Integer, "PositionY SizeX SizeY SizeZ AttackRadiusX AttackRadiusY ChanceToSpawn"},
    {Enemies, "", Form::Number, "VelocityX VelocityY VelocityZ"},
    {Enemies, "", Form::Boolean, "DieOnce"},
    {Enemies, "LabMedusa", Form::Count, "LabMed_totalWayPoints"},
    {Enemies, "LabMedusa", Form::Boolean, "LabMed_pingPong"},
    {Enemies, "LabMedusa", Form::Integer, "LabMed_wayPointPos#X LabMed_wayPointPos#Y LabMed_wayPointAction#",
     1, 8},
};

// Things that are no things of their group, but settings of the level. They have only their own keys.
bool isSetting(std::string_view kind) { return kind == "LevelProperties" || kind == "DarkLevelController"; }

struct Rule {
  std::string_view kind;
  Form form;
};

// The rule of each key, by the group's digit and the key; a setting has a table of its own.
const std::unordered_map<std::string, Rule>& rules() {
  // Built at the first call and kept, so that each property costs one lookup. Objects have the
  // digit 2, so "wayPointPos#X" with 1 to 3 becomes "2wayPointPos1X", "2wayPointPos2X" and
  // "2wayPointPos3X", while Dark_Level is filed under "DarkLevelControllerDark_Level".
  static const auto all = [] {
    std::unordered_map<std::string, Rule> rules;
    for (const auto& entry : schema) {
      std::string_view rest = entry.keys;
      while (!rest.empty()) {
        size_t end = std::min(rest.find(' '), rest.size());
        std::string key(rest.substr(0, end));
        // The last key has no space after it; end + 1 would then lie past the end, which
        // remove_prefix doesn't allow.
        rest.remove_prefix(std::min(end + 1, rest.size()));
        std::string table = isSetting(entry.kind) ? std::string(entry.kind) : std::to_string(entry.group);
        // Looked up before the loop, since the first round overwrites the #; later rounds write
        // over the digit at the same place.
        size_t digit = key.find('#');
        for (int number = entry.from; number <= entry.to; ++number) {
          if (digit != key.npos) key[digit] = char('0' + number);
          rules[table + key] = {entry.kind, entry.form};
        }
      }
    }
    return rules;
  }();
  return all;
}

[[noreturn]] void damaged(const std::string& reason) { throw std::runtime_error(reason); }

// A float that is infinite or not a number fails as well, since its comparison with LargestValue
// is false. The converted value is dropped; only the answer counts.
bool hasForm(std::string_view value, Form form) {
  int integer = 0;
  float number = 0;
  bool boolean;
  switch (form) {
    case Form::Integer:
      return parse(value, integer) && std::abs(integer) <= LargestValue;
    case Form::Count:
      return parse(value, integer) && integer >= 1 && integer <= 8;
    case Form::Number:
      return parse(value, number) && std::abs(number) <= LargestValue;
    case Form::Boolean:
      return parse(value, boolean);
    case Form::Text:
      return true;
    case Form::List:
      // The bound includes the size, so that what follows a last comma is tested as an entry too.
      // For "0,1,2" the entries start at 0, 2 and 4; then start is 6, past the size of 5.
      for (size_t start = 0; start <= value.size();) {
        size_t end = std::min(value.find(',', start), value.size());
        if (!parse(value.substr(start, end - start), integer) || integer < 0 || integer >= MostFrames)
          return false;
        start = end + 1;
      }
      return true;
  }
  return false;
}

// A ChickenPUG may have the keys of a PickUpableGeneric, such as PUG_drop.
bool isOfKind(std::string_view name, std::string_view kind) {
  return name == kind || (name == "ChickenPUG" && kind == "PickUpableGeneric");
}

// An attribute that is there but empty passes; only a missing one throws.
std::string_view required(pugi::xml_node node, const char* attribute) {
  pugi::xml_attribute found = node.attribute(attribute);
  if (!found) damaged("a <" + std::string(node.name()) + "> without \"" + attribute + "\"");
  return found.value();
}

// The upper bound keeps a grid within 500 by 500 cells, so a damaged size can't ask for a huge
// one.
int readSize(pugi::xml_node layer, const char* side) {
  int size = 0;
  if (!parse(required(layer, side), size) || size < 1 || size > MostTiles)
    damaged("layer \"" + std::string(layer.attribute("name").value()) + "\" has no sensible " + side);
  return size;
}

// Cells are filled row by row. Too few tiles throw, while tiles beyond the last cell are passed
// over. After the last tile next_sibling gives an empty node, which the test for the next cell
// catches.
Grid<Tile> readLayer(pugi::xml_node layer) {
  Grid<Tile> grid(readSize(layer, "height"), readSize(layer, "width"));
  pugi::xml_node tile = layer.child("data").child("tile");
  for (int row = 0; row < grid.rows(); ++row)
    for (int column = 0; column < grid.columns(); ++column, tile = tile.next_sibling("tile")) {
      if (!tile) damaged("layer \"" + std::string(layer.attribute("name").value()) + "\" is too short");
      // Set anew for each cell, so that an empty one gets 0 and not the number of its neighbour.
      unsigned gid = 0;
      // The Tiled editor gives an empty cell no number.
      if (auto number = tile.attribute("gid"); number && !parse(number.value(), gid))
        damaged("a tile has no number");
      // Tiled keeps the horizontal, vertical and diagonal flip in the three highest bits.
      // 0xA0000002 is thus tile 2, flipped horizontally and diagonally.
      grid.set(row, column,
               {int(gid & 0x1fffffff), bool(gid >> 31), bool(gid >> 30 & 1), bool(gid >> 29 & 1)});
    }
  return grid;
}

// Half, quarter and three-quarter walls are drawn with one marker each, which the author turns.
int turnedCode(Tile marker) {
  // Tiled stores a quarter turn clockwise as a horizontal and a diagonal flip, a half turn as
  // horizontal and vertical, and three quarters as vertical and diagonal. Marker 2 so becomes 3, 4
  // or 5. A horizontal flip by itself changes nothing.
  if (marker.id != 2 && marker.id != 6 && marker.id != 11) return marker.id;
  if (marker.flipHorizontally && marker.flipDiagonally) return marker.id + 1;
  if (marker.flipVertically) return marker.id + (marker.flipDiagonally ? 3 : 2);
  return marker.id;
}

// The markers are read as ordinary tiles first, because turnedCode needs their flips, which the
// finished codes no longer hold.
Grid<int> readCollision(pugi::xml_node layer) {
  Grid<Tile> markers = readLayer(layer);
  Grid<int> codes(markers.rows(), markers.columns(), ground::Wall);
  for (int row = 0; row < codes.rows(); ++row)
    for (int column = 0; column < codes.columns(); ++column)
      codes.set(row, column, turnedCode(markers.at(row, column)));
  return codes;
}

Placement readThing(pugi::xml_node object, Group group) {
  Placement thing{required(object, "name"), 0, 0, {}};
  if (!isSetting(thing.name)) {
    // Objects may stand between whole numbers; things of the other groups may not.
    Form form = group == Objects ? Form::Number : Form::Integer;
    std::string_view x = required(object, "x"), y = required(object, "y");
    if (!hasForm(x, form) || !hasForm(y, form)) damaged(std::string(thing.name) + " has no sensible place");
    parse(x, thing.x);
    parse(y, thing.z);
    // The world is four times as large as the map: 16 in the file is 64 here, the width of a tile.
    // The file's y runs along the world's z.
    thing.x *= 4;
    thing.z *= 4;
    int width, height, frames;
    // The sizes are only tested here and then dropped; LightTypes::ReturnTile reads those of a
    // light again from its name.
    if (group <= Lights && !readSheetName(thing.name, width, height, frames))
      damaged("\"" + std::string(thing.name) + "\" is no name of a sheet");
  }
  std::string table = isSetting(thing.name) ? std::string(thing.name) : std::to_string(group);
  // Properties are looked for in the first child alone; an object without children has none.
  for (pugi::xml_node property : object.first_child().children("property")) {
    std::string_view key = required(property, "name");
    auto rule = rules().find(table + std::string(key));
    // Keys without a rule are left out silently and never reach the Placement. So is a key of a
    // setting on any other thing, since it is filed in the setting's own table.
    if (rule == rules().end()) continue;
    auto [kind, form] = rule->second;
    if (!kind.empty() && !isOfKind(thing.name, kind)) {
      // An enemy may carry keys of another kind, which are dropped unread; for an object they are
      // an error.
      if (group == Enemies) continue;
      damaged("\"" + std::string(key) + "\" is nothing that a " + std::string(thing.name) + " has");
    }
    std::string_view value = required(property, "value");
    if (!hasForm(value, form))
      damaged("\"" + std::string(value) + "\" is no value for \"" + std::string(key) + "\" of " +
              std::string(thing.name));
    thing.properties.push_back({key, value});
  }
  return thing;
}

std::vector<Placement> readThings(pugi::xml_node layer, Group group) {
  std::vector<Placement> things;
  for (pugi::xml_node object : layer.children("object")) things.push_back(readThing(object, group));
  return things;
}

}  // namespace

// The text must lie in its final place before it is parsed, since pugixml writes into it and its
// values point there. With UTF-8 named as the encoding nothing is converted into another buffer,
// so the views outlast the document, which ends with this constructor.
LevelFile::LevelFile(std::string bytes) : text(std::move(bytes)) {
  pugi::xml_document document;
  auto result = document.load_buffer_inplace(
      text.data(), text.size(), pugi::parse_escapes | pugi::parse_wconv_attribute, pugi::encoding_utf8);
  if (!result) damaged(std::string(result.description()) + " at byte " + std::to_string(result.offset));

  // The parts are told apart by their order alone: four headers, six layers, four groups of things.
  constexpr int headers = 4, parts = 10;
  pugi::xml_node part[parts];
  int count = 0;
  for (pugi::xml_node child : document.document_element().children()) {
    // Only elements count, so that other nodes between them don't shift the parts. Elements after
    // the fourteenth are ignored.
    if (child.type() != pugi::node_element) continue;
    if (count >= headers && count < headers + parts) part[count - headers] = child;
    ++count;
  }
  if (count < headers + parts) damaged("parts of the map are missing");

  for (int i = 0; i < 5; ++i) layers[i] = readLayer(part[i]);
  collision = readCollision(part[5]);
  scenery = readThings(part[6], Scenery);
  lights = readThings(part[7], Lights);
  objects = readThings(part[8], Objects);
  enemies = readThings(part[9], Enemies);
}

// Reads up to three numbers after the last '-', or from the start if there is none.
// "circleLight-32x32" gives 32, 32 and 0 frames, as numbers left out stay 0. Each may be from 0 to
// 4096. After a false some of the three may already be set.
bool readSheetName(std::string_view name, int& width, int& height, int& frames) {
  // A light's name becomes part of the path of its texture, so it must not lead to a parent
  // folder.
  if (name.find("..") != name.npos) return false;
  width = height = frames = 0;
  std::string_view rest = name.substr(name.rfind('-') + 1);
  for (int* number : {&width, &height, &frames}) {
    size_t end = std::min(rest.find('x'), rest.size());
    if (!parse(rest.substr(0, end), *number) || *number < 0 || *number > 4096) return false;
    if (end == rest.size()) return true;
    rest.remove_prefix(end + 1);
  }
  return true;
}
