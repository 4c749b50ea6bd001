/*
 * Moves the beam on by one update: it finds the wall, then lets switches and enemies catch the
 * beam before it, and grows the visible length towards that end. Two lengths are kept apart, desLL
 * for where the beam should reach and laserLength for how far it has come. The rotation is stored
 * for the next update, which aims with it.
 */
#include <algorithm>

#include "core/effects/GroundMarks.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "state/Game1.h"

// The beam that her mirror shield throws back. Whoever sends it keeps it alive from update to update.
namespace laser {

constexpr int End = 3000;
constexpr float Reach = 450, Longest = 500;
constexpr int Growth = 32, NearBeam = 16;
constexpr Point offsets[] = {{0, 24}, {-28, 16}, {0, 8}, {28, 16}};  // from where it starts back to her

Point whole(Vector2 at) { return {toInt(at.X), toInt(at.Y)}; }

// It flies at the height of her hands, so it is seen to end a little above a wall's foot.
float untilWall(const Player& raze, Vector2 start) {
  // Samples lie at 16, 24 and so on up to 448. The next would be 456, which ends the loop and is
  // cut to 450.
  constexpr float Step = 8;
  const Vector2 way = Game1::AngleToVector(raze.laserRotation);
  const float height = float(raze.laserOffset.Y);
  float length = 2 * Step;
  for (; length < Reach; length += Step) {
    const Vector2 at = start + way * length;
    if (Game1::CurrentLevel->codeAt({at.X, 0, at.Y + height}) == ground::Wall) break;
  }
  return std::min(length, Reach);
}

}  // namespace laser

void Player::LaserUpdate(GameTime time) {
  using namespace laser;
  if (doLaserTimer < 1) return;
  laserOffset = offsets[Direction - 1];
  // The time is added before the test, so the beam ends in the update that passes 3000 ms unless
  // its sender has set the timer back.
  if ((doLaserTimer += time.ms) > End) {
    doLaserTimer = laserLength = Frame = 0;
    Timer = -500;
    return;
  }
  Vector2 start = PositionV2() - Vector2{laserOffset.X, laserOffset.Y};
  // Reads the rotation when called, so it follows the new angle once that is changed further down.
  auto beam = [&](float length) { return start + Game1::AngleToVector(laserRotation) * length; };
  laserEnd = beam(untilWall(*this, start));
  newStroke();

  // The distance test lets the beam strike only what its tip has come near, even if the line to
  // its end already crosses the box. Each hit moves laserEnd, and later things are tested against
  // that new line.
  auto hits = [&](Vector3 at, Rectangle box) {
    return Vector2::Distance(start, lying(at)) < laserLength + NearBeam &&
           LineIntersectsRect(whole(start), whole(laserEnd), box);
  };
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (!thing->is("SwitchLaser") || !hits(thing->Position, thing->GetRectangle())) continue;
    steps::SwitchLaser::ChargeMe(*thing);
    laserEnd = lying(thing->Position);
  }
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    Rectangle box = enemy->GetRectangle();
    // The box is extended upwards only: top 200 and height 40 become 168 and 72, with the bottom
    // still at 240.
    if (!hits(enemy->Position, {box.X, box.Y - 32, box.Width, box.Height + 32})) continue;
    enemy->DamageMe(Position, 2, 1);
    laserEnd = lying(enemy->Position);
  }

  Vector2 exactStart{Position.X - laserOffset.X, Position.Z - laserOffset.Y};
  desLL = toInt(Vector2::Distance(start, laserEnd));
  if (desLL > Longest) {
    laserRotation = Game1::VectorToAngle(laserEnd - exactStart);
    laserEnd = beam(Longest);
    desLL = toInt(Vector2::Distance(start, laserEnd));
  }
  // The beam grows by steps but shortens at once, since a length beyond desLL is cut below.
  if (laserLength < desLL) laserLength += toInt(Game1::TimeDelta * Growth);
  if (laserLength >= desLL) {
    laserLength = desLL;
    throwUpGround(laserEnd);
    // Ground is scorched in every second update in which the beam has arrived.
    if (++endParticleCount == 2) {
      endParticleCount = 0;
      scorchGround(laserEnd);
    }
  }
  laserRotation = Game1::VectorToAngle(laserEnd - exactStart);
}
