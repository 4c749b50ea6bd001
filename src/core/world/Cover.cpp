/*
 * Finds out how much of a figure is lost behind the pictures before it, and paints its shape over
 * them if that is enough. A cover made by `of` answers for one point through `hides`.
 * `drawCovered` asks this for the solid dots of the figure and adds the answers up in a table of
 * sums. From the table it judges a dot by its surroundings, works out the hidden share, marks what
 * to paint and draws the marks as boxes in front of the covers.
 */
#include "core/world/Cover.h"

#include <algorithm>
#include <cmath>

#include "framework/SpriteBatch.h"
#include "platform/Gpu.h"
#include "state/Game1.h"

namespace {

// Nothing also marks the dots that a box has already taken.
enum Part : char { Nothing, Within, Rim };

}  // namespace

Cover Cover::of(const Texture* sheet, const DrawCall& drawn) {
  const bool mirrored = drawn.effects == SpriteEffects::FlipHorizontally;
  // Mirroring swaps the sides of the origin: in a cell 20 wide with its origin at 5, the left edge
  // lies 15 pixels away.
  const float left = mirrored ? float(drawn.cell.Width) - drawn.origin.X : drawn.origin.X;
  return {.sheet = sheet,
          .cell = drawn.cell,
          .corner = drawn.at - Vector2{left, drawn.origin.Y} * drawn.scale,
          .scale = {drawn.scale, drawn.scale},
          .mirrored = mirrored,
          .depth = drawn.depth};
}

bool Cover::hides(Vector2 place) const {
  const Vector2 way = place - corner;
  // Rounded down, not towards zero, or a place just left of the picture would count as column 0.
  int x = int(std::floor(way.X / scale.X)), y = int(std::floor(way.Y / scale.Y));
  if (x < 0 || y < 0 || x >= cell.Width || y >= cell.Height) return false;
  if (mirrored) x = cell.Width - 1 - x;
  if (upsideDown) y = cell.Height - 1 - y;
  return sheet->isSolidAt(cell.X + x, cell.Y + y);
}

bool drawCovered(SpriteBatch& batch, const Texture* sheet, const DrawCall& somebody,
                 const std::vector<Cover>& covers, Color colour, float clearness, bool isHeroine,
                 Rectangle top) {
  // The strip `top` is stacked on the cell. If it is 8 high, rows 0 to 7 come from it and row 8 is
  // the cell's first; the origin moves down by as much.
  const int width = somebody.cell.Width, height = top.Height + somebody.cell.Height;
  const Vector2 origin = somebody.origin + Vector2(0, top.Height);
  const auto inSheet = [&](int x, int y) {
    return y < top.Height ? Point{top.X + x, top.Y + y}
                          : Point{somebody.cell.X + x, somebody.cell.Y + y - top.Height};
  };
  const auto isSolid = [&](int x, int y) {
    const Point dot = inSheet(x, y);
    return x >= 0 && y >= 0 && x < width && y < height && sheet->isSolidAt(dot.X, dot.Y);
  };
  const float across = std::cos(somebody.rotation), down = std::sin(somebody.rotation);
  const float towards = somebody.effects == SpriteEffects::FlipHorizontally ? -1.f : 1.f;
  // Takes the middle of a dot, and mirrors before it turns, both about the origin.
  const auto placeOf = [&](int x, int y) {  // in the world
    const Vector2 way = (Vector2{float(x) + 0.5f, float(y) + 0.5f} - origin) * somebody.scale;
    return somebody.at +
           Vector2{towards * way.X * across - way.Y * down, towards * way.X * down + way.Y * across};
  };
  // A stalk before them hides nobody, nor does a gap between leaves show them: it is what lies round a dot
  // that counts.
  constexpr int Around = 2;
  // The entry at (x, y) sums up what lies above and left of it, so that four entries give any box.
  // The extra row and column stay zero, and clamping lets a box reach over the edge.
  std::vector<Vector2> sums(std::size_t(width + 1) * (height + 1));  // of solid dots and of covered ones
  const auto sum = [&](int x, int y) -> Vector2& {
    return sums[std::size_t(std::clamp(y, 0, height)) * (width + 1) + std::clamp(x, 0, width)];
  };
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const bool solid = isSolid(x, y);
      const Vector2 place = placeOf(x, y);
      const bool covered =
          solid && std::ranges::any_of(covers, [&](const Cover& cover) { return cover.hides(place); });
      sum(x + 1, y + 1) = sum(x, y + 1) + sum(x + 1, y) - sum(x, y) + Vector2{float(solid), float(covered)};
    }
  }
  // A mop of hair that looks out over a wall shows nobody: it is the two thirds below it that count. When she
  // swims it is her head, as two arms on the water show nobody either.
  constexpr int Standing = 18;
  const float all = sum(width, height).X;
  // From the first row with a solid dot to just below the last one.
  int brow = 0, foot = height;
  while (brow < height && sum(width, brow + 1).X == 0) ++brow;
  while (foot > brow && sum(width, foot - 1).X == all) --foot;
  // Otherwise, unless all covers are low, rows are left out until a third of the dots is reached:
  // of 300, the row that brings the sum to 100 is the first to count.
  if (foot - brow <= Standing)
    foot = isHeroine ? (brow + foot) / 2 : foot;
  else if (!std::ranges::all_of(covers, &Cover::isLow))
    while (brow < height && 3 * sum(width, brow + 1).X < all) ++brow;
  std::vector<Part> parts(std::size_t(width) * height, Nothing);
  const auto at = [&](int x, int y) -> Part& { return parts[std::size_t(y) * width + x]; };
  int hidden = 0;
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      if (!isSolid(x, y)) continue;
      const int left = x - Around, right = x + Around + 1, above = y - Around, below = y + Around + 1;
      // The box is five dots wide and high. With 25 solid ones in it, 13 covered ones hide the dot
      // and 12 do not.
      const Vector2 near = sum(right, below) - sum(left, below) - sum(right, above) + sum(left, above);
      const bool isHidden = 2 * near.Y > near.X;
      if (isHidden && y >= brow && y < foot) ++hidden;
      // Beyond the picture nothing is solid, so a dot at its edge belongs to the rim. The rim is
      // marked even where it is not hidden.
      const bool inside = isSolid(x - 1, y) && isSolid(x + 1, y) && isSolid(x, y - 1) && isSolid(x, y + 1);
      if (!inside || isHidden) at(x, y) = inside ? Within : Rim;
    }
  }
  // At least 1 below the line, as there may be no solid dots at all.
  const float share = float(hidden) / std::max(sum(width, foot).X - sum(width, brow).X, 1.f);
  const bool isBehindSomebody = std::ranges::any_of(covers, &Cover::breathes);
  const float enough = isBehindSomebody ? 0.45f : 0.68f;
  // Starting takes more than going on, so that a share near the limit does not make the shape
  // flicker.
  const bool isHidden = share >= (clearness > 0 ? enough : 0.8f);
  constexpr float Fading = 0.15f;  // it pales as they come out
  // With 0.68 as enough, a share of 0.605 halves the clearness and 0.53 ends it.
  clearness *= std::clamp(1 - (enough - share) / Fading, 0.f, 1.f);
  if (clearness <= 0) return isHidden;
  const float shows = clearness * float(somebody.colour.A) / 255;
  float front = 0;
  for (const Cover& cover : covers) front = std::max(front, cover.depth);

  const float filled = isBehindSomebody ? 0.45f : 0.75f;  // whose face still has to show
  // Four fifths of the way to white: 0 becomes 204 and 100 becomes 224.
  const auto paler = [](int channel) { return (channel + 4 * 255) / 5; };
  const Color pale{paler(colour.R), paler(colour.G), paler(colour.B)};
  // In as few boxes as it takes.
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const Part part = at(x, y);
      if (part == Nothing) continue;
      int right = x + 1, below = y + 1;
      while (right < width && at(right, y) == part) ++right;
      // A box grows to the right first, then down while the whole next row matches. It stops at
      // the seam below `top`, as the two parts lie apart on the sheet.
      const auto goesOn = [&] {
        for (int i = x; i < right; ++i)
          if (at(i, below) != part) return false;
        return true;
      };
      while (below < height && below != top.Height && goesOn()) ++below;
      for (int j = y; j < below; ++j) std::fill(&at(x, j), &at(x, j) + (right - x), Nothing);
      // The origin is moved by the box's corner, so that all boxes turn about the same point as
      // the figure.
      batch.Draw(Game1::square, {.at = somebody.at,
                                 .colour = (part == Rim ? pale : colour * filled) * shows,
                                 .rotation = somebody.rotation,
                                 .origin = origin - Vector2(x, y),
                                 .scale = somebody.scale,
                                 .effects = somebody.effects,
                                 .depth = front + 1,
                                 .size = {right - x, below - y}});
      if (part == Rim) continue;
      DrawCall features = somebody;  // a horse would be a blot without them
      const Point corner = inSheet(x, y);
      features.cell = {corner.X, corner.Y, right - x, below - y};
      features.origin = origin - Vector2(x, y);
      features.colour = Color::White * (0.35f * shows);
      features.depth = front + 1.1f;
      batch.Draw(sheet, features);
    }
  }
  return isHidden;
}
