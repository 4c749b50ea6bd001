/*
 * Moves her clocks on by one update and does what falls due when they run out. passTime leads: it
 * counts the plain timers down itself and hands energy, shield, camera, beacon, refills and aura
 * to their own methods. The aura is worked out before the potions, since their motes show only
 * while it is almost fully open. Most clocks run in milliseconds, but some steps are taken once an
 * update, so their speed hangs on the update rate.
 */
#include <algorithm>

#include "core/effects/Bursts.h"
#include "core/effects/Charge.h"
#include "core/effects/Dust.h"
#include "core/effects/Smoke.h"
#include "core/effects/Squares.h"
#include "core/player/Doorway.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/text/Post.h"
#include "core/ui/GUI.h"
#include "framework/Input.h"
#include "state/Game1.h"
#include "state/Globaler.h"

// What runs in every update, whatever she does: hurt time, energy, refills, potions.
namespace timers {

constexpr float EnergyAnUpdate = 0.15f;
constexpr int BubbleSeconds = 40, BubbleWarning = 38;
constexpr int BeaconLife = 6000;
constexpr float LookAhead = 96;
constexpr float TorchFading = 0.0075f;
constexpr float AuraStep = 0.1f;

// A timer may end a little below zero: 10 less 16 leaves -6, and there it stays. So ask whether it
// is above 0, not whether it equals 0.
void countDown(int& timer, int by) {
  if (timer > 0) timer -= by;
}

// Somewhere behind her: before her face it would be a blot.
Vector3 around(Vector3 at, Vector3 reach) {
  constexpr int Behind = 32;
  // With the reach of 24 that mote passes, Z lies from 56 to 8 behind her, never in front.
  return at + Vector3{Game1::Next(-toInt(reach.X), toInt(reach.X)), Game1::Next(toInt(reach.Y)),
                      Game1::Next(-toInt(reach.Z), toInt(reach.Z)) - Behind};
}

Vector3 drifting() {
  return {Game1::RandomFloat(-100, 100, 100), Game1::RandomFloat(10, 200, 100),
          Game1::RandomFloat(-100, 100, 100)};
}

void mote(Vector3 at, Color colour) {
  spawn<P_Dust>(around(at, {28, 52, 24}), drifting(), Vector3{1, 0, 1}, colour, P_Dust::Square);
}

// Somewhere on a ring around her feet; higher up it would hide her.
Vector3 ring(Vector3 at, float reach) {
  const Vector2 way = Game1::AngleToVector(Game1::RandomFloat(-314, 314, 100)) * reach;
  // The depth is flattened to look like a circle on the ground: a reach of 48 goes 48 to the sides
  // but 28.8 up and down the screen.
  return at + Vector3{way.X, 0, way.Y * 0.6f};
}

void lickAtFeet(Vector3 at) { spawn<P_Fire>(ring(at, 32), Vector3{0, 1, 0}, 0); }

// A potion shows as long as it works: now and then a mote rises beside her.
void glitter(Vector3 at, Color colour) {
  // Lets one update in five through on average.
  if (Game1::Next(5) > 0) return;
  P_VekParticle& mote = anyMote(ring(at, 48), colour);
  mote.glow = true;
  mote.Velocity.Y = 1;
  mote.fadeOut(0.8f, 0.4f);
}

}  // namespace timers

void Player::passTime(GameTime time) {
  using namespace timers;
  int ms = time.ms;
  countDown(ignoreMusicTimer, ms);
  if (DamageVelocity == Vector3{}) isThrown = false;
  tapDirectionTimer += ms;
  // The last 300 run at half speed, so they take about 600 ms, and the timer goes on below zero
  // until it has passed -999.
  if (DamageTimer > 300)
    DamageTimer -= ms;
  else if (DamageTimer >= -999)
    DamageTimer -= ms / 2;
  // After a hit she blinks in every other tenth of a second.
  bool blinks = CurrentAnimation != Animations::Die && DamageTimer > 100 && DamageTimer % 100 != 0 &&
                DamageTimer / 100 % 2 == 1;
  DamageHeight = blinks ? 512 : 0;
  regainEnergy(ms);
  // Held at 5000 while she is in water, so it tells for five seconds afterwards that she was.
  if (isInAnyWater())
    InWaterTimer = 5000;
  else
    countDown(InWaterTimer, ms);
  // This one and the next count updates, not milliseconds.
  countDown(FlipBufferTimer, 1);
  countDown(PushBlockTimer, 1);
  countDown(SwordSwingWait, ms);
  countDown(ThrowTimer, ms);
  // Once the torch is out its light fades here; burnTorch leaves it at 1.2 at most, which takes
  // 160 updates.
  if (TorchOut < 1 && TorchLightAlpha > 0) TorchLightAlpha -= TorchFading;
  // The beam leaves in the one update in which the timer runs out. At 0 the first test fails, so
  // it can't fire twice.
  if (SwordBeamTimer > 0 && (SwordBeamTimer -= ms) <= 0) {
    SwordBeamTimer = 0;
    shootSwordBeam();
  }
  wearBubbleShield(ms);
  countDown(noDialogBuffer, ms);
  countDown(BreathTimer, ms);
  countDown(BlockTimer, ms);
  Combo_Timer += ms;
  if (Input::A_Button_Pressed() || RemovePlayerControls) idleTimer = 0;
  lookAhead();
  killInteractButton = false;
  keepBeacon(ms);
  refill(ms);
  openAura();
  for (Ref<Projectile>& orb : shieldOrbs) orb->Update(time);
  // Dead orbs go after the loop, since removing them inside it would upset the iteration.
  std::erase_if(shieldOrbs, [](const Ref<Projectile>& orb) { return !orb->Alive; });
  const bool glows = aura > 0.9f;
  if (DragonheartTimer > 0) {
    DragonheartTimer -= ms;
    // In water her fire turns into a mere glitter, but the potion runs on.
    const bool burns = glows && !isInAnyWater();
    if (burns && Game1::Next(3) == 0) lickAtFeet(Position);
    if (burns) mote(Position, {255, 200, 100});
    if (glows && !burns) glitter(Position, {255, 120, 50});
  }
  // This potion and the next only show here; runDownPotions counts them down.
  if (glows && ReduceMagicCostTimer > 0) glitter(Position, {80, 160, 70});
  if (glows && DoubleDamageTimer > 0) glitter(Position, {200, 165, 60});
  if (SpeedsterTimer > 0) {
    SpeedsterTimer -= ms;
    if (glows) glitter(Position, {248, 184, 72});
  }
  // The post alone is patient with a slowed-down world.
  if (post::hasClock() && !Game1::GameOver)
    Game1::Globals->Postal_DeliveryTimer -= toInt(Game1::TimeDelta * ms);
}

// It closes before she is out of sight, and fades and shrinks with her.
void Player::openAura() {
  const bool goes = StopDrawing || standsInDoorway(*this) || isSinking(CurrentAnimation) || WashedTimer > 0 ||
                    CurrentAnimation == Animations::Teleporting;
  // Caps the aura at once, whatever the step: at Scale 2, half her full size of 4, it can't be
  // above 0.5. The clamp catches a Scale that swings past 4.
  const float seen = std::min(Scale / 4, Doorway(PositionV2()).light());
  aura = std::clamp(std::min(aura + (goes ? -timers::AuraStep : timers::AuraStep), seen), 0.f, 1.f);
}

void Player::runDownPotions(GameTime time) {
  timers::countDown(ReduceMagicCostTimer, time.ms);
  timers::countDown(DoubleDamageTimer, time.ms);
}

// First the wait after the last cost, then the cost drains from the bar, then a pause, then it comes back.
void Player::regainEnergy(int ms) {
  if (DEBUG_MAXENERGY) Energy = MaxEnergy;
  int factor = ReduceMagicCostTimer > 0 ? 2 : 1;
  // One branch runs in each update, so the stages follow one another. EnergyWait serves twice:
  // above zero as the first wait, then down past -199 as the pause. At 16 ms that pause takes 13
  // updates from 0, or 7 with the potion that doubles the factor.
  if (EnergyWait > 0)
    EnergyWait -= ms * factor;
  else if (EnergySubtraction > 0)
    EnergySubtraction -= factor;
  else if (EnergyWait >= -199)
    EnergyWait -= ms * factor;
  else if (Energy < MaxEnergy && Health > 0)
    Energy += timers::EnergyAnUpdate * factor;
}

void Player::shootSwordBeam() {
  // In the order up, right, down, left, to be read with the direction less one. The check below
  // keeps the index within the four rows.
  static constexpr struct {
    Vector3 offset, velocity, blast;
    float rotation;
  } beams[] = {{{0, 0, -64}, {0, 0, -12}, {0, 0, -52}, 0},
               {{64, 0, 0}, {15, 0, 0}, {48, 0, -20}, MathHelper::PiOver2},
               {{0, 0, 96}, {0, 0, 12}, {0, 0, 36}, MathHelper::Pi},
               {{-64, 0, 0}, {-15, 0, 0}, {-48, 0, -20}, -MathHelper::PiOver2}};
  if (SwordBeamDirection < facing::Up || SwordBeamDirection > facing::Left) return;
  auto beam = beams[SwordBeamDirection - 1];
  // From behind a house or a tent it doesn't come out of the front.
  const bool isBlocked = SwordBeamDirection == facing::Down &&
                         Game1::CurrentLevel->isBehindScenery(PositionV2()) &&
                         !hasRoom({toInt(Position.X) - 4, toInt(Position.Z), 8, toInt(beam.offset.Z)});
  // Starts the shot 48 before her instead of 96. A beam is also marked as stopped and has no
  // blast; a fireball merely starts nearer.
  if (isBlocked) beam.offset /= 2;
  if (DragonheartTimer > 0) {
    shots::B_Fireball(Position + beam.offset, beam.velocity);
    return;
  }
  spawn<P_ChargeSquare3>(SwordBeamDirection);
  shots::SwordBeam(Position + beam.offset, beam.velocity).Stopped = isBlocked;
  if (!isBlocked) spawn<SwordBlast>(Position + beam.blast, beam.rotation);
}

void Player::wearBubbleShield(int ms) {
  if (bubbleShieldTimer <= 0) return;
  if ((bubbleShieldTimer += ms) > 1000) {
    // Back to 1, not 0, because 0 means that she wears no shield. Each round is one second, and
    // from the 38th on the bubble pulses as a warning.
    bubbleShieldTimer = 1;
    if (++bubbleShieldCount == timers::BubbleWarning)
      shieldTweener.tween(this, 0.15f)
          .to(shieldScale, 4.4f)
          .to(shieldAlpha, 0.5f)
          .ease(Ease::SineInOut)
          .reflect()
          .forever();
  }
  if (bubbleShieldCount >= timers::BubbleSeconds) endBubbleShield();
  timers::countDown(bubbleShieldDamage, ms);
}

void Player::endBubbleShield() {
  bubbleShieldTimer = 0;
  // The pulsing never ends by itself and would fight the shrinking for the same two values.
  shieldTweener.cancel();
  shieldTweener.tween(this, 0.2f).to(shieldScale, 0).to(shieldAlpha, 0).ease(Ease::SineInOut);
}

// Once she has set out, the camera shows more of what lies before her.
void Player::lookAhead() {
  if (!HasMoved) {
    HasMoved = Velocity.X != 0 || Velocity.Z != 0;
    return;
  }
  // Goes a twentieth of what is left in each update: towards 96 first 4.8, then 4.56.
  CamOffset = Vector2::Lerp(CamOffset, lying(ahead(timers::LookAhead)), 0.05f);
}

void Player::keepBeacon(int ms) {
  if (RexTeleport_State != 1 && RexTeleport_State != 2) return;
  // Only in state 1 can lost ground take the beacon back early.
  if (RexTeleport_State == 1 && !hasBeaconGround()) return takeBackBeacon();
  RexTeleport_LifeTimer += ms;
  if ((RexTeleport_Timer += ms) <= 80) return;
  RexTeleport_Timer = 0;
  if (RexTeleport_Frame++ == 0)
    Game1::makeLightOrb({RexTeleport_Position.X, 0, RexTeleport_Position.Y}, 6, 0.5f, 0, 0);
  if (RexTeleport_Frame <= 5) return;
  RexTeleport_Frame = 0;
  // Asked at the end of a turn of six steps, so the beacon outlives its 6000 ms until the whirl is
  // complete.
  if (RexTeleport_LifeTimer > timers::BeaconLife) takeBackBeacon();
}

// It fades during the last turn of its whirl, which it ends.
float Player::beaconLight() const {
  constexpr int End = timers::BeaconLife + 120, Fades = 400;
  // Full up to 5720 ms, half at 5920 and gone at 6120.
  return std::clamp(float(End - RexTeleport_LifeTimer) / Fades, 0.f, 1.f);
}

void Player::refill(int ms) {
  if (RefillHearts > 0) {
    // RefillHearts is switch and clock in one: 0 is off, and each round starts again from 1. A
    // full refill gives two half hearts about every 100 ms; a few hearts come five times slower,
    // one half at a time, until their count is used up.
    RefillHearts += RefillAFewHearts > 0 ? ms / 5 : ms;
    if (RefillHearts > 100) {
      RefillHearts = 1;
      if (RefillAFewHearts == 0)
        Health += 2;
      else {
        ++Health;
        if (--RefillAFewHearts == 0) RefillHearts = 0;
      }
    }
    if (Health >= MaxHealth) {
      Health = MaxHealth;
      RefillHearts = RefillAFewHearts = 0;
    }
  }
  // At 16 ms an update every update passes 10, so the bar gains 2 each time until it is full.
  if (RefillMagic > 0 && (RefillMagic += ms) > 10) {
    RefillMagic = 1;
    Energy += 2;
    if (Energy >= MaxEnergy) {
      Energy = MaxEnergy;
      RefillMagic = 0;
      Game1::Gui->FlashEnergy();
    }
  }
}
