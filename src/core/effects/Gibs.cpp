/*
 * Moves broken pieces. A Giblet flies free, tests the ground where it lands and then bounces,
 * rests or shrinks away. A P_GrappleGib first follows the flying hook and falls once that is gone,
 * and P_GenieShield is one that slides from an arm to a place before the hook. The functions at
 * the end spawn Giblets in numbers, with random pieces and speeds.
 */
#include "core/effects/Gibs.h"

#include <cmath>

#include "core/effects/Water.h"
#include "core/projectiles/GrappleHook.h"
#include "core/things/Entity.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace gibs {

// There is none in a pit, nor beside a roof, where the cells are walls.
bool hasGround(Vector3 at) {
  const int code = Game1::CurrentLevel->codeAt(at);
  return !ground::isPit(code) && !ground::isWall(code);
}

}  // namespace gibs

// The sheet has 20 pieces to a row: number 47 is Row 2, Frame 7. A startAlpha other than 1 also
// brings weaker friction, so such pieces slide farther.
Giblet::Giblet(Vector3 at, Vector3 velocity, int number, bool shadow, bool straight, float startAlpha)
    : hasShadow(shadow), straighten(straight), friction(startAlpha == 1 ? 0.2f : 0.05f) {
  Position = at;
  Velocity = velocity;
  Size = Vector3(8);
  Zdepth = Game1::RandomFloat(0, 1000, 1000);
  RotationSpeed = Game1::RandomFloat(-50, 50, 500);
  Row = number / 20;
  Frame = number % 20;
  Alpha = startAlpha;
}

void Giblet::Update(GameTime time) {
  const float slow = Game1::TimeDelta;
  tweener.Update(time.seconds * slow);
  Alpha -= 0.03f;
  if (Alpha < 0.1f) Alive = false;
  if (sinks && (Scale -= 0.25f * slow) < 1) Alive = false;
  // A piece at rest leaves here, after the fading and sinking that still have to end it.
  if (Stopped) return;
  Rotation += RotationSpeed;
  damp(Velocity.X, friction * slow, friction);
  damp(Velocity.Z, friction * slow, friction);
  if (Velocity.Y > -10) Velocity.Y -= 0.5f * slow;
  Position += Velocity * slow;
  if (Position.Y >= 0) return;
  Position.Y = 0;
  const bool inWater = Game1::CurrentLevel->isWet(Position);
  if (inWater) spawn<WaterRipple>(Position, 3, 2.f);
  sinks = inWater || !gibs::hasGround(Position);
  // Water and pits take a piece at its first landing. On firm ground a fall at -6 goes back up at
  // 3, and one at -3 or slower ends the flight.
  if (!sinks && Velocity.Y < -3) {
    Velocity.Y *= -0.5f;
    return;
  }
  Stopped = true;
  // The division of whole numbers drops the rest: 200 degrees become 180.
  if (straighten) Rotation = MathHelper::ToRadians(float(toInt(MathHelper::ToDegrees(Rotation)) / 90 * 90));
}

void Giblet::Draw(SpriteBatch& batch) {
  DrawCall piece{.at = standing(Position),
                 .cell = {16 * Frame, 16 * Row, 16, 16},
                 .colour = Color::White * Alpha,
                 .rotation = Rotation,
                 .origin = {8, 8},
                 .scale = Scale,
                 .depth = Zdepth + Position.Z};
  batch.Draw(Game1::masterTileset, piece);
  if (!hasShadow || !gibs::hasGround(Position)) return;
  piece.at = lying(Position);
  piece.colour = Color::Black * ((Stopped ? Alpha : 1) * 0.125f);
  piece.depth = Position.Z - 96;  // under all that stands there
  batch.Draw(Game1::masterTileset, piece);
}

P_GrappleGib::P_GrappleGib(Vector3 hook, Vector3 offset, int direction, Rectangle cell)
    : offset(offset), cell(cell) {
  Position = hook;
  // Back to where the hook came from.
  if (direction < facing::Up || direction > facing::Left) return;
  const float aside = Game1::RandomFloat(-20, 20, 5);
  if (direction % 2)
    Velocity = {aside, 3, direction == facing::Up ? 8 : -8};
  else
    Velocity = {direction == facing::Left ? 8 : -8, 3, aside};
}

void P_GrappleGib::Update(GameTime time) {
  tweener.Update(time.seconds);
  if (hooked) {
    const auto* hook = flying<GrappleHook>();
    hooked = hook;
    // Kept before the hook's place overwrites it: the height goes a twelfth of the way to 32 in
    // each tick, from 8 to 10 for example. hooked stays false once no hook is found, so a later
    // hook can't pick the piece up again.
    const float height = Position.Y;
    if (hook) Position = hook->Position;
    Position.Y = height + (32 - height) / 12;
    return;
  }
  Position += Velocity;
  if (Velocity.Y > -8) Velocity.Y -= 0.2f;
  // Velocity.Y isn't cleared, so each tick on the ground comes here again and fades by 0.13 in all
  // instead of 0.03.
  if (Position.Y < 0) {
    Position.Y = 0;
    Alpha -= 0.1f;
  }
  for (float* speed : {&Velocity.X, &Velocity.Z})
    if (std::abs(*speed) > 0.1f) *speed -= std::copysign(0.1f, *speed);
  Rotation += 0.05f;
  Alpha -= 0.03f;
  if (Alpha < 0) Alive = false;
}

void P_GrappleGib::Draw(SpriteBatch& batch) {
  const Vector3 at = Position + offset;
  DrawCall piece{.at = standing(at),
                 .cell = cell,
                 .colour = Colour * Alpha,
                 .rotation = Rotation,
                 .origin = {float(cell.Width / 2), float(cell.Height / 2)},
                 .scale = Scale,
                 .depth = at.Z + 24 + Zdepth};  // before whoever has lost it and comes on
  batch.Draw(Game1::masterTileset, piece);
  if (!gibs::hasGround(at)) return;
  batch.Draw(Game1::playersprite, {.at = lying(at),
                                   .cell = {1008, 0, 16, 16},
                                   .colour = Color::Black * (0.3f * Alpha),
                                   .origin = {8, 8},
                                   .scale = Scale * float(cell.Width) / 16,
                                   .depth = 4 - Zdepth});
}

// The offset starts as the way from hook to arm, so the shield first appears at the arm: with the
// hook at X 100 and the arm at 130 it is 30. hookOr runs before the base is built and therefore
// has to be static. With no hook flying the offset starts at zero.
P_GenieShield::P_GenieShield(Vector3 arm, int direction)
    : P_GrappleGib(hookOr(arm), arm - hookOr(arm), direction, {727, 336, 23, 21}) {
  const Vector3 onHook = ahead(direction);
  tweener.tween(this, 0.2f).to(offset.X, onHook.X).to(offset.Y, onHook.Y).to(offset.Z, onHook.Z);
}

Vector3 P_GenieShield::hookOr(Vector3 place) {
  const auto* hook = flying<GrappleHook>();
  return hook ? hook->Position : place;
}

Vector3 P_GenieShield::ahead(int direction) {
  if (direction < facing::Up || direction > facing::Left) return {};
  const Vector2 way = Game1::AngleToVector(float(direction - 1) * MathHelper::PiOver2) * 32;
  return {way.X, 32, way.Y};
}

void scatter(Vector3 at, int count, int first, int last, float min, float max, float ymin, float ymax,
             float opacity) {
  for (int i = 0; i < count; ++i) {
    const int piece = Game1::Next(first, last + 1);
    // Alpha is set after the constructor has chosen the friction, so these pieces keep 0.2
    // whatever the opacity.
    spawn<Giblet>(at, Game1::GetRandomVelocity(min, max, ymin, ymax), piece).Alpha = opacity;
  }
}

Vector3 tossed(int aside) {
  const auto any = [&] { return Game1::RandomFloat(-100 * aside, 100 * aside, 100); };
  return {any(), Game1::RandomFloat(500, 900, 100), any()};
}

void throwRubble(Vector3 at, int count, int first, int last) {
  for (int i = 0; i < count; ++i) {
    const int piece = Game1::Next(first, last + 1);
    spawn<Giblet>(at, tossed(7), piece);
  }
}
