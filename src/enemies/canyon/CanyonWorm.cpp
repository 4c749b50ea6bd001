/*
 * Runs an enemy fixed to one spot that comes out of the ground, shoots and goes down again. move()
 * changes depth and alpha and decides when it rises or has vanished; act() plays the body's
 * frames, shoots and gives the order to sink. Both run in the same update, move() first, and act()
 * rests while alpha is 0, so a hidden worm does nothing but wait and watch the distance.
 */
#include "core/projectiles/Shots.h"
#include "core/things/Enemy.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Lurks in the ground. It rises when somebody is near, shoots once and sinks again.
class CanyonWorm final : public Enemy {
 public:
  explicit CanyonWorm(Vector3 at) : Enemy("CanyonWorm", at) {
    Health = 3;
    Size = {12, 15, 12};
    FrameSize = {32, 32};
    Center = {16, 20};
    DamageOffset = 32;
    ViewOffset = 352;
    GrappleOutcome = 3;
    CollWithEnemies = false;
    CollisionInts.clear();
    drops = None;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    const int ms = slowed(time);
    move(ms);
    // A blow holds up its frames and its shot, but not its rising or sinking, which move() does.
    if (DamageTimer < 1 && alpha > 0) act(ms);
    DamageVelocity = {};  // it is rooted
    BaseUpdate(time.ms, -1);
  }

  // It can hurt her only when it is almost fully out.
  bool CanAttack() override { return depth < 2; }

  void Draw(SpriteBatch& batch) override {
    if (alpha <= 0) return;
    if (alpha < 0.2f) return drawGround(batch, alpha < 0.1f ? Bulge : Heap, 0);
    // The tiny differences in depth put the body between hole and rim, so that it seems to come
    // out of the opening.
    drawGround(batch, Hole, -0.1f);
    drawGround(batch, Rim, 0.1f);
    // At depth 16, 13 rows are under ground: the picture moves down by 52 and its lowest 13 rows
    // are cut off, leaving 14. Tallest is one less than GroundRow, so at least one row is left.
    const int below = toInt(depth / Deepest * Tallest);
    batch.Draw(Sprite, {.at = lying(Position) + Vector2{0, 4.f * float(below)},
                        .cell = {TextureOffset.X + Frame * 32, DamageHeight, 32, GroundRow - below},
                        .origin = Center,
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + Position.Z});
  }

 private:
  enum class Animations { Hidden, Rising, Sinking };
  enum Ground { Bulge, Heap, Hole, Rim };
  static constexpr float Deepest = 32;
  static constexpr int GroundRow = 27, Tallest = 26;  // in pixels of its cell

  void drawGround(SpriteBatch& batch, Ground picture, float nearer) const {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {32 * picture, 64, 32, 32},
                        .origin = Center,
                        .depth = Zdepth + Position.Z + nearer});
  }

  void move(int ms) {
    switch (animation) {
      case Animations::Hidden:
        if (waits > 0)
          waits -= ms;
        else if (GetDistanceToPlayer() < 400)
          rise();
        return;
      case Animations::Rising:
        if (depth > 0) --depth;
        if (alpha < 1) alpha += 0.02f;
        return;
      case Animations::Sinking:
        if (depth < Deepest) ++depth;
        // Fading takes about 50 updates but sinking 32 at most, so the body is down before the
        // heap closes over it.
        alpha -= 0.02f;
        if (alpha > 0) return;
        animation = Animations::Hidden;
        waits = 3000;
        return;
    }
  }
  void rise() {
    animation = Animations::Rising;
    SecondTimer = Frame = 0;
    isShooting = false;
    facePlayer();
    Game1::playSoundCue(cue::ChainFlies, Position);
  }

  void act(int ms) {
    if (isShooting) {
      if (!frameIsOver(ms, 80)) return;
      if (Frame == 7) shoot();
      if (++Frame <= 10) return;
      Frame = 0;
      isShooting = false;
    } else if (frameIsOver(ms, 140) && ++Frame > 3) {
      Frame = 0;
      facePlayer();
      // A loop of four frames lasts 560 ms, so the choice falls after about 2.2 seconds. If she is
      // too far away then, it does not shoot during this rise. The ninth loop sends it down.
      if (++SecondTimer == 4 && GetDistanceToPlayer() < 400) {
        isShooting = true;
        Frame = 4;
      }
      if (SecondTimer > 8) animation = Animations::Sinking;
    }
  }
  void shoot() {
    Game1::playSoundCue(cue::BigWhoosh);
    const Vector3 way = GetVelocityToPlayer(1);
    // The fang starts 48 in front of it, on the line towards her.
    shots::WormFang(Vector3{Position.X, 28, Position.Z + 8} + way * 48, way * 8);
  }

  Animations animation = Animations::Hidden;
  bool isShooting = false;
  float depth = Deepest;
  float alpha = 0;  // its heap grows with it
  int waits = 0;    // ms in which it stays down
};

ENEMY_KIND(CanyonWorm);

}  // namespace
