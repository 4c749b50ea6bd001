/*
 * Draws a night sky seen through a round lens, with random stars and four fixed figures of lines
 * that show the turns of the maze. The constructor scatters the stars once, so the sky stays the
 * same for as long as the object lives. Draw does nothing unless SkyView is set, and paints from
 * back to front: sky, picture, stars, figures, lens, button. Update does not test SkyView itself;
 * on B it clears it and brings the HUD back.
 */
#include "core/ui/TelescopeSky.h"

#include "core/ui/Buttons.h"
#include "core/ui/GUI.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace telescopeSky {

constexpr Point Middle{Game1::ScreenWidth / 2, Game1::ScreenHeight / 2};
constexpr Color Starlight{150, 180, 255};

// A row of cells with one more beside its middle: left, down, right and up, which is the way through the
// maze. Places are seen from the middle of the picture.
struct Line {
  // x and y are the upper left end, right and down the lengths. One of the two lengths is 0 in
  // each line, and Draw widens that one to give the line its thickness.
  int x, y, right, down;
};
struct Figure {
  // The first corner must be the upper left one of the single cell, because Draw puts the arrow
  // there. Both arrays need all eight entries: one left out would be zero and show up as a dot in
  // the middle of the picture.
  Point corners[8];
  Line lines[8];
};
// The order matters, since Draw turns the arrow by a quarter from one figure to the next.
constexpr Figure figures[] = {
    {{{-270, -110},
      {-270, -80},
      {-240, -110},
      {-240, -80},
      {-240, -140},
      {-240, -50},
      {-210, -140},
      {-210, -50}},
     {{-270, -110, 0, 30},
      {-240, -140, 0, 30},
      {-240, -80, 0, 30},
      {-210, -140, 0, 90},
      {-270, -110, 30, 0},
      {-270, -80, 30, 0},
      {-240, -140, 30, 0},
      {-240, -50, 30, 0}}},
    {{{-100, -200},
      {-100, -170},
      {-70, -200},
      {-70, -170},
      {-130, -230},
      {-130, -200},
      {-40, -230},
      {-40, -200}},
     {{-130, -230, 90, 0},
      {-130, -200, 30, 0},
      {-70, -200, 30, 0},
      {-100, -170, 30, 0},
      {-100, -200, 0, 30},
      {-70, -200, 0, 30},
      {-130, -230, 0, 30},
      {-40, -230, 0, 30}}},
    {{{130, -170}, {130, -140}, {160, -170}, {160, -140}, {100, -200}, {130, -200}, {100, -110}, {130, -110}},
     {{130, -170, 30, 0},
      {130, -140, 30, 0},
      {100, -200, 30, 0},
      {100, -110, 30, 0},
      {130, -140, 0, 30},
      {130, -200, 0, 30},
      {160, -170, 0, 30},
      {100, -200, 0, 90}}},
    {{{230, -70}, {230, -40}, {260, -70}, {260, -40}, {200, -40}, {200, -10}, {290, -40}, {290, -10}},
     {{230, -70, 30, 0},
      {200, -40, 30, 0},
      {260, -40, 30, 0},
      {200, -10, 90, 0},
      {230, -70, 0, 30},
      {260, -70, 0, 30},
      {200, -40, 0, 30},
      {290, -40, 0, 30}}},
};

void fill(SpriteBatch& batch, int x, int y, int width, int height, Color colour) {
  batch.Draw(Game1::square, {Middle.X + x, Middle.Y + y, width, height}, colour);
}

}  // namespace telescopeSky

TelescopeSky::TelescopeSky() {
  auto add = [this](int count, int top, int bottom, float scale) {
    for (int i = 0; i < count; ++i) {
      // The two lists are filled in step: a star's place and its size share an index. Places are
      // counted from a corner 400 left of and above the middle, which Draw subtracts again.
      startPosition.push_back(Point{Game1::Next(800), Game1::Next(top, bottom)});
      starScale.push_back(scale);
    }
  };
  add(50, 0, 600, 1);
  add(40, 0, 300, 2);
  add(10, 300, 400, 2);
}

void TelescopeSky::Update(GameTime) {
  if (!Input::B_Menu_Pressed()) return;
  SkyView = false;
  Game1::Gui->HideHud = false;
}

void TelescopeSky::Draw(SpriteBatch& batch) {
  using namespace telescopeSky;
  if (!SkyView) return;
  // A column one pixel wide and 64 high is stretched to 800 by 832.
  batch.Draw(
      Game1::masterTileset,
      {.at = {Middle.X - 400, Middle.Y - 400}, .cell = {912, 656, 1, 64}, .scale = 1, .stretch = {800, 13}});
  Texture* pictures = Game1::content->Load<Texture>("Sprites/telescope");
  batch.Draw(pictures, {.at = {Middle.X - 400, Middle.Y - 400}, .cell = {0, 0, 200, 190}});
  for (size_t i = 0; i < startPosition.size(); ++i) {
    int size = toInt(starScale[i]);
    fill(batch, startPosition[i].X - 400, startPosition[i].Y - 400, size, size, Color::White);
  }
  float turn = -MathHelper::PiOver2;  // they point left, down, right and up
  for (const Figure& figure : figures) {
    // Places a piece of the picture sheet at a corner, moved by aside both ways so that its centre
    // sits where it should.
    const auto lights = [&](Point corner, float aside, DrawCall picture) {
      picture.at = {Middle.X + corner.X + aside, Middle.Y + corner.Y + aside};
      picture.scale = 2;
      batch.Draw(pictures, picture);
    };
    // The cells are 30 wide, so 16 from the corner is about the middle of the single cell.
    lights(figure.corners[0], 16, {.cell = {200, 8, 15, 15}, .rotation = turn, .origin = {7.5f, 7.5f}});
    // Turns run -90, -180, -270 and -360 degrees. The last is a whole turn, so the arrow on the
    // sheet itself points up.
    turn -= MathHelper::PiOver2;
    for (const Line& line : figure.lines) {
      fill(batch, line.x, line.y, std::max(line.right, 3), std::max(line.down, 3), Starlight * 0.4f);
      fill(batch, line.x + 1, line.y + 1, std::max(line.right, 1), std::max(line.down, 1),
           Color::White * 0.2f);
    }
    for (Point corner : figure.corners) {
      // 1.5 is the middle of the 3 by 3 square drawn next, so the glow surrounds it.
      lights(corner, 1.5f, {.cell = {200, 0, 5, 5}, .origin = {2.5f, 2.5f}});
      fill(batch, corner.X, corner.Y, 3, 3, Color::White * 0.5f);
    }
  }
  // A quarter of the lens, mirrored about the middle.
  for (Vector2 side : {Vector2{1, 1}, Vector2{-1, 1}, Vector2{1, -1}, Vector2{-1, -1}}) {
    // The origin is the far corner of the cell, which pins that corner to the middle of the screen
    // for all four. The negative stretches then flip the quarter to the other sides.
    batch.Draw(
        Game1::masterTileset,
        {.at = {Middle.X, Middle.Y}, .cell = {368, 912, 176, 112}, .origin = {176, 112}, .stretch = side});
  }
  drawLabelledButton(batch, 1, "Close", {1040, 656});
}
