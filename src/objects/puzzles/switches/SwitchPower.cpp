/*
 * A blow starts a short animation, and its last frame sets off one side of the door, chosen by the
 * half of the level in which the switch stands.
 */
#include "core/scenes/Steps.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace {

// One of the two that the scientist's door hangs on.
class SwitchPower final : public LevelObject {
 public:
  explicit SwitchPower(Vector3 at) : LevelObject("SwitchPower", at) {
    Size = {14, 0, 10};
    Collidable = Breakable = true;
    PlayerSlideOff = false;
  }

  void WeaponCollision(int, WeaponTypes) override {
    if (Frame == 0) Frame = 1;
  }

  void Update(GameTime time) override {
    const Globaler& story = *Game1::Globals;
    const bool isLeft = Position.X < float(Game1::CurrentLevel->Width * 32);
    // Asked on the first update only: a side that the story already has as done jumps to On
    // without setting off the door again.
    if (!isChecked && (isLeft ? story.bossScientistDoorLeft : story.bossScientistDoorRight)) Frame = On;
    isChecked = true;
    // Frame moves on only when 80 ms are over, so from 1 it takes four steps, about 320 ms, to
    // reach 5. From then on this returns early, and the door is set off just once.
    if (Frame == 0 || Frame == On || !frameIsOver(time.ms, 80) || ++Frame != On) return;
    (isLeft ? steps::CS_BossScientistDoor::side1 : steps::CS_BossScientistDoor::side2)();
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {16 * Frame, 0, 16, 35},
                        .origin = {8, 20},
                        .scale = Scale,
                        .depth = Zdepth + Position.Z});
  }

 private:
  static constexpr int On = 5;
  bool isChecked = false;
};

OBJECT_KIND(SwitchPower);

}  // namespace
