/*
 * Grows a crop in one patch, with the soil in Frame, the crop's sheet row in Row and its stage in
 * growFrame. Setting PlantSeed starts it, time spent wet moves it on, and PickCrop() empties the
 * patch once the last stage is reached.
 */
#include <algorithm>

#include "core/things/LevelObject.h"
#include "framework/Parse.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// Tilled soil. What is sown in it grows while the soil is wet.
class GrowPatch final : public LevelObject {
 public:
  explicit GrowPatch(Vector3 at) : LevelObject("GrowPatch", at) {
    Size = {16, 16, 16};
    Collidable = Enemy_Collidable = true;
    PlayerSlideOff = false;
    Row = Empty;
    Alpha = 0;
    tweener.tween(this, 0.3f).to(Alpha, 1);
  }

  bool isPassedOver() const override { return true; }
  void onCollision(Axis, Player&) override {}

  // A seed is its row in the sheet.
  bool setProperty(std::string_view key, std::string_view value) override {
    if (key != "PlantSeed" || !parse(value, Row)) return false;
    Timer = growFrame = 0;
    return true;
  }

  bool CanPick() const { return Row != Empty && growFrame == lastFrame(); }
  void PickCrop() {
    if (!CanPick()) return;
    growFrame = 0;
    Row = Empty;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    // Time counts just for a sown patch with wet soil. After more than 5000 ms the crop gains a
    // stage and the soil dries, so each stage needs a new wetting: four for rows 2 and 4, three
    // for the others.
    if (Frame != Wet || Row == Empty || (Timer += time.ms) <= 5000) return;
    Timer = 0;
    Frame = Dry;
    growFrame = std::min(growFrame + 1, lastFrame());
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {16 * Frame, 0, 16, 16},
                        .colour = Color::White * Alpha,
                        .origin = {8, 8},
                        .depth = Zdepth + 5});
    if (Row == Empty) return;
    // The soil takes the top 16 pixels of the sheet, so Row 2 at stage 3 starts at 96, 80. A fresh
    // seed has a depth just above the soil's; later stages go by Position.Z.
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {32 * growFrame, 32 * Row + 16, 32, 32},
                        .origin = {16, 24},
                        .depth = Zdepth + (growFrame == 0 ? 6 : Position.Z)});
  }

 private:
  enum { Empty = -1 };
  enum { Dry, Wet };
  int lastFrame() const { return Row == 2 || Row == 4 ? 4 : 3; }

  int growFrame = 0;
};

OBJECT_KIND(GrowPatch);

}  // namespace
