#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

#include "art/Art.h"
#include "art/Letters.h"

namespace {

constexpr int mostPixels = 4096;

bool pair(std::string_view text, char between, int& first, int& second) {
  size_t at = text.find(between);
  return at != text.npos && number(text.substr(0, at), first) && number(text.substr(at + 1), second);
}

// "20x14"
bool size(std::string_view text, int& width, int& height) {
  return pair(text, 'x', width, height) && width > 0 && height > 0 && width <= mostPixels &&
         height <= mostPixels;
}

// The same in a recipe, where a part may vanish from a small picture.
bool sizeOrNothing(std::string_view text, int& width, int& height, bool& nothing) {
  if (size(text, width, height)) return true;
  if (!pair(text, 'x', width, height) || width > mostPixels || height > mostPixels) return false;
  return nothing = true;
}

// Puts a choice where "$name" stands, as a whole word. False if it stands nowhere.
bool choose(std::string& text, const std::string& name, const std::string& choice) {
  bool found = false;
  std::string what = "$" + name;
  for (size_t at = text.find(what); at != text.npos; at = text.find(what, at)) {
    size_t end = at + what.size();
    if (end < text.size() && std::isalnum(static_cast<unsigned char>(text[end]))) {
      at = end;
      continue;
    }
    text.replace(at, what.size(), choice);
    at += choice.size();
    found = true;
  }
  return found;
}

}  // namespace

// What a block of lines can start with.
constexpr std::string_view blocks[] = {"piece", "frames", "font",    "chart", "anim",
                                       "make",  "recipe", "scenery", "sheet"};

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
    if (kind == "chart") readChart(block);
    if (kind == "anim" || kind == "make") waiting.push_back(block);
    if (kind == "recipe") recipes[words(block[0].text)[1]] = {block[0], {block.begin() + 1, block.end()}};
    if (kind == "scenery") readScenery(block);
    if (kind == "sheet") sheetLines.push_back(block);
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
        rigs[rig].lines.push_back({place, line});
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
    } else if (parts[0] == "colours" && parts.size() == 3) {
      folderRegions[parts[1]] = parts[2];
    } else if (parts[0] == "rig" && parts.size() > 1) {
      rig = parts[1];
      rigs[rig] = {{place, line}, {}};
    } else if (parts.size() > 1 &&
               std::find(std::begin(blocks), std::end(blocks), parts[0]) != std::end(blocks)) {
      block.push_back({place, line});
    } else {
      slips.add(place,
                "a drawing starts with piece, frames, chart, make, anim, person, rig, recipe, scenery, "
                "sheet, font, ramp, "
                "region or colours and a name, not with '" +
                    parts[0] + "'");
    }
  }
  endBlock();
  if (!rig.empty()) slips.add({file, number}, "the rig " + rig + " has no 'end'");
}

void Art::finish() {
  for (const Line& line : people) readPerson(line);
  people.clear();
  for (const Lines& lines : waiting) readStack(lines);
  waiting.clear();
  palette.check(slips);
  for (const Lines& lines : sheetLines) readSheet(lines);
  sheetLines.clear();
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
  int group = letters::groupOf(name);
  int key = name == "all" ? letters::Everything
            : group >= 0  ? letters::key(group)
                          : palette.material(name, place);
  into.emplace_back(key, palette.material(by, place));
  return true;
}

void Art::add(const std::string& name, Piece piece) {
  std::map<size_t, int> widths;
  for (const std::string& row : piece.rows) widths[row.size()]++;
  auto usual =
      std::max_element(widths.begin(), widths.end(), [](auto a, auto b) { return a.second < b.second; });
  size_t width = usual == widths.end() ? 0 : usual->first;
  if (width == 0) {
    slips.add(piece.place, name + " has no rows");
    return;
  }
  for (size_t i = 0; i < piece.rows.size(); i++) {
    const std::string& row = piece.rows[i];
    std::string where = name + ", row " + std::to_string(i + 1) + " '" + row + "': ";
    if (row.size() != width) {
      slips.add(piece.place,
                where + std::to_string(row.size()) + " pixels, but most rows have " + std::to_string(width));
    }
    for (char letter : row) {
      if (std::string_view(".#@W~").find(letter) != std::string_view::npos) continue;
      size_t group = 0;
      while (group < 6 && letters::shades[group].find(letter) == std::string_view::npos) group++;
      if (group == 6) {
        slips.add(piece.place, where + "'" + letter + "' is no letter of a drawing");
      } else if (piece.groups[group] < 0) {
        slips.add(piece.place,
                  where + "the letter " + letter + " needs a material: " + letters::groups[group] + "=...");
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
    int group = letters::groupOf(word.substr(0, word.find('=')));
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

// "chart land 704x448", what each letter is ("F wood high tree pine"), then the letters themselves.
void Art::readChart(const Lines& lines) {
  std::vector<std::string> head = words(lines[0].text);
  Chart chart;
  if (head.size() != 3 || !size(head[2], chart.width, chart.height)) {
    return slips.add(lines[0].place, "a chart starts like 'chart land 704x448'");
  }
  for (size_t i = 1; i < lines.size(); i++) {
    std::vector<std::string> parts = words(lines[i].text);
    if (parts.size() > 1) {
      Chart::Ground& ground = chart.grounds[parts[0][0]];
      ground.material = palette.material(parts[1], lines[i].place);
      size_t next = 2;
      const std::map<std::string, Chart::Lie> lies = {
          {"high", Chart::High}, {"steep", Chart::Steep}, {"wet", Chart::Wet}, {"way", Chart::Way}};
      if (parts.size() > 2 && lies.contains(parts[2])) ground.lie = lies.at(parts[next++]);
      if (parts.size() > next && parts[next].starts_with("rare*") &&
          (!number(parts[next++].substr(5), ground.rare) || ground.rare < 1)) {
        return slips.add(lines[i].place, "what is rare says in how many places it stands once: rare*30");
      }
      ground.drawings.assign(parts.begin() + long(next), parts.end());
      continue;
    }
    if (!chart.rows.empty() && parts[0].size() != chart.rows[0].size()) {
      slips.add(lines[i].place, std::to_string(parts[0].size()) + " letters, but the first row has " +
                                    std::to_string(chart.rows[0].size()));
    }
    for (char letter : parts[0]) {
      if (chart.grounds.contains(letter)) continue;
      return slips.add(lines[i].place, std::string("nothing says what ") + letter + " is in this chart");
    }
    chart.rows.push_back(parts[0]);
    chart.rows.back().resize(chart.rows[0].size(), chart.rows[0][0]);
  }
  if (chart.rows.empty()) return slips.add(lines[0].place, "the chart has no rows");
  charts.emplace(head[1], chart);
}

void Art::readStack(const Lines& lines) {
  std::vector<std::string> head = words(lines[0].text);
  Stack stack;
  stack.place = lines[0].place;
  size_t next = 3;
  bool good = head.size() >= next && size(head[2], stack.width, stack.height);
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
    } else if (head[i] == "turned") {
      stack.turned = true;
    } else if (!stack.meant.read(head[i]) && !dye(head[i], stack.place, stack.dyes)) {
      slips.add(stack.place, "'" + head[i] + "' says nothing about an anim");
    }
  }
  Values values = {{"w", stack.width}, {"h", stack.height}};
  if (!readLines({lines.begin() + 1, lines.end()}, stack, values, 0)) return;
  if (auto drawn = pieces.find(head[1]); drawn != pieces.end())
    slips.add(stack.place, head[1] + " is drawn already in " + drawn->second.place.file);
  auto [before, added] = stacks.emplace(head[1], stack);
  if (!added) {
    slips.add(stack.place, head[1] + " is made already in " + before->second.place.file + ", line " +
                               std::to_string(before->second.place.line));
  }
}

bool Art::readLines(const Lines& lines, Stack& stack, const Values& values, int depth) {
  for (Line line : lines) {
    if (!fillIn(line.text, values)) {
      slips.add(line.place, "'" + line.text + "' cannot be worked out");
      return false;
    }
    bool good = words(line.text)[0] == "use" ? useRecipe(line, stack, depth) : readLayer(line, stack);
    if (!good) return false;
  }
  return true;
}

// Fills in what "use RECIPE value=... material=..." asks for: the recipe's lines, its numbers, the dyes that
// belong to none of its words and the other flags.
bool Art::expand(const Line& line, Lines& lines, Values& values, Dyes& dyes, std::set<std::string>& flags) {
  std::vector<std::string> parts = words(line.text);
  const Recipe& recipe = recipes.at(parts[1]);
  std::map<std::string, std::string> choices;
  std::vector<std::string> head = words(recipe.head.text);
  for (size_t i = 2; i < head.size(); i++) {
    size_t at = head[i].find('=');
    if (at == head[i].npos) {
      flags.insert(head[i]);
    } else {
      choices[head[i].substr(0, at)] = head[i].substr(at + 1);
    }
  }
  for (size_t i = 2; i < parts.size(); i++) {
    size_t at = parts[i].find('=');
    auto choice = choices.find(parts[i].substr(0, at));
    if (at == parts[i].npos) {
      flags.insert(parts[i]);
    } else if (choice != choices.end()) {
      choice->second = parts[i].substr(at + 1);
    } else if (!dye(parts[i], line.place, dyes)) {
      slips.add(line.place, "'" + parts[i] + "' says nothing to the recipe " + parts[1]);
      return false;
    }
  }
  for (const auto& [name, choice] : choices) {
    if (int value; number(choice, value)) values[name] = value;
  }
  lines = recipe.lines;
  for (Line& each : lines) {
    for (const auto& [name, choice] : choices) choose(each.text, name, choice);
    // One word can stand for a row of variants: "arm=1|2|3".
    std::replace(each.text.begin(), each.text.end(), '|', ' ');
  }
  return true;
}

// A recipe is told the size and fills the picture; a drawing is put into its middle, on the ground.
bool Art::useRecipe(const Line& line, Stack& stack, int depth) {
  std::vector<std::string> parts = words(line.text);
  auto slip = [&](const std::string& reason) {
    slips.add(line.place, reason);
    return false;
  };
  if (parts.size() < 2) return slip("'use' needs the name of a recipe");
  if (!recipes.contains(parts[1])) {
    std::string rest;
    for (size_t i = 2; i < parts.size(); i++) rest += " " + parts[i];
    return readLayer({line.place, parts[1] + " 0,0 fit" + rest}, stack);
  }
  if (depth > 8) return slip("the recipe " + parts[1] + " uses itself");
  Lines lines;
  Dyes dyes;
  std::set<std::string> flags;
  Values values = {{"w", stack.width}, {"h", stack.height}, {"n", stack.count}};
  if (!expand(line, lines, values, dyes, flags)) return false;
  for (const std::string& flag : flags) {
    if (flag == "noline") {
      stack.outline = false;
    } else if (flag == "flip") {
      stack.flip = true;
    } else {
      return slip("'" + flag + "' says nothing to the recipe " + parts[1]);
    }
  }
  size_t before = stack.layers.size();
  if (!readLines(lines, stack, values, depth + 1)) return false;
  // The recipe's own choice of colours comes first, what is asked for here wins.
  for (size_t i = before; i < stack.layers.size(); i++) {
    stack.layers[i].dyes.insert(stack.layers[i].dyes.end(), dyes.begin(), dyes.end());
  }
  return true;
}

// One line a picture, which has its size in its name: "tree-60x64x1 oak green=leaf2".
void Art::readScenery(const Lines& lines) {
  std::string folder = words(lines[0].text)[1];
  for (size_t i = 1; i < lines.size(); i++) {
    std::vector<std::string> parts = words(lines[i].text);
    int width, height, count;
    if (!sizeInName(parts[0], width, height, count) || parts.size() < 2) {
      slips.add(lines[i].place,
                "scenery needs a name with its size and a recipe, like 'rock-13x9x1 boulder'");
      continue;
    }
    std::string use = "use";
    std::string head = "anim " + folder + "/" + parts[0] + " " + std::to_string(width) + "x" +
                       std::to_string(height) + " " + std::to_string(count);
    for (; parts.size() > 2 && Meant().read(parts.back()); parts.pop_back()) head += " " + parts.back();
    for (size_t k = 1; k < parts.size(); k++) use += " " + parts[k];
    waiting.push_back({{lines[i].place, head}, {lines[i].place, use}});
  }
}

bool Art::sizeInName(const std::string& name, int& width, int& height, int& count) {
  size_t dash = name.rfind('-');
  if (dash == name.npos) return false;
  std::vector<std::string> numbers = split(std::string_view(name).substr(dash + 1), 'x');
  count = 1;
  return (numbers.size() == 2 ||
          (numbers.size() == 3 && number(numbers[2], count) && count > 0 && count <= 64)) &&
         size(numbers[0] + "x" + numbers[1], width, height);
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
  layer.shape.kind = Shape::called(left[0]);
  layer.form.kind = Form::called(left[0]);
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
    if (layer.shape.kind != Shape::None) {
      if (word != "*" && word != "-" && !number(word, variant.seed))
        return slip("'" + word + "' is no number");
    } else if (word != "*") {
      variant.name = word;
    }
    layer.variants.push_back(variant);
  }
  if (layer.nothing) return true;
  stack.layers.push_back(layer);
  layer.flip = !layer.flip;
  if (layer.twin) stack.layers.push_back(layer);
  return true;
}

bool Art::readFlag(const std::string& flag, const Place& place, Layer& layer) {
  if (Shape& shape = layer.shape; shape.kind != Shape::None) {
    if (sizeOrNothing(flag, shape.width, shape.height, layer.nothing)) return true;
    if (flag.starts_with("to*"))
      return pair(std::string_view(flag).substr(3), ',', shape.width, shape.height);
    const std::pair<std::string_view, int*> numbers[] = {
        {"thick*", &shape.thick}, {"top*", &shape.top}, {"shade*", &shape.shade}, {"seed*", &shape.seed}};
    for (auto [name, into] : numbers) {
      if (flag.starts_with(name)) return number(std::string_view(flag).substr(name.size()), *into);
    }
    // The first plain word is the material, even if it is called like a flag.
    if (shape.material < 0 && flag.find_first_of("=+*") == flag.npos) {
      shape.material = palette.material(flag, place);
      return true;
    }
  }
  if (Form& form = layer.form; form.kind != Form::None) {
    if (form.read(flag)) return true;
    if (form.material < 0 && flag.find_first_of("=+*,") == flag.npos) {
      form.material = palette.material(flag, place);
      return true;
    }
  }
  if (flag[0] == '+') return layer.tracks.push_back(flag.substr(1)), true;
  if (flag == "dark") return layer.darker = 1, true;
  if (flag == "flip") return layer.flip = true;
  if (flag == "upside") return layer.upside = true;
  if (flag == "under") return layer.blend = Picture::Under, true;
  if (flag == "top") return layer.top = true;
  if (flag == "line") return layer.line = 0, true;
  if (flag == "soft") return layer.line = 1, true;
  if (flag == "cut") return layer.cut = true;
  if (flag == "twin") return layer.twin = true;
  if (flag == "within") return layer.blend = Picture::Within, true;
  if (flag == "glaze") return layer.blend = Picture::Glaze, true;
  if (flag == "stain") return layer.blend = Picture::Stain, true;
  if (flag.starts_with("cast*")) return pair(std::string_view(flag).substr(5), ',', layer.castX, layer.castY);
  if (flag.starts_with("rim*")) return layer.rim = palette.material(flag.substr(4), place), true;
  if (flag == "fit") return layer.fit = true;
  if (flag == "centre") return layer.fit = layer.centre = true;
  if (flag.starts_with("tile*") || flag.starts_with("edge*") || flag.starts_with("heap*") ||
      flag.starts_with("pile*")) {
    layer.spread = flag[0] == 't'   ? Layer::Tiled
                   : flag[0] == 'e' ? Layer::Framed
                   : flag[0] == 'h' ? Layer::Heap
                                    : Layer::Pile;
    return sizeOrNothing(std::string_view(flag).substr(5), layer.width, layer.height, layer.nothing);
  }
  if (flag.starts_with("seed*")) return number(std::string_view(flag).substr(5), layer.shape.seed);
  const std::pair<std::string_view, int*> numbers[] = {
      {"strip*", &layer.strip},  {"skip*", &layer.skip}, {"slope*", &layer.slope},
      {"shear*", &layer.shear},  {"rise*", &layer.rise}, {"turn*", &layer.turn},
      {"size*", &layer.percent}, {"lean*", &layer.lean}, {"dark*", &layer.darker}};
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
  // What a person says nothing about is as the rig has it: "rig villager hat=- low=0".
  for (const std::string& word : words(rigs[rig].head.text)) {
    size_t at = word.find('=');
    if (at != word.npos) values.emplace_back(word.substr(0, at), word.substr(at + 1));
  }
  std::string text;
  for (const Line& part : rigs[rig].lines) {
    std::string filled = part.text;
    bool left = false;
    for (const auto& [name, value] : values) {
      if (choose(filled, name, value) && value == "-") left = true;
    }
    if (choose(filled, "name", head[1])) filled += dyes;
    if (!left) text += filled + "\n";
  }
  read(text, line.place.file + ":" + std::to_string(line.place.line) + ": " + head[1]);
}

void Art::checkLayers() {
  for (const auto& [name, stack] : stacks) {
    for (const Layer& layer : stack.layers) {
      const Shape& shape = layer.shape;
      if (shape.kind != Shape::None && shape.material < 0)
        slips.add(layer.place, layer.base + " has no material");
      if (shape.shade > 5 || shape.thick < 1)
        slips.add(layer.place, layer.base + " has a number out of range");
      for (const std::string& track : layer.tracks) {
        if (!stack.tracks.contains(track)) slips.add(layer.place, name + " has no track '" + track + "'");
      }
      if (const Form& form = layer.form; form.kind != Form::None) {
        if (!form.fault().empty()) slips.add(layer.place, layer.base + " " + form.fault());
        if (!form.coat.empty() && !has(form.coat) && !has(form.coat + ".1"))
          slips.add(layer.place, "nothing is called '" + form.coat + "'");
        continue;
      }
      for (const Variant& variant : layer.variants) {
        if (variant.none || shape.kind != Shape::None) continue;
        std::string wanted = variant.name.empty() ? layer.base : layer.base + "." + variant.name;
        int frame;
        bool there = layer.strip ? !middles(wanted).empty()
                     : layer.width
                         ? pieces.contains(wanted)
                         : has(wanted) || (stacks.contains(layer.base) && number(variant.name, frame) &&
                                           frame >= 0 && frame < stacks.at(layer.base).count);
        if (!there) slips.add(layer.place, "nothing is called '" + wanted + "'");
      }
    }
  }
}
