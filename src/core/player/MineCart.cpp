/*
 * Carries the player through a ride in three stages: a hop in, rolling by whole cells, and a hop
 * out. The two hops share hopIntoCart and its target, and MineCartPre tells them apart. During the
 * ride the same field counts time for the rattle and is never None, so rideCart has to be asked
 * first and must end the matter when it returns true.
 */
#include <utility>

#include "core/player/Player.h"
#include "core/things/PickUpableGeneric.h"
#include "core/world/Level.h"
#include "state/Game1.h"

// She hops into a cart, which rolls along its rails from cell to cell, and out again where they end.
namespace mineCart {

enum Hops { None, In, Out };

constexpr int HopTime = 80, LastHopFrame = 5;
constexpr int WheelTime = 60, RattleTime = 50;
constexpr int Cell = 64, Speed = 8;

constexpr Point ways[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};  // by direction

// Directions run from 1 to 4 clockwise from up: 1 gives 3, 2 gives 4, 3 gives 1 and 4 gives 2.
int opposite(int direction) { return (direction + 1) % 4 + 1; }

int codeAhead(Point cell, int direction) {
  Point way = ways[direction - 1];
  return Game1::CurrentLevel->Grid_Collision.at(cell.Y + way.Y, cell.X + way.X);
}

bool isRail(int code) { return code > 50; }

// Whatever lies on the rails breaks, or is thrown aside.
void clearWay(Rectangle cart) {
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (dynamic_cast<PickUpableGeneric*>(thing) && thing->GetRectangle().Intersects(cart))
      thing->WeaponCollision(1, WeaponTypes::Sword);
}

void approach(float& at, int target, float by) {
  if (target < toInt(at)) at -= by;
  if (toInt(at) < target) at += by;
}

}  // namespace mineCart

bool Player::hopIntoCart(GameTime time) {
  using namespace mineCart;
  if (MineCartPre == None) return false;
  approach(Position.X, MineCartPreX, 2.5f);
  approach(Position.Z, MineCartPreZ, 2);
  // Frame rises only when the hop time is over, because the second half isn't evaluated before.
  // Hopping out starts at frame 1 and so needs four steps.
  if (!frameIsOver(time.ms, HopTime) || ++Frame < LastHopFrame) return true;
  if (MineCartPre == Out) {
    ClearPlayer();
    MineCartPre = None;
    return true;
  }
  Frame = MineCartCount = MineCartX = MineCartY = 0;
  InMineCart = true;
  takeBackBeacon();  // the cart would stay behind, and nobody gets across without it
  Point cell{MineCartPreX / Cell, MineCartPreZ / Cell};
  // The approach goes in fixed steps and may not meet the middle exactly, so she is set there
  // before the ride.
  Position = Level::middleOf(cell.Y, cell.X);
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (!thing->is("MineCart") || !(Level::cellOf(thing->Position) == cell)) continue;
    thing->Alive = false;
    // The number is kept so that leaveCart can put the cart down again under the same one.
    MineCartID = thing->IDNumber;
    break;
  }
  return true;
}

bool Player::rideCart(GameTime time) {
  using namespace mineCart;
  if (!InMineCart) return false;
  if (Game1::FadeOut && Alpha > 0) Alpha -= 0.1f;
  if (!Game1::FadeOut && Alpha < 1) Alpha += 0.1f;
  if (frameIsOver(time.ms, WheelTime)) Frame = !Frame;
  if ((MineCartPre += time.ms) > RattleTime) {
    MineCartPre = 2;
    Game1::playSoundCue("footstep");
  }
  if (Alpha <= 0.5f) return true;  // it waits for the next room
  // A cell of 64 is used up in eight steps of 8. Speed must divide Cell, or the rest would jump
  // over zero and no new track would be chosen.
  auto roll = [](float& at, int& rest) {
    int step = rest > 0 ? Speed : rest < 0 ? -Speed : 0;
    at += step;
    rest -= step;
  };
  roll(Position.X, MineCartX);
  roll(Position.Z, MineCartY);
  clearWay(GetRectangle());
  if (MineCartX == 0 && MineCartY == 0) chooseTrack();
  return true;
}

// Straight on if it can, else round a corner, else back.
void Player::chooseTrack() {
  using namespace mineCart;
  ++MineCartCount;
  Point cell = Level::cellOf(Position);
  auto leads = [&](int direction) { return isRail(codeAhead(cell, direction)); };
  int back = opposite(Direction);
  // Going up or down it tries right, then left; going sideways it tries down, then up.
  auto [first, second] =
      Direction % 2 ? std::pair{facing::Right, facing::Left} : std::pair{facing::Down, facing::Up};
  if (Game1::FadeOut && !leads(Direction) && !leads(first) && !leads(second)) return;  // it is in the gate
  // Starting from the middle each time keeps the small shifts from adding up from cell to cell.
  Position = Level::middleOf(cell.Y, cell.X) + Vector3{0, 0, 4};
  Se = SpriteEffects::None;
  if (!leads(Direction)) {
    const int next = codeAhead(cell, Direction);
    const bool closed = next == ground::Platform || next == ground::Pit;
    // A platform or pit ahead counts as a closed way, from which the cart may also roll back. At
    // any other end it turns back only on the first choice after boarding, when the count is 1;
    // later she gets out.
    if (leads(first) || leads(second) || (closed && leads(back))) {
      Direction = leads(first) ? first : leads(second) ? second : back;
      Game1::playSoundCue("ding_5");
    } else if (MineCartCount < 2 && leads(back)) {
      Direction = back;
    } else {
      if (closed) Direction = back;  // no rails lead anywhere yet
      return leaveCart(cell);
    }
  }
  Point way = ways[Direction - 1];
  MineCartX = way.X * Cell;
  MineCartY = way.Y * Cell;
  if (MineCartY != 0) Position.X -= 4;
}

void Player::leaveCart(Point cell) {
  using namespace mineCart;
  Game1::playSoundCue("hop");
  InMineCart = false;
  MineCartPre = Out;
  Frame = 1;
  Timer = 0;
  Velocity = DamageVelocity = {};
  Vector3 middle = Level::middleOf(cell.Y, cell.X);
  LevelObject& cart = Game1::CurrentLevel->place("MineCart", middle);
  cart.IDNumber = MineCartID;
  cart.Frame = Direction % 2;
  cart.setProperty("cooldown", "500");
  // She lands one cell further up or down, but 80 to the side. This becomes the target that
  // hopIntoCart steers to.
  Vector3 beside = middle + ahead(Direction % 2 ? 64 : 80);
  MineCartPreX = toInt(beside.X);
  MineCartPreZ = toInt(beside.Z);
  if (Direction % 2 == 0) Position += ahead(8);
  turn(Direction);
  CurrentAnimation = jumpTowards(Direction);
  Velocity.Y = 6;
}
