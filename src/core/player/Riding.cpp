/*
 * Carries her through mounting, riding, leaping ledges and getting off. While she rides, the horse
 * is no living level object: sitUp marks it dead, and parkHorse places a new one when she leaves.
 * HorseJumpState drives the hops in hopOnHorse, which slides her towards HorseJumpPosition while
 * she rises and falls. On the ride, rein sets the speed, gallop picks the picture from it, and
 * horseFlipTimer hands control to leapWithHorse until the leap is over.
 */
#include <algorithm>

#include "core/effects/Dust.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/player/Traces.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/Input.h"
#include "state/Game1.h"
#include "state/Motion.h"

// On her horse, or on her pig: up, across the land, over ledges, and down again.
namespace riding {

// Up lasts from mount to sitUp, Off from jumpOff to standBeside.
enum Hops { None, Up, Off };

constexpr float Acceleration = 0.5f, AccelerationOnIce = 0.05f;
// LeapFrames counts updates, while GallopTime is compared with added-up milliseconds.
constexpr int GallopTime = 70, LeapFrames = 21;
constexpr int LedgePush = 30;  // updates until it leaps

struct Speed {
  float across, along;
};

Speed fastest(const Player& raze) {
  // Slow ground outranks stairs, and stairs outrank side stairs; they do not add up. The factors
  // do multiply: on open ground, diagonal with the laser timer running, 7 across becomes 7 * 0.75
  // * 0.4 = 2.1.
  bool slow = raze.SlowPlayer || raze.tempSlow || raze.InWater || raze.InWater_Blue || raze.InGrass > 0.9f ||
              raze.InGrass_Mire || raze.InGrass_Snow || raze.InGrass_Waste;
  Speed speed = slow                ? Speed{5.6f, 4.8f}
                : raze.OnStairs     ? Speed{7, 4.25f}
                : raze.OnSideStairs ? Speed{5, 6}
                                    : Speed{7, 6};
  bool diagonal =
      (Input::PressingLeft() || Input::PressingRight()) && (Input::PressingUp() || Input::PressingDown());
  float factor = (diagonal ? 0.75f : 1) * (raze.doLaserTimer > 0 ? 0.4f : 1);
  return {speed.across * factor, speed.along * factor};
}

// Where she can jump off, the best first.
constexpr struct {
  Vector3 way;
  int faces;
} sides[] = {{{0, 0, 32}, facing::Down},  {{0, 0, -32}, facing::Up},   {{-56, 0, 0}, facing::Left},
             {{56, 0, 0}, facing::Right}, {{-48, 0, -32}, facing::Up}, {{-48, 0, 32}, facing::Down},
             {{48, 0, -32}, facing::Up},  {{48, 0, 32}, facing::Down}};

LevelObject* horse() {
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    // A horse she has mounted is no longer Alive, so it is passed over, and callers must expect
    // null.
    if (thing->is("PlayerHorse") && thing->Alive) return thing;
  }
  return nullptr;
}

Animations hopping(int way) {
  using enum Animations;
  return way == facing::Up ? Jump2_Up : way == facing::Down ? Jump2_Down : Jump2_Side;
}

Animations sitting(int way) {
  using enum Animations;
  return way == facing::Up ? Horse_Up : way == facing::Down ? Horse_Down : Horse_Side;
}

bool approach(float& at, float target, float by) {
  // Stops within 3 of the target without snapping to it. From 10 away in steps of 4 it goes to 6,
  // then 2, and rests. The margin keeps such steps from swinging back and forth across the target.
  if (std::abs(at - target) <= 3) return false;
  at += at < target ? by : -by;
  return true;
}

}  // namespace riding

// --- Up and down

void Player::mount() {
  killInteractButton = true;
  ClearPlayer();
  Game1::playSoundCue("hop");
  if (LevelObject* horse = riding::horse()) {
    // Lets her move into the horse's place during the hop.
    horse->Collidable = false;
    Game1::playSoundCue(ChosePig ? cue::PigGrunts : cue::HorseNeighs);
    HorseJumpPosition = horse->Position;
  }
  HorseJumpState = riding::Up;
  Velocity.Y = 6;
  CurrentAnimation = riding::hopping(Direction);
  turn(Direction);
  HorseTimer = 0;
  // hopOnHorse gives control back once she sits.
  RemovePlayerControls = true;
}

bool Player::hopOnHorse() {
  using namespace riding;
  if (HorseJumpState == None) return false;
  // Both axes are moved on each call; |= does not skip the second as || would.
  bool moves = approach(Position.X, HorseJumpPosition.X, 4);
  moves |= approach(Position.Z, HorseJumpPosition.Z, 3);
  // Mounting ends when she is close enough on both axes, whatever her height. Getting off ends
  // only when she touches the ground.
  if (!moves && HorseJumpState == Up) {
    sitUp();
    RemovePlayerControls = false;
  }
  // From mount's 6 the first rise is 5.5, then 5, and so on, which peaks 33 above the start if
  // DamageVelocity is zero.
  if (Velocity.Y > -10) Velocity.Y -= 0.5f;
  Position.Y += Velocity.Y + DamageVelocity.Y;
  if (Position.Y < 0) {
    // If she lands before reaching the horse, each update pulls her down by 0.5 and puts her back
    // at 0. The limit of -2 keeps that silent.
    if (Velocity.Y < -2) Game1::playSoundCue("land");
    if (HorseJumpState == Off) {
      standBeside();
      RemovePlayerControls = false;
    }
    Position.Y = Velocity.Y = DamageVelocity.Y = 0;
  } else if (Position.Y > 64) {
    Position.Y = 64;
    Velocity.Y = DamageVelocity.Y = 0;
  }
  if (InWater) Position.Y = 0;
  return true;
}

void Player::sitUp() {
  HorseJumpState = riding::None;
  RidingHorse = true;
  int way = facing::Right;
  if (LevelObject* horse = riding::horse()) {
    Position = horse->Position;
    horse->Alive = false;
    // The horse's mirroring is all that tells its direction, so she always starts facing left or
    // right.
    if (horse->Se == SpriteEffects::FlipHorizontally) way = facing::Left;
  }
  turn(way);
  CurrentAnimation = Animations::Horse_Idle;
  // Direction 1 to 4 gives frames 0 to 3 on the horse and 4 to 7 on the pig.
  HorseFrame = Direction + (ChosePig ? 3 : -1);
}

void Player::standBeside() {
  ClearPlayer();
  HorseJumpState = riding::None;
  if (LevelObject* horse = riding::horse()) {
    horse->Collidable = true;
    steps::PlayerHorse::ClearWay(*horse);
  }
}

// The horse stays where it is.
LevelObject& Player::parkHorse(Vector3 at) {
  // Returned so that the caller decides on Collidable: at once in leaveHorse, but only after
  // landing when she jumps off.
  LevelObject& horse = Game1::CurrentLevel->place("PlayerHorse", at);
  if (Direction == facing::Down || Direction == facing::Left) horse.Se = SpriteEffects::FlipHorizontally;
  steps::PlayerHorse::GetOff(horse);
  RidingHorse = false;
  ClearPlayer();
  Game1::playSoundCue("hop");
  return horse;
}

// If there is room, it stands clear of her way, and behind her where she stays. Halfway up or down, she is
// down at once.
void Player::leaveHorse() {
  Position.Y = 0;
  // When she is jumping off, the horse is already parked, so only the landing is left to finish.
  if (HorseJumpState == riding::Off) return standBeside();
  // Finishing the mount retires the old horse first; otherwise parkHorse would put a second one
  // beside it.
  if (HorseJumpState == riding::Up) sitUp();
  // With her at Z 200 and her target at 100, she is heading up, so the horse goes 32 below her, to
  // 232.
  const Vector3 behind{0, 0, TargetPosition.Z < Position.Z - 32 ? 32 : -32};
  Vector3 way;
  for (const Vector3 other : {behind, {-56, 0, 0}, {56, 0, 0}, -behind}) {
    if (!hasFootingAt(Position + other)) continue;
    way = other;
    break;
  }
  parkHorse(Position + way).Collidable = true;
}

void Player::jumpOff() {
  parkHorse({Position.X, 0, Position.Z}).Collidable = false;
  // Height, speed and hop state are set after parkHorse, because it calls ClearPlayer.
  Position.Y = 32;
  Velocity.Y = 2;
  HorseJumpState = riding::Off;
  HorseJumpPosition = Position;
  for (const auto& side : riding::sides) {
    if (!hasFootingAt(Position + side.way)) continue;
    HorseJumpPosition += side.way;
    turn(side.faces);
    CurrentAnimation = riding::hopping(side.faces);
    // Comes last, since turn and the hop pose use the side she jumps to, while Direction itself is
    // left at Down.
    Direction = facing::Down;
    return;
  }
  // Boxed in: she lands where she sat, and the horse has to go.
  turn(facing::Down);
  CurrentAnimation = riding::hopping(Direction);
  // Also removes the horse just parked. HorseJumpPosition is still her own place, so she simply
  // drops.
  Game1::CurrentLevel->LevelObjects.removeIf(
      [](const LevelObject* thing) { return thing->is("PlayerHorse"); });
  spawn<SmokePuff>(Position, 4.f, 4.f, false);
}

// She waits for it, if it can come.
void Player::callHorse() {
  LevelObject* horse = riding::horse();
  const bool isFarAway = !horse;
  if (isFarAway) {
    // Enters from 800 left of the camera's centre, level with her, and cannot be bumped into on
    // the way.
    horse = &Game1::CurrentLevel->place("PlayerHorse", {Game1::Camera->Center().X - 800, 0, Position.Z});
    horse->Collidable = false;
  }
  if (steps::PlayerHorse::MoveToPlayer(*horse))
    RemovePlayerControls = true;
  else if (isFarAway)
    horse->Alive = false;
}

// --- The ride

bool Player::ride(GameTime time) {
  using namespace riding;
  if (!RidingHorse) return false;
  if (horseFlipTimer > 0) {
    leapWithHorse();
    return true;
  }
  Position.Y = 0;
  if (EnteringDoor) {
    // Each update in a doorway moves her one step ahead without steering, including the one that
    // clears the flag.
    if (--EnteringDoorAmount <= 0) {
      EnteringDoorAmount = 0;
      EnteringDoor = false;
    }
    Position += ahead(1);
  } else {
    EnteringDoorAmount = 0;
    rein();
  }
  gallop(time);
  if (Input::A_Button_Pressed() && !EnteringDoor && !RemovePlayerControls) {
    killInteractButton = true;
    jumpOff();
  } else if (FlipBufferTimer > LedgePush) {
    FlipBufferTimer = 0;
    horseFlipTimer = 1;
    // Turned first, because sitting reads Direction.
    turn(FlipDirection);
    CurrentAnimation = sitting(Direction);
    HorseFrame = 2;
    HorseTimer = 0;
    Game1::playSoundCue("hop");
  }
  return true;
}

void Player::rein() {
  using namespace riding;
  // After a hit she only coasts until DamageTimer falls below 300.
  bool steered = !RemovePlayerControls && DamageTimer < 300;
  float push = SlipperyFloor ? AccelerationOnIce : Acceleration;
  // Handles one axis: without steering or a press it coasts, and if both ways are pressed, back
  // wins.
  auto pull = [&](float& speed, bool back, bool on, int backwards, int forwards) {
    if (!steered || (!back && !on)) return coast(speed);
    int way = back ? backwards : forwards;
    skid(way);
    speed += back ? -push : push;
    turn(way);
    CurrentAnimation = sitting(Direction);
  };
  pull(Velocity.Z, Input::PressingUp(), Input::PressingDown(), facing::Up, facing::Down);
  // Pulled after Z, so on a diagonal she ends up facing left or right.
  pull(Velocity.X, Input::PressingLeft(), Input::PressingRight(), facing::Left, facing::Right);
  stepAshore();
  if (LockPosition) Velocity = {};
  damp(DamageVelocity.Z, 0.25f, 0.5f);
  damp(DamageVelocity.X, 0.25f, 0.5f);
  Speed most = fastest(*this);
  // Limits her own speed only; DamageVelocity may carry her faster.
  Velocity.X = std::clamp(Velocity.X, -most.across, most.across);
  Velocity.Z = std::clamp(Velocity.Z, -most.along, most.along);
}

void Player::gallop(GameTime time) {
  // In a doorway rein is skipped and Velocity may be zero, yet she moves, so the gallop goes on.
  if (Velocity.X == 0 && Velocity.Z == 0 && EnteringDoorAmount < 1) {
    CurrentAnimation = Animations::Horse_Idle;
    HorseFrame = Direction + (ChosePig ? 3 : -1);
    return;
  }
  CurrentAnimation = riding::sitting(Direction);  // whatever has hit her
  if ((HorseTimer += time.ms) > riding::GallopTime) {
    HorseTimer = 0;
    HorseFrame = (HorseFrame + 1) % 8;
    if (HorseFrame == 2) Game1::playSoundCue(Game1::Next(10) >= 6 ? cue::Hooves1 : cue::Hooves2);
    kickUpGround(Position, ahead(1), HorseFrame);
  }
  if (Game1::Next(10) > 6) traces::dust(Position, {-20, 20}, {-100, 100}, true);
}

void Player::leapWithHorse() {
  // Height rises by 2 for six updates to 12, then sinks by 1 and is back at 0 on the eighteenth.
  // The leap still runs to the twenty-first, moving her ahead each time.
  Position += ahead(FlippingAmount * 0.7f);
  ++horseFlipFrame;
  if (horseFlipFrame <= 6)
    Position.Y += 2;
  else if (Position.Y > 0)
    Position.Y -= 1;
  if (horseFlipFrame < riding::LeapFrames) return;
  // Clearing horseFlipTimer is what lets ride take over again.
  HorseFrame = horseFlipTimer = horseFlipFrame = 0;
  crush();
  // Even directions are right and left, so this is true for a sideways leap.
  comeDown(Direction % 2 == 0);
}
