/*
 * Shifts a stone block by one cell of 64 units once the player has leaned on it long enough.
 * Contacts feed a timer in onCollision; Update wears it down and, once it passes 20, calls
 * tryToPush, which checks her place, the target cell and the doors she could still reach. A
 * granted push is kept in Velocity as the distance left, which slide uses up while it carries
 * block and player together. PushingBlock on the player is shared by the blocks, so the timer
 * value Pushed marks the one that moves.
 */
#include <algorithm>
#include <vector>

#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/things/Find.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/Input.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// A block of stone that she shoves from one cell to the next by leaning against it.
class PushBlock final : public LevelObject {
 public:
  explicit PushBlock(Vector3 at) : LevelObject("PushBlock", at), startPosition(at) {
    Size = {16, 0, 16};
    TwoDimentional = Collidable = Enemy_Collidable = true;
    Row = 1;
  }

  void Init() override { startPosition = Position; }
  bool setProperty(std::string_view key, std::string_view value) override {
    return key == "PBstuck" && parse(value, stuck);
  }

  // Her puzzle has failed.
  bool ReturnToStart() {
    if (Position == startPosition) return false;
    Position = startPosition;
    // Has to come before Velocity is cleared, since isSliding reads it; otherwise she would keep
    // the flag of a push that no longer runs.
    if (isSliding()) Game1::player->PushingBlock = false;
    Velocity = {};
    pushBlockTimer = 0;
    return true;
  }

  // While one block slides with her, none stops her.
  void onCollision(Axis axis, Player& raze) override {
    if (raze.PushingBlock) return;
    // A contact adds 2 and Update takes 1 away, so at one contact per update the timer gains 1.
    // After 19 such updates it stands at 19, the next contact makes 21, and Update tries the push.
    if (isPressedBy(raze) && raze.ghostTimer < 1 && raze.CurrentAnimation != Animations::RoundHouse &&
        Row < Locked && !stuck)
      pushBlockTimer += 2;
    along(raze.Position, axis) =
        pushedOut(along(raze.Position, axis), along(raze.Size, axis), GetRectangle(), axis);
    if (!stuck && axis == facedAxis(raze)) lineUp(raze);
  }

  void Update(GameTime) override {
    Player& raze = *Game1::player;
    for (Axis axis : {Axis::X, Axis::Z})
      if (along(Velocity, axis) != 0) slide(axis, raze);
    // Pushed is exempt, so the mark lasts through the whole slide, and a contact that has just
    // reached 21 is not worn down before the test below.
    if (pushBlockTimer > 0 && pushBlockTimer != Pushed) --pushBlockTimer;
    if (!isSliding()) {
      if (raze.PushingBlock && pushBlockTimer == Pushed) {
        raze.PushingBlock = false;
        raze.ClearPlayer();
        pushBlockTimer = 0;
      } else if (pushBlockTimer > 20) {
        tryToPush(raze);
      }
    }
    Frame = isOnPlate();
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {32 * Frame, 32 * Row, 32, 32},
                        .origin = {8, 15},
                        .depth = Position.Z + 0.102f});
  }

 private:
  static constexpr int Locked = 10;  // looks from here on belong to blocks of a finished puzzle
  static constexpr int Pushed = 21;  // of the timer, which counts updates
  static constexpr int Cell = 64;

  // What is left of its way; above zero it moves up or left.
  bool isSliding() const { return Velocity.X != 0 || Velocity.Z != 0; }
  static Axis facedAxis(const Player& raze) {
    return raze.Direction == facing::Up || raze.Direction == facing::Down ? Axis::Z : Axis::X;
  }

  // Position is the upper left corner of the block, so she must be more than a Cell past it to
  // push up or left, but short of it to push down or right.
  bool isPressedBy(const Player& raze) const {
    switch (raze.Direction) {
      case facing::Up:
        return Input::PressingUp() && raze.Position.Z > Position.Z + Cell;
      case facing::Right:
        return Input::PressingRight() && raze.Position.X < Position.X;
      case facing::Down:
        return Input::PressingDown() && raze.Position.Z < Position.Z;
      default:
        return Input::PressingLeft() && raze.Position.X > Position.X + Cell;
    }
  }

  // It helps her to the middle of the side that she leans on.
  void lineUp(Player& raze) const {
    const Axis side = facedAxis(raze) == Axis::Z ? Axis::X : Axis::Z;
    const float at = along(raze.Position, side) - along(Position, side);
    // Offsets from 28 to 36 need no help and lie within what isLinedUp accepts on either axis. At
    // 40 she drifts by -1.5, at 20 by 1.5.
    if (at <= 0 || at >= Cell) return;
    if (at > 36) along(raze.Velocity, side) = -1.5f;
    if (at < 28) along(raze.Velocity, side) = 1.5f;
  }

  // Velocity is a distance still to go, not a speed. A push up starts with Z at 64; each update
  // takes 4 from it and 4 from Position.Z, so it reaches exactly zero after 16 updates. That needs
  // a start value that is a multiple of 4.
  void slide(Axis axis, Player& raze) {
    const Vector3 dustAt{Position.X + Game1::Next(Cell), 0, Position.Z + Game1::Next(60, 72)};
    float& left = along(Velocity, axis);
    const float step = left > 0 ? -4 : 4;
    left += step;
    along(Position, axis) += step;
    along(raze.Position, axis) += step;
    if (toInt(left) % 8 == 0) Game1::playSoundCue(cue::WoodGives);
    const Vector3 drift{Game1::RandomFloat(-100, 100, 100), 0, Game1::RandomFloat(0, 100, 100)};
    const int size = Game1::Next(1, 3);
    spawn<P_Dust>(dustAt, drift, Vector3{size, 0, size}, Color::White, P_Dust::Square);
  }

  void tryToPush(Player& raze) {
    static constexpr Point Ways[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};  // as she faces
    // Direction has to run from 1 for up clockwise to 4 for left, to match the table.
    const Point way = Ways[raze.Direction - 1], here = cellOf(*this), there{here.X + way.X, here.Y + way.Y};
    // Set before the tests, so that a refused push builds up again from 10 instead of being tried
    // at every update.
    pushBlockTimer = 10;
    // The two walks through the level come last, after the cheaper tests. Going from 2 doors to 1
    // is refused, from 2 to 2 is allowed.
    if (!isLinedUp(raze) || !isFree(there) || doorsInReach(there) < doorsInReach(here)) return;
    Velocity = {-way.X * Cell, 0, -way.Y * Cell};
    raze.ClearPlayer();
    raze.PushingBlock = true;
    pushBlockTimer = Pushed;
  }

  bool isLinedUp(const Player& raze) const {
    const float x = raze.Position.X - Position.X, z = raze.Position.Z - Position.Z;
    return facedAxis(raze) == Axis::Z ? x > 27 && x < 37 : z > 20 && z < 44;
  }

  static Point cellOf(const LevelObject& thing) { return Level::cellOf(thing.Position + Vector3{4, 0, 4}); }
  static bool isFree(Point cell) {
    const Level& level = *Game1::CurrentLevel;
    const int code = level.Grid_Collision.at(cell.Y, cell.X);
    if (code != ground::Floor && code != ground::PlayerStart) return false;
    for (const LevelObject* thing : level.LevelObjects)
      if ((thing->is("PushBlock") || thing->is("PuzzlePlatform")) && cellOf(*thing) == cell) return false;
    return true;
  }

  // How many doors she can walk to while it lies there. Nothing pulls it back, so it may not cost her any.
  int doorsInReach(Point cell) const {
    const Level& level = *Game1::CurrentLevel;
    std::vector<Point> blocks;
    // This block counts as lying in the cell asked about, not where it is, so a move can be judged
    // before it is made.
    eachThing("PushBlock",
              [&](const LevelObject& block) { blocks.push_back(&block == this ? cell : cellOf(block)); });
    const auto walked = level.cellsFrom(Level::cellOf(Game1::player->Position), [&](Point at) {
      return std::ranges::count(Player::Walls, level.Grid_Collision.at(at.Y, at.X)) == 0 &&
             std::ranges::count(blocks, at) == 0;
    });
    int doors = 0;
    eachThing("Door",
              [&](const LevelObject& door) { doors += std::ranges::count(walked, cellOf(door)) > 0; });
    return doors;
  }

  bool isOnPlate() const {
    // The middle of the block decides, so one that merely overlaps the edge of a plate does not
    // count.
    const Point middle{toInt(Position.X) + 32, toInt(Position.Z) + 32};
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->is("SwitchPressure") && thing->GetRectangle().Contains(middle)) return true;
    return false;
  }

  int pushBlockTimer = 0;
  Vector3 startPosition;
  bool stuck = false;
};

OBJECT_KIND(PushBlock);

}  // namespace

OBJECT_STEP(PushBlock, ReturnToStart);
