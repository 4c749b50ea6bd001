/*
 * Moves and draws one arm as a state machine: it rises, sways or slaps, sinks, creeps after her
 * under water, or drifts about the pool. InitAnimation() starts most states and sets their first
 * picture, while Update() carries them on and links a chase to rising, slapping and sinking by
 * itself. Timer is shared by them all: most set it back with each picture, but a chase lets it run
 * on as its clock. The tide decides through dryness() whether sand or water is shown.
 */
#include "enemies/bosses/OctopusArm.h"

#include <algorithm>
#include <cmath>

#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace octopusArm {

// The water that is there at low tide, too: a rectangle with very round corners
constexpr Vector2 Lagoon{896, 524}, LagoonReach{395, 292};
constexpr float Falls = 384;  // what pours out of the pipes comes down above it
const Color Spray{108, 198, 255}, Sand{236, 206, 160};

}  // namespace octopusArm

OctopusArm::OctopusArm(Vector3 at, float rotation) : Enemy("OctopusArm", at), rotation(rotation) {
  Size = {12, 0, 8};
  CollWithEnemies = false;
  DamageOffset = 108;
  CollisionInts = {1, 22, 28};
  drops = None;
  InitAnimation(Animations::RaiseArm);
}

void OctopusArm::InitAnimation(Animations what) {
  Animation = what;
  Timer = SecondTimer = 0;
  Size = what == Animations::Slap ? Vector3{18, 0, 10} : Vector3{12, 0, 8};
  // The states from UnderWater on keep the Row they find, and Frame too is set only for the four
  // before them. An arm that has sunk to 14 thus keeps that picture as its shape in a chase.
  if (what < Animations::UnderWater) Row = what == Animations::Slap;
  if (what == Animations::Idle || what == Animations::Slap) Frame = 0;
  if (what == Animations::RaiseArm) Frame = 13;
  if (what == Animations::LowerArm) Frame = 6;
}

void OctopusArm::chaseFrom(Vector3 at) {
  Position = at;
  Alpha = 0;
  isClosing = false;
  InitAnimation(Animations::ChasePlayer);
}

void OctopusArm::roam(float speed) {
  const Vector2 way = Game1::AngleToVector(rotation) * speed;
  Animation = Animations::Ricochet;
  Velocity = {way.X, 0, way.Y};
}

bool OctopusArm::CanAttack() {
  if (Animation == Animations::UnderWater || Animation == Animations::ChasePlayer) return false;
  const bool moves = Animation == Animations::RaiseArm || Animation == Animations::LowerArm;
  // Rising counts down from 13 and sinking counts up to 14, so one test serves both: at 13, 12 and
  // 11 the arm is harmless, from 10 down it hurts.
  return !moves || Frame <= 10;  // else it is mostly under water
}

void OctopusArm::PlayerCollision(Axis, int) {
  if (CanAttack()) Game1::player->DamageMe(Position, 1, 8, false);
}

bool OctopusArm::frameIsOver(int limit) {
  if (Timer <= limit) return false;
  Timer = 0;
  return true;
}

void OctopusArm::Update(GameTime time) {
  Timer += slowed(time);
  switch (Animation) {
    case Animations::Idle:
      if (frameIsOver(80)) Frame = (Frame + 1) % 6;
      break;
    case Animations::RaiseArm:
      if (!frameIsOver(50)) break;
      if (--Frame == 6) Game1::playSoundCue(cue::JetShoots);
      if (Frame > 5) break;
      // Only a chase sets willSlap, and it stays set until the slap is over, because reach() and
      // this choice both need it while the arm rises.
      InitAnimation(willSlap ? Animations::Slap : Animations::Idle);
      if (willSlap) facePlayer();
      break;
    case Animations::LowerArm:
      if (!frameIsOver(50) || ++Frame < 14) break;
      Animation = Animations::UnderWater;
      ripple(2, 4);
      break;
    case Animations::Slap:
      if (!frameIsOver(80)) break;
      if (++Frame == 7) {
        Game1::playSoundCue(cue::BigWhoosh);
        Game1::makeParticleExplosion(Position, dryness() > 0.5f ? octopusArm::Sand : octopusArm::Spray, 50,
                                     10, 0.5f);
      }
      if (Frame < 12) break;
      willSlap = false;
      InitAnimation(Animations::LowerArm);
      break;
    case Animations::ChasePlayer:
      chase();
      break;
    case Animations::Ricochet:
      if (frameIsOver(80)) {
        if (Frame == 0 || Frame == 3) ripple(3, 4);
        Frame = (Frame + 1) % 6;
      }
      slide(Axis::X);
      slide(Axis::Z);
      break;
    case Animations::UnderWater:
      break;
  }
  blink(slowed(time));
}

void OctopusArm::chase() {
  if (Alpha < 1) Alpha += 0.025f;
  // It follows her for 1800 ms, then stands still for about 100 ms as a warning before it comes
  // up. isClosing keeps the ripple to one, though this runs at every update in between.
  if (Timer < 1800) return creep();
  if (!isClosing) ripple(2, 5);
  isClosing = true;
  if (Timer <= 1900) return;
  willSlap = true;
  InitAnimation(Animations::RaiseArm);
}

// As far as the sand goes: it can't break out of planks, nor out of the posts that they stand on.
void OctopusArm::creep() {
  constexpr Vector3 Hole{64, 0, 24};
  const Level& level = *Game1::CurrentLevel;
  Vector3 step = GetVelocityToPlayer(2.3f) * Game1::TimeDelta;
  // Each axis is tried alone, so when one way is barred it still slides along the other.
  for (const Axis axis : {Axis::X, Axis::Z}) {
    Vector3 ahead = Position;
    along(ahead, axis) += std::copysign(along(Hole, axis), along(step, axis));
    // Looks ahead by the size of the hole, not of the step, so its rim stays on the sand too. If
    // the arm is already off the sand it may move regardless, or it could never get back.
    if (level.isTidal(ahead) || !level.isTidal(Position)) along(Position, axis) += along(step, axis);
  }
}

// It bounces off the edges of the pool, and keeps out of the falls.
void OctopusArm::slide(Axis axis) {
  const Level& level = *Game1::CurrentLevel;
  const auto isOpen = [&](Vector3 at) {
    return level.codeAt(at) == ground::DeepWater && at.Z > octopusArm::Falls;
  };
  Vector3 ahead = Position;
  // With the usual size this looks 36 ahead in X and 24 in Z.
  along(ahead, axis) += std::copysign(along(Size, axis) * 3, along(Velocity, axis));
  // It turns only when it is about to leave open water. Once outside it keeps its course, as
  // turning at every update would hold it on the spot.
  if (isOpen(Position) && !isOpen(ahead)) along(Velocity, axis) *= -1;
  along(Position, axis) += along(Velocity, axis) * Game1::TimeDelta;
  // Two walls touched in one step must turn it once; turning for each would cancel out.
  bool hits = false;
  level.walls(Position, 1, GetRectangle(), CollisionInts, [&](Rectangle wall) {
    along(Position, axis) = pushedOut(along(Position, axis), along(Size, axis), wall, axis);
    hits = true;
  });
  if (hits) along(Velocity, axis) *= -1;
}

float OctopusArm::reach() const {
  constexpr float Sunk = 14, Lifted = 6;
  switch (Animation) {
    case Animations::UnderWater:
      return 0;
    case Animations::ChasePlayer:
      return Alpha;
    case Animations::RaiseArm:
      // It comes straight from a chase, where its shape was fully out; counting by Frame would
      // make the reach drop to an eighth at picture 13.
      if (willSlap) return 1;
      [[fallthrough]];
    case Animations::LowerArm:
      // Picture 14 gives 0, picture 10 gives (14 - 10) / 8 = 0.5, and 6 or less gives 1.
      return std::clamp((Sunk - float(Frame)) / (Sunk - Lifted), 0.f, 1.f);
    default:
      return 1;
  }
}

float OctopusArm::drynessAt(Vector2 at) {
  const Vector2 out = (at - octopusArm::Lagoon) / octopusArm::LagoonReach;
  // The offsets are squared before the length is taken, which widens the ellipse towards its
  // corners. At 0.8 of the reach on both axes the length is about 0.91, still lagoon, where a
  // plain ellipse would have ended.
  return (out * out).Length() > 1 ? std::min(1 - Game1::WaterLevelAlpha, 1.f) : 0;
}

void OctopusArm::ripple(int frame, float scale) const {
  if (dryness() > 0.5f) return Game1::makeParticleExplosion(Position, octopusArm::Sand, 12, 5, 0.4f);
  spawn<WaterRipple>(Position, frame, scale);
}

void OctopusArm::Draw(SpriteBatch& batch) {
  if (Animation == Animations::UnderWater) return;
  const bool roams = Animation == Animations::Ricochet;
  const int pose = roams ? (Frame + toInt(2 * rotation)) % 6 : Frame;  // not all alike
  DrawCall arm{.at = lying(Position),
               .cell = {19 * pose, DamageHeight, 19, 30},
               .origin = {10, 24},
               .effects = Se,
               .depth = Position.Z};
  if (Animation == Animations::ChasePlayer) {
    arm.colour = Color::White * (0.8f * Alpha);
    arm.effects = SpriteEffects::None;
    arm.depth = Zdepth + 7;
  } else if (Row == 1) {
    // The slap fills two rows of six pictures: 8 is the third of the second row, at X 100 and 69
    // down.
    arm.cell = {50 * (Frame % 6), DamageHeight + (Frame < 6 ? 30 : 69), 50, 39};
    arm.origin = {22, 25};
  }
  const float dry = dryness();
  // Wet and dry pictures are laid over each other while the tide turns. The wet one stays at full
  // strength and the dry one fades over it, so the arm never looks transparent.
  if (dry < 1) batch.Draw(Sprite, arm);
  // When the tide goes out, it sinks away with it.
  const bool ebbs = Animation == Animations::LowerArm && !Game1::WaterLevelUp && Game1::WaterLevelAlpha > 0;
  if (dry <= 0 || ebbs) return;
  arm.cell.X += 300;  // out of the sand, until the tide is there
  arm.colour = arm.colour * dry;
  batch.Draw(Sprite, arm);
}
