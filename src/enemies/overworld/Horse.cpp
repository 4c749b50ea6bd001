#include "core/things/Enemy.h"
#include "state/Motion.h"

namespace {

// Stuck in the mud. Nothing can hurt it, but the hook can pull it out.
class Horse final : public Enemy {
 public:
  explicit Horse(Vector3 at) : Enemy("Horse", at) {
    Size = {12, 8, 8};
    FrameSize = {31, 22};
    Center = {14, 16};
    SaveToMap = false;
  }

  bool CanAttack() override { return false; }
  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (frameIsOver(slowed(time), 150)) Frame = (Frame + 1) % 4;
  }
  void Draw(SpriteBatch& batch) override { drawBody(batch, Position.Z); }
};

ENEMY_KIND(Horse);

}  // namespace
