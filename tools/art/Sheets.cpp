// Sheets: which drawing lies where in a texture.

#include <algorithm>

#include "art/Art.h"

namespace {

constexpr int framesInRow = 15;  // scenery of more pictures goes on in a second row

// Scenery stands in a folder of its own; everything else is called as it is.
std::string pathOf(const std::string& name) {
  for (const char* folder : {"CutScenes/", "Lights/", "LevelObjects/", "Enemies/", "Bosses/"}) {
    if (name.starts_with(folder)) return name;
  }
  return "Animations/" + name;
}

// A hit flashes: everything but the outline moves to the brightest colours. Shadows and light stay.
Picture hurt(const Picture& picture, const Palette& palette) {
  const Ink flash[6] = {palette.ink("red:1"),   palette.ink("red:4"),   palette.ink("red:5"),
                        palette.ink("cream:5"), palette.ink("cream:5"), palette.ink("cream:5")};
  const int lasting[] = {palette.find("black"), palette.find("shadow"), palette.find("glow")};
  Picture result = picture;
  for (Ink& ink : result.pixels) {
    if (ink == Empty || std::ranges::count(lasting, materialOf(ink)) > 0) continue;
    ink = flash[shadeOf(ink)];
  }
  return result;
}

bool pair(std::string_view text, char between, int& first, int& second) {
  size_t at = text.find(between);
  return at != text.npos && number(text.substr(0, at), first) && number(text.substr(at + 1), second);
}

}  // namespace

bool Meant::read(std::string_view word) {
  if (word == "cropped") return cropped = true;
  if (word == "still") return still = true;
  if (word == "over") return over = true;
  return false;
}

void Meant::check(const std::vector<Picture>& strip, const std::string& name, const Place& place,
                  Slips* flaws) const {
  if (!flaws || strip.empty()) return;
  auto worst = std::ranges::max_element(strip, {}, &Picture::lost);
  if (!cropped && worst->lost > 0) {
    flaws->add(place, name + " loses " + std::to_string(worst->lost) + " pixels at the edge of its cell " +
                          std::to_string(worst - strip.begin()) + ": make it fit, or say 'cropped'");
  }
  auto isLikeFirst = [&](const Picture& one) { return one.pixels == strip[0].pixels; };
  if (!still && strip.size() > 1 && std::ranges::all_of(strip, isLikeFirst)) {
    flaws->add(place, "all pictures of " + name + " are alike: let it move, or say 'still'");
  }
}

// sheet Enemies/Rat 168x72
// cells 28x18 @14,14
// rat.run 0,18 red=teal : 0 1 2 1'
// hurt 36
void Art::readSheet(const Lines& lines) {
  std::vector<std::string> head = words(lines[0].text);
  Sheet sheet;
  sheet.place = lines[0].place;
  auto slip = [&](const std::string& reason) { slips.add(sheet.place, reason); };
  if (head.size() < 3 || !pair(head[2], 'x', sheet.width, sheet.height) || sheet.width < 1 ||
      sheet.height < 1 || sheet.width > 4096 || sheet.height > 4096) {
    return slip("a sheet starts like 'sheet Enemies/Rat 168x72'");
  }
  for (size_t i = 3; i < head.size(); i++) {
    if (head[i].starts_with("rim=")) {
      sheet.rim = palette.material(head[i].substr(4), sheet.place);
      continue;
    }
    if (!head[i].starts_with("region=")) return slip("'" + head[i] + "' says nothing about a sheet");
    sheet.region = head[i].substr(7);
    if (!palette.hasRegion(sheet.region)) return slip("there is no region '" + sheet.region + "'");
  }
  if (!readSheetLines({lines.begin() + 1, lines.end()}, sheet, {{"w", sheet.width}, {"h", sheet.height}}, 0))
    return;
  if (!drawnSheets.emplace(head[1], sheet).second) slip("the sheet " + head[1] + " is there already");
}

bool Art::readSheetLines(const Lines& lines, Sheet& sheet, const Values& values, int depth) {
  Sheet::Row cells;
  for (Line line : lines) {
    auto slip = [&](const std::string& reason) {
      slips.add(line.place, reason);
      return false;
    };
    if (!fillIn(line.text, values)) return slip("'" + line.text + "' cannot be worked out");
    std::vector<std::string> parts = words(line.text);
    if (parts[0] != "use") {
      if (!readSheetRow(line, sheet, cells)) return false;
      continue;
    }
    // Several strips at once: "use townsman who=miller x=64 y=128".
    if (parts.size() < 2 || !recipes.contains(parts[1])) return slip("'use' needs the name of a recipe");
    if (depth > 8) return slip("the recipe " + parts[1] + " uses itself");
    Lines inner;
    Values numbers = {{"w", sheet.width}, {"h", sheet.height}};
    Dyes dyes;
    std::set<std::string> flags;
    if (!expand(line, inner, numbers, dyes, flags)) return false;
    size_t before = sheet.rows.size();
    if (!readSheetLines(inner, sheet, numbers, depth + 1)) return false;
    for (size_t i = before; i < sheet.rows.size(); i++) {
      sheet.rows[i].dyes.insert(sheet.rows[i].dyes.end(), dyes.begin(), dyes.end());
    }
  }
  return true;
}

bool Art::readSheetRow(const Line& line, Sheet& sheet, Sheet::Row& cells) {
  auto slip = [&](const std::string& reason) {
    slips.add(line.place, reason);
    return false;
  };
  size_t colon = line.text.find(" : ");
  std::vector<std::string> left = words(std::string_view(line.text).substr(0, colon)), right;
  if (colon != line.text.npos) right = words(std::string_view(line.text).substr(colon + 3));
  if (left.size() < 2) return slip("a drawing in a sheet needs a place, like 'rat.run 0,18'");
  if (left[0] == "cells") {
    cells = {};
    bool good = pair(left[1], 'x', cells.width, cells.height) && cells.width > 0 && cells.height > 0;
    if (left.size() > 2) {
      good = good && left[2][0] == '@' && anchor(left[2], line.place, cells.footX, cells.footY);
    }
    return (good && left.size() < 4) || slip("cells are given like 'cells 28x18 @14,14': size and foot");
  }
  Sheet::Row row = cells;
  row.place = line.place;
  if (left[0] == "hurt") {
    // "hurt 36", or only a part: "hurt 96 0,0 256x32".
    row = {};
    row.width = sheet.width;
    row.cells.resize(1);
    bool good = number(left[1], row.cells[0].y);
    row.height = row.cells[0].y;
    if (left.size() == 4) {
      good = good && pair(left[2], ',', row.x, row.y) && pair(left[3], 'x', row.width, row.height);
    }
    if (!good || row.width < 1 || row.height < 1) {
      return slip("a hurt copy is given like 'hurt 36': how much lower it lies");
    }
    sheet.rows.push_back(row);
    return true;
  }
  while (left.size() > 2 && row.meant.read(left.back())) left.pop_back();
  row.drawing = left[0];
  if (!pair(left[1], ',', row.x, row.y)) return slip("'" + left[1] + "' is no place like 0,18");
  size_t next = 2;
  int width, height, count;
  if (left.size() > 2 && sizeInName("-" + left[2], width, height, count)) {
    // Made for this place: "boulder 0,64 32x28x1 of=slate".
    std::string use = "use " + left[0];
    for (next = 3; next < left.size(); next++) use += " " + left[next];
    row.drawing = "#" + std::to_string(stacks.size());
    row.fills = true;
    row.width = row.height = 0;
    row.footX = -1;
    readStack({{line.place, "anim " + row.drawing + " " + std::to_string(width) + "x" +
                                std::to_string(height) + " " + std::to_string(count)},
               {line.place, use}});
    if (!stacks.contains(row.drawing)) return false;
  }
  if (!has(row.drawing)) return slip("nothing is called '" + row.drawing + "'");
  for (; next < left.size(); next++) {
    if (left[next] == "down") {
      row.down = true;
    } else if (left[next] == "flip") {
      row.flip = true;
    } else if (left[next] == "hurt") {
      row.hurt = true;
    } else if (!dye(left[next], line.place, row.dyes)) {
      return slip("'" + left[next] + "' says nothing about a drawing in a sheet");
    }
  }
  for (std::string word : right) {
    Sheet::Cell cell;
    cell.none = word == "-";
    if (size_t at = word.find('@'); at != word.npos) {
      if (!pair(std::string_view(word).substr(at + 1), ',', cell.x, cell.y)) {
        return slip("'" + word + "' moves to no place: it must be like 2@3,-1");
      }
      word.resize(at);
    }
    if (word.ends_with('\'')) {
      cell.flip = true;
      word.pop_back();
    }
    if (!cell.none && !number(word, cell.frame)) return slip("'" + word + "' is no number of a picture");
    row.cells.push_back(cell);
  }
  sheet.rows.push_back(row);
  return true;
}

std::vector<std::string> Art::drawings() const {
  std::vector<std::string> names;
  for (const auto& [name, stack] : stacks) names.push_back(name);
  for (const auto& [name, piece] : pieces) names.push_back(name);
  return names;
}

std::vector<std::string> Art::sheets() const {
  std::vector<std::string> names;
  for (const auto& [name, sheet] : drawnSheets) names.push_back(name);
  int width, height, count;
  for (const auto& [name, stack] : stacks) {
    if (name.find('/') != name.npos && sizeInName(name, width, height, count)) names.push_back(pathOf(name));
  }
  std::sort(names.begin(), names.end());
  return names;
}

Image Art::sheet(const std::string& name, Slips* flaws) const {
  auto found = drawnSheets.find(name);
  if (found == drawnSheets.end()) {
    std::string stack = name.starts_with("Animations/") ? name.substr(11) : name;
    int width = 1, height = 1, count = 1;
    if (!stacks.contains(stack) || !sizeInName(stack, width, height, count)) return {};
    std::vector<Picture> pictures = frames(stack);
    stacks.at(stack).meant.check(pictures, stack, stacks.at(stack).place, flaws);
    Picture all(width * std::min(count, framesInRow), height * ((count + framesInRow - 1) / framesInRow));
    for (int i = 0; i < count; i++) {
      const Picture& one = pictures[size_t(i) % pictures.size()];
      all.draw(one, i % framesInRow * width, i / framesInRow * height);
    }
    auto region = folderRegions.find(stack.substr(0, stack.find('/')));
    return palette.colour(all, region == folderRegions.end() ? "" : region->second);
  }
  const Sheet& sheet = found->second;
  Picture all(sheet.width, sheet.height);
  std::vector<Picture::Box> cellsTaken;
  for (const Sheet::Row& row : sheet.rows) {
    if (row.drawing.empty()) {
      all.draw(hurt(all.part(row.x, row.y, row.width, row.height), palette), row.x, row.y + row.cells[0].y);
      continue;
    }
    std::vector<Sheet::Cell> cells = row.cells;
    if (cells.empty()) {
      int count = stacks.contains(row.drawing) ? stacks.at(row.drawing).count : 1;
      for (int i = 0; i < count; i++) cells.push_back({i});
    }
    int x = row.x, y = row.y;
    std::vector<Picture> strip;
    for (const Sheet::Cell& cell : cells) {
      Drawing drawn = drawing(row.drawing, cell.frame, row.dyes);
      if (row.hurt) drawn.picture = hurt(drawn.picture, palette);
      if (sheet.rim >= 0) drawn.picture = drawn.picture.shaded(-1).rimmed(sheet.rim);
      if (row.flip != cell.flip) {
        drawn.picture = drawn.picture.mirrored();
        drawn.x = drawn.picture.width - 1 - drawn.x;
      }
      int width = row.width ? row.width : drawn.picture.width,
          height = row.height ? row.height : drawn.picture.height;
      if (!cell.none) {
        // Through a picture of the cell's size, so that nothing reaches into the next one.
        Picture one(width, height);
        bool foot = row.footX >= 0;
        int left = cell.x + (foot ? row.footX - drawn.x : 0), top = cell.y + (foot ? row.footY - drawn.y : 0);
        one.draw(drawn.picture, left, top);
        one.lost = drawn.picture.lost + one.wouldLose(drawn.picture, left, top);
        int bare = std::max(drawn.picture.bare, one.wouldBare(drawn.picture, left, top));
        if (flaws && bare > 3 && !row.fills && !row.meant.cropped) {
          flaws->add(row.place, row.drawing + " ends without an outline at the edge of its cell " +
                                    std::to_string(strip.size()) + ": make it fit, or say 'cropped'");
        }
        // In the very same cell it is a layer.
        const Picture::Box taken{x, y, width, height};
        if (flaws && !row.meant.over && all.wouldHide(one, x, y) &&
            std::ranges::find(cellsTaken, taken) == cellsTaken.end()) {
          flaws->add(row.place, row.drawing + " hides a part of what is at " + std::to_string(x) + "," +
                                    std::to_string(y) + " in " + name + ": move it, or say 'over'");
        }
        cellsTaken.push_back(taken);
        all.draw(one, x, y);
        strip.push_back(one);
      }
      (row.down ? y : x) += row.down ? height : width;
    }
    row.meant.check(strip, name, row.place, flaws);
  }
  return palette.colour(all, sheet.region);
}
