#include "art/Chart.h"

#include <algorithm>
#include <cmath>

#include "art/Shapes.h"

// What most of the four nearest letters say, a little off the place that is asked for: a staircase of letters
// becomes a drawn line. Under a way lies what is beside it.
const Chart::Ground& Chart::at(double x, double y) const {
  double column = x * double(rows[0].size()) / width, row = y * double(rows.size()) / height;
  column += 0.9 * (noise(x / 7, y / 7, 11) - 0.5) - 0.5;
  row += 0.9 * (noise(x / 7, y / 7, 12) - 0.5) - 0.5;
  const Ground* best = nullptr;
  for (int reach = 1; !best; reach++) {
    std::map<char, double> sums;
    double most = 0;
    for (int j = int(std::floor(row)) - reach + 1; j <= int(std::floor(row)) + reach; j++) {
      for (int i = int(std::floor(column)) - reach + 1; i <= int(std::floor(column)) + reach; i++) {
        const std::string& line = rows[size_t(std::clamp(j, 0, int(rows.size()) - 1))];
        char letter = line[size_t(std::clamp(i, 0, int(line.size()) - 1))];
        const Ground& ground = grounds.at(letter);
        if (ground.lie == Way) continue;
        double sum = sums[letter] += (reach - std::abs(column - i)) * (reach - std::abs(row - j));
        if (sum > most) most = sum, best = &ground;
      }
    }
  }
  return *best;
}

const Chart::Ground* Chart::letter(int column, int row) const {
  if (row < 0 || row >= int(rows.size()) || column < 0 || column >= int(rows[0].size())) return nullptr;
  return &grounds.at(rows[size_t(row)][size_t(column)]);
}

// A way, or a place of the same make in which ways end.
bool Chart::paved(int column, int row) const {
  const Ground* ground = letter(column, row);
  if (!ground || ground->lie != Flat) return ground && ground->lie == Way;
  return std::any_of(grounds.begin(), grounds.end(), [&](const auto& other) {
    return other.second.lie == Way && other.second.material == ground->material;
  });
}

constexpr int around[8][2] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}, {1, 1}, {-1, 1}, {-1, -1}, {1, -1}};

// Where a way goes through a letter: on its way from one neighbour to the other it cuts the corner.
Chart::Place Chart::bend(int column, int row) const {
  double x = 0, y = 0;
  int count = 0;
  for (auto [dx, dy] : around) {
    if (paved(column + dx, row + dy)) x += dx, y += dy, count++;
  }
  double cut = count == 2 ? 0.25 : 0;
  return {(column + 0.5 + x * cut) * width / double(rows[0].size()),
          (row + 0.5 + y * cut) * height / double(rows.size())};
}

void Chart::drawWays(Picture& picture) const {
  constexpr double half = 1.5, edge = 2.4;
  std::vector<double> nearest(picture.pixels.size(), edge);
  auto stroke = [&](Place from, Place to, int material) {
    double dx = to.x - from.x, dy = to.y - from.y, length = std::max(dx * dx + dy * dy, 0.01);
    for (int y = int(std::min(from.y, to.y)) - 3; y <= int(std::max(from.y, to.y)) + 3; y++) {
      for (int x = int(std::min(from.x, to.x)) - 3; x <= int(std::max(from.x, to.x)) + 3; x++) {
        if (!picture.holds(x, y)) continue;
        double px = x + 0.5 - from.x, py = y + 0.5 - from.y;
        double along = std::clamp((px * dx + py * dy) / length, 0.0, 1.0);
        double far = std::hypot(px - along * dx, py - along * dy);
        double& least = nearest[size_t(y) * width + x];
        bool border = far >= half;
        // Nothing parts a way from the place in which it ends.
        if (far >= least || (border && materialOf(picture.at(x, y)) == material)) continue;
        least = far;
        picture.at(x, y) = inkOf(material, border ? 1 : 3);
      }
    }
  };
  for (int row = 0; row < int(rows.size()); row++) {
    for (int column = 0; column < int(rows[0].size()); column++) {
      const Ground* here = letter(column, row);
      if (here->lie != Way) continue;
      stroke(bend(column, row), bend(column, row), here->material);
      for (auto [dx, dy] : around) {
        // No short cut past a letter that leads there, too.
        bool corner = dx && dy && (paved(column + dx, row) || paved(column, row + dy));
        if (!paved(column + dx, row + dy) || corner) continue;
        Place from = bend(column, row), to = bend(column + dx, row + dy);
        // Each letter draws its half, but into a place the whole.
        double part = letter(column + dx, row + dy)->lie == Way ? 0.5 : 1;
        stroke(from, {from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part}, here->material);
      }
    }
  }
}

Picture Chart::draw() const {
  constexpr int face = 4;  // how many pixels of a steep side are seen
  std::vector<const Ground*> ground(size_t(width) * height);
  for (int y = 0; y < height; y++) {
    for (int x = 0; x < width; x++) ground[size_t(y) * width + x] = &at(x + 0.5, y + 0.5);
  }
  auto lies = [&](int x, int y) {
    return ground[size_t(std::clamp(y, 0, height - 1)) * width + std::clamp(x, 0, width - 1)];
  };
  auto rises = [&](int x, int y) { return lies(x, y)->lie == High || lies(x, y)->lie == Steep; };
  Picture picture(width, height);
  for (int y = 0; y < height; y++) {
    for (int x = 0; x < width; x++) {
      const Ground& here = *lies(x, y);
      double stain = noise(x / 23.0, y / 17.0, 5) * 0.7 + noise(x / 6.0, y / 5.0, 6) * 0.3;
      int shade = stain > 0.62 ? 4 : 3;
      if (here.lie == Wet) {
        // Lines follow the shore, as a pen draws them.
        int far = 7;
        for (int dy = -6; dy <= 6; dy++) {
          for (int dx = -6; dx <= 6; dx++) {
            if (lies(x + dx, y + dy)->lie != Wet) far = std::min(far, int(std::hypot(dx, dy) + 0.5));
          }
        }
        bool broken = chance(x / 5, y / 3, 7) % 3 == 0;
        shade = far == 1 ? 1 : far == 2 ? 5 : far < 4 ? 4 : far == 6 && !broken ? 4 : 3;
      } else if (here.lie == High || here.lie == Steep) {
        bool side = !rises(x - 1, y) || !rises(x + 1, y);
        int below = 1;
        while (below <= face && rises(x, y + below)) below++;
        if (here.lie == Steep && below <= face) {
          // Strokes run down the face, of different lengths.
          bool stroke = chance(x / 2, 0, 8) % 2 == 0;
          shade = below == 1 ? 0 : below == face ? 5 : stroke ? 1 : 2;
        } else if (below <= 2) {
          shade = 1;
        } else {
          shade = side ? 2 : !rises(x, y - 1) ? 5 : shade;
        }
      } else if (rises(x, y - 1) || rises(x, y - 2)) {
        shade = 2;  // in the shadow of what rises behind
      } else if (lies(x - 1, y)->material != here.material && lies(x - 1, y)->lie == Flat) {
        shade = 2;
      }
      picture.at(x, y) = inkOf(here.material, shade);
    }
  }
  drawWays(picture);
  return picture;
}

std::vector<Chart::Stand> Chart::stands() const {
  constexpr int apart = 6, behind = 5;
  std::vector<Stand> all;
  for (int row = 0; row * behind < height + behind; row++) {
    for (int column = 0; column * apart < width + apart; column++) {
      int x = column * apart + row % 2 * apart / 2 + int(chance(column, row, 21) % 3) - 1;
      int y = row * behind + int(chance(column, row, 22) % 2);
      auto solid = [&](int dx, int dy) { return &at(x + dx, y + dy); };
      const Ground* here = solid(0, 0);
      if (here->drawings.empty() || chance(column, row, 24) % unsigned(here->rare) != 0 ||
          solid(-1, 0) != here || solid(1, 0) != here || solid(0, -1) != here)
        continue;
      // Nothing hides a way.
      bool onWay = false;
      for (int dy = -5; dy <= 1; dy += 3) {
        for (int dx = -2; dx <= 2; dx += 2) {
          onWay |= paved((x + dx) * int(rows[0].size()) / width, (y + dy) * int(rows.size()) / height);
        }
      }
      if (onWay) continue;
      all.push_back({x, y, &here->drawings[chance(column, row, 23) % here->drawings.size()]});
    }
  }
  return all;
}
