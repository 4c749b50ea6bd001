/*
 * Runs one update of the heroine as a chain of phases, each of which may claim it. The chains stop
 * at the first phase that answers true, so their order is their priority and later phases don't
 * run at all. A claim in isTaken also skips the move and the end of the update, while one in
 * isHeld or act still lets move apply her velocity and the ground. ClearPlayer is the common way
 * back to rest between these states.
 */
#include "core/player/Player.h"

#include "core/things/LevelObject.h"
#include "state/Game1.h"

Player::Player() {
  Position = {600, 0, 300};
  Size = {12, 14, 8};
  Direction = facing::Down;
  Health = 6;
  // Both slots need an item even when nothing is equipped, since ClearPlayer goes through them
  // without a null check.
  Ability = {makeItem("E_Empty"), makeItem("E_Empty")};
  laserTweener.tween(this, 0.05f).to(laserWidth, 0.4f).ease(Ease::SineInOut).forever().reflect();
}

Player::~Player() = default;

// One update, phase by phase. What claims it as a whole comes first; what only holds her leaves out what she
// would do by her own will.
void Player::Update(GameTime time) {
  // Taken before any phase can shift her, because touch measures from here how far a thing has
  // pushed her.
  const Vector3 from = Position;
  passTime(time);
  noteWishes();
  if (!PuppetMode && !isTaken(time)) {
    runDownPotions(time);
    if (!isHeld(time)) act(time);
    move(from);
    endUpdate(time);
  }
  touchCameraRegions();
  LaserUpdate(time);
}

bool Player::isTaken(GameTime time) {
  return lieDead(time) || rideCart(time) || CurrentAnimation == Animations::PetDog || jumpToBeacon(time) ||
         pullSword(time) || playSong(time) || hopOnHorse();
}

bool Player::isHeld(GameTime time) {
  if (!isOnFoot()) tellOfFind();  // she can't hold it up
  return hopIntoCart(time) || beStone(time) || ride(time) || haunt(time) || flyAshore(time) || sink(time) ||
         ResettingAfterPuzzleFail > 0 || roll(time);
}

void Player::act(GameTime time) {
  if (holdPose(time) || leap(time) || teleport(time) || lean(time) || castSpell(time) || dig(time) ||
      fish(time) || swim(time) || climb(time) || followHook() || drink(time) || playInstrument(time) ||
      sitOnTheGround(time) || dash(time) || walkThroughDoor(time))
    return;
  lowerHeldItems();
  hearCode();
  steer();
  walkToTarget();
  limitSpeed();
  // With a load or a block in hand, the buttons, the sword and the usual animation are left out.
  if (!carry(time) && !drag(time)) {
    useButtons(time);
    holdSwordOut();
    stepAnimation(time);
    chargeSword(time);
    takeUpAgain();
  }
  hopOffLedge();
  fidget(time);
  steerSpin();
}

// Call it before setting a new animation or push, as fallAt does, for it overwrites both.
void Player::ClearPlayer() {
  stopFidgeting();
  if (PickedUpObject) letGo(anyWay());
  laserLength = TorchOut = DashTimer = ElectrocuteTimer = WashedTimer = 0;
  if (RexTeleport_State == 2) RexTeleport_State = 1;  // the beacon still waits for her
  if (RexTeleport_State == 3) RexTeleport_State = 0;  // it has brought her here
  PullingSword = ChargingSword = Rolling = WaterRolling = HoldingBomb = false;
  LockDirection = LockPosition = SlowPlayer = false;
  Velocity = DamageVelocity = {};
  FrameOrder.clear();
  ShadowOrder.clear();
  Frame = Timer = giveNewItemDescription = 0;
  CurrentAnimation = ghostTimer > 0 ? Animations::Ghost : Animations::Idle;
  for (auto& item : Ability) item->HoldDownTimer = -1;
  HoldDownSwordTimer = -1;
}

void Player::bounce(float scaleTo, float time, int repeat) {
  if (CurrentAnimation == Animations::Teleport || ResettingAfterPuzzleFail > 0) return;  // she is leaving
  tweener.finish();
  tweener.tween(this, time)
      .to(Scale, scaleTo)
      .repeat(repeat)
      .reflect()
      .ease(Ease::SineInOut)
      .then(this, &Player::resetScale);
}
