/*
 * Two things she can read or use by walking against them: both answer onCollision on the Z axis,
 * check which way she looks and hand a script to listen. Each keeps its mode in Velocity.X, which
 * is therefore no speed here. The well also runs a small cycle in Update, which does nothing until
 * Velocity.X leaves Idle.
 */
#include "core/player/Player.h"
#include "framework/SpriteBatch.h"
#include "objects/characters/Talker.h"
#include "state/Game1.h"

namespace {

// Something to read, or to talk to, that has no looks of its own: its picture is part of the scenery.
class Sign final : public LevelObject {
 public:
  explicit Sign(Vector3 at) : LevelObject("Sign", at, false) {
    Size = {8, 16, 6};
    TwoDimentional = Collidable = true;
  }

  bool isPassedOver() const override { return true; }
  void onCollision(Axis axis, Player& player) override {
    // Without a script number there is nothing to say, and Off silences a sign without removing
    // it.
    if (axis != Axis::Z || IDNumber == 0 || prompt() == Off) return;
    if (player.CurrentAnimation == Animations::GetItem || player.RemovePlayerControls ||
        !isFacedByHer(Position + Size * 2))
      return;
    // Talk and Read share the dialog button; Open alone has its own.
    if (!player.uses(prompt() == Open ? player.ShowOpenButton : player.ShowDialogButton, true)) return;
    listen(-1, IDNumber, Position);
    // Her head would hide what she reads.
    if (prompt() == Read) player.standBeside(Position + Size * 2);
  }

 private:
  enum Prompts { Talk, Read, Open, Off = 9 };
  int prompt() const { return toInt(Velocity.X); }
};

OBJECT_KIND(Sign);

// A well that opens when somebody has wished.
class WishingWell final : public LevelObject {
 public:
  explicit WishingWell(Vector3 at) : LevelObject("WishingWell", at) {
    Size = {64, 0, 56};
    TwoDimentional = Collidable = true;
  }

  bool isPassedOver() const override { return true; }
  void onCollision(Axis axis, Player& player) override {
    if (state() != Idle || axis != Axis::Z || player.CurrentAnimation == Animations::GetItem ||
        !player.IsFacing(Position + Ring, 0.2f))
      return;
    if (player.uses(player.ShowReadButton)) listen(-1, 252, Position);
  }

  void Update(GameTime time) override {
    if (state() == Idle) return;
    Timer += time.ms;
    // A step comes after more than 80 ms, but the open well waits for more than 1000.
    if (Timer <= (state() == Holding ? 1000 : 80)) return;
    Timer = 0;
    // From Frame 0 twelve steps reach 12; the thirteenth finds 13 > 12, sets it back and starts
    // the hold.
    if (state() == Rising) {
      if (++Frame > Open) {
        Frame = Open;
        Velocity.X = Holding;
      }
    } else if (state() == Holding) {
      Velocity.X = Sinking;
      // She can move again as the sinking begins, not when it ends.
      Game1::player->RemovePlayerControls = false;
    } else if (--Frame < 1) {
      Frame = 0;
      Velocity.X = Idle;
    }
  }

  void Draw(SpriteBatch& batch) override { batch.Draw(Sprite, body()); }
  std::vector<Cover> covers() const override { return {Cover::of(Sprite, body())}; }

 private:
  enum States { Idle, Rising, Holding, Sinking };
  static constexpr int Open = 12;
  static constexpr Vector3 Ring{128, 0, 152};  // of stones, that she can't walk through
  int state() const { return toInt(Velocity.X); }
  DrawCall body() const {
    return {.at = lying(Position) + Vector2{128, 132},
            .cell = {43 * Frame, 0, 43, 44},
            .origin = {22, 30},
            .depth = Position.Z + 116};
  }
};

OBJECT_KIND(WishingWell);

}  // namespace
