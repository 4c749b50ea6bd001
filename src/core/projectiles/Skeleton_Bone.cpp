/*
 * Throws a bone that slows down in flight, turns and ends near its starting point. Update first
 * moves it, then lets one of two phases set the velocity for the next step: slowDown until it is
 * nearly still, comeBack from then on. The field returning is both the switch between them and the
 * share of speed regained. The kind is fixed at the start and chooses the picture, the fire and
 * the piece that is left.
 */
#include <cmath>

#include "core/effects/Dust.h"
#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/projectiles/EnemyShot.h"
#include "core/projectiles/Shots.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Flies out through everything, slows down and comes back to where it was thrown.
class Skeleton_Bone final : public EnemyShot {
 public:
  enum Kinds { Plain = 536, Burning = 600, Dark = 664 };

  Skeleton_Bone(Vector3 at, Vector3 velocity, int startX)
      : EnemyShot(at, velocity, 4), back(velocity * -0.9f) {
    StartPosition = at;
    // Row must stay within 0 to 2, since it also indexes the three Pieces in Die.
    Row = startX == Burning ? 1 : startX == Dark ? 2 : 0;
    OnFire = startX == Burning;
    Rotation = quarterTurnTo(velocity);
    bounce(5.2f, 0.1f, 1, true);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    const int ms = slowed(time);
    Position += Velocity * Game1::TimeDelta;
    if (frameIsOver(ms, 55)) {
      if (OnFire) blaze(Position - Vector3{12, 0, 12}, Position + Vector3{12, 0, 12});
      Frame = (Frame + 1) % 4;
      if (Frame == 0) Game1::playSoundCue(cue::SmallWingBeat, Position);
    }
    // An exact comparison will do: returning is 0 until slowDown sets it to 0.01, and it never
    // falls again.
    if (returning == 0)
      slowDown(ms);
    else
      comeBack();
    endAtLevelsEdge();
    if (!meetsPlayer(HitsRolling)) return;
    Game1::playSoundCue("damage_14");
    hitPlayer(behind());
  }
  void Die() override {
    // Update goes on after comeBack has ended the bone, so a second call must not leave a second
    // piece.
    if (!Alive) return;
    Alive = false;
    constexpr int Pieces[] = {32, 130, 182};
    spawn<Giblet>(Position, tossed(4), Pieces[Row]);
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall bone = picture({1024 + 16 * Frame, 444 + 16 * Row, 16, 16}, {6, 7});
    bone.depth = Position.Z + 1;
    batch.Draw(Game1::masterTileset, bone);
    bone.origin = {8, 8};
    drawShadow(batch, shadowOf(bone, 0.5f * Alpha, Position.Z));
  }

 private:
  void slowDown(int ms) {
    // The power makes the braking follow the game's pace. At a TimeDelta of 1, a speed of 5 falls
    // below 1 after 40 updates of braking.
    if ((flownFor += ms) > 200) Velocity = Velocity * std::pow(0.96f, Game1::TimeDelta);
    if (std::abs(Velocity.X) < 1 && std::abs(Velocity.Z) < 1) returning = 0.01f;
  }
  void comeBack() {
    // At a TimeDelta of 1 it takes about 99 updates to regain full speed, which is 0.9 of the
    // throw.
    if (returning < 1) returning += 0.01f * Game1::TimeDelta;
    Velocity = back * returning;
    const Vector3 left = StartPosition - Position;
    if (std::abs(left.X) < 16 && std::abs(left.Z) < 16) Die();
  }

  Vector3 back;
  float returning = 0;  // how much of its speed it has again; 0: it flies out
  int flownFor = 0;     // ms
};

}  // namespace

Projectile& shots::Skeleton_Bone(Vector3 at, Vector3 velocity, int startX) {
  return shoot<::Skeleton_Bone>(at, velocity, startX);
}
