#include "objects/traps/lasers/FollowingBeam.h"

#include <algorithm>

#include "effects/GroundMarks.h"
#include "game/Game1.h"
#include "player/Player.h"

namespace followingBeam {

int growth() { return toInt(32 * Game1::TimeDelta); }

}  // namespace followingBeam

FollowingBeam::FollowingBeam(float width, float longest, Beam::Colours colour) : longest(longest) {
  beam.width = width;
  beam.colour = colour;
  tweener.tween(this, 0.05f).to(beam.width, width + 0.4f).ease(Ease::SineInOut).forever().reflect();
}

bool FollowingBeam::follow(Vector2 from, Vector2 to, int ms) {
  beam.from = from;
  beam.to = to;
  if (!isOut()) return false;
  beam.rotation = Game1::VectorToAngle(to - from);
  if (Vector2::Distance(from, to) > longest) beam.to = from + Game1::AngleToVector(beam.rotation) * longest;
  // It becomes shorter, too, when whoever it follows comes near.
  const int wanted = toInt(Vector2::Distance(from, beam.to));
  length = std::min(length + followingBeam::growth(), wanted);
  beam.length = float(length);
  beam.hasArrived = length == wanted;
  if (beam.hasArrived) touchGround();
  if ((buzzTimer += ms) <= 225) return false;
  buzzTimer = 0;
  Game1::playSoundCue("blank123");
  return true;
}

bool FollowingBeam::followPlayer(Vector2 from, int ms) {
  constexpr int Aimed = 749, Creeps = 1250;
  const Vector2 her = Game1::player->PositionV2();
  if (age <= Aimed) aim = her;
  if (age > Creeps && Vector2::Distance(aim, her) > 16) aim += aim.DirectionTo(her) * (3 * Game1::TimeDelta);
  return follow(from, aim, ms);
}

bool FollowingBeam::drawIn() {
  length -= followingBeam::growth();
  beam.length = float(length);
  beam.hasArrived = false;
  if (length > 0) return false;
  goOut();
  return true;
}

bool FollowingBeam::touchesPlayer() const { return age > 1200 && beam.hitsPlayer(); }

void FollowingBeam::endSoon() { age = std::max(age, Over - 500); }

void FollowingBeam::harm(Vector3 from, int damage) {
  if (!hurtsPlayer()) return;
  constexpr int Mirror = 3;
  Player& raze = *Game1::player;
  if (!isShield(raze.CurrentAnimation) || raze.ShieldLevel != Mirror) {
    raze.DamageMe(from, damage, 8);
    endSoon();
  } else if (raze.IsFacing(from, 0.3f)) {
    const float angle = Game1::VectorToAngle(lying(raze.Position - from));
    const bool aside = raze.Direction == facing::Left || raze.Direction == facing::Right;
    raze.doLaserTimer = 2900;  // for a few updates, and again in the next
    raze.laserRotation = aside ? -angle : MathHelper::Pi - angle;
  }
}

void FollowingBeam::touchGround() {
  throwUpGround(beam.to);
  scorches = !scorches;
  if (!scorches && age > 1250) spawn<ScorchMark>(Vector3{beam.to.X, 0, beam.to.Y});
}
