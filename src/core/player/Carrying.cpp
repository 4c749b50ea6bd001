#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/PickUpableGeneric.h"
#include "core/world/ControllerShake.h"
#include "core/world/Level.h"
#include "framework/Input.h"
#include "state/Game1.h"

// What she holds over her head. Frames 0 to 2 lift it, backwards they put it down, and 3 to 6 are her steps.
namespace carrying {

constexpr int LiftTime = 120, BombLiftTime = 100, StepTime = 120;
constexpr int Held = 3, LastStep = 6;
constexpr float ThrowAcross = 13, ThrowAlong = 12;

// What is put into her hands: a seed for its hole, and what lasts only as long as it is held.
constexpr int Seed = 49, Ball = 50, LastGift = 53;

Vector3 thrown(int direction, float upwards) {
  switch (direction) {
    case facing::Up:
      return {0, upwards, -ThrowAlong};
    case facing::Right:
      return {ThrowAcross, upwards, 0};
    case facing::Left:
      return {-ThrowAcross, upwards, 0};
    default:
      return {0, upwards, ThrowAlong};
  }
}

// Ground on which nothing can stand.
constexpr int NoGround[] = {ground::Wall,     ground::Rim,        ground::DeepWater,   ground::OpenAir,
                            ground::Pit,      ground::HurtingPit, ground::Lava,        37,
                            ground::DropWall, ground::Ladder,     ground::TrackOverPit};

bool isInTheWay(const LevelObject& thing, const PickUpableGeneric& load) {
  if (thing.is("Door")) return !load.is("ChickenPUG");  // it may lead home
  if (thing.is("DoorGate")) return true;                // it may shut
  const bool isSolid = thing.Enemy_Collidable || thing.is("PotBin") || thing.is("MineCart") ||
                       dynamic_cast<const PickUpableGeneric*>(&thing);
  return thing.Collidable && isSolid && !thing.isPassedOver();
}

// A bomb may lie at the foot of a wall above it, but on no other, nor beyond a parapet, nor in what would
// hide it.
bool isFree(Rectangle place, Rectangle core, const PickUpableGeneric& load) {
  const Level& level = *Game1::CurrentLevel;
  if (load.is("Bomb")) {
    const bool isUp = Game1::player->Direction == facing::Up;
    const auto isBeyond = [&](int code) { return isUp ? code == ground::OpenAir : ground::isWall(code); };
    if (level.cornersOn(core, isBeyond) > 0 || level.hasScenery(place)) return false;
  } else if (!level.isOpen(place, NoGround)) {
    return false;
  }
  for (const LevelObject* thing : level.LevelObjects)
    if (isInTheWay(*thing, load) && thing->GetRectangle().Intersects(place)) return false;
  return true;
}

// A ledge stops her, but not what she throws.
bool leansOverLedge(const Player& raze) {
  return raze.Direction == facing::Down && Input::PressingDown() &&
         Game1::CurrentLevel->isLedge(raze.Position);
}

void release(PickUpableGeneric& load) {
  load.Collidable = true;
  load.PickedUp = load.Stopped = false;
}

}  // namespace carrying

bool Player::carry(GameTime time) {
  using namespace carrying;
  if (!PickedUpObject) return false;
  if (losesLoad()) return true;
  auto& load = static_cast<PickUpableGeneric&>(*PickedObject);
  bool moving = Velocity.X != 0 || Velocity.Z != 0;
  const bool throws = moving || leansOverLedge(*this);
  bool letsGo = HoldingBomb ? !holdsButtonOf("E_Bombs") : Input::A_Button_Pressed();
  if (!HoldingBomb && letsGo && Frame >= Held) {
    if (throws) return throwObject(), true;
    if (findPlaceFor(load))
      putDown(0);
    else
      Game1::playSoundCue("ding_2");
  }
  Timer += time.ms;
  if (Frame < Held) {
    if (Timer > (HoldingBomb ? BombLiftTime : LiftTime)) {
      Timer = 0;
      if (!PuttingDown) {
        if (++Frame == Held) LockDirection = LockPosition = false;
      } else if (--Frame < 0) {
        setDown();
        return true;
      }
    }
  } else if (!moving) {
    Frame = Held;
    Timer = 0;
  } else {
    stepUnderLoad();
  }
  if (HoldingBomb && letsGo && Frame >= Held) {
    if (throws && !LockPosition) {
      throwObject();
    } else {
      findPlaceFor(load);
      putDown(70);
    }
  }
  return true;
}

// True if it broke in her hands.
bool Player::losesLoad() {
  if (PickedObject->Alive) return false;
  PickedUpObject = false;
  PickedObject = nullptr;
  ClearPlayer();
  return true;
}

void Player::stepUnderLoad() {
  using namespace carrying;
  if (Timer <= StepTime) return;
  Timer = 0;
  if (++Frame > LastStep) Frame = Held;
  if (Frame == 5 || Frame == Held) Game1::playSoundCue("footstep");
}

// Where it stands against her.
Vector3 Player::placeBefore(const PickUpableGeneric& load) const {
  const Axis axis = Direction % 2 == 0 ? Axis::X : Axis::Z;
  const Vector3 place = Position + ahead(2 * (along(load.Size, axis) + along(Size, axis)));
  return place + Vector3{load.besideHer() * 2 * (load.Size.X + Size.X), 0, 0};
}

// Before a wall she steps back as she bends down, or turns where it is narrow. False if she has to keep it.
bool Player::findPlaceFor(const PickUpableGeneric& load) {
  using namespace carrying;
  if (load.Row >= Seed && load.Row <= LastGift) return true;
  auto fits = [&](float back) {
    const bool aside = Direction % 2 == 0;
    const Vector3 middle = placeBefore(load) - ahead(back);
    const auto place = [&](Vector3 width) {
      const int across = toInt(aside ? load.Size.X : width.X), along = toInt(aside ? width.Z : load.Size.Z);
      return Rectangle{toInt(middle.X) - 2 * across, toInt(middle.Z) - 2 * along, 4 * across, 4 * along};
    };
    // As wide as she is, so that it is only about what lies ahead. A bomb also finds room on a narrow wall.
    return isFree(place(Size), place({1, 0, 1}), load);
  };
  for (float back = 0; back <= 64; back += 8)
    if (fits(back) && (back == 0 || stepTo(Position - ahead(back)))) return true;
  const int before = Direction;
  for (int way : {facing::Down, facing::Right, facing::Left, facing::Up}) {
    turn(way);
    if (!fits(0)) continue;
    CurrentAnimation = towards(Animations::PickUp_Down, way);
    return true;
  }
  turn(before);
  return false;
}

void Player::putDown(int timer) {
  Game1::playSoundCue("pickUp");
  Game1::ControllerShaker->Shake(0.6f, 800, 0.05f);
  PuttingDown = LockDirection = LockPosition = true;
  Frame = carrying::Held - 1;
  Timer = timer;
}

// It stands on the ground again.
void Player::setDown() {
  using namespace carrying;
  auto& load = static_cast<PickUpableGeneric&>(*PickedObject);
  if (HoldingBomb || load.Row < Seed || load.Row > LastGift)
    load.Collidable = true;
  else if (load.Row != Seed)
    load.Alive = RemovePlayerControls = false;
  if (HoldingBomb) load.Stopped = true;
  load.PickedUp = PickedUpObject = PuttingDown = HoldingBomb = false;
  load.Position.Y = 0;
  PickedObject = nullptr;
  ClearPlayer();
}

void Player::layDownLoad() {
  using namespace carrying;
  if (!PickedUpObject) return;
  auto& load = static_cast<PickUpableGeneric&>(*PickedObject);
  if (HoldingBomb) {
    load.Alive = false;
    spawn<SmokePuffSmall>(load.Position);
    losesLoad();
  } else if (load.Row < Seed && findPlaceFor(load)) {
    load.Position = placeBefore(load);
    setDown();
  }
}

void Player::throwObject() {
  using namespace carrying;
  auto& load = static_cast<PickUpableGeneric&>(*PickedObject);
  Game1::playSoundCue("throw");
  if (HoldingBomb) {
    load.Position.Y = 48;
    load.Velocity = thrown(Direction, 5);
  } else {
    killInteractButton = true;
    load.Velocity = thrown(Direction, 6);
  }
  if (load.Row == Ball && !HoldingBomb) {
    throwBall(48);
    load.Alive = false;
  } else {
    newStroke();
    Game1::ControllerShaker->Shake(0.6f, 900, 0.03f);
    release(load);
  }
  PickedUpObject = HoldingBomb = false;
  PickedObject = nullptr;
  ClearPlayer();
  ThrowTimer = FollowTime;
}

void Player::throwBall(float height) {
  LevelObject& ball = Game1::CurrentLevel->place("RedBall", Position + Vector3{0, height, 0});
  float aside = Game1::RandomFloat(-20, 20, 10), on = Game1::RandomFloat(110, 130, 10);
  Vector3 way = ahead(on);
  ball.Velocity = {way.X, 7, way.Z};
  (Direction % 2 ? ball.Velocity.X : ball.Velocity.Z) = aside;
}

Vector2 Player::anyWay() { return Game1::AngleToVector(Game1::RandomFloat(-314, 314, 100)); }

void Player::letGo(Vector2 way, bool collidable) {
  if (!PickedUpObject || !PickedObject) return;
  auto& load = static_cast<PickUpableGeneric&>(*PickedObject);
  carrying::release(load);
  load.Collidable = collidable;
  load.Velocity = {way.X * 4, Game1::RandomFloat(500, 700, 100), way.Y * 4};
  Timer = 0;
  HoldingBomb = PickedUpObject = false;
  PickedObject = nullptr;
}
