/*
 * Lowers a bridge when an arrow hits the wheel, and does so once. The hit starts a half turn of
 * 0.3 seconds that Update drives, and Frame changes to the turned picture only when that is over.
 */
#include "core/scenes/Steps.h"
#include "core/things/LevelObject.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// The crank of the canyon's bridge, out of reach for all but an arrow.
class BridgeWheel final : public LevelObject {
 public:
  explicit BridgeWheel(Vector3 at) : LevelObject("BridgeWheel", at) {
    Size = {14, 0, 14};
    Breakable = true;
    SaveToMap = false;
  }

  void WeaponCollision(int, WeaponTypes weapon) override {
    // Frame stays Unturned during the turn, so isTurning has to keep a second arrow from lowering
    // the bridge again.
    if (weapon != WeaponTypes::Arrow || Frame != Unturned || isTurning) return;
    isTurning = true;
    tweener.tween(this, 0.3f).to(rotation, MathHelper::Pi).ease(Ease::SineInOut).then(this, [this] {
      Frame = Turned;
    });
    // The bridge does not wait for the wheel to finish.
    steps::CS_CanyonBridge::lowerBridge();
  }

  void Update(GameTime time) override { tweener.Update(time.seconds * Game1::TimeDelta); }

  void Draw(SpriteBatch& batch) override {
    const Vector2 wheel = lying(Position), post = wheel - Vector2{8, 0};
    const float depth = Position.Z + Zdepth;
    auto draw = [&](Vector2 at, Rectangle cell, float layer) {
      batch.Draw(Sprite, {.at = at, .cell = cell, .origin = {8, 9}, .effects = Se, .depth = layer});
    };
    // The moving wheel needs its own centre, (11, 11), as origin to turn on the spot; the shift in
    // its place makes up for that.
    if (Frame == Unturned)
      batch.Draw(Sprite, {.at = wheel + Vector2{16, 8},
                          .cell = {1, 0, 22, 22},
                          .rotation = rotation,
                          .origin = {11, 11},
                          .effects = Se,
                          .depth = depth});
    else
      draw(wheel, {23, 0, 23, 22}, depth);
    draw(post, {Frame == Unturned ? 0 : 23, 22, 23, 22}, depth + 1);
    draw(post, {0, 44, 23, 22}, Zdepth + 10);
  }

 private:
  enum { Unturned, Turned };

  float rotation = 0;
  bool isTurning = false;
};

OBJECT_KIND(BridgeWheel);

}  // namespace
