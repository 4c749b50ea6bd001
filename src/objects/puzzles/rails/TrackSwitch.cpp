/*
 * A new stroke on the lever, while it is on screen, turns what bears its number, either at once or
 * by way of the camera. Update only plays the swing and has no part in the turning.
 */
#include "core/things/Steps.h"
#include "core/world/CameraController.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"
#include "state/Motion.h"

namespace {

// The lever that turns the junctions of its number.
class TrackSwitch final : public LevelObject {
 public:
  explicit TrackSwitch(Vector3 at) : LevelObject("TrackSwitch", at) {
    Size = {12, 16, 8};
    Center = {7, 14};
    Collidable = Enemy_Collidable = Breakable = true;
    PlayerSlideOff = false;
  }

  void WeaponCollision(int, WeaponTypes) override {
    if (!IsOnScreen() || !strokes.isNew()) return;
    // A stroke during the swing doesn't restart it, yet it still goes on to the junctions.
    if (Frame == 0) Frame = 1;
    // If this is true, the request goes to the camera controller as SwitchTrack, and the loop
    // below is left out.
    if (Game1::CamController->showMark(IDNumber)) {
      Game1::CamController->SwitchTrack = true;
      return;
    }
    for (LevelObject* junction : Game1::CurrentLevel->LevelObjects)
      if (junction->IDNumber == IDNumber) steps::TrackJunction::NextPosition(*junction);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    // Frame 7 wraps to 0, where the lever rests until the next stroke.
    if (Frame > 0 && frameIsOver(slowed(time), 80)) Frame = (Frame + 1) % 8;
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {14 * Frame, 0, 14, 20},
                        .origin = Center,
                        .scale = Scale,
                        .depth = Zdepth + Position.Z});
  }

 private:
  Strokes strokes;
};

OBJECT_KIND(TrackSwitch);

}  // namespace
