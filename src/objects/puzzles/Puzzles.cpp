/*
 * Carries out what a switch asks of its group, and offers puzzles a few shared tests and effects.
 * driveGroup() either hands a marked group to the camera or sends the members through move() at
 * once, and skips a group that has been shown and has nothing left to move. groupIsOn() is the
 * test to go with it: it looks for another member that is still off.
 */
#include "objects/puzzles/Puzzles.h"

#include <algorithm>

#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/things/Gates.h"
#include "core/things/Steps.h"
#include "core/world/CameraController.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"

namespace puzzles {

void move(LevelObject& thing, const Answer& answer) {
  if (thing.is("RaisingWall")) {
    // A wall changes sides unless the answer lowers walls or just opens; then it ends up down,
    // wherever it was.
    setRaised(thing, !answer.lowersWalls && !answer.onlyOpens && !isRaised(thing));
  } else if (thing.is("DoorGate")) {
    // Read before setOpen() changes it. A shut gate opens whatever the answer; an open one shuts
    // under the default answer, unless it is open for good.
    const bool wasShut = !isOpen(thing);
    if (answer.shakes == Answer::ForEachGate || (wasShut && answer.shakes == Answer::AsItOpens)) shake(8);
    setOpen(thing, answer.opensGates || answer.onlyOpens || wasShut || isOpenForGood(thing));
  } else if (thing.is("SpinBridge") && answer.turnsBridges) {
    steps::SpinBridge::RotateBridge(thing);
  }
}

// The camera has a mark in the group, but the gates there are open, and nothing else would move.
bool hasBeenShown(int number) {
  bool isMarked = false;
  for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (thing->IDNumber != number) continue;
    isMarked |= thing->is("CameraOverrideObject");
    // One such thing settles it, since it can still move, even if a mark was found before it.
    if (thing->is("RaisingWall") || thing->is("SpinBridge") || (thing->is("DoorGate") && !isOpen(*thing)))
      return false;
  }
  return isMarked;
}

// Only plates overlook a crystal that is mere ornament.
bool isOff(const LevelObject& thing, const LevelObject& asks) {
  constexpr int Off = 3, Ornament = 4;
  if (thing.is("SwitchPressure")) return thing.Frame == 0;
  if (thing.is("SwitchArrow")) return thing.Row == Off;
  if (asks.is("SwitchPressure") && toInt(thing.Velocity.Y) == Ornament) return false;
  // Things of other kinds, such as gates, count as not off, so they do not hold up groupIsOn().
  return thing.is("SwitchHit") && thing.Row == Off;
}

}  // namespace puzzles

bool driveGroup(const LevelObject& from, const Answer& answer) {
  // Has to come before the camera is asked, or it would be sent to gates that already stand open.
  if (puzzles::hasBeenShown(from.IDNumber)) return false;
  if (Game1::CamController->showMark(from.IDNumber)) {
    // Nothing moves in this call, and of the whole answer just onlyOpens is handed to the camera.
    Game1::CamController->OpenBoth = true;
    Game1::CamController->OnlyOpen = answer.onlyOpens;
    return true;
  }
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
    if (thing != &from && thing->IDNumber == from.IDNumber) puzzles::move(*thing, answer);
  return false;
}

bool groupIsOn(const LevelObject& struck) {
  const auto& things = Game1::CurrentLevel->LevelObjects;
  for (LevelObject* thing : things)
    if (thing != &struck && thing->IDNumber == struck.IDNumber && puzzles::isOff(*thing, struck))
      return false;
  // A switch that is alone in its group gets here too.
  return true;
}

bool dropRewardChest() {
  constexpr struct {
    std::string_view level;
    Vector2 view;
    int Globaler::*chest;
  } rooms[] = {{"mansion-4.tmx", {640, 1280}, &Globaler::Mansion4Chest},
               {"mansion-16.tmx", {1832, 636}, &Globaler::Mansion16Chest},
               {"mansion-20.tmx", {704, 896}, &Globaler::Mansion20Chest},
               {"castle-7.tmx", {544, 472}, &Globaler::Castle7Chest}};
  for (const auto& room : rooms) {
    if (room.level != Game1::LevelName) continue;
    int& chest = Game1::Globals->*room.chest;
    // The result is about the room and not about this call, so it stays true on later visits.
    if (chest != 0) return true;  // it has fallen before
    chest = 1;
    Game1::CamController->focusCameraOnTarget(room.view, 1, 1.5f);
    Game1::CamController->DropChest = true;
    return true;
  }
  return false;
}

bool carriesPlayer(const LevelObject& thing) {
  // Height is left out, so she also counts while she is above it.
  const Vector3 feet = Game1::player->Position;
  return thing.GetRectangle().Contains(toInt(feet.X), toInt(feet.Z));
}

bool isUnderWater(const LevelObject& thing) {
  return Game1::CurrentLevel->codeAt(thing.Position) == ground::DeepWater;
}

void failPuzzle(int number, const Failure& failure) {
  Player& raze = *Game1::player;
  Game1::playSoundCue(cue::PuzzleFailed);
  shake(failure.shake, failure.decay);
  Game1::makeLightOrb(raze.Position, 10, 0.3f, 0, 4);
  Game1::makeParticleExplosion(raze.Position, Color::White, failure.sparks, failure.force, failure.fade);
  Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 1, 0.1f, true, 1);
  // Comes last, so that the light and the sparks appear where she failed.
  raze.ResetAfterPuzzleFail(number);
}

bool Strokes::isNew() {
  // Touches during strokes 7, 7 and 8 give true, false, true. Asking changes the answer, so ask
  // once per touch and keep the result.
  const int now = Game1::player->SwordSwipeNumberObj;
  if (last == now) return false;
  last = now;
  return true;
}
