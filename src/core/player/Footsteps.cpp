#include <algorithm>
#include <cmath>

#include "core/effects/Charge.h"
#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/world/Level.h"
#include "framework/Input.h"
#include "state/Game1.h"

// The frames of what she does every day, and the sounds and traces of her feet.
namespace footsteps {

constexpr int ShieldTime = 120, BowWalkTime = 100, BowTime = 70, KnockedBackTime = 150, JumpTime = 70;
constexpr int WalkTime = 76;
constexpr int BowDrawn = 2, BowOver = 11, BowOverWhileWalking = 8;
constexpr int InTheAir = 6;
constexpr int Holding = 3;     // what she has lifted, without a step
constexpr int LedgePush = 30;  // updates until she hops

constexpr float BackAway = 250;  // a second

constexpr int FidgetTime = 80;

// In the snowy land, but for one screen and one yard.
bool isOnSnow(Vector3 at) {
  const std::string& level = Game1::LevelName;
  const bool inYard = level == "s-23x26.tmx" && at.X > 440 && at.X < 1220 && at.Z > 1080 && at.Z < 1380;
  return level.starts_with("s-") && level != "s-23x27.tmx" && !inYard;
}

}  // namespace footsteps

void Player::stepAnimation(GameTime time) {
  using namespace footsteps;
  using enum Animations;
  bool moving = Velocity.X != 0 || Velocity.Z != 0 || makesRoom;
  Animations now = CurrentAnimation;
  if (now == RoundHouse) {
    stepSwing(time);
  } else if (isShield(now) || isDrawnBow(now)) {
    if (!moving) {
      Frame = Timer = 0;
    } else if (frameIsOver(time.ms, isShield(now) ? ShieldTime : BowWalkTime)) {
      if (isShield(now) && Frame % 2 == 0) Game1::playSoundCue("footstep");
      Frame = (Frame + 1) % 4;
    }
  } else if (isBow(now)) {
    if (!frameIsOver(time.ms, BowTime)) return;
    if (++Frame == BowDrawn) {
      LockPosition = false;
      CurrentAnimation = towards(BowWalk_Down, Direction);
    } else if (Frame >= BowOver || (Frame >= BowOverWhileWalking && steers())) {
      Frame = 0;
      CurrentAnimation = Idle;
      LockDirection = LockPosition = SlowPlayer = false;
    }
  } else if (now == KnockedBack) {
    if (frameIsOver(time.ms, KnockedBackTime) && ++Frame % 2 == 0) ClearPlayer();
  } else if (isJump(now)) {
    if (Frame == InTheAir && Position.Y > 2)
      Timer = 0;
    else if (frameIsOver(time.ms, JumpTime) && ++Frame > 7) {
      Frame = 0;
      CurrentAnimation = Idle;
    }
  } else if (!isFlip(now)) {  // a roll that has just begun keeps its frame
    walk(time, moving);
  }
}

void Player::walk(GameTime time, bool moving) {
  using enum Animations;
  bool runs = isRun(CurrentAnimation);
  if (makesRoom && isUpright(CurrentAnimation)) CurrentAnimation = towards(Run_Down, Direction);
  bool slides = moving && SlipperyFloor && !steers() && !makesRoom;
  if (!moving || slides) {
    if (runs) CurrentAnimation = Idle;
    if (slides || !HoldingBomb) Frame = Timer = 0;
    return;
  }
  // On stairs she takes quicker steps.
  int ms = OnStairs || OnSideStairs ? time.ms + time.ms / 2 : time.ms;
  if (!frameIsOver(ms, footsteps::WalkTime - 1)) return;
  Frame = (Frame + 1) % 8;
  if (Frame % 2 == 1)
    leaveFootprint();
  else if (Frame % 4 == 2)
    setFoot(runs);
}

void Player::lowerArms() {
  const Animations now = CurrentAnimation;
  const bool holdsBlade = now >= Animations::Sword_Down && now <= Animations::Sword_Up;
  if (!isShield(now) && !isBow(now) && !holdsBlade && now != Animations::OverHeadSlash && DashTimer < 1)
    return;
  ClearPlayer();
  Position.Y = 0;
}

// She is not to stand on one leg, or in mid-swing, while somebody speaks or the camera is away.
void Player::comeToRest(GameTime time) {
  using enum Animations;
  tweener.Update(time.seconds);
  lowerArms();
  SlowPlayer = PickedUpObject || DraggingObject;
  if (ThrowTimer > 0) ThrowTimer -= time.ms;
  if (isThrown) riseAndFall();
  if (this->Rolling) return rollOn(time);
  if (RidingHorse && horseFlipTimer == 0) {
    Velocity = {};
    return gallop(time);
  }
  if (PickedUpObject) CurrentAnimation = towards(PickUp_Down, Direction);
  if (PickedUpObject && makesRoom && Frame >= footsteps::Holding) {
    Timer += time.ms;
    stepUnderLoad();
  } else if (PickedUpObject) {
    Frame = std::min(Frame, footsteps::Holding);
  } else if (isUpright(CurrentAnimation)) {
    walk(time, makesRoom);
  } else if (CurrentAnimation == KnockedBack) {
    stepAnimation(time);
  }
  if (CurrentAnimation != RoundHouse) return;
  HoldDownSwordTimer = -1;
  turnBlade(time);
}

// Whoever stands in one column with another hides him, or is hidden. So is she behind a bench, or a table.
// Above him or at his side she looks him in the face from the side, if there is room.
void Player::standBeside(Vector3 speaker) {
  constexpr float Aside = 44, Least = 20, Apart = 54, FaceToFace = 70, OneRow = 24;
  const Vector3 away = Position - speaker;
  const float side = away.X < 0 ? -1 : 1, horse = RidingHorse ? 56 : 0;
  const bool isAside = std::abs(away.X) >= Aside;
  if (isAside || away.Z < 0) {
    const float x = speaker.X + side * std::max(FaceToFace + horse, std::abs(away.X));
    const bool isInRow = std::abs(away.Z) <= OneRow;
    const bool steps = stepTo({x, 0, isInRow ? Position.Z : speaker.Z + 4});
    if (steps || isAside) return turn(side < 0 ? facing::Right : facing::Left);
  }
  turn(away.Z < 0 ? facing::Down : facing::Up);
  const bool isGhost = CurrentAnimation == Animations::Ghost;  // she floats, and is seen through
  const float floats = isGhost ? 32 : 0, farthest = isGhost ? 72 : Aside + horse;
  const float ahead = away.Z < 0 ? -Apart : Apart + floats;
  for (int before : {40, 0})
    for (float aside = farthest; aside >= Least; aside -= 8)
      for (float x : {side * aside, -side * aside})
        if (stepTo(speaker + Vector3{x, 0, ahead}, before)) return;
  stepBackFrom(speaker, int(Apart));
}

// From just below she would hide what she opens.
bool Player::stepBackFrom(Vector3 place, int apart) {
  const Vector3 away = Position - place;
  if (std::abs(away.X) > 40 || away.Z <= 0) return false;
  for (float step = float(apart) - away.Z; step > 8; step -= 8)
    if (stepTo(Position + Vector3{0, 0, step})) return true;
  return false;
}

// The shortest way, but rather aside than below, where she would hide it.
void Player::stepFromUnder(Rectangle place) {
  if (!place.Intersects(GetRectangle())) return;
  constexpr float Gap = 12;
  const Vector3 middle{place.X + place.Width / 2.f, 0, place.Y + place.Height / 2.f};
  const float aside = place.Width / 2.f + 2 * Size.X + Gap, along = place.Height / 2.f + 2 * Size.Z + Gap;
  struct Way {
    Vector3 to;
    int looks;
  } ways[] = {{{middle.X - aside, 0, Position.Z}, facing::Right},
              {{middle.X + aside, 0, Position.Z}, facing::Left},
              {{Position.X, 0, middle.Z + along}, facing::Up},
              {{Position.X, 0, middle.Z - along}, facing::Down}};
  const auto length = [this](const Way& way) {
    const Vector3 step = way.to - Position;
    return std::abs(step.X) + 2 * std::abs(step.Z);
  };
  std::ranges::sort(ways, {}, length);
  for (const Way& way : ways)
    if (stepTo(way.to)) return turn(way.looks);
}

// Without a turn, if there is room, also so far before her, and the ground is the same.
bool Player::stepTo(Vector3 place, int before) {
  Rectangle room = GetRectangle();
  room.X += toInt(place.X - Position.X);
  room.Y += toInt(place.Z - Position.Z);
  room.Height += before;
  const Level& level = *Game1::CurrentLevel;
  if (!PositionClear(room) || level.codeAt(place) != level.codeAt(Position)) return false;
  makesRoom = true;
  if (CurrentAnimation == Animations::UseItem) CurrentAnimation = Animations::Idle;  // she lets go of it
  const float seconds = std::max(0.25f, place.DistanceTo(Position) / footsteps::BackAway);
  tweener.tween(this, seconds)
      .to(Position.X, place.X)
      .to(Position.Z, place.Z)
      .ease(Ease::SineOut)
      .then(this, [this] { makesRoom = false; });
  return true;
}

void Player::leaveFootprint() {
  bool wet = !isInAnyWater() && InWaterTimer > 0, snow = Game1::Show_Rain > 3;
  int foot = Frame % 4 == 1 ? 0 : 1;
  bool aside = Direction % 2 == 0;
  Vector3 at = Position - Vector3{0, 0, foot == 1 && aside ? 8 : 0};
  float turned = aside ? MathHelper::PiOver2 : 0;
  // The painted water may reach a little over its brink.
  const Rectangle around{toInt(at.X) - 40, toInt(at.Z) - 40, 80, 80};
  if (wet && Game1::CurrentLevel->cornersOn(around, ground::isWater) == 0)
    spawn<P_Footprint>(at, foot, turned, 0);
  if (snow) spawn<P_Footprint>(at, foot, turned, 32);
}

void Player::setFoot(bool runs) {
  if (isInAnyWater()) return Game1::playSoundCue("foot_water");
  if (footsteps::isOnSnow(Position)) return Game1::playSoundCue("foot_snow");
  if (InGrass > 0 || InGrass_Mire || InGrass_Snow || InGrass_Waste) return Game1::playSoundCue("foot_grass");
  Game1::playSoundCue("footstep");
  if (Frame != 2 || !runs) return;
  dodust = !dodust;
  if (dodust) spawn<P_DustWalk>(Position + Vector3{0, 0, 8}, Vector3{0, 0.5f, 0}, Vector3::One);
}

// She has pressed against a ledge long enough to mean it.
void Player::hopOffLedge() {
  if (FlipBufferTimer <= footsteps::LedgePush) return;
  FlipBufferTimer = 0;
  ClearPlayer();
  clearChargeGlow();
  turn(FlipDirection);
  CurrentAnimation = towards(Animations::Flip_Down, Direction);
  Game1::playSoundCue("hop");
}

void Player::stopFidgeting() { idleRow = idleTimer = idleFrame = idleCount = idleWait = 0; }

// Left alone for a while she taps her foot, looks at her nails, or sits down.
void Player::fidget(GameTime time) {
  using footsteps::FidgetTime;
  if (CurrentAnimation != Animations::Idle || TorchOut > 0) {
    idleTimer = 0;
    return;
  }
  if (idleTimer == 0) {
    idleFrame = idleCount = 0;
    idleRow = Game1::Next(3);
    idleWait = Game1::Next(5000, 12000);
    idleFps = FidgetTime;
  }
  idleTimer += time.ms;
  if (idleTimer <= idleWait + idleFps) return;
  idleTimer = idleWait + 1;
  if (idleRow == 0 ? tapFoot() : idleRow == 1 ? gesture() : sitDown()) return;
  idleTimer = idleFrame = Frame = Timer = 0;
}

// These three step one frame; false at their end.
bool Player::tapFoot() {
  if (++idleFrame == 5) Game1::playSoundCue("footstep");
  if (idleFrame <= 5) return true;
  idleFrame = 1;
  return ++idleCount < 12;
}

bool Player::gesture() {
  idleFps = footsteps::FidgetTime;
  if (idleCount >= 6) return --idleFrame >= 0;
  if (++idleFrame > 6) {
    idleFrame = 5;
    idleFps = ++idleCount > 5 ? footsteps::FidgetTime : 1000;
  } else if (idleFrame == 5) {
    idleFps = 1000;
  }
  return true;
}

bool Player::sitDown() {
  idleFps = footsteps::FidgetTime;
  if (idleCount >= 25) return --idleFrame >= 0;
  if (++idleFrame == 4) {
    idleFps = 1000;
  } else if (idleFrame > 4) {
    ++idleCount;
    idleFrame = Game1::Next(5, 9);
    idleFps = 200;
    if (idleCount == 6 || idleCount == 11 || idleCount == 16 || idleCount == 20) idleFps = Game1::Next(1000);
    if (idleCount == 25) {
      idleFrame = 4;
      idleFps = footsteps::FidgetTime;
    }
  }
  return true;
}
