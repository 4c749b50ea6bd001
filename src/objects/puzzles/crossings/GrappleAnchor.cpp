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

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {12 * Frame, 0, 12, 16},
                        .origin = {6, 11},
                        .scale = Scale,
                        .effects = Se,
                        .depth = Position.Z});
  }
};

OBJECT_KIND(GrappleAnchor);

}  // namespace
