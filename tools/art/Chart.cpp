#include "art/Chart.h"

#include <algorithm>
#include <cmath>

#include "art/Shapes.h"

// What most of the four nearest letters say, a little off the place that is asked for: a staircase of letters
// becomes a drawn line.
const Chart::Ground& Chart::at(double x, double y) const {
  double column = x * double(rows[0].size()) / width, row = y * double(rows.size()) / height;
  column += 0.9 * (noise(x / 7, y / 7, 11) - 0.5) - 0.5;
  row += 0.9 * (noise(x / 7, y / 7, 12) - 0.5) - 0.5;
  int left = int(std::floor(column)), top = int(std::floor(row));
  double u = column - left, v = row - top;
  char letters[4];
  double weights[4] = {(1 - u) * (1 - v), u * (1 - v), (1 - u) * v, u * v};
  for (int i = 0; i < 4; i++) {
    const std::string& line = rows[size_t(std::clamp(top + i / 2, 0, int(rows.size()) - 1))];
    letters[i] = line[size_t(std::clamp(left + i % 2, 0, int(line.size()) - 1))];
  }
  char best = letters[0];
  double most = 0;
  for (char letter : letters) {
    double sum = 0;
    for (int i = 0; i < 4; i++) sum += letters[i] == letter ? weights[i] : 0;
    if (sum > most) most = sum, best = letter;
  }
  return grounds.at(best);
}

Picture Chart::draw() const {
  std::vector<const Ground*> ground(size_t(width) * height);
  for (int y = 0; y < height; y++) {
    for (int x = 0; x < width; x++) ground[size_t(y) * width + x] = &at(x + 0.5, y + 0.5);
  }
  auto lies = [&](int x, int y) {
    return ground[size_t(std::clamp(y, 0, height - 1)) * width + std::clamp(x, 0, width - 1)];
  };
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
      } else if (here.lie == High) {
        bool foot = lies(x, y + 1)->lie != High || lies(x, y + 2)->lie != High;
        bool side = lies(x - 1, y)->lie != High || lies(x + 1, y)->lie != High;
        shade = foot ? 1 : side ? 2 : lies(x, y - 1)->lie != High ? 5 : shade;
      } else if (lies(x, y - 1)->lie == High || lies(x, y - 2)->lie == High) {
        shade = 2;  // in the shadow of what rises behind
      } else if (lies(x - 1, y)->material != here.material && lies(x - 1, y)->lie == Flat) {
        shade = 2;
      }
      picture.at(x, y) = inkOf(here.material, shade);
    }
  }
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
      if (here->drawings.empty() || solid(-2, 0) != here || solid(2, 0) != here || solid(0, -2) != here)
        continue;
      all.push_back({x, y, &here->drawings[chance(column, row, 23) % here->drawings.size()]});
    }
  }
  return all;
}
