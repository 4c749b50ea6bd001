/*
 * Stacks two segments and a head on one spot, and creeps towards her. LosePart() takes a segment
 * away, and Update() lets the rest sink into the gap; when the last one is gone and the head is
 * down, a CactusHead takes its place. Until the segments are gone, blows only ring, so Health
 * matters just for the short last fall.
 */
#include <algorithm>
#include <cmath>

#include "core/effects/Smoke.h"
#include "core/things/Enemy.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A swaying stack that creeps towards her and feels nothing. Only the hook pulls it apart, piece by piece.
class Cactus final : public Enemy {
 public:
  explicit Cactus(Vector3 at) : Enemy("Cactus", at) {
    Health = 4;
    Size = {14, 16, 8};
    FrameSize = {32, 32};
    Center = {16, 20};
    DamageOffset = 32;
    puffOffset = -16;
  }

  void comeFromDarkness() override {
    Enemy::comeFromDarkness();
    spawn<BlackSmokeA>(Position + Vector3{0, 2.5f * Segment, 0}, 5.f, false);
  }

  bool LosePart() {
    // Refuses while the stack is still sinking, so each pull has to wait for the one before: 52 at
    // 4 an update takes 13 updates.
    if (SegmentCount < 1 || SegmentDrop > 0) return false;
    --SegmentCount;
    SegmentDrop = Segment;
    return true;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    for (Sway& sway : sways) {
      sway.offset += sway.speed;
      if (std::abs(sway.offset) > 2) sway.speed = -sway.speed;
    }
    if (SegmentDrop > 0) {
      SegmentDrop -= 4;
    } else if (SegmentCount < 1) {
      Alive = false;
      Game1::CurrentLevel->placeEnemy("CactusHead", Position);
      return;
    }
    Velocity = GetVelocityToPlayer(0.2f);
    PositionPlusVelocities(0.4f);
    BaseUpdate(time.ms, -1);
  }

  void DamageMe(Vector3 from, int damage, float force) override {
    SegmentCount < 1 ? Enemy::DamageMe(from, damage, force) : ring(damage);
  }
  void UnavoidableDamage(Vector3 from, int damage, float force) override {
    if (SegmentCount < 1) Enemy::UnavoidableDamage(from, damage, force);
  }

  void Draw(SpriteBatch& batch) override {
    // Runs up to and including SegmentCount, the head, so sways needs one entry more than there
    // are segments.
    for (int i = 0; i <= SegmentCount; ++i) {
      // Nothing jumps when a part goes: the head stood at 2 * 52 = 104, and now has 52 + 52 * 1 =
      // 104, from where SegmentDrop shrinks to 0.
      const int height = SegmentDrop + Segment * i;
      const bool isHead = i == SegmentCount;
      batch.Draw(Sprite, {.at = lying(Position) + Vector2{sways[i].offset, -height},
                          .cell = {isHead ? 32 : 0, isHead ? DamageHeight : 0, 32, 32},
                          .origin = Center,
                          .scale = Scale,
                          .effects = Se,
                          .depth = Zdepth + Position.Z + float(height / 10)});
    }
    drawShadow(batch, {64, 0}, Center, 5);
  }

 private:
  static constexpr int Segment = 52;  // its height

  struct Sway {
    float offset, speed;
  };
  Sway sways[3] = {{0, 0.1f}, {1, -0.1f}, {-1, -0.1f}};
  int SegmentCount = 2;
  int SegmentDrop = 0;  // how far the rest has still to sink
};

ENEMY_KIND(Cactus);

}  // namespace

ENEMY_STEP(Cactus, LosePart);
