/*
 * Swallows pots while its lid is up, with Frame as its whole state. At frame 0 it does nothing
 * until Frame is set from outside; then moveLid() runs once through all 13 frames back to 0, and
 * catchPots() works from frame 4 on.
 */
#include "core/scenes/Steps.h"
#include "core/things/PickUpableGeneric.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// A bin with a lid, into which pots are thrown. The tent's game opens it by its frame.
class PotBin final : public LevelObject {
 public:
  explicit PotBin(Vector3 at) : LevelObject("PotBin", at) {
    Size = {16, 0, 16};
    Collidable = true;  // for her, not for what she throws
    PlayerSlideOff = false;
  }

  bool isPassedOver() const override { return Frame >= Wide; }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (Frame == Shut) return;
    moveLid(time.ms);
    // Asked after the lid has moved, so the update that opens it wide already catches and the one
    // that shuts it does not.
    if (Frame >= Wide) catchPots();
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {22 * Frame, 32 * Row, 22, 32},
                        .origin = {11, 24},
                        .scale = Scale,
                        .depth = Zdepth + Position.Z - 40});
  }

 private:
  // Pots are caught in frames 4 to 12: eight of 80 ms and Open with 3080 ms, about 3.7 seconds in
  // all.
  enum { Shut, Wide = 4, Open, Frames = 13 };
  enum { Empty, Filled };
  static constexpr int Pot = 6;  // the row of things that she can lift

  void moveLid(int ms) {
    if (!frameIsOver(ms, Frame == Open ? 3080 : 80)) return;
    Frame = (Frame + 1) % Frames;
    if (Frame == 2) Game1::playSoundCue("hop_6");
    if (Frame == 3) bounce(4.25f, 0.1f, 1);
    if (Frame == Shut) Row = Empty;
  }

  void catchPots() {
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      // Row means something else in other kinds of objects, hence the cast. The middle of the pot
      // must lie over the bin, less than 44 high.
      if (thing->Row != Pot || thing->Position.Y >= 44 || !dynamic_cast<PickUpableGeneric*>(thing) ||
          !GetRectangle().Contains(toInt(thing->Position.X), toInt(thing->Position.Z)))
        continue;
      thing->Alive = false;
      steps::CS_Tent_Throw::countBlocked();
      Game1::playSoundCue("land");
      bounce(4.25f, 0.1f, 1);
      Row = Filled;
    }
  }
};

OBJECT_KIND(PotBin);

}  // namespace
