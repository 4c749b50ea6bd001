/*
 * Sets up the player and runs her update as a chain of phases, in which a phase that returns true
 * shuts out those after it. Even as a puppet or dead she still reaches the camera regions and the
 * laser.
 */
#include "player/Player.h"

#include "game/Game1.h"
#include "objects/LevelObject.h"

Player::Player() {
  Position = {600, 0, 300};
  Size = {12, 14, 8};
  Direction = facing::Down;
  Health = 6;
  // Both slots need an item from the start, as ClearPlayer() writes through them untested.
  Ability = {makeItem("E_Empty"), makeItem("E_Empty")};
  laserTweener.tween(this, 0.05f).to(laserWidth, 0.4f).ease(Ease::SineInOut).forever().reflect();
}

Player::~Player() = default;

// One update, phase by phase. What claims it as a whole comes first; what only holds her leaves out what she
// would do by her own will.
void Player::Update(GameTime time) {
  passTime(time);
  if (!PuppetMode && !lieDead(time)) {
    runDownPotions(time);
    // Sinking or rolling takes away her own actions, but move() still runs.
    if (!sink(time) && !roll(time)) act(time);
    move(time);
    endUpdate(time);
  }
  touchCameraRegions();
  LaserUpdate(time);
}

void Player::act(GameTime time) {
  // The order is the priority: once one of these claims the update, the later ones are not even
  // called.
  if (holdPose(time) || climb(time) || sitOnTheGround(time) || walkThroughDoor(time)) return;
  lowerHeldItems();
  steer();
  walkToTarget();
  limitSpeed();
  if (!carry(time) && !drag(time)) {
    useButtons(time);
    holdSwordOut();
    stepAnimation(time);
    chargeSword(time);
  }
  hopOffLedge();
  fidget(time);
  steerSpin();
}

void Player::ClearPlayer() {
  stopFidgeting();
  if (PickedUpObject) letGo(anyWay());
  laserLength = TorchOut = DashTimer = ElectrocuteTimer = 0;
  PullingSword = ChargingSword = Rolling = WaterRolling = HoldingBomb = false;
  LockDirection = LockPosition = SlowPlayer = false;
  Velocity = DamageVelocity = {};
  FrameOrder.clear();
  ShadowOrder.clear();
  Frame = Timer = 0;
  CurrentAnimation = Animations::Idle;
  for (auto& item : Ability) item->HoldDownTimer = -1;
  HoldDownSwordTimer = -1;
}

void Player::bounce(float scaleTo, float time, int repeat) {
  // The old tween is finished first, so that two do not pull at Scale at once.
  tweener.finish();
  tweener.tween(this, time)
      .to(Scale, scaleTo)
      .repeat(repeat)
      .reflect()
      .ease(Ease::SineInOut)
      .then(this, &Player::resetScale);
}
