#include "core/things/LevelObject.h"
#include "framework/SpriteBatch.h"

namespace {

// A post that her hook gets hold of.
class GrappleAnchor final : public LevelObject {
 public:
  explicit GrappleAnchor(Vector3 at) : LevelObject("GrappleAnchor", at) {
    Size = {10, 0, 8};
    Collidable = Enemy_Collidable = true;
  }

  void Update(GameTime) override {
    if (jolt > 0) --jolt;
  }

  void WeaponCollision(int, WeaponTypes) override { jolt = 32; }

  void Draw(SpriteBatch& batch) override {
    // Its ring shakes on the post.
    const float shaken = jolt == 0 ? 0 : (jolt > 16 ? 8 : 4) * (jolt / 4 % 2 ? 1 : -1);
    draw(batch, 0, Ring, shaken);
    draw(batch, Ring, 16 - Ring, 0);
  }

 private:
  static constexpr int Ring = 12;  // rows of the picture

  void draw(SpriteBatch& batch, int row, int rows, float aside) const {
    batch.Draw(Sprite, {.at = lying(Position) + Vector2{aside, 0},
                        .cell = {12 * Frame, row, 12, rows},
                        .origin = {6, 11 - row},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Position.Z});
  }

  int jolt = 0;  // updates that it still shakes
};

OBJECT_KIND(GrappleAnchor);

}  // namespace
