/*
 * Draws one of three statues and wakes it when WeaponCollision2 is called through its step. Frame
 * is the whole state: awake sets it before the sound, flash, light and shockwave, nothing here
 * sets it back, and so a second call does nothing.
 */
#include "core/effects/Bursts.h"
#include "core/effects/Lights.h"
#include "core/things/Drops.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// A statue that only a spin of the sword awakens, once and for all.
class Statue final : public LevelObject {
 public:
  explicit Statue(Vector3 at) : LevelObject("Statue", at) {
    Size = {32, 0, 16};
    Collidable = Enemy_Collidable = Breakable = true;
  }

  void WeaponCollision2() {
    if (Frame == Asleep) awake();
  }

  void Update(GameTime time) override { tweener.Update(time.seconds); }

  void Draw(SpriteBatch& batch) override {
    // The designs lie side by side in the sheet, so each x is the sum of the widths before it: 67,
    // then 67 + 52 = 119. The awake picture lies 89 below the sleeping one.
    static constexpr struct {
      int x, width;
      Vector2 foot;
    } Designs[] = {{0, 67, {33, 81}}, {67, 52, {26, 81}}, {119, 78, {24, 81}}};
    // Any other number draws nothing, though the statue stays collidable.
    if (IDNumber < 0 || IDNumber >= int(std::size(Designs))) return;
    const auto& design = Designs[IDNumber];
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {design.x, 89 * Frame, design.width, 89},
                        .origin = design.foot,
                        .scale = Scale,
                        .effects = Se,
                        .depth = Position.Z + 16});
  }

 private:
  enum { Asleep, Awake };

  void awake() {
    Frame = Awake;
    bounce(4.2f, 0.1f, 1);
    Game1::playSoundCue(cue::StatueHums, Position);
    Game1::fadeController->flashScreen_Lights(Color::Blue, {}, 0, 1, 0.1f, true, 1);
    const float brightness = float(Game1::Next(20, 30));
    LightOrb& light = spawn<LightOrb>(Position);
    light.Scale = 0;
    light.scaleThis(brightness, 0.9f, true, 0, 0);
    shake(12, 0.95f);
    spawn<Shockwave>(Position, 0.f, 20, 0);
    remember(*this);
  }
};

OBJECT_KIND(Statue);

}  // namespace

OBJECT_STEP(Statue, WeaponCollision2);
