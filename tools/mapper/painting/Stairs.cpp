#include "mapper/painting/Painter.h"

// Everybody has walked in the middle: the steps sag there, and nothing grows. Boulders hold them at the
// sides. The drawing begins at the upper end, wherever that is, as each other beginning would take tiles.
void Painter::paintStairs(const Mask& stairs) {
  const Mask drawn = cellsWith(stairs);
  const Picture moss = piece("steps.moss");
  Picture bare(width, height), grown(width, height);
  for (int column = 0; column < text.width(); column++) {
    for (int row = 0, climbed = 0; row < text.height(); row++) {
      if (!drawn.at(column, row)) {
        climbed = 0;
        continue;
      }
      const int x = column * CellSize, y = row * CellSize;
      auto lay = [&](Picture& into, const Picture& pattern) {
        const int across = x % pattern.width, down = climbed * CellSize % pattern.height;
        into.draw(pattern.part(across, down, CellSize, CellSize), x, y);
      };
      const Picture steps = piece(std::string(text.regionAt(column, row).steps));
      lay(bare, steps);
      lay(grown, steps);
      lay(grown, moss);
      if (!drawn.near(column - 1, row)) layBoulders(rails, x - 4, y, climbed);
      if (!drawn.near(column + 1, row)) layBoulders(rails, x + CellSize + 3, y, climbed + 1);
      climbed++;
    }
  }
  // The lowest line is the outline of the rock.
  const Mask laid = bitten(stairs & moved(stairs, 0, -1), "1001211001012110", true);
  const Mask worn = moved(stairs, 5, 0) & moved(stairs, -5, 0) & moved(stairs, 0, 2);
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++)
      if (laid.at(x, y)) out.rock.at(x, y) = worn.at(x, y) ? bare.ink(x, y - 1) : grown.ink(x, y);
  shade(out.rock, moved(drawnOn(rails), 2, 1) & laid, -1);
}

// A tall one and a low one for each cell.
void Painter::layBoulders(Picture& into, int x, int y, int which) const {
  const std::string number = std::to_string(which % 3 + 1);
  const Drawing tall = art.drawing("steps.tall." + number), low = art.drawing("steps.low." + number);
  into.draw(tall.picture, x - tall.x, y + 5 - tall.y);
  into.draw(low.picture, x - low.x, y + 11 - low.y);
}
