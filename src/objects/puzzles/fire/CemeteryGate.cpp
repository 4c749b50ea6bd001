/*
 * Opens a gate of several wings when the player stands before one and uses it. Frame is the state:
 * offerToOpen sets every wing from Shut to Moving, and each then swings in its own Update until it
 * reaches Open.
 */
#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"

namespace {

// One wing of the gate. All open together, and stay open.
class CemeteryGate final : public LevelObject {
 public:
  explicit CemeteryGate(Vector3 at) : LevelObject("CemeteryGate", at) {
    Size = {32, 0, 16};
    Collidable = Enemy_Collidable = true;
    PlayerSlideOff = false;
  }

  void Update(GameTime time) override {
    // Taken from Frame at each update, so a wing stops blocking as soon as it is no longer shut,
    // however it came to that.
    Collidable = Enemy_Collidable = Frame == Shut;
    if (Frame == Shut)
      offerToOpen();
    else if (Frame < Open && frameIsOver(time.ms, 80))
      swing();
    Se = Velocity.X != 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
  }

  void Draw(SpriteBatch& batch) override { batch.Draw(Sprite, wing()); }
  std::vector<Cover> covers() const override { return {Cover::of(Sprite, wing())}; }

 private:
  enum { Shut, Moving, Open = 6 };
  DrawCall wing() const {
    return {.at = lying(Position),
            .cell = {57 * Frame, 0, 57, 66},
            .origin = {30, 52},
            .scale = Scale,
            .effects = Se,
            .depth = Zdepth + float(toInt(Position.Z))};
  }

  void offerToOpen() {
    Player& raze = *Game1::player;
    Rectangle before = GetRectangle();
    // The box moves to the side she must stand on: above the gate if she looks down, else below.
    // Looking sideways never counts.
    before.Y += raze.Direction == facing::Down ? -32 : 32;
    if (raze.Direction % 2 == 0 || !before.Intersects(raze.GetRectangle())) return;
    if (!raze.uses(raze.ShowOpenButton)) return;
    raze.lowerArms();
    eachOf<CemeteryGate>([](CemeteryGate& wing) { wing.Frame = Moving; });
  }

  void swing() {
    if (Frame == Moving) Game1::playSoundCue("slash_6");
    // Compares the old Frame, so the wing is remembered just once, as it goes from 2 to 3.
    if (Frame++ == Moving + 1) remember(*this);
  }
};

OBJECT_KIND(CemeteryGate);

}  // namespace
