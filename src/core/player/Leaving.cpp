#include <algorithm>
#include <string>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "state/Game1.h"
#include "state/Globaler.h"

// How an update ends: she may walk over the edge of the land, be freed from a wall, or die.
namespace leaving {

constexpr int WalkOut = 64;
constexpr int TopEdge = 32;

// The screen beside this one, or nothing where the land ends.
std::string screenBeside(std::string_view name, int columns, int rows) {
  if (name == "overworld-20x20-festival.tmx") name = "overworld-20x20.tmx";
  std::optional<Point> cell = Game1::outdoorCell(name);
  if (!cell) return {};
  std::string beside = std::to_string(cell->X + columns) + "x" + std::to_string(cell->Y + rows) + ".tmx";
  if (!Game1::isOutdoors("overworld-" + beside) && !Game1::isOutdoors("jungles-" + beside)) return {};
  // The change of level knows where the jungle begins.
  return std::string(name.substr(0, name.find('-') + 1)) + beside;
}

}  // namespace leaving

void Player::endUpdate(GameTime time) {
  if (MoveToTarget) Position += Vector3{Velocity.X, 0, Velocity.Z};
  changeElement();
  burnTorch(time);
  freeFromWall();
  if (Game1::FadeAlpha < 1) leaveScreen();
  if (Health < 1 && CurrentAnimation != Animations::Die && DamageTimer < 250 && ElectrocuteTimer == 0 &&
      horseFlipTimer == 0)
    die();
  tweener.Update(time.seconds);
  swordTweener.Update(time.seconds);
  shieldTweener.Update(time.seconds);
  laserTweener.Update(time.seconds);
  const int step = RidingHorse ? HorseFrame : Frame;
  if (CurrentAnimation != Animations::Idle) grassFrame = std::clamp(step < 8 ? step % 4 : 3, 0, 3);
}

// Whatever has put her into a wall: she comes out at a free corner of the smallest square around her. Whom a
// scene leads right through one would never arrive.
void Player::freeFromWall() {
  const Grid<int>& grid = Game1::CurrentLevel->Grid_Collision;
  Point cell = Level::cellOf(Position);
  if (EnteringDoor || MoveToTarget || isFlip(CurrentAnimation) || horseFlipTimer != 0 || Position.X <= -64 ||
      Position.Z < -63 || !grid.has(cell.Y, cell.X) || grid.at(cell.Y, cell.X) != ground::Wall)
    return;
  int most = std::max(grid.rows(), grid.columns());
  for (int reach = 1; reach <= most; ++reach) {
    bool found = false;
    for (int column : {std::max(0, cell.X - reach), std::min(grid.columns() - 1, cell.X + reach)}) {
      for (int row : {std::max(0, cell.Y - reach), std::min(grid.rows() - 1, cell.Y + reach)}) {
        if (grid.at(row, column) != ground::Floor) continue;
        Position = {column * 64.f + 32, 0, row * 64.f + 32};
        found = true;
      }
    }
    if (found) return;
  }
}

// She is thrown against the edge of a screen as against a wall, and no further out if she was beyond that.
void Player::stopAtEdge(Axis axis, float from) {
  const Level& level = *Game1::CurrentLevel;
  const bool isAcross = axis == Axis::X;
  const float reach = 2 * along(Size, axis), end = 64 * (isAcross ? level.Width : level.Height);
  const float first = reach + (isAcross ? 0 : leaving::TopEdge);
  along(Position, axis) =
      std::clamp(along(Position, axis), std::min(from, first), std::max(from, end - reach));
}

bool Player::staysOnScreen(Rectangle place) const {
  const Level& level = *Game1::CurrentLevel;
  const int first = leaving::TopEdge;
  return Rectangle{0, first, 64 * level.Width, 64 * level.Height - first}.Contains(place);
}

// Over the edge of one screen into the next.
void Player::leaveScreen() {
  const Level& level = *Game1::CurrentLevel;
  float right = level.Width * 64, bottom = level.Height * 64;
  struct Edge {
    bool crossed;
    int direction, columns, rows;
    float &at, back;  // where she is put if there is nowhere to go
  } edges[] = {{Position.X < 0, facing::Left, -1, 0, Position.X, 2 * Size.X},
               {Position.X > right, facing::Right, 1, 0, Position.X, right - 2 * Size.X},
               {Position.Z < leaving::TopEdge, facing::Up, 0, -1, Position.Z, 2 * Size.Z + leaving::TopEdge},
               {Position.Z > bottom, facing::Down, 0, 1, Position.Z, bottom - 2 * Size.Z}};
  const CutScene* scene = Game1::CutSceneController;
  const bool isKept = scene && scene->focusCam && RemovePlayerControls && !MoveToTarget;  // only glides on
  bool leaves = false;
  for (const Edge& edge : edges) {
    if (!edge.crossed) continue;
    std::string next = leaving::screenBeside(Game1::LevelName, edge.columns, edge.rows);
    if (Health <= 0 || isThrown || isKept || next.empty()) {
      edge.at = edge.back;
      continue;
    }
    leaves = true;
    Game1::FadeNewDoorSidePosition = toInt(edge.columns ? Position.Z : Position.X);
    Game1::setDestination(next, doorNumber::ScreenEdge, doorType::ScreenEdge);
    Point cell = *Game1::outdoorCell(next);
    if (edge.columns)
      Game1::Globals->OW_Current_X = cell.X;
    else
      Game1::Globals->OW_Current_Y = cell.Y;
    Direction = edge.direction;
    if (InWater || ghostTimer > 0 || RidingHorse) continue;
    if (PickedUpObject && !LockPosition) {  // she keeps it until the screen is black
      Velocity = DamageVelocity = {};
    } else {
      ClearPlayer();
    }
    turn(Direction);
    CurrentAnimation = towards(PickedUpObject ? Animations::PickUp_Down : Animations::Run_Down, Direction);
  }
  if (!leaves) return;
  EnteringDoor = true;
  EnteringDoorAmount = leaving::WalkOut;
  EnteringDoorDirection = Direction;
  Game1::TransitionType = Game1::Transitions::FadeBlack;
  Game1::FadeOut = true;
  Game1::FadeAlpha = 1;
}

void Player::die() {
  const Level& level = *Game1::CurrentLevel;
  Game1::FadeOut = false;
  Game1::FadeAlpha = 0;
  Position.X = std::clamp(Position.X, 2 * Size.X, level.Width * 64 - 2 * Size.X);
  Position.Z = std::clamp(Position.Z, 2 * Size.Z, level.Height * 64 - 2 * Size.Z);
  if (RidingHorse) return jumpOff();  // she falls where she lands
  if (CurrentAnimation == Animations::Climbing) fallOffLadder();
  Position.Y = 0;
  ClearPlayer();
  CurrentAnimation = Animations::Die;
  Health = DamageTimer = 0;
  Grappling = InGrass = 0;
  RemovePlayerControls = true;
  DoubleDamageTimer = ReduceMagicCostTimer = DragonheartTimer = SpeedsterTimer = stoneTimer = 0;
  endBubbleShield();
  shieldOrbs.clear();
  Game1::TimeDeltaTimer = 0;
  InWater = InWater_Blue = InSurf = InGrass_Mire = InGrass_Snow = InGrass_Waste = false;
  Game1::GameOver = true;
  Game1::GameOverCamPosition = Game1::Camera->Center();
}

void Player::fallOffLadder() {
  Vector3 foot = Position;
  while (ground::isLadder(Game1::CurrentLevel->codeAt(foot))) foot.Z += 8;
  tweener.finish();
  tweener.tween(this, 0.3f).to(Position.Z, foot.Z + 8).ease(Ease::SineIn);
}

// Regions that hold the camera feel her in every update.
void Player::touchCameraRegions() {
  Rectangle box = GetRectangle();
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (thing->is("CameraOverrider") && thing->GetRectangle().Intersects(box))
      thing->onCollision(Axis::Z, *this);
  }
}
