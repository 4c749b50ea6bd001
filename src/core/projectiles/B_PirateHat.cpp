/*
 * Flies a thrown hat through two phases: flyOut moves it along its velocity until it meets the
 * arena's edge or strikes the player, and from then on Update pulls it straight towards the
 * captain until he catches it. Distances are reckoned from Position, while the pictures use
 * shownAt, which adds aside; comeTo shifts aside a little in each update so that the seen path
 * starts and ends at his hook. The captain is read in each update, so he has to outlive the hat.
 */
#include <algorithm>

#include "core/effects/Dust.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/projectiles/Shots.h"
#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// The captain's hat flies to the edge of his arena, or against her, and comes back to him.
class B_PirateHat final : public Projectile {
 public:
  B_PirateHat(Vector3 at, Vector3 velocity, Enemy* captain) : captain(captain) {
    Size = {6, 6};
    Position = {at.X, 48, at.Z};
    Velocity = velocity;
    aside = hook();
  }

  void Update(GameTime time) override {
    spin(slowed(time));
    if (!returns) flyOut();
    const Vector2 way = lying(captain->Position) - lying(Position);
    if (returns) {
      constexpr float Speed = 11;
      const Vector2 step = Game1::AngleToVector(Game1::VectorToAngle(way)) * Speed;
      Position += Vector3{step.X, 0, step.Y};
      // The catch happens 64 from him, so aside has to end as those last 64 plus the hook's
      // offset. At a distance of 174 there are (174 - 64) / 11 = 10 updates left for it.
      comeTo(way.Normalized() * Caught + hook(), (way.Length() - Caught) / Speed);
    }
    if (!returns || way.Length() >= Caught) return;
    Game1::playSoundCue("hop_9");
    Alive = false;
  }

  void Stop() override { Die(); }
  void Die() override {
    if (!Alive) return;
    Alive = false;
    spawn<SmokePuff>(shownAt());
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall hat{.at = standing(shownAt()),
                 .cell = {800 + 26 * Frame, 240, 26, 22},
                 .origin = {6, 6},
                 .depth = Zdepth + shownAt().Z + 24};  // before the hook
    batch.Draw(Game1::masterTileset, hat);
    hat.at = lying(shownAt());
    hat.colour = Color::Black * 0.3f;
    hat.depth -= 25;
    batch.Draw(Game1::masterTileset, hat);
  }

 private:
  static constexpr float Caught = 64;  // so far from him

  // It is seen to fly straight from his hook to her, and back to it.
  Vector2 hook() const { return {captain->Se == SpriteEffects::None ? 80.f : -104.f, -8}; }
  // Taking one share of the remaining gap, with fewer updates left each time, makes an even slide.
  // The floor of 1 makes the last share the whole gap and keeps the divisor off zero.
  void comeTo(Vector2 goal, float updates) { aside += (goal - aside) / std::max(updates, 1.f); }
  Vector3 shownAt() const { return Position + Vector3{aside.X, 0, aside.Y}; }

  void spin(int ms) {
    Timer += float(ms);
    if (Timer <= 60) return;
    Timer = 0;
    if (Frame == 0) Game1::playSoundCue("slash_10");
    Frame = (Frame + 1) % 4;
    const Vector3 drift{Game1::RandomFloat(-100, 100, 100), 0, Game1::RandomFloat(0, 100, 100)};
    spawn<P_Dust>(shownAt() + Vector3{22, 0, 0}, drift, Vector3{1, 0, 1}, Color::White, P_Dust::Square);
  }
  void flyOut() {
    const Vector3 next = Position + Velocity * Game1::TimeDelta;
    const float right = float(Game1::CurrentLevel->Width * 64 - 384);
    // Beyond these bounds the hat turns without taking the step. In a level 30 wide, right is 30 *
    // 64 - 384 = 1536.
    returns = next.X < 384 || next.X > right || next.Z < 320 || next.Z > 960;
    if (returns) return;
    Position = {next.X, Position.Y, next.Z};
    Player& player = *Game1::player;
    comeTo({},
           Vector2::Distance(lying(Position), player.PositionV2()) / (Velocity.Length() * Game1::TimeDelta));
    if (player.Rolling || !player.GetRectangle().Intersects(GetRectangle())) return;
    // flyOut isn't called again once this is set, so she is hurt at most once.
    returns = true;
    player.DamageMe(Position - Velocity, 1, 8, false);
  }

  Enemy* captain;
  bool returns = false;
  Vector2 aside;  // from where it is to where it is seen
};

}  // namespace

Projectile& shots::B_PirateHat(Vector3 at, Vector3 velocity, Enemy* captain) {
  return shoot<::B_PirateHat>(at, velocity, captain);
}
