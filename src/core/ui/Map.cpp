/*
 * Draws the map of the pause screen: the land with clouds over the screens not yet found, or a
 * dungeon's picture with the found rooms on it. AssignMap picks one by its number and copies that
 * dungeon's rows out of the table of rooms; Draw goes by the same number, so AssignMap has to run
 * before another map can show. What has been found, the goal of the quest and the heroine's place
 * are read from Game1 at each drawing. Both drawings put her marker last, so that it lies over the
 * rest.
 */
#include "core/ui/Map.h"

#include <algorithm>

#include "core/player/Player.h"
#include "core/ui/PauseScreen.h"
#include "core/world/Level.h"
#include "framework/Content.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace mapScreen {

// The pictures of the dungeons lie together on one sheet.
const struct {
  // The number of the map is the index, so the blank entry holds the land's place at 0. The corner
  // is where a picture begins on the sheet: the second one's is 448, 0, so its room at 47, 398 is
  // cut out at 495, 398.
  Point corner, size;
} dungeons[] = {
    {}, {{0, 0}, {435, 342}}, {{448, 0}, {378, 464}}, {{0, 352}, {444, 480}}, {{784, 0}, {300, 880}}};

// The rooms on them. Several rectangles may make up one room.
const struct {
  // The index into dungeons. The names must equal those in FoundLevels and Level::Name, with their
  // ending. Of several rows for one room the first bears the heroine's marker, so their order
  // counts. Two rooms may share a rectangle, as temple-8 and temple-vultureBoss do.
  int dungeon;
  MapSection section;
} rooms[] = {
    {1, {"revaze-16.tmx", {10, 64}, {52, 96}}},
    {1, {"revaze-15.tmx", {62, 64}, {54, 60}}},
    {1, {"revaze-14.tmx", {116, 64}, {50, 60}}},
    {1, {"revaze-1.tmx", {176, 217}, {50, 121}}},
    {1, {"revaze-1.tmx", {167, 217}, {68, 56}}},
    {1, {"revaze-2.tmx", {235, 217}, {62, 52}}},
    {1, {"revaze-3.tmx", {297, 217}, {58, 52}}},
    {1, {"revaze-4.tmx", {297, 269}, {58, 62}}},
    {1, {"revaze-5.tmx", {226, 273}, {71, 58}}},
    {1, {"revaze-17.tmx", {62, 124}, {54, 60}}},
    {1, {"revaze-13.tmx", {116, 124}, {50, 60}}},
    {1, {"revaze-pirateBoss.tmx", {168, 141}, {66, 76}}},
    {1, {"revaze-9.tmx", {166, 69}, {70, 72}}},
    {1, {"revaze-octopus.tmx", {166, 4}, {70, 65}}},
    {1, {"revaze-10.tmx", {236, 69}, {58, 52}}},
    {1, {"revaze-6.tmx", {236, 121}, {58, 52}}},
    {1, {"revaze-11.tmx", {294, 69}, {61, 52}}},
    {1, {"revaze-8.tmx", {294, 121}, {61, 52}}},
    {1, {"revaze-7.tmx", {355, 161}, {76, 56}}},
    {1, {"revaze-18.tmx", {236, 4}, {58, 65}}},
    {1, {"revaze-12.tmx", {294, 4}, {61, 65}}},
    {1, {"revaze-21.tmx", {355, 92}, {76, 69}}},
    {2, {"temple-1.tmx", {47, 398}, {54, 60}}},
    {2, {"temple-2.tmx", {101, 398}, {56, 60}}},
    {2, {"temple-3.tmx", {157, 398}, {56, 60}}},
    {2, {"temple-4.tmx", {213, 398}, {50, 60}}},
    {2, {"temple-4.tmx", {213, 374}, {26, 24}}},
    {2, {"temple-5.tmx", {213, 318}, {50, 56}}},
    {2, {"temple-5.tmx", {213, 300}, {26, 18}}},
    {2, {"temple-6.tmx", {160, 318}, {53, 56}}},
    {2, {"temple-7.tmx", {104, 286}, {56, 60}}},
    {2, {"temple-7.tmx", {104, 346}, {30, 28}}},
    {2, {"temple-8.tmx", {89, 169}, {83, 79}}},
    {2, {"temple-9.tmx", {33, 177}, {56, 56}}},
    {2, {"temple-10.tmx", {33, 121}, {56, 56}}},
    {2, {"temple-11.tmx", {33, 65}, {56, 56}}},
    {2, {"temple-12.tmx", {89, 65}, {56, 56}}},
    {2, {"temple-13.tmx", {145, 65}, {56, 56}}},
    {2, {"temple-14.tmx", {201, 65}, {56, 56}}},
    {2, {"temple-15.tmx", {201, 121}, {56, 56}}},
    {2, {"temple-16.tmx", {215, 208}, {72, 56}}},
    {2, {"temple-17.tmx", {272, 120}, {42, 88}}},
    {2, {"temple-17.tmx", {312, 120}, {8, 58}}},
    {2, {"temple-17.tmx", {317, 150}, {13, 28}}},
    {2, {"temple-18.tmx", {330, 120}, {44, 58}}},
    {2, {"temple-19.tmx", {277, 58}, {80, 62}}},
    {2, {"temple-genieBoss.tmx", {277, 7}, {57, 51}}},
    {2, {"temple-vultureBoss.tmx", {89, 169}, {83, 79}}},
    {2, {"temple-7-8.tmx", {110, 247}, {43, 39}}},
    {2, {"temple-15-16.tmx", {215, 177}, {40, 31}}},
    {3, {"mansion-1.tmx", {151, 395}, {97, 74}}},
    {3, {"mansion-3.tmx", {248, 405}, {56, 56}}},
    {3, {"mansion-4.tmx", {304, 405}, {56, 56}}},
    {3, {"mansion-10.tmx", {360, 405}, {56, 56}}},
    {3, {"mansion-2.tmx", {95, 405}, {56, 56}}},
    {3, {"mansion-5.tmx", {39, 405}, {56, 56}}},
    {3, {"mansion-7.tmx", {95, 349}, {56, 56}}},
    {3, {"mansion-6.tmx", {39, 349}, {56, 56}}},
    {3, {"mansion-8.tmx", {39, 293}, {56, 56}}},
    {3, {"mansion-8.tmx", {95, 321}, {30, 28}}},
    {3, {"mansion-9.tmx", {158, 339}, {82, 56}}},
    {3, {"mansion-bossVampire.tmx", {171, 288}, {57, 51}}},
    {3, {"mansion-11.tmx", {360, 349}, {56, 56}}},
    {3, {"mansion-12.tmx", {360, 293}, {56, 56}}},
    {3, {"mansion-13.tmx", {360, 237}, {56, 56}}},
    {3, {"mansion-14.tmx", {360, 181}, {56, 56}}},
    {3, {"mansion-15.tmx", {367, 10}, {60, 171}}},
    {3, {"mansion-bossScientist.tmx", {192, 108}, {53, 57}}},
    {3, {"mansion-24.tmx", {187, 165}, {63, 60}}},
    {3, {"mansion-23.tmx", {74, 175}, {56, 59}}},
    {3, {"mansion-23.tmx", {74, 175}, {113, 38}}},
    {3, {"mansion-22.tmx", {40, 122}, {70, 53}}},
    {3, {"mansion-21.tmx", {34, 66}, {56, 56}}},
    {3, {"mansion-20.tmx", {34, 10}, {56, 56}}},
    {3, {"mansion-19.tmx", {90, 10}, {56, 56}}},
    {3, {"mansion-18.tmx", {146, 10}, {56, 56}}},
    {3, {"mansion-18.tmx", {174, 66}, {28, 30}}},
    {3, {"mansion-17.tmx", {202, 10}, {56, 56}}},
    {3, {"mansion-17.tmx", {202, 66}, {28, 28}}},
    {3, {"mansion-16.tmx", {258, 10}, {109, 49}}},
    {4, {"castle-1.tmx", {122, 804}, {81, 75}}},
    {4, {"castle-2.tmx", {127, 748}, {70, 56}}},
    {4, {"castle-3.tmx", {127, 692}, {70, 56}}},
    {4, {"castle-4.tmx", {57, 692}, {70, 56}}},
    {4, {"castle-5.tmx", {197, 692}, {70, 56}}},
    {4, {"castle-7.tmx", {127, 616}, {70, 76}}},
    {4, {"castle-9.tmx", {197, 616}, {70, 76}}},
    {4, {"castle-10.tmx", {197, 540}, {70, 76}}},
    {4, {"castle-8.tmx", {57, 616}, {70, 76}}},
    {4, {"castle-11.tmx", {127, 540}, {70, 76}}},
    {4, {"castle-13.tmx", {127, 440}, {70, 100}}},
    {4, {"castle-14.tmx", {127, 340}, {70, 100}}},
    {4, {"castle-15.tmx", {127, 240}, {70, 100}}},
    {4, {"castle-6.tmx", {57, 540}, {70, 76}}},
    {4, {"castle-12.tmx", {197, 440}, {70, 100}}},
    {4, {"castle-16.tmx", {127, 111}, {70, 129}}},
    {4, {"castle-minotaurThrone.tmx", {107, 3}, {102, 108}}},
    {4, {"castle-minotaurThroneOutside.tmx", {107, 3}, {102, 108}}},  // its roof
};

template <class Value>
bool holds(const std::vector<Value>& values, const Value& value) {
  return std::find(values.begin(), values.end(), value) != values.end();
}

// The clouds round a screen: where a neighbour is, and the edge towards it.
constexpr struct {
  // The strips belong to a square of 88, which juts out by 12 on each side of a screen's 64. An
  // edge is both the place within that square and the piece of the picture to cut out.
  Point beside;
  Rectangle edge;
} shores[] = {{{0, -1}, {0, 0, 88, 24}},
              {{-1, 0}, {0, 0, 24, 88}},
              {{1, 0}, {64, 0, 24, 88}},
              {{0, 1}, {0, 64, 88, 24}}};

bool blinksOn() { return Game1::OneSecondTimer > 300; }

constexpr int MarkWidth = 3;

// Four corners of gold with a rim of ink, which hold the place where she has to go.
void markGoal(SpriteBatch& batch, Rectangle box, int ink = 1) {
  if (!blinksOn()) return;
  constexpr int Reach = 18;
  // Ink first, then gold over it. With ink 1 the dark bars are 20 by 5 and begin 4 outside the
  // box, the gold ones 18 by 3 and 3 outside, which leaves a rim of 1 all round.
  for (int rim : {ink, 0}) {
    const Color colour = rim ? Color{84, 44, 24} : Color{255, 196, 40};
    const int out = MarkWidth + rim, thick = MarkWidth + 2 * rim, along = Reach + 2 * rim;
    // One lying and one standing bar for each corner. Taking off the bar's own size at the right
    // and the bottom makes it end as far outside as the others begin.
    for (Point bar : {Point{along, thick}, {thick, along}})
      for (int x : {box.X - out, box.Right() + out - bar.X})
        for (int y : {box.Y - out, box.Bottom() + out - bar.Y})
          batch.Draw(Game1::square, {x, y, bar.X, bar.Y}, colour);
  }
}

void markPlayer(SpriteBatch& batch, Vector2 at, float scale = 1) {
  // The picture at 864 goes over the one at 880 and keeps its full colour; only the lower one
  // turns half transparent, so the marker can be seen all the time.
  for (int x : {880, 864}) {
    bool fades = x == 880 && !blinksOn();
    batch.Draw(Game1::playersprite, {.at = at,
                                     .cell = {x, 0, 16, 16},
                                     .colour = fades ? Color::White * 0.5f : Color::White,
                                     .origin = {8, 9},
                                     .scale = scale});
  }
}

}  // namespace mapScreen

// Takes 0 to 4. For the land width and height count screens, 11 by 7 of 64 pixels each, hence 704
// by 448; for a dungeon they are the pixels of its picture. No row belongs to 0, so the land's
// list stays empty.
void Map::AssignMap(int number) {
  Map_CurrentNum = number;
  OW_StartX = number ? 0 : 15;
  OW_StartY = number ? 0 : 16;
  Map_Size = number ? mapScreen::dungeons[number].size : Point{704, 448};
  OW_Width = number ? Map_Size.X : 11;
  OW_Height = number ? Map_Size.Y : 7;
  // Else the rooms of the last map would stay in the list.
  Map_Sections.clear();
  for (const auto& room : mapScreen::rooms) {
    if (room.dungeon == number) Map_Sections.push_back(room.section);
  }
}

void Map::Draw(SpriteBatch& batch) { Map_CurrentNum == 0 ? drawLand(batch) : drawDungeon(batch); }

// Counts from the land's first screen: 17, 18 lies at 128, 128. The margin of 4 round the picture
// is not in it, so the callers add that.
Point Map::cornerOf(int column, int row) const { return {(column - OW_StartX) * 64, (row - OW_StartY) * 64}; }

void Map::drawLand(SpriteBatch& batch) const {
  using namespace mapScreen;
  const Globaler& globals = *Game1::Globals;
  batch.Draw(Game1::masterTileset, {.at = {4, 4}, .cell = {1344, 0, 704, 448}, .scale = 1});
  // A sea of cloud hides what she has not seen, and its edges lap over what she has.
  Texture* sea = Game1::content->Load<Texture>("Sprites/cloudSea");
  auto isSeen = [&](Point cell) { return holds(globals.FoundOW, cell); };
  // A strip goes between a found screen and each neighbour not found. The -8 is the margin of 4
  // less the 12 by which the square juts out: for a corner at 64 the screen covers 68 to 132 and
  // the square begins at 56, so its right strip covers 120 to 144, half on either side of the
  // border.
  auto drawShores = [&](Point by, Color colour) {
    for (Point cell : globals.FoundOW) {
      const Point at = cornerOf(cell.X, cell.Y);
      for (const auto& [beside, edge] : shores)
        if (!isSeen({cell.X + beside.X, cell.Y + beside.Y}))
          batch.Draw(sea, {.at = {at.X - 8 + edge.X + by.X, at.Y - 8 + edge.Y + by.Y},
                           .cell = {edge.X, 448 + edge.Y, edge.Width, edge.Height},
                           .colour = colour,
                           .scale = 1});
    }
  };
  // A brown rim, made by drawing the strips four times a little aside. It has to come before the
  // clouds and the white strips, which go over it and leave what juts out beyond them.
  for (Point by : {Point{1, 3}, {-2, 0}, {0, -2}, {2, 0}}) drawShores(by, {150, 118, 92});
  for (int row = 0; row < OW_Height; ++row) {
    for (int column = 0; column < OW_Width; ++column) {
      if (!isSeen({OW_StartX + column, OW_StartY + row}))
        batch.Draw(
            sea,
            {.at = {4 + 64 * column, 4 + 64 * row}, .cell = {64 * column, 64 * row, 64, 64}, .scale = 1});
    }
  }
  drawShores({}, Color::White);
  // BallonPosition counts in pixels twice as large and without the margin: 100, 50 becomes 204,
  // 104. With ShowTeleportMap set none of these is drawn here.
  for (size_t i = 0; i < globals.Teleporters_Found.size() && !Game1::Pauser->ShowTeleportMap; ++i) {
    Point stand = Game1::Pauser->BallonPosition(int(i));
    batch.Draw(Game1::masterTileset, {.at = {4 + 2 * stand.X, 4 + 2 * stand.Y},
                                      .cell = {1240, 624, 20, 20},
                                      .origin = {10, 16},
                                      .scale = 1});
  }
  const float marks = Map_Scale == 1 ? 2 : 1;  // or they could hardly be found
  if (auto goal = Game1::outdoorCell(Globaler::Return_ObjectiveMapNameOW(globals.MainQuestObjective))) {
    Point at = cornerOf(goal->X, goal->Y);
    // At the land's edge the corners stay inside it.
    const int ink = toInt(marks), edge = 4 + MarkWidth + ink;
    // markGoal reaches out from the box by MarkWidth and ink. With ink 1 edge is 8 and the corners
    // end at 4, where the picture begins; with ink 2 it is 9 less 5, which is 4 again. Right and
    // bottom end at Map_Size plus 4 in the same way.
    const int left = std::max(at.X + 4, edge), top = std::max(at.Y + 4, edge);
    const int right = std::min(at.X + 68, Map_Size.X + 8 - edge);
    const int bottom = std::min(at.Y + 67, Map_Size.Y + 8 - edge);
    markGoal(batch, {left, top, right - left, bottom - top}, ink);
    batch.Draw(Game1::masterTileset,
               {.at = {at.X + 36, at.Y + 36}, .cell = {736, 320, 16, 16}, .origin = {8, 8}, .scale = marks});
  }
  markPlayer(batch, whereSheIs(), marks);
}

// Indoors that is where she went in.
Vector2 Map::whereSheIs() const {
  const Globaler& globals = *Game1::Globals;
  Vector2 place{globals.PlayerLastDoorX, globals.PlayerLastDoorY};
  if (Globaler::IsOwMap()) place = lying(Game1::player->Position);
  Point at = cornerOf(globals.OW_Current_X, globals.OW_Current_Y);
  // A screen's 64 pixels stand for 2560 units of the world at 0.025 each, so 1280 lands 32 into
  // it, in the middle.
  return {toInt(float(at.X + 4) + place.X * 0.025f), toInt(float(at.Y + 4) + place.Y * 0.025f)};
}

void Map::drawDungeon(SpriteBatch& batch) const {
  using namespace mapScreen;
  const Globaler& globals = *Game1::Globals;
  Point picture = dungeons[Map_CurrentNum].corner;
  for (const MapSection& room : Map_Sections) {
    // Rooms not yet found stay blank. Unlike the land, a dungeon has no margin.
    if (!holds(globals.FoundLevels, room.Name)) continue;
    batch.Draw(Game1::dungeonMaps,
               {.at = {room.Start.X, room.Start.Y},
                .cell = {picture.X + room.Start.X, picture.Y + room.Start.Y, room.Size.X, room.Size.Y},
                .scale = 1});
  }
  std::string_view goal = Globaler::Return_ObjectiveMapNameAnywhere(globals.MainQuestObjective);
  // Each rectangle of the goal's room gets corners of its own, whether the room has been found or
  // not.
  for (const MapSection& room : Map_Sections) {
    if (room.Name != goal) continue;
    constexpr int Edge = MarkWidth + 2;  // at that of the picture the corners stay inside it, too
    // Only the top gives way and the bottom stays: a room at 3 with a height of 108 gets a box
    // from 5 to 111, which is 106 high.
    const int top = std::max(room.Start.Y, Edge), bottom = room.Start.Y + room.Size.Y;
    markGoal(batch, {room.Start.X, top, room.Size.X, bottom - top});
  }
  const Level& level = *Game1::CurrentLevel;
  // Her share of the level's width and depth is carried over to the rectangle: half way across
  // revaze-2, 62 wide at 235, is 266. The return stops at the first rectangle of that name, so she
  // is marked once.
  for (const MapSection& room : Map_Sections) {
    if (room.Name != level.Name) continue;
    Vector2 part{Game1::player->Position.X / float(level.Width * 64),
                 Game1::player->Position.Z / float(level.Height * 64)};
    if (level.Name == "temple-vultureBoss.tmx") part = {0.52f, 0.1f};  // high up on the tower
    return markPlayer(batch, {float(room.Start.X) + part.X * float(room.Size.X),
                              float(room.Start.Y) + part.Y * float(room.Size.Y)});
  }
}
