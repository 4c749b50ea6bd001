/*
 * Moves things that lie loose, frees them from walls, carries them on the hook and lets them sink.
 * flyOverGround takes one axis at a time, and leaveWalls, reached through CollisionX and
 * CollisionZ, corrects each step before the next is taken. sinkIfOverPit starts a shrinking tween,
 * and isSinking ends the thing in a later update.
 */
#include "core/things/LooseThing.h"

#include <cmath>

#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/projectiles/GrappleHook.h"
#include "core/world/Level.h"
#include "state/Motion.h"

LooseThing::LooseThing(std::string name, Vector3 at, bool hasSheet)
    : LevelObject(std::move(name), at, hasSheet) {
  Breakable = true;
  CollisionInts = {ground::Wall};  // it flies over water and pits
}

bool LooseThing::isSinking() {
  if (fallinginpit && Scale < 0.5f) Alive = false;
  return fallinginpit;
}

// Another call over the same pit would repeat the sound and the tween, so isSinking has to be
// asked first.
bool LooseThing::sinkIfOverPit(bool ripples) {
  const int code = Game1::CurrentLevel->codeAt(Position);
  if (!ground::isPit(code) && code != ground::DeepWater) return false;
  if (ripples && code == ground::DeepWater) spawn<WaterRipple>(Vector3{Position.X, 0, Position.Z}, 3, 4.f);
  fallinginpit = true;
  Game1::playSoundCue("hop_11");
  tweener.tween(this, 0.2f).to(Scale, 0);
  return true;
}

void LooseThing::leaveWalls() {
  const Level& level = *Game1::CurrentLevel;
  const auto leave = [this](Rectangle wall) {
    // The signed way out along one axis: with 6 along X and -10 along Z, it leaves by X.
    const auto wayOut = [&](Axis axis) {
      return pushedOut(along(Position, axis), along(Size, axis), wall, axis) - along(Position, axis);
    };
    const Axis nearer = std::abs(wayOut(Axis::X)) < std::abs(wayOut(Axis::Z)) ? Axis::X : Axis::Z;
    const float way = wayOut(nearer);
    along(Position, nearer) += way;
    // Only speed that leads back into the wall is lost; speed that leads out is kept.
    if (along(Velocity, nearer) * way < 0) along(Velocity, nearer) = 0;
  };
  level.walls(Position, 1, GetRectangle(), CollisionInts, leave);
  const Rectangle box = GetRectangle();
  for (Rectangle scenery : level.Coll_Anims)
    if (scenery.Intersects(box)) leave(scenery);
}

void LooseThing::flyOverGround(float friction, bool meetsWalls) {
  damp(Velocity.X, friction * Game1::TimeDelta, friction);
  damp(Velocity.Z, friction * Game1::TimeDelta, friction);
  // leavesRoof looks at the next step, so it must be asked before the position changes.
  if (meetsWalls && leavesRoof(Axis::X)) Velocity.X = 0;
  Position.X += Velocity.X * Game1::TimeDelta;
  if (meetsWalls && Velocity.X != 0) CollisionX();
  if (meetsWalls && leavesRoof(Axis::Z)) Velocity.Z = 0;
  Position.Z += Velocity.Z * Game1::TimeDelta;
  if (meetsWalls && Velocity.Z != 0) CollisionZ();
}

bool LooseThing::followHook() {
  if (const auto* hook = flying<GrappleHook>()) {
    // The offset is flat: its Y is a distance along Z.
    Position = {hook->Position.X + grappleOffset.X, 0, hook->Position.Z + grappleOffset.Y};
    return true;
  }
  Position = Game1::player->Position;
  return false;
}
