/*
 * Holds two platforms that the Timed base switches on and off through turn. One counts a number up
 * or down that decides whether it is solid; the other changes the ground code of its cell between
 * lava and floor.
 */
#include "core/world/CameraController.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Game1.h"

namespace {

// It flickers all the time, and is solid by turns.
class FadeInOutPlatform final : public Timed {
 public:
  explicit FadeInOutPlatform(Vector3 at) : Timed("FadeInOutPlatform", at, {2, 4, 4}) {
    Size = {16, 0, 16};
    TwoDimentional = Enemy_Collidable = true;
  }

  bool isPassedOver() const override { return true; }
  void onCollision(Axis, Player&) override {}

  void Update(GameTime time) override {
    if (frameIsOver(time.ms, 83)) Frame = Game1::Next(6);
    // The count rests at 0 and 255, so turn has to start it from 1 or 244. From 1 it reaches 101
    // after 20 updates and the platform is solid; from 244 it is down to 99 after 29 and no longer
    // is.
    if (alpha > 0 && alpha < 255) alpha = std::clamp(alpha + (fadeOut ? -5 : 5), 0, 255);
    keepTime(time.ms, 500);
    Collidable = alpha > 99;
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(
        Sprite,
        {.at = lying(Position), .cell = {16 * Frame, 0, 16, 16}, .origin = {8, 12}, .depth = Position.Z});
  }

 private:
  void turn(bool on) override {
    fadeOut = !on;
    alpha = on ? 1 : 244;
  }

  int alpha = 0;  // how much it is there, up to 255
  bool fadeOut = false;
};

OBJECT_KIND(FadeInOutPlatform);

// It rises out of the lava, and the cell can be walked on until it sinks.
class LavaPlatform final : public Timed {
 public:
  explicit LavaPlatform(Vector3 at) : Timed("LavaPlatform", at, {2, 4, 4}) {
    Size = {16, 0, 16};
    TwoDimentional = true;
    Frame = Gone;
  }

  bool isPassedOver() const override { return true; }
  void onCollision(Axis, Player&) override {}

  void Update(GameTime time) override {
    // While the camera runs, neither the frames nor the clock in keepTime move on.
    if (Game1::CamController->Running) return;
    if (Frame != (ON ? Risen : Gone) && frameIsOver(time.ms, 70)) {
      Frame += ON ? 1 : -1;
      // Rising, the cell becomes floor on the step from 1 to 2; sinking, it becomes lava on the
      // step from 3 to 2.
      if (Frame == 2)
        Game1::CurrentLevel->setCodeAt(Position + Vector3{6, 0, 6}, ON ? ground::Floor : ground::Lava);
    }
    keepTime(time.ms, 1000);
  }

  void Draw(SpriteBatch& batch) override {
    if (Frame > 0)
      batch.Draw(Sprite,
                 {.at = lying(Position), .cell = {16 * Frame, 16 * Row, 16, 16}, .depth = Zdepth + 7});
  }

 private:
  enum { Gone = -1, Risen = 8 };

  void turn(bool on) override {
    ON = on;
    // Chosen only on the way up, so that it sinks with the look it rose with.
    if (on) Row = Game1::Next(4);
  }

  bool ON = false;
};

OBJECT_KIND(LavaPlatform);

}  // namespace
