/*
 * Tells land, bank and tidal water apart at any point of a level, and draws surf, floating
 * pictures and marks on the ground to fit. The tests blend the four cells nearest to a point, so
 * that a shore does not follow the square cells. isBank builds on isLapped, and the drawing
 * methods ask isBank pixel by pixel which parts of a picture to show. Some answers depend on the
 * water flags in Game1 and change as the level of the water does.
 */
#include <algorithm>

#include "core/world/AnimatedTile.h"
#include "core/world/Cover.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

// Where land and water meet, and what is drawn there.

namespace {

// How much of the ground around a place is of a kind: half of it on a shore, whose corners are round.
template <class IsOfKind>
float partAround(Vector3 at, IsOfKind isOfKind) {
  // Half a cell up and to the left lies the first of the four nearest cell middles; the fractions
  // weigh them, and the weights add up to 1. At X 64, Z 32, on the border of two cells, first is
  // 32, 0: right is 0.5 and down 0, so land on one side alone gives 0.5.
  const Vector3 first = at - Vector3{32, 0, 32};
  const Point cell = Level::cellOf(first);
  const float right = first.X / 64 - float(cell.X), down = first.Z / 64 - float(cell.Y);
  float part = 0;
  for (int row : {0, 1})
    for (int column : {0, 1})
      if (isOfKind(Level::middleOf(cell.Y + row, cell.X + column)))
        part += (column ? right : 1 - right) * (row ? down : 1 - down);
  return part;
}

// Draws of each row what lies between the first and the last place that is seen.
template <class IsSeen>
void drawParts(SpriteBatch& batch, const Texture* sheet, const DrawCall& lying, IsSeen isSeenAt) {
  const float side = lying.effects == SpriteEffects::FlipHorizontally ? -1 : 1;
  const auto isSeen = [&](int column, int row) {
    // Half a pixel is added to test the middle of each pixel. The picture lies flat, so its height
    // on the screen counts as Z, and a mirrored one runs to the left of its origin.
    const Vector2 away = (Vector2{float(column) + 0.5f, float(row) + 0.5f} - lying.origin) * lying.scale;
    return isSeenAt({lying.at.X + side * away.X, 0, lying.at.Y + away.Y});
  };
  // Only the two ends of a row are trimmed: a hidden stretch between seen pixels is still drawn.
  // If nothing is seen, first and last meet at the width and the row is empty.
  const auto ends = [&](int row) {
    int first = 0, last = lying.cell.Width;
    while (first < last && !isSeen(first, row)) ++first;
    while (first < last && !isSeen(last - 1, row)) --last;
    return Point{first, last};
  };
  for (int row = 0, next; row < lying.cell.Height; row = next) {
    const Point seen = ends(row);
    // Rows with the same ends are joined into one call, so a picture that is seen whole costs a
    // single Draw.
    for (next = row + 1; next < lying.cell.Height && ends(next) == seen;) ++next;
    DrawCall part = lying;
    part.cell = {lying.cell.X + seen.X, lying.cell.Y + row, seen.Y - seen.X, next - row};
    // The origin moves with the cut, or the remaining pixels would shift: with three columns gone
    // on the left, its X is 3 less.
    part.origin -= Vector2{float(seen.X), float(row)};
    if (part.cell.Width > 0) batch.Draw(sheet, part);
  }
}

}  // namespace

bool Level::isTidal(Vector3 at) const {
  const int tile = Grid_4.at(cellOf(at).Y, cellOf(at).X).id;
  return tile == 194 || tile == 199 || tile == 200;  // the last where a wall slopes through it
}

int Level::codeBelowTide(int row, int column) const {
  int code = Grid_Collision.at(row, column);
  // An entry for this cell takes the place of the code in the grid; of several entries the last
  // one counts.
  for (const DryCell& cell : underWater)
    if (cell.row == row && cell.column == column) code = cell.code;
  return code;
}

bool Level::flowsAt(Vector3 at) const {
  for (const AnimTile* tile : Animations) {
    const Rectangle water(toInt(tile->position.X), toInt(tile->position.Y), 4 * tile->width,
                          4 * tile->height);
    if (tile->flows && water.Contains(toInt(at.X), toInt(at.Z))) return true;
  }
  return false;
}

bool Level::isLapped(Vector3 at) const {
  if (!Game1::hasSwitchedWater || Grid_4.at(cellOf(at).Y, cellOf(at).X).id == 0) return false;
  constexpr float Shore = 0.2f;
  bool isBridged = false;
  const float water = partAround(at, [&](Vector3 middle) {
    if (!isTidal(middle)) return false;
    // One tidal cell of the four with another code than deep water is enough to keep the place
    // from being lapped, however small its share.
    if (codeAt(middle) != ground::DeepWater) isBridged = true;
    return true;
  });
  return !isBridged && water > Shore;
}

bool Level::isKerb(Vector3 at) const {
  return std::ranges::any_of(kerbs, [&](Rectangle kerb) { return kerb.Contains(toInt(at.X), toInt(at.Z)); });
}

bool Level::isBank(Vector3 at, bool alsoOfWalls) const {
  if (ground::isWall(codeAt(at)) || isKerb(at) || isJetty(at)) return true;
  // All but the outermost ring of cells: for a Width of 10, X from 64 up to 576.
  const Rectangle beforeTheEdge{64, 64, 64 * (Width - 2), 64 * (Height - 2)};
  const auto isLand = [&](Vector3 middle) {
    const int code = codeAt(middle);
    const bool isAtEdge = !beforeTheEdge.Contains(toInt(middle.X), toInt(middle.Z));
    if (ground::isWall(code)) return alsoOfWalls && !isAtEdge;
    const bool isOpenSea = code == ground::Rim && isAtEdge;
    return !ground::isWater(code) && !isJetty(middle) && !isOpenSea;
  };
  constexpr float Edge = 0.5f - 2 / 16.f;  // the bank is painted two of a cell's 16 pixels out over the water
  // On a straight shore the share of land is 0.5 at the border and falls by 1/64 for each unit. It
  // reaches 0.375 after 8 units, which are the two painted pixels at four units each.
  return partAround(at, isLand) > Edge && !isLapped(at);
}

bool Level::isCovered(Vector3 at) const {
  // While the water sinks and has not yet faded out, tidal places still count as covered.
  const bool falls = Game1::IsWaterLevel && !Game1::WaterLevelUp && Game1::WaterLevelAlpha > 0;
  return codeAt(at) == ground::DeepWater || (falls && isTidal(at));
}

Vector3 Level::wayOffLand(Rectangle picture) const {
  Vector3 way;
  // Each corner on land pushes away from itself. With both left corners on land X adds up to 2 and
  // is clamped to 1, while Z cancels out, so the way is straight to the right. Land under all four
  // corners gives no way at all.
  for (int x : {picture.Left(), picture.Right() - 1})
    for (int z : {picture.Top(), picture.Bottom() - 1})
      if (!ground::isWater(codeAt({x, 0, z})))
        way += Vector3{x == picture.Left() ? 1 : -1, 0, z == picture.Top() ? 1 : -1};
  return {std::clamp(way.X, -1.f, 1.f), 0, std::clamp(way.Z, -1.f, 1.f)};
}

void Level::drawSurf(SpriteBatch& batch) const {
  if (!Game1::IsWaterLevel || Game1::WaterLevelAlpha <= 0) return;
  constexpr Color White{217, 244, 242}, Pale{128, 205, 200};
  constexpr float Surface = 4.002f, Waves = 5;  // what lies lower is under water or on it
  constexpr int Round = 10;                     // what ends further above its foot hangs over the water
  for (const AnimTile* tile : Animations) {
    const Vector2 foot = tile->position + tile->center * 4;
    const Cover rock = tile->cover();
    if (rock.depth <= Waves || !isTidal({foot.X, 0, foot.Y})) continue;
    // Finds the end of the lowest solid pixel in a column, counted from the left as seen on the
    // screen; a mirrored sheet is therefore read from its other side. 0 means no surf here.
    const auto lowest = [&](int x) {
      const int column = rock.cell.X + (rock.mirrored ? rock.cell.Width - 1 - x : x);
      int y = rock.cell.Height;
      while (y > 0 && !rock.sheet->isSolidAt(column, rock.cell.Y + y - 1)) --y;
      const Vector2 place = rock.corner + Vector2(float(x) + 0.5f, float(y)) * 4;
      return isBank({place.X, 0, place.Y}) ? 0 : y;  // no surf ashore
    };
    for (int x = 0, end; x < rock.cell.Width; x = end) {
      const int y = lowest(x);
      for (end = x + 1; end < rock.cell.Width && lowest(end) == y;) ++end;
      // With the foot at 31, a column that ends above 21 gets no surf.
      if (y == 0 || y < toInt(tile->center.Y) - Round) continue;
      const auto draw = [&](int width, Color colour, float depth) {
        const Vector2 corner = rock.corner + Vector2(x - width, y - 2) * 4;
        batch.Draw(Game1::square,
                   {toInt(corner.X), toInt(corner.Y), (end - x + 2 * width) * 4, (3 + width) * 4},
                   colour * Game1::WaterLevelAlpha, depth);
      };
      // Pale reaches two pixels out to each side and is five high; White reaches one out and is
      // four high. Both start at the same height, so a pale rim one pixel wide shows at the sides
      // and below.
      draw(2, Pale, Surface);
      draw(1, White, Surface + 0.001f);
    }
  }
}

void Level::drawAfloat(SpriteBatch& batch, const Texture* sheet, const DrawCall& floating) const {
  const Vector3 middle{floating.at.X, 0, floating.at.Y};
  if (isBank(middle) && !isKerb(middle)) return batch.Draw(sheet, floating);  // a stream flows over it
  // The face of a bank hangs below its edge.
  constexpr Vector3 Face{0, 0, 12};
  // A pixel is also hidden if the place 12 units further up is bank, which leaves room for the
  // face. Walls count as land here, unlike those at the level's edge.
  drawParts(batch, sheet, floating,
            [&](Vector3 place) { return !isBank(place, true) && !isBank(place - Face, true); });
}

void Level::drawAshore(SpriteBatch& batch, const Texture* sheet, const DrawCall& mark) const {
  drawParts(batch, sheet, mark, [this](Vector3 place) { return isBank(place); });
}
