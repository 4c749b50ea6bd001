#include "core/scenes/CutScene.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "story/scenes/quests/AnyCell.h"

namespace {

// The pond never runs out of fish.
class CS_FishingPond final : public CutScene {
 public:
  // The file marks the water where none bite as pits.
  CS_FishingPond() {
    auto& ground = Game1::CurrentLevel->Grid_Collision;
    for (int row = 0; row < ground.rows(); ++row)
      for (int column = 0; column < ground.columns(); ++column) {
        if (ground.at(row, column) != ground::Pit) continue;
        ground.set(row, column, ground::DeepWater);
        avoidSpots.push_back({column, row});
      }
  }

  void Update(GameTime time) override {
    if ((checkTimer += time.ms) > 8000) {
      checkTimer = 0;
      stock();
    }
    CutScene::Update(time);
  }

 private:
  void stock() const {
    std::vector<Point> taken = avoidSpots;
    eachThing("FishingSpot", [&](const LevelObject& spot) { taken.push_back(Level::cellOf(spot.Position)); });
    if (taken.size() >= avoidSpots.size() + 7) return;
    Level& level = *Game1::CurrentLevel;
    const auto at = anyCell({0, 0, 39, 39}, [&](Point cell) {
      return level.Grid_Collision.at(cell.Y, cell.X) == ground::DeepWater && !isIn(taken, cell);
    });
    if (at) level.place("FishingSpot", *at).SaveToMap = false;
  }

  int checkTimer = 5000;          // ms since the last look at it
  std::vector<Point> avoidSpots;  // columns and rows
};

SCENE(CS_FishingPond);

}  // namespace
