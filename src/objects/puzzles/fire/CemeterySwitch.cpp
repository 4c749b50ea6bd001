/*
 * Catches a draggable block that comes near a plate, fixes it there and locks the plate. The plate
 * that is locked last drives the group and has all plates remembered.
 */
#include "core/effects/Bursts.h"
#include "core/things/DragableGeneric.h"
#include "core/things/Drops.h"
#include "framework/Parse.h"
#include "objects/puzzles/Puzzles.h"

namespace {

// A plate that holds the block pulled onto it. Once all are covered, their group opens.
class CemeterySwitch final : public LevelObject {
 public:
  explicit CemeterySwitch(Vector3 at) : LevelObject("CemeterySwitch", at, false) {
    Size = {16, 0, 16};
    TwoDimentional = true;
  }

  bool setProperty(std::string_view key, std::string_view value) override {
    return key == "locked" && parse(value, locked);
  }

  void Update(GameTime) override {
    // Counts down before the search, so a block found in the first four updates is held without
    // noise.
    if (ignoreSFX > 0) --ignoreSFX;
    if (locked) return;
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (auto* block = dynamic_cast<DragableGeneric*>(thing);
          block && Vector2::Distance(block->PositionV2(), PositionV2()) < 20)
        return hold(*block);
  }

 private:
  void hold(DragableGeneric& block) {
    locked = true;
    // A block that already has this plate as its goal is left as it is, without sound or shock
    // wave.
    if (block.MoveToPosition != lying(Position)) {
      block.Draggable = block.Dragging = false;
      block.MoveToPosition = lying(Position);
      if (ignoreSFX == 0) {
        Game1::playSoundCue("pressurePlate");
        shake(8);
        spawn<T_Shockwave>(Position, 16.f, 16.f, 10, 0.f, 0);
      }
    }
    // This plate is locked by now and doesn't count. Nothing is remembered while another is still
    // open.
    if (anyOf<CemeterySwitch>([](CemeterySwitch& plate) { return !plate.locked; })) return;
    driveGroup(*this, {.lowersWalls = true, .opensGates = true, .shakes = Answer::ForEachGate});
    eachOf<CemeterySwitch>([](CemeterySwitch& plate) { remember(plate); });
  }

  bool locked = false;
  int ignoreSFX = 5;  // updates: what lies there already makes no noise
};

OBJECT_KIND(CemeterySwitch);

}  // namespace
