#include "core/player/Player.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Game1.h"

namespace {

// A nozzle that burns by a timetable of half seconds.
class FloorFireJet final : public Timed {
 public:
  explicit FloorFireJet(Vector3 at) : Timed("FloorFireJet", at, {4, 8, 8}) {
    Size = {16, 0, 16};
    TwoDimentional = true;
  }

  // Only where the level makes it one to be touched.
  void onCollision(Axis axis, Player& raze) override {
    if (axis == Axis::Z && Frame >= 3) raze.DamageMe(Position + Vector3{32, 0, 32}, 1, 8);
  }

  void Update(GameTime time) override {
    if (trapsRest()) return;
    tweener.Update(time.seconds);
    burnt += time.ms;
    flicker(time.ms);
    keepTime(time.ms, 500);
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position), .cell = {16 * Frame, 64, 16, 16}, .depth = Zdepth + 4.98f});
    if (Frame == 0) {
      // Each pilot light dances by itself.
      const int picture = (burnt / 90 + toInt(Position.X * 3 + Position.Z * 5) / 64) % 8;
      batch.Draw(Sprite, {.at = lying(Position) + Vector2{32, 32},
                          .cell = {16 * picture, 53, 16, 11},
                          .origin = {8, 9},
                          .depth = Position.Z + Zdepth + 32});
      return;
    }
    // Neighbours flare up and die down in step, so every other flame is mirrored.
    const bool isOdd = toInt(Position.X + Position.Z) / 64 % 2 != 0;
    batch.Draw(Sprite, {.at = lying(Position) + Vector2{32, 32},
                        .cell = {16 * Frame, 0, 16, 53},
                        .origin = {8, 45},
                        .effects = isOdd ? SpriteEffects::FlipHorizontally : SpriteEffects::None,
                        .depth = Position.Z + Zdepth + 32});
  }

  void Draw_Lights(SpriteBatch& batch) override {
    if (Frame < 1) return;
    batch.Draw(Sprite, {.at = lying(Position) + Vector2{32, 0},
                        .cell = {48 * Frame + 80, 0, 48, 80},
                        .colour = Color::White * 0.3f,
                        .origin = {24, 48}});
  }

 private:
  void turn(bool on) override {
    if (ON && !on) Frame = 6;  // from here it dies down
    ON = on;
  }

  void flicker(int ms) {
    if ((!ON && Frame == 0) || !frameIsOver(ms, 40)) return;
    if (!ON) {
      --Frame;
      return;
    }
    if (Frame == 0)
      tweener.after(0.3f).repeat(6).begins(this, [this] { Game1::playSoundCue(cue::JetShoots, Position); });
    if (++Frame == 8) Frame = Game1::Next(3, 5);
  }

  bool ON = false;
  int burnt = 0;  // ms
};

OBJECT_KIND(FloorFireJet);

}  // namespace
