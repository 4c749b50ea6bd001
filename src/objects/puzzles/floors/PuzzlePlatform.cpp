#include <algorithm>
#include <vector>

#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/things/Gates.h"
#include "core/things/Steps.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"

namespace {

// A floor on which she may tread every tile once. It also remembers that the blocks of its number have been
// pushed to their places.
class PuzzlePlatform final : public LevelObject {
 public:
  explicit PuzzlePlatform(Vector3 at) : LevelObject("PuzzlePlatform", at) {
    Size = {16, 0, 16};
    TwoDimentional = Collidable = Enemy_Collidable = true;
  }

  void beComplete() {
    flash();
    complete = true;
  }
  void FlashIfSteppedOn() {
    if (steppingOn) flash();
  }
  void HasDrowned() {
    if (Frame == Used) plainAgain();
  }

  bool isPassedOver() const override { return true; }
  void onCollision(Axis, Player& raze) override {
    if (!carriesPlayer(*this)) return;
    if (Frame == Used && raze.ResettingAfterPuzzleFail == 0) failPuzzle(IDNumber, {12, 0.98f, 50, 30, 0.5f});
    if (Frame == Plain && !isFlashing) steppingOn = true;
  }

  void Update(GameTime) override {
    if (Frame > 4) restoreGroup();
    if (Frame == Plain && steppingOn && !isFlashing && !carriesPlayer(*this)) flash();
    if (!isFlashing) {
      if (brightness > 0) brightness -= 0.1f;
    } else if ((brightness += 0.1f) >= 1) {
      isFlashing = false;
      change();
    }
  }

  void Draw(SpriteBatch& batch) override {
    const auto draw = [&](int row, float alpha, float depth) {
      batch.Draw(Sprite, {.at = lying(Position),
                          .cell = {16 * Frame, 16 * row, 16, 16},
                          .colour = Color::White * alpha,
                          .depth = depth});
    };
    draw(Row, 1, 2.132f);
    if (brightness > 0) draw(Shining, brightness, 2.133f);
    if (steppingOn) draw(Shining, 0.3f, 2.134f);
  }

 private:
  enum States { Plain, Used, Safe };
  static constexpr int Shining = 4;  // the row of all looks when they are lit

  // The game can be played again and again in one cave.
  static bool isForGood() { return Game1::CurrentLevel->Name != "changingPuzzle.tmx"; }

  template <class Act>
  void eachOfGroup(Act act) {
    eachOf<PuzzlePlatform>([&](PuzzlePlatform& tile) {
      if (tile.IDNumber == IDNumber) act(tile);
    });
  }

  void flash() {
    isFlashing = true;
    brightness = 0;
  }

  void plainAgain() {
    Frame = Plain;
    steppingOn = false;
  }

  // While it is all light.
  void change() {
    if (complete) {
      if (Frame == Safe && isForGood()) remember(*this);
      Frame = Safe;
      steppingOn = complete = false;
    } else if (steppingOn && Frame == Used) {
      plainAgain();
    } else if (steppingOn && Frame == Plain) {
      Frame = Used;
      Game1::playSoundCue(cue::TileGives);
      if (Game1::player->ResettingAfterPuzzleFail == 0) solve();
    }
  }

  void solve() {
    bool done = true;
    eachOfGroup([&](PuzzlePlatform& tile) { done &= tile.Frame != Plain; });
    if (!done) return;
    Game1::playSoundCue(cue::SecretFound);
    driveGroup(*this, {});
    eachOfGroup([](PuzzlePlatform& tile) { tile.beComplete(); });
  }

  // Solved on an earlier visit: the blocks lie on the plates.
  void restoreGroup() {
    eachOfGroup([](PuzzlePlatform& tile) { tile.Frame = Safe; });
    std::vector<LevelObject*> plates, blocks;
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (thing->IDNumber != IDNumber) continue;
      if (thing->is("DoorGate")) openGate(*thing);
      if (thing->is("SwitchPressure")) plates.push_back(thing);
      if (thing->is("PushBlock")) blocks.push_back(thing);
    }
    for (size_t i = 0; i < std::min(plates.size(), blocks.size()); ++i) {
      blocks[i]->Position = plates[i]->Position;
      blocks[i]->setProperty("PBstuck", "True");
    }
  }

  bool steppingOn = false;  // and not yet off it for good
  bool isFlashing = false;  // getting brighter
  float brightness = 0;
  bool complete = false;  // it turns safe at the end of this flash
};

OBJECT_KIND(PuzzlePlatform);

}  // namespace

OBJECT_STEP(PuzzlePlatform, beComplete);
OBJECT_STEP(PuzzlePlatform, FlashIfSteppedOn);
OBJECT_STEP(PuzzlePlatform, HasDrowned);
