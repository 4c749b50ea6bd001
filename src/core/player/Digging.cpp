/*
 * Plays the digging animation and does the work at fixed frames. dig holds her still and counts
 * the frames; at frame 8 breakGround cuts grass, throws clods and leaves a pit, and at frame 10
 * unearth hands out what is buried. Both work around the same point, 32 below her position. On
 * ground without soil the dig ends at frame 8.
 */
#include <algorithm>

#include "core/effects/Gibs.h"
#include "core/effects/GroundMarks.h"
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/ControllerShake.h"
#include "core/world/Level.h"
#include "state/Game1.h"

// With the shovel she digs just below her feet, whichever way she faces.
namespace digging {

constexpr int FrameTime = 60;
constexpr int Strikes = 8, Finds = 10, LastFrame = 13;
constexpr int FirstClod = 56, AfterClods = 60;  // among the broken pieces
constexpr Vector3 Hole{0, 0, 32};

bool hasSoil() {
  const std::string& level = Game1::LevelName;
  return Game1::isOutdoors(level) || level.find("cave") != std::string::npos ||
         level == "jungles-21x22-island.tmx";
}

void throwClod(Vector3 at, Vector3 velocity) {
  spawn<Giblet>(at, velocity, Game1::Next(FirstClod, AfterClods));
}

}  // namespace digging

bool Player::dig(GameTime time) {
  using namespace digging;
  if (CurrentAnimation != Animations::Shoveling) return false;
  Velocity = DamageVelocity = {};
  // Past this line the code runs once per frame, not once per update, so each of the frame tests
  // below is met a single time.
  if (!frameIsOver(time.ms, FrameTime)) return true;
  // Compares the old frame, so the sound comes as 5 turns to 6.
  if (Frame++ == 5) {
    Game1::playSoundCue("poof_2");
    Game1::ControllerShaker->Shake(0.6f, 1000, 0.02f);
  }
  if (Frame == Strikes) breakGround();
  if (Frame == Finds) unearth();
  if (Frame > LastFrame) ClearPlayer();
  return true;
}

void Player::breakGround() {
  using namespace digging;
  Point spade{toInt(Position.X), toInt(Position.Z) + 20};
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    // The box lies around the middle of the grass: at 100, 100 it reaches from 72 to 128 across
    // and from 76 to 124 along.
    if (thing->is("TallGrass") &&
        Rectangle{toInt(thing->Position.X) - 28, toInt(thing->Position.Z) - 24, 56, 48}.Contains(spade))
      thing->WeaponCollision(1, WeaponTypes::Sword);
  }
  // Grass has been cut by now, whatever the floor.
  if (!hasSoil()) return ClearPlayer();
  for (int i = 0; i < 30; ++i) {
    Vector3 at = Position + Hole + Vector3{Game1::Next(-24, 24), 0, Game1::Next(-12, 12)};
    throwClod({at.X, 0, at.Z}, Game1::GetRandomVelocity(2, 5, 2, 5));
  }
  // A quarter of a second later more clods come down from a height of 50 at her right. Position is
  // read only then, so they fall beside wherever she stands by that time.
  tweener.after(0.25f).then(this, [this] {
    for (int i = 0; i < 10; ++i) {
      Vector3 at = Position + Vector3{Game1::Next(40, 60), 0, Game1::Next(-25, -5)};
      throwClod({at.X, 50, at.Z}, Game1::GetRandomVelocity(2, 4, 2, 5));
    }
  });
  spawn<ShovelPit>(Position + Hole);
}

// What lies there comes to light; else, once in each place, there may be some small thing.
void Player::unearth() {
  const Vector3 hole = Position + digging::Hole;
  // Whoever stands on a mark digs at the edge of its cell.
  const Rectangle opened{toInt(hole.X) - 16, toInt(hole.Z) - 12, 32, 24};
  bool found = false;
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (!thing->is("BuriedTreasure") || !thing->GetRectangle().Intersects(opened)) continue;
    steps::BuriedTreasure::GiveAway(*thing);
    found = true;
  }
  // Treasure was handled first, so it comes up even in a cell that is already dug. The cell is
  // noted in either case, and a place that gave treasure drops nothing small later.
  std::vector<Point>& dug = Game1::CurrentLevel->DigSpots;
  Point cell = Level::cellOf(hole);
  if (std::find(dug.begin(), dug.end(), cell) != dug.end()) return;
  dug.push_back(cell);
  if (!found) Game1::dropItem(hole, 1, 10, "none");
}
