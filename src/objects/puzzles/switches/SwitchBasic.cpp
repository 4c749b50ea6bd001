/*
 * Each accepted stroke flips the lever and drives its group at once, while Update moves the
 * picture after it. Velocity.Y isn't a speed here but holds the state, 1 for on and 0 for off, and
 * Frame follows it one step at a time. While the two disagree, strokes don't flip the lever.
 */
#include "core/player/Player.h"
#include "core/projectiles/Boomerang.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"
#include "state/Motion.h"

namespace {

// A lever that any weapon throws over. Swimmers and weapons pass above it while it is under water.
class SwitchBasic final : public LevelObject {
 public:
  explicit SwitchBasic(Vector3 at) : LevelObject("SwitchBasic", at) {
    Size = {14, 0, 8};
    Center = {12, 14};
    Collidable = Enemy_Collidable = Breakable = true;
    PlayerSlideOff = false;
  }

  void onCollision(Axis axis, Player& player) override {
    if (!isUnderWater(*this)) LevelObject::onCollision(axis, player);
  }
  void onCollision(Axis axis, Enemy& enemy) override {
    if (!isUnderWater(*this)) LevelObject::onCollision(axis, enemy);
  }

  void WeaponCollision(int, WeaponTypes type) override {
    if (isUnderWater(*this) || hitByBoomerang || (type == WeaponTypes::Bomb && isBombproof())) return;
    if (!strokes.isNew()) return;
    hitByBoomerang = type == WeaponTypes::Boomerang;
    const bool wasOn = isOn();
    if (Frame != (wasOn ? Right : Left)) return;  // it is still moving
    Velocity.Y = !wasOn;
    Game1::playSoundCue(wasOn ? "unlock_4" : "unlock_3");
    driveGroup(*this, {.shakes = Answer::Never, .turnsBridges = true});
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    // The flag lasts until no boomerang is in the air, so one throw flips the lever at most once,
    // and until then other weapons don't move it either.
    if (hitByBoomerang && !flying<Boomerang>()) hitByBoomerang = false;
    const int end = isOn() ? Right : Left;
    // A full swing takes six steps of 60 ms, from 0 to 6 or back.
    if (Frame != end && frameIsOver(slowed(time), 60)) Frame += isOn() ? 1 : -1;
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {24 * Frame, 18 * Row, 24, 18},
                        .origin = Center,
                        .scale = Scale,
                        .depth = depthOnGround(1)});
  }

 private:
  enum Ends { Left = 0, Right = 6 };
  bool isOn() const { return Velocity.Y != 0; }
  bool isBombproof() const { return Row == 1; }

  Strokes strokes;
  bool hitByBoomerang = false;  // which would throw it back on its way home
};

OBJECT_KIND(SwitchBasic);

}  // namespace
