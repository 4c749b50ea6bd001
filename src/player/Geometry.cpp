#include <algorithm>
#include <cmath>

#include "cutscenes/CutScene.h"
#include "cutscenes/Puppet.h"
#include "enemies/Enemy.h"
#include "framework/Input.h"
#include "game/Game1.h"
#include "objects/LevelObject.h"
#include "player/Player.h"
#include "world/Level.h"

// Where she stands, what is in her way, and how she slips past it.
namespace geometry {

constexpr float SlideSpeed = 1.5f, SlideSpeedAtScenery = 1;
constexpr int Solid[] = {ground::Wall, 19, ground::WalkerWall, 37, ground::DropWall};
constexpr std::string_view Soft[] = {"TallGrass", "PickUpItem", "Butterfly", "CuttableGeneric"};

bool isOpen(int code) { return code == ground::Floor || code > 14; }

// Whether a wall that fills only a part of its cell leaves a way past on that side.
struct Corner {
  int middle;  // of the wall, in its cell
  int passBefore,
      passAfter;  // neighbours that are open on this side, though they hold a wall (bits of codes)
};

constexpr int bit(int code) { return 1 << code; }

// Along a wall's edge across (walking along X) and along (walking along Z): where its middle lies, and which
// part walls beside it don't close the gap before and behind it.
const Corner* cornerAlongZ(int code) {
  static constexpr Corner whole{32, 0, 0}, top{8, 0, bit(4) | bit(8) | bit(9)},
      topQuarter{16, 0, top.passAfter}, bottom{56, bit(2) | bit(6) | bit(7), 0},
      bottomQuarter{48, bottom.passBefore, 0};
  switch (code) {
    case 1:
    case 40:
    case 3:
    case 5:
      return &whole;
    case 2:
      return &top;
    case 6:
    case 7:
      return &topQuarter;
    case 4:
      return &bottom;
    case 8:
    case 9:
      return &bottomQuarter;
    default:
      return nullptr;
  }
}

const Corner* cornerAlongX(int code) {
  static constexpr Corner whole{32, 0, 0}, right{56, bit(5) | bit(6) | bit(9), 0},
      rightQuarter{48, right.passBefore, 0}, left{8, 0, bit(3) | bit(7) | bit(8)},
      leftQuarter{16, 0, left.passAfter};
  switch (code) {
    case 1:
    case 2:
    case 4:
    case 40:
      return &whole;
    case 3:
      return &right;
    case 7:
    case 8:
      return &rightQuarter;
    case 5:
      return &left;
    case 6:
    case 9:
      return &leftQuarter;
    default:
      return nullptr;
  }
}

// How fast she slips sideways, or 0.
float slide(float at, const Corner& corner, int before, int after) {
  auto passes = [](int code, int partWalls) {
    return isOpen(code) || (code < 15 && (partWalls & bit(code)));
  };
  if (at > corner.middle && passes(after, corner.passAfter)) return SlideSpeed;
  if (at < corner.middle && passes(before, corner.passBefore)) return -SlideSpeed;
  return 0;
}

}  // namespace geometry

Rectangle Player::GetRectangle() const {
  int across = toInt(Size.X), along = toInt(Size.Z);
  return {toInt(Position.X) - 2 * across, toInt(Position.Z) - 2 * along, 4 * across, 4 * along};
}

// She has run into the edge of a wall: unless she steers herself, she slips round its nearer corner.
void Player::WallCollisionHelper(Axis axis, int row, int column) {
  if (CurrentAnimation == Animations::Climbing) return;
  const Grid<int>& grid = Game1::CurrentLevel->Grid_Collision;
  int code = grid.at(row, column);
  if (axis == Axis::X) {
    if (Input::PressingUp() || Input::PressingDown() || SkipWallX || row < 1 || row >= grid.rows() - 1)
      return;
    const geometry::Corner* corner = geometry::cornerAlongZ(code);
    if (!corner) return;
    float speed =
        geometry::slide(Position.Z - row * 64, *corner, grid.at(row - 1, column), grid.at(row + 1, column));
    if (speed != 0) Velocity.Z = speed;
  } else {
    if (Input::PressingLeft() || Input::PressingRight()) return;
    SkipWallX = true;
    if (column < 1 || column >= grid.columns() - 1) return;
    const geometry::Corner* corner = geometry::cornerAlongX(code);
    if (!corner) return;
    float speed = geometry::slide(Position.X - column * 64, *corner, grid.at(row, column - 1),
                                  grid.at(row, column + 1));
    if (speed != 0) Velocity.X = speed;
  }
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

// Whether she, or her horse, has room there.
bool Player::PositionClear(Rectangle place) const {
  const Level& level = *Game1::CurrentLevel;
  bool clear = true;
  Vector3 middle{place.X + place.Width / 2.f, 0, place.Y + place.Height / 2.f};
  int reach = 1 + std::max(place.Width, place.Height) / 128;
  level.walls(middle, reach, place, geometry::Solid, [&](Rectangle) { clear = false; });
  if (!clear) return false;
  for (Rectangle tile : level.Coll_Anims) {
    if (tile.Intersects(place)) return false;
  }
  for (LevelObject* thing : level.LevelObjects) {
    if (thing->Collidable && thing->GetRectangle().Intersects(place) &&
        std::find(std::begin(geometry::Soft), std::end(geometry::Soft), thing->Name) ==
            std::end(geometry::Soft))
      return false;
  }
  for (Enemy* enemy : level.Enemies) {
    if (enemy->GetRectangle().Intersects(place)) return false;
  }
  auto free = [&](const List<Puppet*>& actors) {
    for (Puppet* actor : actors) {
      if (actor->GetRectangle().Intersects(place)) return false;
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
