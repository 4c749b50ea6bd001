#include "core/things/Gates.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A pillar that rises out of the floor to bar a way. Switches, chests and many others tell it by its height
// where to be.
class RaisingWall final : public LevelObject {
 public:
  explicit RaisingWall(Vector3 at) : LevelObject("RaisingWall", at) {
    Size = {14, 0, 12};
    PlayerSlideOff = !isInCave();
  }

  void Init() override {
    if (isWantedUp()) Frame = Raised;
  }

  void onCollision(Axis axis, Player& raze) override {
    if (!isUnderWater()) LevelObject::onCollision(axis, raze);
  }
  void onCollision(Axis axis, Enemy& enemy) override {
    if (!isUnderWater()) LevelObject::onCollision(axis, enemy);
  }

  void Update(GameTime time) override {
    const bool up = isWantedUp();
    Collidable = Enemy_Collidable = Breakable = up;
    if (Frame == (up ? Raised : Sunk) || (Timer += slowed(time)) < 41) return;
    Timer = 0;
    const bool starts = Frame == (up ? Sunk : Raised);
    Frame += up ? 1 : -1;
    if (!starts) return;
    Game1::playSoundCue(up ? "pillarUp" : "pillarDown");
    Timer = Game1::Next(-100, 0);  // so that several do not move as one
  }

  std::vector<Cover> covers() const override {
    if (Frame != Raised) return {};
    return {{.sheet = Sprite,
             .cell = {16 * Raised, 24 * Row, 16, 24},
             .corner = lying(Position) - Vector2{8, 18} * 4,
             .depth = Position.Z + Zdepth}};
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall wall{.at = lying(Position), .cell = {0, 24 * Row, 16, 24}, .origin = {8, 18}, .depth = 3.06f};
    batch.Draw(Sprite, wall);
    if (Frame == Sunk) return;
    wall.cell.X = 16 * Frame;
    const bool covered = !isInCave() && Game1::CurrentLevel->isCovered(Position);
    wall.depth = covered ? Zdepth / 100 + 3.07f : Position.Z + Zdepth;
    batch.Draw(Sprite, wall);
  }

 private:
  enum { Sunk = 0, Raised = 6 };

  bool isWantedUp() const { return isRaised(*this); }
  static bool isInCave() { return Game1::CurrentLevel->Name == "overworld-22x16-cave.tmx"; }
  // Who swims passes over it.
  bool isUnderWater() const {
    return !isInCave() && Game1::CurrentLevel->codeAt(Position) == ground::DeepWater;
  }
};

OBJECT_KIND(RaisingWall);

}  // namespace
