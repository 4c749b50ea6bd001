#include "art/Art.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "art/Letters.h"

namespace {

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

}  // namespace

std::vector<std::string> Art::middles(const std::string& name) const {
  std::vector<std::string> found;
  for (const char* end : {".m", ".m2", ".m3"}) {
    if (pieces.contains(name + end)) found.push_back(name + end);
  }
  return found;
}

std::vector<Drawing> Art::coats(const std::string& name, const Dyes& dyes, int depth) const {
  if (has(name)) return {bare(name, 0, dyes, depth)};
  std::vector<Drawing> found;
  for (int i = 1; has(name + "." + std::to_string(i)); i++) {
    found.push_back(bare(name + "." + std::to_string(i), 0, dyes, depth));
  }
  return found;
}

const Piece* Art::piece(const std::string& name) const {
  auto at = pieces.find(name);
  return at == pieces.end() ? nullptr : &at->second;
}

Picture Art::picture(const Piece& piece, const Dyes& dyes) const {
  int materials[6], ink = dyed(letters::Everything, palette.find("ink"), dyes);
  for (int group = 0; group < 6; group++) {
    int material = dyed(letters::key(group), piece.groups[group], dyes);
    materials[group] = dyed(letters::Everything, dyed(material, material, dyes), dyes);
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
        size_t shade = letters::shades[group].find(letter);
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
    const bool lines = !top && outline && stack.outline;
    // The outline also runs where the thing's own shadow lies.
    const int shadow = lines ? palette.find("shadow") : -1;
    for (const Layer& layer : stack.layers) {
      const Variant& variant = layer.variants[number];
      if (layer.top != top || variant.none) continue;
      int x = layer.x + variant.x, y = layer.y + variant.y;
      for (const std::string& track : layer.tracks) {
        x += stack.tracks.at(track)[number].first;
        y += stack.tracks.at(track)[number].second;
      }
      drawLayer(result, layer, variant, x, y, joined(all, layer.dyes), number, depth, shadow);
    }
    if (!lines) continue;
    // With a margin, to see what the outline has no room for.
    Picture lined(stack.width + 2, stack.height + 2);
    lined.draw(result, 1, 1);
    lined = lined.outlined(0, stack.turned, shadow);
    result.bare = result.wouldBare(lined, -1, -1);
    result.draw(lined, -1, -1);
  }
  return stack.flip ? result.mirrored() : result;
}

// Without the outline that comes round a finished picture.
Drawing Art::bare(const std::string& name, int number, const Dyes& dyes, int depth) const {
  if (const Piece* found = piece(name)) return {picture(*found, dyes), found->x, found->y};
  if (depth > 8) return {};  // one that contains itself ends here
  if (auto chart = charts.find(name); chart != charts.end()) {
    Drawing country = {chart->second.draw(), 0, 0};
    for (const Chart::Stand& stand : chart->second.stands()) {
      Drawing small = drawing(*stand.drawing);
      country.picture.draw(small.picture, stand.x - small.x, stand.y - small.y);
    }
    return country;
  }
  const Stack& stack = stacks.at(name);
  return {frame(stack, number % stack.count, dyes, false, depth + 1), stack.x, stack.y};
}

void Art::drawLayer(Picture& into, const Layer& layer, const Variant& variant, int x, int y, const Dyes& dyes,
                    int number, int depth, int shadow) const {
  Picture picture;
  std::string name = variant.name.empty() ? layer.base : layer.base + "." + variant.name;
  // Of an anim, a number chooses the picture; otherwise it keeps step.
  if (!variant.name.empty() && !has(name) && stacks.contains(layer.base) && ::number(variant.name, number)) {
    name = layer.base;
  }
  bool flip = layer.flip != variant.flip;
  if (layer.shape.kind != Shape::None) {
    Shape shape = layer.shape;
    if (variant.seed >= 0) shape.seed = variant.seed;
    shape.material = dyed(letters::Everything, dyed(shape.material, shape.material, dyes), dyes);
    picture = shape.draw();
    if (flip) picture = picture.mirrored();
    if (shape.kind == Shape::Rod) {
      x += std::min(0, shape.width);
      y += std::min(0, shape.height);
    }
  } else if (layer.form.kind != Form::None) {
    Form form = layer.form;
    form.material = dyed(letters::Everything, dyed(form.material, form.material, dyes), dyes);
    Drawing drawn = form.draw(flip, coats(form.coat, dyes, depth));
    picture = drawn.picture;
    x -= drawn.x;
    y -= drawn.y;
  } else if (layer.strip) {
    picture = strip(layer, name, y, dyes);
  } else if (layer.width) {
    const Piece& piece = pieces.at(name);
    picture = layer.spread == Layer::Tiled    ? repeated(layer, piece, dyes)
              : layer.spread == Layer::Framed ? framed(piece, layer.width, layer.height, dyes)
                                              : heaped(layer, piece, dyes);
    if (flip) picture = picture.mirrored();
  } else {
    Drawing drawn = bare(name, number, dyes, depth);
    if (flip) {
      drawn.picture = drawn.picture.mirrored();
      drawn.x = drawn.picture.width - 1 - drawn.x;
    }
    for (int i = 0; i < (layer.turn % 4 + 4) % 4; i++) {
      drawn = {drawn.picture.turned(), drawn.picture.height - 1 - drawn.y, drawn.x};
    }
    if (layer.percent != 100) {
      int percent = std::clamp(layer.percent, 5, 400);
      drawn = {drawn.picture.scaled(percent), drawn.x * percent / 100, drawn.y * percent / 100};
    }
    picture = layer.lean ? drawn.picture.leaning(layer.lean, drawn.x, drawn.y) : drawn.picture;
    x -= drawn.x;
    y -= drawn.y;
    if (layer.fit) {
      Picture::Box box = picture.inked();
      x = layer.x + (into.width - box.width) / 2 - box.x;
      y = layer.y + (layer.centre ? (into.height - box.height) / 2 : into.height - 1 - box.height) - box.y;
    }
  }
  if (layer.upside) std::reverse(picture.pixels.begin(), picture.pixels.end()), picture = picture.mirrored();
  if (layer.darker) picture = picture.shaded(-layer.darker);
  if (layer.rim >= 0) picture = picture.rimmed(layer.rim);
  if (layer.castX || layer.castY) {
    into.draw(picture.silhouette(inkOf(0, 2)), x + layer.castX, y + layer.castY, Picture::Glaze);
  }
  if (layer.cut) picture = picture.silhouette(Hole);
  // Bodies and patterns are cut to size all the time; a drawn thing is not.
  bool isFigure = layer.shape.kind == Shape::None && !layer.width && !layer.strip;
  if (isFigure && layer.blend <= Picture::Under) into.lost += into.wouldLose(picture, x, y);
  if (layer.line < 0) return into.draw(picture, x, y, layer.blend);
  // Its own line lies only over what is below, so that the outside stays one pixel thick.
  Picture own(into.width, into.height);
  own.draw(picture, x, y);
  Picture lined = own.outlined(layer.line);
  for (size_t i = 0; i < own.pixels.size(); i++) {
    const Ink below = into.pixels[i];
    const bool outside = below == Empty || materialOf(below) == shadow;
    if (own.pixels[i] == Empty && outside) lined.pixels[i] = Empty;
  }
  into.draw(lined, 0, 0, layer.blend);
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

// Many small pieces fill an ellipse: leaves from the bottom up, so that the upper ones hang over the lower
// ones and the lower right lies in the shade; a pile from the top down, each with its own line.
Picture Art::heaped(const Layer& layer, const Piece& piece, const Dyes& dyes) const {
  Picture small = picture(piece, dyes), result(layer.width, layer.height);
  bool leaves = layer.spread == Layer::Heap;
  double rangeX = std::max(0, layer.width - small.width) / 2.0,
         rangeY = std::max(0, layer.height - small.height) / 2.0;
  double stepX = std::max(2.0, small.width * 0.62),
         stepY = std::max(2.0, small.height * (leaves ? 0.52 : 0.6));
  int rows = int(2 * rangeY / stepY + 0.99), columns = int(2 * rangeX / stepX + 0.99);
  for (int i = 0; i <= rows; i++) {
    int row = leaves ? rows - i : i;
    double down = rows ? 2.0 * row / rows - 1 : 0;
    double half = std::sqrt(std::max(0.0, 1 - down * down * 0.8)) * rangeX;
    int count = std::max(0, int(columns * (rangeX > 0 ? half / rangeX : 0) + 0.5));
    for (int k = 0; k <= count; k++) {
      int salt = layer.shape.seed;
      // From both ends to the middle, which stands out most.
      int column = k % 2 ? count - k / 2 : k / 2;
      double across = count ? 2.0 * column / count - 1 : 0;
      int x = int(rangeX + across * half + (chance(column, row, salt) % 3) - 1);
      int y = int(rangeY + down * rangeY + (chance(column, row, salt + 1) % 3) - 1);
      x = std::clamp(x, 0, std::max(0, layer.width - small.width));
      y = std::clamp(y, 0, std::max(0, layer.height - small.height));
      Picture one = chance(column, row, salt + 2) % 2 ? small : small.mirrored();
      double shade = across * 0.5 * (rangeX > 0 ? half / rangeX : 1) + down * 0.75;
      if (leaves && shade > 0.42) one = one.shaded(-1);
      if (!leaves) {
        Picture lined(small.width + 2, small.height + 2);
        lined.draw(one, 1, 1);
        result.draw(lined.outlined(1), x - 1, y - 1);
      } else {
        result.draw(one, x, y);
      }
    }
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
