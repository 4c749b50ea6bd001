#include "art/Art.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace {

// The letter groups of a piece; the first letter of each is the outline shade.
constexpr std::string_view letters[6] = {"012345", "Aabcde", "Ffghij", "Kklmno", "Ppqrst", "Uuvwxy"};
constexpr std::string_view groupNames = "1afkpu";
constexpr int mostPixels = 4096;

// Groups stand in `Dyes` as negative numbers beside the materials.
constexpr int groupKey(int group) { return -1 - group; }

int groupOf(const std::string& name) {
  size_t at = name.size() == 1 ? groupNames.find(name[0]) : groupNames.npos;
  return at == groupNames.npos ? -1 : int(at);
}

int dyed(int key, int otherwise, const Dyes& dyes) {
  for (auto dye = dyes.rbegin(); dye != dyes.rend(); ++dye) {
    if (dye->first == key) return dye->second;
  }
  return otherwise;
}

Dyes joined(const Dyes& first, const Dyes& second) {
  Dyes all = first;
  all.insert(all.end(), second.begin(), second.end());
  return all;
}

bool pair(std::string_view text, char between, int& first, int& second) {
  size_t at = text.find(between);
  return at != text.npos && number(text.substr(0, at), first) && number(text.substr(at + 1), second);
}

void replaceAll(std::string& text, const std::string& what, const std::string& by) {
  for (size_t at = text.find(what); at != text.npos; at = text.find(what, at + by.size())) {
    text.replace(at, what.size(), by);
  }
}

}  // namespace

void Art::load(const std::string& folder) {
  std::vector<std::string> files;
  std::error_code error;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
    if (entry.path().extension() == ".art") files.push_back(entry.path().string());
  }
  if (error) slips.add({folder, 0}, error.message());
  std::sort(files.begin(), files.end());
  for (const std::string& file : files) {
    std::ifstream stream(file, std::ios::binary);
    std::stringstream text;
    if (!(text << stream.rdbuf())) slips.add({file, 0}, "could not be read, or is empty");
    read(text.str(), file);
  }
}

// A block is a line that says what follows, and all lines up to the next empty one.
void Art::read(std::string_view text, const std::string& file) {
  Lines block;
  std::string rig;
  auto endBlock = [&] {
    if (block.empty()) return;
    std::string kind = words(block[0].text)[0];
    if (kind == "piece") readPiece(block);
    if (kind == "frames") readFrames(block);
    if (kind == "font") readFont(block);
    if (kind == "anim" || kind == "make") readStack(block);
    block.clear();
  };
  int number = 0;
  for (std::string& line : split(text, '\n')) {
    Place place{file, ++number};
    std::vector<std::string> parts = words(line);
    if (!rig.empty()) {
      if (parts.size() == 1 && parts[0] == "end") {
        rig.clear();
      } else {
        rigs[rig].push_back({place, line});
      }
    } else if (parts.empty()) {
      endBlock();
    } else if (!block.empty()) {
      if (!parts[0].starts_with("//")) block.push_back({place, line});
    } else if (parts[0].starts_with("//")) {
      continue;
    } else if (parts[0] == "ramp" && parts.size() > 1) {
      palette.colours("", parts[1], {parts.begin() + 2, parts.end()}, place, slips);
    } else if (parts[0] == "region" && parts.size() > 2) {
      palette.colours(parts[1], parts[2], {parts.begin() + 3, parts.end()}, place, slips);
    } else if (parts[0] == "person" && parts.size() > 2) {
      people.push_back({place, line});
    } else if (parts[0] == "rig" && parts.size() == 2) {
      rig = parts[1];
      rigs[rig].clear();
    } else if (parts.size() > 1 && (parts[0] == "piece" || parts[0] == "frames" || parts[0] == "font" ||
                                    parts[0] == "anim" || parts[0] == "make")) {
      block.push_back({place, line});
    } else {
      slips.add(place,
                "a drawing starts with piece, frames, make, anim, person, rig, font, ramp or region "
                "and a name, not with '" +
                    parts[0] + "'");
    }
  }
  endBlock();
  if (!rig.empty()) slips.add({file, number}, "the rig " + rig + " has no 'end'");
}

void Art::finish() {
  for (const Line& line : people) readPerson(line);
  people.clear();
  palette.check(slips);
  checkLayers();
}

bool Art::anchor(const std::string& word, const Place& place, int& x, int& y) {
  if (pair(std::string_view(word).substr(1), ',', x, y)) return true;
  slips.add(place, "'" + word + "' is no anchor like @7,10");
  return false;
}

bool Art::dye(std::string_view text, const Place& place, Dyes& into) {
  size_t at = text.find('=');
  std::string name(text.substr(0, at)), by(text.substr(at + 1));
  if (at == text.npos || name.empty() || by.empty()) return false;
  int group = groupOf(name);
  into.emplace_back(group >= 0 ? groupKey(group) : palette.material(name, place),
                    palette.material(by, place));
  return true;
}

void Art::add(const std::string& name, Piece piece) {
  size_t width = 0;
  for (const std::string& row : piece.rows) width = std::max(width, row.size());
  if (width == 0) {
    slips.add(piece.place, name + " has no rows");
    return;
  }
  for (size_t i = 0; i < piece.rows.size(); i++) {
    const std::string& row = piece.rows[i];
    std::string where = name + ", row " + std::to_string(i + 1) + " '" + row + "': ";
    if (row.size() != width) {
      slips.add(piece.place,
                where + std::to_string(row.size()) + " pixels, but another row has " + std::to_string(width));
    }
    for (char letter : row) {
      if (std::string_view(".#@W~").find(letter) != std::string_view::npos) continue;
      size_t group = 0;
      while (group < 6 && letters[group].find(letter) == std::string_view::npos) group++;
      if (group == 6) {
        slips.add(piece.place, where + "'" + letter + "' is no letter of a drawing");
      } else if (piece.groups[group] < 0) {
        slips.add(piece.place,
                  where + "the letter " + letter + " needs a material: " + groupNames[group] + "=...");
      }
    }
    piece.rows[i].resize(width, '.');
  }
  auto [before, added] = pieces.emplace(name, piece);
  if (!added) {
    slips.add(piece.place, name + " is drawn already in " + before->second.place.file + ", line " +
                               std::to_string(before->second.place.line));
  }
}

void Art::readPiece(const Lines& lines) {
  std::vector<std::string> head = words(lines[0].text);
  Piece piece;
  piece.place = lines[0].place;
  piece.groups[4] = palette.material("boots", piece.place);
  piece.groups[5] = palette.material("steel", piece.place);
  int mirror = 0;
  for (size_t i = 2; i < head.size(); i++) {
    const std::string& word = head[i];
    int group = groupOf(word.substr(0, word.find('=')));
    if (word[0] == '@') {
      anchor(word, piece.place, piece.x, piece.y);
    } else if (group >= 0 && word.size() > 2) {
      piece.groups[group] = palette.material(word.substr(2), piece.place);
    } else if (word == "mirror" || word == "mirror1") {
      mirror = word == "mirror" ? 1 : 2;
    } else {
      slips.add(piece.place, "'" + word + "' says nothing about a piece");
    }
  }
  for (size_t i = 1; i < lines.size(); i++) {
    std::vector<std::string> parts = words(lines[i].text);
    std::string row = parts[0];
    if (parts.size() > 1) slips.add(lines[i].place, "a row has no blanks: empty pixels are points");
    // The right half is the left one; with mirror1 they share the column in the middle.
    if (mirror) row.append(row.rbegin() + (mirror - 1), row.rend());
    piece.rows.push_back(row);
  }
  add(head[1], piece);
}

// Variants drawn side by side.
void Art::readFrames(const Lines& lines) {
  std::vector<std::string> head = words(lines[0].text), names;
  std::string rest;
  for (size_t i = 2; i < head.size(); i++) {
    if (head[i][0] == '@' || head[i].find('=') != head[i].npos || head[i].starts_with("mirror")) {
      rest += " " + head[i];
    } else {
      names.push_back(head[i]);
    }
  }
  std::vector<Lines> variants;
  for (const std::string& name : names) {
    variants.push_back({{lines[0].place, "piece " + head[1] + "." + name + rest}});
  }
  for (size_t i = 1; i < lines.size(); i++) {
    std::vector<std::string> rows = words(lines[i].text);
    if (rows.size() != names.size()) {
      slips.add(lines[i].place, head[1] + " has " + std::to_string(names.size()) +
                                    " pictures side by side, but " + std::to_string(rows.size()) +
                                    " rows stand here");
      return;
    }
    for (size_t k = 0; k < rows.size(); k++) variants[k].push_back({lines[i].place, rows[k]});
  }
  for (const Lines& variant : variants) readPiece(variant);
}

void Art::readFont(const Lines& lines) {
  std::vector<std::string> head = words(lines[0].text);
  std::string_view characters = head.size() == 3 ? std::string_view(head[2]) : "";
  for (size_t i = 1; i < lines.size(); i++) {
    std::vector<std::string> rows = words(lines[i].text);
    if (rows.size() != characters.size()) {
      slips.add(lines[i].place, "a row of " + std::to_string(characters.size()) + " letters has " +
                                    std::to_string(rows.size()) + " parts");
      return;
    }
    for (size_t k = 0; k < rows.size(); k++) glyphs[characters[k]].push_back(rows[k]);
  }
}

void Art::readStack(const Lines& lines) {
  std::vector<std::string> head = words(lines[0].text);
  Stack stack;
  stack.place = lines[0].place;
  size_t next = 3;
  bool good = head.size() >= next && pair(head[2], 'x', stack.width, stack.height) && stack.width > 0 &&
              stack.height > 0 && stack.width <= mostPixels && stack.height <= mostPixels;
  if (head[0] == "anim") {
    good = good && head.size() > next && number(head[next], stack.count) && stack.count > 0 &&
           stack.count <= 256;
    next++;
  }
  if (!good) {
    slips.add(stack.place, head[0] == "anim"
                               ? "an anim starts like 'anim hen.walk 24x20 4': size and pictures"
                               : "a make starts like 'make bush 28x20': a size");
    return;
  }
  bool person = stack.width == 32 && stack.height == 32;
  stack.x = person ? 16 : stack.width / 2;
  stack.y = person ? 26 : stack.height - 1;
  for (size_t i = next; i < head.size(); i++) {
    if (head[i][0] == '@') {
      anchor(head[i], stack.place, stack.x, stack.y);
    } else if (head[i] == "flip") {
      stack.flip = true;
    } else if (head[i] == "noline") {
      stack.outline = false;
    } else if (!dye(head[i], stack.place, stack.dyes)) {
      slips.add(stack.place, "'" + head[i] + "' says nothing about an anim");
    }
  }
  for (size_t i = 1; i < lines.size(); i++) {
    if (!readLayer(lines[i], stack)) return;
  }
  auto [before, added] = stacks.emplace(head[1], stack);
  if (!added) {
    slips.add(stack.place, head[1] + " is made already in " + before->second.place.file + ", line " +
                               std::to_string(before->second.place.line));
  }
}

// "piece x,y flags : one variant a picture", or "track name : one offset a picture".
bool Art::readLayer(const Line& line, Stack& stack) {
  size_t colon = line.text.find(" : ");
  std::vector<std::string> left = words(std::string_view(line.text).substr(0, colon));
  std::vector<std::string> right;
  if (colon != line.text.npos) right = words(std::string_view(line.text).substr(colon + 3));
  if (right.empty()) right.push_back("*");
  auto slip = [&](const std::string& reason) {
    slips.add(line.place, reason);
    return false;
  };
  if (left.size() < 2) return slip("a layer needs a piece and a position, like 'hen.1 8,13'");
  if (left[0] == "track") {
    auto& track = stack.tracks[left[1]];
    for (int i = 0; i < stack.count; i++) {
      const std::string& word = right[i % right.size()];
      int x, y;
      if (!pair(word, ',', x, y)) return slip("'" + word + "' is no offset like 0,-1");
      track.emplace_back(x, y);
    }
    return true;
  }
  Layer layer;
  layer.place = line.place;
  layer.base = left[0];
  if (!pair(left[1], ',', layer.x, layer.y)) return slip("'" + left[1] + "' is no position like 16,20");
  for (size_t i = 2; i < left.size(); i++) {
    if (!readFlag(left[i], line.place, layer)) return slip("'" + left[i] + "' says nothing about a layer");
  }
  for (int i = 0; i < stack.count; i++) {
    std::string word = right[i % right.size()];
    Variant variant;
    variant.none = word == "-";
    if (size_t at = word.find('@'); at != word.npos) {
      if (!pair(std::string_view(word).substr(at + 1), ',', variant.x, variant.y)) {
        return slip("'" + word + "' moves to no place: it must be like 2@3,-1");
      }
      word.resize(at);
    }
    if (word.ends_with('\'')) {
      variant.flip = true;
      word.pop_back();
    }
    if (word != "*") variant.name = word;
    layer.variants.push_back(variant);
  }
  stack.layers.push_back(layer);
  return true;
}

bool Art::readFlag(const std::string& flag, const Place& place, Layer& layer) {
  if (flag[0] == '+') return layer.tracks.push_back(flag.substr(1)), true;
  if (flag == "dark") return layer.dark = true;
  if (flag == "flip") return layer.flip = true;
  if (flag == "under") return layer.under = true;
  if (flag == "top") return layer.top = true;
  if (flag == "line") return layer.line = 0, true;
  if (flag == "soft") return layer.line = 1, true;
  if (flag.starts_with("tile*")) {
    return pair(std::string_view(flag).substr(5), 'x', layer.width, layer.height) && layer.width > 0 &&
           layer.height > 0 && layer.width <= mostPixels && layer.height <= mostPixels;
  }
  const std::pair<std::string_view, int*> numbers[] = {{"strip*", &layer.strip},
                                                       {"skip*", &layer.skip},
                                                       {"slope*", &layer.slope},
                                                       {"shear*", &layer.shear},
                                                       {"rise*", &layer.rise}};
  for (auto [name, into] : numbers) {
    if (flag.starts_with(name)) {
      return number(std::string_view(flag).substr(name.size()), *into) && std::abs(*into) <= mostPixels;
    }
  }
  return dye(flag, place, layer.dyes);
}

// "person NAME rig=R part=value ... material=material ...": one line fills in a whole rig.
void Art::readPerson(const Line& line) {
  std::vector<std::string> head = words(line.text);
  std::vector<std::pair<std::string, std::string>> values;
  std::string dyes, rig;
  for (size_t i = 2; i < head.size(); i++) {
    size_t at = head[i].find('=');
    if (at == head[i].npos) {
      slips.add(line.place, "'" + head[i] + "' is no choice like hat=straw");
      return;
    }
    std::string name = head[i].substr(0, at), value = head[i].substr(at + 1);
    if (name == "rig") rig = value;
    if (int number = palette.find(name); number >= 0 && palette.coloured(number)) dyes += " " + head[i];
    values.emplace_back(name, value);
  }
  if (!rigs.contains(rig)) {
    slips.add(line.place, "there is no rig '" + rig + "'");
    return;
  }
  std::string text;
  for (const Line& part : rigs[rig]) {
    std::string filled = part.text;
    bool left = false;
    for (const auto& [name, value] : values) {
      if (filled.find("$" + name) == filled.npos) continue;
      if (value == "-") left = true;
      replaceAll(filled, "$" + name, value);
    }
    if (filled.find("$name") != filled.npos) {
      replaceAll(filled, "$name", head[1]);
      filled += dyes;
    }
    if (!left) text += filled + "\n";
  }
  read(text, line.place.file + ":" + std::to_string(line.place.line) + ": " + head[1]);
}

std::vector<std::string> Art::middles(const std::string& name) const {
  std::vector<std::string> found;
  for (const char* end : {".m", ".m2", ".m3"}) {
    if (pieces.contains(name + end)) found.push_back(name + end);
  }
  return found;
}

void Art::checkLayers() {
  for (const auto& [name, stack] : stacks) {
    for (const Layer& layer : stack.layers) {
      for (const std::string& track : layer.tracks) {
        if (!stack.tracks.contains(track)) slips.add(layer.place, name + " has no track '" + track + "'");
      }
      for (const Variant& variant : layer.variants) {
        if (variant.none) continue;
        std::string wanted = variant.name.empty() ? layer.base : layer.base + "." + variant.name;
        bool there = layer.strip   ? !middles(wanted).empty()
                     : layer.width ? pieces.contains(wanted)
                                   : has(wanted);
        if (!there) slips.add(layer.place, "nothing is called '" + wanted + "'");
      }
    }
  }
}

const Piece* Art::piece(const std::string& name) const {
  auto at = pieces.find(name);
  return at == pieces.end() ? nullptr : &at->second;
}

Picture Art::picture(const Piece& piece, const Dyes& dyes) const {
  int materials[6], ink = palette.find("ink");
  for (int group = 0; group < 6; group++) {
    int material = dyed(groupKey(group), piece.groups[group], dyes);
    materials[group] = dyed(material, material, dyes);
  }
  Picture result(piece.width(), piece.height());
  for (int y = 0; y < result.height; y++) {
    for (int x = 0; x < result.width; x++) {
      char letter = piece.rows[y][x];
      Ink& pixel = result.at(x, y);
      if (letter == '.') continue;
      if (letter == '#') pixel = inkOf(ink, 0);
      if (letter == '@') pixel = inkOf(ink, 1);
      if (letter == 'W') pixel = inkOf(ink, 5);
      if (letter == '~') pixel = Hole;
      for (int group = 0; group < 6; group++) {
        size_t shade = letters[group].find(letter);
        if (shade != std::string_view::npos) pixel = inkOf(materials[group], int(shade));
      }
    }
  }
  return result;
}

std::vector<Picture> Art::frames(const std::string& name, const Dyes& dyes) const {
  std::vector<Picture> result;
  if (auto at = stacks.find(name); at != stacks.end()) {
    for (int i = 0; i < at->second.count; i++) result.push_back(frame(at->second, i, dyes, true));
  } else if (pieces.contains(name)) {
    result.push_back(drawing(name, 0, dyes).picture);
  }
  return result;
}

Drawing Art::drawing(const std::string& name, int number, const Dyes& dyes) const {
  if (auto at = stacks.find(name); at != stacks.end()) {
    const Stack& stack = at->second;
    return {frame(stack, number % stack.count, dyes, true), stack.x, stack.y};
  }
  const Piece* found = piece(name);
  if (!found) return {};
  Picture result(found->width() + 2, found->height() + 2);
  result.draw(picture(*found, dyes), 1, 1);
  return {result.outlined(), found->x + 1, found->y + 1};
}

Picture Art::frame(const Stack& stack, int number, const Dyes& dyes, bool outline, int depth) const {
  Picture result(stack.width, stack.height);
  Dyes all = joined(stack.dyes, dyes);
  for (bool top : {false, true}) {
    for (const Layer& layer : stack.layers) {
      const Variant& variant = layer.variants[number];
      if (layer.top != top || variant.none) continue;
      int x = layer.x + variant.x, y = layer.y + variant.y;
      for (const std::string& track : layer.tracks) {
        x += stack.tracks.at(track)[number].first;
        y += stack.tracks.at(track)[number].second;
      }
      std::string name = variant.name.empty() ? layer.base : layer.base + "." + variant.name;
      drawLayer(result, layer, name, x, y, layer.flip != variant.flip, joined(all, layer.dyes), number,
                depth);
    }
    if (!top && outline && stack.outline) result = result.outlined();
  }
  return stack.flip ? result.mirrored() : result;
}

void Art::drawLayer(Picture& into, const Layer& layer, const std::string& name, int x, int y, bool flip,
                    const Dyes& dyes, int number, int depth) const {
  Picture picture;
  if (layer.strip) {
    picture = strip(layer, name, y, dyes);
  } else if (layer.width) {
    picture = repeated(layer, pieces.at(name), dyes);
    if (flip) picture = picture.mirrored();
  } else {
    int anchorX, anchorY;
    if (const Piece* found = piece(name)) {
      picture = this->picture(*found, dyes);
      anchorX = found->x;
      anchorY = found->y;
    } else {
      // A stack in a stack; one that contains itself ends here.
      const Stack& stack = stacks.at(name);
      if (depth > 8) return;
      picture = frame(stack, number % stack.count, dyes, false, depth + 1);
      anchorX = stack.x;
      anchorY = stack.y;
    }
    if (flip) {
      picture = picture.mirrored();
      anchorX = picture.width - 1 - anchorX;
    }
    x -= anchorX;
    y -= anchorY;
  }
  if (layer.dark) picture = picture.shaded(-1);
  if (layer.line < 0) {
    into.draw(picture, x, y, layer.under);
    return;
  }
  // Its own line lies only over what is below, so that the outside stays one pixel thick.
  Picture own(into.width, into.height);
  own.draw(picture, x, y);
  Picture lined = own.outlined(layer.line);
  for (size_t i = 0; i < own.pixels.size(); i++) {
    if (own.pixels[i] == Empty && into.pixels[i] == Empty) lined.pixels[i] = Empty;
  }
  into.draw(lined, 0, 0, layer.under);
}

// Left end, a number of middles, right end.
Picture Art::strip(const Layer& layer, const std::string& name, int y, const Dyes& dyes) const {
  std::vector<std::string> middle = middles(name), row;
  if (pieces.contains(name + ".l")) row.push_back(name + ".l");
  for (int i = 0; i < layer.strip; i++) {
    row.push_back(middle[size_t(std::abs(i * 7 + y * 5 + i * i * 3)) % middle.size()]);
  }
  if (pieces.contains(name + ".r")) row.push_back(name + ".r");
  int width = 0, height = 0;
  for (const std::string& part : row) {
    width += pieces.at(part).width();
    height = std::max(height, pieces.at(part).height());
  }
  Picture result(width, height);
  width = 0;
  for (const std::string& part : row) {
    result.draw(picture(pieces.at(part), dyes), width, 0);
    width += pieces.at(part).width();
  }
  return result;
}

Picture Art::repeated(const Layer& layer, const Piece& piece, const Dyes& dyes) const {
  Picture tile = picture(piece, dyes), result(layer.width, layer.height);
  int width = layer.width, height = layer.height;
  for (int y = 0; y < height; y++) {
    // Narrower towards the top on both sides, for roofs.
    int cut = height > 1 ? layer.slope * (height - 1 - y) / (height - 1) : 0;
    for (int x = cut; x < width - cut; x++) {
      result.at(x, y) = tile.at(((x + layer.skip) % width) % tile.width, y % tile.height);
    }
  }
  if (int shear = std::abs(layer.shear)) {  // pushed to the right towards the top, or to the left
    Picture pushed(width + shear, height);
    for (int y = 0; y < height; y++) {
      int by = height > 1 ? shear * (height - 1 - y) / (height - 1) : 0;
      if (layer.shear < 0) by = shear - by;
      for (int x = 0; x < width; x++) pushed.at(by + x, y) = result.at(x, y);
    }
    result = pushed;
    width = result.width;
  }
  if (int rise = std::abs(layer.rise)) {  // pushed up towards the right, or down
    Picture pushed(width, height + rise);
    for (int x = 0; x < width; x++) {
      int by = width > 1 ? rise * x / (width - 1) : 0;
      if (layer.rise > 0) by = rise - by;
      for (int y = 0; y < height; y++) pushed.at(x, by + y) = result.at(x, y);
    }
    result = pushed;
  }
  return result;
}

Picture Art::framed(const Piece& piece, int width, int height, const Dyes& dyes) const {
  Picture drawn = picture(piece, dyes), result(width, height);
  int corner = drawn.height / 3;
  auto from = [&](int at, int size, int drawnSize) {
    if (at < corner) return at;
    return at >= size - corner ? drawnSize - (size - at) : corner + (at - corner) % corner;
  };
  for (int y = 0; y < height; y++) {
    for (int x = 0; x < width; x++) {
      result.at(x, y) = drawn.ink(from(x, width, drawn.width), from(y, height, drawn.height));
    }
  }
  return result;
}

int Art::write(Picture& into, std::string_view text, int x, int y, Ink ink, Ink shadow) const {
  for (char letter : text) {
    auto glyph = glyphs.find(letter);
    if (glyph == glyphs.end()) {
      x += 3;
      continue;
    }
    const std::vector<std::string>& rows = glyph->second;
    for (int row = 0; row < int(rows.size()); row++) {
      for (int column = 0; column < int(rows[row].size()); column++) {
        if (rows[row][column] != '#') continue;
        int atX = x + column, atY = y + row;
        if (shadow != Empty && into.holds(atX, atY + 1) && into.at(atX, atY + 1) != ink) {
          into.at(atX, atY + 1) = shadow;
        }
        if (into.holds(atX, atY)) into.at(atX, atY) = ink;
      }
    }
    x += int(rows[0].size()) + 1;
  }
  return x;
}
