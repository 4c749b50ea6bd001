/*
 * Turns the texts of one folder into lookup tables: what a letter means, which keys a group or
 * class takes, what a name stands for, how a building is put together and how a sheet stands in
 * the world. The constructor reads them in a fixed order, because kinds are held against the keys
 * and laid over the names offered before them. A line that does not fit goes into the slips with
 * its place, and reading goes on. After that, kind, preset and allowed only look things up.
 */
#include "mapper/text/Tables.h"

#include <algorithm>

#include "allKinds.h"
#include "art/Text.h"
#include "mapper/text/Region.h"

namespace {

// "wayPointPos3X" and "wayPointPos1X" are one key.
std::string withoutDigits(std::string key) {
  // One # for each digit: "wayPointPos12X" becomes "wayPointPos##X", which is not the same key as
  // "wayPointPos#X".
  for (char& letter : key)
    if (letter >= '0' && letter <= '9') letter = '#';
  return key;
}

// Only names of objects and enemies are held against the lists of the game; those of other groups
// pass unchecked.
bool canBeMade(const std::string& group, std::string_view name) {
  if (group == "object") return std::ranges::count(objectKinds, name);
  return group != "enemy" || std::ranges::count(enemyKinds, name);
}

bool readProperty(const std::string& word, Properties& into) {
  // The first sign splits the word, so "a=b=c" gives "a" the value "b=c". "a=" gives an empty
  // value, and "=b" is refused.
  size_t sign = word.find('=');
  if (sign == word.npos || sign == 0) return false;
  set(into, word.substr(0, sign), word.substr(sign + 1));
  return true;
}

}  // namespace

void set(Properties& properties, const std::string& key, const std::string& value) {
  // A known key keeps its position in the list when its value changes.
  for (auto& [known, old] : properties) {
    if (known != key) continue;
    old = value;
    return;
  }
  properties.emplace_back(key, value);
}

// The pointer leads into the list itself: setting a new key afterwards may move the entries and
// leave it dangling.
const std::string* find(const Properties& properties, const std::string& key) {
  for (const auto& [known, value] : properties)
    if (known == key) return &value;
  return nullptr;
}

bool readSheetSize(const std::string& sheet, SheetSize& size) {
  // The last dash counts, so a name may have others: "big-tree-48x32x1" leaves "48x32x1".
  size_t dash = sheet.rfind('-');
  if (dash == sheet.npos) return false;
  std::string end = sheet.substr(dash + 1);
  return numbers(end, "xx", {&size.width, &size.height, &size.frames}) ||
         numbers(end, "x", {&size.width, &size.height});
}

Tables::Tables(const std::string& folder, Slips& slips) {
  for (const Line& line : readLines(folder + "/legend.txt", slips)) {
    if (line.words.size() < 2 || line.words[0].size() != 1)
      slips.add(line.place, "a line is a letter and what it means");
    else
      legend[line.words[0][0]] = {line.words.begin() + 1, line.words.end()};
  }
  // Lines with the same first word add up. A group without a single key gets no entry here, and
  // readKinds then refuses its kinds.
  for (const Line& line : readLines(folder + "/keys.txt", slips))
    for (size_t i = 1; i < line.words.size(); i++) keys[line.words[0]].insert(withoutDigits(line.words[i]));
  // Whatever the game can make may stand where a kind stands.
  const auto offer = [&](const char* group, const std::string& name) {
    // The empty region makes it a general kind, and its one value without a key is the IDNumber.
    kinds[{name, ""}] = {group, {name}, {"IDNumber"}, {}, {}, 0};
  };
  for (std::string_view name : objectKinds) offer("object", std::string(name));
  for (std::string_view name : enemyKinds) offer("enemy", std::string(name));
  for (const Line& line : readLines(folder + "/lights.txt", slips))
    for (const std::string& name : line.words) offer("light", name);
  // Must come after the keys, which tell it the groups, and after the offers, which a line in
  // kinds.txt may replace.
  readKinds(folder + "/kinds.txt", slips);
  readPresets(folder + "/presets.txt", slips);
}

void Tables::readKinds(const std::string& path, Slips& slips) {
  std::vector<BuildingPart>* building = nullptr;
  // Holds only what this text has told. The table of kinds cannot serve for that, as the offered
  // names are already in it.
  std::set<std::pair<std::string, std::string>> told;
  for (const Line& line : readLines(path, slips)) {
    std::vector<std::string> words = line.words;
    if (words[0] == "building" && words.size() == 2) {
      if (buildings.contains(words[1])) slips.add(line.place, words[1] + " stands here twice");
      // The pointer stays good while more buildings are added, since a map does not move its
      // entries. A building told twice is reported, and its new parts join the old ones.
      building = &buildings[words[1]];
      continue;
    }
    // An indented line is a part only while a building is open; otherwise it is read as a kind.
    if (line.text[0] == ' ' && building) {
      BuildingPart part;
      if (readPart(words, part))
        building->push_back(part);
      else
        slips.add(line.place, "a part is SHEET X,Y or object KIND X,Y or solid X,Y X,Y or free X,Y X,Y");
      continue;
    }
    building = nullptr;
    std::string region;
    // Once the region is taken out, group and sheet stand at the same positions with or without
    // it.
    if (words.size() > 1 && regionNamed(words[1])) {
      region = words[1];
      words.erase(words.begin() + 1);
    }
    if (words.size() < 3 || !keys.contains(words[1])) {
      slips.add(line.place,
                "a kind is NAME [REGION] scenery, light, object or enemy, then its sheet or class");
      continue;
    }
    Kind kind;
    kind.group = words[1];
    kind.names = split(words[2], '|');
    for (const std::string& name : kind.names)
      if (!canBeMade(kind.group, name)) slips.add(line.place, "the game has no " + kind.group + " " + name);
    // The order of these cases matters: a colon is looked for before an equals sign, so a word
    // with both becomes a short key.
    for (size_t i = 3; i < words.size(); i++) {
      const std::string& word = words[i];
      size_t colon = word.find(':');
      if (word.size() > 2 && word[0] == '<' && word.back() == '>')
        kind.words.push_back(word.substr(1, word.size() - 2));
      else if (word.starts_with("jitter=") && number(std::string_view(word).substr(7), kind.jitter))
        continue;
      else if (word.starts_with("hang=") && number(std::string_view(word).substr(5), kind.hang))
        continue;
      else if (colon != word.npos)
        kind.shortKeys[word.substr(0, colon)] = word.substr(colon + 1);
      else if (!readProperty(word, kind.fixed))
        slips.add(line.place, word + " is neither <Key> nor short:Key nor Key=value");
    }
    // The same name may stand once for each region and once without. Of two equal ones the later
    // wins.
    if (!told.emplace(words[0], region).second) slips.add(line.place, words[0] + " stands here twice");
    kinds[{words[0], region}] = kind;
  }
}

bool Tables::readPart(std::vector<std::string> words, BuildingPart& part) {
  part.what = words[0] == "solid"    ? BuildingPart::Solid
              : words[0] == "free"   ? BuildingPart::Free
              : words[0] == "object" ? BuildingPart::Object
                                     : BuildingPart::Sheet;
  // Without its first word, "object KIND 3,4" reads like "SHEET 3,4". "solid" and "free" stay, as
  // they fill the place of the name before the first corner.
  if (part.what == BuildingPart::Object) words.erase(words.begin());
  if (words.size() < 2 || !numbers(words[1], ",", {&part.x, &part.y})) return false;
  if (part.what == BuildingPart::Solid || part.what == BuildingPart::Free)
    return words.size() == 3 && numbers(words[2], ",", {&part.right, &part.bottom});
  part.name = words[0];
  for (size_t i = 2; i < words.size(); i++)
    if (!readProperty(words[i], part.properties)) return false;
  return true;
}

void Tables::readPresets(const std::string& path, Slips& slips) {
  for (const Line& line : readLines(path, slips)) {
    const std::vector<std::string>& words = line.words;
    Preset preset;
    preset.told = true;
    preset.solid = words.size() > 1 && words[1] != "-";
    // The count is checked first, so that the words behind it exist. A box "20x10@0,4" is 20 wide
    // and 10 high, at 0,4.
    bool good = words.size() >= 5 && numbers(words[2], ",", {&preset.pivotX, &preset.pivotY}) &&
                number(words[3], preset.depth) && number(words[4], preset.shadow) &&
                (!preset.solid ||
                 numbers(words[1], "x@,", {&preset.boxWidth, &preset.boxHeight, &preset.boxX, &preset.boxY}));
    preset.paved = std::ranges::count(words, "paved");
    preset.airy = std::ranges::count(words, "airy");
    SheetSize size;
    // One slip a line, for the first thing wrong. Of two presets for a sheet the first stays,
    // other than with kinds.
    if (!good)
      slips.add(line.place, "a preset is SHEET  BOX or -  PIVOT  DEPTH  SHADOW  and options");
    else if (!readSheetSize(words[0], size))
      slips.add(line.place, words[0] + " does not end with its size, like -48x32x1");
    else if (!presets.emplace(words[0], preset).second)
      slips.add(line.place, words[0] + " stands here twice");
  }
}

// Null if neither exists. The pointer leads into the table and lasts as long as it does.
const Kind* Tables::kind(const std::string& name, const std::string& region) const {
  auto own = kinds.find({name, region});
  if (own == kinds.end()) own = kinds.find({name, ""});
  return own == kinds.end() ? nullptr : &own->second;
}

Preset Tables::preset(const std::string& sheet) const {
  auto known = presets.find(sheet);
  if (known != presets.end()) return known->second;
  SheetSize size;
  readSheetSize(sheet, size);
  // A sheet that is not in the text gets a guess, with told and solid left false. For "-48x32x1"
  // the box is the lower half, 48x16 from y 16, and the pivot is 24,32, the middle of the bottom
  // edge.
  Preset preset;
  preset.boxY = size.height / 2;
  preset.boxWidth = size.width;
  preset.boxHeight = size.height / 2;
  preset.pivotX = size.width / 2;
  preset.pivotY = size.height;
  return preset;
}

// It is enough that either the group or the class itself lists the key.
bool Tables::allowed(const Kind& kind, const std::string& name, const std::string& key) const {
  auto has = [&](const std::string& owner) {
    auto known = keys.find(owner);
    return known != keys.end() && known->second.contains(withoutDigits(key));
  };
  return has(kind.group) || has(name);
}
