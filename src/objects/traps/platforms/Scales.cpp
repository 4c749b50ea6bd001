#include <algorithm>
#include <cmath>

#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Motion.h"

namespace {

// The beam of a pair of scales, whose pans are the two slabs of the room: it tilts as they rise and sink.
class Scales final : public LevelObject {
 public:
  explicit Scales(Vector3 at) : LevelObject("Scales", at) {}

  void Draw(SpriteBatch& batch) override {
    const LevelObject *left = nullptr, *right = nullptr;
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->is("MovingPlatform")) (thing->Position.X < Position.X ? left : right) = thing;
    if (!left || !right) return;
    const float tilt = std::clamp((left->Position.Z - right->Position.Z) / Travel, -1.f, 1.f);
    // Cut into its plates, so that its pixels stay upright.
    for (int x = 0; x < Length; x += Plate)
      batch.Draw(Sprite,
                 {.at = standing(Position) + Vector2{4 * (x - Length / 2), sinks(tilt, x + Plate / 2)},
                  .cell = {x, 0, Plate, Height},
                  .depth = Position.Z + Zdepth});
    hang(batch, *left, tilt, Hook);
    hang(batch, *right, tilt, Length - Hook);
  }

 private:
  static constexpr int Length = 184, Height = 19, Plate = 8;  // in art pixels
  static constexpr int Hook = 12;                             // from either end
  static constexpr float Travel = 320, Dip = 7, Bow = 3;

  // How far the beam has sunk there, in whole pixels of the art. An end sinks as one, with its hook.
  static float sinks(float tilt, int x) {
    const float out = 1 - 2.f * float(std::clamp(x, Hook, Length - Hook)) / Length;
    return 4 * std::round(Dip * tilt * out + Bow * out * out);
  }

  // Two chains, from the hook to the corners of the pan.
  void hang(SpriteBatch& batch, const LevelObject& pan, float tilt, int hook) {
    const Vector2 from =
        standing(Position) + Vector2{4 * (hook - Length / 2), sinks(tilt, hook) + 4 * Height};
    for (const float corner : {4.f, 124.f}) {
      const Vector2 way = lying(pan.Position) + Vector2{corner, 16} - from;
      const int links = std::max(1, toInt(way.Length() / 12));
      for (int link = 0; link <= links; ++link) {
        const Vector2 at = from + way * (float(link) / float(links));
        batch.Draw(Sprite, {.at = {4 * std::round(at.X / 4), 4 * std::round(at.Y / 4)},
                            .cell = {0, 24, 3, 3},
                            .origin = {1, 1},
                            .depth = 120});
      }
    }
  }
};

OBJECT_KIND(Scales);

}  // namespace
