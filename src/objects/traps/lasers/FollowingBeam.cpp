/*
 * Places, lengthens and times a beam whose owner counts its age. Both follow and followPlayer go
 * through reach, which sets the ends and the length, and then ask buzzes whether a shock is due.
 * The mirror works across two calls: strike starts the player's doLaserTimer, and the next reach
 * finds it running and ends the beam at her shield.
 */
#include "objects/traps/lasers/FollowingBeam.h"

#include <algorithm>

#include "core/effects/GroundMarks.h"
#include "core/player/Player.h"
#include "framework/CueNames.h"
#include "state/Game1.h"

namespace followingBeam {

int growth() { return toInt(32 * Game1::TimeDelta); }

}  // namespace followingBeam

FollowingBeam::FollowingBeam(float width, float longest, Beam::Colours colour, float halo)
    : longest(longest) {
  beam.width = width;
  beam.colour = colour;
  beam.halo = halo;
  // A width of 2.5 swings between 2.5 and 2.9, and moves only while the owner calls pulse.
  tweener.tween(this, 0.05f).to(beam.width, width + 0.4f).ease(Ease::SineInOut).forever().reflect();
}

void FollowingBeam::reach(Vector2 from, Vector2 to) {
  beam.from = from;
  beam.to = to;
  if (!isOut()) return;
  beam.rotation = Game1::VectorToAngle(to - from);
  if (Vector2::Distance(from, to) > longest) beam.to = from + Game1::AngleToVector(beam.rotation) * longest;
  Vector2 end = beam.to;
  const Player& raze = *Game1::player;
  const bool isThrownBack = raze.doLaserTimer > 0 && touchesPlayer();
  if (isThrownBack) {
    end = raze.PositionV2() - Vector2{raze.laserOffset.X, raze.laserOffset.Y};  // at her shield
    beam.rotation = Game1::VectorToAngle(end - from);
  }
  // It becomes shorter, too, when whoever it follows comes near.
  const int wanted = toInt(Vector2::Distance(from, end));
  // It grows by steps but shortens at once: at 100, with a TimeDelta of 1, it goes to 132 if 200
  // is wanted, but straight to 90 if 90 is.
  length = std::min(length + followingBeam::growth(), wanted);
  beam.length = float(length);
  beam.hasArrived = length == wanted && !isThrownBack;
  if (beam.hasArrived) touchGround();
}

bool FollowingBeam::buzzes(int ms) {
  // In steps of 16 ms the fifteenth call buzzes, since 240 is the first sum above 225.
  if (!isOut() || (buzzTimer += ms) <= 225) return false;
  buzzTimer = 0;
  Game1::playSoundCue(cue::Shock);
  return true;
}

bool FollowingBeam::follow(Vector2 from, Vector2 to, int ms) {
  reach(from, to);
  return buzzes(ms);
}

bool FollowingBeam::followPlayer(Vector2 from, int ms) {
  chase(from);
  return buzzes(ms);
}

void FollowingBeam::chase(Vector2 from) {
  constexpr int Aimed = 749, Creeps = 1250;
  const Vector2 her = Game1::player->PositionV2();
  // Between 749 and 1250 ms the aim stands still, which gives her time to step out of it.
  if (age <= Aimed) aim = her;
  if (age > Creeps && toInt(Vector2::Distance(aim, her)) > nearEnough)
    aim += aim.DirectionTo(her) * (3 * Game1::TimeDelta);
  reach(from, aim);
  aim = beam.to;  // no farther than it reaches
}

void FollowingBeam::shrink() {
  length = std::max(length - followingBeam::growth(), 0);
  beam.length = float(length);
  beam.hasArrived = false;
}

bool FollowingBeam::drawIn() {
  shrink();
  if (length > 0) return false;
  goOut();
  return true;
}

void FollowingBeam::goOut() {
  age = length = 0;
  beam.length = 0;
  beam.to = beam.from;
}

bool FollowingBeam::touchesPlayer() const { return age > 1200 && beam.hitsPlayer(); }

// Half a second is left at most; max keeps a beam of 3200 ms from growing younger.
void FollowingBeam::endSoon() { age = std::max(age, Over - 500); }

void FollowingBeam::harm(Vector3 from, int damage) {
  if (hurtsPlayer() && strike(from, damage)) endSoon();
}

bool FollowingBeam::strike(Vector3 from, int damage) {
  constexpr int Mirror = 3;
  Player& raze = *Game1::player;
  if (!isShield(raze.CurrentAnimation) || raze.ShieldLevel != Mirror) {
    raze.BlockTimer = 0;  // it burns on, and every moment costs her shield
    raze.DamageMe(from, damage, 8);
    return true;
  }
  if (raze.IsFacing(from, 0.3f)) {
    Vector2 way = lying(raze.Position - from);
    // Only the part along her facing turns round: a ray going (60, 20) leaves as (-60, 20) when
    // she faces left.
    const bool aside = raze.Direction == facing::Left || raze.Direction == facing::Right;
    (aside ? way.X : way.Y) *= -1;
    raze.doLaserTimer = 2900;  // for a few updates, and again in the next
    raze.laserRotation = Game1::VectorToAngle(way);
  }
  return false;
}

void FollowingBeam::touchGround() {
  throwUpGround(beam.to);
  scorches = !scorches;
  if (!scorches && age > 1250 && !touchesPlayer()) scorchGround(beam.to);
}
