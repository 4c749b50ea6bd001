// Draws the ground of a level and moves its water.

#include <algorithm>

#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/Log.h"
#include "framework/SpriteBatch.h"
#include "platform/Files.h"
#include "platform/Picture.h"
#include "state/Game1.h"

namespace {

constexpr int Across = 60, OnASheet = 3600;  // tiles
// In layer 4 the tiles of these rows of a sheet stand, seven high. The second sheet goes on below them.
constexpr int FirstUprightRow = 52, LastUprightRow = 59;
constexpr int FirstMoving = 2401, LastMoving = 3120;

// One layer's way of telling how far in front a tile lies. `column` and `row` are its place on the sheet.
struct Depth {
  const Level& level;
  int layer;

  bool isAir(int row, int column) const { return level.Grid_Collision.at(row, column) == ground::OpenAir; }

  float of(Point cell, int column, int row) const {
    if (layer < 4) return layer;
    if (layer == 5) {
      // A parapet hides whoever stands on the roof, and nothing that is beyond it. Its outline reaches into
      // the next cell. On a narrow walk there is air behind her, too.
      for (int across : {cell.X, cell.X - 1, cell.X + 1}) {
        const int nearest = isAir(cell.Y, across) ? cell.Y - 1 : cell.Y + 1;
        for (int edge : {nearest, cell.Y, cell.Y - 1})
          if (isAir(edge, across)) return edge * 64;
      }
      return level.Height * 64 + 300;
    }
    if (Game1::IsWaterLevel) return 4.001f;
    if (row < FirstUprightRow || row > LastUprightRow) return 3.1f;
    constexpr int footRow = 58;
    return cell.Y * 64 + 40 + (footRow - row) * 64 + column / 100.f;
  }
};

void drawTile(SpriteBatch& batch, Tile tile, int row, int column, Depth depth, float alpha) {
  const Texture* sheet = tile.id > OnASheet ? Game1::tileset2 : Game1::tileset1;
  int place = (tile.id > OnASheet ? tile.id - OnASheet : tile.id) - 1;
  int sheetColumn = place % Across, sheetRow = place / Across;
  // Of a tile, a mirror image top to bottom is one left to right, turned by half.
  float rotation = 0;
  bool mirrored = false;
  if (tile.flipDiagonally && tile.flipHorizontally) {
    rotation = MathHelper::PiOver2;
  } else if (tile.flipDiagonally && tile.flipVertically) {
    rotation = -MathHelper::PiOver2;
  } else {
    rotation = tile.flipVertically ? MathHelper::Pi : 0;
    mirrored = tile.flipHorizontally != tile.flipVertically;
  }
  batch.Draw(sheet, {.at = Vector2(column * 64 + 32, row * 64 + 32),
                     .cell = {sheetColumn * 16, sheetRow * 16, 16, 16},
                     .colour = Color::White * alpha,
                     .rotation = rotation,
                     .origin = {8, 8},
                     .effects = mirrored ? SpriteEffects::FlipHorizontally : SpriteEffects::None,
                     .depth = depth.of({column, row}, sheetColumn, sheetRow)});
}

// Each row of moving tiles is cut into strips of pictures that follow each other.
struct Strip {
  int first, last;
  bool slow;
};
constexpr Strip strips[] = {{1, 4, false},  {5, 8, false},  {9, 16, false}, {17, 24, false}, {25, 28, true},
                            {29, 32, true}, {33, 40, true}, {41, 44, true}, {45, 60, true}};

void step(Grid<Tile>& layer, int row, int column, bool slowToo) {
  Tile tile = layer.at(row, column);
  if (tile.id < FirstMoving || tile.id > LastMoving) return;
  int position = (tile.id - 1) % Across + 1;
  for (const Strip& strip : strips) {
    if (position > strip.last) continue;
    if (strip.slow && !slowToo) return;
    tile.id += position == strip.last ? strip.first - strip.last : 1;
    layer.set(row, column, tile);
    return;
  }
}

// A picture with a dot for each tile, in its colour.
Picture readColours() {
  std::string error;
  const auto png = Files::read(Files::contentFolder() + "/Sprites/Tilesets/colours.png", &error);
  Picture colours = png ? Picture::decode(*png, error) : Picture();
  if (!error.empty()) Logger::LogError("The colours of the ground are unknown: " + error);
  return colours;
}

}  // namespace

std::optional<Color> Level::paintAt(Vector3 at) const {
  static Picture colours = readColours();
  const Point cell = cellOf(at);
  for (const Grid<Tile>* layer : {&Grid_3, &Grid_2, &Grid_1}) {
    const int place = layer->at(cell.Y, cell.X).id - 1;
    if (place < 0 || place / Across >= colours.height) continue;
    const std::uint8_t* dot = colours.at(place % Across, place / Across);
    if (dot[3]) return Color{dot[0], dot[1], dot[2]};
  }
  return {};
}

Color Level::colourAt(Vector3 at) const {
  const bool isOverPit = codeAt(at) == ground::PuzzleFloor;
  return isOverPit ? Color::Gray : paintAt(at).value_or(Color::Gray);
}

void Level::DrawTiles(SpriteBatch& batch) {
  // At a zoom below 1 more than a screenful is to be seen.
  float zoom = std::min(1.f, Game1::Camera->finalZoom);
  int across = toInt(Game1::ScreenWidth / 128.f / zoom) + 1;
  int down = toInt(Game1::ScreenHeight / 128.f / zoom) + 1;
  Vector2 camera = Game1::Camera->finalPosition;
  int column = toInt(camera.X) / 64, row = toInt(camera.Y) / 64;
  const Grid<Tile>* layers[] = {&Grid_1, &Grid_2, &Grid_3, &Grid_4, &Grid_5};
  for (int layer = 1; layer <= 5; ++layer) {
    const Grid<Tile>& tiles = *layers[layer - 1];
    float alpha = layer == 4 && Game1::IsWaterLevel ? Game1::WaterLevelAlpha : 1;
    int right = std::min({Width, tiles.columns(), column + across + 1});
    int bottom = std::min({Height, tiles.rows(), row + down + 1});
    for (int r = std::max(0, row - down); r < bottom; ++r)
      for (int c = std::max(0, column - across); c < right; ++c)
        if (Tile tile = tiles.at(r, c); tile.id > 0) drawTile(batch, tile, r, c, {*this, layer}, alpha);
  }
}

void Level::ChangeAnimTile() {
  oddeven = !oddeven;
  for (int row = 0; row < Height; ++row)
    for (int column = 0; column < Width; ++column) {
      if (Game1::IsWaterLevel) step(Grid_4, row, column, oddeven);
      step(Grid_2, row, column, oddeven);
    }
}
