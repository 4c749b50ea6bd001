#pragma once

#include "framework/Tweener.h"
#include "framework/Values.h"

// Shows what a switch has done: the camera glides there, the gates open, and after a while it comes back. The
// player stands still meanwhile.
class CameraController {
 public:
  void Update(GameTime);
  // What happens on arrival is said right after this call, in the fields below. What an earlier pan has not
  // done yet happens now.
  void focusCameraOnTarget(Vector2 targetPos, float Time, float holdTime);
  // The same with the mark of the level that has this number; false if there is none.
  bool showMark(int number);
  void finish();  // what was to happen does so now, and the pan is over: before a level is left

  Vector2 CameraPosition;
  bool Running = false;
  int IDNumber = -1;  // of the things it acts on
  bool OpenTheDoors = false, SwitchTheWalls = false, OpenBoth = false;
  bool RemoveChest = false, DropChest = false;
  bool SwitchTrack = false;
  bool OnlyOpen = false;  // walls sink, but never rise

 private:
  void arrive();
  void turnTracks();
  void release();
  void OpenDoors();
  void SwitchWalls();
  void SwitchesOpenBoth();
  void removeChest();
  void dropChest();

  // A step that does nothing once the pan is over.
  template <auto Step>
  Action ofThisPan() {
    return {this, [this, started = pan] {
              if (started == pan) (this->*Step)();
            }};
  }

  Tweener tweener;
  int pan = 0;
  float holdTime = 0;
  bool arriving = false, turningTracks = false;
};
