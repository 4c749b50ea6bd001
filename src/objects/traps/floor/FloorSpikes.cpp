/*
 * Plays spikes as a row of pictures that a step on them sets off. onCollision() starts
 * triggerTimer, Update() waits for it and then runs through the pictures back to Armed, and
 * areUp() tells for which of them, 4 to 7, the spikes hurt and stand in the way.
 */
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Spikes whose points look out of the floor. Half a second after a step on them they shoot up, and no shield
// helps.
class FloorSpikes final : public LevelObject {
 public:
  explicit FloorSpikes(Vector3 at) : LevelObject("FloorSpikes", at) {
    Size = {16, 0, 16};
    TwoDimentional = Collidable = true;
  }

  bool isPassedOver() const override { return !areUp(); }
  void onCollision(Axis axis, Player& raze) override {
    if (axis != Axis::Z || raze.InWater) return;
    if (Frame == Armed && triggerTimer == 0) {
      // Any value but 0 means that the timer runs. Starting at 1 keeps further contacts from
      // setting it off anew.
      triggerTimer = 1;
      Game1::playSoundCue("pressurePlate");
    } else if (areUp()) {
      raze.DamageMe(Position + Vector3{32, 0, 32}, 1, 8, true);
    }
  }

  void Update(GameTime time) override {
    const int ms = slowed(time);
    if (triggerTimer > 0 && (triggerTimer += ms) > 500) {
      triggerTimer = 0;
      Game1::playSoundCue(cue::WoodGives);
      Frame = 1;
    }
    if (Frame == Armed || !frameIsOver(ms, 70)) return;
    ++Frame;
    // A timer below zero has further to go, which holds the longest picture for about a second
    // more.
    if (Frame == Longest) Timer = -1000;
    if (Frame == LastUp) Game1::playSoundCue(cue::WoodGives);
    if (Frame > Last) Frame = Armed;
  }

  void Draw(SpriteBatch& batch) override {
    // Raised spikes are sorted by where they stand, so she can pass before or behind them. Lowered
    // ones stay flat on the floor, under her.
    for (const Vector2 spike : {Vector2{8, 16}, {40, 16}, {24, 48}, {56, 48}})
      batch.Draw(Sprite, {.at = lying(Position) + spike,
                          .cell = {8 * Frame, 0, 8, 17},
                          .origin = {4, 13},
                          .depth = Zdepth + (areUp() ? Position.Z + spike.Y + 3 : 3)});
  }

 private:
  enum { Armed = 0, FirstUp = 4, Longest = 6, LastUp = 7, Last = 10 };

  bool areUp() const { return Frame >= FirstUp && Frame <= LastUp; }

  int triggerTimer = 0;  // since the step; 0: nobody has stepped on it
};

OBJECT_KIND(FloorSpikes);

}  // namespace
