#include <algorithm>
#include <cmath>

#include "core/effects/Smoke.h"
#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/things/DragableGeneric.h"
#include "core/things/Enemy.h"
#include "core/world/CameraController.h"
#include "core/world/Level.h"
#include "framework/Audio.h"
#include "state/Game1.h"

// Where her velocity takes her, and what the ground does to her there.
namespace movement {

// A horse neither swims nor climbs, and sees a pit.
constexpr int SolidOnHorse[] = {ground::Wall, ground::Rim,      ground::OpenAir,
                                37,           ground::DropWall, ground::DeepWater,
                                ground::Pit,  ground::Ladder,   ground::Doorsteps};
constexpr int Dragged = 2;  // a block and she with it

constexpr const char* zoneMusic[] = {"KM2_OW_Overworld", "KM2_OW_Jungles", "KM2_OW_Canyonlands",
                                     "KM2_OW_Darklands", "KM2_OW_Labryinth"};

// A pit draws in whoever steps over its edge.
Vector3 drawnInto(Vector3 pit, Vector3 at) {
  return {std::clamp(at.X, pit.X - 8, pit.X + 8), at.Y, std::clamp(at.Z, pit.Z, pit.Z + 8)};
}

// Neither where she stands nor where she would sink is there a platform.
bool fallsInto(Vector3 pit, Vector3 at) {
  const Level& level = *Game1::CurrentLevel;
  return !level.slabAt(at, 4) && !level.slabAt(drawnInto(pit, at));
}

// Something has come down on her, or over her. It doesn't throw her out by its whole width: she gets out
// little by little, on the nearest side where there is room. Without any she only gets no deeper into it.
constexpr float Nudge = 6;

Vector3 nudgedOut(Rectangle place, Vector3 from, Vector3 to, Axis axis) {
  const Player& raze = *Game1::player;
  const float across = 2 * raze.Size.X, deep = 2 * raze.Size.Z;
  Vector3 out = from;
  float nearest = 1000;
  for (const Vector3 side : {Vector3{place.X - across, 0, from.Z}, Vector3{place.Right() + across, 0, from.Z},
                             Vector3{from.X, 0, place.Y - deep}, Vector3{from.X, 0, place.Bottom() + deep}}) {
    const float distance = Vector2::Distance(lying(side), lying(from));
    const Rectangle there = raze.boxAt(side);
    if (distance >= nearest || !(raze.InWater ? raze.PositionClear(there) : raze.hasFooting(there))) continue;
    nearest = distance;
    out = side;
  }
  const float before = along(from, axis), way = along(out, axis) - before;
  const float middle = axis == Axis::X ? place.X + place.Width / 2.f : place.Y + place.Height / 2.f;
  const bool getsDeeper = (along(to, axis) - before) * (middle - before) > 0;
  if (way != 0 || getsDeeper) along(to, axis) = before + std::clamp(way, -Nudge, Nudge);
  return to;
}

}  // namespace movement

void Player::move(Vector3 from) {
  if (stoneTimer > 0) {
    Velocity.X = Velocity.Z = 0;
    DamageVelocity = {};
  }
  if (SpeedsterTimer > 0 && (Velocity.X != 0 || Velocity.Z != 0)) trailDust();
  OnKerb = HoldsUpFind = false;
  clearPrompts();
  if (!walksFreely()) {
    // Whatever carries her can carry her over water.
    InWater = InGrass_Mire = false;
    InGrass = 0;
    if (CurrentAnimation != Animations::Drowning) wade();
    return;
  }

  if ((LockPosition && !SlipperyFloor) || CurrentAnimation == Animations::RoundHouse) Velocity = {};
  InWater_Blue = InGrass_Mire = OnStairs = OnSideStairs = SlipperyFloor = SkipWallX = tempSlow = false;
  if (InGrass > 0) InGrass -= 0.1f;
  const Level& level = *Game1::CurrentLevel;
  Point cell = Level::cellOf(Position);
  const Vector3 middle = Level::middleOf(cell.Y, cell.X);
  const bool isKnown = middle == LastSafePosition;
  if (!isKnown && ground::isSafe(level.codeAt(Position)) && PositionClear(boxAt(middle)))
    LastSafePosition = middle;

  Vector3 start = Position;
  for (Axis axis : {Axis::Z, Axis::X}) {
    if (isSinking(CurrentAnimation)) break;
    step(axis);
    Rectangle box = GetRectangle();
    auto stop = [&](Rectangle wall) { stopAt(wall, axis); };
    if (RidingHorse)
      level.walls(start, 1, box, movement::SolidOnHorse, stop);
    else
      level.walls(start, 1, box, Walls, stop);
    if (axis == Axis::Z) feelGround(cell, box);
    if (!isSinking(CurrentAnimation)) touch(axis, from);
    from = Position;
  }
  riseAndFall();
  wade();
  offerActions();
}

// Where her horse can stand, or she beside it.
bool Player::hasFooting(Rectangle place) const {
  return Game1::CurrentLevel->isOpen(place, movement::SolidOnHorse) && PositionClear(place);
}

bool Player::hasFootingAt(Vector3 place) const {
  const Rectangle there = boxAt(place);
  return staysOnScreen(there) && hasFooting(there);
}

// False while something else moves her.
bool Player::walksFreely() const {
  Animations now = CurrentAnimation;
  return !EnteringDoor && Grappling == 0 && !Game1::CamController->Running && !MoveToTarget &&
         horseFlipTimer == 0 && (!isFlip(now) || Rolling) && now != Animations::Teleport &&
         now != Animations::Die && !isSinking(now);
}

void Player::step(Axis axis) {
  float& speed = along(Velocity, axis);
  if (DraggingObject && speed != 0) {
    speed = speed > 0 ? movement::Dragged : -movement::Dragged;
    along(DraggedObject->Position, axis) += speed;
    if (axis == Axis::Z)
      DraggedObject->CollisionZ();
    else
      DraggedObject->CollisionX();
  }
  const float from = along(Position, axis);
  along(Position, axis) += speed + along(DamageVelocity, axis) * (RidingHorse ? 0.5f : 1);
  if (isThrown) stopAtEdge(axis, from);
}

void Player::stopAt(Rectangle wall, Axis axis) {
  along(Position, axis) = pushedOut(along(Position, axis), along(Size, axis), wall, axis);
  along(Velocity, axis) = 0;
  AdjustDraggedObject();
  WallCollisionHelper(axis, wall.Y / 64, wall.X / 64);
}

// Everything that she has walked into does with her what it does. Doors come last: what stands before one has
// kept her out by then.
void Player::touch(Axis axis, Vector3 from) {
  Rectangle box = GetRectangle();
  for (Rectangle tile : Game1::CurrentLevel->Coll_Anims) {
    if (!tile.Intersects(box)) continue;
    AnimTileCollision(axis, tile);
    AdjustDraggedObject();
  }
  auto meetThings = [&](bool doors) {
    Rectangle box = GetRectangle();
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (!thing->Collidable || !thing->GetRectangle().Intersects(box) || thing->is("Door") != doors)
        continue;
      const Rectangle place = thing->GetRectangle();
      const Vector3 to = Position, speed = Velocity;
      thing->onCollision(axis, *this);
      const float pushed = along(Position, axis) - along(from, axis);
      if (!doors && Position != to && std::abs(pushed) > movement::Nudge && place.Intersects(boxAt(from))) {
        Position = movement::nudgedOut(place, from, to, axis);
        if (Position == to) Velocity = speed;  // she walks out by herself
      }
      AdjustDraggedObject();
    }
  };
  meetThings(false);
  box = GetRectangle();
  const bool isJustBack = BreathTimer > 0 && !HasMoved;  // whoever stands there has to make room
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    if (isJustBack || !enemy->GetRectangle().Intersects(box)) continue;
    enemy->PlayerCollision(axis, 1);
    AdjustDraggedObject();
  }
  auto meet = [&](const List<Puppet*>& actors) {
    Rectangle box = GetRectangle();
    for (Puppet* actor : actors) {
      if (actor->GetRectangle().Intersects(box)) actor->onCollision(axis, *this);
    }
  };
  if (Game1::CutSceneController) meet(Game1::CutSceneController->puppets);
  meet(Game1::LOPuppets);
  meetThings(true);
}

// The cells around her, by what they do to those who stand on them.
void Player::feelGround(Point cell, Rectangle box) {
  bool onLadder = false;
  for (int row = cell.Y - 1; row <= cell.Y + 1; ++row) {
    for (int column = cell.X - 1; column <= cell.X + 1; ++column) {
      const Grid<int>& grid = Game1::CurrentLevel->Grid_Collision;
      if (!grid.has(row, column)) continue;
      int code = grid.at(row, column), x = column * 64, z = row * 64;
      Vector3 middle{x + 32.f, 0, z + 32.f};
      auto meets = [&](int left, int top, int width, int height) {
        return Rectangle{x + left, z + top, width, height}.Intersects(box);
      };
      switch (code) {
        case ground::Stairs:
          if (meets(0, 0, 64, 64)) OnStairs = true;
          break;
        case ground::SideStairs:
          if (meets(0, 0, 64, 64)) OnSideStairs = true;
          break;
        case ground::Pit:
        case ground::TrackOverPit:
          if (!RidingHorse && !DraggingObject && Grappling == 0 && meets(20, 16, 24, 33) &&
              movement::fallsInto(middle, Position))
            fallInto(middle);
          break;
        case ground::Ice:
          if (meets(16, 4, 32, 56)) SlipperyFloor = true;
          break;
        case ground::HurtingFloor:
        case ground::HurtingPit:
          if (meets(16, 4, 32, 56) && !Game1::CurrentLevel->slabAt(Position)) DamageMe(middle, 1, 8);
          break;
        case ground::Lava:
          if (Rectangle{x, z, 64, 64}.Contains(toInt(Position.X), toInt(Position.Z)) &&
              !Game1::CurrentLevel->slabAt(Position))
            burnFeet(middle);
          break;
        case ground::Ladder:
        case ground::LadderTop: {
          // It hangs from an edge in the middle of its first cell, and above that she stands on the ground.
          const bool hangsHere =
              code == ground::Ladder && row > 0 && !ground::isLadder(grid.at(row - 1, column));
          const int top = hangsHere ? 34 : 2;
          if (RidingHorse || !meets(2, top, 60, 62 - top)) break;
          onLadder = true;
          if (CurrentAnimation != Animations::Climbing && ghostTimer < 1) {
            ClearPlayer();
            CurrentAnimation = Animations::Climbing;
          }
          if (code == ground::LadderTop) Position.Z = std::max(Position.Z, z + 16 + 2 * Size.Z);
          break;
        }
        default:
          if (code >= ground::FirstMusic && code <= ground::LastMusic && meets(4, 4, 56, 56))
            enterMusicZone(code - ground::FirstMusic);
      }
    }
  }
  if (!onLadder && CurrentAnimation == Animations::Climbing) ClearPlayer();
}

void Player::fallInto(Vector3 pit) {
  Vector2 away = Game1::AngleToVector(Game1::VectorToAngle({Position.X - pit.X, Position.Z - pit.Z}));
  if (PickedUpObject) letGo(away);
  const Vector3 place = movement::drawnInto(pit, Position);
  fallAt(place);
  if (!Game1::CurrentLevel->flowsAt(pit)) return;
  CurrentAnimation = Animations::Drowning;
  Position = place;
}

// She topples over to there before she sinks.
void Player::fallAt(Vector3 place) {
  stopHaunting();
  ClearPlayer();
  CurrentAnimation = Animations::Fall;
  PitDeathTimer = 0;
  fallsAt = place;
}

void Player::burnFeet(Vector3 fire) {
  Vector3 at = Position + Vector3{Game1::Next(-16, 16), Game1::Next(0, 8), Game1::Next(2, 8)};
  Vector3 velocity{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(10, 200, 100),
                   Game1::RandomFloat(-200, 200, 100)};
  spawn<P_Fire>(at, velocity, 0);
  DamageMe(fire, 1, 4);
}

// Each land has its own tune; on the border it doesn't change back at once.
void Player::enterMusicZone(int zone) {
  const char* music = movement::zoneMusic[zone];
  if (ignoreMusicTimer > 0 || (Game1::CurrentMusic && Game1::CurrentMusic->Name == music)) return;
  Game1::SwitchBGMusic(music, 0.02f, 1);
  ignoreMusicTimer = 1000;
}

// Height. Scenes let her float a little.
void Player::riseAndFall() {
  float gravity = 0.5f, fastest = -10, ceiling = 64;
  if (RemovePlayerControls) gravity = 0.25f, fastest = -8, ceiling = 80;
  if (Velocity.Y > fastest) Velocity.Y -= gravity;
  Position.Y += Velocity.Y + DamageVelocity.Y;
  if (Position.Y < 0) {
    // A jump that a scene has made her do ends without a sound.
    bool jumped = isJump(CurrentAnimation);
    bool heard = Velocity.Y < -2 && !(RemovePlayerControls && jumped);
    if (jumped) ClearPlayer();
    if (heard) Game1::playSoundCue("land");
    Position.Y = Velocity.Y = DamageVelocity.Y = 0;
    return;
  }
  if (Position.Y > ceiling) {
    Position.Y = ceiling;
    Velocity.Y = DamageVelocity.Y = 0;
  }
  if (InWater || (isThrown && isInAnyWater())) Position.Y = 0;  // it holds her down
}

// She swims or drowns only with both feet in deep water, and wades only with both in some.
void Player::wade() {
  const Level& level = *Game1::CurrentLevel;
  InSurf = false;
  if (Grappling != 0 || Position.X <= -4 || Position.Z <= -4 || Position.X >= level.Width * 64 + 4 ||
      Position.Z >= level.Height * 64 + 4)
    return;
  bool deep = !OnKerb, wet = !OnKerb, lapped = !OnKerb;
  for (Vector3 foot : {Vector3{-12, 0, -8}, Vector3{-12, 0, 4}, Vector3{12, 0, -8}, Vector3{12, 0, 4}}) {
    Point cell = Level::cellOf(Position + foot);
    if (!level.Grid_Collision.has(cell.Y, cell.X)) continue;
    int code = level.Grid_Collision.at(cell.Y, cell.X);
    if (code != ground::DeepWater) deep = false;
    if (!ground::isWater(code)) wet = false;
    if (level.Grid_4.at(cell.Y, cell.X).id == 0) lapped = false;  // a foot on planks is above the surf
    if (level.isBank(Position + foot)) deep = wet = false;
  }
  InWater = deep && !MoveToTarget;  // a scene leads her straight on
  if (InWater && !HasFlippers && Health > 0 && (!isFlip(CurrentAnimation) || Rolling)) {
    ClearPlayer();
    CurrentAnimation = Animations::Drowning;
    InWater = false;
  }
  if (!InWater) InWater_Blue = wet;
  constexpr Vector3 Foot{12, 0, 0};
  const bool shallow = !OnKerb && isInShallows(Position - Foot) && isInShallows(Position + Foot);
  InSurf = !InWater && (shallow || (lapped && level.isLapped(Position)));
  if (Position.Y > 0) InWater = InWater_Blue = InSurf = false;  // she flies over it
  if (isInAnyWater() && (Velocity.X != 0 || Velocity.Z != 0)) throwDrop(Position);
}
