/*
 * Pans the camera to a spot and sets off there what a switch has caused. focusCameraOnTarget
 * starts the tween and clears the action flags, the caller then sets the flags it wants, and
 * arrive reads them when the tween ends. The hold time runs from arrival, after which release ends
 * the pan and allows saving again. Nothing moves unless Update feeds the tweener.
 */
#include "core/world/CameraController.h"

#include <algorithm>

#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/Gates.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/ui/PauseScreen.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "state/Game1.h"

namespace {

// Calls act(thing) for the things of a kind with that number.
template <class Act>
void forEachOf(KindName kind, int number, Act act) {
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (thing->is(kind) && thing->IDNumber == number) act(*thing);
}

void openWithShake(LevelObject& gate) {
  // The test must come before openGate, so that a gate already open does not shake the picture
  // again.
  if (!isOpen(gate)) Game1::Camera->Shake(8, 0.96f);
  openGate(gate);
}

}  // namespace

void CameraController::Update(GameTime time) { tweener.Update(time.seconds); }

void CameraController::focusCameraOnTarget(Vector2 targetPos, float Time, float hold) {
  // Must come first: the earlier pan still needs its flags and number, which are overwritten
  // below.
  finish();
  const Level& level = *Game1::CurrentLevel;
  constexpr float halfWidth = Game1::ScreenWidth / 2, halfHeight = Game1::ScreenHeight / 2;
  // Pulls a target near the edge inwards by up to half a screen, so that the pan does not end
  // beyond the level.
  targetPos.X = std::min(std::max(targetPos.X, halfWidth), level.Width * 64 - halfWidth);
  targetPos.Y = std::min(std::max(targetPos.Y, halfHeight), level.Height * 64 - halfHeight);
  IDNumber = -1;
  OpenTheDoors = SwitchTheWalls = OpenBoth = RemoveChest = DropChest = SwitchTrack = OnlyOpen = false;
  Running = arriving = true;
  Game1::Pauser->BlockSaving = true;
  holdTime = hold;
  CameraPosition = Game1::Camera->finalPosition;
  tweener.tween(this, Time)
      .to(CameraPosition, targetPos)
      .ease(Ease::SineInOut)
      .then(ofThisPan<&CameraController::arrive>());
}

bool CameraController::showMark(int number) {
  for (const LevelObject* mark : Game1::CurrentLevel->LevelObjects) {
    if (!mark->is("CameraOverrideObject") || mark->IDNumber != number) continue;
    // A mark stores its timing in its velocity: X is the duration of the glide, Y the hold.
    focusCameraOnTarget(lying(mark->Position), mark->Velocity.X, mark->Velocity.Y);
    // Set only now, because focusCameraOnTarget has just put it back to -1.
    IDNumber = number;
    return true;
  }
  return false;
}

void CameraController::finish() {
  if (!Running) return;
  // The order matters: arrive may itself ask for the tracks to turn, so that is checked after it.
  // Arriving also schedules a delayed turn and release, which cancel then drops, and the new pan
  // number makes steps bound to the old one do nothing.
  if (arriving) arrive();
  if (turningTracks) turnTracks();
  release();
  tweener.cancel();
  ++pan;
}

void CameraController::release() {
  Running = false;
  Game1::Pauser->BlockSaving = false;
}

void CameraController::arrive() {
  arriving = false;
  Player& player = *Game1::player;
  // Where the teleporter's orb would be out of reach behind what opens now, it comes back.
  if (Game1::CurrentLevel->Name == "temple-2.tmx") player.takeBackBeacon();
  // The player is freed on arrival, while Running and the block on saving last until the hold is
  // over.
  player.LockDirection = player.LockPosition = player.SlowPlayer = false;
  player.TorchOut = 0;
  player.HoldDownSwordTimer = -1;
  if (isShield(player.CurrentAnimation)) player.CurrentAnimation = Animations::Idle;

  if (OpenTheDoors) OpenDoors();
  if (SwitchTheWalls) SwitchWalls();
  if (OpenBoth) SwitchesOpenBoth();
  // Needs no flag: bridges turn whenever their number matches that of the pan.
  forEachOf("SpinBridge", IDNumber, steps::SpinBridge::RotateBridge);
  if (SwitchTrack) {
    turningTracks = true;
    // The tracks follow 0.3 seconds after arrival. turningTracks remembers that they are still
    // due, so that finish can turn them early.
    tweener.after(0.3f).then(ofThisPan<&CameraController::turnTracks>());
  }
  if (RemoveChest) removeChest();
  if (DropChest) dropChest();
  tweener.after(holdTime).then(ofThisPan<&CameraController::release>());
}

void CameraController::turnTracks() {
  turningTracks = false;
  forEachOf("TrackJunction", IDNumber, steps::TrackJunction::NextPosition);
}

void CameraController::OpenDoors() {
  Game1::Camera->Shake(8, 0.96f);
  // Opens each door gate of the level whatever its number, unlike SwitchesOpenBoth, which keeps to
  // the number of the pan.
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (thing->is("DoorGate")) openWithShake(*thing);
}

void CameraController::SwitchWalls() {
  // A raised wall sinks in either mode. A sunken one rises only if OnlyOpen is unset.
  forEachOf("RaisingWall", IDNumber,
            [this](LevelObject& wall) { setRaised(wall, !OnlyOpen && !isRaised(wall)); });
}

void CameraController::SwitchesOpenBoth() {
  SwitchWalls();
  forEachOf("DoorGate", IDNumber, openWithShake);
}

void CameraController::removeChest() {
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (!thing->is("Chest")) continue;
    thing->Alive = false;
    spawn<SmokePuff>(thing->Position);
    // Only the first chest found goes, even if the level has more.
    return;
  }
}

// A chest falls in with the reward of the room: number 1 is the key.
void CameraController::dropChest() {
  constexpr struct {
    std::string_view level;
    float x, z;
    bool opensDoors;
  } spots[] = {{"mansion-4.tmx", 640, 1280, false},
               {"mansion-16.tmx", 1832, 636, false},
               {"mansion-20.tmx", 504, 896, true},
               {"castle-7.tmx", 544, 472, true}};
  for (const auto& spot : spots) {
    // Levels without an entry in the table get no chest, even with DropChest set.
    if (spot.level != Game1::CurrentLevel->Name) continue;
    LevelObject& chest = Game1::CurrentLevel->place("Chest_Small", {spot.x, 700, spot.z});
    chest.IDNumber = 1;
    if (spot.opensDoors) chest.setProperty("opendoors", "True");
  }
}
