/*
 * Lays a grid of clouds, each a little off its place, and lets them drift left for ever.
 */
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/world/Level.h"
#include "state/Game1.h"

namespace {

// Up here the clouds are below.
class CS_CastleOutside final : public CutScene {
 public:
  CS_CastleOutside() {
    const Level& level = *Game1::CurrentLevel;
    for (int column = 0; column < level.Width + 13; column += 7)
      for (int row = 0; 5 * row < level.Height + 4; ++row) {
        const float x = float(64 * column + Game1::Next(-12, 12));
        const float z = float(320 * row + Game1::Next(-12, 12));
        Puppet* cloud = puppet("cloudNormal", {x, 0, z});
        cloud->play("idle");
        cloud->Se = SpriteEffects::FlipVertically;
        // z counts ten times as much as x, so lower clouds cover the upper ones.
        cloud->ForceZdepth = 0.1f + z / 10000 + x / 100000;  // all below the floor
      }
  }

  void Update(GameTime time) override {
    CutScene::Update(time);
    const float right = float(64 * Game1::CurrentLevel->Width + 384);
    for (Puppet* cloud : puppets) {
      const float beyond = float(2 * cloud->FrameSize.X);
      cloud->myX -= 0.5f;
      // One that is two widths out on the left comes back two widths beyond the right end; its
      // depth stays as first set.
      if (cloud->myX < -beyond) cloud->myX = right + beyond;
    }
  }
};

SCENE(CS_CastleOutside);

}  // namespace
