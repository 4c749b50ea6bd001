#include "ContentTool.h"
#include "Play.h"
#include "Test.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"

TEST(TheGameDrawsFromTheRowsThatTheSecondTileSheetHasGrownBy) {
  constexpr int OnASheet = 3600, Across = 60;
  std::string error;
  Picture sheet = Picture::decode(textOf(programs() / "../content/Sprites/Tilesets/tileset2.png"), error);
  // Cracked walls stand at its right end, down to below the square. The last row may not be filled so far.
  Point onSheet{sheet.width - 16, sheet.height - 16};
  while (onSheet.Y > 0 && sheet.at(onSheet.X, onSheet.Y + 8)[3] != 255) onSheet.Y -= 16;
  const int last = OnASheet + (onSheet.Y / 16 + 1) * Across;
  expect(last > 2 * OnASheet, true, "a tile beyond the square");

  Play game("overworld-21x20.tmx");
  game.wait(90);
  const Vector2 view = Game1::Camera->Center();
  const Point cell = Level::cellOf({view.X, 0, view.Y});
  Tile tile;
  tile.id = last;
  Game1::CurrentLevel->Grid_5.set(cell.Y, cell.X, tile);
  Game1::CurrentLevel->LevelObjects.clear();  // clouds
  Game1::CurrentLevel->Lights.clear();
  Picture seen = game.picture();
  const Vector2 corner = Game1::Camera->GetTransformation() * Vector2{cell.X * 64, cell.Y * 64};
  int wrong = 0;
  for (int y = 0; y < 16; ++y) {
    for (int x = 0; x < 16; ++x) {
      const std::uint8_t* drawn = seen.at(toInt(corner.X) + 4 * x + 2, toInt(corner.Y) + 4 * y + 2);
      const std::uint8_t* painted = sheet.at(onSheet.X + x, onSheet.Y + y);
      wrong += painted[3] == 255 && !std::equal(drawn, drawn + 3, painted);
    }
  }
  expect(wrong, 0, "pixels");
}
