/*
 * A book that comes out of a shelf picture by picture, waits, and then flies at the player. Until
 * isFlying is set, Update returns before fly() and the hit test, so the book neither moves nor
 * hurts. Frame serves both stages, and Draw picks the cells by isFlying.
 */
#include "core/effects/Smoke.h"
#include "core/projectiles/EnemyShot.h"
#include "core/projectiles/Shots.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// It slides out of its shelf, hangs there for a moment, and flies at her.
class B_FlyingBook final : public EnemyShot {
 public:
  // Only fly() uses up the 30, so they are still whole when the book leaves the shelf.
  explicit B_FlyingBook(Vector3 at) : EnemyShot({at.X, 24, at.Z}, {}, 16, 30) {
    Size.Y = 14;
    Row = Game1::Next(4);
  }

  void Update(GameTime time) override {
    if (Stopped) return Die();
    const bool next = frameIsOver(time, 60);
    if (!isFlying) {
      if (next) comeOut();
      return;
    }
    if (next) Frame = (Frame + 1) % 6;
    fly();
    if (meetsPlayer(HitsRolling)) hitPlayer(behind());
  }

  void Die() override {
    if (!Alive) return;
    Alive = false;
    Game1::playSoundCue(cue::OrbPops, Position);
    spawn<SmokePuff>(Position, 3.f, 3.f);
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall book{.at = standing(Position),
                  .cell = isFlying ? Rectangle{784 + 18 * Frame, 656 + 17 * Row, 18, 17}
                                   : Rectangle{752 + 5 * Frame, 656 + 16 * Row, 5, 16},
                  .colour = Color::White * Alpha,
                  .origin = isFlying ? Vector2{9, 9} : Vector2{3, 8},
                  .scale = Scale,
                  .depth = Position.Z + Zdepth + 16};
    batch.Draw(Game1::masterTileset, book);
    if (!isFlying) return;
    book.at = lying(Position);
    book.cell = {816, 70, 16, 10};
    book.colour = Color::White * 0.3f;
    book.origin = {8, 4};
    book.depth = Zdepth + 5;
    batch.Draw(Game1::masterTileset, book);
  }

 private:
  void comeOut() {
    constexpr int Out = 5;
    ++Frame;
    // Timer was just set to 0 by frameIsOver(), so -300 makes the next picture wait for more than
    // 360 ms instead of 60.
    if (Frame == Out) Timer = -300;
    if (Frame <= Out) return;
    Frame = 1;
    isFlying = true;
    // Aimed once, as it sets off: she can step out of its line.
    Velocity = GetVelocityToPlayer(4);
  }

  bool isFlying = false;
};

}  // namespace

Projectile& shots::B_FlyingBook(Vector3 at) { return shoot<::B_FlyingBook>(at); }
