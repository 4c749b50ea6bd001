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

// A hit flashes: everything but the outline moves to the brightest colours. Shadows stay.
Picture hurt(const Picture& picture, const Palette& palette) {
  const Ink flash[6] = {palette.ink("red:1"),   palette.ink("red:4"),   palette.ink("red:5"),
                        palette.ink("cream:5"), palette.ink("cream:5"), palette.ink("cream:5")};
  int shadow = palette.find("shadow");
  Picture result = picture;
  for (Ink& ink : result.pixels) {
    if (ink != Empty && materialOf(ink) != shadow) ink = flash[shadeOf(ink)];
  }
  return result;
}

bool pair(std::string_view text, char between, int& first, int& second) {
  size_t at = text.find(between);
  return at != text.npos && number(text.substr(0, at), first) && number(text.substr(at + 1), second);
}

}  // namespace

// sheet Enemies/Rat 168x72
// cells 28x18 @14,14
// rat.run 0,18 red=teal : 0 1 2 1'
// hurt 36
void Art::readSheet(const Lines& lines) {
  std::vector<std::string> head = words(lines[0].text);
  Sheet sheet;
  sheet.place = lines[0].place;
  auto slip = [&](const Line& line, const std::string& reason) { slips.add(line.place, reason); };
  if (head.size() < 3 || !pair(head[2], 'x', sheet.width, sheet.height) || sheet.width < 1 ||
      sheet.height < 1 || sheet.width > 4096 || sheet.height > 4096) {
    return slip(lines[0], "a sheet starts like 'sheet Enemies/Rat 168x72'");
  }
  for (size_t i = 3; i < head.size(); i++) {
    if (!head[i].starts_with("region="))
      return slip(lines[0], "'" + head[i] + "' says nothing about a sheet");
    sheet.region = head[i].substr(7);
    if (!palette.hasRegion(sheet.region)) return slip(lines[0], "there is no region '" + sheet.region + "'");
  }
  Values values = {{"w", sheet.width}, {"h", sheet.height}};
  Sheet::Row cells;
  for (size_t i = 1; i < lines.size(); i++) {
    Line line = lines[i];
    if (!fillIn(line.text, values)) return slip(line, "'" + line.text + "' cannot be worked out");
    size_t colon = line.text.find(" : ");
    std::vector<std::string> left = words(std::string_view(line.text).substr(0, colon));
    if (left.size() < 2) return slip(line, "a drawing in a sheet needs a place, like 'rat.run 0,18'");
    if (left[0] == "cells") {
      cells = {};
      bool good = pair(left[1], 'x', cells.width, cells.height) && cells.width > 0 && cells.height > 0;
      if (left.size() > 2)
        good = good && left[2][0] == '@' && anchor(left[2], line.place, cells.footX, cells.footY);
      if (!good || left.size() > 3)
        return slip(line, "cells are given like 'cells 28x18 @14,14': size and foot");
      continue;
    }
    Sheet::Row row = cells;
    row.place = line.place;
    if (left[0] == "hurt") {
      // "hurt 36", or only a part: "hurt 96 0,0 256x32".
      row.drawing.clear();
      row.footX = -1;
      row.x = row.y = 0;
      row.width = sheet.width;
      row.cells.resize(1);
      bool good = number(left[1], row.cells[0].y);
      row.height = row.cells[0].y;
      if (left.size() == 4) {
        good = good && pair(left[2], ',', row.x, row.y) && pair(left[3], 'x', row.width, row.height);
      }
      if (!good) return slip(line, "a hurt copy is given like 'hurt 36': how much lower it lies");
      sheet.rows.push_back(row);
      continue;
    }
    row.drawing = left[0];
    if (!has(left[0])) return slip(line, "nothing is called '" + left[0] + "'");
    if (!pair(left[1], ',', row.x, row.y)) return slip(line, "'" + left[1] + "' is no place like 0,18");
    for (size_t k = 2; k < left.size(); k++) {
      if (left[k] == "down") {
        row.down = true;
      } else if (left[k] == "flip") {
        row.flip = true;
      } else if (left[k] == "hurt") {
        row.hurt = true;
      } else if (!dye(left[k], line.place, row.dyes)) {
        return slip(line, "'" + left[k] + "' says nothing about a drawing in a sheet");
      }
    }
    std::vector<std::string> right;
    if (colon != line.text.npos) right = words(std::string_view(line.text).substr(colon + 3));
    for (std::string word : right) {
      Sheet::Cell cell;
      cell.none = word == "-";
      if (size_t at = word.find('@'); at != word.npos) {
        if (!pair(std::string_view(word).substr(at + 1), ',', cell.x, cell.y)) {
          return slip(line, "'" + word + "' moves to no place: it must be like 2@3,-1");
        }
        word.resize(at);
      }
      if (word.ends_with('\'')) {
        cell.flip = true;
        word.pop_back();
      }
      if (!cell.none && !number(word, cell.frame))
        return slip(line, "'" + word + "' is no number of a picture");
      row.cells.push_back(cell);
    }
    sheet.rows.push_back(row);
  }
  if (!drawnSheets.emplace(head[1], sheet).second)
    slip(lines[0], "the sheet " + head[1] + " is there already");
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

Image Art::sheet(const std::string& name) const {
  auto found = drawnSheets.find(name);
  if (found == drawnSheets.end()) {
    std::string stack = name.starts_with("Animations/") ? name.substr(11) : name;
    int width = 1, height = 1, count = 1;
    if (!stacks.contains(stack) || !sizeInName(stack, width, height, count)) return {};
    std::vector<Picture> pictures = frames(stack);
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
    for (const Sheet::Cell& cell : cells) {
      Drawing drawn = drawing(row.drawing, cell.frame, row.dyes);
      if (row.hurt) drawn.picture = hurt(drawn.picture, palette);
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
        one.draw(drawn.picture, cell.x + (foot ? row.footX - drawn.x : 0),
                 cell.y + (foot ? row.footY - drawn.y : 0));
        all.draw(one, x, y);
      }
      (row.down ? y : x) += row.down ? height : width;
    }
  }
  return palette.colour(all, sheet.region);
}
