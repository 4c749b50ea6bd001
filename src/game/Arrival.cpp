// Where and how the heroine comes into a level.

#include "core/player/Player.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "game/LevelChange.h"

namespace arrival {

// Puts the heroine in place, pose and mode when a level has been built. placeArrival picks a case
// by the door type and number of the request, and that case writes straight into Game1::player. It
// has to run after standAtStart, which puts her on the start cell and sets her walking in, because
// whatever a case leaves alone keeps those values. The camera and the opening of gates near her
// then go by the position set here.
struct Poses {
  Animations up, side, down;
};
constexpr Poses Running{Animations::Run_Up, Animations::Run_Side, Animations::Run_Down};
constexpr Poses Swims{Animations::Swim_Up, Animations::Swim_Side, Animations::Swim_Down};
constexpr Poses Rides{Animations::Horse_Up, Animations::Horse_Side, Animations::Horse_Down};

// A direction outside Up to Left changes nothing, so 0 can stand for none. Se is written for
// sideways poses only; the flip that Stairs sets therefore outlives the later call for the horse.
void face(int direction, const Poses& poses) {
  Player& player = *Game1::player;
  if (direction < facing::Up || direction > facing::Left) return;
  bool vertical = direction == facing::Up || direction == facing::Down;
  player.Direction = direction;
  player.CurrentAnimation = direction == facing::Up ? poses.up : vertical ? poses.down : poses.side;
  if (!vertical)
    player.Se = direction == facing::Left ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
}

void standAt(float x, float z) { Game1::player->Position = {x, 0, z}; }

// In the doorway that leads in a direction: so far across, or so far down, from the door's corner.
void standIn(const LevelObject& door, int direction, float across, float down) {
  // Up and Down use only across, Right and Left only down; direction 0 leaves her where she was.
  // Each unit of Size is 4 in the world: a door at z 128 with a depth of 16 puts her at z 192 when
  // she faces Down.
  float x = door.Position.X, z = door.Position.Z;
  if (direction == facing::Up) standAt(x + across, z);
  if (direction == facing::Down) standAt(x + across, z + 4 * door.Size.Z);
  if (direction == facing::Right) standAt(x + 4 * door.Size.X, z + down);
  if (direction == facing::Left) standAt(x, z + down);
}

// Takes back the walk of 32 that standAtStart has set, for arrivals that are not on foot.
void notWalkingIn() {
  Game1::player->EnteringDoor = false;
  Game1::player->EnteringDoorAmount = 0;
}

void onMineTrack(int number) {
  Player& player = *Game1::player;
  notWalkingIn();
  player.InMineCart = true;
  // rememberLevelLeft returns to this copy after a game over.
  player.MineCartID_atLoad = player.MineCartID;
  player.MineCartX = player.MineCartY = 0;
  eachThing("MineGate", [&](LevelObject& gate) {
    if (gate.IDNumber != number) return;
    constexpr int leadsTo[] = {facing::Down, facing::Left, facing::Up, facing::Right};
    // Velocity.Y serves as an index: 0 leads Down, 1 Left, 2 Up, 3 Right. Other values keep the
    // direction she had.
    int turn = toInt(gate.Velocity.Y);
    player.Position = gate.Position;
    if (turn >= 0 && turn < 4) player.Direction = leadsTo[turn];
    steps::MineGate::QuickOpen(gate);
  });
}

void throughPortal() {
  Player& player = *Game1::player;
  player.Scale = 0;
  bool found = false;
  eachThing("Portal", [&](LevelObject& portal) {
    // Lets only the first portal count. Without one she keeps the start cell, but still gets the
    // pose below.
    if (found) return;
    found = true;
    player.Position = {portal.Position.X, 20, portal.Position.Z};
    player.portalIn();
  });
  notWalkingIn();
  player.Se = SpriteEffects::None;
  player.FakeTeleport = player.TeleportOut = false;
  player.Direction = facing::Down;
  player.CurrentAnimation = Animations::Teleport;
  player.Frame = 9;
  Game1::playSoundCue("teleportOut");
}

// A stand lets her out of the balloon. Where there is none, she simply stands there.
void byBalloon() {
  Player& player = *Game1::player;
  player.ClearPlayer();
  notWalkingIn();
  // Cleared first, since only a stand sets them again.
  player.StopUpdating = player.RemovePlayerControls = player.StopDrawing = false;
  eachThing("BalloonStand", [&](LevelObject& stand) {
    player.StopUpdating = player.RemovePlayerControls = player.StopDrawing = true;
    steps::BalloonStand::GetOffBalloon(stand);
  });
}

void acrossScreenEdge() {
  const Level& level = *Game1::CurrentLevel;
  float along = Game1::FadeNewDoorSidePosition;
  int direction = Game1::player->EnteringDoorDirection;
  face(direction, Running);
  if (direction == facing::Up) standAt(along, level.Height * Game1::TILE_SIZE);
  if (direction == facing::Down) standAt(along, 32);
  if (direction == facing::Left) standAt(level.Width * Game1::TILE_SIZE, along);
  if (direction == facing::Right) standAt(0, along);
  // On her horse she is twice as tall, and would stay above the picture.
  constexpr int FurtherIn = 84;
  Player& player = *Game1::player;
  // On the horse she moves from z 32 to 116, but only if there is footing from 32 to 164, which is
  // 48 past her new place.
  if (direction == facing::Down && player.RidingHorse &&
      player.hasFooting({toInt(along) - 32, 32, 64, FurtherIn + 48}))
    player.Position.Z += FurtherIn;
}

void throughDoor(const LevelObject& door) {
  using namespace doorType;
  Player& player = *Game1::player;
  // Only a whole number is a direction in which somebody walks in.
  int inwards = toInt(door.Velocity.X);
  // With 2.5 the comparison fails and direction becomes 0, so face and standIn do nothing and she
  // stays on the start cell. Stairs and EnteringDoorDirection go by inwards even then.
  int direction = float(inwards) == door.Velocity.X ? inwards : 0;
  float width = 4 * door.Size.X, depth = 4 * door.Size.Z;
  float x = door.Position.X, z = door.Position.Z;
  int type = Game1::FadeNewDoorType;
  if (type == Plain || type == Wide || type == Stairs || type == Standing || type == doorType::Pit ||
      type == doorType::Pad || type == Swimming) {
    player.EnteringDoorDirection = inwards;
  }

  switch (type) {
    case Plain:
    case Standing:
      face(direction, Running);
      standIn(door, direction, width / 2, depth * 3 / 4);
      if (type == Standing) player.CurrentAnimation = Animations::Idle;
      return;
    case Wide: {
      float along = Game1::FadeNewDoorSidePosition;
      face(direction, Running);
      // standIn uses just one of the two for a given direction, so the same offset serves both.
      standIn(door, direction, along, along);
      return;
    }
    case Stairs:
      player.EnteringDoorAmount = 64;
      face(facing::Down, Running);
      if (inwards == facing::Up || inwards == facing::Down) {
        player.Se = SpriteEffects::FlipHorizontally;
        standAt(x + width * 3 / 4, z);
      } else if (inwards == facing::Right || inwards == facing::Left) {
        player.Se = SpriteEffects::None;
        standAt(x + width / 4, z);
      }
      return;
    case doorType::Pit:
      player.Direction = facing::Down;
      player.ClearPlayer();
      player.Position = {x + width / 2, 600, z + depth / 2};
      return;
    case doorType::Pad: {
      Level& level = *Game1::CurrentLevel;
      if (level.codeAt(door.Position) == ground::Pit) level.setCodeAt(door.Position, ground::Floor);
      player.Direction = facing::Down;
      player.ClearPlayer();
      standAt(x + width / 2, z + depth);
      return;
    }
    case Swimming:
      player.EnteringDoorAmount = 28;
      player.InWater = true;
      face(direction, Swims);
      standIn(door, direction, width / 2, depth - 16);
      return;
  }
}

const LevelObject* doorNumbered(int number) {
  // The first match wins where a number occurs twice. Null means that none has it, and
  // placeArrival then leaves her on the start cell.
  for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (thing->is("Door") && thing->IDNumber == number) return thing;
  }
  return nullptr;
}

}  // namespace arrival

void placeArrival(int number) {
  using namespace arrival;
  if (Game1::FadeNewDoorType == doorType::MineTrack) {
    onMineTrack(number);
  } else if (number == doorNumber::Portal) {
    throughPortal();
  } else if (number == doorNumber::Balloon) {
    byBalloon();
  } else if (number == doorNumber::ScreenEdge) {
    acrossScreenEdge();
  } else if (number >= 1) {
    if (const LevelObject* door = doorNumbered(number)) throughDoor(*door);
  }
  // Comes last because the cases above may choose running or swimming poses; only the direction
  // they set is used here.
  if (Game1::player->RidingHorse) face(Game1::player->Direction, Rides);
}
