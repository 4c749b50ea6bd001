/*
 * Fills in the collision box, pivot, depth and movement of a scenery tile from a text table,
 * looked up by the tile's name. The first call of apply reads the whole file: each line is split
 * into words, the words are parsed into a Preset, and the first word becomes its key. Later calls
 * use that same table, so a change to the file has no effect while the program runs. A line that
 * cannot be read in full is logged and left out.
 */
#include "core/world/Presets.h"

#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/world/AnimatedTile.h"
#include "framework/Log.h"
#include "framework/Parse.h"
#include "platform/Files.h"
#include "state/Game1.h"

namespace {

struct Preset {
  std::optional<Rectangle> solid;
  Vector2 pivot;
  float depth = 0, fps = 0, opacity = 1, scale = 4;
  int flicker = 0;
  bool pingPong = false, random = false, rotates = false, flipped = false, hides = false, flows = false;
  bool sunken = false, floats = false;
};

// The words are views into the line that was passed in, so they may be used only while that text
// lives. A "//" ends the line even in the middle of a word.
std::vector<std::string_view> wordsOf(std::string_view line) {
  std::vector<std::string_view> words;
  line = line.substr(0, line.find("//"));
  while ((line = line.substr(std::min(line.find_first_not_of(" \t\r"), line.size()))) != "") {
    words.push_back(line.substr(0, line.find_first_of(" \t\r")));
    line.remove_prefix(words.back().size());
  }
  return words;
}

// "48x32@6,31" or "30,56": the numbers between the marks.
template <class... Numbers>
bool readNumbers(std::string_view word, std::string_view marks, Numbers&... into) {
  // The fold runs from left to right and stops at the first failure, with the numbers before it
  // already written. For "48x32@6,31" and the marks "x@,", 48 ends at x, 32 at @ and 6 at the
  // comma; no mark is left then, so 31 must be the whole rest.
  return ([&] {
    size_t end = marks.empty() ? word.size() : word.find(marks[0]);
    if (end == word.npos || !parse(word.substr(0, end), into)) return false;
    word.remove_prefix(std::min(end + 1, word.size()));
    if (!marks.empty()) marks.remove_prefix(1);
    return true;
  }() && ...);
}

bool readOption(std::string_view word, Preset& preset) {
  size_t sign = word.find('=');
  std::string_view name = word.substr(0, sign);
  if (sign == word.npos) {
    for (auto [option, flag] : {std::pair("pingpong", &preset.pingPong),
                                {"random", &preset.random},
                                {"rotates", &preset.rotates},
                                {"flipped", &preset.flipped},
                                {"hides", &preset.hides},
                                {"flows", &preset.flows},
                                {"sunken", &preset.sunken},
                                {"floats", &preset.floats}})
      if (name == option) return *flag = true;
    // These two are accepted but stored nowhere; any other unknown word without "=" makes the
    // whole line fail.
    return name == "paved" || name == "airy";  // they matter to the maker of the levels
  }
  std::string_view value = word.substr(sign + 1);
  if (name == "flicker") return parse(value, preset.flicker);
  for (auto [option, number] :
       {std::pair("fps", &preset.fps), {"opacity", &preset.opacity}, {"scale", &preset.scale}})
    if (name == option) return parse(value, *number);
  return false;
}

// sheet  solid box or -  pivot  depth  width of its shadow (for the maker of the levels)  options
bool readPreset(const std::vector<std::string_view>& words, Preset& preset) {
  // The name is the first of the five words. The shadow's width must be there too, though it is
  // not read here.
  if (words.size() < 5) return false;
  if (words[1] != "-") {
    Rectangle& box = preset.solid.emplace();
    if (!readNumbers(words[1], "x@,", box.Width, box.Height, box.X, box.Y)) return false;
  }
  if (!readNumbers(words[2], ",", preset.pivot.X, preset.pivot.Y) || !parse(words[3], preset.depth))
    return false;
  for (size_t i = 5; i < words.size(); ++i)
    if (!readOption(words[i], preset)) return false;
  return true;
}

std::unordered_map<std::string, Preset> readPresets() {
  std::unordered_map<std::string, Preset> presets;
  std::string path = Files::contentFolder() + "/Maps/presets.txt", error;
  auto text = Files::read(path, &error);
  if (!text) Logger::LogWarn(path + ": " + error);
  for (std::string_view rest = text ? *text : std::string_view(); !rest.empty();) {
    size_t end = std::min(rest.find('\n'), rest.size());
    auto words = wordsOf(rest.substr(0, end));
    // The last line may lack its newline: end is then the size of the rest, and the minimum keeps
    // the cut within the text.
    rest.remove_prefix(std::min(end + 1, rest.size()));
    if (words.empty()) continue;
    // A fresh Preset for each line, so that no option carries over from the line before. If a name
    // comes twice, the later line wins.
    Preset preset;
    if (readPreset(words, preset))
      presets[std::string(words[0])] = preset;
    else
      Logger::LogWarn(path + ": cannot read the line of " + std::string(words[0]));
  }
  return presets;
}

}  // namespace

void Presets::apply(AnimTile& tile) {
  static const std::unordered_map<std::string, Preset> all = readPresets();
  auto found = all.find(tile.name);
  if (found == all.end()) return;
  const Preset& preset = found->second;
  // Without a box the tile keeps the collision values it came with, while the fields below are
  // overwritten even where the line left them at their defaults.
  if (preset.solid) {
    tile.collidable = true;
    tile.offset = {preset.solid->X, preset.solid->Y};
    tile.collWidth = preset.solid->Width;
    tile.collHeight = preset.solid->Height;
  }
  tile.center = preset.pivot;
  tile.additionalZdepth = preset.depth;
  tile.fps = preset.fps;
  tile.pingPong = preset.pingPong;
  tile.flickerPercent = preset.flicker;
  tile.opacity = preset.opacity;
  tile.doesRotate = preset.rotates;
  tile.flipHorizontally = preset.flipped;
  tile.hides = preset.hides;
  tile.flows = preset.flows;
  tile.sunken = preset.sunken;
  tile.floats = preset.floats;
  tile.scale = tile.scaleY = preset.scale;
  if (preset.random && tile.totalFrames > 0) tile.frame = Game1::Next(0, tile.totalFrames);
}
