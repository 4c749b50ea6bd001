#include <algorithm>
#include <cmath>

#include "core/player/Player.h"
#include "core/things/Find.h"
#include "core/things/LevelObject.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// A tile that rises out of the depths round her and sinks behind her. All lie there as she comes in, long
// enough to remember them.
class BastionTile final : public LevelObject {
 public:
  explicit BastionTile(Vector3 at) : LevelObject("BastionTile", at) { Size = {16, 16, 16}; }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (Game1::FadeAlpha > 0) return;
    if (shownFor > 0) {
      shownFor -= time.ms;
      return;
    }
    const bool isNear = Vector2::Distance(lying(Game1::player->Position), lying(Position)) < 160;
    Scale = Position.Y / 30 + 4;
    Position.Y += ((isNear ? 0 : -64) - Position.Y) * 0.08f;
    if (isNear && Alpha < 1) Alpha += 0.1f;
    if (!isNear && Alpha > 0) Alpha -= 0.02f;
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {32 * Frame, 0, 32, rowsSeen()},
                        .colour = Color::White * Alpha,
                        .origin = {16, 16},
                        .scale = Scale,
                        .depth = Position.Z / 10000 + 10});
  }

 private:
  // Where floor begins to the south, its edge hides what hangs below.
  int rowsSeen() const {
    const Vector3 next{Position.X, 0, Position.Z + 64};
    bool isFloor = !ground::isPit(Game1::CurrentLevel->codeAt(next));
    eachThing("BastionTile", [&](const LevelObject& tile) {
      if (lying(tile.Position) == lying(next)) isFloor = false;
    });
    return isFloor ? std::max(0, 16 + int(std::round((32 + Position.Y) / Scale))) : 32;
  }

  int shownFor = 1000;  // ms
};

OBJECT_KIND(BastionTile);

}  // namespace
