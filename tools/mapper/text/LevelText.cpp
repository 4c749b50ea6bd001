#include "mapper/text/LevelText.h"

#include <cctype>
#include <filesystem>
#include <set>

namespace {

constexpr std::string_view Grounds = ".,:;=~-#%_+<^`";  // all other signs of a map are things

constexpr std::pair<std::string_view, std::string_view> Shown[] = {
    {"clouds", "Show_Clouds"}, {"birds", "Show_Birds"}, {"rain", "Show_Rain"},
    {"fog", "Show_Fog"},       {"beams", "Show_Beams"}, {"butterflies", "Show_Butterflies"},
    {"hud", "Show_HUD"}};

// "12" or "12..18"
bool readRange(std::string_view text, double& from, double& to) {
  size_t dots = text.find("..");
  if (dots == text.npos) return number(text, from) && number(text, to);
  return number(text.substr(0, dots), from) && number(text.substr(dots + 2), to) && to - from < 100;
}

// "12,7" is a cell, "12..18,7" a row of them, "@396,1936" a point of the world.
bool readSpots(std::string_view word, std::vector<Thing>& spots) {
  Thing thing;
  thing.exact = word.starts_with('@');
  if (thing.exact) word.remove_prefix(1);
  size_t comma = word.find(',');
  if (comma == word.npos) return false;
  double left, right, top, bottom;
  if (!readRange(word.substr(0, comma), left, right) || !readRange(word.substr(comma + 1), top, bottom))
    return false;
  for (thing.y = top; thing.y <= bottom; thing.y++)
    for (thing.x = left; thing.x <= right; thing.x++) spots.push_back(thing);
  return true;
}

}  // namespace

LevelText::LevelText(const std::string& path, const Tables& tables, Slips& slips)
    : file(path), name(std::filesystem::path(path).stem()) {
  std::string part;
  for (const Line& line : readLines(path, slips)) {
    const std::string& first = line.words[0];
    if (line.words.size() == 1 &&
        (first == "map" || first == "over" || first == "lands" || first == "things" || first == "always"))
      part = first;
    else if (part.empty())
      readHead(line, tables, slips);
    else if (part == "things" || part == "always")
      readThing(line, part == "things" ? things : lasting, slips);
    else
      readRow(line, part, drawings[part], slips);
  }
  if (!region) slips.add({path, 1}, "it has no region");
  const Rows& map = drawings["map"];
  if (map.empty()) slips.add({path, 1}, "it has no map");
  if (!region || map.empty()) return;

  cells = Plane<char>(int(map[0].size()), int(map.size()), '.');
  if (const Rows& rows = drawings["over"]; !rows.empty()) {
    over = Mask(width(), height());
    for (int y = 0; y < std::min(height(), int(rows.size())); y++)
      for (int x = 0; x < std::min(width(), int(rows[y].size())); x++) over.at(x, y) = rows[y][x] == '#';
  }
  if (const Rows& rows = drawings["lands"]; !rows.empty()) {
    lands = Plane<std::uint8_t>((width() + 1) / 2, (height() + 1) / 2);
    for (int y = 0; y < lands.height; y++) {
      const std::string& row = rows[std::min(size_t(y), rows.size() - 1)];
      for (int x = 0; x < lands.width; x++)
        lands.at(x, y) = std::uint8_t(std::clamp(row[std::min(size_t(x), row.size() - 1)] - '0', 0, 4));
    }
  }
  placeLetters(tables, slips);
  checkDepths(slips);
  checkCliffs(slips);
}

// The same place at another time: it has the other's drawings and letters, and what always stands there.
void LevelText::beginLike(const std::string& other, const Line& line, const Tables& tables, Slips& slips) {
  std::string path = std::filesystem::path(file).replace_filename(other + ".level");
  if (other == name || !std::filesystem::exists(path))
    return slips.add(line.place, "there is no level " + other + " in this folder");
  Slips its;  // told where they are
  for (const Line& each : readLines(path, its))
    if (each.words[0] == "like") return slips.add(line.place, other + " has no map of its own");
  LevelText level(path, tables, its);
  drawings = level.drawings;
  borrowed = level.letters;
  borrowed.insert(level.borrowed.begin(), level.borrowed.end());
  lasting = level.lasting;
}

void LevelText::readHead(const Line& line, const Tables& tables, Slips& slips) {
  const auto& words = line.words;
  if (words[0] == "level" && words.size() == 2) {
    if (words[1] != name) slips.add(line.place, "the file is named " + name);
  } else if (words[0] == "like" && words.size() == 2) {
    beginLike(words[1], line, tables, slips);
  } else if (words[0] == "region" && words.size() == 2) {
    region = regionNamed(words[1]);
    if (region) return;
    std::string known;
    for (const Region& each : regions()) known += " " + std::string(each.name);
    slips.add(line.place, "no region " + words[1] + "; there are" + known);
  } else if (Wing wing; words[0] == "region" && words.size() == 3 && region &&
                        readRange(words[2], wing.first, wing.last)) {
    wing.region = regionNamed(words[1]);
    if (wing.region && wing.region->built && region->built && wing.region->palette == region->palette)
      wings.push_back(wing);
    else
      slips.add(line.place, "only houses of the same colours can share a level, not " + words[1]);
  } else if (words[0] == "show") {
    for (size_t i = 1; i < words.size(); i++) {
      auto [key, value] = std::pair(words[i].substr(0, words[i].find('=')), words[i]);
      value = value.size() > key.size() ? value.substr(key.size() + 1) : "1";
      auto known =
          std::find_if(std::begin(Shown), std::end(Shown), [&](auto& row) { return row.first == key; });
      if (known == std::end(Shown))
        slips.add(line.place, "show knows clouds, birds, rain, fog, beams, butterflies and hud, not " + key);
      else
        set(show, std::string(known->second), value);
    }
  } else if (words[0] == "ends" && words.size() > 1) {
    for (size_t i = 1; i < words.size(); i++) {
      auto side = std::find(std::begin(SideNames), std::end(SideNames), words[i]);
      if (side == std::end(SideNames))
        slips.add(line.place, "the world ends north, east, south or west, not " + words[i]);
      else
        ends[Side(side - std::begin(SideNames))] = line.place;
    }
  } else if (double veil = 0; words[0] == "dark" && words.size() == 2 && number(words[1], veil)) {
    dark = veil;
  } else {
    slips.add(line.place,
              "a level begins with level, region, like, show, dark and ends, then come map and things");
  }
}

// NUMBER|cells in groups of ten, so that a row which is too long shows where.
void LevelText::readRow(const Line& line, const std::string& part, Rows& rows, Slips& slips) {
  size_t bar = line.text.find('|');
  int row = 0;
  std::vector<std::string> before = words(line.text.substr(0, bar));
  if (bar == line.text.npos || before.size() > 1 || (before.size() == 1 && !number(before[0], row))) {
    slips.add(line.place, "a row of a drawing is NUMBER|cells");
    return;
  }
  if (before.empty()) return;  // a ruler
  std::string label = "row " + before[0];
  if (row != int(rows.size()))
    slips.add(line.place, label + " found, but row " + std::to_string(rows.size()) + " is next");
  std::vector<std::string> groups = words(line.text.substr(bar + 1));
  std::string cells;
  for (size_t i = 0; i < groups.size(); i++) {
    if (i + 1 < groups.size() && groups[i].size() != 10)
      slips.add(line.place, label + ": group " + std::to_string(i + 1) + " has " +
                                std::to_string(groups[i].size()) + " cells instead of 10");
    cells += groups[i];
  }
  if (part == "map") {
    rowLines.push_back(line.place.line);
    if (!rows.empty() && cells.size() != rows[0].size())
      slips.add(line.place, label + " has " + std::to_string(cells.size()) + " cells, the first row " +
                                std::to_string(rows[0].size()));
    if (!rows.empty()) cells.resize(rows[0].size(), '.');
  }
  if (part == "lands" && cells.empty()) slips.add(line.place, label + " is empty");
  rows.push_back(part == "lands" && cells.empty() ? "0" : cells);
}

// One or more places, then the kind and its values. A place is a letter of the map, a cell or a point.
void LevelText::readThing(const Line& line, std::vector<Thing>& list, Slips& slips) {
  std::vector<char> signs;
  std::vector<Thing> spots;
  size_t at = 0;
  for (; at < line.words.size(); at++) {
    const std::string& word = line.words[at];
    if (word.size() == 1 && Grounds.find(word[0]) == Grounds.npos)
      signs.push_back(word[0]);
    else if (!readSpots(word, spots))
      break;
  }
  if (at == 0) return slips.add(line.place, "a thing begins with its place: a letter, 12,7 or @396,1936");
  if (at == line.words.size()) return slips.add(line.place, "what stands there?");
  Thing thing{line.words[at], 0, 0, false, {line.words.begin() + long(at) + 1, line.words.end()}, line.place};
  thing.meant = std::erase(thing.words, "meant") > 0;
  for (char sign : signs) letters[sign].push_back(thing);
  for (const Thing& spot : spots) {
    thing.x = spot.x;
    thing.y = spot.y;
    thing.exact = spot.exact;
    list.push_back(thing);
  }
}

void LevelText::placeLetters(const Tables& tables, Slips& slips) {
  const Rows& rows = drawings["map"];
  std::set<std::pair<int, int>> cleared;  // where a borrowed map has something that isn't here
  for (const Thing& thing : things)
    if (thing.kind == "nothing") cleared.emplace(thing.column(), thing.row());
  std::erase_if(things, [](const Thing& thing) { return thing.kind == "nothing"; });
  for (const Thing& thing : lasting)
    if (!cleared.contains({thing.column(), thing.row()})) things.push_back(thing);
  std::vector<std::pair<int, int>> holes;
  std::set<char> drawn, unknown;
  for (int y = 0; y < height(); y++) {
    for (int x = 0; x < width(); x++) {
      char sign = rows[size_t(y)][size_t(x)];
      if (Grounds.find(sign) != Grounds.npos) {
        cells.at(x, y) = sign;
        continue;
      }
      cells.at(x, y) = 0;
      holes.emplace_back(x, y);
      drawn.insert(sign);
      if (cleared.contains({x, y})) continue;
      std::vector<Thing> meant;
      if (auto own = letters.find(sign); own != letters.end())
        meant = own->second;
      else if (auto its = borrowed.find(sign); its != borrowed.end())
        meant = its->second;
      else if (auto known = tables.legend.find(sign); known != tables.legend.end())
        meant = {
            {known->second[0], 0, 0, false, {known->second.begin() + 1, known->second.end()}, rowPlace(y)}};
      else if (unknown.insert(sign).second)
        slips.add(rowPlace(y), std::string("the letter ") + sign + " in column " + std::to_string(x) +
                                   " is neither in legend.txt nor among the things");
      for (Thing thing : meant) {
        thing.x = x;
        thing.y = y;
        things.push_back(thing);
        const Kind* kind = tables.kind(thing.kind, std::string(region->name));
        if (kind && kind->hang >= 0) cells.at(x, y) = '#';
      }
    }
  }
  for (const auto& [sign, meant] : letters)
    if (!drawn.contains(sign))
      slips.add(meant[0].place, std::string("the letter ") + sign + " does not stand in the map");
  std::erase_if(holes, [&](auto hole) { return cells.at(hole.first, hole.second) == '#'; });
  fillHoles(holes);
  // Tall grass grows beside a road, whose edge would show teeth when it is cut.
  for (auto [x, y] : holes)
    if (rows[size_t(y)][size_t(x)] == '"' && cells.at(x, y) == ':') cells.at(x, y) = '.';
}

// Below a thing lies the ground that most of its neighbours have, from the outside in.
void LevelText::fillHoles(std::vector<std::pair<int, int>> holes) {
  // A pot in the corner of a room stands on its floor.
  const std::string_view beneath = region->built ? ".,:-" : ".,:;=-#%";
  while (!holes.empty()) {
    std::vector<std::pair<int, int>> rest;
    std::vector<std::pair<size_t, char>> found;
    for (size_t i = 0; i < holes.size(); i++) {
      auto [x, y] = holes[i];
      std::string around;
      for (auto [a, b] : {std::pair(-1, 0), {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}}) {
        char sign = cells.holds(x + a, y + b) ? cells.at(x + a, y + b) : 0;
        if (sign && beneath.find(sign) != beneath.npos) around += sign;
      }
      char best = 0;
      auto rank = [&](char sign) {
        return std::pair(std::count(around.begin(), around.end(), sign), sign == '.');
      };
      for (char sign : around)
        if (!best || rank(sign) > rank(best)) best = sign;
      if (best)
        found.emplace_back(i, best);
      else
        rest.push_back(holes[i]);
    }
    for (auto [i, sign] : found) cells.at(holes[i].first, holes[i].second) = sign;
    if (found.empty()) {
      for (auto [x, y] : rest) cells.at(x, y) = '.';
      return;
    }
    holes = rest;
  }
}

// A face of wood or rock hangs down inside its cells and needs room.
void LevelText::checkDepths(Slips& slips) const {
  for (auto [sign, also, least, what] :
       {std::tuple('^', "", 3, "deep wood"), std::tuple('#', "%+", 2, "high ground")}) {
    std::string_view same = also;
    for (int x = 0; x < width(); x++) {
      for (int y = 0, end; y < height(); y = std::max(end, y + 1)) {
        for (end = y; end < height(); end++)
          if (cells.at(x, end) != sign && same.find(cells.at(x, end)) == same.npos) break;
        bool horizon = y > 0 && cells.at(x, y - 1) == '`';
        if (end > y && end - y < least && y > 0 && !horizon && end < height())
          slips.add(rowPlace(y), "row " + std::to_string(y) + ", column " + std::to_string(x) + ": " + what +
                                     " must be at least " + std::to_string(least) + " cells deep, here " +
                                     std::to_string(end - y));
      }
    }
  }
}

// One that ends in a single cell hangs down like a fang.
void LevelText::checkCliffs(Slips& slips) const {
  for (std::string_view storey : {"#%+", "%"}) {
    const Mask high = where(cells, [&](char sign) { return storey.find(sign) != storey.npos; });
    for (int y = 0; y + 1 < height(); y++)
      for (int x = 0; x < width(); x++)
        if (high.at(x, y) && !high.at(x, y + 1) && !high.near(x - 1, y) && !high.near(x + 1, y) &&
            !regionAt(x, y).built && !regionAt(x, y).hedged)
          slips.add(rowPlace(y), "row " + std::to_string(y) + ", column " + std::to_string(x) +
                                     ": a cliff must end in at least 2 cells side by side");
  }
}
