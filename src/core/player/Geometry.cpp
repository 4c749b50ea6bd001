#include <algorithm>
#include <cmath>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/things/Enemy.h"
#include "core/things/Gates.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/Input.h"
#include "state/Game1.h"

// Where she stands, what is in her way, and how she slips past it.
namespace geometry {

constexpr float SlideSpeed = 1.5f, SlideSpeedAtScenery = 1;
constexpr KindName Soft[] = {"TallGrass", "PickUpItem", "Butterfly", "CameraOverrider", "BalloonStand"};

// Walls that fill a part of their cell, as sets of codes.
constexpr int set(int a, int b, int c) { return 1 << a | 1 << b | 1 << c; }
constexpr int AtTop = set(2, 6, 7), AtBottom = set(4, 8, 9), AtLeft = set(5, 6, 9), AtRight = set(3, 7, 8);

// Where a wall turns from one corner to the other, and the part walls in the cells before and behind it that
// leave the way round that corner free.
struct Corners {
  int middle, before = 0, after = 0;
};

// By the wall's code: for somebody who walks across, and for somebody who walks up or down.
constexpr Corners across[] = {{},          {32},       {8, 0, AtBottom},  {32},
                              {56, AtTop}, {32},       {16, 0, AtBottom}, {16, 0, AtBottom},
                              {48, AtTop}, {48, AtTop}};
constexpr Corners upAndDown[] = {{},
                                 {32},
                                 {32},
                                 {56, AtLeft},
                                 {32},
                                 {8, 0, AtRight},
                                 {16, 0, AtRight},
                                 {48, AtLeft},
                                 {48, AtLeft},
                                 {16, 0, AtRight}};

bool stopsHer(int code) { return std::ranges::find(Player::Walls, code) != std::end(Player::Walls); }

// How fast she slips aside, or 0. `at` counts from the cell's edge. Round a rim she doesn't slip into the
// water beside it.
float slide(const Corners (&corners)[10], int wall, float at, int before, int after) {
  const bool isRim = wall == ground::Rim;
  if (stopsHer(wall)) wall = ground::Wall;
  if (wall < 1 || wall > 9) return 0;
  auto isFree = [&](int code, int parts) {
    if (stopsHer(code) || (isRim && code == ground::DeepWater)) return false;
    return code == 0 || code > 14 || (code > 0 && parts >> code & 1);
  };
  if (at > corners[wall].middle && isFree(after, corners[wall].after)) return SlideSpeed;
  if (at < corners[wall].middle && isFree(before, corners[wall].before)) return -SlideSpeed;
  return 0;
}

}  // namespace geometry

Rectangle Player::GetRectangle() const { return boxAt(Position); }

Rectangle Player::boxAt(Vector3 place) const {
  int across = toInt(Size.X), along = toInt(Size.Z);
  return {toInt(place.X) - 2 * across, toInt(place.Z) - 2 * along, 4 * across, 4 * along};
}

// She has run into the edge of a wall: unless she steers herself, she slips round its nearer corner.
void Player::WallCollisionHelper(Axis axis, int row, int column) {
  if (CurrentAnimation == Animations::Climbing) return;
  const Grid<int>& grid = Game1::CurrentLevel->Grid_Collision;
  int wall = grid.at(row, column);
  float speed = 0;
  if (axis == Axis::X) {
    if (Input::PressingUp() || Input::PressingDown() || SkipWallX || row < 1 || row >= grid.rows() - 1)
      return;
    speed = geometry::slide(geometry::across, wall, Position.Z - row * 64, grid.at(row - 1, column),
                            grid.at(row + 1, column));
  } else {
    if (Input::PressingLeft() || Input::PressingRight()) return;
    SkipWallX = true;
    if (column < 1 || column >= grid.columns() - 1) return;
    speed = geometry::slide(geometry::upAndDown, wall, Position.X - column * 64, grid.at(row, column - 1),
                            grid.at(row, column + 1));
  }
  if (speed != 0) along(Velocity, axis == Axis::X ? Axis::Z : Axis::X) = speed;
}

// The same at a piece of scenery, whose corners are rounder.
void Player::WallCollHelper(Axis axis, Rectangle tile) {
  if (axis == Axis::X) {
    if (Input::PressingUp() || Input::PressingDown() || SkipWallX) return;
    if (Position.Z > tile.Bottom() - 8)
      Velocity.Z = geometry::SlideSpeedAtScenery;
    else if (Position.Z < tile.Y + 8)
      Velocity.Z = -geometry::SlideSpeedAtScenery;
  } else {
    if (Input::PressingLeft() || Input::PressingRight()) return;
    SkipWallX = true;
    if (Position.X > tile.Right() - 8)
      Velocity.X = geometry::SlideSpeedAtScenery;
    else if (Position.X < tile.X + 8)
      Velocity.X = -geometry::SlideSpeedAtScenery;
  }
}

void Player::AnimTileCollision(Axis axis, Rectangle tile) {
  // The piece beside it may reach further, and has put her well before this one.
  if (tile.Intersects(GetRectangle()))
    along(Position, axis) = pushedOut(along(Position, axis), along(Size, axis), tile, axis);
  along(Velocity, axis) = 0;
  WallCollHelper(axis, tile);
}

// What she drags stays flush with her, on the side that she faces.
void Player::AdjustDraggedObject() {
  OnWall = true;
  if (!DraggingObject) return;
  Vector3 reach = (Size + DraggedObject->Size) * 2;
  Vector3& block = DraggedObject->Position;
  block.Y = 0;
  if (Direction == facing::Up) block.Z = Position.Z - reach.Z;
  if (Direction == facing::Down) block.Z = Position.Z + reach.Z;
  if (Direction == facing::Right) block.X = Position.X + reach.X;
  if (Direction == facing::Left) block.X = Position.X - reach.X;
}

bool Player::isStoppedBy(const LevelObject& thing) const {
  return thing.Collidable && !thing.isOneOf(geometry::Soft) && !(thing.is("DoorGate") && isOpen(thing));
}

// Whether neither wall nor thing stands there, or none that would stay.
bool Player::hasRoom(Rectangle place, bool othersGiveWay) const {
  const Level& level = *Game1::CurrentLevel;
  if (!level.isOpen(place, Walls)) return false;
  for (LevelObject* thing : level.LevelObjects) {
    if (!isStoppedBy(*thing) || !thing->GetRectangle().Intersects(place)) continue;
    if (othersGiveWay && thing->givesWay()) continue;
    return false;
  }
  return true;
}

// Nor anybody else, so that she or her horse can.
bool Player::PositionClear(Rectangle place, bool othersGiveWay) const {
  if (!hasRoom(place, othersGiveWay)) return false;
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    if (enemy->GetRectangle().Intersects(place)) return false;
  }
  auto free = [&](const List<Puppet*>& actors) {
    for (Puppet* actor : actors) {
      if (!actor->Hide && actor->GetRectangle().Intersects(place)) return false;
    }
    return true;
  };
  return (!Game1::CutSceneController || free(Game1::CutSceneController->puppets)) && free(Game1::LOPuppets);
}

// The tolerance widens each quarter on both sides.
bool Player::IsFacing(Vector3 position, float tolerance) const {
  constexpr float eighth = MathHelper::PiOver4;
  float bearing = Game1::VectorToAngle({position.X - Position.X, position.Z - Position.Z});
  switch (Direction) {
    case facing::Up:
      return std::abs(bearing) <= eighth + tolerance;
    case facing::Right:
      return bearing >= eighth - tolerance && bearing <= 3 * eighth + tolerance;
    case facing::Down:
      return std::abs(bearing) >= 3 * eighth - tolerance;
    case facing::Left:
      return bearing >= -3 * eighth - tolerance && bearing <= -eighth + tolerance;
    default:
      return false;
  }
}

int Player::groundBelow() const { return OnKerb ? ground::Floor : Game1::CurrentLevel->codeAt(Position); }

bool Player::looksTowards(Vector3 position) const {
  float bearing =
      MathHelper::ToDegrees(Game1::VectorToAngle({position.X - Position.X, position.Z - Position.Z}));
  if (bearing < 0) bearing += 360;
  switch (Direction) {
    case facing::Up:
      return bearing > 290 || bearing < 70;
    case facing::Right:
      return bearing > 20 && bearing < 160;
    case facing::Down:
      return bearing > 110 && bearing < 250;
    default:
      return bearing > 200 && bearing < 340;
  }
}

bool Player::LineIntersectsRect(Point from, Point to, Rectangle r) {
  Point corners[] = {{r.X, r.Y}, {r.Right(), r.Y}, {r.Right(), r.Bottom()}, {r.X, r.Bottom()}};
  for (int i = 0; i < 4; ++i) {
    if (LineIntersectsLine(from, to, corners[i], corners[(i + 1) % 4])) return true;
  }
  return r.Contains(from) && r.Contains(to);
}

// Parallel lines never meet, not even on top of each other.
bool Player::LineIntersectsLine(Point from1, Point to1, Point from2, Point to2) {
  auto cross = [](Point a, Point b) { return double(a.X) * b.Y - double(b.X) * a.Y; };
  auto minus = [](Point a, Point b) { return Point{a.X - b.X, a.Y - b.Y}; };
  Point line1 = minus(to1, from1), line2 = minus(to2, from2), between = minus(from2, from1);
  double d = cross(line1, line2);
  if (d == 0) return false;
  double on1 = cross(between, line2) / d, on2 = cross(between, line1) / d;
  return on1 >= 0 && on1 <= 1 && on2 >= 0 && on2 <= 1;
}
