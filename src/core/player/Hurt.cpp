/*
 * Decides what a blow, a shock or a petrifying gaze does to her, and holds the changes of form and
 * the energy costs that go with it. A blow goes from DamageMe to takeHit, which tries bubble,
 * form, invulnerability and shield in that order before it takes health. Electrocute and StoneMe
 * have their own conditions and pass by the shield. The timers set here are shared: DamageTimer,
 * BreathTimer and bubbleShieldTimer each decide whether the next harm counts. Ways into a new
 * state first drop what she holds and call ClearPlayer, and set the new state afterwards.
 */
#include <cmath>

#include "core/effects/Bursts.h"
#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "core/world/ControllerShake.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/Motion.h"
#include "state/SoundControl.h"

namespace hurt {

constexpr int HurtTime = 800;
constexpr int PushedAgainAbove = 100, PushedAgainBelow = 300;
constexpr int EarlyBlock = 79;  // a shield raised no longer ago than this costs nothing
constexpr float BlockCost = 5;
constexpr int SameBlow = 100;  // what touches her shield again so soon has been paid for
constexpr int StoneTime = 8000, GhostTime = 20000;
constexpr int BreathAfterStone = 1500;  // to get out of the eyes that may still rest on her
constexpr int CalmBeforeShock = -400;   // of DamageTimer
constexpr int FirstDeadlyObjective = 5;

// Neither a shock nor a gaze finds her there.
bool isAway(Animations now) {
  return now == Animations::Teleport || now == Animations::GetItem || now == Animations::Teleporting ||
         isSinking(now);
}

void rumble() { Game1::ControllerShaker->Shake(0.8f, 1000, 0.02f); }

}  // namespace hurt

void Player::DamageMe(Vector3 from, int damage, float force, bool cantBlock) {
  takeHit(from, damage, force, cantBlock);
  // Runs after takeHit, whichever way that ended, so a blow can't push her off what she climbs.
  if (CurrentAnimation == Animations::Climbing) DamageVelocity = {};
  // Before the fifth objective she is always left with 1. Later, health that has gone below zero
  // is brought back to 0.
  if (Health < 1) Health = Game1::Globals->MainQuestObjective < hurt::FirstDeadlyObjective ? 1 : 0;
}

void Player::takeHit(Vector3 from, int damage, float force, bool cantBlock) {
  if (BreathTimer > 0) return;
  // Asked before everything else, so the bubble pays for the blow even if she would have been
  // invulnerable anyway.
  const bool isInBubble = strikeBubble();
  if (Rolling || CurrentAnimation == Animations::Fishing) ClearPlayer();
  if (WaterRolling) WaterRolling = LockDirection = false;
  // A blow costs a ghost its form but no health.
  if (CurrentAnimation == Animations::Ghost) return DeGhostMe();
  // While she drinks she can be wounded, but is neither pushed nor interrupted.
  if (CurrentAnimation == Animations::DrinkPotion) {
    if (!isInBubble && Health > 0 && DamageTimer < 200) {
      Health -= damage;
      DamageTimer = hurt::HurtTime;
    }
    return;
  }
  Vector2 away = Game1::AngleToVector(Game1::VectorToAngle({Position.X - from.X, Position.Z - from.Z}));
  if (invulnerable()) {
    // A second push without a wound. At 250 the timer drops to 100 and she is thrown again; at 100
    // the test fails, so this can't repeat until the timer has been raised anew.
    if (DamageTimer > hurt::PushedAgainAbove && DamageTimer < hurt::PushedAgainBelow) {
      DamageTimer = hurt::PushedAgainAbove;
      knockBack(away, force);
    }
    return;
  }
  dropEverything(away, false);
  // The push comes before the shield is asked, because block weakens the velocity set here. A blow
  // without damage pushes her and ends there.
  knockBack(away, force);
  if (damage <= 0 || (!cantBlock && block(from))) return;

  Game1::playSoundCue(cue::Wound);
  hurt::rumble();
  SongTimer = SongStartWait = 0;
  if (Health - damage == 2) {
    Game1::Gui->FlashHeartsStart = 2;
    Game1::Gui->FlashHeartsTimer = 100;
    Game1::SControl->playSounds({cue::Heartbeat, cue::Heartbeat, cue::Heartbeat}, {0, 600, 600}, false);
  } else {
    // Marks each heart that is lost, from the top: with 5 health and 2 damage, numbers 4 and 3.
    // This needs the old Health, so it has to stand before the subtraction.
    for (int lost = Health - 1; lost >= std::max(0, Health - damage); --lost) {
      Game1::Gui->whNumber.push_back(lost);
      Game1::Gui->whFlashTime.push_back(0);
    }
  }
  DamageTimer = hurt::HurtTime;
  Health -= damage;
  if (Game1::Next(10) > 5 && !InWater) {
    CurrentAnimation = Animations::KnockedBack;
    Frame = Direction == facing::Up ? 0 : Direction == facing::Down ? 4 : 2;
    if (Direction == facing::Left || Direction == facing::Right) turn(Direction);
  }
}

// True if she is in one. It takes the blow, which costs it a second.
bool Player::strikeBubble() {
  if (bubbleShieldTimer <= 0) return false;
  // Touches in quick succession count once: the next is charged only when bubbleShieldDamage has
  // fallen below 400 again. She is covered in either case.
  if (bubbleShieldDamage < 400 && bubbleShieldCount < 37) {
    ++bubbleShieldCount;
    bubbleShieldDamage = 500;
  }
  return true;
}

bool Player::invulnerable() const {
  switch (CurrentAnimation) {
    case Animations::Teleport:
    case Animations::GetItem:
    case Animations::Fall:
    case Animations::OverHeadSlash:
    case Animations::Teleporting:
    case Animations::Drowning:
      return true;
    default:
      return Health < 1 || DashTimer != 0 || ElectrocuteTimer != 0 || DamageTimer > 0 || MineCartPre != 0 ||
             bubbleShieldTimer > 0 || SongTimer > 0 || WashedTimer > 0 || EnteringDoor ||
             RemovePlayerControls || Dialoguer::somebodySpeaks() || DEBUG_INVINCIBLE;
  }
}

// The push up or down the screen is a fifth weaker than the one across. With a force of 10 she
// gets up to 10 across, 8 along and a lift of 6.
void Player::knockBack(Vector2 away, float force) {
  Timer = 0;
  DamageVelocity = {away.X * force, 0, away.Y * force * 0.8f};
  Velocity.Y = force * 0.6f;
  isThrown = true;
}

// Whatever she was busy with is over.
void Player::dropEverything(Vector2 way, bool collidable) {
  using enum Animations;
  laserLength = 0;
  stopFidgeting();
  if (CurrentAnimation == Shoveling || CurrentAnimation == Guitar || CurrentAnimation == Accordian)
    ClearPlayer();
  Combo_Times.clear();
  Combo_Timer = 0;
  if (PickedUpObject) {
    letGo(way, collidable);
    ClearPlayer();
  }
}

// True if her shield has taken the blow.
bool Player::block(Vector3 from) {
  // While BlockTimer runs, further touches are free and need no energy, but she must still hold
  // the shield and look that way. Each of them starts the timer again, so steady contact is paid
  // for once.
  const bool goesOn = BlockTimer > 0;
  if (!isShield(CurrentAnimation) || (!goesOn && Energy <= hurt::BlockCost)) return false;
  if (!looksTowards(from)) return false;
  // Takes back part of what knockBack has just set: she slides a little and isn't lifted.
  DamageVelocity *= 0.6f;
  Velocity.Y = 0;
  BlockTimer = hurt::SameBlow;
  if (goesOn) return true;
  bool early = false;
  for (const auto& item : Ability) {
    if (!item->is("E_Shield")) continue;
    early = item->HoldDownTimer <= hurt::EarlyBlock;
    break;
  }
  if (early) {
    Game1::playSoundCue("ding_4");
  } else {
    Game1::playSoundCue("ding");
    RemoveEnergy(hurt::BlockCost);
  }
  hurt::rumble();
  spawn<BlowStar>(Position + ahead(28) + Vector3{0, 28, 0});
  return true;
}

void Player::Electrocute(int damage) {
  // The timer has to have run on to below -400, so a shock can't follow closely on a wound.
  if (hurt::isAway(CurrentAnimation) || Health < 1 || ElectrocuteTimer != 0 ||
      DamageTimer >= hurt::CalmBeforeShock || bubbleShieldTimer > 0 || Rolling || RemovePlayerControls ||
      DEBUG_INVINCIBLE)
    return;
  // Has to come before the new state is set, as leaving the ghost's form calls ClearPlayer.
  stopHaunting();
  dropEverything(anyWay(), true);
  bounce(4.1f, 0.1f, 9);
  Vector3 chest = Position + Vector3{0, 12, 0};
  for (int i = 0; i < 4; ++i) Game1::makeLightOrb(chest, 10, 0.2f, i * 0.2f, 4);
  Game1::SControl->playSounds({cue::Shock, cue::Shock, cue::Shock, cue::Shock}, {0, 200, 200, 200}, false);
  tweener.after(0.2f).repeat(4).begins(this, [this] {
    // Position is read when this runs, not when it is planned, so the sparks appear where she is
    // by then.
    Game1::makeParticleExplosion(Position + Vector3{0, 12, 0}, Color::White, 10, 10, 0.25f);
  });
  ClearPlayer();
  CurrentAnimation = Animations::Electrocute;
  ElectrocuteTimer = 800;
  Health -= damage;
}

void Player::StoneMe() {
  // The bubble is asked last, so a gaze that fails for another reason doesn't wear it down.
  if (hurt::isAway(CurrentAnimation) || stoneTimer > 0 || BreathTimer > 0 || RemovePlayerControls ||
      strikeBubble())
    return;
  dropEverything(anyWay(), false);
  if (!isFlip(CurrentAnimation) || Rolling) ClearPlayer();
  stoneTimer = hurt::StoneTime;
  Health -= 2;
  Game1::playSoundCue(cue::TurnsToStone);
  Game1::makeRadialLight(Position, Color::White, 8, 1, 0, 0.1f);
  Game1::makeLightOrb(Position, 4, 0.5f, 0, 4);
}

void Player::DeStoneMe() {
  stoneTimer = 0;
  // Both takeHit and StoneMe turn back while this timer runs.
  BreathTimer = hurt::BreathAfterStone;
  ClearPlayer();
  Game1::playSoundCue(cue::AnchorDrops);
  Game1::makeLightOrb(Position, 4, 0.5f, 0, 4);
  crumbles(16);
}

void Player::GhostMe() {
  Game1::Globals->lastGhoulixerLevelName = Game1::CurrentLevel->Name;
  changeForm();
  ghostTimer = hurt::GhostTime;
  ghostY = 0;
  CurrentAnimation = Animations::Ghost;
  // The tween on ghostY has no end of its own, so what the tweener still holds is finished before
  // another is started.
  shieldTweener.finish();
  shieldTweener.tween(this, 2, 0.1f).to(ghostY, 10).ease(Ease::SineInOut).reflect().forever();
  Game1::makeLightOrb(Position, 4, 0.5f, 0, 4);
}

void Player::DeGhostMe() {
  changeForm();
  // With the timer at 0, haunt no longer takes her turn.
  ghostTimer = 0;
  ClearPlayer();
}

// The test spares her the flash and noise of changing form when she is no ghost.
void Player::stopHaunting() {
  if (ghostTimer > 0) DeGhostMe();
}

void Player::changeForm() {
  Game1::playSoundCue(cue::Transformation);
  Game1::makeLightOrb(Position, 20, 1, 0, 0);
  Game1::makeParticleExplosion(Position, Color::White, 20, 10, 0.5f);
  Game1::makeRadialLight(Position, Color::White, 12, 1, 0, 1);
  Game1::Camera->Shake(12, 0.95f);
}

// Anything above 0 is enough, whatever the action costs. It flashes the display on refusal, so ask
// only when she really tries something.
bool Player::hasEnergy() const {
  if (Energy > 0) return true;
  Game1::Gui->FlashEnergy();
  return false;
}

// Nothing stops Energy at 0: with 2 left, a cost of 5 leaves -3. Costs below 1 are taken without
// touching EnergySubtraction.
void Player::RemoveEnergy(float cost) {
  if (ReduceMagicCostTimer > 0) cost /= 2;
  EnergyWait = 500;
  Energy -= cost;
  if (cost >= 1) EnergySubtraction = toInt(cost);
}

// Leaves Y alone, so slowing down doesn't disturb a jump or a fall.
void Player::VelocityToZero(float speed) {
  damp(Velocity.X, speed, speed);
  damp(Velocity.Z, speed, speed);
}

void Player::DamageVelocityToZero(float speed) {
  damp(DamageVelocity.X, speed, speed);
  damp(DamageVelocity.Z, speed, speed);
}
