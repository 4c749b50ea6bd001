#include <algorithm>
#include <vector>

#include "core/effects/Water.h"
#include "core/player/Player.h"
#include "core/player/Traces.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Game1.h"
#include "state/Globaler.h"

// She sinks, and comes back where she was safe, half a heart poorer.
namespace falling {

constexpr int FallTime = 121, FallFrames = 8;
constexpr int DrownTime = 101, DrownFrames = 10;
constexpr int Breath = 1500;

void blowOutPots() {
  for (LevelObject* pot : Game1::CurrentLevel->LevelObjects) {
    if (!pot->is("FirePot") || pot->Frame == 0) continue;
    pot->Frame = 0;
    Game1::makeLightOrb(pot->Position, 10, 0.3f, 0, 4);
  }
}

// Where some levels put her instead.
void followLevel(Player& raze, bool drowned) {
  const std::string& level = Game1::LevelName;
  if (drowned && level == "revaze-pirateBoss.tmx") {
    const float middle = Game1::CurrentLevel->Width * 32;
    raze.Position = {middle, 0, 768};
    for (const Enemy* captain : Game1::CurrentLevel->Enemies)  // not under his blades
      raze.Position.X = middle + (captain->Position.X < middle ? 256 : -256);
    return;
  }
  if (drowned && level == "jungles-24x20.tmx" && raze.Position.X < 1600) {
    raze.Position = {1280, 0, 1952};
    return;
  }
  if (!drowned && level == "temple-19.tmx" && Game1::Globals->MainQuestObjective <= 28) {
    raze.Position = {1152, 0, 1216};
    Game1::makeWind(30);
    blowOutPots();
  }
  if (!drowned && level == "overworld-25x18-cave.tmx") raze.Position = {736, 0, 1664};
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (thing->is("PitDieRegenSpot")) raze.Position = thing->Position;
  }
}

// A pit can lead to the level below.
bool takeDoor(const Player& raze) {
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (thing->GetRectangle().Intersects(raze.GetRectangle()) && steps::Door::FallThrough(*thing))
      return true;
  }
  return false;
}

// From a roof under the open sky she falls past its wall, whose foot is lost in haze.
float wallBelow(Vector3 at) {
  const Level& level = *Game1::CurrentLevel;
  const Vector3 cell{0, 0, 64};
  const auto isPit = [&](Vector3 place) { return ground::isPit(level.codeAt(place)); };
  const auto isWall = [&](Vector3 place) { return isPit(place) && level.paintAt(place); };
  Vector3 roof = at, foot = at;
  while (isWall(roof)) roof -= cell;
  while (isWall(foot)) foot += cell;
  return isPit(roof) || !isPit(foot) ? 0 : foot.Z - at.Z + 64;
}

}  // namespace falling

// Over the edge, at the pace of her run.
void Player::topple() {
  constexpr float Speed = 6;
  const Vector3 way{fallsAt.X - Position.X, 0, fallsAt.Z - Position.Z};
  const float far = way.Length();
  Position += Frame > 0 || far <= Speed ? way : way * (Speed / far);
}

// Ever faster past the wall, and then away from us.
void Player::dropPastWall() {
  const float part = (float(Frame) + float(Timer) / falling::FallTime) / 5;
  Position.Y = -falling::wallBelow(Position) * (part < 1 ? part * part : 0.7f + 0.3f * part);
}

bool Player::sink(GameTime time) {
  using namespace falling;
  bool drowns = CurrentAnimation == Animations::Drowning;
  if (!drowns && CurrentAnimation != Animations::Fall) return false;
  Velocity = DamageVelocity = {};
  Grappling = 0;
  if (drowns) DamageTimer = 0;
  int frames = drowns ? DrownFrames : FallFrames;
  if (drowns && !goDown()) return true;
  if (!drowns) {
    topple();
    dropPastWall();
  }
  if (Frame >= frames || !frameIsOver(time.ms, (drowns ? DrownTime : FallTime) - 1)) return true;
  if (Frame++ == 0) Game1::playSoundCue("death_3");
  if (Frame == frames) comeBack(drowns);
  return true;
}

bool Player::trips() const {
  return CurrentAnimation == Animations::Drowning && WashedTimer < 1 && Frame == 0 && Timer == 0;
}

// She trips into the water, splashes about, and a last ring closes over her.
bool Player::goDown() {
  if (trips()) {
    constexpr float Speed = 8;
    const Vector3 before = Position;
    Position = offBank(before);
    Position.Y = std::max(0.f, before.Y - Speed);
    if (Position != before) return false;
    Game1::playSoundCue(cue::Plip);
    traces::splash(Position, {});
  }
  if (Game1::CurrentLevel->flowsAt(Position)) Position.Z += 1.5f;
  if (Frame < falling::DrownFrames - 2) throwDrop(Position);
  if (Timer == 0 && Frame % 3 == 0) spawn<WaterRipple>(Position, 2, Frame < 9 ? 5.f : 7.f);
  return true;
}

void Player::comeBack(bool drowned) {
  if (!drowned && falling::takeDoor(*this)) return;
  Position = LastSafePosition;
  if (!drowned) {
    findRoom();
    if (falling::takeDoor(*this)) return;  // the door can lie beside the pit
  }
  // Puzzles that she stood on begin anew.
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    (drowned ? steps::PuzzlePlatform::HasDrowned : steps::FloorTilePuzzle::HasFallen)(*thing);
  falling::followLevel(*this, drowned);
  findRoom();
  Game1::playSoundCue("land");
  ClearPlayer();
  DamageTimer = 800;
  BreathTimer = falling::Breath;
  FloorTilePuzzleInt = 0;
  turn(facing::Down);
  --Health;
  CamOffset = {};
  HasMoved = false;
}

// The last safe place can have been closed since, and whoever stands there would push her back: she comes to
// the nearest free one to which she could walk.
void Player::findRoom() {
  constexpr size_t Most = 25;
  const Level& level = *Game1::CurrentLevel;
  std::vector<Vector3> places{Position};
  for (size_t i = 0; i < places.size(); ++i) {
    Position = places[i];
    if (ground::isSafe(level.codeAt(Position)) && PositionClear(GetRectangle())) return;
    for (const Vector3 way : {Vector3{-64, 0, 0}, Vector3{64, 0, 0}, Vector3{0, 0, -64}, Vector3{0, 0, 64}}) {
      Position = places[i] + way;
      const bool isNew = std::ranges::find(places, Position) == places.end();
      if (isNew && places.size() < Most && ground::isSafe(level.codeAt(Position)) && hasRoom(GetRectangle()))
        places.push_back(Position);
    }
  }
  Position = places[0];
}
