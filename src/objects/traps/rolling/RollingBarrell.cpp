/*
 * Rolls a barrel along its velocity until it meets the player, a wall or a weapon, all of which
 * end in Die, or until it leaves the level. The field beside shifts only the picture and the
 * smoke, not the place that is tested for hits.
 */
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A barrel that a pirate has rolled at her. It breaks on the first thing that it meets.
class RollingBarrell final : public LevelObject {
 public:
  explicit RollingBarrell(Vector3 at) : LevelObject("RollingBarrell", at) {
    Size = {14, 0, 6};
    Collidable = Breakable = true;
    SaveToMap = false;
    Health = 1;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    return key == "beside" && parse(value, beside);
  }
  // Neither number nor kind of weapon matters: one hit breaks it, whatever Health says.
  void WeaponCollision(int, WeaponTypes) override { Die(); }

  void Update(GameTime time) override {
    if (frameIsOver(slowed(time), 60)) Frame = (Frame + 1) % 6;
    Position += Velocity * Game1::TimeDelta;
    damp(beside, 2, 2);
    const Level& level = *Game1::CurrentLevel;
    if (Position.X < 0 || Position.Z < 0 || Position.X > float(level.Width * 64) ||
        Position.Z > float(level.Height * 64)) {
      // Past the edge it goes without sound or smoke, and the return keeps codeAt from being asked
      // about a place outside the level.
      Alive = false;
      return;
    }
    Player& raze = *Game1::player;
    if (GetRectangle().Intersects(raze.GetRectangle())) {
      raze.DamageMe(Position, 1, 8);
      Die();
    }
    if (level.codeAt(Position) == ground::Wall) Die();
  }

  void Draw(SpriteBatch& batch) override {
    const bool rollsAcross = std::abs(Velocity.X) > std::abs(Velocity.Z);
    batch.Draw(Sprite, {.at = lying(Position) + Vector2{beside, 0},
                        .cell = {16 * Frame, rollsAcross ? 0 : 18, 16, 18},
                        .origin = {8, 13},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Position.Z + Zdepth});
  }

 private:
  void Die() {
    // Meeting her right at a wall calls this twice in one update, and the second call must not
    // puff again.
    if (!Alive) return;
    Alive = false;
    Game1::playSoundCue("poof");
    spawn<SmokePuff>(Position + Vector3{beside, 0, 0});
  }

  float beside = 0;  // how much further aside it is seen, as it leaves a paw
};

OBJECT_KIND(RollingBarrell);

}  // namespace
