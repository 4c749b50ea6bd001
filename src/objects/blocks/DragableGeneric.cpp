#include "core/things/DragableGeneric.h"

#include <algorithm>
#include <optional>

#include "core/player/Player.h"
#include "core/scenes/Steps.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "objects/characters/Talker.h"
#include "state/Game1.h"

namespace dragableGeneric {

constexpr int Rope = 99;  // the unseen end of a rope that she helps to pull

bool stopsBlocks(const LevelObject& thing) {
  if (thing.is("SwitchHit") || thing.is("Chest") || thing.is("Chest_Small")) return false;
  if (thing.is("Door") &&
      (toInt(thing.Velocity.Y) == doorType::Standing || toInt(thing.Velocity.Y) == doorType::Pit))
    return false;
  return thing.Enemy_Collidable || thing.is("RaisingWall") || thing.is("CuttableGeneric") ||
         thing.is("BalloonStand") || isInTheWay(thing);
}

// What keeps blocks further off than its box does. They look wider than they are, and must not slide into
// each other, nor onto the planks where the balloon lands. Nine pieces of a face close up in rows and
// columns, too, and each only stops what is pushed straight at it, or they would get in each other's way.
std::optional<Rectangle> spaceAround(const LevelObject& thing, Axis axis) {
  if (thing.is("BalloonStand")) {
    const Vector3 middle = thing.Position;
    return Rectangle{toInt(middle.X) - 120, toInt(middle.Z) - 100, 240, 180};
  }
  const auto* block = dynamic_cast<const DragableGeneric*>(&thing);
  if (!block) return {};
  constexpr int FirstPiece = 5, LastPiece = 13;
  constexpr int Apart = 28;
  const Rectangle box = thing.GetRectangle();
  if (axis == Axis::Z && block->Row >= FirstPiece && block->Row <= LastPiece)
    return Rectangle{box.X, box.Y - Apart, box.Width, box.Height + 2 * Apart};
  return Rectangle{box.X - Apart, box.Y, box.Width + 2 * Apart, box.Height};
}

}  // namespace dragableGeneric

DragableGeneric::DragableGeneric(Vector3 at) : LevelObject("DragableGeneric", at) {
  Size = {16, 16, 10};
  Center = {16, 23};
  Collidable = Enemy_Collidable = Breakable = true;
  PlayerSlideOff = false;
  IDNumber = 1;
  CollisionInts = {1, 18, 19, 21, 22, 25, 27, 30, 31, 37, 40, 43};
}

void DragableGeneric::Update(GameTime) {
  if (!Draggable && !Locked) slideToPlace();
  if (Row == dragableGeneric::Rope) pullRope();
}

void DragableGeneric::slideToPlace() {
  const Vector2 way = MoveToPosition - PositionV2();
  const bool arrives = way.Length() <= 1;
  const Vector2 to = arrives ? MoveToPosition : lying(Position) + way.Normalized();
  Player& player = *Game1::player;
  for (Axis axis : {Axis::X, Axis::Z}) {
    along(Position, axis) = axis == Axis::X ? to.X : to.Y;
    if (GetRectangle().Intersects(player.GetRectangle())) onCollision(axis, player);
  }
  Locked = arrives;
}

// To the side Stew does not yield, or his line would lie on the planks. That she pulls counts all the same.
void DragableGeneric::pullRope() {
  constexpr Vector2 Start{588, 1124};
  constexpr float Enough = 40;
  tugged += std::max(0.f, Start.X - Position.X);
  Position.X = Start.X;
  Position.Z = std::min(Position.Z, Start.Y);
  if (Dragging) keepHerClose();
  if (Start.Y - Position.Z + tugged > Enough && steps::CS_Fisherman::pulledBack()) Alive = false;
}

void DragableGeneric::stop(Axis axis) {
  Level& level = *Game1::CurrentLevel;
  auto stopAt = [&](Rectangle wall) {
    along(Position, axis) = pushedOut(along(Position, axis), along(Size, axis), wall, axis);
  };
  level.walls(Position, 1, GetRectangle(), CollisionInts, stopAt);
  Rectangle box = GetRectangle();
  for (Rectangle scenery : level.Coll_Anims) {
    if (!scenery.Intersects(box)) continue;
    stopAt(scenery);
    keepHerClose();
  }
  box = GetRectangle();
  for (LevelObject* thing : level.LevelObjects) {
    if (thing == this || !dragableGeneric::stopsBlocks(*thing)) continue;
    const std::optional<Rectangle> space = dragableGeneric::spaceAround(*thing, axis);
    if (!space.value_or(thing->GetRectangle()).Intersects(box)) continue;
    if (space) {
      // What has come in from the side is only led out as quickly as she drags it.
      constexpr float Dragged = 2;
      const float before = along(Position, axis);
      stopAt(*space);
      along(Position, axis) = std::clamp(along(Position, axis), before - Dragged, before + Dragged);
    } else {
      thing->LevelObject::onCollision(axis, *this);
    }
    keepHerClose();
  }
}

// She holds on, on the side that she faces it from.
void DragableGeneric::keepHerClose() {
  Player& player = *Game1::player;
  const Vector3 reach = (Size + player.Size) * 2;
  if (player.Direction == facing::Up) player.Position.Z = Position.Z + reach.Z;
  if (player.Direction == facing::Down) player.Position.Z = Position.Z - reach.Z;
  if (player.Direction == facing::Left) player.Position.X = Position.X + reach.X;
  if (player.Direction == facing::Right) player.Position.X = Position.X - reach.X;
}

void DragableGeneric::Draw(SpriteBatch& batch) {
  if (Row == dragableGeneric::Rope) return;
  constexpr int FirstLarge = 20;
  // Beside it she stands before it, or what is broader than its box would hide her face and hands.
  const Player& player = *Game1::player;
  float depth = Zdepth + Position.Z;
  if (dragableGeneric::spaceAround(*this, Axis::X)->Intersects(player.GetRectangle()))
    depth = std::min(depth, player.Zdepth + player.Position.Z - 1);
  batch.Draw(Sprite, {.at = lying(Position),
                      .cell = Row < FirstLarge ? Rectangle{0, 32 * Row, 32, 32}
                                               : Rectangle{32, 48 * (Row - FirstLarge), 48, 48},
                      .origin = Center,
                      .depth = depth});
}

OBJECT_KIND(DragableGeneric);
