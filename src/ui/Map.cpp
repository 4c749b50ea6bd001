/*
 * Draws the map in two forms: number 0 is the land, a grid of outdoor cells under clouds, and the
 * other numbers are dungeons, pieced together from rectangles of one sheet. AssignMap has to run
 * before Draw, since it stores the number, the grid and the list of rooms that the drawing reads.
 * What has been found, the goal and the player's place are read from the game's globals at each
 * drawing.
 */
#include "ui/Map.h"

#include <algorithm>

#include "framework/SpriteBatch.h"
#include "game/Game1.h"
#include "game/Globaler.h"
#include "player/Player.h"
#include "ui/PauseScreen.h"
#include "world/Level.h"

namespace mapScreen {

// The pictures of the dungeons lie together on one sheet.
const struct {
  Point corner, size;
} dungeons[] = {
    {}, {{0, 0}, {435, 342}}, {{448, 0}, {378, 464}}, {{0, 352}, {444, 480}}, {{784, 0}, {300, 880}}};

// The rooms on them. Several rectangles may make up one room.
const struct {
  int dungeon;
  // The start counts from the corner of the dungeon's own picture, not of the sheet: temple-1 at
  // {47, 398} is cut out at {448 + 47, 398}. Where several rectangles make up a room, the first
  // one carries the player's marker, so their order matters.
  MapSection section;
} rooms[] = {
    {1, {"revaze-16.tmx", {10, 64}, {52, 96}}},
    {1, {"revaze-1.tmx", {176, 217}, {50, 121}}},
    {1, {"revaze-1.tmx", {167, 217}, {68, 56}}},
    {1, {"revaze-octopus.tmx", {166, 4}, {70, 65}}},
    {1, {"revaze-21.tmx", {355, 92}, {76, 69}}},
    {2, {"temple-1.tmx", {47, 398}, {54, 60}}},
    {2, {"temple-8.tmx", {89, 169}, {83, 79}}},
    {2, {"temple-17.tmx", {272, 120}, {42, 88}}},
    {2, {"temple-17.tmx", {312, 120}, {8, 58}}},
    {2, {"temple-17.tmx", {317, 150}, {13, 28}}},
    {2, {"temple-genieBoss.tmx", {277, 7}, {57, 51}}},
    {2, {"temple-vultureBoss.tmx", {89, 169}, {83, 79}}},
    {2, {"temple-7-8.tmx", {110, 247}, {43, 39}}},
    {3, {"mansion-1.tmx", {151, 395}, {97, 74}}},
    {3, {"mansion-23.tmx", {74, 175}, {56, 59}}},
    {3, {"mansion-23.tmx", {74, 175}, {113, 38}}},
    {3, {"mansion-16.tmx", {258, 10}, {109, 49}}},
    {4, {"castle-1.tmx", {122, 804}, {81, 75}}},
    {4, {"castle-minotaurThrone.tmx", {107, 3}, {102, 108}}},
};

template <class Value>
bool holds(const std::vector<Value>& values, const Value& value) {
  return std::find(values.begin(), values.end(), value) != values.end();
}

bool blinksOn() { return Game1::OneSecondTimer > 300; }

void outline(SpriteBatch& batch, Rectangle box, int width) {
  if (!blinksOn()) return;
  // The four bars lie outside the box and leave its content uncovered: a box of 64 by 63 with a
  // width of 3 gets a frame of 70 by 69.
  auto bar = [&](Rectangle where) { batch.Draw(Game1::square, where, Color::Yellow); };
  int wide = box.Width + 2 * width, high = box.Height + 2 * width;
  bar({box.X - width, box.Y - width, wide, width});
  bar({box.X - width, box.Bottom(), wide, width});
  bar({box.X - width, box.Y - width, width, high});
  bar({box.Right(), box.Y - width, width, high});
}

void markPlayer(SpriteBatch& batch, Vector2 at) {
  for (int x : {880, 864}) {
    // Only the first of the two layers fades, and it does so while outline draws nothing.
    bool fades = x == 880 && !blinksOn();
    batch.Draw(Game1::playersprite, {.at = at,
                                     .cell = {x, 0, 16, 16},
                                     .colour = fades ? Color::White * 0.5f : Color::White,
                                     .origin = {8, 9},
                                     .scale = 1});
  }
}

}  // namespace mapScreen

void Map::AssignMap(int number) {
  Map_CurrentNum = number;
  OW_StartX = number ? 0 : 15;
  OW_StartY = number ? 0 : 16;
  // The number indexes the table directly, so it must lie between 0 and 4; the empty first entry
  // keeps the place of the land. The land measures 704 by 448 because its 11 by 7 cells are 64
  // pixels each.
  Map_Size = number ? mapScreen::dungeons[number].size : Point{704, 448};
  OW_Width = number ? Map_Size.X : 11;
  OW_Height = number ? Map_Size.Y : 7;
  Map_Sections.clear();
  for (const auto& room : mapScreen::rooms) {
    if (room.dungeon == number) Map_Sections.push_back(room.section);
  }
}

void Map::Draw(SpriteBatch& batch) { Map_CurrentNum == 0 ? drawLand(batch) : drawDungeon(batch); }

Point Map::cornerOf(int column, int row) const { return {(column - OW_StartX) * 64, (row - OW_StartY) * 64}; }

void Map::drawLand(SpriteBatch& batch) const {
  using namespace mapScreen;
  const Globaler& globals = *Game1::Globals;
  batch.Draw(Game1::masterTileset, {.at = {4, 4}, .cell = {1344, 0, 704, 448}, .scale = 1});
  // Clouds lie over what she has not seen, and over the rim beyond the picture.
  for (int row = OW_StartY; row <= OW_StartY + OW_Height; ++row) {
    for (int column = OW_StartX; column <= OW_StartX + OW_Width; ++column) {
      if (holds(globals.FoundOW, Point{column, row})) continue;
      Point at = cornerOf(column, row);
      // At double size a cloud is 78 by 76, larger than its cell of 64, so neighbouring clouds
      // overlap and leave no gap.
      batch.Draw(Game1::masterTileset, {.at = {at.X - 3, at.Y - 3}, .cell = {889, 323, 39, 38}, .scale = 2});
    }
  }
  for (size_t i = 0; i < globals.Teleporters_Found.size() && !Game1::Pauser->ShowTeleportMap; ++i) {
    Point stand = Game1::Pauser->BallonPosition(int(i));
    batch.Draw(Game1::masterTileset, {.at = {4 + 2 * stand.X, 4 + 2 * stand.Y},
                                      .cell = {1240, 624, 20, 20},
                                      .origin = {10, 16},
                                      .scale = 1});
  }
  if (auto goal = Game1::outdoorCell(Globaler::Return_ObjectiveMapNameOW(globals.MainQuestObjective))) {
    Point at = cornerOf(goal->X, goal->Y);
    outline(batch, {at.X + 4, at.Y + 4, 64, 63}, 3);
  }
  // Indoors she is marked where she went in.
  Vector2 place{globals.PlayerLastDoorX, globals.PlayerLastDoorY};
  if (Globaler::IsOwMap()) place = lying(Game1::player->Position);
  Point at = cornerOf(globals.OW_Current_X, globals.OW_Current_Y);
  // One cell stands for 2560 units of a level, as 64 / 0.025 = 2560: a place.X of 1280 lands 32
  // pixels into the cell. The 4 is the offset at which the picture of the land is drawn.
  markPlayer(batch, {toInt(float(at.X + 4) + place.X * 0.025f), toInt(float(at.Y + 4) + place.Y * 0.025f)});
}

void Map::drawDungeon(SpriteBatch& batch) const {
  using namespace mapScreen;
  const Globaler& globals = *Game1::Globals;
  Point picture = dungeons[Map_CurrentNum].corner;
  for (const MapSection& room : Map_Sections) {
    if (!holds(globals.FoundLevels, room.Name)) continue;
    batch.Draw(Game1::dungeonMaps,
               {.at = {room.Start.X, room.Start.Y},
                .cell = {picture.X + room.Start.X, picture.Y + room.Start.Y, room.Size.X, room.Size.Y},
                .scale = 1});
  }
  std::string_view goal = Globaler::Return_ObjectiveMapNameAnywhere(globals.MainQuestObjective);
  // The goal is outlined even if its room has not been found yet, and each rectangle of the room
  // gets its own frame.
  for (const MapSection& room : Map_Sections) {
    if (room.Name == goal) outline(batch, {room.Start.X, room.Start.Y, room.Size.X, room.Size.Y}, 2);
  }
  const Level& level = *Game1::CurrentLevel;
  for (const MapSection& room : Map_Sections) {
    if (room.Name != level.Name) continue;
    // The position as a share of the level, whose sides count tiles of 64: an X of 320 in a level
    // 20 tiles wide gives 0.25, which is 13 pixels into a room 52 wide.
    Vector2 part{Game1::player->Position.X / float(level.Width * 64),
                 Game1::player->Position.Z / float(level.Height * 64)};
    if (level.Name == "temple-vultureBoss.tmx") part = {0.52f, 0.1f};  // high up on the tower
    return markPlayer(batch, {float(room.Start.X) + part.X * float(room.Size.X),
                              float(room.Start.Y) + part.Y * float(room.Size.Y)});
  }
}
