/*
 * Gives level objects their shared behaviour: a collision box, pushing others out of it, and being
 * pushed out of walls and the heroine. Whoever walks into an object calls its onCollision with the
 * axis just moved along, and only that axis is corrected, though she may also slip sideways round
 * a corner. Objects that move themselves use the CollisionX and CollisionZ pair in the same way.
 */
#include "core/things/LevelObject.h"

#include <algorithm>
#include <cmath>

#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "framework/Input.h"
#include "state/Game1.h"

namespace levelObject {

// Whether the player steers along this axis, to the right or down, or the other way.
bool pressing(Axis axis, bool forward) {
  if (axis == Axis::X) return forward ? Input::PressingRight() : Input::PressingLeft();
  return forward ? Input::PressingDown() : Input::PressingUp();
}

// Puts what has walked into a box against the face on the side of the middle where it is.
void pushOut(const LevelObject& box, Vector3& at, Vector3& velocity, Vector3 size, Axis axis) {
  const float half = 2 * along(box.Size, axis);
  // A TwoDimentional box counts from its corner, so its middle lies half a box further. At 100
  // with size 16 the middle is 132; a walker of size 5 is put at 174 or 90. Exactly in the middle,
  // it goes to the lower side.
  const float middle = along(box.Position, axis) + (box.TwoDimentional ? half : 0);
  const float reach = half + 2 * along(size, axis);
  along(at, axis) = along(at, axis) > middle ? middle + reach : middle - reach;
  along(velocity, axis) = 0;
}

}  // namespace levelObject

LevelObject::LevelObject(std::string name, Vector3 at, bool hasSheet)
    : Name(std::move(name)), Position(at), Zdepth(Game1::RandomFloat(1, 999, 1000)) {
  if (hasSheet) Sprite = Game1::content->Load<Texture>("Sprites/LevelObjects/" + Name);
}

bool LevelObject::setProperty(std::string_view, std::string_view) { return false; }

Rectangle LevelObject::GetRectangle() const {
  const int across = toInt(Size.X), deep = toInt(Size.Z);
  const int half = TwoDimentional ? 0 : 2;
  return {toInt(Position.X) - half * across, toInt(Position.Z) - half * deep, 4 * across, 4 * deep};
}

// Whoever presses on slips round the nearer corner: always past a box that has its middle at its position,
// and only near the ends of the face of one that counts from its corner.
void LevelObject::onCollision(Axis axis, Player& player) {
  const Axis side = axis == Axis::X ? Axis::Z : Axis::X;
  const float half = TwoDimentional ? 2 : 0;
  const bool fromBelow = along(player.Position, axis) > along(Position, axis) + half * along(Size, axis);
  levelObject::pushOut(*this, player.Position, player.Velocity, player.Size, axis);
  // She slips only while she steers into the face: from the higher side that is left or up, from
  // the lower one right or down.
  if (!PlayerSlideOff || !levelObject::pressing(axis, !fromBelow)) return;

  const float at = along(player.Position, side);
  const float middle = along(Position, side) + half * along(Size, side);
  // With a corner at 0 and size 16, the middle is 32 and the face runs to 64: between 16 and 48
  // she stays, beyond that she slips one unit a call.
  const float straight = TwoDimentional ? along(Size, side) : 0;  // beside the middle she stays where she is
  // Not into what stands beside it.
  const auto slip = [&](float by) {
    Vector3 place = player.Position;
    along(place, side) += by;
    player.moveTo(place);
  };
  // Steering back towards the middle stops the slip outwards. At a box without a straight part,
  // the second case then takes her the other way, where she steers.
  if (at > middle + straight && !levelObject::pressing(side, false))
    slip(1);
  else if ((!TwoDimentional || at < middle - straight) && !levelObject::pressing(side, true))
    slip(-1);
}

void LevelObject::onCollision(Axis axis, Enemy& enemy) {
  levelObject::pushOut(*this, enemy.Position, enemy.Velocity, enemy.Size, axis);
}

void LevelObject::onCollision(Axis axis, LevelObject& other) {
  levelObject::pushOut(*this, other.Position, other.Velocity, other.Size, axis);
}

float LevelObject::depthOnGround(float behind) const {
  // Under cover its Z doesn't matter: a Zdepth of 0.5 gives 3.005. In the open, Z 200 with 10
  // behind gives 190.5, so the fraction only decides between objects of the same row.
  return Game1::CurrentLevel->isCovered(Position) ? 3 + Zdepth / 100 : Position.Z - behind + Zdepth;
}

void LevelObject::CollisionX() { moveOutOfWalls(Axis::X); }
void LevelObject::CollisionZ() { moveOutOfWalls(Axis::Z); }

void LevelObject::moveOutOfWalls(Axis axis) {
  auto stop = [&](Rectangle wall) {
    along(Position, axis) = pushedOut(along(Position, axis), along(Size, axis), wall, axis);
    along(Velocity, axis) = 0;
  };
  Level& level = *Game1::CurrentLevel;
  level.walls(Position, 1, GetRectangle(), CollisionInts, stop);
  // Taken after the walls, which may have moved it; scenery is tested against the new place.
  const Rectangle box = GetRectangle();
  for (Rectangle wall : level.Coll_Anims)
    if (wall.Intersects(box)) stop(wall);
}

bool LevelObject::leavesRoof(Axis axis) const {
  const Level& level = *Game1::CurrentLevel;
  const float speed = along(Velocity, axis);
  Vector3 front = Position;
  // The leading edge after the next step: at 100 with size 4 and speed -3 that is 89. The sign of
  // the speed picks the edge, and one that stands still leaves no roof.
  along(front, axis) += speed + std::copysign(2 * along(Size, axis), speed);
  return speed != 0 && level.codeAt(Position) != ground::OpenAir && level.codeAt(front) == ground::OpenAir;
}

void LevelObject::PlayerCollisionX() { moveOutOfPlayer(Axis::X); }
void LevelObject::PlayerCollisionZ() { moveOutOfPlayer(Axis::Z); }

void LevelObject::moveOutOfPlayer(Axis axis) {
  const Player& player = *Game1::player;
  // Unlike in Enemy::meetsPlayer, a roll is let through here like any other flip.
  if (player.EnteringDoor || player.CurrentAnimation == Animations::Fall || isFlip(player.CurrentAnimation) ||
      player.horseFlipTimer != 0 || !GetRectangle().Intersects(player.GetRectangle()))
    return;
  const float reach = 2 * (along(Size, axis) + along(player.Size, axis));
  const float from = along(player.Position, axis), before = along(Position, axis);
  along(Position, axis) = before > from ? from + reach : from - reach;
  along(Velocity, axis) = 0;
  // Rather in her than in a wall: without an open place it goes back, but its speed stays cleared.
  if (!Game1::CurrentLevel->isOpen(GetRectangle(), CollisionInts)) along(Position, axis) = before;
}

Vector2 LevelObject::PositionV2() const { return {toInt(Position.X), toInt(Position.Z)}; }

bool LevelObject::isOneOf(std::span<const KindName> kinds) const {
  return std::ranges::any_of(kinds, [this](KindName kind) { return is(kind); });
}

float LevelObject::GetDistanceToPlayer() const {
  return Vector2::Distance(Game1::player->PositionV2(), PositionV2());
}

bool LevelObject::IsOnScreen() const { return Game1::CamRect.Contains(toInt(Position.X), toInt(Position.Z)); }

bool LevelObject::frameIsOver(int ms, int limit) {
  Timer += ms;
  if (Timer <= limit) return false;
  // What goes beyond the limit is dropped: with steps of 16 and a limit of 100 it is over at 112,
  // and the next frame starts at 0, not 12.
  Timer = 0;
  return true;
}

void LevelObject::bounce(float scaleTo, float time, int repeat) {
  tweener.finish();
  Scale = 4;
  tweener.tween(this, time).to(Scale, scaleTo).repeat(repeat).reflect();
}

void LevelObject::scaleThis(float scaleTo, float time, bool fadeOut, int repeat, float delay) {
  // The old tween must end first, or both would write Scale. Unlike bounce, this starts from
  // whatever Scale is then, not from 4.
  tweener.finish();
  Tween& tween = tweener.tween(this, time, delay).to(Scale, scaleTo);
  tween.repeat(repeat).reflect().ease(Ease::SineOut);
  // The fade shares the tween with the scale, and the object counts as gone only once that has
  // ended.
  if (fadeOut) tween.to(Alpha, 0).then(this, [this] { Alive = false; });
}
